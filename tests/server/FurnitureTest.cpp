#include "model/items/Portals.h"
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
