// The world's document: what a server sends, stores, and gets back. Tiles go row by row there, in 16 bits each.
#include "model/world/MapPoints.h"
#include "model/world/World.h"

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
    BSONObject document;
    document.Set("ID", "Gw");
    document.Set("World", worldID);
    document.Set("WorldLayoutType", Counted(worldLayoutType));
    document.Set("WorldBackgroundType", Counted(worldBackground));
    document.Set("WorldWeatherType", Counted(worldWeatherType));
    document.Set("WorldLightingType", Counted(worldLightingType));
    document.Set("WorldMusicIndex", Counted(musicIndex));
    document.Set("WorldGravityMode", Wrapped("GM", gravityMode));
    BSONObject start, size;
    StoreMapPoint(playerStartPosition, start);
    document.Set("WorldStartPoint", start);
    size.Set("WorldSizeX", worldSizeX);
    size.Set("WorldSizeY", worldSizeY);
    document.Set("WorldSizeSettingsType", size);

    for (const auto& [key, layer] : layerKeys) document.Set(key, RowByRow(Layer(layer).types));
    for (const auto& [key, layer] : layerKeys)
        document.Set(std::string(key) + "Hits", RowByRow(Layer(layer).states, &TileState::hitsRequired));
    for (const auto& [key, layer] : layerKeys)
        document.Set(std::string(key) + "HitBuffers", RowByRow(Layer(layer).states, &TileState::hitBuffer));

    document.Set("Collectables", CountedList(collectables, "C"));
    document.Set("WorldRandomEvents", CountedList(worldRandomEventData, "W"));
    document.Set("PlantedSeeds", PerTile('S', plantedSeeds, writeRecord));
    document.Set("WorldItems", PerTile('W', worldItemsData, writeRecord));
    const BSONObject wires = PerTile('W', wiringItemsData, writeWires);
    if (wires.Count() > 0) {
        document.Set("WirI", wires);
        const auto isTimed = [](const auto& item) { return item && WiringConfigData::IsTimer(item->blockType); };
        if (std::ranges::any_of(wiringItemsData.Cells(), isTimed)) document.Set("WTUR", true);
    }

    document.Set("InventoryId", inventoryId);
    document.Set("WorldItemId", worldItemId);
    document.Set("WorldRatingsKey", CountedList(worldRatings, "R"));
    document.Set("WorldRaceScoresKey", CountedList(worldRaceScores, "R"));
    document.Set("RatingBoardCountKey", amountOfRatingBoardsInWorld);
    document.Set("QuestStarterItemSummerCountKey", amountOfQuestStarterItemSummersInWorld);
    document.Set("RatingBoardDateTimeKey", ratingBoardPlacementTime);
    document.Set("PlayerMaxDeathsCountKey", playerMaxDeathsCount);
    document.Set("WorldTagKey", currentWorldTag);
    if (clanID > 0) document.Set("CiD", clanID);
    document.Set("BlockBackgroundAndCollectableInsideBedrockCheckKey",
                 isBlockBackgroundAndCollectableInsideBedrockCheckDone);
    document.Set("BwCkk", isBlockWaterCleanupDone);
    return document;
}
