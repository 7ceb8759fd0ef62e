#include "model/data/AIEnemyConfigData.h"

#include <array>

#include "model/config/rules/Pick.h"

using enum AIEnemyType;

namespace {
std::array<EnemyStatistics, std::size_t(END_OF_ENUM)> statisticsOfTypes;
}  // namespace

const EnemyStatistics& AIEnemyConfigData::GetStatistics(AIEnemyType type) {
    static const EnemyStatistics none;
    return std::size_t(type) < statisticsOfTypes.size() ? statisticsOfTypes[std::size_t(type)] : none;
}
void AIEnemyConfigData::SetStatistics(AIEnemyType type, EnemyStatistics statistics) {
    if (std::size_t(type) < statisticsOfTypes.size()) statisticsOfTypes[std::size_t(type)] = std::move(statistics);
}

Vector2 AIEnemyConfigData::GetDamageModelKnockBack(AIDamageModelType model) {
    switch (model) {
        case AIDamageModelType::TouchKnockbackWeak: return {0.5f, 0.2f};
        case AIDamageModelType::TouchKnockbackMedium: return {1, 0.3f};
        case AIDamageModelType::TouchKnockbackStrong: return {1.5f, 0.4f};
        default: return {};
    }
}

std::vector<AIEnemyDirection> AIEnemyConfigData::GetSupportedAIEnemyDirections(AIEnemyType type) {
    if (IsOneOf(type, {TentacleShooter, SelfDestructCannon, LaboratoryBoss}))
        return {AIEnemyDirection::Right, AIEnemyDirection::Left};
    return {AIEnemyDirection::None};
}
AIEnemyDirection AIEnemyConfigData::GetAIEnemyDefaultDirection(AIEnemyType type) {
    return IsOneOf(type, {TentacleShooter, SelfDestructCannon}) ? AIEnemyDirection::Right : AIEnemyDirection::None;
}

bool AIEnemyConfigData::ShouldShowAIEnemyInAISpawnerMenu(AIEnemyType type) {
    return IsOneOf(type, {FlameBallGround,
                          FlameBallAir,
                          FlameBallCharging,
                          ArmoredWalkerCharge,
                          RobeCaster,
                          TentacleShooter,
                          StaffCaster,
                          Wraith,
                          WheeledBuzzSaw,
                          DrillCharger,
                          SelfDestructCannon,
                          PropellerBomber,
                          ShotgunPatrol,
                          LaboratoryBoss,
                          SummerFish,
                          NetherBossWraith,
                          Bat,
                          DeepMaggot,
                          Gassy,
                          RockyHorror});
}
