// What hostile clients cost everybody else: a table of attacks, and how long an honest player waits for answers during
// each. For an hour of it, on a machine that does nothing else: HOSTILE_SECONDS=3600 build/release/bench-server hostile
#include <atomic>
#include <random>
#include <thread>
#include <unistd.h>

#include "base/Time.h"
#include "bench/Bench.h"
#include "bench/FullestWorld.h"
#include "localserver/Server.h"
#include "model/config/csv/Tables.h"
#include "model/items/Locks.h"
#include "model/world/PositionConversions.h"
#include "tests/support/ClientLine.h"
#include "tests/support/Requests.h"

using enum BlockType;

namespace {
using Dice = std::mt19937;
using Batch = std::vector<Message>;
constexpr int manyRequests = 1900, most = 100;

std::string IdentityOf(int number) { return fmt::format("mallory {}", number); }
std::string HouseOf(int number) { return fmt::format("HOUSE{}", number); }
Batch Entrance(const std::string& world) {
    return {Message("TTjW").Add("W", world), Message("Gw").Add("W", world), Message("rOP"), Message("RtP")};
}

// --- What they send, again and again

struct Ground {
    Vector2i start;
    std::string victim;
    BSONObject lock;
};

Batch Repeat(const Message& message) { return Batch(manyRequests, message); }

Batch Places(const Ground& ground, int, Dice& dice) {
    Batch batch;
    for (int i = 0; i < manyRequests; i++)
        batch.push_back(Message("mP")
                            .Add("t", std::int64_t(i))
                            .Add("x", double(tileSize) * double(ground.start.x + int(dice() % 60) - 30))
                            .Add("y", double(tileSize) * double(ground.start.y + int(dice() % 30)))
                            .Add("a", 1)
                            .Add("d", 3));
    return batch;
}
Batch Blows(const Ground& ground, int, Dice& dice) {
    Batch batch;
    for (int i = 0; i < manyRequests; i++)
        batch.push_back(
            Message(dice() % 2 ? "HB" : "HBB").Add(ground.start + Vector2i{int(dice() % 5) - 2, int(dice() % 5) - 2}));
    return batch;
}
Batch Talk(const Ground&, int, Dice&) { return Repeat(Message("WCM").Add("msg", std::string(80, 'x'))); }
Batch Gestures(const Ground&, int, Dice&) { return Repeat(Message("PPA").Add("a", 1)); }
// Locks that give rights to players whom nobody knows.
Batch Strangers(const Ground& ground, int, Dice&) {
    std::vector<std::string> names;
    for (int i = 0; i < 9000; i++) names.push_back(fmt::format("{:04X};X", i));
    BSONObject lock = ground.lock;
    lock.Set("playersWhoHaveAccessToLock", names);
    return {Message("WIU").Add(ground.start + Vector2i{1, 1}).Add("WiB", lock)};
}
Batch Worlds(const Ground&, int, Dice&) {
    Batch batch;
    for (int i = 0; i < 20; i++)
        for (const Message& step : Entrance("FULL")) batch.push_back(step);
    return batch;
}
Batch Lists(const Ground& ground, int, Dice& dice) {
    constexpr const char* lists[] = {"GFLi", "GTL",  "GWotW", "GWLW",  "GAW",  "GRW",    "FgmR",        "FtSt",
                                     "FtGP", "BcsU", "CML",   "GWoHW", "GFHW", "BSHoFC", "AHGetPItems", "AHQPItems"};
    Batch batch;
    for (int i = 0; i < manyRequests; i++)
        batch.push_back(Message(lists[dice() % std::size(lists)])
                            .Add("U", ground.victim)
                            .Add("TlTf", 0)
                            .Add("GTLT", 2)
                            .Add("PageN", 1)
                            .Add(NetStrings::IndexKey, 0)
                            .Add(NetStrings::fishingTournamentType, 0));
    return batch;
}
Batch Everything(const Ground& ground, int number, Dice& dice) {
    static const std::vector<Request> requests = AllRequests();
    constexpr std::string_view leaves[] = {"DD", "GPd", "LW", "TTjW", "TTJWC", "TTJWR"};
    Batch batch = Entrance(HouseOf(number));
    while (batch.size() < 300) {
        const Request& request = requests[dice() % requests.size()];
        if (std::ranges::count(leaves, request.id) == 0)
            batch.push_back(Hostilely(request, std::int32_t(dice()), ground.victim, ground.start, ground.lock));
    }
    return batch;
}

struct Attack {
    const char* name;
    int connections;
    Batch (*batch)(const Ground& ground, int number, Dice& dice) = nullptr;
    const char* world = nullptr;  // where the first 40 are; all others are at home
    bool comesAnew = false;       // with a new connection for each packet
};
constexpr Attack attacks[] = {{"nobody", 0},
                              {"10 who send 1,900 places", 10, Places},
                              {"100 who send 1,900 places", most, Places},
                              {"100 who strike 1,900 times", most, Blows, "SQUARE"},
                              {"100 who say 1,900 lines", most, Talk, "SQUARE"},
                              {"100 who gesture 1,900 times", most, Gestures, "SQUARE"},
                              {"100 who name 9,000 strangers", most, Strangers},
                              {"one who changes the fullest world", 1, Blows, "FULL"},
                              {"100 who load it", most, Worlds},
                              {"100 who ask for 1,900 lists", most, Lists},
                              {"100 who send whatever there is", most, Everything},
                              {"100 who log in again and again", most, Places, nullptr, true}};

// --- Who sends it

class Attacker {
public:
    Attacker(int port, int number, const Attack& attack, const Ground& ground) : port(port), attack(attack) {
        Dice dice{unsigned(number)};
        const std::string world = attack.world && number < 40 ? attack.world : HouseOf(number);
        Batch first{Message("VChk"), Message("GPd").Add("CoID", IdentityOf(number)).Add("Run", "hers")};
        for (const Message& step : Entrance(world)) first.push_back(step);
        Prepare(first);
        for (int i = 0; i < 3; i++) Prepare(attack.batch(ground, number, dice));
    }
    void Step() try {
        if (line && !line->HasReply()) return;
        if (line) line->TakeReply();
        if (!line || (attack.comesAnew && next > 1)) line = std::make_unique<ClientLine>(port), next = 0;
        const std::size_t sent = next;
        line->SendBytes(packets[next]);
        next = next + 1 < packets.size() ? next + 1 : 1;
        sentPackets++;
        sentRequests += sizes[sent];
    } catch (const std::exception&) {  // the server has closed the connection
        line.reset();
        next = 0;
        losses++;
    }
    long sentPackets = 0, sentRequests = 0, losses = 0;

private:
    void Prepare(const Batch& batch) {
        packets.push_back(ClientLine::Packet(batch));
        sizes.push_back(long(batch.size()));
    }
    const int port;
    const Attack& attack;
    std::vector<ByteArray> packets;  // the first is for each new connection
    std::vector<long> sizes;
    std::size_t next = 0;
    std::unique_ptr<ClientLine> line;
};

class Siege {
public:
    explicit Siege(const Attack& attack) : attack(attack) {
        ConfigData::InitConfigData();
        server = std::make_unique<Server>(Server::Options{.folder = folder, .port = 0});
        FillUp(server->OpenRoom("FULL", BasicWorldBiome::Forest).world);
        ground.start = server->OpenRoom("SQUARE", BasicWorldBiome::Forest).world.playerStartPosition;
        ground.victim = Server::PlayerIdOf("honest");
        for (int i = 0; i < attack.connections; i++) {
            World& house = server->OpenRoom(HouseOf(i), BasicWorldBiome::Forest).world;
            const Vector2i p = house.playerStartPosition + Vector2i{1, 1};
            house.SetBlock(None, p);
            house.SetBlock(LockSmall, p, LayerType::Block, {Server::PlayerIdOf(IdentityOf(i)), "MALLORY"});
            if (i == 0) ground.lock = house.GetWorldItemData(p)->GetAsBSON();
            attackers.push_back(std::make_unique<Attacker>(server->Port(), i, attack, ground));
        }
    }
    ~Siege() {
        attackers.clear();
        server.reset();
        std::filesystem::remove_all(folder);
    }

    // The server has the main thread, as it usually does.
    void Run(Stopwatch& watch, double seconds) {
        std::atomic<bool> isBegun = false, isOver = false, haveGone = false;
        int answers = 0, late = 0;
        std::jthread honest([&] {
            try {
                PlayHonestly(watch, seconds, isBegun, answers, late);
            } catch (const std::exception& error) {
                watch.Note(std::string("THE HONEST PLAYER IS OUT: ") + error.what());
            }
            isOver = true;
        });
        std::jthread attacking([&] {
            while (!isOver) {
                for (const auto& attacker : attackers) attacker->Step();
                usleep(100);
            }
            haveGone = true;
        });
        double longestRound = 0, begin = 0, worked = 0;
        while (!haveGone) {
            const double start = ThreadSeconds();
            if (isBegun && begin == 0) begin = start;
            server->Step(10);
            if (begin == 0 || isOver) continue;
            longestRound = std::max(longestRound, ThreadSeconds() - start);
            worked = ThreadSeconds() - begin;
        }
        long packets = 0, requests = 0, losses = 0;
        for (const auto& attacker : attackers) {
            packets += attacker->sentPackets;
            requests += attacker->sentRequests;
            losses += attacker->losses;
        }
        // A busy machine lengthens the times, but hardly the last two figures.
        watch.Note(
            fmt::format("{} of {} answers later than 50 ms; {} hostile packets with {} requests, {} thrown out; the "
                        "server works {:.0f} %, {:.1f} ms at once",
                        late, answers, packets, requests, losses, worked / seconds * 100, longestRound * 1000));
    }

private:
    Message Step(int number) const {
        return Message("mP")
            .Add("t", std::int64_t(number))
            .Add("x", double(tileSize) * (ground.start.x + number % 8 * 0.1))
            .Add("y", double(tileSize) * (ground.start.y - 0.5))
            .Add("a", 1)
            .Add("d", 3);
    }
    void PlayHonestly(Stopwatch& watch, double seconds, std::atomic<bool>& isBegun, int& answers, int& late) const {
        ClientLine line(server->Port());
        const auto ask = [&](const Batch& batch) {
            line.Send(batch);
            while (!line.HasReply()) usleep(100);
            line.TakeReply();
        };
        Batch arrival{Message("VChk"), Message("GPd").Add("CoID", "honest")};
        for (const Message& step : Entrance("SQUARE")) arrival.push_back(step);
        ask(arrival);
        usleep(500'000);  // until all have arrived
        isBegun = true;
        const double end = MonotonicSeconds() + seconds;
        for (watch.Start(); MonotonicSeconds() < end; answers++) {
            usleep(16'000);
            const double asked = MonotonicSeconds();
            watch.Skip();
            ask({Step(answers), Message("ST")});
            watch.Lap();
            late += MonotonicSeconds() > asked + 0.05;
        }
    }

    const Attack& attack;
    const std::filesystem::path folder =
        std::filesystem::temp_directory_path() / fmt::format("brindle-siege-{}", getpid());
    std::unique_ptr<Server> server;
    Ground ground;
    std::vector<std::unique_ptr<Attacker>> attackers;
};

double SecondsForAll() {
    const char* value = std::getenv("HOSTILE_SECONDS");
    return value ? std::atof(value) : 5.0 * double(std::size(attacks));
}
const std::vector<Benchmark> entries = [] {
    std::vector<Benchmark> all;
    for (const Attack& attack : attacks)
        all.emplace_back(fmt::format("hostile: {}", attack.name), [&attack](Stopwatch& watch) {
            Siege(attack).Run(watch, SecondsForAll() / double(std::size(attacks)));
        });
    return all;
}();
}  // namespace
