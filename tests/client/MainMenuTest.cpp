#include <gtest/gtest.h>

#include "base/Log.h"
#include "config/csv/Tables.h"
#include "engine/Engine.h"
#include "engine/device/Window.h"
#include "engine/draw/Renderer.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/LayoutFile.h"
#include "net/client/SceneLoader.h"
#include "player/record/PlayerData.h"
#include "player/record/StaticPlayer.h"
#include "ui/mainmenu/MainMenuLogic.h"
#include "ui/mainmenu/MainMenuPoolManager.h"

namespace {
class MainMenu : public testing::Test {
protected:
    MainMenu() {
        ConfigData::InitConfigData();
        Layouts::SetFolder(SOURCE_DIR "/assets/ui");
        EXPECT_TRUE(Window::Open({.width = 1280, .height = 720, .headless = true}));
        Renderer::isSeen = false;
        StaticPlayer::SetPlayerData(std::make_shared<PlayerData>());
        Scenes::Load(SceneLoader::mainMenuSceneName);
        Settle();
    }
    ~MainMenu() override {
        Scenes::EndAll();
        StaticPlayer::SetPlayerData(nullptr);
        Renderer::isSeen = true;
    }
    static void Settle() {
        for (int i = 0; i < 60; i++) Engine::RunFrame(0.02f);
    }
    static bool IsShown(Screen screen) {
        const BaseMenuUI* menu = MainMenuLogic::GetInstance()->GetMenu(screen);
        return menu && menu->node->IsActive() && menu->tweenState == MenuTweenState::Visible;
    }
};
}  // namespace

TEST_F(MainMenu, AnotherWindowSizeLaysItOutAnew) {
    const int errors = LoggedErrorCount();
    const Ref<BaseMenuUI> before = MainMenuLogic::GetInstance()->GetMenu(Screen::MainMenuWorlds);
    ASSERT_TRUE(IsShown(Screen::MainMenuWorlds));
    Scenes::FindByName("MainMenuCanvas")->GetComponent<Canvas>()->resized.Call({1600, 900});
    Settle();
    EXPECT_FALSE(before);
    EXPECT_TRUE(IsShown(Screen::MainMenuWorlds));
    EXPECT_TRUE(IsShown(Screen::MainMenuBottomBar));
    EXPECT_EQ(LoggedErrorCount(), errors);
}

TEST_F(MainMenu, OnePopupStandsOverItsVeilAndASecondIsRefused) {
    MainMenuLogic& menu = *MainMenuLogic::GetInstance();
    ASSERT_TRUE(menu.ShowGeneralPopup("", "OOPS", "JOINFAIL_WORLDFULL", "OK", "", PopupMode::JustClose));
    Settle();
    EXPECT_TRUE(IsShown(Screen::BluePopupUI));
    EXPECT_TRUE(menu.GetBlackVeil()->IsActiveAndEnabled());
    EXPECT_FALSE(menu.ShowGeneralPopup("", "OOPS", "JOINFAIL_LOCKED", "OK", "", PopupMode::JustClose));
    menu.HideGeneralPopup();
    Settle();
    EXPECT_FALSE(IsShown(Screen::BluePopupUI));
    EXPECT_FALSE(menu.GetBlackVeil()->IsActiveAndEnabled());
}

TEST(SceneObjectPool, GrowsAsNeededAndTakesEachPieceBackOnce) {
    Node* planet = Node::Create("Planet");
    SceneObjectPool pool(planet, 2);
    Node *first = pool.Get(), *second = pool.Get(), *third = pool.Get();
    EXPECT_TRUE(first->IsActive() && second->IsActive() && third->IsActive());
    EXPECT_EQ(pool.Count(), 0);
    for (Node* each : {first, second, third, first}) pool.Return(each);
    EXPECT_FALSE(first->IsActive());
    EXPECT_EQ(pool.Count(), 3);
    EXPECT_EQ(pool.Get(), third);
    Scenes::EndAll();
}
