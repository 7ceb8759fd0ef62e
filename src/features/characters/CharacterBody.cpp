#include <cmath>
#include <numbers>

#include "base/EnumNames.h"
#include "base/Random.h"
#include "client/session/ControllerHelper.h"
#include "client/view/GenericStorage.h"
#include "engine/draw/OptionalSprite.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/scene/Clock.h"
#include "engine/scene/Node.h"
#include "features/characters/Characters.h"
#include "model/config/CommonValues.h"
#include "model/config/ItemTypes.h"
#include "model/items/Signs.h"
#include "model/world/BlockType.h"

namespace {
using Pose = CharacterBody::Pose;
using Pictures = std::vector<const Sprite*>;

constexpr float pixel = 0.01f;
constexpr float breathTime = 1.6f, syllableTime = 0.12f, hopTime = 0.4f, hopHeight = 7, hoverTime = 2, hoverHeight = 2;
constexpr float gestureTime = 0.5f, faceTime = 0.7f, biteTime = 0.9f;
constexpr int blinking = 1, talking = 2, breathingOut = 3;
constexpr std::size_t machineFrames = 3, livingFrames = 6;  // machines don't breathe
constexpr Vector2 fromHandToMouth{-5, -2};                  // in pixels
constexpr float heldSize = 0.5f;

// The names of a pose's optional pictures, in the order of Pose.
constexpr const char* looks[] = {"",          "",         "HoldStuff", "HoldStuff", "Cheer",
                                 "HoldStuff", "Applause", "Scratch",   "Wave",      "Point"};

bool IsSecondHalf(float age, float period) { return std::fmod(age, period) * 2 >= period; }

Pictures Series(const std::string& name) {
    Pictures found;
    for (const Sprite* next = Sprites::FindOptional(name); next;
         next = Sprites::FindOptional(fmt::format("{}@{}", name, found.size())))
        found.push_back(next);
    return found;
}
}  // namespace

void CharacterBody::Awake() {
    const auto add = [this](const char* name, int order) {
        auto* part = Node::Create(name, node)->AddComponent<SpriteRenderer>();
        part->sortingLayer = int(BlockSortingLayerType::PropsWithAlpha);  // players pass in front of it
        part->sortingOrder = order;
        return part;
    };
    picture = add("Picture", 0), screen = add("Screen", 1), held = add("Held", 1);
    held->node->SetLocalScale({heldSize, heldSize});
    age = Random::Range(0.0f, breathTime);  // neighbours don't breathe in step
}

void CharacterBody::Wear(const Sprite* card) {
    frames = card ? Series(card->name) : Pictures{nullptr};
    frames.resize(frames.size() >= livingFrames ? livingFrames : frames.size() >= machineFrames ? machineFrames : 1);
    Do(Pose::Idle);
    Update();
}

void CharacterBody::Wear(BlockType character) {
    const Sprite* card = Sprites::FindOptional(fmt::format("cards/{}.0", NameOf(character)));
    Wear(card ? card : ControllerHelper::genericStorage->GetBlockSprite(character));
}

void CharacterBody::Do(Pose newPose, float seconds) {
    poseLeft = seconds;
    face.clear();
    if (std::exchange(pose, newPose) != newPose) gesture = Look(looks[std::size_t(pose)]);
}

void CharacterBody::Speak(const TutorialBotData& robot) {
    using enum TutorialBotFaceAnimationType;
    constexpr float seconds = 3;
    constexpr Pose gestures[] = {Pose::Talk, Pose::Applause, Pose::Scratch, Pose::Wave, Pose::Point, Pose::Point};
    const auto number = std::size_t(robot.bodyAnimation);
    const auto wanted = robot.playFaceAnimation ? TutorialBotFaceAnimationType(robot.faceAnimation) : Talk;
    Do(number < std::size(gestures) ? gestures[number] : Pose::Talk, wanted == TalkInfinity ? 0 : seconds);
    face = Look(NameOf(wanted == TalkInfinity ? Talk : wanted));
}

std::vector<const Sprite*> CharacterBody::Look(std::string_view name) const {
    const bool isDressed = !frames.empty() && frames[0];
    return isDressed && !name.empty() ? Series(fmt::format("{}.{}", frames[0]->name, name)) : Pictures();
}

void CharacterBody::Hold(const Sprite* thing) { held->sprite = thing; }

void CharacterBody::Turn(bool toTheRight) { node->SetLocalScale({toTheRight ? 1.0f : -1.0f, 1}); }

// A character's own pictures show it looking, blinking and talking, and the same again while breathing out. Shorter
// series alternate between two pictures.
const Sprite* CharacterBody::Seen() const {
    const Pictures& seen = gesture.empty() ? frames : gesture;
    if (seen.size() < machineFrames) return seen[IsSecondHalf(age, gestureTime) ? seen.size() - 1 : 0];
    const bool isSilent = pose == Pose::Idle || pose == Pose::HoldStuff;
    int frame = isBlinking ? blinking : 0;
    if (!isSilent && IsSecondHalf(age, 2 * syllableTime)) frame = talking;
    if (seen.size() == livingFrames && IsSecondHalf(age, breathTime)) frame += breathingOut;
    return seen[std::size_t(frame)];
}

void CharacterBody::Update() {
    age += Clock::deltaTime;
    if (poseLeft > 0 && (poseLeft -= Clock::deltaTime) <= 0) Do(Pose::Idle);
    if ((untilBlink -= Clock::deltaTime) < 0) {
        isBlinking = !isBlinking && age > breathTime;
        untilBlink = isBlinking
                         ? ConfigData::eyeLidsBlinkTime
                         : Random::Range(ConfigData::doEyeLidsBlinkMinCooldown, ConfigData::doEyeLidsBlinkMaxCooldown);
    }
    if (frames.empty() || !frames[0]) return;

    // Machines hover; cheering characters hop.
    constexpr float pi = std::numbers::pi_v<float>;
    const bool lives = frames.size() == livingFrames, hops = pose == Pose::Cheer;
    const float height = hops    ? hopHeight * std::abs(std::sin(age / hopTime * pi))
                         : lives ? 0
                                 : hoverHeight * (0.5f + 0.5f * std::sin(age / hoverTime * 2 * pi));
    picture->sprite = Seen();
    const Vector2 corner{-frames[0]->SizeInUnits().x / 2, std::round(height) * pixel};
    const Vector2 hand = corner + picture->sprite->pivot * pixel;  // where it holds something
    picture->node->SetLocalPosition(hand);
    screen->sprite = face.empty() ? nullptr : face[IsSecondHalf(age, faceTime) ? face.size() - 1 : 0];
    screen->node->SetLocalPosition(corner);

    const bool holds = pose == Pose::HoldStuff || pose == Pose::HoldStuffTalk || pose == Pose::Eat;
    held->node->SetActive(holds && held->sprite);
    if (!holds || !held->sprite) return;
    const Vector2 way = pose == Pose::Eat && IsSecondHalf(age, biteTime) ? fromHandToMouth * pixel : Vector2();
    held->node->SetLocalPosition(hand + way - Vector2{held->sprite->SizeInUnits().x * heldSize / 2, 0});
}
