// Portals opened for a group stay open for a while. Opening needs the price, but doesn't cost it.
#include "model/items/Portals.h"
#include "tests/server/TestClient.h"

using enum BlockType;

TEST(GroupPortals, OpenForPlayersWithThePriceAndCloseAgain) {
    TestServer server;
    TestClient anna(server, "anna", "MEADOW"), ben(server, "ben", "MEADOW");
    const auto room = [&]() -> Room& { return server.server->OpenRoom("MEADOW", BasicWorldBiome::Forest); };
    const Vector2i p = room().world.playerStartPosition + Vector2i{1, 1};
    const auto pass = [&](double seconds) { server.Pass(room(), seconds); };
    const struct {
        BlockType portal;
        const char *opens, *shuts;
        InventoryKey price;
        int amount;
    } cases[] = {{JetRaceGroupPortal, "JANGP", "JDNGP", {}, 0},
                 {NetherGroupPortal, "ANGP", "DNGP", InventoryKey(ConsumableRedScroll), 1},
                 {BluePortal, "ABP", "DBP", InventoryKey(ConsumableBlueParticle), 20}};
    for (const auto& [portal, opens, shuts, price, amount] : cases) {
        SCOPED_TRACE(NameOf(portal));
        room().world.SetBlock(None, p);
        room().world.SetBlock(portal, p);
        Account& account = *server.server->OpenAccount("anna");
        const Message open = Message(opens).Add(p);
        BSONObject forged = room().world.GetWorldItemData(p)->GetAsBSON();
        forged.Set("targetWorldID", "VAULT");
        EXPECT_EQ(anna.Changes(Message("WIU").Add("WiB", forged).Add(p)), "") << "the server says where it leads";
        if (amount > 0) {
            account.Remove(price, account.record.GetCount(price) - amount + 1);
            EXPECT_EQ(anna.Changes(open), "") << "one item is missing";
            account.Add(price, 1);
        }
        for (int time = 0; time < 2; time++) {
            EXPECT_EQ(anna.Changes(open), "MEADOW: (1,1).isActivated false > true");
            EXPECT_EQ(ben.Await(opens)["x"].int32Value(), p.x);
            pass(15);
            EXPECT_EQ(anna.Changes(open), "") << "it is already open, and stays open no longer for that";
            pass(6);
            EXPECT_EQ(ben.Await(shuts)["x"].int32Value(), p.x);
        }
        EXPECT_FALSE(As<GroupPortalData>(room().world.GetWorldItemData(p))->isActivated);
    }

    EXPECT_FALSE(anna.Ask(Message("PortCryptR").Add(p), "PortCryptR")["S"].boolValue()) << "or she stays invisible";

    anna.Ask({Message("ABP").Add(p)});
    server.Restart();
    ASSERT_TRUE(As<GroupPortalData>(room().world.GetWorldItemData(p))->isActivated);
    TestClient again(server, "anna");
    again.LogIn(), again.Enter("MEADOW");
    for (int i = 0; i < 50; i++) again.Ask();
    EXPECT_FALSE(As<GroupPortalData>(room().world.GetWorldItemData(p))->isActivated) << "nobody else would close it";
}
