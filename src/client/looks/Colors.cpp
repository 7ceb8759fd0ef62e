// The colours of an avatar. Skin, eyebrows and eyeballs shift the colours of their pictures; clothes take a plain tint.
// Some worn items show skin, so they follow it instead.
#include "client/avatar/Player.h"
#include "client/looks/PlayerLooks.h"
#include "client/looks/WearableAnimatorBrindle.h"
#include "model/config/Avatar.h"
#include "model/config/CommonValues.h"
#include "model/config/blocks/BlockTable.h"
#include "model/config/rules/AvatarColors.h"
#include "model/config/rules/AvatarLook.h"
#include "model/player/PlayerData.h"

using enum AnimationHotSpots;
using Tint = HueSaturationBrightnessTint;

namespace {
enum class Group { Skin, WornSkin, Eyebrows, Eyeballs, Other };

Group GroupOf(AnimationHotSpots slot, BlockType worn) {
    switch (slot) {
        case Face:
        case Torso:
        case TopArm:
        case BottomArm:
        case Legs: return Group::Skin;
        case Eyebrows: return Group::Eyebrows;
        case Eyeballs: return Group::Eyeballs;
        case Hair:
        case TopEarRing:
        case Beard:
        case Tail:
        case Hat:
        case Mask:
        case Shirt: return ConfigData::ShouldUseSkinColorForPlayerNormalSprite(worn) ? Group::WornSkin : Group::Other;
        default: return Group::Other;
    }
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

Tint EyebrowsOf(const HotSpots& worn, const Tint& eyebrows) {
    const BlockType face = worn[Face];
    return ConfigData::ShouldSkinColorAffectAnyBasicHotSpotColorByAnyBasicHotSpotType(face)
               ? eyebrows
               : ConfigData::GetEyebrowsColor(ConfigData::GetBlockSkinColorIndex(face));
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

}  // namespace

AvatarColors AvatarColors::Normal(int skinColorIndex) {
    return {ConfigData::GetSkinColor(skinColorIndex), ConfigData::GetEyebrowsColor(skinColorIndex),
            ConfigData::playerNormalEyeballsHueSatBright, ConfigData::playerNormalOtherHueSatBright};
}

void AvatarBody::Paint(const HotSpots& worn, const AvatarColors& colors) const {
    for (AnimatorBrindle* part : All())
        for (AvatarSlot& slot : part->Slots()) {
            const Group group = GroupOf(slot.hotSpot, slot.blockType);
            const Tint tint = group == Group::Skin       ? SkinOf(slot.hotSpot, worn, colors.skin)
                              : group == Group::WornSkin ? colors.skin
                              : group == Group::Eyebrows ? EyebrowsOf(worn, colors.eyebrows)
                              : group == Group::Eyeballs ? colors.eyeballs
                                                         : colors.other;
            slot.picture.Paint(tint, group != Group::Other);
            slot.child.Paint(tint, group != Group::Other);
            if (slot.wearableAnimator) slot.wearableAnimator->SetHueSatBright(group == Group::WornSkin, tint);
        }
    AnimatorBrindle::Eyes& eyes = *head->eyes;
    eyes.pupilLeft.Paint(colors.other, false);
    eyes.pupilRight.Paint(colors.other, false);
    eyes.eyeLids.Paint(EyeLidsOf(worn, colors.skin), true);
}

// --- The avatar in a world. After a hit it flashes in one colour, so its normal ones are never remembered.

void Player::SetColors(const AvatarColors& colors) {
    if (!looks || looks->colors == colors) return;
    looks->colors = colors;
    Repaint();
}
void Player::Repaint() {
    static const HotSpots nothing;
    if (looks) looks->body.Paint(myPlayerData ? myPlayerData->hotSpotsBlockTypes : nothing, looks->colors);
}

void Player::SetPlayerSkinHueSatBright(const Tint& tint) { SetColor(&AvatarColors::skin, tint); }
void Player::SetPlayerEyebrowsHueSatBright(const Tint& tint) { SetColor(&AvatarColors::eyebrows, tint); }
void Player::SetPlayerEyeballsHueSatBright(const Tint& tint) { SetColor(&AvatarColors::eyeballs, tint); }
void Player::SetColor(Tint AvatarColors::*group, const Tint& tint) {
    if (!looks) return;
    AvatarColors colors = looks->colors;
    colors.*group = tint;
    SetColors(colors);
}

void Player::SetPlayerAllHueSatBright(const Tint& tint) {
    takeHitHelperSetPlayerAllHueSatBrightToNormalFlag = true;
    SetColors({tint, tint, tint, tint});
}
void Player::SetPlayerAllHueSatBrightToNormal() {
    SetColors(AvatarColors::Normal(myPlayerData ? myPlayerData->skinColorIndex : -1));
}
void Player::SetPlayerSkinAndOtherHueSatBrightToNormal() {
    if (!looks) return;
    AvatarColors colors = AvatarColors::Normal(myPlayerData ? myPlayerData->skinColorIndex : -1);
    colors.eyeballs = looks->colors.eyeballs;
    SetColors(colors);
}
