#include "client/session/startup/Updater.h"

#include "base/Numbers.h"
#include "base/Settings.h"
#include "base/Text.h"
#include "client/audio/AudioManager.h"
#include "client/services/RemoteTuning.h"
#include "client/services/analytics/MetriskAnalytics.h"
#include "client/services/analytics/NimbusAnalyticsHelper.h"
#include "client/services/analytics/PartnerServices.h"
#include "client/services/analytics/TutorialAnalytics.h"
#include "client/session/ControllerHelper.h"
#include "client/session/NetworkClient.h"
#include "client/ui/framework/ScreenScale.h"
#include "engine/device/Facts.h"
#include "engine/device/Window.h"
#include "engine/scene/Clock.h"
#include "engine/scene/Scene.h"
#include "model/config/Device.h"
#include "model/config/Process.h"
#include "model/player/PerkData.h"
#include "model/transport/BrindleTime.h"

namespace {
std::map<std::string, void (*)(Node&)>& KeptObjects() {
    static std::map<std::string, void (*)(Node&)> objects;
    return objects;
}

void MakeMissingObjects() {
    for (const auto& [tag, build] : KeptObjects()) {
        if (Scenes::FindByTag(tag)) continue;
        Node* node = Node::Create(tag);
        node->tag = tag;
        Scenes::Keep(node);
        build(*node);
    }
}

// ----------------------------------------------------------------------------------------------- the device's settings

void ReadSwitches(bool isWeakDevice) {
    const Settings& settings = Settings::Device();
    const struct {
        const char* key;
        bool& value;
        int otherwise;
    } switches[] = {
        {ConfigData::useShadowsSaveKey, ConfigData::useShadows, !isWeakDevice},
        {ConfigData::useBackgroundSaveKey, ConfigData::useBackground, !isWeakDevice},
        {ConfigData::useWeatherSaveKey, ConfigData::useWeather, !isWeakDevice},
        {ConfigData::useCollectableAnimationSaveKey, ConfigData::useCollectableAnimation, !isWeakDevice},
        {ConfigData::useDebrisParticlesSaveKey, ConfigData::useDebrisParticles, !isWeakDevice},
        {ConfigData::isFirstAdShownSaveKey, ConfigData::isFirstAdShown, 0},
        {ConfigData::useDefaultControlLayoutSaveKey, ConfigData::useDefaultControlLayout, 1},
    };
    for (const auto& each : switches) each.value = settings.GetInt(each.key, each.otherwise) == 1;
    if (ConfigData::isLowMemoryDevice) ConfigData::useShadows = false;
}

// The first start finds out whether there is a notch to keep clear of. Later, the player decides.
void ReadNotch() {
    Settings& settings = Settings::Device();
    const char* key = ConfigData::useGameplayUIOffsetSaveKey;
    ConfigData::SetNotchOffsetFactorBySafeAreaX(Window::SafeAreaX(), Window::Size().x);
    if (!settings.HasKey(key)) {
        settings.SetInt(key, Window::SafeAreaX() > ConfigData::notchValue);
        settings.Save();
    }
    ConfigData::useGameplayUIOffset = settings.GetInt(key) == 1;
}

void ReadNumbers() {
    const Settings& settings = Settings::Device();
    ConfigData::slotSizeSetting = ScreenScale::VerifySlotSizeSetting(
        settings.GetInt(ConfigData::slotSizeSettingSaveKey, -1), int(Window::Size().y));
    ConfigData::chatDrawerPosition = settings.GetInt(ConfigData::chatPosSettingSaveKey, -1);
    ConfigData::inventoryDrawerPosition = settings.GetInt(ConfigData::inventoryPosSettingSaveKey, -1);
    ConfigData::sfxVolumeSetting = settings.GetInt(ConfigData::sfxVolumeSaveKey, 100);
    ConfigData::sfxVolume = float(ConfigData::sfxVolumeSetting) / 100;
    ConfigData::musicVolumeSetting = settings.GetInt(ConfigData::musicVolumeSaveKey, 100);
    ConfigData::musicVolume = float(ConfigData::musicVolumeSetting) / 100;
    ConfigData::battleHourNotificationSetting = settings.GetInt(ConfigData::battleHourNotificationKey);
    const bool isFast = settings.GetInt(ConfigData::fpsSaveKey, int(ConfigData::defaultFPSSetting)) != 0;
    ConfigData::fpsSetting = isFast && !ConfigData::isLowMemoryDevice ? FPSSetting::FPS60 : FPSSetting::FPS30;

    ConfigData::newPerks.clear();
    for (const std::string& piece : Split(settings.GetString(ConfigData::newPerksKey), ','))
        if (const auto perk = ParseInt32(piece); perk && *perk > 0 && *perk < int(PerksType::END_OF_THE_ENUM))
            ConfigData::newPerks.push_back(*perk);
}

void ReadSettingsOnce() {
    if (std::exchange(ConfigData::isSaveLoaded, true)) return;
    const int megabytes = Device::MemoryInMegabytes();
    ConfigData::isLowMemoryDevice = megabytes <= 1024;
    ReadNotch();
    NimbusAnalyticsHelper::TrackAppLaunch();
    TutorialAnalytics::CountFirstStart();
    EmberlyManager::Init();
    ReadSwitches(megabytes <= 512);
    ReadNumbers();
    RemoteTuning::Fetch();
}

void ApplySettings() {
    Clock::fixedDeltaTime = ConfigData::fpsSetting == FPSSetting::FPS60 ? 1 / 60.0f : 1 / 30.0f;
    const Settings& settings = Settings::Device();
    ConfigData::muteAudio = settings.GetInt(ConfigData::muteAudioSaveKey) == 1;
    ConfigData::muteMusic = settings.GetInt(ConfigData::muteMusicSaveKey) == 1;
    AudioManager::Tell(ConfigData::muteAudio ? &AudioManager::MuteAudio : &AudioManager::UnmuteAudio);
    AudioManager::Tell(ConfigData::muteMusic ? &AudioManager::MuteMusic : &AudioManager::UnmuteMusic);
}
}  // namespace

KeptObject::KeptObject(const char* tag, void (*build)(Node&)) { KeptObjects()[tag] = build; }

void Updater::Awake() {
    ReadSettingsOnce();
    // The title scene always begins with a new connection.
    if (node->name == "TitleUpdater" && ControllerHelper::networkClient)
        DestroyNow(ControllerHelper::networkClient->node);
    MakeMissingObjects();
    ChatterlyHelper::Init();
    ControllerHelper::Init();
    ApplySettings();
}

void Updater::OnPause(bool paused) {
    constexpr double minutesThatEndAVisit = 15;
    if (paused) {
        pauseStartTime = BrindleTime::Get();
        return MetriskAnalytics::TrackPause();
    }
    ChatterlyHelper::Init();
    if (pauseStartTime.ticks == 0 || (BrindleTime::Get() - pauseStartTime).TotalMinutes() <= minutesThatEndAVisit)
        return;
    NimbusAnalyticsHelper::TrackAppLaunch();
    MetriskAnalytics::TrackAppLaunch();
}
