// Taps on gift boxes and mannequins, which need no screen.
#include "client/ui/hud/BlockUse.h"
#include "client/ui/inventory/InventoryControl.h"
#include "features/containers/Containers.h"
#include "features/containers/MannequinClothes.h"
#include "model/items/Containers.h"
#include "model/player/PickUpNotices.h"
#include "model/player/PowersOver.h"

using namespace BlockUse;

namespace {
// --- Gift boxes: one gift a visit

bool WasOpened(const IGiftBox& box) {
    return std::count(Me().giftBoxesAccessed.begin(), Me().giftBoxesAccessed.end(), box.itemId) > 0;
}
bool HasGift(Vector2i mapPoint) {
    const auto box = ItemAt<IGiftBox>(mapPoint);
    return box && box->GetIsSomethingIn() && !WasOpened(*box) &&
           ItemGiftBoxUI::IsGetGiftBoxItemRequestAllowed(box->itemId);
}
bool TakeGift(Vector2i mapPoint) {
    const PlayerData& player = Me();
    const auto box = ItemAt<IGiftBox>(mapPoint);
    if (!box) return true;
    if (WasOpened(*box)) return Refuse(NotificationType::GiftBoxItemTaken, mapPoint);
    if (!ItemGiftBoxUI::IsGetGiftBoxItemRequestAllowed(box->itemId)) return false;
    if (!box->GetIsSomethingIn()) return Refuse(NotificationType::GiftBoxEmpty, mapPoint);
    if (const auto notice = NoticeOf(player.CanPlayerPick(box->item, box->GetTakeAmount())))
        return Refuse(*notice, mapPoint);
    if (IsOnDuty(player)) return Refuse(NotificationType::CanNotAccessNow, mapPoint);
    ItemGiftBoxUI::SendRequestItemFromGiftBoxMessage(mapPoint, box->itemId);
    return true;
}
const BlockButton gifts{{BlockType::GiftBox, BlockType::NetherGiftBox, BlockType::LabGiftBox},
                        {.picture = "Gift", .isShown = HasGift, .tap = TakeGift}};

// --- A mannequin swaps its clothes with its owner's

bool IsMannequinReady(Vector2i mapPoint) {
    return ItemAt<IMannequin>(mapPoint) && ItemMannequinUI::IsMannequinSwapPossible(mapPoint) &&
           ItemMannequinUI::IsMannequinSwapRequestAllowed() && !InventoryControl::IsTradeOpen() &&
           CurrentWorld().GetOwnerOfTheMapPointPlayerID(mapPoint) == Me().playerId;
}
bool UseMannequin(Vector2i mapPoint) {
    const auto mannequin = ItemAt<IMannequin>(mapPoint);
    if (!mannequin || !ItemMannequinUI::IsMannequinSwapRequestAllowed()) return true;
    if (InventoryControl::IsTradeOpen()) return Refuse(NotificationType::CannotUseNow, mapPoint);
    if (ItemMannequinUI::CheckMaySwap(mapPoint)) ItemMannequinUI::BeginSwap(mapPoint, *mannequin);
    return true;
}
const BlockButton mannequin{
    {BlockType::Mannequin},
    {.picture = "Shirt", .isShown = IsMannequinReady, .tap = UseMannequin, .isOnlyForOwners = true}};
}  // namespace
