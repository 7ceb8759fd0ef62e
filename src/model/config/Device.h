// The device's settings: their keys in the store, and the variables that mirror them while the client runs. Switches
// are stored as 1 or 0; only 1 is read as on. Code that changes a variable has to write its key, too.
#pragma once
#include <cstdint>
#include <vector>

enum class FPSSetting : std::int32_t { FPS30, FPS60 };

namespace ConfigData {
// --- What the player chooses
inline constexpr auto muteAudioSaveKey = "MuteAudio", muteMusicSaveKey = "MuteMusic", sfxVolumeSaveKey = "SfxVolume",
                      musicVolumeSaveKey = "MusicVolume", useShadowsSaveKey = "UseShadows",
                      useBackgroundSaveKey = "UseBackground", useWeatherSaveKey = "UseWeather",
                      useCollectableAnimationSaveKey = "UseCollectableAnimation",
                      useDebrisParticlesSaveKey = "UseDebrisParticles",
                      useDefaultControlLayoutSaveKey = "UseDefaultControlLayout",
                      useGameplayUIOffsetSaveKey = "UseGameplayUIOffset", slotSizeSettingSaveKey = "SlotSizeSetting",
                      chatPosSettingSaveKey = "ChatPositionSetting",
                      inventoryPosSettingSaveKey = "InventoryPositionSetting", languageSelectionKey = "language",
                      fpsSaveKey = "fps", battleHourNotificationKey = "battleHour",
                      legalTextsShownSaveKey = "LegalTextsShown", newPerksKey = "newPerksKey",
                      informedOfEventsKey = "InformedOfEvents",  // followed by a number from 0
    informedOfEventsCountKey = "InformedOfEvents_Count";

inline constexpr float defaultSfxVolume = 1, defaultMusicVolume = 1;
inline constexpr FPSSetting defaultFPSSetting = FPSSetting::FPS60;

inline bool muteAudio = false, muteMusic = false;
inline std::int32_t sfxVolumeSetting = 100, musicVolumeSetting = 100;  // percent
inline float sfxVolume = defaultSfxVolume, musicVolume = defaultMusicVolume;
inline bool useShadows = true, useBackground = true, useWeather = true, useCollectableAnimation = true,
            useDebrisParticles = true, useDefaultControlLayout = true;
inline bool useGameplayUIOffset = false;                                    // keeps the screen clear of a notch
inline std::int32_t slotSizeSetting = -1;                                   // -1: chosen from the screen's height
inline std::int32_t chatDrawerPosition = -1, inventoryDrawerPosition = -1;  // -1: not placed yet
inline std::int32_t languageSelection = 0;                                  // a TextManager::LanguageSelection
inline FPSSetting fpsSetting = FPSSetting::FPS30;
inline std::int32_t battleHourNotificationSetting = 0;
inline bool legalTextsShown = false;  // stored as 2 once accepted
inline std::vector<std::int32_t> newPerks;

// --- Progress of the first run
inline constexpr auto newUserSaveKey = "NewUser", tutorialStepSaveKey = "TutorialStep", oldUserSaveKey = "OldUser",
                      firstTimeVantoraStationSaveKey = "FirstTimeVantoraStation",
                      firstTimeAfterVantoraStationSaveKey = "FirstTimeAfterVantoraStation",
                      metriskTutorialStepSaveKey = "MetriskTutorialStep", visitedDailyQuestBotKey = "VisitedDailyQuest",
                      clanQuestBotExistsKey = "clanQuestBot",
                      clanMemberLevelNotificationCheckedKey = "clanNotification",
                      shouldShowAgeViewSaveKey = "shouldShowAgeView";

// --- Events that are reported once for each device
inline constexpr auto analyticsFirstRecipeFoundSaveKey = "analyticsFirstRecipeFound",
                      analyticsFirstPerkSetSaveKey = "analyticsFirstPerkSet",
                      analyticsBuySeedsQuestDoneSaveKey = "analyticsBuySeedsQuestDone",
                      analyticsFinished5DailyQuestSaveKey = "analyticsFinished5DailyQuest",
                      analyticsCreateFirstWorldSaveKey = "analyticsCreateFirstWorld",
                      analyticsPlayerChangesNameSaveKey = "analyticsPlayerChangesName",
                      analyticsEmailConfirmedSaveKey = "analyticsEmailConfirmed",
                      analyticsEmailSetMetriskSaveKey = "analyticsEmailSetMetrisk",
                      analyticsEmailConfirmedMetriskSaveKey = "analyticsEmailConfirmedMetrisk";

// --- The last session
inline constexpr auto lastOnlineDateTimeSaveKey = "lastOnlineDateTimeTicks", lastPlayerIDSaveKey = "lastPlayerID",
                      lastPlayerXPLevelSaveKey = "lastPlayerXPLevel", isFirstAdShownSaveKey = "isFirstAdShown",
                      versionCheckKey = "validBuild", updateInfoKey = "updateInfo", lastSeenMessageKey = "LastMessage",
                      isLocalPushNotificationsRequested = "isLocalPushNotificationsRequested",
                      localPushNotificationsFirstInitTime = "localPushNotificationsFirstInitTime",
                      localPushNotificationsFirstInitDone = "localPushNotificationsFirstInitDone";

// --- Asking for a rating
inline constexpr auto startupCountKey = "StartupCount", timesAskedToRateKey = "TimesAskedToRate",
                      lastTimeAskedToRateUsKey = "LastTimeAskedToRateUs", timeToWaitRatingKey = "TimeToWaitRating",
                      hasRatedUsKey = "HasRatedUs", stopAskRatingKey = "StopAskRating";

// --- Events that the player has been told about; the year follows the first four keys
inline constexpr auto informedPetOwnersDayFakeEventKey = "InformedPetOwnersDayFakeEventKey",
                      informedFourthOfJulyFakeEventKey = "InformedFourthOfJulyFakeEventKey",
                      informedFireworksFakeEventKey = "InformedFireworksFakeEventKey",
                      informedValentinesDaySelfieFakeEventKey = "InformedValentinesDaySelfieFakeEventKey",
                      informedFishTournamentFakeEventKey = "InformedFishTournamentFakeEventKey",
                      informedTheBestSetFakeEventKey = "InformedTheBestSetFakeEventKey",
                      informedCardSeasonFakeEventKey = "InformedCardSeasonFakeEventKey";

// --- The device itself
inline bool isLowMemoryDevice = false;  // 1,024 MB or less: no shadows
inline constexpr std::int32_t notchValue = 20;
inline float notchOffsetFactor = 0.05f;  // of the screen's width
void SetNotchOffsetFactorBySafeAreaX(float safeAreaX, float screenSizeX);
}  // namespace ConfigData
