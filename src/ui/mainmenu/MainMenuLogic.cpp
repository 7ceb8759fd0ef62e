/*
 * Builds the main menu's scene and runs it: creates the pages, bottom bar and popups, switches
 * between pages and handles going back. Awake finds the layout's fixed nodes, then Start makes the
 * screens and opens the start page. The screens live in ourCachedMenus, and GetMenu's null for an
 * absent one is what the other methods test before acting. A page change goes through
 * ChangeToMenu, which lets the current page leave first, and GoToPage, which swaps the two. A
 * resized window throws the screens away and makes them anew.
 */
#include "ui/mainmenu/MainMenuLogic.h"

#include <algorithm>

#include "audio/AudioManager.h"
#include "base/Log.h"
#include "base/Settings.h"
#include "config/Device.h"
#include "config/text/TextManager.h"
#include "engine/device/Input.h"
#include "engine/device/Window.h"
#include "engine/scene/Clock.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Canvas.h"
#include "net/client/ControllerHelper.h"
#include "net/client/LoadingScreenController.h"
#include "net/client/NetworkClient.h"
#include "net/client/SceneLoader.h"
#include "net/client/startup/Updater.h"
#include "net/requests/ShopRequests.h"
#include "player/record/PlayerData.h"
#include "player/record/StaticPlayer.h"
#include "ui/framework/BrindleInputField.h"
#include "ui/mainmenu/MainMenuBottomBar.h"
#include "ui/mainmenu/MainMenuPage.h"
#include "ui/mainmenu/MainMenuPoolManager.h"
#include "ui/mainmenu/PassingLand.h"

namespace {
void BuildScene() {
    Node::Create("Updater")->AddComponent<Updater>();
    Node* eye = Node::Create("Main Menu Camera");
    eye->tag = "MainCamera";
    const float height = Window::Size().y, edge = 0.03f;
    // The bar's share of the window's height less 0.03: for a height of 1000 and a bar of 150, the
    // ground is at 0.12.
    PassingLand::Create(eye, PassingLand::Hour::Evening)->groundAt =
        MainMenuBottomBar::HeightOn(int(height)) / height - edge;
    Canvas* canvas = Canvas::Create("MainMenuCanvas");
    Layouts::Load("MainMenu", canvas->node);
    // Added last, since its Awake looks up the canvas and the nodes of the loaded layout by name.
    Node::Create("MainMenuLogic")->AddComponent<MainMenuLogic>();
}
const SceneMaker sceneMaker{SceneLoader::mainMenuSceneName, BuildScene};

// A page has to be listed here to be created, to be hidden when a change interrupts its tween, and
// to be considered as an open world list.
constexpr Screen pages[] = {
    Screen::MainMenuNews,
    Screen::MainMenuPersonal,
    Screen::MainMenuWorlds,
    Screen::MainMenuWorldsSubMenuActiveWorlds,
    Screen::MainMenuWorldsSubMenuRecentlyVisited,
    Screen::MainMenuWorldsSubMenuWorldOfTheWeek,
    Screen::MainMenuWorldsSubMenuMyWorlds,
    Screen::MainMenuWorldsSubMenuHelp,
    Screen::MainMenuWorldsSubMenuEvents,
    Screen::MainMenuWorldsSubMenuSettings,
    Screen::MainMenuSocial,
    Screen::MainMenuShop,
};
constexpr Screen popups[] = {
    Screen::HelpPopupUI,
    Screen::InstructionPopupUI,
    Screen::PopupChangePasswordUI,
    Screen::BuyItempackUI,
    Screen::OpenItemPackUI,
    Screen::FreePrizeClaimPopupUI,
    Screen::PopupBuyMoreInventory,
    Screen::PopupBuyMoreGems,
    Screen::BluePopupUI,
    Screen::BluePopupUIForWarnings,
    Screen::OfflineMessagePopupUI,
    Screen::KickedFromWorldPopupUI,
    Screen::MainMenuReportPopupUI,
    Screen::WorldGenerationPopupUI,
    Screen::SimpleBluePopupUI,
    Screen::LimitedOfferMainMenuPopupUI,
    Screen::UpdateInfoMainMenuPopupUI,
    Screen::TermsPopupUI,
};
// Compares enum values, so it relies on the order in which Screen declares them: whatever stands
// between these two counts as a sub menu.
bool IsWorldsSubMenu(Screen screen) {
    return screen >= Screen::MainMenuWorldsSubMenuActiveWorlds && screen <= Screen::MainMenuWorldsSubMenuWorldOfTheWeek;
}
}  // namespace

MainMenuLogic* MainMenuLogic::GetInstance() {
    static Ref<MainMenuLogic> instance;
    // The scene is searched only while the kept reference is empty.
    if (!instance) instance = Scenes::FindComponent<MainMenuLogic>();
    return instance;
}

void MainMenuLogic::Awake() {
    ControllerHelper::Init();
    if (AudioManager* audio = ControllerHelper::audioManager) audio->ResetSFXMute();
    canvas = Scenes::FindByName("MainMenuCanvas");
    transformPopups = Layouts::Find(canvas, "MainMenu/Popups");
    popupsBlackVeil = BaseMenuUI::FindComponent<Image>(transformPopups, "BlackVeil");
    backButton = BaseMenuUI::FindComponent<Button>(canvas, "MainMenu/BackButton");
    backButton->clicked.Add(this, [this] { BackButtonClicked(); });
    previousSceneName = Scenes::ActiveName();
}

void MainMenuLogic::Start() {
    if (!StaticPlayer::playerData) {
        LogError("PlayerData was null on main menu start. Attempting to reload game by force.");
        if (NetworkClient* network = ControllerHelper::networkClient)
            network->DoHardReconnect(HardReconnectReason::PlayerDataNullMainMenu);
        // Ends before any screen is made, as the steps below, ShowStartPrompts among them,
        // dereference playerData.
        return;
    }
    mainMenuVisitTimesThisSession++;
    MainMenuPoolManager::MakePools(canvas);
    OpenStartPage();
    HideLoading();
    canvas->GetComponent<Canvas>()->resized.Add(this, [this](Vector2) {
        // Each resize restarts the wait: changes at 0, 0.1 and 0.15 seconds lead to a single
        // rebuild at about 0.35.
        StopRoutine(layingOutAnew);
        layingOutAnew = StartRoutine(LayOutAnew());
    });
    if (AudioManager* audio = ControllerHelper::audioManager) audio->PlayMainMenuMusic();
    allowWorldJoin = true;
    ShowStartPrompts();
}

void MainMenuLogic::OpenStartPage() {
    MakeScreens();
    HideBackButton();
    // Reset here because after a resize the page that was animating has been destroyed and can't
    // finish its change. For the same reason the player lands on the start page again.
    menuAnimating = false;
    ourCurrentUi = startUi;
    if (auto* bar = GetUIElementOfType<MainMenuBottomBar>()) {
        bar->AnimateShowBottomBar();
        bar->HighlightButtonAsSelected(startUi);
    }
    if (BaseMenuUI* first = GetMenu(ourCurrentUi)) first->ShowMenu(false);
}

// After the player has changed the window's size. While it changes, nothing is worth making.
Routine MainMenuLogic::LayOutAnew() {
    co_await Wait::RealSeconds(0.2);
    for (const auto& [name, menu] : ourCachedMenus)
        if (menu) DestroyNow(menu->node);
    ourCachedMenus.clear();
    // The veil isn't in ourCachedMenus, so it is destroyed on its own; otherwise each rebuild
    // would leave one more behind.
    DestroyNow(blackVeilGraphic->node);
    OpenStartPage();
}

void MainMenuLogic::MakeScreens() {
    const Vector2 screen = Window::Size();
    const auto make = [&](Screen name, Node* parent) {
        // Screens that aren't built, or whose creation gives null, get no entry, and GetMenu then
        // answers null for them.
        if (!Screens::IsBuilt(name)) return;
        if (BaseMenuUI* made = Screens::Create(name, parent, int(screen.x), int(screen.y))) ourCachedMenus[name] = made;
    };
    Node* content = Layouts::Find(canvas, "MainMenu/ContentArea");
    for (const Screen page : pages) make(page, content);
    make(Screen::MainMenuBottomBar, Layouts::Find(canvas, "MainMenu/BottomBar"));
    for (const Screen popup : popups) make(popup, transformPopups);

    blackVeilGraphic = CreatePiece("BlackVeil", transformPopups)->AddComponent<Image>();
    blackVeilGraphic->color = Color::FromBytes(16, 10, 24, 0);
    blackVeilGraphic->GetRectangle()->Fill();
    blackVeilGraphic->node->SetActive(false);
}

// At most one a visit, and none when another notice waits.
void MainMenuLogic::ShowStartPrompts() {
    OutgoingMessages::UpdateFreeItemPackAdTimer();
    // Read before EnableInfoPopups changes it: a visit that starts with popups disabled asks
    // nothing and merely enables them for later.
    const bool mayAsk = InfoPopupsEnabled() && StaticPlayer::playerData->HasCompletedIntroTutorial();
    EnableInfoPopups();
    if (!mayAsk || !GetMenu(Screen::MainMenuPersonal)) return;  // where both answers lead
    const bool needsName = StaticPlayer::playerData->nameChangeCounter == 0;
    // CheckSetEmailMessage records the level as asked, so it is called only when the name is
    // settled. Otherwise the question about the name would use up the one about the email.
    if (!needsName && !CheckSetEmailMessage()) return;
    const std::string key = needsName ? "SET_YOUR_NAME" : "SET_EMAIL";
    ShowGeneralMessage(key, TextManager::GetLocalizedText(key), TextManager::GetLocalizedText(key + "_LONG"), [this] {
        HideGeneralPopup();
        if (auto* bar = GetUIElementOfType<MainMenuBottomBar>()) bar->PersonalButtonClicked();
    });
}

// Once at each of these levels.
bool MainMenuLogic::CheckSetEmailMessage() {
    constexpr int levels[] = {1, 3, 6, 10, 15, 20};
    const PlayerData& player = *StaticPlayer::playerData;
    const std::string key = "AskedPlayerLevelIsEmailSetKey" + player.playerId;
    Settings& settings = Settings::Device();
    // With 3 stored, level 5 isn't in the list and gives false; level 6 gives true once and is
    // stored, so the next visit at 6 gives false. A player who passes 6 without a visit is asked
    // at 10. The default of -1 lets level 1 through, and the key holds the player's id, so
    // accounts on one device are counted apart.
    if (!StaticPlayer::email.empty() || settings.GetInt(key, -1) >= player.xpLevel ||
        std::find(std::begin(levels), std::end(levels), player.xpLevel) == std::end(levels))
        return false;
    settings.SetInt(key, player.xpLevel);
    settings.Save();
    return true;
}

void MainMenuLogic::OnPause(bool paused) {
    if (!paused || !BrindleInputField::IsOpen()) return;
    // Cleared before closing, so that the closing can't call back into the menu.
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
    // Any list that isn't fully hidden counts, even one still tweening. Its awaited replies are
    // dropped and the curtain that covered the wait is lifted.
    if (CheckSubWorldsMenuState()) {
        ClearWorldListReplies();
        HideLoading();
    }
    menuAnimating = true;
    // Null when the current screen is absent or isn't a MainMenuPage. There is then nothing to
    // animate out, and the next page is shown directly.
    auto* current = dynamic_cast<MainMenuPage*>(GetMenu(ourCurrentUi));
    current ? current->LeaveFor(menuToShow) : GoToPage(menuToShow);
}

void MainMenuLogic::GoToPage(Screen menuToShow) {
    // Hidden before ourCurrentUi is overwritten, which is the sole record of the page being left.
    if (BaseMenuUI* current = GetMenu(ourCurrentUi)) current->HideMenu(false);
    ourCurrentUi = menuToShow;
    if (BaseMenuUI* next = GetMenu(menuToShow)) next->ShowMenu(false);
}

void MainMenuLogic::CheckMenusTweeningState(Screen dontHideThis) {
    for (const Screen name : pages) {
        auto* page = dynamic_cast<MainMenuPage*>(GetMenu(name));
        if (page && name != dontHideThis && page->tweenState == MenuTweenState::Tweening) page->ForceHideInstantly();
    }
}

bool MainMenuLogic::CheckSubWorldsMenuState() const {
    return std::any_of(std::begin(pages), std::end(pages), [&](Screen name) {
        // The events and settings pages are left out even where their enum values fall within the
        // range of sub menus.
        const bool isList = IsWorldsSubMenu(name) && name != Screen::MainMenuWorldsSubMenuEvents &&
                            name != Screen::MainMenuWorldsSubMenuSettings;
        const BaseMenuUI* page = isList ? GetMenu(name) : nullptr;
        return page && page->tweenState != MenuTweenState::Hidden;
    });
}

// Late answers would fill a page that isn't shown any more.
void MainMenuLogic::ClearWorldListReplies() {
    NetworkClient* network = ControllerHelper::networkClient;
    if (!network) return;
    network->actionMainMenuActiveWorlds = {};
    network->actionMainMenuFavoritedWorlds = {};
    network->actionMainMenuRecentlyVisitedWorlds = {};
}

// --- Back

void MainMenuLogic::ShowBackButton() {
    // The notch widens the left margin only: at scale 1, a window 2000 wide with a factor of 0.05
    // puts the button at 150 instead of 50.
    const float notch = ConfigData::useGameplayUIOffset ? ConfigData::notchOffsetFactor * Window::Size().x : 0;
    backButton->node->rectangle->SetAnchoredPosition(Vector2{50 + notch, 50} * ScreenScale::globalScaleFactor());
    backButton->node->SetActive(true);
}
void MainMenuLogic::HideBackButton() { backButton->node->SetActive(false); }

void MainMenuLogic::BackButtonClicked() {
    const NetworkClient* network = ControllerHelper::networkClient;
    if (network && network->tryToJoinSuccess && network->tryToJoinFailed)
        return LogWarning("Cancel back button press, trying to enter a world.");
    const auto now = float(Clock::unscaledTime);
    // Clicks less than a second apart are dropped: after one at 10.0, one at 10.6 does nothing and
    // one at 11.0 counts. Unscaled time keeps this gap the same when the game's time is slowed or
    // stopped.
    if (!backButton->node->IsActive() || now - lastTimeClickedBackButton < 1) return;
    lastTimeClickedBackButton = now;
    if (CheckSubWorldsMenuState()) ClearWorldListReplies();
    BaseMenuUI::PlayButtonClick();
    if (IsWorldsSubMenu(ourCurrentUi)) ChangeToMenu(Screen::MainMenuWorlds);
    HideLoading();
}

void MainMenuLogic::Update() {
    if (Input::WasPressed(Key::Escape)) HandleBackKey();
}
void MainMenuLogic::HandleBackKey() {
    for (const auto& child : transformPopups->Children()) {
        BaseMenuUI* popup = child->IsActive() ? child->GetComponent<BaseMenuUI>() : nullptr;
        // The first active popup among the children takes the key, and the page below doesn't get
        // it. Returning at once also means the loop doesn't go on over children that the popup may
        // have changed.
        if (popup) return popup->HardwareBackButtonPressed();
    }
    if (BaseMenuUI* page = GetMenu(ourCurrentUi)) page->HardwareBackButtonPressed();
}

// --- The curtain

void MainMenuLogic::ShowLoading(const std::string& text, bool fullScreen, const std::string& worldName,
                                bool showBlackVeil) {
    // Without a world's name the text stands lower, under the page's title.
    const bool hasWorld = !worldName.empty();
    // A world's name turns the black veil on whatever showBlackVeil says; without a name, that
    // argument decides.
    LoadingScreenController::ShowLoading(text,
                                         {fullScreen, worldName, hasWorld ? 0.0f : 140.0f, hasWorld || showBlackVeil});
}
void MainMenuLogic::HideLoading() { LoadingScreenController::HideLoading(); }
