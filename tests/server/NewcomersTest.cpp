#include <numeric>
#include <set>

#include "localserver/Newcomers.h"
#include "model/bson/SimpleBSON.h"
#include "model/data/Familiars.h"
#include "tests/server/TestClient.h"

TEST(Newcomers, AreDressedAndLookDifferent) {
    using enum AnimationHotSpots;
    TestServer server;
    std::set<BlockType> hair;
    std::set<Gender> genders;
    for (int i = 0; i < 12; i++) {
        const PlayerData& record = server.server->OpenAccount("player " + std::to_string(i))->record;
        for (const AnimationHotSpots slot : {Hair, Shirt, Pants, Shoes})
            EXPECT_NE(record.hotSpotsBlockTypes[slot], PlayerData::DefaultLook()[slot]) << i << " " << int(slot);
        hair.insert(record.hotSpotsBlockTypes[Hair]);
        genders.insert(record.gender);
        const FamiliarData* companion = Familiars::GetFamiliarData(record.familiarBlockType);
        ASSERT_TRUE(companion) << i;
        EXPECT_GE(record.GetCount(InventoryKey(companion->eatsType)),
                  std::accumulate(companion->eatsPerLevel.begin(), companion->eatsPerLevel.end(), 0))
            << "there isn't enough food until it is grown";
    }
    EXPECT_EQ(hair.size(), 12);
    EXPECT_EQ(genders.size(), 2);
}

namespace {
const Gifts gifts{{BlockType::Bedrock, 5}};
}

TEST(Newcomers, StartWithTheServersSettings) {
    TestServer place;
    place.server = nullptr;
    Server server(
        {.folder = place.folder, .port = 0, .newcomers = {.level = 20, .byteCoins = 3, .gems = 70}, .admins = {"*"}});
    const auto read = [&](const char* identity) {
        return PlayerData(SimpleBSON::Dump(server.OpenAccount(identity)->record.GetAsBSON()).value());
    };
    const PlayerData player = read("ann");
    EXPECT_EQ(std::tuple(player.xpLevel, player.gems, player.bc), std::tuple(20, 70, 3));
    EXPECT_TRUE(player.IsPlayerCurrentlyAdmin());
    EXPECT_EQ(player.GetCount(InventoryKey(BlockType::Bedrock)), 5);
    EXPECT_EQ(player.GetCurrentFreeSlotsCount(), 50);
    EXPECT_EQ(player.lastLevelClaim, 20) << "levels given at the start bring no rewards";
    const PlayerData& record = server.OpenAccount("ann")->record;
    EXPECT_EQ(record.skinColorIndexBeforeOverride, record.skinColorIndex) << "it is restored after a costume";
}

TEST(Newcomers, HaveEverythingTheTutorialNeeds) {
    TestServer place;
    place.server = nullptr;
    Server server(
        {.folder = place.folder, .port = 0, .newcomers = {.gems = 0, .tutorialState = TutorialState::NotStarted}});
    const auto ann = server.OpenAccount("ann");
    EXPECT_EQ(ann->record.tutorialState, TutorialState::NotStarted);
    EXPECT_EQ(ann->record.inventorySlots, 30);
    EXPECT_EQ(ann->record.gems, 100) << "enough for her first clothes";
    EXPECT_TRUE(ann->record.instructionState.AreInstructionsNeeded());
    EXPECT_FALSE(ann->record.IsItemAvailable(InventoryKey(BlockType::Bedrock))) << "gifts are given at the end";
}
