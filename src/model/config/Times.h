// Time limits, in seconds unless the name or type says otherwise.
#pragma once
#include <cstdint>

#include "base/Time.h"

namespace ConfigData {
inline constexpr DateTime epoch{DateTime::unixEpochTicks};

// --- The connection
inline constexpr float clientDisconnectAlertTimeoutInSeconds = 12,  // a warning appears
    clientDisconnectForcedTimeoutInSeconds = 24;                    // the client reconnects
inline constexpr std::int32_t clientServerLeewayTimeInMilliseconds = 2000;

// --- Idling
inline constexpr float bananaFarmMaxTime = 300, playerChangeToCamouflageSeconds = 2, playerChangeToSleepSeconds = 120,
                       playerInactivitySeconds = 600, playerInactivitySecondsFishing = 1800,
                       playerInactivitySecondsMatchmaking = 3600, playerTurnedClockSeconds = -59;

// --- Quests, bonuses, notifications
inline constexpr std::int32_t questHourLimit = 4, clanQuestPersonalHourLimit = 24;
inline constexpr std::int32_t crossbreedPossibilityTimeInSeconds = 31536000;
inline constexpr std::int64_t fishingTrophyUpdateFrequencyInSeconds = 180;
// Reminders in a device's first month, and the later one.
inline constexpr std::int32_t minorLocalPushNotificationScheduleAfterDays = 30;
inline constexpr std::int32_t localPushNotificationScheduleAfterSeconds[] = {86400, 259200, 604800, 1209600, 2419200},
                              laterLocalPushNotificationScheduleAfterSeconds[] = {1209600};

// --- Worlds
inline constexpr TimeSpan changeTime1{2 * TimeSpan::ticksPerSecond}, changeTime2{TimeSpan::ticksPerDay};
inline constexpr TimeSpan lockSmallDecayTime{90 * TimeSpan::ticksPerDay},
    lockWorldDecayTime{365 * TimeSpan::ticksPerDay}, lockClanDecayTime{876000 * TimeSpan::ticksPerDay},
    lockDefaultDecayTime{}, lockWorldNoobDecayTime{30 * TimeSpan::ticksPerDay};
inline constexpr float miningWorldLightingScaleMaxTime = 60, miningStartWorldLightingScaleValue = 1,
                       miningStartWorldLightingScaleTime = 45;
inline constexpr float reviveBlockTime = 5, ouijaBoardMessageShowTime = 2, vendorNPCMessageShowTime = 2;

// Accounts created since then get the offers for new players.
inline const DateTime ftueJanuary2021StartDateTime = DateTime::FromDate(2021, 1, 27, 8);
}  // namespace ConfigData
