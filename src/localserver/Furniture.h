// What stands in worlds for everybody. It is put up once, also in a world that was saved before, and nobody breaks it.
//     const Furniture ENTRY{WorldType::VantoraStation, "pond", 9, DigPond};
#pragma once
#include "base/Entry.h"
#include "model/world/World.h"

struct Furniture {
    using Places = std::map<std::string, Vector2i>;  // by name, the free tile above the left end of its ground

    WorldType where;
    const char* name;                            // as the world remembers it
    int width;                                   // the world grows by so much level ground; 0: it finds its own place
    void (*putUp)(World& world, Vector2i left);  // or the entrance
    Entered<Furniture> entered{this};

    static bool PutUpMissing(World& world, Places& standing);  // whether something was
    static bool IsPartOf(const Places& standing, Vector2i p);
};
