// The colours of an avatar. Skin, eyebrows and eyeballs shift the colours of their pictures; clothes take a plain tint.
// Some worn items show skin, so they follow it instead.
#include "config/Avatar.h"
#include "config/CommonValues.h"
#include "config/blocks/BlockTable.h"
#include "config/rules/AvatarColors.h"
#include "config/rules/AvatarLook.h"
#include "player/avatar/Player.h"
#include "player/looks/PlayerLooks.h"
#include "player/looks/WearableAnimatorBrindle.h"
#include "player/record/PlayerData.h"

using enum AnimationHotSpots;
using Tint = HueSaturationBrightnessTint;

namespace {
enum class Group { Skin, Eyebrows, Eyeballs, Other };

Group GroupOf(AnimationHotSpots slot, BlockType worn) {
    switch (slot) {
        case Face:
        case Torso:
        case TopArm:
        case BottomArm:
        case Legs: return Group::Skin;
        case Eyebrows: return Group::Eyebrows;
        case Eyeballs: return Group::Eyeballs;
        default: return ConfigData::ShouldUseSkinColorForPlayerNormalSprite(worn) ? Group::Skin : Group::Other;
    }
}

void Paint(PartSprite& picture, const Tint& tint, bool shifts) {
    picture.color = tint.tintColor.WithAlpha(picture.color.a);
    picture.shift = shifts ? ColorShift::FromHSL(tint.hue, tint.saturation, tint.brightness) : ColorShift{};
}

// A face, mask or suit may bring a skin of its own.
Tint SkinOf(AnimationHotSpots slot, const HotSpots& worn, const Tint& skin) {
    const BlockType face = worn[Face];
    if (!ConfigData::ShouldSkinColorAffectAnyBasicHotSpotColorByAnyBasicHotSpotType(face))
        return ConfigData::GetSkinColor(ConfigData::GetBlockSkinColorIndex(face));
    if (slot == Face && !ConfigData::ShouldSkinColorAffectFaceColorByFaceType(face))
        return ConfigData::defaultSkinHueSatBright;
    return skin;
}

Tint EyeLidsOf(const HotSpots& worn, const Tint& skin) {
    const BlockType face = worn[Face], eyebrows = worn[Eyebrows], glasses = worn[Glasses];
    if (!ConfigData::ShouldSkinColorAffectAnyBasicHotSpotColorByAnyBasicHotSpotType(face))
        return ConfigData::GetSkinColor(ConfigData::GetBlockSkinColorIndex(face));
    for (const BlockType item : {face, eyebrows, glasses})
        if (!ConfigData::ShouldSkinColorAffectEyeLidsColorByFaceOrEyebrowsOrGlassesType(item))
            return ConfigData::defaultSkinHueSatBright;
    if (ConfigData::ShouldUseSpecialColorForEyeLidsByFaceType(face)) return ConfigData::GetEyeLidsColorByFaceType(face);
    if (ConfigData::ShouldUseSpecialColorForEyeLidsByEyebrowsType(eyebrows))
        return ConfigData::GetEyeLidsColorByEyebrowsType(eyebrows);
    if (ConfigData::ShouldUseSpecialColorForEyeLidsByGlassesType(glasses))
        return ConfigData::GetEyeLidsColorByGlassesType(glasses);
    return skin;
}

void PaintSlot(AnimatorBrindle::Slot& slot, const HotSpots& worn, const PlayerLooks& looks) {
    const Group group = GroupOf(slot.hotSpot, slot.blockType);
    const Tint tint = group == Group::Skin       ? SkinOf(slot.hotSpot, worn, looks.skin)
                      : group == Group::Eyebrows ? looks.eyebrows
                      : group == Group::Eyeballs ? looks.eyeballs
                                                 : looks.other;
    Paint(slot.picture, tint, group != Group::Other);
    Paint(slot.child, tint, group != Group::Other);
    if (slot.wearableAnimator) slot.wearableAnimator->SetHueSatBright(group == Group::Skin, tint);
}
}  // namespace

void Player::Repaint(AnimatorBrindle::Slot* only) {
    if (!looks) return;
    static const HotSpots nothing;
    const HotSpots& worn = myPlayerData ? myPlayerData->hotSpotsBlockTypes : nothing;
    if (only) return PaintSlot(*only, worn, *looks);
    for (AnimatorBrindle* part : looks->body.All())
        for (AnimatorBrindle::Slot& slot : part->Slots()) PaintSlot(slot, worn, *looks);
    AnimatorBrindle::Eyes& eyes = *looks->body.head->eyes;
    Paint(eyes.pupilLeft, looks->other, false);
    Paint(eyes.pupilRight, looks->other, false);
    Paint(eyes.eyeLids, EyeLidsOf(worn, looks->skin), true);
}

void Player::SetPlayerSkinHueSatBright(const Tint& tint) { SetTint(&PlayerLooks::skin, tint); }
void Player::SetPlayerEyebrowsHueSatBright(const Tint& tint) { SetTint(&PlayerLooks::eyebrows, tint); }
void Player::SetPlayerEyeballsHueSatBright(const Tint& tint) { SetTint(&PlayerLooks::eyeballs, tint); }
void Player::SetPlayerOtherHueSatBright(const Tint& tint) { SetTint(&PlayerLooks::other, tint); }
void Player::SetTint(Tint PlayerLooks::*group, const Tint& tint) {
    if (!looks || (*looks).*group == tint) return;
    (*looks).*group = tint;
    Repaint();
}

void Player::SetPlayerAllHueSatBright(const Tint& tint) {
    takeHitHelperSetPlayerAllHueSatBrightToNormalFlag = true;
    SetTints(tint, tint, tint, tint);
}
void Player::SetPlayerAllHueSatBrightToNormal() {
    const int index = myPlayerData ? myPlayerData->skinColorIndex : -1;  // the default for one without a record
    SetTints(ConfigData::GetSkinColor(index), ConfigData::GetEyebrowsColor(index),
             ConfigData::playerNormalEyeballsHueSatBright, ConfigData::playerNormalOtherHueSatBright);
}
void Player::SetPlayerSkinAndOtherHueSatBrightToNormal() {
    if (!looks) return;
    const int index = myPlayerData ? myPlayerData->skinColorIndex : -1;
    SetTints(ConfigData::GetSkinColor(index), ConfigData::GetEyebrowsColor(index), looks->eyeballs,
             ConfigData::playerNormalOtherHueSatBright);
}
void Player::SetTints(const Tint& skin, const Tint& eyebrows, const Tint& eyeballs, const Tint& other) {
    if (!looks) return;
    if (looks->skin == skin && looks->eyebrows == eyebrows && looks->eyeballs == eyeballs && looks->other == other)
        return;
    looks->skin = skin;
    looks->eyebrows = eyebrows;
    looks->eyeballs = eyeballs;
    looks->other = other;
    Repaint();
}

// The mask follows the skin when it shows skin.
HueSaturationBrightnessTint Player::GetPlayerMaskHueSatBright() const {
    if (!looks) return {};
    return ConfigData::ShouldUseSkinColorForPlayerNormalSprite(GetMaskBlockType()) ? looks->skin : looks->other;
}
