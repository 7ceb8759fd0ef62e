// What a part wears, and how it is drawn.
#include "config/Geometry.h"
#include "config/rules/AvatarAnimations.h"
#include "config/rules/AvatarLook.h"
#include "engine/draw/Camera.h"
#include "engine/scene/Node.h"
#include "net/client/ControllerHelper.h"
#include "player/avatar/Player.h"
#include "player/looks/AnimatorBrindle.h"
#include "player/looks/EffectAnimatorBrindle.h"
#include "player/looks/WearableAnimationStorage.h"
#include "player/looks/WearableAnimatorBrindle.h"
#include "player/looks/WearableMeter.h"
#include "player/record/PlayerData.h"

AnimatorBrindle::Slot* AnimatorBrindle::FindSlot(AnimationHotSpots hotSpot) {
    for (Slot& slot : slots)
        if (slot.hotSpot == hotSpot) return &slot;
    return nullptr;
}
BlockType AnimatorBrindle::BlockAt(AnimationHotSpots hotSpot) const {
    const Slot* slot = const_cast<AnimatorBrindle*>(this)->FindSlot(hotSpot);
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
        // Others' tanks always look full, so only few items show them.
        if (myPlayerScript && storage.ContainsBlockTypeMeter(blockType, slot.hotSpot) &&
            (myPlayerScript->GetIsLocalPlayer() || WearableMeter::IsSeenOnOthers(blockType))) {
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

int AnimatorBrindle::SortingOrder(int baseOrder) const {
    return baseOrder + sortingOrderLevel * ConfigData::playerSortingOrderLevelAdd;
}

// --- Drawing

void AnimatorBrindle::Draw(DrawList& list, const Camera& camera) {
    constexpr float reach = 0.9f;  // of the widest wings, from any joint
    const Vector2 place = node->Position().XY();
    const Rect seen = camera.Visible();
    if (alpha <= 0 || place.x < seen.x - reach || place.x > seen.x + seen.width + reach || place.y < seen.y - reach ||
        place.y > seen.y + seen.height + reach)
        return;
    for (const Slot& slot : slots) {
        DrawPiece(list, slot.child);
        DrawPiece(list, slot.picture);
        if (slot.wearableAnimator) DrawPiece(list, slot.wearableAnimator->Picture());
        if (slot.wearableMeter) DrawPiece(list, slot.wearableMeter->Picture());
    }
    if (eyes)
        for (const PartSprite* piece : {&eyes->pupilLeft, &eyes->pupilRight, &eyes->eyeLids}) DrawPiece(list, *piece);
    DrawPiece(list, bodyExpressionEffectAnimation.Picture());
    if (effectAnimator) {
        DrawPiece(list, effectAnimator->Picture());
        DrawPiece(list, effectAnimator->Glow());
    }
}

void AnimatorBrindle::DrawPiece(DrawList& list, const PartSprite& piece) const {
    if (!piece.sprite || !piece.visible || piece.color.a <= 0) return;
    const Sprite& sprite = *piece.sprite;
    const Affine& place = node->ToScene();
    const Vector2 size = sprite.SizeInUnits();
    const float angle = piece.angle * std::numbers::pi_v<float> / 180;
    const float cosine = piece.angle == 0 ? 1 : std::cos(angle), sine = piece.angle == 0 ? 0 : std::sin(angle);
    const auto turned = [&](Vector2 way) {
        return Vector2{way.x * cosine - way.y * sine, way.x * sine + way.y * cosine};
    };
    Vector2 corner = place.Point(piece.place - turned(sprite.pivot / sprite.pixelsPerUnit));
    Vector2 right = place.Direction(turned({size.x, 0}));
    Vector2 up = place.Direction(turned({0, size.y}));
    if (piece.staysReadable) {
        right = {size.x, 0};
        up = {0, size.y};
        corner = place.Point(piece.place) - sprite.pivot / sprite.pixelsPerUnit;
    }
    list.Add({.corner = corner,
              .right = right,
              .up = up,
              .part = sprite.place,
              .page = sprite.page,
              .tint = piece.color.WithAlpha(piece.color.a * alpha),
              .shift = piece.shift},
             {sortingLayer, SortingOrder(piece.order), place.z});
}
