#include "features/containers/Moves.h"

#include "client/avatar/Player.h"
#include "client/session/ControllerHelper.h"
#include "client/session/MessageReading.h"
#include "client/ui/hud/NotificationController.h"
#include "client/world/WorldController.h"
#include "model/player/PlayerData.h"

using namespace MessageReading;

bool Moves::HasRoomFor(InventoryKey key, int amount, const Node* over) {
    const PickUpResult result = Me().CanPlayerPick(key, amount);
    if (result == PickUpResult::All) return true;
    const bool isStackFull = result == PickUpResult::StackFull || result == PickUpResult::Partial;
    if (NotificationController* notes = ControllerHelper::notificationController)
        notes->MakeUINotification(result == PickUpResult::NoSpace ? NotificationType::InventoryFull
                                  : isStackFull                   ? NotificationType::StackFull
                                                                  : NotificationType::Error,
                                  over);
    return false;
}

void Moves::PutAway(InventoryKey key, int amount) {
    WorldController* controller = ControllerHelper::worldController;
    if (amount >= Me().GetCount(key) && controller && controller->player)
        controller->player->StripItemOnInventoryRemove(key);
    Me().RemoveItemsFromInventory(key, amount);
}
