// What players can do with other members of the clan, depending on both ranks. The list shows changes at once, and the
// server's answer corrects it.
#include <algorithm>

#include "client/audio/AudioManager.h"
#include "client/avatar/remote/NetworkPlayers.h"
#include "client/session/ControllerHelper.h"
#include "client/session/LoadingScreenController.h"
#include "client/session/MessageReading.h"
#include "client/session/NetworkClient.h"
#include "client/session/Reply.h"
#include "client/ui/framework/RootUI.h"
#include "client/ui/popups/ActionPopupUI.h"
#include "client/ui/popups/Ask.h"
#include "client/ui/popups/InfoPopupUI.h"
#include "engine/device/Input.h"
#include "features/clans/Clans.h"
#include "features/clans/MyClan.h"
#include "features/people/People.h"
#include "model/config/Limits.h"
#include "model/config/rules/Clans.h"
#include "model/config/text/ItemTexts.h"
#include "model/config/text/TextManager.h"
#include "model/config/text/ValueNames.h"
#include "model/player/PlayerData.h"
#include "model/player/PlayerIdName.h"
#include "model/requests/ClanRequests.h"
#include "model/requests/NetStrings.h"
#include "model/requests/SocialRequests.h"
#include "model/world/World.h"

using namespace MessageReading;
using enum ClanMemberRank;

namespace {
ClanMemberRank After(ClanMemberRank rank, int steps) { return ClanMemberRank(int(rank) + steps); }

void Say(const std::string& topic, const std::string& body) {
    Ask({.topic = topic, .body = body, .yes = Text("CLOSE"), .mode = PopupMode::JustAction});
}
// Asks twice before something that can't be undone, the second time with a pause.
void AskTwice(const std::string& question, const std::string& yes, const std::string& warning, float pause,
              const std::string& finalYes, std::function<void()> deed) {
    const auto warn = [=, deed = std::move(deed)] {
        Ask({.topic = Text("WARNING"),
             .body = warning,
             .yes = finalYes,
             .onYes = deed,
             .look = Question::Look::Grave,
             .okTimer = pause});
    };
    Ask({.topic = Text("ARE_YOU_SURE"), .body = question, .yes = yes, .onYes = warn});
}

// --- Ranks

void ShowRank(const std::string& id, ClanMemberRank rank) {
    if (ClanMemberData* shown = MyClan::Get().Find(id)) shown->rank = rank;
    std::ranges::stable_sort(MyClan::Get().members, ClanMemberData::ComesBefore);
    MyClan::Get().Refresh();
}

void Promote(const std::string& id, ClanMemberRank from) {
    OutgoingMessages::SendClanMemberPromote(id, from);
    if (After(from, 1) != Leader) return ShowRank(id, After(from, 1));
    PlayerData& me = Me();
    me.clanMemberRank = CoLeader;
    ShowRank(me.playerId, CoLeader);
    ShowRank(id, Leader);
    MyClan::AskForAll();
}

// Leadership can only be handed over in the clan's world, with both players there.
bool MayLeadHere(const std::string& id) {
    const bool isClansWorld = ControllerHelper::worldController && CurrentWorld().clanID == Me().clanId;
    if (isClansWorld && NetworkPlayers::IsPlayerInWorld(id)) return true;
    InfoPopupUI::Say(Text("NOT_NOW"), Text(isClansWorld ? "CLAN_LEADER_NEEDS_BOTH" : "CLAN_LEADER_NEEDS_WORLD"));
    return false;
}

void AskToPromote(const ClanMemberData& member, int level) {
    const ClanMemberRank next = After(member.rank, 1);
    constexpr int least = ConfigData::clanLeaderXPLevelLimit;
    if (next >= CoLeader && level < least)
        return Say(Text("CLAN_LEVEL_TOO_LOW"),
                   Text("CLAN_RANK_NEEDS_LEVEL", {std::to_string(least), TextManager::GetClanMemberRank(next)}));
    const std::string body =
        Text("PROMPT_CLAN_PROMOTE", {member.playerName, TextManager::GetClanMemberRankWithColor(member.rank),
                                     TextManager::GetClanMemberRankWithColor(next)}) +
        "\n\n<size=-8>" +
        (next == Leader ? Text("PROMPT_CLAN_LEADER_PROMOTION") : TextManager::GetClanMemberRankRights(next));
    const auto deed = [id = member.playerID, rank = member.rank] { Promote(id, rank); };
    if (next < Leader) return Ask({.topic = Text("ARE_YOU_SURE"), .body = body, .yes = Text("ACCEPT"), .onYes = deed});
    constexpr float pause = 10;
    AskTwice(body, Text("ACCEPT"), Text("WARNING_CLAN_LEADER_PROMOTE", {member.playerName}), pause, Text("PROMOTE"),
             deed);
}

Reply levelTold;
const MessageTable ENTRY{{"QPl", Needs::Nothing, PassOn<levelTold>}};

// Only the server knows the level of players in other worlds.
void BeginPromotion(const ClanMemberData& member) {
    const ClanMemberRank next = After(member.rank, 1);
    if (next == Leader && !MayLeadHere(member.playerID)) return;
    if (next < CoLeader) return AskToPromote(member, 0);
    if (const PlayerData* record = NetworkPlayers::GetNetworkPlayerData(member.playerID))
        return AskToPromote(member, std::max(record->xpLevel, record->experienceLevel));
    ShowClanWait("PLEASE_WAIT");
    levelTold = {&Client(), [member](const BSONObject& reply) {
                     levelTold = {};
                     LoadingScreenController::HideLoading();
                     const int level = Get(reply, NetStrings::XPLevelIDKey, -1);
                     if (level != -1) AskToPromote(member, level);
                 }};
    OutgoingMessages::QueryPlayerLevel(member.playerID);
}

void AskToDemote(const ClanMemberData& member) {
    const ClanMemberRank next = After(member.rank, -1);
    Ask({.topic = Text("ARE_YOU_SURE"),
         .body = Text("PROMPT_CLAN_DEMOTE", {member.playerName, TextManager::GetClanMemberRankWithColor(member.rank),
                                             TextManager::GetClanMemberRankWithColor(next)}),
         .yes = Text("ACCEPT"),
         .onYes = [id = member.playerID, rank = member.rank, next] {
             OutgoingMessages::SendClanMemberDemote(id, rank);
             ShowRank(id, next);
         }});
}

void AskToKick(const ClanMemberData& member) {
    constexpr float pause = 3;
    AskTwice(Text("PROMPT_CLAN_KICK", {member.playerName}), Text("ACCEPT"),
             Text("WARNING_CLAN_KICK", {member.playerName}), pause, Text("KICK"), [id = member.playerID] {
                 OutgoingMessages::SendClanMemberKick(id);
                 std::erase_if(MyClan::Get().members, [&](const ClanMemberData& each) { return each.playerID == id; });
                 MyClan::Get().Refresh();
             });
}

void Invite(const std::string& id) {
    const auto mayCome = [id] {
        const PlayerData* record = NetworkPlayers::GetNetworkPlayerData(id);
        const char* reason = !MyClan::Get().HasRoomForMembers() ? "CLAN_FULL"
                             : !record                          ? "PLAYER_NOT_IN_WORLD"
                             : record->IsInClan()               ? "ALREADY_IN_CLAN"
                                                                : nullptr;
        if (reason) InfoPopupUI::Say(Text("INVITE_FAILED"), Text(reason));
        return !reason;
    };
    if (!mayCome()) return;
    Ask({.topic = Text("ARE_YOU_SURE"),
         .body = Text("PROMPT_CLAN_INVITE", {NetworkPlayers::GetNameWithId(id, false)}),
         .yes = Text("INVITE"),
         .onYes = [=] {
             if (!mayCome()) return;
             AudioManager::Play(SoundType::FriendRequestSent);
             OutgoingMessages::SendClanMemberInvite(id);
         }});
}
}  // namespace

void ClanMember::ShowRankInfo(ClanMemberRank rank) {
    Say(TextManager::GetClanMemberRank(rank), TextManager::GetClanMemberRankRights(rank));
}

void ClanMember::ShowActions(const ClanMemberData& member) {
    const ClanMemberRank mine = Me().clanMemberRank;
    std::vector<ActionPopupUI::Entry> entries{
        {Text("POPUP_PLAYER_INFO"), ButtonIconSprites::Info,
         [id = member.playerID, name = member.playerName] { People::ShowInfo(id, name); }},
        {Text("POPUP_RANK_INFO"), ButtonIconSprites::Info, [rank = member.rank] { ShowRankInfo(rank); }}};
    if (ConfigData::IsClanMemberInfoLookUpAllowedForClanMemberRank(mine, member.rank))
        entries.push_back({Text("CLAN_STATS"), ButtonIconSprites::Info, [=] { ShowStatistics(member); }});
    if (ConfigData::IsPromoteAllowedForClanMemberRank(mine, member.rank))
        entries.push_back({Text("PROMOTE"), ButtonIconSprites::ClanPromote, [=] { BeginPromotion(member); }});
    if (ConfigData::IsDemoteAllowedForClanMemberRank(mine, member.rank))
        entries.push_back({Text("DEMOTE"), ButtonIconSprites::ClanDemote, [=] { AskToDemote(member); }});
    if (ConfigData::IsKickAllowedForClanMemberRank(mine, member.rank))
        entries.push_back({Text("POPUP_KICK_FROM_CLAN"), ButtonIconSprites::ClanKick, [=] { AskToKick(member); }});
    ActionPopupUI::SetActionPopupUI(Input::PointerPosition(), member.playerName, std::move(entries));
    ControllerHelper::rootUI->Open(Screen::ActionPopupUI);
}

void ClanMember::AskToLeave() {
    constexpr float pause = 5;
    const std::string& clan = Me().clanName;
    AskTwice(Text("PROMPT_LEAVE_CLAN", {clan}), Text("LEAVE"), Text("WARNING_CLAN_LEAVE", {clan}), pause, Text("LEAVE"),
             OutgoingMessages::SendClanLeaveRequest);
}

void ClanMember::ChooseWhomToInvite() {
    if (!MyClan::Get().HasRoomForMembers()) return InfoPopupUI::Say(Text("INVITE_FAILED"), Text("CLAN_FULL"));
    const std::vector<PlayerIdName> others = NetworkPlayers::GetPlayerIdAndNameOfOtherPlayers();
    const bool isAnyFree = std::ranges::any_of(others, [](const PlayerIdName& other) {
        const PlayerData* record = NetworkPlayers::GetNetworkPlayerData(other.playerId);
        return record && !record->IsInClan();
    });
    if (!isAnyFree) return InfoPopupUI::Say(Text("INVITE_TO_CLAN"), Text("NOBODY_TO_INVITE"));
    People::SelectForClanInvite(Invite);
}

// --- Ending the clan: its leader must be the last member, and its totem and quest robots must be gone

void Clans::AskToTerminate() {
    const World& world = CurrentWorld();
    const auto remove = [](const char* topic, BlockType block) {
        Say(Text(topic), Text("CANT_TERMINATE_CLAN_REMOVE_X", {TextManager::GetBlockTypeName(block)}));
    };
    if (world.DoesWorldHaveClanTotems()) return remove("REMOVE_TOTEM", BlockType::ClanTotem);
    if (world.DoesWorldHaveClanQuestBots()) return remove("REMOVE_QUEST_BOT", BlockType::ClanQuestBot);
    if (MyClan::Get().MemberCount() > 1) return Say(Text("REMOVE_MEMBERS"), Text("CANT_TERMINATE_CLAN_MEMBERS"));
    constexpr float pause = 10;
    const std::string& clan = Me().clanName;
    AskTwice(Text("CLAN_TERMINATE_FINAL_CONFIRMATION", {clan}), Text("TERMINATE"),
             Text("WARNING_CLAN_TERMINATE", {clan}), pause, Text("TERMINATE"), [] {
                 ShowClanWait("PLEASE_WAIT");
                 OutgoingMessages::SendTerminateClanMessage();
             });
}
