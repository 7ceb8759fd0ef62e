// Eyes look where the avatar aims, roll with some poses, and blink every few seconds.
#include "player/looks/Eyes.h"

#include "base/Random.h"
#include "config/CommonValues.h"
#include "config/rules/Faces.h"
#include "engine/scene/Clock.h"
#include "player/avatar/Player.h"
#include "player/looks/PlayerLooks.h"
#include "player/record/PlayerData.h"

namespace {
using Direction = PlayerDirection;
struct Look {
    Vector2 left, right;  // pixels; the left pupil has more room
};
// Indexed by the number of a PlayerDirection, so the rows must keep that enum's order. Row 7 moves
// the left pupil by -2 pixels and the right one by -1, which is -0.02 and -0.01 scene units.
constexpr Look looks[] = {{{0, 0}, {0, 0}},   {{0, 1}, {0, 1}},   {{1, 1}, {1, 1}},     {{1, 0}, {1, 0}},
                          {{1, -1}, {1, -1}}, {{0, -1}, {0, -1}}, {{-2, -1}, {-1, -1}}, {{-2, 0}, {-1, 0}},
                          {{-2, 1}, {-1, 1}}, {{-1, 0}, {-1, 0}}, {{-2, 2}, {-1, 2}},   {{1, 2}, {1, 2}}};
constexpr float pixel = 0.01f;

// What the eyes do in some poses, from a tick of the body's animation on.
struct Roll {
    AnimationNames pose;
    int fromFrame;
    Direction left, right;
};
using enum AnimationNames;
// Rows of one pose must stand in rising order of fromFrame, because SetPupils goes through them
// all and the last match wins. At tick 7 of WoopWoop the rows from 0 and from 5 both match, and
// the one from 5 counts.
constexpr Roll rolls[] = {
    {MeGusta, 0, Direction::LeftMinor, Direction::Right},  {Surprised, 0, Direction::Right, Direction::Right},
    {PointForward, 0, Direction::Right, Direction::Right}, {Wink, 0, Direction::Right, Direction::Right},
    {Tired, 0, Direction::Right, Direction::Right},        {PetsTrain, 0, Direction::Right, Direction::Right},
    {WoopWoop, 0, Direction::Center, Direction::Center},   {WoopWoop, 5, Direction::LeftMinor, Direction::Right},
    {WoopWoop, 15, Direction::Center, Direction::Center},  {ThisWay, 0, Direction::Left, Direction::Left},
    {ThisWay, 4, Direction::Right, Direction::Right},      {FUUU, 0, Direction::UpUpLeft, Direction::UpUpRight},
    {FPalm, 0, Direction::Center, Direction::Center},      {FPalm, 6, Direction::LeftMinor, Direction::Left},
    {JollyArms, 0, Direction::LeftMinor, Direction::Left}};
}  // namespace

void SetPupilOffset(AnimationNames face, BlockType hat, BlockType lenses, Direction left, Direction right,
                    Vector2& leftOffset, Vector2& rightOffset) {
    // With this hat the left pupil ignores its direction. The right one is placed only for Center
    // and otherwise keeps the offset that the caller passed in.
    if (hat == BlockType::HatAlienController) {
        leftOffset = {-pixel, 0};
        if (right == Direction::Center) rightOffset = {pixel, 0};
    } else {
        // A direction without a row leaves the offset as it was; a negative number becomes a huge
        // one in the cast and fails the test too.
        if (std::size_t(left) < std::size(looks)) leftOffset = looks[std::size_t(left)].left * pixel;
        if (std::size_t(right) < std::size(looks)) rightOffset = looks[std::size_t(right)].right * pixel;
    }
    // The limits come last, so they hold for the hat as well. A barred direction is cut to the
    // rest position while the other axis stays: (0.01, 0.01) with right barred becomes (0, 0.01).
    for (Vector2* offset : {&leftOffset, &rightOffset}) {
        if (ConfigData::PreventPupilsToGoRight(face, lenses)) offset->x = std::min(offset->x, 0.0f);
        if (ConfigData::PreventPupilsToGoUp(face, lenses)) offset->y = std::min(offset->y, 0.0f);
        if (ConfigData::PreventPupilsToGoDown(face, lenses)) offset->y = std::max(offset->y, 0.0f);
    }
}

// Only stores the directions; SetPupils turns them into places.
void Player::SetPupilsDirection(Direction left, Direction right) {
    pupilLeftDirection = left;
    pupilRightDirection = right;
}

void Player::SetPupils() {
    if (!playerHeadAnimator || !playerTorsoAnimator) return;
    const AnimationNames pose = GetCurrentAnimation(), face = GetCurrentHeadAnimation();
    // Death goes before fishing, and fishing before the table of poses, except for FUUU, which
    // rolls the eyes even while fishing.
    if (isDead) {
        SetPupilsDirection(Direction::Right, Direction::Left);
    } else if (IsFishing() && pose != FUUU) {
        SetPupilsDirection(playerTopArmAnimator->IsSameAnimation(FishCaught) ? Direction::Right : Direction::DownRight);
    } else {
        // A body at rest under the MeGusta face has no row of its own, so it borrows that of the
        // MeGusta pose.
        const AnimationNames rolling = pose == Idle && face == FaceMeGusta ? MeGusta : pose;
        // When no row matches, the directions stored earlier stay in force.
        for (const Roll& roll : rolls)
            if (roll.pose == rolling && playerTorsoAnimator->GetCurrentFrameNumber() >= roll.fromFrame)
                SetPupilsDirection(roll.left, roll.right);
    }
    // The directions are already stored by now; only the moving of the pupils is left out.
    if (playerHeadAnimator->GetNotNearEnoughFaceAnimationIsOn()) return;
    // These are references into the head's eyes, so writing the places below moves the pictures
    // themselves.
    auto& [left, right, lids] = *playerHeadAnimator->eyes;
    SetPupilOffset(face, Worn(AnimationHotSpots::Hat), Worn(AnimationHotSpots::ContactLensLeft), pupilLeftDirection,
                   pupilRightDirection, left.place, right.place);
}

// One counter times both the pause between blinks and the blink itself; isBlinking tells which of
// the two has just run out.
void Player::UpdateEyeLids() {
    if (!looks || !playerHeadAnimator) return;
    looks->doEyeLidsBlinkCooldownCounter -= Clock::deltaTime;
    if (looks->doEyeLidsBlinkCooldownCounter >= 0) return;
    PartSprite& lids = playerHeadAnimator->eyes->eyeLids;
    AnimatorBrindle::Slot* lashes = playerHeadAnimator->FindSlot(AnimationHotSpots::Eyelashes);
    const bool isFemale = myPlayerData && myPlayerData->gender == Gender::Female;
    // Lids and lashes take turns, but only on female avatars with a lash slot; on others the
    // lashes are left alone.
    const auto close = [&](bool isClosed) {
        lids.visible = isClosed;
        if (lashes && isFemale) lashes->picture.visible = !isClosed;
    };
    // Reads the flag and clears it in one step: a blink that is over opens the eyes and draws a
    // new random pause.
    if (std::exchange(looks->isBlinking, false)) {
        close(false);
        looks->doEyeLidsBlinkCooldownCounter =
            Random::Range(ConfigData::doEyeLidsBlinkMinCooldown, ConfigData::doEyeLidsBlinkMaxCooldown);
        return;
    }
    // The counter stays below zero here, so this is asked again at each update and the blink
    // starts as soon as mask and face allow it.
    if (!ConfigData::ShouldUseEyeLidsBlinkingByMask(GetMaskBlockType()) ||
        !ConfigData::ShouldUseEyeLidsBlinkingByFace(GetFaceBlockType()))
        return;
    // If the head's animation forbids closing, the lids stay as they are but the blink is still
    // timed, so the next try waits for a new pause.
    if (ConfigData::ShouldStartBlinkByHeadAnimation(GetCurrentHeadAnimation())) close(true);
    looks->isBlinking = true;
    looks->doEyeLidsBlinkCooldownCounter = ConfigData::eyeLidsBlinkTime;
}
