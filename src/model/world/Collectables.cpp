#include "base/Random.h"
#include "model/config/Geometry.h"
#include "model/config/Limits.h"
#include "model/config/rules/Prices.h"
#include "model/config/rules/WorldBlocks.h"
#include "model/world/World.h"

namespace {
// Scatters items around the centre of their tile.
float Scattered(int tile, int from, int below) { return float(tile) + float(Random::Range(from, below)) * 0.01f; }
}  // namespace

const CollectableData& World::AddCollectable(CollectableData collectable, Vector2i p) {
    using namespace ConfigData;
    collectable.id = inventoryId++;
    collectable.PlaceAt(Scattered(p.x, rollCollectableXMin, rollCollectableXMax),
                        Scattered(p.y, rollCollectableYMin, rollCollectableYMax));
    return collectables.emplace_back(std::move(collectable));
}

std::vector<CollectableData> World::AddCollectableGems(int gemAmount, Vector2i p) {
    std::vector<CollectableData> gems;
    const auto counts = ConfigData::SplitGemValueToGems(gemAmount);
    for (std::size_t kind = 0; kind < counts.size(); kind++)
        for (int i = 0; i < counts[kind]; i++) {
            CollectableData gem;
            gem.isGem = true;
            gem.gemType = GemType(kind);
            gem.amount = 1;
            gems.push_back(AddCollectable(gem, p));
        }
    return gems;
}

bool World::IsCollectableAmountFull() const {
    return GetCollectablesCount() >= ConfigData::maxCollectableAmountInWorld;
}

bool World::IsCollectableAmountFullInMapPoint(Vector2i p) const {
    return std::ranges::count(collectables, p, &CollectableData::mapPoint) >=
           ConfigData::maxCollectableAmountInMapPoint;
}

void World::RemoveCollectableIfPossible(int id) {
    const auto found = std::ranges::find(collectables, id, &CollectableData::id);
    if (found != collectables.end()) collectables.erase(found);
}

bool World::AreCollectablesBlockedByColliderBlocks() const {
    return std::ranges::all_of(collectables, [&](const CollectableData& each) {
        return ConfigData::IsCollectableBlockedByColliderBlock(*this, each.mapPoint);
    });
}
