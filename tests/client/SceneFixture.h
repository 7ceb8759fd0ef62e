// For tests that let a scene run: whatever they start is cleaned up afterwards.
#pragma once
#include <gmock/gmock.h>

#include "engine/Engine.h"
#include "engine/physics/Physics.h"
#include "engine/scene/Scene.h"
#include "model/player/StaticPlayer.h"
#include "model/requests/OutgoingMessages.h"
#include "model/transport/SessionState.h"

class SceneFixture : public testing::Test {
protected:
    ~SceneFixture() override {
        OutgoingMessages::Open(false);
        Scenes::EndAll();
        StaticPlayer::ClearStaticPlayer();
        Physics::Clear();
        SessionState::connectionStatus = PlayerConnectionStatus::NotConnected;
    }

    static void Run(float seconds) {
        for (float time = 0; time < seconds; time += 1 / 60.f) Engine::RunFrame(1 / 60.f);
    }
};
