// Traps that are on. Each client keeps them in step by its own count, and only decides about its own avatar.

#include "client/audio/AudioManager.h"
#include "client/avatar/LocalAvatar.h"
#include "client/session/ControllerHelper.h"
#include "client/view/TileAnimations.h"
#include "client/view/TileBehaviour.h"
#include "client/world/WorldController.h"
#include "engine/scene/Clock.h"
#include "engine/scene/Node.h"
#include "features/traps/DamageBeam.h"
#include "features/traps/TrapCycle.h"
#include "features/traps/TrapProjectile.h"
#include "model/config/rules/Traps.h"
#include "model/config/rules/WorldBlocks.h"
#include "model/items/WorldItemBase.h"
#include "model/transport/SessionState.h"
#include "model/world/World.h"

namespace {
class RunningTrap : public RunningTile {
public:
    void Begin(const WorldItemBase*) override {
        constexpr int beamFrames = 55;  // they have no pictures but the beam
        shoots = ConfigData::IsBlockShooterTrap(blockType);
        isBeam = ConfigData::IsBlockDamageBeamTrap(blockType);
        cycle = TrapCycle(blockType, isBeam ? beamFrames : EffectFrameCount());
        if (ConfigData::ShouldSyncTrap(blockType)) Sync();
    }

    void End() override {
        hasEnded = true;
        if (const WorldItem trap = Record()) trap->doDamageNow = false;
        if (beam) Destroy(beam->node);
    }

    void Sync() {
        const WorldController& controller = *ControllerHelper::worldController;
        cycle.Sync(controller.GetTrapFrequencyFixedStepCount(mapPoint),
                   controller.GetTrapSyncFixedStepCountFromZeroToThis(mapPoint),
                   controller.GetWorldFixedStepCounterForTraps());
    }

    void FixedStep() override {
        const TrapCycle::Step step = cycle.Advance(Clock::fixedDeltaTime);
        if (step.arms) Arm();
        if (hasEnded) return;
        const WorldItem trap = Record();
        if (!trap) return;
        if (!isBeam && !step.isHarmful) trap->doDamageNow = false;
        if (isBeam) SessionState::world->SetDamageBeamActive(trap->itemId, step.isHarmful && !isSilent);
        if (std::exchange(shownFrame, step.frame) != step.frame && !isSilent) ShowEffect(step.frame);
        const float glow = step.isWaiting || isSilent ? 0 : cycle.Glow(step.frame, isLit);
        if (glow > 0 || isLit) ShowLight(glow);
        isLit = glow > 0;
        if (beam) beam->SetStrength(step.isWaiting ? 0 : step.isHarmful ? 1 : 0.15f);
        if (!step.strikes || isSilent) return;
        // Synchronised traps made their sound when arming; the others make it once, however long they burn.
        if (!ConfigData::ShouldSyncTrap(blockType) && !std::exchange(hasSounded, true)) Sound(Middle());
        if (shoots)
            TrapProjectile::Fire(mapPoint, blockType, trap->blockDirection);
        else if (!isBeam)
            trap->doDamageNow = true;
    }

private:
    // If its way is blocked, the trap doesn't attack. Without wires it is also switched off, which ends this object.
    void Arm() {
        World& world = *SessionState::world;
        cycle.SetPeriod(ControllerHelper::worldController->GetTrapFrequencyFixedStepCount(mapPoint));
        isSilent = !world.CheckShouldTrapBeOn(mapPoint, false);
        if (hasEnded) return;
        if (!isBeam) {
            if (!isSilent) Sound(Middle());
            return;
        }
        const std::vector<Vector2i> tiles = world.CheckDamageBeamByStartPoint(mapPoint);
        if (!beam)
            beam = Node::Create("DamageBeam", ControllerHelper::tileAnimations->node)->AddComponent<DamageBeam>();
        const WorldItem trap = Record();
        beam->Show(blockType, trap ? trap->blockDirection : BlockDirection::None, tiles);
        // The sound comes from the nearest part of the beam.
        Vector2 nearest = Middle();
        for (const Vector2i tile : tiles)
            if (const Vector2 place = WorldController::ConvertMapPointToWorldPoint(tile);
                DistanceToAvatar(place) < DistanceToAvatar(nearest))
                nearest = place;
        if (!isSilent) Sound(nearest);
    }

    void Sound(Vector2 place) const { AudioManager::Play(SoundType::TrapDoAction, blockType, DistanceToAvatar(place)); }
    Vector2 Middle() const { return WorldController::ConvertMapPointToWorldPoint(mapPoint); }
    WorldItem Record() const {
        const World* world = SessionState::world;
        const WorldItem item = world ? world->GetWorldItemData(mapPoint) : nullptr;
        return item && item->blockType == blockType ? item : nullptr;
    }

    TrapCycle cycle;
    Ref<DamageBeam> beam;
    bool shoots = false, isBeam = false, isSilent = false, isLit = false, hasSounded = false, hasEnded = false;
    int shownFrame = 0;
};

const TileBehaviour<RunningTrap> traps{ConfigData::IsBlockTrap};
}  // namespace
