// Worlds that are for everybody, and that nobody builds in: where one learns to fish, the mines' hall, and what lies
// behind the rift.
#include "localserver/Furniture.h"
#include "localserver/Modules.h"
#include "model/items/Locks.h"
#include "model/player/InventoryKey.h"

namespace {
// Who has locked it before finds his lock on the ground.
void TakeFromOwners(World& world) {
    std::vector<Vector2i> locks;
    world.ForEachWorldItem([&](Vector2i p, const WorldItem& item) {
        if (As<LockData>(item)) locks.push_back(p);
    });
    for (const Vector2i p : locks) {
        const InventoryKey lock(world.GetBlockType(p));
        world.SetBlock(BlockType::None, p);
        world.AddCollectable({lock.blockType, 1, lock.itemType}, p);
    }
}

void Lock(World& world, Vector2i entrance) {
    TakeFromOwners(world);
    LockForAll(world, {entrance.x, world.bedrockRows});  // deep in the ground
}
const Furniture ENTRY[] = {{WorldType::Fishing101, "the house's lock", 0, Lock},
                           {WorldType::LoreWorld, "the house's lock", 0, Lock},
                           {WorldType::LoreWorld2, "the house's lock", 0, Lock},
                           {WorldType::LoreWorldPublic, "the house's lock", 0, Lock},
                           {WorldType::VantoraMines, "the house's lock", 0, Lock}};
}  // namespace
