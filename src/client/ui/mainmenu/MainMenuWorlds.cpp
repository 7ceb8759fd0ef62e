#include "client/ui/mainmenu/MainMenuWorlds.h"

#include <cmath>

#include "base/EnumNames.h"
#include "base/Text.h"
#include "client/services/analytics/NimbusAnalyticsHelper.h"
#include "client/services/analytics/TutorialAnalytics.h"
#include "client/ui/mainmenu/DisplayMetricsUtil.h"
#include "client/ui/mainmenu/GiftButtons.h"
#include "client/ui/mainmenu/MainMenuLogic.h"
#include "engine/Engine.h"
#include "engine/draw/OptionalSprite.h"
#include "engine/scene/Clock.h"
#include "features/events/Events.h"
#include "model/config/Device.h"
#include "model/config/RemoteTuningVariables.h"
#include "model/config/rules/ItemPackCalendar.h"
#include "model/config/rules/WorldTypes.h"
#include "model/config/text/TextManager.h"
#include "model/player/PlayerData.h"
#include "model/player/StaticPlayer.h"
#include "model/requests/ShopRequests.h"

namespace {
const ScreenMaker<MainMenuWorlds> ENTRY{Screen::MainMenuWorlds};
constexpr float timeButtonsAppearPreDelay = 0.1f, timeButtonsAppearSpacing = 0.15f, popInDuration = 0.15f;

// The buttons that open another page.
struct PageButton {
    const char* path;
    Screen page;
};
constexpr PageButton pageButtons[] = {
    {"Contents/Planets/ActiveWorlds", Screen::MainMenuWorldsSubMenuActiveWorlds},
    {"Contents/Planets/RecentlyVisited", Screen::MainMenuWorldsSubMenuRecentlyVisited},
    {"Contents/Planets/TopRated", Screen::MainMenuWorldsSubMenuWorldOfTheWeek},
    {"Contents/Planets/MyWorlds", Screen::MainMenuWorldsSubMenuMyWorlds},
    {"Contents/BottomLeft/Help", Screen::MainMenuWorldsSubMenuHelp},
    {"Contents/BottomRight/Settings", Screen::MainMenuWorldsSubMenuSettings},
    {"Contents/TopLeft/Events", Screen::MainMenuWorldsSubMenuEvents},
};

// The planets' distances from the hub, in steps, and the waves in which they appear around it.
struct Planet {
    const char *name, *text;
    int steps, stepsWithLounge, wave;
};
constexpr Planet planets[] = {
    {"ActiveWorlds", "MAINMENU_ACTIVE_WORLDS", -2, -2, 2},
    {"RecentlyVisited", "MAINMENU_RECENT_WORLDS", -1, -1, 1},
    {"Hub", "VANTORASTATION", 0, 0, 0},
    {"Lounge", "WORLD_NAME_LOUNGE", 0, 1, 0},
    {"TopRated", "MAINMENU_TOPRATED_WORLDS", 1, 2, 1},
    {"MyWorlds", "MAINMENU_FAVORITE_WORLDS", 2, 3, 2},
};
std::string PathOf(const Planet& planet) { return std::string("Contents/Planets/") + planet.name; }

// The groups along the edges. Those in the corners pop in, the others keep their size.
struct Container {
    const char* path;
    float inward;  // the direction in which a notch pushes it
    float scale;
};
constexpr Container containers[] = {
    {"Contents/TopLeft", 1, 1},      {"Contents/TopRight", -1, 1},     {"Contents/MiddleLeft", 1, 0},
    {"Contents/MiddleRight", -1, 0}, {"Contents/BottomLeft", 1, 0.8f}, {"Contents/BottomRight", -1, 0.8f},
};

float PlanetScale() { return DisplayMetricsUtil::GetScale(DisplayMetricsUtil::UIElement::PlanetButton); }

void PopIn(Node* piece, float scale, int wave, float duration = popInDuration) {
    piece->SetLocalScale({BaseMenuUI::globalHiddenScale, BaseMenuUI::globalHiddenScale});
    piece->SetActive(true);
    Tweens::Scale(piece, {scale, scale}, duration)
        .With(Ease::BackOut)
        .Delay(timeButtonsAppearPreDelay + float(wave) * timeButtonsAppearSpacing);
}

void SetX(Node* piece, float x) { piece->rectangle->SetAnchoredPosition({x, piece->rectangle->AnchoredPosition().y}); }
}  // namespace

void MainMenuWorlds::FindOwnComponents() {
    FindNameEntry();
    FindEventButtons();
    for (const PageButton& each : pageButtons) OnClick(each.path, [this, each] { PageButtonClicked(each.page); });
    OnClick("Contents/Planets/Hub", &MainMenuWorlds::DailyBonusButtonClicked);
    OnClick("Contents/Planets/Lounge", &MainMenuWorlds::LoungeWorldButtonClicked);
    for (const Planet& planet : planets)
        FindComponent<Image>(PathOf(planet) + "/Planet")->SetSprite(std::string("ui/menu/") + planet.name);
    buttonHelpGlow = FindComponent<Image>("Contents/BottomLeft/Help/Glow");
    buttonHelpOutline = FindComponent<Image>("Contents/BottomLeft/Help/Outline");
}

void MainMenuWorlds::SetLocalizedTexts() {
    SetLabel("Contents/EnterWorld/Join/Text", Text("JOIN"));
    SetLabel("Contents/EnterWorld/Create/Text", Text("CREATE"));
    SetLabel("Contents/EnterWorld/Field/Placeholder", ToLower(Text("ENTER_NAME")));
    hintLabel->SetText(Text("ANY_NAME_IS_A_WORLD"));
    for (const Planet& planet : planets) SetLabel(PathOf(planet) + "/Text", Text(planet.text));
    ShowNothingKnown();
}

Vector2 MainMenuWorlds::SmallestSize() const { return Vector2{1900, 960} * PlanetScale(); }

void MainMenuWorlds::Start() {
    specialEventData->QueryForCurrentEvents();
    OutgoingMessages::QueryRediDoreShop();
    FindGameObject("Contents/Planets/Hub")->AddComponent<MainMenuDailyBonusButton>();
    if (StaticPlayer::playerData && StaticPlayer::playerData->nextWelcomeGiftClaimTime != DateTime::MinValue())
        SetupWelcomeGift();
    if (StaticPlayer::playerData && !StaticPlayer::playerData->HasCompletedIntroTutorial())
        TutorialAnalytics::Record(TutorialAnalytics::Step::EnterMainMenu);
}

void MainMenuWorlds::Update() {
    UpdateSearch();
    TakeKeys();
    if (buttonHelpGlow->node->IsActive()) AnimateHelpButton();
}

// --- Buttons

bool MainMenuWorlds::TakeButtonPress() {
    if (!ShouldWeHandleButtonPress()) return false;
    PlayButtonClick();
    return true;
}

void MainMenuWorlds::PageButtonClicked(Screen page) {
    if (!TakeButtonPress()) return;
    if (page == Screen::MainMenuWorldsSubMenuEvents) SpecialEventMainMenuPopupUI::MainMenuSpecialEventDataUpdated();
    MainMenuLogic::GetInstance()->ChangeToMenu(page);
}

void MainMenuWorlds::DailyBonusButtonClicked() {
    if (!TakeButtonPress()) return;
    GiveUpSearch();
    MainMenuLogic::GetInstance()->ClickJoinWorldFromMainMenu(
        ConfigData::GetWorldNameFromWorldType(WorldType::VantoraStation));
}

void MainMenuWorlds::LoungeWorldButtonClicked() {
    if (!TakeButtonPress()) return;
    GiveUpSearch();
    std::string name = ConfigData::GetWorldNameFromWorldType(WorldType::Lounge);
    TextManager::GetWorldNameByLanguageSelection(name);
    MainMenuLogic::GetInstance()->ClickJoinWorldFromMainMenu(name);
}

void MainMenuWorlds::HardwareBackButtonPressed() { Engine::End(); }

// Without its highlight, the planet has its seasonal look, if there is a picture of that.
void MainMenuWorlds::SetDailyBonusAsHighlighted(bool active) {
    const std::string plain = "ui/menu/Hub";
    const Sprite* dressed = Sprites::FindOptional(
        plain + (active ? "Highlighted" : std::string(NameOf(ConfigData::GetCurrentThemeType()))));
    FindComponent<Image>("Contents/Planets/Hub/Planet")->sprite = dressed ? dressed : Sprites::Find(plain);
}

// --- Showing: the page first, then its planets, then the corners

void MainMenuWorlds::DoVisualRefresh() {
    MainMenuPage::DoVisualRefresh();
    if (specialEventData->HasSeenAllEvents()) buttonSpecialEventInfo->SetNotificationIcon(false);
    for (const Planet& planet : planets) FindGameObject(PathOf(planet))->SetActive(false);
    for (const Container& container : containers) FindGameObject(container.path)->SetActive(false);
    ScaleNameEntry();
}

void MainMenuWorlds::ShowCompleted() {
    MainMenuPage::ShowCompleted();
    PopInPlanets();
    PopInCorners();
    if (MainMenuLogic* menu = MainMenuLogic::GetInstance()) menu->HideBackButton();
    FinishEntry(TypedName());
}

void MainMenuWorlds::HideCompleted() {
    MainMenuPage::HideCompleted();
    GiveUpSearch();
}

void MainMenuWorlds::PopInPlanets() {
    const bool withLounge = ConfigData::ShowLoungeWorldInMainMenu(ConfigData::languageSelection);
    NimbusAnalyticsHelper::TrackLanguageSetting(ConfigData::languageSelection, withLounge);
    const float scale = PlanetScale(), step = (withLounge ? 312 : 390) * 0.95f * scale, hub = withLounge ? -156 : 0;
    for (const Planet& planet : planets) {
        const bool isLounge = std::string_view(planet.name) == "Lounge";
        if (isLounge && !withLounge) continue;
        Node* piece = FindGameObject(PathOf(planet));
        SetX(piece, hub + step * float(withLounge ? planet.stepsWithLounge : planet.steps));
        PopIn(piece, scale, planet.wave, isLounge ? 0.25f : popInDuration);
    }
}

void MainMenuWorlds::PopInCorners() {
    constexpr float margin = 32;
    for (const Container& container : containers) {
        Node* piece = FindGameObject(container.path);
        SetX(piece, container.inward * (margin + DisplayMetricsUtil::NotchWidth() / visibleScale));
        piece->SetActive(true);
        if (container.scale > 0) PopIn(piece, container.scale * PlanetScale(), 4);
    }
    for (MainMenuSpecialEventButton* button : buttonSpecialEventWorld)
        button->node->SetActive(button->CanBeEnabled(StaticPlayer::currentWorldRandomEvents));

    const bool hasNewHelp = StaticPlayer::IsHelpNotificationRequired();
    buttonHelpGlow->node->SetActive(hasNewHelp);
    buttonHelpOutline->node->SetActive(hasNewHelp);
}

// Rays turn behind it, and once a second a ring widens and fades.
void MainMenuWorlds::AnimateHelpButton() {
    buttonHelpGlow->node->SetLocalRotation(float(std::fmod(Clock::time * double(defaultUIRotationSpeed), 360)));
    const auto grown = float(std::fmod(Clock::time, 1));
    buttonHelpOutline->GetRectangle()->SetSize(Vector2{100, 100} * (1 + grown));
    buttonHelpOutline->SetAlpha(1 - grown);
}
