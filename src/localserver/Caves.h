// Worlds made of a grid of rooms. Each room has open doorways on both sides and a ladder of platforms to the room
// above. Its ledges hold hazards and, behind them, places for finds.
#pragma once
#include <vector>

#include "localserver/Modules.h"

struct CaveLook {
    std::vector<BlockType> walls, backgrounds, decorations;  // of each storey in turn
    BlockType platform, hot, trap;
};

class Caves {
public:
    Caves(World& world, Vector2i rooms, Vector2i roomSize, const CaveLook& look);

    // Takes the place that is farthest from all the given ones. Places are free tiles on solid ground.
    Vector2i TakeFarthestFrom(const std::vector<Vector2i>& others);
    Vector2i TakeAny();
    bool HasPlaces() const { return !places.empty(); }
    // Where a free stretch of four tiles on the room's floor begins.
    static Vector2i FloorOf(const World& world, Vector2i roomSize, Vector2i room);
    Vector2i FloorOf(Vector2i room) const { return FloorOf(world, size, room); }

private:
    void BuildRoom(Vector2i room);
    void PutLedge(Vector2i room, Vector2i first, bool isUnderRoof);

    World& world;
    const Vector2i rooms, size;
    const CaveLook& look;
    std::vector<Vector2i> places;
};
