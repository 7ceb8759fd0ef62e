#include "features/containers/Moves.h"

#include "client/session/ControllerHelper.h"
#include "client/session/MessageReading.h"
#include "client/ui/hud/NotificationController.h"
#include "model/player/PickUpNotices.h"
#include "model/player/PlayerData.h"

using namespace MessageReading;

bool Moves::HasRoomFor(InventoryKey key, int amount, const Node* over) {
    const auto notice = NoticeOf(Me().CanPlayerPick(key, amount));
    if (notice && ControllerHelper::notificationController)
        ControllerHelper::notificationController->MakeUINotification(*notice, over);
    return !notice;
}
