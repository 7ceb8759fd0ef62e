// The menu of an item that the player holds down: trash, drop, information, and one more for some kinds.
#include "base/Log.h"
#include "base/Text.h"
#include "config/rules/Inventory.h"
#include "config/rules/ItemKinds.h"
#include "config/rules/Locks.h"
#include "config/rules/WorldTypes.h"
#include "config/text/TextManager.h"
#include "engine/scene/Clock.h"
#include "net/client/ControllerHelper.h"
#include "net/transport/BrindleTime.h"
#include "player/avatar/Player.h"
#include "player/record/PlayerData.h"
#include "player/record/StaticPlayer.h"
#include "ui/framework/RootUI.h"
#include "ui/hud/NotificationController.h"
#include "ui/inventory/BeltControl.h"
#include "ui/inventory/InventoryControl.h"
#include "ui/popups/ActionPopupUI.h"
#include "ui/popups/PopupUI.h"
#include "ui/popups/ShowOverUI.h"
#include "ui/popups/SliderUI.h"
#include "ui/widgets/TapAndHoldGesture.h"
#include "world/controller/WorldController.h"
#include "world/model/BlockSet.h"
#include "world/model/World.h"

namespace {
// Null both without a world controller and when the controller holds no player, so a non-null
// answer also proves that worldController is set.
Player* LocalPlayer() {
    const WorldController* world = ControllerHelper::worldController;
    return world ? world->player.Get() : nullptr;
}
// Without the gameplay screen in the cache, or without the controller, the notification is dropped
// silently.
void NotifyOverHud(NotificationType type) {
    NotificationController* notifications = ControllerHelper::notificationController;
    const BaseMenuUI* hud =
        ControllerHelper::rootUI ? ControllerHelper::rootUI->GetMenufromCache(Screen::GameplayUI) : nullptr;
    if (notifications && hud) notifications->MakeUINotification(type, hud->node);
}
// Those that belong to a kind of world stay what they are.
bool IsConvertibleLock(BlockType type) {
    // The set wins over IsBlockLockWorld: LockWorldDark gives false here even if it counts as a
    // world lock, while LockPart gives true without being looked up.
    constexpr BlockSet fixed{BlockType::LockWorldDark, BlockType::LockWorldBattle, BlockType::LockWorldNoob,
                             BlockType::LockWorldBattleFaction};
    return type == BlockType::LockPart || (ConfigData::IsBlockLockWorld(type) && !fixed.Contains(type));
}
std::string Text(const char* key) { return TextManager::GetLocalizedText(key); }
}  // namespace

// --- Holding a slot

void InventoryControl::OnHoldClick(const PointerEvent& event, bool pointerDown, int index) {
    const PlayerData* player = StaticPlayer::playerData;
    if (!player || !player->HasCompletedIntroTutorial() || !inventoryPointerGesture) return;
    if (pointerDown) ShowOverUI::Hide();
    if (index < 0 || index >= int(currentInventoryItems.size())) return;
    const Node* slot = FindSlot(index);
    const Vector2 place = slot ? slot->Position().XY() : event.position;
    const auto open = [this, index, place] { TapAndHoldAction(index, place); };
    if (inventoryPointerGesture->Triggered(event, pointerDown, node, tapAndHoldMovementThreshold, open)) open();
}

void InventoryControl::OnBeltHoldClick(const PointerEvent& event, bool pointerDown, Vector2 slotPosition) {
    PlayerData* player = StaticPlayer::playerData;
    // The menu works by index, so the belt's item is first looked up in the inventory. Without
    // player data, or when the item isn't in the list, the index is negative and the hold does
    // nothing.
    const int index = player ? FindFromInventory(player->GetBeltItem()) : -1;
    if (index < 0 || !inventoryPointerGesture) return;
    const auto open = [this, index, slotPosition] { TapAndHoldAction(index, slotPosition); };
    if (inventoryPointerGesture->Triggered(event, pointerDown, node, tapAndHoldMovementThreshold, open)) open();
}

void InventoryControl::TapAndHoldAction(int index, Vector2 slotPosition) {
    // Set before ItemOfMenu, which reads it. The handlers of the popup's entries find their item
    // through it later as well.
    currentTapAndHoldSelectionNumber = index;
    if (const auto key = ItemOfMenu()) MarkSeen(*key, FindSlot(index));
    // A second hold replaces the first one's routine, so two popups can't both be waiting to open.
    StopRoutine(actionPopupRoutine);
    actionPopupRoutine = StartRoutine(ShowActionPopupForItem(index, slotPosition));
}

// Looks into the list as it is at the moment of the call. If the list has become shorter, say 4
// items for a held index of 5, the result is nullopt and the trash, drop and information handlers
// end without opening a screen.
std::optional<InventoryKey> InventoryControl::ItemOfMenu() const {
    const int index = currentTapAndHoldSelectionNumber;
    if (index < 0 || index >= int(currentInventoryItems.size())) return std::nullopt;
    return currentInventoryItems[std::size_t(index)];
}

Routine InventoryControl::ShowActionPopupForItem(int index, Vector2 slotPosition) {
    co_await Wait::NextFixedStep();
    RootUI* root = ControllerHelper::rootUI;
    // Checked after the wait, as another screen may have opened or the list may have shrunk in
    // that step. A negative index isn't tested here: both hold handlers turn it away before.
    if (!root || root->GetTopMostMenuItem() != Screen::GameplayUI || index >= int(currentInventoryItems.size()))
        co_return;
    const InventoryKey key = currentInventoryItems[std::size_t(index)];
    std::vector<ActionPopupUI::Entry> entries;
    entries.push_back({Text("TRASH"), ButtonIconSprites::Trash, [this] { InventoryTrashOrRecycleButtonClicked(); },
                       ButtonSprites::NegativeButtonFloat});
    entries.push_back({Text("DROP"), ButtonIconSprites::Drop, [this] { InventoryDropButtonClicked(); }});
    if (Screens::IsBuilt(Screen::ItemInfoUI))
        entries.push_back({Text("INFO"), ButtonIconSprites::Info, [this] { InventoryInfoButtonClicked(); }});
    AddActionOfKind(key, entries);
    ActionPopupUI::SetActionPopupUI(slotPosition, TextManager::GetBlockTypeOrSeedName(key), std::move(entries));
    root->OnOrOffMenu(Screen::ActionPopupUI);
}

// What only some kinds offer opens its own screen, which finds the item here.
void InventoryControl::AddActionOfKind(InventoryKey key, std::vector<ActionPopupUI::Entry>& entries) {
    struct Kind {
        bool (*isIt)(InventoryKey key);
        const char* text;
        ButtonIconSprites icon;
        Screen screen;
    };
    static constexpr Kind kinds[] = {
        {[](InventoryKey key) { return IsConvertibleLock(key.blockType); }, "CONVERT", ButtonIconSprites::Convert,
         Screen::CompressWorldLockUI},
        {[](InventoryKey key) { return ConfigData::IsItemConvertibleShard(key.blockType); }, "FUSE",
         ButtonIconSprites::Fuse, Screen::ConvertItemsUI},
        {[](InventoryKey key) { return key.itemType == InventoryItemType::Familiar; }, "FAMILIAR",
         ButtonIconSprites::Familiar, Screen::FamiliarInfoUI},
        {[](InventoryKey key) { return key.blockType == BlockType::ConsumableMessageBottleNote; }, "BUTTON_READ",
         ButtonIconSprites::Inspect, Screen::MessageItemUI},
        {[](InventoryKey key) { return ConfigData::IsPickaxe(key.blockType); }, "REPAIR", ButtonIconSprites::Repair,
         Screen::MiningPickaxeRepairingUI},
        {[](InventoryKey key) { return ConfigData::IsItemConvertible(key.blockType); }, "BUTTON_COMBINE",
         ButtonIconSprites::Combine, Screen::ConvertItemsUI},
    };
    // The first kind that matches decides, so the table's order matters: a block that is both a
    // convertible shard and convertible gets FUSE, not BUTTON_COMBINE. If the matching screen
    // isn't built, the search ends there too and nothing is added.
    for (const Kind& kind : kinds) {
        if (!kind.isIt(key)) continue;
        if (!Screens::IsBuilt(kind.screen)) return;
        entries.push_back({Text(kind.text), kind.icon, [screen = kind.screen] {
                               // Asked when the entry is tapped, not when the menu is made,
                               // because a trade may have begun in between.
                               if (!IsTradeOpen()) ControllerHelper::rootUI->OnOrOffMenuWhenPossible(screen);
                           }});
        return;
    }
}

// --- Trash

void InventoryControl::InventoryTrashOrRecycleButtonClicked() {
    const auto key = ItemOfMenu();
    const PlayerData* player = StaticPlayer::playerData;
    if (!key || !player) return;
    if (!ConfigData::IsBlockTrashable(key->blockType)) return NotifyOverHud(NotificationType::CannotTrashItem);
    // Nothing is taken yet: the slider hands its amount to this function, which asks in a popup,
    // and that popup's callback calls ActualTrashOrRecycleAction. Item and amount are copied into
    // the callback, so it acts on what the question named even if another slot is held meanwhile.
    SliderUI::SetSliderForTrash(*key, player->GetCount(*key), [this](InventoryKey item, int amount) {
        if (amount < 1) return;
        const std::string question = Text(amount == 1 ? "TRASH_CONFIRMATION" : "TRASH_CONFIRMATION_PLURAL");
        const std::string name = TextManager::GetBlockTypeOrSeedName(item);
        PopupUI::SetPopupValue(
            PopupMode::OkAndCancelAndClose, Text("ARE_YOU_SURE"), FillIn(question, {std::to_string(amount), name}),
            Text("TRASH"), Text("CANCEL"), [this, item, amount] { ActualTrashOrRecycleAction(item, amount); }, {}, 0);
        ControllerHelper::rootUI->OnOrOffMenuWhenPossible(Screen::PopupUI);
    });
    ControllerHelper::rootUI->OnOrOffMenuWhenPossible(Screen::SliderUI);
}

void InventoryControl::ActualTrashOrRecycleAction(InventoryKey key, int trashAmount) {
    if (Player* player = LocalPlayer()) ItemWasTakenOut(key, player->TrashItems(key, std::int16_t(trashAmount)));
    ForceRefreshInventory();
}

void InventoryControl::ItemWasTakenOut(InventoryKey key, int left) {
    // With 3 left and the key still in the list, the selection stays as it is. With 0 left, or a
    // key no longer listed, the selection falls back to the fist and the player strips the item.
    if (left > 0 && FindFromInventory(key) >= 0) return;
    ResetInventorySelectionAndSelectBelt(BeltToolSelection::Fist);
    if (Player* player = LocalPlayer()) player->StripItemOnInventoryRemove(key);
}

// --- Drop

bool InventoryControl::CanDropHere() const {
    const WorldController* controller = ControllerHelper::worldController;
    const Player* player = LocalPlayer();
    // The controller is dereferenced after the player test alone, which is enough because
    // LocalPlayer gives null without a controller. A missing player, world or record means false
    // with no notification.
    if (!player || !controller->world || !StaticPlayer::playerData) return false;
    const World& world = *controller->world;
    const Vector2i place = player->GetNextUNSAFEPlayerPositionBasedOnLookDirection(0);
    // Stops at the first failure, so the player sees one reason: when the world's limit is
    // reached, the limit of the map point isn't looked at.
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
    // CanDropHere comes first so that its notification appears, and its true also vouches for
    // playerData, which the next statement dereferences.
    if (!CanDropHere() || !key) return;
    SliderUI::SetSliderForDrop(*key, StaticPlayer::playerData->GetCount(*key),
                               [this](InventoryKey item, int amount) { ActualDropButtonAction(item, amount); });
    ControllerHelper::rootUI->OnOrOffMenuWhenPossible(Screen::SliderUI);
}

void InventoryControl::ActualDropButtonAction(InventoryKey key, int dropAmount) {
    Player* player = LocalPlayer();
    // The place is tested again because the player may have moved or the spot filled up while the
    // slider was open. This also covers the null player, which is dereferenced below. An amount of
    // 0 ends before the test and so shows no notification.
    if (dropAmount < 1 || !CanDropHere()) return;
    if (ConfigData::IsBlockUntradeable(key.blockType))
        return NotifyOverHud(NotificationType::DroppingUntradeableIsNotAllowed);
    if (player->isDead || player->justWarped) return NotifyOverHud(NotificationType::DroppingIsNotAllowed);
    unseenItemsAndSeenTimeStamps[key] = BrindleTime::Get();  // not new when it is picked up again soon
    ItemWasTakenOut(key, player->DropItems(key, std::int16_t(dropAmount)));
}

void InventoryControl::InventoryInfoButtonClicked() {
    if (ItemOfMenu()) ControllerHelper::rootUI->OnOrOffMenuWhenPossible(Screen::ItemInfoUI);
}
