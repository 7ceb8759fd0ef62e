#include "model/world/WorldLoader.h"

#include "base/Log.h"
#include "base/Numbers.h"
#include "base/Text.h"
#include "model/bson/Streaming.h"
#include "model/config/blocks/BlockTable.h"
#include "model/config/rules/PlacedItemRights.h"
#include "model/items/DataFactory.h"
#include "model/player/PlayerData.h"
#include "model/player/StaticPlayer.h"
#include "model/world/MapPoints.h"
#include "model/world/World.h"

namespace {
constexpr LayerType allLayers[] = {LayerType::Block, LayerType::Background, LayerType::Water, LayerType::Wiring};
constexpr std::string_view keysInOrder[] = {"BlockLayer", "BackgroundLayer", "WaterLayer", "WiringLayer"};

// Values missing in older documents leave their fields unchanged.
template <class T>
void ReadNumber(T& field, const BSONObject& document, std::string_view key) {
    if (const BSONValue* value = document.Find(key)) field = T(value->int32Value());
}
template <class T>
void ReadCounted(T& field, const BSONObject& document, std::string_view key) {
    if (const BSONValue* value = document.Find(key)) field = T((*value)["Count"].int32Value());
}

// One broken entry must not take the others with it.
template <class F>
void Attempt(const std::string& what, F read) {
    try {
        read();
    } catch (const std::exception& error) {
        LogWarning("skipped {} of the world: {}", what, error.what());
    }
}

// Entries are counted, and keyed by a letter and their number.
template <class Record>
std::vector<Record> ReadList(const BSONObject& entries, char letter) {
    std::vector<Record> list;
    const BSONValue* stated = entries.Find("Count");
    // The count may be wrong: there can't be more than the entries.
    const int count = std::min(stated ? stated->int32Value() : 0, entries.Count());
    for (int i = 0; i < count; i++) {
        const std::string key = letter + std::to_string(i);
        if (const BSONValue* entry = entries.Find(key))
            Attempt("entry " + key, [&] { list.emplace_back(BSONObject(*entry)); });
    }
    return list;
}

// Entries are keyed "W 12 34".
template <class F>
void ForEachTile(const BSONValue& entries, const World& world, F visit) {
    SimpleBSON::ForEachEntry(entries, [&](const std::string& key, const BSONValue& entry) {
        Attempt("entry " + key, [&] {
            const std::vector<std::string> parts = Split(key, ' ');
            const auto x = ParseInt32(parts.size() > 2 ? parts[1] : ""),
                       y = ParseInt32(parts.size() > 2 ? parts[2] : "");
            if (!x || !y || !world.IsMapPointInWorld({*x, *y})) throw BSONError("there is no such tile");
            visit(Vector2i(*x, *y), BSONObject(entry));
        });
    });
}

template <class T, class List>
void RowByRow(TileGrid<T>& grid, const List& list, std::int32_t T::*field) {
    std::size_t next = 0;
    for (int y = 0; y < grid.Size().y; y++)
        for (int x = 0; x < grid.Size().x; x++) grid[{x, y}].*field = list[next++];
}
}  // namespace

BSONObject WorldLoader::ReadDocument(std::span<const std::uint8_t> bytes) {
    return SimpleBSON::LoadAround(bytes, {"PlantedSeeds", "WorldItems", "WirI"});
}

bool WorldLoader::Step() {
    switch (step++) {
        case 0: world.worldID = document["World"].stringValue(); return true;
        case 1: ReadProperties(); return true;
        case 2: ReadLayers(); return true;
        case 3: ReadCollectables(); return true;
        case 4: ReadSeedsAndLists(); return true;
        case 5: ReadItems(); return false;
        default: return false;
    }
}

const char* WorldLoader::LoadingText() const {
    const bool isTutorial = Contains(world.worldID, "DYNAMIC_TUTORIAL2");
    switch (step) {
        case 1: return isTutorial ? "LOADING" : "LOADING_PARSING_DATA";
        case 2: return isTutorial ? "" : "LOADING_GENERATING";
        case 3: return isTutorial ? "" : "LOADING_ADDING_COLLECTABLES";
        case 4: return isTutorial ? "" : "LOADING_ADDING_SEEDS";
        case 5: return isTutorial ? "" : "LOADING_ADDING_ITEMS";
        default: return "";
    }
}

void WorldLoader::ReadProperties() {
    world.worldLayoutType = WorldLayoutType(document["WorldLayoutType"]["Count"].int32Value());
    world.worldBackground = LayerBackgroundType(document["WorldBackgroundType"]["Count"].int32Value());
    ReadCounted(world.worldWeatherType, document, "WorldWeatherType");
    ReadCounted(world.worldLightingType, document, "WorldLightingType");
    ReadCounted(world.musicIndex, document, "WorldMusicIndex");
    if (const BSONValue* gravity = document.Find("WorldGravityMode")) {
        const std::int32_t mode = (*gravity)["GM"].int32Value();
        world.gravityMode = mode == 1 || mode == 2 ? GravityMode(mode) : GravityMode::Normal;
    }
    if (const BSONValue* start = document.Find("WorldStartPoint"))
        world.playerStartPosition = ReadMapPoint(BSONObject(*start)).value_or(world.playerStartPosition);
    ReadNumber(world.inventoryId, document, "InventoryId");
    ReadNumber(world.worldItemId, document, "WorldItemId");
}

// Nothing is changed before all layers are known to fit the size.
void WorldLoader::ReadLayers() {
    std::int64_t width = world.worldSizeX, height = world.worldSizeY;
    if (const BSONValue* size = document.Find("WorldSizeSettingsType")) {
        width = (*size)["WorldSizeX"].int32Value();
        height = (*size)["WorldSizeY"].int32Value();
    }
    constexpr std::int64_t most = 250'000;  // a tile takes a kilobyte to show, and next to nothing in a packed document
    if (width * height > most) throw BSONError(fmt::format("{} x {} tiles are too many", width, height));
    struct Lists {
        const ByteArray* types;
        std::optional<std::vector<std::int32_t>> hits, hitBuffers;  // if they are missing, nothing is damaged
        std::size_t Count() const {
            const std::size_t most = types->size() / 2;
            return std::min({most, hits ? hits->size() : most, hitBuffers ? hitBuffers->size() : most});
        }
    };
    const auto numbers = [&](std::string_view layer, const char* ending) {
        const BSONValue* list = document.Find(std::string(layer) + ending);
        return list ? std::optional(list->int32ListValue()) : std::nullopt;
    };
    std::vector<Lists> layers;
    for (const std::string_view key : keysInOrder) {
        if (key == "WiringLayer" && !document.ContainsKey(key)) break;
        const auto tiles = std::int64_t(
            layers.emplace_back(Lists{&document[key].binaryValue(), numbers(key, "Hits"), numbers(key, "HitBuffers")})
                .Count());
        if (width < 1 || height < 1 || width > tiles || height > tiles / width)
            throw BSONError(fmt::format("the {} doesn't fill a world of {} x {} tiles", key, width, height));
    }

    world.SetSize(int(width), int(height));
    world.SetDefaultBedrockRows();
    for (std::size_t i = 0; i < layers.size(); i++) {
        const auto* types = layers[i].types->data();
        TileGrid<TileState>& states = world.Layer(allLayers[i]).states;
        for (int x = 0; x < width; x++)
            for (int y = 0; y < height; y++) {
                const std::uint8_t* bytes = types + 2 * (x + y * width);
                const int number = bytes[0] | bytes[1] << 8;
                const BlockType type = IsBlockType(number) ? BlockType(number) : BlockType::None;
                world.SetType({x, y}, allLayers[i], type);
                states[{x, y}].hitsRequired = ConfigData::GetHitsRequired(type);
                states[{x, y}].hitBuffer = ConfigData::GetHitBuffer(type);
            }
        if (layers[i].hits) RowByRow(states, *layers[i].hits, &TileState::hitsRequired);
        if (layers[i].hitBuffers) RowByRow(states, *layers[i].hitBuffers, &TileState::hitBuffer);
    }

    // A checkpoint at the start only counts once a player has stepped on it.
    if (!ConfigData::IsBlockCheckPoint(world.GetBlockType(world.playerStartPosition)))
        world.playerSpawnPoint = world.playerStartPosition;

    // The tutorial's quest giver isn't in any document.
    if (world.worldLayoutType == WorldLayoutType::HomeWorld && StaticPlayer::playerData &&
        !StaticPlayer::playerData->isTutorialQuestsCompleted)
        world.SetBlock(BlockType::TutorialQuestNPC, {13, 6});
}

// Each step also clears what the next one fills, as messages in between may add to it.
void WorldLoader::ReadCollectables() {
    world.collectables = ReadList<CollectableData>(BSONObject(document["Collectables"]), 'C');
    std::erase_if(world.collectables, [](const CollectableData& each) {
        return !each.isGem && (each.blockType == BlockType::None || !IsBlockType(int(each.blockType)));
    });
    world.plantedSeeds.Clear();
}

void WorldLoader::ReadSeedsAndLists() {
    ForEachTile(document["PlantedSeeds"], world,
                [&](Vector2i p, const BSONObject& seed) { world.ForceSetPlantedSeed(p, SeedData(seed)); });
    const auto listOf = [&](const char* key) {
        const BSONValue* list = document.Find(key);
        return list ? BSONObject(*list) : BSONObject();
    };
    world.GenerateRatingListFromBson(listOf("WorldRatingsKey"));
    world.GenerateWorldRaceScoresFromBson(listOf("WorldRaceScoresKey"));
    ReadNumber(world.amountOfRatingBoardsInWorld, document, "RatingBoardCountKey");
    ReadNumber(world.amountOfQuestStarterItemSummersInWorld, document, "QuestStarterItemSummerCountKey");
    if (const BSONValue* time = document.Find("RatingBoardDateTimeKey"))
        world.ratingBoardPlacementTime = time->dateTimeValue();
    ReadNumber(world.playerMaxDeathsCount, document, "PlayerMaxDeathsCountKey");
    ReadNumber(world.currentWorldTag, document, "WorldTagKey");
    if (document.ContainsKey("CiD")) {
        world.clanID = document["CiD"].int32Value();
        world.CheckClanQuestBot(world.DoesWorldHaveClanQuestBots());
    }
    if (const BSONValue* done = document.Find("BlockBackgroundAndCollectableInsideBedrockCheckKey"))
        world.isBlockBackgroundAndCollectableInsideBedrockCheckDone = done->boolValue();
    if (const BSONValue* done = document.Find("BwCkk")) world.isBlockWaterCleanupDone = done->boolValue();
    world.worldItemsData.Clear();
    world.wiringItemsData.Clear();
}

void WorldLoader::ReadItems() {
    ForEachTile(document["WorldItems"], world, [&](Vector2i p, const BSONObject& record) {
        world.worldItemsData[p] = DataFactory::SpawnFromBSON(record);
    });
    if (const BSONValue* wires = document.Find("WirI"))
        ForEachTile(*wires, world,
                    [&](Vector2i p, const BSONObject& record) { world.wiringItemsData[p] = WiringItem::Read(record); });
    world.ForEachWorldItem([&](Vector2i, const WorldItem& item) { world.ProcessWorldItemBaseItem(*item); });
    world.FindLocksAndRules();
    if (const BSONValue* events = document.Find("WorldRandomEvents"))
        world.worldRandomEventData = ReadList<WorldRandomEventData>(BSONObject(*events), 'W');
}

// The server also sends these lists on their own.
void World::GenerateRatingListFromBson(const BSONObject& ratings) { worldRatings = ReadList<RatingPair>(ratings, 'R'); }
void World::GenerateWorldRaceScoresFromBson(const BSONObject& scores) {
    worldRaceScores = ReadList<ScorePair>(scores, 'R');
}
