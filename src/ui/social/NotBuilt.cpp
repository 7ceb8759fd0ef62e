// Operations that are declared and called, and not built yet. Whoever builds one takes its line away.
#include "base/NotBuilt.h"

#include "ui/social/PlayerLists.h"

// clang-format off
bool ClanListUI::IsClanNotificationRequired() { NotBuilt("ClanListUI::IsClanNotificationRequired"); return {}; }
void ClanListUI::ShowNotificationIcon(bool) { NotBuilt("ClanListUI::ShowNotificationIcon"); }
void FriendsUI::RequestFriendList() { NotBuilt("FriendsUI::RequestFriendList"); }
void FriendsUI::ShowNotificationIcon(bool) { NotBuilt("FriendsUI::ShowNotificationIcon"); }
void PlayerListsUI::ClearValues() { NotBuilt("PlayerListsUI::ClearValues"); }
