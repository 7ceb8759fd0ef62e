#include "base/Time.h"
#include "model/items/Trophies.h"
#include "model/player/InventoryRecords.h"
#include "tests/server/TestClient.h"

using enum BlockType;

TEST(Trophies, AlwaysKeepTheirWinner) {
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
    const auto winner = [&] {
        const InventoryRecord record = account.record.GetInventoryData(key);
        return record ? As<AwardTrophyInventoryData>(record)->winnerName : "nobody";
    };
    EXPECT_EQ(winner(), "Ben");

    const auto pickUp = [&] {
        EXPECT_EQ(account.record.GetCount(key), 0);
        anna.Ask({Message("C").Add(CollectableData::idKey, world.collectables.back().id)});
        return winner();
    };
    anna.Ask({Message("Di").Add("dI", CollectableData(key.blockType, 1, key.itemType).GetAsBSON()).Add(p)});
    EXPECT_EQ(pickUp(), "Ben") << "even after she dropped it";
    EXPECT_EQ(anna.Ask(Message("CiD").Add(key), "CiD")["IDK"]["winnerName"].stringValue(), "Ben");
}
