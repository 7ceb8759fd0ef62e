// What the local server works when many run about in one world, and all hear of each other.
#include <arpa/inet.h>
#include <ctime>
#include <sys/socket.h>
#include <unistd.h>

#include "base/Time.h"
#include "bench/Bench.h"
#include "localserver/Server.h"
#include "model/bson/SimpleBSON.h"
#include "model/config/csv/Tables.h"
#include "model/requests/Message.h"

namespace {
double ThreadSeconds() {
    timespec time{};
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
    return double(time.tv_sec) + double(time.tv_nsec) * 1e-9;
}

// It comes into the world, and then goes to and fro without looking at what it is told.
class Runner {
public:
    Runner(Server& server, int number)
        : server(server), identity(fmt::format("runner {}", number)), socket(::socket(AF_INET, SOCK_STREAM, 0)) {
        sockaddr_in address{};
        address.sin_family = AF_INET;
        address.sin_port = htons(std::uint16_t(server.Port()));
        address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
        if (connect(socket, reinterpret_cast<sockaddr*>(&address), sizeof address) < 0)
            throw std::runtime_error("nothing listens");
        Send();
    }
    ~Runner() { close(socket); }

    bool IsRunning() const { return packets > 5; }
    // Whether a reply has come.
    bool Run() {
        while (!reply.IsComplete()) {
            const std::span<std::uint8_t> space = reply.Space();
            const ssize_t count = recv(socket, space.data(), space.size(), MSG_DONTWAIT);
            if (count == 0) throw std::runtime_error("the server closed the connection");
            if (count < 0) return false;
            reply.Received(std::size_t(count));
        }
        reply.Take();
        Send();
        return true;
    }

private:
    void Send() {
        const Message message = Next();
        BSONObject batch;
        batch.Add("m0", message.Document());
        batch.Add("mc", 1);
        const ByteArray packet = MakePacket(SimpleBSON::Dump(batch).value());
        if (send(socket, packet.data(), packet.size(), MSG_NOSIGNAL) != ssize_t(packet.size()))
            throw std::runtime_error("the server takes nothing");
    }
    Message Next() {
        switch (packets++) {
            case 0: return Message("VChk");
            case 1: return Message("GPd").Add("CoID", identity).Add("Tk", "0").Add("cgy", 883);
            case 2:  // not through the door, which stops the fifty-first
                Me().Join(server.OpenRoom("RACE", BasicWorldBiome::Forest));
                return Message("Gw").Add("eID", "").Add("W", "RACE").Add("WB", 0);
            case 3: return Message("rOP");
            case 4: return Message("rAI");
            case 5: start = Me().position; break;
            default: break;
        }
        return Message("mP")
            .Add("t", std::int64_t(packets))
            .Add("x", double(start.x) + 0.01 * (packets % 8))
            .Add("y", double(start.y))
            .Add("a", 1)
            .Add("d", 3);
    }

    Session& Me() const { return *server.FindSession(Server::PlayerIdOf(identity)); }

    Server& server;
    const std::string identity;
    const int socket;
    PacketReader reply;
    int packets = 0;
    Vector2 start;
};

void MeasureCrowd(Stopwatch& watch, int players) {
    ConfigData::InitConfigData();
    const auto folder = std::filesystem::temp_directory_path() / fmt::format("brindle-bench-{}", getpid());
    {
        Server server(Server::Options{.folder = folder, .port = 0});
        std::vector<std::unique_ptr<Runner>> runners;
        double cost = 0;
        int replies = 0;
        const auto step = [&] {
            const double before = ThreadSeconds();
            server.Step(1);
            cost += ThreadSeconds() - before;
            for (const auto& runner : runners) replies += runner->Run();
        };
        for (int i = 0; i < players; i++) {
            runners.push_back(std::make_unique<Runner>(server, i));
            while (!runners.back()->IsRunning()) step();
        }
        cost = replies = 0;
        watch.Start();
        for (const double end = MonotonicSeconds() + 3; MonotonicSeconds() < end; watch.Lap()) step();
        const double each = cost / replies;
        watch.Note(fmt::format("{:.3f} ms of CPU for each answer, {:.0f} % of a core at 18 a second", each * 1000,
                               each * players * 18 * 100));
    }
    std::filesystem::remove_all(folder);
}

const Benchmark crowd{"server: 200 players in one world", [](Stopwatch& watch) { MeasureCrowd(watch, 200); }};
}  // namespace
