// What the controller does in every frame: damaged tiles heal, idle avatars fall asleep and their players are sent to
// the menu, music follows the world, and all traps share one clock.
#include <algorithm>
#include <numbers>

#include "base/Time.h"
#include "client/audio/AudioManager.h"
#include "client/avatar/Player.h"
#include "client/session/ControllerHelper.h"
#include "client/session/LoadingScreenController.h"
#include "client/session/SceneLoader.h"
#include "client/view/TileAnimations.h"
#include "client/view/TileView.h"
#include "client/world/WorldController.h"
#include "engine/device/Input.h"
#include "engine/sound/Mixer.h"
#include "features/cards/Cards.h"
#include "model/config/Audio.h"
#include "model/config/Times.h"
#include "model/config/rules/AvatarLook.h"
#include "model/config/rules/Npcs.h"
#include "model/config/rules/PlacedBlocks.h"
#include "model/config/rules/PlacedItemRights.h"
#include "model/config/rules/Traps.h"
#include "model/config/rules/WorldBlocks.h"
#include "model/items/Wiring.h"
#include "model/player/PlayerData.h"
#include "model/player/StaticPlayer.h"
#include "model/world/World.h"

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
    // A finger that is being lifted doesn't count: it may have chosen sleep as a gesture.
    const bool isTouched = std::ranges::any_of(
        Input::Touches(), [](const Input::Touch& touch) { return touch.phase != Input::Phase::Ended; });
    const bool isActive = isTouched || Input::IsAnyKeyDown();
    if (isActive || !shouldCheckPlayerActivity || !record.HasCompletedIntroTutorial()) {
        lastPlayerActivityDateTime = DateTime::UtcNow();
        if (pose != Sleep && pose != MountFlyingSleep && pose != IdleCamouflage) return;
        player->PlayMainAnimation(END_OF_THE_ENUM);
        return player->PlayMainAnimation(Idle);
    }
    const double idle = (DateTime::UtcNow() - lastPlayerActivityDateTime).TotalSeconds();
    const float patience = player->IsFishing()                 ? ConfigData::playerInactivitySecondsFishing
                           : CardCollectionUI::IsMatchmaking() ? ConfigData::playerInactivitySecondsMatchmaking
                                                               : ConfigData::playerInactivitySeconds;
    // Turning the device's clock back buys no time.
    if (idle >= patience || idle < ConfigData::playerTurnedClockSeconds) return KickPlayerByInactivity();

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
    AudioManager::Tell(&AudioManager::FadeOutMusic);
    LoadingScreenController::ShowLoading();
    SceneLoader::GoFromWorldToMainMenu();
}

// --------------------------------------------------------------------------------------------------------------- sound

void WorldController::PlayAmbient(const std::vector<int>& ambientIndex) {
    AudioManager::Tell(&AudioManager::PlayAmbient, ambientIndex);
}

// An event's own track takes precedence over the world's, and isn't restarted while it plays.
static void PlayTrack(AudioManager& audio, const World& world, bool isChange) {
    const bool isPlaying = audio.IsMusicPlaying();
    Mixer::SetVolume(SoundGroup::Music, 0, ConfigData::audioMixerMusicFadeInTime);  // it was faded out on the way here
    if (!world.ShouldPlayMusicByRandomEventStatus()) {
        const int track = ConfigData::GetMusicIndexFromWorldRandomEventType(world.GetRunningWorldRandomEventType());
        if (isPlaying && audio.IsPlayingMusicSameAsWanted(track)) return;
        audio.ClearAndStopWaitingMusic();
        return audio.PlayMusic(track);
    }
    constexpr float fadedOut = -70;  // decibels
    const bool goesOn = isPlaying && audio.IsPlayingMusicSameAsWanted(world.musicIndex) && !isChange &&
                        audio.GetNormalMusicVolume() >= fadedOut;
    if (!goesOn || ConfigData::GetMusicRealIndex(world.musicIndex) == 0) audio.PlayMusic(world.musicIndex);
}

// Placed music players are animated while there is music.
void WorldController::PlayMusic(int musicIndex) {
    const bool isChange = std::exchange(world->musicIndex, musicIndex) != musicIndex;
    if (AudioManager* audio = ControllerHelper::audioManager) PlayTrack(*audio, *world, isChange);
    const bool isMusicOn = ConfigData::GetMusicRealIndex(musicIndex) != 0;
    world->ForEachWorldItem([&](Vector2i mapPoint, const WorldItem& item) {
        if (!ConfigData::IsBlockMusicPlayer(item->blockType) || item->isAnimationOn == isMusicOn) return;
        isMusicOn ? ActivateSpriteAnimation(mapPoint) : DeactivateSpriteAnimation(mapPoint);
    });
}

// --------------------------------------------------------------------------------------------------------- traps' time

// Other items have a rhythm, too, but only traps follow the common cycle.
static const ITrap* TrapAt(const World& world, Vector2i mapPoint) {
    const WorldItem item = world.GetWorldItemData(mapPoint);
    return item && ConfigData::IsBlockTrap(item->blockType) ? As<ITrap>(item) : nullptr;
}

int WorldController::GetTrapFrequencyFixedStepCount(Vector2i mapPoint) const {
    const ITrap* trap = TrapAt(*world, mapPoint);
    return ConfigData::GetTrapFrequenceTypeFixedStepCount(trap ? trap->trapFrequencyType : TrapFrequencyType::Normal,
                                                          ConfigData::fpsSetting == FPSSetting::FPS60 ? 2 : 1);
}

int WorldController::GetTrapSyncFixedStepCountFromZeroToThis(Vector2i mapPoint) const {
    const ITrap* trap = TrapAt(*world, mapPoint);
    return trap ? ConfigData::GetTrapSyncFixedStepCountFromZeroToIndex(GetTrapFrequencyFixedStepCount(mapPoint),
                                                                       trap->trapSyncIndex)
                : 0;
}
