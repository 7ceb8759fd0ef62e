// Tests the tests' own view of the server's data: it must show every change, and nothing if there is none.
#include "tests/server/TestClient.h"

using enum BlockType;

TEST(Changes, ShowWhoLosesAndGainsWhat) {
    TestServer server;
    TestClient ann(server, "ann", "MEADOW"), ben(server, "ben", "MEADOW");
    const Room& room = *server.server->FindRoom("MEADOW");
    const Message build = Message("SB").Add(room.world.playerStartPosition + Vector2i(1, 1)).Add("BlockType", Torch);
    EXPECT_EQ(ann.Changes(build), "ann: Torch 20 > 19; MEADOW: (1,1) None > Torch");
    EXPECT_EQ(ann.Changes(build), "") << "the request is refused";
    EXPECT_EQ(ann.Changes(Message("Af").Add("U", ben.playerId)), "friends/ben: requests - > ann");

    const auto giveBen = [&] {
        Account& account = *server.server->OpenAccount("ben");
        account.record.AddGems(5);
        account.record.IncreaseVipTime(30);
        account.Add(InventoryKey(HatCapBlue), 1);
        account.Wear(HatCapBlue);
    };
    EXPECT_EQ(server.Changes(giveBen, {.times = true}),
              "ben: Hat None > HatCapBlue, VIP - > in 30 days, gems 4000 > 4005, HatCapBlue 0 > 1");
    server.Restart();
    EXPECT_EQ(server.Changes(giveBen), "ben: gems 4005 > 4010, HatCapBlue 1 > 2") << "even if Ben was offline";
}
