// The clan's tab in the players' lists: its members or, without a clan, invitations or the offer to found one.
#include <algorithm>

#include "base/Text.h"
#include "client/avatar/remote/NetworkPlayers.h"
#include "client/session/ControllerHelper.h"
#include "client/ui/framework/BaseMenuUI.h"
#include "client/ui/framework/Rows.h"
#include "client/ui/popups/Ask.h"
#include "client/ui/sprites/UISpriteStorage.h"
#include "client/ui/widgets/PlayerRow.h"
#include "client/world/WorldController.h"
#include "engine/ui/Image.h"
#include "features/clans/Clans.h"
#include "features/clans/MyClan.h"
#include "features/people/People.h"
#include "model/config/Limits.h"
#include "model/config/rules/Clans.h"
#include "model/config/rules/WorldTypes.h"
#include "model/config/text/TextManager.h"
#include "model/config/text/ValueNames.h"
#include "model/player/PlayerData.h"
#include "model/player/StaticPlayer.h"
#include "model/requests/ClanRequests.h"
#include "model/transport/BrindleTime.h"
#include "model/transport/SessionState.h"
#include "model/world/World.h"

namespace {
constexpr int topLevel = ConfigData::clanMaxLevel;

// Tells the player why this world can't be left; WarpToWorld makes the other checks.
void GoToClanWorld() {
    const World* here = SessionState::world;
    const std::string world = ClanListUI::GetClanWorld();
    const auto say = [](const char* topic, const std::string& body) {
        Ask({.topic = Text(topic), .body = body, .mode = PopupMode::JustAction});
    };
    if (here && here->worldName == world) return say("ALREADY_HERE", Text("ALREADY_IN_WORLD"));
    if (!ConfigData::CanWarpFromThisWorld()) return say("CANT_USE_HERE", Text("CANT_WARP_FROM", {here->worldName}));
    if (ControllerHelper::worldController) ControllerHelper::worldController->WarpToWorld(world, "friend");
}

class ClanTab : public PlayerListTab {
    std::string Title() const override { return Text("CLAN"); }
    float SecondsToRefresh() const override { return BaseMenuUI::listUpdateIntervalSlow; }
    bool HasNews() const override { return ClanListUI::IsClanNotificationRequired(); }

    Node* Piece(std::string_view path) { return BaseMenuUI::FindGameObject(node, path); }
    void Say(std::string_view path, const std::string& text) {
        BaseMenuUI::FindComponent<Label>(node, path)->SetText(text);
    }

    void Refresh() override {
        const PlayerData* me = StaticPlayer::playerData;
        const bool isMember = me && me->IsInClan(), isInvited = !isMember && !MyClan::Get().invites.empty();
        Piece("Members")->SetActive(isMember);
        Piece("Invites")->SetActive(isInvited);
        Piece("Create")->SetActive(!isMember && !isInvited);
        if (isMember) {
            AskIfOld();
            ShowHead(*me);
            ShowMembers(*me);
        } else if (isInvited) {
            ShowInvites();
        } else {
            BaseMenuUI::FindComponent<Image>(node, "Create/CreateButton")->sprite =
                UISpriteStorage::GetGenericButtonSprite(
                    CreateClan::CanPlayerCreateClanHere() ? ButtonSprites::BlueButton : ButtonSprites::InactiveButton);
            Rows::OnPress(*node, "Create/CreateButton", [this] { CreateClan::Press(*Piece("Create/CreateButton")); });
        }
    }

    static void AskIfOld() {
        DateTime& last = MyClan::Get().lastClanListAutoUpdateTime;
        if ((BrindleTime::Get() - last).TotalSeconds() < BaseMenuUI::listUpdateIntervalSlow - 1) return;
        last = BrindleTime::Get();  // one request is enough until it is answered
        MyClan::AskForAll();
    }

    void ShowHead(const PlayerData& me) {
        const MyClan& clan = MyClan::Get();
        const ClanGoal xp = clan.XPGoal(), gems = clan.GemGoal();
        const bool isTop = me.GetCurrentClanLevel() >= topLevel, canRise = !isTop && xp.IsReached() && gems.IsReached();
        Say("Members/Head/Name", fmt::format("{} [{}]", me.clanName, me.clanTag));
        Say("Members/Head/Info", clan.info);
        Say("Members/Head/World/Text", Text("CLAN_WORLD") + ": " + clan.world);
        Say("Members/Head/Badge/Text", std::to_string(me.GetCurrentClanLevel()));
        Say("Members/Head/Level", Text("CLAN_LEVEL") + "\n" +
                                      Text(isTop     ? "MAX_LEVEL"
                                           : canRise ? "LEVEL_UP_AVAILABLE"
                                                     : "LEVEL_UP_PROGRESS"));
        Piece("Members/Head/Badge/Arrow")->SetActive(canRise);
        xp.ShowIn(*Piece("Members/Head/XP"));
        gems.ShowIn(*Piece("Members/Head/Gems"));
        Say("Members/Head/XP/Text", "XP");
        Say("Members/Head/Gems/Text", Text("CLAN_GEMS"));
        Rows::OnPress(*node, "Members/Head/World", GoToClanWorld);
        Piece("Members/Head/Settings")
            ->SetActive(ConfigData::IsClanInfoEditAllowedForClanMemberRank(me.clanMemberRank));
        Rows::OnPress(*node, "Members/Head/Settings", CreateClan::EditInfo);
    }

    // Below the members are the free places, and what a higher level would add.
    void ShowMembers(const PlayerData& me) {
        const std::vector<ClanMemberData>& members = MyClan::Get().members;
        const int level = me.GetCurrentClanLevel();
        const int places = std::max(int(members.size()), ConfigData::GetMaxClanMembers(level));
        Rows& rows = Rows::Of(Piece("Members/List/Row"));
        if (members.empty()) return rows.Wait();
        rows.Show(places + (level < topLevel), [&](Node& row, int i) {
            const bool isMember = i < int(members.size());
            if (isMember)
                ShowMember(row, i, members[std::size_t(i)]);
            else
                ShowPlayer(row, i, {.tapped = i < places ? InviteIfAllowed(me) : nullptr});
            std::string empty;
            if (!isMember) empty = Text(i < places ? "EMPTY_PLAYER_SLOT" : "CLAN_UPGRADE_FOR_MORE");
            if (!isMember && i < places && InviteIfAllowed(me)) empty += " (" + ToLower(Text("TAP_TO_INVITE")) + ")";
            BaseMenuUI::FindComponent<Label>(&row, "Empty")->SetText(empty);
            const bool isOwn = isMember && members[std::size_t(i)].IsMe();
            BaseMenuUI::FindGameObject(&row, "Own/StatsButton")->SetActive(isOwn);
            BaseMenuUI::FindGameObject(&row, "Own/LeaveButton")
                ->SetActive(isOwn && me.clanMemberRank != ClanMemberRank::Leader);
            BaseMenuUI::FindGameObject(&row, "Cog")
                ->SetActive(isMember && !isOwn && members[std::size_t(i)].rank < me.clanMemberRank);
        });
    }
    static std::function<void()> InviteIfAllowed(const PlayerData& me) {
        if (!ConfigData::IsInviteAllowedForClanMemberRank(me.clanMemberRank)) return nullptr;
        return ClanMember::ChooseWhomToInvite;
    }

    static void ShowMember(Node& row, int index, const ClanMemberData& member) {
        const std::string rank = TextManager::GetClanMemberRankWithColor(member.rank) + " <#8A5A3A>- " +
                                 Text("LEVEL_X", {std::to_string(member.level)}) + "</color>";
        PlayerRow shown{.name = member.playerName, .face = member.face ? &*member.face : nullptr, .detail = rank};
        if (!member.IsMe()) {
            shown.isOnline = member.isOnline || NetworkPlayers::IsPlayerInWorld(member.playerID);
            shown.tapped = [member] { ClanMember::ShowActions(member); };
        }
        ShowPlayer(row, index, shown);
        if (!member.IsMe()) return;
        BaseMenuUI::FindGameObject(&row, "Own/StatsButton/New")
            ->SetActive(ClanMember::IsReputationLevelNotificationRequired());
        Rows::OnPress(row, "Own/StatsButton", [me = member] { ClanMember::ShowStatistics(me); });
        Rows::OnPress(row, "Own/LeaveButton", ClanMember::AskToLeave);
    }

    void ShowInvites() {
        const std::vector<ClanInviteData> invites = MyClan::Get().invites;
        Rows::Of(Piece("Invites/List/Row")).Show(int(invites.size()), [&](Node& row, int i) {
            const ClanInviteData& invite = invites[std::size_t(i)];
            BaseMenuUI::FindComponent<Label>(&row, "Name")->SetText(fmt::format("{} [{}]", invite.name, invite.tag));
            BaseMenuUI::FindComponent<Label>(&row, "Info")
                ->SetText(fmt::format("{} {} | {}", ToLower(Text("MEMBERS")), invite.members,
                                      ToLower(Text("LEVEL_X", {std::to_string(invite.level)}))));
            Rows::OnPress(row, "AcceptButton", [id = invite.id] {
                ShowClanWait("LOADING_JOINING");
                MyClan::Get().joining = id;
                OutgoingMessages::SendClanInviteAccepted(id);
            });
            Rows::OnPress(row, "DeclineButton", [id = invite.id] {
                OutgoingMessages::SendClanInviteDeclined(id);
                MyClan::Get().RemovePendingClanInvite(id);
            });
        });
    }
};
const PlayerListTabMaker<ClanTab> ENTRY{{.layout = "ClanTab", .place = 2}};
}  // namespace
