// The controller's duties of every frame: damaged tiles heal, idle avatars fall asleep and their players are sent home,
// music follows the world, and the traps keep one clock.
#include "audio/AudioManager.h"
#include "base/Time.h"
#include "config/Times.h"
#include "config/rules/AvatarLook.h"
#include "config/rules/Npcs.h"
#include "config/rules/PlacedBlocks.h"
#include "config/rules/PlacedItemRights.h"
#include "config/rules/Traps.h"
#include "engine/device/Input.h"
#include "net/client/ControllerHelper.h"
#include "net/client/LoadingScreenController.h"
#include "net/client/SceneLoader.h"
#include "player/avatar/Player.h"
#include "player/record/PlayerData.h"
#include "player/record/StaticPlayer.h"
#include "world/controller/WorldController.h"
#include "world/items/Wiring.h"
#include "world/model/World.h"

void WorldController::Update() {
    world->ReviveObjects();
    if (player && StaticPlayer::playerData) CheckIdlePlayer();
}

void WorldController::FixedStep() { worldFixedStepCounterForTraps++; }

// -------------------------------------------------------------------------------------------------------- idle players

void WorldController::CheckIdlePlayer() {
    using enum AnimationNames;
    const PlayerData& record = *StaticPlayer::playerData;
    const AnimationNames pose = player->GetCurrentAnimation();
    if (!shouldCheckPlayerActivity || !record.HasCompletedIntroTutorial() || !Input::Touches().empty()) {
        lastPlayerActivity = MonotonicSeconds();
        if (pose != Sleep && pose != MountFlyingSleep && pose != IdleCamouflage) return;
        player->PlayMainAnimation(END_OF_THE_ENUM);
        return player->PlayMainAnimation(Idle);
    }
    const double idle = MonotonicSeconds() - lastPlayerActivity;
    const float patience =
        player->IsFishing() ? ConfigData::playerInactivitySecondsFishing : ConfigData::playerInactivitySeconds;
    if (idle >= patience) return KickPlayerByInactivity();

    const bool isCamouflaged =
        ConfigData::IsBlockCamouflageSuitByMask(record.hotSpotsBlockTypes[AnimationHotSpots::Mask]);
    if (player->IsFishing() || record.playerCostumeType == PlayerCostumeType::Werewolf) return;
    if (isCamouflaged) {
        if (idle >= ConfigData::playerChangeToCamouflageSeconds && pose == Idle && !player->IsFlyingMountActive())
            player->PlayMainAnimation(IdleCamouflage);
    } else if (idle >= ConfigData::playerChangeToSleepSeconds && (pose == Idle || pose == MountFlying)) {
        player->PlayMainAnimation(player->IsFlyingMountActive() ? MountFlyingSleep : Sleep);
    }
}

void WorldController::KickPlayerByInactivity() {
    shouldCheckPlayerActivity = false;
    if (ControllerHelper::audioManager) ControllerHelper::audioManager->FadeOutMusic();
    LoadingScreenController::ShowLoading();
    SceneLoader::GoFromWorldToMainMenu();
}

// --------------------------------------------------------------------------------------------------------------- sound

void WorldController::PlayAmbient(const std::vector<int>& ambientIndex) {
    if (ControllerHelper::audioManager) ControllerHelper::audioManager->PlayAmbient(ambientIndex);
}

// The placed music players move to it.
void WorldController::PlayMusic(int musicIndex) {
    world->musicIndex = musicIndex;
    if (AudioManager* audio = ControllerHelper::audioManager) {
        const bool isOwn = world->ShouldPlayMusicByRandomEventStatus();
        const int wanted =
            isOwn ? musicIndex
                  : ConfigData::GetMusicIndexFromWorldRandomEventType(world->GetRunningWorldRandomEventType());
        if (!audio->IsMusicPlaying() || !audio->IsPlayingMusicSameAsWanted(wanted)) {
            if (!isOwn) audio->ClearAndStopWaitingMusic();
            audio->PlayMusic(wanted);
        }
    }
    const bool isMusicOn = ConfigData::GetMusicRealIndex(musicIndex) != 0;
    world->ForEachWorldItem([&](Vector2i mapPoint, const WorldItem& item) {
        if (!ConfigData::IsBlockMusicPlayer(item->blockType) || item->isAnimationOn == isMusicOn) return;
        isMusicOn ? ActivateSpriteAnimation(mapPoint) : DeactivateSpriteAnimation(mapPoint);
    });
}

// --------------------------------------------------------------------------------------------------------- traps' time

int WorldController::GetTrapFrequencyFixedStepCount(Vector2i mapPoint) const {
    const WorldItem item = world->GetWorldItemData(mapPoint);
    const ITrap* trap = As<ITrap>(item);
    return ConfigData::GetTrapFrequenceTypeFixedStepCount(trap ? trap->trapFrequencyType : TrapFrequencyType::Normal,
                                                          ConfigData::fpsSetting == FPSSetting::FPS60 ? 2 : 1);
}

int WorldController::GetTrapSyncFixedStepCountFromZeroToThis(Vector2i mapPoint) const {
    const WorldItem item = world->GetWorldItemData(mapPoint);
    const ITrap* trap = As<ITrap>(item);
    return trap ? ConfigData::GetTrapSyncFixedStepCountFromZeroToIndex(GetTrapFrequencyFixedStepCount(mapPoint),
                                                                       trap->trapSyncIndex)
                : 0;
}
