// What the local avatar's body touches: tiles that kill, enemies, and loose items to pick up.
#include "audio/SoundType.h"
#include "config/Layers.h"
#include "config/rules/PlacedItemRights.h"
#include "config/rules/WorldBlocks.h"
#include "engine/physics/Physics.h"
#include "net/client/ControllerHelper.h"
#include "net/requests/ItemRequests.h"
#include "net/transport/SessionState.h"
#include "player/avatar/Effects.h"
#include "player/avatar/Player.h"
#include "player/avatar/actions/Touchable.h"
#include "player/record/PlayerData.h"
#include "ui/framework/RootUI.h"
#include "ui/hud/NotificationController.h"
#include "world/controller/WorldController.h"
#include "world/model/PositionConversions.h"
#include "world/model/World.h"

void Player::OnContact(const Contact& contact) {
    if (!isLocalPlayer || SessionState::connectionStatus != PlayerConnectionStatus::InRoom) return;
    if (contact.other) {
        if (contact.layer == Layers::AIEnemy && (isStunnedBeforeGrounded || isStunnedBeforeTime)) return;
        if (auto* touchable = contact.other->node->GetComponent<Touchable>()) touchable->OnTouched(*this);
        return;
    }
    const BlockType block = SessionState::world->GetBlockType(contact.tile);
    // The dead fall on, past other spikes: one death is reported once.
    if (isDead || contact.layer != Layers::Collectables || !ConfigData::IsBlockInstakill(block)) return;
    ShowExplosion(block, contact.tile);
    HitPlayerFromBlock(block, contact.tile, false);
    TellAndPlaySound(SoundType::GotHitFromBlock, block);
}

void Player::PickUp(const CollectableData& item) {
    const bool isWatching = ControllerHelper::rootUI &&
                            ControllerHelper::rootUI->GetTopMostMenuItem() == Screen::GameplayUI && !IsTrading();
    const bool isModerating = myPlayerData->IsPlayerCurrentlyMod() && (myPlayerData->modWantsToGoThroughDoors ||
                                                                       myPlayerData->DidModUseTeleportDuringSession());
    if (!isWatching || IsFishing() || isModerating) return;
    const Vector2i mapPoint = item.mapPoint;
    const auto refuse = [&](NotificationType why) {
        if (ControllerHelper::notificationController)
            ControllerHelper::notificationController->MakeNotification(why, mapPoint);
    };
    switch (myPlayerData->CanPlayerPick(item)) {
        case PickUpResult::StackFull: return refuse(NotificationType::StackFull);
        case PickUpResult::NoSpace: return refuse(NotificationType::InventoryFull);
        case PickUpResult::NotAllowed: return;
        case PickUpResult::Partial:
        case PickUpResult::All: break;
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
    const CollectableData item = collectable;  // the world's own goes away
    SessionState::world->RemoveCollectableIfPossible(item.id);
    ControllerHelper::worldController->RemoveCollectable(item.id, true);
    const PickUpResult result = myPlayerData->CanPlayerPick(item);
    const InventoryKey key(item.blockType, item.inventoryItemType);
    if (result == PickUpResult::All) myPlayerData->AddFromCollectable(item);
    if (result == PickUpResult::Partial)
        myPlayerData->AddItemToInventory(key, myPlayerData->HowMuchCanPlayerPick(key), item.inventoryData);
}
