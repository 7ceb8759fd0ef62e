// What the local avatar's body touches: tiles that kill, enemies, and loose items to pick up.
#include "client/audio/SoundType.h"
#include "client/avatar/Effects.h"
#include "client/avatar/Player.h"
#include "client/avatar/actions/Touchable.h"
#include "client/session/ControllerHelper.h"
#include "client/session/MessageReading.h"
#include "client/ui/framework/RootUI.h"
#include "client/world/WorldController.h"
#include "engine/physics/Physics.h"
#include "model/config/Layers.h"
#include "model/config/rules/PlacedItemRights.h"
#include "model/config/rules/WorldBlocks.h"
#include "model/player/PickUpNotices.h"
#include "model/player/PlayerData.h"
#include "model/player/PowersOver.h"
#include "model/requests/ItemRequests.h"
#include "model/transport/SessionState.h"
#include "model/world/PositionConversions.h"
#include "model/world/World.h"

void Player::OnContact(const Contact& contact) {
    if (!isLocalPlayer || SessionState::connectionStatus != PlayerConnectionStatus::InRoom) return;
    if (contact.other) {
        if (contact.layer == Layers::AIEnemy && (isStunnedBeforeGrounded || isStunnedBeforeTime)) return;
        if (auto* touchable = contact.other->node->GetComponent<Touchable>()) touchable->OnTouched(*this);
        return;
    }
    const BlockType block = SessionState::world->GetBlockType(contact.tile);
    // A dead avatar may fall past more spikes: its death is only reported once.
    if (isDead || contact.layer != Layers::Collectables || !ConfigData::IsBlockInstakill(block)) return;
    ShowExplosion(block, contact.tile);
    HitPlayerFromBlock(block, contact.tile, false);
    TellAndPlaySound(SoundType::GotHitFromBlock, block);
}

void Player::PickUp(const CollectableData& item) {
    const bool isWatching = RootUI::IsWorldOnTop() && !IsTrading();
    if (!isWatching || IsFishing() || IsOnDuty(*myPlayerData)) return;
    const Vector2i mapPoint = item.mapPoint;
    const PickUpResult result = myPlayerData->CanPlayerPick(item);
    if (result == PickUpResult::NotAllowed) return;
    if (result == PickUpResult::StackFull || result == PickUpResult::NoSpace) {
        MessageReading::Notify(*NoticeOf(result), mapPoint);
        return;
    }
    OutgoingMessages::SendCollectCollectableMessage(item.id);
    PlayEffectAt(AvatarEffect::Pickup, Vector2{item.posX, item.posY} * tileSize);
    if (item.isGem)
        PlaySound(SoundType::CollectGem);
    else if (ConfigData::ShouldDoCollectItemSpecialAudio(item.blockType))
        PlaySound(SoundType::CollectItemWithSpecialAudio, item.blockType);
    else
        PlaySound(SoundType::CollectItem);
}

void Player::ActualCollectedItem(const CollectableData& collectable) {
    const CollectableData item = collectable;  // a copy, as the world's own is removed
    SessionState::world->RemoveCollectableIfPossible(item.id);
    ControllerHelper::worldController->RemoveCollectable(item.id, true);
    const PickUpResult result = myPlayerData->CanPlayerPick(item);
    const InventoryKey key(item.blockType, item.inventoryItemType);
    if (result == PickUpResult::All) myPlayerData->AddFromCollectable(item);
    if (result == PickUpResult::Partial)
        myPlayerData->AddItemToInventory(key, myPlayerData->HowMuchCanPlayerPick(key), item.inventoryData);
}
