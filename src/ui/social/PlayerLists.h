// The lists of friends and of the clan, as others see them. Both mark their news on the heads-up display.
#pragma once

struct PlayerListsUI {
    static void ClearValues();  // forgets who is who, when a world ends
};
struct FriendsUI {
    static void RequestFriendList();
    static void ShowNotificationIcon(bool show);
};
struct ClanListUI {
    static bool IsClanNotificationRequired();
    static void ShowNotificationIcon(bool show);
};
