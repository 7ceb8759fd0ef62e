// The blocks that can be used without a screen of their own.
#include "base/Text.h"
#include "client/ui/hud/BlockUse.h"
#include "client/ui/inventory/InventoryControl.h"
#include "client/view/FlyingBlocks.h"
#include "features/containers/Containers.h"
#include "model/config/Geometry.h"
#include "model/config/blocks/BlockTable.h"
#include "model/config/rules/PlacedBlocks.h"
#include "model/config/text/TextFormats.h"
#include "model/items/Containers.h"
#include "model/items/Machines.h"
#include "model/player/PowersOver.h"
#include "model/requests/ContainerRequests.h"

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
    switch (player.CanPlayerPick(box->item, box->GetTakeAmount())) {
        case PickUpResult::StackFull:
        case PickUpResult::Partial: return Refuse(NotificationType::StackFull, mapPoint);
        case PickUpResult::NoSpace:
        case PickUpResult::NotAllowed: return Refuse(NotificationType::InventoryFull, mapPoint);
        case PickUpResult::All: break;
    }
    if (IsOnDuty(player)) return Refuse(NotificationType::CanNotAccessNow, mapPoint);
    ItemGiftBoxUI::SendRequestItemFromGiftBoxMessage(mapPoint, box->itemId);
    return true;
}
const BlockButton gifts{{BlockType::GiftBox, BlockType::NetherGiftBox, BlockType::LabGiftBox},
                        {.picture = "Gift", .isShown = HasGift, .tap = TakeGift}};

// --- The wishing well takes a byte coin, and rests after each

std::string AskForCoin(const WorldItemBase&) { return Text("DROP_A_THING", {Text("REDIDORE")}); }
bool IsWellFree(Vector2i mapPoint) {
    const auto well = ItemAt<IChange>(mapPoint);
    return well && !well->isAnimationOn && well->IsFree(Now());
}
bool ThrowCoin(Vector2i mapPoint) {
    const auto well = ItemAt<IChange>(mapPoint);
    if (!well) return true;
    if (!well->IsFree(Now())) return Refuse(NotificationType::ItemInUse, mapPoint);
    if (Me().UseRediDoresIfPossible(1) != UseResult::Success) {
        Refuse(NotificationType::YouNeedRediDore, mapPoint);
        return true;
    }
    well->Activate(Now());
    Play(SoundType::WishingWellThrowCoin);
    ThrownMessage::FlyCoin(Avatar().GetPlayerCenterPoint(), WorldController::ConvertMapPointToWorldPoint(mapPoint));
    OutgoingMessages::SendDonateRediDoresMessage({well->blockType, InventoryItemType::Block}, mapPoint, 1);
    return true;
}
const BlockButton well{{BlockType::FantasyWell},
                       {.picture = "Coin", .caption = AskForCoin, .isShown = IsWellFree, .tap = ThrowCoin}};

// --- The sword in the stone lets itself be pulled once in a while

std::string TimeUntilPull(const WorldItemBase& item) {
    const std::int64_t left = static_cast<const IChange&>(item).GetTimeLeftInTicks(Now());
    return left < 1 ? Text("PULL_THE_SWORD") : TextManager::ParseTimespan(TimeSpan{left}, 2, true, true, true, true);
}
bool IsSwordInStone(Vector2i mapPoint) {
    const auto stone = ItemAt<IChange>(mapPoint);
    return stone && stone->isAnimationOn;
}
bool PullSword(Vector2i mapPoint) {
    const auto stone = ItemAt<IChange>(mapPoint);
    if (!stone) return true;
    const PlayerData& player = Me();
    if (player.GetCurrentFreeSlotsCount() < 1) return Refuse(NotificationType::InventoryFull, mapPoint);
    const BlockType sword = ConfigData::GetPrizeBlockTypeByChangeBlock(stone->blockType);
    switch (player.CanPlayerPick({sword, ConfigData::GetBlockTypeInventoryItemType(sword)}, 1)) {
        case PickUpResult::NotAllowed: return Refuse(NotificationType::CannotUseNow, mapPoint);
        case PickUpResult::NoSpace: return Refuse(NotificationType::InventoryFull, mapPoint);
        case PickUpResult::StackFull:
        case PickUpResult::Partial: return Refuse(NotificationType::StackFull, mapPoint);
        case PickUpResult::All: break;
    }
    if (!stone->IsFree(Now())) return Refuse(NotificationType::ComeBackLater, mapPoint);
    OutgoingMessages::SendPullSwordInStone(mapPoint);
    return true;
}
const BlockButton sword{{BlockType::FantasySwordInStone},
                        {.picture = "Sword",
                         .caption = TimeUntilPull,
                         .isShown = IsSwordInStone,
                         .tap = PullSword,
                         .isOnlyForOwners = true}};

// --- A mannequin swaps its clothes with its owner's

bool IsMannequinReady(Vector2i mapPoint) {
    return ItemAt<IMannequin>(mapPoint) && ItemMannequinUI::IsMannequinSwapPossible(mapPoint) &&
           ItemMannequinUI::IsMannequinSwapRequestAllowed() && !InventoryControl::IsTradeOpen() &&
           CurrentWorld().GetOwnerOfTheMapPointPlayerID(mapPoint) == Me().playerId;
}
bool UseMannequin(Vector2i mapPoint) {
    const auto mannequin = ItemAt<IMannequin>(mapPoint);
    if (!mannequin || !ItemMannequinUI::IsMannequinSwapRequestAllowed()) return true;
    const World& world = CurrentWorld();
    if (InventoryControl::IsTradeOpen()) {
        Refuse(NotificationType::CannotUseNow, mapPoint);
    } else if (!ItemMannequinUI::IsMannequinSwapPossible(mapPoint)) {
        Ask({.topic = Text("NO_RIGHTS_TO_DO_THAT"),
             .body = Text("SWAP_LOCKED_ONLY"),
             .mode = PopupMode::ActionAndClose,
             .look = Question::Look::WithClose});
    } else if (world.GetOwnerOfTheMapPointPlayerID(mapPoint) == Me().playerId &&
               world.GetMapPointAccessToLock(mapPoint).empty()) {
        ItemMannequinUI::SwapClothes(mapPoint, *mannequin);  // nobody else could take them
    } else {
        ItemMannequinUI::AskToSwapClothes(mapPoint, *mannequin);
    }
    return true;
}
const BlockButton mannequin{
    {BlockType::Mannequin},
    {.picture = "Shirt", .isShown = IsMannequinReady, .tap = UseMannequin, .isOnlyForOwners = true}};
}  // namespace
