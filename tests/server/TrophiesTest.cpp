#include "base/Time.h"
#include "model/items/Trophies.h"
#include "model/player/InventoryRecords.h"
#include "tests/server/TestClient.h"

using enum BlockType;

TEST(Trophies, KeepTheirWinnerWhereverTheyAre) {
    TestServer server;
    TestClient anna{server, "anna"};
    Account& account = *server.server->OpenAccount("anna");
    const InventoryKey key(TrophyFishingTournamentFirst);
    const auto won = std::make_shared<AwardTrophyInventoryData>();
    won->blockType = key.blockType;
    won->winnerName = "Ben";
    account.Add(key, 1, won);
    anna.LogIn();
    anna.Enter("MEADOW");
    World& world = server.server->FindRoom("MEADOW")->world;
    const Vector2i p = world.playerStartPosition + Vector2i(1, 1), far = p + Vector2i(20, 10);
    const Message put = Message("SB").Add(p).Add("BlockType", key.blockType);

    const BSONObject refusal =
        anna.Ask(Message("SB").Add(far).Add("BlockType", key.blockType), "RollbackSetBlockNoRightToModify");
    EXPECT_EQ(refusal["IDK"]["winnerName"].stringValue(), "Ben");

    anna.Ask(put, "SB");
    const auto* placed = As<AwardTrophyData>(world.GetWorldItemData(p));
    ASSERT_TRUE(placed);
    EXPECT_EQ(placed->winnerName, "Ben");
    AwardTrophyData forged = *placed;
    forged.winnerName = "Anna";
    anna.Ask(Message("WIU").Add(p).Add(forged), "WIU");
    EXPECT_EQ(As<AwardTrophyData>(world.GetWorldItemData(p))->winnerName, "Ben");

    for (const double end = MonotonicSeconds() + 5; world.GetBlockType(p) != None && MonotonicSeconds() < end;)
        anna.Ask({Message("HB").Add(p)});
    ASSERT_EQ(account.record.GetCount(key), 1);
    EXPECT_EQ(As<AwardTrophyInventoryData>(account.record.GetInventoryData(key))->winnerName, "Ben");
}
