/*
 * Keeps the grid of item records, one shared pointer for each tile, null where no item stands.
 * Placing takes the next worldItemId, and a search by id walks the cells until one matches.
 */
#include "world/items/DataFactory.h"
#include "world/model/World.h"

WorldItem World::GetWorldItemData(int itemId) const {
    const std::optional<Vector2i> p = GetWorldItemDataMapPoint(itemId);
    return p ? GetWorldItemData(*p) : nullptr;
}

std::optional<Vector2i> World::GetWorldItemDataMapPoint(int itemId) const {
    const std::span<const WorldItem> items = worldItemsData.Cells();
    const auto found =
        std::ranges::find_if(items, [&](const WorldItem& item) { return item && item->itemId == itemId; });
    return found == items.end() ? std::nullopt : std::optional(worldItemsData.PointOf(found - items.begin()));
}

void World::SetWorldItemData(Vector2i p, WorldItem item) {
    // A point outside the world is ignored, and the record is dropped.
    if (IsMapPointInWorld(p)) worldItemsData[p] = std::move(item);
}

void World::PlaceItem(Vector2i p, BlockType type, const Owner&) {
    SetWorldItemData(p, DataFactory::SpawnDataClassForEnum(type, worldItemId++));
}

void World::RemoveItem(Vector2i p, BlockType) {
    // This gives up the grid's share only; whoever else holds the record keeps it alive.
    worldItemsData[p].reset();
    RemovePlantedSeed(p);
}
