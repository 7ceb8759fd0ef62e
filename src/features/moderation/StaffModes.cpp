// Modes that staff can switch on: going and building everywhere, disguises, invisibility, closing the world.
#include <algorithm>

#include "client/avatar/NameTags.h"
#include "client/avatar/remote/NetworkPlayers.h"
#include "client/session/ControllerHelper.h"
#include "client/session/MessageReading.h"
#include "client/session/MessageTable.h"
#include "client/session/NetworkClient.h"
#include "client/ui/popups/Ask.h"
#include "client/ui/widgets/Form.h"
#include "client/world/NameTag.h"
#include "client/world/WorldController.h"
#include "features/moderation/StaffTools.h"
#include "model/config/text/NameValidity.h"
#include "model/config/text/TextManager.h"
#include "model/player/PlayerData.h"
#include "model/player/StaticPlayer.h"
#include "model/requests/NetStrings.h"
#include "model/requests/StaffRequests.h"

using namespace MessageReading;

namespace {
bool isWorldClosed = false;  // as the server says in each world
Ref<Form> shownForm;
void ShowAgain();

// --- What each switch does

void GoThroughDoors(bool isOn) {
    PlayerData& me = Me();
    if (me.IsPlayerCurrentlyMod()) {
        me.SetModWantsToGoThroughDoors(true);
        OutgoingMessages::SetGoThroughDoorsByMod(true);
    } else {
        me.SetAdminWantsToGoThroughDoors(isOn);
        OutgoingMessages::SetGoThroughDoorsByAdmin(isOn);
    }
    if (WorldController* controller = ControllerHelper::worldController) controller->CheckDoorsWhenSomethingIsChanged();
}

void Disguise(const std::string& name) {
    Me().SetAdminWantsToGoUndercoverMode(!name.empty());
    Me().SetAdminsNameOnUndercoverMode(name);
    OutgoingMessages::SetAdminWantsToGoUndercoverMode(!name.empty(), name);
    NameTag::Show(Me());
    ShowAgain();
}
// The disguise only begins once a name has been chosen.
void AskForDisguise(bool isOn, const std::string& before = "", const std::string& complaint = "") {
    if (!isOn) return Disguise("");
    AskText({.topic = Text("GO_UNDERCOVER"),
             .bodyTop = complaint.empty() ? Text("UNDERCOVER_NAME") : complaint,
             .bodyBottom = Text("NO_ABUSE"),
             .initial = before,
             .onYes = [](const std::string& name) {
                 const NameValidity validity = PlayerNameChecker::Validate(name);
                 if (validity == NameValidity::Ok) return Disguise(name);
                 AskForDisguise(true, name, PlayerNameChecker::GetErrorMessage(validity));
             }});
}

template <void (PlayerData::*set)(bool), void (*tell)(bool)>
void Wish(bool isOn) {
    (Me().*set)(isOn);
    tell(isOn);
}

struct Mode {
    const char* name;  // a text's key
    bool (*isOn)(const PlayerData& me);
    void (*turn)(bool isOn);
    bool isForAdmins = false;
    bool staysOn = false;  // for moderators, until they leave the world
};
constexpr Mode modes[] = {
    {"STAFF_INVISIBLE", [](const PlayerData& me) { return me.IsAdminOnGhostMode(); },
     [](bool isOn) {
         Wish<&PlayerData::SetAdminWantsToGoGhostMode, OutgoingMessages::SetAdminWantsToGoGhostMode>(isOn);
         NameTag::Show(Me());
     }},
    {"STAFF_UNDERCOVER", [](const PlayerData& me) { return me.IsAdminOnUndercoverMode(); },
     [](bool isOn) { AskForDisguise(isOn); }},
    {"STAFF_DOORS", [](const PlayerData& me) { return me.adminWantsToGoThroughDoors || me.modWantsToGoThroughDoors; },
     GoThroughDoors, false, true},
    {"STAFF_EDIT_WORLD", [](const PlayerData& me) { return me.adminWantsToEditWorld; },
     Wish<&PlayerData::SetAdminWantsToEditWorld, OutgoingMessages::SetEditWorldByAdmin>, true},
    {"STAFF_LOCK_WORLD", [](const PlayerData&) { return isWorldClosed; },
     [](bool isOn) { isOn ? OutgoingMessages::LockWorld() : OutgoingMessages::UnlockWorld(); }},
    {"STAFF_SUMMONED", [](const PlayerData& me) { return me.adminWantsToBeSummoned; },
     Wish<&PlayerData::SetAdminWantsToBeSummoned, OutgoingMessages::SetAdminWantsToBeSummoned>},
    {"STAFF_IGNORE_PORTALS", [](const PlayerData& me) { return me.IsAdminIgnoringPortals(); },
     Wish<&PlayerData::SetAdminWantsToIgnorePortals, OutgoingMessages::SetAdminWantsToIgnorePortals>},
    {"STAFF_PUNISHMENTS", [](const PlayerData& me) { return me.IsAdminShowingKickBanInfo(); },
     Wish<&PlayerData::SetAdminWantsToShowKickBanInfo, OutgoingMessages::SetAdminWantsToShowKickBanInfo>},
    {"STAFF_NOOB", [](const PlayerData& me) { return me.IsAdminOnNoobMode(); },
     Wish<&PlayerData::SetAdminWantsToGoNoobMode, OutgoingMessages::SetAdminWantsToGoNoobMode>},
};
std::array<bool, std::size(modes)> switches;

void Read() {
    std::ranges::transform(modes, switches.begin(), [](const Mode& each) { return each.isOn(Me()); });
}
void ShowAgain() {
    Read();
    if (shownForm) shownForm->ShowAgain();
}

// --- What others switch on

void HandleClosing(const BSONObject& message) {
    if (!message.ContainsKey(NetStrings::Success)) return;
    isWorldClosed = message[NetStrings::Success].boolValue() == (message["ID"].stringView() == "LockWorld");
    ShowAgain();
}

template <void (*change)(const std::string& id, bool isOn)>
void HandleMode(const BSONObject& message) {
    change(Id(message), message[message["ID"].stringValue() + "Value"].boolValue());
}

// Disguised staff look like ordinary players in all lists. Afterwards they get their rank back here, even if they came
// in disguise.
void HandleDisguise(const BSONObject& message) {
    const std::string id = Id(message), name = message["AdminsRealName"].stringValue();
    const bool isOn = message["AdminSetUndercoverModeValue"].boolValue(), isAdmin = message["AdminOrMod"].boolValue();
    const auto country = std::int16_t(message["AdminsRealNameCountryCode"].int32Value());
    PlayerData* record = NetworkPlayers::GetNetworkPlayerData(id);
    if (!record) return;
    record->countryCode = country;
    record->playerAdminStatus = isOn ? AdminStatus::None : isAdmin ? AdminStatus::Admin : AdminStatus::Moderator;
    record->SetClanID(isOn ? 0 : Get(message, NetStrings::clanID, 0));
    record->clanMemberRank = ClanMemberRank(isOn ? 0 : Get(message, NetStrings::clanMemberRank, 0));
    record->clanFaction = ClanFaction(isOn ? 0 : Get(message, NetStrings::clanFaction, 0));
    record->clanTag = isOn ? "" : Get(message, NetStrings::clanTag, std::string());
    record->clanName = isOn ? "" : Get(message, NetStrings::clanName, std::string());
    if (PlayerNamesManager* names = ControllerHelper::playerNamesManager)
        names->UpdatePlayerEntryValues(id, {.clanMemberRank = record->clanMemberRank,
                                            .clanFaction = record->clanFaction,
                                            .name = name,
                                            .clanTag = record->clanTag,
                                            .countryCode = country,
                                            .isAdmin = record->IsPlayerCurrentlyAdmin(),
                                            .isMod = record->IsPlayerCurrentlyMod()});
    NetworkPlayers::PlayerNameChanged(id, name);
    NetworkPlayers::AdminUnderCoverModeChanged(id, isOn);
}

const MessageTable ENTRY{
    {"LockWorld", Needs::World, HandleClosing},
    {"UnlockWorld", Needs::World, HandleClosing},
    {"AdminSetEditMode", Needs::World, HandleMode<NetworkPlayers::AdminEditModeChanged>},
    {"AdminSetGoThroughDoorsMode", Needs::World, HandleMode<NetworkPlayers::AdminGoThroughDoorsModeChanged>},
    {"ModSetGoThroughDoorsMode", Needs::World, HandleMode<NetworkPlayers::ModGoThroughDoorsModeChanged>},
    {"AdminSetUndercoverMode", Needs::World, HandleDisguise}};
}  // namespace

void ShowStaffModes(Form& form) {
    shownForm = &form;
    Read();
    form.Clear();
    for (std::size_t i = 0; i < std::size(modes); i++)
        if (!modes[i].isForAdmins || Me().IsPlayerCurrentlyAdmin())
            form.Switch(modes[i].name, switches[i]).When([i] {
                return !modes[i].staysOn || !switches[i] || Me().IsPlayerCurrentlyAdmin();
            });
    // The switches show the actual state: the server's answer, or the choice of a name, may still be pending.
    form.Changed([] {
        for (std::size_t i = 0; i < std::size(modes); i++)
            if (switches[i] != modes[i].isOn(Me())) modes[i].turn(switches[i]);
        Read();
    });
}
