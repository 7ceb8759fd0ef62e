// All sounds and music. It exists from the first scene to the end of the program.
//     AudioManager::Play(SoundType::PlayerJump, material, distance);
//
// Its functions are in AudioManager.cpp (effects and switches) and Music.cpp.
#pragma once
#include <string>
#include <vector>

#include "client/audio/SoundTable.h"
#include "client/audio/SoundType.h"
#include "engine/scene/Component.h"
#include "engine/sound/AudioSource.h"
#include "model/world/BlockType.h"
#include "model/world/WorldEnums.h"

enum class AIEnemyType : std::int32_t;
enum class CardRarity : std::int32_t;
enum class CardType : std::int32_t;
enum class WorldRandomEventType : std::int32_t;

class AudioManager : public Component {
public:
    using SoundType = ::SoundType;

    // Some kinds sound different for each block, material, enemy or card. `distance` from the local avatar makes them
    // quieter; -1 picks one of the kind's clips. Returns the clip's length in seconds, or 0 if none plays.
    float PlaySFX(SoundType type, float distance = 0, int audioIndex = -1);
    float PlaySFX(SoundType type, BlockType key, float distance = 0, int audioIndex = -1);
    float PlaySFX(SoundType type, BlockMaterialClass key, float distance = 0, int audioIndex = -1);
    float PlaySFX(SoundType type, AIEnemyType key, float distance = 0, int audioIndex = -1);
    float PlaySFX(SoundType type, CardRarity key, float distance = 0, int audioIndex = -1);
    float PlaySFX(SoundType type, CardType key, float distance = 0, int audioIndex = -1);
    // The same for callers that may run without an AudioManager, as in tests: then nothing plays.
    template <class... What>
    static void Play(SoundType type, What... what) {
        if (AudioManager* audio = Current()) audio->PlaySFX(type, what...);
    }
    //     AudioManager::Tell(&AudioManager::FadeOutMusic);
    template <class... Takes, class... What>
    static void Tell(void (AudioManager::*operation)(Takes...), const What&... what) {
        if (AudioManager* audio = Current()) (audio->*operation)(what...);
    }
    static AudioManager* Current();
    // The clip that would play, for callers with their own source.
    const Sound* GetAudioClip(SoundType type, BlockType key, int audioIndex = -1) const;

    // --- Switches. Looping sounds check IsMuteAudioActive in every frame.
    inline static bool isCardGameShown = false;  // mutes all sounds but those of the card game
    static bool ShouldMuteSFXByCardGame(SoundType type);
    bool IsMuteAudioActive() const;
    void MuteAudio();
    void UnmuteAudio();
    void MuteMusic();
    void UnmuteMusic();
    void MuteSFX();  // most kinds, while the results of a special world are shown
    void ResetSFXMute();

    // --- The world's music, by the index that worlds store; 0 for none
    void PlayMusic(int index);
    void StopMusic();
    void FadeOutMusic();
    bool IsMusicPlaying() const;
    bool IsPlayingMusicSameAsWanted(int index) const;
    float GetNormalMusicVolume() const;  // decibels
    void UpdateMusicVolume();
    int PlayNextMusic(int index);
    int PlayPreviousMusic(int index);
    std::string GetMusicName(int index) const;

    void PlayEventMusic(int index, float eventStartAudioLength, WorldRandomEventType type);
    void StopEventMusic();  // and returns to the world's own
    void ClearAndStopWaitingMusic();

    void PlayMainMenuMusic();
    void StopMainMenuMusic();
    void FadeOutMainMenuMusic();
    bool IsMainMenuMusicPlaying() const;
    void UpdateMainMenuMusicVolume();

    void PlayAmbient(const std::vector<std::int32_t>& index);  // one for each layer
    void StopAmbient();
    void FadeOutAmbient();
    bool IsAmbientPlaying() const;
    void UpdateAmbientVolume();

    void Awake() override;

private:
    // Take returns the next source that is free; if there is none, the next one in turn, which then stops.
    struct Pool {
        std::vector<Ref<AudioSource>> sources;
        std::size_t next = 0;
        AudioSource* Take();
    };
    AudioSource* MakeSource(SoundGroup group);
    void FillPool(Pool& pool, int count);
    float Play(SoundType type, SoundKey by, int key, float distance, int audioIndex);
    void StopSoundsOfThisScene();
    void PlayLoop(AudioSource* source, const std::string& track, float volume);  // silence if there is no such track
    void PlayMusicLater(float seconds, int index);
    Routine WaitToPlayMusic(float seconds, int index);

    std::vector<SoundKind> kinds;
    Pool playerMovementAudioSources, sfxAudioSources;
    Ref<AudioSource> musicAudioSource, mainMenuMusicAudioSource;
    std::vector<Ref<AudioSource>> ambientAudioSources;
    RoutineHandle waitToPlayMusicCoroutine;
    bool hasWaitedForMusic = false;
    bool shouldMuteSFX = false;
};
