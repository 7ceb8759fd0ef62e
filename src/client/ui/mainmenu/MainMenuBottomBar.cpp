#include "client/ui/mainmenu/MainMenuBottomBar.h"

#include <algorithm>
#include <cmath>

#include "client/ui/mainmenu/MainMenuLogic.h"
#include "client/ui/mainmenu/SocialVideos.h"
#include "features/shop/Shop.h"
#include "model/config/text/TextManager.h"
#include "model/data/ItemPacks.h"
#include "model/player/PlayerData.h"
#include "model/player/StaticPlayer.h"

namespace {
const ScreenMaker<MainMenuBottomBar> ENTRY{Screen::MainMenuBottomBar};
constexpr float raisedBy = 50, smallText = 36, largeText = 48;

// From left to right.
struct TabKind {
    const char* name;
    Screen page;
    const char* text;
};
constexpr TabKind tabKinds[] = {
    {"News", Screen::MainMenuNews, "MAINMENU_TITLE_NEWS"},
    {"Personal", Screen::MainMenuPersonal, "MAINMENU_TITLE_ACCOUNT"},
    {"Worlds", Screen::MainMenuWorlds, "MAINMENU_TITLE_WORLDS"},
    {"Social", Screen::MainMenuSocial, "MAINMENU_TITLE_SOCIAL"},
    {"Shop", Screen::MainMenuShop, "MAINMENU_TITLE_SHOP"},
};
std::size_t IndexOf(Screen page) { return std::size_t(std::ranges::find(tabKinds, page, &TabKind::page) - tabKinds); }

bool IsEmailUnverified() { return !StaticPlayer::email.empty() && !StaticPlayer::emailVerified; }
bool AreThereNewPacks() { return !ItemPacks::newItemPacks.empty(); }

// In the order of the enumeration.
struct BadgeKind {
    const char* path;
    Screen page;
    bool (*isDueAtStart)();  // without it, only the page shows the badge
};
constexpr BadgeKind badgeKinds[] = {
    {"Badges/News", Screen::MainMenuNews, StaticPlayer::IsNewsNotificationRequired},
    {"Badges/Account", Screen::MainMenuPersonal, IsEmailUnverified},
    {"Badges/Social", Screen::MainMenuSocial, nullptr},
    {"Badges/LiveStream", Screen::MainMenuSocial, nullptr},
    {"Badges/FreeGems", Screen::MainMenuShop, Shop::HasVideoForGems},
    {"Badges/Shop", Screen::MainMenuShop, AreThereNewPacks},
};
}  // namespace

MainMenuBottomBar* MainMenuBottomBar::GetInstance() {
    const MainMenuLogic* menu = MainMenuLogic::GetInstance();
    return menu ? menu->mainMenuBottomBar.Get() : nullptr;
}

float MainMenuBottomBar::HeightOn(int screenHeight) {
    return std::floor(float(screenHeight) * (IsSmallScreen() ? 0.2f : 0.15f));
}

void MainMenuBottomBar::FindOwnComponents() {
    for (std::size_t i = 0; i < tabs.size(); i++) {
        const std::string name = tabKinds[i].name;
        Tab& tab = tabs[i];
        tab.button = OnClick(name, [this, page = tabKinds[i].page] { TabClicked(page); });
        if (tabKinds[i].page == Screen::MainMenuSocial && !SocialVideos::IsOffered()) tab.button->interactable = false;
        tab.background = FindComponent<Image>(name + "/Background");
        tab.icon = FindComponent<Image>(name + "/Background/Center/Icon");
        tab.label = FindComponent<Label>(name + "/Background/Text");
        if (!IsSmallScreen()) continue;
        tab.icon->node->SetLocalScale({1.3f, 1.3f});
        tab.label->node->SetLocalScale({1.3f, 1.3f});
    }
    for (std::size_t i = 0; i < marks.size(); i++) marks[i].image = FindComponent<Image>(badgeKinds[i].path);
    rectTransformShadowLeft = FindGameObject("ShadowLeft")->rectangle;
    rectTransformShadowRight = FindGameObject("ShadowRight")->rectangle;
}

void MainMenuBottomBar::SetLocalizedTexts() {
    for (std::size_t i = 0; i < tabs.size(); i++) tabs[i].label->SetText(Text(tabKinds[i].text));
}

void MainMenuBottomBar::SetupMenu(int width, int height) {
    const float scale = globalScaleFactor();
    node->SetLocalScale({scale, scale});
    node->rectangle->SetSize(Vector2{float(width), HeightOn(height)} / scale);
    node->rectangle->SetAnchoredPosition({0, outOfView * HeightOn(height)});
    node->SetActive(true);
    tweenState = MenuTweenState::Visible;
    DisableButtonObjects();
    for (std::size_t i = 0; i < marks.size(); i++)
        if (badgeKinds[i].isDueAtStart && badgeKinds[i].isDueAtStart()) ShowBadge(Badge(i));
}

void MainMenuBottomBar::SlideTo(float heights) {
    const float height = node->rectangle->Height() * node->LocalScale().y;
    menuTween.Drop();
    menuTween = Tweens::AnchoredPosition(node->rectangle, {0, heights * height}, 0.3f).With(Ease::QuintOut);
}

void MainMenuBottomBar::EnableButtonObjects() {
    for (const Tab& tab : tabs) tab.button->node->SetActive(true);
}
void MainMenuBottomBar::DisableButtonObjects() {
    for (const Tab& tab : tabs) tab.button->node->SetActive(false);
    rectTransformShadowLeft->node->SetActive(false);
    rectTransformShadowRight->node->SetActive(false);
}

// --- Choosing a tab

void MainMenuBottomBar::TabClicked(Screen page) {
    MainMenuLogic* menu = MainMenuLogic::GetInstance();
    if (!ShouldWeHandleButtonPress() || menu->menuAnimating || !menu->GetMenu(page)) return;
    menu->CheckMenusTweeningState(page);
    PlayButtonClick();

    if (page == Screen::MainMenuShop) {
        Shop::Open();
    } else {
        menu->HideBackButton();
        menu->ChangeToMenu(page);
        HighlightButtonAsSelected(page);
    }
    UpdateBadgesAfterTap(page);
}

void MainMenuBottomBar::HighlightButtonAsSelected(Screen page) {
    const std::size_t chosen = IndexOf(page);
    if (chosen == tabs.size()) return;
    for (std::size_t i = 0; i < tabs.size(); i++) {
        const bool isChosen = i == chosen;
        tabs[i].background->GetRectangle()->SetOffsets({}, {0, isChosen ? raisedBy : 0});
        tabs[i].background->SetSprite(isChosen ? "ui/tab-chosen" : "ui/tab");
        tabs[i].icon->SetSprite(std::string("ui/menu/") + tabKinds[i].name + (isChosen ? "-chosen" : ""));
        tabs[i].label->SetFontSize(isChosen ? largeText : smallText);
    }
    PlaceShadows(chosen);
    if (page == Screen::MainMenuShop)
        HideBadge(Badge::FreeGems);
    else if (Shop::HasVideoForGems())
        ShowBadge(Badge::FreeGems);
}

// The chosen tab casts a shadow on each neighbour. They are named after the neighbour's edge that they darken.
void MainMenuBottomBar::PlaceShadows(std::size_t chosen) {
    const auto place = [this](Rectangle* shadow, std::size_t edge) {
        const float x = float(edge) / float(tabs.size());
        shadow->SetAnchors({x, 0}, {x, 1});
        shadow->SetAnchoredPosition({});
        shadow->node->SetActive(edge > 0 && edge < tabs.size());
    };
    place(rectTransformShadowRight, chosen);
    place(rectTransformShadowLeft, chosen + 1);
}

// --- Badges

void MainMenuBottomBar::UpdateBadgesAfterTap(Screen page) {
    if (page == Screen::MainMenuNews) {
        HideBadge(Badge::News);
        if (PlayerData* player = StaticPlayer::playerData; StaticPlayer::IsNewsNotificationRequired())
            player->UpdateGenericVersion(GenericVersionType::News, player->currentNewsVersion);
    }
    if (page == Screen::MainMenuPersonal) HideBadge(Badge::Account);
    if (Mark& social = marks[std::size_t(Badge::Social)]; page == Screen::MainMenuSocial)
        social.hopping.Rest(social.image);  // its page hides it
    if (page == Screen::MainMenuShop)
        HideBadge(Badge::Shop);
    else if (AreThereNewPacks())
        ShowBadge(Badge::Shop);
}

void MainMenuBottomBar::ShowBadge(Badge badge) {
    Mark& mark = marks[std::size_t(badge)];
    if (!IsShown(badge)) mark.hopping.Show(mark.image);
}
void MainMenuBottomBar::HideBadge(Badge badge) {
    Mark& mark = marks[std::size_t(badge)];
    mark.hopping.Hide(mark.image);
}
