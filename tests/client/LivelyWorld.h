// A full world in which fifty others walk about in a passage, each on a few tiles of their own. A server reports them,
// and the client keeps up a whole session with it. For measuring what a frame costs while much is going on.
#pragma once
#include <atomic>

#include "client/avatar/remote/NetworkPlayers.h"
#include "model/config/Geometry.h"
#include "model/requests/OutgoingMessages.h"
#include "tests/client/FullWorld.h"
#include "tests/support/ScriptedPeer.h"

class LivelyWorld : public FullWorld {
public:
    static constexpr int strollers = 50;

    LivelyWorld() : FullWorld(0) {
        FillBag(200);
        WorldController& controller = *ControllerHelper::worldController;
        for (Vector2i p{5, row}; p.x < 75; p.x++)
            for (p.y = row; p.y < row + 3; p.y++) {
                controller.world->SetBlock(BlockType::None, p);
                controller.ChangeBlock(p);
            }
        client = Node::Create("NetworkClient")->AddComponent<NetworkClient>();
        Frames(1);
        client->Reconnect();
        EXPECT_TRUE(Soon([&] { return Frames(1), !client->IsConnecting(); }));
        SessionState::connectionStatus = PlayerConnectionStatus::InRoom;
        for (int i = 0; i < strollers; i++) NetworkPlayers::AddNewNetworkPlayer(Portrait(i));
        Frames(200);
    }
    ~LivelyWorld() {
        client->CloseConnection();
        OutgoingMessages::ClearMessages();
        OutgoingMessages::ClearPriorityMessagesIfThereAreAny();
        OutgoingMessages::Open(false);
        NetworkPlayers::ResetOtherPlayers();
    }

    int AnswersSoFar() const { return answers; }

private:
    static std::string IdOf(int stroller) { return "0123456789ABCD" + std::to_string(10 + stroller); }
    static constexpr int row = 30;

    static Message Step(const char* id, int stroller, int frame) {
        constexpr int turn = 120;  // frames in one direction
        const bool isBack = frame / turn % 2 != 0;
        const float walked = float(isBack ? turn - frame % turn : frame % turn) / turn * 3 * ConfigData::tileSizeX;
        const Vector2 start = WorldController::ConvertPlayerMapPointToWorldPoint({8 + stroller, row});
        Message message(id);
        message.Add("U", IdOf(stroller)).Add("t", std::int64_t(frame)).Add("x", double(start.x + walked));
        return message.Add("y", double(start.y))
            .Add("a", AnimationNames::Move)
            .Add("d", isBack ? PlayerDirection::Left : PlayerDirection::Right);
    }
    static BSONObject Portrait(int stroller) {
        const auto looks = Dressed(stroller);
        std::vector<std::int32_t> worn;
        for (const BlockType type : looks->hotSpotsBlockTypes) worn.push_back(std::int32_t(type));
        return Step("AnP", stroller, 0)
            .Add("UN", IdOf(stroller))
            .Add("spots", worn)
            .Add("Gnd", looks->gender)
            .Add("skin", looks->skinColorIndex)
            .Add("Ctry", 0)
            .Add("IsVIP", false)
            .Add("SIc", 0)
            .Document();
    }

    std::atomic<int> answers = 0;
    ScriptedPeer server{[this](ScriptedPeer& self) {
        constexpr int framesAnAnswer = 2;
        for (;; answers++) {
            self.ReadBatch();
            std::vector<BSONObject> news;
            for (int i = 0; i < strollers; i++) news.push_back(Step("mP", i, answers * framesAnAnswer).Document());
            self.Answer(news);
        }
    }};
    Ref<NetworkClient> client;
};
