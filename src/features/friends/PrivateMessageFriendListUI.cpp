// The choice of a friend to write to, among those online, with the worlds that they are in.
#include "client/ui/widgets/PlayerPickerUI.h"
#include "features/chat/Chat.h"
#include "features/friends/FriendList.h"
#include "features/friends/Friends.h"
#include "model/config/text/TextManager.h"

namespace {
class PrivateMessageFriendListUI : public PlayerPickerUI {
    std::string Topic() const override {
        return Text(friends.empty() ? "NO_FRIENDS_IN_WORLDS" : "SEND_PRIVATE_MESSAGE");
    }
    float SecondsToRefresh() const override { return listUpdateIntervalMedium; }
    std::vector<PlayerRow> Players() override {
        FriendsUI::RequestFriendList();
        friends = FriendList::GetCurrentListForPrivateMessages();
        std::vector<PlayerRow> rows;
        for (const FriendData& each : friends)
            rows.push_back({.name = each.name,
                            .record = each.record.get(),
                            .status = each.Location(),
                            .isOnline = true,
                            .tapped = [this, id = each.id, name = each.name] {
                                Close();
                                ChatUI::WritePrivately(id, name);
                            }});
        return rows;
    }
    std::vector<FriendData> friends;
};
const ScreenMaker<PrivateMessageFriendListUI> ENTRY{Screen::PrivateMessageFriendListUI};
}  // namespace
