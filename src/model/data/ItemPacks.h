// The packs of items that the shop sells, by category, in the order of the designers' table. A pack contains its sure
// drops and a number of random ones from two buckets; the server sends those as indexes in the bucket.
#pragma once
#include <span>
#include <string>
#include <unordered_map>
#include <vector>

#include "base/Time.h"
#include "model/data/OrderedMap.h"
#include "model/player/InventoryKey.h"
#include "model/player/PlayerEnums.h"
#include "model/world/WorldEnums.h"

enum class AdSupportType : std::int32_t { NONE, REROLL, EXTRA_ITEMS, FREE_WITH_AD };

struct PackDrop {
    InventoryKey item;
    std::int16_t amount = 0;
    std::int32_t weight = 0;  // among the random drops
    ItemRollValuation valuation = ItemRollValuation::None;
};

struct ItemPack {
    std::string id, categoryId;
    bool isVIPOnly = false, isSteamOnly = false, isOneTimeOnly = false;
    std::int16_t numberOfRandomDropsBucket1 = 0, numberOfRandomDropsBucket2 = 0;
    std::int32_t priceInGems = 0;
    FTUESoldItemID ftueSoldItemID = FTUESoldItemID::None;
    std::vector<PackDrop> sureDrops, randomDropsBucket1, randomDropsBucket2;
    AdSupportType adSupportType = AdSupportType::NONE;
    DateTime limitedTimeStart, limitedTimeEnd;  // year 1: no limit
    std::int32_t minClanMemberLevel = 0;
    ClanFaction clanFactionRequirement = ClanFaction::None;

    bool HasValidID() const { return !id.empty() && id != "UNAVAILABLE"; }
    bool NotYet(DateTime time) const { return limitedTimeStart.ticks > 0 && limitedTimeStart > time; }
    bool NotAnymore(DateTime time) const { return limitedTimeEnd.ticks > 0 && limitedTimeEnd < time; }
    // Whether an event or the season sells the pack now, outside its own time. Sets `end`, if given, to the end of
    // this.
    bool ShouldEventsOrOnceAYearActivateItemPack(DateTime* end = nullptr) const;
};

namespace ItemPacks {
inline OrderedMap<std::string, std::vector<ItemPack>> itemPacks;
inline std::unordered_map<std::string, std::vector<std::string>> newItemPacks;  // not seen in the shop yet, by category
void InitItemPackInfoSeen();                                                    // called once at startup
void CheckNewItems();
void SaveItemPackInfoSeen(const std::string& id);
// The rarity of random drops, from the last pack loaded with them. Vendors' items are added.
inline std::unordered_map<InventoryKey, ItemRollValuation> itemRarities;

void AddNewItemPack(ItemPack pack);
std::vector<std::string> GetCategoryIDs();
// The pack as sold today, with the drops of current events and only released items. "UNAVAILABLE" for an unknown id.
ItemPack GetItemPack(const std::string& id);
// The pack for the current week of the Halloween tower; "UNAVAILABLE" while the tower is closed.
ItemPack GetHalloweenTowerItemPackByDate(DateTime date);
// The pack as listed in the table; null for an unknown id.
const ItemPack* FindItemPack(const std::string& id);

// At most one drop of each block type.
void AddRandomDropBucket1IntoItemPack(ItemPack& pack, const PackDrop& drop);
void RemoveRandomDropBucket1FromItemPack(ItemPack& pack, BlockType type);
}  // namespace ItemPacks
