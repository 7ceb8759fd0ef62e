// Bedrock grows like moss: in each of several steps, a cell depends on its neighbours. Mines without a way to the exit
// are thrown away. The rest is divided among caves, rocks, gemstones and lava; what remains is soil.
#include "localserver/answers/MineBuilder.h"

#include <queue>

#include "base/Random.h"
#include "model/config/Mining.h"
#include "model/player/InventoryKey.h"
#include "model/world/TileGrid.h"
#include "model/world/World.h"

using enum BlockType;

namespace {
using Grid = TileGrid<std::uint8_t>;
Grid GridOf(Vector2i size) {
    Grid grid;
    grid.Resize(size);
    return grid;
}
template <std::size_t count>
BlockType OneOf(const BlockType (&types)[count]) {
    return types[Random::Range(0, int(count))];
}
constexpr Vector2i right{1, 0}, left{-1, 0}, up{0, 1}, down{0, -1}, around[] = {right, left, up, down};

class Builder {
public:
    Builder(World& world, int level)
        : world(world), level(level), kind(std::size_t(level)), size(world.worldSizeX, world.worldSizeY) {}

    BuiltMine Build() {
        using ConfigData::mineLevels;
        const bool isOther = level < mineLevels - 1 && Random::Range(0, 8) == 0;  // these gemstones only make trophies
        mine.gemstone = MineGoods::gemstoneBlocks[isOther ? mineLevels + level : level];
        do {
            GrowBedrock();
            Carve();
            FillPockets();
            ShareOut();
        } while (Share(ConfigData::miningFloodFillBedrock) < ConfigData::miningBedrockMinPercentage[kind] ||
                 !CanBeCrossed());
        PutUp();
        Scatter();
        return mine;
    }

private:
    std::uint8_t At(Vector2i p) const {
        return cells.Contains(p) ? cells[p] : std::uint8_t(ConfigData::miningFloodFillBedrock);
    }
    bool IsBedrock(Vector2i p) const { return At(p) == ConfigData::miningFloodFillBedrock; }
    bool IsEdge(Vector2i p) const {
        return p.x == 0 || p.x == size.x - 1 || p.y < world.bedrockRows || p.y == size.y - 1;
    }
    template <class F>
    void ForEach(F visit) const {
        for (Vector2i p; p.y < size.y; p.y++)
            for (p.x = 0; p.x < size.x; p.x++) visit(p);
    }
    float Share(int cell) const {
        const auto& all = cells.Cells();
        return float(std::ranges::count(all, std::uint8_t(cell))) / float(all.size());
    }

    // --- Rock

    void GrowBedrock() {
        using namespace ConfigData;
        constexpr int fewestToStay = 3, fewestToAppear = 5;
        cells = GridOf(size);
        ForEach([&](Vector2i p) {
            cells[p] = IsEdge(p) || Random::Value() < miningBedrockChanceToStartAlive[kind] ? miningFloodFillBedrock
                                                                                            : miningFloodFillEmpty;
        });
        for (int step = 0; step < miningBedrockNumberOfSteps[kind]; step++) {
            Grid next = cells;
            ForEach([&](Vector2i p) {
                int neighbours = 0;
                for (int y = -1; y <= 1; y++)
                    for (int x = -1; x <= 1; x++) neighbours += (x != 0 || y != 0) && IsBedrock(p + Vector2i{x, y});
                const bool stays = neighbours >= (IsBedrock(p) ? fewestToStay : fewestToAppear);
                next[p] = IsEdge(p) || stays ? miningFloodFillBedrock : miningFloodFillEmpty;
            });
            cells = std::move(next);
        }
    }

    // Two small rooms, in the outermost rows.
    void Carve() {
        using namespace ConfigData;
        const auto rows = [&](float share) { return std::max(1, int(share * float(size.y))); };
        const int margin = miningEntranceAndExitMinOffsetFromEdge[kind] + 1;
        const auto column = [&] { return Random::Range(margin, size.x - margin); };
        mine.entrance = {
            column(),
            size.y - 1 - roomHeight - Random::Range(0, rows(miningEntrancePossibleRowsPercentageFromWorldSizeY[kind]))};
        mine.exit = {column(),
                     world.bedrockRows + Random::Range(1, rows(miningExitPossibleRowsPercentageFromWorldSizeY[kind]))};
        CarveRoom(mine.entrance, miningFloodFillEntranceModule);
        CarveRoom(mine.exit, miningFloodFillExitModule);
    }
    void CarveRoom(Vector2i middle, int cell) {
        for (int x = -2; x <= 2; x++)
            for (int y = -1; y < roomHeight; y++)  // the floor can be dug
                if (const Vector2i p = middle + Vector2i{x, y}; !IsEdge(p))
                    cells[p] = std::uint8_t(y < 0 ? int(ConfigData::miningFloodFillBreakableStuff) : cell);
    }

    // Whatever can't be reached becomes bedrock, too.
    void FillPockets() {
        Grid reached = GridOf(size);
        std::queue<Vector2i> next;
        next.push(mine.entrance);
        reached[mine.entrance] = 1;
        for (; !next.empty(); next.pop())
            for (const Vector2i step : around)
                if (const Vector2i p = next.front() + step; !IsBedrock(p) && !std::exchange(reached[p], 1))
                    next.push(p);
        open.clear();
        ForEach([&](Vector2i p) {
            if (!reached[p]) cells[p] = ConfigData::miningFloodFillBedrock;
            if (cells[p] == ConfigData::miningFloodFillEmpty) open.push_back(p);
        });
    }

    // --- What fills the rest

    void ShareOut() {
        using namespace ConfigData;
        const struct {
            int cell;
            float share;
            int least, most;
        } kinds[] = {
            {miningFloodFillCave, miningCaveAreaPercentage[kind], miningCaveMinSize[kind], miningCaveMaxSize[kind]},
            {miningFloodFillGemStone, miningGemstoneBlocksPercentage[kind], 1, 4},
            {miningFloodFillSoftRock, miningSoftRockPercentage[kind], miningSoftRockMinSize[kind],
             miningSoftRockMaxSize[kind]},
            {miningFloodFillMediumRock, miningMediumRockPercentage[kind], miningMediumRockMinSize[kind],
             miningMediumRockMaxSize[kind]},
            {miningFloodFillHardRock, miningHardRockPercentage[kind], miningHardRockMinSize[kind],
             miningHardRockMaxSize[kind]},
            {miningFloodFillLava, miningLavaPercentage[kind], miningLavaMinSize[kind], miningLavaMaxSize[kind]}};
        if (open.empty()) return;
        for (const auto& each : kinds)
            for (int left = int(each.share * float(open.size()) + 0.5f), tries = 20000; left > 0 && tries > 0; tries--)
                left -= Grow(each.cell, std::min(left, Random::Range(each.least, each.most + 1)));
    }
    // A patch of that many cells, or of fewer if there is no room around the first one. Returns how many.
    int Grow(int cell, int wanted) {
        std::vector<Vector2i> patch{open[std::size_t(Random::Range(0, int(open.size())))]};
        if (cells[patch[0]] != ConfigData::miningFloodFillEmpty || (IsHarmful(cell) && IsNearRoom(patch[0]))) return 0;
        cells[patch[0]] = std::uint8_t(cell);
        for (int tries = wanted * 4; int(patch.size()) < wanted && tries > 0; tries--) {
            const Vector2i p =
                patch[std::size_t(Random::Range(0, int(patch.size())))] + around[std::size_t(Random::Range(0, 4))];
            if (At(p) != ConfigData::miningFloodFillEmpty) continue;
            cells[p] = std::uint8_t(cell);
            patch.push_back(p);
        }
        return int(patch.size());
    }
    static bool IsHarmful(int cell) { return cell == ConfigData::miningFloodFillLava; }
    bool IsNearRoom(Vector2i p) const {
        constexpr int distance = 8;
        const auto isNear = [&](Vector2i room) {
            return std::abs(p.x - room.x) < distance && std::abs(p.y - room.y) < distance;
        };
        return isNear(mine.entrance) || isNear(mine.exit);
    }

    // --- The way: digging in all directions, falling, and jumping no higher than two tiles

    bool CanPass(Vector2i p) const { return !IsBedrock(p) && At(p) != ConfigData::miningFloodFillLava; }
    bool IsHollow(Vector2i p) const {
        const int cell = At(p);
        return cell == ConfigData::miningFloodFillCave || cell == ConfigData::miningFloodFillEntranceModule ||
               cell == ConfigData::miningFloodFillExitModule;
    }
    bool CanBeCrossed() const {
        constexpr int highestJump = 2;
        Grid reached = GridOf(size);
        std::queue<Vector2i> next;
        const auto land = [&](Vector2i p) {
            while (IsHollow(p + down)) p.y--;
            if (At(p + down) != ConfigData::miningFloodFillLava && !std::exchange(reached[p], 1)) next.push(p);
        };
        land(mine.entrance);
        for (; !next.empty(); next.pop()) {
            const Vector2i here = next.front();
            if (std::abs(here.x - mine.exit.x) <= 2 && here.y == mine.exit.y) return true;
            if (CanPass(here + down)) land(here + down);
            for (int height = 0; height <= highestJump && CanPass(here + Vector2i{0, height}); height++)
                for (const Vector2i aside : {left, right})
                    if (const Vector2i p = here + aside + Vector2i{0, height}; CanPass(p)) land(p);
        }
        return false;
    }

    // --- Blocks

    BlockType BlockOf(int cell) const {
        using namespace ConfigData;
        switch (cell) {
            case miningFloodFillBedrock: return OneOf({MiningBedrock1, MiningBedrock2, MiningBedrock3});
            case miningFloodFillSoftRock: return MiningRockSoft1;
            case miningFloodFillMediumRock: return MiningRockMedium1;
            case miningFloodFillHardRock: return OneOf({MiningRockHard1, MiningRockHard2, MiningRockHard3});
            case miningFloodFillLava: return MiningLava1;
            case miningFloodFillGemStone: return mine.gemstone;
            case miningFloodFillBreakableStuff: return MiningWoodBlock1;
            case miningFloodFillEmpty: return BlockType(int(MiningSoil1) + level);
            default: return None;
        }
    }

    void PutUp() {
        ForEach([&](Vector2i p) {
            world.SetBlock(BlockOf(cells[p]), p);
            if (!IsBedrock(p))
                world.SetBlock(BlockType(int(MiningBackground1) + (p.x / 5 + p.y / 7 * 3) % 8), p,
                               LayerType::Background);
        });
        mine.gemstones = int(std::ranges::count(cells.Cells(), std::uint8_t(ConfigData::miningFloodFillGemStone)));
        world.SetBlock(PortalMineExit, mine.exit);
        for (const Vector2i torch : {mine.entrance + Vector2i{-2, 1}, mine.entrance + Vector2i{2, 1},
                                     mine.exit + Vector2i{-2, 1}, mine.exit + Vector2i{2, 1}})
            if (world.GetBlockType(torch) == None) world.SetBlock(MiningTorch, torch);
        world.playerStartPosition = world.playerSpawnPoint = mine.entrance;
        world.worldBackground = LayerBackgroundType::NightBackground;
        world.worldLightingType = LightingType::Mining;
    }

    // Loose things lie in caves; decorations stand on their floors or hang from their roofs.
    void Scatter() {
        std::vector<Vector2i> hollows;
        ForEach([&](Vector2i p) {
            if (cells[p] == ConfigData::miningFloodFillCave) hollows.push_back(p);
        });
        for (std::size_t i = hollows.size(); i > 1; i--)
            std::swap(hollows[i - 1], hollows[std::size_t(Random::Range(0, int(i)))]);
        PlaceEnemies(hollows);
        auto next = hollows.begin();
        const auto place = [&](BlockType type) {
            if (next == hollows.end()) return false;
            world.AddCollectable({type, 1, InventoryKey(type).itemType}, *next++);
            return true;
        };
        constexpr int nuggets = 45;
        while (mine.nuggets < nuggets && place(MineGoods::nuggets[level])) mine.nuggets++;
        constexpr BlockType crystals[] = {MiningLightCrystalSmall,  MiningLightCrystalSmall,  MiningLightCrystalSmall,
                                          MiningLightCrystalMedium, MiningLightCrystalMedium, MiningLightCrystalLarge};
        for (int i = 0; i < ConfigData::miningLightCrystalsCount[kind]; i++) place(OneOf(crystals));
        constexpr BlockType standing[] = {MiningMushrooms1, MiningMushrooms2,    MiningMushrooms3,
                                          MiningRocks1,     MiningRocks2,        MiningStackedRocks1,
                                          MiningCrate1,     MiningStackedRocks2, MiningStalactitesBottom},
                            hanging[] = {MiningStalactitesTop, MiningStalactitesTop, MiningBat, MiningSpider};
        for (int left = ConfigData::maxMiningPropDecorations[kind]; next != hollows.end() && left > 0; ++next, left--) {
            if (!IsHollow(*next + down))
                world.SetBlock(OneOf(standing), *next);
            else if (!IsHollow(*next + up))
                world.SetBlock(OneOf(hanging), *next);
        }
    }

    // In caves, not near the entrance, and as far apart as there is room: players meet them one after the other.
    // Nothing else is put where they are.
    void PlaceEnemies(std::vector<Vector2i>& hollows) {
        const std::pair<AIEnemyType, int> kinds[] = {
            {AIEnemyType::RockyHorror, ConfigData::miningEnemiesRockyHorrorCount[kind]},
            {AIEnemyType::Bat, ConfigData::miningEnemiesBatCount[kind]},
            {AIEnemyType::Gassy, ConfigData::miningEnemiesGassyCount[kind]},
            {AIEnemyType::DeepMaggot, ConfigData::miningEnemiesDeepMaggotCount[kind]}};
        const auto isWithin = [](Vector2i a, Vector2i b, int distance) {
            return std::max(std::abs(a.x - b.x), std::abs(a.y - b.y)) < distance;
        };
        for (const auto& [type, count] : kinds) {
            const bool crawls = type == AIEnemyType::RockyHorror || type == AIEnemyType::DeepMaggot;
            for (int i = 0, apart = 12; i < count && apart >= 0;) {
                const auto place = std::ranges::find_if(hollows, [&](Vector2i p) {
                    return !isWithin(p, mine.entrance, ConfigData::miningMinEnemyDistanceFromEntrance) &&
                           !(crawls && IsHollow(p + down)) && std::ranges::none_of(mine.enemies, [&](const auto& each) {
                               return isWithin(p, each.second, apart);
                           });
                });
                if (place == hollows.end()) {
                    apart--;
                    continue;
                }
                mine.enemies.emplace_back(type, *place);
                hollows.erase(place);
                i++;
            }
        }
    }

    static constexpr int roomHeight = 3;
    World& world;
    const int level;
    const std::size_t kind;
    const Vector2i size;
    Grid cells;
    std::vector<Vector2i> open;  // what isn't bedrock
    BuiltMine mine;
};
}  // namespace

BuiltMine BuildMine(World& world, int level) { return Builder(world, level).Build(); }
