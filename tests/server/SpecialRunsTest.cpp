// Runs through worlds that the server generates: what they cost, who wins, and that nobody gets undeserved rewards.
#include "base/Random.h"
#include "localserver/Course.h"
#include "localserver/Happenings.h"
#include "localserver/Options.h"
#include "localserver/answers/RunEnemies.h"
#include "model/config/rules/Inventory.h"
#include "model/config/rules/Minigames.h"
#include "model/data/DailyQuest.h"
#include "model/data/EventDates.h"
#include "model/data/QuestGivers.h"
#include "model/items/Containers.h"
#include "model/items/Doors.h"
#include "model/player/PerkData.h"
#include "model/transport/BrindleTime.h"
#include "model/world/PositionConversions.h"
#include "tests/server/TestClient.h"

namespace {
class SpecialRuns : public testing::Test {
protected:
    SpecialRuns() { ServerOption::Set("--wait", "0.1"); }

    static void BeatAll(Session& session) {
        auto& enemies = session.room->Of<Enemies>();
        while (!enemies.All().empty()) {
            Enemy& enemy = *enemies.Find(enemies.All().begin()->first);
            enemies.Strike(enemy, &session, enemy.body.health);
        }
    }
    static void MoveTo(TestClient& client, Vector2i p) {
        client.Ask({Message("mP")
                        .Add("x", double(tileSize * float(p.x)))
                        .Add("y", double(tileSize * (float(p.y) - 0.5f)))
                        .Add("a", 0)
                        .Add("d", 0)});
    }
    // Moves step by step, as the server doesn't allow jumps.
    void FlyTo(TestClient& client, Vector2i p) {
        while (server.server->FindSession(client.playerId)->MapPoint() != p) MoveTo(client, p);
    }
    static int Ask(TestClient& client, const char* world = "JETRACE") {
        return client.Ask(Message("TTjW").Add("W", world), "TTjW")["JR"].int32Value();
    }
    static void Begin(TestClient& client, const char* world = "JETRACE") {
        client.Ask(Message("Gw").Add("eID", "").Add("W", world), "Gw");
        client.Ask(Message("rOP"), "rOP");
        client.Ask(Message("rAI"), "rAI");
        client.Ask({Message("RtP")});
    }
    static BSONObject AwaitRun(TestClient& client, int event) {
        for (int i = 0; i < 50; i++)
            if (const BSONObject news = client.Await("SWD"); news["SWDe"].int32Value() == event) return news;
        throw std::runtime_error("that didn't happen");
    }
    // In MEADOW, next to the entrance, where the client is.
    void OpenPortal(TestClient& client, BlockType type, const char* opens) {
        World& meadow = server.server->FindRoom("MEADOW")->world;
        const Vector2i p = meadow.playerStartPosition + Vector2i{1, 0};
        meadow.SetBlock(BlockType::None, p);
        meadow.SetBlock(type, p);
        client.Ask({Message(opens).Add(p)});
    }
    void Stand(const TestClient& client, Vector2i p) {
        server.server->FindSession(client.playerId)->position = {float(p.x) * tileSize, (float(p.y) - 0.5f) * tileSize};
    }
    static void JoinClan(PlayerData& player) {  // at the highest level
        player.clanId = 7;
        player.clanMemberRank = ClanMemberRank::Member;
        player.clanMemberLevel = 10;
    }
    static int Held(TestServer& server, const TestClient& client, BlockType type) {
        return server.server->FindAccount(client.playerId)->record.GetCount(InventoryKey(type));
    }
    TestServer server;
};
}  // namespace

TEST_F(SpecialRuns, ARaceIsOnlyWonBehindTheFinishingLine) {
    ServerOption::Set("--wait", "1");  // gives the second player time to join, even on a busy machine
    TestClient anna{server, "anna", "MEADOW"}, ben{server, "ben", "MEADOW"};
    for (TestClient* each : {&anna, &ben}) {
        EXPECT_NE(Ask(*each), 0);  // knowing the name isn't enough
        each->Enter("HANGAR");
        EXPECT_NE(Ask(*each), 0);  // nor is being in the hangar, away from the counter
        MoveTo(*each, server.server->FindRoom("HANGAR")->world.playerStartPosition + Vector2i{4, 0});
        ASSERT_EQ(Ask(*each), 0);
    }
    ASSERT_EQ(server.server->runs.size(), 1u);
    World& world = server.server->runs.front().world;
    const Vector2i start = world.playerStartPosition,
                   line = world.GetMapPointsOfBlockType(BlockType::JetRaceFinishline)[0];
    Vector2i gate;
    for (gate = {30, 1}; !ConfigData::IsBlockJetRaceAwardGate(world.GetBlockType(gate));)
        gate = gate.y < 12 ? Vector2i{gate.x, gate.y + 1} : Vector2i{gate.x + 1, 1};
    for (TestClient* each : {&anna, &ben}) Begin(*each);
    const auto finish = [&](TestClient& client, Vector2i p) {
        client.Ask({Message("JRF").Add(p)});
        return AwaitRun(client, 4);
    };
    EXPECT_EQ(AwaitRun(anna, 1)["WCSD"].int32ListValue().at(2), line.x) << "the length of the race";
    const BSONObject begun = AwaitRun(anna, 2);
    EXPECT_EQ(begun["fIDs"].stringListValue().size(), 2u);
    for (const Vector2i p : world.GetMapPointsOfBlockType(BlockType::JetRaceForcefieldStart))
        EXPECT_TRUE(As<IDisappearingBlock>(world.GetWorldItemData(p))->isOpen);

    EXPECT_FALSE(finish(anna, start)["S"].boolValue());
    EXPECT_FALSE(finish(anna, line + Vector2i{3, 0})["S"].boolValue());  // too far away
    anna.Ask({Message("JRA").Add(gate)});
    const BlockType token = ConfigData::GetJetRaceRewardBlockTypeByAwardGateBlockType(world.GetBlockType(gate));
    EXPECT_EQ(Held(server, anna, token), 0);
    for (TestClient* each : {&anna, &ben}) {
        FlyTo(*each, gate);
        each->Ask({Message("JRA").Add(gate), Message("JRA").Add(gate)});
        EXPECT_EQ(Held(server, *each, token), ConfigData::GetCoinsByAwardGateBlockType(world.GetBlockType(gate)));
        EXPECT_EQ(server.server->FindAccount(each->playerId)->record.xpAmount,
                  ConfigData::GetXPByAwardGateBlockType(world.GetBlockType(gate)));
    }

    ben.Ask({Message("PDC").Add(start)});
    EXPECT_EQ(AwaitRun(anna, 3)["TID"].stringValue(), ben.playerId);
    Stand(ben, line + Vector2i{3, 0});
    EXPECT_EQ(ben.Changes(Message("JRF").Add(line + Vector2i{3, 0})), "") << "he has lost";
    Stand(anna, line - Vector2i{20, 0});  // ahead of the saw
    FlyTo(anna, line + Vector2i{3, 0});
    const Message arrive = Message("JRF").Add(line + Vector2i{3, 0});
    server.server->FindAccount(anna.playerId)->record.AddDailyQuest(DailyQuestGiver::questList.FindQuest("race"), 0);
    EXPECT_EQ(anna.Changes(arrive, {.counters = true}),
              "anna: JetRaceCrestGold 0 > 1, achievementCurrentValues[46] 0 > 1, racetrackQuestStepProgress 0 > 1");
    EXPECT_EQ(anna.Changes(arrive), "") << "only once";
    EXPECT_EQ(server.server->FindAccount(ben.playerId)->record.jetRaceDailyRunsCount, 1);

    for (TestClient* each : {&anna, &ben}) each->Enter("HANGAR");
    EXPECT_TRUE(server.server->runs.empty());
}

TEST_F(SpecialRuns, TenPlayersAtMostShareARun) {
    std::vector<std::unique_ptr<TestClient>> clients;
    for (int i = 0; i < 12; i++) {
        TestClient& client = *clients.emplace_back(std::make_unique<TestClient>(server, "player" + std::to_string(i)));
        client.LogIn();
        client.Enter("MEADOW");
    }
    for (const auto& client : clients) ASSERT_EQ(Ask(*client, "NETHERWORLD"), 0);
    std::vector<std::size_t> sizes;
    for (const Room& run : server.server->runs) sizes.push_back(run.players.size());
    EXPECT_THAT(sizes, testing::ElementsAre(10u, 2u));
}

TEST_F(SpecialRuns, TheNetherOpensItsExitForAllKeys) {
    TestClient anna{server, "anna"};
    anna.LogIn();
    PlayerData& record = server.server->FindAccount(anna.playerId)->record;
    record.AddItemToInventory(InventoryKey(BlockType::ConsumableRedScroll), 2);
    const auto deeds = [&] {
        const auto count = [&](Achievement each) { return record.achievementState.GetAchievementAmount(each); };
        return std::tuple(count(Achievement::Nether), count(Achievement::Pacifist), count(Achievement::Untouchable));
    };
    for (const bool fights : {true, false}) {
        SCOPED_TRACE(fights ? "a fighter" : "in peace");
        anna.Enter("MEADOW");
        ASSERT_EQ(Ask(anna, "NETHERWORLD"), 0);
        Begin(anna, "NETHERWORLD");
        AwaitRun(anna, 2);
        Session& session = *server.server->FindSession(anna.playerId);
        World& world = session.room->world;
        const Vector2i exit = world.GetMapPointsOfBlockType(BlockType::NetherExit).at(0);
        const auto leave = [&](Vector2i from) {
            Stand(anna, from);
            anna.Ask({Message("NWE").Add(exit)});
            return AwaitRun(anna, 4)["S"].boolValue();
        };
        int found = 150, experience = 250;  // at the exit
        if (fights) {
            auto& enemies = session.room->Of<Enemies>();
            Enemy& enemy = *enemies.Find(enemies.All().begin()->first);
            enemies.Strike(enemy, &session, enemy.body.health);
            const BSONObject beaten = AwaitRun(anna, 8);
            EXPECT_FALSE(beaten.ContainsKey(NetStrings::HealthBarValue)) << "she isn't a vampire";
            found += beaten["GAmt"].int32Value();
            experience += beaten["XP"].int32Value();
            record.health--;
            RoomClock::RunAll(*session.room);
            record.health++;
        }
        const int gems = record.gems, before = record.xpAmount;
        for (int keys = 1; !world.collectables.empty(); keys++) {
            EXPECT_FALSE(leave(exit));
            const CollectableData key = world.collectables.front();
            Stand(anna, key.mapPoint);
            anna.Ask({Message("C").Add(CollectableData::idKey, key.id)});
            AwaitRun(anna, 9);
            const BSONObject shown = anna.Await("WIU");
            EXPECT_EQ(shown["WiB"]["collectedKeysCount"].int32Value(), keys);
            EXPECT_EQ(shown["WiB"]["isOpen"].boolValue(), keys == 5);
            if (keys == 5) AwaitRun(anna, 5);
        }
        EXPECT_FALSE(leave(exit + Vector2i{9, 0})) << "too far away";
        EXPECT_EQ(record.gems, gems);
        EXPECT_TRUE(leave(exit - Vector2i{4, 0})) << "an enemy has pushed her away";
        EXPECT_EQ(record.gems, gems + found);
        EXPECT_EQ(record.xpAmount, before + experience);
        EXPECT_EQ(deeds(), fights ? std::tuple(1, 0, 0) : std::tuple(2, 1, 1));
    }
    anna.Enter("MEADOW");
    EXPECT_TRUE(server.server->runs.empty());
}

TEST_F(SpecialRuns, TheDeepNetherOpensItsExitWhenAllEnemiesAreBeaten) {
    TestClient anna{server, "anna", "MEADOW"};
    PlayerData& record = server.server->FindAccount(anna.playerId)->record;
    const InventoryKey scroll(BlockType::ConsumableBloodScroll);
    record.RemoveItemsFromInventory(scroll, record.GetCount(scroll));
    EXPECT_NE(Ask(anna, "DEEPNETHER"), 0);
    record.AddItemToInventory(scroll, 2);
    ASSERT_EQ(Ask(anna, "DEEPNETHER"), 0);
    Begin(anna, "DEEPNETHER");
    const auto figures = AwaitRun(anna, 1)["WCSD"].int32ListValue();
    EXPECT_EQ(Held(server, anna, BlockType::ConsumableBloodScroll), 1);
    AwaitRun(anna, 2);

    Session& session = *server.server->FindSession(anna.playerId);
    auto& enemies = session.room->Of<Enemies>();
    const Vector2i exit = session.room->world.GetMapPointsOfBlockType(BlockType::DeepNetherExit).at(0);
    const auto leave = [&] {
        anna.Ask({Message("DNE").Add(exit)});
        return AwaitRun(anna, 4)["S"].boolValue();
    };
    EXPECT_EQ(session.room->world.aiEnemyState, AIEnemyActionState::Active);
    EXPECT_FALSE(session.room->world.DoesPlayerHaveRightToModifyMapPoint(exit - Vector2i{0, 1}, &record))
        << "there are no short cuts";
    FlyTo(anna, exit);
    for (int i = 0; i < 50; i++)
        Happenings::Tell(&Happenings::killed, session, AIEnemyType::LaboratoryBossProjectileA, 0);
    EXPECT_THAT(session.room->world.collectables, testing::IsEmpty()) << "shots don't leave souls";
    int beaten = 0;
    Random::Seed(1);  // one in four enemies leaves a soul
    while (!enemies.All().empty()) {
        Enemy& enemy = *enemies.Find(enemies.All().begin()->first);
        const bool isLast = !enemy.body.Kind().IsShot() && ++beaten == figures[1];
        const int id = enemy.body.id;
        if (beaten == 1 || isLast) {
            EXPECT_FALSE(leave()) << "one enemy is left";
        }
        if (Enemy* still = enemies.Find(id)) enemies.Strike(*still, &session, still->body.health);
    }
    EXPECT_EQ(beaten, 20) << "one in each room except the first";
    EXPECT_EQ(beaten, figures[1]);
    EXPECT_EQ(AwaitRun(anna, 8)["TID"].stringValue(), anna.playerId) << "victories are counted";
    for (bool isOpen = false; !isOpen;) {
        const BSONObject item = anna.Await("WIU")[NetStrings::WorldItemBase].objectValue();
        isOpen = item.ContainsKey("isOpen") && item["isOpen"].boolValue();
    }
    EXPECT_THAT(session.room->world.collectables,
                testing::Contains(testing::Field(&CollectableData::blockType, BlockType::NetherSoul)));
    AwaitRun(anna, 5);
    const InventoryKey prize = InventoryKey::IntToInventoryKey(figures[2]);
    const int most = ConfigData::GetMaxItemsPerSlot(prize);
    record.AddItemToInventory(prize, most - figures[3] + 1);  // one more than her inventory can hold
    EXPECT_THAT(anna.Changes(Message("DNE").Add(exit), {.words = true}),
                testing::AllOf(testing::HasSubstr("ShardNether 997 > 999;"), testing::HasSubstr("Amount=2")))
        << "the message contains what she gets";
    EXPECT_GT(record.xpAmount, figures[4]) << "enemies bring experience, too";
    EXPECT_EQ(anna.Changes(Message("DNE").Add(exit)), "") << "only once";
}

TEST_F(SpecialRuns, ABossWaitsInTheDeepNetherDuringItsEvent) {
    const DateTime event = EventDates::GetEventStartDateTime(WorldRandomEventType::NetherBossWraith);
    for (const bool isEvent : {true, false}) {
        BrindleTime::SetTimeOffset(event.AddSeconds(isEvent ? 60 : -60), 0, 0);
        TestClient anna{server, isEvent ? "anna" : "ann", "MEADOW"};
        ASSERT_EQ(Ask(anna, "DEEPNETHER"), 0);
        Begin(anna, "DEEPNETHER");
        const auto& enemies = server.server->FindSession(anna.playerId)->room->Of<Enemies>().All();
        const auto isBoss = [](const auto& each) {
            return each.second.body.enemyType == AIEnemyType::NetherBossWraith;
        };
        EXPECT_EQ(std::ranges::any_of(enemies, isBoss), isEvent);
        AwaitRun(anna, 2);  // otherwise the next player would join this run
    }
}

TEST_F(SpecialRuns, IgorIsPaidOnceAndDebtorsHaveToLeave) {
    BrindleTime::SetTimeOffset(DateTime::FromDate(2026, 11, 6), 0, 0);
    ServerOption::Set("--wait", "1");  // gives her time to pay, even on a busy machine
    TestClient anna{server, "anna"}, ben{server, "ben"}, cleo{server, "cleo"};
    const auto tells = [](TestClient& client, const char* key) {
        for (int i = 0; i < 50; i++)
            if (const BSONObject news = client.Await("WREU"); news.ContainsKey(key)) return true;
        return false;
    };
    const QuestGiver& igor = *QuestGivers::GetQuestGiver("Igor");
    const std::vector<QuestItem>& prices = igor.GetPhaseInfo(igor.GetQuestlineLength() - 1)->completeRequirements;
    server.server->OpenAccount("cleo")->record.inventory.Set(prices.at(0).Key(), std::int16_t(prices[0].amount + 1));
    for (TestClient* each : {&anna, &ben, &cleo}) {
        each->LogIn();
        each->Enter("HALLOWEENCASTLE");
        EXPECT_NE(Ask(*each, "THEBLACKTOWER"), 0);  // Igor is further away
        MoveTo(*each, server.server->FindRoom("HALLOWEENCASTLE")->world.playerStartPosition + Vector2i{4, 0});
        ASSERT_EQ(Ask(*each, "THEBLACKTOWER"), 0);
    }
    const PlayerData& record = server.server->FindAccount(anna.playerId)->record;
    const int gems = record.gems;
    for (TestClient* each : {&anna, &ben, &cleo}) Begin(*each, "THEBLACKTOWER");
    const Message payment = Message("QP").Add("qPM", prices.at(1).PaymentId()),
                  souls = Message("QP").Add("qPM", prices[0].PaymentId());
    anna.Ask({souls, payment, payment});  // she has no souls
    EXPECT_EQ(record.gems, gems - 500);
    EXPECT_EQ(BSONObject(cleo.Ask(souls, "RIi")[NetStrings::removeItem])["Amount"].int32Value(), prices[0].amount);
    cleo.Ask({souls});
    EXPECT_EQ(Held(server, cleo, prices[0].blockType), 1);
    EXPECT_TRUE(tells(ben, "WRESS"));  // he hasn't chosen how to pay

    const World& tower = server.server->FindSession(anna.playerId)->room->world;
    for (TestClient* each : {&anna, &cleo}) {
        PlayerData& climber = server.server->FindAccount(each->playerId)->record;
        if (each == &cleo) JoinClan(climber);
        const int& experience = climber.xpAmount;
        const int before = experience, won = each == &cleo ? 315 : 300;
        Room& room = *server.server->FindSession(each->playerId)->room;
        std::vector<Vector2i> boxes = tower.GetMapPointsOfBlockType(BlockType::GiftBox);
        std::ranges::sort(boxes, {}, &Vector2i::y);
        boxes.erase(boxes.begin());  // boxes on the way aren't needed
        for (const Vector2i box : boxes) {
            EXPECT_EQ(experience, before) << "there are more boxes higher up";
            Stand(*each, box);
            EXPECT_TRUE(each->Ask(Message("GGBI").Add(box), "GGBI").ContainsKey("IK"));
        }
        for (const double end = MonotonicSeconds() + 10; experience < before + won && MonotonicSeconds() < end;)
            each->Ask();
        RoomClock::RunAll(room);
        EXPECT_EQ(experience, before + won) << "only once";
    }
    BrindleTime::SetTimeOffset(DateTime::UtcNow(), 0, 0);
}

TEST_F(SpecialRuns, AfterALostConnectionIgorHasToBePaidBeforeOpeningBoxes) {
    BrindleTime::SetTimeOffset(DateTime::FromDate(2026, 11, 6), 0, 0);
    TestClient anna{server, "anna", "HALLOWEENCASTLE"};
    MoveTo(anna, server.server->FindRoom("HALLOWEENCASTLE")->world.playerStartPosition + Vector2i{4, 0});
    ASSERT_EQ(Ask(anna, "THEBLACKTOWER"), 0);
    Begin(anna, "THEBLACKTOWER");
    anna.Await("QP");
    TestClient again{server, anna};
    Room& tower = server.server->runs.front();
    server.Pass(tower, 1), server.Pass(tower, 1);  // the run begins without her
    again.Ask({Message("WREU").Add(NetStrings::WorldRandomEventGetAllActive, true)});
    Begin(again, "THEBLACKTOWER");
    const Vector2i box = tower.world.GetMapPointsOfBlockType(BlockType::GiftBox).at(0);
    const auto opens = [&] {
        Stand(again, box);
        return again.Ask(Message("GGBI").Add(box), "GGBI").ContainsKey("IK");
    };
    again.Await("QP");
    EXPECT_FALSE(opens());
    const QuestGiver& igor = *QuestGivers::GetQuestGiver("Igor");
    const QuestItem& gems = igor.GetPhaseInfo(igor.GetQuestlineLength() - 1)->completeRequirements.at(1);
    EXPECT_EQ(again.Changes(Message("QP").Add("qPM", gems.PaymentId())), "anna: gems 4000 > 3500");
    server.Pass(tower, 10);
    EXPECT_TRUE(opens());
    BrindleTime::SetTimeOffset(DateTime::UtcNow(), 0, 0);
}

// Members see a bonus on the screen. The client uses the amount in the answer.
TEST_F(SpecialRuns, ClanMembersGetMoreExperience) {
    TestClient anna{server, "anna", "MEADOW"};
    PlayerData& record = server.server->FindAccount(anna.playerId)->record;
    JoinClan(record);
    ASSERT_EQ(Ask(anna, "DEEPNETHER"), 0);
    Begin(anna, "DEEPNETHER");
    AwaitRun(anna, 2);
    Session& session = *server.server->FindSession(anna.playerId);
    BeatAll(session);
    const Vector2i exit = session.room->world.GetMapPointsOfBlockType(BlockType::DeepNetherExit).at(0);
    Stand(anna, exit);
    const int before = record.xpAmount, plain = session.room->Of<RunEnemies>().experience + 500;
    anna.Ask({Message("DNE").Add(exit)});
    const int told = AwaitRun(anna, 4)["XP"].int32Value();
    EXPECT_NEAR(told, 1.05 * plain, 2);
    EXPECT_EQ(record.xpAmount, before + told);
}

// Players who lose get no gems, unless a perk saves some.
TEST_F(SpecialRuns, LosersLeaveTheirGemsInTheNether) {
    for (const bool isRescuer : {false, true}) {
        SCOPED_TRACE(isRescuer);
        TestClient anna{server, isRescuer ? "anna" : "berta", "MEADOW"};
        ASSERT_EQ(Ask(anna, "NETHERWORLD"), 0);
        Begin(anna, "NETHERWORLD");
        AwaitRun(anna, 2);
        Session& session = *server.server->FindSession(anna.playerId);
        PlayerData& record = session.account->record;
        if (isRescuer) record.activePerks = {PerksType::GemResque};
        int gems = 0;
        for (int i = 0; i < 2; i++) {
            const Vector2i treasure = session.room->world.GetMapPointsOfBlockType(BlockType::NetherTreasure).at(0);
            Happenings::Tell(&Happenings::broke, session, treasure, BlockType::NetherTreasure);
            const BSONObject found = AwaitRun(anna, 10);
            EXPECT_EQ(found["GamtT"].int32Value(), gems += found["GAmt"].int32Value());
        }
        auto& enemies = session.room->Of<Enemies>();
        Enemy& enemy = *enemies.Find(enemies.All().begin()->first);
        enemies.Strike(enemy, &session, enemy.body.health);
        const BSONObject beaten = AwaitRun(anna, 8);
        EXPECT_EQ(beaten["GamtT"].int32Value(), gems += beaten["GAmt"].int32Value());

        const int before = record.gems, kept = isRescuer ? int(std::round(gems * 0.25)) : 0;
        for (int life = 1; life < session.room->world.playerMaxDeathsCount; life++) {
            anna.Ask({Message("PDC").Add(session.MapPoint())});
            AwaitRun(anna, 11);
            anna.Ask({Message("Rez")});
        }
        anna.Ask({Message("PDC").Add(session.MapPoint())});
        EXPECT_EQ(AwaitRun(anna, 3)["GamtT"].int32Value(), kept);
        EXPECT_EQ(record.gems, before + kept);
        anna.Enter("MEADOW");
        EXPECT_EQ(record.gems, before + kept) << "she has already lost";
    }
}

TEST_F(SpecialRuns, BeatingTheLaboratorysBossIsRewarded) {
    BrindleTime::SetTimeOffset(DateTime::FromDate(2026, 8, 7), 0, 0);
    TestClient anna{server, "anna", "MEADOW"};
    Session& session = *server.server->FindSession(anna.playerId);
    Account& account = *session.account;
    const InventoryKey particle(BlockType::ConsumableBlueParticle);
    account.Remove(particle, account.record.GetCount(particle) - 19);
    const Vector2i portal = session.room->world.playerStartPosition + Vector2i{1, 0};
    session.room->world.SetBlock(BlockType::None, portal);
    session.room->world.SetBlock(BlockType::BluePortal, portal);
    const auto isLetIn = [&] { return Ask(anna, "SECRETBASE") == 0; };
    account.Add(particle, 1);
    EXPECT_FALSE(isLetIn()) << "the portal is closed";
    anna.Ask({Message("ABP").Add(portal)});
    account.Remove(particle, 1);
    EXPECT_FALSE(isLetIn()) << "she has only 19 particles";
    account.Add(particle, 2);
    BrindleTime::SetTimeOffset(DateTime::FromDate(2026, 6, 16), 0, 0);
    EXPECT_FALSE(isLetIn()) << "it is only open in August";
    BrindleTime::SetTimeOffset(DateTime::FromDate(2026, 8, 7), 0, 0);
    ASSERT_TRUE(isLetIn());
    Begin(anna, "SECRETBASE");
    AwaitRun(anna, 2);
    EXPECT_EQ(account.record.GetCount(particle), 1);

    auto& enemies = session.room->Of<Enemies>();
    BeatAll(session);
    const Vector2i hall = session.room->world.GetMapPointsOfBlockType(BlockType::LabHangarDoor1).at(0);
    session.position = {float(hall.x) * tileSize, float(hall.y - 1) * tileSize};
    AwaitRun(anna, 10);
    const int experience = account.record.xpAmount;
    JoinClan(account.record);
    server.Pass(*session.room, 1);
    EXPECT_EQ(session.room->Of<RunEnemies>().LeftOf(13), 1) << "there is one boss";
    BeatAll(session);
    AwaitRun(anna, 4);
    const int forBoss = AIEnemyConfigData::GetStatistics(AIEnemyType::LaboratoryBoss).xpGain;
    EXPECT_EQ(account.record.xpAmount, experience + int(std::lround(1.05 * forBoss)) + 1050) << "with her clan's bonus";
    server.Pass(*session.room, 1);
    EXPECT_TRUE(enemies.All().empty()) << "the boss appears only once";
    EXPECT_TRUE(session.room->Find<Course>()->OnTheWay().empty());
    EXPECT_EQ(session.room->Of<RunEnemies>().killed, session.room->Of<RunEnemies>().total);
    for (const Achievement each : {Achievement::LabSpeedRun, Achievement::LabSoloRun})
        EXPECT_EQ(account.record.achievementState.GetAchievementAmount(each), 1) << int(each);

    server.server->Save();
    server.Restart();
    TestClient again{server, "anna"};
    again.LogIn();
    EXPECT_EQ(server.server->FindAccount(again.playerId)->record.GetCount(particle), 21)
        << "the room was lost with the server, and she hadn't opened anything in it";
    BrindleTime::SetTimeOffset(DateTime::UtcNow(), 0, 0);
}

TEST_F(SpecialRuns, ALaboratoryCanBeWonWhileDisconnected) {
    BrindleTime::SetTimeOffset(DateTime::FromDate(2026, 8, 7), 0, 0);
    ServerOption::Set("--wait", "1");
    TestClient anna{server, "anna", "MEADOW"}, ben{server, "ben", "MEADOW"};
    OpenPortal(anna, BlockType::BluePortal, "ABP");
    for (TestClient* each : {&anna, &ben}) {
        server.server->FindAccount(each->playerId)->Add(InventoryKey(BlockType::ConsumableBlueParticle), 20);
        ASSERT_EQ(Ask(*each, "SECRETBASE"), 0);
    }
    for (TestClient* each : {&anna, &ben}) Begin(*each, "SECRETBASE");
    for (TestClient* each : {&anna, &ben}) AwaitRun(*each, 2);
    Session& session = *server.server->FindSession(anna.playerId);
    BeatAll(session);
    const Vector2i hall = session.room->world.GetMapPointsOfBlockType(BlockType::LabHangarDoor1).at(0);
    session.position = {float(hall.x) * tileSize, float(hall.y - 1) * tileSize};
    AwaitRun(anna, 10);
    TestClient again{server, ben};
    const PlayerData& record = server.server->FindAccount(ben.playerId)->record;
    const int before = record.xpAmount;
    BeatAll(session);
    EXPECT_EQ(record.xpAmount, before);
    again.Ask({Message("WREU").Add(NetStrings::WorldRandomEventGetAllActive, true)});
    Begin(again, "SECRETBASE");
    AwaitRun(again, 4);
    EXPECT_EQ(record.xpAmount, before + 1000);
    BrindleTime::SetTimeOffset(DateTime::UtcNow(), 0, 0);
}

TEST_F(SpecialRuns, EachRaceOfADayCostsMore) {
    TestClient anna{server, "anna"};
    anna.LogIn();
    PlayerData& record = server.server->FindAccount(anna.playerId)->record;
    record.accountAge = {};  // newcomers have some free races
    record.gems = 799;
    for (const int fee : {300, 0}) {
        anna.Enter("HANGAR");
        MoveTo(anna, server.server->FindRoom("HANGAR")->world.playerStartPosition + Vector2i{4, 0});
        record.playerCostumeType = PlayerCostumeType::Werewolf;
        ASSERT_NE(Ask(anna), 0) << "werewolves can't take part";
        record.playerCostumeType = PlayerCostumeType::None;
        ASSERT_EQ(Ask(anna) == 0, fee > 0) << "the second race costs more than 499 gems";
        if (fee == 0) break;
        Begin(anna);
        EXPECT_EQ(AwaitRun(anna, 2)["GAmt"].int32Value(), fee);
        EXPECT_EQ(record.gems, 799 - fee);
    }
    BrindleTime::SetTimeOffset(BrindleTime::Get() + TimeSpan::FromDays(1), 0, 0);
    EXPECT_EQ(Ask(anna), 0) << "on the next day the first race is cheaper again";
}

// Clients report when the saw has caught their player. A manipulated one never does.
TEST_F(SpecialRuns, PlayersBehindTheSawLose) {
    ServerOption::Set("--wait", "1");
    TestClient anna{server, "anna", "HANGAR"}, ben{server, "ben", "HANGAR"};
    for (TestClient* each : {&anna, &ben}) {
        MoveTo(*each, server.server->FindRoom("HANGAR")->world.playerStartPosition + Vector2i{4, 0});
        ASSERT_EQ(Ask(*each), 0);
    }
    for (TestClient* each : {&anna, &ben}) Begin(*each);
    for (TestClient* each : {&anna, &ben}) AwaitRun(*each, 2);
    Room& room = server.server->runs.front();
    const Course& race = *room.Find<Course>();
    // Only the run's clock advances, as a step of the server would add real time.
    const auto pass = [&](int seconds) {
        for (int i = 0; i < 4 * seconds; i++) server.Pass(room, 0.25);
        return race.OnTheWay().size();
    };
    EXPECT_EQ(pass(5), 2u) << "it has only just begun";
    BrindleTime::SetTimeOffset(BrindleTime::Get().AddSeconds(30), 0, 0);
    Stand(ben, {race.kind->way.to, 6});
    EXPECT_EQ(pass(2), 2u) << "her position may arrive late";
    for (int i = 0; i < 4; i++) {  // without news she could be ahead of the saw
        anna.Ask();
        pass(1);
    }
    EXPECT_EQ(race.OnTheWay().size(), 1u);
    EXPECT_TRUE(race.IsOnTheWay(*server.server->FindSession(ben.playerId)));

    TestClient again{server, ben};
    again.Ask({Message("WREU").Add(NetStrings::WorldRandomEventGetAllActive, true)});
    Begin(again);
    EXPECT_EQ(pass(4), 1u) << "after a lost connection he starts again at the entrance";
    BrindleTime::SetTimeOffset(DateTime::UtcNow(), 0, 0);
}

TEST_F(SpecialRuns, ARaceInterruptedByARestartDoesNotCount) {
    TestClient anna{server, "anna", "HANGAR"};
    server.server->FindAccount(anna.playerId)->record.accountAge = {};
    MoveTo(anna, server.server->FindRoom("HANGAR")->world.playerStartPosition + Vector2i{4, 0});
    ASSERT_EQ(Ask(anna), 0);
    Begin(anna);
    AwaitRun(anna, 2);
    server.server->Save();
    server.Restart();
    TestClient again{server, "anna"};
    again.LogIn();
    const PlayerData& record = server.server->FindAccount(again.playerId)->record;
    EXPECT_EQ(std::pair(record.gems, record.jetRaceDailyRunsCount), std::pair(4000, 0));
}

// Whoever hits the enemies, friends get the same rewards. Players who have lost get nothing, and nobody is paid twice.
TEST_F(SpecialRuns, FriendsGetTheSameRewards) {
    BrindleTime::SetTimeOffset(DateTime::FromDate(2026, 8, 7), 0, 0);
    ServerOption::Set("--wait", "1");  // gives the second player time to join, even on a busy machine
    using Purse = std::map<std::string, int>;
    const auto held = [](const Session& session) {
        const PlayerData& record = session.account->record;
        Purse all{{"gems", record.gems}, {"experience", record.xpAmount}};
        for (const auto& [key, amount] : record.inventory.Slots()) all[key.ToString()] = amount;
        return all;
    };
    const auto won = [&](const Session& session, Purse before) {
        Purse gains;
        for (const auto& [name, amount] : held(session))
            if (amount != before[name]) gains[name] = amount - before[name];
        return gains;
    };
    const struct {
        const char *world, *leave;
        BlockType exit;
    } cases[] = {{"NETHERWORLD", "NWE", BlockType::NetherExit},
                 {"DEEPNETHER", "DNE", BlockType::DeepNetherExit},
                 {"SECRETBASE", "", BlockType::None}};
    for (const auto& [name, leave, exitBlock] : cases) {
        SCOPED_TRACE(name);
        TestClient anna{server, std::string("anna") + name}, ben{server, std::string("ben") + name},
            cleo{server, std::string("cleo") + name};
        for (TestClient* each : {&anna, &ben, &cleo}) {
            each->LogIn();
            each->Enter("MEADOW");
            server.server->FindAccount(each->playerId)->Add(InventoryKey(BlockType::ConsumableBlueParticle), 20);
        }
        if (exitBlock == BlockType::None) OpenPortal(anna, BlockType::BluePortal, "ABP");
        for (TestClient* each : {&anna, &ben, &cleo}) ASSERT_EQ(Ask(*each, name), 0);
        for (TestClient* each : {&anna, &ben, &cleo}) Begin(*each, name);
        for (TestClient* each : {&anna, &ben, &cleo}) AwaitRun(*each, 2);

        Session &annas = *server.server->FindSession(anna.playerId), &bens = *server.server->FindSession(ben.playerId);
        ASSERT_EQ(annas.room, bens.room);
        World& world = annas.room->world;
        Session& cleos = *server.server->FindSession(cleo.playerId);
        const Purse annasBefore = held(annas), bensBefore = held(bens), cleosBefore = held(cleos);
        const auto openBoxes = [&, hasNone = exitBlock == BlockType::DeepNetherExit] {
            std::vector<Vector2i> boxes;
            world.ForEachWorldItem([&](Vector2i p, const WorldItem& item) {
                if (As<IGiftBox>(item)) boxes.push_back(p);
            });
            EXPECT_EQ(boxes.empty(), hasNone);
            for (const Vector2i p : boxes)
                for (TestClient* each : {&anna, &ben}) {
                    Stand(*each, p);
                    EXPECT_NE(each->Changes(Message("GGBI").Add(p)), "");
                    EXPECT_EQ(each->Changes(Message("GGBI").Add(p)), "");
                }
        };
        annas.room->Find<Course>()->Lose(cleos);
        BeatAll(annas);
        if (exitBlock == BlockType::None) {
            const Vector2i hall = world.GetMapPointsOfBlockType(BlockType::LabHangarDoor1).at(0);
            bens.position = {float(hall.x) * tileSize, float(hall.y - 1) * tileSize};
            AwaitRun(anna, 10);
            BrindleTime::SetTimeOffset(BrindleTime::Get() + TimeSpan::FromMinutes(7), 0, 0);  // too slow for a record
            BeatAll(annas);
            openBoxes();
        } else {
            openBoxes();  // before the exit
            for (const CollectableData& each : std::vector(world.collectables))
                if (each.blockType == BlockType::NetherKey) Happenings::Tell(&Happenings::took, annas, each);
            const Vector2i exit = world.GetMapPointsOfBlockType(exitBlock).at(0);
            for (const TestClient* each : {&anna, &ben, &cleo}) Stand(*each, exit);
            EXPECT_EQ(cleo.Changes(Message(leave).Add(exit)), "");
            for (TestClient* each : {&anna, &ben}) {
                EXPECT_NE(each->Changes(Message(leave).Add(exit)), "");
                EXPECT_EQ(each->Changes(Message(leave).Add(exit)), "");
            }
        }
        EXPECT_EQ(won(cleos, cleosBefore), Purse());
        EXPECT_GT(won(bens, bensBefore)["experience"], 0);
        EXPECT_EQ(won(annas, annasBefore), won(bens, bensBefore));
        const auto counts = [](const Session& session, Achievement which) {
            return session.account->record.achievementState.GetAchievementAmount(which);
        };
        for (const Session* each : {&annas, &bens})
            for (const Achievement which : {Achievement::LabSoloRun, Achievement::LabSpeedRun})
                EXPECT_EQ(counts(*each, which), 0);
        EXPECT_EQ(counts(annas, Achievement::Pacifist), 0);
        EXPECT_EQ(counts(bens, Achievement::Pacifist), exitBlock == BlockType::NetherExit);
    }
    BrindleTime::SetTimeOffset(DateTime::UtcNow(), 0, 0);
}

// Ben has lost but still walks about, and picks up the last key, which opens the exit.
TEST_F(SpecialRuns, FindingsOfALoserCountForFriends) {
    ServerOption::Set("--wait", "1");
    TestClient anna{server, "anna", "MEADOW"}, ben{server, "ben", "MEADOW"};
    for (TestClient* each : {&anna, &ben}) ASSERT_EQ(Ask(*each, "NETHERWORLD"), 0);
    for (TestClient* each : {&anna, &ben}) Begin(*each, "NETHERWORLD"), AwaitRun(*each, 2);
    Session& bens = *server.server->FindSession(ben.playerId);
    World& world = bens.room->world;
    bens.room->Find<Course>()->Lose(bens);
    Happenings::Tell(&Happenings::broke, bens, world.GetMapPointsOfBlockType(BlockType::NetherTreasure).at(0),
                     BlockType::NetherTreasure);
    for (const CollectableData& key : std::vector(world.collectables)) {
        Stand(ben, key.mapPoint);
        ben.Ask({Message("C").Add(CollectableData::idKey, key.id)});
    }
    const Vector2i exit = world.GetMapPointsOfBlockType(BlockType::NetherExit).at(0);
    Stand(anna, exit);
    anna.Ask({Message("NWE").Add(exit)});
    const BSONObject end = AwaitRun(anna, 4);
    ASSERT_TRUE(end["S"].boolValue());
    EXPECT_GT(end["GamtT"].int32Value(), 150) << "the treasure is included";
}

// Before the run begins nobody can lose, however often they die, and friends are told about each death.
TEST_F(SpecialRuns, DeathsBeforeTheStartAreLimited) {
    ServerOption::Set("--wait", "15");
    TestClient anna{server, "anna", "MEADOW"}, ben{server, "ben", "MEADOW"};
    for (TestClient* each : {&anna, &ben}) ASSERT_EQ(Ask(*each, "NETHERWORLD"), 0);
    for (TestClient* each : {&anna, &ben}) Begin(*each, "NETHERWORLD");
    anna.Ask();
    anna.Heard();
    const Message death = Message("PDC").Add(server.server->FindSession(ben.playerId)->MapPoint());
    for (int i = 0; i < 6; i++) ben.Ask({death});
    anna.Ask();
    EXPECT_THAT(anna.Heard(), testing::AllOf(testing::ContainsRegex("SWD.*SWD"),
                                             testing::Not(testing::ContainsRegex("SWD.*SWD.*SWD"))))
        << "further deaths aren't reported";
}

TEST_F(SpecialRuns, TrainingRacesHaveNoRewards) {
    TestClient anna{server, "anna", "MEADOW"};
    server.server->FindAccount(anna.playerId)->record.accountAge = {};  // newcomers have some free races
    OpenPortal(anna, BlockType::JetRaceGroupPortal, "JANGP");
    ASSERT_EQ(Ask(anna), 0);
    EXPECT_EQ(server.Changes([&] { Begin(anna), AwaitRun(anna, 2); }), "anna: races today 0 > 1, races 0 > 1");
    const World& track = server.server->runs.front().world;
    for (const BlockType gate : {BlockType::JetRaceAwardGate3, BlockType::JetRaceAwardGateCard160})
        EXPECT_FALSE(track.ContainsBlock(gate));
    const Vector2i behind = track.GetMapPointsOfBlockType(BlockType::JetRaceFinishline)[0] + Vector2i{3, 0};
    Stand(anna, behind);
    EXPECT_EQ(server.Changes(
                  [&] {
                      anna.Ask({Message("JRF").Add(behind)});
                      EXPECT_TRUE(AwaitRun(anna, 4)["S"].boolValue());
                  },
                  {.counters = true}),
              "")
        << "they are free, and would also earn the achievement for races";
}

// The price is due inside. Players who have spent it on the way can't take part.
TEST_F(SpecialRuns, PlayersWhoCannotPayInsideDoNotTakePart) {
    BrindleTime::SetTimeOffset(DateTime::FromDate(2026, 8, 7), 0, 0);
    TestClient anna{server, "anna"};
    anna.LogIn();
    Account& account = *server.server->FindAccount(anna.playerId);
    account.record.accountAge = {};  // newcomers have some free races
    struct Case {
        const char* world;
        BlockType price;  // None: gems
        int amount;
    };
    const Case cases[] = {{"NETHERWORLD", BlockType::ConsumableRedScroll, 1},
                          {"DEEPNETHER", BlockType::ConsumableBloodScroll, 1},
                          {"SECRETBASE", BlockType::ConsumableBlueParticle, 20},
                          {"JETRACE", BlockType::None, 300}};
    for (const Case& each : cases) {
        SCOPED_TRACE(each.world);
        const bool isRace = each.price == BlockType::None;
        const auto hold = [&](int count) {
            if (isRace)
                account.record.gems = count;
            else
                account.record.inventory.Set(InventoryKey(each.price), std::int16_t(count));
        };
        anna.Enter(isRace ? "HANGAR" : "MEADOW");
        if (isRace) MoveTo(anna, server.server->FindRoom("HANGAR")->world.playerStartPosition + Vector2i{4, 0});
        hold(each.amount);
        if (each.price == BlockType::ConsumableBlueParticle) OpenPortal(anna, BlockType::BluePortal, "ABP");
        ASSERT_EQ(Ask(anna, each.world), 0);
        hold(each.amount - 1);
        EXPECT_EQ(server.Changes([&] { Begin(anna, each.world), AwaitRun(anna, 3); }), "");
        EXPECT_TRUE(server.server->runs.front().Find<Course>()->OnTheWay().empty());
    }
    BrindleTime::SetTimeOffset(DateTime::UtcNow(), 0, 0);
}
