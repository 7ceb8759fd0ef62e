// The menu's first page: type a world's name and join it, or make a new world; planets lead to lists of worlds.
//
// Its functions are split by topic: MainMenuWorlds.cpp (the page, its planets and corners), WorldNameEntry.cpp,
// WorldsPageEvents.cpp.
#pragma once
#include <vector>

#include "base/Time.h"
#include "client/ui/mainmenu/MainMenuPage.h"
#include "engine/ui/Image.h"
#include "engine/ui/InputField.h"
#include "model/world/WorldEnums.h"

class BSONObject;
class MainMenuSpecialEventButton;
class MainMenuSpecialEventData;
class MainMenuSpecialEventInfoButton;
struct WorldLookup;

enum class WorldSearchState : std::uint8_t { None, Searching, Done };
enum class WayIntoWorld : std::uint8_t { None, Join, Create, Any };
enum class TutorialBotMainMenuState : std::uint8_t { None, EmptyField, ExistingName, NewWorld };

class MainMenuWorlds : public MainMenuPage {
public:
    // --- The name (WorldNameEntry.cpp)
    const std::string& TypedName() const { return enterWorldInputField->Text(); }
    void SetTypedName(const std::string& text);  // as if the player had typed and finished it
    void SearchWorldByName(const std::string& worldName);
    void UpdateLoadWorldInfo(const BSONObject& worldInfo);  // the server's answer
    void EnterWorldButtonClicked(bool showMenu);            // with the choice of a new world's biome, or at once

    // The tutorial's step in the menu: everything but the name entry is dark, and a bot says what to do.
    static bool IsGuided();
    void ActivateTutorialMainMenuPhase();

    // --- Worlds with fixed names
    void DailyBonusButtonClicked();  // the hub
    void LoungeWorldButtonClicked();
    void SetDailyBonusAsHighlighted(bool active);

    // --- Events and gifts (WorldsPageEvents.cpp); the event data calls these when it has changed
    void SetupEventButtons(const std::vector<WorldRandomEventType>& currentEvents,
                           const std::vector<DateTime>& eventEndTimes);
    void MainMenuFakeEventDataUpdated(const std::vector<WorldFakeRandomEventType>* serverFakeEvents);
    void HighlightSpecialEventInfoButtonForNewEvent();
    bool IsWorldRandomEventActive(WorldRandomEventType event) const;
    void SetupWelcomeGift();
    void SetupXmasCalendar();

    void FindOwnComponents() override;
    void SetLocalizedTexts() override;
    void DoVisualRefresh() override;
    void HardwareBackButtonPressed() override;
    void Start() override;
    void Update() override;

protected:
    Vector2 SmallestSize() const override;
    void ShowCompleted() override;
    void HideCompleted() override;

private:
    void FindNameEntry();
    void ScaleNameEntry();
    void UpdateSearch();
    void TakeKeys();
    void StartTyping();
    void FinishEntry(const std::string& text);
    void GiveUpSearch();
    void ShowNothingKnown();
    void Show(const WorldLookup& lookup, const std::string& status = "");
    bool CanEnter() const { return buttonJoinWorld->interactable || buttonCreateWorld->interactable; }
    void EnterChosenWorld();
    void EnterWhenKnown(WayIntoWorld way);
    void LetBotSay(TutorialBotMainMenuState state);

    bool TakeButtonPress();
    void PageButtonClicked(Screen page);
    void PopInPlanets();
    void PopInCorners();
    void AnimateHelpButton();

    void FindEventButtons();
    void SpecialEventButtonClicked(const MainMenuSpecialEventButton& button);

    Ref<Node> groupEnterWorld;
    Ref<InputField> enterWorldInputField;
    Ref<Label> enterWorldTitleLabel, statusLabel, hintLabel;
    Ref<Image> enterWorldBackground, statusIcon;
    Ref<Button> buttonJoinWorld, buttonCreateWorld;
    std::string selectedWorldName;  // the last that was looked up, as typed
    WorldSearchState worldSearchState = WorldSearchState::None;
    WayIntoWorld wish = WayIntoWorld::None;  // the button pressed before the server's answer, which then presses it
    float typingPause = 0;                   // seconds until the typed name is looked up; 0 while nothing is typed
    float searchTime = 0;                    // seconds since it was
    bool wantsKeyboard = false;
    bool isUntouched = false;  // the field has the keyboard, and the player hasn't used it yet

    TutorialBotMainMenuState currentTutorialBotMainMenuState = TutorialBotMainMenuState::None;

    Ref<Image> buttonHelpGlow, buttonHelpOutline;
    Ref<MainMenuSpecialEventData> specialEventData;
    Ref<MainMenuSpecialEventInfoButton> buttonSpecialEventInfo;
    std::vector<Ref<MainMenuSpecialEventButton>> buttonSpecialEventWorld;
};
