// A simple client for tests of the local server. Both run in the test's own thread: while the client waits, the server
// works. Only a server that is to be killed runs in a separate process.
#pragma once
#include <atomic>
#include <gmock/gmock.h>
#include <mutex>

#include "localserver/Server.h"
#include "tests/server/Changes.h"
#include "tests/support/ClientLine.h"

class TestClient;

// A server on a free port, with a folder that is deleted afterwards.
class TestServer {
public:
    TestServer();
    ~TestServer();

    std::filesystem::path folder;
    std::unique_ptr<Server> server;
    std::atomic<int> requests = 0;             // from clients, since the last start
    std::map<std::string, std::string> names;  // the identities of clients by player id
    std::vector<TestClient*> clients;
    std::mutex clientsLock;  // for both, as clients may run in other threads
    void Restart();

    // Shows what this changes in the server's data, as one line (see Changes.h).
    std::string Changes(const std::function<void()>& happening, ChangesShown shown = {});

    // Advances the clocks of this world.
    static void Pass(Room& room, double seconds);
    void Pass(const std::string& world, double seconds) const { Pass(*server->FindRoom(world), seconds); }
    void Pass(double seconds) const;  // in all worlds with players

    void RunAlone();  // from now on in a separate process
    void Kill();
    void Step(int waitInMilliseconds);
    int Port() const { return server ? server->Port() : port; }
    int Process() const { return process; }  // 0 if it runs in this one

private:
    int process = 0, port = 0;
};

class TestClient {
public:
    TestClient(TestServer& server, const std::string& identity);
    TestClient(TestServer& server, const std::string& identity, const std::string& world);  // already in that world
    TestClient(TestServer& server, const TestClient& lost);  // the same player after a lost connection
    ~TestClient();

    // Sends one batch. The reply arrives after some steps of the server.
    void Send(const std::vector<Message>& requests) { line.Send(requests); }
    bool HasReply() { return line.HasReply(); }
    std::vector<BSONObject> TakeReply();

    // Sends a batch and returns the reply.
    std::vector<BSONObject> Ask(const std::vector<Message>& requests = {});
    // Sends a request and returns the first message with this id, from the reply or a later one.
    BSONObject Ask(const Message& request, const std::string& answerId);
    // Waits for a message in the same way. The rest of the last reply is searched first.
    BSONObject Await(const std::string& answerId);

    // Sends requests and shows what they change in the server's data: "ann: gems 100 > 70, SoilBlock 0 > 3", or "" for
    // nothing.
    std::string Changes(const std::vector<Message>& requests, ChangesShown shown = {});
    std::string Changes(const Message& request, ChangesShown shown = {}) {
        return Changes(std::vector{request}, shown);
    }

    std::string Heard(bool inFull = false);  // messages since the last awaited one, in the format of Changes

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
