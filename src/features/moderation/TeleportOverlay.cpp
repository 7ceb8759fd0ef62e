// Lets staff look around a world, away from their avatar, and teleport it with a tap.
#include <algorithm>

#include "client/avatar/Player.h"
#include "client/session/ControllerHelper.h"
#include "client/session/MessageReading.h"
#include "client/ui/framework/BaseMenuUI.h"
#include "client/ui/framework/RootUI.h"
#include "client/ui/hud/GameplayUI.h"
#include "client/ui/hud/NotificationController.h"
#include "client/ui/hud/WorldButtonsUI.h"
#include "client/view/BrindleCamera.h"
#include "client/world/WorldController.h"
#include "engine/device/Input.h"
#include "engine/draw/Camera.h"
#include "engine/scene/Clock.h"
#include "model/config/NotificationType.h"
#include "model/config/blocks/BlockTable.h"
#include "model/player/PlayerData.h"
#include "model/requests/StaffRequests.h"
#include "model/world/PositionConversions.h"
#include "model/world/World.h"

using namespace MessageReading;

namespace {
class AdminToolsTeleportOverlayUI : public BaseMenuUI {
    void FindOwnComponents() override {
        OnPress("Back", &AdminToolsTeleportOverlayUI::GoBack);
        for (const auto& [path, direction] : {std::pair<const char*, Vector2>{"Aside/Left", {-1, 0}},
                                              {"Aside/Right", {1, 0}},
                                              {"Height/Up", {0, 1}},
                                              {"Height/Down", {0, -1}}})
            arrows.emplace_back(FindComponent<Button>(path), direction);
    }
    void SetupMenu(int, int) override {
        OutgoingMessages::SendAdminOpenedTeleportMenu();
        Me().SetModUsedTeleportDuringSession(true);
    }
    void HardwareBackButtonPressed() override {
        Press([this] { GoBack(); });
    }
    void OnMisclick() override {}
    void GoBack() { ControllerHelper::rootUI->SwapToMenu(screen, Screen::AdminToolsUI); }

    void DoVisualRefresh() override {
        if (!eye) eye = Node::Create("Eye");
        if (const Player* avatar = LocalAvatar()) eye->SetPosition(avatar->node->Position().XY());
        Follow(eye);
    }
    // However it closes, even by a death, the camera returns to the avatar.
    void HideMenu(bool doInstant) override {
        if (const Player* avatar = LocalAvatar()) Follow(avatar->node);
        ControllerHelper::rootUI->ShowGamePlayUI();
        EnableOrDisable(ControllerHelper::worldButtonsUI, true);
        BaseMenuUI::HideMenu(doInstant);
    }

    void Update() override {
        if (!ControllerHelper::rootUI->isGamePlayUIHidden) HideDisplay();  // closing another screen has shown it again
        MoveEye();
        for (const Input::Touch& touch : Input::Touches())
            if (touch.phase == Input::Phase::Began && !Pointers::IsOnInterface(touch.finger)) Teleport(touch.position);
    }
    void MoveEye() {
        constexpr float speed = 5;
        Vector2 direction;
        for (const auto& [arrow, way] : arrows)
            if (arrow->IsPressed()) direction += way;
        const auto axis = [](Key less, Key more) { return float(Input::IsHeld(more)) - float(Input::IsHeld(less)); };
        if (direction == Vector2{}) direction = {axis(Key::Left, Key::Right), axis(Key::Down, Key::Up)};
        const World& world = CurrentWorld();
        const Vector2 place = eye->Position().XY() + direction * (speed * Clock::deltaTime);
        eye->SetPosition({std::clamp(place.x, 0.0f, float(world.worldSizeX) * tileSize),
                          std::clamp(place.y, 0.0f, float(world.worldSizeY) * tileSize)});
    }
    static void HideDisplay() {
        GameplayUI* display = ControllerHelper::gameplayUI;
        if (!display) return;
        display->FadeMainUIButtons(0);
        display->MoveUIDrawers(false);
        EnableOrDisable(ControllerHelper::worldButtonsUI, false);  // taps are meant for the world below
        ControllerHelper::rootUI->isGamePlayUIHidden = true;
    }
    static void Follow(Node* node) {
        if (BrindleCamera* camera = ControllerHelper::brindleCamera) camera->targetTransform = node;
    }
    // The server doesn't answer if there is no room for an avatar.
    void Teleport(Vector2 pixel) {
        const Vector2 point = ControllerHelper::mainCamera->ScreenToScene(pixel);
        const Vector2i to = WorldController::ConvertWorldPointToMapPoint(point);
        const World& world = CurrentWorld();
        if (!world.IsMapPointInWorld(to) || ConfigData::DoesBlockHaveCollider(world.GetBlockType(to)))
            return ControllerHelper::notificationController->MakeUINotification(NotificationType::CannotWarp, node);
        OutgoingMessages::SendAdminTeleportedTo({Controller().player->currentPlayerMapPoint, to});
    }

    std::vector<std::pair<Ref<Button>, Vector2>> arrows;
    Ref<Node> eye;  // followed by the camera
};
const ScreenMaker<AdminToolsTeleportOverlayUI> ENTRY{Screen::AdminToolsTeleportOverlayUI};
}  // namespace
