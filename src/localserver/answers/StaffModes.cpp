// What staff can switch on for themselves: going and building everywhere, a disguise, invisibility. Also the worlds
// that they close while they look into them.
#include <algorithm>

#include "localserver/Happenings.h"
#include "localserver/Portrait.h"
#include "localserver/Server.h"
#include "localserver/answers/Bans.h"
#include "localserver/answers/Staff.h"
#include "model/config/blocks/BlockTable.h"
#include "model/config/text/NameValidity.h"
#include "model/requests/Message.h"
#include "model/requests/NetStrings.h"

namespace {
// --- Switches

struct Mode {
    const char *request, *key;
    void (PlayerData::*wish)(bool);
    bool PlayerData::*field;
    const char *news = nullptr, *newsKey = nullptr;  // for the others' clients, which judge what this player may do
};
constexpr Mode modes[] = {
    {"SetEditWorldByAdmin ", NetStrings::SetEditWorldByAdminValue, &PlayerData::SetAdminWantsToEditWorld,
     &PlayerData::adminWantsToEditWorld, "AdminSetEditMode", "AdminSetEditModeValue"},
    {"SetGoThroughDoorsByAdmin", NetStrings::SetGoThroughDoorsByAdminValue, &PlayerData::SetAdminWantsToGoThroughDoors,
     &PlayerData::adminWantsToGoThroughDoors, "AdminSetGoThroughDoorsMode", "AdminSetGoThroughDoorsModeValue"},
    {"SetGoThroughDoorsByMod", NetStrings::SetGoThroughDoorsByModValue, &PlayerData::SetModWantsToGoThroughDoors,
     &PlayerData::modWantsToGoThroughDoors, "ModSetGoThroughDoorsMode", "ModSetGoThroughDoorsModeValue"},
    {"SetAdminWantsToBeSummoned", NetStrings::SetAdminWantsToBeSummonedValue, &PlayerData::SetAdminWantsToBeSummoned,
     &PlayerData::adminWantsToBeSummoned},
    {"SetAdminWantsToIgnorePortals", "SetAdminWantsToIgnorePortals", &PlayerData::SetAdminWantsToIgnorePortals,
     &PlayerData::adminIsIgnoringPortals},
    {"SetAdminWantsToShowKickBanInfo", "SetAdminWantsToShowKickBanInfo", &PlayerData::SetAdminWantsToShowKickBanInfo,
     &PlayerData::adminIsShowingKickBanInfo},
    {"SetAdminWantsToGoNoobMode", "SetAdminWantsToGoNoobModeValue", &PlayerData::SetAdminWantsToGoNoobMode,
     &PlayerData::adminWantsToGoNoobMode},
};

void AnswerMode(Session& session, const BSONObject& request) {
    const auto mode = std::ranges::find(modes, request["ID"].stringView(), &Mode::request);
    PlayerData& player = session.account->record;
    (player.*mode->wish)(request[mode->key].boolValue());
    session.account->isChanged = true;
    const bool isHidden = Portrait::IsHiding(player);
    if (mode->news && !isHidden) session.Relay(Message(mode->news).Add(mode->newsKey, player.*mode->field));
}

// --- Seen by nobody, or as somebody else

void AnswerGhost(Session& session, const BSONObject& request) {
    PlayerData& player = session.account->record;
    const bool isOn = request[NetStrings::SetAdminWantsToGoGhostModeValue].boolValue();
    if (player.adminWantsToGoGhostMode == isOn) return;
    if (isOn) Portrait::TellDeparture(session, DepartureNews::ByThemselves);
    player.SetAdminWantsToGoGhostMode(isOn);
    session.account->isChanged = true;
    Portrait::TellOthers(session);
}

void AnswerDisguise(Session& session, const BSONObject& request) {
    PlayerData& player = session.account->record;
    const bool isOn = request[NetStrings::SetAdminWantsToGoUndercoverModeValue].boolValue();
    const BSONValue* name = request.Find("AdminsNameOnUndercoverModeValue");
    if (isOn && (!name || PlayerNameChecker::Validate(name->stringValue()) != NameValidity::Ok)) return;
    player.SetAdminWantsToGoUndercoverMode(isOn);
    player.SetAdminsNameOnUndercoverMode(isOn ? name->stringValue() : "");
    session.account->isChanged = true;
    session.Relay(Message("AdminSetUndercoverMode")
                      .Add("AdminsRealName", Portrait::NameOf(*session.account))
                      .Add("AdminsRealNameCountryCode", std::int32_t(player.countryCode))
                      .Add("AdminSetUndercoverModeValue", isOn)
                      .Add("AdminOrMod", !isOn && player.IsPlayerCurrentlyAdmin())
                      .AddIf(!isOn, NetStrings::clanMemberRank, player.clanMemberRank)
                      .AddIf(!isOn, NetStrings::clanFaction, player.clanFaction)
                      .AddIf(!isOn, NetStrings::clanTag, player.clanTag)
                      .AddIf(!isOn, NetStrings::clanName, player.clanName)
                      .AddIf(!isOn, NetStrings::clanID, player.clanId));
}

// --- Anywhere at once

void AnswerLookAround(Session& session, const BSONObject&) {
    session.account->record.SetModUsedTeleportDuringSession(true);
}
void AnswerTeleport(Session& session, const BSONObject& request) {
    if (!session.isInside) return;
    const World& world = session.room->world;
    const Vector2i to{request["1x"].int32Value(), request["1y"].int32Value()};  // the first is where the player was
    if (!world.IsMapPointInWorld(to) || ConfigData::DoesBlockHaveCollider(world.GetBlockType(to))) return;
    session.account->record.SetModUsedTeleportDuringSession(true);
    Warp(session, to, session.account->id);
}

// --- Closed worlds

KeptDocument& ClosedWorlds(Server& server) { return server.Document("closed", "worlds"); }

void TellWhetherClosed(Session& session) {
    if (session.account->record.IsStaff())
        session.Send(
            Message("LockWorld").Add(NetStrings::Success, IsClosed(session.server, session.room->world.worldName)));
}
template <bool closes>
void AnswerClosing(Session& session, const BSONObject& request) {
    if (!session.isInside) return session.Refuse(request);
    const std::string& name = session.room->world.worldName;
    const bool isLasting = session.server.FindRoom(name) == session.room;  // a run ends with its players
    if (!isLasting || Room::IsHub(name)) return session.Refuse(request);
    KeptDocument& closed = ClosedWorlds(session.server);
    closed.content.Set(name, closes);
    closed.isChanged = true;
    session.Send(Message(closes ? "LockWorld" : "UnlockWorld").Add(NetStrings::Success, true));
    for (Session* other : session.room->players)
        if (other != &session && other->isReady) TellWhetherClosed(*other);
}

constexpr AdminStatus moderator = AdminStatus::Moderator, admin = AdminStatus::Admin;
const StaffRequest ENTRY[] = {{"SetEditWorldByAdmin ", admin, AnswerMode},
                              {"SetGoThroughDoorsByAdmin", admin, AnswerMode},
                              {"SetGoThroughDoorsByMod", moderator, AnswerMode},
                              {"SetAdminWantsToBeSummoned", moderator, AnswerMode},
                              {"SetAdminWantsToIgnorePortals", moderator, AnswerMode},
                              {"SetAdminWantsToShowKickBanInfo", moderator, AnswerMode},
                              {"SetAdminWantsToGoNoobMode", moderator, AnswerMode},
                              {"SetAdminWantsToGoGhostMode", moderator, AnswerGhost},
                              {"SetAdminWantsToGoUndercoverMode", moderator, AnswerDisguise},
                              {"AdminTeleportMenuOpen", moderator, AnswerLookAround},
                              {"AdminTeleportedTo", moderator, AnswerTeleport},
                              {"LockWorld", moderator, AnswerClosing<true>},
                              {"UnlockWorld", moderator, AnswerClosing<false>}};
const Happenings ENTRY{.arrived = TellWhetherClosed};
}  // namespace

bool IsClosed(Server& server, const std::string& world) {
    const BSONValue* closed = ClosedWorlds(server).content.Find(world);
    return closed && closed->boolValue();
}
