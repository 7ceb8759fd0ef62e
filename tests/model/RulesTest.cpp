#include <gtest/gtest.h>

#include "model/config/rules/Traps.h"
#include "model/config/rules/WorldTypes.h"

TEST(Rules, WorldTypesFollowFromTheirNames) {
    struct {
        const char* name;
        WorldType type;
        bool isDynamic, canWarpTo;
    } const cases[] = {
        {"netherworld", WorldType::NetherWorld, true, false}, {"NetherWorld2", WorldType::Default, false, true},
        {"lounge_fi", WorldType::Lounge, false, true},        {"LOUNGE_FI", WorldType::Lounge, true, true},
        {"saeculum", WorldType::LoreWorld2, false, false},    {"VantoraStation", WorldType::VantoraStation, true, true},
        {"Tutorial", WorldType::Tutorial, true, false},
    };
    for (const auto& each : cases) {
        EXPECT_EQ(ConfigData::GetWorldTypeByWorldName(each.name), each.type) << each.name;
        EXPECT_EQ(ConfigData::IsDynamicWorld(each.name), each.isDynamic) << each.name;
        EXPECT_EQ(ConfigData::CanWarpToWorld(each.name), each.canWarpTo) << each.name;
    }
    EXPECT_TRUE(ConfigData::IsRespawnAllowedByWorldType(WorldType::NetherWorld, 1));
    EXPECT_FALSE(ConfigData::IsRespawnAllowedByWorldType(WorldType::NetherWorld, 0));
    EXPECT_FALSE(ConfigData::IsRespawnAllowedByWorldType(WorldType::DeepNether, 9));
}

TEST(Rules, MasksShortenPoisoning) {
    using enum BlockType;
    EXPECT_FLOAT_EQ(ConfigData::GetPoisonedTime(WeaponSwordAdminDuskrover, MaskPlagueDoc, 0.1f), 5.4f);
    EXPECT_FLOAT_EQ(ConfigData::GetPoisonedTime(PoisonTrap, MaskPlagueDoc, 0.1f), 4.5f);
    EXPECT_EQ(ConfigData::GetPoisonedTime(AIEnemyType(3), MaskGas, 0), 0);
}
