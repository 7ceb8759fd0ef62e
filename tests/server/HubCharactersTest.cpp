#include "base/EnumNames.h"
#include "model/config/NpcTypes.h"
#include "model/config/blocks/BlockTable.h"
#include "model/data/InfoGivers.h"
#include "model/items/NPCs.h"
#include "model/items/Portals.h"
#include "model/items/Signs.h"
#include "tests/server/TestClient.h"

TEST(HubCharacters, AppearInAHubThatWasSavedWithoutThem) {
    TestServer server;
    const auto hub = [&]() -> Room& { return server.server->OpenRoom("VANTORASTATION", BasicWorldBiome::Alien); };
    const std::vector<Vector2i> places = hub().world.GetMapPointsOfBlockType(BlockType::InfoNPC);
    EXPECT_GT(places.size(), 5u);  // there is room for most of them on the ground
    for (const Vector2i p : places) hub().world.SetBlock(BlockType::None, p);
    hub().isChanged = true;
    server.Restart();
    EXPECT_GT(hub().world.GetMapPointsOfBlockType(BlockType::InfoNPC).size(), 5u);
}

TEST(HubCharacters, TheirNewsIsOnlyNewOnce) {
    TestServer server;
    InfoGivers::infoGiverList[InfoType::Clan].versionNumber = 1;  // there is something new
    {
        TestClient client(server, "anna");
        client.LogIn();
        client.Ask({Message("IVN").Add("VT", int(InfoType::Clan)).Add("VV", 1)});
    }
    server.Restart();
    const auto account = server.server->OpenAccount("anna");
    EXPECT_EQ(account->record.GetCurrentInfoNPCVersion(InfoType::Clan), 1);
}

// The vendors, informants and portals of each hall. Without one of them, a part of the game can't be reached. If the
// ground is uneven, there is no room for the last ones of the hub.
TEST(HubCharacters, EveryHallHasItsCharactersAndPortals) {
    using enum BlockType;
    TestServer server;
    const auto found = [&](const char* name) {
        const World& world = server.server->OpenRoom(name, BasicWorldBiome::Alien).world;
        std::multiset<std::string> all;
        world.ForEachWorldItem([&](Vector2i, const WorldItem& item) {
            if (const auto* informant = As<IInfoNPC>(item)) {
                all.insert(fmt::format("{} {}{}", NameOf(InfoType(informant->infoType)),
                                       NameOf(InfoNPCVisualType(informant->infoNPCVisualLookType)),
                                       std::string(std::size_t(informant->indexNumber), '\'')));
            } else if (const auto* quest = As<IQuestNPC>(item)) {
                all.insert("quests of " + quest->questLineType);
            } else if (const auto* vendor = As<IVendorNPC>(item)) {
                all.insert("catalog " + std::to_string(vendor->vendorNPCCatalogs.at(0)));
            } else if (const auto* robot = As<TutorialBotData>(item)) {
                all.insert(robot->text);
            } else if (const auto* portal = As<IPortal>(item); portal && !portal->targetWorldID.empty()) {
                all.insert(portal->name + " to " + portal->targetWorldID + " " + portal->targetEntryPointID);
            } else if (portal) {
                all.insert("from " + portal->entryPointID);
            }
        });
        for (const BlockType machine : {MiningWheelOfFortune, BonusGrandPrize, JetRaceMysteryChest, FishingScoreBoard,
                                        FishingRodUpgradeStation, VAETerminal, BonusBox1, OldAltar, SpiritCage})
            if (world.GetMapPointsOfBlockType(machine).size() == 1) all.insert(std::string(NameOf(machine)));
        return all;
    };
    const struct {
        const char* world;
        std::vector<std::string> residents;
    } cases[] = {
        {"VANTORAMINES",
         {"1 to MINEWORLD 0", "2 to MINEWORLD 1", "3 to MINEWORLD 2", "4 to MINEWORLD 3", "5 to MINEWORLD 4",
          "BonusGrandPrize", "Mining Mining", "MiningGearSeller MiningGearSeller", "MiningGemStone MiningGemStone",
          "MiningPickaxeUpgradeStation MiningPickaxeUpgradeStation", "MiningWheelOfFortune", "catalog 9"}},
        {"HANGAR", {"JetRace JetRace", "JetRaceMountSeller JetRaceMountSeller", "JetRaceMysteryChest"}},
        {"HALLOWEENCASTLE", {"SpiritCage", "quests of Igor", "from HALLOWEENCASTLE"}},
        {"VANTORASTATION",
         {" to VANTORAMINES ", "BonusBox1", "CardGame CardGame", "Clan Clan", "DailyBonus DailyBonusBot",
          "FishMonger FishMonger", "FishingGearSeller FishingGearSeller", "FishingRodUpgradeStation",
          "FishingScoreBoard", "Help HelpBot", "OldAltar", "OldFisherman OldFisherman", "VAETerminal", "VIP VIP",
          "WOTW WOTWBot", "catalog 1", "catalog 8", "quests of Butterfly", "quests of SuperHero"}},
        {"VANTORASTATION", {"ROBOT_SAYS_JOURNAL"}},
        // Up to three events run at the same time, such as on the Fourth of July.
        {"VANTORASTATION", {"Help HelpBot'", "Help HelpBot''", "Help HelpBot'''"}}};
    for (const auto& [world, residents] : cases) EXPECT_THAT(found(world), testing::IsSupersetOf(residents)) << world;
}

TEST(HubCharacters, HallsAreSafeAndHaveFishToCatch) {
    using enum BlockType;
    TestServer server;
    const PlayerData stranger;
    for (const char* hall : {"HANGAR", "HALLOWEENCASTLE"}) {
        const World& world = server.server->OpenRoom(hall, BasicWorldBiome::Alien).world;
        EXPECT_FALSE(world.DoesPlayerHaveRightToModifyMapPoint(world.playerStartPosition + Vector2i{1, -1}, &stranger));
    }

    const World& hub = server.server->OpenRoom("VANTORASTATION", BasicWorldBiome::Alien).world;
    int shores = 0;
    for (const Vector2i water : hub.GetMapPointsOfBlockType(Water, LayerType::Water))
        for (const int side : {-1, 1}) {
            const Vector2i stand = water + Vector2i{side, 1};
            shores +=
                hub.IsPlayerBelowMapPointValidForFishingStart(stand) && hub.AreMapPointsValidForFishing(stand, water);
        }
    EXPECT_EQ(shores, 12) << "shores for fishing";
    for (Vector2i ground = hub.playerStartPosition - Vector2i{0, 1}; ground.x < hub.worldSizeX; ground.x++)
        EXPECT_TRUE(ConfigData::DoesBlockHaveCollider(hub.GetBlockType(ground)))
            << "players on their way to the shops would fall in at " << ground.x;
    for (const BlockType plant : {AlienPoisonPlant, AlienTentacleTrap})
        EXPECT_FALSE(hub.ContainsBlock(plant)) << "it would bite arriving players";
    EXPECT_EQ(hub.GetMapPointsOfBlockType(HubSignHelp1).size(), 1u) << "those who tell of events have no stall";
}
