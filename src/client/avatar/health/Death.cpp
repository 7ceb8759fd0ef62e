// From the last hit to the respawn: the avatar dies, waits for the server's permission to come back, and returns to its
// spawn point if the world grants another life.
#include "client/audio/AudioManager.h"
#include "client/audio/SoundType.h"
#include "client/avatar/Player.h"
#include "client/avatar/health/DeathStatistics.h"
#include "client/session/ControllerHelper.h"
#include "client/view/FreeSpaceController.h"
#include "client/world/WorldController.h"
#include "engine/scene/Clock.h"
#include "features/enemies/Enemies.h"
#include "model/config/Avatar.h"
#include "model/config/rules/Traps.h"
#include "model/config/rules/WorldBlocks.h"
#include "model/config/rules/WorldTypes.h"
#include "model/items/Doors.h"
#include "model/player/PlayerData.h"
#include "model/requests/HarmRequests.h"
#include "model/transport/SessionState.h"
#include "model/world/SpecialWorldData.h"
#include "model/world/World.h"

void Player::KillPlayer(BlockType cause) {
    if (isDead) return;
    isDead = true;
    isResetDoneAfterDyingAnimation = false;
    isDeadTimeCounter = 0;
    if (std::exchange(isPortalAnimationActive, false)) EndPortalLooks();  // a trip through a portal ends here
    StopRoutine(std::exchange(resurrectRoutine, {}));  // one that already waits would cut the animation short
    StopAllBarRoutines();
    HideHealthBar();
    HideOxygenBar();
    SetFacialExpression(AnimationNames::FaceDying, 3);
    DeactivateInvertedControls();
    DeactivateSkinColorByWeapon();
    FreeSpaceController::ForceUpdate();
    AIEnemies::ResetDoTouchDamageByTimers();

    const WorldType worldType = myPlayerData ? myPlayerData->currentWorldType : WorldType();
    const bool explodes = myPlayerData && myPlayerData->GetIsPerkActive(PerksType::ExplodingGuts);
    if (!explodes && !IsFlyingMountActive()) BeginSpecialDying(cause);
    PlayMainAnimation(AnimationNames::Dying);
    ShowDeath(explodes);
    if (explodes)
        AIEnemies::PlayerDyingExplosion(GetPlayerCenterPoint(), currentPlayerMapPoint,
                                        PerkData::explodingGuts_Distance);
    if (worldType == WorldType::JetRace) {
        AudioManager::Tell(&AudioManager::StopEventMusic);
        PlaySound(SoundType::JetRaceDying);
    }
    HideAllWrenches();
    PlayDyingSound();
    TellAndPlaySound(SoundType::DeathByBlock, cause);

    TrackKillPlayer(worldType, cause);
    if (myPlayerData && myPlayerData->worldClientSpecialData)
        myPlayerData->worldClientSpecialData->EventPlayerDied(currentPlayerMapPoint);
}

// Called once a frame while the avatar is dead, or waits for the server to confirm it.
void Player::UpdateDying() {
    if (!isResetDoneAfterDyingAnimation) {
        DeathHelper();
        if (IsDyingAnimationOver() || isDeadTimeCounter > ConfigData::playerIsDeadBackupTimerCheck) {
            isResetDoneAfterDyingAnimation = true;
            isDeadTimeCounter = 0;
            ResetPlayer();
        }
    }
    isDeadTimeCounter += Clock::deltaTime;
}

void Player::AllowResurrect(Vector2i newRespawnMapPoint) {
    allowedToResurrect = true;
    respawnMapPoint = newRespawnMapPoint;
}

void Player::ResetPlayer() {
    StopRoutine(resurrectRoutine);
    resurrectRoutine = StartRoutine(ResurrectIfAllowed());
}

Routine Player::ResurrectIfAllowed() {
    while (!allowedToResurrect) {
        co_await Wait::Seconds(0.1);
    }
    allowedToResurrect = false;
    resurrectRoutine = {};  // so that ComeToLife doesn't stop this routine
    const World* world = SessionState::world;
    if (!world || !myPlayerData) co_return;
    const int livesLeft = myPlayerData->GetLivesLeft(world->GetPlayerMaxDeathsCount(myPlayerData));
    if (ConfigData::IsRespawnAllowedByWorldType(world->worldType, livesLeft)) {
        ResetFunctionalityLocal(respawnMapPoint, false);
        OutgoingMessages::SendResurrect(respawnMapPoint);
        co_return;
    }
    StopAllBarRoutines();
    myPlayerData->ResetHealth();
    if (world->worldType == WorldType::HalloweenTower) ShowEndOfTower();
}

// --- Crushed inside a block

void Player::CheckDeathByCollider() {
    constexpr float deadlyTime = 1;
    const auto crusher = FindCrushingTile();
    if (!crusher) {
        deathByColliderInColliderTimeCounter = 0;
        return;
    }
    deathByColliderInColliderTimeCounter += Clock::deltaTime;
    if (deathByColliderInColliderTimeCounter < deadlyTime) return;
    deathByColliderInColliderTimeCounter = 0;
    KillPlayer(SessionState::world->GetBlockType(*crusher));
    OutgoingMessages::SendDeathByColliderMessage(*crusher);
}

// Doors, barriers and vanishing blocks only crush while they are closed.
static bool IsClosedAt(Vector2i mapPoint) {
    const BlockType block = SessionState::world->GetBlockType(mapPoint);
    if (block == BlockType::TrapdoorWired) return false;
    if (ConfigData::IsAnyDoor(block) && !ConfigData::IsBlockHatch(block))
        return ControllerHelper::worldController->IsDoorColliderOn(mapPoint);
    const WorldItem item = SessionState::world->GetWorldItemData(mapPoint);
    const auto isClosed = [](const auto* record) { return record && !record->isOpen; };
    if (ConfigData::IsBlockBattleBarrier(block)) return isClosed(As<IBattleBarrier>(item));
    if (ConfigData::IsBlockDisappearingBlock(block)) return isClosed(As<IDisappearingBlock>(item));
    return true;
}

std::optional<Vector2i> Player::FindCrushingTile() const {
    constexpr float probe = 0.06f;  // from the body's middle to both sides
    const World* world = SessionState::world;
    for (const float aside : {probe, -probe}) {
        const Vector2i p = WorldController::ConvertWorldPointToMapPoint(GetPlayerCenterPoint() + Vector2{aside, 0});
        if (!world || !ConfigData::DoesBlockCauseDeathByCollider(world->GetBlockType(p))) continue;
        return IsClosedAt(p) ? std::optional(p) : std::nullopt;
    }
    return std::nullopt;
}
