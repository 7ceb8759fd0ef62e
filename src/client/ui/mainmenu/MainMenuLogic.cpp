#include "client/ui/mainmenu/MainMenuLogic.h"

#include <algorithm>

#include "base/Log.h"
#include "client/audio/AudioManager.h"
#include "client/session/ControllerHelper.h"
#include "client/session/LoadingScreenController.h"
#include "client/session/NetworkClient.h"
#include "client/session/SceneLoader.h"
#include "client/session/startup/LoadingScreen.h"
#include "client/session/startup/Updater.h"
#include "client/ui/framework/BrindleInputField.h"
#include "client/ui/framework/MadeAnew.h"
#include "client/ui/mainmenu/DisplayMetricsUtil.h"
#include "client/ui/mainmenu/MainMenuBottomBar.h"
#include "client/ui/mainmenu/MainMenuPage.h"
#include "client/ui/mainmenu/MainMenuPoolManager.h"
#include "client/ui/mainmenu/MainMenuWorlds.h"
#include "client/ui/mainmenu/PassingLand.h"
#include "client/ui/popups/QueuedPopupUI.h"
#include "client/ui/widgets/DropDown.h"
#include "engine/device/Input.h"
#include "engine/device/Window.h"
#include "engine/scene/Clock.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/InputField.h"
#include "model/config/text/TextManager.h"
#include "model/player/PlayerData.h"
#include "model/player/StaticPlayer.h"

namespace {
void BuildScene() {
    Node::Create("Updater")->AddComponent<Updater>();
    Node* eye = Node::Create("Main Menu Camera");
    eye->tag = "MainCamera";
    PassingLand::Create(eye, PassingLand::Hour::Evening);
    Canvas* canvas = Canvas::Create("MainMenuCanvas");
    Layouts::Load("MainMenu", canvas->node);
    Node::Create("MainMenuLogic")->AddComponent<MainMenuLogic>();
}
const SceneMaker ENTRY{SceneLoader::mainMenuSceneName, BuildScene};

constexpr Screen tabPages[] = {Screen::MainMenuNews, Screen::MainMenuPersonal, Screen::MainMenuShop,
                               Screen::MainMenuSocial, Screen::MainMenuWorlds};
// These open from the worlds page, and the back button returns there.
constexpr Screen subPages[] = {
    Screen::MainMenuWorldsSubMenuActiveWorlds,   Screen::MainMenuWorldsSubMenuRecentlyVisited,
    Screen::MainMenuWorldsSubMenuWorldOfTheWeek, Screen::MainMenuWorldsSubMenuMyWorlds,
    Screen::MainMenuWorldsSubMenuHelp,           Screen::MainMenuWorldsSubMenuEvents,
    Screen::MainMenuWorldsSubMenuSettings,
};
constexpr Screen popups[] = {
    Screen::HelpPopupUI,
    Screen::InstructionPopupUI,
    Screen::PopupChangePasswordUI,
    Screen::BuyItempackUI,
    Screen::OpenItemPackUI,
    Screen::FreePrizeClaimPopupUI,
    Screen::CustomIconPurchaseUI,
    Screen::PopupBuyMoreGems,
    Screen::PopupUI,
    Screen::BluePopupUI,
    Screen::BluePopupWithIconUI,
    Screen::BluePopupUIForWarnings,
    Screen::SliderUI,
    Screen::SimpleInputUI,
    Screen::WarningPopupUI,
    Screen::WallOfTextPopupUI,
    Screen::GenericClaimPopupUI,
    Screen::OfflineMessagePopupUI,
    Screen::KickedFromWorldPopupUI,
    Screen::MainMenuReportPopupUI,
    Screen::WorldGenerationPopupUI,
    Screen::SimpleBluePopupUI,
    Screen::LimitedOfferMainMenuPopupUI,
    Screen::UpdateInfoMainMenuPopupUI,
    Screen::TermsPopupUI,
    Screen::MainMenuAccountPopup,
    Screen::LanguageSelectUI,
};
}  // namespace

MainMenuLogic* MainMenuLogic::GetInstance() {
    static Ref<MainMenuLogic> instance;
    if (!instance) instance = Scenes::FindComponent<MainMenuLogic>();
    return instance;
}

void MainMenuLogic::Awake() {
    ControllerHelper::Init();
    AudioManager::Tell(&AudioManager::ResetSFXMute);
    if (!LoadingScreenController::GetInstance()) LoadingScreen::Create();
    canvas = Scenes::FindByName("MainMenuCanvas");
    transformPopups = Layouts::Find(canvas, "MainMenu/Popups");
    blackVeilGraphic = BaseMenuUI::FindComponent<Image>(transformPopups, "BlackVeil");
    popupsBlackVeil = BaseMenuUI::FindComponent<Image>(transformPopups, "PopupsBlackVeil");
    backButton = BaseMenuUI::FindComponent<Button>(canvas, "MainMenu/BackButton");
    backButton->clicked.Add(this, [this] { BackButtonClicked(); });
}

void MainMenuLogic::Start() {
    if (!StaticPlayer::playerData) {
        LogError("PlayerData was null on main menu start. Attempting to reload game by force.");
        if (NetworkClient* network = ControllerHelper::networkClient)
            network->DoHardReconnect(HardReconnectReason::PlayerDataNullMainMenu);
        return;
    }
    // Visits during the tutorial don't count: the first one after it asks newcomers for their name.
    if (StaticPlayer::playerData->HasCompletedIntroTutorial()) mainMenuVisitTimesThisSession++;
    MainMenuPoolManager::MakePools(canvas);
    MakeScreens();
    HideLoading();
    GetUIElementOfType<MainMenuWorlds>()->SetTypedName(LastJoinedWorld());
    canvas->GetComponent<Canvas>()->resized.Add(this, [this](Vector2) {
        StopRoutine(layingOutAnew);
        layingOutAnew = StartRoutine(LayOutAnew());
    });
    AudioManager::Tell(&AudioManager::PlayMainMenuMusic);
    allowWorldJoin = true;
    ShowStartPrompts();
}

// Makes the missing screens, hidden except for the bottom bar. The start page becomes the current one, but isn't shown
// yet.
void MainMenuLogic::MakeScreens() {
    const int width = int(Window::Size().x), height = int(Window::Size().y);
    const auto make = [&](Screen name, Node* parent) {
        if (ourCachedMenus.contains(name)) return;
        if (BaseMenuUI* made = Screens::Create(name, parent, width, height)) ourCachedMenus[name] = made;
    };
    make(Screen::MainMenuBottomBar, Layouts::Find(canvas, "MainMenu/BottomBar"));
    Node* content = Layouts::Find(canvas, "MainMenu/ContentArea");
    for (const Screen page : tabPages) make(page, content);
    for (const Screen page : subPages) make(page, content);
    make(Screen::AccountInfoLabel, content);
    for (const Screen popup : popups) make(popup, transformPopups);
    mainMenuBottomBar = GetUIElementOfType<MainMenuBottomBar>();

    constexpr float hiddenEdge = 0.03f;  // of the land's lowest blocks, behind the bar
    Scenes::FindByName("Main Menu Camera")->GetComponent<PassingLand>()->groundAt =
        MainMenuBottomBar::HeightOn(height) / float(height) - hiddenEdge;

    HideBackButton();
    menuAnimating = false;
    ourCurrentUi = startUi;
    ShowBottomBar();
}

void MainMenuLogic::ShowBottomBar() {
    mainMenuBottomBar->EnableButtonObjects();
    mainMenuBottomBar->HighlightButtonAsSelected(startUi);
    mainMenuBottomBar->AnimateShowBottomBar();
}

// Rebuilds the pages for a new window size, once the size has stopped changing. Open popups adapt by themselves. The
// page, the typed name and the place in a list are restored.
Routine MainMenuLogic::LayOutAnew() {
    co_await Wait::RealSeconds(0.2);
    const PopupRequests& questions = *PopupRequests::OfScene();
    while (!questions.IsEmpty()) {  // answers may belong to a page
        co_await Wait::NextFrame();
    }
    const std::string typedName = GetUIElementOfType<MainMenuWorlds>()->TypedName();
    const bool wasGuided = GetUIElementOfType<MainMenuWorlds>()->IsGuided();
    const Screen page = ourCurrentUi;
    const ScrolledLists lists(*GetMenu(page)->node);
    const std::vector<BaseMenuUI*> open = OpenPopups();
    const bool isVeiled = !open.empty() && blackVeilGraphic->node->IsActiveSelf();  // not if the popup is closing

    BlackVeilAnimation(0, true);
    std::erase_if(ourCachedMenus, [&open](const auto& each) {
        if (std::ranges::count(open, each.second.Get()) > 0) return false;
        if (each.second) DestroyNow(each.second->node);
        return true;
    });
    MakeScreens();
    ourCurrentUi = page;
    if (std::ranges::count(tabPages, page) > 0) mainMenuBottomBar->HighlightButtonAsSelected(page);

    auto* worlds = GetUIElementOfType<MainMenuWorlds>();
    if (wasGuided) worlds->ActivateTutorialMainMenuPhase();
    worlds->SetTypedName(typedName);
    ShowPlayerOn(page);
    menuAnimating = true;  // changing the page now would leave both on the screen
    ShowCurrentPage();
    if (isVeiled) {
        PutBlackVeilHome();
        ShowBlackVeil(true, 0);
    }
    do {  // lists are still being filled while the page appears
        co_await Wait::NextFrame();
        lists.PutBack(*GetMenu(page)->node);
    } while (GetMenu(page)->tweenState == MenuTweenState::Tweening);
}

void MainMenuLogic::OnPause(bool paused) {
    if (!paused || !BrindleInputField::IsOpen()) return;
    BrindleInputField::ClearCallbacks();
    BrindleInputField::Close();
}

// --- Pages

BaseMenuUI* MainMenuLogic::GetMenu(Screen menu) const {
    const auto found = ourCachedMenus.find(menu);
    return found == ourCachedMenus.end() ? nullptr : found->second.Get();
}

void MainMenuLogic::ChangeToMenu(Screen menuToShow) {
    if (menuToShow == ourCurrentUi || !GetMenu(menuToShow)) return;
    CheckMenusTweeningState();
    if (CheckSubWorldsMenuState()) HideLoading();
    menuAnimating = true;
    ShowPlayerOn(menuToShow);
    auto* current = dynamic_cast<MainMenuPage*>(GetMenu(ourCurrentUi));
    current ? current->LeaveFor(menuToShow) : GoToPage(menuToShow);
}

void MainMenuLogic::GoToPage(Screen menuToShow) {
    if (BaseMenuUI* current = GetMenu(ourCurrentUi)) current->HideMenu(false);
    ourCurrentUi = menuToShow;
    ShowCurrentPage();
}

void MainMenuLogic::ShowCurrentPage() {
    if (BaseMenuUI* page = GetMenu(ourCurrentUi)) page->ShowMenu(false);
}

void MainMenuLogic::CheckMenusTweeningState(Screen dontHideThis) {
    for (const Screen name : tabPages) {
        auto* page = dynamic_cast<MainMenuPage*>(GetMenu(name));
        if (page && name != dontHideThis && page->tweenState == MenuTweenState::Tweening) page->ForceHideInstantly();
    }
}

bool MainMenuLogic::CheckSubWorldsMenuState() const {
    return std::ranges::any_of(subPages, [&](Screen name) {
        const bool isList =
            name != Screen::MainMenuWorldsSubMenuEvents && name != Screen::MainMenuWorldsSubMenuSettings;
        const BaseMenuUI* page = isList ? GetMenu(name) : nullptr;
        return page && page->tweenState != MenuTweenState::Hidden;
    });
}

// --- Back

void MainMenuLogic::ShowBackButton() {
    const float scale = ScreenScale::globalScaleFactor();
    const Vector2 place = ourCurrentUi == Screen::MainMenuShop ? Vector2{15, 15} : Vector2{50, 13.4f};
    const float bar = MainMenuBottomBar::HeightOn(int(Window::Size().y));
    backButton->node->SetLocalScale({scale, scale});
    backButton->node->rectangle->SetAnchoredPosition(place + Vector2{DisplayMetricsUtil::NotchWidth(), bar});
    BaseMenuUI::FindComponent<Label>(backButton->node, "Text")->SetText(Text("BUTTON_BACK"));
    backButton->node->SetActive(true);
}
void MainMenuLogic::HideBackButton() { backButton->node->SetActive(false); }

void MainMenuLogic::BackButtonClicked() {
    const NetworkClient* network = ControllerHelper::networkClient;
    if (network && network->tryToJoinSuccess && network->tryToJoinFailed)
        return LogWarning("Cancel back button press, trying to enter a world.");
    const auto now = float(Clock::unscaledTime);
    if (!backButton->node->IsActive() || now - lastTimeClickedBackButton < 1) return;
    lastTimeClickedBackButton = now;
    BaseMenuUI::PlayButtonClick();
    if (std::ranges::count(subPages, ourCurrentUi) > 0) ChangeToMenu(Screen::MainMenuWorlds);
    HideLoading();
}

// --- Keys

BaseMenuUI* MainMenuLogic::ScreenForKeys() const {
    if (InputField::IsTyping()) return nullptr;
    const std::vector<BaseMenuUI*> open = OpenPopups();
    return open.empty() ? GetMenu(ourCurrentUi) : open.back();
}

void MainMenuLogic::Update() {
    for (const Screen popup : std::exchange(wantedPopups, {})) {
        const BaseMenuUI* menu = GetMenu(popup);
        if (menu && menu->tweenState != MenuTweenState::Visible) ShowPopup(popup);
    }
    BaseMenuUI* screen = ScreenForKeys();
    if (screen && Input::WasPressed(Key::Escape))
        DropDown::CloseOpenOne() ? void() : screen->HardwareBackButtonPressed();
}

void MainMenuLogic::LateUpdate() {
    if (blackVeilGraphic->IsActiveAndEnabled()) CoverScreenWithBlackVeil();
}
