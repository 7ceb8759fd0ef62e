// Until an avatar's looks are built it is one still picture that turns, flashes and fades with it. It remembers what it
// would play, for the others are told.
#include "config/Avatar.h"
#include "config/CommonValues.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/scene/Clock.h"
#include "player/avatar/Player.h"
#include "player/record/PlayerData.h"

namespace {
SpriteRenderer* PictureOf(const Player& player) {
    return player.wrapperDirectionScale ? player.wrapperDirectionScale->GetComponentInChildren<SpriteRenderer>(true)
                                        : nullptr;
}
}  // namespace

void Player::PlayMainAnimation(AnimationNames animation, Vector2, float) { bodyAnimation = animation; }
AnimationNames Player::GetCurrentAnimation() const { return bodyAnimation; }
AnimationNames Player::GetCurrentHeadAnimation() const { return headAnimation; }
void Player::ResetAnimationsToIdle() { bodyAnimation = AnimationNames::Idle; }
bool Player::IsAnimationOver() const { return !isStunnedBeforeGrounded && !isStunnedBeforeTime; }
bool Player::IsStriking() const {
    return bodyAnimation == AnimationNames::Hit || bodyAnimation == AnimationNames::Shoot;
}
void Player::GetOutOfPose(AnimationNames into) {
    using enum AnimationNames;
    if (bodyAnimation == Sit || bodyAnimation == Invisible || bodyAnimation == SleepInBed || bodyAnimation == SitInBath)
        PlayMainAnimation(into);
}

void Player::SetPupilsDirection(Direction left, Direction right) {
    pupilLeftDirection = left;
    pupilRightDirection = right;
}

// --- Clothes: of those that count for moving

void Player::DressAnew() { SetAnimationHotSpots(); }
void Player::SetAnimationHotSpots() {
    for (const AnimationHotSpots slot : {AnimationHotSpots::Back, AnimationHotSpots::Shoes})
        SetPlayerJumpModeIfNeeded(slot, Worn(slot));
}
void Player::SetAnimationHotSpot(AnimationHotSpots slot, BlockType blockType, bool) {
    SetPlayerJumpModeIfNeeded(slot, blockType);
}

// --- Colour and order

void Player::SetPlayerAlpha(float alpha) {
    if (SpriteRenderer* picture = PictureOf(*this)) picture->color.a = alpha;
}
void Player::SetPlayerAlphaForPortalAnimation(float alpha) { SetPlayerAlpha(alpha); }

void Player::SetPlayerAllHueSatBright(const Tint& tint) {
    takeHitHelperSetPlayerAllHueSatBrightToNormalFlag = true;
    if (SpriteRenderer* picture = PictureOf(*this)) picture->color = tint.tintColor.WithAlpha(picture->color.a);
}
void Player::SetPlayerAllHueSatBrightToNormal() {
    if (SpriteRenderer* picture = PictureOf(*this)) picture->color = Color::white.WithAlpha(picture->color.a);
}

void Player::SetPlayerSortingOrderName(BlockSortingLayerType layer) {
    currentPlayerSortingLayerType = layer;
    if (SpriteRenderer* picture = PictureOf(*this)) picture->sortingLayer = int(layer);
}
void Player::SetPlayerRenderOrder(int level) {
    playerRenderOrderLevel = level;
    if (SpriteRenderer* picture = PictureOf(*this)) picture->sortingOrder = level;
}

// --- Dying: it fades within a second

void Player::DeathHelper() {
    if (SpriteRenderer* picture = PictureOf(*this)) SetPlayerAlpha(std::max(picture->color.a - Clock::deltaTime, 0.0f));
}
bool Player::IsDyingAnimationOver() const {
    const SpriteRenderer* picture = PictureOf(*this);
    return bodyAnimation == AnimationNames::Dying && picture && picture->color.a <= 0;
}
