// Effects of consumables end on time, wherever the player is, and even if the server was killed.
#include "model/config/rules/PlayerRules.h"
#include "model/transport/BrindleTime.h"
#include "tests/server/RunningEvent.h"

using enum BlockType;

TEST(Consumables, APotionKeepsWorkingInOtherWorldsAndAfterARestart) {
    TestServer server;
    const auto record = [&]() -> PlayerData& { return server.server->OpenAccount("anna")->record; };
    const auto drink = [](TestClient& client) {
        return client.Ask(Message("uP").Add("BlockType", PotionDamageBlocks), "uP")[NetStrings::Success].boolValue();
    };
    {
        TestClient anna(server, "anna", "MEADOW");
        record().GiveExperience(ConfigData::GetTotalXPAmountToLevel(5));
        const InventoryKey potion{PotionDamageBlocks};
        server.server->OpenAccount("anna")->Add(potion, 5);
        const int owned = record().GetCount(potion);
        EXPECT_TRUE(drink(anna));
        EXPECT_FALSE(drink(anna)) << "only one at a time";
        anna.Ask(Message("LW"), "LW");
        anna.Enter("FOREST");
        EXPECT_FALSE(drink(anna)) << "leaving the world doesn't end it";

        anna.Ask(Message("LW"), "LW");
        record().playerBuffEndTime = BrindleTime::Get().AddSeconds(-1);
        EXPECT_EQ(anna.Await("RPBf")[NetStrings::BlockType].int32Value(), int(PotionDamageBlocks))
            << "even in the menu";
        anna.Enter("FOREST");
        EXPECT_TRUE(drink(anna));
        EXPECT_EQ(record().GetCount(potion), owned - 2);
        server.server->Save();
    }
    server.Restart();
    record().playerBuffEndTime = BrindleTime::Get().AddSeconds(-1);  // it ended while the server was down
    TestClient anna(server, "anna", "MEADOW");
    EXPECT_TRUE(drink(anna));
}

TEST(Consumables, EachIsUsedUpForItsEffect) {
    TestServer server;
    TestClient anna(server, "anna"), ben(server, "ben");
    for (TestClient* client : {&anna, &ben}) {
        client->LogIn();
        client->Enter("MEADOW");
        client->Ask({Message("RtP")});
    }
    Account& account = *server.server->OpenAccount("anna");
    const auto use = [](const char* id, BlockType type) { return Message(id).Add("BlockType", type); };
    const auto happens = [&](const Message& request) { return anna.Changes(request, {.times = true, .told = true}); };
    EXPECT_EQ(happens(Message("ChangeBackground").Add("bgT", 1)),
              "anna: OrbNightBackground 1 > 0; MEADOW: WorldBackgroundType.Count 0 > 1; anna hears RIi "
              "ChangeBackground; ben hears ChangeBackground");
    account.Add(InventoryKey(OrbNightBackground), 1);
    EXPECT_EQ(happens(Message("ChangeBackground").Add("bgT", 1)), "anna hears ChangeBackground") << "it is night now";
    account.Remove(InventoryKey(OrbNightBackground));
    EXPECT_EQ(happens(Message("ChangeBackground").Add("bgT", 0)), "anna hears ChangeBackground") << "she has no orb";
    EXPECT_EQ(
        happens(Message("CWWoq").Add("wto", WeatherType::HeavyRain)),
        "anna: OrbWeatherHeavyRain 1 > 0; MEADOW: WorldWeatherType.Count 0 > 1; anna hears RIi CWWoq; ben hears CWWoq");
    EXPECT_EQ(happens(use("Fwk", FireworksSmall3)), "anna: FireworksSmall3 3 > 2; anna hears RIi; ben hears Fwk");
    EXPECT_EQ(happens(use("Pho", ConsumableCameraWorld)), "anna: ConsumableCameraWorld 3 > 2; anna hears RIi");
    account.record.HitPlayer(account.record.health - 1, false, false);
    EXPECT_EQ(happens(use("uP", PotionHealing)), "anna: PotionHealing 3 > 2; anna hears RIi uP; ben hears uP");
    EXPECT_EQ(account.record.health, 1 + account.record.GetMaxHitPoints() / 2);
    EXPECT_EQ(happens(use("CPC", PotionWerewolf)),
              "anna: pCosT 0 > 1, pCosET - > in 15 minutes, PotionWerewolf 1 > 0; anna hears RIi CPC; ben hears CPC");
    for (const char* id : {"Fwk", "Pho", "CPC"}) EXPECT_EQ(anna.Changes(use(id, Torch)), "") << id;
    account.Add(InventoryKey(PotionWerewolf), 1);
    EXPECT_EQ(anna.Changes(use("CPC", PotionWerewolf)), "") << "she is already a werewolf";

    account.record.xpLevel = 3;
    EXPECT_EQ(anna.Changes({Message("XPCl"), Message("XPCl"), Message("XPCl")}),
              "anna: last level claimed 1 > 3, gems 4000 > 4100");
}

TEST(Consumables, PotionsLastLongerDuringTheirEvent) {
    TestServer server;
    TestClient anna(server, "anna", "MEADOW");
    server.server->OpenAccount("anna")->record.xpLevel = 5;
    const auto drink = [&] {
        server.server->OpenAccount("anna")->record.playerBuffEndTime = BrindleTime::Get();
        const std::int64_t end = anna.Ask(Message("uP").Add("BlockType", PotionDamageBlocks), "uP")["DT"].int64Value();
        return (DateTime::FromTicks(end) - BrindleTime::Get()).TotalSeconds();
    };
    const double usual = drink();
    const RunningEvent boost(server, "PotionBoost");
    EXPECT_NEAR(drink(), 1.5 * usual, 5);
}

// Other players see when an effect begins and ends.
TEST(Consumables, OthersSeeWhenEffectsEnd) {
    TestServer server;
    TestClient anna(server, "anna"), ben(server, "ben");
    for (TestClient* client : {&anna, &ben}) client->LogIn(), client->Enter("MEADOW");
    PlayerData& record = server.server->OpenAccount("anna")->record;
    record.xpLevel = 5;
    for (const auto& [id, type, end] : {std::tuple("uP", PotionDamageBlocks, "RPBf"), {"CPC", PotionWerewolf, "RPC"}}) {
        server.server->OpenAccount("anna")->Add(InventoryKey(type), 1);
        anna.Ask(Message(id).Add("BlockType", type), id);
        EXPECT_EQ(ben.Await(id)["U"].stringValue(), anna.playerId);
        record.playerBuffEndTime = record.playerCostumeEndTime = BrindleTime::Get().AddSeconds(-1);
        EXPECT_EQ(ben.Await(end)["U"].stringValue(), anna.playerId);
        anna.Await(end);
    }
}

TEST(Consumables, VisitorsCannotChangeTheBackground) {
    TestServer server;
    TestClient anna(server, "anna", "MEADOW");
    World& world = server.server->FindRoom("MEADOW")->world;
    world.SetBlock(LockWorld, world.playerStartPosition + Vector2i(1, 4), LayerType::Block, {"SOMEBODY", "BEN"});
    EXPECT_EQ(anna.Changes(Message("ChangeBackground").Add("bgT", 1)), "");
}

// A potion that would have no effect isn't used up.
TEST(Consumables, UselessPotionsAreNotUsedUp) {
    TestServer server;
    TestClient anna(server, "anna", "MEADOW");
    Account& account = *server.server->OpenAccount("anna");
    account.record.xpLevel = 100;
    const auto drink = [&](BlockType type) {
        account.Add(InventoryKey(type), 1);
        return anna.Changes(Message("uP").Add("BlockType", type), {.times = true, .told = true});
    };
    for (const BlockType type : {PotionHealing, PotionWarpToKey, PotionCureLycanthropy})
        EXPECT_EQ(drink(type), "anna hears uP") << "she is healthy, the world has no key, and she isn't a werewolf";
    Session& session = *server.server->FindSession(anna.playerId);
    const Vector2i key = session.MapPoint() + Vector2i{0, 6};
    session.room->world.AddCollectable({NetherKey, 1, InventoryItemType::Consumable}, key);
    EXPECT_EQ(drink(PotionWarpToKey), "anna: PotionWarpToKey 2 > 1; anna hears RIi uP WP");
    EXPECT_EQ(session.MapPoint(), key);
    EXPECT_EQ(drink(PotionWarpToExit), "anna: PotionWarpToExit 1 > 0; anna hears RIi uP WP");
    EXPECT_EQ(session.MapPoint(), session.room->world.playerStartPosition);
    account.Add(InventoryKey(PotionWerewolf), 1);
    anna.Ask(Message("CPC").Add("BlockType", PotionWerewolf), "CPC");
    EXPECT_EQ(drink(PotionCureLycanthropy),
              "anna: pCosT 1 > 0, pCosET in 15 minutes > -, PotionCureLycanthropy 2 > 1; anna hears RIi uP RPC");

    session.room->world.SetBlock(RuleBotPotion, key);
    server.Pass("MEADOW", 0);  // otherwise news of the rule could arrive while she drinks
    account.Add(InventoryKey(PotionWerewolf), 1);
    EXPECT_EQ(drink(PotionDamageBlocks), "anna hears uP") << "the world's owner forbids potions";
    EXPECT_EQ(anna.Changes(Message("CPC").Add("BlockType", PotionWerewolf)), "");
}
