// What every test of the client finds, whichever ran before it: the game's pictures, tables and layouts, English texts,
// the same random numbers, and a window of 1280 x 720 in which frames are put together but not painted.
#include <gtest/gtest.h>

#include "base/Files.h"
#include "base/Random.h"
#include "engine/device/Input.h"
#include "engine/device/Window.h"
#include "engine/draw/Renderer.h"
#include "engine/draw/Sprite.h"
#include "engine/ui/LayoutFile.h"
#include "model/config/Device.h"
#include "model/config/csv/Tables.h"
#include "model/transport/SessionState.h"

namespace {
class Environment : public testing::Environment {
    void SetUp() override {
        ASSERT_TRUE(Window::Open({.headless = true}));
        ASSERT_TRUE(Sprites::LoadPack(AssetPath("pictures.pack")));
        Renderer::isSeen = false;
        ConfigData::InitConfigData();
    }
    void TearDown() override { Window::Close(); }
};

class FreshStart : public testing::EmptyTestEventListener {
    void OnTestStart(const testing::TestInfo&) override {
        if (Window::Size() != Vector2{1280, 720}) Window::Resize(1280, 720);
        if (std::exchange(ConfigData::languageSelection, 0) != 0) ConfigData::ReloadLocalization();
        Layouts::SetFolder(AssetPath("ui"));
        Input::Clear();
        SessionState::specialFlag = false;
        Random::Seed(1);
    }
};

[[maybe_unused]] const bool isRegistered = [] {
    testing::AddGlobalTestEnvironment(new Environment);
    testing::UnitTest::GetInstance()->listeners().Append(new FreshStart);
    return true;
}();
}  // namespace
