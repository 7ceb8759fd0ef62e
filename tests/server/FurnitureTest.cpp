#include "model/items/Portals.h"
#include "model/items/Signs.h"
#include "tests/server/TestClient.h"

using enum BlockType;

namespace {
// A bench that finds its own place.
void PutBench(World& world, Vector2i entrance) { world.SetBlock(WoodBlock, entrance + Vector2i{3, 4}); }
const Furniture ENTRY{WorldType::VantoraStation, "tested bench", 0, PutBench};
}  // namespace

TEST(Furniture, StandsOnceAndForGood) {
    TestServer server;
    const auto hub = [&]() -> Room& { return server.server->OpenRoom("VANTORASTATION", BasicWorldBiome::Alien); };
    const int width = hub().world.worldSizeX;
    server.Restart();
    EXPECT_EQ(hub().world.worldSizeX, width) << "put up again";

    TestClient anna{server, "anna"};
    anna.LogIn();
    anna.Enter("VANTORASTATION");
    World& world = hub().world;
    const Vector2i bench = world.playerStartPosition + Vector2i{3, 4};
    ASSERT_EQ(world.GetBlockType(bench), WoodBlock);
    for (int i = 0; i < 30; i++) anna.Ask({Message("HB").Add(bench)});
    EXPECT_EQ(world.GetBlockType(bench), WoodBlock);
    world.SetBlock(None, bench);
    anna.Ask(Message("SB").Add(bench).Add("BlockType", SoilBlock), "RollbackSetBlockNoRightToModify");
}

TEST(Furniture, IsReachedByAPairOfPortals) {
    TestServer server;
    World& world = server.server->OpenRoom("VANTORASTATION", BasicWorldBiome::Alien).world;
    const auto way = [&](const char* from) {
        Vector2i found;
        world.ForEachWorldItem([&](Vector2i p, const WorldItem& item) {
            if (const auto* portal = As<IPortal>(item); portal && portal->entryPointID == from) found = p;
        });
        return found;
    };
    const Vector2i square = way("SQUARE"), street = way("STREET");
    EXPECT_LE(std::abs(square.x - world.playerStartPosition.x), 12);
    EXPECT_GT(street.x, square.x);
    EXPECT_EQ(As<IPortal>(world.GetWorldItemData(square))->targetEntryPointID, "STREET");
    EXPECT_TRUE(world.ValidatePortalEntry(square));
    EXPECT_TRUE(world.ValidatePortalEntry(street));
}

// A hub that was saved before: what somebody left on its hills stands on the paving, with all that is in it.
TEST(Furniture, TheSquareIsLevelAndLosesNothing) {
    TestServer server;
    const auto hub = [&]() -> Room& { return server.server->OpenRoom("VANTORASTATION", BasicWorldBiome::Alien); };
    const Vector2i entrance = hub().world.playerStartPosition, hill = entrance + Vector2i{7, 3};
    for (Vector2i p{hill.x, entrance.y}; p.y <= hill.y; p.y++) hub().world.SetBlock(AlienSoilBlock, p);
    const auto signs = [&] {
        int found = 0;
        hub().world.ForEachWorldItem([&](Vector2i p, const WorldItem& item) {
            const auto* sign = As<ISign>(item);
            found += sign && sign->text == "Meet me here" && p == Vector2i{hill.x, entrance.y};
        });
        return found;
    };
    hub().world.SetBlock(Sign, hill + Vector2i{0, 1});
    As<ISign>(hub().world.GetWorldItemData(hill + Vector2i{0, 1}))->text = "Meet me here";
    hub().furniture.erase("a square");
    hub().isChanged = true;
    EXPECT_EQ(signs(), 0);
    server.Restart();
    EXPECT_EQ(signs(), 1);
    for (int aside = -20; aside <= 20; aside++)
        EXPECT_EQ(hub().world.GetBlockType(entrance + Vector2i{aside, -1}), PavementLight) << aside;
    EXPECT_TRUE(hub().world.ContainsBlock(DailyQuestNPC));
    server.Restart();
    EXPECT_EQ(signs(), 1);
}
