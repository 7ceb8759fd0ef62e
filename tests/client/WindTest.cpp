// How fans carry an avatar.
#include <gmock/gmock.h>

#include "client/world/Wind.h"
#include "model/config/Device.h"
#include "model/world/PositionConversions.h"
#include "model/world/World.h"

using enum BlockType;

namespace {
struct Fan {
    BlockType type;
    int x;  // from the avatar's tile
    BlockDirection direction;
    bool isOn = true;
};

class Winds : public testing::Test {
protected:
    Winds() { ConfigData::fpsSetting = FPSSetting::FPS30; }
    ~Winds() override { ConfigData::fpsSetting = usual; }
    static Vector2 Among(const std::vector<Fan>& fans, bool isGrounded = true) {
        constexpr Vector2i here{20, 40};
        World world;
        world.InitWorld("W", WorldLayoutType::Basic, "W", BasicWorldBiome::Forest);
        for (int x = -5; x <= 5; x++) world.SetBlock(None, here + Vector2i{x, 0});
        for (const Fan& fan : fans) {
            const Vector2i p = here + Vector2i{fan.x, 0};
            world.SetBlock(fan.type, p);
            world.GetWorldItemData(p)->isAnimationOn = fan.isOn;
            world.GetWorldItemData(p)->blockDirection = fan.direction;
        }
        return Wind::At(world, {tileSize * here.x, tileSize * here.y - tileSize / 2}, isGrounded);
    }

    const FPSSetting usual = ConfigData::fpsSetting;
};
}  // namespace

TEST_F(Winds, ComeFromRunningFansThatBlowTowardsTheAvatar) {
    using enum BlockDirection;
    const struct {
        const char* what;
        std::vector<Fan> fans;
        Vector2 wind;
    } cases[] = {{"on its tile", {{HugeMetalFan, 0, Right}}, {1.5f, 0}},
                 {"one tile away", {{HugeMetalFan, -1, Right}}, {1.02f, 0}},
                 {"blows away from one", {{HugeMetalFan, -1, Left}}, {}},
                 {"switched off", {{HugeMetalFan, -1, Right, false}}, {}},
                 {"from both sides", {{HugeMetalFan, -1, Right}, {HugeMetalFan, 1, Left}}, {}},
                 {"too far", {{HugeMetalFan, 4, Left}}, {}},
                 {"a boost downwards", {{JetRaceSpeedBoost, 0, Down}}, {0, -0.5f}},
                 {"a boost beside", {{JetRaceSpeedBoost, -1, Right}}, {}}};
    for (const auto& [what, fans, wind] : cases) {
        const Vector2 felt = Among(fans);
        EXPECT_NEAR(felt.x, wind.x, 0.01f) << what;
        EXPECT_NEAR(felt.y, wind.y, 0.01f) << what;
    }
    EXPECT_NEAR(Among({{HugeMetalFan, 0, Right}}, false).x, 0.75f, 0.001f);
}
