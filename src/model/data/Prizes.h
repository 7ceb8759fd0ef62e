// What the server has granted goes into the player's record, on both sides alike.
#pragma once
#include "model/player/InventoryKey.h"

class BSONObject;
class PlayerData;
struct AchievementReward;

namespace Prizes {
// `record` is the document of an item that remembers something. Without one the client asks for it afterwards.
void GiveItem(PlayerData& player, InventoryKey item, int amount, const BSONObject* record = nullptr);
int WithClanBonus(const PlayerData& player, int experience);
void Give(PlayerData& player, const AchievementReward& reward);
}  // namespace Prizes
