// What players get from broken blocks and killed enemies.
#pragma once
#include "model/config/EnemyTypes.h"
#include "model/player/InventoryItemBase.h"
#include "model/world/CollectableData.h"

class PlayerData;
class Session;
class World;

struct Loot {
    std::vector<CollectableData> items;
    int gems = 0, experience = 0;
};
// To be called before the block is removed.
Loot LootOf(const World& world, Vector2i p, LayerType layer, const PlayerData& digger);
// The gems that a killed enemy drops. A perk sometimes doubles them, and everybody there is told.
int GemsOf(Session& striker, AIEnemyType enemy, Vector2i p);

// A block that goes back to the player who breaks it: into the inventory, or onto the ground if that is full. Make this
// while the block is still there, and only remove the block if it fits.
class ReturningBlock {
public:
    ReturningBlock(Session& session, Vector2i p, BlockType type, LayerType layer);
    bool Fits() const;  // tells the player when it doesn't
    void GiveBack() const;

private:
    Session& session;
    const BlockType type;
    InventoryRecord record;
};
