#include "localserver/Newcomers.h"

#include <numeric>

#include "base/Numbers.h"
#include "localserver/Account.h"
#include "localserver/Options.h"
#include "model/data/Familiars.h"

namespace {
using enum BlockType;
constexpr InventoryItemType Seed = InventoryItemType::Seed;

// Enough to dig, and to build a house, a garden and an obstacle course.
const Gifts ENTRY{
    // Tools
    {WeaponPickaxeBasic, 1},
    {WeaponShortSword, 1},
    // Walls and roofs
    {SoilBlock, 200},
    {GreyBrick, 200},
    {RedBrick, 100},
    {WhiteBrick, 100},
    {WoodBlock, 200},
    {GlassBlock, 50},
    {BlueBlock, 50},
    {YellowBlock, 50},
    {WoodenPlatform, 50},
    {CaveWall, 200},
    {WoodenBackground, 200},
    {FlowerWallpaper, 100},
    {WindowFrame, 50},
    {StainedGlassWindow, 10},
    // Inside
    {Door, 5},
    {GlassDoor, 3},
    {Bed, 2},
    {Armchair, 2},
    {WoodenChair, 4},
    {WoodenTable, 4},
    {Bookshelf, 4},
    {Fireplace, 2},
    {FishBowl, 1},
    {ClassicPainting, 3},
    {Torch, 20},
    {LavaLamp, 5},
    {DiscoBall, 1},
    // Outside
    {Rose, 10},
    {Sunflower, 10},
    {PicketFence, 20},
    {Fountain, 1},
    {GardenGnome, 1},
    {Water, 50},
    // Games
    {Mushroom, 10},
    {BounceBlobGreen, 5},
    {SpringBoard, 5},
    {Spikes, 10},
    {CheckPoint, 3},
    // To make a world one's own
    {LockWorld, 1},
};
const Gifts seeds{{SoilBlock, 10, Seed}, {Granite, 5, Seed}, {GemSoil, 5, Seed}, {Fertilizer, 10, Seed}};

std::vector<Gifts::Gift>& AllGifts() {
    static std::vector<Gifts::Gift> all;
    return all;
}
std::vector<Gifts::Gift> askedFor;
}  // namespace

// For scripts that need certain items: "PetDog 2".
static bool Give(const std::string& value) {
    const std::size_t blank = value.find(' ');
    const auto type = BlockTypeNamed(value.substr(0, blank));
    const auto amount = blank == std::string::npos ? 1 : ParseInt32(value.substr(blank + 1));
    if (!type || !amount || *amount < 1) return false;
    askedFor.push_back({*type, *amount});
    return true;
}
const ServerOption ENTRY{"give \"ITEM 2\"", "newcomers also have that many of the item; may be repeated", Give};

Gifts::Gifts(std::initializer_list<Gift> gifts) { AllGifts().insert(AllGifts().end(), gifts); }
const std::vector<Gifts::Gift>& Gifts::All() { return AllGifts(); }
const std::vector<Gifts::Gift>& Gifts::AskedFor() { return askedFor; }

// Neighbours in the list differ in the outline of the head, and in the colours of hair and shirt. Each has a companion.
NewcomerLook LookOfNewcomer(int playersBefore) {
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
    look.skinColorIndex = (look.skinColorIndex + playersBefore / count * 5) % skinColors;  // a new one each time round
    return look;
}

void GiveCompanion(Account& account, BlockType familiar) {
    account.Add(InventoryKey(familiar), 1);
    const FamiliarData* kind = Familiars::GetFamiliarData(familiar);
    if (!kind) return;
    const auto& meals = kind->eatsPerLevel;
    account.Add(InventoryKey(kind->eatsType), std::accumulate(meals.begin(), meals.end(), 0));
}
