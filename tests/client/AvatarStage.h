// A small world, drawn as text, in which tests move avatars step by step: no frames run, and there is no server.
#pragma once
#include <gtest/gtest.h>

#include "client/avatar/AvatarTemplate.h"
#include "client/avatar/Player.h"
#include "client/avatar/movement/CharacterController2D.h"
#include "client/session/ControllerHelper.h"
#include "client/ui/hud/GameplayUI.h"
#include "client/view/TileAnimations.h"
#include "client/world/WorldController.h"
#include "engine/physics/Physics.h"
#include "engine/scene/Clock.h"
#include "engine/scene/Scene.h"
#include "model/config/Device.h"
#include "model/config/Layers.h"
#include "model/config/blocks/BlockTable.h"
#include "model/transport/SessionState.h"
#include "model/world/PositionConversions.h"
#include "model/world/World.h"

class AvatarStage : public testing::Test {
protected:
    AvatarStage() {
        UseFrameRate(FPSSetting::FPS60);
        SessionState::connectionStatus = PlayerConnectionStatus::InRoom;
        controller = Node::Create("WorldController")->AddComponent<WorldController>();
        ControllerHelper::worldController = controller;
        ControllerHelper::tileAnimations = controller->node->AddComponent<TileAnimations>();
        controller->world = std::make_unique<World>();
        SessionState::world = controller->world.get();
    }
    ~AvatarStage() override {
        Scenes::EndAll();
        Physics::Clear();
        SessionState::connectionStatus = PlayerConnectionStatus::NotConnected;
        UseFrameRate(FPSSetting::FPS60);
    }

    static void UseFrameRate(FPSSetting rate) {
        ConfigData::fpsSetting = rate;
        Clock::fixedDeltaTime = Clock::deltaTime = rate == FPSSetting::FPS60 ? 0.016666668f : 0.033333335f;
    }

    // '#' is soil, '=' a platform to jump through, '~' water. '@' is the avatar's position, standing on the tile below.
    // The avatar is in water if there is some next to it.
    void Build(const std::vector<std::string>& rows) {
        const int height = int(rows.size()), width = int(rows[0].size());
        World& world = *controller->world;
        world.InitWorld("TEST", WorldLayoutType::EmptyWhenIniting, "TEST", BasicWorldBiome::Forest);
        Physics::Resize(world.worldSizeX, world.worldSizeY);
        Vector2i start;
        for (int y = 0; y < height; y++)
            for (int x = 0; x < width; x++) {
                const Vector2i p{x, height - 1 - y};
                const char c = rows[std::size_t(y)][std::size_t(x)];
                if (c == '@') start = p;
                if (c == '#') Put(BlockType::SoilBlock, p);
                if (c == '=') Put(BlockType::WoodenPlatform, p);
                if (c == '~') Put(BlockType::Water, p);
            }
        if (world.GetBlockWaterType(start + Vector2i{1, 0}) != BlockType::None) Put(BlockType::Water, start);
        if (!player) player = MakeAvatar()->GetComponent<Player>();
        controller->player = player;
        player->isLocalPlayer = true;
        player->ResetForPlayerPool();
        player->node->SetPosition(WorldController::ConvertPlayerMapPointToWorldPoint(start));
        Run(0.5f);
    }
    void Put(BlockType type, Vector2i p) {
        const LayerType layer = World::GetLayerOf(type).value_or(LayerType::Block);
        controller->world->SetBlock(type, p, layer);
        if (layer != LayerType::Block) return;
        TileCollider& collider = Physics::Tile(p) = {};
        if (ConfigData::IsBlockColliderOneWay(type))
            collider = {.shape = TileCollider::Shape::Line, .layer = Layers::BlockOneWay, .offset = {0, tileSize / 2}};
        else if (ConfigData::DoesBlockHaveCollider(type))
            collider = {.shape = TileCollider::Shape::Box, .layer = Layers::Block};
    }
    void Step() { player->FixedStep(); }
    void Run(float seconds) {
        for (float time = 0; time < seconds; time += Clock::fixedDeltaTime) Step();
    }
    Vector2 Place() const { return player->node->Position().XY(); }

    Ref<WorldController> controller;
    Ref<Player> player;
};
