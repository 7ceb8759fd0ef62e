#include "features/clans/MyClan.h"

#include <algorithm>

#include "base/Log.h"
#include "base/Settings.h"
#include "client/audio/AudioManager.h"
#include "client/session/ControllerHelper.h"
#include "client/session/LoadingScreenController.h"
#include "client/ui/framework/BaseMenuUI.h"
#include "client/ui/framework/Rows.h"
#include "client/ui/hud/GameplayUI.h"
#include "client/ui/popups/ShowOverUI.h"
#include "features/clans/Clans.h"
#include "features/friends/Friends.h"
#include "features/people/People.h"
#include "model/bson/BSONValue.h"
#include "model/config/rules/Clans.h"
#include "model/config/text/TextFormats.h"
#include "model/config/text/TextManager.h"
#include "model/player/PlayerData.h"
#include "model/player/StaticPlayer.h"
#include "model/requests/ClanRequests.h"
#include "model/requests/NetStrings.h"

namespace {
constexpr const char* checkedKey = "clanNotification";  // on this device

const PlayerData* Me() { return StaticPlayer::playerData; }
bool IsInClan() { return Me() && Me()->IsInClan(); }
int ClanLevel() { return Me() ? Me()->GetCurrentClanLevel() : 0; }
}  // namespace

MyClan& MyClan::Get() {
    static MyClan clan;
    return clan;
}

// --- Members

bool ClanMemberData::IsMe() const { return Me() && Me()->playerId == playerID; }

bool ClanMemberData::ComesBefore(const ClanMemberData& a, const ClanMemberData& b) {
    if (a.rank != b.rank) return a.rank > b.rank;
    if (a.level != b.level) return a.level > b.level;
    return a.IsMe() && !b.IsMe();
}

std::vector<ClanMemberData> ClanMemberData::ParseRawValueArrayFromBSON(const BSONObject& message) {
    const BSONValue* isThere = message.Find(NetStrings::Success);
    if (!isThere || !isThere->boolValue()) {
        const BSONValue* reason = message.Find(NetStrings::ErrorReason);
        LogInfo("the clan's members couldn't be loaded: {}", reason ? reason->stringValue() : "unknown error");
        return {};
    }
    const auto numbers = message[NetStrings::clanMemberRawInts].int32ListValue();
    const auto names = message[NetStrings::clanMemberIDsNames].stringListValue();
    const BSONValue *sizes = message.Find(NetStrings::clanMemberFaceMetaData),
                    *packed = message.Find(NetStrings::clanMemberFaces);
    const auto faceSizes = sizes && packed ? sizes->int32ListValue() : std::vector<std::int32_t>();
    const std::size_t count = names.size() / 2;
    if (numbers.size() != count * 3 || (!faceSizes.empty() && faceSizes.size() != count))
        throw BSONError("the lists of clan members have different lengths");

    std::vector<ClanMemberData> members;
    std::size_t faceStart = 0;
    for (std::size_t i = 0; i < count; i++) {
        ClanMemberData member{.rank = ClanMemberRank(numbers[3 * i]),
                              .level = numbers[3 * i + 1],
                              .isOnline = numbers[3 * i + 2] == 1,
                              .playerID = names[2 * i],
                              .playerName = names[2 * i + 1]};
        if (!faceSizes.empty()) {
            const ByteArray& faces = packed->binaryValue();
            if (faceSizes[i] < 1 || std::size_t(faceSizes[i]) > faces.size() - faceStart)
                throw BSONError("a clan member's face ends too early");
            member.face.emplace(std::span(faces).subspan(faceStart, std::size_t(faceSizes[i])));
            faceStart += std::size_t(faceSizes[i]);
        }
        const bool isOne = member.rank > ClanMemberRank::None && member.rank <= ClanMemberRank::Leader &&
                           !member.playerID.empty() && !member.playerName.empty();
        if (isOne) members.push_back(std::move(member));
    }
    std::ranges::stable_sort(members, ComesBefore);
    return members;
}

ClanMemberData* MyClan::Find(const std::string& playerId) {
    const auto found = std::ranges::find(members, playerId, &ClanMemberData::playerID);
    return found == members.end() ? nullptr : &*found;
}
// Until a list has arrived, only the player counts.
int MyClan::MemberCount() const { return std::max(int(members.size()), int(IsInClan())); }
bool MyClan::HasRoomForMembers() const { return MemberCount() < ConfigData::GetMaxClanMembers(ClanLevel()); }

// --- What it is worth

std::string ClanListUI::GetClanWorld() { return IsInClan() ? MyClan::Get().world : ""; }
int ClanListUI::GetClanXP() { return MyClan::Get().xp; }
void ClanListUI::AddClanXP(int amount) {
    int& xp = MyClan::Get().xp;
    xp = int(std::min<std::int64_t>(std::int64_t(xp) + amount, std::numeric_limits<std::int32_t>::max()));
}
ClanGoal MyClan::XPGoal() const { return {xp, ConfigData::GetClanXPRequirementForLevel(ClanLevel() + 1)}; }
ClanGoal MyClan::GemGoal() const { return {gemProgress, ConfigData::GetClanGemRequirementForLevel(ClanLevel() + 1)}; }
ClanGoal ClanMember::GoalOf(int memberLevel, int memberXP) {
    return {memberXP, ConfigData::GetClanPersonalXPRequirementForLevel(memberLevel + 1)};
}

std::string ClanGoal::InWords() const {
    const auto number = [](int amount) { return TextManager::SeparateThousandsWithSpaces(std::int32_t(amount)); };
    const int goal = needed > 0 ? needed : gathered;
    return number(std::min(gathered, goal)) + " / " + number(goal);
}
void ClanGoal::ShowIn(Node& bar) const {
    Node* fill = BaseMenuUI::FindGameObject(&bar, "Room/Fill");
    fill->rectangle->SetAnchors({0, 0}, {Share(), 1});
    fill->SetActive(Share() > 0);
    Rows::OnPress(bar, "",
                  [&bar, words = InWords()] { ShowOverUI::Show(bar.rectangle->OnScreen().Center(), {}, "", words); });
}

void ClanListUI::ClearAllClanValues() {
    MyClan::Get() = {};
    if (ControllerHelper::rootUI) MyClan::Get().Refresh();
}

// --- Invitations

void MyClan::SetClanInvite(const ClanInviteData& invite) {
    if (!Me() || Me()->IsInClan()) return;
    const auto earlier = std::ranges::find(invites, invite.id, &ClanInviteData::id);
    if (earlier != invites.end()) {
        if (std::exchange(*earlier, invite) == invite) return;
    } else {
        invites.push_back(invite);
    }
    AudioManager::Play(SoundType::FriendRequestSent);
    Refresh();
}
void MyClan::RemovePendingClanInvite(int clanId) {
    std::erase_if(invites, [&](const ClanInviteData& each) { return each.id == clanId; });
    Refresh();
}

// --- The badge

bool ClanMember::IsReputationLevelNotificationRequired() {
    return Me() && Me()->IsClanMemberLevelUpAvailable() && Settings::Device().GetInt(checkedKey) != 1;
}
void ClanMember::MarkReputationLevelNotificationChecked() {
    Settings& settings = Settings::Device();
    if (settings.GetInt(checkedKey) == 1) return;
    settings.SetInt(checkedKey, 1);
    settings.Save();
}
void ClanMember::OnOwnMemberLevelUp() {
    Settings& settings = Settings::Device();
    if (settings.GetInt(checkedKey) == 0) return;
    settings.SetInt(checkedKey, 0);
    settings.Save();
}

bool ClanListUI::IsClanNotificationRequired() {
    const bool isInvited = Me() && !Me()->IsInClan() && !MyClan::Get().invites.empty();
    return isInvited || ClanMember::IsReputationLevelNotificationRequired();
}
// The heads-up display has one badge for friends and the clan.
void ClanListUI::ShowNotificationIcon(bool show) {
    if (GameplayUI* hud = ControllerHelper::gameplayUI)
        hud->ShowFriendsNotification(show || IsClanNotificationRequired() || FriendsUI::HasNews());
}

// --- Screens

void MyClan::Refresh() {
    ClanListUI::ShowNotificationIcon(false);
    People::RefreshLists();
    changed.Call();
}
void MyClan::AskForAll() {
    if (IsInClan()) OutgoingMessages::SendRequestMyClanDataAndMemberListMessage(Me()->clanId);
}
void ShowClanWait(const char* key) { LoadingScreenController::ShowLoading(Text(key), {.fullScreen = false}); }
