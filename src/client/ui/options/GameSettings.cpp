#include "client/ui/options/GameSettings.h"

#include <algorithm>
#include <array>

#include "base/Settings.h"
#include "client/audio/AudioManager.h"
#include "client/services/analytics/MetriskAnalytics.h"
#include "client/session/ControllerHelper.h"
#include "client/ui/framework/RootUI.h"
#include "client/ui/framework/ScreenScale.h"
#include "client/ui/hud/GameplayUI.h"
#include "engine/device/Window.h"
#include "engine/scene/Clock.h"
#include "model/config/Device.h"
#include "model/config/text/TextManager.h"

using namespace ConfigData;

namespace {
using Keys = std::array<const char*, 2>;  // the second may be missing
void Keep(const Keys& keys, int value) {
    for (const char* key : keys)
        if (key) Settings::Device().SetInt(key, value);
    Settings::Device().Save();
}

// --- Effects at once

void SetControls(int value) {
    useDefaultControlLayout = value != 0;
    if (GameplayUI* hud = ControllerHelper::gameplayUI) hud->UpdateControlButtonLayout();
}
void SetAudio(int value) {
    muteAudio = value == 0;
    if (!muteAudio && sfxVolumeSetting == 0) return GameSettings::Set(GameSetting::SfxVolume, 100);
    if (AudioManager* audio = ControllerHelper::audioManager) muteAudio ? audio->MuteAudio() : audio->UnmuteAudio();
}
void SetMusic(int value) {
    muteMusic = value == 0;
    if (!muteMusic && musicVolumeSetting == 0) return GameSettings::Set(GameSetting::MusicVolume, 100);
    if (AudioManager* audio = ControllerHelper::audioManager) muteMusic ? audio->MuteMusic() : audio->UnmuteMusic();
}
void SetSfxVolume(int value) {
    sfxVolumeSetting = value;
    sfxVolume = float(value) / 100;
    if (AudioManager* audio = ControllerHelper::audioManager) audio->UpdateAmbientVolume();
}
void SetMusicVolume(int value) {
    musicVolumeSetting = value;
    musicVolume = float(value) / 100;
    if (AudioManager* audio = ControllerHelper::audioManager) audio->UpdateMusicVolume();
}
void SetAnimations(int value) { useCollectableAnimation = useDebrisParticles = value != 0; }

std::vector<int> SlotSizes() { return ScreenScale::GetAllowedSlotSizes(int(Window::Size().y)); }
int SlotSizeNow() {
    const std::vector<int> sizes = SlotSizes();
    const int usual = ScreenScale::GetDefaultSizeOfSlotInPixels(int(Window::Size().y));
    const auto now = std::ranges::find_if(sizes, [usual](int size) {
        return slotSizeSetting == -1 ? ScreenScale::slotSizes[std::size_t(size)] == usual : size == slotSizeSetting;
    });
    return now == sizes.end() ? 0 : int(now - sizes.begin());
}
int SlotSizeAt(int place) {
    const std::vector<int> sizes = SlotSizes();
    return sizes.empty() ? -1 : sizes[std::size_t(std::clamp(place, 0, int(sizes.size()) - 1))];
}

void SetGameplayUIOffset(int value) {
    useGameplayUIOffset = value != 0;
    if (useGameplayUIOffset) SetNotchOffsetFactorBySafeAreaX(Window::SafeAreaX(), Window::Size().x);
    if (GameplayUI* hud = ControllerHelper::gameplayUI) hud->UpdateButtonXOffsets();
    if (RootUI* root = ControllerHelper::rootUI)
        useGameplayUIOffset ? root->InitNotchBlackBorders() : root->DestroyNotchBlackBorders();
}
void SetFPS(int value) {
    fpsSetting = value != 0 ? FPSSetting::FPS60 : FPSSetting::FPS30;
    Clock::fixedDeltaTime = value != 0 ? 1 / 60.0f : 1 / 30.0f;
}

// --- All of them

struct Kind {
    const char* text;
    const char* analyticsName;
    Keys keys;
    bool needsNewWorld;
    int (*get)();
    void (*set)(int value);
    int (*stored)(int value) = [](int value) { return value; };
};
int IsOff(int value) { return value == 0; }

const Kind kinds[] = {
    {"SETTINGS_CONTROLS",
     "controls",
     {useDefaultControlLayoutSaveKey},
     false,
     [] { return int(useDefaultControlLayout); },
     SetControls},
    {"SETTINGS_SFX", "audio", {muteAudioSaveKey}, false, [] { return int(!muteAudio); }, SetAudio, IsOff},
    {"SETTINGS_SFX_VOLUME", "audio", {sfxVolumeSaveKey}, false, [] { return int(sfxVolumeSetting); }, SetSfxVolume},
    {"SETTINGS_MUSIC", "music", {muteMusicSaveKey}, false, [] { return int(!muteMusic); }, SetMusic, IsOff},
    {"SETTINGS_MUSIC_VOLUME",
     "music",
     {musicVolumeSaveKey},
     false,
     [] { return int(musicVolumeSetting); },
     SetMusicVolume},
    {"SETTINGS_ANIMATIONS",
     "animations",
     {useCollectableAnimationSaveKey, useDebrisParticlesSaveKey},
     true,
     [] { return int(useCollectableAnimation); },
     SetAnimations},
    {"SETTINGS_BACKGROUNDS",
     "backgrounds",
     {useBackgroundSaveKey},
     true,
     [] { return int(useBackground); },
     [](int value) { useBackground = value != 0; }},
    {"SETTINGS_WEATHER",
     "weathers",
     {useWeatherSaveKey},
     true,
     [] { return int(useWeather); },
     [](int value) { useWeather = value != 0; }},
    {"SETTINGS_SHADOWS",
     "shadows",
     {useShadowsSaveKey},
     true,
     [] { return int(useShadows); },
     [](int value) { useShadows = value != 0; }},
    {"ITEM_SLOT_SIZE",
     "slotsize",
     {slotSizeSettingSaveKey},
     true,
     SlotSizeNow,
     [](int value) { slotSizeSetting = SlotSizeAt(value); },
     SlotSizeAt},
    {"SETTINGS_NOTCH",
     "gameplayuioffset",
     {useGameplayUIOffsetSaveKey},
     false,
     [] { return int(useGameplayUIOffset); },
     SetGameplayUIOffset},
    {"DISPLAY_MAX_FRAMERATE", "fps", {fpsSaveKey}, false, [] { return int(fpsSetting); }, SetFPS},
};
const Kind& KindOf(GameSetting setting) { return kinds[std::size_t(setting)]; }
}  // namespace

int GameSettings::Get(GameSetting setting) { return KindOf(setting).get(); }
void GameSettings::Set(GameSetting setting, int value) {
    const Kind& kind = KindOf(setting);
    const int stored = kind.stored(value);
    kind.set(value);
    MetriskAnalytics::TrackSettingsChange(kind.analyticsName, setting == GameSetting::FPS ? NameOf(fpsSetting)
                                                              : setting == GameSetting::SlotSize
                                                                  ? std::to_string(stored)
                                                                  : std::to_string(value));
    Keep(kind.keys, stored);
    // Silence is the same as off.
    if (setting == GameSetting::SfxVolume) Set(GameSetting::Audio, value > 0);
    if (setting == GameSetting::MusicVolume) Set(GameSetting::Music, value > 0);
}

bool GameSettings::NeedsNewWorld(GameSetting setting) { return KindOf(setting).needsNewWorld; }
const char* GameSettings::KeyOf(GameSetting setting) { return KindOf(setting).text; }
bool GameSettings::IsVolume(GameSetting setting) {
    return setting == GameSetting::SfxVolume || setting == GameSetting::MusicVolume;
}
std::vector<std::string> GameSettings::NamesOf(GameSetting setting) {
    static constexpr const char* sizes[] = {"SLOT_SIZE_TINY", "SLOT_SIZE_SMALL", "SLOT_SIZE_MEDIUM", "SLOT_SIZE_LARGE"};
    if (setting == GameSetting::Controls) return {Text("SETTINGS_LAYOUT", {"B"}), Text("SETTINGS_LAYOUT", {"A"})};
    if (setting == GameSetting::FPS) return {"30", "60"};
    std::vector<std::string> names;
    if (setting == GameSetting::SlotSize)
        for (const int size : SlotSizes()) names.push_back(Text(sizes[size]));
    return names;
}
