/*
 * Plays the pictures and the glow of the item in the master's hand, and sends its bullets off
 * after a short wait. SetEffect looks up the record of the held item and has to come first, since
 * Play does nothing without one. From then on Update adds up time, Tick moves to the next frame or
 * ends the run, and Show copies the frame into the two sprites. The master's animations steer it
 * too: a shot starts the effect, a blow stops it, and the later part of the swing starts it again.
 */
#include "player/looks/EffectAnimatorBrindle.h"

#include "config/blocks/BlockTable.h"
#include "config/rules/AvatarLook.h"
#include "config/rules/WornItems.h"
#include "engine/scene/Clock.h"
#include "player/avatar/Player.h"
#include "player/looks/WearableAnimationStorage.h"
#include "player/looks/WearableMeter.h"
#include "player/record/PlayerData.h"
#include "world/view/Bullets.h"

using enum AnimationNames;

namespace {
constexpr float factorToDelayBullets = 0.5f;  // of a tick
constexpr int effectSortingOrder = 88, glowSortingOrder = 87;
}  // namespace

EffectAnimatorBrindle::EffectAnimatorBrindle(AnimatorBrindle& master) : master(master) {
    effect.order = effectSortingOrder;
    glow.order = glowSortingOrder;
}

// Guns flash when they shoot; other weapons shine as soon as they are in hand.
void EffectAnimatorBrindle::SetEffect() {
    const BlockType held = master.BlockAt(AnimationHotSpots::TopArmItem);
    record = WearableAnimationStorage::Get().GetEffect(held);
    blockType = held;
    // Takes away the former item's pictures; a gun or an item without a record starts nothing
    // below that would replace them.
    Stop();
    const bool isGun =
        ConfigData::ShouldWeaponDoLaserFromEyes(held) || ConfigData::GetBlockHandItemType(held) == HandItemType::Gun;
    if (record && !isGun) Play(false);
}

void EffectAnimatorBrindle::Play(bool shootBullet, Vector2 target) {
    if (!record) return;
    currentFrameNumber = 0;
    animationTime = 0;
    // Shows the first frame at once; otherwise it would appear only after a whole frame's time in
    // Update.
    Tick();
    isPlaying = true;
    // At 10 frames a second a frame lasts 0.1 s, so the bullet leaves after 0.05 s.
    if (shootBullet) ShootBullet(TimeToStayInOneFrame() * factorToDelayBullets, target);
}

void EffectAnimatorBrindle::ShootBullet(float timeToWait, Vector2 target) {
    if (!bullets) return;
    // The handle is kept so that ResetByPlayerPool can cancel the shot. The bullets are tested
    // again inside because they may be gone when the wait is over.
    waitingBullets.push_back(master.CallLater(timeToWait, [this, target] {
        if (bullets) bullets->ShootBullet(target);
    }));
    constexpr std::size_t most = 8;  // the earliest have long left
    if (waitingBullets.size() > most) waitingBullets.erase(waitingBullets.begin());
}

void EffectAnimatorBrindle::Stop() {
    isPlaying = false;
    effect.sprite = glow.sprite = nullptr;
}

void EffectAnimatorBrindle::ResetByPlayerPool() {
    // Waiting shots are cancelled before the bullets are reset, so that none goes off for the
    // avatar's next use.
    for (const RoutineHandle& bullet : waitingBullets) master.StopRoutine(bullet);
    waitingBullets.clear();
    if (bullets) bullets->ResetByPlayerPool();
    Stop();
}

float EffectAnimatorBrindle::TimeToStayInOneFrame() const {
    // A rate of zero gives an endless frame: the comparison in Update never holds and the first
    // picture stays. Needs a record.
    return record->frameRate > 0 ? 1 / float(record->frameRate) : std::numeric_limits<float>::infinity();
}

void EffectAnimatorBrindle::Update() {
    if (!isPlaying) return;
    animationTime += Clock::deltaTime;
    if (animationTime > TimeToStayInOneFrame()) {
        // The rest is carried over to keep the pace: with frames of 0.1 s, 0.13 becomes 0.03. One
        // update moves on by one frame at most, however long it took.
        animationTime -= TimeToStayInOneFrame();
        Tick();
    }
    // A blade shines again when the stroke is over.
    constexpr int strokeTicks = 7;
    // Only visibility changes during the blow, up to and including frame 7; a running effect keeps
    // counting its frames meanwhile.
    const bool isStriking = ConfigData::GetBlockHandItemType(blockType) == HandItemType::Melee &&
                            master.GetCurrentAnimation() == Hit && master.GetCurrentFrameNumber() <= strokeTicks;
    effect.visible = glow.visible = !isStriking;
}

void EffectAnimatorBrindle::Tick() {
    const int count = int(record->frames.size());
    // The end is noticed one tick after the last frame, which thus gets its full time. Three
    // frames show as 0, 1, 2 and then 0 again in a loop, or nothing without one.
    if (currentFrameNumber >= count) {
        if (!record->loop || count == 0) return Stop();
        currentFrameNumber = 0;
    }
    Show();
    currentFrameNumber++;
}

void EffectAnimatorBrindle::Show() {
    const auto& frame = record->frames[std::size_t(currentFrameNumber)];
    constexpr Vector2 eyesOfGiant{0.08f, 0.18f};
    // Without a torso animator the shirt can't be asked for, and the record's own position is
    // used.
    const bool isGiant = ConfigData::ShouldWeaponDoLaserFromEyes(blockType) && master.torsoAnimator &&
                         WearableMeter::IsSeenOnOthers(master.torsoAnimator->BlockAt(AnimationHotSpots::Shirt));
    effect.place = isGiant ? eyesOfGiant : record->myPosition;
    effect.sprite = frame.sprite;
    glow.place = record->glowLocalPosition;
    glow.sprite = record->glowSprite;
    // The glow's picture and place belong to the whole record; only its strength changes from
    // frame to frame.
    glow.color.a = frame.glowAlpha;
}

void EffectAnimatorBrindle::SetEffectForEditor(int frameNumber) {
    SetEffect();
    // An empty list must leave here, as the clamp below needs an upper bound of at least 0. With
    // four frames, number 9 shows frame 3.
    if (!record || record->frames.empty()) return;
    currentFrameNumber = std::clamp(frameNumber, 0, int(record->frames.size()) - 1);
    Show();
}

// --- The arm that holds the weapon

void EffectAnimatorBrindle::MasterAnimationStarts(AnimationNames animation, float tick, Vector2 target) {
    if (animation == Shoot) return Play(true, target);
    if (animation != Hit) return;
    Stop();
    // This is the player's record and hides the effect's member of the same name. A throwable
    // therefore flies even when it has no effect to play.
    const PlayerData* record = master.Record();
    if (record &&
        ConfigData::IsTopArmBlockTypeThrowableWeapon(record->hotSpotsBlockTypes[AnimationHotSpots::TopArmItem]))
        ShootBullet(tick, target);
}

void EffectAnimatorBrindle::MasterSwings(AnimationNames animation, int frameNumber) {
    constexpr int strokeTicks = 6;
    // The test of isPlaying keeps later frames of the same swing from starting the effect over and
    // over.
    if (animation == Hit && frameNumber > strokeTicks && !isPlaying) Play(false);
}
