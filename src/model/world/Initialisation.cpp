// The layouts that a world can start with: empty until a server's document fills it, or built here.
#include "base/Text.h"
#include "model/config/blocks/BlockTable.h"
#include "model/config/rules/PlacedItemRights.h"
#include "model/config/rules/WorldTypes.h"
#include "model/world/PositionConversions.h"
#include "model/world/SilentWorldPresenter.h"
#include "model/world/World.h"
#include "model/world/WorldGenerator.h"

using enum BlockType;

namespace {
Vector2i SizeOf(WorldLayoutType layout) {
    switch (layout) {
        case WorldLayoutType::HalloweenTower: return {13, 200};
        case WorldLayoutType::NetherWorld: return {128, 67};
        case WorldLayoutType::DeepNether: return {168, 51};
        case WorldLayoutType::SecretBaseLaboratory: return {112, 80};
        case WorldLayoutType::HomeWorld: return {22, 15};
        case WorldLayoutType::GeneratedMine: return {50, 100};
        case WorldLayoutType::JetRace: return {566, 14};
        default: return {80, 60};
    }
}

// All other layouts only come from a server.
constexpr WorldLayoutType layoutsBuiltHere[] = {WorldLayoutType::Basic, WorldLayoutType::EmptyWhenIniting,
                                                WorldLayoutType::HalloweenTower, WorldLayoutType::NetherWorld,
                                                WorldLayoutType::HomeWorld};

constexpr std::string_view homeWorld[] = {
    "######################",  //
    "#                    #",  //
    "#                    #",  //
    "#      v             #",  //
    "#     vvv            #",  //
    "#     vvv            #",  //
    "#sg3   t         2   #",  //
    "#sssg  t        Rssg #",  //
    "#ssssgrt1 P   gssssss#",  //
    "#sGssssssssssssssssss#",  //
    "#sssssssssssGsssssMss#",  //
    "#sssssGssssssssLsssss#",  //
    "#ssMssssssLssssssssGs#",  //
    "#ssssssOssssssssOssss#",  //
    "######################",
};
BlockType HomeBlock(char letter) {
    switch (letter) {
        case '#': return HomeWorldEdgeBlock;
        case 's': return SoilBlock;
        case 'G': return Granite;
        case 'M': return Marble;
        case 'O': return Obsidian;
        case 'L': return Lava;
        case 'g': return Grass;
        case '1': return Bush1;
        case '2': return Bush2;
        case '3': return Bush3;
        case 'r': return Rocks1;
        case 'R': return Rocks2;
        case 't': return TreeTrunk1;
        case 'v': return VegetationBlock1;
        default: return None;
    }
}
WorldLayoutType LayoutOf(WorldType type) {
    switch (type) {
        case WorldType::HalloweenTower: return WorldLayoutType::HalloweenTower;
        case WorldType::NetherWorld: return WorldLayoutType::NetherWorld;
        case WorldType::DeepNether: return WorldLayoutType::DeepNether;
        case WorldType::SecretBaseLaboratory: return WorldLayoutType::SecretBaseLaboratory;
        case WorldType::GeneratedMine: return WorldLayoutType::GeneratedMine;
        case WorldType::JetRace: return WorldLayoutType::JetRace;
        default: return WorldLayoutType::EmptyWhenIniting;
    }
}
SilentWorldPresenter nobody;

constexpr BlockSet homeGround{SoilBlock, Granite, Marble, Obsidian, Lava};
}  // namespace

World::World() : World(nobody) {}
World::World(WorldPresenter& presenter) : presenter(presenter) {}
World::~World() = default;

void World::Begin(std::string_view worldId, WorldLayoutType layout, std::string_view name) {
    static_cast<WorldLists&>(*this) = {};
    damageBeams.clear();
    worldID = worldId;
    worldName = ToUpper(name);
    worldType = ConfigData::GetWorldTypeByWorldName(worldName);
    worldLayoutType = layout;
    worldBackground = LayerBackgroundType::ForestBackground;

    SetSize(0, 0);
    FindLocksAndRules();  // there are none yet: weapons have their full range
    const Vector2i size = SizeOf(worldLayoutType);
    SetSize(size.x, size.y);
    SetDefaultBedrockRows();
    playerStartPosition = playerSpawnPoint = GetWorldOriginalStartPosition();
}

void World::InitEmpty(WorldType type) {
    const std::string name = ConfigData::GetWorldNameFromWorldType(type);
    Begin("DYNAMIC_" + name, LayoutOf(type), name);
}

void World::InitWorld(std::string_view worldId, WorldLayoutType layout, std::string_view name, BasicWorldBiome biome) {
    const bool canBuild = std::ranges::find(layoutsBuiltHere, layout) != std::end(layoutsBuiltHere);
    Begin(worldId, canBuild ? layout : WorldLayoutType::Basic, name);
    switch (worldLayoutType) {
        case WorldLayoutType::HomeWorld: GenerateHomeWorld(); break;
        case WorldLayoutType::HalloweenTower: worldWeatherType = WeatherType::HalloweenTower; [[fallthrough]];
        case WorldLayoutType::NetherWorld:
            worldBackground = LayerBackgroundType::NightBackground;
            FillBedrock();
            [[fallthrough]];
        case WorldLayoutType::EmptyWhenIniting: SetBlock(EntrancePortal, playerStartPosition); break;
        default: FillBedrock(); GenerateBasicWorld(*this, biome);
    }
}

Vector2i World::Widen(int columns) {
    const int edge = worldSizeX - 1;
    int top = worldSizeY - 1;
    while (top > bedrockRows && !ConfigData::DoesBlockHaveCollider(GetBlockType({edge, top}))) top--;
    SetSize(worldSizeX + columns, worldSizeY);
    for (int x = edge + 1; x < worldSizeX; x++)
        for (int y = 0; y <= top; y++) {
            const BlockType ground = GetBlockType({edge, y});
            SetBlock(y < bedrockRows ? ground : AlienSoilBlock, {x, y});
        }
    return {edge + 1, top + 1};
}

void World::SetDefaultBedrockRows() {
    const bool hasNone = worldLayoutType == WorldLayoutType::EmptyWhenIniting ||
                         worldLayoutType == WorldLayoutType::HomeWorld || worldLayoutType == WorldLayoutType::JetRace;
    bedrockRows = hasNone ? 0 : 3;
}

Vector2i World::GetWorldOriginalStartPosition() const {
    switch (worldLayoutType) {
        case WorldLayoutType::HalloweenTower: return {6, 5};
        case WorldLayoutType::HomeWorld: return {10, 6};
        case WorldLayoutType::GeneratedMine: return {worldSizeX - 2, 1};
        case WorldLayoutType::JetRace: return {7, 5};
        default: return {worldSizeX / 2, worldSizeY / 2};
    }
}

void World::ResetSpawnPositionToStartPoint() {
    const WorldItem item = GetWorldItemData(playerSpawnPoint);
    if (item && ConfigData::IsBlockCheckPoint(item->blockType) &&
        ConfigData::ShouldDeactivateCheckPointAnimation(item->blockType)) {
        item->SetAnimationOff();
        presenter.DeactivateSpriteAnimation(playerSpawnPoint);
    }
    playerSpawnPoint = playerStartPosition;
}

Vector2 World::GetBackgroundPosition() const {
    const Vector2i start = GetWorldOriginalStartPosition();
    return {tileSize * float(start.x), tileSize * float(start.y)};
}

Rect World::GetWorldBounds() const {
    return {-tileSize / 2, -tileSize / 2, tileSize * float(worldSizeX), tileSize * float(worldSizeY)};
}

void World::FillBedrock() {
    for (int x = 0; x < worldSizeX; x++)
        for (int y = 0; y < bedrockRows; y++)
            SetBlock(y < bedrockRows - 2 ? EndLava : y < bedrockRows - 1 ? EndLavaRock : Bedrock, {x, y});
}

void World::GenerateHomeWorld() {
    worldBackground = LayerBackgroundType::StarBackground;
    for (int x = 0; x < worldSizeX; x++)
        for (int y = 0; y < worldSizeY; y++) {
            const BlockType type = HomeBlock(homeWorld[std::size_t(worldSizeY - 1 - y)][std::size_t(x)]);
            if (type != None) SetBlock(type, {x, y});
            if (homeGround.Contains(type)) SetBlock(CaveWall, {x, y}, LayerType::Background);
        }
    constexpr BlockDirection trunk[] = {BlockDirection::None, BlockDirection::Up, BlockDirection::Right};
    for (int i = 0; i < 3; i++)
        if (const WorldItem piece = GetWorldItemData({7, 6 + i})) piece->blockDirection = trunk[i];
    SetBlock(EntrancePortal, playerStartPosition);
}
