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
    return Pick<Tint>(face,
                      {{MaskKruger, OnWhite(-40, 0, -33)},
                       {MaskDemonic, OnWhite(-40, 0, -33)},
                       {MaskPaintSkull, OnWhite(0, -110, -70)},
                       {MaskCorpsePaint, OnWhite(0, -110, -70)},
                       {MaskCrow, OnWhite(0, -110, -70)},
                       {MaskPinhead, OnWhite(-175, -40, -50)},
                       {MaskNosferatu, OnWhite(-175, -40, -50)},
                       {MaskAnubis, OnWhite(-175, -40, -50)},
                       {CostumeWerewolf, OnWhite(0, 0, 0)},
                       {MaskIt, OnWhite(0, -110, -50)},
                       {MaskFrankenstein, OnWhite(80, -35, -35)},
                       {MaskCthulhu, OnWhite(55, 15, -50)},
                       {MaskWickedWitch, OnWhite(55, 15, -50)},
                       {MaskSuperBunnyBlue, OnWhite(153, 50, -55)},
                       {MaskSuperBunnyPink, OnWhite(-68, 35, -25)},
                       {MaskEggHunterTribe, OnWhite(-100, 20, -30)},
                       {MaskSuperHeroRed, OnWhite(-135, -20, -80)},
                       {MaskEggHunterTribe19, OnWhite(155, 50, -30)},
                       {MaskSuperheroRetributor, OnWhite(0, -140, 45)},
                       {MaskEggHunterTribe20, OnWhite(55, 0, 0)},
                       {MaskOwl, OnWhite(3, -15, -10)},
                       {MaskEarth, OnWhite(170, 25, -15)},
                       {SuitCamouflageSoilblock, OnWhite(-2, 20, -33)},
                       {MaskScorcher, OnWhite(0, -160, -85)}},
                      {});
}

Tint ConfigData::GetEyeLidsColorByEyebrowsType(BlockType eyebrows) {
    return Pick<Tint>(eyebrows,
                      {{MaskTopHeadHeroBlack, OnWhite(0, -120, -65)},
                       {MaskSuperHeroKettle, OnWhite(0, -120, -65)},
                       {MaskSuperHeroGreen, OnWhite(0, -120, -65)},
                       {MaskSuperHeroBlack, OnWhite(0, -120, -65)},
                       {MaskSuperHeroGloomyClubber, OnWhite(0, -120, -65)},
                       {MaskBlackbird, OnWhite(0, -120, -65)},
                       {MaskSuperheroDaBomba, OnWhite(0, -120, -65)},
                       {MaskTopHeadHeroBlue, OnWhite(175, 45, -40)},
                       {MaskTopHeadHeroGreen, OnWhite(100, 30, -50)},
                       {MaskTopHeadHeroRed, OnWhite(-35, 55, -45)},
                       {MaskTopHeadHeroPurple, OnWhite(-115, 30, -40)},
                       {MaskEyesHeroBlack, OnWhite(0, -120, -75)},
                       {MaskEyesHeroBlue, OnWhite(170, 70, -40)},
                       {MaskEyesHeroGreen, OnWhite(95, 0, -45)},
                       {MaskEyesHeroRed, OnWhite(-35, 35, -35)},
                       {MaskEyesHeroPurple, OnWhite(-115, 10, -20)},
                       {MaskSuperHeroBlue, OnWhite(180, 50, -25)},
                       {MaskTurtlesHeroTurquoise, OnWhite(140, 15, -35)},
                       {MaskTurtlesHeroYellow, OnWhite(20, 15, -25)},
                       {MaskTurtlesHeroPink, OnWhite(-60, 10, -15)},
                       {MaskTurtlesHeroOrange, OnWhite(-10, 30, -15)},
                       {MaskFacePaintClanLight, OnWhite(165, 45, -55)},
                       {MaskFacePaintClanDark, OnWhite(-35, 45, -55)}},
                      {});
}

Tint ConfigData::GetEyeLidsColorByGlassesType(BlockType glasses) {
    return glasses == MaskSuperHeroineBlack ? OnWhite(0, -120, -80) : Tint{};
}
