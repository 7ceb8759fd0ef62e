#include "client/avatar/LocalAvatar.h"

#include "client/avatar/Player.h"
#include "client/session/ControllerHelper.h"
#include "client/ui/framework/RootUI.h"
#include "client/world/WorldController.h"
#include "model/player/PlayerData.h"
#include "model/player/StaticPlayer.h"

Player* LocalAvatar() {
    const WorldController* controller = ControllerHelper::worldController;
    return controller ? controller->player.Get() : nullptr;
}

float DistanceToAvatar(Vector2 place) {
    const Player* avatar = LocalAvatar();
    return avatar ? Distance(place, avatar->node->Position().XY()) : 0;
}

void HandOver(InventoryKey key, int amount) {
    PlayerData& me = *StaticPlayer::playerData;
    me.RemoveItemsFromInventory(key, amount);
    if (Player* avatar = LocalAvatar(); avatar && me.GetCount(key) == 0) avatar->StripItemOnInventoryRemove(key);
}

bool IsPlayingMinigame() {
    const RootUI* screens = ControllerHelper::rootUI;
    const Player* avatar = LocalAvatar();
    return screens && ((avatar && avatar->IsFishing()) || screens->GetTopMostMenuItem() == Screen::ArchaeologyGameUI);
}
