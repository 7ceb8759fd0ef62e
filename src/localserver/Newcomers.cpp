#include "localserver/Newcomers.h"

// Neighbours in the list differ in the outline of the head, and in the colours of hair and shirt. Each has a companion.
NewcomerLook LookOfNewcomer(int playersBefore) {
    using enum BlockType;
    using enum Gender;
    const NewcomerLook looks[] = {
        {Male, 7, {HairCasualBrown, ShirtTSkullRed, PantsJeansBlue, ShoesBrown, CapeGreen}, FamiliarBunny1A},
        {Female, 3, {HairLongPink, ShirtTanktopBlue, SkirtYellow, ShoesSneakersWhite}, FamiliarGremlin1A},
        {Male,
         1,
         {HairBuzzcutBlack, HatCapRed, ShirtJerseyGreen, PantsShortsJean, ShoesSneakersRed},
         FamiliarPenguin1A},
        {Female, 8, {HairPonytailBlonde, ShirtSportsTopRed, PantsJeansBlue, ShoesRubberBootsYellow}, FamiliarGhost1A},
        {Male, 5, {HairSpikyJPopBlue, ShirtTBlack, PantsBaggyOrange, ShoesSneakersWhite, CapeShogunRed}, FamiliarBot1A},
        {Female, 2, {HairAfroBlack, ShirtSportsTopGold, SkirtGreen, ShoesBallerinaRed}, FamiliarSquid1A},
        {Male, 6, {HairSideyBrown, HatStrawHat, ShirtTanktopGreen, PantsCargo, ShoesBrown}, FamiliarTurtle1A},
        {Female, 11, {HairPigtailRed, ShirtJerseyGreen, SkirtFarmDenim, ShoesSneakersPink}, FamiliarButterfly1A},
        {Male, 4, {HairMohawkGreen, ShirtTanktopBlack, PantsJeansRed, ShoesPunk}, FamiliarWhale1A},
        {Female, 5, {HairLongPurple, ShirtHeart, PantsLeatherBlack, ShoesSneakersGreen}, FamiliarBee1A},
        {Male, 9, {HairBlondeSpiky, GlassesNerdy, ShirtTanktopBlue, PantsJeansGreen, ShoesLoafers}, FamiliarCrow1A},
        {Female, 0, {HairBobstyleGreen, HatBowtiePink, ShirtHeart, SkirtRed, ShoesBallerinaWhite}, FamiliarTeddy1A}};
    constexpr int count = int(std::size(looks)), skinColors = 13;
    NewcomerLook look = looks[playersBefore % count];
    look.skinColorIndex = (look.skinColorIndex + playersBefore / count * 5) % skinColors;  // in the next round another
    return look;
}
