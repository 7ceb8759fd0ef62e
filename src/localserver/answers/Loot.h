// What is left of a broken block.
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
// Asked while the block still stands.
Loot LootOf(const World& world, Vector2i p, LayerType layer, const PlayerData& digger);
// What a felled enemy brings in gems. Now and then savages get them twice, and all there hear it.
int GemsOf(Session& striker, AIEnemyType enemy, Vector2i p);

// A block that its breaker has again, or finds on the ground when his bag is full. Whoever takes it away makes this
// while it stands, and leaves it there unless it fits.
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
