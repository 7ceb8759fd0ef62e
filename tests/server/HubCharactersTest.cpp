#include "model/config/NpcTypes.h"
#include "model/data/InfoGivers.h"
#include "tests/server/TestClient.h"

TEST(HubCharacters, StandAlsoInAHubThatWasSavedWithoutThem) {
    TestServer server;
    const auto hub = [&]() -> Room& { return server.server->OpenRoom("VANTORASTATION", BasicWorldBiome::Alien); };
    const std::vector<Vector2i> places = hub().world.GetMapPointsOfBlockType(BlockType::InfoNPC);
    EXPECT_GT(places.size(), 5u);  // the ground has room for most of them
    for (const Vector2i p : places) hub().world.SetBlock(BlockType::None, p);
    hub().isChanged = true;
    server.Restart();
    EXPECT_GT(hub().world.GetMapPointsOfBlockType(BlockType::InfoNPC).size(), 5u);
}

TEST(HubCharacters, WhatTheyHaveToldIsNoNewsTheNextTime) {
    TestServer server;
    InfoGivers::infoGiverList[InfoType::Clan].versionNumber = 1;  // something is new
    {
        TestClient client(server, "anna");
        client.LogIn();
        client.Ask({Message("IVN").Add("VT", int(InfoType::Clan)).Add("VV", 1)});
    }
    server.Restart();
    const auto account = server.server->OpenAccount("anna");
    EXPECT_EQ(account->record.GetCurrentInfoNPCVersion(InfoType::Clan), 1);
}
