// Photos of the world, and the cameras that they use up. Taking one opens a graphics context, which would change what
// later tests measure.
#include <filesystem>
#include <thread>
#include <unistd.h>

#include "base/Files.h"
#include "client/avatar/Player.h"
#include "client/session/ControllerHelper.h"
#include "client/session/SceneLoader.h"
#include "client/view/BrindleCamera.h"
#include "client/view/WorldPhoto.h"
#include "client/world/WorldController.h"
#include "engine/draw/Picture.h"
#include "tests/client/Played.h"
#include "tests/support/Alone.h"

namespace {
class Photos : public Played {
protected:
    Photos() {
        unsetenv("XDG_PICTURES_DIR");
        setenv("HOME", folder.c_str(), 1);
        WriteFile(folder / ".config/user-dirs.dirs",
                  "XDG_MUSIC_DIR=\"$HOME/Musiikki\"\nXDG_PICTURES_DIR=\"$HOME/Kuvat\"\n");
        Give(camera);
    }
    ~Photos() override {
        std::error_code ignored;  // the graphics driver may be writing there, too
        std::filesystem::remove_all(folder, ignored);
    }
    // A thread writes the file, and no other photo can be taken meanwhile.
    void TakeAfterTheLastOne() {
        for (int i = 0; i < 3000 && !WorldPhoto::Take(camera); i++) {
            std::this_thread::sleep_for(std::chrono::milliseconds(10));
            Run(0.02f);
        }
    }
    void WaitForPhoto() {
        for (int i = 0; i < 3000 && Top() != Screen::WorldScreenshotUI; i++) {
            std::this_thread::sleep_for(std::chrono::milliseconds(10));
            Run(0.02f);
        }
    }
    std::string Saved() const {
        std::string names;
        for (const auto& each : std::filesystem::directory_iterator(photos))
            if (const std::string name = each.path().filename(); !name.starts_with(".")) names += name + " ";
        return names;
    }

    static constexpr BlockType camera = BlockType::ConsumableCameraWorld;
    const std::filesystem::path folder =
        std::filesystem::temp_directory_path() / fmt::format("brindle-photos-{}", getpid());
    const std::filesystem::path photos = folder / "Kuvat/VantoraScreenshots";
};
}  // namespace

TEST_F(Photos, DISABLED_UseUpACameraOnlyOnceTheyAreSaved) {
    TakeAfterTheLastOne();
    Run(0.5f);
    EXPECT_EQ(Sent(), "") << "if the game ended now, there would be no photo";
    me->RemoveItemsFromInventory(InventoryKey(camera));  // the player drops it, to pick it up again later
    TakeAfterTheLastOne();
    EXPECT_EQ(Saved(), "") << "no photo without its camera";
    me->AddItemToInventory(InventoryKey(camera), 1);
    WaitForPhoto();
    EXPECT_EQ(Saved(), "Vantora.png ");
    EXPECT_THAT(Sent(), testing::HasSubstr("ID='Pho'"));
}

TEST_F(Photos, DISABLED_AreNotFreeForPlayersWhoAreLeavingForTheMenu) {
    SessionState::connectionStatus = PlayerConnectionStatus::InMenus;
    Run(1);  // the world was waiting for a connection, and now asks for its document
    TakeAfterTheLastOne();
    SceneLoader::GoFromWorldToMainMenu();
    const std::filesystem::path draft = photos / ".Vantora.png";
    for (int i = 0; i < 3000 && !std::filesystem::exists(draft); i++) {
        std::this_thread::sleep_for(std::chrono::milliseconds(10));
        Run(0.02f);
    }
    std::this_thread::sleep_for(std::chrono::milliseconds(50));
    Run(0.5f);
    EXPECT_TRUE(std::filesystem::exists(draft));
    EXPECT_EQ(Saved(), "");
}

TEST_F(Photos, DISABLED_ShowTheSkyEvenFromATower) {
    WorldController* controller = ControllerHelper::worldController;
    controller->ChangeBackground(LayerBackgroundType::ForestBackground);
    controller->player->node->SetPosition(WorldController::ConvertMapPointToWorldPoint({40, 55}));
    ControllerHelper::brindleCamera->ForceUpdatePosition(true);
    TakeAfterTheLastOne();
    WaitForPhoto();
    const auto photo = LoadPng(photos / "Vantora.png");
    ASSERT_TRUE(photo);
    EXPECT_GT(photo->Pixel(0, 0)[2], photo->Pixel(0, 0)[1]) << "blue, not green";
}

TEST(WorldPhotos, ShowTheWorldAndCostACamera) { RunAlone("Photos.*"); }
