// Fills a world from its document in steps, so that a client can draw frames in between. Messages may change the world
// between steps.
#pragma once
#include <span>

#include "model/bson/BSONValue.h"

class World;

class WorldLoader {
public:
    WorldLoader(World& world, const BSONObject& document) : world(world), document(document) {}
    // Reads the document for a loader. Seeds, placed items and wires stay unread until their step.
    static BSONObject ReadDocument(std::span<const std::uint8_t> bytes);
    // The document for a file, a tenth as long as the one for clients: it leaves out the damage of tiles, which will
    // have healed by the time it is read.
    static BSONObject WriteDocument(const World& world);

    // Runs the next step; false if it was the last one. Throws BSONError if the document is invalid: then the loading
    // has failed, and the world can't be used.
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
