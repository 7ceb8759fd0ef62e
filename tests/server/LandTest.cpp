// What land owners can decide, whatever clients claim.
#include "base/Files.h"
#include "localserver/Limits.h"
#include "localserver/answers/Items.h"
#include "model/config/blocks/BlockTable.h"
#include "model/config/rules/PlacedBlocks.h"
#include "model/data/DailyQuest.h"
#include "model/items/Containers.h"
#include "model/items/Locks.h"
#include "model/items/Machines.h"
#include "model/items/Portals.h"
#include "model/items/Rules.h"
#include "model/items/SmallRecords.h"
#include "model/transport/BrindleTime.h"
#include "tests/server/TestClient.h"
#include "tests/support/Lowered.h"

using enum BlockType;

namespace {
class Land : public testing::Test {
protected:
    Land() { anna.Ask({}); }
    ::World& World() const { return server.server->FindRoom("MEADOW")->world; }
    Vector2i Place(BlockType type, Vector2i besideEntrance) {
        const Vector2i p = World().playerStartPosition + besideEntrance;
        anna.Ask({Message("SB").Add(p).Add("BlockType", type)});
        EXPECT_EQ(World().GetBlockType(p), type);
        return p;
    }
    template <class Record>
    const Record& At(Vector2i p) const {
        return *As<Record>(World().GetWorldItemData(p));
    }

    TestServer server;
    TestClient anna{server, "anna", "MEADOW"}, ben{server, "ben", "MEADOW"};
};
}  // namespace

TEST_F(Land, PasswordsOpenPortalsAndAreNotStoredInTheWorld) {
    const Lowered<double> untilNextGuess{Limits::timeForGuesses, 3600};  // each guess is slow on a busy machine
    Place(LockWorld, {-1, 1});
    const Vector2i p = Place(PortalPassword, {1, 1});
    const auto tries = [&](const char* password) {
        return ben.Ask(Message("PPa").Add(p).Add("Pw", password), "PPa")["S"].boolValue();
    };
    ben.Ask({Message("PortalPassChange").Add(p).Add("Pw", "mine")});
    EXPECT_FALSE(At<PortalPasswordData>(p).hasPassword) << "Ben isn't allowed to set it";
    anna.Ask({Message("PortalPassChange").Add(p).Add("Pw", "cats")});
    for (int i = 0; i < 100 && !At<PortalPasswordData>(p).hasPassword; i++) anna.Ask();  // hashing takes a while
    EXPECT_TRUE(At<PortalPasswordData>(p).hasPassword);
    EXPECT_FALSE(tries("dogs"));
    EXPECT_FALSE(tries(""));
    EXPECT_TRUE(tries("cats"));
    const std::string longest(15, 'x');
    anna.Ask({Message("PortalPassChange").Add(p).Add("Pw", longest + "x")});
    EXPECT_TRUE(tries("cats")) << "the longer password was refused";
    ben.Heard();
    anna.Ask({Message("PortalPassChange").Add(p).Add("Pw", longest)});
    ben.Await("WIU");
    EXPECT_TRUE(tries(longest.c_str()));
    EXPECT_FALSE(tries("cats")) << "the password has changed";
    for (const char* guess : {"bats", "hats", "mats", "rats"}) EXPECT_FALSE(tries(guess));
    EXPECT_EQ(ben.Ask(Message("PPa").Add(p).Add("Pw", longest), "PPa")[NetStrings::ErrorReason].stringValue(),
              "TOO_MANY_FAILED_LOGINS")
        << "and not that the right one is wrong";
    server.server->Save();
    for (const auto& file : std::filesystem::recursive_directory_iterator(server.folder))
        if (file.is_regular_file()) {
            EXPECT_THAT(*ReadTextFile(file), testing::Not(testing::HasSubstr("cats"))) << file.path();
        }
    EXPECT_THAT(anna.Changes(Message("PortalPassChange").Add(p).Add("Pw", ""), {.told = true}),
                testing::AllOf(testing::HasSubstr("(1,1).hasPassword true > false"),
                               testing::EndsWith("; anna hears WIU; ben hears WIU")));
    EXPECT_TRUE(tries("anything"));
}

TEST_F(Land, AGuestBookTakesOneEntryFromEachVisitor) {
    Place(LockWorld, {-1, 1});
    const Vector2i p = Place(GuestBook, {1, 1});
    const auto ask = [&](TestClient& client, const char* id, int index = 0, const std::string& writer = "") {
        const Message request = Message(id).Add(p).Add("msg", "Hello").Add("Idx", index).Add("TuID", writer);
        return client.Ask(request, id)["S"].boolValue();
    };
    EXPECT_FALSE(ask(anna, "AddGB")) << "owners can't sign their own book";
    EXPECT_TRUE(ben.Ask(Message("TTSWi").Add(p), "TTSWi")["S"].boolValue()) << "he may open it";
    EXPECT_TRUE(ask(ben, "AddGB"));
    EXPECT_FALSE(At<IGuestBook>(p).IsEntryApprovedAtIndex(0));
    EXPECT_FALSE(ask(ben, "AddGB"));
    EXPECT_FALSE(ask(ben, "AcceptGB", 0, ben.playerId));
    EXPECT_FALSE(ask(anna, "RmGB", 0, "somebody"));
    EXPECT_FALSE(ask(anna, "RmGB", -1, ben.playerId));
    EXPECT_TRUE(ask(anna, "AcceptGB", 0, ben.playerId));
    EXPECT_TRUE(At<IGuestBook>(p).IsEntryApprovedAtIndex(0));

    const BSONObject looks = anna.Ask(Message("GBInfos").Add(p), "GBInfos");
    EXPECT_EQ(looks["fIDs"].stringListValue(), std::vector{ben.playerId});
    const PlayerData shown(looks["FPDs0"].binaryValue(), true), all(looks["FPDs0"].binaryValue());
    EXPECT_EQ(shown.hotSpotsBlockTypes, server.server->OpenAccount("ben")->record.hotSpotsBlockTypes);
    EXPECT_EQ(all.inventory.Count(), 0);

    BSONObject forged = At<IGuestBook>(p).GetAsBSON();
    forged.Set("messages", std::vector<std::string>{"I love Anna"});
    anna.Ask({Message("WIU").Add("WiB", forged).Add(p).Add("PT", 1)});
    EXPECT_EQ(At<IGuestBook>(p).GetMessageAtIndex(0), "Hello");
    EXPECT_TRUE(ask(anna, "RmGB", 0, ben.playerId));
    EXPECT_EQ(At<IGuestBook>(p).GetEntryCount(), 0);
}

TEST_F(Land, AGuestBookHasTwentyEntriesAndOnlyLosesRejectedOnes) {
    Place(LockWorld, {-1, 1});
    const Vector2i p = Place(GuestBook, {1, 1});
    auto& book = *As<IGuestBook>(World().GetWorldItemData(p));
    const auto fill = [&](int count) {
        book.playerIds.clear(), book.messages.clear(), book.timestamps.clear(), book.approved.clear();
        for (int i = 0; i < count; i++) {
            book.playerIds.push_back("guest" + std::to_string(i));
            book.messages.push_back("I am " + std::to_string(i));
            book.timestamps.push_back(i);
            book.approved.push_back(i % 2);
        }
    };
    const auto writes = [&](const std::string& text) {
        return ben.Ask(Message("AddGB").Add(p).Add("msg", text), "AddGB")["S"].boolValue();
    };
    fill(20);
    EXPECT_FALSE(writes("Hello"));
    fill(19);
    EXPECT_FALSE(writes(""));
    book.locked = true;
    EXPECT_FALSE(writes("Hello"));
    book.locked = false;
    EXPECT_TRUE(writes("Hello"));

    const auto decide = [&](const char* id, int index, const std::string& writer) {
        return anna.Ask(Message(id).Add(p).Add("Idx", index).Add("TuID", writer), id);
    };
    const Message report = Message("RpGB").Add(p).Add("Idx", 19).Add("TuID", ben.playerId);
    EXPECT_THAT(anna.Changes(report), testing::HasSubstr("Hello"));
    EXPECT_EQ(book.GetEntryCount(), 20) << "a reported entry stays until somebody decides";
    auto approved = book.approved;
    approved[19] = 1;
    const Message accept = Message("AcceptGB").Add(p).Add("Idx", 19).Add("TuID", ben.playerId);
    EXPECT_THAT(anna.Changes(accept, {.told = true}), testing::EndsWith("anna hears AcceptGB; ben hears WIU"));
    EXPECT_EQ(book.approved, approved);
    EXPECT_TRUE(decide("RejectGB", 4, "guest4")["S"].boolValue());
    EXPECT_FALSE(decide("RejectGB", 4, "guest4")["S"].boolValue());
    EXPECT_EQ(book.GetEntryCount(), 19);
    EXPECT_EQ(std::tuple(book.GetPlayerIDAtIndex(4), book.GetMessageAtIndex(4), book.GetTimestampAtIndex(4),
                         book.IsEntryApprovedAtIndex(4)),
              std::tuple("guest5", "I am 5", 5, true));
    EXPECT_EQ(book.GetMessageAtIndex(18), "Hello");
}

TEST_F(Land, ListsShowTheFacesOfTheirPlayers) {
    PlayerData& his = server.server->OpenAccount("ben")->record;
    const auto looks = [&] {
        const BSONObject answer = anna.Ask(
            Message("GLRLPD").Add("GLRLPDU", std::vector<std::string>{"nobody", ben.playerId}).Add(Vector2i{1, 1}),
            "GLRLPD");
        EXPECT_EQ(answer["fIDs"].stringListValue(), std::vector{ben.playerId});
        const PlayerData shown(answer["FPDs0"].binaryValue(), true);
        return fmt::format("{} of {} with skin {}, face {}, gender {}", answer["FRNs"].stringListValue().at(0),
                           shown.clanName, shown.skinColorIndex, shown.defaultFaceAnimationIndex, int(shown.gender));
    };
    his.skinColorIndex = 5, his.defaultFaceAnimationIndex = 3, his.gender = Gender::Female, his.clanName = "Foxes";
    EXPECT_EQ(looks(), server.server->OpenAccount("ben")->name + " of Foxes with skin 5, face 3, gender 1");
    his.playerAdminStatus = AdminStatus::Moderator, his.adminWantsToGoUndercoverMode = true;
    his.adminsNameOnUndercoverMode = "Nobody";
    EXPECT_EQ(looks(), "Nobody of  with skin 5, face 3, gender 1") << "otherwise everybody could recognise him";
}

TEST_F(Land, TheServerMeasuresTheAreaOfALock) {
    const Vector2i p = Place(LockSmall, {1, 1});
    World().SetBlock(Granite, p + Vector2i{1, 0});
    const std::size_t covered = At<ILockSmall>(p).lockMapPoints.size();
    const auto claim = [&](bool onlyBuilt) {
        BSONObject wish = At<ILockSmall>(p).GetAsBSON();
        wish.Set("ignoreEmptyArea", onlyBuilt);
        wish.Set("lockMapPoints", std::vector<Vector2i>(500, Vector2i{3, 3}));
        anna.Ask({Message("WIU").Add("WiB", wish).Add(p).Add("PT", 1)});
        return At<ILockSmall>(p).lockMapPoints.size();
    };
    EXPECT_GT(covered, 1u);
    EXPECT_EQ(claim(false), covered);
    EXPECT_THAT(claim(true), testing::AllOf(testing::Gt(1u), testing::Lt(covered)));
    EXPECT_EQ(claim(false), covered) << "its own tiles must not count as taken";
    const std::size_t built = claim(true);
    while (TakesMore(*server.server->FindRoom("MEADOW"), 0, 1)) continue;
    EXPECT_EQ(claim(false), built) << "the world is full, but the land stays locked";
}

TEST_F(Land, LocksCanBeExchanged) {
    Account& account = *server.server->OpenAccount("anna");
    const auto change = [&](const char* id, BlockType wanted) {
        const BSONObject answer =
            anna.Ask(Message(id).Add("IK", InventoryKey::InventoryKeyToInt(InventoryKey(wanted))), id);
        return PickUpResult(answer["PR"].int32Value()) == PickUpResult::All;
    };
    const int before = account.record.GetCount(InventoryKey(LockWorld));
    EXPECT_FALSE(change("CLock", LockPlatinum)) << "she has too few";
    EXPECT_TRUE(change("DLock", LockPart));
    EXPECT_EQ(account.record.GetCount(InventoryKey(LockPart)), 100);
    EXPECT_TRUE(change("CLock", LockWorld));
    EXPECT_EQ(account.record.GetCount(InventoryKey(LockWorld)), before);
    EXPECT_EQ(account.record.GetCount(InventoryKey(LockPart)), 0);
}

TEST_F(Land, OnlyTheOwnerCanUpgradeABeginnersLock) {
    Account& account = *server.server->OpenAccount("anna");
    const Vector2i p = Place(LockWorldNoob, {-1, 1});
    const auto upgrade = [&](TestClient& client) {
        return client.Ask(Message("UpgradeNoobLock").Add(p), "UpgradeNoobLock");
    };
    EXPECT_FALSE(upgrade(ben)["S"].boolValue());
    EXPECT_EQ(World().GetBlockType(p), LockWorldNoob);
    account.record.gems = 3499;
    EXPECT_FALSE(upgrade(anna)["S"].boolValue());
    account.record.gems = 3500;
    EXPECT_EQ(anna.Changes(Message("UpgradeNoobLock").Add(p), {.told = true}),
              "anna: gems 3500 > 0; MEADOW: (-1,1) LockWorldNoob > LockWorld; anna hears UpgradeNoobLock SB WIU UdQ A; "
              "ben hears SB WIU");
    EXPECT_EQ(At<LockData>(p).playerWhoOwnsLockId, anna.playerId);
    EXPECT_FALSE(upgrade(anna)["S"].boolValue()) << "it is already upgraded";
}

TEST_F(Land, DiplomasShowOnlyEarnedAchievements) {
    server.server->OpenAccount("anna")->record.achievementState.SetLocalAchievementLevel(Achievement::GemFarmer, 2);
    const Vector2i p = Place(Diploma, {1, 1});
    const std::string& name = server.server->OpenAccount("anna")->name;
    const auto choose = [&](Achievement achievement) {
        return anna.Changes(Message("UpdateDip").Add("AT", int(achievement)).Add(p));
    };
    for (int time = 0; time < 2; time++) {
        EXPECT_THAT(choose(Achievement::GemFarmer),
                    testing::EndsWith(" > 4, (1,1).stars 0 > 2, (1,1).playerName - > " + name));
        EXPECT_EQ(choose(Achievement::Slayer), "");
        EXPECT_EQ(choose(Achievement::Total),
                  "MEADOW: (1,1).achievementType 4 > 0, (1,1).stars 2 > 0, (1,1).playerName " + name + " > -");
    }
}

TEST_F(Land, RadiosAreHeardInOtherWorldsOnTheSameFrequency) {
    const Vector2i p = Place(AmateurRadio, {1, 1});
    As<IFrequencyItem>(World().GetWorldItemData(p))->SetFrequency(955);
    ben.Enter("ELSEWHERE");
    const auto say = [&](int frequency) {
        return anna.Changes(Message("FRQM").Add("FRQ", frequency).Add("msg", "hello").Add(p), {.words = true});
    };
    EXPECT_EQ(say(955), "") << "she has just started playing";
    server.server->OpenAccount("anna")->record.xpLevel = 30;
    EXPECT_EQ(say(1000), "");
    EXPECT_EQ(say(955), "ben hears FRQM(CmB=(nick=" + server.server->OpenAccount("anna")->name +
                            " userID=anna channel=955 channelIndex=3 message=hello time=now))");
    EXPECT_EQ(say(955), "") << "she has just sent a message";
}

TEST_F(Land, AWellTakesACoinAndMayReturnMore) {
    const Vector2i p = Place(FantasyWell, {1, 1});
    Account& account = *server.server->OpenAccount("anna");
    const auto well = [&]() -> IChange& { return *As<IChange>(World().GetWorldItemData(p)); };
    const auto toss = [&](int coins) {
        return anna.Ask(Message("DBC").Add(p).Add("IK", 0).Add("BCAmt", coins), "DBC");
    };
    account.record.bc = 0;
    EXPECT_FALSE(toss(1)["S"].boolValue());
    account.record.bc = 100;
    EXPECT_FALSE(toss(-5)["S"].boolValue());
    EXPECT_EQ(account.record.bc, 100);
    account.record.AddDailyQuest(DailyQuestGiver::questList.FindQuest("well"), 0);
    const auto counted = [&] { return account.record.dailyQuests[0].currentQuest->GetProgressCurrentValue(); };
    std::set<bool> outcomes;
    const int goal = account.record.dailyQuests[0].currentQuest->GetProgressMaxValue();
    while (outcomes.size() < 2 || counted() < goal) {
        const int wins = counted();
        const int before = account.record.bc;
        BSONObject answer;
        EXPECT_THAT(server.Changes([&] { answer = toss(1); }, {.times = true}),
                    testing::HasSubstr("(1,1).activatedStartTimeInTicks - > now"));
        const int won = answer["BCAmt"].int32Value();
        ASSERT_TRUE(answer["S"].boolValue());
        ASSERT_EQ(account.record.bc, before - 1 + won);
        ASSERT_EQ(ben.Await("DBC")["BCAmt"].int32Value(), won);
        well().activatedStartTimeInTicks += TimeSpan::ticksPerHour;  // however slow the machine is
        ASSERT_FALSE(toss(1)["S"].boolValue()) << "the well has to rest";
        ASSERT_EQ(account.record.bc, before - 1 + won);
        well().activatedStartTimeInTicks = 0;
        ASSERT_EQ(counted(), std::min(goal, wins + (won > 0)));
        outcomes.insert(won > 0);
    }
}

TEST_F(Land, ASwordCanRarelyBePulledOutOfItsStone) {
    Place(LockWorld, {-1, 1});
    const Vector2i p = World().playerStartPosition + Vector2i{1, 1};
    World().SetBlock(FantasySwordInStone, p);
    anna.Ask({});
    PlayerData& player = server.server->OpenAccount("anna")->record;
    const InventoryKey sword(ConfigData::GetPrizeBlockTypeByChangeBlock(FantasySwordInStone));
    const auto pull = [&](TestClient& client) { return client.Changes(Message("PullSwordInStone").Add(p)); };
    EXPECT_EQ(pull(ben), "") << "the land is hers";
    for (bool isOut = false; !isOut;) {
        const int swords = player.GetCount(sword), experience = player.xpAmount;
        anna.Ask({Message("PullSwordInStone").Add(p)});
        isOut = ben.Await("PullSwordInStone")["S"].boolValue();
        ASSERT_EQ(player.GetCount(sword), swords + isOut);
        ASSERT_EQ(player.xpAmount, experience + 50 * isOut);
        ASSERT_EQ(pull(anna), "") << "the stone has to rest";
        As<IChange>(World().GetWorldItemData(p))->activatedStartTimeInTicks = 0;
    }
}

// If the owner stays away, world locks last for a year, area locks for 90 days and beginners' locks for 30 days.
TEST_F(Land, ReturningInTimeKeepsTheLocks) {
    const DateTime begin = BrindleTime::Get();
    const auto waitUntil = [&](int day) { BrindleTime::SetTimeOffset(begin.AddDays(day), 0, 0); };
    const Vector2i lock = Place(LockWorld, {-1, 1});
    const auto isBroken = [&] {
        for (int i = 0; i < 60 && World().GetBlockType(lock) == LockWorld; i++) {
            ben.Ask({Message("HB").Add(lock)});
            server.server->FindSession(ben.playerId)->DoDeeds(1);
        }
        return World().GetBlockType(lock) != LockWorld;
    };
    waitUntil(300);
    EXPECT_THAT(anna.Changes(Message("RtP"), {.told = true}), testing::EndsWith("anna hears WIU; ben hears WIU"));
    anna.Ask(Message("LW"), "LW");
    waitUntil(400);
    EXPECT_FALSE(isBroken());
    waitUntil(300 + 366);
    EXPECT_TRUE(isBroken());
    BrindleTime::SetTimeOffset(DateTime::UtcNow(), 0, 0);
}

// A second one near another door would otherwise announce rules that it doesn't make.
TEST_F(Land, RuleRobotsOfAKindAlwaysAgree) {
    Place(LockWorld, {-1, 1});
    server.server->OpenAccount("anna")->Add(InventoryKey(RuleBot), 2);
    const auto allow = [&](Vector2i robot, const char* rule) {
        BSONObject rules = At<IRule>(robot).GetAsBSON();
        rules.Set(rule, true);
        anna.Ask({Message("WIU").Add("WiB", rules).Add(robot)});
    };
    const Vector2i first = Place(RuleBot, {1, 1});
    allow(first, "isRocketAllowed");
    const Vector2i second = Place(RuleBot, {2, 1});
    EXPECT_TRUE(At<IRule>(second).isRocketAllowed);
    allow(second, "isDoubleJumpAllowed");
    for (const Vector2i robot : {first, second})
        EXPECT_TRUE(At<IRule>(robot).isRocketAllowed && At<IRule>(robot).isDoubleJumpAllowed);
    EXPECT_NE(At<IRule>(first).itemId, At<IRule>(second).itemId);

    As<IRule>(World().GetWorldItemData(second))->isRocketAllowed = false;  // as in older worlds
    server.server->OpenAccount("anna")->Add(InventoryKey(WoodenBackground), 1);
    anna.Ask({Message("SBB").Add(first).Add("BlockType", WoodenBackground)});
    EXPECT_EQ(World().GetBlockBackgroundType(first), WoodenBackground);
    EXPECT_TRUE(At<IRule>(first).isRocketAllowed) << "wallpaper behind a robot leaves its rules alone";
}

// Rules hold in the whole world.
TEST_F(Land, FriendsWithAPlotCannotSetTheRules) {
    Place(LockWorld, {-1, 1});
    server.server->OpenAccount("anna")->Add(InventoryKey(RuleBot), 1);
    const Vector2i lock = Place(LockSmall, {1, 1}), robot = Place(RuleBot, {2, 1}), free = lock + Vector2i{0, 1};
    auto& plot = *As<ILockSmall>(World().GetWorldItemData(lock));
    plot.lockMapPoints = {lock, robot, free};
    plot.playersWhoHaveAccessToLock = {ben.playerId + ";BEN"};
    const auto putUp = [&](BlockType type) {
        ben.Ask({Message("SB").Add(free).Add("BlockType", type)});
        return World().GetBlockType(free) == type;
    };
    const auto allowRockets = [&](TestClient& client) {
        BSONObject rules = At<IRule>(robot).GetAsBSON();
        rules.Set("isRocketAllowed", true);
        client.Ask({Message("WIU").Add("WiB", rules).Add(robot)});
        return World().ruleDataHelper->isRocketAllowed;
    };
    EXPECT_FALSE(putUp(RuleBot));
    EXPECT_FALSE(allowRockets(ben));
    EXPECT_TRUE(putUp(SoilBlock)) << "he may build there";
    World().lockWorldDataHelper->playersWhoHaveAccessToLock = plot.playersWhoHaveAccessToLock;
    EXPECT_TRUE(allowRockets(ben)) << "he has rights to the whole world";
}

TEST_F(Land, RulesForClothesApplyToVisitors) {
    using Slot = AnimationHotSpots;
    Account& his = *server.server->OpenAccount("ben");
    const auto worn = [&](Slot slot) { return his.record.hotSpotsBlockTypes[slot]; };
    for (const BlockType item :
         {WingsButterfly, WeaponSwordLaserGreen, WeaponUmbrellaPink, WeaponWiringTool, MountFlyingJetRed})
        his.Add(InventoryKey(item), 1);
    const auto wear = [&](BlockType item) { ben.Ask({Message("WeOwC").Add("hBlock", item)}); };
    const auto arrive = [&] {
        ben.Ask(Message("LW"), "LW");
        ben.Ask(Message("TTjW").Add("W", "MEADOW"), "TTjW");
        ben.world = ben.Ask(Message("Gw").Add("W", "MEADOW"), "Gw");
        ben.Ask({Message("rOP"), Message("RtP")});
        return ben.world.ContainsKey(NetStrings::ResetHotSpots) ? ben.world[NetStrings::ResetHotSpots].int32ListValue()
                                                                : std::vector<std::int32_t>();
    };
    Place(LockWorld, {-1, 1});
    wear(WingsButterfly), wear(WeaponSwordLaserGreen);
    EXPECT_EQ(std::pair(worn(Slot::Back), worn(Slot::TopArmItem)), std::pair(WingsButterfly, WeaponSwordLaserGreen));
    EXPECT_THAT(arrive(), testing::IsEmpty());

    // A new robot forbids everything it can.
    const Vector2i robot = Place(RuleBot, {1, 1});
    server.Pass("MEADOW", 1);
    EXPECT_EQ(ben.Await("RChng")[NetStrings::ResetHotSpots].int32ListValue(), std::vector{int(Slot::Back)});
    EXPECT_EQ(std::pair(worn(Slot::Back), worn(Slot::TopArmItem)), std::pair(None, WeaponSwordLaserGreen));
    EXPECT_EQ(anna.Await("WeC")["hIndex"].int32Value(), int(Slot::Back)) << "others see the change";
    wear(WingsButterfly);
    EXPECT_EQ(ben.Await("CWeOwC")[NetStrings::ResetHotSpots].int32ListValue(), std::vector{int(Slot::Back)});
    EXPECT_EQ(worn(Slot::Back), None);
    ben.Ask({Message("WeC").Add("hIndex", Slot::Back).Add("hBlock", WingsButterfly)});
    EXPECT_EQ(worn(Slot::Back), None) << "this request can't put on clothes";
    wear(WeaponUmbrellaPink);
    EXPECT_EQ(worn(Slot::TopArmItem), None) << "umbrellas glide";
    wear(WeaponSwordLaserGreen);

    // The owner allows the jumps, but forbids weapons.
    BSONObject rules = At<IRule>(robot).GetAsBSON();
    for (const char* jump : {"isDoubleJumpAllowed", "isTripleJumpAllowed", "isParachuteAllowed"}) rules.Set(jump, true);
    anna.Ask({Message("WIU").Add("WiB", rules).Add(robot)});
    wear(WingsButterfly);
    EXPECT_EQ(worn(Slot::Back), WingsButterfly);
    server.server->OpenAccount("anna")->Add(InventoryKey(RuleBotWeapon), 1);
    Place(RuleBotWeapon, {2, 1});
    server.Pass("MEADOW", 1);
    BSONObject news;
    do news = ben.Await("RChng");
    while (!news.ContainsKey(NetStrings::ResetWeaponHotSpot));
    EXPECT_EQ(worn(Slot::TopArmItem), None);
    wear(WeaponWiringTool);
    EXPECT_EQ(worn(Slot::TopArmItem), WeaponWiringTool) << "a tool";
    EXPECT_LE(ConfigData::GetBattleDamage(WeaponWiringTool), ConfigData::GetBattleDamage(None)) << "not a weapon";

    // The rules also apply to players who arrive later.
    his.Wear(WeaponSwordLaserGreen);
    EXPECT_THAT(arrive(), testing::IsEmpty());
    EXPECT_TRUE(ben.world[NetStrings::ResetWeaponHotSpot].boolValue());
    EXPECT_EQ(worn(Slot::TopArmItem), None);
    // Mounts are forbidden unless a robot allows them.
    his.Wear(MountFlyingJetRed);
    EXPECT_THAT(arrive(), testing::UnorderedElementsAre(int(Slot::Back), int(Slot::Mount)));
    EXPECT_EQ(worn(Slot::Mount), None);
}
