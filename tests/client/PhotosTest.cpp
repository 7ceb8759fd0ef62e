// Photos of the world, and the cameras that they use up. Taking one opens a graphics context, which would change what
// later tests measure.
#include <filesystem>
#include <thread>
#include <unistd.h>

#include "client/session/SceneLoader.h"
#include "client/view/WorldPhoto.h"
#include "tests/client/Played.h"
#include "tests/support/Alone.h"

namespace {
class Photos : public Played {
protected:
    Photos() {
        setenv("XDG_PICTURES_DIR", folder.c_str(), 1);
        Give(camera);
    }
    ~Photos() override {
        unsetenv("XDG_PICTURES_DIR");
        std::filesystem::remove_all(folder);
    }
    // A thread writes the file, and no other photo can be taken meanwhile.
    void TakeAfterTheLastOne() {
        for (int i = 0; i < 3000 && !WorldPhoto::Take(camera); i++) {
            std::this_thread::sleep_for(std::chrono::milliseconds(10));
            Run(0.02f);
        }
    }
    std::string Saved() const {
        std::string names;
        for (const auto& each : std::filesystem::directory_iterator(folder / "VantoraScreenshots"))
            if (const std::string name = each.path().filename(); !name.starts_with(".")) names += name + " ";
        return names;
    }

    static constexpr BlockType camera = BlockType::ConsumableCameraWorld;
    const std::filesystem::path folder =
        std::filesystem::temp_directory_path() / fmt::format("brindle-photos-{}", getpid());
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
    for (int i = 0; i < 3000 && Top() != Screen::WorldScreenshotUI; i++) {
        std::this_thread::sleep_for(std::chrono::milliseconds(10));
        Run(0.02f);
    }
    EXPECT_EQ(Saved(), "Vantora.png ");
    EXPECT_THAT(Sent(), testing::HasSubstr("ID='Pho'"));
}

TEST_F(Photos, DISABLED_AreNotFreeForPlayersWhoAreLeavingForTheMenu) {
    SessionState::connectionStatus = PlayerConnectionStatus::InMenus;
    Run(1);  // the world was waiting for a connection, and now asks for its document
    TakeAfterTheLastOne();
    SceneLoader::GoFromWorldToMainMenu();
    const std::filesystem::path draft = folder / "VantoraScreenshots" / ".Vantora.png";
    for (int i = 0; i < 3000 && !std::filesystem::exists(draft); i++) {
        std::this_thread::sleep_for(std::chrono::milliseconds(10));
        Run(0.02f);
    }
    std::this_thread::sleep_for(std::chrono::milliseconds(50));
    Run(0.5f);
    EXPECT_TRUE(std::filesystem::exists(draft));
    EXPECT_EQ(Saved(), "");
}

TEST(WorldPhotos, CostACamera) { RunAlone("Photos.*"); }
