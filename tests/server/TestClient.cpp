#include "tests/server/TestClient.h"

#include <arpa/inet.h>
#include <csignal>
#include <sys/socket.h>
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
    : identity(identity), server(server), socket(::socket(AF_INET, SOCK_STREAM, 0)) {
    sockaddr_in address{};
    address.sin_family = AF_INET;
    address.sin_port = htons(std::uint16_t(server.Port()));
    address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    if (connect(socket, reinterpret_cast<sockaddr*>(&address), sizeof address) < 0) throw std::runtime_error("connect");
}
TestClient::~TestClient() { close(socket); }

void TestClient::SendBytes(std::span<const std::uint8_t> bytes) {
    if (send(socket, bytes.data(), bytes.size(), MSG_NOSIGNAL) != ssize_t(bytes.size()))
        throw std::runtime_error("the server closed the connection");
}

bool TestClient::IsClosed() {
    for (int i = 0; i < 20; i++) {
        server.Step(1);
        char byte;
        if (recv(socket, &byte, 1, MSG_DONTWAIT | MSG_PEEK) == 0) return true;
    }
    return false;
}

void TestClient::Send(const std::vector<Message>& requests) {
    BSONObject batch;
    for (std::size_t i = 0; i < requests.size(); i++) batch.Add("m" + std::to_string(i), requests[i].Document());
    batch.Add("mc", std::int32_t(requests.size()));
    SendBytes(MakePacket(SimpleBSON::Dump(batch).value()));
}

bool TestClient::HasReply() {
    while (!reply.IsComplete()) {
        const std::span<std::uint8_t> space = reply.Space();
        const ssize_t count = recv(socket, space.data(), space.size(), MSG_DONTWAIT);
        if (count < 0 && errno == EAGAIN) return false;
        if (count <= 0) throw std::runtime_error("the server closed the connection");
        reply.Received(std::size_t(count));
    }
    return true;
}

std::vector<BSONObject> TestClient::TakeReply() {
    const BSONObject batch = SimpleBSON::Load(reply.Take());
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
