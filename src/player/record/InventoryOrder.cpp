/*
 * Orders inventory items by turning each key into a Place and comparing the two member by member.
 * Collectables go the same way by their keys, while bare block types are compared by group and
 * name alone.
 */
#include "player/record/InventoryOrder.h"

#include "config/blocks/BlockTable.h"
#include "config/rules/ItemKinds.h"
#include "config/rules/Rarity.h"
#include "world/model/CollectableData.h"

namespace {
// Among the seeds fertilizers come first, then familiars' eggs, then the groups of what grows from them.
struct Place {
    // The order of the members is the order of the comparison: a later one counts only when all
    // before it are equal.
    InventoryOrderType group;
    int kindOfSeed;
    InventoryOrderType groupOfSeed;
    ItemRollValuation rarity;
    std::string_view name;
    auto operator<=>(const Place&) const = default;
};

Place PlaceOf(InventoryKey key) {
    const InventoryOrderType group = ConfigData::GetInventoryOrderType(key.blockType);
    // PotionInstantGrowth keeps its own group even when it is held as a seed.
    const bool isSeed = key.itemType == InventoryItemType::Seed && key.blockType != BlockType::PotionInstantGrowth;
    const int kind = !isSeed                                        ? 0
                     : ConfigData::IsBlockFertilizer(key.blockType) ? 0
                     : ConfigData::IsBlockFamiliar(key.blockType)   ? 1
                                                                    : 2;
    // A seed trades its group for Seeds and keeps the former one as groupOfSeed. Other items get 0
    // and None there, so these two never part them and rarity decides next.
    return {isSeed ? InventoryOrderType::Seeds : group, kind, isSeed ? group : InventoryOrderType::None,
            ConfigData::GetGenericItemRarity(key), NameOf(key.blockType)};
}
}  // namespace

bool InventoryOrder::ComesBefore(InventoryKey a, InventoryKey b) { return PlaceOf(a) < PlaceOf(b); }
bool InventoryOrder::CollectableComesBefore(const CollectableData& a, const CollectableData& b) {
    return ComesBefore(a.GetInventoryKey(), b.GetInventoryKey());
}
// Without an item type a seed can't be told from its block, so the Seeds rule doesn't apply.
bool InventoryOrder::BlockTypeComesBefore(BlockType a, BlockType b) {
    return std::pair(ConfigData::GetInventoryOrderType(a), NameOf(a)) <
           std::pair(ConfigData::GetInventoryOrderType(b), NameOf(b));
}
