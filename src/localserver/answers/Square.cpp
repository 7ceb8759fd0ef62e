// The hub's square: level paving around the entrance and on to the street, stalls for the residents, lamps, benches,
// and house fronts behind. What players built on the old hills stays where it is, and steps lead there; everything else
// moves up or down with its column.
#include "localserver/Furniture.h"
#include "localserver/answers/HubCharacters.h"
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

// The hub's own residents. They move with their column, even if one stands on another.
constexpr BlockSet residents{EntrancePortal, Portal,    SignLocalized, DailyQuestNPC, QuestNPC, InfoNPC,    VendorNPC,
                             TutorialBot,    BonusBox1, BonusBoxVIP1,  VAETerminal,   OldAltar, FantasyWell};

// Natural ground has a wall behind it; what players have piled up has none.
bool IsGrown(const World& world, Vector2i p) {
    return ground.Contains(world.GetBlockType(p)) && world.GetBlockBackgroundType(p) == AlienPurpleBackground;
}
int SurfaceAt(const World& world, int x) {
    int y = world.worldSizeY - 1;
    while (y > 0 && !IsGrown(world, {x, y})) y--;
    return y;
}

// The hills around the entrance, and what becomes of them.
class Hills {
public:
    Hills(World& world, Vector2i entrance)
        : world(world), entrance(entrance), width(std::min(2 * entrance.x, world.worldSizeX)) {
        for (int x = 0; x < width; x++) surfaces.push_back(SurfaceAt(world, x));
        wanted = Plain();
        // Steps towards a house may run into the next one.
        for (bool isSettled = false; !isSettled;) {
            isSettled = true;
            for (int x = 0; x < width; x++)
                if (IsToMove(x) && IsBuiltOn(x)) {
                    kept.push_back(x);
                    isSettled = false;
                }
            if (!isSettled) LeadStepsToWhatIsKept();
        }
    }
    void Level() {
        for (int x = 0; x < width; x++)
            if (IsToMove(x)) MoveColumn(x, surfaces[At(x)], wanted[At(x)]);
    }

private:
    static std::size_t At(int x) { return std::size_t(x); }
    // True even if it only has to be paved.
    bool IsToMove(int x) const {
        const bool isOnSquare = x >= entrance.x - reach;
        return x != entrance.x && !std::ranges::count(kept, x) && (isOnSquare || wanted[At(x)] != surfaces[At(x)]);
    }

    std::vector<int> Plain() const {
        const int edge = width - 1, paving = entrance.y - 1, street = surfaces.back();
        const bool isStreetThere = world.worldSizeX > width;
        std::vector<int> heights;
        for (int x = 0; x <= edge; x++) {
            const int beyond = entrance.x - reach - x;
            int height = paving;
            // Steps lead up and down to the hills on the left, and to a street that is already there.
            if (beyond > 0) height = std::clamp(surfaces[At(x)], paving - beyond, paving + beyond);
            if (x > entrance.x + reach && isStreetThere)
                height = std::clamp(paving, street - (edge - x), street + (edge - x));
            heights.push_back(height);
        }
        return heights;
    }
    void LeadStepsToWhatIsKept() {
        wanted = Plain();
        for (const int house : kept) wanted[At(house)] = surfaces[At(house)];
        for (const int house : kept)
            for (const int side : {-1, 1})
                for (int x = house + side, away = 1; x >= 0 && x < width; x += side, away++) {
                    if (x == entrance.x || std::ranges::count(kept, x)) break;
                    wanted[At(x)] = std::clamp(wanted[At(x)], surfaces[At(house)] - away, surfaces[At(house)] + away);
                }
    }

    // How many things players have left there, from the lowest tile that would change upwards.
    int CountThings(int x) const {
        if (x < 0 || x >= width) return 0;
        int things = 0;
        for (Vector2i p{x, std::min(surfaces[At(x)], wanted[At(x)]) + 1}; p.y < world.worldSizeY; p.y++) {
            const BlockType type = world.GetBlockType(p);
            things += type != None && !IsGrown(world, p) && !wild.Contains(type) && !residents.Contains(type);
        }
        return things;
    }
    // Trees and wires can't be moved, wallpaper belongs to a room, and houses span several columns. A single thing on
    // the ground is no house.
    bool IsBuiltOn(int x) const {
        const int surface = surfaces[At(x)];
        for (Vector2i p{x, std::min(surface, wanted[At(x)]) + 1}; p.y < world.worldSizeY; p.y++) {
            const BlockType wall = world.GetBlockBackgroundType(p), water = world.GetBlockWaterType(p);
            if (world.GetBlockType(p) == Tree || world.GetBlockWiringType(p) != None ||
                (wall != None && wall != AlienPurpleBackground) || (water != None && water != Acid))
                return true;
        }
        const int things = CountThings(x);
        const bool isAlone = things == 1 && !CountThings(x - 1) && !CountThings(x + 1);
        return things && !(isAlone && world.GetBlockType({x, surface + 1}) != None);
    }

    void MoveColumn(int x, int surface, int height) {
        struct Thing {
            int up;
            BlockType type;
            WorldItem record;
        };
        std::vector<Thing> things;
        int removed = 0;  // from below the things that stay
        for (Vector2i p{x, surface + 1}; p.y < world.worldSizeY; p.y++) {
            const BlockType type = world.GetBlockType(p);
            if (wild.Contains(type))
                removed++;
            else if (type != None)
                things.push_back({p.y - surface - removed, type, world.GetWorldItemData(p)});
            if (type != None) world.SetBlock(None, p);
        }
        for (Vector2i p{x, std::min(surface, height) + 1}; p.y < world.worldSizeY; p.y++)
            for (const LayerType layer : {LayerType::Block, LayerType::Water, LayerType::Background})
                world.SetBlock(None, p, layer);
        for (Vector2i p{x, std::min(surface, height)}; p.y <= height; p.y++) {
            world.SetBlock(AlienPurpleBackground, p, LayerType::Background);
            world.SetBlock(p.y == height ? PavementLight : AlienSoilBlock, p);
        }
        for (const Thing& thing : things) {
            const Vector2i p{x, std::min(height + thing.up, world.worldSizeY - 1)};
            world.SetBlock(thing.type, p);
            if (thing.record) world.SetWorldItemData(p, thing.record);
        }
        for (CollectableData& lying : world.collectables)
            if (lying.mapPoint.x == x && lying.mapPoint.y > surface)
                lying.PlaceAt(lying.posX, lying.posY + float(height - surface));
    }

    World& world;
    const Vector2i entrance;
    const int width;
    std::vector<int> surfaces, wanted;  // the highest row of ground in each column
    std::vector<int> kept;              // columns on which players built
};

void Exchange(World& world, Vector2i one, Vector2i other) {
    const BlockType types[] = {world.GetBlockType(one), world.GetBlockType(other)};
    const WorldItem records[] = {world.GetWorldItemData(one), world.GetWorldItemData(other)};
    for (const Vector2i p : {one, other}) world.SetBlock(None, p);
    for (int i = 0; i < 2; i++) {
        const Vector2i p = i ? one : other;
        if (types[i] != None) world.SetBlock(types[i], p);
        if (records[i]) world.SetWorldItemData(p, records[i]);
    }
}

// Brings up residents of the old hills' caves, who are walled in now.
void BringUp(World& world, Vector2i entrance) {
    const auto isPaved = [&](int x) { return world.GetBlockType({x, entrance.y - 1}) == PavementLight; };
    for (Vector2i p{entrance.x - reach, 0}; p.x <= entrance.x + reach; p.x++)
        for (p.y = 0; p.y < entrance.y - 1; p.y++) {
            if (!residents.Contains(world.GetBlockType(p)) || !isPaved(p.x)) continue;
            for (int away = 4; away <= reach; away++) {
                const Vector2i place = entrance + Vector2i{p.x < entrance.x ? -away : away, 0};
                if (world.GetBlockType(place) != None || !isPaved(place.x)) continue;
                Exchange(world, p, place);
                break;
            }
        }
}

// Residents whom newcomers need stand next to the entrance. Others who were there change places with them.
void BringNear(World& world, Vector2i entrance, BlockType type, std::optional<InfoType> topic, int aside) {
    const Vector2i near = entrance + Vector2i{aside, 0};
    const auto isWanted = [&](Vector2i p) {
        const auto* informant = As<IInfoNPC>(world.GetWorldItemData(p));
        return !topic || (informant && informant->infoType == int(*topic) && !informant->indexNumber);
    };
    const std::vector<Vector2i> places = world.GetMapPointsOfBlockType(type);
    const auto found = std::ranges::find_if(places, isWanted);
    const BlockType there = world.GetBlockType(near);
    if (found == places.end() || *found == near || (there != None && !residents.Contains(there)) ||
        world.GetBlockType(near - Vector2i{0, 1}) != PavementLight)
        return;
    Exchange(world, *found, near);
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
    if (informant && informant->indexNumber > 0) return nullptr;  // only there during events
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
    for (int x = entrance.x - reach; x <= entrance.x + reach; x++) {
        const Stall* stall = StallOf(world, {x, entrance.y});
        const Vector2i awning{x - 1, entrance.y + 2};  // hangs from the sign
        if (!stall || !IsFree(world, awning, 3, 2)) continue;
        for (int i = 0; i < 3; i++) world.SetBlock(BlockType(int(stall->sign) + i), awning + Vector2i{i, 1});
    }
}

// --- What makes it a place

struct House {
    int width, height;  // without its gable
    BlockType low, high, gable;
};
constexpr House houses[] = {{6, 6, YellowBrickWallpaper, TimberWall, RedBrickWallpaper},
                            {6, 7, RedBrickWallpaper, YellowBrickWallpaper, BrownBrickWallpaper},
                            {5, 6, BrownBrickWallpaper, TimberWall, RedBrickWallpaper}};

void Build(World& world, Vector2i left, int width, const House& house) {
    constexpr int storey = 3;
    for (int x = 0; x < width; x++) {
        const int fromEdge = std::min(x, width - 1 - x);
        for (int y = 0; y <= house.height + fromEdge; y++) {
            const bool isWindow =
                (y == house.height - 2 && fromEdge % 2 == 1) || (y == house.height + 1 && fromEdge == (width - 1) / 2);
            world.SetBlock(isWindow            ? TimberWallWindow
                           : y >= house.height ? house.gable
                           : y < storey        ? house.low
                                               : house.high,
                           left + Vector2i{x, y}, LayerType::Background);
        }
    }
}

// Side by side, wherever the square is level and nobody has built.
void BuildHouses(World& world, Vector2i entrance) {
    constexpr int gap = 3, narrowest = 4, highest = 10;
    const auto isFree = [&](int aside) {
        if (std::abs(aside) <= gap || aside > reach) return false;
        if (world.GetBlockType(entrance + Vector2i{aside, -1}) != PavementLight) return false;
        for (int y = 0; y < highest; y++)
            if (world.GetBlockBackgroundType(entrance + Vector2i{aside, y}) != None) return false;
        return true;
    };
    std::size_t next = 0;
    for (int left = -reach; left <= reach;) {
        const House& house = houses[next % std::size(houses)];
        int width = 0;
        while (width < house.width && isFree(left + width)) width++;
        if (width >= narrowest) {
            Build(world, entrance + Vector2i{left, 0}, width, house);
            next++;
        }
        left += std::max(width, 1);
    }
}

void BuildSquare(World& world, Vector2i entrance) {
    Hills(world, entrance).Level();
    world.SetBlock(PavementLight, entrance - Vector2i{0, 1});
    BringUp(world, entrance);
    BringNear(world, entrance, DailyQuestNPC, {}, 3);
    BringNear(world, entrance, InfoNPC, InfoType::Help, -3);
    BuildHouses(world, entrance);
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

// Wherever there is still room for one.
void PutUpWell(World& world, Vector2i entrance) {
    for (int away = 6; away < world.worldSizeX; away++)
        for (const int aside : {-away, away})
            if (const auto ground = GroundAt(world, entrance.x + aside)) {
                world.SetBlock(FantasyWell, *ground);
                return;
            }
}
const Furniture well{WorldType::VantoraStation, "a wishing well", 0, PutUpWell};
}  // namespace
