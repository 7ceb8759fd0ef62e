#include <cstdlib>
#include <gtest/gtest.h>
#include <iostream>

#include "base/Files.h"
#include "base/Settings.h"
#include "config/Device.h"
#include "config/csv/Tables.h"
#include "config/text/TextManager.h"
#include "engine/Engine.h"
#include "engine/device/Window.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Picture.h"
#include "engine/draw/Renderer.h"
#include "engine/draw/Sprite.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/LayoutFile.h"
#include "net/client/ControllerHelper.h"
#include "player/record/PlayerData.h"
#include "player/record/StaticPlayer.h"
#include "ui/framework/RootUI.h"
#include "ui/mainmenu/MainMenuBottomBar.h"
#include "ui/mainmenu/MainMenuLogic.h"
#include "ui/mainmenu/WorldGenerationPopupUI.h"
#include "ui/popups/ActionPopupUI.h"
#include "ui/popups/BluePopupUI.h"
#include "ui/popups/PopupUI.h"
#include "ui/popups/ShowOverUI.h"
#include "ui/popups/SliderUI.h"

TEST(Look, Skeletons) {
    if (!std::getenv("SKELETON")) GTEST_SKIP();
    Window::Open({.width = 1280, .height = 720, .headless = true});
    Layouts::UseSkeletons(true);
    Canvas* canvas = Canvas::Create("CanvasUI");
    ControllerHelper::rootUI = canvas->node->AddComponent<RootUI>();
    for (const Screen screen : Screens::BuiltOnes()) {
        std::cout << "=== " << NameOf(screen) << "\n";
        try {
            BaseMenuUI* made = Screens::Create(screen, canvas->node, 1280, 720);
            std::cout << Layouts::Describe(*made->node);
        } catch (const std::exception& e) {
            std::cout << "!!! " << e.what() << "\n";
        }
    }
    Layouts::UseSkeletons(false);
    Scenes::EndAll();
}

static void Frames(int count) {
    for (int i = 0; i < count; i++) Engine::RunFrame(1.0f / 60);
}
static void Shoot(const std::string& name) { SavePng(Renderer::ReadScreen(), "/tmp/look/" + name + ".png"); }

TEST(Look, Screens) {
    const char* wanted = std::getenv("LOOK");
    if (!wanted) GTEST_SKIP();
    int w = 1280, h = 720;
    if (const char* size = std::getenv("SIZE")) std::sscanf(size, "%dx%d", &w, &h);
    ASSERT_TRUE(Window::Open({.width = w, .height = h, .headless = true}));
    Settings::Device().SetInt(ConfigData::languageSelectionKey, std::getenv("PL") ? 2 : 0);
    ConfigData::languageSelection = std::getenv("PL") ? 2 : 0;
    Sprites::LoadPack(AssetPath("pictures.pack"));
    Layouts::SetFolder(std::string(SOURCE_DIR) + "/assets/ui");
    ConfigData::InitConfigData();
    if (std::string(wanted) == "MainMenu") {
        Node* camera = Node::Create("Main Camera");
        camera->AddComponent<Camera>();
        Canvas* canvas = Canvas::Create("MainMenuCanvas");
        Layouts::Load("MainMenuBackdrop", canvas->node);
        Layouts::Load("MainMenu", canvas->node);
        for (const Screen screen : {Screen::MainMenuWorlds, Screen::MainMenuBottomBar}) {
            BaseMenuUI* made =
                Screens::Create(screen,
                                Layouts::Find(canvas->node, screen == Screen::MainMenuWorlds ? "MainMenu/ContentArea"
                                                                                             : "MainMenu/BottomBar"),
                                w, h);
            made->ShowMenu(false);
            if (auto* bar = dynamic_cast<MainMenuBottomBar*>(made))
                bar->AnimateShowBottomBar(), bar->HighlightButtonAsSelected(Screen::MainMenuWorlds);
        }
        Frames(90);
        Shoot("MainMenu");
        Scenes::EndAll();
        return;
    }
    Node* camera = Node::Create("Main Camera");
    camera->tag = "MainCamera";
    camera->AddComponent<Camera>()->background = Color::FromBytes(120, 180, 220);
    Canvas* canvas = Canvas::Create("CanvasUI");
    RootUI* root = canvas->node->AddComponent<RootUI>();
    ControllerHelper::rootUI = root;
    root->Init();
    Frames(30);
    Shoot("GameplayUI");
    const auto show = [&](Screen screen) {
        root->OnOrOffMenu(screen);
        Frames(40);
        Shoot(std::string(NameOf(screen)));
        root->OnOrOffMenu(screen);
        Frames(40);
    };
    const std::string topic = TextManager::GetLocalizedText("TRASH_ITEMS"),
                      body = TextManager::GetLocalizedText("SET_EMAIL_LONG");
    PopupUI::SetPopupValue(PopupMode::OkAndCancelAndClose, topic, body, "", "", {}, {}, 0);
    show(Screen::PopupUI);
    BluePopupUI::SetPopupValue(PopupMode::OkAndCancel, "", topic, body, "1 500", "", {}, {},
                               {.useRedRibbon = true, .useGems = true});
    show(Screen::BluePopupUI);
    SliderUI::SetSliderForTrash({BlockType::SoilBlock, InventoryItemType::Block}, 250, [](InventoryKey, int) {});
    show(Screen::SliderUI);
    ActionPopupUI::SetActionPopupUI({600, 300}, "Soil Block",
                                    {{"Drop", ButtonIconSprites::Drop, [] {}},
                                     {"Trash", ButtonIconSprites::Trash, [] {}},
                                     {"Info", ButtonIconSprites::Info, {}}},
                                    {});
    show(Screen::ActionPopupUI);
    show(Screen::WorldGenerationPopupUI);
    show(Screen::OptionsMenuUI);
    ShowOverUI::Show({600, 300}, {BlockType::SoilBlock, InventoryItemType::Block});
    Frames(10);
    Shoot("ShowOverUI");
    Scenes::EndAll();
}
