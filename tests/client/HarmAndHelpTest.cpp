// What blocks, liquids and enemies do to the local avatar, step by step.
#include "client/view/GenericStorage.h"
#include "model/player/PlayerData.h"
#include "tests/client/AvatarStage.h"

namespace {
using enum UIActionButtonName;

class HarmAndHelp : public AvatarStage {
protected:
    float HighestWithin(float seconds) {
        float top = Place().y;
        for (float time = 0; time < seconds; time += Clock::fixedDeltaTime) {
            Step();
            top = std::max(top, Place().y);
        }
        return top;
    }
    int Health() const { return player->myPlayerData->health; }
};
}  // namespace

TEST_F(HarmAndHelp, SomeBlocksThrowAvatarsThatLandOnThem) {
    GenericStorage::MakeOnce();  // these blocks are animated
    const struct {
        BlockType ground;
        float least, most;  // tiles above it
        bool hurts;
    } cases[] = {{BlockType::SoilBlock, 0, 0.1f, false},
                 {BlockType::SpringBoard, 3, 6, false},
                 {BlockType::Mushroom, 2, 4, false},
                 {BlockType::PinballBumper, 0.8f, 3, false},
                 {BlockType::Lava, 0.8f, 3, true}};
    for (const auto& each : cases) {
        Build({"       ", "       ", "       ", "       ", "   @   ", "#######"});
        const float ground = Place().y;
        Put(each.ground, {3, 0});
        player->node->SetPosition({3 * tileSize, ground + tileSize});
        const int health = Health();
        Run(0.35f);  // until it lands
        const float height = (HighestWithin(0.6f) - ground) / tileSize;
        EXPECT_GE(height, each.least) << int(each.ground);
        EXPECT_LE(height, each.most) << int(each.ground);
        EXPECT_EQ(Health() < health, each.hurts) << int(each.ground);
    }
}

TEST_F(HarmAndHelp, UnderWaterBreathRunsOutAndJumpingSwimsUp) {
    const std::vector<std::string> pool{"     ", "     ", "#~~~#", "#~~~#", "#~~~#", "#~@~#", "#####"};
    Build(pool);
    EXPECT_TRUE(player->isSwimming);
    const float ground = Place().y, full = player->oxygen;
    Run(1);
    EXPECT_NEAR(full - player->oxygen, 1.15f, 0.05f);
    player->OnButtonDown(JumpButton);
    EXPECT_GT(HighestWithin(4), ground + 3.3f * tileSize);  // the head is above the water
    player->OnButtonUp(JumpButton);

    Build(pool);
    player->HitPlayerFromBlock(Health(), BlockType::SpikeTrap, {2, 1});
    Run(0.1f);
    EXPECT_FALSE(player->oxygenBar.parent->IsActive());  // the dead don't need to breathe

    Build(pool);
    player->oxygen = 0;
    const int health = Health();
    Run(1.1f);
    const int afterOne = Health();
    EXPECT_LT(afterOne, health);
    Run(1);
    EXPECT_EQ(health - afterOne, afterOne - Health());  // once a second
}

TEST_F(HarmAndHelp, AnEnemysHitThrowsTheAvatarAndDisablesButtonsForAWhile) {
    for (const FPSSetting rate : {FPSSetting::FPS30, FPSSetting::FPS60}) {
        UseFrameRate(rate);
        Build({"          ", "          ", "    @     ", "##########"});
        const float start = Place().x;
        player->OnButtonDown(MoveRightButton);
        player->AIEnemyTouchKnockbackHelper(Place() + Vector2{0.2f, 0}, AIDamageModelType(4));  // strong
        player->OnButtonDown(JumpButton);  // too early: it counts when the stun ends
        Run(0.3f);
        EXPECT_LT(Place().x, start - 0.5f * tileSize);
        EXPECT_FALSE(player->jumpButton);
        Run(0.5f);
        EXPECT_TRUE(player->jumpButton);
        EXPECT_GT(player->velocity.x, 0);
        player->StopPlayer();
    }
}

TEST_F(HarmAndHelp, PoisonSlowsThePlayerPreventsJumpsAndEnds) {
    Build({"                              ", "@                             ", "##############################"});
    const float ground = Place().y;
    const auto jump = [&] {
        player->OnButtonDown(JumpButton);
        player->OnButtonUp(JumpButton);
        return (HighestWithin(1) - ground) / tileSize;
    };
    player->CausePoisoned(2.0f);
    player->OnButtonDown(MoveRightButton);
    EXPECT_NEAR(jump(), 0, 0.01f);
    EXPECT_NEAR(player->velocity.x, 0.3f * 1.8f, 0.02f);
    Run(2);
    EXPECT_NEAR(player->velocity.x, 1.8f, 0.02f);
    EXPECT_GT(jump(), 0.9f);
}

TEST_F(HarmAndHelp, ConfusionReversesARunningPlayerWhoCanStillStop) {
    Build({"                              ", "               @              ", "##############################"});
    player->OnButtonDown(MoveRightButton);
    Run(0.5f);
    player->ActivateInvertedControls();
    Run(0.5f);
    EXPECT_LT(player->velocity.x, -1);
    player->OnButtonUp(MoveRightButton);
    Run(1);
    EXPECT_EQ(player->velocity.x, 0);
}

TEST_F(HarmAndHelp, EveryGasMaskShortensPoisoning) {
    using enum BlockType;
    Build({"     ", "  @  ", "#####"});
    for (const auto& [mask, seconds] :
         {std::pair(MaskSurgicalWhite, 6.f), {MaskGas, 4.5f}, {MaskGasClanLight, 4.5f}, {MaskAugmented, 5.1f}}) {
        player->ChangeWearable(mask, false);
        player->CausePoisoned(PoisonTrap);
        EXPECT_FLOAT_EQ(player->playerPoisonedCooldown, seconds) << NameOf(mask);
    }
}

TEST_F(HarmAndHelp, ThePlayerDiesOnlyOnce) {
    Build({"     ", "  @  ", "#####"});
    EXPECT_FALSE(player->HitPlayerFromBlock(Health() - 1, BlockType::SpikeTrap, {2, 1}));
    EXPECT_TRUE(player->HitPlayerFromBlock(1, BlockType::SpikeTrap, {2, 1}));
    EXPECT_TRUE(player->IsPlayerDead());
    EXPECT_FALSE(player->CanUseButtons());
    player->ResetFunctionalityLocal({3, 1}, false);
    EXPECT_FALSE(player->IsPlayerDead());
    EXPECT_EQ(player->GetPlayerMapPointForServer(), (Vector2i{3, 1}));
    EXPECT_EQ(Health(), player->myPlayerData->GetMaxHitPoints());
}

TEST_F(HarmAndHelp, ATrapHurtsPlayersInFrontOfItOncePerStroke) {
    const struct {
        Vector2i place;
        BlockDirection facing;
        bool hurts;
    } cases[] = {{{2, 0}, BlockDirection::Up, true},
                 {{2, 0}, BlockDirection::Left, false},
                 {{3, 1}, BlockDirection::Left, true},
                 {{3, 1}, BlockDirection::Right, false}};
    for (const auto& each : cases) {
        Build({"     ", "  @  ", "#####"});
        Put(BlockType::SoilBlock, each.place);  // for its collider
        controller->world->SetBlock(BlockType::SpikeTrap, each.place);
        player->OnButtonDown(MoveRightButton);
        if (each.place.y == 1) Run(0.3f);  // until the avatar reaches it
        player->OnButtonUp(MoveRightButton);
        const WorldItem trap = controller->world->GetWorldItemData(each.place);
        trap->blockDirection = each.facing;
        trap->isAnimationOn = trap->doDamageNow = true;
        const int health = Health();
        Run(0.3f);
        EXPECT_EQ(health - Health(), each.hurts ? ConfigData::GetHitForce(BlockType::SpikeTrap) : 0)
            << int(each.facing);
    }
}

TEST_F(HarmAndHelp, LiftsCarryAndDeflectorsPushAway) {
    Build({"     ", "  @  ", "#####"});
    for (int y = 1; y < 8; y++) Put(BlockType::Elevator, {2, y});
    EXPECT_GT(HighestWithin(3), 7 * tileSize);

    Build({"          ", "    @     ", "##########"});
    Put(BlockType::Deflector, {3, 1});
    controller->world->GetWorldItemData({3, 1})->isAnimationOn = true;
    Run(1);
    EXPECT_GT(Place().x, 5 * tileSize);
}
