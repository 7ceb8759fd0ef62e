// The heads-up display in a world without a server, used with touches and keys like a player would.
#pragma once
#include <gmock/gmock.h>

#include "base/Settings.h"
#include "client/avatar/Player.h"
#include "client/session/ControllerHelper.h"
#include "client/session/NetworkClient.h"
#include "client/session/SceneLoader.h"
#include "client/ui/framework/RootUI.h"
#include "client/ui/hud/GameplayUI.h"
#include "client/ui/inventory/InventoryControl.h"
#include "client/world/WorldController.h"
#include "engine/Engine.h"
#include "engine/device/Input.h"
#include "engine/device/Window.h"
#include "engine/physics/Physics.h"
#include "engine/scene/Scene.h"
#include "engine/text/TextLabel.h"
#include "model/bson/SimpleBSON.h"
#include "model/config/Device.h"
#include "model/player/PlayerData.h"
#include "model/player/StaticPlayer.h"
#include "model/requests/OutgoingMessages.h"
#include "model/transport/BrindleTime.h"
#include "model/transport/SessionState.h"
#include "model/world/World.h"
#include "tests/support/Sent.h"

class HudStage : public testing::Test {
protected:
    HudStage() {
        ConfigData::chatDrawerPosition = ConfigData::inventoryDrawerPosition = -1;
        me->playerId = "me";
        me->tutorialState = TutorialState::TutorialCompleted;
        me->inventorySlots = 200;  // more than fit on the screen
    }
    ~HudStage() override {
        Leave();
        StaticPlayer::ClearStaticPlayer();
        StaticPlayer::theRealPlayername.clear();
        StaticPlayer::currentWorldRandomEvents.clear();
        ConfigData::chatDrawerPosition = ConfigData::inventoryDrawerPosition = -1;
    }

    void Enter(int width = 1280, int height = 720) {
        ASSERT_TRUE(Window::Resize(width, height));
        StaticPlayer::SetPlayerData(me);
        Scenes::Load(SceneLoader::worldSceneName);
        Run(0.1f);
        controller = ControllerHelper::worldController;
        world = controller->world.get();
        world->InitWorld("TEST", WorldLayoutType::Basic, "TEST", BasicWorldBiome::Forest);
        controller->ReInit();
        SessionState::connectionStatus = PlayerConnectionStatus::InRoom;
        controller->LocalPlayerReadyToPlay();
        Run(6);
        here = controller->player->GetPlayerMapPoint();
        hud = ControllerHelper::gameplayUI;
        drawer = hud->inventoryControl;
        drawer->MoveToSavedPosition();
        OutgoingMessages::Open();
        OutgoingMessages::ClearMessages();
    }
    static void Leave() {
        if (NetworkClient* client = ControllerHelper::networkClient)
            client->lastPacketsSendTime = BrindleTime::Get();  // with everything that the test has queued
        OutgoingMessages::Open(false);
        Scenes::EndAll();
        Physics::Clear();
        Input::Clear();
        SessionState::connectionStatus = PlayerConnectionStatus::NotConnected;
    }

    static void Run(float seconds) {
        const float frame = seconds < 0.5f ? 1 / 60.f : 1 / 15.f;
        for (float time = 0; time < seconds; time += frame) Engine::RunFrame(frame);
    }
    static void Press(Key key) {
        for (const bool down : {true, false}) {
            Input::PutKey(key, down);
            Run(0.3f);
        }
    }
    static void Tap(const Node* piece, float seconds = 0.05f) { Drag(piece, 0, seconds); }
    static void Drag(const Node* piece, float up, float seconds = 0.2f) {
        const Vector2 from = piece->rectangle->OnScreen().Center();
        Input::PutTouch(0, Input::Phase::Began, from);
        constexpr int moves = 12;
        for (int i = 1; i <= moves; i++) {
            Engine::RunFrame(seconds / moves);
            if (up != 0) Input::PutTouch(0, Input::Phase::Moved, from + Vector2{0, up * float(i) / moves});
        }
        Run(0.03f);
        Input::PutTouch(0, Input::Phase::Ended, from + Vector2{0, up});
        Run(0.7f);
    }

    static Screen Top() { return ControllerHelper::rootUI->GetTopMostMenuItem(); }
    // The notifications currently shown in the world.
    std::vector<std::string> Notes() const {
        std::vector<std::string> notes;
        for (const auto& node : controller->node->GetScene()->Roots())
            if (const auto* label = node->GetComponent<TextLabel>();
                label && node->name == "Notification" && node->IsActive())
                notes.push_back(label->text.Text());
        return notes;
    }

    std::shared_ptr<PlayerData> me = std::make_shared<PlayerData>();
    Ref<WorldController> controller;
    World* world = nullptr;
    Vector2i here;
    Ref<GameplayUI> hud;
    Ref<InventoryControl> drawer;
};
