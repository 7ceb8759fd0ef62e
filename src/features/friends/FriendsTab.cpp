// The list of friends: requests, friends online and where they are, and optionally the others.
#include "client/session/ControllerHelper.h"
#include "client/ui/framework/RootUI.h"
#include "client/ui/framework/Rows.h"
#include "client/ui/popups/ActionPopupUI.h"
#include "client/ui/widgets/PlayerRow.h"
#include "engine/device/Input.h"
#include "features/chat/Chat.h"
#include "features/friends/FriendList.h"
#include "features/friends/Friends.h"
#include "features/people/People.h"
#include "model/config/Limits.h"
#include "model/config/text/TextManager.h"
#include "model/player/PlayerData.h"
#include "model/player/StaticPlayer.h"
#include "model/requests/SettingsRequests.h"

namespace {
class FriendsTab : public PlayerListTab {
    std::string Title() const override {
        return Text("FRIENDS") + fmt::format(" ({}/{})", FriendList::FriendCount(), int(ConfigData::maxFriends));
    }
    bool HasNews() const override { return FriendsUI::HasNews(); }
    float SecondsToRefresh() const override { return BaseMenuUI::listUpdateIntervalSlow; }
    void Refresh() override;
    void ShowOwnSwitches();
    void ShowFriend(Node& row, int index, const FriendData& each);
    static void ShowActions(const std::string& id);

    bool showsOffline = false;
};
const PlayerListTabMaker<FriendsTab> ENTRY{{.layout = "FriendsTab", .place = 1}};

void FriendsTab::Refresh() {
    FriendsUI::ShowNotificationIcon(false);
    FriendsUI::RequestFriendList();
    std::vector<FriendData> shown;
    for (const FriendData& each : FriendList::Friends())
        if (showsOffline || each.IsOnline()) shown.push_back(each);
    const int online = int(shown.size()), offline = int(FriendList::Friends().size()) - online;
    Rows::Of(BaseMenuUI::FindGameObject(node, "List/Row"))
        .ShowInTurn(online,
                    [this, shown = std::move(shown)](Node& row, int i) { ShowFriend(row, i, shown[std::size_t(i)]); });
    BaseMenuUI::FindGameObject(node, "NoFriendsText")->SetActive(FriendList::Friends().empty());

    BaseMenuUI::FindGameObject(node, "OfflineFriends")->SetActive(offline > 0);
    BaseMenuUI::FindComponent<Label>(node, "OfflineFriends/Text")
        ->SetText(Text("SHOW_OFFLINE_FRIENDS") + "\n<size=30>(" + Text("X_OFFLINE", {std::to_string(offline)}) + ")");
    Rows::OnPress(*node, "OfflineFriends", [this] {
        showsOffline = true;
        Refresh();
    });
    ShowOwnSwitches();
}

// What the player reveals to friends.
void FriendsTab::ShowOwnSwitches() {
    PlayerData* me = StaticPlayer::playerData;
    auto* lists = node->GetComponentInParent<BaseMenuUI>();
    if (!me || !lists) return;
    const auto show = [&](const std::string& piece, const char* key, const char* on, const char* off, bool& value,
                          void (*tell)(bool)) {
        const auto say = [=, &value, label = BaseMenuUI::FindComponent<Label>(node, piece + "Text")] {
            label->SetText(Text(key) + ": " + Text(value ? on : off));
        };
        lists->OnSwitch("Body/FriendsTab/" + piece, value, [=, &value] {
            say();
            tell(value);
        });
        say();
    };
    show("OwnStatus", "OWN_STATUS", "ONLINE", "OFFLINE", me->showOnlineStatus, OutgoingMessages::SetShowOnlineStatus);
    show("OwnLocation", "OWN_LOCATION", "VISIBLE", "HIDDEN", me->showLocation, OutgoingMessages::SetShowLocation);
}

void FriendsTab::ShowFriend(Node& row, int index, const FriendData& each) {
    PlayerRow shown{.name = each.name, .record = each.record.get()};
    if (!each.isRequest) {
        shown.status = each.Location();
        shown.isOnline = each.IsOnline();
        shown.tapped = [id = each.id] { ShowActions(id); };
    }
    ShowPlayer(row, index, shown);
    for (const char* button : {"AcceptButton", "DeclineButton"})
        BaseMenuUI::FindGameObject(&row, button)->SetActive(each.isRequest);
    Rows::OnPress(row, "AcceptButton", [id = each.id] { FriendList::Accept(id); });
    Rows::OnPress(row, "DeclineButton", [id = each.id] { FriendList::Decline(id); });
}

void FriendsTab::ShowActions(const std::string& id) {
    const FriendData* chosen = FriendList::Find(id);
    if (!chosen) return;
    const std::string name = chosen->name;
    std::function<void()> follow;
    if (const std::function<void()> known = chosen->WayToThem()) {
        FriendList::AskAnew();  // the friend may have moved on in the meantime
        follow = [=] {
            const FriendData* now = FriendList::Find(id);
            const std::function<void()> way = now ? now->WayToThem() : nullptr;
            (way ? way : known)();
        };
    }
    std::function<void()> write;
    if (chosen->IsOnline())
        write = [=] {
            ControllerHelper::rootUI->Close(Screen::PlayerListsUI);
            ChatUI::WritePrivately(id, name);
        };
    ActionPopupUI::SetActionPopupUI(
        Input::PointerPosition(), name,
        {{Text("POPUP_PLAYER_INFO"), ButtonIconSprites::Info, [=] { People::ShowInfo(id, name); }},
         {Text("WARP_TO_WORLD"), ButtonIconSprites::WarpToWorld, follow},
         {Text("SEND_MESSAGE"), ButtonIconSprites::ChatRelated, write},
         {Text("POPUP_REMOVE_FRIEND"), ButtonIconSprites::RemoveFriend,
          [=] { FriendsUI::AskToRemoveFriend(id, name); }}});
    ControllerHelper::rootUI->Open(Screen::ActionPopupUI);
}
}  // namespace
