// Taps on items: the first selects, the second wears, takes off or uses.

#include "base/Log.h"
#include "client/audio/AudioManager.h"
#include "client/avatar/Companions.h"
#include "client/avatar/Player.h"
#include "client/session/ControllerHelper.h"
#include "client/session/TutorialSteps.h"
#include "client/ui/framework/RootUI.h"
#include "client/ui/hud/NotificationController.h"
#include "client/ui/inventory/BeltControl.h"
#include "client/ui/inventory/InventoryControl.h"
#include "client/ui/popups/ShowOverUI.h"
#include "client/ui/sprites/UISpriteStorage.h"
#include "client/ui/widgets/TapAndHoldGesture.h"
#include "client/view/GenericStorage.h"
#include "client/world/WorldController.h"
#include "features/chat/Chat.h"
#include "features/familiars/Familiars.h"
#include "features/shop/Shop.h"
#include "features/trade/Trade.h"
#include "features/tutorial/Tutorial.h"
#include "model/config/Economy.h"
#include "model/config/Limits.h"
#include "model/config/blocks/BlockTable.h"
#include "model/config/rules/AvatarAnimations.h"
#include "model/config/rules/AvatarMovement.h"
#include "model/config/rules/Consumables.h"
#include "model/config/rules/ItemKinds.h"
#include "model/config/rules/WorldTypes.h"
#include "model/config/text/TextFormats.h"
#include "model/config/text/TextManager.h"
#include "model/data/InventorySlotUpgrades.h"
#include "model/player/InventoryRecords.h"
#include "model/player/PlayerData.h"
#include "model/player/StaticPlayer.h"
#include "model/transport/SessionState.h"
#include "model/world/World.h"

namespace {
// Familiars are fed on their own screen.
void OpenFamiliarToFeed() {
    const BlockType familiar = StaticPlayer::playerData->familiarBlockType;
    if (!StaticPlayer::playerData->GetFamiliarData(familiar)) return;
    FamiliarInfoUI::SetFamiliarInfoUIValues({familiar, InventoryItemType::Familiar});
    ControllerHelper::rootUI->Open(Screen::FamiliarInfoUI);
}
}  // namespace

bool InventoryControl::IsBeltButtonPressAllowed() const {
    return !inventoryPointerGesture ||
           (!inventoryPointerGesture->WasTriggered() && !inventoryPointerGesture->wasCanceledByMovement);
}

void InventoryControl::ForgetLastTouch() {
    if (!inventoryPointerGesture) return;
    inventoryPointerGesture->Reset();
    inventoryPointerGesture->wasCanceledByMovement = false;
}

void InventoryControl::InventoryItemButtonClicked(int slotNumber) {
    if (Tutorial::LeadsThroughInventory() || !ShouldWeHandleButtonPress() || !IsBeltButtonPressAllowed()) return;
    AudioManager::Play(SoundType::SelectionClick);
    InventorySlotActualAction(slotNumber, FindSlot(slotNumber - 1), true);
}

void InventoryControl::InventorySlotActualAction(int slotNumber, Node* slot, bool selectFromBelt) {
    const RootUI* root = ControllerHelper::rootUI;
    const PlayerData* player = StaticPlayer::playerData;
    if (!slot || !player || !root || root->GetTopMostMenuItem() == Screen::ActionPopupUI) return;
    if (slotNumber > int(currentInventoryItems.size())) return OfferMoreSlots();

    const InventoryKey key = currentInventoryItems[std::size_t(slotNumber - 1)];
    MarkSeen(key, slot);
    if (TradeUIUtility::TakesTap(key)) return;
    if (storageUIOpen) {
        if (const auto take = storageActionAfterSelection; storageWaitingForItem && take) return take(key);
    } else if (key.itemType != InventoryItemType::Seed &&
               !ConfigData::CanPlaceBlockByWorldType(player->currentWorldType, key.blockType)) {
        NotifyOverSlot(key, NotificationType::CannotPlaceBlock);
    }

    const bool isSecondTap = slotNumber == currentInventorySelectionNumber;
    if (!selectFromBelt)
        ShowOverUI::Hide();
    else if (!isSecondTap || !ShowOverUI::IsVisible())
        ShowOverUI::Show(slot->Position().XY(), key);
    if (storageUIOpen) return Select(slotNumber - 1);  // to put it in: it is neither used nor taken in hand
    if (isSecondTap) {
        ToggleWearable(key, true);
        if (key.itemType == InventoryItemType::Consumable && ConfigData::CanConsumableBeConsumed(key.blockType))
            return OfferToUse(key);
        if (key.itemType == InventoryItemType::FAMFood) OpenFamiliarToFeed();
    } else {
        Select(slotNumber - 1);
    }
    if (selectFromBelt && beltControl) beltControl->SelectFromBelt(key);
}

void InventoryControl::OfferMoreSlots() {
    const PlayerData* player = StaticPlayer::playerData;
    RootUI* root = ControllerHelper::rootUI;
    if (!InventorySlotUpgrades::IsThereUpgradeLevelAvailable(player->inventorySlots)) return;
    if (root->IsAnyStorageOpen()) {
        StorageUIClosed();
        root->Close(root->GetTopMostMenuItem());
    }
    const int price = InventorySlotUpgrades::GetUpgradePriceInGems(player->inventorySlots);
    CustomIconPurchaseUI::Show(
        {.icon = UISpriteStorage::Find("slots", "BuyMore"),
         .header = Text("MORE_ROOM_QUESTION"),
         .body = Text("BUY_INVENTORY_PROMPT", {std::to_string(BuyInventorySpaceLogic::slotsOfOnePurchase)}),
         .positiveText = price > 0 ? TextManager::SeparateThousandsWithSpaces(price) : Text("FREE"),
         .negativeText = Text("CANCEL"),
         .currency = price > 0 ? Currency::Gem : Currency::None,
         .positiveAction = BuyInventorySpaceLogic::BuyInventorySpace});
}

// --- Instructions and the tutorial

void InventoryControl::CheckInstructionEventOnItemClick(int index) {
    if (!IsTradeOpen() && !heldItem && index < int(currentInventoryItems.size()) && ShouldWeHandleButtonPress())
        InstructionEventListener::InventoryItemButtonClicked(currentInventoryItems[std::size_t(index)]);
}

// While the tutorial leads through the inventory, only the item that it points at reacts to taps.
void InventoryControl::CheckTutorialStepOnItemClick(int index) {
    if (index >= int(currentInventoryItems.size()) || !ShouldWeHandleButtonPress()) return;
    const InventoryKey key = currentInventoryItems[std::size_t(index)];
    if (!Tutorial::TakesItem(key, index, currentInventorySelectionNumber == index + 1)) return;
    AudioManager::Play(SoundType::SelectionClick);
    InventorySlotActualAction(index + 1, FindSlot(index), true);
}

// --- Wearing

void InventoryControl::NotifyOverSlot(InventoryKey key, NotificationType type) const {
    if (NotificationController* notifications = ControllerHelper::notificationController)
        notifications->MakeUINotification(type, GetTransformWithInventoryKey(key));
}

void InventoryControl::ToggleWearable(InventoryKey key, bool allowStrip) {
    const WorldController* world = ControllerHelper::worldController;
    if (!world || !world->player || !StaticPlayer::playerData) return;
    if (FindFromInventory(key) < 0) LogInfo("No slot found for item {}", key.ToString());
    if (key.itemType == InventoryItemType::Familiar) return ChangeFamiliar(key, allowStrip);
    if (key.itemType == InventoryItemType::WearableItem || key.itemType == InventoryItemType::Weapon)
        WearOrStrip(key, allowStrip);
}

void InventoryControl::WearOrStrip(InventoryKey key, bool allowStrip) {
    Player& player = *ControllerHelper::worldController->player;
    const PlayerData& record = *StaticPlayer::playerData;
    const bool isWorn = record.DoPlayerWearWearable(key.blockType);
    const bool isWeapon = key.itemType == InventoryItemType::Weapon;
    const bool isFree = record.playerCostumeType == PlayerCostumeType::None && !(isWeapon && player.IsFishing());
    const World* world = SessionState::world;
    if (!isFree)
        return NotifyOverSlot(key, ConfigData::IsBlockTypeFlyingMount(key.blockType)
                                       ? NotificationType::UnableToChangeFlyingMounts
                                   : isWeapon ? NotificationType::UnableToChangeWeapon
                                              : NotificationType::UnableToChangeClothes);
    if (!isWorn && world && !world->MayWear(key.blockType, record))
        return NotifyOverSlot(key, NotificationType::CantBeUsedHere);
    if (isWorn && !allowStrip) return;

    GenericStorage* storage = ControllerHelper::genericStorage;
    const bool isHeld = isWeapon || (storage && storage->DoesAnimationHotSpotsContainHotSpot(
                                                    key.blockType, AnimationHotSpots::TopArmItem));
    if (isWorn) {
        isHeld ? void(player.ChangeWeapon(BlockType::None)) : player.ChangeWearableToDefault(key.blockType, true);
    } else {
        for (const BlockType tookOff :
             isHeld ? player.ChangeWeapon(key.blockType) : player.ChangeWearable(key.blockType, true))
            AdjustUsageSymbolByHotSpotReset(tookOff);
    }
    if (Node* slot = FindShownSlot(key)) AdjustUsageSymbol(slot->Find("UsageSymbol"), key);
    player.WearFlyingMountIfNeeded();
}

void InventoryControl::ChangeFamiliar(InventoryKey key, bool allowStrip) {
    Player& player = *ControllerHelper::worldController->player;
    const PlayerData& record = *StaticPlayer::playerData;
    const bool isWorn = record.DoPlayerWearFamiliar(key.blockType);
    if (isWorn && !allowStrip) return;
    const FamiliarInventoryData* data = record.GetFamiliarData(key.blockType);
    const BlockType before = isWorn ? Familiars::ChangeFamiliar(player, BlockType::None, "", false)
                                    : Familiars::ChangeFamiliar(player, key.blockType, data ? data->name : "",
                                                                data && data->level >= ConfigData::familiarMaxLevel);
    for (const BlockType type : {before, key.blockType}) {
        const InventoryKey familiar(type, InventoryItemType::Familiar);
        if (Node* slot = FindShownSlot(familiar)) AdjustUsageSymbol(slot->Find("UsageSymbol"), familiar);
    }
    if (Chat()) Chat()->ResizeExpressionsMenu(isWorn ? BlockType::None : key.blockType);
}
