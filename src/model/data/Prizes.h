// Adds what the server has granted to the player's record, in the same way on client and server.
#pragma once
#include "model/player/InventoryKey.h"

class BSONObject;
class PlayerData;
struct AchievementReward;

namespace Prizes {
// `record` is the document of an item with data of its own. If it is missing, the client requests it afterwards.
void GiveItem(PlayerData& player, InventoryKey item, int amount, const BSONObject* record = nullptr);
int WithClanBonus(const PlayerData& player, int experience);
void Give(PlayerData& player, const AchievementReward& reward);
}  // namespace Prizes
