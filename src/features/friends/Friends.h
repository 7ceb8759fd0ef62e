// The player's friends and those who want to become one, as last received from the server. They are kept until another
// player logs in.
#pragma once
#include <string>

struct FriendsUI {
    static bool IsFriend(const std::string& id);       // both have agreed
    static bool ShowsLocation(const std::string& id);  // a friend who lets others follow
    static void AddFriend(const std::string& id);
    static void AskToRemoveFriend(const std::string& id, const std::string& name, const char* topic = "ARE_YOU_SURE");

    static void RequestFriendList();              // unless it has just arrived
    static void ShowNotificationIcon(bool show);  // for news; pending requests always show it
    static bool HasNews();
};
