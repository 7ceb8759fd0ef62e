// Every test of the engine starts fresh, whatever ran before it: no scene, no touches, and the clock at zero.
#include <gtest/gtest.h>

#include "engine/Engine.h"
#include "engine/device/Input.h"
#include "engine/draw/Renderer.h"
#include "engine/scene/Scene.h"

namespace {
class FreshStart : public testing::EmptyTestEventListener {
    void OnTestStart(const testing::TestInfo&) override {
        Scenes::EndAll();
        Engine::Clear();
        Input::Clear();
        Renderer::isSeen = true;
    }
};

[[maybe_unused]] const bool isRegistered = [] {
    testing::UnitTest::GetInstance()->listeners().Append(new FreshStart);
    return true;
}();
}  // namespace
