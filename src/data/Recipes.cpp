#include "data/Recipes.h"

#include "player/record/PlayerData.h"

std::int32_t Recipe::GetGemsAmount(const PlayerData* player) const {
    return player && player->CanPlayerBuyFTUESoldItemID(ftueSoldItemID) ? 0 : gemsAmount;
}
