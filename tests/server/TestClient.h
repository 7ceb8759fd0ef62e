// A client in a few lines, for tests of the local server. Both run in the test's own thread: while the client waits,
// the server works.
#pragma once
#include <gmock/gmock.h>

#include "localserver/Server.h"
#include "net/requests/Message.h"

// A server on a free port, with a folder that is gone afterwards.
class TestServer {
public:
    TestServer();
    ~TestServer();

    std::filesystem::path folder;
    std::unique_ptr<Server> server;
    void Restart();
};

class TestClient {
public:
    TestClient(TestServer& server, const std::string& identity);
    ~TestClient();

    // Sends one batch and waits for the reply to it.
    std::vector<BSONObject> Ask(const std::vector<Message>& requests = {});
    // The first message of that kind in the reply, or in the next ones.
    BSONObject Ask(const Message& request, const std::string& answerId);
    // The same without a request: what the last reply brought after the last awaited message comes first.
    BSONObject Await(const std::string& answerId);

    void LogIn();
    void Enter(const std::string& world);

    const std::string identity;
    std::string playerId;
    BSONObject world;

    void SendBytes(std::span<const std::uint8_t> bytes);
    bool IsClosed();  // by the server

private:
    TestServer& server;
    int socket;
    std::vector<BSONObject> unread;
};
