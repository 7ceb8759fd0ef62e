// The loading screen appears if the player has to wait, and covers scenes that aren't ready.
#include "client/session/startup/LoadingScreen.h"
#include "model/player/PlayerData.h"
#include "tests/client/SceneFixture.h"

namespace {
const SceneMaker ENTRY{"NextScene", [] {}};

class LoadingScreenTest : public SceneFixture {
protected:
    // How opaque it is after so many seconds. Even while invisible it catches all touches.
    float Seen(float seconds, bool fullScreen, const char* nextScene = nullptr) const {
        Run(0.05f);  // after the last wait
        LoadingScreenController::ShowLoading("", {.fullScreen = fullScreen});
        if (nextScene) Scenes::Load(nextScene);
        Run(seconds);
        EXPECT_TRUE(LoadingScreenController::IsLoading());
        LoadingScreenController::HideLoading();
        return screen->node->rectangle->alpha;
    }
    LoadingScreen* screen = LoadingScreen::Create();
};
}  // namespace

TEST_F(LoadingScreenTest, DoesNotFlashDuringShortWaits) {
    EXPECT_EQ(Seen(0.07f, false), 0);
    EXPECT_EQ(Seen(0.5f, false), 1);
    EXPECT_EQ(Seen(0.07f, true), 0) << "the old scene is still complete";
    EXPECT_EQ(Seen(0.2f, true), 1);
    EXPECT_EQ(Seen(0.01f, true, "NextScene"), 1) << "it hides a scene that is being built";

    StaticPlayer::SetPlayerData(std::make_shared<PlayerData>());
    StaticPlayer::playerData->tutorialState = TutorialState::TutorialWorld;
    EXPECT_EQ(Seen(0.01f, true), 1) << "a newcomer's first steps happen in the dark";
}

TEST_F(LoadingScreenTest, StaysWhenTheNextWaitBeginsAtOnce) {
    Seen(0.5f, true);
    LoadingScreenController::ShowLoading();
    EXPECT_EQ(screen->node->rectangle->alpha, 1) << "the old scene flashes";
}
