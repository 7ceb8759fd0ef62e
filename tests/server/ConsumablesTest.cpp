// What works for a while ends by the clock, wherever the player is, and whatever befell the server.
#include "model/transport/BrindleTime.h"
#include "tests/server/TestClient.h"

using enum BlockType;

TEST(Consumables, APotionWorksThroughWorldsAndAKilledServerAndEndsOnTime) {
    TestServer server;
    const auto record = [&]() -> PlayerData& { return server.server->OpenAccount("anna")->record; };
    const auto drink = [](TestClient& client) {
        return client.Ask(Message("uP").Add("BlockType", PotionDamageBlocks), "uP")[NetStrings::Success].boolValue();
    };
    {
        TestClient anna(server, "anna");
        anna.LogIn();
        anna.Enter("MEADOW");
        const InventoryKey potion{PotionDamageBlocks};
        server.server->OpenAccount("anna")->Add(potion, 5);
        const int owned = record().GetCount(potion);
        EXPECT_TRUE(drink(anna));
        EXPECT_FALSE(drink(anna)) << "one at a time";
        anna.Ask(Message("LW"), "LW");
        anna.Enter("FOREST");
        EXPECT_FALSE(drink(anna)) << "doors don't end it";

        anna.Ask(Message("LW"), "LW");
        record().playerBuffEndTime = BrindleTime::Get().AddSeconds(-1);
        EXPECT_EQ(anna.Await("RPBf")[NetStrings::BlockType].int32Value(), int(PotionDamageBlocks))
            << "in the menu, too";
        anna.Enter("FOREST");
        EXPECT_TRUE(drink(anna));
        EXPECT_EQ(record().GetCount(potion), owned - 2);
        server.server->Save();
    }
    server.Restart();
    record().playerBuffEndTime = BrindleTime::Get().AddSeconds(-1);  // it was over before the server came back
    TestClient anna(server, "anna");
    anna.LogIn();
    anna.Enter("MEADOW");
    EXPECT_TRUE(drink(anna));
}
