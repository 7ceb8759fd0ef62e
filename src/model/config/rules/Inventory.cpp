#include "model/config/rules/Inventory.h"

#include "model/config/Economy.h"
#include "model/config/Limits.h"
#include "model/config/rules/ItemKinds.h"
#include "model/player/InventoryDataFactory.h"
#include "model/player/InventoryRecords.h"

using enum BlockType;

bool ConfigData::IsAllowableItemToStorage(BlockType storage, const InventoryKey& key) {
    if (storage == StorageForUntradeables) return IsBlockUntradeable(key.blockType);
    const bool isWardrobe = storage == MirrorWardrobe || storage == Wardrobe;
    return IsBlockTradeable(key.blockType) && (!isWardrobe || key.itemType == InventoryItemType::WearableItem);
}

bool ConfigData::IsAllowableItemToDonationBox(BlockType type) {
    return type != SoilBlock && type != CaveWall && IsBlockTradeable(type);
}

bool ConfigData::CanItemInventoryBaseFulfillVAEOrder(const InventoryItemBase* record) {
    if (!record) return true;
    if (IsBlockFamiliar(record->blockType)) return !dynamic_cast<const FamiliarInventoryData&>(*record).isNameChanged;
    if (dynamic_cast<const MessageBottleInventoryData*>(record)) return true;
    return IsPickaxe(record->blockType) &&
           dynamic_cast<const PickaxeInventoryData&>(*record).durability == GetBlockDurability(record->blockType);
}

std::int16_t ConfigData::GetMaxItemsPerSlot(const InventoryKey& key) {
    const bool hasRecord =
        key.itemType != InventoryItemType::Seed && InventoryDataFactory::DoesEnumNeedDataClass(key.blockType);
    return hasRecord || key.blockType == WeaponWiringTool ? std::int16_t(1) : maxItemsPerSlot;
}

bool ConfigData::IsItemUsedForRandomConversion(BlockType type) {
    return type == Spraycan || IsItemConvertibleShard(type);
}
bool ConfigData::IsItemConvertible(BlockType type) {
    return IsItemUsedForRandomConversion(type) || IsItemEligibleForGenericConversion(type);
}

namespace {
struct Conversion {
    BlockType source;
    std::int32_t rate;
    BlockType result;
};
constexpr Conversion conversions[] = {
    {Spraycan, ConfigData::spraycanConversionRate, None},
    {BoneDust, ConfigData::boneDustConversionRate, FossilPuzzle},
    {ConsumableNetherSpark, ConfigData::netherSparkConversionRate, ConsumableNetherFlameStone},
    {ConsumableBlueParticle, ConfigData::blueParticleConversionRate, BluePortal},
    {ConsumableBubblegumTokenBronze, ConfigData::bubblegumTokenBronzeConversionRate, ConsumableBubblegumTokenSilver},
    {ConsumableBubblegumTokenSilver, ConfigData::bubblegumTokenSilverConversionRate, ConsumableBubblegumTokenGold},
    {MiningNuggetBronze, ConfigData::miningNuggetBronzeConversionRate, ConsumableMineKeyLevel2},
    {MiningNuggetSilver, ConfigData::miningNuggetSilverConversionRate, ConsumableMineKeyLevel3},
    {MiningNuggetGold, ConfigData::miningNuggetGoldConversionRate, ConsumableMineKeyLevel4},
    {MiningNuggetPlatinum, ConfigData::miningNuggetPlatinumConversionRate, ConsumableMineKeyLevel5},
    {MiningNuggetDark, ConfigData::miningNuggetDarkConversionRate, MiningDarkStone},
    {JetRaceIngredientSilver, ConfigData::jetRaceIngredientConversionRate, JetRaceIngredientGold},
    {JetRaceCrestSilver, ConfigData::jetRaceCrestConversionRate, JetRaceCrestGold},
};
const Conversion* ConversionOf(BlockType type) {
    const auto found = std::find_if(std::begin(conversions), std::end(conversions),
                                    [&](const Conversion& each) { return each.source == type; });
    return found == std::end(conversions) ? nullptr : found;
}
}  // namespace

std::int32_t ConfigData::GetConversionRate(BlockType type) {
    if (IsItemConvertibleShard(type)) return shardConversionRate;
    const Conversion* conversion = ConversionOf(type);
    return conversion ? conversion->rate : 0;
}

InventoryKey ConfigData::GetConversionResultBySourceType(BlockType type) {
    const Conversion* conversion = ConversionOf(type);
    if (!conversion || conversion->result == None) return InventoryKey::GetNoneBlockKey();
    if (conversion->result == BluePortal) return InventoryKey(BluePortal);
    return {conversion->result, InventoryItemType::Consumable};
}
