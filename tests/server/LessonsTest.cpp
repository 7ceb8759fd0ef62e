#include "localserver/answers/Lessons.h"
#include "model/config/Economy.h"
#include "model/config/blocks/BlockTable.h"
#include "model/items/Portals.h"
#include "model/requests/NetStrings.h"
#include "tests/server/TestClient.h"

namespace {
struct Beginners : testing::Test {
    TestServer server;

    PlayerData& RecordOf(const std::string& identity) { return server.server->OpenAccount(identity)->record; }
    // A player in the middle of the tutorial, who has received its world.
    std::unique_ptr<TestClient> Beginner(const std::string& identity) {
        PlayerData& player = RecordOf(identity);
        player.tutorialState = TutorialState::TutorialPhase3;
        player.hotSpotsBlockTypes = PlayerData::DefaultLook();
        player.familiarBlockType = BlockType::None;
        auto client = std::make_unique<TestClient>(server, identity);
        client->LogIn();
        client->Ask({Message("Gw").Add(NetStrings::WorldKey, "TUTORIAL2").Add(NetStrings::EntranceId, "Room2")});
        client->Ask({Message("rOP")});
        client->Ask({Message("RtP")});
        return client;
    }
    const World& WorldOf(const std::string& identity) {
        return server.server->FindSession(RecordOf(identity).playerId)->room->world;
    }
};
}  // namespace

TEST_F(Beginners, EachBeginnerIsAloneAndStartsWithEverythingNeeded) {
    const InventoryKey block(ConfigData::newPlayerInitBlock);
    auto ann = Beginner("ann");
    const auto bob = Beginner("bob");
    ASSERT_NE(&WorldOf("ann"), &WorldOf("bob"));
    ann->Ask({Message("SB").Add(Vector2i{66, 46}).Add("BlockType", block.blockType)});
    EXPECT_EQ(WorldOf("ann").GetBlockCountInWorld(block.blockType), 1);
    EXPECT_EQ(WorldOf("bob").GetBlockCountInWorld(block.blockType), 0);
    EXPECT_EQ(RecordOf("ann").GetCount(block), 3);

    ann.reset();
    server.Step(0);
    ann = Beginner("ann");
    EXPECT_EQ(WorldOf("ann").GetBlockCountInWorld(block.blockType), 0);
    EXPECT_EQ(RecordOf("ann").GetCount(block), 4);
}

// Players who return in the middle of the tutorial get only what they lack.
TEST_F(Beginners, ReturningBeginnersGetOnlyMissingItems) {
    const struct {
        TutorialState state;
        const char *begins, *lacks;
    } cases[] = {{TutorialState::TutorialPhase1, "LockWorldNoob 0 > 1, getsHints false > true", "gems 1 > 100,"},
                 {TutorialState::TutorialPhase4, "LockWorldNoob 0 > 1, getsHints false > true", "LockWorldNoob 0 > 1"}};
    for (const auto& [stage, begins, lacks] : cases) {
        const TutorialState state = stage;
        const std::string identity = "newcomer" + std::to_string(int(state));
        Account& account = *server.server->OpenAccount(identity);
        account.record = PlayerData();
        account.record.inventorySlots = 0;
        const auto begin = [&] { Lessons::Begin(account, state); };
        const auto resume = [&] { Lessons::Resume(account); };
        EXPECT_THAT(server.Changes(begin), testing::HasSubstr(begins));
        EXPECT_EQ(account.record.inventorySlots, 30);
        EXPECT_EQ(server.Changes(resume), "");
        account.record.inventory = {};
        account.record.gems = 1;
        EXPECT_THAT(server.Changes(resume), testing::HasSubstr(lacks));
    }
}

TEST_F(Beginners, ClothesLostByRestartingALessonArePaidBack) {
    Account& account = *server.server->OpenAccount("ann");
    account.record = PlayerData();
    Lessons::Begin(account, TutorialState::TutorialPhase3);
    const auto resume = [&] { Lessons::Resume(account); };
    account.record.gems = 150;
    account.Add(InventoryKey(BlockType::ShirtTBlack), 1);
    EXPECT_THAT(server.Changes(resume), testing::HasSubstr("gems 150 > 250, ShirtTBlack 1 > 0"));
    EXPECT_EQ(server.Changes(resume), "");
}

TEST_F(Beginners, NobodyFallsOutOfTheWorldAndNothingIsMissingInIt) {
    const auto ann = Beginner("ann");
    const World& world = WorldOf("ann");
    // Everything within reach of both entrances has a floor, and there is only one way out of the cellar.
    std::set<std::pair<int, int>> seen;
    std::vector<Vector2i> next{{34, 44}, {65, 46}};
    while (!next.empty()) {
        const Vector2i p = next.back();
        next.pop_back();
        if (!world.IsMapPointInWorld(p)) continue;
        ASSERT_GT(p.y, 0) << p.ToString();
        if (ConfigData::DoesBlockHaveCollider(world.GetBlockType(p)) || !seen.insert({p.x, p.y}).second) continue;
        for (const Vector2i way : {Vector2i{1, 0}, {-1, 0}, {0, 1}, {0, -1}}) next.push_back(p + way);
    }
    // The steps of the client's tutorial refer to these positions.
    EXPECT_EQ(world.playerStartPosition, Vector2i(34, 44));
    const auto* way = As<IPortal>(world.GetWorldItemData({52, 38}));
    ASSERT_TRUE(way && world.GetPortalByEntryPointID(way->targetEntryPointID));
    EXPECT_EQ(*world.GetWorldItemDataMapPoint(world.GetPortalByEntryPointID(way->targetEntryPointID)->itemId),
              Vector2i(65, 46));
    EXPECT_TRUE(seen.contains({65, 39}) && !seen.contains({65, 38}));
    EXPECT_TRUE(seen.contains({43, 44}) && seen.contains({52, 38}) && !seen.contains({54, 38}));
    EXPECT_GT(world.GetBlockCountInWorld(BlockType::TutorialSleepPod), 0);
}

TEST_F(Beginners, AHutIsGivenOnceAtTheEnd) {
    const auto ann = Beginner("ann");
    const auto reach = [&](TutorialState state) {
        return ann->Changes(Message("TState").Add(NetStrings::tutorialState, int(state)), {.told = true});
    };
    EXPECT_EQ(reach(TutorialState::TutorialPhase4), "ann: tutorial 6 > 7");
    EXPECT_NE(ann->Ask(Message("TTjW").Add(NetStrings::WorldKey, "TUTORIAL2"), "TTjW")["JR"].int32Value(), 0)
        << "the lessons can't be repeated";
    EXPECT_EQ(reach(TutorialState::TutorialCompleted),
              "ann: tutorial 7 > 3, Bed 0 > 1, Door 0 > 1, Torch 0 > 3, WoodBlock 0 > 40, WoodenBackground 0 > 40; "
              "ann hears SInv");
    EXPECT_EQ(reach(TutorialState::TutorialPhase3), "");
    EXPECT_EQ(reach(TutorialState::TutorialCompleted), "");
}
