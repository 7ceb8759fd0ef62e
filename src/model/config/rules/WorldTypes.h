// Special worlds are identified by their names; each kind has its own rules.
#pragma once
#include <string>
#include <string_view>

#include "model/world/BlockType.h"
#include "model/world/WorldEnums.h"

namespace ConfigData {
WorldType GetWorldTypeByWorldName(std::string_view worldName);  // ignores case
std::string GetWorldNameFromWorldType(WorldType type);          // empty for players' worlds
bool IsDynamicWorld(std::string_view worldName);
bool IsWorldSpecialWorld(WorldType type);
bool CanWarpToWorld(std::string_view worldName);
bool CanWarpFromThisWorld();  // the local player's

bool IsHealthRegenerationOnByWorldType(WorldType type);
bool IsDropAllowedByWorldType(WorldType type);
bool IsShopAllowedByWorldType(WorldType type);
bool IsRespawnAllowedByWorldType(WorldType type, int livesLeft);
bool IsRespawnByPlayerCommandAllowedByWorldType(WorldType type);
bool ShouldUseBattleHitModeByWorldType(WorldType type);
bool ShouldShowEntrancePortalButtonByWorldType(WorldType type);
bool IsWorldReloadAllowed(WorldType type);
bool IsOptionsMenuWorldInfoVisibleForWorldType(WorldType type);
bool CanTakeScreenshotWorld(WorldType type);
bool CanPlaceBlockByWorldType(WorldType type, BlockType blockType);
}  // namespace ConfigData
