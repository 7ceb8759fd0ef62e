// The main menu: its pages, its popups and their veil, and the way from here into a world.
//
// Bodies: MainMenuLogic.cpp (start, pages, back), MainMenuPopups.cpp (veil and popups), JoinFromMainMenu.cpp.
#pragma once
#include <map>
#include <vector>

#include "engine/tween/Tween.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "ui/framework/BaseMenuUI.h"
#include "ui/popups/PopupEvents.h"
#include "world/model/WorldEnums.h"

class BluePopupUI;
class BluePopupUIForWarnings;
enum class WorldJoinResult : std::uint8_t;

class MainMenuLogic : public Component {
public:
    static MainMenuLogic* GetInstance();  // null outside the main menu

    static constexpr Screen startUi = Screen::MainMenuWorlds;
    static constexpr float timeMenuTransition = 0.2f;
    inline static int mainMenuVisitTimesThisSession = 0;
    inline static bool allowWorldJoin = true;
    inline static std::string previousSceneName;

    Screen ourCurrentUi = Screen::None;
    bool menuAnimating = false;  // from a page change until the new page is shown

    // What has to be told first keeps the questions of the next visit away.
    static void DisableInfoPopupsThisTime() { dontShowInfoPopups = true; }
    static void EnableInfoPopups() { dontShowInfoPopups = false; }
    static bool InfoPopupsEnabled() { return !dontShowInfoPopups; }

    // --- Pages
    void ChangeToMenu(Screen menuToShow);  // nothing happens while that page isn't built
    void GoToPage(Screen menuToShow);      // what a page calls that has put its things away
    Screen GetCurrentMenu() const { return ourCurrentUi; }
    bool MenuIsAnimating() const { return menuAnimating; }
    void SetMenuAnimating(bool value) { menuAnimating = value; }
    void CheckMenusTweeningState(Screen dontHideThis = Screen::None);  // ends the moves of the other pages
    bool CheckSubWorldsMenuState() const;                              // a list of worlds is open
    BaseMenuUI* GetMenu(Screen menu) const;
    template <class T>
    T* GetUIElementOfType() const {
        for (const auto& [name, menu] : ourCachedMenus)
            if (T* found = dynamic_cast<T*>(menu.Get())) return found;
        return nullptr;
    }

    void ShowBackButton();
    void HideBackButton();
    void BackButtonClicked();

    // --- The veil, under the popup that asks for it (MainMenuPopups.cpp)
    void ShowBlackVeil(bool instantShow, int siblingIndex);
    void HideBlackVeil(bool instantHide);  // stays while another open popup needs it
    Image* GetBlackVeil() const { return blackVeilGraphic; }
    bool IsBlackVeilTweening() const { return blackVeilUITween.IsRunning(); }
    void BringElementInFrontOfBlackVeil(Node* targetElement);
    void BringElementInFrontOfBlackVeilPermanently(Node* targetElement);
    void ReturnElementBehindBlackVeil();

    // --- Popups. A request is dropped while the veil is up or the popup is still closing; then these give null.
    BluePopupUI* ShowGeneralPopup(const std::string& analyticsKey, const std::string& title, const std::string& message,
                                  const std::string& positiveButtonText, const std::string& negativeButtonText,
                                  PopupMode mode, PopupEvent positiveEvent = {}, PopupEvent negativeEvent = {},
                                  float okTimer = 0);  // its texts may be keys
    // On the layer above the pages; with its veil it also darkens the other popups there.
    void ShowGeneralMessage(const std::string& analyticsKey, const std::string& title, const std::string& message,
                            PopupEvent positiveEvent = {}, bool mainMenuBlackVeil = false);
    void HideGeneralPopup();
    BaseMenuUI* ShowPopup(Screen popup);  // any other, filled by the caller
    void HidePopup(Screen popup);         // and its veil
    bool CanShowPopup(Screen popup) const;
    BluePopupUIForWarnings* ShowGeneralPopupForBans(const std::string& title, const std::string& reasonForBan);
    BluePopupUIForWarnings* ShowGeneralPopupForWarnings(const std::string& reasonForWarning);
    void HideGeneralPopupForWarnings() { HidePopup(Screen::BluePopupUIForWarnings); }

    static void ShowLoading(const std::string& text = "", bool fullScreen = true, const std::string& worldName = "",
                            bool showBlackVeil = true);
    static void HideLoading();

    // --- Into a world (JoinFromMainMenu.cpp)
    std::string selectedWorldName, selectedWorldState;
    void ClickJoinWorldFromMainMenu(const std::string& worldName, const std::string& worldState,
                                    BasicWorldBiome biome = BasicWorldBiome::Forest);
    void JoinRandomWorldFromMainMenu();
    void TryToJoinFail(WorldJoinResult result);
    void ActualEnterWorld();
    void GoToPlanet(const std::string& worldName);

    void Awake() override;
    void Start() override;
    void Update() override;
    void OnPause(bool paused) override;

private:
    void OpenStartPage();
    void MakeScreens();
    Routine LayOutAnew();
    void ShowStartPrompts();
    static bool CheckSetEmailMessage();
    void ClearWorldListReplies();
    void HandleBackKey();
    void PutBlackVeilHome();
    void FadeBlackVeil(float alpha, bool instant);
    BluePopupUIForWarnings* ShowWarnings(const std::string& title, const std::string& body, const std::string& top,
                                         const std::string& bottom, const char* button);
    bool MayJoinFrom(std::initializer_list<Screen> pages);
    void WaitForJoin();

    inline static bool dontShowInfoPopups = false;
    RoutineHandle layingOutAnew;
    std::map<Screen, Ref<BaseMenuUI>> ourCachedMenus;
    Ref<Node> canvas, transformPopups;
    Ref<Image> popupsBlackVeil, blackVeilGraphic;
    Ref<Button> backButton;
    float lastTimeClickedBackButton = -10;
    Tween blackVeilUITween;
    Ref<Node> blackVeilFrontElement;
    int originalBlackVeilFrontElementIndex = 0;
};
