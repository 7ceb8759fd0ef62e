// Enemies as players see them: which are hidden, which can be hit, what touching them does, and what they leave behind.
#include "base/EnumNames.h"
#include "base/Files.h"
#include "client/audio/AudioManager.h"
#include "client/avatar/Strike.h"
#include "client/ui/framework/RootUI.h"
#include "client/ui/widgets/Progressbar.h"
#include "engine/draw/Camera.h"
#include "engine/draw/OptionalSprite.h"
#include "engine/sound/Mixer.h"
#include "engine/sound/Sound.h"
#include "features/enemies/Enemies.h"
#include "features/enemies/EnemyActor.h"
#include "model/data/AIEnemyConfigData.h"
#include "model/player/InventoryDataFactory.h"
#include "model/player/InventoryRecords.h"
#include "model/transport/BrindleTime.h"
#include "model/world/creatures/Packets.h"
#include "model/world/enemies/Kinds.h"
#include "tests/client/AvatarScene.h"

namespace {
class EnemiesOnScreen : public AvatarScene {
protected:
    using Shown = AIEnemyAnimationAnimationNames;
    using Does = AIBehaviorType;

    EnemiesOnScreen() { Run(0.5f); }  // ends the protection after a hit in the last test
    ~EnemiesOnScreen() override {
        SessionState::connectionStatus = PlayerConnectionStatus::NotConnected;
        Run(0.05f);
    }

    static void Tell(CreaturePacket packet, float secondsAgo = 0) {
        packet.time = BrindleTime::Get().ticks;
        packet.behaviorStart = BrindleTime::Get().AddSeconds(-double(secondsAgo)).ticks;
        BSONObject message;
        message.Set("ID", "AI");
        message.Set("AId", WritePacket(packet, CreatureKind::Enemy));
        Hear(message);
    }
    // Spawns an enemy two tiles to the right of the avatar, unless another place is given.
    static void Spawn(int id, AIEnemyType type, Does does, float secondsAgo = 0, Vector2 place = {2, 0},
                      int parent = -1, std::vector<float> parameters = {}) {
        Tell({.id = id,
              .command = CreatureCommand::SpawnWithParameters,
              .behavior = std::int16_t(does),
              .parameters = std::move(parameters),
              .type = std::int16_t(type),
              .place = Vector2{float(here.x), float(here.y)} + place,
              .parent = parent},
             secondsAgo);
    }
    static void Change(int id, int behavior) {
        Tell({.id = id, .command = CreatureCommand::UpdateBehavior, .behavior = std::int16_t(behavior)});
    }
    static const AIEnemies::Seen* Find(int id) {
        static std::vector<AIEnemies::Seen> all;
        all = AIEnemies::All();
        const auto found = std::ranges::find(all, id, &AIEnemies::Seen::id);
        return found == all.end() ? nullptr : &*found;
    }
    static bool IsSeen(int id) { return Find(id) && !Find(id)->isHidden; }
    bool StrikeAt(Vector2i p) {
        return StrikeSomebody({.aimed = p, .touch = WorldController::ConvertMapPointToWorldPoint(p)});
    }
};
}  // namespace

TEST_F(EnemiesOnScreen, EachTypeHasAPictureAndARowInItsTable) {
    for (const EnemyKind& kind : EnemyKind::All()) {
        const std::string name(NameOf(kind.type));
        EXPECT_TRUE(Sprites::FindOptional("enemies/" + name)) << name;
        EXPECT_GT(AIEnemyConfigData::GetMaxHitPoints(kind.type), 0) << name << " isn't in aienemies.csv";
    }
}

TEST_F(EnemiesOnScreen, OnlyVisibleMortalEnemiesCanBeHit) {
    const Vector2i there = here + Vector2i{2, 0};
    struct Case {
        AIEnemyType type;
        Does does;
        Vector2i aimed;
        bool isStruck;
    };
    const Case cases[] = {
        {AIEnemyType::TestBlob, Does::Idle, there, true},
        {AIEnemyType::TestBlob, Does::Idle, there + Vector2i{2, 0}, false},
        {AIEnemyType::TestBlob, Does::Idle, there - Vector2i{1, 0}, false},
        {AIEnemyType::SummerFish, Does::PingPong, there, false},  // immortal
        {AIEnemyType::Bat, Does::Ambush, there, false},           // hidden
        {AIEnemyType::Bat, Does::Idle, there, true},
        {AIEnemyType::LaboratoryBoss, Does::Idle, there + Vector2i{0, 1}, true},  // it covers four tiles
    };
    int id = 0;
    for (const Case& each : cases) {
        Spawn(++id, each.type, each.does);
        Run(0.05f);
        Sent("");
        EXPECT_EQ(StrikeSomebody({.aimed = each.aimed,
                                  .from = player->GetPlayerCenterPoint(),
                                  .fromTile = here,
                                  .facing = PlayerDirection::Right}),
                  each.isStruck)
            << id;
        EXPECT_EQ(Sent("HAI"), each.isStruck) << id;
        Tell({.id = id, .command = CreatureCommand::Death});
        EXPECT_FALSE(StrikeAt(there)) << id << " is dead";
        Run(1);
        EXPECT_FALSE(Find(id)) << id;
    }
    Tell({.id = 99, .command = CreatureCommand::Death});  // there is no such enemy
}

TEST_F(EnemiesOnScreen, AShotIsVisibleInFlightAndEndsWhenItHits) {
    Spawn(1, AIEnemyType::RobeCaster, Does::AimingSpellCaster, 0, {4, 0});
    Spawn(2, AIEnemyType::RobeCasterSpell, Does::ProjectileNonColliding, 0, {0, 0.3f}, 1, {0.01f, 0, 6});
    Run(0.05f);
    EXPECT_FALSE(IsSeen(2));
    EXPECT_EQ(Find(1)->animation, Shown::Idle);
    EXPECT_EQ(Sent("TDmgAI"), 0) << "while it waits at the avatar it does no harm";

    Spawn(3, AIEnemyType::RobeCasterSpell, Does::ProjectileNonColliding, 0.5f, {0, 0.3f}, 1, {0.01f, 0, 6});
    Run(0.05f);
    EXPECT_EQ(Find(1)->animation, Shown::PreSpell);
    Spawn(4, AIEnemyType::RobeCasterSpell, Does::ProjectileNonColliding, 1.9f, {0, 0.3f}, 1, {0.01f, 0, 6});
    Run(0.05f);
    EXPECT_EQ(Sent("TDmgAI"), 1);
    EXPECT_NE(Find(4) ? Find(4)->animation : Shown::Dying, Shown::Idle);
    Run(1.2f);
    EXPECT_FALSE(Find(4));

    Tell({.id = 1, .command = CreatureCommand::Death});
    Run(0.1f);
    EXPECT_FALSE(Find(2)) << "a waiting shot ends with its caster";
}

TEST_F(EnemiesOnScreen, AmbushersAppearAndHideAgain) {
    Spawn(1, AIEnemyType::DeepMaggot, Does::Ambush);
    Run(0.05f);
    EXPECT_FALSE(IsSeen(1));
    Change(1, 2);
    EXPECT_TRUE(IsSeen(1));
    EXPECT_EQ(Find(1)->animation, Shown::Spawn);
    Change(1, 1);
    EXPECT_FALSE(IsSeen(1));

    Spawn(2, AIEnemyType::Bat, Does::GuardHomingNonColliding);
    EXPECT_TRUE(IsSeen(2)) << "newcomers see enemies that have already appeared";
    EXPECT_EQ(Find(2)->animation, Shown::Idle);
}

TEST_F(EnemiesOnScreen, AMaggotBurrowsAfterFiringAndReturns) {
    constexpr int fires = 2;
    const Vector2i there = here + Vector2i{2, 0};
    Spawn(1, AIEnemyType::DeepMaggot, Does::FireOnce, 3.6f);
    Run(0.05f);
    EXPECT_EQ(Find(1)->animation, Shown::Disappear);
    EXPECT_TRUE(StrikeAt(there));
    Run(1.5f);
    EXPECT_FALSE(IsSeen(1));
    EXPECT_FALSE(StrikeAt(there));
    Change(1, fires);
    EXPECT_TRUE(IsSeen(1));
    EXPECT_TRUE(StrikeAt(there));
}

TEST_F(EnemiesOnScreen, AShieldProtectsItsBossWhileItLasts) {
    constexpr int patrols = 0, holds = 2;
    const auto strikesBoss = [&] { return StrikeAt(WorldController::ConvertWorldPointToMapPoint(Find(1)->place)); };
    Spawn(1, AIEnemyType::NetherBossWraith, Does::Patrol, 0, {1, 0});
    for (int shield = 2; shield <= 3; shield++) {
        EXPECT_TRUE(strikesBoss());
        Change(1, holds);
        Spawn(shield, AIEnemyType::NetherBossWraithShield, Does::Idle, 0, {2, 0}, 1);
        Run(0.2f);
        EXPECT_TRUE(IsSeen(shield));
        EXPECT_FALSE(strikesBoss());
        Change(1, patrols);
        Run(1);
        EXPECT_FALSE(Find(shield));
    }
    EXPECT_TRUE(strikesBoss());
}

TEST_F(EnemiesOnScreen, ASwarmHurtsOnceASecondEvenDuringHits) {
    for (int id = 1; id <= 3; id++) Spawn(id, AIEnemyType::FlameBallGround, Does::Walk, 0, {0.3f, 0}, -1, {0});
    const auto touches = [&](float seconds) {
        player->node->SetPosition(WorldController::ConvertPlayerMapPointToWorldPoint(here));
        player->PlayMainAnimation(AnimationNames::Hit);
        Run(seconds);
        return Sent("TDmgAI");
    };
    EXPECT_EQ(touches(0.1f), 1);
    player->node->SetPosition(player->node->Position() + Vector3{0, 1.5f, 0});
    Run(0.1f);
    EXPECT_EQ(touches(0.6f), 0) << "even after running into them again";
    EXPECT_EQ(touches(0.4f), 1);
}

TEST_F(EnemiesOnScreen, AnExplosionThrowsNearbyPlayersBack) {
    for (const AIEnemyType type : {AIEnemyType::SelfDestructCannon, AIEnemyType::Gassy}) {
        SCOPED_TRACE(NameOf(type));
        for (const float apart : {4.f, 1.f}) {
            player->ResetFunctionalityLocal(here, false);
            Run(2.5f);
            const float before = player->node->Position().x;
            Spawn(1, type, Does::DyingStationary, 0, {apart, 0});
            AIEnemies::DoAIEnemyDyingAnimationOrDestroy(1);  // a run reports every victory at once
            Run(0.5f);
            EXPECT_EQ(Sent("TDmgAI"), 0);
            Run(2);
            const bool isNear = apart < 2;
            EXPECT_EQ(Sent("TDmgAI"), isNear);
            EXPECT_EQ(player->node->Position().x < before - 0.3f, isNear) << "by one tile at least";
            EXPECT_EQ(player->playerPoisonedCooldown > 0, isNear && type == AIEnemyType::Gassy);
            Tell({.id = 1, .command = CreatureCommand::Death});
            Run(1);
        }
    }
}

TEST_F(EnemiesOnScreen, RocksGiveAWarningAndShootUpOnce) {
    Spawn(1, AIEnemyType::RockyHorror, Does::Idle, 0, {5, 0});
    for (const bool haveErupted : {false, true}) {
        const int rocks = 2 + haveErupted;
        Spawn(rocks, AIEnemyType::RockyHorrorRocks, Does::ProjectileNonColliding, haveErupted ? 2.9f : 1.5f, {0, 0.3f},
              1, {0, 0, 3.5f});
        Run(0.2f);
        EXPECT_TRUE(IsSeen(rocks));
        EXPECT_EQ(Find(rocks)->animation, haveErupted ? Shown::CastSpell : Shown::Idle);
        EXPECT_EQ(Find(1)->animation, haveErupted ? Shown::CastSpell : Shown::PreSpell) << "its arms are up until then";
        EXPECT_EQ(Sent("TDmgAI"), haveErupted);
    }
    Run(1.2f);
    EXPECT_FALSE(Find(3));
}

TEST_F(EnemiesOnScreen, ReturningPlayersOnlySeeAnnouncedEnemies) {
    Spawn(1, AIEnemyType::TestBlob, Does::Idle);
    Run(0.05f);
    SessionState::connectionStatus = PlayerConnectionStatus::TcpConnectionOpened;
    Run(0.05f);
    EXPECT_TRUE(AIEnemies::All().empty());
    SessionState::connectionStatus = PlayerConnectionStatus::InRoom;
    Spawn(1, AIEnemyType::Wraith, Does::GuardHomingNonColliding);
    ASSERT_TRUE(Find(1));
    EXPECT_EQ(Find(1)->type, AIEnemyType::Wraith);
    for (const auto state : {AIEnemyActionState::Waiting, AIEnemyActionState::Active}) {
        BSONObject news;
        news.Set("ID", "WAIu");
        news.Set("WAI", int(state));
        Hear(news);
        EXPECT_EQ(world->aiEnemyState, state);
    }
    Spawn(1, AIEnemyType::TestBlob, Does::Idle);  // this id is already in use
    EXPECT_EQ(Find(1)->type, AIEnemyType::Wraith);
}

// Whether others, explosions or the server caused the damage. The explosion of a dying avatar hits nearby enemies.
TEST_F(EnemiesOnScreen, EachHitLeavesTheHealthThatTheServerSays) {
    Spawn(1, AIEnemyType::TestBlob, Does::Idle);
    Spawn(2, AIEnemyType::TestBlob, Does::Idle, 0, {7, 0});
    Run(0.05f);
    int health = 90;
    for (const char* blow : {"HAI", "HAIEdB", "AIHD"}) {
        BSONObject news;
        news.Set("ID", blow);
        news.Set("U", "ben");
        news.Set("x", here.x + 2);
        news.Set("y", here.y);
        news.Set("AIid", 1);
        news.Set("BDmg", 10);
        news.Set("HBv", health -= 10);
        Hear(news);
        EXPECT_EQ(Find(1)->health, health) << blow;
    }
    EXPECT_NE(Find(2)->health, health);
    Sent("");
    Spawn(3, AIEnemyType::Bat, Does::Ambush, 0, {1, 0});
    Run(0.05f);
    AIEnemies::PlayerDyingExplosion(player->GetPlayerCenterPoint(), here, 1);
    EXPECT_EQ(Sent("HAIEdB"), 1) << "only the one that is nearby and visible";
}

TEST_F(EnemiesOnScreen, AWornOutWeaponDoesNotHit) {
    const InventoryKey pickaxe(BlockType::WeaponPickaxeCrappy);
    record->AddItemToInventory(pickaxe, 1, InventoryDataFactory::SpawnDataClassForEnum(pickaxe.blockType));
    Spawn(1, AIEnemyType::TestBlob, Does::Idle);
    Run(0.05f);
    const Vector2i there = here + Vector2i{2, 0};
    for (const bool isWorn : {false, true}) {
        if (isWorn) record->GetDurabilityData(pickaxe.blockType)->durability = 0;
        Sent("");
        StrikeSomebody({.aimed = there,
                        .weapon = pickaxe.blockType,
                        .touch = WorldController::ConvertMapPointToWorldPoint(there)});
        EXPECT_EQ(Sent(isWorn ? "HA" : "HAI"), 1);
    }
}

// Only for players who wear the right gear.
TEST_F(EnemiesOnScreen, AMarkShowsWhereAnEnemyWillAppear) {
    Spawn(1, AIEnemyType::Bat, Does::Ambush);
    Run(0.05f);
    auto* mark = Node::Create("Mark")->AddComponent<AIEnemySpawnEffectAnimation>();
    const auto isSeen = [&] {
        DrawList list;
        mark->Draw(list, *Camera::Main());
        return list.Count() > 0;
    };
    EXPECT_FALSE(isSeen());
    for (int i = 0; i < 2; i++) {
        mark->Activate(AIEnemySceneActorBase::Find(1));
        Run(0.1f);
        EXPECT_TRUE(isSeen());
        Run(3);
        EXPECT_FALSE(isSeen());
    }
}

TEST_F(EnemiesOnScreen, ABossesHealthBarAndMusicEndWithIt) {
    const auto isOpen = [] {
        const BaseMenuUI* bar = ControllerHelper::rootUI->GetMenufromCache(Screen::BossHealthBarUI);
        return bar && bar->GetTweenState() == MenuTweenState::Visible;
    };
    constexpr int worlds = 4, bosses = 20;
    Sounds::SetFolder(AssetPath("audio"));
    auto* audio = player->node->AddComponent<AudioManager>();
    ControllerHelper::audioManager = audio;
    controller->PlayMusic(worlds);
    Spawn(1, AIEnemyType::LaboratoryBoss, Does::TravelGround, 0, {4, 0});
    Run(0.5f);
    EXPECT_FALSE(isOpen());
    Change(1, 1);
    Run(0.5f);
    EXPECT_TRUE(isOpen());
    const auto health = [] {
        return ControllerHelper::rootUI->GetMenufromCache(Screen::BossHealthBarUI)
            ->FindComponent<Progressbar>("TopItems/Healthbar")
            ->currentValue;
    };
    EXPECT_EQ(health(), 1);
    BSONObject hit;
    hit.Set("ID", "AIHD");
    hit.Set("AIid", 1);
    hit.Set("HBv", Find(1)->health / 2);
    hit.Set("x", here.x);
    hit.Set("y", here.y);
    Hear(hit);
    Run(0.1f);
    EXPECT_NEAR(health(), 0.5f, 0.01f);
    Change(1, 0);
    Change(1, 1);  // the same behaviour again
    Run(0.5f);
    EXPECT_TRUE(isOpen());
    EXPECT_TRUE(audio->IsPlayingMusicSameAsWanted(bosses));
    Tell({.id = 1, .command = CreatureCommand::Death});
    Run(0.5f);
    EXPECT_FALSE(isOpen());
    Run(1);
    EXPECT_TRUE(audio->IsPlayingMusicSameAsWanted(worlds)) << "the world's own music returns";
    Spawn(2, AIEnemyType::LaboratoryBoss, Does::TravelGround, 0, {4, 0});
    Change(2, 1);
    Run(0.5f);
    EXPECT_TRUE(isOpen());
    EXPECT_EQ(health(), 1) << "this is the next boss's health";
    SessionState::connectionStatus = PlayerConnectionStatus::TcpConnectionOpened;
    Run(0.5f);
    EXPECT_FALSE(isOpen()) << "the player has left the world";
}
