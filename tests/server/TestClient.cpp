#include "tests/server/TestClient.h"

#include <csignal>
#include <sys/wait.h>
#include <unistd.h>

#include "model/bson/SimpleBSON.h"
#include "model/config/csv/Tables.h"

TestServer::TestServer() {
    ConfigData::InitConfigData();
    static int count = 0;
    folder = std::filesystem::temp_directory_path() / fmt::format("brindle-server-{}-{}", getpid(), count++);
    Restart();
}
TestServer::~TestServer() {
    Kill();
    server.reset();
    std::filesystem::remove_all(folder);
}
void TestServer::Restart() {
    server.reset();
    server = std::make_unique<Server>(Server::Options{.folder = folder, .port = 0});
}

void TestServer::RunAlone() {
    server.reset();
    int ends[2];
    if (pipe(ends) < 0) throw std::runtime_error("pipe");
    process = fork();
    if (process == 0) {
        Server alone({.folder = folder, .port = 0});
        port = alone.Port();
        if (write(ends[1], &port, sizeof port) != sizeof port) _exit(1);
        while (true) alone.Step(1000);
    }
    const bool isThere = read(ends[0], &port, sizeof port) == sizeof port;
    for (const int end : ends) close(end);
    if (!isThere) throw std::runtime_error("the server did not start");
}

void TestServer::Kill() {
    if (!process) return;
    kill(process, SIGKILL);
    waitpid(std::exchange(process, 0), nullptr, 0);
}

void TestServer::Step(int waitInMilliseconds) {
    if (server)
        server->Step(waitInMilliseconds);
    else
        usleep(1000);
}

TestClient::TestClient(TestServer& server, const std::string& identity)
    : identity(identity), server(server), line(server.Port()) {}

bool TestClient::IsClosed() {
    for (int i = 0; i < 20; i++) {
        server.Step(1);
        if (line.IsClosed()) return true;
    }
    return false;
}

std::vector<BSONObject> TestClient::TakeReply() {
    const BSONObject batch = SimpleBSON::Load(line.TakeReply());
    unread.clear();
    for (int i = 0; i < batch["mc"].int32Value(); i++) unread.emplace_back(batch["m" + std::to_string(i)]);
    return unread;
}

std::vector<BSONObject> TestClient::Ask(const std::vector<Message>& requests) {
    Send(requests);
    while (!HasReply()) server.Step(5);
    return TakeReply();
}

BSONObject TestClient::Ask(const Message& request, const std::string& answerId) {
    Ask(std::vector{request});
    return Await(answerId);
}

BSONObject TestClient::Await(const std::string& answerId) {
    for (int i = 0; i < 60; i++) {  // passwords take their time
        const auto found = std::ranges::find_if(
            unread, [&](const BSONObject& message) { return message["ID"].stringValue() == answerId; });
        if (found != unread.end()) {
            const BSONObject message = *found;
            unread.erase(unread.begin(), found + 1);
            return message;
        }
        Ask();
    }
    throw std::runtime_error("no \"" + answerId + "\" came");
}

void TestClient::LogIn() {
    EXPECT_EQ(Ask(Message("VChk"), "VChk")["VN"].int32Value(), 93);
    playerId = Ask(Message("GPd").Add("CoID", identity).Add("Tk", "0").Add("cgy", 883), "GPd")["U"].stringValue();
}

void TestClient::Enter(const std::string& name) {
    EXPECT_EQ(Ask(Message("TTjW").Add("W", name).Add("WB", 0).Add("Amt", 0), "TTjW")["JR"].int32Value(), 0);
    world = Ask(Message("Gw").Add("eID", "").Add("W", name).Add("WB", 0), "Gw");
    Ask(Message("rOP"), "rOP");
    Ask(Message("rAI"), "rAI");
}
