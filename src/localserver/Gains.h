// What players get for their deeds, and what they use up.
#pragma once
#include <functional>

#include "model/player/InventoryItemBase.h"
#include "model/player/InventoryKey.h"
#include "model/world/CollectableData.h"

class Session;

enum class Told { ByXP, ByAnswer };  // ByAnswer: the client itself adds what the answer says

// The player's clan gets its share, and others in the world hear of a new level.
void GiveExperience(Session& session, int amount, Told told = Told::ByXP);
// The same for a reward that adds the experience itself. Returns how much; the caller counts it as a deed once the
// answer has been sent.
int GiveReward(Session& session, const std::function<void()>& reward);
// Into the inventory, or onto the ground at the player's feet if that is full.
void GiveItem(Session& session, InventoryKey key, int amount = 1, InventoryRecord record = nullptr);
// The same for answers that tell the client themselves. Returns how many went into the inventory, not onto the ground.
int PutAway(Session& session, CollectableData stack);
bool UseUp(Session& session, BlockType type, int amount = 1);  // false when the player has fewer
