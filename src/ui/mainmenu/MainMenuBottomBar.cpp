/*
 * Fills the bar of five tabs from one table of names, pages, texts and news tests, and passes a
 * tap on to MainMenuLogic, which changes the page. FindOwnComponents must run before the other
 * methods, as it binds the buttons, labels and badges they use. SetupMenu then sizes the bar and
 * leaves it below the edge until SlideTo brings it up. The chosen page is remembered so that its
 * tab can be lowered when another is raised.
 */
#include "ui/mainmenu/MainMenuBottomBar.h"

#include <cmath>

#include "config/text/TextManager.h"
#include "player/record/StaticPlayer.h"
#include "ui/mainmenu/MainMenuLogic.h"
#include "ui/mainmenu/MainMenuPage.h"

namespace {
const ScreenMaker<MainMenuBottomBar> maker{Screen::MainMenuBottomBar};

struct TabKind {
    const char* name;
    Screen page;
    const char* text;
    bool (*hasNews)();
};
bool Never() { return false; }
// Row i describes tabs[i], so a new row also needs a larger array in the class. The name serves as
// node path and as sprite name too.
constexpr TabKind kinds[] = {
    {"News", Screen::MainMenuNews, "MAINMENU_TITLE_NEWS", StaticPlayer::IsNewsNotificationRequired},
    {"Personal", Screen::MainMenuPersonal, "MAINMENU_TITLE_ACCOUNT",
     [] { return !StaticPlayer::email.empty() && !StaticPlayer::emailVerified; }},
    {"Worlds", Screen::MainMenuWorlds, "MAINMENU_TITLE_WORLDS", Never},
    {"Social", Screen::MainMenuSocial, "MAINMENU_TITLE_SOCIAL", Never},
    {"Shop", Screen::MainMenuShop, "MAINMENU_TITLE_SHOP", Never},
};
constexpr float raisedBy = 24, smallText = 32, largeText = 40;
}  // namespace

// Rounded down to whole pixels: a height of 750 gives 112 (from 112.5), or 150 on a small screen.
float MainMenuBottomBar::HeightOn(int screenHeight) {
    return std::floor(float(screenHeight) * (IsSmallScreen() ? 0.2f : 0.15f));
}

void MainMenuBottomBar::FindOwnComponents() {
    for (std::size_t i = 0; i < tabs.size(); i++) {
        const std::string name = kinds[i].name;
        Tab& tab = tabs[i];
        tab.button = OnClick(name, [this, page = kinds[i].page] { TabClicked(page); });
        tab.background = FindGameObject(name + "/Background")->rectangle;
        FindComponent<Image>(name + "/Background/Icon")->SetSprite("ui/menu/" + name);
        tab.label = FindComponent<Label>(name + "/Background/Text");
        tab.badge = FindComponent<Image>(name + "/Badge");
        if (!IsSmallScreen()) continue;
        for (const char* piece : {"/Background/Icon", "/Background/Text"})
            FindGameObject(name + piece)->SetLocalScale({1.3f, 1.3f});
    }
}

void MainMenuBottomBar::SetLocalizedTexts() {
    for (std::size_t i = 0; i < tabs.size(); i++) tabs[i].label->SetText(TextManager::GetLocalizedText(kinds[i].text));
}

void MainMenuBottomBar::SetupMenu(int width, int height) {
    const float scale = globalScaleFactor();
    node->SetLocalScale({scale, scale});
    // Divided by the scale because the node is scaled as well: at scale 2, a width of 1000 is set
    // as 500 and drawn as 1000.
    node->rectangle->SetSize(Vector2{float(width), HeightOn(height)} / scale);
    node->rectangle->SetAnchoredPosition({0, -1.5f * HeightOn(height)});
    node->SetActive(true);
    tweenState = MenuTweenState::Visible;
    for (std::size_t i = 0; i < tabs.size(); i++) {
        // Pages that don't exist yet cannot be chosen.
        const bool isBuilt = Screens::IsBuilt(kinds[i].page);
        tabs[i].button->interactable = isBuilt;
        if (isBuilt && kinds[i].hasNews())
            ShowBadge(kinds[i].page);
        else
            HideBadge(kinds[i].page);
    }
}

void MainMenuBottomBar::SlideTo(float heights) {
    // The drawn height, scale included, so -1.5 heights leads back to where SetupMenu put the bar:
    // -168 for a bar 112 high.
    const float height = node->rectangle->Height() * node->LocalScale().y;
    menuTween.Drop();
    menuTween = Tweens::AnchoredPosition(node->rectangle, {0, heights * height}, 0.3f).With(Ease::QuintOut);
}

MainMenuBottomBar::Tab* MainMenuBottomBar::TabOf(Screen page) {
    for (std::size_t i = 0; i < tabs.size(); i++)
        if (kinds[i].page == page) return &tabs[i];
    return nullptr;
}

void MainMenuBottomBar::TabClicked(Screen page) {
    MainMenuLogic* menu = MainMenuLogic::GetInstance();
    // Taps during a page change are ignored. A tap on the current page passes, but ChangeToMenu
    // then returns at once, leaving just the click, the highlight and the hidden badge.
    if (!ShouldWeHandleButtonPress() || menu->menuAnimating || !menu->GetMenu(page)) return;
    menu->CheckMenusTweeningState(page);
    PlayButtonClick();
    menu->HideBackButton();
    menu->ChangeToMenu(page);
    HighlightButtonAsSelected(page);
    HideBadge(page);
}

void MainMenuBottomBar::HighlightButtonAsSelected(Screen page) {
    // Lowered before the other is raised, so choosing the same page twice leaves its tab up. At
    // first nothing is selected and TabOf gives null.
    if (Tab* before = TabOf(selected)) Raise(*before, false);
    selected = page;
    if (Tab* now = TabOf(page)) Raise(*now, true);
}
void MainMenuBottomBar::Raise(Tab& tab, bool up) {
    tab.background->SetOffsets({}, {0, up ? raisedBy : 0});
    tab.background->node->GetComponent<Image>()->SetSprite(up ? "ui/tab-chosen" : "ui/tab");
    tab.label->SetFontSize(up ? largeText : smallText);
}

void MainMenuBottomBar::ShowBadge(Screen page) {
    if (Tab* tab = TabOf(page)) tab->hopping.Show(tab->badge);
}
void MainMenuBottomBar::HideBadge(Screen page) {
    if (Tab* tab = TabOf(page)) tab->hopping.Hide(tab->badge);
}
