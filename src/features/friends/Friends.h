#pragma once

struct FriendsUI {
    static void RequestFriendList();
    static void ShowNotificationIcon(bool show);
};
