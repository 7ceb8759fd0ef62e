// Characters in worlds: their looks, events and texts; and the order of the music player's tracks.
#pragma once
#include <string>
#include <vector>

#include "model/config/NpcTypes.h"
#include "model/world/BlockType.h"
#include "model/world/WorldEnums.h"

namespace ConfigData {
// --- Information characters
std::vector<InfoType> GetInfoNPCInfoTypeArrayForVantoraStationInfoArea();
InfoNPCVisualType GetInfoNPCVisualTypeFromInfoType(InfoType topic);
WorldRandomEventType GetWorldRandomEventTypeFromInfoType(InfoType topic);
WorldFakeRandomEventType GetWorldFakeRandomEventTypeFromInfoType(InfoType topic);
std::string GetInfoNPCRandomText(InfoNPCVisualType look, const std::string& playerName, bool hasVIP);

// --- Vendors and altars
std::vector<std::string> GetVendorNPCVisualTypesStringList();
std::vector<std::string> GetVendorNPCDirectionsStringList();
constexpr BlockDirection GetVendorNPCDirectionFromListIndex(std::int32_t index) {
    return index == 1 ? BlockDirection::Left : BlockDirection::Right;
}
constexpr std::int32_t GetVendorNPCDirectionListIndexFromDirection(BlockDirection direction) {
    return direction == BlockDirection::Left ? 1 : 0;
}
std::string GetVendorNPCRandomText(VendorNPCVisualLookType look);
VendorNPCVisualLookType GetAltarVisualLookType(BlockType altar);
std::vector<VendorNPCCatalog> GetAltarCatalogs(BlockType altar);

// --- Music and events
std::int32_t GetNextMusicIndexForPlayerMusicPlayer(std::int32_t currentIndex);
std::int32_t GetPreviousMusicIndexForPlayerMusicPlayer(std::int32_t currentIndex);
std::int32_t GetMusicRealIndex(std::int32_t savedIndex);
std::int32_t GetMusicIndexFromWorldRandomEventType(WorldRandomEventType event);  // 0: none of its own
}  // namespace ConfigData
