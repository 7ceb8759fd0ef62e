// The music of worlds, of the main menu and of events, and the continuous sounds of places. They go on through changes
// of the scene until something else is played.
#include <algorithm>

#include "base/Text.h"
#include "client/audio/AudioManager.h"
#include "model/config/Audio.h"
#include "model/config/Device.h"
#include "model/config/rules/Npcs.h"
#include "model/config/text/TextManager.h"
#include "model/data/EventDates.h"
#include "model/transport/SessionState.h"
#include "model/world/World.h"

namespace {
constexpr float musicVolume = 0.5f, ambientVolume = 0.5f, delayToStartNormalMusicAfterEvent = 1;

struct Track {
    const char *file, *name;
};
constexpr Track musics[] = {
    {"", "OFF"},
    {"Ambient Chill", "Chill Out"},
    {"The Trap", "The Trap"},
    {"Mystery And Magic", "Mystery And Magic"},
    {"Sci-Fi Technology", "Space Travel"},
    {"Simple Piano", "Solitude"},
    {"Retro Music 1", "Retromania"},
    {"Sunken City", "Stalactites"},
    {"Retro Game Loop 6", "Pixelate"},
    {"Blips In The Mind", "Blips In The Mind"},
    {"Commander Zerrik", "Commander Zerrik"},
    {"Dubsteps", "Dub on Fire"},
    {"Nightclub", "Bonus World"},
    {"Jingle Bells", "Jingle Bells"},
    {"StPatricksEventMusic", "St Patricks"},
    {"SummerEventMusic", "SummerEvent"},
    {"Summer Reggae", "Summer Reggae"},
    {"PuzzleMusic", "Puzzle Music"},
    {"Halloween", "Ghosts 'n Bones"},
    {"TowerMusic", "TowerMusic"},
    {"LabBossMusic", "LabBossMusic"},
    {"FishingMusic", "Fishing Music"},
    {"Cinematics", "Cinematics"},
    {"JetRaceMusic", "JetRaceMusic"},
    {"Relax", "Relax"},
    {"Shivers", "Shivers"},
    {"Space Anxiety", "Space Anxiety"},
    {"Sparkling Path", "Sparkling Path"},
};
constexpr int trackCount = int(std::size(musics));
constexpr const char* ambients[] = {"DownToHell", "DownToHell", "LabAmbient", "MiningAmbient"};

std::string MainMenuTrack() {
    const bool isHalloween = EventDates::IsEventActive(WorldRandomEventType::HalloweenTower);
    constexpr const char* spooky = "Music/Halloween";  // not every set of sounds has it
    return isHalloween && Sounds::Exists(spooky) ? spooky : "Music/Pixels Retro Video Game Loop";
}
// By the index that worlds store.
std::string TrackOf(int index) {
    const int track = ConfigData::GetMusicRealIndex(index);
    return track > 0 && track < trackCount ? std::string("Music/") + musics[track].file : "";
}
}  // namespace

void AudioManager::PlayLoop(AudioSource* source, const std::string& track, float volume) {
    source->Stop();
    source->sound = track.empty() ? nullptr : Sounds::Find(track);
    source->settings.volume = volume;
    source->Play();
}

// --- The world's

void AudioManager::PlayMusic(int index) {
    StopRoutine(waitToPlayMusicCoroutine);
    StopMainMenuMusic();
    if (index >= trackCount) return;
    PlayLoop(musicAudioSource, TrackOf(index), musicVolume * ConfigData::musicVolume);
    if (musicAudioSource->sound) Mixer::SetVolume(SoundGroup::Music, 0, ConfigData::audioMixerMusicFadeInTime);
}
void AudioManager::StopMusic() { musicAudioSource->Stop(); }
void AudioManager::FadeOutMusic() {
    Mixer::SetVolume(SoundGroup::Music, Mixer::silence, ConfigData::audioMixerMusicFadeOutTime);
    FadeOutAmbient();
}
bool AudioManager::IsMusicPlaying() const { return musicAudioSource->IsPlaying(); }
bool AudioManager::IsPlayingMusicSameAsWanted(int index) const {
    return musicAudioSource->sound && musicAudioSource->sound->name == TrackOf(index);
}
float AudioManager::GetNormalMusicVolume() const { return Mixer::Volume(SoundGroup::Music); }
void AudioManager::UpdateMusicVolume() {
    musicAudioSource->SetVolume(musicVolume * ConfigData::musicVolume);
    UpdateMainMenuMusicVolume();
}

namespace {
int StepMusic(AudioManager& audio, int next) {
    const int index = next >= 0 && next < trackCount ? next : 0;
    if (SessionState::world && SessionState::world->ShouldPlayMusicByRandomEventStatus()) audio.PlayMusic(index);
    return index;
}
}  // namespace
int AudioManager::PlayNextMusic(int index) {
    return StepMusic(*this, ConfigData::GetNextMusicIndexForPlayerMusicPlayer(index));
}
int AudioManager::PlayPreviousMusic(int index) {
    return StepMusic(*this, ConfigData::GetPreviousMusicIndexForPlayerMusicPlayer(index));
}
std::string AudioManager::GetMusicName(int index) const {
    const int track = ConfigData::GetMusicRealIndex(index);
    if (track == 0) return ToUpper(Text("MUSIC_OFF"));
    return track > 0 && track < trackCount ? musics[track].name : "";
}

// --- Events: a jingle plays first, and their music starts shortly before it ends

void AudioManager::PlayEventMusic(int index, float eventStartAudioLength, WorldRandomEventType type) {
    PlayMusicLater((type == WorldRandomEventType::StPatricks ? 0.9f : 0.75f) * eventStartAudioLength, index);
}
void AudioManager::StopEventMusic() {
    PlayMusicLater(delayToStartNormalMusicAfterEvent, SessionState::world ? SessionState::world->musicIndex : 0);
}
void AudioManager::PlayMusicLater(float seconds, int index) {
    PlayMusic(0);
    waitToPlayMusicCoroutine = StartRoutine(WaitToPlayMusic(seconds, index));
    hasWaitedForMusic = true;
}
Routine AudioManager::WaitToPlayMusic(float seconds, int index) {
    co_await Wait::Seconds(seconds);
    waitToPlayMusicCoroutine = {};  // or it would stop itself
    PlayMusic(index);
}
void AudioManager::ClearAndStopWaitingMusic() {
    if (!hasWaitedForMusic) return;
    StopRoutine(waitToPlayMusicCoroutine);
    StopAmbient();
    StopMusic();
}

// --- The main menu's

void AudioManager::PlayMainMenuMusic() {
    StopAmbient();
    StopMusic();
    if (!IsMainMenuMusicPlaying())
        PlayLoop(mainMenuMusicAudioSource, MainMenuTrack(), musicVolume * ConfigData::musicVolume);
    Mixer::SetVolume(SoundGroup::Music, 0, ConfigData::audioMixerMusicFadeInTime);
}
void AudioManager::StopMainMenuMusic() { mainMenuMusicAudioSource->Stop(); }
void AudioManager::FadeOutMainMenuMusic() {
    Mixer::SetVolume(SoundGroup::Music, Mixer::silence, ConfigData::audioMixerMusicFadeOutTime);
}
bool AudioManager::IsMainMenuMusicPlaying() const { return mainMenuMusicAudioSource->IsPlaying(); }
void AudioManager::UpdateMainMenuMusicVolume() {
    mainMenuMusicAudioSource->SetVolume(musicVolume * ConfigData::musicVolume);
}

// --- Places

void AudioManager::PlayAmbient(const std::vector<std::int32_t>& index) {
    for (std::size_t i = 0; i < ambientAudioSources.size(); i++) {
        const bool isKnown = i < index.size() && std::size_t(index[i]) < std::size(ambients);
        PlayLoop(ambientAudioSources[i], isKnown ? std::string("Ambient/") + ambients[index[i]] : "",
                 ambientVolume * ConfigData::sfxVolume);
    }
    if (IsAmbientPlaying()) Mixer::SetVolume(SoundGroup::Ambient, 0, ConfigData::audioMixerMusicFadeInTime);
}
void AudioManager::StopAmbient() {
    for (const auto& source : ambientAudioSources) source->Stop();
}
void AudioManager::FadeOutAmbient() {
    Mixer::SetVolume(SoundGroup::Ambient, Mixer::silence, ConfigData::audioMixerMusicFadeOutTime);
}
bool AudioManager::IsAmbientPlaying() const {
    return std::any_of(ambientAudioSources.begin(), ambientAudioSources.end(),
                       [](const auto& source) { return source->IsPlaying(); });
}
void AudioManager::UpdateAmbientVolume() {
    for (const auto& source : ambientAudioSources) source->SetVolume(ambientVolume * ConfigData::sfxVolume);
}
