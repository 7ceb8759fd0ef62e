// A player must be able to finish every world that the server generates.
#include "base/EnumNames.h"
#include "localserver/Course.h"
#include "localserver/answers/RunEnemies.h"
#include "model/config/CommonValues.h"
#include "model/config/Geometry.h"
#include "model/config/blocks/BlockTable.h"
#include "model/config/csv/Tables.h"
#include "model/config/rules/Minigames.h"
#include "model/config/rules/Npcs.h"
#include "model/config/rules/WorldBlocks.h"
#include "model/data/EventDates.h"
#include "model/data/VendorCatalogs.h"
#include "model/items/Containers.h"
#include "model/items/NPCs.h"
#include "model/items/Portals.h"
#include "model/transport/BrindleTime.h"
#include "model/world/Chase.h"
#include "tests/server/TestClient.h"

namespace {
constexpr int manyWorlds = 12;  // 200 were tried once

const CourseKind& CourseOf(WorldType type) {
    for (const CourseKind* kind : Entered<CourseKind>::All())
        if (kind->world == type) return *kind;
    throw std::runtime_error("there is no such course");
}
std::unique_ptr<World> Make(const CourseKind& kind) {
    auto world = std::make_unique<World>();
    world->InitEmpty(kind.world);
    kind.build(*world, 0);
    return world;
}

std::string Drawn(const World& world, int fromX, int toX) {
    std::string all;
    for (int y = world.worldSizeY - 1; y >= 0; y--, all += '\n')
        for (int x = fromX; x < toX; x++) {
            const BlockType block = world.GetBlockType({x, y});
            all += block == BlockType::None ? '.' : ConfigData::DoesBlockHaveCollider(block) ? '#' : 'o';
        }
    return all;
}

// Where a player can fly: two free tiles above each other, away from anything dangerous.
std::set<std::pair<int, int>> WhereOneFlies(const World& world, Vector2i from) {
    const auto isFree = [&](Vector2i p) {
        for (const int up : {0, 1}) {
            const Vector2i tile = p + Vector2i{0, up};
            if (!world.IsMapPointInWorld(tile)) return false;
            const BlockType block = world.GetBlockType(tile);
            const bool opens = block == BlockType::JetRaceForcefieldStart;
            if (!opens && (ConfigData::DoesBlockHaveCollider(block) || ConfigData::IsBlockInstakill(block)))
                return false;
        }
        return true;
    };
    std::set<std::pair<int, int>> seen{{from.x, from.y}};
    std::vector<Vector2i> next{from};
    while (!next.empty()) {
        const Vector2i p = next.back();
        next.pop_back();
        for (const Vector2i step : {Vector2i{1, 0}, {-1, 0}, {0, 1}, {0, -1}})
            if (isFree(p + step) && seen.insert({p.x + step.x, p.y + step.y}).second) next.push_back(p + step);
    }
    return seen;
}

// An avatar jumps two rows up and three columns far. It can jump through platforms from below, and avoids hot ground.
class Walker {
public:
    explicit Walker(const World& world) : Walker(world, world.playerStartPosition) {}
    Walker(const World& world, Vector2i from) : world(world) {
        Land(from);
        while (!next.empty()) {
            const Vector2i p = next.back();
            next.pop_back();
            for (int up = 0; up <= 2 && IsOpen(p + Vector2i{0, up}); up++)
                for (const int side : {-1, 1})
                    for (int far = 1; far <= 3 && IsOpen(p + Vector2i{side * far, up}); far++)
                        Land(p + Vector2i{side * far, up});
            if (IsOpen(p + Vector2i{0, 1}) && IsOpen(p + Vector2i{0, 2})) Land(p + Vector2i{0, 2});
        }
    }
    bool Reaches(Vector2i p) const {
        return std::ranges::any_of(seen, [&](const auto& place) {
            return std::abs(place.first - p.x) <= 1 && std::abs(place.second - p.y) <= 1;
        });
    }

private:
    bool IsOpen(Vector2i p) const {
        const BlockType block = world.GetBlockType(p);
        return world.IsMapPointInWorld(p) && !ConfigData::IsBlockInstakill(block) &&
               (!ConfigData::DoesBlockHaveCollider(block) || ConfigData::IsBlockColliderOneWay(block));
    }
    void Land(Vector2i p) {
        while (IsOpen(p) && IsOpen(p - Vector2i{0, 1}) &&
               !ConfigData::IsBlockColliderOneWay(world.GetBlockType(p - Vector2i{0, 1})))
            p.y--;
        const BlockType ground = world.GetBlockType(p - Vector2i{0, 1});
        if (!IsOpen(p) || ConfigData::IsBlockHot(ground) || !seen.insert({p.x, p.y}).second) return;
        next.push_back(p);
    }

    const World& world;
    std::set<std::pair<int, int>> seen;
    std::vector<Vector2i> next;
};
}  // namespace

TEST(SpecialWorlds, EveryNetherHasReachableKeysAndTreasures) {
    ConfigData::InitConfigData();
    for (int i = 0; i < manyWorlds; i++) {
        const auto world = Make(CourseOf(WorldType::NetherWorld));
        const Walker walker(*world);
        ASSERT_EQ(world->collectables.size(), 5u);
        for (const CollectableData& key : world->collectables)
            ASSERT_TRUE(walker.Reaches(key.mapPoint)) << key.mapPoint.ToString() << '\n'
                                                      << Drawn(*world, 0, world->worldSizeX);
        for (const BlockType find : {BlockType::NetherExit, BlockType::NetherTreasure, BlockType::NetherGiftBox}) {
            const auto places = world->GetMapPointsOfBlockType(find);
            ASSERT_FALSE(places.empty());
            for (const Vector2i p : places)
                ASSERT_TRUE(walker.Reaches(p)) << p.ToString() << '\n' << Drawn(*world, 0, world->worldSizeX);
        }
    }
}

TEST(SpecialWorlds, EveryVendorIsInSomeWorld) {
    std::set<VendorNPCCatalog> sold;
    const auto look = [&](const World& world) {
        world.ForEachWorldItem([&](Vector2i, const WorldItem& item) {
            if (const auto* vendor = As<IVendorNPC>(item))
                for (const int catalog : vendor->vendorNPCCatalogs) sold.insert(VendorNPCCatalog(catalog));
        });
        for (const BlockType altar : {BlockType::DemonAltar, BlockType::OldAltar, BlockType::SuperHeroAltar})
            if (world.ContainsBlock(altar))
                for (const VendorNPCCatalog catalog : ConfigData::GetAltarCatalogs(altar)) sold.insert(catalog);
    };
    for (const WorldType run : {WorldType::NetherWorld, WorldType::DeepNether}) look(*Make(CourseOf(run)));
    TestServer server;
    for (const char* world : {"VANTORASTATION", "VANTORAMINES", "HALLOWEENCASTLE", "FORESTHILLS"})
        look(server.server->OpenRoom(world, BasicWorldBiome::Forest).world);
    for (const auto& [catalog, data] : VendorCatalogs::catalogs) EXPECT_TRUE(sold.contains(catalog)) << int(catalog);
}

TEST(SpecialWorlds, TheExitOfEveryDeepNetherCanBeReached) {
    ConfigData::InitConfigData();
    for (int i = 0; i < manyWorlds; i++) {
        const auto world = Make(CourseOf(WorldType::DeepNether));
        const Vector2i exit = world->GetMapPointsOfBlockType(BlockType::DeepNetherExit).at(0);
        ASSERT_TRUE(Walker(*world).Reaches(exit)) << Drawn(*world, 0, world->worldSizeX);
    }
}

// Beneath a lower ceiling, an avatar without a run-up always comes down on the second one.
TEST(SpecialWorlds, PlayersHaveRoomToJumpOverTwoHotBlocks) {
    ConfigData::InitConfigData();
    for (const WorldType run : {WorldType::NetherWorld, WorldType::DeepNether})
        for (int i = 0; i < manyWorlds; i++) {
            const auto world = Make(CourseOf(run));
            for (const Vector2i p : world->GetMapPointsOfBlockType(BlockType::NetherLavastone)) {
                if (world->GetBlockType(p + Vector2i{1, 0}) != BlockType::NetherLavastone) continue;
                for (int up = 1; up <= 3; up++)
                    ASSERT_FALSE(ConfigData::DoesBlockHaveCollider(world->GetBlockType(p + Vector2i{0, up})))
                        << p.ToString() << '\n'
                        << Drawn(*world, 0, world->worldSizeX);
            }
        }
}

TEST(SpecialWorlds, EveryRoomOfALaboratoryCanBeCrossed) {
    ConfigData::InitConfigData();
    for (int i = 0; i < manyWorlds; i++) {
        const auto world = Make(CourseOf(WorldType::SecretBaseLaboratory));
        const auto exits = world->GetMapPointsOfBlockType(BlockType::LabExitPortal),
                   boxes = world->GetMapPointsOfBlockType(BlockType::LabGiftBox);
        Vector2i here = world->playerStartPosition;
        for (std::size_t passed = 0; passed < exits.size(); passed++) {
            const Walker walker(*world, here);
            const auto exit = std::ranges::find_if(exits, [&](Vector2i p) { return walker.Reaches(p); });
            ASSERT_NE(exit, exits.end()) << here.ToString() << '\n' << Drawn(*world, 0, world->worldSizeX);
            const WorldItem next =
                world->GetPortalByEntryPointID(As<IPortal>(world->GetWorldItemData(*exit))->targetEntryPointID);
            ASSERT_TRUE(next);
            here = *world->GetWorldItemDataMapPoint(next->itemId);
        }
        const Walker last(*world, here);
        ASSERT_EQ(boxes.size(), 3u);
        std::set<std::string> gifts;
        for (const Vector2i p : boxes) {
            ASSERT_TRUE(last.Reaches(p));
            auto& box = *As<IGiftBox>(world->GetWorldItemData(p));
            gifts.insert(fmt::format("{} of {}", box.GetTakeAmount(), box.itemAmount));
        }
        EXPECT_THAT(gifts, testing::ElementsAre("1 of 10", "2 of 20", "5 of 50")) << "for groups of any size";
    }
}

TEST(SpecialWorlds, TheyCannotBeDugUp) {
    ConfigData::InitConfigData();
    const PlayerData player;
    for (const CourseKind* kind : Entered<CourseKind>::All()) {
        const auto world = Make(*kind);
        EXPECT_FALSE(world->DoesPlayerHaveRightToModifyMapPoint({0, 0}, &player)) << NameOf(kind->world);
    }
}

TEST(SpecialWorlds, EveryTowerCanBeClimbed) {
    ConfigData::InitConfigData();
    for (int i = 0; i < manyWorlds; i++) {
        const auto world = Make(CourseOf(WorldType::HalloweenTower));
        const Walker walker(*world);
        const auto boxes = world->GetMapPointsOfBlockType(BlockType::GiftBox);
        ASSERT_EQ(boxes.size(), 7u);
        for (const Vector2i p : boxes) ASSERT_TRUE(walker.Reaches(p)) << p.ToString() << '\n' << Drawn(*world, 0, 13);
    }
}

// The merchant's cheapest thing costs 300.
TEST(SpecialWorlds, AClimbUpTheTowerBringsCandyForItsMerchant) {
    ConfigData::InitConfigData();
    const DateTime halloween = EventDates::GetEventStartDateTime(WorldRandomEventType::HalloweenTower);
    BrindleTime::SetTimeOffset(halloween.AddDays(1), 0, 0);
    for (int i = 0; i < manyWorlds; i++) {
        const auto world = Make(CourseOf(WorldType::HalloweenTower));
        int candies = 0;
        for (const Vector2i p : world->GetMapPointsOfBlockType(BlockType::GiftBox)) {
            auto* box = As<IGiftBox>(world->GetWorldItemData(p));
            if (box->item.blockType != BlockType::HalloweenCandy) continue;
            candies += box->GetTakeAmount();
            EXPECT_EQ(box->GetTakeAmount(), 25) << "at the top as well as on the way";
        }
        EXPECT_GE(candies, 100);
    }
    BrindleTime::SetTimeOffset(DateTime::UtcNow(), 0, 0);
}

TEST(SpecialWorlds, EveryRaceCanBeFlownThroughItsGatesToTheFinish) {
    ConfigData::InitConfigData();
    for (int i = 0; i < manyWorlds; i++) {
        const auto world = Make(CourseOf(WorldType::JetRace));
        const auto reached = WhereOneFlies(*world, world->playerStartPosition);
        const auto finish = world->GetMapPointsOfBlockType(BlockType::JetRaceFinishline);
        ASSERT_FALSE(finish.empty());
        const Vector2i behind = finish.front() + Vector2i{2, 0};
        ASSERT_TRUE(reached.contains({behind.x, 6})) << Drawn(*world, 0, world->worldSizeX);
        int gates = 0;
        for (Vector2i p; p.y < world->worldSizeY; p.y++)
            for (p.x = 0; p.x < world->worldSizeX; p.x++) {
                if (!ConfigData::IsBlockJetRaceAwardGate(world->GetBlockType(p))) continue;
                gates++;
                ASSERT_TRUE(reached.contains({p.x, p.y}) || reached.contains({p.x, p.y - 1}))
                    << p.ToString() << '\n'
                    << Drawn(*world, p.x - 20, p.x + 20);
            }
        EXPECT_GT(gates, 20);
        EXPECT_LE(gates, 40);
    }
}

// People bump into things, and a mount sinks only slowly to a low gap.
TEST(SpecialWorlds, ARacerMayTakeAFifthLongerThanTheFastestFlight) {
    ConfigData::InitConfigData();
    const CourseKind& race = CourseOf(WorldType::JetRace);
    const Chase saw = Chase::Told({}, race.pace);
    const float start = float(Make(race)->playerStartPosition.x);
    for (float x = 30; x <= float(race.way.to); x += 10) {
        const float seconds = 1.2f * (x - start) * ConfigData::tileSizeX / ConfigData::runSpeed;
        EXPECT_LT(saw.WayAt(DateTime().AddSeconds(double(seconds))), x);
    }
}

// Otherwise nobody could reach the next room.
TEST(SpecialWorlds, EveryLaboratoryMachineIsWithinReach) {
    TestServer server;
    for (int i = 0; i < manyWorlds; i++) {
        Room& room = Course::Find(*server.server, CourseOf(WorldType::SecretBaseLaboratory));
        std::vector<Walker> walkers;
        for (const Vector2i p : room.world.GetMapPointsOfBlockType(BlockType::LabEnterPortal))
            walkers.emplace_back(room.world, p);
        for (const auto& [id, enemy] : room.Of<Enemies>().All()) {
            const Vector2i p = enemy.body.way.Tile();
            EXPECT_EQ(room.world.GetBlockType(p), BlockType::None);
            const auto comesBy = [&](const Walker& walker) {  // enemies walk to and fro
                constexpr int around = 8;
                bool isMet = false;
                for (int x = p.x - around; x <= p.x + around; x++) isMet |= walker.Reaches({x, p.y});
                return isMet;
            };
            ASSERT_TRUE(std::ranges::any_of(walkers, comesBy)) << p.ToString() << '\n'
                                                               << Drawn(room.world, 0, room.world.worldSizeX);
        }
        server.server->runs.clear();
    }
}

TEST(SpecialWorlds, ALaboratoryOpensRoomByRoom) {
    TestServer server;
    TestClient anna{server, "anna", "MEADOW"};
    Session& session = *server.server->FindSession(anna.playerId);
    Room& room = Course::Find(*server.server, CourseOf(WorldType::SecretBaseLaboratory));
    auto& enemies = room.Of<Enemies>();
    const auto exits = room.world.GetMapPointsOfBlockType(BlockType::LabExitPortal);
    const auto open = [&] {
        return std::ranges::count_if(
            exits, [&](Vector2i p) { return As<LabExitPortalData>(room.world.GetWorldItemData(p))->isActivated; });
    };
    Room* const meadow = std::exchange(session.room, &room);
    EXPECT_EQ(open(), 0);
    const auto& run = room.Of<RunEnemies>();
    while (!enemies.All().empty()) {
        Enemy& enemy = *enemies.Find(enemies.All().begin()->first);
        enemies.Strike(enemy, &session, enemy.body.health);
        int empty = 0;
        for (std::size_t i = 0; i < exits.size() - 1; i++) empty += run.LeftOf(int(i)) == 0;
        EXPECT_EQ(open(), empty);
    }
    EXPECT_EQ(run.total, run.killed + 1) << "the boss counts before it appears";
    session.room = meadow;
}
