#include "client/ui/framework/RootUI.h"

#include <algorithm>

#include "base/Log.h"
#include "base/Settings.h"
#include "client/avatar/LocalAvatar.h"
#include "client/avatar/NameTags.h"
#include "client/avatar/Player.h"
#include "client/session/ControllerFinder.h"
#include "client/session/SceneLoader.h"
#include "client/ui/framework/BrindleInputField.h"
#include "client/ui/framework/MadeAnew.h"
#include "client/ui/hud/GameplayUI.h"
#include "client/ui/hud/WorldButtonsUI.h"
#include "client/ui/inventory/InventoryControl.h"
#include "client/ui/popups/QueuedPopupUI.h"
#include "client/ui/widgets/DropDown.h"
#include "client/view/FreeSpaceController.h"
#include "engine/device/Input.h"
#include "engine/device/Window.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/InputField.h"
#include "engine/ui/ScrollView.h"
#include "features/chat/Chat.h"
#include "features/containers/Containers.h"
#include "features/races/Races.h"
#include "model/config/Device.h"
#include "model/player/PlayerData.h"
#include "model/player/StaticPlayer.h"

namespace {
const ControllerFinder ENTRY{"RootUI", ControllerHelper::rootUI};

void BuildWorldCanvas() {
    Node* canvas = Canvas::Create("CanvasUI")->node;
    canvas->tag = "RootUI";
    canvas->AddComponent<RootUI>();
}
const SceneMaker ENTRY{SceneLoader::worldSceneName, BuildWorldCanvas};

std::vector<WorldScreensListener>& Listeners() {
    static std::vector<WorldScreensListener> listeners;
    return listeners;
}
void ReportTooManyAnimations() { LogInfo("Tween skipped, too many animations at once."); }
bool IsTweening(const BaseMenuUI& menu) { return menu.tweenState == MenuTweenState::Tweening; }
}  // namespace

WorldScreensListener::WorldScreensListener(void (*made)(), void (*ended)(), int layer)
    : made(made), ended(ended), layer(layer) {
    const auto isBelow = [](const auto& a, const auto& b) { return a.layer < b.layer; };
    Listeners().insert(std::upper_bound(Listeners().begin(), Listeners().end(), *this, isBelow), *this);
}

void RootUI::Init() {
    MakeAll();
    if (Canvas* canvas = GetComponent<Canvas>())
        canvas->resized.Add(this, [this](Vector2 size) {
            uiWidth = int(size.x);  // for screens that open before the rebuild
            uiHeight = int(size.y);
            // Closed drawers are still at the old window's edges, which may be in the middle of the new one. The
            // inventory stays if a container's screen shows it beside itself.
            if (const GameplayUI* hud = GetUIElementOfType<GameplayUI>())
                for (const UIDrawer* drawer :
                     std::initializer_list<UIDrawer*>{hud->GetInventoryControl(), hud->GetChatControl()})
                    if (drawer && drawer->GetVisibilityState() <= UIDrawerVisibilityState::Hidden &&
                        !(drawer == hud->GetInventoryControl() && hud->GetInventoryControl()->IsStorageOpen()))
                        drawer->node->SetActive(false);
            StopRoutine(layingOutAnew);
            layingOutAnew = StartRoutine(LayOutAnew());
        });
    OnUICreation();
}

void RootUI::OnUICreation() {
    PlayerData::vipAmountChangedNew.Add(this, [](const std::string& playerId) {
        if (PlayerNamesManager* names = ControllerHelper::playerNamesManager) names->SetVIPColorInName(playerId);
    });
    ScoreBoardResultsUI::ResetLocalTime();
    ScoreBoardResultsUI::UpdateScores();
    if (BrindleInputField::IsOpen()) BrindleInputField::Close();
    BrindleInputField::ClearData();
}

void RootUI::MakeAll() {
    uiWidth = int(Window::Size().x);
    uiHeight = int(Window::Size().y);
    parentForMenus = node;
    MakeTapAndHold();
    MakeBlackVeils();
    for (const WorldScreensListener& listener : Listeners())
        if (listener.made) listener.made();
    MakeFixtures();
    OnOrOffMenu(startUi);
}

// Rebuilds everything for a new window size, once the size has stopped changing. Open screens adapt by themselves; the
// rebuild waits until they are closed and their questions are answered.
Routine RootUI::LayOutAnew() {
    co_await Wait::RealSeconds(0.2);
    const PopupRequests& questions = *PopupRequests::OfScene();
    while (IsPlayingMinigame() || orderOfMenus.size() > 1 || !questions.IsEmpty() || IsAnyBlackVeilTweening() ||
           BrindleInputField::IsOpen() || InventoryControl::IsTradeOpen())
        co_await Wait::NextFrame();
    std::vector<Screen> notices;  // outside the stack
    for (const auto& [name, menu] : ourCachedMenus)
        if (menu && !menu->IsPartOfMenuStack() && menu->tweenState != MenuTweenState::Hidden) notices.push_back(name);
    const ScrolledLists items(*GetUIElementOfType<GameplayUI>()->inventoryControl->node);
    DestroyNotchBlackBorders();
    orderOfMenus.clear();
    ourCachedMenus.clear();
    while (node->ChildCount() > 0) DestroyNow(node->Children().back().get());
    tutorialBlackVeil = nullptr;
    ConfigData::slotSizeSetting = ScreenScale::VerifySlotSizeSetting(
        Settings::Device().GetInt(ConfigData::slotSizeSettingSaveKey, -1), int(Window::Size().y));
    MakeAll();
    for (const Screen notice : notices) OnOrOffMenu(notice);
    co_await Wait::EndOfFrame();  // no later: a screen that opens, or another resize, saves the drawers' positions
    const GameplayUI& display = *GetUIElementOfType<GameplayUI>();
    display.GetInventoryControl()->MoveToSavedPosition();
    display.GetChatControl()->MoveToSavedPosition();
    items.PutBack(*display.GetInventoryControl()->node);
    co_await Wait::NextFrame();          // until all have found the new display
    FreeSpaceController::ForceUpdate();  // shows the texts of signs again
}

void RootUI::OnDestroy() {
    for (const WorldScreensListener& listener : Listeners())
        if (listener.ended) listener.ended();
    BrindleInputField::ClearData();
    if (StaticPlayer::playerData) StaticPlayer::playerData->worldClientSpecialData = nullptr;
}

void RootUI::Update() {
    for (const auto& [menu, open] : std::exchange(wantedStates, {})) Want(menu, open);
    OpenWaiting();
    const PlayerData* player = StaticPlayer::playerData;
    if (!Input::WasPressed(Key::Escape) || !player || !player->HasCompletedIntroTutorial()) return;
    if (BrindleInputField::HasBackKey() || InputField::IsTyping()) return;
    if (DropDown::CloseOpenOne()) return;
    if (BaseMenuUI* topMost = GetMenufromCache(GetTopMostMenuItem())) topMost->HardwareBackButtonPressed();
}

// --- Opening and closing

BaseMenuUI* RootUI::GetMenufromCache(Screen menu) const {
    const auto found = ourCachedMenus.find(menu);
    return found == ourCachedMenus.end() ? nullptr : found->second.Get();
}

BaseMenuUI* RootUI::GenerateMenu(Screen menu) {
    if (BaseMenuUI* made = GetMenufromCache(menu)) return made;
    BaseMenuUI* made = Screens::Create(menu, parentForMenus, uiWidth, uiHeight);
    if (made) ourCachedMenus[menu] = made;
    return made;
}

void RootUI::Want(Screen name, bool open) {
    wantedStates.erase(name);
    if (!blackVeilGraphics.front()) return;  // the player hasn't entered the world yet
    const BaseMenuUI* menu = open ? GenerateMenu(name) : GetMenufromCache(name);
    if (!menu) return;
    if (IsTweening(*menu))
        wantedStates[name] = open;
    else if ((menu->tweenState == MenuTweenState::Visible) != open)
        OnOrOffMenu(name);
}

void RootUI::OnOrOffMenu(Screen menuToOnOrOff) {
    BaseMenuUI* menu = GenerateMenu(menuToOnOrOff);
    if (!menu) return;
    if (IsTweening(*menu)) return ReportTooManyAnimations();
    if (menu->tweenState == MenuTweenState::Visible) return Close(*menu);
    isGamePlayUIHidden = false;
    // Its lists may show other things now, so they start at the top. They keep their place only on the way back from a
    // screen that had replaced this one.
    for (ScrollView* list : menu->node->GetComponentsInChildren<ScrollView>(true)) list->ShowTop();
    menu->ShowMenu(false);
    PutOnTop(*menu);
    node->GetOrAddComponent<PopupRequests>()->NoteOpened(menuToOnOrOff);
    if (menu->DoesMenuNeedBlackVeil())
        ShowBlackVeil(false, menu->node->SiblingIndex(), menu->GetBlackVeilLayer(), TopMostVeilAlpha());
    menu->SetPlayerMenuStatusIcon(true);
}

void RootUI::Close(BaseMenuUI& menu) {
    const Screen below = orderOfMenus.size() >= 2 ? orderOfMenus[orderOfMenus.size() - 2] : Screen::None;
    menu.HideMenu(false);
    RemoveMenuFromOrder(menu);

    const BaseMenuUI* topMost = GetMenufromCache(GetTopMostMenuItem());
    const bool keepsVeil = below != Screen::None && topMost && topMost->DoesMenuNeedBlackVeil();
    if (keepsVeil) {
        const int layer = topMost->GetBlackVeilLayer(), place = topMost->node->SiblingIndex();
        if (VeilState(layer) == BlackVeilTweenState::Showing)
            PlaceVeil(layer, place);
        else
            ShowBlackVeil(true, place, layer, topMost->GetBlackVeilAlpha());
    }
    if (menu.DoesMenuNeedBlackVeil() && !(keepsVeil && menu.GetBlackVeilLayer() == topMost->GetBlackVeilLayer()) &&
        VeilState(menu.GetBlackVeilLayer()) != BlackVeilTweenState::Hiding)
        HideBlackVeil(false, menu.GetBlackVeilLayer());
    const bool isOnDisplay = GetTopMostMenuItem() == Screen::GameplayUI;
    menu.SetPlayerMenuStatusIcon(!isOnDisplay);
    // Brings back the bubble that opened it.
    if (WorldButtonsUI* bubbles = isOnDisplay ? ControllerHelper::worldButtonsUI.Get() : nullptr)
        bubbles->ForceUpdate();
}

void RootUI::SwapToMenu(Screen menuToHide, Screen menuToShow, bool forceKeepBlackVeil) {
    BaseMenuUI *shown = GenerateMenu(menuToShow), *hidden = GetMenufromCache(menuToHide);
    if (!shown) return;
    if (!hidden) return OnOrOffMenu(menuToShow);
    if (IsTweening(*hidden) || IsTweening(*shown)) return ReportTooManyAnimations();
    hidden->HideMenu(false);
    RemoveMenuFromOrder(*hidden);
    shown->ShowMenu(false);
    PutOnTop(*shown);
    node->GetOrAddComponent<PopupRequests>()->NoteOpened(menuToShow);
    shown->SetPlayerMenuStatusIcon(true);

    const int layer = shown->GetBlackVeilLayer(), oldLayer = hidden->GetBlackVeilLayer();
    const bool needsVeil =
        shown->DoesMenuNeedBlackVeil() || (forceKeepBlackVeil && VeilState(layer) != BlackVeilTweenState::Showing);
    if (needsVeil)
        ShowBlackVeil(false, shown->node->SiblingIndex(), layer, TopMostVeilAlpha());
    else if (VeilState(layer) != BlackVeilTweenState::Hiding)
        HideBlackVeil(false, layer);
    // Otherwise the hidden screen's layer would stay forever if no other screen uses it.
    if (hidden->DoesMenuNeedBlackVeil() && oldLayer != layer && !IsVeilLayerUsed(oldLayer))
        HideBlackVeil(false, oldLayer);
}

void RootUI::OnOrOffMenuWhenPossible(Screen menu) {
    if (std::find(waitingMenus.begin(), waitingMenus.end(), menu) == waitingMenus.end()) waitingMenus.push_back(menu);
    OpenWaiting();
}
void RootUI::OpenWaiting() {
    const bool isFree = GetTopMostMenuItem() == startUi && !InventoryControl::IsTradeOpen();
    if (!isFree || waitingMenus.empty() || IsMenuAnimating(waitingMenus.front())) return;
    const Screen next = waitingMenus.front();
    waitingMenus.pop_front();
    Open(next);
}

void RootUI::PutOnTop(BaseMenuUI& menu) {
    menu.node->SetSiblingIndex(parentForMenus->ChildCount() - 1);
    if (!menu.IsPartOfMenuStack()) return;
    std::erase(orderOfMenus, menu.screen);
    orderOfMenus.push_back(menu.screen);
}
void RootUI::RemoveMenuFromOrder(BaseMenuUI& menu) {
    if (menu.IsPartOfMenuStack()) std::erase(orderOfMenus, menu.screen);
}

// --- Questions

Screen RootUI::GetTopMostMenuItem() const { return orderOfMenus.empty() ? Screen::None : orderOfMenus.back(); }
bool RootUI::IsWorldOnTop() {
    const RootUI* root = ControllerHelper::rootUI;
    return root && root->GetTopMostMenuItem() == Screen::GameplayUI;
}
bool RootUI::DoesOrderOfMenusContain(Screen menu) const {
    return std::find(orderOfMenus.begin(), orderOfMenus.end(), menu) != orderOfMenus.end();
}
bool RootUI::IsMenuAnimating(Screen menu) const {
    const BaseMenuUI* made = GetMenufromCache(menu);
    return made && IsTweening(*made);
}
void RootUI::SetSiblingIndexOfElement(Screen menu, int index) {
    const BaseMenuUI* made = GetMenufromCache(menu);
    if (made && !made->IsPartOfMenuStack()) made->node->SetSiblingIndex(index);
}
bool RootUI::IsAnyStorageOpen() const {
    const Screen topMost = GetTopMostMenuItem();
    return topMost == Screen::ItemStorageUI || topMost == Screen::ItemDisplayBlockUI ||
           topMost == Screen::ItemGiftBoxUI;
}

// --- The heads-up display as a whole

void RootUI::ShowGamePlayUI() {
    GameplayUI* hud = GetUIElementOfType<GameplayUI>();
    if (!hud || orderOfMenus.empty()) return;
    hud->FadeMainUIButtons(1);
    hud->MoveUIDrawers(true);
    isGamePlayUIHidden = false;
}
