#include "localserver/answers/ContestOutfits.h"

#include <array>
#include <map>

using enum BlockType;

std::vector<BlockType> OutfitFor(const std::string& theme, int number) {
    using Outfits = std::array<std::vector<BlockType>, 4>;
    static const std::map<std::string, Outfits> all{
        {"BESTSET_THEME_WINTER",
         {{{HatWoolyRed, ShirtWintercoatBlue, PantsCargo, ShoesWinterbootsYellow},
           {HatEarmuffsPink, ShirtWintercoatPink, PantsJeansBlue, ShoesWinterbootsYellow},
           {MaskSnowman, SuitSnowman},
           {HatSlouchyBeanieBlue, ShirtXmasWoollyRed, SkirtTartan, ShoesBrown}}}},
        {"BESTSET_THEME_LOVE",
         {{{GlassesSunHeart, ShirtPinkTuxedo, PantsTuxedo, ShoesTuxedo},
           {HatHeartAntennas, DressPink, ShoesSneakersPink, WingsHeart},
           {ShirtBaseballHeart, PantsShortsLove, ShoesSneakersRed, CapeLove},
           {ShirtHeart, SkirtRed, ShoesBallerinaRed, WingsCherubPink}}}},
        {"BESTSET_THEME_KNIGHTS",
         {{{HatHelmetArmorKnight, ShirtArmorKnight, PantsArmorKnight, WeaponSwordKnight},
           {MaskDragonGreen, ShirtArmorLeaf, PantsArmorLight, WingsDragonBlue},
           {MaskDragonBlue, SuitMorphsuitBlack, WingsDragonBlack},
           {ShirtMedievalRingMail, PantsMedievalLords, CapeMedievalLordsBlue, WeaponSwordKnight}}}},
        {"BESTSET_THEME_SPRING",
         {{{HatEasterFlowers, ShirtFarmPlaidRed, PantsJeansGreen, ShoesRubberBootsYellow},
           {HatHavaiianFlower, DressLongSummerYellow, ShoesBallerinaWhite, WingsButterfly},
           {HatBunnyEars, ShirtTanktopGreen, PantsBunny, ShoesBrown},
           {HatBunnyEarsPink, DressFaerieGreen, ShoesBallerinaRed}}}},
        {"BESTSET_THEME_PIRATES",
         {{{HatPirateCaptain, CoatPirateCaptain, PantsPirateCaptain, ShoesPirateCaptain},
           {GlassesPirateEyepatch, ShirtPirateCaribbean, SkirtRed, ShoesBrown},
           {HatScarfSailor, ShirtSailor, PantsSailor, ShoesLoafers},
           {HatBuccaneer, ShirtBuccaneer, PantsPirateCaribbean, ShoesPirateCaptain}}}},
        {"BESTSET_THEME_BEACH",
         {{{HatStrawHat, ShirtBeachBelly, PantsSummerShorts, ShoesBeachSlippers},
           {HatSummerWide, DressHawaiian, ShoesBeachSlippers},
           {MaskSnorkelBlue, SuitSwimsuitRetro, WeaponSurfboardYellow},
           {GlassesSunHeart, SuitSwimsuitPink, WeaponSurfboardPurple}}}},
        {"BESTSET_THEME_SPACE",
         {{{MaskAlien1, SuitAlien1, ShoesSuitAlien1},
           {HatHelmetSpace, SuitScifi, ShoesSpace},
           {HatHelmetSpaceFighterPilot1, SuitScifi, ShoesSpace},
           {MaskAlien2, SuitAlien2, ShoesSuitAlien2}}}},
        {"BESTSET_THEME_HEROES",
         {{{MaskEyesHeroRed, ShirtSuperHeroRed, PantsSuperHeroRed, ShoesSuperHeroRed, CapeSuperHeroGenericBlue},
           {MaskEyesHeroPurple, ShirtSuperHeroPurple, PantsSuperHeroPurple, ShoesSuperHeroPurple, CapeSuperHeroPurple},
           {MaskEyesHeroGreen, SuitSuperheroHulkGreen},
           {ShirtSuperHeroBlue, PantsSuperHeroBlue, ShoesSuperHeroWhite, CapeSuperHeroGenericRed}}}},
        {"BESTSET_THEME_SCHOOL",
         {{{GlassesNerdy, ShirtSweaterWhite, PantsTuxedo, ShoesLoafers},
           {ShirtCollegePurple, SkirtTartan, ShoesBallerinaRed},
           {HatAcademic, ShirtCollegeBlue, PantsJeansBlue, ShoesSneakersWhite},
           {GlassesNerdyPurple, ShirtCollegeRed, SkirtFarmDenim, ShoesSneakersRed}}}},
        {"BESTSET_THEME_MONSTERS",
         {{{MaskFrankenstein, ShirtTSkullBlack, PantsLeatherBlack, ShoesPunk},
           {HatWickedWitch, RobesWickedWitch, WeaponBroomWickedWitch},
           {MaskPumpkin, CoatDracula, PantsLeatherBlack, ShoesPunk},
           {MaskSkull, SuitArmorBone, WingsSkeleton}}}},
        {"BESTSET_THEME_ROYALS",
         {{{HatCrownClanLight, ShirtMedievalRingMail, PantsMedievalLords, CapeMedievalLords},
           {HatCrownIceQueen, DressIceQueen, CapeIceQueen},
           {HatCandyKing, ShirtVestedRed, PantsMedievalLords, CapeShogunRed},
           {HatTieraCandyQueen, DressCountessMorvaine}}}},
        {"BESTSET_THEME_PARTY",
         {{{HatConeFestive, ShirtTuxedoRed, PantsTuxedoRed, ShoesTuxedo},
           {HatBowtiePink, DressCocktailBubblegum, ShoesHighheelsPink},
           {SuitClown, ShoesClown},
           {GlassesShutterPink, DressDecoSkaterYellow, ShoesBallerinaRed}}}},
    };
    const auto found = all.find(theme);
    return found == all.end() ? std::vector<BlockType>() : found->second[std::size_t(number) % found->second.size()];
}
