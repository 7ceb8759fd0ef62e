// Battles: hits cause damage only where one is on, the last hit is announced and counted, and barriers open and close.
#include "base/EnumNames.h"
#include "localserver/answers/Battles.h"
#include "model/config/Geometry.h"
#include "model/items/Doors.h"
#include "model/items/Locks.h"
#include "model/transport/BrindleTime.h"
#include "tests/server/TestClient.h"

using enum BlockType;

namespace {
class Battle : public testing::Test {
protected:
    Battle() {
        anna.Ask({});
        const Vector2i above = World().playerStartPosition + Vector2i(0, 4);
        World().SetBlock(LockWorldBattle, above, LayerType::Block, {anna.playerId, "ANNA"});
        World().SetBlock(BattleBarrierBasic, above + Vector2i(1, 0));
        barrier = As<IBattleBarrier>(World().GetWorldItemData(above + Vector2i(1, 0)));
    }
    ::World& World() const { return server.server->FindRoom("MEADOW")->world; }
    void Switch(TestClient& client, bool isOn) {
        client.Ask({Message("SEBbR").Add("IID", World().lockWorldDataHelper->itemId).Add("BOn", isOn)});
    }
    BSONObject Strike() {  // she also claims the damage, which isn't hers to decide
        const Message strike = Message("HOP").Add(World().playerStartPosition).Add("TuID", ben.playerId);
        return anna.Ask(Message(strike).Add(NetStrings::BattleDamage, 0).Add("CelBF", true), "HOPC");
    }
    PlayerData& Record(const TestClient& client) { return server.server->OpenAccount(client.identity)->record; }
    void PutAt(const TestClient& client, Vector2i p) {
        server.server->FindSession(client.playerId)->position = {float(p.x) * ConfigData::tileSizeX,
                                                                 (float(p.y) - 0.5f) * ConfigData::tileSizeY};
    }
    std::vector<std::int32_t> Wins(TestClient& client) {
        return client.Ask(Message("GPvPSb"), "GPvPSb")[NetStrings::PvpKills].int32ListValue();
    }

    TestServer server;
    TestClient anna{server, "anna", "MEADOW"}, ben{server, "ben", "MEADOW"};
    IBattleBarrier* barrier;
};
}  // namespace

TEST_F(Battle, HitsOnlyPushUntilSomebodyWithRightsStartsABattle) {
    for (const char* harm : {NetStrings::BattleDamage, "CelBF"}) EXPECT_FALSE(Strike().ContainsKey(harm)) << harm;
    Switch(ben, true);
    EXPECT_FALSE(barrier->isOpen);
    EXPECT_FALSE(Strike().ContainsKey(NetStrings::BattleDamage));
    Switch(anna, true);
    EXPECT_TRUE(barrier->isOpen);
    const BSONObject blow = Strike();
    EXPECT_GT(blow[NetStrings::BattleDamage].int32Value(), 0);
    EXPECT_LT(blow[NetStrings::HealthBarValue].doubleValue(), 1);
    Switch(anna, false);
    EXPECT_FALSE(barrier->isOpen);
}

TEST_F(Battle, OthersSeeTheHealthThatATrapLeaves) {
    Switch(anna, true);
    ben.Ask({Message("TDmg").Add("DBl", SpikeTrap).Add("Mp1X", 0).Add("Mp1Y", 0)});
    const BSONObject news = anna.Await("SHb");
    EXPECT_EQ(news["U"].stringValue(), ben.playerId);
    EXPECT_EQ(news[NetStrings::HealthBarValue].doubleValue(), double(Record(ben).GetHealthFromZeroToOne()));
    EXPECT_LT(news[NetStrings::HealthBarValue].doubleValue(), 1);
}

TEST_F(Battle, AllBattlesOfAWorldEndTogether) {
    const Vector2i p = World().playerStartPosition + Vector2i(6, 4);
    World().SetBlock(LockBattle, p, LayerType::Block, {anna.playerId, "ANNA"});
    auto& ofArea = *As<LockData>(World().GetWorldItemData(p));
    const std::vector<std::int32_t> locks{World().lockWorldDataHelper->itemId, ofArea.itemId};
    for (const int lock : locks) anna.Ask({Message("SEBbR").Add("IID", lock).Add("BOn", true)});
    ben.Ask({Message("TABL").Add(NetStrings::ItemIdList, locks)});
    EXPECT_TRUE(barrier->isOpen && ofArea.isBattleOn) << "Ben has no rights here";
    anna.Ask({Message("TABL").Add(NetStrings::ItemIdList, locks)});
    EXPECT_FALSE(barrier->isOpen || ofArea.isBattleOn || World().lockWorldDataHelper->isBattleOn);
}

TEST_F(Battle, NobodyIsPushedWhereTheOwnerForbidsIt) {
    World().lockWorldDataHelper->punchingAllowed = false;
    EXPECT_EQ(anna.Ask({Message("HOP").Add(World().playerStartPosition).Add("TuID", ben.playerId)}).size(), 0u);
}

TEST_F(Battle, EverybodyInTheWorldIsTold) {
    const Message begin = Message("SEBbR").Add("IID", World().lockWorldDataHelper->itemId).Add("BOn", true);
    EXPECT_EQ(anna.Changes(begin, {.told = true}),
              "MEADOW: (0,4).isBattleOn false > true, (1,4).animOn true > false, (1,4).isOpen false > true; anna hears "
              "WIU; ben hears WIU");
    EXPECT_EQ(anna.Changes(begin, {.told = true}), "") << "it is already on";
    const Message strike = Message("HOP").Add(World().playerStartPosition).Add("TuID", ben.playerId);
    EXPECT_EQ(anna.Changes(strike, {.told = true}), "anna hears HOPC; ben hears HOP");
    server.server->FindSession(ben.playerId)->position.x += 20 * ConfigData::tileSizeX;
    EXPECT_EQ(anna.Changes(strike, {.told = true}), "") << "out of reach";
}

TEST_F(Battle, PerksMakeHitsHarder) {
    PlayerData& striker = Record(anna);
    const auto damage = [&](PerksType perk) {
        striker.activePerks = {perk};
        for (;;)
            if (const Blow blow = StrikeOf(striker, {}); !blow.isCritical) return blow.damage;
    };
    const int usual = damage(PerksType::NONE);
    for (const PerksType perk : {PerksType::HereComesThePain, PerksType::HeavyHit, PerksType::Kamikaze,
                                 PerksType::MeleeMadness, PerksType::HealthyHit, PerksType::FierceCompanion})
        EXPECT_GT(damage(perk), usual) << NameOf(perk);
    EXPECT_EQ(damage(PerksType::Bullseye), usual) << "she has no gun";
    const int whole = damage(PerksType::HealthyHit);
    striker.health = 1;
    EXPECT_GT(damage(PerksType::HealthyHit), whole) << "hurt players hit hardest";
}

TEST_F(Battle, APerkMakesMoreHitsCritical) {
    PlayerData& striker = Record(anna);
    const auto criticals = [&](PerksType perk) {
        striker.activePerks = {perk};
        int count = 0;
        for (int i = 0; i < 2000; i++) count += StrikeOf(striker, {}).isCritical;
        return count;
    };
    EXPECT_NEAR(criticals(PerksType::NONE), 100, 40);
    EXPECT_NEAR(criticals(PerksType::CriticalStrike), 200, 40);
}

TEST_F(Battle, FactionsFightEachOtherAndHaveTheirOwnBoard) {
    const Vector2i lock = World().playerStartPosition + Vector2i(0, 4);
    World().SetBlock(None, lock);
    World().SetBlock(LockWorldBattleFaction, lock, LayerType::Block, {anna.playerId, "ANNA"});
    Record(anna).clanFaction = Record(ben).clanFaction = ClanFaction::Light;
    Switch(anna, true);
    EXPECT_FALSE(Strike().ContainsKey(NetStrings::BattleDamage)) << "they are in the same faction";
    Record(ben).clanFaction = ClanFaction::None;
    EXPECT_FALSE(Strike().ContainsKey(NetStrings::BattleDamage)) << "Ben is in no faction";
    Record(ben).clanFaction = ClanFaction::Dark;
    Record(ben).health = 1;
    EXPECT_EQ(server.Changes([&] { Strike(); }),
              "anna: XP 0 > 20, gems 4000 > 4003; factionbattles/MEADOW: ben - > 0 1, anna - > 1 0");
}

TEST_F(Battle, NobodyCanHitPlayersInABattleFromOutside) {
    const Vector2i start = World().playerStartPosition;
    World().SetBlock(None, start + Vector2i(0, 4));
    World().SetBlock(LockBattle, start + Vector2i(0, 4), LayerType::Block, {anna.playerId, "ANNA"});
    As<LockData>(World().GetWorldItemData(start + Vector2i(0, 4)))->isBattleOn = true;
    Vector2i outside = start;
    while (World().IsBattleOn(outside)) outside.x++;
    ASSERT_GT(outside.x, start.x);
    PutAt(ben, outside - Vector2i(1, 0));
    PutAt(anna, outside);
    EXPECT_FALSE(Strike().ContainsKey(NetStrings::BattleDamage));
    PutAt(anna, outside - Vector2i(1, 0));
    EXPECT_TRUE(Strike().ContainsKey(NetStrings::BattleDamage));
}

TEST_F(Battle, HealthRegeneratesOnlyOutsideBattles) {
    PlayerData& player = Record(ben);
    const auto isWholeAfter = [&](int seconds) {
        BrindleTime::SetTimeOffset(BrindleTime::Get().AddSeconds(seconds), 0, 0);
        server.Pass("MEADOW", seconds);
        return player.health == player.GetMaxHitPoints();
    };
    for (const bool isOn : {true, false}) {
        Switch(anna, isOn);
        player.HitPlayer(10, isOn, true);
        EXPECT_FALSE(isWholeAfter(1));
        EXPECT_EQ(isWholeAfter(60), !isOn);
    }
}

TEST_F(Battle, BarriersCloseWhenTheLockIsRemoved) {
    const Vector2i lock = World().playerStartPosition + Vector2i(0, 4);
    Switch(anna, true);
    ASSERT_TRUE(barrier->isOpen);
    server.server->FindSession(anna.playerId)->position.y += 3 * ConfigData::tileSizeY;  // within her reach
    for (int blows = 0; World().GetBlockType(lock) != None && blows < 100; blows++) anna.Ask({Message("HB").Add(lock)});
    ASSERT_EQ(World().GetBlockType(lock), None);
    EXPECT_FALSE(barrier->isOpen);
}

// Clients fill all health bars when a battle begins, so the server must do the same.
TEST_F(Battle, AllBeginABattleWithFullHealth) {
    const PlayerData& victim = Record(ben);
    const auto healthAfterABlow = [&] { return Strike()[NetStrings::HealthBarValue].doubleValue(); };
    for (int round = 0; round < 3; round++) {
        Switch(anna, true);
        EXPECT_EQ(victim.health, victim.GetMaxHitPoints()) << round;
        const double first = healthAfterABlow();
        EXPECT_LT(healthAfterABlow(), first);
        Switch(anna, false);
    }
}

TEST_F(Battle, TheLastHitIsAnnouncedAndCounted) {
    Switch(anna, true);
    const std::string won = server.Changes([&] {
        double health = 1;
        for (int blows = 0; health > 0 && blows < 200; blows++)
            health = Strike()[NetStrings::HealthBarValue].doubleValue();
    });
    EXPECT_EQ(won, "anna: XP 0 > 20, gems 4000 > 4003; battles/MEADOW: ben - > 0 1, anna - > 1 0");
    for (TestClient* client : {&anna, &ben}) {
        const BSONObject news = client->Await("PK");
        EXPECT_EQ(news["U"].stringValue(), ben.playerId);
        EXPECT_EQ(news[NetStrings::DmgDealerID].stringValue(), anna.playerId);
    }
    EXPECT_EQ(Wins(ben), (std::vector<std::int32_t>{1, 0}));
    const auto strikes = [](TestClient& who, const TestClient& whom, Vector2i p) {
        return testing::Matches(testing::Contains(
            testing::ResultOf([](const BSONObject& message) { return message["ID"].stringValue(); }, "HOPC")))(
            who.Ask({Message("HOP").Add(p).Add("TuID", whom.playerId)}));
    };
    const Vector2i here = World().playerStartPosition;
    EXPECT_FALSE(strikes(anna, ben, here) || strikes(ben, anna, here)) << "the dead neither hit nor are hit";
    ben.Ask({Message("Rez")});
    anna.Await("Rez");
    EXPECT_TRUE(strikes(anna, ben, here) && strikes(ben, anna, here));
    const PlayerData& struck = server.server->FindAccount(ben.playerId)->record;
    const int health = struck.health;
    EXPECT_LT(health, struck.GetMaxHitPoints());
    ben.Ask({Message("Rez")});
    EXPECT_EQ(struck.health, health) << "only the dead can come back to life";
    server.server->Save();
    server.Restart();
    TestClient cid(server, "cid", "MEADOW");
    EXPECT_EQ(Wins(cid), (std::vector<std::int32_t>{1, 0}));

    TestClient owner(server, "anna", "MEADOW");
    owner.Ask();
    cid.Ask();
    const Vector2i board = World().playerStartPosition + Vector2i(0, 6);
    const Message forget = Message("ResetPvpScoreBoard").Add(board);
    owner.Ask({forget});
    EXPECT_EQ(Wins(cid).size(), 2u) << "there is no board";
    World().SetBlock(BattleScoreBoard, board);
    cid.Ask({forget});
    EXPECT_EQ(Wins(cid).size(), 2u) << "the world isn't Cid's";
    owner.Ask({forget});
    EXPECT_TRUE(Wins(cid).empty());
}
