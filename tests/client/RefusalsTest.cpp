// The server refuses requests that make no sense, without any details. Then nothing changes, nobody is left waiting,
// and players who were waiting are told that it failed.
#include <filesystem>
#include <set>

#include "Folders.h"
#include "base/Files.h"
#include "base/Log.h"
#include "client/session/LoadingScreenController.h"
#include "client/session/MessageTable.h"
#include "client/session/NetworkClient.h"
#include "client/session/startup/LoadingScreen.h"
#include "client/ui/hud/DestroyTextAnimation.h"
#include "client/ui/popups/QueuedPopupUI.h"
#include "model/requests/Message.h"
#include "tests/client/Hear.h"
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
    // Some answers go to everybody, and name the player who asked.
    static void Refuse(const std::string& id, bool isSigned) {
        Hear(Message(id).Add("S", false).AddIf(isSigned, "U", "me"), Faults::Pass);
    }
    // What the player has and sees, by name.
    std::map<std::string, std::string> Everything() const {
        std::map<std::string, std::string> all;
        const BSONObject record = me->GetAsBSON();
        for (int i = 0; i < record.Count(); i++) all[record.Key(i)] = Describe(record.At(i));
        std::string& blocks = all["blocks"];
        for (int x = 0; x < world->worldSizeX; x++)
            for (int y = 0; y < world->worldSizeY; y++)
                blocks += std::to_string(int(world->GetBlockType({x, y}))) + " ";
        all["beaten"] = controller->player->IsPlayerDead() ? "yes" : "no";
        return all;
    }
    static std::vector<std::string> Changes(const std::map<std::string, std::string>& before,
                                            const std::map<std::string, std::string>& now) {
        std::vector<std::string> keys;
        for (const auto& [key, value] : now)
            if (const auto old = before.find(key); old == before.end() || old->second != value) keys.push_back(key);
        return keys;
    }
};

// Every request that the server knows, as its tables name them.
std::set<std::string> Requests() {
    std::set<std::string> ids;
    for (const auto& file : std::filesystem::recursive_directory_iterator(SOURCE_DIR "/src/localserver")) {
        const std::string text = file.path().extension() == ".cpp" ? ReadTextFile(file.path()).value() : "";
        for (std::size_t at = 0; (at = text.find("RequestTable ENTRY{", at)) != std::string::npos;) {
            const std::size_t end = text.find("};", at);
            while ((at = text.find("{\"", at)) < end) {
                const std::size_t start = at + 2;
                at = text.find('"', start);
                ids.insert(text.substr(start, at - start));
            }
            at = end;
        }
    }
    return ids;
}
}  // namespace

TEST_F(Refusals, ChangeNothingAndEndTheWait) {
    EnterWithServer();
    me->gems = me->bc = 500;
    // These lead back to the menu when they are refused.
    const std::set<std::string> requests = Requests(), ways = {"Gw", "rOP", "rAI", "rAIp", "LW"};
    ASSERT_GT(requests.size(), 200u);
    for (const std::string& id : MessageTable::KnownIds()) {
        if (!requests.contains(id) || ways.contains(id)) continue;
        for (const bool isSigned : {false, true}) {
            SCOPED_TRACE(id + (isSigned ? ", signed" : ""));
            LoadingScreenController::ShowLoading("", {.fullScreen = false});
            const auto before = Everything();
            const int errors = LoggedErrorCount();
            const unsigned texts = DestroyTextAnimation::started;
            Refuse(id, isSigned);
            EXPECT_FALSE(LoadingScreenController::IsLoading());
            PopupRequests& told = *PopupRequests::OfScene();
            EXPECT_NE(told.IsEmpty(), DestroyTextAnimation::started == texts) << "it is reported once";
            told.CloseAllOf(Screen::None);
            Run(0.5f);
            EXPECT_TRUE(told.IsEmpty());
            EXPECT_THAT(Changes(before, Everything()), testing::IsEmpty());
            EXPECT_EQ(LoggedErrorCount(), errors) << "it happens to honest players, too";
            EXPECT_EQ(Scenes::ActiveName(), SceneLoader::worldSceneName);
        }
    }
}

TEST_F(Refusals, RefusalsToOthersEndNoWait) {
    EnterWithServer();
    LoadingScreenController::ShowLoading("", {.fullScreen = false});
    Hear(Message("PullSwordInStone").Add("S", false).Add("U", "ann").Add(Vector2i{5, 5}));
    EXPECT_TRUE(LoadingScreenController::IsLoading());
    EXPECT_TRUE(PopupRequests::OfScene()->IsEmpty());
}

TEST_F(Refusals, AWaitWithoutAnAnswerEndsWithAMessage) {
    EnterWithServer();
    LoadingScreenController::ShowLoading("", {.fullScreen = false});
    Run(14);
    EXPECT_TRUE(LoadingScreenController::IsLoading());
    Run(2);
    EXPECT_FALSE(LoadingScreenController::IsLoading());
    EXPECT_EQ(Top(), Screen::BluePopupUI);
}
