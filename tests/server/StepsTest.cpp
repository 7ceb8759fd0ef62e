// Single steps in full: all that they do to what the server keeps, and all that those who are there hear of it.
#include "model/data/VendorCatalogs.h"
#include "model/items/NPCs.h"
#include "model/items/Wiring.h"
#include "model/player/PerkData.h"
#include "tests/server/TestClient.h"
#include "tests/support/Describe.h"

using enum BlockType;

// Ann owns the world, Ben visits it.
TEST(Steps, ChangeAllThatTheyShallAndTellIt) {
    TestServer server;
    TestClient ann{server, "ann", "MEADOW"}, ben{server, "ben", "MEADOW"};
    for (TestClient* each : {&ann, &ben}) each->Ask({Message("RtP")});
    Account& account = *server.server->OpenAccount("ann");
    World& world = server.server->FindRoom("MEADOW")->world;
    const auto place = [&](int x, int y) { return world.playerStartPosition + Vector2i{x, y}; };
    const auto put = [&](BlockType type, Vector2i p) {
        world.SetBlock(None, p);
        world.SetBlock(type, p, LayerType::Block, {ann.playerId, "ANN"});
    };
    put(LockWorld, place(0, 4)), put(RatingBoard, place(-1, 4));
    put(VendorNPC, place(1, 1)), put(CheckPoint, place(-1, 1)), put(AdTV, place(1, 2)), put(Outhouse, place(-1, 2));
    put(WiringTriggerLever, place(0, 3)), put(Door, place(1, 3));
    As<IVendorNPC>(world.GetWorldItemData(place(1, 1)))->vendorNPCCatalogs = {
        int(VendorNPCCatalog::PetsVendorOdalysCatalog)};
    account.record.gems = 100'000, account.record.bc = 500, account.record.inventorySlots = 200;
    account.record.xpLevel = server.server->OpenAccount("ben")->record.xpLevel = 20;
    account.Add(InventoryKey(ConsumableGemPouchSilver), 1);
    ben.Await("RatingBoardCountChanged");

    const std::vector<Vector2i> wire{place(0, 3), place(1, 3)};
    BSONObject seat = world.GetWorldItemData(place(-1, 2))->GetAsBSON(),
               lever = world.GetWorldItemData(place(0, 3))->GetAsBSON();
    seat.Set("isPlayerIn", true), lever.Set("animOn", true);
    const struct {
        TestClient& who;
        Message step;
        const char* changes;
    } steps[] = {
        {ben, Message("GRtW").Add("WRt", 5),
         "ben: achievementCurrentValues[13] 0 > 1; MEADOW: WorldRatingsKey.Count 0 > 1, WorldRatingsKey.R0 new; "
         "ratings/MEADOW: ben - > now; ann hears RLU(RL=(Count=1 R0=(U=ben R=5))); ben hears A(APu=[13 1]) "
         "GRtW(S=true) RLU(RL=(Count=1 R0=(U=ben R=5)))"},
        {ann, Message("SetWorldTag").Add("TagToSet", 13),
         "MEADOW: WorldTagKey 0 > 13; ann hears SetWorldTag(TagToSet=13); ben hears SetWorldTag(TagToSet=13)"},
        {ann, Message("SetFavoriteWorld"), "ann: favoriteWorlds - > MEADOW"},
        {ann, Message("PVi").Add(place(1, 1)).Add("vC", VendorNPCCatalog::PetsVendorOdalysCatalog).Add("vI", 0),
         "ann: gems 100000 > 95000, VirtualPetDog 1 > 2; ann hears PVi(S=true Amt=1 IK=VirtualPetDog)"},
        {ann, Message("CPu").Add(place(-1, 1)), "ann hears CPu(x=39 y=31)"},
        {ann, Message("PDC").Add("DBl", Lava).Add("Mp1X", 3).Add("Mp1Y", 4),
         "ann hears UD(U=ann x=39 y=31 DBl=7 Mp1X=3 Mp1Y=4); ben hears UD(U=ann x=39 y=31 DBl=7 Mp1X=3 Mp1Y=4)"},
        {ann, Message("RsP").Add("Recall", true),
         "ann hears RsP() UD(U=ann x=40 y=30 Mp1X=40 Mp1Y=30); ben hears UD(U=ann x=40 y=30 Mp1X=40 Mp1Y=30)"},
        {ben, Message("AdWFromU").Add(place(1, 2)),
         "ben: gems 4000 > 4100, nextDailyAdsRefreshTimeKey now > in 24 hours, videos 0,0,0,0,0 > 0,0,1,0,0; MEADOW: "
         "(1,2).amount 0 > 100; ann hears WIU(x=41 y=32 WiB=(amount=100)); ben hears WIU(x=41 y=32 WiB=(amount=100)) "
         "AdWFromU(x=41 y=32)"},
        {ann, Message("AdUC").Add(place(1, 2)),
         "ann: gems 95000 > 95100; MEADOW: (1,2).amount 100 > 0; ann hears WIU(x=41 y=32) AdUC(x=41 y=32 GAmt=100); "
         "ben hears WIU(x=41 y=32)"},
        {ben, Message("AdWFromShop"), "ben: gems 4100 > 4200, videos 0,0,1,0,0 > 0,1,1,0,0; ben hears GG(Amt=100)"},
        {ben, Message("UFIPAT"), "ben hears UFIPAT(DT=in 24 hours DGemAds=1 DAdTVAds=1)"},
        {ann, Message("WiC").Add(wire),
         "MEADOW: (0,3).1 0 > 3100, (0,3).3 new, (1,3).1 0 > 76, (1,3).x 0 > 40, (1,3).y 0 > 33; ann hears WiC(0x=40 "
         "0y=33 1x=41 1y=33 Wf=(1=3100 3=...) Wt=(1=76 x=40 y=33) U=ann); ben hears WiC(0x=40 0y=33 1x=41 1y=33 "
         "Wf=(1=3100 3=...) Wt=(1=76 x=40 y=33) U=ann)"},
        {ann, Message("WiT").Add("WiB", lever).Add(place(0, 3)),
         "MEADOW: (0,3).animOn false > true, (1,3).isLocked true > false; ann hears WiT(WiB=(animOn=true "
         "canEveryoneUse=true) x=40 y=33 U=ann); ben hears WiT(WiB=(animOn=true canEveryoneUse=true) x=40 y=33 U=ann)"},
        {ann, Message("WiD").Add(wire),
         "ann hears WiD(0x=40 0y=33 1x=41 1y=33 U=ann); ben hears WiD(0x=40 0y=33 1x=41 1y=33 U=ann)"},
        {ben, Message("RpUo").Add(place(-1, 2)).Add("WiB", seat),
         "MEADOW: (-1,2).isPlayerIn false > true, (-1,2).playerId - > ben; ann hears RpUo(x=39 y=32 WiB=(animOn=true "
         "anotherSprite=true isPlayerIn=true playerId=ben)); ben hears RpUo(x=39 y=32 WiB=(animOn=true "
         "anotherSprite=true isPlayerIn=true playerId=ben))"},
        {ann, Message("APerk").Add("PfeT", PerksType::Healthy).Add(NetStrings::IndexKey, 0),
         "ann: perks - > 1; ann hears ADP(U=ann PfeT=1 S=true); ben hears ADP(U=ann PfeT=1 S=true)"},
        {ann, Message("DPerk").Add("PfeT", PerksType::Healthy).Add(NetStrings::IndexKey, 0),
         "ann: perks 1 > 0, coins 500 > 400; ann hears DPerk(U=ann PfeT=1 S=true); ben hears DPerk(U=ann PfeT=1 "
         "S=true)"},
        {ann, Message("FCh").Add("hBlock", None), "ann: familiar FamiliarBunny1A > None; ben hears FCh(U=ann)"},
        {ann, Message("OpenTreasure").Add(InventoryKey(ConsumableGemPouchSilver)),
         "ann: gems 95100 > 96100, ConsumableGemPouchSilver 1 > 0; ann hears OpenTreasure(S=true "
         "IK=ConsumableGemPouchSilver)"},
        {ann, Message("BuyInventorySlots"),
         "ann: gems 96100 > 92100, slots 200 > 210; ann hears BuyInventorySlots(S=PS Amt=210 RG=4000)"},
        {ann, Message("BuyRouletteTokens"),
         "ann: gems 92100 > 82100, ConsumableMiningToken 3 > 13; ann hears BuyRouletteTokens(S=true)"},
        {ann, Message("QSt").Add(NetStrings::QuestIDKey, "Butterfly"),
         "ann: questListCountKey 0 > 1, questCurrentIDKey - > Butterfly, questCurrentPhaseKey - > 1"},
        {ann, Message("QDiscard").Add(NetStrings::QuestIDKey, "Butterfly"),
         "ann: questListCountKey 1 > 0, questCurrentIDKey Butterfly > -, questCurrentPhaseKey 1 > -"},
        {ben, Message("QPi").Add("U", ann.playerId),
         "ben hears QPi(QueryResult=[20 1 Regular 30 days 0 0 - - - - - -] TuID=ann)"},
        {ann, Message("PSicU").Add(NetStrings::StatusIcon, 2), "ben hears PSicU(U=ann SIc=2)"},
        {ann, Message("TTjW").Add("W", "HILL"),
         "ann: achievementCurrentValues[15] 1 > 2, Tutorial8trackQuestStepProgress 1 > 2, "
         "Tutorial8questVisitedWorldsListKey MEADOW > MEADOW HILL, recentWorlds MEADOW > HILL MEADOW; HILL: new; ann "
         "hears UdQ(QuestIDKey=7 qPS=2 Tstate=true) A(APu=[15 2]) TTjW(WN=HILL); ben hears PL(U=ann Idx=3)"},
        {ann, Message("LW"), "ann hears LW()"}};
    for (const auto& [who, step, changes] : steps)
        EXPECT_EQ(who.Changes(step, {.times = true, .counters = true, .words = true}), changes)
            << Describe(step.Document());
}
