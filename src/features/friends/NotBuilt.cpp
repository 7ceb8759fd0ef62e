#include "base/NotBuilt.h"

#include "features/friends/Friends.h"

#pragma GCC diagnostic ignored "-Wunused-parameter"

// clang-format off
void FriendsUI::RequestFriendList() { NotBuilt("FriendsUI::RequestFriendList"); }
void FriendsUI::ShowNotificationIcon(bool) { NotBuilt("FriendsUI::ShowNotificationIcon"); }
