// What clients report and wait for no answer to. Some of it the player finds again next time.
#include "localserver/RequestTable.h"
#include "localserver/Server.h"
#include "net/requests/NetStrings.h"

namespace {
void Nothing(Session&, const BSONObject&) {}

template <auto field>
void Keep(Session& session, const BSONObject& request, const char* key) {
    if (!session.account) return;
    auto& kept = session.account->record.*field;
    const BSONValue& value = request[key];
    if constexpr (std::is_floating_point_v<std::remove_reference_t<decltype(kept)>>)
        kept = float(value.doubleValue());
    else
        kept = std::remove_reference_t<decltype(kept)>(value.int32Value());
    session.account->isChanged = true;
}

void KeepZoomLevel(Session& session, const BSONObject& request) {
    Keep<&PlayerData::cameraZoomLevel>(session, request, NetStrings::cameraZoomLevel);
}
void KeepZoomValue(Session& session, const BSONObject& request) {
    Keep<&PlayerData::cameraZoomValue>(session, request, NetStrings::Amount);
}
void KeepPlayerInfo(Session& session, const BSONObject& request) {
    Keep<&PlayerData::gender>(session, request, NetStrings::playerInfoGenderKey);
    Keep<&PlayerData::countryCode>(session, request, NetStrings::PlayerInfoCountryCodeKey);
    Keep<&PlayerData::skinColorIndex>(session, request, NetStrings::SkinColorIndex);
}
void KeepFace(Session& session, const BSONObject& request) {
    Keep<&PlayerData::defaultFaceAnimationIndex>(session, request, NetStrings::animationNames);
    session.Relay(request);
}

const RequestTable table{{"cZL", KeepZoomLevel},    {"cZva", KeepZoomValue}, {"PiU", KeepPlayerInfo},
                         {"CharC", KeepPlayerInfo}, {"CDf", KeepFace},       {"UFIPAT", Nothing},
                         {"RtP", Nothing},          {"LoUPNM", Nothing},     {"GVN", Nothing},
                         {"VVN", Nothing},          {"IVN", Nothing},        {"IAPError", Nothing},
                         {"TState", Nothing},       {"TDmg", Nothing},       {"TDmgAI", Nothing},
                         {"TDmgEP", Nothing},       {"wlA", Nothing},        {"BcsU", Nothing}};
}  // namespace
