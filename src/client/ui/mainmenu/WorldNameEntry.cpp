// The menu's main way into a world: the player types a name, the server says what it knows about that world, and one of
// two buttons leads there. The name is looked up when the line is finished, and when the player stops typing.
#include <algorithm>

#include "base/Text.h"
#include "client/services/analytics/MetriskAnalytics.h"
#include "client/services/analytics/TutorialAnalytics.h"
#include "client/session/LoadingScreenController.h"
#include "client/session/Reply.h"
#include "client/ui/mainmenu/DisplayMetricsUtil.h"
#include "client/ui/mainmenu/MainMenuBottomBar.h"
#include "client/ui/mainmenu/MainMenuLogic.h"
#include "client/ui/mainmenu/MainMenuWorlds.h"
#include "engine/device/Input.h"
#include "engine/scene/Clock.h"
#include "features/tutorial/Tutorial.h"
#include "model/bson/BSONValue.h"
#include "model/config/Limits.h"
#include "model/config/RemoteTuningVariables.h"
#include "model/config/text/NameValidity.h"
#include "model/config/text/TextManager.h"
#include "model/player/PlayerData.h"
#include "model/player/StaticPlayer.h"
#include "model/requests/NetStrings.h"
#include "model/requests/SessionRequests.h"

using TutorialAnalytics::Step;

// What is known of a name, and how the entry shows it.
struct WorldLookup {
    const char* title;  // a key
    const char* look;   // of the sign and the field
    const char* icon;
    WayIntoWorld way;
};

namespace {
Reply worldFound;  // or not: what the server knows about a name
const MessageTable ENTRY{{"MWli", Needs::Nothing, PassOn<worldFound>}};

using Way = WayIntoWorld;
constexpr WorldLookup unknown{"WORLD_NAME", "Disabled", nullptr, Way::None};
constexpr WorldLookup failed{"ERROR", "Disabled", nullptr, Way::None};
constexpr WorldLookup existing{"JOIN_EXISTING_WORLD", "Join", "ui/misc/WorldKnown", Way::Join};
constexpr WorldLookup dynamic{"JOIN_DYNAMIC_WORLD", "Dynamic", "ui/misc/DynamicWorld", Way::Join};
constexpr WorldLookup secluded{"JOIN_PRIVATE_WORLD", "Join", nullptr, Way::Join};
constexpr WorldLookup unmade{"JOIN_NEW_WORLD", "Create", "ui/misc/WorldNew", Way::Create};

// `count` is the number of players there, or a code.
const WorldLookup& LookupOf(const BSONValue* count) {
    if (!count || count->valueType() != BSONValue::ValueType::Int32) return failed;
    switch (count->int32Value()) {
        case -1: return dynamic;
        case -2: return secluded;
        case -3: return unmade;
        default: return count->int32Value() >= 0 ? existing : failed;
    }
}

std::string WhyNot(const std::string& name, NameValidity validity) {
    if (name[0] >= '0' && name[0] <= '9') return Text("CANT_START_NUMBER");
    if (Contains(name, " ")) return Text("CANT_HAVE_SPACES");
    if (validity == NameValidity::ContainsIllegalChars) return Text("INVALID_SYMBOLS_WORLD");
    if (validity == NameValidity::Banned) return Text("NAME_IS_OFFENSIVE");
    return Exclaimed(Text(validity == NameValidity::TooShort ? "WORLD_NAME_TOO_SHORT" : "INVALID_WORLD_NAME"));
}

bool IsInTutorial() { return StaticPlayer::playerData && !StaticPlayer::playerData->HasCompletedIntroTutorial(); }
void RecordInTutorial(Step step) {
    if (IsInTutorial()) TutorialAnalytics::Record(step);
}
}  // namespace

void MainMenuWorlds::FindNameEntry() {
    constexpr float pauseBeforeSearch = 0.5f;
    groupEnterWorld = FindGameObject("Contents/EnterWorld");
    enterWorldBackground = FindComponent<Image>(groupEnterWorld, "Sign");
    enterWorldTitleLabel = FindComponent<Label>(groupEnterWorld, "Title");
    statusLabel = FindComponent<Label>(groupEnterWorld, "Status");
    hintLabel = FindComponent<Label>(groupEnterWorld, "Hint");
    statusIcon = FindComponent<Image>(groupEnterWorld, "StatusIcon");
    buttonJoinWorld = OnClick("Contents/EnterWorld/Join", [this] { EnterWorldButtonClicked(false); });
    // The tutorial's step uses the veil, so the popup for choosing a biome can't open: the first world is a forest.
    buttonCreateWorld = OnClick("Contents/EnterWorld/Create", [this] { EnterWorldButtonClicked(!IsGuided()); });
    buttonJoinWorld->click.Add(this, [this](const PointerEvent&) { EnterWhenKnown(Way::Join); });
    buttonCreateWorld->click.Add(this, [this](const PointerEvent&) { EnterWhenKnown(Way::Create); });
    buttonJoinWorld->disabledSprite = buttonCreateWorld->disabledSprite = Sprites::Find("ui/menu/EnterDisabled");

    InputField* field = enterWorldInputField = FindComponent<InputField>(groupEnterWorld, "Field");
    field->startsAnew = true;
    field->longest = WorldNameChecker::maxWorldNameLength;
    field->down.Add(this, [this](const PointerEvent&) {
        if (std::exchange(isUntouched, false)) enterWorldInputField->SelectAll();
    });
    field->changed.Add(this, [this](const std::string&) {
        isUntouched = false;
        worldSearchState = WorldSearchState::None;
        typingPause = pauseBeforeSearch;
        Show(unknown);
    });
    field->submitted.Add(this, [this](const std::string&) { EnterChosenWorld(); });
    field->ended.Add(this, [this](const std::string& text) { FinishEntry(text); });
}

// On small screens the buttons grow more than their group.
void MainMenuWorlds::ScaleNameEntry() {
    using DisplayMetricsUtil::UIElement;
    const float group = DisplayMetricsUtil::GetScale(UIElement::EnterWorldGroup);
    const float buttons = DisplayMetricsUtil::GetScale(UIElement::EnterWorldButton) / group;
    const float aside = (IsSmallScreen() ? 300 : 226) / group;
    groupEnterWorld->SetLocalScale({group, group});
    for (const auto& [button, x] : {std::pair{buttonJoinWorld, -aside}, {buttonCreateWorld, aside}}) {
        button->node->SetLocalScale({buttons, buttons});
        button->node->rectangle->SetAnchoredPosition({x, button->node->rectangle->AnchoredPosition().y});
    }
}

// --- Typing

void MainMenuWorlds::StartTyping() {
    enterWorldInputField->TakeKeyboard();
    enterWorldInputField->SelectAll();
    isUntouched = true;
}

void MainMenuWorlds::SetTypedName(const std::string& text) {
    enterWorldInputField->SetText(text);
    FinishEntry(text);
}

void MainMenuWorlds::UpdateSearch() {
    if (typingPause > 0 && (typingPause -= Clock::deltaTime) <= 0) FinishEntry(TypedName());
    if (worldSearchState == WorldSearchState::Searching) {
        const auto dots = std::size_t(1 + int(searchTime / 0.25f) % 3);
        statusLabel->SetText(Text("LOADING") + std::string(dots, '.'));
        searchTime += Clock::deltaTime;
    }
}

// With a real keyboard, players can type at once, and again after each popup. That of a phone would cover the page.
void MainMenuWorlds::TakeKeys() {
    const MainMenuLogic* menu = MainMenuLogic::GetInstance();
    const BaseMenuUI* front = menu ? menu->ScreenForKeys() : nullptr;
    if (!front) return;
    if (front != this || tweenState != MenuTweenState::Visible || LoadingScreenController::IsLoading()) {
        wantsKeyboard = !Input::HasScreenKeyboard();
        return;
    }
    if (std::exchange(wantsKeyboard, false)) return StartTyping();
    // The field gets the keyboard a frame later, or it would read the key that was pressed for that.
    const bool isEnter = Input::WasPressed(Key::Enter);
    if (isEnter) EnterChosenWorld();
    wantsKeyboard =
        Input::WasPressed(Key::Tab) || (isEnter && !CanEnter() && wish == Way::None && !InputField::IsTyping());
}

void MainMenuWorlds::FinishEntry(const std::string& text) {
    typingPause = 0;
    const std::string name(Trim(text));
    if (name == selectedWorldName && (worldSearchState == WorldSearchState::Searching || CanEnter())) return;
    worldSearchState = WorldSearchState::None;
    Show(unknown);
    if (name.empty()) return;
    const NameValidity validity = WorldNameChecker::Validate(name);
    if (validity == NameValidity::Ok) return SearchWorldByName(name);
    statusLabel->SetText(WhyNot(name, validity));
    RecordInTutorial(Step::InvalidWorld);
}

// --- Asking the server

void MainMenuWorlds::SearchWorldByName(const std::string& worldName) {
    selectedWorldName = worldName;
    worldSearchState = WorldSearchState::Searching;
    wish = Way::None;
    searchTime = 0;
    OutgoingMessages::MenuWorldLoadInfo(worldName);
    worldFound = {this, [this](const BSONObject& info) { UpdateLoadWorldInfo(info); }};
}

void MainMenuWorlds::UpdateLoadWorldInfo(const BSONObject& worldInfo) {
    // An answer about a name that has been changed since would enable the wrong button.
    const BSONValue* name = worldInfo.Find(NetStrings::WorldNameKey);
    if (worldSearchState != WorldSearchState::Searching) return;
    if (name && !EqualsIgnoringCase(name->stringValue(), selectedWorldName)) return;
    worldFound = {};
    worldSearchState = WorldSearchState::Done;

    const BSONValue* count = worldInfo.Find(NetStrings::Count);
    const WorldLookup& lookup = LookupOf(count);
    std::string status;
    if (&lookup == &failed) status = Exclaimed(Text("ERROR_FAILED_TO_LOAD_WORLD"));
    if (&lookup == &existing) {
        const int players = std::min(count->int32Value(), ConfigData::playerMaxAmount);
        status = Text("PLAYERS_X", {std::to_string(players)});
    }
    Show(lookup, status);
    RecordInTutorial(&lookup == &unmade ? Step::NewWorld : Step::WorldExists);
    RecordInTutorial(Step::Input);
    const Way wanted = std::exchange(wish, Way::None);
    if (CanEnter() && (wanted == Way::Any || wanted == lookup.way)) EnterChosenWorld();
}

void MainMenuWorlds::GiveUpSearch() {
    if (std::exchange(worldSearchState, WorldSearchState::None) == WorldSearchState::Searching) ShowNothingKnown();
}

void MainMenuWorlds::ShowNothingKnown() { Show(unknown); }

void MainMenuWorlds::Show(const WorldLookup& lookup, const std::string& status) {
    enterWorldTitleLabel->SetText(Text(lookup.title) + (&lookup == &failed ? "" : ":"));
    statusLabel->SetText(status);
    hintLabel->node->SetActive(Trim(TypedName()).empty());
    statusIcon->node->SetActive(lookup.icon != nullptr);
    if (lookup.icon) statusIcon->SetSprite(lookup.icon);
    enterWorldBackground->SetSprite(std::string("ui/menu/Sign") + lookup.look);
    enterWorldInputField->GetComponent<Image>()->SetSprite(std::string("ui/menu/Field") + lookup.look);
    buttonJoinWorld->interactable = lookup.way == Way::Join && !IsGuided();  // the tutorial's lock needs a new world
    buttonCreateWorld->interactable = lookup.way == Way::Create;

    using enum TutorialBotMainMenuState;
    if (IsGuided())
        LetBotSay(lookup.way == Way::Join ? ExistingName : lookup.way == Way::Create ? NewWorld : EmptyField);
}

// --- Into the world

void MainMenuWorlds::EnterChosenWorld() {
    if (!CanEnter()) return EnterWhenKnown(Way::Any);
    (buttonJoinWorld->interactable ? buttonJoinWorld : buttonCreateWorld)->clicked.Call();
}

// A press of a button that is still disabled counts: it takes effect when the server has answered.
void MainMenuWorlds::EnterWhenKnown(WayIntoWorld way) {
    if (CanEnter()) return;
    FinishEntry(TypedName());
    if (worldSearchState == WorldSearchState::Searching) {
        wish = way;
    } else if (!Trim(TypedName()).empty()) {  // an invalid name, which can be corrected at once
        enterWorldInputField->ReleaseKeyboard();
        enterWorldInputField->TakeKeyboard();
    }
}

void MainMenuWorlds::EnterWorldButtonClicked(bool showMenu) {
    if (!TakeButtonPress()) return;
    MainMenuLogic* menu = MainMenuLogic::GetInstance();
    if (showMenu) {
        menu->ShowWorldGenPopup(selectedWorldName);
        return;
    }
    RecordInTutorial(Step::GoIntoWorld);
    if (buttonCreateWorld->interactable) MetriskAnalytics::TrackWorldCreated();
    menu->ClickJoinWorldFromMainMenu(selectedWorldName);
}

// --- The tutorial's step

bool MainMenuWorlds::IsGuided() { return IsInTutorial() && RemoteTuningVariables::useFullTutorial; }

void MainMenuWorlds::ActivateTutorialMainMenuPhase() {
    MainMenuLogic* menu = MainMenuLogic::GetInstance();
    menu->ShowBlackVeil(true, 0);
    menu->BringInFrontOfBlackVeil(groupEnterWorld);
    menu->mainMenuBottomBar->node->Parent()->SetSiblingIndex(0);  // behind this page, and so behind the veil
    LetBotSay(TutorialBotMainMenuState::EmptyField);
}

void MainMenuWorlds::LetBotSay(TutorialBotMainMenuState state) {
    constexpr int tutorialBotUIStep = 12;
    constexpr const char* sayings[] = {"", "TUTORIAL_CREATE_WORLD", "TUTORIAL_WORLD_NAME_TAKEN",
                                       "TUTORIAL_WORLD_NAME_OK"};
    if (std::exchange(currentTutorialBotMainMenuState, state) == state) return;
    Tutorial::SayInMenu(Text(sayings[int(state)]), tutorialBotUIStep, state != TutorialBotMainMenuState::ExistingName);
}
