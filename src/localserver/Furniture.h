// What stands in worlds for everybody. It is put up once, in the order of the names, also in a world that was saved
// before; nobody breaks it, or builds in it.
//     const Furniture ENTRY{WorldType::VantoraStation, "pond", 9, DigPond};
#pragma once
#include "base/Entry.h"
#include "model/world/World.h"

struct Furniture {
    // By name: the free tile above the left end of its ground, or the entrance; behind it all other tiles that are its.
    using Places = std::map<std::string, std::vector<Vector2i>>;

    WorldType where;
    const char* name;                            // as the world remembers it
    int width;                                   // the world grows by so much level ground; 0: it finds its own place
    void (*putUp)(World& world, Vector2i left);  // or the entrance
    Entered<Furniture> entered{this};

    static bool PutUpMissing(World& world, Places& standing);  // whether something was
    static bool IsPartOf(const Places& standing, Vector2i p);
};
