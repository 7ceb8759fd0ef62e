#include <gmock/gmock.h>

#include "model/requests/OutgoingMessages.h"
#include "tests/support/ScriptedPeer.h"

namespace {
ByteArray Bytes(std::initializer_list<int> numbers) { return ByteArray(numbers.begin(), numbers.end()); }

class TransportTest : public testing::Test {
protected:
    TransportTest() { OutgoingMessages::Open(); }
    ~TransportTest() override {
        OutgoingMessages::ClearMessages();
        OutgoingMessages::Open(false);
    }
    static bool Opens(AsynchronousClient& client) {
        client.StartClient();
        AsynchronousClient::Opening state{};
        return Soon([&] { return (state = client.FinishOpening()) != AsynchronousClient::Opening::GoesOn; }) &&
               state == AsynchronousClient::Opening::Done;
    }
    std::shared_ptr<PacketErrors> errors = std::make_shared<PacketErrors>();
    AsynchronousClient client{errors};
};
}  // namespace

TEST_F(TransportTest, PacketsArriveWholeHoweverTheStreamIsSplit) {
    ByteArray document(200'000);
    for (std::size_t i = 0; i < document.size(); i++) document[i] = std::uint8_t(i * 7 + i / 256);
    const ByteArray packet = MakePacket(document);
    const std::vector<std::vector<std::size_t>> cuts = {{}, {1, 2, 3, 4, 5}, {3, 70'000}, {packet.size() - 1}};
    for (const std::vector<std::size_t>& places : cuts) {
        ScriptedPeer peer([&](ScriptedPeer& server) {
            server.ReadBatch();
            std::size_t sent = 0;
            for (const std::size_t place : places) {
                server.Send(std::span(packet).subspan(sent, place - sent));
                std::this_thread::sleep_for(std::chrono::milliseconds(2));
                sent = place;
            }
            server.Send(std::span(packet).subspan(sent));
            server.Send(MakePacket({}));  // belongs to the next batch and must not be read yet
            server.ReadBatch();
            server.WaitUntilClosed();
        });
        AsynchronousClient own(errors);
        ASSERT_TRUE(Opens(own));
        ASSERT_TRUE(own.SendMessages());
        ASSERT_TRUE(Soon([&] { return own.CheckIfThereArePacketsForClient(); }));
        EXPECT_EQ(own.GetAndConsumeFirstPacketForClient(), document);
        std::this_thread::sleep_for(std::chrono::milliseconds(2));
        EXPECT_FALSE(own.CheckIfThereArePacketsForClient());
        ASSERT_TRUE(own.SendMessages());
        ASSERT_TRUE(Soon([&] { return own.CheckIfThereArePacketsForClient(); }));
        EXPECT_TRUE(own.GetAndConsumeFirstPacketForClient().empty());
    }
    EXPECT_EQ(errors->Take(), std::nullopt);
}

TEST_F(TransportTest, InvalidPacketsAreReportedOnce) {
    for (const ByteArray& answer : {Bytes({3, 0, 0, 0}), Bytes({255, 255, 255, 255}), Bytes({1, 0, 0, 4, 0})}) {
        ScriptedPeer peer([&](ScriptedPeer& server) {
            server.ReadBatch();
            server.Send(answer);
            server.WaitUntilClosed();
        });
        AsynchronousClient own(errors);
        ASSERT_TRUE(Opens(own));
        ASSERT_TRUE(own.SendMessages());
        ASSERT_TRUE(Soon([&] { return own.TakePacketError(); }));
        EXPECT_FALSE(own.TakePacketError());
        EXPECT_THAT(errors->Take().value_or(""), testing::StartsWith("RECEIVE: "));
        EXPECT_FALSE(own.CheckIfThereArePacketsForClient());
    }
}

TEST_F(TransportTest, ClosingTheConnectionOurselvesIsNoError) {
    ScriptedPeer peer([](ScriptedPeer& server) {
        server.ReadBatch();
        server.Send(Bytes({100, 0}));
        server.WaitUntilClosed();
    });
    ASSERT_TRUE(Opens(client));
    ASSERT_TRUE(client.SendMessages());
    EXPECT_TRUE(client.CheckSocketConnection());
    client.CloseConnection();
    EXPECT_FALSE(client.CheckSocketConnection());
    EXPECT_FALSE(client.TakePacketError());
    EXPECT_EQ(errors->Take(), std::nullopt);
}

TEST_F(TransportTest, NoticesWhenTheServerClosesTheConnection) {
    ScriptedPeer peer([](ScriptedPeer&) {});
    ASSERT_TRUE(Opens(client));
    EXPECT_TRUE(Soon([&] { return !client.CheckSocketConnection(); }));
    EXPECT_FALSE(client.TakePacketError());
}

TEST_F(TransportTest, ABrokenConnectionIsNotAPacketError) {
    ScriptedPeer peer([](ScriptedPeer& server) {
        server.ReadBatch();
        server.Break();
    });
    ASSERT_TRUE(Opens(client));
    ASSERT_TRUE(client.SendMessages());
    EXPECT_TRUE(Soon([&] { return client.HasEnded(); }));
    EXPECT_THAT(errors->Take().value_or(""), testing::StartsWith("RECEIVE: "));
    EXPECT_FALSE(client.TakePacketError());
}

TEST_F(TransportTest, ARefusedConnectionEndsAtOnceAndForgetsTheOtherServer) {
    {
        ScriptedPeer gone([](ScriptedPeer&) {});
    }
    AsynchronousClient::serverReconnectAddress = "127.0.0.1";
    EXPECT_FALSE(Opens(client));
    EXPECT_EQ(AsynchronousClient::serverReconnectAddress, "");
    EXPECT_FALSE(client.SendMessages());
}
