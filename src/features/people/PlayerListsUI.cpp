// The frame of the players' lists: one tab is shown, and refreshed every few seconds.
#include <algorithm>

#include "client/session/ControllerHelper.h"
#include "client/ui/framework/FindScreen.h"
#include "client/ui/framework/PopupMenuUI.h"
#include "client/ui/framework/RootUI.h"
#include "client/ui/framework/Rows.h"
#include "engine/scene/Clock.h"
#include "engine/ui/LayoutFile.h"
#include "features/people/People.h"

namespace {
std::vector<PlayerListTabKind>& Kinds() {
    static std::vector<PlayerListTabKind> kinds;
    return kinds;
}

class PlayerListsUI : public PopupMenuUI {
public:
    static inline std::string_view wanted;  // the tab to open at; empty: the last one
    void ShowWanted();
    void ShowTabs();
    void RefreshTab();

private:
    void FindOwnComponents() override;
    void DoVisualRefresh() override;
    void Update() override;
    void ShowCompleted() override;
    void Choose(std::size_t tab);

    struct Tab {
        Ref<Node> header;
        Ref<PlayerListTab> list;
    };
    std::vector<Tab> tabs;
    std::size_t chosen = 0;
    float secondsToRefresh = 0;
};
const ScreenMaker<PlayerListsUI> ENTRY{Screen::PlayerListsUI};

void PlayerListsUI::FindOwnComponents() {
    OnPress("NegativeButton", &PlayerListsUI::Close);
    std::vector<PlayerListTabKind> kinds = Kinds();
    std::ranges::sort(kinds, {}, &PlayerListTabKind::place);
    std::vector<std::string> headers;
    RowsOf("Tabs/Tab").Show(int(kinds.size()), [&](Node& header, int i) {
        const PlayerListTabKind& kind = kinds[std::size_t(i)];
        Node* body = Layouts::Load(kind.layout, FindGameObject("Body"));
        tabs.push_back({&header, kind.make(*body)});
        headers.push_back("Tabs/" + header.name);
    });
    OnTab(headers, [this](int tab) { Choose(std::size_t(tab)); });
}

void PlayerListsUI::Choose(std::size_t tab) {
    chosen = tab;
    for (std::size_t i = 0; i < tabs.size(); i++) tabs[i].list->node->SetActive(i == chosen);
    if (tweenState != MenuTweenState::Hidden) RefreshTab();
}

void PlayerListsUI::DoVisualRefresh() {
    PopupMenuUI::DoVisualRefresh();
    RefreshTab();
}

// Until then its headers can't be pressed.
void PlayerListsUI::ShowCompleted() {
    PopupMenuUI::ShowCompleted();
    ShowWanted();
}
void PlayerListsUI::ShowWanted() {
    for (const Tab& tab : tabs)
        if (tab.list->node->name == wanted) tab.header->GetComponent<Button>()->clicked.Call();
    wanted = {};
}

void PlayerListsUI::RefreshTab() {
    secondsToRefresh = tabs[chosen].list->SecondsToRefresh();
    tabs[chosen].list->Refresh();
    ShowTabs();
}

void PlayerListsUI::ShowTabs() {
    for (std::size_t i = 0; i < tabs.size(); i++) {
        FindComponent<Label>(tabs[i].header, "Text")->SetText(tabs[i].list->Title());
        FindGameObject(tabs[i].header, "Notification")->SetActive(i != chosen && tabs[i].list->HasNews());
    }
}

void PlayerListsUI::Update() {
    PopupMenuUI::Update();
    secondsToRefresh -= Clock::unscaledDeltaTime;
    if (secondsToRefresh < 0 && tweenState == MenuTweenState::Visible) RefreshTab();
}
}  // namespace

void EnterPlayerListTab(const PlayerListTabKind& kind) { Kinds().push_back(kind); }

void People::OpenLists(const char* layout) {
    PlayerListsUI::wanted = layout;
    auto* lists = MadeScreen<PlayerListsUI>();
    if (lists && lists->tweenState == MenuTweenState::Visible) return lists->ShowWanted();
    if (ControllerHelper::rootUI) ControllerHelper::rootUI->Open(Screen::PlayerListsUI);
}
void People::RefreshLists() {
    auto* lists = MadeScreen<PlayerListsUI>();
    if (lists && lists->tweenState != MenuTweenState::Hidden) lists->RefreshTab();
}
