// Fills a world from its document in steps, so that a client can draw frames in between. Messages may change the world
// meanwhile.
#pragma once
#include <span>

#include "model/bson/BSONValue.h"

class World;

class WorldLoader {
public:
    WorldLoader(World& world, const BSONObject& document) : world(world), document(document) {}
    // The document in these bytes, for a loader: what stands in the world stays unread until its step.
    static BSONObject ReadDocument(std::span<const std::uint8_t> bytes);
    // The document for a file, a tenth as long as the one for clients: it doesn't tell what each tile has been hit, for
    // all is whole again before somebody reads it.
    static BSONObject WriteDocument(const World& world);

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
