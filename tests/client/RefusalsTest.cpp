// What the server can't make sense of, it refuses without any details. Nothing changes then, and nobody waits on.
#include "base/Log.h"
#include "client/session/LoadingScreenController.h"
#include "client/session/MessageTable.h"
#include "client/session/NetworkClient.h"
#include "client/session/startup/LoadingScreen.h"
#include "model/requests/Message.h"
#include "tests/client/HudStage.h"

namespace {
class Refusals : public HudStage {
protected:
    void EnterWithServer() {
        Enter();
        if (!ControllerHelper::networkClient) Node::Create("NetworkClient")->AddComponent<NetworkClient>();
        if (!LoadingScreenController::GetInstance()) LoadingScreen::Create();
        Run(0.1f);
    }
    static void Refuse(const std::string& id) {
        BSONObject batch;
        batch.Set("m0", Message(id).Add("S", false).Document());
        batch.Set("mc", 1);
        NetworkClient::HandleMessages(batch);
    }
    ByteArray Everything() const {
        BSONObject all;
        all.Set("player", me->GetAsBSON());
        std::vector<std::int32_t> blocks;
        for (int x = 0; x < world->worldSizeX; x++)
            for (int y = 0; y < world->worldSizeY; y++) blocks.push_back(int(world->GetBlockType({x, y})));
        all.Set("blocks", blocks);
        all.Set("beaten", controller->player->IsPlayerDead());
        return SimpleBSON::Dump(all).value();
    }
};
}  // namespace

TEST_F(Refusals, ChangeNothingAndEndTheWait) {
    EnterWithServer();
    me->gems = 500;
    const ByteArray before = Everything();
    for (const std::string& id : MessageTable::KnownIds()) {
        if (id.starts_with("test")) continue;
        SCOPED_TRACE(id);
        LoadingScreenController::ShowLoading("", {.fullScreen = false});
        const int errors = LoggedErrorCount();
        Refuse(id);
        EXPECT_FALSE(LoadingScreenController::IsLoading());
        EXPECT_EQ(LoggedErrorCount(), errors);
        EXPECT_EQ(Everything(), before);
        EXPECT_EQ(Scenes::ActiveName(), SceneLoader::worldSceneName);
        Run(0.1f);
    }
}

TEST_F(Refusals, AWaitWithoutAnAnswerEndsBySayingSo) {
    EnterWithServer();
    LoadingScreenController::ShowLoading("", {.fullScreen = false});
    Run(14);
    EXPECT_TRUE(LoadingScreenController::IsLoading());
    Run(2);
    EXPECT_FALSE(LoadingScreenController::IsLoading());
    EXPECT_EQ(Top(), Screen::BluePopupUI);
}
