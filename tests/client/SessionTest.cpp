// The client's side of a session, against a peer whose answers come in pieces, late, twice, or not at all.
#include <atomic>
#include <gmock/gmock.h>
#include <thread>

#include "base/Log.h"
#include "base/Settings.h"
#include "client/account/UserIdent.h"
#include "client/account/ui/TermsPopupUI.h"
#include "client/session/NetworkClient.h"
#include "client/session/PendingPurchases.h"
#include "client/session/SceneLoader.h"
#include "engine/Engine.h"
#include "engine/draw/Sprite.h"
#include "engine/scene/Clock.h"
#include "engine/scene/NodeLife.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Label.h"
#include "model/config/Device.h"
#include "model/config/Times.h"
#include "model/config/text/TextManager.h"
#include "model/data/QuestGivers.h"
#include "model/data/VendorCatalogs.h"
#include "model/player/InventoryDataFactory.h"
#include "model/player/PlayerData.h"
#include "model/player/StaticPlayer.h"
#include "model/requests/Message.h"
#include "model/requests/OutgoingMessages.h"
#include "model/transport/BrindleTime.h"
#include "tests/support/ScriptedPeer.h"
#include "tests/support/Sent.h"

namespace {
BSONObject PlayerDataReply(TutorialState lessons = TutorialState::NotStarted, bool hasAcceptedTerms = true) {
    BSONObject player;
    player.Set("tutorialState", std::int32_t(lessons));
    player.Set("terms", hasAcceptedTerms);
    player.Set("gems", 7);
    player.Set("slots", 20);
    player.Set("inv", ByteArray());
    return Message("GPd").Add("pD", *SimpleBSON::Dump(player)).Add("U", "me").Add("UN", "Anna").Document();
}

// What the server answers on the way to the menus, one packet for each batch.
std::vector<ByteArray> Answers() {
    std::vector<ByteArray> packets;
    for (const BSONObject& answer : {Message("VChk").Add("VN", 93).Document(), PlayerDataReply()})
        packets.push_back(MakePacket(*SimpleBSON::Dump(ScriptedPeer::Batch({answer}))));
    return packets;
}

class ClientSession : public testing::Test {
protected:
    ClientSession() {
        StaticPlayer::SetPlayerData(nullptr);  // nobody has logged in yet
        UserIdent::SetHaldenIDAndMarkReady("device");
        Connect();
    }
    ~ClientSession() override {
        Scenes::EndAll();
        StaticPlayer::SetPlayerData(nullptr);
        OutgoingMessages::ClearMessages();
        OutgoingMessages::Open(false);
    }
    void Connect() {
        client = Node::Create("NetworkClient")->AddComponent<NetworkClient>();
        Frame(0);
        NetworkClient::restartGameIfNetworkClientIsRemoved = false;  // the end of a session ends this object, too
    }
    static void Frame(float seconds) {
        Clock::deltaTime = seconds;
        Clock::time += seconds;
        Clock::unscaledTime += seconds;
        NodeLife::StartNewOnes();
        NodeLife::Update();
        Routines::Resume(Wait::For::Frame);
        NodeLife::DestroyWaitingOnes();
    }
    bool Reconnects() {
        client->Reconnect();
        return Soon([&] { return Frame(0), !client->IsConnecting(); }) && client->tcpConnectionOpenedCorrectly;
    }
    // Game time stands still while the peer works.
    bool ReachesMenus() {
        return Soon([&] {
            Frame(0.01f);
            return client && client->playerConnectionStatus == PlayerConnectionStatus::InMenus;
        });
    }
    Ref<NetworkClient> client;
};
}  // namespace

TEST_F(ClientSession, ReachesTheMenusHoweverTheAnswersCome) {
    struct Way {
        std::size_t pieces;
        int times;
    };
    for (const Way way : {Way{100'000, 1}, Way{1, 1}, Way{100'000, 2}}) {
        ScriptedPeer peer([&](ScriptedPeer& server) {
            const std::vector<ByteArray> answers = Answers();
            for (std::size_t next = 0;; next++) {
                server.ReadBatch();
                const ByteArray answer =
                    next < answers.size() ? answers[next] : MakePacket(*SimpleBSON::Dump(ScriptedPeer::Batch({})));
                for (int i = 0; i < way.times; i++)
                    for (std::size_t at = 0; at < answer.size(); at += way.pieces)
                        server.Send(std::span(answer).subspan(at, std::min(way.pieces, answer.size() - at)));
            }
        });
        StaticPlayer::SetPlayerData(nullptr);
        ASSERT_TRUE(Reconnects());
        EXPECT_TRUE(ReachesMenus()) << way.pieces << " " << way.times;
        EXPECT_EQ(StaticPlayer::playerData->gems, 7);
        client->CloseConnection();
    }
}

TEST_F(ClientSession, EndsInAReconnectWhereverTheStreamIsCut) {
    ByteArray all;
    for (const ByteArray& answer : Answers()) Append(all, std::span(answer));
    std::size_t cut = 0;
    std::atomic<bool> isCut = false;
    ScriptedPeer peer([&](ScriptedPeer& server) {
        std::size_t sent = 0;
        for (const ByteArray& answer : Answers()) {
            server.ReadBatch();
            server.Send(std::span(answer).first(std::min(answer.size(), cut - sent)));
            sent += std::min(answer.size(), cut - sent);
            if (sent == cut) return void(isCut = true);
        }
    });
    for (cut = 0; cut <= all.size(); cut++) {
        isCut = false;
        ASSERT_TRUE(Reconnects());
        ASSERT_TRUE(Soon([&] { return Frame(0.001f), isCut || !client; }));
        int frames = 0;
        while (client && frames++ < 100'000) Frame(0.02f);
        ASSERT_FALSE(client) << "it hangs after " << cut << " bytes";
        Connect();
    }
}

TEST_F(ClientSession, WaitsAsLongAsAnAnswerIsComing) {
    constexpr int pieces = 3;
    std::atomic<int> allowed = 0;
    ScriptedPeer peer([&](ScriptedPeer& server) {
        server.ReadBatch();
        const ByteArray answer = Answers()[0];
        for (int sent = 0; sent < pieces && Soon([&] { return allowed > sent; }); sent++)
            server.Send(std::span(answer).subspan(std::size_t(sent), 1));
        server.WaitUntilClosed();
    });
    ASSERT_TRUE(Reconnects());
    Frame(0.1f);
    for (int i = 0; i < pieces; i++) {
        Frame(ConfigData::clientDisconnectAlertTimeoutInSeconds + 1);
        ASSERT_TRUE(client);
        ASSERT_FALSE(StaticPlayer::IsNetworkConnectionOK);
        allowed++;
        EXPECT_TRUE(Soon([] { return Frame(0), StaticPlayer::IsNetworkConnectionOK; }));
    }
    client->CloseConnection();
}

// Game time stands still here, so that no timeout ends the session.
TEST_F(ClientSession, EndsAtOnceWhenTheServerHasGone) {
    const std::vector<std::optional<BSONObject>> lastAnswers{std::nullopt, Message("p").Document(),
                                                             Message("DD").Document()};
    for (const auto& last : lastAnswers) {
        ScriptedPeer peer([&](ScriptedPeer& server) {
            server.ReadBatch();
            if (last) server.Answer({*last});
        });
        client->clientIsNewerThanServer = true;  // as another server said
        ASSERT_TRUE(Reconnects());
        EXPECT_TRUE(Soon([&] { return Frame(0), !client; }));
        Connect();
    }
}

TEST_F(ClientSession, ContinuesThePlayersQuestLines) {
    const auto hear = [](const Message& answer) {
        NetworkClient::HandleMessages(ScriptedPeer::Batch({answer.Document()}));
    };
    hear(Message("GPd").Add("pD", ByteArray()).Add("U", "me").Add("UN", "Anna"));
    EXPECT_FALSE(StaticPlayer::playerData);
    const std::vector<std::string> lines = QuestGivers::GetIDs();
    const auto longLine = std::ranges::find_if(
        lines, [](const std::string& id) { return QuestGivers::GetQuestGiver(id)->GetQuestlineLength() > 1; });
    ASSERT_NE(longLine, lines.end());
    BSONObject answer = PlayerDataReply();
    answer.Set("QuestIDKey", std::vector<std::string>{*longLine});
    answer.Set("QuestPhase", std::vector<std::int32_t>{1});
    answer.Set("CcH", BSONValue());  // without a clan
    OutgoingMessages::ClearMessages();
    NetworkClient::HandleMessages(ScriptedPeer::Batch({answer}));
    EXPECT_THAT(Sent(), testing::HasSubstr("'ST'")) << "it asks for the server's time";
    ASSERT_TRUE(StaticPlayer::playerData);
    EXPECT_EQ(StaticPlayer::playerData->QuestPhaseState(*longLine), PhaseState::OnGoing);
}

TEST_F(ClientSession, CompletesAPurchaseAfterItsScreenHasClosed) {
    const auto me = std::make_shared<PlayerData>();
    me->gems = 100;
    StaticPlayer::SetPlayerData(me);
    const InventoryKey soil(BlockType::SoilBlock);
    const BSONObject bought = Message("PVi").Add("S", true).Add("Amt", 5).Add(soil).Document();
    PendingPurchases::BuyFromVendor({1, 1}, {.soldItem = soil, .priceCurrencyType = Currency::Gem, .price = 30});
    for (int i = 0; i < 2; i++) {  // the second one answers no request
        NetworkClient::HandleMessages(ScriptedPeer::Batch({bought}));
        EXPECT_EQ(me->gems, 70);
        EXPECT_EQ(me->GetCount(soil), 5);
    }
}

// Ben places soil while the whole inventory is on its way from the server, which learns of that with his next packet.
TEST_F(ClientSession, RecentChangesSurviveAnInventoryFromTheServer) {
    const InventoryKey soil(BlockType::SoilBlock), shirt(BlockType::ShirtHeart);
    PlayerData held;
    held.AddItemToInventory(soil, 12);
    const InventoryKey pickaxe(BlockType::WeaponPickAxe);
    held.AddItemToInventory(pickaxe, 1, InventoryDataFactory::SpawnDataClassForEnum(pickaxe.blockType));
    std::atomic<bool> isAsked = false, hasPlaced = false;
    ScriptedPeer peer([&](ScriptedPeer& server) {
        const auto answer = [&](const std::vector<ByteArray>& packets) {
            for (const ByteArray& packet : packets) server.ReadBatch(), server.Send(packet);
        };
        answer(Answers());
        server.ReadBatch();
        isAsked = true;
        while (!hasPlaced) std::this_thread::yield();
        const BSONObject inventory = Message("SInv").Add("IK", held.GetInventoryAsBinary()).Document();
        server.Send(MakePacket(*SimpleBSON::Dump(ScriptedPeer::Batch({inventory}))));
        server.WaitUntilClosed();
    });
    ASSERT_TRUE(Reconnects());
    ASSERT_TRUE(ReachesMenus());
    PlayerData& me = *StaticPlayer::playerData;
    me.AddItemToInventory(soil, 10);
    me.AddItemToInventory(shirt, 1);
    OutgoingMessages::SendPing();
    ASSERT_TRUE(Soon([&] { return Frame(0.01f), isAsked.load(); }));
    me.RemoveItemsFromInventory(soil, 3);
    hasPlaced = true;
    EXPECT_TRUE(Soon([&] { return Frame(0.01f), !me.inventory.Contains(shirt); }));
    EXPECT_EQ(me.GetCount(soil), 9);
    EXPECT_TRUE(me.GetInventoryData(pickaxe)) << "without its record it can't wear out";
    client->CloseConnection();
}

TEST_F(ClientSession, SaysThatTheServerIsSilentBeforeItGivesUp) {
    ScriptedPeer peer([](ScriptedPeer& server) {
        server.ReadBatch();
        server.WaitUntilClosed();
    });
    ASSERT_TRUE(Reconnects());
    Frame(0.1f);
    Frame(11.9f);
    EXPECT_TRUE(StaticPlayer::IsNetworkConnectionOK);
    Frame(0.2f);
    EXPECT_FALSE(StaticPlayer::IsNetworkConnectionOK);
    client->ResetTimeout();  // the wait starts again
    Frame(11.9f);
    EXPECT_TRUE(StaticPlayer::IsNetworkConnectionOK);
    Frame(0.2f);
    EXPECT_FALSE(StaticPlayer::IsNetworkConnectionOK);
    ASSERT_TRUE(client);
    client->CloseConnection();
}

// The device's clock may be wrong by days, until the server first tells the time.
TEST_F(ClientSession, EndsWhenNoWorldComesHoweverTheClockIsSet) {
    ScriptedPeer peer([](ScriptedPeer& server) {
        server.ReadBatch();
        server.WaitUntilClosed();
    });
    ASSERT_TRUE(Reconnects());
    client->playerConnectionStatus = PlayerConnectionStatus::InLimbo;
    const auto wait = [&](int seconds) {
        for (int i = 0; i < seconds && client; i++) client->ResetTimeout(), Frame(1);
    };
    wait(1);
    BrindleTime::SetTimeOffset(DateTime::UtcNow().AddDays(2), 0, 0);
    wait(88);
    EXPECT_TRUE(client);
    wait(3);
    EXPECT_FALSE(client);
    BrindleTime::SetTimeOffset(DateTime::UtcNow(), 0, 0);
}

// ------------------------------------------------------------------------------------------------- the title scene

namespace {
std::string WindowTopic() {
    const Node* topic = Scenes::FindByName("TitleCanvas/TitleWindow/Panel/Topic");
    return topic ? topic->GetComponent<Label>()->Text() : "";
}
}  // namespace

TEST(TitleScene, SaysWhyNoSessionBegins) {
    UserIdent::SetHaldenIDAndMarkReady("device");
    Settings::Device().SetInt(ConfigData::shouldShowAgeViewSaveKey, 0);  // or the peer would be asked for the region
    const std::pair<Message, const char*> cases[] = {
        {Message("VChk").Add("VN", 94), "NEW_UPDATE_AVAILABLE"},
        {Message("VChk").Add("VN", 92), "Too new client"},
        {Message("MBoC"), "MAINTENANCE_BREAK"},
        {Message("AC"), "LOGIN_ERROR"},
        {Message("PlayerCreationFail"), "OOPS"},
        {Message("PlayerDataLoadFail"), "OOPS"},
        {Message("GPd").Add("S", false), "OOPS"},
        {Message("p"), "NO_CONNECTION"},
    };
    for (const auto& [answer, topic] : cases) {
        ScriptedPeer peer([document = answer.Document()](ScriptedPeer& server) {
            server.ReadBatch();
            server.Answer({document});
            server.WaitUntilClosed();
        });
        Scenes::Load(SceneLoader::titleScreenSceneName);
        // Game time runs only ten times as fast as the peer's, so that the client waits long enough even on a busy
        // machine.
        EXPECT_TRUE(Soon([] { return Engine::RunFrame(0.01f), !WindowTopic().empty(); })) << topic;
        EXPECT_EQ(WindowTopic(), Text(topic));
        const bool isRefused = topic != std::string_view("NO_CONNECTION");  // otherwise it tries again by itself
        for (int i = 0; i < 5; i++) Engine::RunFrame(0.01f);
        EXPECT_EQ(!WindowTopic().empty(), isRefused) << topic;
        Scenes::EndAll();
    }
}

// The gateway accepts connections and closes them until its server is back.
TEST(TitleScene, AGatewayWithoutItsServerIsAskedAgain) {
    UserIdent::SetHaldenIDAndMarkReady("device");
    Settings::Device().SetInt(ConfigData::shouldShowAgeViewSaveKey, 0);
    std::atomic<int> taken = 0;
    std::atomic<bool> isAsked = false;
    ScriptedPeer peer([&](ScriptedPeer& server) {
        if (taken++ < 2) return;
        server.ReadBatch();
        isAsked = true;
        server.WaitUntilClosed();
    });
    Scenes::Load(SceneLoader::titleScreenSceneName);
    EXPECT_TRUE(Soon([&] { return Engine::RunFrame(0.02f), isAsked.load(); }));
    EXPECT_EQ(WindowTopic(), "");
    Scenes::EndAll();
}

namespace {
// Lets that player in, and counts their attempts to enter MEADOW.
void LetIn(ScriptedPeer& server, const BSONObject& player, std::atomic<int>& joins) {
    while (true) {
        const BSONObject batch = server.ReadBatch();
        std::vector<BSONObject> answers;
        for (int i = 0; i < batch["mc"].int32Value(); i++) {
            const BSONObject request = batch["m" + std::to_string(i)].objectValue();
            const std::string id = request["ID"].stringValue();
            if (id == "VChk") answers.push_back(Message("VChk").Add("VN", 93).Document());
            if (id == "GPd") answers.push_back(player);
            if (id == "TTjW") joins += request["W"].stringValue() == "MEADOW";
        }
        server.Answer(answers);
    }
}
}  // namespace

// The menu would only offer to create a new world, and refuse this one's name as taken. But if this world can't be
// loaded, the session starts again, and it would be tried forever.
TEST(TitleScene, TakesABeginnerBackOnceToTheWorldTheyCreated) {
    UserIdent::SetHaldenIDAndMarkReady("device");
    Settings::Device().SetInt(ConfigData::shouldShowAgeViewSaveKey, 0);
    Settings::Device().SetString("LastJoinedWorldme", "MEADOW");
    StaticPlayer::WorldJoinSuccess("");  // as at the program's start
    std::atomic<int> joins = 0;
    ScriptedPeer peer([&](auto& server) { LetIn(server, PlayerDataReply(TutorialState::TutorialPhase4), joins); });
    Scenes::Load(SceneLoader::titleScreenSceneName);
    EXPECT_TRUE(Soon([&] { return Engine::RunFrame(0.02f), joins > 0; }));
    SceneLoader::LoadTitleScene(HardReconnectReason::WorldLoadFailHard);
    EXPECT_TRUE(Soon([&] { return Engine::RunFrame(0.02f), joins > 1 || Scenes::ActiveName() == "MainMenu"; }));
    EXPECT_EQ(joins, 1);
    Scenes::EndAll();
    StaticPlayer::SetPlayerData(nullptr);
    Settings::Device().DeleteKey("LastJoinedWorldme");
}

// Only the menu asks for the terms again. The server may not have heard that they were declined on this device.
TEST(TitleScene, TakesPlayersBackToTheirWorldIfTheyAcceptTheTerms) {
    UserIdent::SetHaldenIDAndMarkReady("device");
    Settings::Device().SetInt(ConfigData::shouldShowAgeViewSaveKey, 0);
    for (const auto& [isKnownHere, isKnownThere] : {std::pair{true, true}, {true, false}, {false, true}}) {
        TermsPopupUI::KeepAcceptance(isKnownHere);
        StaticPlayer::WorldJoinSuccess("MEADOW");
        std::atomic<int> joins = 0;
        const BSONObject player = PlayerDataReply(TutorialState::TutorialCompleted, isKnownThere);
        ScriptedPeer peer([&](auto& server) { LetIn(server, player, joins); });
        Scenes::Load(SceneLoader::titleScreenSceneName);
        EXPECT_TRUE(Soon([&] { return Engine::RunFrame(0.02f), joins > 0 || Scenes::ActiveName() == "MainMenu"; }));
        EXPECT_EQ(joins, isKnownHere && isKnownThere);
        Scenes::EndAll();
        StaticPlayer::SetPlayerData(nullptr);
    }
    TermsPopupUI::KeepAcceptance(false);
}
