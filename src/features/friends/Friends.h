// The player's friends and those who ask to become one, as the server last told them. They are kept until another
// player logs in.
#pragma once
#include <functional>
#include <memory>
#include <string>
#include <vector>

class PlayerData;

struct FriendData {
    std::string id, name;
    std::string worldName;  // or "#menu", "#shop", "#none" for who is away, "#u" for who hides it; empty for a request
    bool isRequest = false;
    std::shared_ptr<const PlayerData> record;  // may be missing

    bool IsOnline() const;                    // as the list shows it; a request always is
    bool IsAway() const;                      // in no world and no menu
    std::string Location() const;             // in words; a world by its name
    std::function<void()> WayToThem() const;  // into their world; none when that isn't possible
};

struct FriendsUI {
    static const std::vector<FriendData>& Friends();  // requests, then who is online, then the others; each by name
    static const FriendData* Find(const std::string& id);
    static bool IsFriend(const std::string& id);  // both have agreed
    static int FriendCount();
    static bool HasFriendRequests();
    static std::vector<FriendData> GetCurrentListForPrivateMessages();

    static void RequestFriendList();  // unless it came a moment ago
    static void AddFriend(const std::string& id);
    static void RemoveFriend(const std::string& id);
    static void AskToRemoveFriend(const std::string& id, const std::string& name);
    static void Accept(const std::string& id);
    static void Decline(const std::string& id);

    static void ShowNotificationIcon(bool show);  // there is news; a request that waits shows it anyway
    static bool HasNews();
};
