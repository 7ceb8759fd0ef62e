#include "model/config/rules/Rarity.h"

#include "base/Numbers.h"
#include "model/config/blocks/BlockTable.h"
#include "model/config/rules/Categories.h"
#include "model/config/rules/ItemKinds.h"
#include "model/config/rules/Minigames.h"
#include "model/config/rules/Puzzles.h"
#include "model/data/Blueprints.h"
#include "model/data/CardConfigData.h"
#include "model/data/ItemPacks.h"

using enum BlockType;

namespace {
enum class Family {
    Butterfly,
    FishingRod,
    FishingGear,
    FishingIngredient,
    Fish,
    Pickaxe,
    MiningGear,
    MiningIngredient,
    Gemstone,
    Treasure,
    JetRaceRoulette,
    ExpiredBooster,
    RediDoreShop,
    Other,
    Count
};
using Rarities = std::array<std::uint8_t, blockTypeCount>;

// Rarities.def, turned into one array for each family.
const Rarities& RaritiesOf(Family family) {
    static const auto all = [] {
        auto tables = std::vector<Rarities>(std::size_t(Family::Count));
        const auto add = [&](Family into, ItemRollValuation rarity, std::initializer_list<BlockType> items) {
            for (const BlockType item : items) tables[std::size_t(into)][std::size_t(item)] = std::uint8_t(rarity);
        };
#define RARITY(family, rarity, ...) add(Family::family, ItemRollValuation::rarity, {__VA_ARGS__});
#include "model/config/rules/Rarities.def"
#undef RARITY
        return tables;
    }();
    return all[std::size_t(family)];
}

ItemRollValuation RarityIn(Family family, BlockType type) {
    const auto number = std::size_t(std::uint32_t(type));
    return number < std::size_t(blockTypeCount) ? ItemRollValuation(RaritiesOf(family)[number])
                                                : ItemRollValuation::None;
}
}  // namespace

namespace {
// Families whose items are all rated by the family's own rule, even if that rates one as None.
struct RatedFamily {
    bool (*has)(BlockType type);
    Family family;
};
constexpr RatedFamily ratedFamilies[] = {
    {ConfigData::IsBlockButterfly, Family::Butterfly},
    {ConfigData::IsFishingRod, Family::FishingRod},
    {ConfigData::IsFishingGearStationItem, Family::FishingGear},
    {ConfigData::IsFishingIngredient, Family::FishingIngredient},
    {ConfigData::IsFish, Family::Fish},
    {ConfigData::IsPickaxe, Family::Pickaxe},
    {ConfigData::IsBlockMiningGemstone, Family::Gemstone},
    {ConfigData::IsMiningGearStationItem, Family::MiningGear},
    {ConfigData::IsMiningIngredient, Family::MiningIngredient},
};

std::optional<ItemRollValuation> RarityOfTier(BlockType type) {
    const auto tier = ParseInt32(ConfigData::GetBlockTier(type));
    if (!tier) return std::nullopt;
    return *tier > 8 ? ItemRollValuation::Rare : *tier < 7 ? ItemRollValuation::Common : ItemRollValuation::Uncommon;
}

bool IsMadeFromBlueprint(BlockType type) {
    for (const auto& [item, blueprint] : Blueprints::blueprints)
        if (blueprint.resultBlockType == type) return true;
    return false;
}
}  // namespace

ItemRollValuation ConfigData::GetGenericItemRarity(const InventoryKey& key) {
    using enum ItemRollValuation;
    const BlockType type = key.blockType;
    const InventoryKey packKey = key.itemType == InventoryItemType::Seed ? InventoryKey(type) : key;
    if (const auto rarity = ItemPacks::itemRarities.find(packKey); rarity != ItemPacks::itemRarities.end())
        return rarity->second;
    if (const auto rarity = RarityOfTier(type)) return *rarity;
    for (const RatedFamily& each : ratedFamilies)
        if (each.has(type)) return RarityIn(each.family, type);
    if (IsMadeFromBlueprint(type)) return UltraRare;
    if (IsBlockDailyBonusRollMainPrize(type)) return GetDailyBonusRollMainPrizeRarity(type);
    if (IsBlockMiningRouletteMainPrize(type)) return Legendary;
    if (IsBlockJetRaceRoulettePrize(type)) return GetJetRaceRouletteItemRarity(type);
    if (IsBlockJetRaceMainPrize(type)) return Legendary;
    if (IsBlockExpiredBoosterItem(type)) return GetBlockExpiredBoosterItemRarity(type);
    if (const auto rarity = CardConfigData::GetCardBlockRarity(type); rarity != ItemRollValuation::None) return rarity;
    if (const auto rarity = RarityIn(Family::Other, type); rarity != ItemRollValuation::None) return rarity;
    if (IsBlockFamiliar(type)) return Rare;
    if (key.itemType == InventoryItemType::Blueprint) return UltraRare;
    if (key.itemType == InventoryItemType::FAMFood) return Common;
    if (IsBlockPuzzlePiece(type)) return IsBlockGraffitiPuzzlePiece(type) ? Rare : UltraRare;
    if (key.itemType == InventoryItemType::Shard) return ItemRollValuation(int(GetShardRarity(type)) + 1);
    if (const auto rarity = GetTreasureItemRarity(type); rarity != ItemRollValuation::None) return rarity;
    return GetRediDoreShopItemRarity(type);
}

ItemRollValuation ConfigData::GetButterflyRarity(const InventoryKey& key) {
    return RarityIn(Family::Butterfly, key.blockType);
}
bool ConfigData::IsNocturnalButterfly(BlockType type) {
    return type >= ButterflyNightDiaperMoth && type <= ButterflyNightEmeraldHawkMoth;
}
ItemRollValuation ConfigData::GetMiningIngredientRarity(const InventoryKey& key) {
    return RarityIn(Family::MiningIngredient, key.blockType);
}
ItemRollValuation ConfigData::GetTreasureItemRarity(BlockType type) { return RarityIn(Family::Treasure, type); }
ItemRollValuation ConfigData::GetJetRaceRouletteItemRarity(BlockType type) {
    return RarityIn(Family::JetRaceRoulette, type);
}
bool ConfigData::IsBlockJetRaceRoulettePrize(BlockType type) {
    return GetJetRaceRouletteItemRarity(type) != ItemRollValuation::None;
}
ItemRollValuation ConfigData::GetRediDoreShopItemRarity(BlockType type) { return RarityIn(Family::RediDoreShop, type); }

ItemRollValuation ConfigData::GetDailyBonusRollMainPrizeRarity(BlockType type) {
    return type == WingsDarkPixie || type == CapeFrost ? ItemRollValuation::Legendary : ItemRollValuation::UltraRare;
}

ItemRollValuation ConfigData::GetBlockExpiredBoosterItemRarity(BlockType type) {
    const ItemRollValuation rarity = RarityIn(Family::ExpiredBooster, type);
    return rarity == ItemRollValuation::None ? ItemRollValuation::END_OF_ENUM : rarity;
}
bool ConfigData::IsBlockExpiredBoosterItem(BlockType type) {
    return GetBlockExpiredBoosterItemRarity(type) != ItemRollValuation::END_OF_ENUM;
}
