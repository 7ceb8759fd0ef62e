// How much work the local server has when many players run about in one world, and all hear of each other.
#include <deque>
#include <thread>
#include <unistd.h>

#include "base/Time.h"
#include "bench/Bench.h"
#include "localserver/Limits.h"
#include "localserver/Server.h"
#include "model/config/csv/Tables.h"
#include "tests/support/ClientLine.h"

namespace {
// Enters the world, and then runs to and fro without reading the replies.
class Runner {
public:
    Runner(Server& server, int number) : line(server.Port()) {
        const std::string identity = fmt::format("runner {}", number);
        Ask(server, Message("VChk"));
        Ask(server, Message("GPd").Add("CoID", identity).Add("Tk", "0").Add("cgy", 883));
        Session& me = *server.FindSession(Server::PlayerIdOf(identity));
        me.Join(server.OpenRoom("RACE", BasicWorldBiome::Forest));  // a request would refuse the 51st player
        Ask(server, Message("Gw").Add("eID", "").Add("W", "RACE").Add("WB", 0));
        Ask(server, Message("rOP"));
        Ask(server, Message("rAI"));
        start = me.position;
    }

    void Run() {
        const double x = double(start.x) + 0.01 * (++steps % 8);
        line.Send({Message("mP").Add("t", steps).Add("x", x).Add("y", double(start.y)).Add("a", 1).Add("d", 3)});
    }
    // Whether a reply has come.
    bool Hear() {
        const bool hasReply = line.HasReply();
        if (hasReply) line.TakeReply();
        return hasReply;
    }

private:
    void Ask(Server& server, const Message& request) {
        line.Send({request});
        while (!Hear()) server.Step(1);
    }
    ClientLine line;
    std::int64_t steps = 0;
    Vector2 start;
};

class Race {
public:
    explicit Race(int players) {
        ConfigData::InitConfigData();
        server = std::make_unique<Server>(Server::Options{.folder = folder, .port = 0});
        for (int i = 0; i < players; i++) runners.push_back(std::make_unique<Runner>(*server, i));
    }
    ~Race() {
        runners.clear();
        server.reset();
        std::filesystem::remove_all(folder);
    }
    std::unique_ptr<Server> server;
    std::vector<std::unique_ptr<Runner>> runners;

private:
    const std::filesystem::path folder =
        std::filesystem::temp_directory_path() / fmt::format("brindle-bench-{}", getpid());
};

// Copies what has changed for the disk. This is done in a step of the server's loop, while everybody waits.
const Benchmark save{"server: 100 worlds and players to be saved", [](Stopwatch& watch) {
                         const Race race(0);
                         std::vector<std::shared_ptr<Account>> players;
                         std::vector<Kept*> all;
                         for (int i = 0; i < 100; i++) {
                             const std::string name = fmt::format("HOUSE{}", i);
                             all.push_back(&race.server->OpenRoom(name, BasicWorldBiome::Forest));
                             all.push_back(players.emplace_back(race.server->OpenAccount(name)).get());
                         }
                         watch.Start();
                         for (int i = 0; i < 50; i++) {
                             for (Kept* each : all) each->isChanged = true;
                             watch.Skip();
                             Store::Take(all);
                             watch.Lap();
                         }
                     }};

// As over a network: the server has a thread of its own, and each player answers in the next frame.
const Benchmark crowd{
    "server: 200 players in one world", [](Stopwatch& watch) {
        constexpr double frame = 1 / 60.0, seconds = 5;
        const Race race(200);
        double cost = 0;
        std::jthread serving([&](const std::stop_token& end) {
            pthread_setname_np(pthread_self(), "server");  // for profilers
            const double before = ThreadSeconds();
            while (!end.stop_requested()) race.server->Step(1000);
            cost = ThreadSeconds() - before;
        });
        const double begin = MonotonicSeconds();
        std::deque<std::pair<double, Runner*>> next;
        for (std::size_t i = 0; i < race.runners.size(); i++)
            next.emplace_back(begin + frame * double(i) / double(race.runners.size()), race.runners[i].get());
        int replies = 0;
        watch.Start();
        while (MonotonicSeconds() < begin + seconds) {
            for (; !next.empty() && next.front().first <= MonotonicSeconds(); next.pop_front())
                next.front().second->Run();
            for (const auto& runner : race.runners)
                if (runner->Hear()) {
                    replies++;
                    next.emplace_back(MonotonicSeconds() + frame, runner.get());
                }
            usleep(500);
            watch.Lap();
        }
        serving.request_stop();
        race.runners.front()->Run();  // wakes the server
        serving.join();
        watch.Note(fmt::format("{:.1f} % of a core, {:.1f} replies a second to each, {:.3f} ms for one",
                               cost / seconds * 100, replies / seconds / double(race.runners.size()),
                               cost / replies * 1000));
    }};

const Benchmark answer{"server: an answer with 300 places", [](Stopwatch& watch) {
                           const Race race(Limits::mostNewPlayersAMinute);
                           for (const auto& runner : race.runners) runner->Run();
                           double cost = 0;
                           int replies = 0;
                           const auto serve = [&](int count) {
                               for (cost = replies = 0; replies < count; watch.Lap()) {
                                   const double before = ThreadSeconds();
                                   race.server->Step(1);
                                   cost += ThreadSeconds() - before;
                                   for (const auto& runner : race.runners)
                                       if (runner->Hear()) runner->Run(), replies++;
                               }
                           };
                           serve(1000);  // the players learn who has arrived
                           watch.Start();
                           serve(10000);
                           watch.Note(fmt::format("{:.3f} ms of CPU for each", cost / replies * 1000));
                       }};
}  // namespace
