// The recall tool takes a placed block back into the inventory, once the player is sure.
#include "audio/AudioManager.h"
#include "config/Limits.h"
#include "config/blocks/BlockTable.h"
#include "config/rules/Consumables.h"
#include "config/rules/Inventory.h"
#include "config/rules/ItemKinds.h"
#include "config/rules/PlayerRules.h"
#include "config/text/ItemTexts.h"
#include "config/text/TextManager.h"
#include "net/client/ControllerHelper.h"
#include "net/requests/BlockRequests.h"
#include "player/avatar/Player.h"
#include "player/record/PlayerData.h"
#include "player/record/StaticPlayer.h"
#include "ui/hud/NotificationController.h"
#include "ui/popups/Ask.h"
#include "world/controller/WorldController.h"
#include "world/model/World.h"
#include "world/view/FlyingBlocks.h"
#include "world/view/FreeSpaceController.h"

namespace {
// The tool itself leaves its slot with its last use.
bool HasRoomAfterUse(const PlayerData& me, BlockType tool, BlockType recalled) {
    const int freeSlots = me.GetCurrentFreeSlotsCount();
    const int toolsLeft = me.GetCount({tool, InventoryItemType::Consumable});
    const InventoryKey key(recalled);
    const int owned = me.GetCount(key);
    return freeSlots > 0 || (freeSlots == 0 && toolsLeft == 1) ||
           (owned > 0 && owned < ConfigData::GetMaxItemsPerSlot(key));
}
}  // namespace

bool WorldController::SetRecallWithTool(BlockType recallItem, BlockType recallBlockType, Vector2i mapPoint,
                                        LayerType layer) {
    const PlayerData* me = StaticPlayer::playerData;
    if (!me) return false;
    if (!HasRoomAfterUse(*me, recallItem, recallBlockType)) {
        ControllerHelper::notificationController->MakeNotification(NotificationType::InventoryFull, mapPoint);
        return false;
    }
    if (!IsInBuildingReach(mapPoint) ||
        !ConfigData::IsBlockRecallingAllowed(recallBlockType, world.get(), me, mapPoint) ||
        !ConfigData::IsBlockRecallItem(recallItem) || !CanSetCheckByLocks(mapPoint, recallItem, true) ||
        world->IsWaitingForBlock(mapPoint, layer))
        return false;
    Ask({.topic = Text("CONFIRM_ITEM_USE"),
         .body = TextManager::GetRecallWarningText(recallBlockType, recallItem),
         .yes = Text("RECALL"),
         .onYes = [recallItem, recallBlockType, mapPoint] {
             StaticPlayer::playerData->RemoveItemsFromInventory({recallItem, InventoryItemType::Consumable});
             OutgoingMessages::SendRecallMessage(mapPoint, recallItem, recallBlockType);
             FreeSpaceController::ForceUpdate();
         }});
    return true;
}

void WorldController::MakeRecallAnimation(BlockType recallBlockType, Vector2i mapPoint, Player& target) {
    RecallBlock::Fly(recallBlockType, ConvertMapPointToWorldPoint(mapPoint), target.node);
    AudioManager::Play(SoundType::Recall, DistanceFromPlayer(mapPoint));
}
