// How enemies move, on the server and on clients, and how a client's copy follows the server's messages.
#include <deque>
#include <gmock/gmock.h>

#include "base/Random.h"
#include "model/config/blocks/BlockTable.h"
#include "model/config/csv/Tables.h"
#include "model/player/Armor.h"
#include "model/player/PlayerData.h"
#include "model/world/World.h"
#include "model/world/enemies/AIBase.h"

using enum AIEnemyType;
using Does = AIBehaviorType;

namespace {
// Level ground below row 5, with nothing above it.
struct Arena {
    Arena() {
        ConfigData::InitConfigData();
        world.InitWorld("LOCAL", WorldLayoutType::EmptyWhenIniting, "a", BasicWorldBiome::Forest);
        world.aiEnemyState = AIEnemyActionState::Active;
        for (int x = 0; x < world.worldSizeX; x++) world.SetBlock(BlockType::SoilBlock, {x, 4});
        shooter.id = 99;
    }
    EnemySurroundings At(double seconds) { return {world, start.AddSeconds(seconds), target, &shooter}; }
    AIBase Put(AIEnemyType type, Vector2 place, Does behavior, std::vector<float> parameters) {
        AIBase enemy = AIBase::Spawn(type, place, {}, At(0)).value();
        const int index = enemy.Kind().IndexOf(behavior);
        enemy.parameters.at(std::size_t(index)) = std::move(parameters);
        enemy.Begin(index, start, At(0));
        return enemy;
    }
    void Run(AIBase& enemy, double from, double to, double frame) {
        for (double now = from; now < to - 1e-6; now += frame) {
            const double step = std::min(frame, to - now);
            enemy.Step(float(step), At(now + step));
        }
    }

    World world;
    const DateTime start = DateTime::FromDate(2026, 5, 1);
    std::optional<Vector2> target;
    AIBase shooter;
};
}  // namespace

TEST(Enemies, MoveAsTheirParametersSayUntilSomethingStopsThem) {
    struct Case {
        const char* what;
        AIEnemyType type;
        Does behavior;
        std::vector<float> parameters;
        Vector2 from;
        std::vector<Vector2i> walls;
        double seconds;
        Vector2 to;
        bool lives = true;
    };
    const Case cases[] = {
        {"a walk", FlameBallGround, Does::Walk, {1.2f}, {5, 5}, {}, 0.5, {5.6f, 5}},
        {"a wall", FlameBallGround, Does::Walk, {1.2f}, {5, 5}, {{8, 5}}, 4, {4.2f, 5}},
        {"a gap", FlameBallGround, Does::Walk, {1.2f}, {5, 5}, {{4, 5}, {6, 5}}, 1, {5, 5}},
        {"a patrol stands first", DrillCharger, Does::Patrol, {1, 4, 2, 0, 0, 0}, {5, 5}, {}, 8.5, {9.5f, 5}},
        {"up and down", FlameBallAir, Does::PingPong, {0, 1.3f}, {5, 7}, {{5, 9}}, 1, {5, 7.7f}},
        {"a charge ends behind its aim", DrillCharger, Does::Charge, {13, 20, 0.7f, 3}, {10, 5}, {}, 1.7, {23, 5}},
        {"or before a wall", ArmoredWalkerCharge, Does::Charge, {-12, 5, 1, 9}, {8, 5}, {{2, 5}}, 1.5, {3, 5}},
        {"between columns", FlameBallCharging, Does::ChargeThrough, {16, 1, 12}, {4.5f, 5}, {}, 1.8, {16.5f, 5}},
        {"all of a boss", LaboratoryBoss, Does::ChargeThrough, {12, 0, 14}, {10, 5}, {{16, 6}}, 1, {14, 5}},
        {"its landing", LaboratoryBoss, Does::Stomp, {0, -10, 0.6f, 2, 4, 180, 25}, {10.5f, 20}, {}, 3, {10.5f, 5}},
        {"a bullet", TentacleShooterBullet, Does::ProjectileColliding, {4, 0}, {10, 8}, {{13, 8}}, 3, {12, 8}, false},
        {"a spell", RobeCasterSpell, Does::ProjectileNonColliding, {3, 0, 2}, {10, 8}, {{13, 8}}, 2.8, {13, 8}},
        {"its end", RobeCasterSpell, Does::ProjectileNonColliding, {3, 0, 2}, {10, 8}, {}, 5, {16, 8}, false},
        {"a curve",
         StaffCasterSpell,
         Does::ProjectileNonCollidingCurve,
         {2, 0, 5, 1.5707964f},
         {20, 20},
         {},
         2.9,
         {21.273f, 21.273f}},
        {"a throw",
         LaboratoryBossProjectileB,
         Does::ProjectileCollidingGravity,
         {2, 3, 10},
         {20, 20},
         {},
         2.4,
         {21, 20.25f}},
        {"a figure eight",
         NetherBossWraith,
         Does::NetherBossWraithLemniscateBehavior,
         {8, 50, 30, 10, 0, 2, 0, 47, 3, 2.5f, 30, 3, 5, 0, 0, 0, 12, 4, 0},
         {50, 30},
         {},
         5,
         {54.243f, 32}},
        {"a refused list", FlameBallGround, Does::Walk, {1, 2}, {5, 5}, {}, 1, {5, 5}},
        {"and a refused eight",
         NetherBossWraith,
         Does::NetherBossWraithLemniscateBehavior,
         {8, 50, 30, 10, 0},
         {20, 9},
         {},
         4,
         {20, 9}},
    };
    for (const Case& each : cases)
        for (const double frame : {1 / 60.0, 0.1, 10.0}) {  // of a client, the server and a latecomer
            Arena arena;
            for (const Vector2i wall : each.walls) arena.world.SetBlock(BlockType::SoilBlock, wall);
            AIBase enemy = arena.Put(each.type, each.from, each.behavior, each.parameters);
            arena.Run(enemy, 0, each.seconds, frame);
            if (frame < 1 || each.lives) {
                EXPECT_NEAR(enemy.way.place.x, each.to.x, 0.06) << each.what << " by steps of " << frame;
                EXPECT_NEAR(enemy.way.place.y, each.to.y, 0.06) << each.what << " by steps of " << frame;
            }
            if (frame < 1) {
                EXPECT_EQ(enemy.isAlive, each.lives) << each.what;
            }
        }
}

TEST(Enemies, GuardTheirHomeAndFollowOnePlayer) {
    Arena arena;
    AIBase wraith = AIBase::Spawn(Wraith, {10, 8}, {}, arena.At(0)).value();
    arena.target = {14, 8};
    arena.Run(wraith, 0, 1, 0.05);
    EXPECT_NEAR(wraith.way.place.x, 11.5f, 0.05);
    arena.world.aiEnemyState = AIEnemyActionState::Waiting;
    arena.Run(wraith, 1, 2, 0.05);
    EXPECT_NEAR(wraith.way.place.x, 11.5f, 0.05);
    arena.world.aiEnemyState = AIEnemyActionState::Active;
    arena.target = {40, 8};  // too far away
    arena.Run(wraith, 2, 6, 0.05);
    EXPECT_EQ(wraith.way.place, (Vector2{10, 8}));
}

TEST(Enemies, KeepTheirDirectionAfterAnAttack) {
    struct Case {
        AIEnemyType type;
        float before, after;
    };
    for (const Case& each : {Case{DrillCharger, -1.6f, -1.6f}, {ArmoredWalkerCharge, -1.2f, 1.2f}}) {
        Arena arena;
        AIBase enemy = arena.Put(each.type, {20, 5}, Does::Patrol, {each.before, 0, 0, 0, 0, 0});
        arena.Run(enemy, 0, 1, 0.05);
        EXPECT_EQ(enemy.GetCurrentAIDamageModelType(), AIDamageModelType::TouchKnockbackWeak);
        enemy.parameters[1] = {13, 25, 0.5f, 0};
        enemy.Begin(1, arena.start.AddSeconds(1), arena.At(1));
        EXPECT_EQ(enemy.GetCurrentAIDamageModelType(), AIDamageModelType::TouchKnockbackStrong);
        arena.Run(enemy, 1, 3, 0.05);
        EXPECT_EQ(enemy.GetCurrentAIBehaviorType(), Does::Patrol);
        EXPECT_EQ(enemy.way.velocity.x, each.after);
    }
}

TEST(Enemies, ExplodeBeforeTheyDie) {
    Arena arena;
    AIBase cannon = AIBase::Spawn(SelfDestructCannon, {5, 5}, {}, arena.At(0)).value();
    EXPECT_FALSE(cannon.IsImmortal());
    const CreaturePacket death{.time = arena.start.ticks, .command = CreatureCommand::Death};
    cannon.Hear(death, arena.At(0));
    EXPECT_TRUE(cannon.isAlive && cannon.IsImmortal());
    EXPECT_EQ(cannon.GetCurrentAIDamageModelType(), AIDamageModelType::AfterDeath);
    cannon.Hear(death, arena.At(0));
    EXPECT_FALSE(cannon.isAlive);
}

TEST(Enemies, AWaitingShotEndsWhenItsShooterDies) {
    Arena arena;
    AIBase spell = arena.Put(RobeCasterSpell, {10, 8}, Does::ProjectileNonColliding, {3, 0, 2});
    arena.Run(spell, 0, 1, 0.1);
    EXPECT_TRUE(spell.isWaiting);
    arena.shooter.isAlive = false;
    arena.Run(spell, 1, 1.1, 0.1);
    EXPECT_FALSE(spell.isAlive);
}

TEST(Enemies, NewcomersSeeThemFollowTheSamePlayer) {
    for (const auto& [type, does, parameters] :
         {std::tuple(Gassy, Does::TravelToPlayer, std::vector<float>{3, 0.5f, -1}),
          {LaboratoryBossProjectileE, Does::ProjectileHoming, {2, 6, 3, 90}},
          {LaboratoryBossProjectileE, Does::ProjectileHoming, {2, 6, 0.5f, 90}}}) {  // it flies straight on by then
        Arena arena;
        arena.target = {14, 9};
        AIBase servers = arena.Put(type, {8, 9}, does, parameters);
        arena.Run(servers, 0, 2, 0.05);
        EnemySurroundings late = arena.At(2);
        late.target.reset();  // the next packet will say whom it follows
        AIBase mine = AIBase::Spawn(servers.SpawnPacket(late.now), late).value();
        for (AIBase* each : {&servers, &mine}) arena.Run(*each, 2, 2.1, 0.05);
        EXPECT_TRUE(mine.isAlive);
        EXPECT_EQ(mine.GetCurrentAIBehaviorType(), does);
        EXPECT_NEAR(mine.way.place.x, servers.way.place.x, 0.1);
    }
}

// The client's copies are told with a delay, while blocks change where the enemies walk.
TEST(Enemies, StayNearTheServersCopies) {
    constexpr double frame = 1 / 60.0, delay = 0.15;
    for (const AIEnemyType type : {FlameBallGround, WheeledBuzzSaw, FlameBallAir, SummerFish, DrillCharger}) {
        Random::Seed(3);
        Arena arena;
        AIBase servers = AIBase::Spawn(type, {20, 5}, {}, arena.At(0)).value();
        std::optional<AIBase> mine;
        std::deque<CreaturePacket> onTheirWay{servers.SpawnPacket(arena.start)};
        double farSince = 0, longestFar = 0;
        for (int i = 1; i < 600 * 60; i++) {
            const double now = i * frame;
            const EnemySurroundings around = arena.At(now);
            if (i % 3 == 0) servers.Step(float(3 * frame), around);
            if (i % 30 == 0) onTheirWay.push_back(servers.SyncPacket(around.now));
            if (i % 120 == 0) {
                const Vector2i wall{Random::Range(10, 30), Random::Range(5, 9)};
                const bool isFree = wall != servers.way.Tile() && arena.world.GetBlockType(wall) == BlockType::None;
                arena.world.SetBlock(isFree ? BlockType::SoilBlock : BlockType::None, wall);
            }
            while (!onTheirWay.empty() && (around.now.AddSeconds(-delay)).ticks >= onTheirWay.front().time) {
                if (mine)
                    mine->Hear(onTheirWay.front(), around);
                else
                    mine = AIBase::Spawn(onTheirWay.front(), around);
                onTheirWay.pop_front();
            }
            if (!mine) continue;
            mine->StepAfterServer(float(frame), around);
            if (Distance(mine->way.place, servers.way.place) < 0.5f) farSince = now;
            longestFar = std::max(longestFar, now - farSince);
        }
        EXPECT_LT(longestFar, 0.5) << int(type);
    }
}

TEST(Enemies, ClothesInSeveralSlotsProtectOnlyOnce) {
    Arena arena;
    PlayerData player;
    const EnemyElements harm{.physical = 10, .fire = 5};
    EXPECT_EQ(HarmThrough(harm, ProtectionOf(player)), 15);
    EXPECT_EQ(HarmThrough(harm, {.physical = 4, .fire = 9}), 6);
    ConfigData::armor.rows[std::size_t(BlockType::ShirtTBlack)] = 4;
    for (const AnimationHotSpots slot : {AnimationHotSpots::Shirt, AnimationHotSpots::TopArmSleeve})
        player.hotSpotsBlockTypes[slot] = BlockType::ShirtTBlack;
    EXPECT_EQ(ProtectionOf(player).physical, 4);
}
