// The main menu: its pages, its popups and their veil, and the way from here into a world.
//
// Its functions are split by topic: MainMenuLogic.cpp (start, pages, keys), StartPrompts.cpp, MainMenuVeil.cpp,
// MainMenuPopups.cpp, JoinFromMainMenu.cpp, MainMenuAccount.cpp.
#pragma once
#include <map>
#include <vector>

#include "client/ui/framework/BaseMenuUI.h"
#include "engine/tween/Tween.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "model/world/WorldEnums.h"

class MainMenuBottomBar;
enum class WorldJoinResult : std::uint8_t;

class MainMenuLogic : public Component {
public:
    static MainMenuLogic* GetInstance();  // null outside the main menu

    static constexpr Screen startUi = Screen::MainMenuWorlds;
    static constexpr float timeMenuTransition = 0.2f;
    static constexpr int updateInfoVersion = 92;  // of the popup about new features, which each player sees once
    inline static int mainMenuVisitTimesThisSession = 0;
    inline static bool allowWorldJoin = true;

    Screen ourCurrentUi = Screen::None;
    bool menuAnimating = false;  // from a page change until the new page is shown

    // A more important message can suppress the prompts of the next visit.
    static void DisableInfoPopupsThisTime() { dontShowInfoPopups = true; }
    static void EnableInfoPopups() { dontShowInfoPopups = false; }
    static bool InfoPopupsEnabled() { return !dontShowInfoPopups; }

    // --- Pages
    void ChangeToMenu(Screen menuToShow);
    void GoToPage(Screen menuToShow);  // called by a page that has finished putting its things away
    Screen GetCurrentMenu() const { return ourCurrentUi; }
    void CheckMenusTweeningState(Screen dontHideThis = Screen::None);  // finishes the animations of other tabs' pages
    bool CheckSubWorldsMenuState() const;                              // whether a list of worlds is open
    BaseMenuUI* GetMenu(Screen menu) const;
    template <class T>
    T* GetUIElementOfType() const {
        for (const auto& [name, menu] : ourCachedMenus)
            if (T* found = dynamic_cast<T*>(menu.Get())) return found;
        return nullptr;
    }
    Ref<MainMenuBottomBar> mainMenuBottomBar;

    void ShowBackButton();
    void HideBackButton();
    void BackButtonClicked();
    BaseMenuUI* ScreenForKeys() const;  // the topmost popup, or the page; null while the player is typing

    // --- The veil, under the popup that asks for it (MainMenuVeil.cpp)
    void ShowBlackVeil(bool instantShow, int siblingIndex);
    void HideBlackVeil(bool instantHide);  // stays while another open popup needs it
    Image* GetBlackVeil() const;           // the one below the topmost popup
    bool IsBlackVeilTweening() const { return blackVeilUITween.IsRunning(); }
    void BringInFrontOfBlackVeil(Node* targetElement);

    // --- Popups (MainMenuPopups.cpp).
    BaseMenuUI* ShowPopup(Screen popup);  // filled by the caller; if it is still closing, it opens again after that
    void ShowPopupOverOthers(Screen popup, bool darkensThem);
    void HidePopup(Screen popup);  // and its veil
    bool CanShowPopup(Screen popup) const;
    std::vector<BaseMenuUI*> OpenPopups() const;  // the lowest first

    // What staff have decided
    static void ShowGeneralPopupForBans(const std::string& title, const std::string& reasonForBan);
    static void ShowGeneralPopupForWarnings(const std::string& reasonForWarning);
    void ShowKickedFromWorldPopup(const std::string& title, const std::string& world);

    // While the veil is up, or the popup is still closing, these do nothing and return null.
    BaseMenuUI* ShowMainMenuReportPopup(const std::string& world);
    BaseMenuUI* ShowWorldGenPopup(const std::string& worldName);

    void ShowChangePasswordWindow() { ShowPopup(Screen::PopupChangePasswordUI); }

    static void ShowLoading(const std::string& text = "", bool fullScreen = true, const std::string& worldName = "",
                            bool showBlackVeil = true);
    static void HideLoading();

    // --- Into a world (JoinFromMainMenu.cpp)
    std::string selectedWorldName;
    void ClickJoinWorldFromMainMenu(const std::string& worldName, BasicWorldBiome biome = BasicWorldBiome::Forest);
    void JoinRandomWorldFromMainMenu();
    void TryToJoinFail(WorldJoinResult result);
    void ActualEnterWorld();
    void GoToPlanet(const std::string& worldName);
    static std::string LastJoinedWorld();  // from this menu, by this player, even in an earlier run

    // --- The account (MainMenuAccount.cpp)
    void OnUserNameUpdated(const std::string& value);
    void OnUserRecoveryEmailUpdated(const std::string& value);
    void UpdateAccountBar();
    void ShowPlayerOn(Screen page);  // shows the avatar, if the page has a place for it
    static void LogOut();

    void Awake() override;
    void OnEnable() override;
    void OnDisable() override;
    void Start() override;
    void Update() override;
    void LateUpdate() override;
    void OnPause(bool paused) override;

private:
    void MakeScreens();
    void ShowBottomBar();
    void ShowCurrentPage();
    Routine LayOutAnew();

    void ShowStartPrompts();
    bool ShowFirstPrompt(bool isBlocked);
    void AcceptTerms();
    bool CheckUpdateInfo();
    bool CheckLimitedOffer();
    bool CheckSetNameMessage();
    bool CheckSetEmailMessage();
    void AskToVisitPersonalPage(const std::string& key);

    void BlackVeilAnimation(float newAlpha, bool forced);
    void PutBlackVeilHome();
    void CoverScreenWithBlackVeil();
    void HideAndKeepVeil(Screen popup);

    bool MayJoinFrom(std::initializer_list<Screen> pages);
    void WaitForJoin();

    inline static bool dontShowInfoPopups = false;
    RoutineHandle layingOutAnew;
    std::map<Screen, Ref<BaseMenuUI>> ourCachedMenus;
    std::vector<Screen> wantedPopups;  // to open again once they have closed
    Ref<Node> canvas, transformPopups;
    Ref<Button> backButton;
    float lastTimeClickedBackButton = -10;

    Ref<Image> blackVeilGraphic, popupsBlackVeil;
    Tween blackVeilUITween;
};
