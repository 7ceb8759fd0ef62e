// Remembers which packs this device has shown. All others are marked as new.
#include <algorithm>

#include "base/Settings.h"
#include "base/Text.h"
#include "model/data/ItemPacks.h"
#include "model/data/Sales.h"
#include "model/player/StaticPlayer.h"

namespace {
constexpr const char* seenKey = "ItemPackInfoSeen";  // followed by the category
constexpr const char* firstTimeKey = "IsItemPackInfoSeenFirstTime";

bool IsSold(const ItemPack& pack) {
    const PlayerData* player = StaticPlayer::playerData;
    return Sales::IsInSeason(pack) && !(player && Sales::IsGone(pack, *player));
}
std::vector<std::string> SeenIn(const std::string& category) {
    const std::string seen = Settings::Device().GetString(seenKey + category);
    return seen.empty() ? std::vector<std::string>() : Split(seen, ',');
}
void Keep(const std::string& category, const std::vector<std::string>& seen) {
    Settings::Device().SetString(seenKey + category, Join(seen, ","));
}
}  // namespace

// For new players no pack is marked as new. Packs that aren't sold any more are forgotten, and can be new again.
void ItemPacks::InitItemPackInfoSeen() {
    Settings& settings = Settings::Device();
    const bool isFirstTime = settings.GetInt(firstTimeKey) == 0;
    for (const auto& [category, packs] : itemPacks) {
        std::vector<std::string> seen = SeenIn(category), kept;
        for (const ItemPack& pack : packs)
            if (IsSold(pack) && (isFirstTime || std::ranges::count(seen, pack.id) > 0)) kept.push_back(pack.id);
        Keep(category, kept);
    }
    settings.SetInt(firstTimeKey, 1);
    settings.Save();
}

void ItemPacks::CheckNewItems() {
    newItemPacks.clear();  // packs whose season is over can't be viewed any more
    for (const auto& [category, packs] : itemPacks) {
        const std::vector<std::string> seen = SeenIn(category);
        for (const ItemPack& pack : packs) {
            const bool isForAll = pack.minClanMemberLevel == 0 && pack.clanFactionRequirement == ClanFaction::None;
            if (!isForAll || std::ranges::count(seen, pack.id) > 0 || !IsSold(pack)) continue;
            std::vector<std::string>& unseen = newItemPacks[category];
            if (std::ranges::count(unseen, pack.id) == 0) unseen.push_back(pack.id);
        }
    }
}

void ItemPacks::SaveItemPackInfoSeen(const std::string& id) {
    const ItemPack* pack = FindItemPack(id);
    const auto unseen = pack ? newItemPacks.find(pack->categoryId) : newItemPacks.end();
    if (unseen == newItemPacks.end() || std::erase(unseen->second, id) == 0) return;
    if (unseen->second.empty()) newItemPacks.erase(unseen);
    std::vector<std::string> seen = SeenIn(pack->categoryId);
    seen.push_back(id);
    Keep(pack->categoryId, seen);
    Settings::Device().Save();
}
