// A client in a few lines, for tests of the local server. Both run in the test's own thread: while the client waits,
// the server works. Only a server that is to be killed has a process of its own.
#pragma once
#include <atomic>
#include <gmock/gmock.h>
#include <mutex>

#include "localserver/Server.h"
#include "tests/server/Changes.h"
#include "tests/support/ClientLine.h"

class TestClient;

// A server on a free port, with a folder that is gone afterwards.
class TestServer {
public:
    TestServer();
    ~TestServer();

    std::filesystem::path folder;
    std::unique_ptr<Server> server;
    std::atomic<int> requests = 0;             // of clients, since the last start
    std::map<std::string, std::string> names;  // of clients' players, by their ids
    std::vector<TestClient*> clients;
    std::mutex clientsLock;  // for both: clients may play on threads of their own
    void Restart();

    // What that does to all that the server keeps, as one line (Changes.h).
    std::string Changes(const std::function<void()>& happening, ChangesShown shown = {});

    // Time passes in that world. Its clocks believe what they are told.
    static void Pass(Room& room, double seconds);
    void Pass(const std::string& world, double seconds) const { Pass(*server->FindRoom(world), seconds); }
    void Pass(double seconds) const;  // wherever players are

    void RunAlone();  // from now on in another process
    void Kill();
    void Step(int waitInMilliseconds);
    int Port() const { return server ? server->Port() : port; }
    int Process() const { return process; }  // 0 while it runs in this one

private:
    int process = 0, port = 0;
};

class TestClient {
public:
    TestClient(TestServer& server, const std::string& identity);
    TestClient(TestServer& server, const std::string& identity, const std::string& world);  // he has come there
    TestClient(TestServer& server, const TestClient& lost);  // the same player, who has lost his connection
    ~TestClient();

    // One batch, and later the reply to it. Between the two the server must do its steps.
    void Send(const std::vector<Message>& requests) { line.Send(requests); }
    bool HasReply() { return line.HasReply(); }
    std::vector<BSONObject> TakeReply();

    // All of that at once.
    std::vector<BSONObject> Ask(const std::vector<Message>& requests = {});
    // The first message of that kind in the reply, or in the next ones.
    BSONObject Ask(const Message& request, const std::string& answerId);
    // The same without a request: what the last reply brought after the last awaited message comes first.
    BSONObject Await(const std::string& answerId);

    // The same, and what it does to all that the server keeps: "ann: gems 100 > 70, SoilBlock 0 > 3". Nothing: "".
    std::string Changes(const std::vector<Message>& requests, ChangesShown shown = {});
    std::string Changes(const Message& request, ChangesShown shown = {}) {
        return Changes(std::vector{request}, shown);
    }

    std::string Heard(bool inFull = false);  // what has come since the last awaited message, as Changes tells it

    void LogIn();
    void Enter(const std::string& world);

    const std::string identity;
    std::string playerId;
    BSONObject world;

    void SendBytes(std::span<const std::uint8_t> bytes) { line.SendBytes(bytes); }
    bool IsClosed();  // by the server

private:
    TestServer& server;
    ClientLine line;
    std::vector<BSONObject> unread;
};
