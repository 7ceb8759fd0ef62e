// Taps on the wishing well and on the sword in the stone. The server's answers are handled in Wells.cpp.
#include "client/ui/hud/BlockUse.h"
#include "client/view/FlyingBlocks.h"
#include "model/config/Geometry.h"
#include "model/config/blocks/BlockTable.h"
#include "model/config/rules/PlacedBlocks.h"
#include "model/config/text/TextFormats.h"
#include "model/items/Machines.h"
#include "model/player/PickUpNotices.h"
#include "model/requests/ContainerRequests.h"

using namespace BlockUse;

namespace {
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
    return left < 1 ? Text("PULL_THE_SWORD") : TextManager::ParseTimespan(TimeSpan{left});
}
bool IsSwordInStone(Vector2i mapPoint) {
    const auto stone = ItemAt<IChange>(mapPoint);
    return stone && stone->isAnimationOn;
}
bool PullSword(Vector2i mapPoint) {
    const auto stone = ItemAt<IChange>(mapPoint);
    if (!stone) return true;
    const PlayerData& player = Me();
    if (!player.HasFreeSlots(1)) return Refuse(NotificationType::InventoryFull, mapPoint);
    const BlockType sword = ConfigData::GetPrizeBlockTypeByChangeBlock(stone->blockType);
    if (const auto notice = NoticeOf(player.CanPlayerPick(InventoryKey(sword), 1))) return Refuse(*notice, mapPoint);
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

}  // namespace
