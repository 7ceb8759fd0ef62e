// The local avatar runs and jumps, one fixed step after the other.
#include "model/player/PlayerData.h"
#include "tests/client/AvatarStage.h"

namespace {
using enum UIActionButtonName;

class Movement : public AvatarStage {
protected:
    // The height of a jump in tiles when the button is held for this long.
    float JumpHeight(float held) {
        const float ground = Place().y;
        float top = ground;
        player->OnButtonDown(JumpButton);
        for (float time = 0; time < 3; time += Clock::fixedDeltaTime) {
            if (player->jumpButton && time >= held) player->OnButtonUp(JumpButton);
            Step();
            top = std::max(top, Place().y);
        }
        return (top - ground) / tileSize;
    }
};
}  // namespace

TEST_F(Movement, JumpsReachTheSameHeightAtBothFrameRates) {
    for (const FPSSetting rate : {FPSSetting::FPS30, FPSSetting::FPS60}) {
        UseFrameRate(rate);
        Build({"          ", "          ", "          ", "    @     ", "##########"});
        EXPECT_TRUE(player->IsGrounded());
        EXPECT_NEAR(JumpHeight(0.001f), 1.02f, 0.03f) << "a tap at " << int(rate);
        EXPECT_NEAR(JumpHeight(2), 2.45f, 0.05f) << "held, at " << int(rate);
    }
}

TEST_F(Movement, RunsAndStopsFlushWithAWall) {
    for (const FPSSetting rate : {FPSSetting::FPS30, FPSSetting::FPS60}) {
        UseFrameRate(rate);
        Build({"            ", "           #", "@          #", "############"});
        player->OnButtonDown(MoveRightButton);
        Run(1);
        EXPECT_NEAR(player->velocity.x, 1.8f, 0.01f);
        Run(2);
        const float wall = 10.5f * tileSize, side = CharacterController2D::bodySize.x / 2;
        EXPECT_NEAR(Place().x, wall - side, 1e-4f);
        const Vector2 place = Place();
        Run(0.5f);  // leaning on it
        EXPECT_NEAR(Distance(Place(), place), 0, 1e-5f);
        player->OnButtonUp(MoveRightButton);
        player->OnButtonDown(MoveLeftButton);
        Run(0.5f);
        player->OnButtonUp(MoveLeftButton);
        Run(1);
        EXPECT_EQ(player->velocity.x, 0);  // seats take only players who stand quite still
    }
}

TEST_F(Movement, AFanCarriesEquallyFarAtBothFrameRates) {
    float ways[2];
    for (const FPSSetting rate : {FPSSetting::FPS30, FPSSetting::FPS60}) {
        UseFrameRate(rate);
        Build({"              ", "              ", "  @           ", "##############"});
        Put(BlockType::HugeMetalFan, {1, 1});
        const WorldItem fan = controller->world->GetWorldItemData({1, 1});
        fan->blockDirection = BlockDirection::Right;
        fan->isAnimationOn = true;
        const float start = Place().x;
        Run(1);
        ways[int(rate)] = (Place().x - start) / tileSize;
    }
    EXPECT_GT(ways[0], 1);
    EXPECT_NEAR(ways[0], ways[1], 0.05f * ways[0]);
}

TEST_F(Movement, JetPacksAndMountsRiseAsHighAtBothFrameRates) {
    for (const PlayerJumpMode mode : {PlayerJumpMode::Rocket, PlayerJumpMode::MountFlying}) {
        float heights[2];
        for (const FPSSetting rate : {FPSSetting::FPS30, FPSSetting::FPS60}) {
            UseFrameRate(rate);
            Build({"     ", "  @  ", "#####"});
            player->jumpMode = mode;
            player->rocketFuel = player->GetRocketFuelMax();
            player->node->SetPosition(Place() + Vector2{0, 10});
            Run(0.1f);
            const float start = Place().y;
            player->OnButtonDown(JumpButton);
            Run(1);
            player->OnButtonUp(JumpButton);
            heights[int(rate)] = (Place().y - start) / tileSize;
        }
        EXPECT_GT(heights[1], 3);
        EXPECT_NEAR(heights[0], heights[1], 0.2f * heights[1]) << int(mode);
    }
}

TEST_F(Movement, APlatformLetsTheAvatarUpAndHoldsIt) {
    Build({"     ", "     ", " ==  ", " @   ", "#####"});
    const float ground = Place().y;
    JumpHeight(0.25f);
    EXPECT_TRUE(player->IsGrounded());
    EXPECT_NEAR(Place().y, ground + 2 * tileSize, 1e-4f);
}

// The head only grazes the corner of the rock above: the avatar slips past it instead of falling back.
TEST_F(Movement, AGrazedCeilingDoesNotEndTheJump) {
    Build({"      ", "      ", "#     ", "      ", " @    ", "######"});
    const auto heightFrom = [&](float overlap) {
        player->node->SetPosition({0.5f * tileSize + CharacterController2D::bodySize.x / 2 - overlap, Place().y});
        Run(0.2f);
        return JumpHeight(2);
    };
    EXPECT_GT(heightFrom(0.03f), 2.2f);
    EXPECT_LT(heightFrom(0.12f), 1.2f);
}

// The nudge around a corner is only for that corner: under a full ceiling the next jump goes straight up.
TEST_F(Movement, ANudgeDoesNotOutliveItsCorner) {
    Build({"      ", "#     ", "      ", " @    ", "######"});
    CharacterController2D& body = *player->playerCharacterController2D;
    const auto nudgeAt = [&](float overlap) {
        const float x = 0.5f * tileSize + CharacterController2D::bodySize.x / 2 - overlap;
        player->node->SetPosition({x, 2.5f * tileSize - CharacterController2D::bodySize.y - 0.01f});
        body.Move({0, 0.05f}, Clock::deltaTime);
        return Place().x - x;
    };
    EXPECT_NEAR(nudgeAt(0.03f), 0.03f, 1e-5f);
    EXPECT_EQ(nudgeAt(0.06f), 0);
}

TEST_F(Movement, ANegativeHeightIsNoJump) {
    Build({"     ", "  @  ", "#####"});
    const Vector2 place = Place();
    player->ActivateForcedDirectionBounceByAIEnemy(1, 1, -1);
    Run(0.2f);
    EXPECT_NEAR(Distance(Place(), place), 0, 1e-4f);
}

TEST_F(Movement, APressWaitsForTheNextFullStepAndCountsOnce) {
    Build({"     ", "     ", "  @  ", "#####"});
    player->OnButtonDown(JumpButton);
    player->OnButtonUp(JumpButton);
    player->isPortalAnimationActive = true;
    Step();
    player->isPortalAnimationActive = false;
    Step();
    EXPECT_GT(player->velocity.y, 2);
    Run(1);
    EXPECT_TRUE(player->IsGrounded());
}

TEST_F(Movement, WingsJumpAgainInTheAir) {
    const struct {
        PlayerJumpMode mode;
        bool fromGround;
        int jumps;
    } cases[] = {{PlayerJumpMode::Normal, true, 1}, {PlayerJumpMode::Normal, false, 0},
                 {PlayerJumpMode::Double, true, 2}, {PlayerJumpMode::Double, false, 1},
                 {PlayerJumpMode::Triple, true, 3}, {PlayerJumpMode::Triple, false, 2}};
    for (const auto& each : cases) {
        Build({"  @  ", "#####"});
        player->jumpMode = each.mode;
        if (!each.fromGround) player->node->SetPosition(Place() + Vector2{0, 10});
        Step();
        int jumps = 0;
        for (int press = 0; press < 4; press++) {
            const float before = player->velocity.y;
            player->OnButtonDown(JumpButton);
            Step();
            jumps += player->velocity.y > before;
            player->OnButtonUp(JumpButton);
            Run(0.15f);
        }
        EXPECT_EQ(jumps, each.jumps) << int(each.mode) << (each.fromGround ? " from the ground" : " off an edge");
    }
}

TEST_F(Movement, ARocketFiresInTheAirUntilItIsEmptyAndAParachuteBrakesTheFall) {
    Build({"  @  ", "#####"});
    player->SetPlayerJumpModeIfNeeded(AnimationHotSpots::Back, BlockType::JetPackPlasma);
    EXPECT_EQ(player->GetRocketFuel(), 0);
    Run(6);
    EXPECT_EQ(player->GetRocketFuel(), player->GetRocketFuelMax());
    EXPECT_LT(JumpHeight(2), 2.6f);  // from the ground it is a jump
    player->OnButtonDown(JumpButton);
    Step();
    player->OnButtonUp(JumpButton);
    Step();
    player->OnButtonDown(JumpButton);
    Run(1.8f);
    EXPECT_TRUE(player->IsRocketActive());
    EXPECT_GT(Place().y, 8 * tileSize);
    Run(0.7f);
    EXPECT_FALSE(player->IsRocketActive());
    EXPECT_LT(player->velocity.y, -1);

    player->SetPlayerJumpModeIfNeeded(AnimationHotSpots::Back, BlockType::BackParachute);
    Run(1);
    EXPECT_NEAR(player->velocity.y, -0.6f, 1e-3f);
}
