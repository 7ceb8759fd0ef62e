/*
 * Puts default blocks back into the animation slots that a message names: first in the player's
 * record, then on the avatar if there is one. Each change to the avatar can also be reported to
 * the server.
 */
#include "net/client/WornItemReset.h"

#include "net/client/ControllerHelper.h"
#include "net/requests/AvatarRequests.h"
#include "net/requests/NetStrings.h"
#include "player/avatar/LocalAvatar.h"
#include "player/avatar/Player.h"
#include "player/record/PlayerData.h"
#include "player/record/StaticPlayer.h"
#include "world/controller/WorldController.h"

namespace {
// Weapons have a request of their own, for whoever orders it by "RWHs".
enum class Tell { Nobody, AsWearable, AsWeapon };

// The record is changed even when there is no avatar; the request and the visible change both need
// one.
void ResetHotSpot(AnimationHotSpots slot, Tell tell) {
    PlayerData& player = *StaticPlayer::playerData;
    const BlockType standard = PlayerData::DefaultLook()[slot];
    player.hotSpotsBlockTypes[slot] = standard;
    Player* avatar = LocalAvatar();
    if (!avatar) return;
    if (tell == Tell::AsWearable) OutgoingMessages::SendWearableChange(slot, standard);
    if (tell == Tell::AsWeapon) OutgoingMessages::SendWeaponChange(slot, standard);
    avatar->SetAnimationHotSpot(slot, standard);
}
}  // namespace

// Slot numbers come straight from the message, so 0, negative ones and those from END_OF_THE_ENUM
// on are skipped before they serve as an index. The weapon flag always means TopArmItem.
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
