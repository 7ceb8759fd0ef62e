#include "model/player/InventoryDataFactory.h"

#include "model/config/rules/ItemKinds.h"
#include "model/player/InventoryRecords.h"

namespace {
using enum BlockType;
using Maker = InventoryRecord (*)();

template <class Record>
InventoryRecord Make() {
    return std::make_shared<Record>();
}

// Each class with the kinds of items that it serves.
struct Family {
    Maker make;
    std::vector<BlockType> kinds;
};
const std::array<Maker, blockTypeCount>& Makers() {
    // clang-format off
    static const std::vector<Family> families = {
        {Make<FamiliarInventoryData>, {FamiliarGremlin1A, FamiliarGremlin2A, FamiliarGremlin3A, FamiliarGremlin4A,
            FamiliarGremlin4B, FamiliarGremlin5A, FamiliarGremlin5C, FamiliarCrow1A, FamiliarCrow2A, FamiliarBunny1A,
            FamiliarBunny2A, FamiliarBunny3A, FamiliarBunny4A, FamiliarBunny4B, FamiliarBot1A, FamiliarBot2A,
            FamiliarBot3A, FamiliarBot3B, FamiliarNinjaPickle1A, FamiliarWhale1A, FamiliarGhost1A, FamiliarSkull1A,
            FamiliarPumpkin1A, FamiliarEye1A, FamiliarGhost2A, FamiliarGhost2B, FamiliarSkull2A, FamiliarNetherBall1A,
            FamiliarNinjaPickle2A, FamiliarSnowman1A, FamiliarSnowman2A, FamiliarSnowman3A, FamiliarBunny2B,
            FamiliarGremlin2B, FamiliarPenguin1A, FamiliarPenguin2A, FamiliarPenguin3A, FamiliarHeart1A,
            FamiliarHeart2A, FamiliarHeart2B, FamiliarClover1A, FamiliarClover2A, FamiliarButterfly1A, FamiliarTurtle1A,
            FamiliarTurtle2A, FamiliarTurtle3A, FamiliarSun1A, FamiliarSun2A, FamiliarSquid1A, FamiliarSquid2A,
            FamiliarSquid3A, FamiliarSquid4A, FamiliarSquid4B, FamiliarBat1A, FamiliarPoop1A, FamiliarSnowperson1A,
            FamiliarCoffeeCup1A, FamiliarStpatrickTreasure1A, FamiliarStpatrickTreasure2A, FamiliarLock1A,
            FamiliarLock2A, FamiliarLock3A, FamiliarLock4A, FamiliarLock5A, FamiliarLock6A, FamiliarLock6B,
            FamiliarLock6C, FamiliarLock7A, FamiliarGem1A, FamiliarGem2A, FamiliarGem3A, FamiliarGem4A, FamiliarGem5A,
            FamiliarBlockSoil1A, FamiliarBlockWood1A, FamiliarBlockMarble1A, FamiliarBlockSteel1A,
            FamiliarBlockObsidian1A, FamiliarBlockMagicstuff1A, FamiliarBlockSand1A, FamiliarBlockGranite1A,
            FamiliarBlockWater1A, FamiliarBlockLava1A, FamiliarParrot1A, FamiliarParrot2A, FamiliarParrot3A,
            FamiliarParrot4A, FamiliarOwlSnow1A, FamiliarClanLight1A, FamiliarClanDark1A, FamiliarLock7B,
            FamiliarRediDore1A, FamiliarTeddy1A, FamiliarTeddy2A, FamiliarTeddy3A, FamiliarCrown1A,
            FamiliarBabyFireWyvern1A, FamiliarKite1A, FamiliarBabyWaterWyvern1A, FamiliarPhoenix1A,
            FamiliarBabyEarthWyvern1A, FamiliarBabyAirWyvern1A, FamiliarBabyLightWyvern1A, FamiliarBabyDarkWyvern1A,
            FamiliarSeagul1A, FamiliarSwallow1A, FamiliarBee1A, FamiliarLordOfElementsWyvern1A, FamiliarLightbulb1A}},
        {Make<PetInventoryData>, {PetDog, PetCat, PetSlime}},
        {Make<FishTrophyInventoryData>, {TrophyFishHerring, TrophyFishKingfish, TrophyFishButterflyfish,
            TrophyFishGoldfish, TrophyFishCarp, TrophyFishHalibut, TrophyFishSeaAngler, TrophyFishTuna,
            TrophyFishAcidPuffer, TrophyFishDumbFish, TrophyFishPiranha, TrophyFishCrab}},
        {Make<AwardTrophyInventoryData>, {TrophyFishingTournamentFirst, TrophyFishingTournamentSecond,
            TrophyFishingTournamentThird, TrophyFishingTournamentFirstBaby, TrophyFishingTournamentSecondBaby,
            TrophyFishingTournamentThirdBaby, TrophyFishingTournamentFirstFisherman,
            TrophyFishingTournamentSecondFisherman, TrophyFishingTournamentThirdFisherman, BestSetTrophy,
            CardSeasonsTrophyFirst, CardSeasonsTrophySecond, CardSeasonsTrophyThird}},
        {Make<WotwTrophyInventoryData>, {WotwTrophy}},
        {Make<MessageBottleInventoryData>, {ConsumableMessageBottleNote}},
        {Make<PickaxeInventoryData>, {WeaponPickAxe, WeaponPickaxeCrappy, WeaponPickaxeFlimsy, WeaponPickaxeBasic,
            WeaponPickaxeSturdy, WeaponPickaxeHeavy, WeaponPickaxeMaster, WeaponPickaxeEpic, WeaponPickaxeDark}},
    };
    // clang-format on
    static const auto makers = [] {
        std::array<Maker, blockTypeCount> table{};
        for (const Family& family : families)
            for (const BlockType kind : family.kinds) table[std::size_t(kind)] = family.make;
        return table;
    }();
    return makers;
}
}  // namespace

bool InventoryDataFactory::DoesEnumNeedDataClass(BlockType type) {
    return IsBlockType(int(type)) && Makers()[std::size_t(type)];
}

InventoryRecord InventoryDataFactory::SpawnDataClassForEnum(BlockType type) {
    if (!DoesEnumNeedDataClass(type)) return nullptr;
    InventoryRecord record = Makers()[std::size_t(type)]();
    record->blockType = type;
    if (auto* pickaxe = As<PickaxeInventoryData>(record)) pickaxe->durability = ConfigData::GetBlockDurability(type);
    return record;
}
InventoryRecord InventoryDataFactory::SpawnFor(InventoryKey item) {
    return item.itemType == InventoryItemType::Seed ? nullptr : SpawnDataClassForEnum(item.blockType);
}

InventoryRecord InventoryDataFactory::SpawnFromBSON(const BSONObject& document) {
    const auto type = InventoryItemBase::GetBlockTypeViaClassNameInBSON(document);
    InventoryRecord record = type ? SpawnDataClassForEnum(*type) : nullptr;
    if (record) record->SetViaBSON(document);
    return record;
}

InventoryRecord InventoryDataFactory::ReadFrom(const BSONValue& entry) {
    return entry.isNone() ? nullptr : SpawnFromBSON(entry.objectValue());
}

void InventoryDataFactory::Field(BSONFields& fields, const char* key, InventoryRecord& record) {
    if (!fields.IsReading()) {
        if (record) fields.Document().Set(key, record->GetAsBSON());
    } else {
        fields.ReadKey(key, [&](const BSONValue& value) { record = ReadFrom(value); });
    }
}
