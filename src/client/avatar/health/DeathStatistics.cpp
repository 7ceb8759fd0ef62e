#include "client/avatar/health/DeathStatistics.h"

#include "base/EnumNames.h"
#include "client/services/analytics/NimbusAnalyticsHelper.h"
#include "model/world/BlockSet.h"

namespace {
void Track(WorldType world, std::string_view cause) {
    using namespace NimbusAnalyticsHelper;
    const std::string type(cause);
    switch (world) {
        case WorldType::HalloweenTower: return TrackPlayerDyingInHalloweenTower(type);
        case WorldType::NetherWorld: return TrackPlayerDyingInNether(type);
        case WorldType::DeepNether: return TrackPlayerDyingInDeepNether(type);
        case WorldType::SecretBaseLaboratory: return TrackPlayerDyingInSecretBaseLaboratory(type);
        case WorldType::GeneratedMine: return TrackPlayerDyingInMining(type);
        default: return;
    }
}
}  // namespace

void TrackKillPlayer(WorldType world, BlockType cause) {
    using enum BlockType;
    // clang-format off
    static constexpr BlockSet named{
        Lava, SpikeTrap, FireTrap, Buzzsaw, PoisonTrap, SpikeBall, TeslaSphere, Ghost, ElectricChair, Spikes, Blood, Acid,
        ZombieTrap, NetherFireTrap, NetherSpikeTrap, NetherFireBallShooterTrap, ElectricTrap, LaserShooterTrap,
        LabPoisonTrap, LaserBeamTrap, SpikeTrapHalloween, WaterDarkRiver, ZombieTrapRed, HeartTrap, CandySpikes, DarkGhost};
    // clang-format on
    if (cause != None) Track(world, named.Contains(cause) ? NameOf(cause) : "??????");
}

void TrackKillPlayer(WorldType world, AIEnemyType cause) {
    if (world != WorldType::HalloweenTower) Track(world, NameOf(cause));
}
