#include "client/ui/popups/QueuedPopupUI.h"

#include <algorithm>

#include "client/session/ControllerHelper.h"
#include "client/ui/framework/RootUI.h"
#include "client/ui/mainmenu/MainMenuLogic.h"

namespace {
bool IsIn(const BaseMenuUI* menu, MenuTweenState state) { return menu && menu->tweenState == state; }

void ShowInWorld(RootUI& root, Screen popup, Screen givesWay) {
    const BaseMenuUI *shown = root.GetMenufromCache(popup), *other = root.GetMenufromCache(givesWay);
    const bool isReady = root.GetMenufromCache(Screen::GameplayUI) != nullptr;
    if (!isReady || (shown && shown->tweenState != MenuTweenState::Hidden) || IsIn(other, MenuTweenState::Tweening))
        return;
    IsIn(other, MenuTweenState::Visible) ? root.SwapToMenu(givesWay, popup) : root.Open(popup);
}

void ShowInMainMenu(MainMenuLogic& menu, Screen popup, Screen givesWay) {
    const std::vector<BaseMenuUI*> open = menu.OpenPopups();
    const bool isMoving =
        std::ranges::any_of(open, [](const BaseMenuUI* each) { return IsIn(each, MenuTweenState::Tweening); });
    if (isMoving || !IsIn(menu.GetMenu(popup), MenuTweenState::Hidden)) return;
    if (IsIn(menu.GetMenu(givesWay), MenuTweenState::Visible)) return menu.HidePopup(givesWay);
    menu.ShowPopupOverOthers(popup, !open.empty());
}
}  // namespace

PopupRequests* PopupRequests::OfScene() {
    const RootUI* root = ControllerHelper::rootUI;
    const MainMenuLogic* mainMenu = root ? nullptr : MainMenuLogic::GetInstance();
    Node* home = root ? root->node : mainMenu ? mainMenu->node : nullptr;
    return home ? home->GetOrAddComponent<PopupRequests>() : nullptr;
}

void PopupRequests::Add(Screen popup, std::shared_ptr<void> request, Screen givesWay) {
    const Screen asker = Asker();
    waiting[popup].push_back({std::move(request), givesWay, asker});
    // If this is called by the answer to another question, that one closes first.
    if (RootUI::IsWorldOnTop()) Update();
}

void PopupRequests::End(Screen popup, const std::shared_ptr<void>& request) {
    const auto found = waiting.find(popup);
    if (found == waiting.end() || found->second.front().request != request) return;
    found->second.pop_front();
    if (found->second.empty()) waiting.erase(found);
}

Screen PopupRequests::Asker() const {
    const auto source = waiting.find(asking);  // a popup that is being answered
    return source == waiting.end() ? asking : source->second.front().asker;
}
void PopupRequests::NoteOpened(Screen screen) {
    if (!IsOf(screen)) openers[screen] = Asker();
}

void PopupRequests::Abandon(Screen screen) {
    if (PopupRequests* requests = OfScene()) requests->CloseAllOf(screen);
    if (RootUI* root = ControllerHelper::rootUI) root->Close(screen);
}
void PopupRequests::CloseAllOf(Screen asker) {
    const RootUI* root = ControllerHelper::rootUI;
    std::vector<BaseMenuUI*> open;  // each ends its own request
    for (auto& [popup, requests] : waiting) {
        const bool isShown = requests.front().isShown && requests.front().asker == asker;
        if (BaseMenuUI* menu = isShown && root ? root->GetMenufromCache(popup) : nullptr) open.push_back(menu);
        requests.erase(std::remove_if(requests.begin() + (isShown ? 1 : 0), requests.end(),
                                      [&](const Waiting& each) { return each.asker == asker; }),
                       requests.end());
    }
    std::erase_if(waiting, [](const auto& each) { return each.second.empty(); });
    for (BaseMenuUI* menu : open) menu->Close();

    std::vector<Screen> opened;
    std::erase_if(openers, [&](const auto& each) {
        if (each.second == asker) opened.push_back(each.first);
        return each.second == asker;
    });
    for (const Screen each : opened) Abandon(each);
}

std::shared_ptr<void> PopupRequests::Show(Screen popup) {
    const auto found = waiting.find(popup);
    if (found == waiting.end()) return nullptr;
    found->second.front().isShown = true;
    return found->second.front().request;
}

void PopupRequests::Update() {
    RootUI* root = ControllerHelper::rootUI;
    MainMenuLogic* mainMenu = root ? nullptr : MainMenuLogic::GetInstance();
    std::vector<std::pair<Screen, Screen>> next;  // a copy, as showing one may add another
    for (const auto& [popup, requests] : waiting) next.emplace_back(popup, requests.front().givesWay);
    for (const auto& [popup, givesWay] : next) {
        if (root) ShowInWorld(*root, popup, givesWay);
        if (mainMenu) ShowInMainMenu(*mainMenu, popup, givesWay);
    }
}
