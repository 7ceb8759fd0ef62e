// The local avatar runs and jumps through a small world that is drawn as text, one fixed step after the other.
#include <gtest/gtest.h>

#include "config/Device.h"
#include "config/Layers.h"
#include "config/csv/Tables.h"
#include "engine/physics/Physics.h"
#include "engine/scene/Clock.h"
#include "engine/scene/Scene.h"
#include "net/client/ControllerHelper.h"
#include "net/transport/SessionState.h"
#include "player/avatar/AvatarTemplate.h"
#include "player/avatar/Player.h"
#include "player/avatar/movement/CharacterController2D.h"
#include "ui/hud/GameplayUI.h"
#include "world/controller/WorldController.h"
#include "world/model/World.h"

namespace {
using enum UIActionButtonName;
constexpr float tile = 0.32f;

class Movement : public testing::Test {
protected:
    Movement() {
        ConfigData::InitConfigData();
        UseFrameRate(FPSSetting::FPS60);
        SessionState::connectionStatus = PlayerConnectionStatus::InRoom;
        controller = Node::Create("WorldController")->AddComponent<WorldController>();
        ControllerHelper::worldController = controller;
        controller->world = std::make_unique<World>();
        SessionState::world = controller->world.get();
    }
    ~Movement() override {
        Scenes::EndAll();
        Physics::Clear();
        SessionState::connectionStatus = PlayerConnectionStatus::NotConnected;
        UseFrameRate(FPSSetting::FPS60);
    }

    static void UseFrameRate(FPSSetting rate) {
        ConfigData::fpsSetting = rate;
        Clock::fixedDeltaTime = Clock::deltaTime = rate == FPSSetting::FPS60 ? 0.016666668f : 0.033333335f;
    }

    // '#' is rock, '=' a platform that one jumps through; '@' is where the avatar begins, standing on what is below.
    void Build(const std::vector<std::string>& rows) {
        const int height = int(rows.size()), width = int(rows[0].size());
        World& world = *controller->world;
        world.InitWorld("TEST", WorldLayoutType::EmptyWhenIniting, "TEST", BasicWorldBiome::Forest);
        Physics::Resize(world.worldSizeX, world.worldSizeY);
        Vector2i start;
        for (int y = 0; y < height; y++)
            for (int x = 0; x < width; x++) {
                const Vector2i p{x, height - 1 - y};
                const char c = rows[std::size_t(y)][std::size_t(x)];
                if (c == '@') start = p;
                if (c == '#') {
                    world.SetBlock(BlockType::SoilBlock, p);
                    Physics::Tile(p) = {.shape = TileCollider::Shape::Box, .layer = Layers::Block};
                }
                if (c == '=') {
                    world.SetBlock(BlockType::WoodenPlatform, p);
                    Physics::Tile(p) = {
                        .shape = TileCollider::Shape::Line, .layer = Layers::BlockOneWay, .offset = {0, tile / 2}};
                }
            }
        if (!player) player = MakeAvatar()->GetComponent<Player>();
        controller->player = player;
        player->SetIsLocalPlayer(true);
        player->ResetForPlayerPool(start);
        player->node->SetPosition(WorldController::ConvertPlayerMapPointToWorldPoint(start));
        Run(0.5f);
    }
    void Step() { player->FixedStep(); }
    void Run(float seconds) {
        for (float time = 0; time < seconds; time += Clock::fixedDeltaTime) Step();
    }
    Vector2 Place() const { return player->node->Position().XY(); }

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
        return (top - ground) / tile;
    }

    Ref<WorldController> controller;
    Ref<Player> player;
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
        const float wall = 10.5f * tile, side = CharacterController2D::bodySize.x / 2;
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
    EXPECT_NEAR(Place().y, ground + 2 * tile, 1e-4f);
}

// The head only grazes the corner of the rock above: the avatar slips past it instead of falling back.
TEST_F(Movement, AGrazedCeilingDoesNotEndTheJump) {
    Build({"      ", "      ", "#     ", "      ", " @    ", "######"});
    const auto heightFrom = [&](float overlap) {
        player->node->SetPosition({0.5f * tile + CharacterController2D::bodySize.x / 2 - overlap, Place().y});
        Run(0.2f);
        return JumpHeight(2);
    };
    EXPECT_GT(heightFrom(0.03f), 2.2f);
    EXPECT_LT(heightFrom(0.12f), 1.2f);
}
