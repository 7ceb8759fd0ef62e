// What the buttons and keys of the heads-up display do.
#include "audio/AudioManager.h"
#include "config/rules/WorldTypes.h"
#include "engine/device/Input.h"
#include "engine/ui/InputField.h"
#include "net/client/ControllerHelper.h"
#include "player/avatar/Player.h"
#include "player/record/PlayerData.h"
#include "player/record/StaticPlayer.h"
#include "ui/framework/RootUI.h"
#include "ui/hud/GameplayUI.h"
#include "ui/hud/ZoomSlider.h"
#include "ui/inventory/BeltControl.h"
#include "ui/inventory/InventoryControl.h"
#include "world/controller/WorldController.h"
#include "world/view/BrindleCamera.h"

// Turns clicks, touches and keys into screen changes and control presses. Clicks reach the bound
// handlers, which mostly ask ShouldWeHandleButtonPress first, then play the click, then act.
// Touches and keys are polled through HandleKeys, where FollowFingersOnControls compares the
// fingers with heldControls and reports the differences to the world controller through
// OnButtonDownNew and OnButtonUpNew. What carries over from one poll to the next is
// fingersOnControls and heldControls.
void GameplayUI::BindButtons() {
    // The handler is a pointer to a member function, so the lambda calls it through this. The
    // button is dereferenced unchecked, so every button bound below must exist before this runs.
    const auto bind = [this](Button* button, void (GameplayUI::*handler)()) {
        button->clicked.Add(this, [this, handler] { (this->*handler)(); });
    };
    bind(settingsButton, &GameplayUI::SettingsButtonClicked);
    bind(playerListsButton, &GameplayUI::PlayerListsButtonClicked);
    bind(journalContainer, &GameplayUI::QuestsButtonClicked);
    bind(shopAndGemsButton, &GameplayUI::ShopAndGemsButtonClicked);
    bind(bcButton, &GameplayUI::ShopAndRediDoresButtonClicked);
    bind(specialMenuButton, &GameplayUI::SpecialButtonClicked);
    bind(zoomButton, &GameplayUI::ZoomButtonClicked);
    bind(buffIconButton, &GameplayUI::BuffIconClicked);
    bind(chatButton, &GameplayUI::OpenChat);
    bind(expressionsButton, &GameplayUI::ExpressionsButtonClicked);
}

namespace {
bool HasFinishedTutorial() { return StaticPlayer::playerData && StaticPlayer::playerData->HasCompletedIntroTutorial(); }
}  // namespace

// The click comes before the tutorial check, so during the tutorial an accepted press is
// acknowledged but opens nothing.
void GameplayUI::OpenOrClose(Screen menu) {
    if (!ShouldWeHandleButtonPress()) return;
    PlayButtonClick();
    if (HasFinishedTutorial()) ControllerHelper::rootUI->OnOrOffMenu(menu);
}

void GameplayUI::SettingsButtonClicked() {
    if (!ShouldWeHandleButtonPress()) return;
    PlayButtonClick();
    if (HasFinishedTutorial()) OpenOptionsOrLevelUp();
}
// Needs playerData to be set, which the caller's HasFinishedTutorial check ensures. With
// lastLevelClaim 4 and xpLevel 5 the level-up screen is toggled, provided it is built; with 5 and
// 5 it is the options menu.
void GameplayUI::OpenOptionsOrLevelUp() {
    const PlayerData& player = *StaticPlayer::playerData;
    const bool canLevelUp = player.lastLevelClaim < player.xpLevel && Screens::IsBuilt(Screen::LevelUpUI);
    ControllerHelper::rootUI->OnOrOffMenu(canLevelUp ? Screen::LevelUpUI : Screen::OptionsMenuUI);
}
void GameplayUI::PlayerListsButtonClicked() { OpenOrClose(Screen::PlayerListsUI); }
void GameplayUI::QuestsButtonClicked() { OpenOrClose(Screen::AchievementsUI); }

void GameplayUI::ShopAndGemsButtonClicked() { OpenGemShop(); }
void GameplayUI::ShopAndRediDoresButtonClicked() { OpenGemShop(); }
// The world type is tested before OpenOrClose, so where the shop is not allowed a press does not
// even click.
void GameplayUI::OpenGemShop() {
    if (StaticPlayer::playerData && ConfigData::IsShopAllowedByWorldType(StaticPlayer::playerData->currentWorldType))
        OpenOrClose(Screen::MainMenuShop);
}

void GameplayUI::SpecialButtonClicked() {
    if (!ShouldWeHandleButtonPress()) return;
    PlayButtonClick();
    // The action is copied before it is called, so it stays alive even if running it assigns a new
    // specialMenuButtonAction. An empty one leaves just the click.
    if (const auto action = specialMenuButtonAction) action();
}

void GameplayUI::OpenChat() { ChatButtonClicked(ControllerHelper::chatUI); }

void GameplayUI::ZoomButtonClicked() {
    BrindleCamera* camera = ControllerHelper::brindleCamera;
    if (!ShouldWeHandleButtonPress() || !camera) return;
    PlayButtonClick();
    // Without a slider the press changes the camera's zoom directly; with one it merely shows or
    // hides the slider.
    if (!zoomSlider) return camera->ChangeZoomLevel();
    zoomSlider->IsShown() ? zoomSlider->Hide() : zoomSlider->Show();
}

// --- The controls. A finger that came down on one may slide to the others.

void GameplayUI::OnButtonDownNew(int button) {
    if (WorldController* world = ControllerHelper::worldController) world->OnButtonDown(UIActionButtonName(button));
}
void GameplayUI::OnButtonOverDownNew(int button) { OnButtonDownNew(button); }
void GameplayUI::OnButtonUpNew(int button) {
    if (WorldController* world = ControllerHelper::worldController) world->OnButtonUp(UIActionButtonName(button));
}

void GameplayUI::FollowFingersOnControls() {
    // The position in this list plus one is the number sent to the world controller: right is 1,
    // left 2, jump 3, action 4. heldControls uses the same order, so reordering one means
    // reordering the rest.
    const std::array<Image*, 4> controls{rightMoveButton, leftMoveButton, jumpButton, actionButton};  // as numbered
    const auto controlAt = [&](Vector2 point) {
        const std::vector<Node*> under = Pointers::WhatLiesUnder(point);
        // Only the first node under the point counts, so a control found further down the list is
        // not pressed.
        for (int i = 0; i < 4; i++)
            if (!under.empty() && under.front() == controls[std::size_t(i)]->node) return i;
        return -1;
    };
    // Rebuilt from nothing on each call. While the display is not Visible it stays all false, so
    // the last loop releases whatever was held.
    std::array<bool, 4> held{};
    if (tweenState == MenuTweenState::Visible) {
        for (const Input::Touch& touch : Input::Touches()) {
            if (touch.finger >= int(fingersOnControls.size())) continue;
            bool& isOurs = fingersOnControls[std::size_t(touch.finger)];
            // Ownership is settled when the finger comes down. One that began elsewhere never
            // presses a control by sliding onto it, while one that began on a control stays ours
            // even when it strays off and back.
            if (touch.phase == Input::Phase::Began) isOurs = controlAt(touch.position) >= 0;
            if (!isOurs || touch.phase == Input::Phase::Ended) continue;
            const int control = controlAt(touch.position);
            if (control >= 0) held[std::size_t(control)] = true;
        }
    }
    // Only changes are reported, so two fingers on one control make a single press that ends when
    // both have left. A finger sliding from left to right sends down 1 and then up 2, because the
    // loop goes by index and not by which came first.
    for (std::size_t i = 0; i < held.size(); i++) {
        if (held[i] == heldControls[i]) continue;
        heldControls[i] = held[i];
        controls[i]->GetRectangle()->shade = held[i] ? 0.75f : 1;
        held[i] ? OnButtonDownNew(int(i) + 1) : OnButtonUpNew(int(i) + 1);
    }
}

// --- Keys. Running, jumping and digging are the avatar's own; the back key is the screen stack's.

void GameplayUI::HandleKeys() {
    // Comes before the early return below, so controls are still released when another screen is
    // on top or a text field has the input.
    FollowFingersOnControls();
    const RootUI* root = ControllerHelper::rootUI;
    if (!root || root->GetTopMostMenuItem() != Screen::GameplayUI || InputField::Current()) return;
    static constexpr std::pair<Key, BeltToolSelection> tools[] = {{Key::Digit1, BeltToolSelection::Fist},
                                                                  {Key::Digit2, BeltToolSelection::Wrench},
                                                                  {Key::Digit4, BeltToolSelection::EquipTool}};
    BeltControl* belt = ControllerHelper::beltControl;
    for (const auto& [key, tool] : tools)
        if (belt && Input::WasPressed(key)) belt->ToolSlotButtonPressed(tool);
    // Digit3 is not in the table above because it picks the belt slot, which has its own call and
    // no BeltToolSelection.
    if (belt && Input::WasPressed(Key::Digit3)) belt->BeltSlotButtonPressed();
    if (Input::WasPressed(Key::I) || Input::WasPressed(Key::Tab)) inventoryControl->MoveToKeyboardShortcutPosition();
    if (Input::WasPressed(Key::Z)) ZoomButtonClicked();
}
