#include <cmath>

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
#include "model/world/BlockType.h"

namespace {
constexpr float pixel = 0.01f;
constexpr float breathTime = 1.6f, syllableTime = 0.12f, hopTime = 0.4f, hopHeight = 7, hoverTime = 2, hoverHeight = 2;
constexpr int blinking = 1, talking = 2, breathingOut = 3;
constexpr std::size_t machineFrames = 3, livingFrames = 6;  // machines don't breathe

bool IsSecondHalf(float age, float period) { return std::fmod(age, period) * 2 >= period; }
}  // namespace

void CharacterBody::Awake() {
    picture = Node::Create("Picture", node)->AddComponent<SpriteRenderer>();
    picture->sortingLayer = int(BlockSortingLayerType::PropsWithAlpha);  // players pass in front of it
    age = Random::Range(0.0f, breathTime);                               // neighbours don't breathe in step
}

void CharacterBody::Wear(const Sprite* card) {
    frames = {card};
    for (std::size_t i = 1; card && i < livingFrames; i++)
        if (const Sprite* next = Sprites::FindOptional(fmt::format("{}@{}", card->name, i))) frames.push_back(next);
    if (frames.size() < livingFrames) frames.resize(frames.size() < machineFrames ? 1 : machineFrames);
    Do(Pose::Idle);
    Update();
}

void CharacterBody::Wear(BlockType character) {
    const Sprite* card = Sprites::FindOptional(fmt::format("cards/{}.0", NameOf(character)));
    Wear(card ? card : ControllerHelper::genericStorage->GetBlockSprite(character));
}

void CharacterBody::Do(Pose newPose, float seconds) {
    pose = newPose;
    poseLeft = seconds;
}

void CharacterBody::Turn(bool toTheRight) { node->SetLocalScale({toTheRight ? 1.0f : -1.0f, 1}); }

void CharacterBody::Update() {
    age += Clock::deltaTime;
    if (poseLeft > 0 && (poseLeft -= Clock::deltaTime) <= 0) pose = Pose::Idle;
    if ((untilBlink -= Clock::deltaTime) < 0) {
        isBlinking = !isBlinking && age > breathTime;
        untilBlink = isBlinking
                         ? ConfigData::eyeLidsBlinkTime
                         : Random::Range(ConfigData::doEyeLidsBlinkMinCooldown, ConfigData::doEyeLidsBlinkMaxCooldown);
    }
    if (frames.empty() || !frames[0]) return;

    const bool lives = frames.size() == livingFrames;
    int frame = 0;
    if (frames.size() > 1) {
        if (isBlinking) frame = blinking;
        if (pose != Pose::Idle && IsSecondHalf(age, 2 * syllableTime)) frame = talking;
        if (lives && IsSecondHalf(age, breathTime)) frame += breathingOut;
    }
    // Machines hover; whoever is glad hops.
    constexpr float pi = 3.14159265f;
    const bool hops = pose == Pose::Cheer;
    const float height = hops    ? hopHeight * std::abs(std::sin(age / hopTime * pi))
                         : lives ? 0
                                 : hoverHeight * (0.5f + 0.5f * std::sin(age / hoverTime * 2 * pi));
    picture->sprite = frames[std::size_t(frame)];
    picture->node->SetLocalPosition({-frames[0]->SizeInUnits().x / 2, std::round(height) * pixel});
}
