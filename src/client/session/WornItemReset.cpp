#include "client/session/WornItemReset.h"

#include "client/avatar/Player.h"
#include "client/looks/PlayerLooks.h"
#include "client/session/ControllerHelper.h"
#include "client/session/Here.h"
#include "client/session/MessageReading.h"
#include "client/ui/inventory/BeltControl.h"
#include "client/ui/inventory/InventoryControl.h"
#include "model/player/PlayerData.h"
#include "model/player/StaticPlayer.h"
#include "model/requests/AvatarRequests.h"
#include "model/requests/NetStrings.h"

using Here::Me;

namespace {
// Weapons have a request of their own, for orders by "RWHs".
enum class Tell { Nobody, AsWearable, AsWeapon };

void ResetHotSpot(AnimationHotSpots slot, Tell tell) {
    const BlockType standard = PlayerData::DefaultLook()[slot];
    const BlockType worn = std::exchange(Me().hotSpotsBlockTypes[slot], standard);
    Player* avatar = LocalAvatar();
    if (!avatar) return;
    if (tell == Tell::AsWearable) OutgoingMessages::SendWearableChange(slot, standard);
    if (tell == Tell::AsWeapon) OutgoingMessages::SendWeaponChange(slot, standard);
    if (avatar->looks) avatar->looks->ForgetUnderMount(slot);
    avatar->WearInSlot(slot, standard);
    avatar->LoseSkinOf(worn);
    if (InventoryControl* drawer = MessageReading::Drawer()) drawer->AdjustUsageSymbolByHotSpotReset(worn);
    if (slot == AnimationHotSpots::TopArmItem && ControllerHelper::beltControl)
        ControllerHelper::beltControl->CheckPlayerWeaponChange();
}
}  // namespace

void ResetPlayerHotSpots(const BSONObject& message, bool sendMessageToServer) {
    if (!StaticPlayer::playerData) return;
    if (const BSONValue* slots = message.Find(NetStrings::ResetHotSpots))
        for (const std::int32_t slot : slots->int32ListValue())
            if (slot > 0 && slot < int(AnimationHotSpots::END_OF_THE_ENUM))
                ResetHotSpot(AnimationHotSpots(slot), sendMessageToServer ? Tell::AsWearable : Tell::Nobody);
    const BSONValue* weapon = message.Find(NetStrings::ResetWeaponHotSpot);
    if (weapon && weapon->boolValue())
        ResetHotSpot(AnimationHotSpots::TopArmItem, sendMessageToServer ? Tell::AsWeapon : Tell::Nobody);
}

void TakeOff(InventoryKey item) {
    for (int i = 0; i < int(AnimationHotSpots::END_OF_THE_ENUM); i++) {
        const auto slot = AnimationHotSpots(i);
        const bool mayBeThere = item.itemType != InventoryItemType::Weapon || slot == AnimationHotSpots::TopArmItem;
        if (mayBeThere && Me().hotSpotsBlockTypes[slot] == item.blockType) ResetHotSpot(slot, Tell::Nobody);
    }
}
