// Pressure pads and proximity sensors. Both send signals along their wires, once when the avatar arrives and once when
// it leaves.
#include "client/audio/SoundType.h"
#include "client/avatar/Player.h"
#include "client/session/ControllerHelper.h"
#include "client/world/WorldController.h"
#include "model/player/PlayerData.h"
#include "model/requests/PlacedItemRequests.h"
#include "model/transport/SessionState.h"
#include "model/world/WiringConfigData.h"
#include "model/world/World.h"

namespace {
bool MayTrigger(const World& world, Vector2i mapPoint, const WorldItem& trigger, const PlayerData* player) {
    return WiringConfigData::CanAnyoneUseWiringTrigger(trigger) ||
           world.DoesPlayerHaveRightToModifyMapPoint(mapPoint, player);
}

void Fire(World& world, Vector2i mapPoint, WorldItemBase& trigger) {
    if (!trigger.isAnimationOn) {
        world.SwitchItem(mapPoint, true);
        if (Player* avatar = ControllerHelper::worldController->player)
            avatar->PlaySound(SoundType::ActivateBlock, trigger.blockType);
    }
    OutgoingMessages::SendWiringTriggerItemItemUpdateMessage(mapPoint, trigger, true);
    world.EvaluateWiringItemEffect(mapPoint, SignalState::ON, WiringConfigData::EvaluationType::Trigger);
}

// Asks the server to switch the trigger off. The record only changes with the answer.
void Release(Vector2i mapPoint, WorldItemBase& trigger) {
    const bool wasOn = std::exchange(trigger.isAnimationOn, false);
    OutgoingMessages::SendWiringTriggerItemItemUpdateMessage(mapPoint, trigger, false);
    trigger.isAnimationOn = wasOn;
}
}  // namespace

void Player::CheckPressurePad() {
    World& world = *SessionState::world;
    const Vector2i here = currentPlayerMapPoint;
    if (isWarping || isPressurePadActive || here == lastCheckedPressurePadMapPoint ||
        !WiringConfigData::IsWiringPressurePad(currentPlayerPositionBlockType))
        return;
    lastCheckedPressurePadMapPoint = here;
    const WorldItem pad = world.GetWorldItemData(here);
    if (!pad || !MayTrigger(world, here, pad, myPlayerData)) return;
    isPressurePadActive = true;
    pressurePadMapPoint = here;
    if (WiringConfigData::IsWiringTriggerCustom(pad->blockType)) {  // the server checks its conditions
        pad->SetAnimationOn();
        OutgoingMessages::SendWiringTriggerItemItemUpdateMessage(here, *pad, true);
    } else {
        Fire(world, here, *pad);
    }
}

void Player::CheckShouldDeactivatePressurePad() {
    if (!isPressurePadActive || (pressurePadMapPoint == currentPlayerMapPoint && IsGrounded())) return;
    const WorldItem pad = SessionState::world->GetWorldItemData(pressurePadMapPoint);
    if (pad && WiringConfigData::IsWiringPressurePad(pad->blockType)) Release(pressurePadMapPoint, *pad);
    isPressurePadActive = false;
    pressurePadMapPoint = lastCheckedPressurePadMapPoint = {};
}

void Player::CheckProximitySensor() {
    World& world = *SessionState::world;
    const Vector2i here = currentServerPlayerMapPoint;
    if (std::exchange(lastCheckedProximitySensorMapPointActivate, here) == here || isWarping) return;
    for (const int id : world.GetProximitySensorIDs(here)) {
        if (std::count(nearEnoughProximitySensors.begin(), nearEnoughProximitySensors.end(), id) > 0) continue;
        const auto mapPoint = world.GetWorldItemDataMapPoint(id);
        const WorldItem sensor = mapPoint ? world.GetWorldItemData(*mapPoint) : nullptr;
        if (!sensor || !MayTrigger(world, *mapPoint, sensor, myPlayerData)) continue;
        Fire(world, *mapPoint, *sensor);
        nearEnoughProximitySensors.push_back(id);
    }
}

void Player::CheckShouldDeactivateProximitySensor() {
    const World& world = *SessionState::world;
    const Vector2i here = currentServerPlayerMapPoint;
    if (std::exchange(lastCheckedProximitySensorMapPointDeactivate, here) == here || nearEnoughProximitySensors.empty())
        return;
    const std::vector<int> stillNear = world.GetProximitySensorIDs(here);
    for (auto id = nearEnoughProximitySensors.end(); id != nearEnoughProximitySensors.begin();) {  // the newest first
        if (std::count(stillNear.begin(), stillNear.end(), *--id) > 0) continue;
        const auto mapPoint = world.GetWorldItemDataMapPoint(*id);
        const WorldItem sensor = mapPoint ? world.GetWorldItemData(*mapPoint) : nullptr;
        if (sensor && WiringConfigData::GetProximitySensorDistance(sensor->blockType) > 0) Release(*mapPoint, *sensor);
        id = nearEnoughProximitySensors.erase(id);
    }
}
