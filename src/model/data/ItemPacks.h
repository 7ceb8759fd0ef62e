// The packs of items that the shop sells, by category, in the order of the designers' table. A pack gives its sure
// drops and a number of random ones out of two buckets; the server names those by their places in the bucket.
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
    // Whether an event or the season sells the pack now, outside its own time. `end`, if given, learns until when.
    bool ShouldEventsOrOnceAYearActivateItemPack(DateTime* end = nullptr) const;
};

namespace ItemPacks {
inline OrderedMap<std::string, std::vector<ItemPack>> itemPacks;
inline std::unordered_map<std::string, std::vector<std::string>> newItemPacks;  // not seen in the shop yet, by category
void InitItemPackInfoSeen();                                                    // once at the start
void CheckNewItems();
void SaveItemPackInfoSeen(const std::string& id);
// How rare the random drops are, by the pack that was loaded last. Vendors add to it.
inline std::unordered_map<InventoryKey, ItemRollValuation> itemRarities;

void AddNewItemPack(ItemPack pack);
std::vector<std::string> GetCategoryIDs();
// As it is sold today: with the drops of running events, without what isn't released. "UNAVAILABLE" for an unknown id.
ItemPack GetItemPack(const std::string& id);
// That of the running week of the Halloween tower; "UNAVAILABLE" when it is closed.
ItemPack GetHalloweenTowerItemPackByDate(DateTime date);
// As it stands in the table; null for an unknown id.
const ItemPack* FindItemPack(const std::string& id);

// At most one drop of each block type.
void AddRandomDropBucket1IntoItemPack(ItemPack& pack, const PackDrop& drop);
void RemoveRandomDropBucket1FromItemPack(ItemPack& pack, BlockType type);
}  // namespace ItemPacks
