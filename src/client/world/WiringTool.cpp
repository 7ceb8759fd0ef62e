// What the taps of the wiring tool do.
#include "client/audio/AudioManager.h"
#include "client/avatar/Player.h"
#include "client/session/ControllerHelper.h"
#include "client/session/MessageReading.h"
#include "client/view/WiringRules.h"
#include "client/view/WiringWireController.h"
#include "client/world/WorldController.h"
#include "engine/draw/Camera.h"
#include "engine/draw/ParticleSystem.h"
#include "engine/scene/Node.h"
#include "engine/ui/Thumbs.h"
#include "model/config/NotificationType.h"
#include "model/player/PlayerData.h"
#include "model/requests/PlacedItemRequests.h"
#include "model/transport/SessionState.h"
#include "model/world/World.h"

using namespace MessageReading;

namespace {
bool TakesTool(Vector2i tile) {
    const World& world = CurrentWorld();
    return Me().IsWiringToolEquipped() && world.IsMapPointInWorld(tile) &&
           world.DoesPlayerHaveRightToModifyMapPoint(tile, &Me()) &&
           WiringConfigData::IsWiringItemBase(world.GetBlockTypeForWiring(tile));
}
// Wires can be drawn at any distance, even to something next to a button.
const Background ENTRY{[](Vector2 screenPoint) {
    const WorldController* controller = ControllerHelper::worldController;
    const Camera* eye = ControllerHelper::mainCamera;
    return eye && SessionState::world && controller && controller->selectedTool == SelectedTool::ToolWiring &&
           TakesTool(WorldController::ConvertWorldPointToMapPoint(eye->ScreenToScene(screenPoint)));
}};
}  // namespace

// Selecting another tool cancels the wire.
void WiringWireController::Update() {
    const WorldController* controller = ControllerHelper::worldController;
    if (!controller || controller->selectedTool != SelectedTool::ToolWiring) start.reset();
}

void WiringWireController::Tap(Vector2i tile) {
    if (TakesTool(tile)) start ? End(tile) : Begin(tile);
}

void WiringWireController::Begin(Vector2i tile) {
    const World& world = CurrentWorld();
    const WiringItem* item = world.GetWiringItemData(tile);
    hasWireInHand = WiringRules::CanSend(world, tile);
    if (!hasWireInHand) {
        if (!item) return Notify(NotificationType::WiringNoOutputs, tile);
        if (item->inputs.empty()) return Notify(NotificationType::WiringNoConnection, tile);
        if (!WiringRules::CanTap(world, tile, {})) return Notify(NotificationType::NoRights, tile);
    }
    start = tile;
    AudioManager::Play(SoundType::WiringUseTool);
}

void WiringWireController::End(Vector2i tile) {
    const World& world = CurrentWorld();
    if (tile == *start) {
        start.reset();
        return AudioManager::Play(SoundType::WiringCancel);
    }
    if (WiringRules::Feeds(world, tile, *start)) return Disconnect(tile);
    if (const auto refusal = WiringRules::WhyNot(world, *start, tile)) {
        if (refusal->notice) Notify(*refusal->notice, refusal->tile);
        return;  // the player may try another tile
    }
    Connect(tile);
}

// The world changes before the server agrees; if it refuses, the wire is removed again.
void WiringWireController::Connect(Vector2i to) {
    if (Controller().player->IsFishing()) return;
    const Vector2i from = *start;
    start.reset();
    Controller().ClearFakeAnimationOnAtMapPoint(from, false);
    CurrentWorld().ConnectWiringItemsLocally(from, to);
    OutgoingMessages::SendWiringConnectMessage({from, to});
    AudioManager::Play(SoundType::WiringConnect);
}

void WiringWireController::Disconnect(Vector2i from) {
    if (Controller().player->IsFishing()) return;
    const Vector2i to = *start;
    start.reset();
    CurrentWorld().DisconnectWiringItemsLocally(to, from);
    OutgoingMessages::SendWiringDisconnectMessage({to, from});
    node->SetPosition(WorldController::ConvertMapPointToWorldPoint(from));
    sparks->Play();
    AudioManager::Play(SoundType::WiringDisconnect);
}
