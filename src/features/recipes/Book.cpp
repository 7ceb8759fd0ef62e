#include "features/recipes/Book.h"

#include <algorithm>

#include "base/Numbers.h"
#include "features/recipes/Recipes.h"
#include "model/config/blocks/BlockTable.h"
#include "model/config/rules/Categories.h"
#include "model/config/text/TextManager.h"
#include "model/player/InventoryKey.h"
#include "model/player/InventoryOrder.h"
#include "model/player/PlayerData.h"
#include "model/player/StaticPlayer.h"

std::vector<BlockType> Book::unseen;

int RecipeBookUI::GetUnseenItemsCount() { return int(Book::unseen.size()); }
void RecipeBookUI::AddUnseenItem(BlockType recipe) { Book::unseen.push_back(recipe); }
void RecipeBookUI::ForgetUnseenItems() { Book::unseen.clear(); }

int Book::TierOf(BlockType type) { return ParseInt32(ConfigData::GetBlockTier(type)).value_or(0); }

bool Book::IsKnown(BlockType type) {
    const int tier = TierOf(type);
    return tier == 1 || (tier > 1 && StaticPlayer::playerData && StaticPlayer::playerData->HasUnlockedRecipe(type));
}

std::vector<BlockType> Book::ListOf(int tier) {
    std::vector<BlockType> list;
    for (int i = 0; i < TextManager::GetTotalTiers(); i++) {
        if (tier != allTiers && tier != i + 1) continue;
        const auto items = TextManager::GetTierItems(i).value_or(std::vector<BlockType>{});
        list.insert(list.end(), items.begin(), items.end());
    }
    std::ranges::stable_sort(list, InventoryOrder::BlockTypeComesBefore);
    return list;
}

bool Book::IsOn(const Shelves& shelves, BlockType type) {
    using enum InventoryItemType;
    const InventoryKey key(type);
    const InventoryItemType kind = key.itemType;
    const bool isProp = ConfigData::IsBlockProp(key);
    const std::pair<Shelf, bool> places[] = {
        {Shelf::Blocks, kind == Block && !isProp},
        {Shelf::Backgrounds, kind == BlockBackground},
        {Shelf::Props, isProp},
        {Shelf::Wearables, kind == WearableItem || kind == Weapon},
        {Shelf::Misc, kind == BlockWater || kind == Throwable || kind == Consumable || kind == BlockWiring}};
    return std::ranges::none_of(places,
                                [&](const auto& place) { return place.second && !shelves[std::size_t(place.first)]; });
}

int Book::CountKnown(const std::vector<BlockType>& list) { return int(std::ranges::count_if(list, IsKnown)); }

Book::Tabs Book::TabsWith(int tier, int tiers, int room) {
    const int all = tiers + 1;  // one is for all tiers together
    Tabs row;
    if (all <= room) {
        for (int i = 0; i < all; i++) row.tabs.push_back({i});
        row.next = all;
        return row;
    }
    do {
        const bool isFirst = row.next == 0;
        row.first = row.next;
        const int left = all - row.first, places = room - (isFirst ? 1 : 2);
        const bool isLast = !isFirst && left < room - 1;
        row.next = row.first + (isLast ? left : places);
        row.tabs.clear();
        if (!isFirst) row.tabs.push_back({-1, row.first - 1});
        for (int i = row.first; i < row.next; i++) row.tabs.push_back({i});
        if (!isLast) row.tabs.push_back({-1, row.next});
    } while (row.next <= tier && row.next < all);
    return row;
}

bool Book::Tabs::IsNew(const Tab& tab, const std::vector<BlockType>& found) const {
    return std::ranges::any_of(found, [&](BlockType type) {
        const int tier = TierOf(type);
        if (tier == 0) return false;
        if (tab.tier >= 0) return tier == tab.tier;
        return tab.turnsTo < first ? tier < first : tier >= next;
    });
}
