#include "client/audio/AudioManager.h"

#include <algorithm>
#include <set>

#include "base/EnumNames.h"
#include "base/Files.h"
#include "base/Log.h"
#include "base/Random.h"
#include "client/session/ControllerFinder.h"
#include "client/session/LoadingScreenController.h"
#include "client/session/startup/Updater.h"
#include "engine/scene/Clock.h"
#include "engine/scene/Scene.h"
#include "model/config/CardTypes.h"
#include "model/config/Device.h"
#include "model/config/EnemyTypes.h"

namespace {
const KeptObject ENTRY{"AudioManager", [](Node& node) { node.AddComponent<AudioManager>(); }};
const ControllerFinder ENTRY{"AudioManager", ControllerHelper::audioManager};

constexpr int movementSources = 4, effectSources = 16, ambientLayers = 2;
}  // namespace

AudioManager* AudioManager::Current() { return ControllerHelper::audioManager; }

void AudioManager::Awake() {
    kinds = ReadSoundKinds(ReadTextFile(AssetPath("audio/kinds.txt")).value_or(""), Sounds::Exists);
    for (SoundKind& kind : kinds) kind.lastTime = Clock::unscaledTime;
    FillPool(playerMovementAudioSources, movementSources);
    FillPool(sfxAudioSources, effectSources);
    musicAudioSource = MakeSource(SoundGroup::Music);
    mainMenuMusicAudioSource = MakeSource(SoundGroup::Music);
    for (int i = 0; i < ambientLayers; i++) ambientAudioSources.push_back(MakeSource(SoundGroup::Ambient));
    Scenes::Loaded().Add(this, [this](const std::string&) { StopSoundsOfThisScene(); });
}

AudioSource* AudioManager::MakeSource(SoundGroup group) {
    AudioSource* source = node->AddComponent<AudioSource>();
    source->settings.group = group;
    source->settings.loop = group != SoundGroup::Effects;
    return source;
}
void AudioManager::FillPool(Pool& pool, int count) {
    for (int i = 0; i < count; i++) pool.sources.push_back(MakeSource(SoundGroup::Effects));
}
AudioSource* AudioManager::Pool::Take() {
    if (sources[next]->IsPlaying()) {
        const auto free =
            std::find_if(sources.begin(), sources.end(), [](auto& source) { return !source->IsPlaying(); });
        if (free != sources.end()) next = std::size_t(free - sources.begin());
    }
    AudioSource* taken = sources[next];
    next = (next + 1) % sources.size();
    return taken;
}

// The long whistle of the largest firework would be heard in the next scene.
void AudioManager::StopSoundsOfThisScene() {
    for (const auto& source : sfxAudioSources.sources)
        if (source->sound && source->sound->name == "SFX/fireworks_mammoth") source->Stop();
}

// --- Effects

float AudioManager::PlaySFX(SoundType type, float distance, int audioIndex) {
    return Play(type, SoundKey::Block, 0, distance, audioIndex);
}
float AudioManager::PlaySFX(SoundType type, BlockType key, float distance, int audioIndex) {
    return Play(type, SoundKey::Block, int(key), distance, audioIndex);
}
float AudioManager::PlaySFX(SoundType type, BlockMaterialClass key, float distance, int audioIndex) {
    return Play(type, SoundKey::Material, int(key), distance, audioIndex);
}
float AudioManager::PlaySFX(SoundType type, AIEnemyType key, float distance, int audioIndex) {
    return Play(type, SoundKey::Enemy, int(key), distance, audioIndex);
}
float AudioManager::PlaySFX(SoundType type, CardRarity key, float distance, int audioIndex) {
    return Play(type, SoundKey::Rarity, int(key), distance, audioIndex);
}
float AudioManager::PlaySFX(SoundType type, CardType key, float distance, int audioIndex) {
    return Play(type, SoundKey::CardType, int(key), distance, audioIndex);
}

namespace {
// Logs a missing sound as an error, once for each name, as nobody would notice otherwise. Intended silence is in the
// table.
void TellOfSilence(SoundType type, SoundKey by, int key, const char* why) {
    static constexpr auto names = EnumNames::All<SoundType>(std::make_index_sequence<std::size_t(SoundType::NONE)>());
    const std::string_view maker = by == SoundKey::Block      ? NameOf(BlockType(key))
                                   : by == SoundKey::Material ? NameOf(BlockMaterialClass(key))
                                   : by == SoundKey::Enemy    ? NameOf(AIEnemyType(key))
                                   : by == SoundKey::Rarity   ? NameOf(CardRarity(key))
                                                              : NameOf(CardType(key));
    static std::set<std::pair<SoundType, std::string_view>> told;
    if (told.emplace(type, maker).second) LogError("the sound {} of {} {}", names[std::size_t(type)], maker, why);
}

const Sound* ClipOf(const SoundKind& kind, SoundType type, SoundKey by, int key, int index) {
    const bool hasChoice = kind.choices.size() > 1;
    if (by != kind.by && hasChoice) TellOfSilence(type, by, key, "was requested without the key that selects its clip");
    if (const SoundKind::Choice* choice = kind.Find(by, key)) {
        const int count = int(choice->clips.size());
        const std::string& clip =
            choice->clips[std::size_t(index >= 0 && index < count ? index : Random::Range(0, count))];
        return clip.empty() ? nullptr : Sounds::Find(clip);
    }
    TellOfSilence(type, by, key, "has no clip");
    return nullptr;
}
}  // namespace

const Sound* AudioManager::GetAudioClip(SoundType type, BlockType key, int audioIndex) const {
    return std::size_t(type) < kinds.size()
               ? ClipOf(kinds[std::size_t(type)], type, SoundKey::Block, int(key), audioIndex)
               : nullptr;
}

float AudioManager::Play(SoundType type, SoundKey by, int key, float distance, int audioIndex) {
    if (std::size_t(type) >= kinds.size()) return 0;
    SoundKind& kind = kinds[std::size_t(type)];
    if (!kind.CanPlaySound(Clock::unscaledTime)) return 0;
    const Sound* clip = ClipOf(kind, type, by, key, audioIndex);
    if (!clip || (ControllerHelper::networkClient && LoadingScreenController::IsLoading())) return 0;
    const bool isSilent =
        (kind.shouldMuteWhenSFXIsMuted && shouldMuteSFX) || (isCardGameShown && ShouldMuteSFXByCardGame(type));
    const float volume = isSilent ? 0
                                  : ConfigData::sfxVolume * kind.volume *
                                        Functions::GetFake3DVolumeFactorByDistance(distance, kind.Find(by, key)->reach);
    if (volume <= 0) return clip->seconds;
    AudioSource* source = (kind.isMovement ? playerMovementAudioSources : sfxAudioSources).Take();
    source->Stop();
    source->sound = clip;
    source->settings.volume = volume;
    source->settings.pitch = kind.pitch + Random::Range(-kind.pitchUpDown, kind.pitchUpDown);
    source->Play();
    return clip->seconds;
}

// --- Switches

bool AudioManager::ShouldMuteSFXByCardGame(SoundType type) {
    return type != SoundType::ButtonClick &&
           !(type >= SoundType::CardGameOpenBoard && type <= SoundType::CardGameMoveCard) &&
           !(type >= SoundType::CardGameEffectOrActionImpact && type <= SoundType::CardGameLegendTierUp);
}
bool AudioManager::IsMuteAudioActive() const { return isCardGameShown || ConfigData::muteAudio; }

void AudioManager::MuteAudio() {
    Mixer::Mute(SoundGroup::Effects, true);
    Mixer::Mute(SoundGroup::Ambient, true);
}
void AudioManager::UnmuteAudio() {
    Mixer::Mute(SoundGroup::Effects, false);
    Mixer::Mute(SoundGroup::Ambient, false);
}
void AudioManager::MuteMusic() { Mixer::Mute(SoundGroup::Music, true); }
void AudioManager::UnmuteMusic() { Mixer::Mute(SoundGroup::Music, false); }
void AudioManager::MuteSFX() { shouldMuteSFX = true; }
void AudioManager::ResetSFXMute() { shouldMuteSFX = false; }
