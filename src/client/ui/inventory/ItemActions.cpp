// The menu of an item that the player holds down: trash, drop, information, and one more for some kinds.
#include <algorithm>

#include "base/Text.h"
#include "client/avatar/Player.h"
#include "client/session/ControllerHelper.h"
#include "client/session/TutorialSteps.h"
#include "client/ui/framework/RootUI.h"
#include "client/ui/hud/NotificationController.h"
#include "client/ui/inventory/BeltControl.h"
#include "client/ui/inventory/InventoryControl.h"
#include "client/ui/inventory/ItemAction.h"
#include "client/ui/items/ItemInfoUI.h"
#include "client/ui/popups/ActionPopupUI.h"
#include "client/ui/popups/Ask.h"
#include "client/ui/popups/ShowOverUI.h"
#include "client/ui/widgets/TapAndHoldGesture.h"
#include "client/world/WorldController.h"
#include "features/trade/Trade.h"
#include "model/config/Economy.h"
#include "model/config/rules/Inventory.h"
#include "model/config/rules/ItemKinds.h"
#include "model/config/rules/Locks.h"
#include "model/config/rules/WorldTypes.h"
#include "model/config/text/TextManager.h"
#include "model/player/InventoryRecords.h"
#include "model/player/PlayerData.h"
#include "model/player/StaticPlayer.h"
#include "model/transport/BrindleTime.h"
#include "model/world/World.h"

namespace {
Player* LocalPlayer() {
    const WorldController* world = ControllerHelper::worldController;
    return world ? world->player.Get() : nullptr;
}
void NotifyOverHud(NotificationType type) {
    NotificationController* notifications = ControllerHelper::notificationController;
    const BaseMenuUI* hud =
        ControllerHelper::rootUI ? ControllerHelper::rootUI->GetMenufromCache(Screen::GameplayUI) : nullptr;
    if (notifications && hud) notifications->MakeUINotification(type, hud->node);
}
// The menu itself is still open. Over the display, the new screen waits until it has closed; over a container's screen
// that could take long, so it opens at once.
void OpenAfterMenu(Screen screen) {
    RootUI* root = ControllerHelper::rootUI;
    InventoryControl::IsStorageOpenStatic() ? root->Open(screen) : root->OnOrOffMenuWhenPossible(screen);
}
}  // namespace

// --- Holding a slot

bool InventoryControl::IsPopupForItemAllowed(int index) const {
    if (Tutorial::IsIn(TutorialState::TutorialPhase3))
        return Tutorial::currentStep == Tutorial::Step::TapAndHold && index == slotNumberForTutorialShirt;
    return !Tutorial::IsIn(TutorialState::TutorialPhase4);
}

void InventoryControl::OnHoldClick(const PointerEvent& event, bool pointerDown, int index) {
    if (const Node* slot = FindSlot(index)) FeedHold(event, pointerDown, index, slot->Position().XY());
}
void InventoryControl::OnBeltHoldClick(const PointerEvent& event, bool pointerDown, Vector2 slotPosition) {
    if (PlayerData* player = StaticPlayer::playerData)
        FeedHold(event, pointerDown, FindFromInventory(player->GetBeltItem()), slotPosition);
}

void InventoryControl::FeedHold(const PointerEvent& event, bool pointerDown, int index, Vector2 slotPosition) {
    if (pointerDown) {
        ForgetLastTouch();
        ShowOverUI::Hide();
    }
    if (!inventoryPointerGesture || index < 0 || index >= int(currentInventoryItems.size()) ||
        !IsPopupForItemAllowed(index))
        return;
    const auto open = [this, key = currentInventoryItems[std::size_t(index)], slotPosition] {
        TapAndHoldAction(FindFromInventory(key), slotPosition);
    };
    if (inventoryPointerGesture->Triggered(event, pointerDown, tapAndHoldMovementThreshold, open)) open();
}

void InventoryControl::TapAndHoldAction(int index, Vector2 slotPosition) {
    const bool isInReach = RootUI::IsWorldOnTop() || IsTradeOpen() || IsStorageOpenStatic();
    if (index < 0 || index >= int(currentInventoryItems.size()) || !isInReach) return;
    heldItem = currentInventoryItems[std::size_t(index)];
    MarkSeen(*heldItem, FindSlot(index));
    StopRoutine(actionPopupRoutine);
    actionPopupRoutine = StartRoutine(ShowActionPopupForItemIfAllowed(slotPosition));
}

std::optional<InventoryKey> InventoryControl::ItemOfMenu() const {
    return heldItem && FindFromInventory(*heldItem) >= 0 ? heldItem : std::nullopt;
}

Routine InventoryControl::ShowActionPopupForItemIfAllowed(Vector2 slotPosition) {
    co_await Wait::NextFixedStep();
    heldItem = ItemOfMenu();
    if (!heldItem) co_return;
    SetupFloatMenuBasedOnInventoryKey(*heldItem, slotPosition);
    ControllerHelper::rootUI->Open(Screen::ActionPopupUI);
    if (Tutorial::IsIn(TutorialState::TutorialPhase3)) Tutorial::Advance(Tutorial::Step::TapAndHold);
}

void InventoryControl::SetupFloatMenuBasedOnInventoryKey(InventoryKey key, Vector2 slotPosition) {
    using enum ButtonIconSprites;
    std::vector<ActionPopupUI::Entry> entries{
        {Text("TRASH"), Trash, [this] { InventoryTrashOrRecycleButtonClicked(); }, ButtonSprites::NegativeButtonFloat},
        {Text("DROP"), Drop, [this] { InventoryDropButtonClicked(); }},
        {Text("INFO"), Info, [this] { InventoryInfoButtonClicked(); }}};
    for (const ItemAction* each : Entered<ItemAction>::All())
        if (key == InventoryKey(key.blockType) && each->fits(key.blockType))
            entries.push_back({Text(each->text), each->icon, [this, each] { Act(*each); }});
    ActionPopupUI::SetActionPopupUI(slotPosition, TextManager::GetBlockTypeOrSeedName(key), std::move(entries),
                                    [this] { heldItem.reset(); });
}

// --- Trash

void InventoryControl::InventoryTrashOrRecycleButtonClicked() {
    const auto key = ItemOfMenu();
    const PlayerData* player = StaticPlayer::playerData;
    if (!key || !player) return;
    if (!ConfigData::IsBlockTrashable(key->blockType)) return NotifyOverHud(NotificationType::CannotTrashItem);
    const auto ask = [this, item = *key](int amount) {
        if (amount < 1) return;
        const std::string name = TextManager::GetBlockTypeOrSeedName(item);
        const std::string question = Text(name.empty()  ? "ARE_YOU_SURE"
                                          : amount == 1 ? "TRASH_CONFIRMATION"
                                                        : "TRASH_CONFIRMATION_PLURAL");
        Ask({.topic = Text("ARE_YOU_SURE"),
             .body = FillIn(question, {std::to_string(amount), name}),
             .yes = Text("TRASH"),
             .destroys = true,
             .mode = PopupMode::OkAndCancelAndClose,
             .onYes = [this, item, amount] { ActualTrashOrRecycleAction(item, amount); },
             .look = Question::Look::WithClose});
    };
    AskAmount({.item = *key, .least = 0, .most = player->GetCount(*key), .onYes = ask, .verb = ItemActionVerb::Trash});
}

void InventoryControl::ActualTrashOrRecycleAction(InventoryKey key, int trashAmount) {
    if (Player* player = LocalPlayer()) ItemWasTakenOut(key, player->TrashItems(key, std::int16_t(trashAmount)));
    ForceRefreshInventory();
}

void InventoryControl::ItemWasTakenOut(InventoryKey key, int left) {
    TradeUIUtility::ItemsAreGone(key);
    if (left > 0 && FindFromInventory(key) >= 0) return;
    ResetInventorySelectionAndSelectBelt(BeltToolSelection::Fist);
    if (Player* player = LocalPlayer()) player->StripItemOnInventoryRemove(key);
}

// --- Drop

bool InventoryControl::CanDropHere() const {
    const WorldController* controller = ControllerHelper::worldController;
    const Player* player = LocalPlayer();
    if (!player || !controller->world || !StaticPlayer::playerData) return false;
    const World& world = *controller->world;
    const Vector2i place = player->GetNextUNSAFEPlayerPositionBasedOnLookDirection(0);
    const auto problem = [&]() -> std::optional<NotificationType> {
        if (!ConfigData::IsDropAllowedByWorldType(StaticPlayer::playerData->currentWorldType))
            return NotificationType::DroppingIsNotAllowed;
        if (!world.IsValidItemDropPoint(place)) return NotificationType::InvalidDropPosition;
        if (world.IsCollectableAmountFull()) return NotificationType::ItemLimitReached;
        if (world.IsCollectableAmountFullInMapPoint(place)) return NotificationType::ItemLimitReachedInMapPoint;
        return std::nullopt;
    }();
    if (problem) NotifyOverHud(*problem);
    return !problem;
}

void InventoryControl::InventoryDropButtonClicked() {
    const auto key = ItemOfMenu();
    if (!CanDropHere() || !key) return;
    AskAmount({.item = *key,
               .least = 0,
               .most = StaticPlayer::playerData->GetCount(*key),
               .onYes = [this, item = *key](int amount) { ActualDropButtonAction(item, amount); },
               .verb = ItemActionVerb::Drop});
}

void InventoryControl::ActualDropButtonAction(InventoryKey key, int dropAmount) {
    Player* player = LocalPlayer();
    if (dropAmount < 1 || !CanDropHere()) return;
    if (ConfigData::IsBlockUntradeable(key.blockType))
        return NotifyOverHud(NotificationType::DroppingUntradeableIsNotAllowed);
    if (player->isDead || player->justWarped) return NotifyOverHud(NotificationType::DroppingIsNotAllowed);
    unseenItemsAndSeenTimeStamps[key] = BrindleTime::Get();  // so it isn't new if it is picked up again soon
    ItemWasTakenOut(key, player->DropItems(key, std::int16_t(dropAmount)));
}

// --- Entries that open a screen

void InventoryControl::InventoryInfoButtonClicked() {
    const auto key = ItemOfMenu();
    if (!key) return;
    ItemInfoUI::SetItemInfoValues(*key, false, 0);
    OpenAfterMenu(Screen::ItemInfoUI);
}

void InventoryControl::Act(const ItemAction& action) {
    const auto key = ItemOfMenu();
    if (!key || !action.prepare(*key)) return;
    if (action.endsContainers && storageUIOpen)
        for (const Screen screen : {Screen::ItemStorageUI, Screen::ItemGiftBoxUI, Screen::ItemDisplayBlockUI})
            ControllerHelper::rootUI->Close(screen);
    OpenAfterMenu(action.screen);
}
