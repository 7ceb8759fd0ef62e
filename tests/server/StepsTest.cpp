// Single requests in full: every change to the server's data, and every message to the players in the world.
#include <regex>

#include "base/Random.h"
#include "model/data/VendorCatalogs.h"
#include "model/items/NPCs.h"
#include "model/items/Wiring.h"
#include "model/player/InventoryRecords.h"
#include "model/player/PerkData.h"
#include "tests/server/TestClient.h"
#include "tests/support/Describe.h"

using enum BlockType;

// Ann owns the world, Ben is a visitor.
TEST(Steps, ChangeAndAnnounceEverythingTheyShould) {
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
    put(VendorNPC, place(1, 1)), put(CheckPoint, place(-1, 1)), put(AdTV, place(1, 2)), put(Outhouse, place(0, 1));
    put(WiringTriggerLever, place(0, 3)), put(Door, place(1, 3));
    As<IVendorNPC>(world.GetWorldItemData(place(1, 1)))->vendorNPCCatalogs = {
        int(VendorNPCCatalog::PetsVendorOdalysCatalog)};
    account.record.gems = 100'000, account.record.bc = 500, account.record.inventorySlots = 200;
    account.record.xpLevel = server.server->OpenAccount("ben")->record.xpLevel = 20;
    account.Add(InventoryKey(ConsumableGemPouchSilver), 1);
    account.record.GetFamiliarData(FamiliarBunny1A)->name = "Bun";
    ben.Await("RatingBoardCountChanged");

    const std::vector<Vector2i> wire{place(0, 3), place(1, 3)};
    BSONObject seat = world.GetWorldItemData(place(0, 1))->GetAsBSON(),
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
         "MEADOW: (0,3) has no wires, (1,3) has no wires; ann hears WiD(0x=40 0y=33 1x=41 1y=33 U=ann); "
         "ben hears WiD(0x=40 0y=33 1x=41 1y=33 U=ann)"},
        {ben, Message("RpUo").Add(place(0, 1)).Add("WiB", seat),
         "MEADOW: (0,1).animOn true > false, (0,1).isPlayerIn false > true, (0,1).playerId - > ben; ann hears "
         "RpUo(x=40 y=31 WiB=(anotherSprite=true isPlayerIn=true playerId=ben)); ben hears RpUo(x=40 y=31 "
         "WiB=(anotherSprite=true isPlayerIn=true playerId=ben))"},
        {ann, Message("APerk").Add("PfeT", PerksType::Healthy).Add(NetStrings::IndexKey, 0),
         "ann: perks - > 1; ann hears ADP(U=ann PfeT=1 S=true); ben hears ADP(U=ann PfeT=1 S=true)"},
        {ann, Message("DPerk").Add("PfeT", PerksType::Healthy).Add(NetStrings::IndexKey, 0),
         "ann: perks 1 > 0, coins 500 > 400; ann hears DPerk(U=ann PfeT=1 S=true); ben hears DPerk(U=ann PfeT=1 "
         "S=true)"},
        {ann, Message("FCh").Add("hBlock", FamiliarBunny1A),
         "ann: famName - > Bun; ben hears FCh(U=ann hBlock=1095 FN=Bun)"},
        {ann, Message("FCh").Add("hBlock", None),
         "ann: familiar FamiliarBunny1A > None, famName Bun > -; ben hears FCh(U=ann)"},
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
         "ben hears QPi(QueryResult=[20 1 Regular 0 0 0 - - - - - -] TuID=ann)"},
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

TEST(Steps, OfStaffReachTheirTargets) {
    TestServer server;
    TestClient ann{server, "ann", "MEADOW"}, ben{server, "ben", "MEADOW"}, cid{server, "cid"};
    cid.LogIn();
    for (TestClient* each : {&ann, &ben}) each->Ask({Message("RtP")});
    server.server->OpenAccount("ann")->record.playerAdminStatus = AdminStatus::Moderator;
    const auto about = [](const char* id, const TestClient& whom) { return Message(id).Add("U", whom.playerId); };
    const auto ban = [&](const TestClient& whom) {
        return about("BanPlayerFromGame", whom)
            .Add(NetStrings::BanFromGameReasonValue, "Gambling")
            .Add(NetStrings::BanFromGameDurationValue, 86400);
    };
    const struct {
        TestClient& who;
        Message step;
        const char* changes;
    } steps[] = {{ann, about("WarnPlayer", ben).Add(NetStrings::ReasonForWarning, "Spamming"),
                  "penalties/ann: warningsgiven - > Reason:Spamming.By:Player8694; penalties/ben: warnings - > "
                  "Reason:Spamming.By:PlayerD896; ben hears WarnPlayer(ReasonForWarning=Spamming)"},
                 {ann, about("WarnPlayer", cid).Add(NetStrings::ReasonForWarning, "Spamming"),
                  "penalties/ann: warningsgiven Reason:Spamming.By:Player8694 > Reason:Spamming.By:Player6119 "
                  "Reason:Spamming.By:Player8694; penalties/cid: warnings - > Reason:Spamming.By:PlayerD896; "
                  "warnings/cid: warnings - > Spamming"},
                 {ann, about("AdminKillPlayer", ben),
                  "ann hears UD(U=ben x=40 y=30 Mp1X=40 Mp1Y=30); ben hears UD(U=ben x=40 y=30 Mp1X=40 Mp1Y=30)"},
                 {ann, about("AdminKillPlayer", cid), ""},
                 {ann, ban(cid),
                  "bansgiven/ann: day - > 12 hours ago, count 0 > 1; gamebans/cid: end - > in 24 hours, reason - > "
                  "Gambling; penalties/ann: bansgiven - > Ban:Game.By:Player6119.Reason:Gambling; penalties/cid: bans "
                  "- > Ban:Game.By:PlayerD896.Reason:Gambling"},
                 {ann, ban(ben),
                  "bansgiven/ann: count 1 > 2; gamebans/ben: end - > in 24 hours, reason - > Gambling; penalties/ann: "
                  "bansgiven Ban:Game.By:Player6119.Reason:Gambling > Ban:Game.By:Player8694.Reason:Gambling "
                  "Ban:Game.By:Player6119.Reason:Gambling; penalties/ben: bans - > "
                  "Ban:Game.By:PlayerD896.Reason:Gambling; ann hears PL(U=ben Idx=2); ben hears KPl(BPl=1 "
                  "BanState=Universal BanFromGameReasonValue=Gambling T=in 24 hours WN=MEADOW)"},
                 {ben, Message("TTjW").Add("W", "MEADOW"),
                  "ben hears TTjW(races today=5 BPl=1 BanState=Universal T=in 24 hours BPUR=Gambling)"},
                 {ann, about("QPi", ben),
                  "ann hears QPi(QueryResult=[1 1 Regular 0 0 0 - 1086 0 1 - - 1 1 0 0] "
                  "QueryResult1=[Ban:Game.By:PlayerD896.Reason:Gambling] QueryResult2=[Reason:Spamming.By:PlayerD896] "
                  "TuID=ben)"},
                 {ann, about("QPi", ann),
                  "ann hears QPi(QueryResult=[1 1 Mod 0 0 0 - 1095 0 1 - - 0 0 2 2] "
                  "QueryResult3=[Ban:Game.By:Player8694.Reason:Gambling Ban:Game.By:Player6119.Reason:Gambling] "
                  "QueryResult4=[Reason:Spamming.By:Player6119 Reason:Spamming.By:Player8694] TuID=ann)"}};
    const std::regex moment(R"(\d+/\d+/\d+-[0-9:.]+ )");
    for (const auto& [who, step, changes] : steps) {
        const std::string all = who.Changes(step, {.times = true, .counters = true, .words = true});
        EXPECT_EQ(std::regex_replace(all, moment, ""), changes) << Describe(step.Document());
    }
}

// She is alone in the menu, so that nothing else uses random numbers.
TEST(Steps, OpenItemsInTheInventory) {
    TestServer server;
    TestClient ann{server, "ann"};
    ann.LogIn();
    Account& account = *server.server->OpenAccount("ann");
    account.record.inventorySlots = 200;
    account.record.gems = 10'000;
    const auto pet = std::make_shared<PetInventoryData>();
    pet->blockType = PetDog, pet->name = "Rex", pet->baseColor = 3, pet->gender = Gender::Female;
    const struct {
        Message step;
        const char* changes;
    } steps[] = {{Message("CeP").Add("BlockType", VirtualPetDog).Add(InventoryRecord(pet)),
                  "ann: PetDog 0 > 1, VirtualPetDog 1 > 0, PetDog.ownerPlayerID - > ann, PetDog.name - > Rex, "
                  "PetDog.dateOfBirthTicks - > now, PetDog.gender 0 > 1, PetDog.baseColor 0 > 3; ann hears CeP(U=ann "
                  "BlockType=VirtualPetDog S=true CDat=(BlockType=PetDog Amount=1 InventoryDataKey=(ownerPlayerID=ann "
                  "name=Rex dateOfBirthTicks=now gender=1 baseColor=3 adventureRandomizePrizeSeed=-1 health=80 "
                  "hunger=55 happiness=55 hygiene=55 obedience=50)))"},
                 {Message("OpenPresent").Add(InventoryKey(ConsumableXmasPresent)),
                  "ann: ChristmasTree 0 > 1, ConsumableXmasPresent 2 > 1; ann hears OpenPresent(S=true "
                  "IK=ConsumableXmasPresent CDat=(BlockType=ChristmasTree Amount=1))"},
                 {Message("SMiningR"),
                  "ann: ConsumableMiningToken 3 > 2, MiningIngredientTinCan 0 > 1; ann hears SMiningR(S=true rL=1 "
                  "rT=4 Amt=1 CDat=(BlockType=MiningIngredientTinCan Amount=1 InventoryType=7))"},
                 {Message("GVN").Add("VT", 1).Add("VV", 7), "ann: gV - > -1 7"},
                 {Message("IVN").Add("VT", 3).Add("VV", 7), "ann: iV - > 3 7"},
                 {Message("SdQ").Add(NetStrings::QuestIDKey, 0),
                  "ann: previousThreeDailyQuestIdsKey - > crossbreed, dailyQuestIdListKey - - - > crossbreed - -, "
                  "crossbreedtrackQuestStepProgress - > 0; ann hears SdQ(QuestIDKey=6)"},
                 {Message("DdQ").Add(NetStrings::QuestIDKey, 0),
                  "ann: dailyQuestNextAvailListKey[0] - > in 4 hours, dailyQuestIdListKey crossbreed - - > - - -, "
                  "crossbreedtrackQuestStepProgress 0 > -; ann hears DdQ()"}};
    for (const auto& [step, changes] : steps) {
        Random::Seed(1);
        EXPECT_EQ(ann.Changes(step, {.times = true, .counters = true, .words = true}), changes)
            << Describe(step.Document());
    }
}
