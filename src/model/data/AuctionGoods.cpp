#include "model/data/AuctionGoods.h"

#include <unordered_set>

#include "base/Text.h"
#include "model/config/Device.h"
#include "model/config/Limits.h"
#include "model/config/blocks/BlockTable.h"
#include "model/config/rules/Categories.h"
#include "model/config/rules/Clans.h"
#include "model/config/rules/Inventory.h"
#include "model/config/rules/ItemKinds.h"
#include "model/config/rules/Puzzles.h"
#include "model/config/rules/Rarity.h"
#include "model/config/text/TextManager.h"
#include "model/player/InventoryOrder.h"
#include "model/player/PlayerData.h"

namespace {
using enum InventoryItemType;

bool HasSeed(BlockType type, InventoryItemType itemType) {
    if (itemType == Familiar) return ConfigData::CanFamiliarBeEgg(type);
    return itemType < InventoryItemType(4) &&
           (ConfigData::IsBlockFertilizer(type) || ConfigData::GetBlockDropSeedPercentage(type) > 0 ||
            ConfigData::GetTreeDropSeedPercentage(type) > 0);
}

std::vector<InventoryKey> MakeAll() {
    std::vector<InventoryKey> all;
    for (int i = 1; i < int(BlockType::END_OF_THE_ENUM); i++) {
        const auto type = BlockType(i);
        if (!ConfigData::IsValidForAuctionHouse(type) || !ConfigData::IsBlockAvailableYet(type) ||
            !ConfigData::IsBlockTradeable(type))
            continue;
        const InventoryItemType itemType = ConfigData::GetBlockTypeInventoryItemType(type);
        if (!ConfigData::IsBlockFertilizer(type)) all.push_back({type, itemType});  // those only exist as seeds
        if (HasSeed(type, itemType)) all.push_back({type, Seed});
    }
    InventoryOrder::Sort(all);
    return all;
}
const std::vector<InventoryKey>& All() {
    static const std::vector<InventoryKey> all = MakeAll();
    return all;
}

// In capital letters, as each letter typed starts a search.
const std::vector<std::string>& Names() {
    static std::vector<std::string> names;
    static int language = -1;
    if (std::exchange(language, ConfigData::languageSelection) != ConfigData::languageSelection) {
        names.clear();
        for (const InventoryKey key : All()) names.push_back(ToUpper(TextManager::GetBlockTypeOrSeedName(key)));
    }
    return names;
}
}  // namespace

int AuctionGoods::SlotsOf(const PlayerData& player) {
    return ConfigData::auctionSlots + (player.IsPlayerCurrentlyVIP() ? ConfigData::auctionMoreSlotsForVIPs : 0) +
           ConfigData::GetClanExtraVAESlotsFromMemberLevel(player.GetClanMemberLevel());
}

bool AuctionGoods::Contains(InventoryKey key) {
    static const std::unordered_set<InventoryKey> all(All().begin(), All().end());
    return all.contains(key);
}

std::vector<InventoryKey> AuctionGoods::Search(const std::string& text) {
    const std::string wanted = ToUpper(Trim(text));
    std::vector<InventoryKey> found;
    for (std::size_t i = 0; i < Names().size(); i++)
        if (Names()[i].find(wanted) != std::string::npos) found.push_back(All()[i]);
    return found;
}

bool AuctionGoods::Category::Holds(InventoryKey key) const {
    // Seeds of all kinds of items, except that eggs are listed with their familiars and fertilizers under Misc.
    const bool isSeed = key.itemType == Seed && !ConfigData::IsBlockFertilizer(key.blockType) &&
                        ConfigData::GetBlockTypeInventoryItemType(key.blockType) != Familiar;
    return (isSeed ? InventoryMainCategoryType::Seeds : ConfigData::GetMainCategoryFromInventoryKey(key)) == main &&
           (sub == InventorySubCategoryType::All ||
            ConfigData::GetInventorySubCategoryTypeByInventoryKey(key) == sub) &&
           (rarity == ItemRollValuation::END_OF_ENUM || ConfigData::GetGenericItemRarity(key) == rarity);
}

std::vector<InventoryKey> AuctionGoods::In(const Category& category) {
    std::vector<InventoryKey> found;
    std::ranges::copy_if(All(), std::back_inserter(found), [&](InventoryKey key) { return category.Holds(key); });
    return found;
}
