// The local avatar runs and jumps, one fixed step after the other.
#include "tests/client/AvatarStage.h"

namespace {
using enum UIActionButtonName;

class Movement : public AvatarStage {
protected:
    // How many tiles high a jump carries whose button is held for so long.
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
        EXPECT_EQ(player->velocity.x, 0);  // seats take in only who stands quite still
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
