#include "model/world/WorldGenerator.h"

#include "base/Random.h"
#include "model/transport/BrindleTime.h"
#include "model/world/ShuffleBag.h"
#include "model/world/World.h"

using enum BlockType;

namespace {
// Items on the surface keep their distance from others of their kind. Each kind marks the columns that it takes.
enum Kind { Trees, Pools, SeedTrees, Rocks, Bushes, Plants, Stumps, KindCount };

struct Amount {
    BlockType type;
    int count;
};
struct Decoration {
    Kind kind;
    BlockType type;
    int count;
};

struct Landscape {
    BlockType ground, background;
    LayerBackgroundType picture;
    int highest, lowest;                              // how far the surface may rise and fall from the start
    int topRows;                                      // of plain ground
    std::vector<Amount> deepMinerals, upperMinerals;  // among 800 and 1280 tiles; the others are ground
    BlockType trunk, foliage;                         // none without trees
    BlockType fluid;
    int smallestPool, largestPool;  // in tiles; 0 for no pools
    std::vector<Amount> seedTrees;
    std::vector<Decoration> decorations;
    std::vector<Amount> caveCeiling, caveFloor;
};

const Landscape& LandscapeOf(BasicWorldBiome biome) {
    static const Landscape forest{
        .ground = SoilBlock,
        .background = CaveWall,
        .picture = LayerBackgroundType::ForestBackground,
        .highest = 5,
        .lowest = 5,
        .topRows = 1,
        .deepMinerals = {{Lava, 25}, {Granite, 20}, {GemSoil, 20}, {Obsidian, 7}, {Marble, 7}},
        .upperMinerals = {{Granite, 40}, {GemSoil, 40}, {Lava, 10}},
        .trunk = TreeTrunk1,
        .foliage = VegetationBlock1,
        .fluid = Water,
        .smallestPool = 5,
        .largestPool = 20,
        .seedTrees = {{SoilBlock, 1}, {CaveWall, 1}, {Granite, 3}, {Marble, 2}, {Obsidian, 2}, {GemSoil, 2}},
        .decorations = {{Rocks, Rocks1, 4},
                        {Rocks, Rocks2, 4},
                        {Bushes, Bush1, 3},
                        {Bushes, Bush2, 3},
                        {Bushes, Bush3, 3},
                        {Plants, Grass, 8},
                        {Plants, GrassTall, 8},
                        {Stumps, TreeStump, 2}},
        .caveCeiling = {{HangingLeaves, 4}, {Bat, 2}},
        .caveFloor = {{Rocks1, 2}, {Rocks2, 2}},
    };
    static const Landscape winter{
        .ground = SnowBlock,
        .background = IceBackground,
        .picture = LayerBackgroundType::IceBackground,
        .highest = 6,
        .lowest = 3,
        .topRows = 3,
        .deepMinerals = {{Ice, 494}, {SoilFrosted, 220}},
        .upperMinerals = {{SoilFrosted, 280}},
        .trunk = TreeTrunkSnowy,
        .foliage = VegetationBlockSilver,
        .fluid = WaterClear,
        .smallestPool = 2,
        .largestPool = 10,
        .seedTrees = {},
        .decorations = {{Rocks, RocksSnowy1, 4},
                        {Rocks, RocksSnowy2, 4},
                        {Bushes, BushSnowy1, 3},
                        {Bushes, BushSnowy2, 3},
                        {Bushes, BushSnowy3, 3},
                        {Plants, GrassFrosted, 8},
                        {Stumps, TreeStumpSnowy, 2}},
        .caveCeiling = {{Icicles, 2}},
        .caveFloor = {{RocksSnowy1, 2}, {RocksSnowy2, 2}},
    };
    static const Landscape desert{
        .ground = Sand,
        .background = SandyCaveWall,
        .picture = LayerBackgroundType::DesertBackground,
        .highest = 2,
        .lowest = 1,
        .topRows = 2,
        .deepMinerals = {{Lava, 25}, {SandStone, 54}},
        .upperMinerals = {{SandStone, 80}, {Lava, 10}},
        .trunk = None,
        .foliage = None,
        .fluid = None,
        .smallestPool = 0,
        .largestPool = 0,
        .seedTrees = {},
        .decorations = {{Rocks, Rocks1, 7}, {Rocks, Rocks2, 6}, {Bushes, CactusBlock, 6}, {Plants, JungleGrass, 2}},
        .caveCeiling = {{Bat, 2}},
        .caveFloor = {{Rocks1, 2}, {Rocks2, 2}},
    };
    static const Landscape alien{
        .ground = AlienSoilBlock,
        .background = AlienPurpleBackground,
        .picture = LayerBackgroundType::StarBackground,
        .highest = 3,
        .lowest = 10,
        .topRows = 2,
        .deepMinerals = {{AlienCryptoniteBlock, 25},
                         {AlienCrackedBlock, 27},
                         {AlienRockBlock, 20},
                         {AlienStonesBlock, 7}},
        .upperMinerals = {{AlienCrackedBlock, 40}, {AlienRockBlock, 40}, {AlienCryptoniteBlock, 10}},
        .trunk = None,
        .foliage = None,
        .fluid = Acid,
        .smallestPool = 8,
        .largestPool = 10,
        .seedTrees = {},
        .decorations = {{Rocks, AlienBlockRuins1, 4},
                        {Rocks, AlienBlockRuins2, 4},
                        {Bushes, AlienPoisonPlant, 3},
                        {Bushes, AlienFlowers, 5},
                        {Plants, AlienTentacleTrap, 3}},
        .caveCeiling = {{AlienSlime, 4}},
        .caveFloor = {{AlienMushroom, 2}, {AlienLightPlant, 2}},
    };
    switch (biome) {
        case BasicWorldBiome::Winter: return winter;
        case BasicWorldBiome::Desert: return desert;
        case BasicWorldBiome::Alien: return alien;
        default: return forest;
    }
}

constexpr int deepRows = 10, upperRows = 16;

class Generator {
public:
    Generator(World& world, const Landscape& landscape)
        : world(world), landscape(landscape), start(world.playerStartPosition), width(world.worldSizeX) {
        surface.resize(std::size_t(width));
        for (auto& kind : taken) kind.resize(std::size_t(width));
    }

    void Run() {
        MakeGround();
        KeepTheEntranceFree();
        if (landscape.trunk != None)
            for (const int height : {4, 4, 3, 3}) PlantBigTree(height);
        FillPools();
        PlantSeedTrees();
        for (const Decoration& decoration : landscape.decorations) Decorate(decoration);
        const int count = Random::Range(3, 6);
        for (int i = 0; i < count; i++) DigCave();
        DecorateCaves();
    }

private:
    // --- Ground ---
    void MakeGround() {
        ShuffleBag<BlockType> deep = Minerals(landscape.deepMinerals, deepRows * width);
        ShuffleBag<BlockType> upper = Minerals(landscape.upperMinerals, upperRows * width);
        ShuffleBag<int> slopes;
        for (const int slope : {0, 1, -1}) slopes.Add(slope, 20);

        const auto fill = [&](int x, int height) {
            surface[std::size_t(x)] = height - 1;
            for (int y = world.bedrockRows; y < height; y++) {
                BlockType type = landscape.ground;
                if (y < world.bedrockRows + deepRows)
                    type = deep.Next();
                else if (y < height - landscape.topRows)
                    type = upper.Next();
                world.SetBlock(landscape.background, {x, y}, LayerType::Background);
                world.SetBlock(type, {x, y});
            }
        };
        fill(start.x, start.y);
        for (const int side : {1, -1}) {
            int height = start.y, lastSlope = 0;
            for (int x = start.x + side; x >= 0 && x < width; x += side) {
                if (x != start.x + side) {  // beside the entrance the ground is level
                    int slope = slopes.Next();
                    while (slope * lastSlope < 0) slope = slopes.Next();  // no peaks and notches
                    height = std::clamp(height + slope, start.y - landscape.lowest, start.y + landscape.highest);
                    lastSlope = slope;
                }
                fill(x, height);
            }
        }
    }

    ShuffleBag<BlockType> Minerals(const std::vector<Amount>& amounts, int total) const {
        ShuffleBag<BlockType> bag;
        for (const Amount& amount : amounts) {
            bag.Add(amount.type, amount.count);
            total -= amount.count;
        }
        bag.Add(landscape.ground, total);
        return bag;
    }

    // --- The surface ---
    int Surface(int x) const { return surface[std::size_t(x)]; }
    void Take(Kind kind, int x, int distance = 0) {
        for (int i = std::max(x - distance, 0); i <= std::min(x + distance, width - 1); i++)
            taken[kind][std::size_t(i)] = true;
    }
    void TakeForSmallThings(int x) {
        for (const Kind kind : {Rocks, Bushes, Plants, Stumps}) Take(kind, x);
    }
    std::optional<int> FreeColumn(Kind kind) const {
        std::vector<int> free;
        for (int x = 0; x < width; x++)
            if (!taken[kind][std::size_t(x)]) free.push_back(x);
        if (free.empty()) return std::nullopt;
        return free[std::size_t(Random::Range(0, int(free.size())))];
    }

    void KeepTheEntranceFree() {
        Take(Trees, start.x, 3);
        Take(Trees, 1, 1);
        Take(Trees, width - 2, 1);
        Take(Pools, start.x, 1);
        Take(Pools, 0);
        Take(Pools, width - 1);
        Take(SeedTrees, start.x);
        TakeForSmallThings(start.x);
    }

    void PlantBigTree(int trunkHeight) {
        const std::optional<int> free = FreeColumn(Trees);
        if (!free) return;
        const int x = *free, bottom = Surface(x) + 1, top = bottom + trunkHeight;
        for (int y = bottom; y < top; y++) {
            constexpr BlockDirection pieces[] = {BlockDirection::Center, BlockDirection::Up, BlockDirection::Right};
            world.SetBlock(landscape.trunk, {x, y});
            if (const WorldItem piece = world.GetWorldItemData({x, y}))
                piece->blockDirection = y == bottom ? BlockDirection::None : pieces[Random::Range(0, 3)];
        }
        const bool isLarge = trunkHeight == 4;
        if (isLarge)
            for (const int side : {-1, 1}) world.SetBlock(landscape.foliage, {x + side, top - 1});
        for (int row = 0; row < 3; row++) {
            const int half = (isLarge ? 2 : 1) - (row == 2);
            for (int i = -half; i <= half; i++) world.SetBlock(landscape.foliage, {x + i, top + row});
        }
        const int distance = isLarge ? 5 : 4;
        Take(Trees, x, distance);
        Take(Stumps, x, distance);
        Take(Pools, x, 1);
        Take(SeedTrees, x);
        TakeForSmallThings(x);
    }

    void PlantSeedTrees() {
        for (const Amount& amount : landscape.seedTrees)
            for (int i = 0; i < amount.count; i++) {
                const std::optional<int> x = FreeColumn(SeedTrees);
                if (!x) return;
                const Vector2i p(*x, Surface(*x) + 1);
                world.SetBlock(Tree, p);
                if (const SeedData* planted = world.PutOrCrossbreedSeedTo(p, amount.type)) {
                    SeedData ripe = *planted;
                    ripe.growthEndTime = BrindleTime::Get();
                    world.ForceSetPlantedSeed(p, ripe);
                }
                Take(SeedTrees, *x, 1);
                TakeForSmallThings(*x);
            }
    }

    void Decorate(const Decoration& decoration) {
        for (int i = 0; i < decoration.count; i++) {
            const std::optional<int> x = FreeColumn(decoration.kind);
            if (!x) return;
            world.SetBlock(decoration.type, {*x, Surface(*x) + 1});
            Take(decoration.kind, *x, decoration.kind == Stumps ? 5 : decoration.kind == Plants ? 0 : 3);
            TakeForSmallThings(*x);
        }
    }

    // --- Pools: hollows of the surface, filled up to their rim ---
    using Basin = std::vector<Vector2i>;
    bool IsGround(int x, int y) const { return world.GetBlockType({x, y}) == landscape.ground; }
    bool IsEmpty(int x, int y) const { return world.IsMapPointInWorld({x, y}) && world.GetBlockType({x, y}) == None; }

    Basin FindBasin(int left) const {
        const int rim = Surface(left) + 1;
        if (taken[Pools][std::size_t(left)] || !IsGround(left - 1, rim) || !IsEmpty(left, rim)) return {};
        int wall = left + 1;
        while (wall < left + 10 && wall < width - 1 && !taken[Pools][std::size_t(wall)] && !IsGround(wall, rim)) wall++;
        if (wall == left + 10 || wall >= width - 1 || taken[Pools][std::size_t(wall)]) return {};

        Basin basin;
        for (int y = rim;; y--) {
            const std::size_t before = basin.size();
            for (int x = left; x < wall; x++)
                if (IsEmpty(x, y)) basin.push_back({x, y});
            if (basin.size() == before) return basin;
        }
    }

    void FillPools() {
        std::vector<Basin> basins;
        for (int x = 1; x < width - 1; x++) {
            Basin basin = FindBasin(x);
            if (basin.size() >= 2 && int(basin.size()) <= landscape.largestPool) basins.push_back(std::move(basin));
        }
        const int wanted = Random::Range(landscape.smallestPool, landscape.largestPool | 1);
        int filled = 0;
        while (!basins.empty() && filled < wanted - 1) {
            const auto picked = basins.begin() + Random::Range(0, int(basins.size()));
            if (filled + int(picked->size()) <= wanted) {
                filled += int(picked->size());
                for (const Vector2i p : *picked) {
                    world.SetBlock(landscape.fluid, p, LayerType::Water);
                    Take(Pools, p.x);
                    Take(SeedTrees, p.x);
                    TakeForSmallThings(p.x);
                }
            }
            basins.erase(picked);
        }
    }

    // --- Caves: worms through plain ground, below the surface ---
    int CaveFloor() const { return world.bedrockRows + 15; }

    bool CanDig(Vector2i p, Vector2i step) const {
        const auto isCovered = [&](int x, int y) {
            return world.GetBlockBackgroundType({x, y}) == landscape.background;
        };
        const Vector2i next = p + step;
        if (next.x < 1 || next.x >= width || !IsGround(next.x, next.y)) return false;
        return step.y < 0 || (isCovered(next.x, next.y + 1) && isCovered(next.x, next.y + 2));
    }

    void DigCave() {
        constexpr Vector2i steps[] = {{1, 0}, {0, 1}, {0, -1}, {-1, 0}};
        Vector2i p(Random::Range(5, width - 5), Random::Range(CaveFloor(), start.y - 4));
        world.SetBlock(None, p);
        int left = Random::Range(6, 16);
        for (int attempts = 0; left > 0 && attempts < 1000; attempts++) {
            const int direction = Random::Range(0, 4);
            if (direction == lastDirection || !CanDig(p, steps[direction])) continue;
            p = p + steps[direction];
            world.SetBlock(None, p);
            lastDirection = direction;
            left--;
        }
    }

    void DecorateCaves() {
        std::vector<Vector2i> ceilings, floors;  // one of each in a column
        for (int x = 0; x < width; x++) {
            for (int y = Surface(x); y > CaveFloor(); y--)
                if (IsEmpty(x, y) && IsGround(x, y + 1)) {
                    ceilings.push_back({x, y});
                    break;
                }
            for (int y = CaveFloor(); y < Surface(x); y++)
                if (IsEmpty(x, y) && IsGround(x, y - 1)) {
                    floors.push_back({x, y});
                    break;
                }
        }
        Scatter(landscape.caveCeiling, ceilings);
        Scatter(landscape.caveFloor, floors);
    }

    void Scatter(const std::vector<Amount>& amounts, std::vector<Vector2i>& places) {
        for (const Amount& amount : amounts)
            for (int i = 0; i < amount.count && !places.empty(); i++) {
                const auto place = places.begin() + Random::Range(0, int(places.size()));
                world.SetBlock(amount.type, *place);
                places.erase(place);
            }
    }

    World& world;
    const Landscape& landscape;
    const Vector2i start;
    const int width;
    std::vector<int> surface;  // the highest row of ground in each column
    std::array<std::vector<bool>, KindCount> taken;
    int lastDirection = 0;
};
}  // namespace

void GenerateBasicWorld(World& world, BasicWorldBiome biome) {
    const bool isEmpty = biome == BasicWorldBiome::Empty;
    if (isEmpty) world.playerStartPosition = {world.worldSizeX / 2, world.bedrockRows + 3};
    world.playerSpawnPoint = world.playerStartPosition;
    world.SetBlock(EntrancePortal, world.playerStartPosition);
    if (isEmpty) return;
    const Landscape& landscape = LandscapeOf(biome);
    world.worldBackground = landscape.picture;
    Generator(world, landscape).Run();
}
