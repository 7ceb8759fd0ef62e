// Eyes look where the avatar aims, roll with some poses, and blink every few seconds.
#include "client/looks/Eyes.h"

#include "base/Random.h"
#include "client/avatar/Player.h"
#include "client/looks/PlayerLooks.h"
#include "client/view/PixelPerfectCamera.h"
#include "engine/scene/Clock.h"
#include "model/config/CommonValues.h"
#include "model/config/rules/Faces.h"
#include "model/config/rules/Pick.h"
#include "model/player/PlayerData.h"

namespace {
using Direction = PlayerDirection;
struct Look {
    Vector2 left, right;  // pixels; the left pupil has more room
};
constexpr Look looks[] = {{{0, 0}, {0, 0}},   {{0, 1}, {0, 1}},   {{1, 1}, {1, 1}},     {{1, 0}, {1, 0}},
                          {{1, -1}, {1, -1}}, {{0, -1}, {0, -1}}, {{-2, -1}, {-1, -1}}, {{-2, 0}, {-1, 0}},
                          {{-2, 1}, {-1, 1}}, {{-1, 0}, {-1, 0}}, {{-2, 2}, {-1, 2}},   {{1, 2}, {1, 2}}};
using PixelPerfect::worldPixelSize;

// What the eyes do in some poses, from a tick of the body's animation on.
struct Roll {
    AnimationNames pose;
    int fromFrame;
    Direction left, right;
};
using enum AnimationNames;
constexpr Roll rolls[] = {
    {MeGusta, 0, Direction::LeftMinor, Direction::Right},    {Surprised, 0, Direction::Right, Direction::Right},
    {PointForward, 0, Direction::Right, Direction::Right},   {Wink, 0, Direction::Right, Direction::Right},
    {Tired, 0, Direction::Right, Direction::Right},          {PetsTrain, 0, Direction::Right, Direction::Right},
    {WoopWoop, 0, Direction::Center, Direction::Center},     {WoopWoop, 5, Direction::LeftMinor, Direction::Right},
    {WoopWoop, 15, Direction::LeftMinor, Direction::Center}, {ThisWay, 0, Direction::Left, Direction::Left},
    {ThisWay, 4, Direction::Right, Direction::Right},        {FUUU, 0, Direction::UpUpLeft, Direction::UpUpRight},
    {FPalm, 0, Direction::Center, Direction::Center},        {FPalm, 6, Direction::LeftMinor, Direction::Left},
    {JollyArms, 0, Direction::LeftMinor, Direction::Left}};
}  // namespace

void SetPupilOffset(AnimationNames face, BlockType hat, BlockType lenses, Direction left, Direction right,
                    Vector2& leftOffset, Vector2& rightOffset) {
    if (hat == BlockType::HatAlienController) {
        leftOffset = {-worldPixelSize, 0};
        if (right == Direction::Center) rightOffset = {worldPixelSize, 0};
    } else {
        if (std::size_t(left) < std::size(looks)) leftOffset = looks[std::size_t(left)].left * worldPixelSize;
        if (std::size_t(right) < std::size(looks)) rightOffset = looks[std::size_t(right)].right * worldPixelSize;
    }
    for (Vector2* offset : {&leftOffset, &rightOffset}) {
        if (ConfigData::PreventPupilsToGoRight(face, lenses)) offset->x = std::min(offset->x, 0.0f);
        if (ConfigData::PreventPupilsToGoUp(face, lenses)) offset->y = std::min(offset->y, 0.0f);
        if (ConfigData::PreventPupilsToGoDown(face, lenses)) offset->y = std::max(offset->y, 0.0f);
    }
}

bool AvatarEyes::AreShut(AnimationNames face, AnimationNames pose) {
    return IsOneOf(face, {FaceWink, FaceGrin, FaceSleep1, FaceSleep2, FaceDabbNFPalm}) ||
           IsOneOf(pose, {Wink, Dabb, FPalm});
}

void AvatarEyes::Look(Direction leftWay, Direction rightWay) {
    left = leftWay;
    right = rightWay;
}
void AvatarEyes::Roll(AnimationNames pose, int tick) {
    for (const auto& roll : rolls)
        if (roll.pose == pose && tick >= roll.fromFrame) Look(roll.left, roll.right);
}

void AvatarEyes::Place(AnimatorBrindle& head, const HotSpots& worn) const {
    if (head.GetNotNearEnoughFaceAnimationIsOn()) return;
    SetPupilOffset(head.GetCurrentAnimation(), worn[AnimationHotSpots::Hat], worn[AnimationHotSpots::ContactLensLeft],
                   left, right, head.eyes->pupilLeft.place, head.eyes->pupilRight.place);
}

void AvatarEyes::Blink(AnimatorBrindle& head, const HotSpots& worn, Gender gender) {
    untilNextBlink -= Clock::deltaTime;
    if (untilNextBlink >= 0) return;
    AnimatorBrindle::Slot* lashes = head.FindSlot(AnimationHotSpots::Eyelashes);
    const auto close = [&](bool isClosed) {
        head.eyes->eyeLids.visible = isClosed;
        if (lashes && gender == Gender::Female) lashes->picture.visible = !isClosed;
    };
    if (std::exchange(isBlinking, false)) {
        close(false);
        untilNextBlink = Random::Range(ConfigData::doEyeLidsBlinkMinCooldown, ConfigData::doEyeLidsBlinkMaxCooldown);
        return;
    }
    if (!ConfigData::ShouldUseEyeLidsBlinkingByMask(worn[AnimationHotSpots::Mask]) ||
        !ConfigData::ShouldUseEyeLidsBlinkingByFace(worn[AnimationHotSpots::Face]))
        return;
    if (ConfigData::ShouldStartBlinkByHeadAnimation(head.GetCurrentAnimation())) close(true);
    isBlinking = true;
    untilNextBlink = ConfigData::eyeLidsBlinkTime;
}

// --- The avatar in a world

void Player::SetPupilsDirection(Direction left, Direction right) {
    if (looks) looks->eyes.Look(left, right);
}

void Player::SetPupils() {
    if (!looks || !playerHeadAnimator || !playerTorsoAnimator) return;
    const AnimationNames pose = GetCurrentAnimation();
    if (isDead) {
        SetPupilsDirection(Direction::Right, Direction::Left);
    } else if (IsFishing() && pose != FUUU) {
        SetPupilsDirection(playerTopArmAnimator->IsSameAnimation(FishCaught) ? Direction::Right : Direction::DownRight);
    } else {
        const bool isRolling = pose == Idle && GetCurrentHeadAnimation() == FaceMeGusta;
        looks->eyes.Roll(isRolling ? MeGusta : pose, playerTorsoAnimator->GetCurrentFrameNumber());
    }
    looks->eyes.Place(*playerHeadAnimator, WornItems());
}

void Player::UpdateEyeLids() {
    if (looks && playerHeadAnimator)
        looks->eyes.Blink(*playerHeadAnimator, WornItems(), myPlayerData ? myPlayerData->gender : Gender::Male);
}
