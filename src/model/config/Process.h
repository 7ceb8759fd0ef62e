// State of the running program that several parts share, and switches that change its behaviour.
#pragma once
#include <string>

#include "model/world/WorldEnums.h"

namespace ConfigData {
inline WorldLayoutType worldLayoutType = WorldLayoutType::Basic;
inline bool isFirstAdShown = false;
inline bool isSaveLoaded = false;         // the device's settings have been read
inline bool showAgeViewAtStartUp = true;  // the title scene asks the age question

inline constexpr bool useNotchBlackBorders = true, useTouchScreenButtons = true;

// Locks of the game's master account: their owner's id, and the name shown for it.
inline constexpr auto lockMasterUserOwnerID = "666", masterUserName = "Marshal_Q";
inline constexpr auto tutorial2EntryPointIDStart = "Start", halloweencastlePortalEntryPointID = "HALLOWEENCASTLE";

// The worlds' performance test.
inline constexpr int performanceBotsOffsetFromPlayer = 10;
}  // namespace ConfigData
