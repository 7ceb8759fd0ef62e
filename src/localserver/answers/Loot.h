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

// What must not be lost when a block comes down: all that is in it, and the block itself for whom it returns to.
// Whoever takes one away makes this while it stands, and leaves it there unless all fits.
class Spill {
public:
    Spill(Session& session, Vector2i p, BlockType type, LayerType layer, bool isReturned);
    bool Fits() const;  // tells the player when it doesn't
    void Out() const;

private:
    Session& session;
    const Vector2i p;
    const BlockType returned;  // or none
    InventoryRecord record;
    std::vector<CollectableData> contents;
};
