// Effects for blocks that appear or vanish.
#include <algorithm>

#include "client/audio/AudioManager.h"
#include "client/view/ParticleManager.h"
#include "client/world/WorldController.h"
#include "model/world/BlockSet.h"

namespace {
using enum BlockType;

struct Flourish {
    BlockSet kinds;
    const char* look;
    Vector2 offset;
};
constexpr BlockSet butterflies{ButterflyDaySmall, ButterflyDayLarge, ButterflyNightSmall, ButterflyNightLarge};
constexpr Vector2 low{0, -0.06f};

// The last row is for all other blocks.
constexpr Flourish appearing[] = {{butterflies, "ButterfliesAppear", {}},
                                  {{RiftPortal}, "RiftOpens", {}},
                                  {{BreakableItemQuestSummer}, "SummerItemAppears", {-0.02f, 0}},
                                  {{}, "PotOfGemsAppears", low}};
constexpr Flourish vanishing[] = {{{Pinata, Pinata2019, Pinata2020, Pinata2021, PinataGeneric}, "PinataBursts", low},
                                  {{RiftPortal}, "RiftOpens", {}},
                                  {{}, "ButterfliesAppear", {}}};

template <std::size_t count>
void Play(const Flourish (&flourishes)[count], BlockType type, Vector2i mapPoint) {
    const auto found = std::find_if(flourishes, flourishes + count - 1,
                                    [&](const Flourish& each) { return each.kinds.Contains(type); });
    ParticleManager::Play(found->look, WorldController::ConvertMapPointToWorldPoint(mapPoint) + found->offset);
}
}  // namespace

void WorldController::DoBlockAppearEffect(Vector2i mapPoint, BlockType type) { Play(appearing, type, mapPoint); }
void WorldController::DoBlockDestroyEffect(Vector2i mapPoint, BlockType destroyed) {
    Play(vanishing, destroyed, mapPoint);
}

void WorldController::DoNoobLockUpgradeEffect(Vector2i mapPoint) {
    ParticleManager::Play("LockGrows", ConvertMapPointToWorldPoint(mapPoint));
    AudioManager::Play(SoundType::NoobLockUpgrade, DistanceFromPlayer(mapPoint));
}
