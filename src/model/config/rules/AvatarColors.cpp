#include "model/config/rules/AvatarColors.h"

#include "model/config/Avatar.h"
#include "model/config/rules/Pick.h"

using enum BlockType;
using Tint = HueSaturationBrightnessTint;
static constexpr auto OnWhite = [](int hue, int saturation, int brightness) {
    return Tint::OnWhite(hue, saturation, brightness);
};

static Tint ColorAt(const std::array<Tint, 39>& palette, std::int32_t index, const Tint& otherwise) {
    return std::uint32_t(index) < palette.size() ? palette[std::size_t(index)] : otherwise;
}
Tint ConfigData::GetSkinColor(std::int32_t index) {
    return ColorAt(skinHueSatBrightValues, index, defaultSkinHueSatBright);
}
Tint ConfigData::GetEyebrowsColor(std::int32_t index) {
    return ColorAt(eyebrowsHueSatBrightValues, index, defaultEyebrowsHueSatBright);
}

std::int32_t ConfigData::GetSkinColorIndexByWeaponHit(BlockType weapon) {
    return Pick(weapon, {{WeaponPaintbrushGreen, 21}, {WeaponGunSnowball, 32}, {WeaponGunStPatricks, 33}},
                defaultSkinColorIndex);
}

Tint ConfigData::GetEyeLidsColorByFaceType(BlockType face) {
    switch (face) {
        case MaskKruger:
        case MaskDemonic: return OnWhite(-40, 0, -33);
        case MaskPaintSkull:
        case MaskCorpsePaint:
        case MaskCrow: return OnWhite(0, -110, -70);
        case MaskPinhead:
        case MaskNosferatu:
        case MaskAnubis: return OnWhite(-175, -40, -50);
        case CostumeWerewolf: return OnWhite(0, 0, 0);
        case MaskIt: return OnWhite(0, -110, -50);
        case MaskFrankenstein: return OnWhite(80, -35, -35);
        case MaskCthulhu:
        case MaskWickedWitch: return OnWhite(55, 15, -50);
        case MaskSuperBunnyBlue: return OnWhite(153, 50, -55);
        case MaskSuperBunnyPink: return OnWhite(-68, 35, -25);
        case MaskEggHunterTribe: return OnWhite(-100, 20, -30);
        case MaskSuperHeroRed: return OnWhite(-135, -20, -80);
        case MaskEggHunterTribe19: return OnWhite(155, 50, -30);
        case MaskSuperheroRetributor: return OnWhite(0, -140, 45);
        case MaskEggHunterTribe20: return OnWhite(55, 0, 0);
        case MaskOwl: return OnWhite(3, -15, -10);
        case MaskEarth: return OnWhite(170, 25, -15);
        case SuitCamouflageSoilblock: return OnWhite(-2, 20, -33);
        case MaskScorcher: return OnWhite(0, -160, -85);
        default: return {};
    }
}

Tint ConfigData::GetEyeLidsColorByEyebrowsType(BlockType eyebrows) {
    switch (eyebrows) {
        case MaskTopHeadHeroBlack:
        case MaskSuperHeroKettle:
        case MaskSuperHeroGreen:
        case MaskSuperHeroBlack:
        case MaskSuperHeroGloomyClubber:
        case MaskBlackbird:
        case MaskSuperheroDaBomba: return OnWhite(0, -120, -65);
        case MaskTopHeadHeroBlue: return OnWhite(175, 45, -40);
        case MaskTopHeadHeroGreen: return OnWhite(100, 30, -50);
        case MaskTopHeadHeroRed: return OnWhite(-35, 55, -45);
        case MaskTopHeadHeroPurple: return OnWhite(-115, 30, -40);
        case MaskEyesHeroBlack: return OnWhite(0, -120, -75);
        case MaskEyesHeroBlue: return OnWhite(170, 70, -40);
        case MaskEyesHeroGreen: return OnWhite(95, 0, -45);
        case MaskEyesHeroRed: return OnWhite(-35, 35, -35);
        case MaskEyesHeroPurple: return OnWhite(-115, 10, -20);
        case MaskSuperHeroBlue: return OnWhite(180, 50, -25);
        case MaskTurtlesHeroTurquoise: return OnWhite(140, 15, -35);
        case MaskTurtlesHeroYellow: return OnWhite(20, 15, -25);
        case MaskTurtlesHeroPink: return OnWhite(-60, 10, -15);
        case MaskTurtlesHeroOrange: return OnWhite(-10, 30, -15);
        case MaskFacePaintClanLight: return OnWhite(165, 45, -55);
        case MaskFacePaintClanDark: return OnWhite(-35, 45, -55);
        default: return {};
    }
}

Tint ConfigData::GetEyeLidsColorByGlassesType(BlockType glasses) {
    return glasses == MaskSuperHeroineBlack ? OnWhite(0, -120, -80) : Tint{};
}
