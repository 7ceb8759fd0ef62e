#include "model/player/InventoryOrder.h"

#include "model/config/blocks/BlockTable.h"
#include "model/config/rules/ItemKinds.h"
#include "model/config/rules/Rarity.h"
#include "model/world/CollectableData.h"

namespace {
// As in a dictionary: capitals only matter between names that are otherwise the same.
struct Name {
    std::string_view text;
    bool operator==(const Name&) const = default;
    std::strong_ordering operator<=>(const Name& other) const {
        const auto byLetter = [](unsigned char a, unsigned char b) { return std::tolower(a) <=> std::tolower(b); };
        const auto order = std::lexicographical_compare_three_way(text.begin(), text.end(), other.text.begin(),
                                                                  other.text.end(), byLetter);
        return order != 0 ? order : text <=> other.text;
    }
};

// Seeds begin with fertilizers, then come familiars' eggs, then the others by the group of what grows from them.
struct Place {
    InventoryOrderType group;
    int kindOfSeed;
    InventoryOrderType groupOfSeed;
    ItemRollValuation rarity;
    Name name;
    auto operator<=>(const Place&) const = default;
};

Place PlaceOf(InventoryKey key) {
    const InventoryOrderType group = ConfigData::GetInventoryOrderType(key.blockType);
    const bool isSeed = key.itemType == InventoryItemType::Seed && key.blockType != BlockType::PotionInstantGrowth;
    const int kind = !isSeed                                        ? 0
                     : ConfigData::IsBlockFertilizer(key.blockType) ? 0
                     : ConfigData::IsBlockFamiliar(key.blockType)   ? 1
                                                                    : 2;
    return {isSeed ? InventoryOrderType::Seeds : group,
            kind,
            isSeed ? group : InventoryOrderType::None,
            ConfigData::GetGenericItemRarity(key),
            {NameOf(key.blockType)}};
}
}  // namespace

void InventoryOrder::Sort(std::vector<InventoryKey>& items) {
    std::vector<std::pair<Place, InventoryKey>> places;
    for (const InventoryKey item : items) places.emplace_back(PlaceOf(item), item);
    std::ranges::stable_sort(places, {}, &std::pair<Place, InventoryKey>::first);
    std::ranges::transform(places, items.begin(), &std::pair<Place, InventoryKey>::second);
}
bool InventoryOrder::ComesBefore(InventoryKey a, InventoryKey b) { return PlaceOf(a) < PlaceOf(b); }
bool InventoryOrder::CollectableComesBefore(const CollectableData& a, const CollectableData& b) {
    return ComesBefore(a.GetInventoryKey(), b.GetInventoryKey());
}
bool InventoryOrder::BlockTypeComesBefore(BlockType a, BlockType b) {
    return std::pair(ConfigData::GetInventoryOrderType(a), Name{NameOf(a)}) <
           std::pair(ConfigData::GetInventoryOrderType(b), Name{NameOf(b)});
}
