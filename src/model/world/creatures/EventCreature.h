// The creature of a world's event, which players chase. Client and server move it by the same steps, so that they agree
// on its position: a spirit follows a path and turns slowly, an egg stays, all others go straight until they have left
// the world.
#pragma once
#include <vector>

#include "base/Vectors.h"
#include "model/world/WorldEnums.h"

struct EventCreatureKind {
    WorldRandomEventType event;
    float speed;   // scene units a second
    Vector2i way;  // reversed if it crosses the world to the left

    static const EventCreatureKind* Of(WorldRandomEventType event);  // null for events without one
};

class EventCreature {
public:
    Vector2 place;  // in the scene
    bool facesRight = true;

    EventCreature() = default;
    // `direction`: -1 to the left, for those that cross the world sideways.
    EventCreature(WorldRandomEventType event, Vector2 place, int direction = 1);

    WorldRandomEventType Event() const { return kind ? kind->event : WorldRandomEventType::None; }
    void Follow(const std::vector<Vector2i>& points);  // after the points that it still has to reach
    void Step(float seconds);
    bool HasLeft(Vector2i worldSize) const;
    bool HasArrived() const { return next >= path.size(); }  // a spirit, at the end of its path

private:
    void PassPoints();  // skips those that it has reached
    void Steer(float seconds);
    const EventCreatureKind* kind = nullptr;
    Vector2 way;
    std::vector<Vector2> path;
    std::size_t next = 0;
    float heading = 0;  // of a spirit, in radians
};
