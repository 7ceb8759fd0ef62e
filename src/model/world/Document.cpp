// The world's document, as a server sends and stores it. Tiles are listed row by row, in 16 bits each.
#include "model/world/MapPoints.h"
#include "model/world/World.h"
#include "model/world/WorldLoader.h"

namespace {
BSONObject Wrapped(std::string_view key, BSONValue value) {
    BSONObject document;
    document.Set(key, std::move(value));
    return document;
}
BSONObject Counted(BSONValue value) { return Wrapped("Count", std::move(value)); }

template <class List>
BSONObject CountedList(const List& list, const std::string& letter) {
    BSONObject document = Counted(std::int32_t(list.size()));
    for (std::size_t i = 0; i < list.size(); i++) document.Set(letter + std::to_string(i), list[i].GetAsBSON());
    return document;
}

std::string TileKey(char letter, Vector2i p) { return fmt::format("{} {} {}", letter, p.x, p.y); }

template <class T, class F>
BSONObject PerTile(char letter, const TileGrid<T>& grid, F write) {
    BSONObject document;
    for (std::size_t i = 0; i < grid.Cells().size(); i++)
        if (const T& cell = grid.Cells()[i]) write(document, TileKey(letter, grid.PointOf(i)), *cell);
    return document;
}
constexpr auto writeRecord = [](BSONObject& document, const std::string& key, const auto& record) {
    document.Set(key, record.GetAsBSON());
};
constexpr auto writeWires = [](BSONObject& document, const std::string& key, const WiringItem& item) {
    if (const auto record = item.GetAsBSON()) document.Set(key, *record);
};

ByteArray RowByRow(const TileGrid<std::uint16_t>& types) {
    ByteArray bytes;
    bytes.reserve(types.Cells().size() * 2);
    for (int y = 0; y < types.Size().y; y++)
        for (int x = 0; x < types.Size().x; x++) Append(bytes, types[{x, y}]);
    return bytes;
}
std::vector<std::int32_t> RowByRow(const TileGrid<TileState>& states, std::int32_t TileState::*field) {
    std::vector<std::int32_t> numbers;
    numbers.reserve(states.Cells().size());
    for (int y = 0; y < states.Size().y; y++)
        for (int x = 0; x < states.Size().x; x++) numbers.push_back(states[{x, y}].*field);
    return numbers;
}

constexpr std::pair<const char*, LayerType> layerKeys[] = {{"BlockLayer", LayerType::Block},
                                                           {"BackgroundLayer", LayerType::Background},
                                                           {"WaterLayer", LayerType::Water},
                                                           {"WiringLayer", LayerType::Wiring}};
}  // namespace

BSONObject World::GetEverythingAsBSON() const {
    BSONObject document = WorldLoader::WriteDocument(*this);
    for (const auto& [key, layer] : layerKeys)
        document.Set(std::string(key) + "Hits", RowByRow(Layer(layer).states, &TileState::hitsRequired));
    for (const auto& [key, layer] : layerKeys)
        document.Set(std::string(key) + "HitBuffers", RowByRow(Layer(layer).states, &TileState::hitBuffer));
    return document;
}

BSONObject WorldLoader::WriteDocument(const World& world) {
    BSONObject document;
    document.Set("ID", "Gw");
    document.Set("World", world.worldID);
    document.Set("WorldLayoutType", Counted(world.worldLayoutType));
    document.Set("WorldBackgroundType", Counted(world.worldBackground));
    document.Set("WorldWeatherType", Counted(world.worldWeatherType));
    document.Set("WorldLightingType", Counted(world.worldLightingType));
    document.Set("WorldMusicIndex", Counted(world.musicIndex));
    document.Set("WorldGravityMode", Wrapped("GM", world.gravityMode));
    BSONObject start, size;
    StoreMapPoint(world.playerStartPosition, start);
    document.Set("WorldStartPoint", start);
    size.Set("WorldSizeX", world.worldSizeX);
    size.Set("WorldSizeY", world.worldSizeY);
    document.Set("WorldSizeSettingsType", size);

    for (const auto& [key, layer] : layerKeys) document.Set(key, RowByRow(world.Layer(layer).types));
    document.Set("Collectables", CountedList(world.collectables, "C"));
    document.Set("WorldRandomEvents", CountedList(world.worldRandomEventData, "W"));
    document.Set("PlantedSeeds", PerTile('S', world.plantedSeeds, writeRecord));
    document.Set("WorldItems", PerTile('W', world.worldItemsData, writeRecord));
    const BSONObject wires = PerTile('W', world.wiringItemsData, writeWires);
    if (wires.Count() > 0) {
        document.Set("WirI", wires);
        const auto isTimed = [](const auto& item) { return item && WiringConfigData::IsTimer(item->blockType); };
        if (std::ranges::any_of(world.wiringItemsData.Cells(), isTimed)) document.Set("WTUR", true);
    }

    document.Set("InventoryId", world.inventoryId);
    document.Set("WorldItemId", world.worldItemId);
    document.Set("WorldRatingsKey", CountedList(world.worldRatings, "R"));
    document.Set("WorldRaceScoresKey", CountedList(world.worldRaceScores, "R"));
    document.Set("RatingBoardCountKey", world.amountOfRatingBoardsInWorld);
    document.Set("QuestStarterItemSummerCountKey", world.amountOfQuestStarterItemSummersInWorld);
    document.Set("RatingBoardDateTimeKey", world.ratingBoardPlacementTime);
    document.Set("PlayerMaxDeathsCountKey", world.playerMaxDeathsCount);
    document.Set("WorldTagKey", world.currentWorldTag);
    if (world.clanID > 0) document.Set("CiD", world.clanID);
    document.Set("BlockBackgroundAndCollectableInsideBedrockCheckKey",
                 world.isBlockBackgroundAndCollectableInsideBedrockCheckDone);
    document.Set("BwCkk", world.isBlockWaterCleanupDone);
    return document;
}
