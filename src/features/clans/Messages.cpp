// The server's messages about the player's clan, its members and its growth. Answers for a single screen are handled
// next to that screen.
#include "base/Log.h"
#include "client/avatar/NameTags.h"
#include "client/services/analytics/MetriskAnalytics.h"
#include "client/services/analytics/NimbusAnalyticsHelper.h"
#include "client/session/ControllerHelper.h"
#include "client/session/LoadingScreenController.h"
#include "client/session/MessageReading.h"
#include "client/session/MessageTable.h"
#include "client/session/NetworkClient.h"
#include "client/session/RefusalReason.h"
#include "client/ui/framework/RootUI.h"
#include "client/ui/hud/GameplayUI.h"
#include "client/ui/popups/Ask.h"
#include "client/ui/popups/InfoPopupUI.h"
#include "client/ui/popups/QueuedPopupUI.h"
#include "client/view/FreeSpaceController.h"
#include "client/world/WorldController.h"
#include "features/characters/Characters.h"
#include "features/chat/Chat.h"
#include "features/clans/MyClan.h"
#include "features/people/People.h"
#include "features/quests/Quests.h"
#include "features/rewards/Rewards.h"
#include "model/config/text/TextManager.h"
#include "model/player/PlayerData.h"
#include "model/requests/ClanNews.h"
#include "model/requests/ClanRequests.h"
#include "model/requests/Message.h"
#include "model/transport/BrindleTime.h"

using namespace MessageReading;

namespace {
bool IsDone(const BSONObject& message) { return Get(message, NetStrings::Success, false); }
std::string Reason(const BSONObject& message) { return RefusalReason(message, ""); }
void Report(const std::string& topic, const std::string& body) {
    if (ControllerHelper::rootUI) Ask({.topic = topic, .body = body, .mode = PopupMode::JustAction});
}

void CheckDoors() {
    if (ControllerHelper::worldController) Controller().CheckDoorsWhenSomethingIsChanged();
    FreeSpaceController::ForceUpdate();
}
// The player has joined or left a clan.
void MembershipChanged() {
    CheckDoors();
    ChatControl* chat = ControllerHelper::gameplayUI ? ControllerHelper::gameplayUI->GetChatControl() : nullptr;
    if (chat) {
        chat->FormatChatTabs();
        chat->ResizeExpressionsMenu(Me().familiarBlockType);
    }
    Characters::RefreshNews();
    MyClan::Get().Refresh();
    if (Me().IsInClan()) return;
    for (const Screen ofMembers : {Screen::ClanTotemUI, Screen::PersonalClanStatsUI, Screen::OtherPlayerClanStatsUI})
        PopupRequests::Abandon(ofMembers);
}
void TakeOwnValues(const BSONObject& values) { PlayerNamesManager::UpdatePlayerEntryClanValues(Me().playerId, values); }
void LeaveOwnClan() {
    TakeOwnValues(Message("").Add(NetStrings::clanID, 0).Document());
    MembershipChanged();
}

// --- Joining and leaving

const char* TextOf(ClanInviteAnswer::Result result) {
    using enum ClanInviteAnswer::Result;
    switch (result) {
        case AlreadyInClan: return "ALREADY_IN_CLAN";
        case AlreadyRequested: return "ALREADY_INVITED";
        case NotInTheSameWorld: return "PLAYER_NOT_IN_WORLD";
        case NoRights: return "NO_RIGHTS";
        case Success: return "CLAN_INVITE_SENT";
        default: return "OOPS_ERROR";
    }
}
void HandleInvitation(const ClanInviteAnswer& answer, const BSONObject& message) {
    if (!message.ContainsKey(NetStrings::Success)) {        // an invitation for this player
        const bool isOnly = MyClan::Get().invites.empty();  // otherwise the player has seen where they are
        MyClan::Get().SetClanInvite({.id = message[NetStrings::clanID].int32Value(),
                                     .members = message[NetStrings::clanMemberCount].int32Value(),
                                     .level = message[NetStrings::clanLevel].int32Value(),
                                     .name = message[NetStrings::clanName].stringValue(),
                                     .tag = message[NetStrings::clanTag].stringValue()});
        if (isOnly && ControllerHelper::gameplayUI && !Me().IsInClan())
            ControllerHelper::gameplayUI->GetAchievementNotification()->ShowWhenPossible(
                Text("CLAN_X_INVITES_YOU", {message[NetStrings::clanName].stringValue()}), "ui/hud/Friends",
                [] { People::OpenLists("ClanTab"); });
        return;
    }
    InfoPopupUI::Say(Text(answer.result == ClanInviteAnswer::Success ? "INVITE_TO_CLAN" : "INVITE_FAILED"),
                     RefusalReason(message, TextOf(answer.result)));
}

const char* TextOf(ClanJoinAnswer::Result refusal) {
    switch (refusal) {
        case ClanJoinAnswer::NotInvited: return "NOT_INVITED_TO_CLAN";
        case ClanJoinAnswer::AlreadyInClan: return "ALREADY_IN_CLAN";
        case ClanJoinAnswer::ClanFull: return "CLAN_IS_FULL";
        default: return "UNKNOWN_ERROR";
    }
}
void HandleJoining(const ClanJoinAnswer& answer, const BSONObject& message) {
    LoadingScreenController::HideLoading();
    if (answer.result != ClanJoinAnswer::Success || !message.ContainsKey(NetStrings::clanID)) {
        // Any other invitation is kept: a full clan may have room tomorrow.
        if (answer.result == ClanJoinAnswer::NotInvited) MyClan::Get().RemovePendingClanInvite(MyClan::Get().joining);
        MyClan::Get().Refresh();
        return Report(Text("FAILED_TO_JOIN"), Text(TextOf(answer.result)));
    }
    MyClan::Get().invites.clear();
    Me().ClanJoined();
    TakeOwnValues(message);
    Me().currentClanLevel = std::max(1, Get(message, NetStrings::clanLevel, 0));
    LogInfo("Joined clan {} successfully", Me().clanId);
    NimbusAnalyticsHelper::TrackClanJoin(Get(message, NetStrings::clanLevel, 0));
    MyClan::AskForAll();
    MembershipChanged();
}

void HandleLeaving(const BSONObject& message) {
    if (!IsDone(message)) return LogInfo("Leave clan failed");
    LeaveOwnClan();
    MetriskAnalytics::TrackClanLeave("left");
}

void HandleTermination(const BSONObject& message) {
    LoadingScreenController::HideLoading();
    if (!IsDone(message)) {
        const std::string reason = Reason(message);
        return Report(Text("ERROR"), Text("CLAN_TERMINATION_FAILED") + (reason.empty() ? "." : ":\n" + reason));
    }
    LeaveOwnClan();
    NimbusAnalyticsHelper::TrackClanTerminate();
    Report(Text("CLAN_TERMINATED_TITLE"), Text("CLAN_TERMINATED_INFO"));
}

// Somebody's rank or clan has changed, in the player's clan or in the same world.
void HandleStanding(const BSONObject& message) {
    const int mine = Me().clanId;
    const std::string id = Get(message, "TuID", Me().playerId);
    PlayerNamesManager::UpdatePlayerEntryClanValues(id, message);
    const bool isMember = MyClan::Get().Find(id) || Get(message, NetStrings::clanID, 0) == mine;
    if (IsLocal(id))
        MembershipChanged();
    else
        CheckDoors();
    if (mine != 0 && Me().clanId == mine && isMember) OutgoingMessages::SendRequestMyClanMemberListMessage(mine);
}

// --- What the player has done to others

struct Deed {
    const char *failure, *success;
    bool isDismissal = false;
};
constexpr Deed dismissal{"KICK_FAILED", "kicked player from clan", true}, promotion{"PROMOTION_FAILED", "promoted"},
    demotion{"DEMOTION_FAILED", "demoted"};

// The list has already shown the change, so it is requested again after a refusal.
template <const Deed& deed>
void HandleDeed(const BSONObject& message) {
    if (deed.isDismissal || !IsDone(message)) MyClan::AskForAll();
    if (IsDone(message)) {
        LogInfo("Successfully {}, playerID: {}", deed.success, Get(message, "TuID", std::string()));
        if (deed.isDismissal) MetriskAnalytics::TrackClanLeave("kicked");
        return;
    }
    const std::string reason = Reason(message).empty() ? Text("UNKNOWN_ERROR") : Reason(message);
    LogInfo("{}: {}", deed.failure, reason);
    Report(Text(deed.failure), reason);
}

// --- The clan itself

void HandleData(const BSONObject& message) {
    MyClan& clan = MyClan::Get();
    PlayerData& me = Me();
    if (!me.IsInClan()) return;
    clan.name = me.clanName = Get(message, NetStrings::clanName, me.clanName);
    clan.world = Get(message, NetStrings::WorldNameKey, clan.world);
    clan.info = Get(message, NetStrings::clanInfo, clan.info);
    me.currentClanLevel = Get(message, NetStrings::clanLevel, me.currentClanLevel);
    me.clanFaction = ClanFaction(Get(message, NetStrings::clanFaction, int(me.clanFaction)));
    clan.xp = std::max(clan.xp, Get(message, NetStrings::clanXPProgress, 0));  // the player's own share may be newer
    clan.gemProgress = Get(message, NetStrings::clanGemProgress, clan.gemProgress);
    clan.Refresh();
}

// Also corrects the player's own rank, which is wrong after a refused change of leaders.
void HandleMembers(const BSONObject& message) {
    std::vector<ClanMemberData> members = ClanMemberData::ParseRawValueArrayFromBSON(message);
    if (members.empty() || !Me().IsInClan()) return;
    MyClan& clan = MyClan::Get();
    clan.members = std::move(members);
    const ClanMemberData* me = clan.Find(Me().playerId);
    if (me && me->rank != Me().clanMemberRank) {
        TakeOwnValues(Message("").Add(NetStrings::clanMemberRank, me->rank).Document());
        CheckDoors();
    }
    clan.Refresh();
}
void HandleDataAndMembers(const BSONObject& message) {
    MyClan::Get().lastClanListAutoUpdateTime = BrindleTime::Get();
    HandleData(message);
    HandleMembers(message);
}

void HandleInfo(const BSONObject& message) {
    if (!IsDone(message)) {
        const std::string reason = Reason(message);
        LogInfo("the clan's text wasn't changed: {}", reason);
        if (!reason.empty()) Report(Text("EDIT_FAILED"), Text(reason));
        if (Me().IsInClan()) OutgoingMessages::SendRequestMyClanDataMessage(Me().clanId);
    }
    MyClan::Get().info = Get(message, NetStrings::clanInfo, MyClan::Get().info);
    MyClan::Get().Refresh();
}

// --- Its growth

void HandleDonation(const BSONObject& message) {
    LoadingScreenController::HideLoading();
    if (!IsDone(message)) return LogInfo("HandleClanGemDonation failed");
    PlayerData& me = Me();
    const int spent = Get(message, NetStrings::GemAmount, 0), given = Get(message, NetStrings::GemAmountTotal, spent),
              level = me.GetCurrentClanLevel();
    if (spent < 1) {
        LogInfo("HandleClanGemDonation didn't spend gems, amount is capped.");
    } else {
        me.UseGemsIfPossible(spent);
        me.totalClanMemberGems = int(std::min<std::int64_t>(std::int64_t(me.totalClanMemberGems) + given,
                                                            std::numeric_limits<std::int32_t>::max()));
        MetriskAnalytics::TrackClanDonate(given, level);
        MetriskAnalytics::TrackInAppPurchase("ClanDonate" + std::to_string(level), "clanDonate", 1, given, "Gem");
    }
    MyClan::Get().gemProgress = Get(message, NetStrings::clanGemProgress, MyClan::Get().gemProgress);
    MyClan::Get().Refresh();
}

void HandleLevel(const BSONObject& message) {
    if (IsLocal(Get(message, "U", std::string()))) LoadingScreenController::HideLoading();
    if (!IsDone(message)) return LogInfo("HandleClanLevelUp failed");
    const int clanId = message[NetStrings::clanID].int32Value(), level = message[NetStrings::clanLevel].int32Value();
    LogInfo("HandleClanLevelUp {} is now level {}", clanId, level);
    if (!Me().IsInClan() || Me().clanId != clanId) return;
    Me().currentClanLevel = level;
    MyClan::Get().xp = MyClan::Get().gemProgress = 0;
    MyClan::Get().Refresh();
    RootUI* screens = ControllerHelper::rootUI;
    if (!screens) return;
    if (screens->GetTopMostMenuItem() == Screen::ClanTotemUI) screens->Close(Screen::ClanTotemUI);
    LevelUpUI::SetLevelUpUIValues(LevelUpUI::LevelUpType::ClanLevel, 0);
    Client().ShowMenuAfterDelay(Screen::LevelUpUI, 1);
}

// The player has already paid, and is refunded if the server refuses.
void HandleMemberLevel(const BSONObject& message) {
    LoadingScreenController::HideLoading();
    const int price = std::exchange(MyClan::Get().pricePaid, 0);
    if (!IsDone(message)) {
        if (price > 0) Me().AddGems(price);
        return LogInfo("HandleClanMemberLevelUp failed");
    }
    const int level = message[NetStrings::clanLevel].int32Value();
    LogInfo("HandleClanMemberLevelUp player personal clan level is now {}", level);
    MetriskAnalytics::TrackClanReputationLevelUP(price, level);
    MetriskAnalytics::TrackInAppPurchase("ClanReputationLevel" + std::to_string(level), "clanReputationLevel", 1, price,
                                         "Gem");
    if (!Me().IsInClan() || message[NetStrings::clanID].int32Value() != Me().clanId) return;
    Me().clanMemberLevel = level;
    Me().clanMemberXP = 0;
    if (ClanMemberData* me = MyClan::Get().Find(Me().playerId)) me->level = level;
    ClanMember::OnOwnMemberLevelUp();
    MyClan::Get().Refresh();
    RootUI* screens = ControllerHelper::rootUI;
    if (!screens || screens->GetTopMostMenuItem() != Screen::PersonalClanStatsUI) return;
    LevelUpUI::SetLevelUpUIValues(LevelUpUI::LevelUpType::ClanReputationLevel, 0);
    screens->SwapToMenu(Screen::PersonalClanStatsUI, Screen::LevelUpUI);
}

// After a login the client doesn't know yet how far the clan is, or whether it needs more experience.
void AskForUnknownClan() {
    if (Me().IsInClan() && MyClan::Get().name.empty()) OutgoingMessages::SendRequestMyClanDataMessage(Me().clanId);
}
const WorldScreensListener ENTRY{AskForUnknownClan, nullptr};

const MessageTable ENTRY{MessageTable::Hears<HandleInvitation>(Needs::Nothing),
                         MessageTable::Hears<HandleJoining>(Needs::Nothing),
                         {"ClanLeave", Needs::Nothing, HandleLeaving},
                         {"TerminateClan", Needs::Nothing, HandleTermination},
                         {"CPIU", Needs::Nothing, HandleStanding},
                         {"CMKick", Needs::Nothing, HandleDeed<dismissal>},
                         {"CPmt", Needs::Nothing, HandleDeed<promotion>},
                         {"CDmt", Needs::Nothing, HandleDeed<demotion>},
                         {"CMDR", Needs::Nothing, HandleData},
                         {"CML", Needs::Nothing, HandleMembers},
                         {"CMDM", Needs::Nothing, HandleDataAndMembers},
                         {"CIEdit", Needs::Nothing, HandleInfo},
                         {"ClanGemDonate", Needs::Nothing, HandleDonation},
                         {"ClanLevelUp", Needs::Nothing, HandleLevel},
                         {"ClanMLevelUp", Needs::Nothing, HandleMemberLevel},
                         {"CcH", Needs::Nothing, Chat::TakeClanHistory}};
}  // namespace
