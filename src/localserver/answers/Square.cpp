// The hub's square: level paving around the entrance, and on to the street; a stall for everybody who stands there,
// lamps, benches, and house fronts behind. What stood on the old hills comes down, or up, with its column.
#include "localserver/Furniture.h"
#include "model/config/NpcTypes.h"
#include "model/items/NPCs.h"
#include "model/world/BlockSet.h"

using enum BlockType;

namespace {
constexpr int reach = 20;  // to both sides of the entrance

constexpr BlockSet ground{AlienSoilBlock,       AlienCrackedBlock, AlienRockBlock, AlienStonesBlock,
                          AlienCryptoniteBlock, AlienCraterBlock,  SoilBlock,      PavementLight};
constexpr BlockSet wild{AlienBlockRuins1,  AlienBlockRuins2, AlienFlowers,    AlienPoisonPlant,
                        AlienTentacleTrap, AlienMushroom,    AlienLightPlant, AlienSlime};

int SurfaceAt(const World& world, int x) {
    int y = world.worldSizeY - 1;
    while (y > 0 && !ground.Contains(world.GetBlockType({x, y}))) y--;
    return y;
}

// Seeds and wires have roots that don't move.
bool MayMove(const World& world, int x, int surface) {
    for (Vector2i p{x, surface + 1}; p.y < world.worldSizeY; p.y++)
        if (world.GetBlockType(p) == Tree || world.GetBlockWiringType(p) != None) return false;
    return true;
}

void MoveColumn(World& world, int x, int surface, int wanted) {
    struct Thing {
        int height;
        BlockType type;
        WorldItem record;
    };
    std::vector<Thing> things;
    int removed = 0;  // from below whoever stood on it
    for (Vector2i p{x, surface + 1}; p.y < world.worldSizeY; p.y++) {
        const BlockType type = world.GetBlockType(p);
        if (wild.Contains(type))
            removed++;
        else if (type != None)
            things.push_back({p.y - surface - removed, type, world.GetWorldItemData(p)});
        if (type != None) world.SetBlock(None, p);
        world.SetBlock(None, p, LayerType::Water);
        world.SetBlock(None, p, LayerType::Background);
    }
    for (Vector2i p{x, wanted + 1}; p.y <= surface; p.y++)
        for (const LayerType layer : {LayerType::Block, LayerType::Water, LayerType::Background})
            world.SetBlock(None, p, layer);
    for (Vector2i p{x, std::min(surface, wanted)}; p.y <= wanted; p.y++) {
        world.SetBlock(None, p, LayerType::Water);
        world.SetBlock(p.y == wanted ? PavementLight : AlienSoilBlock, p);
    }
    for (const Thing& thing : things) {
        const Vector2i p{x, std::min(wanted + thing.height, world.worldSizeY - 1)};
        world.SetBlock(thing.type, p);
        if (thing.record) world.SetWorldItemData(p, thing.record);
    }
}

void Level(World& world, Vector2i entrance) {
    const int edge = std::min(2 * entrance.x, world.worldSizeX) - 1, paving = entrance.y - 1;
    const bool isStreetThere = world.worldSizeX > edge + 1;
    const int street = SurfaceAt(world, edge);
    for (int x = 0; x <= edge; x++) {
        const int surface = SurfaceAt(world, x), beyond = entrance.x - reach - x;
        int wanted = paving;
        // Steps lead up and down to the hills on the left, and to a street that stands already.
        if (beyond > 0) wanted = std::clamp(surface, paving - beyond, paving + beyond);
        if (x > entrance.x + reach && isStreetThere)
            wanted = std::clamp(paving, street - (edge - x), street + (edge - x));
        if (x == entrance.x || (beyond > 0 && wanted == surface) || !MayMove(world, x, surface)) continue;
        MoveColumn(world, x, surface, wanted);
    }
}

// --- Stalls

struct Stall {
    BlockType resident;
    InfoType topic;
    BlockType sign;  // the first of three
};
constexpr Stall stalls[] = {{DailyQuestNPC, {}, HubSignDailyQuest1},
                            {VendorNPC, {}, HubSignNether1},
                            {VAETerminal, {}, HubSignVAE1},
                            {InfoNPC, InfoType::Help, HubSignHelp1},
                            {InfoNPC, InfoType::DailyBonus, HubSignDailyBonus1},
                            {InfoNPC, InfoType::WOTW, HubSignWOTW1},
                            {InfoNPC, InfoType::Clan, HubSignClans1}};

const Stall* StallOf(const World& world, Vector2i p) {
    const BlockType type = world.GetBlockType(p);
    const auto* informant = As<IInfoNPC>(world.GetWorldItemData(p));
    for (const Stall& each : stalls)
        if (each.resident == type && (!informant || informant->infoType == int(each.topic))) return &each;
    return nullptr;
}

bool IsFree(const World& world, Vector2i from, int width, int height) {
    for (Vector2i p = from; p.x < from.x + width; p.x++)
        for (p.y = from.y; p.y < from.y + height; p.y++)
            if (world.GetBlockType(p) != None) return false;
    return true;
}

void PutUpStalls(World& world, Vector2i entrance) {
    bool isRed = false;
    for (int x = entrance.x - reach; x <= entrance.x + reach; x++) {
        const Stall* stall = StallOf(world, {x, entrance.y});
        const Vector2i roof{x - 1, entrance.y + 2};
        if (!stall || !IsFree(world, roof, 3, 2)) continue;
        for (int i = 0; i < 3; i++) {
            world.SetBlock(isRed ? CanopyRed : CanopyBlue, roof + Vector2i{i, 0});
            world.SetBlock(BlockType(int(stall->sign) + i), roof + Vector2i{i, 1});
        }
        isRed = !isRed;
    }
}

// --- What makes it a place

struct House {
    int left, right, height;  // without its roof
    BlockType wall, roof;
};
constexpr House houses[] = {
    {-20, -15, 5, TimberWall, RedBrickWallpaper}, {-14, -9, 6, YellowBrickWallpaper, BrownBrickWallpaper},
    {-8, -4, 5, TimberWall, RedBrickWallpaper},   {4, 8, 5, RedBrickWallpaper, BrownBrickWallpaper},
    {9, 14, 6, TimberWall, RedBrickWallpaper},    {15, 20, 5, YellowBrickWallpaper, BrownBrickWallpaper}};

void Build(World& world, Vector2i entrance, const House& house) {
    for (int x = house.left; x <= house.right; x++)
        for (int y = 0; y < house.height + 2; y++) {
            const int fromEdge = std::min(x - house.left, house.right - x);
            if (y == house.height + 1 && fromEdge < 1) continue;
            const bool isWindow = y == house.height - 1 && fromEdge % 2 == 1;
            world.SetBlock(y >= house.height ? house.roof
                           : isWindow        ? TimberWallWindow
                                             : house.wall,
                           entrance + Vector2i{x, y}, LayerType::Background);
        }
}

void BuildSquare(World& world, Vector2i entrance) {
    Level(world, entrance);
    world.SetBlock(PavementLight, entrance - Vector2i{0, 1});
    for (const House& house : houses) Build(world, entrance, house);
    PutUpStalls(world, entrance);
    constexpr std::pair<int, BlockType> props[] = {
        {-5, YardLamp},    {5, YardLamp},   {-8, StreetBench}, {8, Fountain},   {-11, YardLamp},
        {11, YardLamp},    {-14, Fountain}, {14, StreetBench}, {-17, YardLamp}, {17, YardLamp},
        {20, StreetBench}, {24, YardLamp},  {30, YardLamp},    {36, YardLamp}};
    for (const auto& [aside, prop] : props) {
        const Vector2i p = entrance + Vector2i{aside, 0};
        if (world.GetBlockType(p) == None && world.GetBlockType(p - Vector2i{0, 1}) == PavementLight)
            world.SetBlock(prop, p);
    }
}
const Furniture ENTRY{WorldType::VantoraStation, "a square", 0, BuildSquare};
}  // namespace
