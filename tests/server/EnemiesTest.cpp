// The server's enemies: which clients are told of them, what hits and touches do, how they attack, and how they appear.
#include "base/EnumNames.h"
#include "base/Random.h"
#include "localserver/Happenings.h"
#include "localserver/Limits.h"
#include "localserver/answers/Enemies.h"
#include "model/data/AIEnemyConfigData.h"
#include "model/data/DailyQuest.h"
#include "model/items/Spawners.h"
#include "model/player/InventoryRecords.h"
#include "model/player/PlayerData.h"
#include "tests/server/TestClient.h"
#include "tests/support/Lowered.h"

using enum AIEnemyType;
using Does = AIBehaviorType;
using testing::Contains;

namespace {
int fallenEnemies = 0;  // reported to runs and quests
const Happenings listener{.killed = [](Session&, AIEnemyType, std::int32_t) { fallenEnemies++; }};

class EnemyServer : public testing::Test {
protected:
    EnemyServer() {
        for (TestClient* client : {&anna, &ben}) {
            client->Ask({Message("RtP")});
            PutAt(*client, {20, 11});
        }
        // Makes a hall with a floor, whatever the landscape is.
        for (Vector2i p{2, 10}; p.x < 60; p.x++)
            for (p.y = 10; p.y < 35; p.y++) World().SetBlock(p.y == 10 ? BlockType::SoilBlock : BlockType::None, p);
    }
    Room& Arena() { return *server.server->FindRoom("ARENA"); }
    ::World& World() { return Arena().world; }
    Enemies& All() { return Arena().Of<Enemies>(); }
    void PutAt(TestClient& client, Vector2i p) {
        server.server->FindSession(client.playerId)->position = {float(p.x) * 0.32f, float(p.y) * 0.32f - 0.16f};
    }
    // Steps ahead of the real clock, and much faster, with the same result each time.
    void Run(double seconds, const std::function<void()>& look = {}) {
        for (; seconds > 0; seconds -= 0.05) {
            All().Step(All().Around({}).now.AddSeconds(0.05));
            if (look) look();
        }
    }
    // What an enemy does with Anna next to it and Ben behind her: each behaviour with its duration and target, and the
    // shots fired.
    std::string Story(AIEnemyType type, double seconds) {
        Random::Seed(1);
        PutAt(anna, {20, 11});
        PutAt(ben, {17, 11});
        const int id = All().Spawn(type, {23, 11}, AIEnemyDirection::Left)->body.id;
        std::string story, now;
        int since = 0, step = 0;
        std::map<AIEnemyType, int> shots;
        std::set<int> seen{id};
        const auto tell = [&] {
            if (!now.empty())
                story += fmt::format("{}{} {:.1f}", story.empty() ? "" : ", ", now, (step - since) * 0.05);
            for (const auto& [shot, count] : std::exchange(shots, {}))
                story += fmt::format(" ({} {})", count, NameOf(shot));
            since = step;
        };
        Run(seconds, [&] {
            const Enemy* enemy = All().Find(id);
            const std::string does = enemy ? std::string(NameOf(enemy->body.GetCurrentAIBehaviorType())) : "",
                              target = enemy ? server.names[enemy->body.targetPlayerID] : "",
                              next = does + (target.empty() ? "" : " at " + target);
            if (next != now) tell(), now = next;
            for (const auto& [other, each] : All().All())
                if (seen.insert(other).second) shots[each.body.enemyType]++;
            step++;
        });
        tell();
        All().Clear();
        return story;
    }
    void RunClocks(double seconds) { server.Pass(Arena(), seconds); }
    static std::vector<CreaturePacket> Packets(const std::vector<BSONObject>& messages) {
        std::vector<CreaturePacket> packets;
        for (const BSONObject& each : messages)
            if (each["ID"].stringValue() == "AI")
                packets.push_back(ReadPacket(each[NetStrings::AIEnemyData].binaryValue(), CreatureKind::Enemy).value());
        return packets;
    }
    static int Spawns(const std::vector<BSONObject>& messages, int id) {
        return int(std::ranges::count_if(Packets(messages), [&](const CreaturePacket& each) {
            return each.command == CreatureCommand::SpawnWithParameters && each.id == id;
        }));
    }
    Message Blow(int id) { return Message("HAI").Add(Vector2i{20, 11}).Add(NetStrings::AIEnemyID, id); }

    TestServer server;
    TestClient anna{server, "anna", "ARENA"}, ben{server, "ben", "ARENA"};
};
}  // namespace

TEST_F(EnemyServer, NewcomersAreToldOfEachEnemyOnceParentsFirst) {
    const Enemy* caster = All().Spawn(RobeCaster, {22, 11});
    const Enemy* spell = All().Spawn(RobeCasterSpell, {22, 11}, {}, caster, {1, 0, 5});
    EXPECT_EQ(Spawns(ben.Ask(), caster->body.id), 1);
    All().Strike(*All().Find(caster->body.id), nullptr, 10);
    TestClient cid(server, "cid");
    cid.LogIn();
    cid.Ask(Message("TTjW").Add("W", "ARENA").Add("WB", 0).Add("Amt", 0), "TTjW");
    cid.Ask(Message("Gw").Add("eID", "").Add("W", "ARENA").Add("WB", 0), "Gw");
    const Enemy* third = All().Spawn(Wraith, {24, 14});
    All().SetTarget(*All().Find(third->body.id), server.server->FindSession(ben.playerId));
    cid.Ask(Message("rOP"), "rOP");
    std::vector<BSONObject> told = cid.Ask({Message("rAI")});
    for (const BSONObject& each : cid.Ask()) told.push_back(each);
    for (const Enemy* each : {caster, spell, third}) EXPECT_EQ(Spawns(told, each->body.id), 1);
    const auto packets = Packets(told);
    EXPECT_EQ(packets.at(0).id, caster->body.id);
    EXPECT_EQ(packets.at(1).parent, caster->body.id);
    EXPECT_THAT(packets, Contains(testing::Field(&CreaturePacket::target, ben.playerId))) << "the one that it follows";
    EXPECT_EQ(AIBase::Spawn(packets[0], All().Around({}))->health, caster->body.health) << "it is already hurt";
}

TEST_F(EnemyServer, HitsOnlyCountWithinReach) {
    struct Case {
        const char* what;
        AIEnemyType type;
        Vector2 place;
        bool lands;
    };
    for (const Case& each : {Case{"near", RobeCaster, {21, 11}, true},
                             {"far", RobeCaster, {50, 11}, false},
                             {"hidden", Bat, {21, 11}, false},
                             {"a spell", RobeCasterSpell, {21, 11}, false}}) {
        const AIBase body = All().Spawn(each.type, each.place)->body;
        anna.Ask({Blow(body.id)});
        const Enemy* enemy = All().Find(body.id);  // spells have already ended
        EXPECT_EQ(enemy && enemy->body.health < body.health, each.lands) << each.what;
        All().Clear();
        anna.Ask({Blow(body.id)});  // hitting an enemy that is gone has no effect
    }
    EXPECT_TRUE(World().collectables.empty());
}

TEST_F(EnemyServer, TheRateOfHitsIsLimited) {
    const Lowered rest{Limits::longestDelayOfBlows, 1.0};
    const Enemy* caster = All().Spawn(RobeCaster, {21, 11});
    const int health = caster->body.health;
    anna.Ask(std::vector(100, Blow(caster->body.id)));
    EXPECT_LT(caster->body.health, health);
    EXPECT_GT(caster->body.health, health / 3);
}

TEST_F(EnemyServer, TheLastHitBringsGemsExperienceAndQuestProgress) {
    PlayerData& me = server.server->OpenAccount("anna")->record;
    me.AddDailyQuest(DailyQuestGiver::questList.FindQuest("nether"), 0);
    Enemy* wraith = All().Spawn(Wraith, {21, 11});
    const int id = wraith->body.id;
    wraith->body.health = 1;
    EXPECT_EQ(
        anna.Changes(Blow(id), {.counters = true}),
        "anna: XP 0 > 60, statistics[16] 0 > 1, achievementCurrentValues[26] 0 > 1, nethertrackQuestStepProgress 0 > "
        "1, Tutorial10trackQuestStepProgress 0 > 60; ARENA: lying gems 0 > 4");
    EXPECT_EQ(ben.Await("HAI")["U"].stringValue(), anna.playerId);
    EXPECT_EQ(ben.Await("AIHD")[NetStrings::HealthBarValue].int32Value(), 0);
    EXPECT_EQ(All().Find(id), nullptr);
    EXPECT_EQ(me.dailyQuests[0].currentQuest->Step()->currentAmount, 1);
}

TEST_F(EnemyServer, AnExplodingPlayerHitsEachEnemyOncePerDeath) {
    PlayerData& me = server.server->OpenAccount("anna")->record;
    const Enemy* enemy = All().Spawn(Wraith, {21, 11});
    const int id = enemy->body.id;
    const Message burst = Message("HAIEdB").Add(Vector2i{20, 11}).Add(NetStrings::AIEnemyID, id);
    const auto harm = [&] {
        const int before = enemy->body.health;
        anna.Ask({burst});
        return before - enemy->body.health;
    };
    EXPECT_EQ(harm(), 0) << "the player doesn't have the perk";
    me.activePerks = {PerksType::ExplodingGuts};
    EXPECT_EQ(harm(), PerkData::explodingGuts_Damage);
    EXPECT_EQ(harm(), 0);
    anna.Ask({Message("FKPBl").Add("DBl", BlockType::Lava).Add("Mp1X", 20).Add("Mp1Y", 11)});
    PutAt(anna, {20, 11});
    EXPECT_EQ(harm(), PerkData::explodingGuts_Damage) << "a new death counts again";
}

TEST_F(EnemyServer, ATouchCostsHealthAndEndsTheShot) {
    const PlayerData& me = server.server->OpenAccount("anna")->record;
    const float health = me.GetHealthFromZeroToOne();
    const Enemy* caster = All().Spawn(RobeCaster, {40, 11});
    const int spell = All().Spawn(RobeCasterSpell, {20, 11}, {}, caster, {1, 0, 5})->body.id;
    ben.Ask();
    anna.Ask({Message("TDmgAI").Add(NetStrings::AIEnemyType, RobeCasterSpell).Add(NetStrings::AIEnemyID, spell)});
    EXPECT_LT(me.GetHealthFromZeroToOne(), health);
    EXPECT_EQ(All().Find(spell), nullptr);
    const auto news = Packets(ben.Ask());
    EXPECT_EQ(std::ranges::count(news, CreatureCommand::Death, &CreaturePacket::command), 2) << "shots may burst first";
}

// Touches are reported late over the network. By then, the shot may have ended at a wall behind the player.
TEST_F(EnemyServer, ATouchStillCountsForASecondAfterTheShotHasEnded) {
    const PlayerData& me = server.server->OpenAccount("anna")->record;
    const Enemy* caster = All().Spawn(RobeCaster, {40, 11});
    for (const double late : {0.5, 1.5}) {
        const int health = me.health;
        const int spell = All().Spawn(RobeCasterSpell, {20, 11}, {}, caster, {1, 0, 5})->body.id;
        All().Remove(spell);
        Run(late);
        anna.Ask({Message("TDmgAI").Add(NetStrings::AIEnemyType, RobeCasterSpell).Add(NetStrings::AIEnemyID, spell)});
        EXPECT_EQ(me.health < health, late < 1) << late;
    }
}

TEST_F(EnemyServer, ABrokenPickaxeDoesNoDamage) {
    Account& account = *server.server->OpenAccount("anna");
    const InventoryKey pickaxe(BlockType::WeaponPickaxeCrappy);
    account.Add(pickaxe, 1);
    account.Wear(pickaxe.blockType);
    const Enemy* wraith = All().Spawn(Wraith, {21, 11});
    for (const bool isBroken : {true, false}) {
        account.record.GetDurabilityData(pickaxe.blockType)->durability = isBroken ? 0 : 10;
        const int health = wraith->body.health;
        anna.Ask({Blow(wraith->body.id)});
        EXPECT_EQ(wraith->body.health == health, isBroken);
        server.Step(600);
    }
}

TEST_F(EnemyServer, EveryTypeAttacksNearbyPlayers) {
    struct Case {
        AIEnemyType type;
        Does behavior;     // must appear within half a minute
        AIEnemyType shot;  // must be fired
    };
    for (const Case& each : {Case{FlameBallCharging, Does::ChargeThrough, None},
                             {ArmoredWalkerCharge, Does::Charge, None},
                             {RobeCaster, Does::AimingSpellCaster, RobeCasterSpell},
                             {TentacleShooter, Does::HorizontalShooter, TentacleShooterBullet},
                             {StaffCaster, Does::MultiSpellCaster, StaffCasterSpell},
                             {DrillCharger, Does::Charge, None},
                             {SelfDestructCannon, Does::HorizontalShooterGuard, SelfDestructCannonBullet},
                             {PropellerBomber, Does::PingPongShooter, PropellerBomberBomb},
                             {ShotgunPatrol, Does::AimingMultiSpellCaster, ShotgunPatrolBullet},
                             {LaboratoryBoss, Does::Stomp, LaboratoryBossProjectileD},
                             {NetherBossWraith, Does::Idle, NetherBossWraithShield},
                             {Bat, Does::GuardHomingNonColliding, None},
                             {DeepMaggot, Does::FireOnce, DeepMaggotBullet},
                             {Gassy, Does::DyingStationary, None},
                             {RockyHorror, Does::Summoner, RockyHorrorRocks}}) {
        const int id = All().Spawn(each.type, {23, 11}, AIEnemyDirection::Left)->body.id;
        std::set<Does> behaviors;
        std::set<AIEnemyType> shots;
        std::size_t most = 0;
        Run(60, [&] {
            if (const Enemy* enemy = All().Find(id)) behaviors.insert(enemy->body.GetCurrentAIBehaviorType());
            for (const auto& [other, enemy] : All().All())
                if (other != id) shots.insert(enemy.body.enemyType);
            most = std::max(most, All().All().size());
        });
        EXPECT_THAT(behaviors, Contains(each.behavior)) << int(each.type);
        if (each.shot != None) {
            EXPECT_THAT(shots, Contains(each.shot)) << int(each.type);
        }
        EXPECT_LT(most, 30u) << int(each.type);
        All().Clear();
    }
}

TEST_F(EnemyServer, EachTypeHasItsOwnPattern) {
    for (const auto& [type, story] :
         {std::pair(FlameBallCharging, "ChargeThrough at anna 1.8, StandAndGuard at anna 13.2"),
          {ArmoredWalkerCharge,
           "Charge at anna 1.5, Patrol at anna 3.5, Charge at anna 1.3, Patrol at anna 3.5, Charge at anna 1.4, Patrol "
           "at anna 3.5, Charge at anna 0.4"},
          {RobeCaster, "AimingSpellCaster 15.0 (5 RobeCasterSpell)"},
          {TentacleShooter, "HorizontalShooter 15.0 (4 TentacleShooterBullet)"},
          {StaffCaster, "MultiSpellCaster 15.0 (12 StaffCasterSpell)"},
          {Wraith, "GuardHomingNonColliding at anna 15.0"},
          {DrillCharger, "Charge at anna 1.2, Patrol at anna 3.5, Charge at anna 1.0, Patrol at anna 9.3"},
          {SelfDestructCannon, "HorizontalShooterGuard 15.0 (5 SelfDestructCannonBullet)"},
          {PropellerBomber, "PingPongShooter 15.0 (5 PropellerBomberBomb)"},
          {ShotgunPatrol,
           "AimingMultiSpellCaster at anna 3.1 (3 ShotgunPatrolBullet), Patrol at anna 3.1 (3 ShotgunPatrolBullet), "
           "AimingMultiSpellCaster at anna 3.1 (3 ShotgunPatrolBullet), Patrol at anna 3.1 (3 ShotgunPatrolBullet), "
           "AimingMultiSpellCaster at anna 2.6 (3 ShotgunPatrolBullet)"},
          {Bat, "Ambush at anna 2.0, Idle at anna 1.5, GuardHomingNonColliding at anna 11.5"},
          {DeepMaggot,
           "Ambush at anna 2.0, FireOnce at anna 4.5 (1 DeepMaggotBullet), Ambush at anna 2.0, FireOnce at anna 4.5 (1 "
           "DeepMaggotBullet), Ambush at anna 1.9"},
          {Gassy, "Ambush at anna 2.0, Idle at anna 1.5, TravelToPlayer at anna 1.6, DyingStationary at anna 3.1"},
          {RockyHorror, "Summoner 15.0 (6 RockyHorrorRocks)"}})
        EXPECT_EQ(Story(type, 15), story) << NameOf(type);
    fallenEnemies = 0;
    Story(Gassy, 15);
    EXPECT_EQ(fallenEnemies, 1) << "an enemy that blows itself up counts, too";
    EXPECT_EQ(
        Story(LaboratoryBoss, 40),
        "TravelGround 3.0, HorizontalMultiShooter 6.1 (2 LaboratoryBossProjectileA), ChargeThrough 2.7, Idle 3.1, "
        "TravelAir 1.6 (1 LaboratoryBossJetFlame), AngleMultiShooter 5.1 (9 LaboratoryBossProjectileB), TravelAir "
        "1.1 (1 LaboratoryBossJetFlame), PingPongShooter 8.1 (8 LaboratoryBossProjectileC) (2 "
        "LaboratoryBossProjectileE), Stomp 0.8, Idle 3.1 (2 LaboratoryBossProjectileD), HorizontalMultiShooter 5.8 (2 "
        "LaboratoryBossProjectileA)");
    EXPECT_EQ(Story(NetherBossWraith, 50),
              "Patrol 8.1, NetherBossWraithLemniscateBehavior 22.0 (24 NetherBossWraithSpell), Idle 5.1 (1 "
              "NetherBossWraithShield), Patrol 8.1, NetherBossWraithLemniscateBehavior 6.9 (6 NetherBossWraithSpell)");
}

TEST_F(EnemyServer, SeeLivingPlayersNearbyUnlessAWallIsInBetween) {
    const auto aim = [&](AIEnemyType type) {
        const int id = All().Spawn(type, {23, 11}, AIEnemyDirection::Left)->body.id;
        std::string name;
        Run(10, [&] {
            const Enemy* enemy = All().Find(id);
            if (enemy && name.empty()) name = server.names[enemy->body.targetPlayerID];
        });
        All().Clear();
        return name;
    };
    PutAt(anna, {21, 11});
    PutAt(ben, {20, 11});
    EXPECT_EQ(aim(DrillCharger), "anna");
    All().Spawn(SelfDestructCannon, {23, 11}, AIEnemyDirection::Right);
    Run(10, [&] { EXPECT_EQ(All().All().size(), 1u) << "it is facing the other way"; });
    All().Clear();
    server.server->FindSession(anna.playerId)->isBeaten = true;
    EXPECT_EQ(aim(DrillCharger), "ben");
    for (int y = 11; y < 14; y++) World().SetBlock(BlockType::SoilBlock, {22, y});
    EXPECT_EQ(aim(DrillCharger), "");
    EXPECT_EQ(aim(Wraith), "ben") << "wraiths see through walls";
    const Enemy* ghost = All().Spawn(Wraith, {23, 11});
    Run(1);
    EXPECT_EQ(ghost->body.targetPlayerID, ben.playerId);
    PutAt(ben, {55, 11});
    Run(1);
    EXPECT_EQ(ghost->body.targetPlayerID, "") << "it gives up";
    EXPECT_EQ(aim(Wraith), "");
}

TEST_F(EnemyServer, AimTheMiddleShotOfAFanAtThePlayer) {
    PutAt(anna, {18, 11});
    All().Spawn(ShotgunPatrol, {23, 11}, AIEnemyDirection::Left);
    std::map<int, Vector2> shots;
    Run(5, [&] {
        for (const auto& [id, enemy] : All().All())
            if (enemy.body.enemyType == ShotgunPatrolBullet && shots.size() < 3)
                shots[id] = {enemy.body.parameters[0][0], enemy.body.parameters[0][1]};
    });
    ASSERT_EQ(shots.size(), 3u);
    const Vector2 middle = std::next(shots.begin())->second;
    EXPECT_LT(middle.x, 0);
    EXPECT_NEAR(middle.y / middle.x, 0, 0.2) << "aimed at her";
}

TEST_F(EnemyServer, DoNothingWhileTheyAreWaiting) {
    All().SetState(AIEnemyActionState::Waiting);
    for (const AIEnemyType type : {DrillCharger, RobeCaster, SelfDestructCannon})
        EXPECT_THAT(Story(type, 15), testing::Not(testing::AnyOf(testing::HasSubstr(" at "), testing::HasSubstr("("))))
            << NameOf(type);
}

TEST_F(EnemyServer, TheDeadNeitherHitNorAreHit) {
    Session& session = *server.server->FindSession(anna.playerId);
    PlayerData& me = server.server->OpenAccount("anna")->record;
    const Enemy* walker = All().Spawn(ArmoredWalkerCharge, {21, 11});
    const Message touch =
        Message("TDmgAI").Add(NetStrings::AIEnemyType, ArmoredWalkerCharge).Add(NetStrings::AIEnemyID, walker->body.id);
    for (const bool isBeaten : {true, false}) {
        session.isBeaten = isBeaten;
        const int health = me.health, walkers = walker->body.health;
        anna.Ask({Blow(walker->body.id), touch});
        EXPECT_EQ(me.health == health, isBeaten);
        EXPECT_EQ(walker->body.health == walkers, isBeaten);
    }
}

TEST_F(EnemyServer, ResistancesReduceDamage) {
    const EnemyStatistics before = AIEnemyConfigData::GetStatistics(Wraith);
    EnemyStatistics hard = before;
    hard.resistances.physical = 1'000'000;
    AIEnemyConfigData::SetStatistics(Wraith, hard);
    const Enemy* wraith = All().Spawn(Wraith, {21, 11});
    const int health = wraith->body.health;
    anna.Ask({Blow(wraith->body.id)});
    EXPECT_LE(health - wraith->body.health, 20) << "hardly any damage";
    AIEnemyConfigData::SetStatistics(Wraith, before);
}

TEST_F(EnemyServer, StayUntilTheLastPlayerLeaves) {
    All().Spawn(Wraith, {40, 20});
    ben.Ask({Message("LW")});
    EXPECT_EQ(All().All().size(), 1u);
    anna.Ask({Message("LW")});
    EXPECT_EQ(All().All().size(), 0u);
}

TEST_F(EnemyServer, RocksAppearNextToEachOther) {
    All().Spawn(RockyHorror, {23, 11});
    std::map<int, int> columns;
    Run(60, [&] {
        for (const auto& [id, enemy] : All().All())
            if (enemy.body.enemyType == RockyHorrorRocks) columns[id] = enemy.body.way.Tile().x;
    });
    ASSERT_GT(columns.size(), 6u);
    for (auto rocks = columns.begin(); std::next(rocks) != columns.end(); ++rocks)
        if (std::next(rocks)->first == rocks->first + 1) {
            EXPECT_NE(std::next(rocks)->second, rocks->second);
        }
}

TEST_F(EnemyServer, BossesStayInView) {
    for (const AIEnemyType boss : {LaboratoryBoss, NetherBossWraith}) {
        const int id = All().Spawn(boss, {23, 13})->body.id;
        float highest = 0, farthest = 0;
        Run(150, [&] {
            const Vector2 way = All().Find(id)->body.way.place - Vector2{20, 11};
            highest = std::max(highest, way.y), farthest = std::max(farthest, std::abs(way.x));
            for (const auto& [other, enemy] : All().All())
                if (enemy.body.enemyType == NetherBossWraithShield) {
                    EXPECT_EQ(All().Find(id)->body.GetCurrentAIBehaviorType(), Does::Idle) << "it rests while shielded";
                }
        });
        EXPECT_LT(highest, 6) << NameOf(boss);
        EXPECT_LT(farthest, 25) << NameOf(boss);
        All().Clear();
    }
}

// Clients are told of enemies late, and blocks change in the meantime. Each copy has to stay near the server's enemy.
TEST_F(EnemyServer, ClientsSeeThemInTheRightPlace) {
    std::map<int, AIBase> mine;
    std::map<int, double> nearAt;
    int x = 6;
    for (const EnemyKind& kind : EnemyKind::All())
        if (AIEnemyConfigData::ShouldShowAIEnemyInAISpawnerMenu(kind.type))
            All().Spawn(kind.type, {float(x += 2), kind.type == NetherBossWraith ? 20.0f : 11.0f});
    Random::Seed(1);
    const auto around = [&](int parent, const AIBase* enemy = nullptr) {
        EnemySurroundings is = All().Around(enemy ? *enemy : AIBase{});
        const auto shooter = mine.find(parent);
        is.shooter = shooter == mine.end() ? nullptr : &shooter->second;
        return is;
    };
    int steps = 0;
    Run(25, [&] {
        if (Random::Range(0, 40) == 0) {
            const Vector2i p{Random::Range(5, 55), Random::Range(11, 14)};
            World().SetBlock(World().GetBlockType(p) == BlockType::None ? BlockType::SoilBlock : BlockType::None, p);
        }
        const double time = ++steps * 0.05;
        PutAt(anna, {30 + int(15 * std::sin(time / 3)), 11});
        if (steps % 5 == 0)
            for (const CreaturePacket& packet : Packets(ben.Ask())) {
                if (packet.command == CreatureCommand::SpawnWithParameters)
                    mine[packet.id] = AIBase::Spawn(packet, around(packet.parent)).value();
                else if (const auto found = mine.find(packet.id); found != mine.end())
                    found->second.Hear(packet, around(found->second.parentID, &found->second));
            }
        for (auto& [id, enemy] : mine) {
            enemy.StepAfterServer(0.05f, around(enemy.parentID, &enemy));
            const Enemy* servers = All().Find(id);
            const bool isNear = !servers || Distance(enemy.way.place, servers->body.way.place) < 0.5f;
            if (isNear || !nearAt.contains(id)) nearAt[id] = time;
            EXPECT_LT(time - nearAt[id], 1) << NameOf(enemy.enemyType);
        }
    });
    EXPECT_GT(mine.size(), 60u);
}

TEST_F(EnemyServer, ASpawnerKeepsOneEnemyOfTheChosenTypesAlive) {
    World().SetBlock(BlockType::AIEnemySpawnerBasic, {30, 15});
    auto* spawner = As<IAIEnemySpawner>(World().GetWorldItemData({30, 15}));
    spawner->possibleAIEnemyTypes = {int(LaboratoryBossProjectileA), -5, int(Wraith), 2'000'000'000};
    spawner->aiEnemyTypesShuffleBagValue = {2'000'000'000, 2'000'000'000, 2'000'000'000};
    const auto living = [&] { return All().All().size(); };
    RunClocks(1);
    RunClocks(1);
    ASSERT_EQ(living(), 1u);
    const int first = All().All().begin()->first;
    EXPECT_EQ(All().Find(first)->body.enemyType, Wraith);
    All().Strike(*All().Find(first), nullptr, 1'000'000);
    RunClocks(9);
    EXPECT_EQ(living(), 0u);
    RunClocks(2);
    EXPECT_EQ(living(), 1u);
    spawner->offsetX = 2'000'000'000;  // outside the world
    All().Clear();
    RunClocks(20);
    EXPECT_EQ(living(), 0u);
    spawner->offsetX = 0;
    RunClocks(20);
    EXPECT_EQ(living(), 1u);
    spawner->possibleAIEnemyTypes = {int(Bat)};  // the owner has chosen another type
    RunClocks(1);
    ASSERT_EQ(living(), 1u);
    EXPECT_EQ(All().All().begin()->second.body.enemyType, Bat);
    for (TestClient* each : {&anna, &ben}) each->Ask(Message("LW"), "LW");
    EXPECT_EQ(living(), 0u);
    anna.Enter("ARENA");
    RunClocks(1);
    EXPECT_EQ(living(), 0u) << "she hasn't entered yet";
    anna.Ask({Message("RtP")});
    RunClocks(1);
    EXPECT_EQ(living(), 1u) << "it wasn't killed, so there is no delay";
    World().SetBlock(BlockType::None, {30, 15});
    RunClocks(1);
    EXPECT_EQ(living(), 0u);
}

// Otherwise a weight on the strike key would earn gems all night.
TEST_F(EnemyServer, SpawnersRestWhenNobodyHasMovedForFiveMinutes) {
    World().SetBlock(BlockType::AIEnemySpawnerBasic, {30, 15});
    As<IAIEnemySpawner>(World().GetWorldItemData({30, 15}))->possibleAIEnemyTypes = {int(Wraith)};
    const auto killsIn = [&](int minutes) {
        int kills = 0;
        for (int i = 0; i < minutes; i++) {
            RunClocks(60);
            kills += int(All().All().size());
            All().Clear();
        }
        return kills;
    };
    Session& fighter = *server.server->FindSession(ben.playerId);
    const auto shows = [&](AnimationNames animation) {
        fighter.animation = int(animation);
        RunClocks(0.1);
    };
    EXPECT_GT(killsIn(4), 2);
    killsIn(1);
    for (const AnimationNames thrown : {AnimationNames::Hit, AnimationNames::StartFall, AnimationNames::Hit})
        shows(thrown);
    EXPECT_EQ(killsIn(5), 0);
    fighter.direction ^= 1;
    EXPECT_GT(killsIn(4), 2) << "one of the two has turned around";
    for (const AnimationNames own : {AnimationNames::Jump, AnimationNames::Move}) {
        killsIn(5);
        ASSERT_EQ(killsIn(1), 0);
        shows(AnimationNames::Idle);
        shows(own);
        EXPECT_GT(killsIn(4), 2) << NameOf(own);
    }
}

TEST_F(EnemyServer, ActiveSpawnersMakeFortyEnemiesAtMost) {
    for (int i = 0; i < 45; i++) {
        const Vector2i p{3 + i, 15};
        World().SetBlock(BlockType::AIEnemySpawnerBasic, p);
        auto* spawner = As<IAIEnemySpawner>(World().GetWorldItemData(p));
        spawner->possibleAIEnemyTypes = {int(Wraith), int(Bat)};
        spawner->aiEnemyTypesShuffleBagValue = {0, 1};
        spawner->offsetY = 5;
    }
    RunClocks(1);
    int bats = 0;
    for (const auto& [id, enemy] : All().All()) bats += enemy.body.enemyType == Bat && enemy.body.way.place.y > 19;
    EXPECT_EQ(std::pair(bats, int(All().All().size())), std::pair(40, 40));
}
