// What the client knows of friends, what it asks of the server, and what the server answers.
#include "features/friends/FriendList.h"

#include <algorithm>

#include "base/Log.h"
#include "client/audio/AudioManager.h"
#include "client/services/analytics/MetriskAnalytics.h"
#include "client/session/ConnectionEnd.h"
#include "client/session/ControllerHelper.h"
#include "client/session/MessageReading.h"
#include "client/session/MessageTable.h"
#include "client/ui/hud/GameplayUI.h"
#include "client/ui/hud/NotificationController.h"
#include "client/ui/popups/Ask.h"
#include "client/ui/popups/InfoPopupUI.h"
#include "client/world/WorldController.h"
#include "features/clans/Clans.h"
#include "features/friends/Friends.h"
#include "features/people/People.h"
#include "features/quests/Quests.h"
#include "model/config/Limits.h"
#include "model/config/rules/WorldTypes.h"
#include "model/config/text/TextManager.h"
#include "model/player/PlayerData.h"
#include "model/player/PlayerIdName.h"
#include "model/player/StaticPlayer.h"
#include "model/requests/FriendNews.h"
#include "model/requests/NetStrings.h"
#include "model/requests/SocialRequests.h"
#include "model/transport/BrindleTime.h"
#include "model/transport/SessionState.h"
#include "model/world/World.h"

using namespace MessageReading;

namespace {
struct FriendsOfPlayer {
    std::string owner;  // whose friends they are
    std::vector<FriendData> friends;
    bool isNews = false;
    std::vector<std::string> unannounced;  // players who have sent or accepted a request; the next list has their names
    int repliesDue = 0, staleReplies = 0;  // answers requested before a change don't include it
} known;
const ConnectionEnd ENTRY{[] {
    known.repliesDue = known.staleReplies = 0;
    OutgoingMessages::lastFriendListAutoUpdateTime = {};
}};

FriendsOfPlayer& Mine() {
    const std::string id = StaticPlayer::playerData ? StaticPlayer::playerData->playerId : "";
    if (known.owner != id) {
        known = {.owner = id};
        OutgoingMessages::lastFriendListAutoUpdateTime = {};
    }
    return known;
}

FriendData* FindFriend(const std::string& id) {
    const auto found = std::ranges::find(Mine().friends, id, &FriendData::id);
    return found == known.friends.end() ? nullptr : &*found;
}

void Sort() {
    const auto rank = [](const FriendData& each) { return each.isRequest ? 0 : each.IsOnline() ? 1 : 2; };
    std::ranges::stable_sort(known.friends, [&](const FriendData& a, const FriendData& b) {
        return rank(a) != rank(b) ? rank(a) < rank(b) : PlayerIdNameHelper::ComesBefore(a.name, b.name);
    });
}

// After a change by the player this list is right, and the next answer will confirm it.
void Changed() {
    Sort();
    known.staleReplies = known.repliesDue;
    FriendList::AskAnew();
    FriendsUI::ShowNotificationIcon(false);
    People::RefreshLists();
}

void Tell(NotificationType type) {
    const GameplayUI* hud = ControllerHelper::gameplayUI;
    NotificationController* notices = ControllerHelper::notificationController;
    if (hud && notices) notices->MakeUINotification(type, hud->node);
}
}  // namespace

// --- One friend

bool FriendData::IsAway() const { return !isRequest && (worldName.empty() || worldName == "#none"); }
bool FriendData::IsOnline() const { return isRequest || (!IsAway() && record && record->showOnlineStatus); }

std::string FriendData::Location() const {
    const bool isHidden = record && !record->showOnlineStatus && !StaticPlayer::IsModOrAdmin();
    const auto inBrackets = [](const char* key) { return "(" + Text(key) + ")"; };
    if (IsAway() || isHidden) return inBrackets("OFFLINE");
    if (worldName == "#menu" || worldName == "#shop" || worldName == "#watchad") return inBrackets("IN_MENUS");
    const bool isSecret = record && !record->showLocation && !StaticPlayer::IsModOrAdmin();
    return worldName == "#u" || isSecret ? inBrackets("UNKNOWN") : worldName;
}

std::function<void()> FriendData::WayToThem() const {
    const World* here = SessionState::world;
    const bool isToldAll = record && record->showOnlineStatus && record->showLocation;
    if (isRequest || IsAway() || !isToldAll || (here && here->worldName == worldName)) return {};
    if (!ConfigData::CanWarpToWorld(worldName)) return {};
    return [world = worldName] {
        if (WorldController* controller = ControllerHelper::worldController) controller->WarpToWorld(world, "friend");
    };
}

// --- All of them

const std::vector<FriendData>& FriendList::Friends() { return Mine().friends; }
const FriendData* FriendList::Find(const std::string& id) { return FindFriend(id); }
bool FriendsUI::IsFriend(const std::string& id) {
    const FriendData* found = FindFriend(id);
    return found && !found->isRequest;
}
bool FriendsUI::ShowsLocation(const std::string& id) {
    const FriendData* found = FindFriend(id);
    return found && found->record && found->record->showLocation;
}
int FriendList::FriendCount() { return int(std::ranges::count(Mine().friends, false, &FriendData::isRequest)); }
namespace {
bool HasRequests() { return FriendList::FriendCount() < std::ssize(known.friends); }
}  // namespace

std::vector<FriendData> FriendList::GetCurrentListForPrivateMessages() {
    std::vector<FriendData> found;
    std::ranges::copy_if(Friends(), std::back_inserter(found),
                         [](const FriendData& each) { return !each.isRequest && each.IsOnline(); });
    return found;
}

// --- What the player does

void FriendsUI::RequestFriendList() {
    FriendsOfPlayer& mine = Mine();
    if (!OutgoingMessages::GetFriendsList()) return;
    OutgoingMessages::lastFriendListAutoUpdateTime = BrindleTime::Get();  // one request is enough until it is answered
    mine.repliesDue++;
}

void FriendList::AskAnew() {
    OutgoingMessages::lastFriendListAutoUpdateTime = {};
    FriendsUI::RequestFriendList();
}

void FriendsUI::AddFriend(const std::string& id) {
    if (FriendList::FriendCount() >= int(ConfigData::maxFriends)) return Tell(NotificationType::FriendListFull);
    AudioManager::Play(SoundType::FriendRequestSent);
    OutgoingMessages::AddFriend(id);
}

namespace {
void RemoveFriend(const std::string& id) {
    if (!FriendsUI::IsFriend(id)) return;
    OutgoingMessages::RemoveFriend(id);
    std::erase_if(known.friends, [&](const FriendData& each) { return each.id == id; });
    Changed();
}
}  // namespace

void FriendsUI::AskToRemoveFriend(const std::string& id, const std::string& name, const char* topic) {
    Ask({.topic = Text(topic),
         .body = Text("REMOVE_FRIEND_CONFIRMATION", {name}),
         .yes = Text("REMOVE"),
         .destroys = true,
         .onYes = [id] { RemoveFriend(id); }});
}

// The next list tells where the new friend is.
void FriendList::Accept(const std::string& id) {
    FriendData* asking = FindFriend(id);
    if (!asking || !asking->isRequest) return;
    OutgoingMessages::ConfirmFriendRequest(id);
    asking->isRequest = false;
    asking->worldName = "#u";
    Changed();
}

void FriendList::Decline(const std::string& id) {
    const FriendData* asking = FindFriend(id);
    if (!asking || !asking->isRequest) return;
    OutgoingMessages::CancelFriendRequest(id);
    std::erase_if(known.friends, [&](const FriendData& each) { return each.id == id; });
    Changed();
}

// --- The mark on the heads-up display

void FriendsUI::ShowNotificationIcon(bool show) {
    Mine().isNews = show;
    if (show) AudioManager::Play(SoundType::FriendRequestSent);
    if (GameplayUI* hud = ControllerHelper::gameplayUI)
        hud->ShowFriendsNotification(HasNews() || ClanListUI::IsClanNotificationRequired());
}
bool FriendsUI::HasNews() { return Mine().isNews || HasRequests(); }

// --- What the server says

namespace {
// If a player's record is missing, it is left empty, so that nobody gets another player's record.
std::shared_ptr<const PlayerData> RecordIn(const BSONObject& message, const std::string& key, const std::string& id) {
    const BSONValue* bytes = message.Find(key);
    if (!bytes) {
        LogError("PLAYER DATAS NOT SENT CORRECTLY FROM SERVER: {}", key);
        return nullptr;
    }
    auto record = std::make_shared<PlayerData>(bytes->binaryValue(), true);
    record->playerId = id;
    return record;
}

bool Announce(const std::string& id) {
    const FriendData* found = FindFriend(id);
    const GameplayUI* hud = ControllerHelper::gameplayUI;
    if (found && hud)
        hud->GetAchievementNotification()->ShowWhenPossible(
            Text(found->isRequest ? "X_WANTS_TO_BE_FRIENDS" : "X_IS_NOW_YOUR_FRIEND", {found->name}), "ui/hud/Friends",
            [] { People::OpenLists("FriendsTab"); });
    return found;
}

void HandleFriendList(const BSONObject& message) {
    const auto ids = message[NetStrings::friendIDs].stringListValue(),
               names = message[NetStrings::friends].stringListValue(),
               worlds = message[NetStrings::FriendLocations].stringListValue(),
               asking = message[NetStrings::FriendRequests].stringListValue();
    const auto askingNames = asking.empty() ? asking : message[NetStrings::FriendRequestNames].stringListValue();
    if (ids.size() != names.size() || ids.size() != worlds.size() || asking.size() != askingNames.size())
        throw BSONError("the lists of friends have different lengths");

    OutgoingMessages::lastFriendListAutoUpdateTime = BrindleTime::Get();
    FriendsOfPlayer& mine = Mine();
    mine.repliesDue = std::max(0, mine.repliesDue - 1);
    if (mine.staleReplies > 0) {
        mine.staleReplies--;
        return;
    }
    std::vector<FriendData> friends;
    for (std::size_t i = 0; i < asking.size(); i++)
        friends.push_back(
            {.id = asking[i],
             .name = askingNames[i],
             .isRequest = true,
             .record = RecordIn(message, NetStrings::friendRequestPlayerDatas + std::to_string(i), asking[i])});
    for (std::size_t i = 0; i < ids.size(); i++)
        friends.push_back({.id = ids[i],
                           .name = names[i],
                           .worldName = worlds[i],
                           .record = RecordIn(message, NetStrings::friendPlayerDatas + std::to_string(i), ids[i])});
    mine.friends = std::move(friends);
    Sort();
    std::erase_if(mine.unannounced, Announce);
    if (GameplayUI* hud = ControllerHelper::gameplayUI)
        hud->ShowFriendsNotification(FriendsUI::HasNews() || ClanListUI::IsClanNotificationRequired());
    People::RefreshLists();
}

void HandleNews(const BSONObject& message) {
    if (const std::string id = Get(message, "U", std::string()); !id.empty()) Mine().unannounced.push_back(id);
    FriendList::AskAnew();
    FriendsUI::ShowNotificationIcon(true);
}

void HandleRequestResult(const FriendRequestAnswer& answer) {
    using enum FriendRequestAnswer::Result;
    switch (answer.result) {
        case AlreadyFriends: return Tell(NotificationType::FriendsAlready);
        case AlreadyRequested: return Tell(NotificationType::FriendAlreadyRequested);
        case RequestsFullOther: return Tell(NotificationType::FriendRequestsFullOtherPlayer);
        case FullSelf: return Tell(NotificationType::FriendListFull);
        case FullOther: return Tell(NotificationType::FriendListFullOtherPlayer);
        case CounterRequest:  // both had sent a request, so they are friends now
            Tell(NotificationType::FriendCounterRequest);
            MetriskAnalytics::TrackFriends("sendRequest");
            MetriskAnalytics::TrackFriends("acceptRequest");
            return HandleNews({});
        case Success:
            InfoPopupUI::Say(Text("FRIEND_REQUEST_SENT"), Text("FRIEND_REQUEST_SENT_DESCRIPTION"));
            return MetriskAnalytics::TrackFriends("sendRequest");
        default: return;
    }
}

void HandleConfirmResult(const FriendConfirmAnswer& answer) {
    using enum FriendConfirmAnswer::Result;
    if (answer.result == Success) {
        LogInfo("Friend confirm success.");
        return MetriskAnalytics::TrackFriends("acceptRequest");
    }
    if (answer.result == RequestNotFound) Tell(NotificationType::FriendRequestMissing);
    if (answer.result == FullSelf) Tell(NotificationType::FriendListFull);
    if (answer.result == FullOther) Tell(NotificationType::FriendListFullOtherPlayer);
    FriendList::AskAnew();  // the list shows a friend who isn't one
}

void HandleDeclined(const BSONObject& message) {
    if (Get(message, NetStrings::Success, false)) MetriskAnalytics::TrackFriends("declineRequest");
}
void HandleRemoved(const BSONObject& message) {
    if (Get(message, NetStrings::Success, false)) MetriskAnalytics::TrackFriends("removeFriend");
}

const MessageTable ENTRY{{"GFLi", Needs::Nothing, HandleFriendList},
                         MessageTable::Hears<HandleRequestResult>(Needs::Nothing),
                         MessageTable::Hears<HandleConfirmResult>(Needs::Nothing),
                         {"CFR", Needs::Nothing, HandleDeclined},
                         {"RemoveFriend", Needs::Nothing, HandleRemoved},
                         {"FrRq", Needs::Nothing, HandleNews},
                         {"FriendConfirmed", Needs::Nothing, HandleNews}};
}  // namespace
