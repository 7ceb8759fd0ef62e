#include "localserver/Newcomers.h"

// Neighbours in the list differ in the outline of the head, and in the colours of hair and shirt.
NewcomerLook LookOfNewcomer(int playersBefore) {
    using enum BlockType;
    using enum Gender;
    const NewcomerLook looks[] = {
        {Male, 7, {HairCasualBrown, ShirtTSkullRed, PantsJeansBlue, ShoesBrown, CapeGreen}},
        {Female, 3, {HairLongPink, ShirtTanktopBlue, SkirtYellow, ShoesSneakersWhite}},
        {Male, 1, {HairBuzzcutBlack, HatCapRed, ShirtJerseyGreen, PantsShortsJean, ShoesSneakersRed}},
        {Female, 8, {HairPonytailBlonde, ShirtSportsTopRed, PantsJeansBlue, ShoesRubberBootsYellow}},
        {Male, 5, {HairSpikyJPopBlue, ShirtTBlack, PantsBaggyOrange, ShoesSneakersWhite, CapeShogunRed}},
        {Female, 2, {HairAfroBlack, ShirtSportsTopGold, SkirtGreen, ShoesBallerinaRed}},
        {Male, 6, {HairSideyBrown, HatStrawHat, ShirtTanktopGreen, PantsCargo, ShoesBrown}},
        {Female, 11, {HairPigtailRed, ShirtJerseyGreen, SkirtFarmDenim, ShoesSneakersPink}},
        {Male, 4, {HairMohawkGreen, ShirtTanktopBlack, PantsJeansRed, ShoesPunk}},
        {Female, 5, {HairLongPurple, ShirtHeart, PantsLeatherBlack, ShoesSneakersGreen}},
        {Male, 9, {HairBlondeSpiky, GlassesNerdy, ShirtTanktopBlue, PantsJeansGreen, ShoesLoafers}},
        {Female, 0, {HairBobstyleGreen, HatBowtiePink, ShirtHeart, SkirtRed, ShoesBallerinaWhite}}};
    constexpr int count = int(std::size(looks)), skinColors = 13;
    NewcomerLook look = looks[playersBefore % count];
    look.skinColorIndex = (look.skinColorIndex + playersBefore / count * 5) % skinColors;  // in the next round another
    return look;
}
