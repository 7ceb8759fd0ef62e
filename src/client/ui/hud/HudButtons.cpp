// What the buttons and keys of the heads-up display do.
#include "client/avatar/Player.h"
#include "client/session/ControllerHelper.h"
#include "client/session/LoadingScreenController.h"
#include "client/session/MessageReading.h"
#include "client/session/TutorialSteps.h"
#include "client/ui/framework/RootUI.h"
#include "client/ui/hud/GameplayUI.h"
#include "client/ui/hud/ZoomSlider.h"
#include "client/ui/inventory/BeltControl.h"
#include "client/ui/inventory/InventoryControl.h"
#include "client/ui/options/OptionsMenuUI.h"
#include "client/view/BrindleCamera.h"
#include "client/world/WorldController.h"
#include "engine/device/Input.h"
#include "engine/ui/Button.h"
#include "engine/ui/InputField.h"
#include "features/chat/Chat.h"
#include "features/fishing/Fishing.h"
#include "features/rewards/Rewards.h"
#include "features/shop/Shop.h"
#include "features/trade/Trade.h"
#include "model/config/NotificationType.h"
#include "model/config/rules/WorldTypes.h"
#include "model/player/PlayerData.h"
#include "model/player/StaticPlayer.h"

void GameplayUI::BindButtons() {
    const auto bind = [this](Button* button, void (GameplayUI::*handler)()) {
        button->clicked.Add(this, [this, handler] { (this->*handler)(); });
    };
    bind(settingsButton, &GameplayUI::SettingsButtonClicked);
    bind(playerListsButton, &GameplayUI::PlayerListsButtonClicked);
    bind(journalButton, &GameplayUI::QuestsButtonClicked);
    bind(journalBotNotification->GetComponent<Button>(), &GameplayUI::QuestsButtonClicked);
    bind(shopAndGemsButton, &GameplayUI::ShopAndGemsButtonClicked);
    bind(bcButton, &GameplayUI::ShopAndRediDoresButtonClicked);
    bind(specialMenuButton, &GameplayUI::SpecialButtonClicked);
    bind(zoomButton, &GameplayUI::ZoomButtonClicked);
    bind(buffIconButton, &GameplayUI::BuffIconClicked);
    bind(expressionsButton, &GameplayUI::ExpressionsButtonClicked);
    chatButton->clicked.Add(this, [this] { ChatButtonClicked(); });
    zoomButton->beginDrag.Add(this, [this](const PointerEvent& event) { ZoomButtonDragged(event.finger); });
    // FollowFingersOnControls handles the controls. An empty listener keeps touches at their edges from reaching the
    // buttons next to them.
    for (const Image* control : {leftMoveButton.Get(), rightMoveButton.Get(), jumpButton.Get(), actionButton.Get()})
        FindGameObject(control->node, "Touch")->GetOrAddComponent<TouchArea>()->down.Add(this, [](const auto&) {});
}

bool GameplayUI::TakePress() const {
    if (!ShouldWeHandleButtonPress()) return false;
    PlayButtonClick();
    return true;
}

// --- The left column

void GameplayUI::SettingsButtonClicked() {
    if (!TakePress()) return;
    const bool isAskedFor = Tutorial::IsIn(TutorialState::TutorialPhase3) &&
                            (Tutorial::currentStep == Tutorial::Step::OpenOptionsMenuForBasicClothes ||
                             Tutorial::currentStep == Tutorial::Step::OpenOptionsMenuForMainMenu);
    if (Tutorial::IsCompleted() || isAskedFor) OpenOptionsOrLevelUp();
}
void GameplayUI::OpenOptionsOrLevelUp() {
    const PlayerData& player = *StaticPlayer::playerData;
    const bool canLevelUp = Tutorial::IsCompleted() && player.lastLevelClaim < player.xpLevel;
    if (canLevelUp) LevelUpUI::SetLevelUpUIValues(LevelUpUI::LevelUpType::PlayerLevel, 0);
    if (!canLevelUp) OptionsMenuUI::UseAlphaTweens();
    ControllerHelper::rootUI->Open(canLevelUp ? Screen::LevelUpUI : Screen::OptionsMenuUI);
}

void GameplayUI::PlayerListsButtonClicked() {
    if (!TakePress()) return;
    if (Tutorial::IsCompleted()) ControllerHelper::rootUI->Open(Screen::PlayerListsUI);
}

void GameplayUI::QuestsButtonClicked() {
    if (!TakePress()) return;
    if (Tutorial::IsIn(TutorialState::TutorialPhase4) && Tutorial::currentStep != Tutorial::Step::OpenJournal) return;
    ControllerHelper::rootUI->Open(Screen::AchievementsUI);
    if (Tutorial::IsUnderWay()) Tutorial::Advance();
}

void GameplayUI::ShopAndGemsButtonClicked() { OpenGemShop(""); }
void GameplayUI::ShopAndRediDoresButtonClicked() { OpenGemShop("byte_coin_01"); }
void GameplayUI::OpenGemShop(const std::string& product) {
    if (!TakePress()) return;
    if (!Tutorial::IsCompleted() || !ConfigData::IsShopAllowedByWorldType(StaticPlayer::playerData->currentWorldType))
        return;
    Shop::Open("Gems", product);
}

// --- The right column

void GameplayUI::ChatButtonClicked() {
    if (TakePress()) SetChatButtonImage(ChatUI::TextFieldClicked(false));
}

namespace {
const Player* FishingPlayer() {
    const WorldController* world = ControllerHelper::worldController;
    return world && world->player && world->player->IsFishing() ? world->player.Get() : nullptr;
}
}  // namespace

void GameplayUI::ExpressionsButtonClicked() {
    if (!TakePress()) return;
    if (const Player* player = FishingPlayer())
        return MessageReading::Notify(NotificationType::NotAllowedToUseNow, player->GetPlayerMapPoint());
    chatControl->OnExpressionsMenuButtonClicked();
}

void GameplayUI::SetupZoomSlider() {
    if (!ControllerHelper::brindleCamera || zoomSlider) return;
    zoomSlider = Layouts::Load("ZoomSlider", zoomButton->node->Parent())->AddComponent<ZoomSlider>();
    zoomSlider->Setup(zoomButton->node->rectangle);
}
void GameplayUI::ZoomButtonClicked() {
    BrindleCamera* camera = ControllerHelper::brindleCamera;
    if (!TakePress() || !camera) return;
    if (!zoomSlider) return camera->ChangeZoomLevel();
    zoomSlider->IsShown() ? zoomSlider->Hide() : zoomSlider->Show();
}
void GameplayUI::ZoomButtonDragged(int finger) {
    if (zoomSlider && !zoomSlider->IsShown() && ShouldWeHandleButtonPress()) zoomSlider->Show(finger);
}

// --- The controls. A finger that comes down on one holds it until it lifts or slides to another. While the veil of a
// closed screen is still fading, fingers take effect only afterwards, on the control that they rest on by then.

void GameplayUI::OnButtonDownNew(int button) {
    if (WorldController* world = ControllerHelper::worldController) world->OnButtonDown(UIActionButtonName(button));
}
void GameplayUI::OnButtonUpNew(int button) {
    if (WorldController* world = ControllerHelper::worldController) world->OnButtonUp(UIActionButtonName(button));
}

void GameplayUI::FollowFingersOnControls() {
    const std::array<Image*, 4> controls{rightMoveButton, leftMoveButton, jumpButton, actionButton};  // as numbered
    const auto controlAt = [&](Vector2 point) {
        const std::vector<Node*> under = Pointers::WhatLiesUnder(point);
        const Node* touched = under.empty() ? nullptr : under.front()->Parent();  // by its child "Touch"
        for (int i = 0; i < 4; i++)
            if (touched == controls[std::size_t(i)]->node) return i + 1;
        return 0;
    };
    const bool areFadingIn = RootUI::IsWorldOnTop() && ControllerHelper::rootUI->IsAnyBlackVeilTweening();
    std::array<bool, 4> isHeld{};
    if (tweenState == MenuTweenState::Visible) {
        for (const Input::Touch& touch : Input::Touches()) {
            if (touch.finger >= int(controlsOfFingers.size())) continue;
            int& control = controlsOfFingers[std::size_t(touch.finger)];
            const int reached = controlAt(touch.position);
            const bool begins = touch.phase == Input::Phase::Began;
            if (begins) control = areFadingIn ? -1 : 0;
            if (reached > 0 && (begins || control != 0)) control = reached;
            if (control <= 0 || touch.phase == Input::Phase::Ended) continue;
            const Image* held = controls[std::size_t(control - 1)];
            isHeld[std::size_t(control - 1)] = held->node->IsActive() && held->GetRectangle()->takesTouches;
        }
    }
    for (std::size_t i = 0; i < isHeld.size(); i++) {
        if (isHeld[i] == heldControls[i]) continue;
        heldControls[i] = isHeld[i];
        controls[i]->GetRectangle()->shade = isHeld[i] ? 0.75f : 1;
        isHeld[i] ? OnButtonDownNew(int(i) + 1) : OnButtonUpNew(int(i) + 1);
    }
}

// --- Keys. The avatar handles those for running, jumping and digging itself; RootUI handles the back key.

void GameplayUI::HandleKeys() {
    if (!RootUI::IsWorldOnTop() || InputField::IsTyping() || !Tutorial::AllowsHotkeys()) return;
    static constexpr std::pair<Key, BeltToolSelection> tools[] = {{Key::Digit1, BeltToolSelection::Fist},
                                                                  {Key::Digit2, BeltToolSelection::Wrench}};
    BeltControl* belt = inventoryControl->beltControl;
    const bool hasFreeHands = !FishingPlayer();
    for (const auto& [key, tool] : tools)
        if (hasFreeHands && Input::WasPressed(key)) belt->ToolSlotButtonPressed(tool);
    if (hasFreeHands && Input::WasPressed(Key::Digit3)) {
        inventoryControl->ForgetLastTouch();
        belt->BeltSlotButtonPressed();
    }
    if (hasFreeHands && Input::WasPressed(Key::Digit4)) belt->EquipAndSelectWiringTool();
    if (Input::WasPressed(Key::I) || Input::WasPressed(Key::Tab)) {
        const bool isOpen = inventoryControl->GetVisibilityState() > UIDrawerVisibilityState::Quick;
        isOpen ? inventoryControl->DrawerButtonClicked() : inventoryControl->MoveToKeyboardShortcutPosition();
    }
    BrindleCamera* camera = ControllerHelper::brindleCamera;
    if (Input::WasPressed(Key::Z) && camera && TakePress()) camera->ChangeZoomLevel();
}

void GameplayUI::HardwareBackButtonPressed() {
    if (movementAndActionButtonState != MovementAndActionButtonState::Default) return Fishing::ExitButtonClicked();
    RootUI* root = ControllerHelper::rootUI;
    if (!Tutorial::AllowsHotkeys() || !RootUI::IsWorldOnTop() || LoadingScreenController::IsLoading()) return;
    if (InventoryControl::IsTradeOpen()) return TradeUIUtility::CancelTrade(false, false);
    if (chatControl && chatControl->CloseExpressionsMenu()) return;
    for (UIDrawer* drawer : std::array<UIDrawer*, 2>{chatControl, inventoryControl})
        if (drawer && drawer->GetVisibilityState() == UIDrawerVisibilityState::FullScreen)
            return drawer->DrawerButtonClicked();
    if (FishingPlayer()) return;
    if (root->isGamePlayUIHidden) return root->ShowGamePlayUI();
    PlayButtonClick();
    OpenOptionsOrLevelUp();
}
