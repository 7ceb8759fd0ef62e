// What a part wears, and how it is drawn.
#include "client/avatar/Player.h"
#include "client/looks/AnimatorBrindle.h"
#include "client/looks/Dissolve.h"
#include "client/looks/EffectAnimatorBrindle.h"
#include "client/looks/WearableAnimationStorage.h"
#include "client/looks/WearableAnimatorBrindle.h"
#include "client/looks/WearableMeter.h"
#include "client/view/Bullets.h"
#include "client/view/PixelPerfectCamera.h"
#include "engine/draw/Camera.h"
#include "engine/scene/Node.h"
#include "model/config/Geometry.h"
#include "model/config/rules/AvatarAnimations.h"
#include "model/config/rules/AvatarLook.h"
#include "model/player/PlayerData.h"

const AvatarSlot* AnimatorBrindle::FindSlot(AnimationHotSpots hotSpot) const {
    for (const Slot& slot : slots)
        if (slot.hotSpot == hotSpot) return &slot;
    return nullptr;
}
BlockType AnimatorBrindle::BlockAt(AnimationHotSpots hotSpot) const {
    const Slot* slot = FindSlot(hotSpot);
    return slot ? slot->blockType : BlockType::None;
}
Gender AnimatorBrindle::GetGender() const {
    const PlayerData* record = Record();
    return record ? record->gender : Gender::Male;
}

void AnimatorBrindle::ChangeHotSpotBlockType(int index, BlockType blockType, bool playAnimation) {
    MyStart();
    const bool isSlot = index >= 0 && std::size_t(index) < slots.size();
    if (isSlot) slots[std::size_t(index)].blockType = blockType;
    using enum AnimationNames;
    if (playAnimation && currentAnimation != TakeHit && currentAnimation != MountFlyingTakeHit) Play(currentAnimation);
    if (isSlot) {
        Slot& slot = slots[std::size_t(index)];
        slot.wearableAnimator.reset();
        slot.wearableMeter.reset();
        const WearableAnimationStorage& storage = WearableAnimationStorage::Get();
        if (storage.ContainsBlockTypeAnimation(blockType, slot.hotSpot)) {
            const bool followsTorso =
                torsoAnimator && ConfigData::ShouldChangeWearableAnimationMasterAnimatorIntoTorso(blockType);
            slot.wearableAnimator = std::make_unique<WearableAnimatorBrindle>(followsTorso ? *torsoAnimator : *this,
                                                                              slot.picture, myPlayerScript);
            slot.wearableAnimator->Play(blockType, slot.hotSpot);
        }
        // Other players' tanks always look full, so only a few items show them.
        if (myPlayerScript && storage.ContainsBlockTypeMeter(blockType, slot.hotSpot) &&
            (myPlayerScript->isLocalPlayer || WearableMeter::IsSeenOnOthers(blockType))) {
            slot.wearableMeter = std::make_unique<WearableMeter>(*this, slot.picture, *myPlayerScript);
            slot.wearableMeter->Play(blockType, slot.hotSpot);
        }
    }
    if (effectAnimator) effectAnimator->SetEffect();
}

void AnimatorBrindle::SetGender(Gender gender) {
    for (Slot& slot : slots)
        if (slot.enabledWhenFemale) slot.picture.visible = gender == Gender::Female;
}

void AnimatorBrindle::SetSortingLayerName(BlockSortingLayerType layer) { sortingLayer = int(layer); }

void AnimatorBrindle::SetSortingLayerOrder(int level) {
    if (std::exchange(sortingOrderLevel, level) == level) return;
    if (effectAnimator && effectAnimator->bullets) effectAnimator->bullets->SetSortingLayerOrder(level);
}

// Wings, capes and tails are drawn behind all avatars, so that they hide nobody's face.
int AnimatorBrindle::SortingOrder(int baseOrder) const {
    constexpr int lowestArm = 10;  // mounts are on the back, too, but are drawn with their riders
    const bool hangsBehind = plan && plan->type == AnimatorBrindleType::Back && baseOrder < lowestArm;
    return baseOrder + (hangsBehind ? 0 : sortingOrderLevel * ConfigData::playerSortingOrderLevelAdd);
}

// --- Drawing

void AnimatorBrindle::Draw(DrawList& list, const Camera& camera) {
    constexpr float reach = 0.9f;  // of the widest wings, from any joint
    const Vector2 place = node->Position().XY();
    const Rect seen = camera.Visible();
    if (alpha <= 0 || place.x < seen.x - reach || place.x > seen.x + seen.width + reach || place.y < seen.y - reach ||
        place.y > seen.y + seen.height + reach)
        return;
    // Between two screen pixels the avatar would blur, so all parts are shifted by the same distance to the nearest
    // one.
    Affine feet = (torsoAnimator ? torsoAnimator->node->Parent() : node)->ToScene(), joint = node->ToScene();
    const Vector2 stands{feet.x, feet.y};
    const Vector2 way = list.FromPixels(PixelPerfect::FitToGrid(list.ToPixels(stands), 1)) - stands;
    for (Affine* each : {&feet, &joint}) each->x += way.x, each->y += way.y;
    const int clip = alpha < 1 ? Dissolve(list, feet, alpha) : 0;
    const auto draw = [&](const PartSprite& piece) { DrawPiece(list, piece, joint, clip); };
    const bool isHandEmpty = effectAnimator && effectAnimator->bullets && effectAnimator->bullets->IsWeaponAway();
    for (const Slot& slot : slots) {
        if (isHandEmpty && slot.hotSpot == AnimationHotSpots::TopArmItem) continue;
        draw(slot.child);
        draw(slot.picture);
        if (slot.wearableAnimator) draw(slot.wearableAnimator->Picture());
        if (slot.wearableMeter) draw(slot.wearableMeter->Picture());
    }
    if (eyes)
        for (const PartSprite* piece : {&eyes->pupilLeft, &eyes->pupilRight, &eyes->eyeLids}) draw(*piece);
    draw(bodyExpressionEffectAnimation.Picture());
    if (effectAnimator && !isHandEmpty) {
        draw(effectAnimator->Picture());
        draw(effectAnimator->Glow());
    }
}

void AnimatorBrindle::DrawPiece(DrawList& list, const PartSprite& piece, const Affine& place, int clip) const {
    if (!piece.sprite || !piece.visible || piece.color.a <= 0) return;
    const Sprite& sprite = *piece.sprite;
    const Vector2 size = sprite.SizeInUnits(), pivot = sprite.pivot / sprite.pixelsPerUnit;
    const Vector2 turn = piece.Turned({1, 0});
    const Vector2 right = piece.staysReadable ? Vector2{1, 0} : place.Direction(turn);
    const Vector2 up = piece.staysReadable ? Vector2{0, 1} : place.Direction({-turn.y, turn.x});
    list.Add({.corner = place.Point(piece.place) - right * pivot.x - up * pivot.y,
              .right = right * size.x,
              .up = up * size.y,
              .part = sprite.place,
              .page = sprite.page,
              .tint = piece.color,
              .shift = piece.shift,
              .clip = clip},
             {sortingLayer, SortingOrder(piece.order), place.z});
}
