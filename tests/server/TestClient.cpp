#include "tests/server/TestClient.h"

#include <csignal>
#include <sys/wait.h>
#include <unistd.h>

#include "base/Random.h"
#include "base/Text.h"
#include "base/Time.h"
#include "localserver/Limits.h"
#include "localserver/ServerClock.h"
#include "localserver/answers/Clans.h"
#include "model/bson/SimpleBSON.h"
#include "model/config/csv/Tables.h"
#include "model/items/Locks.h"
#include "model/transport/BrindleTime.h"
#include "model/transport/Lzma.h"
#include "tests/server/Fairness.h"
#include "tests/server/Latecomers.h"
#include "tests/server/Onlooker.h"
#include "tests/support/Contradictions.h"
#include "tests/support/Describe.h"

// Counts the messages waiting for a client. They are private to the session.
template <auto messages, auto heldBack>
struct SessionLender {
    friend std::size_t CountNewsFor(const Session& session) {
        return (session.*messages).size() + (session.*heldBack).size();
    }
};
template struct SessionLender<&Session::messages, &Session::heldBack>;
std::size_t CountNewsFor(const Session& session);

namespace {
// Also checks that players, worlds, friends and clans agree with each other.
// Tests write old documents and place locks under any name, so for documents that have just been loaded only the blocks
// are checked.
std::set<std::string> ContradictionsIn(Server& server, bool withWorlds, const std::vector<Kept*>& earlier) {
    std::set<std::string> all;
    for (const Kept* each : AllKeptOf(server)) {
        const bool isKnown = std::ranges::count(earlier, each) > 0;
        const auto* account = dynamic_cast<const Account*>(each);
        if (account && isKnown) all.merge(ContradictionsIn(account->record));
        if (const auto* room = dynamic_cast<const Room*>(each); room && withWorlds) {
            all.merge(ContradictionsIn(room->world));
            if (!isKnown) continue;
            room->world.ForEachWorldItem([&](Vector2i, const WorldItem& item) {
                const auto* lock = As<LockData>(item);
                const auto owner = lock ? server.FindAccount(lock->playerWhoOwnsLockId) : nullptr;
                if (owner && owner->name != lock->playerWhoOwnsLockName)
                    all.insert(fmt::format("{} belongs to {} by the name of {}", room->id, owner->name,
                                           lock->playerWhoOwnsLockName));
            });
        }
        if (each->kind == "friends") {
            const BSONObject circle = each->Written();
            const BSONValue* friends = circle.Find("friends");
            for (const std::string& id : friends ? friends->stringListValue() : std::vector<std::string>()) {
                const KeptDocument* other = server.FindDocument("friends", id);
                const BSONValue* back = other ? other->content.Find("friends") : nullptr;
                if (!back || std::ranges::count(back->stringListValue(), each->id) == 0)
                    all.insert(each->id + " has a friend who doesn't know of it: " + id);
            }
        }
    }
    for (const Clan& clan : Clan::All(server))
        for (const std::string& id : clan.members)
            if (const auto member = server.FindReadableAccount(id))
                if (const PlayerData& record = member->record;
                    record.clanId != clan.id || record.clanName != clan.name || record.clanTag != clan.tag)
                    all.insert(fmt::format("{} doesn't know of the clan {}", member->name, clan.name));
    return all;
}

// Checks three rules for every request, whatever the test is about. Every change must be marked, or it wouldn't be
// saved: earlier marks are removed until the reply has arrived. Refused requests cost nothing. And players in a world
// are told about its changes. Reading everything takes time, so only a server's first requests are checked.
class RequestCheck {
public:
    RequestCheck(Server* server, int requestsBefore) : server(requestsBefore < 40 ? server : nullptr) {
        if (!this->server) return;
        withWorlds = requestsBefore < 15;
        earlier = AllKeptOf(*server);
        contradictions = ContradictionsIn(*server, withWorlds, earlier);
        for (Kept* each : AllKeptOf(*server)) {
            const auto* room = dynamic_cast<const Room*>(each);
            if (!room || requestsBefore < 15) before[each] = ThenOf(*each);
            if (!room || room->players.size() < 2) continue;
            if (!before.contains(each)) before[each] = {.wasChanged = std::exchange(each->isChanged, false)};
            for (const Session* player : room->players)
                if (player->isInside) news[{each, player}] = CountNewsFor(*player);
        }
    }
    ~RequestCheck() {
        for (auto& [each, then] : before) each->isChanged |= then.wasChanged;
    }
    void FindUnmarked() {
        if (!server) return;
        std::map<Kept*, ByteArray> suspects;  // with their earlier contents
        for (Kept* each : AllKeptOf(*server)) {
            const auto then = before.find(each);
            const auto file = server->Folder() / each->kind / (each->id + ".bson");
            const bool isKnown = then != before.end(), wasJustRead = !isKnown && std::filesystem::exists(file);
            if (each->isChanged || wasJustRead ||
                (each->kind == Room::kind && (!isKnown || then->second.bytes.empty())))
                continue;
            const ByteArray old = isKnown ? then->second.bytes : BytesOf(BSONObject());
            if (BytesOf(each->Written()) != old) suspects[each] = old;
        }
        if (suspects.empty() || !server->Save()) return;
        const Store store(server->Folder());
        for (const auto& [each, old] : suspects) {  // unless a save has just written it and removed the mark
            const auto file = store.Read(each->kind, each->id);
            EXPECT_TRUE(file && BytesOf(SimpleBSON::Load(*file)) == BytesOf(each->Written()))
                << each->kind << "/" << each->id
                << " changes without a mark: " << Describe(each->Written()).substr(0, 2000);
        }
    }
    void FindContradictions(const BSONObject& request) const {
        if (!server) return;
        for (const std::string& each : ContradictionsIn(*server, withWorlds, earlier))
            EXPECT_TRUE(contradictions.contains(each)) << each << ", after " << Describe(request);
    }
    // A refused request must not have changed the player's record.
    void FindCosts(const BSONObject& request, const std::vector<BSONObject>& reply) const {
        const auto refusal = std::ranges::find_if(reply, [&](const BSONObject& message) {
            const BSONValue* isDone = message.Find(NetStrings::Success);
            return isDone && isDone->valueType() == BSONValue::ValueType::Boolean &&
                   message["ID"].stringView() == request["ID"].stringView() && !isDone->boolValue();
        });
        if (refusal == reply.end()) return;
        for (const auto& [each, then] : before)
            if (each->kind == Account::kind) {
                EXPECT_EQ(Difference(then.document, each->Written()), "")
                    << "though it was refused: " << Describe(request) << " with " << Describe(*refusal);
            }
    }

    // All other players in the world must have been sent something.
    void FindUntold(const std::string& asker, const BSONObject& request) const {
        for (const auto& [who, count] : news) {
            const auto& [kept, player] = who;
            const auto& players = dynamic_cast<const Room&>(*kept).players;
            if (!kept->isChanged || std::ranges::count(players, player) == 0 || !player->isInside) continue;
            if (player->account->id != asker && CountNewsFor(*player) == count) {
                ADD_FAILURE() << "nobody else hears what this changes: " << Describe(request);
            }
        }
    }

private:
    // Long arrays of bytes, such as blocks, are replaced by a hash.
    static ByteArray BytesOf(const BSONObject& document) {
        BSONObject copy;
        for (int i = 0; i < document.Count(); i++) {
            BSONValue value = document.At(i);
            if (value.valueType() == BSONValue::ValueType::Binary) {
                const ByteArray& bytes = value.binaryValue();
                const std::string_view text(reinterpret_cast<const char*>(bytes.data()), bytes.size());
                value = std::int64_t(std::hash<std::string_view>()(text));
            }
            copy.Set(document.Key(i), value);
        }
        return SimpleBSON::Dump(copy).value_or(ByteArray());
    }
    struct Then {
        BSONObject document;
        ByteArray bytes;
        bool wasChanged = false;
    };
    static Then ThenOf(Kept& kept) {
        const BSONObject document = kept.Written();
        return {document, BytesOf(document), std::exchange(kept.isChanged, false)};
    }
    Server* server;
    bool withWorlds = false;
    std::vector<Kept*> earlier;
    std::set<std::string> contradictions;  // that existed before
    std::map<Kept*, Then> before;
    std::map<std::pair<Kept*, const Session*>, std::size_t> news;  // how many were already waiting
};
}  // namespace

TestServer::TestServer() {
    ConfigData::InitConfigData();
    // A Tuesday without any event, so that prices and rewards are the same on any day.
    BrindleTime::SetTimeOffset(DateTime::FromDate(2026, 6, 16, 12), 0, 0);
    Random::Seed(1);  // so that trees always grow in the same places
    Limits::longestDelayOfRequests = Limits::longestDelayOfBlows = Limits::longestDelayOfDigging = 1e8;
    Limits::longestSilenceOfDevice = 60;  // a busy machine doesn't make clients seem asleep
    static int count = 0;
    folder = std::filesystem::temp_directory_path() / fmt::format("brindle-server-{}-{}", getpid(), count++);
    Restart();
}
TestServer::~TestServer() {
    Kill();
    server.reset();
    std::filesystem::remove_all(folder);
    BrindleTime::SetTimeOffset(DateTime::UtcNow(), 0, 0);
}
void TestServer::Restart() {
    requests = 0;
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

// Changes over time must be marked, too. Only events restart with the server.
void TestServer::Pass(Room& room, double seconds) {
    const Kept& kept = room;
    const bool wasChanged = std::exchange(room.isChanged, false);
    const BSONObject before = kept.Written();
    for (const RoomClock* clock : Entered<RoomClock>::All()) clock->run(room, seconds);
    if (!room.isChanged && !room.IsRun()) {
        EXPECT_THAT(Difference(before, kept.Written()),
                    testing::MatchesRegex("(WorldRandomEvents.W[0-9]+.CurrentlyRunning [a-z]+ > [a-z]+)?"))
            << "changes by itself without a mark";
    }
    room.isChanged |= wasChanged;
}

void TestServer::Pass(double seconds) const { ServerClock::RunAll(*server, seconds); }

std::string TestServer::Changes(const std::function<void()>& happening, ChangesShown shown) {
    const auto listen = [&] {
        std::string text;
        for (TestClient* client : clients) {
            if (client->playerId.empty()) continue;
            if (const std::string heard = client->Heard(shown.words); !heard.empty())
                text += "; " + client->identity + " hears " + heard;
        }
        for (const auto& [id, name] : names) text = ReplaceAll(std::move(text), id, name);
        return text;
    };
    const bool listens = shown.told || shown.words;
    if (listens) listen();
    const KeptState before(*server);
    {
        RequestCheck check(server.get(), 0);
        happening();
        check.FindUnmarked();
    }
    const std::string changes = before.ChangesTo(KeptState(*server), names, shown), told = listens ? listen() : "";
    return changes.empty() && !told.empty() ? told.substr(2) : changes + told;
}

TestClient::TestClient(TestServer& server, const std::string& identity)
    : identity(identity), server(server), line(server.Port()) {
    const std::scoped_lock lock(server.clientsLock);
    server.clients.push_back(this);
}
TestClient::TestClient(TestServer& server, const std::string& identity, const std::string& world)
    : TestClient(server, identity) {
    LogIn();
    Enter(world);
}
TestClient::TestClient(TestServer& server, const TestClient& lost) : TestClient(server, lost.identity) {
    const double usual = std::exchange(Limits::longestSilenceOfDevice, 0);  // the server hasn't noticed yet
    LogIn();
    Limits::longestSilenceOfDevice = usual;
}
TestClient::~TestClient() {
    const std::scoped_lock lock(server.clientsLock);
    std::erase(server.clients, this);
}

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
    for (int i = 0; i < batch["mc"].int32Value(); i++) {
        BSONObject message(batch["m" + std::to_string(i)]);
        const bool isPacked = message["ID"].stringView() == "GWC";
        unread.push_back(isPacked ? SimpleBSON::Load(DecodeLzmaAlone(message["W"].binaryValue())) : message);
    }
    return unread;
}

std::vector<BSONObject> TestClient::Ask(const std::vector<Message>& requests) {
    RequestCheck check(server.server.get(), requests.empty() ? INT_MAX : server.requests++);
    std::optional<Fairness> fairness;
    if (requests.size() == 1) fairness.emplace(server.server.get(), playerId, requests[0].Document());
    if (requests.size() == 1) Onlooker::Check(server.server.get(), playerId, requests[0].Document());
    const Latecomers latecomers(requests.empty() ? nullptr : server.server.get(), playerId);
    Send(requests);
    while (!HasReply()) server.Step(5);
    if (!requests.empty()) {
        EXPECT_EQ(latecomers.Missed(), "") << "after " << Describe(requests.back().Document());
    }
    check.FindUnmarked();
    if (!requests.empty()) check.FindContradictions(requests.back().Document());
    std::vector<BSONObject> reply = TakeReply();
    if (requests.size() == 1) {
        check.FindCosts(requests[0].Document(), reply);
        fairness->CheckPromises(reply);
        fairness->CheckPaidOnce();
        check.FindUntold(playerId, requests[0].Document());
    }
    return reply;
}

BSONObject TestClient::Ask(const Message& request, const std::string& answerId) {
    Ask(std::vector{request});
    return Await(answerId);
}

BSONObject TestClient::Await(const std::string& answerId) {
    const double end = MonotonicSeconds() + 8;
    for (int i = 0; i < 60 || MonotonicSeconds() < end; i++) {  // passwords and fish take a while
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

std::string TestClient::Changes(const std::vector<Message>& requests, ChangesShown shown) {
    return server.Changes([&] { Ask(requests); }, shown);
}

std::string TestClient::Heard(bool inFull) {
    if (line.IsClosed()) return "";
    std::vector<BSONObject> messages = std::exchange(unread, {});
    Send({Message("ST")});  // without a request, the server would wait until there are messages
    while (!HasReply()) server.Step(5);
    for (const BSONObject& each : TakeReply())
        if (each["ID"].stringView() != "ST") messages.push_back(each);
    unread.clear();
    std::string ids, last = "WREU";  // news of events may arrive at any time
    for (const BSONObject& each : messages)
        if (const std::string id = each["ID"].stringValue(); (inFull || id != last) && id != "WREU") {
            ids += (ids.empty() ? "" : " ") + (inFull ? fmt::format("{}({})", id, InWords(each)) : id);
            last = id;
        }
    return ids;
}

void TestClient::LogIn() {
    EXPECT_EQ(Ask(Message("VChk"), "VChk")["VN"].int32Value(), 93);
    playerId = Ask(Message("GPd").Add("CoID", identity).Add("Tk", "0").Add("cgy", 883), "GPd")["U"].stringValue();
    const std::scoped_lock lock(server.clientsLock);
    server.names[playerId] = identity;
}

void TestClient::Enter(const std::string& name) {
    EXPECT_EQ(Ask(Message("TTjW").Add("W", name).Add("WB", 0).Add("Amt", 0), "TTjW")["JR"].int32Value(), 0);
    world = Ask(Message("Gw").Add("eID", "").Add("W", name).Add("WB", 0), "Gw");
    EXPECT_FALSE(world.ContainsKey(NetStrings::Success)) << identity << " should get the world";
    Ask(Message("rOP"), "rOP");
    Ask(Message("rAI"), "rAI");
}
