// The world scene, run frame by frame, with level ground below the local avatar. The test plays the server.
#pragma once
#include <gmock/gmock.h>

#include "client/avatar/remote/NetworkPlayers.h"
#include "client/session/ControllerHelper.h"
#include "client/session/NetworkClient.h"
#include "client/session/SceneLoader.h"
#include "client/world/WorldController.h"
#include "engine/Engine.h"
#include "engine/draw/Sprite.h"
#include "engine/physics/Physics.h"
#include "engine/scene/Scene.h"
#include "model/bson/SimpleBSON.h"
#include "model/player/PlayerData.h"
#include "model/player/StaticPlayer.h"
#include "model/requests/OutgoingMessages.h"
#include "model/transport/SessionState.h"
#include "model/world/World.h"
#include "tests/client/Hear.h"
#include "tests/client/SceneFixture.h"

class AvatarScene : public SceneFixture {
protected:
    AvatarScene() {
        record->playerId = "me";
        record->tutorialState = TutorialState::TutorialCompleted;
        record->hotSpotsBlockTypes = PlayerData::DefaultLook();
        StaticPlayer::SetPlayerData(record);
        Scenes::Load(SceneLoader::worldSceneName);
        Run(0.1f);
        controller = ControllerHelper::worldController;
        world = controller->world.get();
        player = controller->player;
        for (int x = -8; x <= 8; x++)
            for (int y = -1; y < 8; y++) Put(y < 0 ? BlockType::SoilBlock : BlockType::None, here + Vector2i{x, y});
        SessionState::connectionStatus = PlayerConnectionStatus::InRoom;
        OutgoingMessages::Open();
        player->ResetFunctionalityLocal(here, false);
        Run(0.5f);
        Sent("");
    }
    ~AvatarScene() override { Sent(""); }

    void Put(BlockType type, Vector2i p) {
        world->SetBlock(type, p);
        controller->ChangeBlock(p);
    }
    // Returns how many messages with this id were waiting for the server, and clears all of them.
    static int Sent(const std::string& id) {
        const BSONObject batch = SimpleBSON::Load(OutgoingMessages::TurnMessagesToBytesAndConsumeThem());
        int count = 0;
        for (int i = 0; i < batch["mc"].int32Value(); i++)
            count += BSONObject(batch["m" + std::to_string(i)])["ID"].stringValue() == id;
        return count;
    }

    static constexpr Vector2i here{20, 40};
    std::shared_ptr<PlayerData> record = std::make_shared<PlayerData>();
    Ref<WorldController> controller;
    World* world = nullptr;
    Ref<Player> player;
};
