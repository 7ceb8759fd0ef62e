#include "model/data/Recipes.h"

#include <algorithm>

#include "model/player/PlayerData.h"

std::int32_t Recipe::GetGemsAmount(const PlayerData* player) const {
    return player && player->CanPlayerBuyFTUESoldItemID(ftueSoldItemID) ? 0 : gemsAmount;
}

std::vector<RequiredItem> Recipe::UsedUp() const {
    std::vector<RequiredItem> items;
    if (upgradableBlockType != BlockType::None) items.push_back({InventoryKey(upgradableBlockType), 1});
    for (const auto& [type, amount] : requiredIngredients)
        if (type != BlockType::None) items.push_back({InventoryKey(type), amount});
    return items;
}

bool HasRoomFor(const PlayerData& player, InventoryKey made, const std::vector<RequiredItem>& usedUp, int amount) {
    const PickUpResult fits = player.CanPlayerPick(made, amount);
    return fits == PickUpResult::All ||
           (fits == PickUpResult::NoSpace && std::ranges::any_of(usedUp, [&](const RequiredItem& item) {
                return player.GetCount(item.itemType) == item.requiredAmount;
            }));
}
