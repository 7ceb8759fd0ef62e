// What players get for their deeds, and what they use up.
#pragma once
#include <functional>

#include "model/player/InventoryItemBase.h"
#include "model/player/InventoryKey.h"
#include "model/world/CollectableData.h"

class Session;

enum class Told { ByXP, ByAnswer };  // the client books by itself what an answer says

// The clan has its share, and the others hear of a new level.
void GiveExperience(Session& session, int amount, Told told = Told::ByXP);
// The same for a reward that brings experience by itself: so much, which counts as a deed once the answer is on its
// way.
int GiveReward(Session& session, const std::function<void()>& reward);
// Into the inventory; or it lies before the player when that is full.
void GiveItem(Session& session, InventoryKey key, int amount = 1, InventoryRecord record = nullptr);
// The same for what an answer tells of: how many are in the inventory now, and not on the ground.
int PutAway(Session& session, CollectableData stack);
bool UseUp(Session& session, BlockType type, int amount = 1);  // false when the player has fewer
