#include "model/requests/StaffRequests.h"

#include "model/requests/Message.h"
#include "model/requests/OutgoingMessages.h"

namespace {
Message Against(const char* id, const std::string& playerId) { return Message(id).Add("U", playerId); }
void QueueMode(const char* id, const char* key, bool isOn) { Message(id).Add(key, isOn).Queue(); }
}  // namespace

void OutgoingMessages::KickPlayer(const std::string& playerId) { Against("KPl", playerId).Queue(); }
void OutgoingMessages::BanAndKickPlayer(const std::string& playerId) { Against("BPl", playerId).Queue(); }
void OutgoingMessages::WarnPlayer(const std::string& playerId, const std::string& reason) {
    Against("WarnPlayer", playerId).Add(NetStrings::ReasonForWarning, reason).Queue();
}
void OutgoingMessages::BanAndKickPlayerFromGame(const std::string& playerId, const std::string& reason, int seconds) {
    Against("BanPlayerFromGame", playerId)
        .Add(NetStrings::BanFromGameReasonValue, reason)
        .Add(NetStrings::BanFromGameDurationValue, seconds)
        .Queue();
}
void OutgoingMessages::BanAndKickPlayerFromGameByHammer(const std::string& playerId, int seconds) {
    if (seconds > 0)
        Against("BanPlayerFromGameByHammer", playerId).Add(NetStrings::BanFromGameDurationValue, seconds).Queue();
}
void OutgoingMessages::KillPlayer(const std::string& playerId) { Against("AdminKillPlayer", playerId).Queue(); }
void OutgoingMessages::SummonPlayerToLocation(const std::string& playerId) {
    BSONObject message;  // the only one that doesn't begin with its id
    message.Set("U", playerId);
    message.Set("ID", "WP");
    AddOneMessageToList(message);
}
void OutgoingMessages::SendDeleteGlobalMessagesByPlayer(const std::string& playerId) {
    Message("MGMbP").Add("TID", playerId).Queue();
}
void OutgoingMessages::SendDeleteFRQMessagesByPlayer(const std::string& playerId, int frequency) {
    Message("MFMbP").Add("TID", playerId).Add("FRQ", frequency).Queue();
}
void OutgoingMessages::QueryPlayerLocationByAdmin(const std::string& playerId) {
    Message("QueryPlayerLocationByAdmin").Add("TuID", playerId).Queue();
}

// --------------------------------------------------------------------------------------------------------- reports

void OutgoingMessages::QueryReportsByAdmin(int minutesBack, const std::string& reasons) {
    Message("QueryReportsByAdmin")
        .Add("QueryReportsByAdminTimeValue", minutesBack)
        .Add("QueryReportsByAdminReasonsValue", reasons)
        .Queue();
}
void OutgoingMessages::MarkReportAsResolvedByAdmin(std::int64_t reportTicks, const std::string& formattedDay) {
    Message("MarkReportAsResolvedByAdmin")
        .Add("MarkReportAsResolvedByAdminTimestampValue", std::to_string(reportTicks))
        .Add("MarkReportAsResolvedByAdminFormattedDayValue", formattedDay)
        .Queue();
}

// ----------------------------------------------------------------------------------------------------------- modes

void OutgoingMessages::SetEditWorldByAdmin(bool isOn) {
    QueueMode("SetEditWorldByAdmin ", NetStrings::SetEditWorldByAdminValue,
              isOn);  // the server expects the space
}
void OutgoingMessages::SetGoThroughDoorsByAdmin(bool isOn) {
    QueueMode("SetGoThroughDoorsByAdmin", NetStrings::SetGoThroughDoorsByAdminValue, isOn);
}
void OutgoingMessages::SetGoThroughDoorsByMod(bool isOn) {
    QueueMode("SetGoThroughDoorsByMod", NetStrings::SetGoThroughDoorsByModValue, isOn);
}
void OutgoingMessages::SetAdminWantsToBeSummoned(bool isOn) {
    QueueMode("SetAdminWantsToBeSummoned", NetStrings::SetAdminWantsToBeSummonedValue, isOn);
}
void OutgoingMessages::SetAdminWantsToGoGhostMode(bool isOn) {
    QueueMode("SetAdminWantsToGoGhostMode", NetStrings::SetAdminWantsToGoGhostModeValue, isOn);
}
void OutgoingMessages::SetAdminWantsToGoUndercoverMode(bool isOn, const std::string& shownName) {
    Message("SetAdminWantsToGoUndercoverMode")
        .Add(NetStrings::SetAdminWantsToGoUndercoverModeValue, isOn)
        .AddIf(!shownName.empty(), "AdminsNameOnUndercoverModeValue", shownName)
        .Queue();
}
void OutgoingMessages::SetAdminWantsToIgnorePortals(bool isOn) {
    QueueMode("SetAdminWantsToIgnorePortals", "SetAdminWantsToIgnorePortals", isOn);
}
void OutgoingMessages::SetAdminWantsToShowKickBanInfo(bool isOn) {
    QueueMode("SetAdminWantsToShowKickBanInfo", "SetAdminWantsToShowKickBanInfo", isOn);
}
void OutgoingMessages::SetAdminWantsToGoNoobMode(bool isOn) {
    QueueMode("SetAdminWantsToGoNoobMode", "SetAdminWantsToGoNoobModeValue", isOn);
}

// ------------------------------------------------------------------------------------------------ teleports, worlds

void OutgoingMessages::SendAdminOpenedTeleportMenu() { Message("AdminTeleportMenuOpen").Queue(); }
void OutgoingMessages::SendAdminTeleportedTo(const std::vector<Vector2i>& fromAndToMapPoints) {
    Message("AdminTeleportedTo").Add(fromAndToMapPoints).Queue();
}
void OutgoingMessages::LockWorld() { Message("LockWorld").Queue(); }
void OutgoingMessages::UnlockWorld() { Message("UnlockWorld").Queue(); }
