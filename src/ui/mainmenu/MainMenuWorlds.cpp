#include "ui/mainmenu/MainMenuWorlds.h"

#include <algorithm>

#include "base/Text.h"
#include "config/Limits.h"
#include "config/rules/WorldTypes.h"
#include "config/text/NameValidity.h"
#include "config/text/TextManager.h"
#include "engine/Engine.h"
#include "engine/scene/Clock.h"
#include "net/bson/BSONValue.h"
#include "net/client/ControllerHelper.h"
#include "net/client/NetworkClient.h"
#include "net/requests/NetStrings.h"
#include "net/requests/SessionRequests.h"
#include "ui/mainmenu/MainMenuLogic.h"
#include "ui/mainmenu/WorldGenerationPopupUI.h"

namespace {
const ScreenMaker<MainMenuWorlds> maker{Screen::MainMenuWorlds};
constexpr float pauseBeforeSearch = 0.5f, popInDuration = 0.15f, popInSpacing = 0.06f;

// The planets, from left to right; the hub stands in their middle.
struct Planet {
    const char* name;
    Screen page;
    const char* text;
};
constexpr Planet planets[] = {
    {"ActiveWorlds", Screen::MainMenuWorldsSubMenuActiveWorlds, "MAINMENU_ACTIVE_WORLDS"},
    {"RecentlyVisited", Screen::MainMenuWorldsSubMenuRecentlyVisited, "MAINMENU_RECENT_WORLDS"},
    {"Hub", Screen::None, "VANTORASTATION"},
    {"TopRated", Screen::MainMenuWorldsSubMenuWorldOfTheWeek, "MAINMENU_TOPRATED_WORLDS"},
    {"MyWorlds", Screen::MainMenuWorldsSubMenuMyWorlds, "MAINMENU_FAVORITE_WORLDS"},
};
constexpr Planet corners[] = {{"Help", Screen::MainMenuWorldsSubMenuHelp, nullptr},
                              {"Settings", Screen::MainMenuWorldsSubMenuSettings, nullptr}};

// What the server counts: players, or one of these.
struct KnownWorld {
    int count;
    const char *title, *state, *icon;
    bool join;  // else it can be made
};
constexpr KnownWorld existing{0, "JOIN_EXISTING_WORLD", "WORLD_EXISTING", "ui/misc/LockLockedSmall", true};
constexpr KnownWorld others[] = {
    {-1, "JOIN_DYNAMIC_WORLD", "WORLD_DYNAMIC", "ui/misc/DynamicWorld", true},
    {-2, "JOIN_PRIVATE_WORLD", "WORLD_PRIVATE", nullptr, true},
    {-3, "JOIN_NEW_WORLD", "WORLD_NEW", "ui/misc/LockOpenSmall", false},
};
const KnownWorld* KindOf(int count) {
    if (count >= 0) return &existing;
    const auto found =
        std::find_if(std::begin(others), std::end(others), [&](auto& each) { return each.count == count; });
    return found == std::end(others) ? nullptr : found;
}

std::string Text(const char* key) { return TextManager::GetLocalizedText(key); }

std::string WhyNot(const std::string& name, NameValidity validity) {
    if (name[0] >= '0' && name[0] <= '9') return Text("CANT_START_NUMBER");
    if (Contains(name, " ")) return Text("CANT_HAVE_SPACES");
    if (validity == NameValidity::ContainsIllegalChars) return Text("INVALID_SYMBOLS_WORLD");
    if (validity == NameValidity::Banned) return Text("NAME_IS_OFFENSIVE");
    return Text("INVALID_WORLD_NAME") + "!";
}
}  // namespace

void MainMenuWorlds::FindOwnComponents() {
    enterWorldInputField = FindComponent<InputField>("Contents/EnterWorld/Field");
    enterWorldInputField->startsAnew = true;
    enterWorldInputField->longest = WorldNameChecker::maxWorldNameLength;
    enterWorldInputField->ended.Add(this, [this](const std::string& text) { FinishEntry(text); });
    // Players at a keyboard don't know that they have to finish the line.
    enterWorldInputField->changed.Add(this, [this](const std::string&) { typingPause = pauseBeforeSearch; });
    enterWorldTitleLabel = FindComponent<Label>("Contents/EnterWorld/Title");
    statusLabel = FindComponent<Label>("Contents/EnterWorld/Status");
    statusIcon = FindComponent<Image>("Contents/EnterWorld/StatusIcon");
    buttonJoinWorld = OnClick("Contents/EnterWorld/Join", [this] { EnterWorldButtonClicked(false); });
    buttonCreateWorld = OnClick("Contents/EnterWorld/Create", [this] { EnterWorldButtonClicked(true); });
    for (const Planet& planet : planets) {
        const std::string path = std::string("Contents/Planets/") + planet.name;
        OnClick(path, [this, page = planet.page] { PlanetClicked(page); });
        FindComponent<Image>(path + "/Planet")->SetSprite(std::string("ui/menu/") + planet.name);
    }
    for (const Planet& corner : corners)
        OnClick(std::string("Contents/") + corner.name, [this, page = corner.page] { PlanetClicked(page); });
}

void MainMenuWorlds::SetLocalizedTexts() {
    SetLabel("Contents/EnterWorld/Join/Text", Text("JOIN"));
    SetLabel("Contents/EnterWorld/Create/Text", Text("CREATE"));
    SetLabel("Contents/EnterWorld/Field/Placeholder", ToLower(Text("ENTER_NAME")));
    for (const Planet& planet : planets)
        SetLabel(std::string("Contents/Planets/") + planet.name + "/Text", Text(planet.text));
    FinishEntry("");
}

// --- The name. It is looked up when the line is finished, and when the player stops typing.

void MainMenuWorlds::Update() {
    MainMenuPage::Update();
    if (typingPause > 0 && (typingPause -= Clock::deltaTime) <= 0) FinishEntry(enterWorldInputField->Text());
    if (worldSearchState == WorldSearchState::Searching) {
        const int dots = 1 + int(Clock::unscaledTime / 0.25) % 3;
        statusLabel->SetText(Text("LOADING") + std::string(std::size_t(dots), '.'));
    }
}

void MainMenuWorlds::FinishEntry(const std::string& text) {
    typingPause = 0;
    const std::string name(Trim(text));
    if (!name.empty() && name == selectedWorldName && worldSearchState != WorldSearchState::None) return;
    worldSearchState = WorldSearchState::None;
    const NameValidity validity = WorldNameChecker::Validate(name);
    Show(Text("WORLD_NAME") + ":", name.empty() || validity == NameValidity::Ok ? "" : WhyNot(name, validity));
    EnableEnterWorldButtons(false, false);
    if (!name.empty() && validity == NameValidity::Ok) SearchWorldByName(name);
}

void MainMenuWorlds::SearchWorldByName(const std::string& worldName) {
    selectedWorldName = worldName;
    worldSearchState = WorldSearchState::Searching;
    OutgoingMessages::MenuWorldLoadInfo(worldName);
    if (NetworkClient* network = ControllerHelper::networkClient)
        network->actionMainMenuUpdateLoadWorldInfo = {this,
                                                      [this](const BSONObject& info) { UpdateLoadWorldInfo(info); }};
}

void MainMenuWorlds::UpdateLoadWorldInfo(const BSONObject& worldInfo) {
    // The answer to a name that has been changed meanwhile; another one is on its way.
    const BSONValue* name = worldInfo.Find(NetStrings::WorldNameKey);
    if (name && name->stringValue() != ToUpper(selectedWorldName)) return;
    if (NetworkClient* network = ControllerHelper::networkClient) network->actionMainMenuUpdateLoadWorldInfo = {};
    worldSearchState = WorldSearchState::Done;
    const BSONValue* count = worldInfo.Find(NetStrings::Count);
    const KnownWorld* kind = count ? KindOf(count->int32Value()) : nullptr;
    if (!kind) {
        worldState = Text("ERROR_FAILED_TO_LOAD_WORLD") + "!";
        Show(Text("ERROR"), worldState);
        return EnableEnterWorldButtons(false, false);
    }
    worldState = Text(kind->state);
    std::string players;
    if (kind == &existing)
        players =
            FillIn(Text("PLAYERS_X"), {std::to_string(std::min(count->int32Value(), ConfigData::playerMaxAmount))});
    Show(Text(kind->title) + ":", players, kind->icon);
    EnableEnterWorldButtons(kind->join, !kind->join);
}

void MainMenuWorlds::Show(const std::string& title, const std::string& status, const char* icon) {
    enterWorldTitleLabel->SetText(title);
    statusLabel->SetText(status);
    statusIcon->node->SetActive(icon != nullptr);
    if (icon) statusIcon->SetSprite(icon);
}

void MainMenuWorlds::EnableEnterWorldButtons(bool join, bool create) {
    buttonJoinWorld->interactable = join;
    buttonCreateWorld->interactable = create;
}

// --- Into a world

void MainMenuWorlds::EnterWorldButtonClicked(bool showMenu) {
    if (!ShouldWeHandleButtonPress()) return;
    PlayButtonClick();
    MainMenuLogic* menu = MainMenuLogic::GetInstance();
    if (!showMenu) return menu->ClickJoinWorldFromMainMenu(selectedWorldName, worldState);
    WorldGenerationPopupUI::SetupValues(selectedWorldName, worldState);
    if (menu->CanShowPopup(Screen::WorldGenerationPopupUI)) menu->ShowPopup(Screen::WorldGenerationPopupUI);
}

void MainMenuWorlds::DailyBonusButtonClicked() {
    worldSearchState = WorldSearchState::None;
    MainMenuLogic::GetInstance()->ClickJoinWorldFromMainMenu(
        ConfigData::GetWorldNameFromWorldType(WorldType::VantoraStation), "");
}

void MainMenuWorlds::PlanetClicked(Screen page) {
    if (!ShouldWeHandleButtonPress()) return;
    PlayButtonClick();
    page == Screen::None ? DailyBonusButtonClicked() : MainMenuLogic::GetInstance()->ChangeToMenu(page);
}

void MainMenuWorlds::HardwareBackButtonPressed() { Engine::End(); }

// --- Showing: the page first, then its planets one after the other, from the middle

void MainMenuWorlds::DoVisualRefresh() {
    MainMenuPage::DoVisualRefresh();
    FindGameObject("Contents")->SetActive(true);
    for (const Planet& planet : planets)
        FindGameObject(std::string("Contents/Planets/") + planet.name)->SetActive(false);
    for (const Planet& corner : corners) FindGameObject(std::string("Contents/") + corner.name)->SetActive(false);
}

void MainMenuWorlds::ShowCompleted() {
    MainMenuPage::ShowCompleted();
    const auto isOpen = [](const Planet& each) { return each.page == Screen::None || Screens::IsBuilt(each.page); };
    const float scale = DisplayMetricsUtil::GetScale(DisplayMetricsUtil::UIElement::PlanetButton);
    for (int i = 0; i < int(std::size(planets)); i++)
        if (isOpen(planets[i]))
            PopIn(FindGameObject(std::string("Contents/Planets/") + planets[i].name), scale,
                  popInSpacing * float(std::abs(i - 2)));
    for (const Planet& corner : corners)
        if (isOpen(corner)) PopIn(FindGameObject(std::string("Contents/") + corner.name), scale, popInSpacing * 4);
}

void MainMenuWorlds::PopIn(Node* piece, float scale, float delay) {
    piece->SetLocalScale({globalHiddenScale, globalHiddenScale});
    piece->SetActive(true);
    Tweens::Scale(piece, {scale, scale}, popInDuration).With(Ease::BackOut).Delay(delay);
}

void MainMenuWorlds::HideCompleted() {
    MainMenuPage::HideCompleted();
    worldSearchState = WorldSearchState::None;
}
