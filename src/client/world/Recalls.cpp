// The recall tool takes a placed block back into the inventory, after a confirmation.
#include "client/audio/AudioManager.h"
#include "client/avatar/Player.h"
#include "client/session/MessageReading.h"
#include "client/ui/popups/Ask.h"
#include "client/view/FlyingBlocks.h"
#include "client/view/FreeSpaceController.h"
#include "client/world/WorldController.h"
#include "model/config/Limits.h"
#include "model/config/NotificationType.h"
#include "model/config/blocks/BlockTable.h"
#include "model/config/rules/Consumables.h"
#include "model/config/rules/Inventory.h"
#include "model/config/rules/ItemKinds.h"
#include "model/config/rules/PlayerRules.h"
#include "model/config/text/ItemTexts.h"
#include "model/config/text/TextManager.h"
#include "model/player/PlayerData.h"
#include "model/player/StaticPlayer.h"
#include "model/requests/BlockRequests.h"
#include "model/world/World.h"

namespace {
// The last tool frees its own slot when it is used.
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
        MessageReading::Notify(NotificationType::InventoryFull, mapPoint);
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
         .pays = true,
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
