// How accounts gain and lose items, whatever the cause: lost items aren't worn any longer, and bags have limits.
#include "localserver/Gains.h"
#include "model/player/InventoryDataFactory.h"
#include "model/player/InventoryRecords.h"
#include "model/requests/NetStrings.h"
#include "model/transport/BrindleTime.h"
#include "tests/server/TestClient.h"
#include "tests/support/Items.h"

using enum BlockType;

namespace {
struct Accounts : testing::Test {
    std::string Does(const std::function<void()>& deed) { return server.Changes(deed, {.told = true}); }

    TestServer server;
    TestClient ann{server, "ann", "MEADOW"};
    std::shared_ptr<Account> me = server.server->OpenAccount("ann");
};
}  // namespace

TEST_F(Accounts, LostClothesAndFamiliarsAreTakenOff) {
    EXPECT_FALSE(me->Wear(HatCapBlue)) << "she has none";
    me->Add(hat, 2);
    EXPECT_TRUE(me->Wear(HatCapBlue));
    EXPECT_EQ(Does([&] { me->Remove(hat); }), "ann: HatCapBlue 2 > 1") << "one is left";
    EXPECT_EQ(Does([&] { me->Remove(hat); }), "ann: Hat HatCapBlue > None, HatCapBlue 1 > 0");
    const BlockType companion = me->record.familiarBlockType;
    EXPECT_EQ(Does([&] { me->Call(None); }), "ann: familiar FamiliarBunny1A > None");
    EXPECT_TRUE(me->Call(companion));
    EXPECT_EQ(Does([&] { me->Remove(InventoryKey(companion)); }),
              "ann: familiar FamiliarBunny1A > None, FamiliarBunny1A 1 > 0");
    EXPECT_FALSE(me->Call(companion));
}

TEST_F(Accounts, FamiliarsWithoutARecordGetOne) {
    me->Take({FamiliarCrow1A, 2, InventoryKey(FamiliarCrow1A).itemType});
    EXPECT_TRUE(me->record.GetFamiliarData(FamiliarCrow1A));
    me->record.AddItemToInventory(InventoryKey(FamiliarGremlin1A), 1);
    EXPECT_FALSE(me->record.GetFamiliarData(FamiliarGremlin1A));
    me->isChanged = true;
    server.Restart();
    EXPECT_TRUE(server.server->OpenAccount("ann")->record.GetFamiliarData(FamiliarGremlin1A));
}

TEST_F(Accounts, ItemsWithoutRoomDropInFrontOfTheirOwner) {
    Session& session = *server.server->FindSession(ann.playerId);
    me->Add(soil, 995 - me->record.GetCount(soil));
    EXPECT_EQ(Does([&] { GiveItem(session, soil, 10); }),
              "ann: SoilBlock 995 > 999; MEADOW: lying SoilBlock 0 > 6; ann hears nCo AG");
    EXPECT_EQ(Does([&] { GiveItem(session, soil, 10); }), "MEADOW: lying SoilBlock 6 > 16; ann hears nCo");
    EXPECT_EQ(Does([&] { EXPECT_TRUE(UseUp(session, SoilBlock, 999)); }), "ann: SoilBlock 999 > 0; ann hears RIi");
    EXPECT_EQ(Does([&] { EXPECT_FALSE(UseUp(session, SoilBlock)); }), "");

    me->record.inventorySlots = std::int16_t(me->record.inventory.Count());
    while (!session.room->world.IsCollectableAmountFull())
        session.room->world.AddCollectable({SoilBlock, 1, soil.itemType}, session.MapPoint());
    EXPECT_EQ(Does([&] { GiveItem(session, soil, 10); }), "ann: SoilBlock 0 > 10; ann hears AG") << "the world is full";
}

TEST_F(Accounts, GiftsAreSavedAndSentWithTheirRecords) {
    Session& session = *server.server->FindSession(ann.playerId);
    EXPECT_EQ(Does([&] { GiveExperience(session, 1000); }), "ann: XP 0 > 1000; ann hears XP UdQ");
    EXPECT_EQ(Does([&] { GiveExperience(session, 1000); }), "ann: XP 1000 > 2000; ann hears XP");
    const InventoryKey familiar(FamiliarGhost1A);
    const InventoryRecord grown = InventoryDataFactory::SpawnDataClassForEnum(familiar.blockType);
    As<FamiliarInventoryData>(grown)->level = 3;
    GiveItem(session, familiar, 1, grown);
    PlayerData client;
    client.AddItemFromBSONBinary(ann.Await("AG")[NetStrings::adminAddItem].binaryValue());
    EXPECT_EQ(As<FamiliarInventoryData>(client.GetInventoryData(familiar))->level, 3);
}

TEST_F(Accounts, RememberTheLastTwentyWorldsNewestFirst) {
    me->recentWorlds.clear();
    for (int i = 0; i < 25; i++) me->NoteVisit("W" + std::to_string(i));
    me->NoteVisit("W20");
    ASSERT_EQ(me->recentWorlds.size(), 20u);
    EXPECT_EQ(me->recentWorlds[0], "W20");
    EXPECT_EQ(me->recentWorlds[1], "W24");
    EXPECT_EQ(std::ranges::count(me->recentWorlds, "W20"), 1);
    EXPECT_EQ(me->recentWorlds.back(), "W5");
}

TEST_F(Accounts, ADressReplacesEverythingItCovers) {
    for (const BlockType each : {DressWaterfall, ShirtTBlack}) me->Add(InventoryKey(each), 1);
    EXPECT_EQ(Does([&] { me->Wear(DressWaterfall); }),
              "ann: Pants PantsJeansBlue > DressWaterfall, Shirt ShirtTSkullRed > DressWaterfall, TopArmSleeve "
              "ShirtTSkullRed > None, BottomArmSleeve ShirtTSkullRed > None");
    EXPECT_EQ(Does([&] { me->Wear(ShirtTBlack); }),
              "ann: Pants DressWaterfall > None, Shirt DressWaterfall > ShirtTBlack, TopArmSleeve None > ShirtTBlack, "
              "BottomArmSleeve None > ShirtTBlack");
    EXPECT_EQ(
        Does([&] { me->TakeOff(ShirtTBlack); }),
        "ann: Shirt ShirtTBlack > Underwear, TopArmSleeve ShirtTBlack > None, BottomArmSleeve ShirtTBlack > None");
}

TEST_F(Accounts, KeepTheirDataAfterARestartAndDailyCountsUntilTheNextDay) {
    me->LookAtTheDate();
    me->recentWorlds = {"HILL", "MEADOW"};
    me->record.favoriteWorldList = {"HILL"};
    me->record.jetRaceDailyRunsCount = 2;
    me->record.bestSetDailyVotesCount = 3;
    const InventoryKey bone(FishingIngredientFishBone), onceHeld{bone.blockType, InventoryItemType::Block};
    me->record.AddItemToInventory(bone, 2);
    me->record.AddItemToInventory(onceHeld, 3);
    me->getsHints = me->isChanged = true;
    server.Restart();
    const auto again = server.server->OpenAccount("ann");
    EXPECT_EQ(std::tuple(again->recentWorlds, again->record.favoriteWorldList, again->number, again->getsHints),
              std::tuple(me->recentWorlds, me->record.favoriteWorldList, 1, true));
    EXPECT_EQ(std::pair(again->record.GetCount(onceHeld), again->record.GetCount(bone)), std::pair(0, 5));
    again->record.AddItemToInventory(onceHeld, 1);
    TestClient(server, "ann").LogIn();
    EXPECT_EQ(again->record.GetCount(bone), 6) << "an old chest contained another one";
    const auto counts = [&] {
        again->LookAtTheDate();
        return std::pair(int(again->record.jetRaceDailyRunsCount), int(again->record.bestSetDailyVotesCount));
    };
    EXPECT_EQ(counts(), std::pair(2, 3));
    BrindleTime::SetTimeOffset(BrindleTime::Get().AddDays(1), 0, 0);
    EXPECT_EQ(counts(), std::pair(0, 0));
}
