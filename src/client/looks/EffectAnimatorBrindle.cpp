#include "client/looks/EffectAnimatorBrindle.h"

#include "client/looks/WearableAnimationStorage.h"
#include "client/looks/WearableMeter.h"
#include "client/view/Bullets.h"
#include "engine/scene/Clock.h"
#include "engine/scene/Node.h"
#include "model/config/blocks/BlockTable.h"
#include "model/config/rules/AvatarLook.h"
#include "model/config/rules/AvatarMovement.h"
#include "model/config/rules/WornItems.h"

using enum AnimationNames;

namespace {
constexpr float factorToDelayBullets = 0.5f;  // of a tick
constexpr int defaultEffectSortingOrder = 98, defaultGlowSortingOrder = 97;
}  // namespace

EffectAnimatorBrindle::EffectAnimatorBrindle(AnimatorBrindle& master) : master(master) {
    effect.order = defaultEffectSortingOrder;
    glow.order = defaultGlowSortingOrder;
}

// Guns flash when they shoot; other weapons shine as soon as they are in hand.
void EffectAnimatorBrindle::SetEffect() {
    const BlockType held = master.BlockAt(AnimationHotSpots::TopArmItem);
    record = WearableAnimationStorage::Get().GetEffect(held);
    if (std::exchange(blockType, held) != held) {  // otherwise it would shoot the last weapon's bullets
        waitingBullets.clear();
        if (bullets) bullets->TakeWeaponBack();
    }
    Stop();
    const bool isGun =
        ConfigData::ShouldWeaponDoLaserFromEyes(held) || ConfigData::GetBlockHandItemType(held) == HandItemType::Gun;
    if (record && !isGun) Play(false);
}

void EffectAnimatorBrindle::Play(bool shootBullet, Vector2 target) {
    if (!record) return;
    currentFrameNumber = 0;
    animationTime = 0;
    Tick();
    isPlaying = true;
    if (shootBullet) ShootBullet(TimeToStayInOneFrame() * factorToDelayBullets, target);
}

bool EffectAnimatorBrindle::IsGiant() const {
    return master.torsoAnimator && ConfigData::IsLargeSuit(master.torsoAnimator->BlockAt(AnimationHotSpots::Shirt));
}

void EffectAnimatorBrindle::ShootBullet(float timeToWait, Vector2 target) {
    if (bullets) bullets->SetBullet(master.BlockAt(AnimationHotSpots::TopArmItem));
    waitingBullets.push_back({timeToWait, target});
}

// Where bullets start: at the flash, or in front of the hand that throws. Beams from a giant's eyes start further up
// and ahead.
Vector2 EffectAnimatorBrindle::Muzzle(Vector2 target) const {
    constexpr Vector2 eyesOfGiant{0.06f, 0.06f};
    if (!record || ConfigData::IsTopArmBlockTypeThrowableWeapon(blockType)) {
        const Vector2 hand = bullets->node->Position().XY();
        return hand + Vector2{target.x < hand.x ? -0.12f : 0.12f, 0.02f};
    }
    const bool isFromGiant = ConfigData::ShouldWeaponDoLaserFromEyes(blockType) && IsGiant();
    const PartSprite upright{.place = glow.place, .angle = -master.node->LocalRotation()};
    return master.node->ToScene().Point(upright.Point(isFromGiant ? eyesOfGiant : Vector2()));
}

void EffectAnimatorBrindle::Stop() {
    isPlaying = false;
    effect.sprite = glow.sprite = nullptr;
}

void EffectAnimatorBrindle::ResetByPlayerPool() {
    waitingBullets.clear();
    if (bullets) bullets->ResetByPlayerPool();
    Stop();
}

float EffectAnimatorBrindle::TimeToStayInOneFrame() const {
    return record->frameRate > 0 ? 1 / float(record->frameRate) : std::numeric_limits<float>::infinity();
}

void EffectAnimatorBrindle::Update() {
    for (WaitingBullet& each : waitingBullets) {
        each.timeToWait -= Clock::deltaTime;
        if (each.timeToWait <= 0 && bullets) bullets->ShootBullet(Muzzle(each.target), each.target);
    }
    std::erase_if(waitingBullets, [](const WaitingBullet& each) { return each.timeToWait <= 0; });
    if (!isPlaying) return;
    animationTime += Clock::deltaTime;
    if (animationTime > TimeToStayInOneFrame()) {
        animationTime -= TimeToStayInOneFrame();
        Tick();
    }
    if (isPlaying) Place();
}

void EffectAnimatorBrindle::Tick() {
    const int count = int(record->frames.size());
    if (currentFrameNumber >= count) {
        if (!record->loop || count == 0) return Stop();
        currentFrameNumber = 0;
    }
    Show();
    currentFrameNumber++;
}

void EffectAnimatorBrindle::Show() {
    const auto& frame = record->frames[std::size_t(currentFrameNumber)];
    effect.sprite = frame.sprite;
    glow.sprite = record->glowSprite;
    glow.color.a = frame.glowAlpha;
    Place();
}

// On the weapon, relative to its grip; beams from the eyes are relative to the shoulder.
void EffectAnimatorBrindle::Place() {
    const AvatarSlot* held = master.FindSlot(AnimationHotSpots::TopArmItem);
    effect.visible = glow.visible = true;
    if (held && !ConfigData::ShouldWeaponDoLaserFromEyes(blockType)) {
        constexpr int strokeTicks = 7;  // a blade shines again when the stroke is over
        const bool isStriking = ConfigData::GetBlockHandItemType(blockType) == HandItemType::Melee &&
                                master.GetCurrentAnimation() == Hit && master.GetCurrentFrameNumber() <= strokeTicks;
        effect.visible = glow.visible = !isStriking && held->picture.sprite && held->picture.visible;
        effect.place = held->picture.Point(record->myPosition);
        glow.place = held->picture.Point(record->glowLocalPosition);
        return;
    }
    constexpr Vector2 eyesOfGiant{0.08f, 0.18f};
    const PartSprite upright{.angle = -master.node->LocalRotation()};
    effect.place = upright.Point(IsGiant() ? eyesOfGiant : record->myPosition);
    glow.place = upright.Point(record->glowLocalPosition);
}

void EffectAnimatorBrindle::ShowFrame(int frameNumber) {
    SetEffect();
    if (!record || record->frames.empty()) return;
    currentFrameNumber = std::clamp(frameNumber, 0, int(record->frames.size()) - 1);
    Show();
}

// --- The arm that holds the weapon

void EffectAnimatorBrindle::MasterAnimationStarts(AnimationNames animation, float tick, Vector2 target) {
    if (animation == Shoot) return Play(true, target);
    if (animation != Hit) return;
    Stop();
    if (ConfigData::IsTopArmBlockTypeThrowableWeapon(blockType)) ShootBullet(tick, target);
}

void EffectAnimatorBrindle::MasterSwings(AnimationNames animation, int frameNumber) {
    constexpr int strokeTicks = 6;
    if (animation == Hit && frameNumber > strokeTicks && !isPlaying) Play(false);
}
