#include "model/requests/SessionRequests.h"

#include "base/Settings.h"
#include "base/Text.h"
#include "model/config/Device.h"
#include "model/requests/Message.h"
#include "model/transport/BuildHelper.h"
#include "model/transport/SessionState.h"

void OutgoingMessages::SendGetGameVersionMessage() {
    Message("VChk").Add(NetStrings::OsNameKey, BuildHelper::GetOsName()).Add(NetStrings::OsTypeKey, 2).Queue();
}

void OutgoingMessages::SendGetPlayerDataMessage(const LoginInfo& info) {
    const Settings& settings = Settings::Device();
    Message("GPd")
        .Add("CoID", info.identity)
        .Add("Tk", info.loginToken)
        .Add(NetStrings::IAPCategory, 883)
        .AddIf(!info.run.empty(), "Run", info.run)
        .AddIf(info.endsOthers, "Here", true)
        .AddIf(settings.HasKey(ConfigData::versionCheckKey), "VV", settings.GetInt(ConfigData::versionCheckKey))
        .Queue();
}

void OutgoingMessages::SendListOfUsedPlayerNames(const std::string& list) {
    Message("LoUPNM").Add("LoUPN", list).Queue();
}
void OutgoingMessages::SendDisconnectRequestMessage() { Message("DD").Queue(); }
void OutgoingMessages::GetLiveStreamInfo() { Message("gLSI").Queue(); }
void OutgoingMessages::SendIAPErrorInfoMessage(const std::string& error) {
    if (!error.empty()) Message("IAPError").Add(NetStrings::message, error).Queue();
}

void OutgoingMessages::GenericVersionNotified(std::int32_t type, std::int32_t version) {
    Message("GVN").Add("VT", type).Add("VV", version).Queue();
}
void OutgoingMessages::VendorCatalogVersionNotified(std::int32_t type, std::int32_t version) {
    Message("VVN").Add("VT", type).Add("VV", version).Queue();
}
void OutgoingMessages::InfoNPCVersionNotified(std::int32_t type, std::int32_t version) {
    Message("IVN").Add("VT", type).Add("VV", version).Queue();
}

// ---------------------------------------------------------------------------------------------------------- joins

namespace {
Message Join(const char* id, bool isSpecialWorld) {
    SessionState::specialFlag = SessionState::specialFlag || isSpecialWorld;
    Message message(id);
    message.AddIf(SessionState::specialFlag, NetStrings::IsSpecial, true);
    return message;
}
}  // namespace

void OutgoingMessages::SendTryToJoinMessage(const std::string& worldName, bool isSpecialWorld, BasicWorldBiome biome) {
    Join("TTjW", isSpecialWorld)
        .Add(NetStrings::WorldKey, ToUpper(worldName))
        .Add(NetStrings::WorldBiome, biome)
        .Add(NetStrings::Amount, SessionState::serverConnectAttempts)
        .Queue();
}
void OutgoingMessages::SendTryToJoinRandomMessage() {
    Message("TTJWR").Add(NetStrings::Amount, SessionState::serverConnectAttempts).Queue();
}
void OutgoingMessages::MenuWorldLoadInfo(const std::string& worldName) {
    Message("MWli").Add(NetStrings::WorldNameKey, ToUpper(worldName)).Queue();
}
void OutgoingMessages::SendCustomEndPointItemTryToJoinMessage(const std::string& worldName,
                                                              const std::string& entryPoint, bool isSpecialWorld) {
    Join("TTJWC", isSpecialWorld)
        .Add(NetStrings::WorldKey, ToUpper(worldName))
        .Add("CwID", ToUpper(entryPoint))
        .Add(NetStrings::Amount, SessionState::serverConnectAttempts)
        .Queue();
}
void OutgoingMessages::SendCustomEndPointItemTryToJoinMessage(const WorldItemBase& portal, Vector2i mapPoint) {
    Message("TTJWC").Add(portal).Add(mapPoint).Add(NetStrings::Amount, SessionState::serverConnectAttempts).Queue();
}

// --------------------------------------------------------------------------------------------------- in the world

void OutgoingMessages::SendGetWorldMessage(const std::string& worldName, const std::string& entrancePortalId,
                                           BasicWorldBiome biome) {
    Message("Gw")
        .Add(NetStrings::EntranceId, entrancePortalId)
        .Add(NetStrings::WorldKey, ToUpper(worldName))
        .Add(NetStrings::WorldBiome, biome)
        .Queue();
}
void OutgoingMessages::SendWorldLoadArgs(const std::vector<std::int32_t>& arguments) {
    Message("wlA").Add(NetStrings::WorldClientSpecialData, arguments).Queue();
}
void OutgoingMessages::RequestOtherPlayersFromWorld() { Message("rOP").Queue(); }
void OutgoingMessages::RequestAIPetsFromWorld() { Message("rAIp").Queue(); }
void OutgoingMessages::RequestAIEnemiesFromWorld() { Message("rAI").Queue(); }
void OutgoingMessages::ReadyToPlay() { Message("RtP").Queue(); }
void OutgoingMessages::LeaveWorld() { Message("LW").Queue(); }
void OutgoingMessages::SendLocationStatusUpdate(const std::string& location) {
    Message("ULS").Add(NetStrings::LocationStatus, location).Queue();
}
void OutgoingMessages::SetFavoriteWorld() { Message("SetFavoriteWorld").Queue(); }
void OutgoingMessages::RemoveFromFavoriteWorld() { Message("RemoveFavoriteWorld").Queue(); }
