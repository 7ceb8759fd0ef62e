// Fills a world from its document in steps, so that a client can draw frames in between. Messages may change the world
// meanwhile.
#pragma once
#include "model/bson/BSONValue.h"

class World;

class WorldLoader {
public:
    WorldLoader(World& world, const BSONObject& document) : world(world), document(document) {}

    // Does the next step; false when it was the last. Throws BSONError when the document doesn't fit: the load is over
    // then, and the world is no good.
    bool Step();
    void Finish() {
        while (Step()) {
        }
    }
    // The key of the text to show while the next step is due; empty for no new one.
    const char* LoadingText() const;

private:
    void ReadProperties();
    void ReadLayers();
    void ReadCollectables();
    void ReadSeedsAndLists();
    void ReadItems();

    World& world;
    const BSONObject document;
    int step = 0;
};
