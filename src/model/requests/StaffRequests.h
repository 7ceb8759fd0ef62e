// Requests of moderators and of owners of worlds. The server checks whether the sender is allowed to do this.
#pragma once
#include <string>
#include <vector>

#include "base/Vectors.h"

namespace OutgoingMessages {
// --- Acting on another player
void KickPlayer(const std::string& playerId);        // out of the current world
void BanAndKickPlayer(const std::string& playerId);  // and keeps them out
void WarnPlayer(const std::string& playerId, const std::string& reason);
void BanAndKickPlayerFromGame(const std::string& playerId, const std::string& reason, int seconds);
void BanAndKickPlayerFromGameByHammer(const std::string& playerId, int seconds);  // does nothing for 0 seconds
void KillPlayer(const std::string& playerId);
void SummonPlayerToLocation(const std::string& playerId);
void SendDeleteGlobalMessagesByPlayer(const std::string& playerId);
void SendDeleteFRQMessagesByPlayer(const std::string& playerId, int frequency);
void QueryPlayerLocationByAdmin(const std::string& playerId);

// --- Reports
void QueryReportsByAdmin(int minutesBack, const std::string& reasons);
void MarkReportAsResolvedByAdmin(std::int64_t reportTicks, const std::string& formattedDay);

// --- The staff member's own modes
void SetEditWorldByAdmin(bool isOn);
void SetGoThroughDoorsByAdmin(bool isOn);
void SetGoThroughDoorsByMod(bool isOn);
void SetAdminWantsToBeSummoned(bool isOn);
void SetAdminWantsToGoGhostMode(bool isOn);
void SetAdminWantsToGoUndercoverMode(bool isOn, const std::string& shownName);
void SetAdminWantsToIgnorePortals(bool isOn);
void SetAdminWantsToShowKickBanInfo(bool isOn);
void SetAdminWantsToGoNoobMode(bool isOn);

// --- Teleports, locked worlds
void SendAdminOpenedTeleportMenu();
void SendAdminTeleportedTo(const std::vector<Vector2i>& fromAndToMapPoints);
void LockWorld();
void UnlockWorld();
}  // namespace OutgoingMessages
