// The chat's drawer: its position, and what is attached to it. Heights are those of its lower edge, measured from the
// middle of the screen; its window extends from there to the top of the screen.
#include <algorithm>
#include <numbers>

#include "base/Settings.h"
#include "client/avatar/LocalAvatar.h"
#include "client/avatar/Player.h"
#include "client/session/ControllerHelper.h"
#include "client/ui/framework/BrindleInputField.h"
#include "client/ui/framework/RootUI.h"
#include "client/ui/hud/GameplayUI.h"
#include "client/ui/inventory/InventoryControl.h"
#include "engine/device/Input.h"
#include "engine/ui/Button.h"
#include "features/chat/Chat.h"
#include "features/chat/ChatEntry.h"
#include "features/chat/ChatTextWindow.h"
#include "features/chat/ExpressionsUI.h"
#include "model/config/Device.h"
#include "model/config/text/TextFormats.h"
#include "model/config/text/TextManager.h"
#include "model/player/PlayerData.h"
#include "model/player/StaticPlayer.h"

using State = UIDrawerVisibilityState;

namespace {
const WorldScreensListener ENTRY{nullptr, ChatControl::CleanUp};
constexpr float partOfScreen = 0.7f;  // its width

InventoryControl* InventoryOf(GameplayUI* hud) {
    InventoryControl* inventory = hud ? hud->GetInventoryControl() : nullptr;
    return inventory && inventory->GetDrawerParent() ? inventory : nullptr;
}
}  // namespace

void ChatControl::FindComponents() {
    Layouts::Load("ChatDrawer", node);
    const auto find = [this](const char* path) {
        return BaseMenuUI::FindGameObject(node, std::string("ChatDrawer/") + path);
    };
    drawerParent = std::make_unique<UIDrawerLayoutElement>(node->rectangle, Vector2{0, -1});
    drawerParent->onTweenCompleteCallback = [this] { CheckElementPositions(); };
    windows = find("Windows")->rectangle;
    strip = find("Mask/Strip")->rectangle;
    tabs = find("Mask/Strip/Tabs")->rectangle;
    eventCountdown = find("Mask/Strip/EventCountdown")->rectangle;
    mineStatistics = find("Mask/Strip/MineStatistics");
    expressions = find("Mask/Strip/Expressions")->GetOrAddComponent<ExpressionsUI>();
    expressionMenu = std::make_unique<UIDrawerLayoutElement>(strip, Vector2{0, -1});
    expressionMenu->toggledObjects = {expressions->node};
    expressionMenu->onTweenCompleteCallback = [this] { CheckElementPositions(); };

    general = find("Windows/General")->GetOrAddComponent<ChatTextWindow>();
    clan = find("Windows/Clan")->GetOrAddComponent<ChatTextWindow>();
    const auto label = [&](const char* path) { return find(path)->GetComponent<Label>(); };
    general->Setup(label("Mask/Strip/UIDrawerButtonX/Messages/Amount"));
    clan->Setup(label("Mask/Strip/Tabs/ClanTab/Messages/Amount"));
    for (const auto& [path, tab] : {std::pair{"Mask/Strip/Tabs/GeneralTab", ChatTab::Default},
                                    std::pair{"Mask/Strip/Tabs/ClanTab", ChatTab::Clan}})
        find(path)->GetComponent<Button>()->clicked.Add(this, [this, tab = tab] {
            if (!ShouldWeHandleButtonPress()) return;
            BaseMenuUI::PlayButtonClick();
            ShowTab(tab);
            if (drawerVisibilityState == State::Hidden) DrawerButtonClicked();
        });

    Button* handle = BaseMenuUI::FindComponent<Button>(strip->node, "UIDrawerButtonX/ButtonHitbox");
    handle->clicked.Add(this, [this] { DrawerButtonClicked(); });
    handle->beginDrag.Add(this, [this](const PointerEvent& event) { OnDrawerBeginDrag(event); });
    handle->drag.Add(this, [this](const PointerEvent& event) { OnDrawerDrag(event); });
    handle->endDrag.Add(this, [this](const PointerEvent& event) { OnDrawerEndDrag(event); });
}
Node* ChatControl::ProvideDrawButtonParent() { return strip->node; }

void ChatControl::Setup() {
    chatScale = ScreenScale::globalScaleFactor();
    const float width = screenWidth / chatScale * partOfScreen;
    node->rectangle->SetWidth(width);
    // On a tablet the drawer is too narrow for its button's usual place.
    Rectangle* handle = BaseMenuUI::FindGameObject(strip->node, "UIDrawerButtonX")->rectangle;
    const Vector2 place = handle->AnchoredPosition();
    constexpr float badge = 28;  // extends over the button's edge
    handle->SetAnchoredPosition({std::min(place.x, (width - handle->Width()) / 2 - badge), place.y});
    drawerParent->SetLocalPos({0, screenHeight / 2 / chatScale});
    drawerParent->SetHiddenStateToCurrent();
    eventCountdown->node->SetActive(false);
    // The closed strip is above the drawer's edge, where its mask hides it.
    expressionMenu->SetLocalPos({0, expressionMenu->GetHeight()});
    expressionMenu->SetHiddenStateToCurrent();
    expressionMenu->ActivateObjects(false);
    if (StaticPlayer::playerData) expressions->UpdateExpressionList(StaticPlayer::playerData->familiarBlockType);
    node->GetOrAddComponent<ChatEntry>()->EnsureStarted();
    FormatChatTabs();
}

void ChatControl::SetVisibilityStates() {
    const float top = screenHeight / 2 / chatScale;
    const Rect action = parentUi->GetActionButtonTransform()->OnScreen();
    StateY(State::Hidden) = top;
    StateY(State::Invisible) = top + drawButton->GetHeight() + eventCountdown->Height();  // the countdown is below it
    StateY(State::Quick) = top - 2 * float(ScreenScale::GetDefaultSizeOfSlotInPixels(int(screenHeight))) / chatScale;
    StateY(State::FullScreen) = -top + drawButton->GetHeight();
    StateY(State::MaxDrag) = StateY(State::FadePoint) = (action.Top() - screenHeight / 2) / chatScale;
    drawerVisibilityState = State::Hidden;
    SetButtonArrow(false);
}

void ChatControl::LateUpdate() {
    UpdateDrawerButtonGlow();
    // Returns once the inventory no longer fills the whole screen.
    const InventoryControl* inventory = InventoryOf(parentUi);
    if (drawerVisibilityState == State::Invisible && !drawerHiddenByUI && !drawerParent->IsTweening() && inventory &&
        inventory->GetVisibilityState() != State::FullScreen)
        HideWithAnimationIfVisible(false);
    if (const Player* avatar = LocalAvatar(); avatar && avatar->IsFishing()) {
        ForgetGuest();
        CloseExpressions(false);
    }
    MakeRoomForTyping();
    UpdateMineStatistics();
    const float height = std::max(0.0f, GetUIDrawerStateLocalY(State::Hidden) - Y());
    if (windows->Height() != height) windows->SetHeight(height);
    windows->node->SetActive(height > 1);
    const bool isOpen = height > 1 && !drawerHiddenByUI;
    general->SetOpen(isOpen && activeTab == ChatTab::Default);
    clan->SetOpen(isOpen && activeTab == ChatTab::Clan);
}

// The text entry is at the bottom of the screen, or in the middle above an on-screen keyboard. It mustn't cover the
// latest messages.
void ChatControl::MakeRoomForTyping() {
    if (drawerHiddenByUI || isDragging || drawerParent->IsTweening()) return;
    const float eighth = screenHeight / 8 / chatScale, lowestLine = GetUIDrawerStateLocalY(State::FullScreen);
    const float lowest = GetMenuPositionOffsets() + (Input::HasScreenKeyboard() ? eighth : lowestLine + eighth);
    if (!BrindleInputField::IsOpen()) {
        if (heightBeforeTyping) GoTo(*std::exchange(heightBeforeTyping, {}), End::Callback);
    } else if (!heightBeforeTyping && Y() < lowest) {
        heightBeforeTyping = Y();
        GoTo(lowest, End::Plain);
    }
}

// --- Coming to rest

float ChatControl::GetMenuPositionOffsets() const { return expressionMenu->visible ? expressionMenu->GetHeight() : 0; }

void ChatControl::CheckElementPositions() {
    if (!drawerHiddenByUI && !isDragging && !drawerParent->IsTweening()) Snap();
    SetButtonArrow(drawerVisibilityState == State::FullScreen);
    DoTweenBasedOnInventoryDrawerPos();
    UpdateCameraOffsetBasedOnPosition();
}

void ChatControl::Snap() {
    InventoryControl* inventory = InventoryOf(parentUi);
    const float offset = GetMenuPositionOffsets(), pulledOut = GetUIDrawerStateLocalY(State::Hidden) - Y();
    if (pulledOut < drawButton->GetHeight() / 2) {
        if (drawerVisibilityState != State::Hidden) HideWithAnimationIfVisible(false);
    } else if (Y() - offset < GetUIDrawerStateLocalY(State::MaxDrag)) {
        const float lowest = GetUIDrawerStateLocalY(State::FullScreen) + offset;
        if (drawerVisibilityState == State::FullScreen && std::abs(Y() - lowest) < 1) return;
        GoTo(lowest, End::Callback);
        drawerVisibilityState = State::FullScreen;
        if (inventory) RememberInventory(*inventory);
        if (inventory) inventory->FullHide();
        return;
    } else if (drawerVisibilityState == State::FullScreen) {
        drawerVisibilityState = State::Free;
    }
    if (inventory && inventoryBeforePush && HasRoomFor(*inventory, *inventoryBeforePush))
        inventory->ComeBackTo(*std::exchange(inventoryBeforePush, {}));
    else if (inventory && inventory->GetVisibilityState() == State::Invisible &&
             parentUi->movementAndActionButtonState == MovementAndActionButtonState::Default)
        inventory->HideWithAnimationIfVisible(false);  // so that its button returns
    if (pulledOut > 0 || offset > 0) PushInventory();
}

void ChatControl::HideWithAnimationIfVisible(bool instant) {
    if (drawerVisibilityState == State::Hidden) return;
    drawerVisibilityState = State::Hidden;
    drawerParent->Hide(instant);
    SetButtonArrow(false);
}

// --- Its neighbour, the inventory's drawer, which returns to its old place after it was pushed away

void ChatControl::RememberInventory(const InventoryControl& inventory) {
    if (inventoryBeforePush || inventory.GetVisibilityState() <= State::Hidden) return;
    inventoryBeforePush = inventory.GetDrawerParent()->GetLocalPos().y;
}
float ChatControl::HighestForInventory() const {
    return drawerParent->GetPos().y - (GetMenuPositionOffsets() + drawerGap) * chatScale;
}
bool ChatControl::HasRoomFor(const InventoryControl& inventory, float y) const {
    const Node* place = inventory.GetDrawerParent()->element->node->Parent();
    const bool isClosed = drawerVisibilityState == State::Hidden && !expressionMenu->visible;
    return !InventoryControl::IsTradeOpen() && (isClosed || place->ToScene().Point({0, y}).y <= HighestForInventory());
}

void ChatControl::PushInventory() {
    InventoryControl* inventory = InventoryOf(parentUi);
    if (!inventory || inventory->GetVisibilityState() <= State::Hidden || InventoryControl::IsTradeOpen()) return;
    Node* other = inventory->GetDrawerParent()->element->node;
    const float highest = HighestForInventory();
    const float lowest = inventory->GetUIDrawerStateLocalY(State::Hidden);
    if (other->Position().y <= highest) return;
    RememberInventory(*inventory);
    other->SetPosition({other->Position().x, highest});
    if (other->LocalPosition().y < lowest) other->SetLocalPosition({other->LocalPosition().x, lowest});
    inventory->SetDrawerVisibilityState(State::Free);
    inventory->DoTweenBasedOnInventoryDrawerPos();
}

void ChatControl::KeepGapAbove(float inventoryY) {
    if (drawerVisibilityState <= State::Hidden || drawerParent->IsTweening()) return;
    const float lowest = inventoryY + GetMenuPositionOffsets() * chatScale;
    if (drawerParent->GetPos().y >= lowest) return;
    node->SetPosition({node->Position().x, lowest});
    if (Y() > GetUIDrawerStateLocalY(State::Hidden))
        drawerParent->SetLocalPos({0, GetUIDrawerStateLocalY(State::Hidden)});
    drawerVisibilityState = State::Free;
}

// When pulled far down, the drawer covers the buttons for moving, and before them the one to stop fishing.
void ChatControl::DoTweenBasedOnInventoryDrawerPos() {
    const float y = Y() - GetMenuPositionOffsets(), fade = GetUIDrawerStateLocalY(State::FadePoint);
    const bool covers = y < fade;
    const auto fadeIfCovered = [](bool isCovered, bool& isShown, void (GameplayUI::*change)(float, bool)) {
        if (isCovered == std::exchange(isShown, !isCovered)) (parentUi->*change)(isCovered ? 0 : 1, !isCovered);
    };
    fadeIfCovered(covers, actionButtonsShown, &GameplayUI::SetFadeLevelForActionButtonsTween);
    const float exit = (parentUi->exitButton->GetRectangle()->OnScreen().Top() - screenHeight / 2) / chatScale;
    fadeIfCovered(y < exit, exitButtonShown, &GameplayUI::SetFadeLevelForExitButtonTween);
    const InventoryControl* inventory = InventoryOf(parentUi);
    if (inventory && inventory->isFading) return;
    const float room = fade - GetUIDrawerStateLocalY(State::FullScreen);
    const float alpha = covers && room > 0 ? std::clamp((fade - y) / room, 0.0f, 1.0f) : 0;
    if (alpha == 0 && !isFading) return;
    isFading = alpha > 0;
    parentUi->SetFullInventoryAlpha(alpha);
}

float ChatControl::GetDrawerYLerpValue() {
    InventoryControl* inventory = InventoryOf(parentUi);
    return inventory ? inventory->GetDrawerYLerpValue() : 0.5f;  // includes both drawers
}

// --- Finger, button and key

bool ChatControl::OnDrawerDrag(const PointerEvent& event) {
    if (!isDragging) return false;
    heightBeforeTyping.reset();  // the player has chosen another one
    const float before = Y(), highest = GetUIDrawerStateLocalY(State::Hidden);
    const float lowest = GetUIDrawerStateLocalY(State::FullScreen) + GetMenuPositionOffsets();
    const float wanted = node->Parent()->ToScene().PointBack({0, event.position.y - dragStartYPos}).y;
    drawerParent->SetLocalPos({0, std::clamp(wanted, lowest, highest)});
    DoTweenBasedOnInventoryDrawerPos();
    if (Y() < before) PushInventory();
    UpdateCameraOffsetBasedOnPosition();
    return Y() < before;
}
void ChatControl::OnDrawerEndDrag(const PointerEvent& event) {
    if (!isDragging) return;
    UIDrawer::OnDrawerEndDrag(event);
    if (InventoryControl* inventory = InventoryOf(parentUi)) inventory->CheckElementPositions();
}

void ChatControl::DrawerButtonClicked() {
    const State before = drawerVisibilityState;
    UIDrawer::DrawerButtonClicked();
    if (drawerVisibilityState != before) heightBeforeTyping.reset();
    SetButtonArrow(drawerVisibilityState == State::FullScreen);
}

// Opening the drawer marks friends' messages as read.
void ChatControl::GlowDragButton(bool glowOn) {
    UIDrawer::GlowDragButton(glowOn);
    if (!glowOn) ChatEntry::MarkFriendMessagesAsSeen();
}

void ChatControl::MoveToKeyboardShortcutPosition() {
    if (!ShouldWeHandleButtonPress() || drawerParent->IsTweening() || isDragging || drawerHiddenByUI) return;
    if (drawerVisibilityState == State::Hidden) return DrawerButtonClicked();
    BaseMenuUI::PlayButtonClick();
    HideWithAnimationIfVisible(false);
}

// --- Stepping aside

void ChatControl::FullHide() {
    ForgetGuest();
    CloseExpressions(true);
    UIDrawer::FullHide();
}

void ChatControl::MoveByFullScreen(bool show) {
    if (!drawerParent) return;
    if (!show && !drawerHiddenByUI) {
        wasExpressionMenuOpen = expressionMenu->visible;
        CloseExpressions(true);
    }
    UIDrawer::MoveByFullScreen(show);
    if (!show || !std::exchange(wasExpressionMenuOpen, false)) return;
    expressionMenu->Show();
    ShowExpressionsButton();
}

// --- The saved position, measured from the closed one, so that it fits other window sizes

void ChatControl::SavePosition() {
    const float y = drawerHiddenByUI ? drawerStateSavedLocalY : Y();
    ConfigData::chatDrawerPosition = std::max(0, int(GetUIDrawerStateLocalY(State::Hidden) - y));
    Settings::Device().SetInt(ConfigData::chatPosSettingSaveKey, ConfigData::chatDrawerPosition);
    Settings::Device().Save();
}

void ChatControl::MoveToSavedPosition() {
    if (!StaticPlayer::playerData || !StaticPlayer::playerData->DoesTutorialAllowDrawerMovement()) return;
    const float hidden = GetUIDrawerStateLocalY(State::Hidden);
    const float y = hidden - float(ConfigData::chatDrawerPosition);
    if (hidden - y < drawButton->GetHeight() / 2) return HideWithAnimationIfVisible(true);
    const bool isQuick = y < GetUIDrawerStateLocalY(State::FadePoint) ||
                         std::abs(y - GetUIDrawerStateLocalY(State::Quick)) < 2;  // it was rounded
    GoTo(isQuick ? GetUIDrawerStateLocalY(State::Quick) : y, End::Plain, true);
    drawerVisibilityState = isQuick ? State::Quick : State::Free;
    SetButtonArrow(false);
    UpdateCameraOffsetBasedOnPosition();
}

void ChatControl::CleanUp() { activeTab = ChatTab::Default; }

// --- Tabs

ChatTextWindow& ChatControl::WindowOf(ChatTab tab) const { return tab == ChatTab::Clan ? *clan : *general; }

void ChatControl::FormatChatTabs() {
    const PlayerData* own = StaticPlayer::playerData;
    const bool isInClan = own && own->IsInClan();
    tabs->node->SetActive(isInClan);
    if (!isInClan) {
        Chat::ForgetClanMessages();
        clan->Clear();
    }
    ShowTab(isInClan ? activeTab : ChatTab::Default);
}

void ChatControl::ShowTab(ChatTab tab) {
    activeTab = tab;
    const auto show = [&](ChatTextWindow& window, const char* button, bool isActive) {
        window.node->SetActive(isActive);
        BaseMenuUI::FindComponent<Image>(tabs->node, button)
            ->SetSprite(isActive ? "ui/hud/ButtonPressed" : "ui/hud/Button");
    };
    show(*general, "GeneralTab", tab == ChatTab::Default);
    show(*clan, "ClanTab", tab == ChatTab::Clan);
    expressions->GetComponent<Image>()->SetSprite(tab == ChatTab::Clan ? "ui/chat/Clan" : "ui/chat/Window");
}

// --- Expressions

void ChatControl::OnExpressionsMenuButtonClicked() {
    if (expressionMenu->IsTweening()) return;
    if (guest && expressionMenu->visible) {
        ForgetGuest();
        FillStrip();
        return ShowExpressionsButton();
    }
    if (!expressionMenu->visible) FillStrip();
    expressionMenu->ToggleVisibility();
    ShowExpressionsButton();
}
bool ChatControl::CloseExpressionsMenu() {
    const bool isOpen = expressionMenu->visible;
    if (guest)
        EndGuest();
    else if (isOpen)
        OnExpressionsMenuButtonClicked();
    return isOpen;
}
void ChatControl::ShowExpressionsButton() const {
    const bool isOpen = expressionMenu->visible && !guest;
    parentUi->expressionsButton->GetComponent<Image>()->SetSprite(isOpen ? "ui/hud/ButtonPressed" : "ui/hud/Button");
    parentUi->expressionsIcon->SetAlpha(isOpen ? 0.6f : 1);
}
void ChatControl::CloseExpressions(bool instant) {
    if (!expressionMenu->visible) return;
    expressionMenu->visible = false;
    expressionMenu->Hide(instant);
    ShowExpressionsButton();
}
void ChatControl::ResizeExpressionsMenu(BlockType familiar) {
    if (!guest) expressions->UpdateExpressionList(familiar);  // the strip is as wide as they are
}

// --- A guest in the strip

Node* ChatControl::GetStrip() const { return strip->node; }

void ChatControl::FillStrip() {
    Node* shown = guest ? guest.Get() : expressions->node;
    for (const Ref<Node>& each : expressionMenu->toggledObjects)
        if (each && each != shown) each->SetActive(false);
    expressionMenu->toggledObjects = {shown};
    shown->SetActive(expressionMenu->visible);
    if (guest)
        strip->SetWidth(strip->node->Parent()->rectangle->Width());
    else if (StaticPlayer::playerData)
        expressions->UpdateExpressionList(StaticPlayer::playerData->familiarBlockType);
}

bool ChatControl::LendStrip(Node* newGuest, std::function<void()> ended) {
    if (expressionMenu->IsTweening()) return false;
    ForgetGuest();
    guest = newGuest;
    guestEnded = std::move(ended);
    FillStrip();
    if (!expressionMenu->visible) expressionMenu->Show();
    ShowExpressionsButton();
    return true;
}

void ChatControl::EndGuest() {
    if (!guest) return;
    ForgetGuest();
    wasExpressionMenuOpen = false;
    CloseExpressions(false);
}

// `guestEnded` may do anything, even ask for the strip again.
void ChatControl::ForgetGuest() {
    guest = nullptr;
    if (const auto ended = std::exchange(guestEnded, nullptr)) ended();
}

// --- The countdown for a fishing tournament's ticket

void ChatControl::ShowEventCountdownBG(bool show) {
    if (!show && eventCountdown->node->IsActiveSelf()) StaticPlayer::OnTournamentTicketExpired();
    eventCountdown->node->SetActive(show);
}
float ChatControl::GetEventCountdownBGHeight() const {
    return eventCountdown->node->IsActiveSelf() ? eventCountdown->Height() : 0;
}
void ChatControl::UpdateEventCountdownBG() {
    const PlayerData* own = StaticPlayer::playerData;
    if (!eventCountdown || !eventCountdown->node->IsActiveSelf()) return;
    if (!own || !own->IsPlayerCompetingInAFishingTournament()) return ShowEventCountdownBG(false);
    const TimeSpan left = own->GetFishingTournamentEntryEndTimeSpan();
    Label* label = BaseMenuUI::FindComponent<Label>(eventCountdown->node, "EventLabel");
    label->SetText(Text("TOURNAMENT_TICKET_EXPIRES_IN", {TextManager::ParseTimespan(left)}));
    const double pulse = left.TotalSeconds() < 60 ? std::abs(std::sin(left.TotalSeconds() * std::numbers::pi / 2)) : 0;
    const float scale = 1 + 0.05f * float(pulse);
    label->node->SetLocalScale({scale, scale});
}
