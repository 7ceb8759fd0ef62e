// Things that special worlds have for everybody. Missing ones are built when the world is opened, in the order of their
// names, even if it was saved without them. Nobody can break them or build in them.
//     const Furniture ENTRY{WorldType::VantoraStation, "pond", 9, DigPond};
#pragma once
#include "base/Entry.h"
#include "model/world/World.h"

struct Furniture {
    // By name: first the free tile above the left end of its ground, or the entrance; then all tiles it changed.
    using Places = std::map<std::string, std::vector<Vector2i>>;

    WorldType where;
    const char* name;                            // under which the world's file keeps it
    int width;                                   // of level ground added to the world; 0: putUp finds its own place
    void (*putUp)(World& world, Vector2i left);  // the entrance if the width is 0
    Entered<Furniture> entered{this};

    static bool PutUpMissing(World& world, Places& standing);  // true if any were missing
    static bool IsPartOf(const Places& standing, Vector2i p);
};
