#include "localserver/Server.h"

#include <arpa/inet.h>
#include <fcntl.h>
#include <malloc.h>
#include <netinet/in.h>
#include <netinet/tcp.h>
#include <poll.h>
#include <sodium.h>
#include <sys/socket.h>
#include <unistd.h>

#include "base/Log.h"
#include "base/Numbers.h"
#include "base/Random.h"
#include "base/Text.h"
#include "base/Time.h"
#include "localserver/Limits.h"
#include "localserver/Names.h"
#include "localserver/Portrait.h"
#include "localserver/Round.h"
#include "localserver/Runs.h"
#include "localserver/ServerClock.h"
#include "localserver/ServerStart.h"
#include "localserver/SessionClock.h"
#include "model/bson/SimpleBSON.h"
#include "model/requests/Message.h"

namespace {
constexpr double secondsBetweenSaves = 0.5, secondsBetweenSavesOnBreak = 2, secondsUntilLate = 1.5,
                 secondsBetweenClocks = 0.05;

// Each large answer needs memory for a moment. Keeping it is faster than getting it from the system every time.
void KeepMemory() {
    constexpr int megabyte = 1024 * 1024;
    mallopt(M_MMAP_THRESHOLD, 32 * megabyte);
    mallopt(M_TRIM_THRESHOLD, 256 * megabyte);
}
}  // namespace

std::string Server::PlayerIdOf(const std::string& identity) {
    std::uint8_t hash[crypto_generichash_BYTES_MIN];
    crypto_generichash(hash, sizeof hash, reinterpret_cast<const std::uint8_t*>(identity.data()), identity.size(),
                       nullptr, 0);
    std::string id;
    for (const std::uint8_t byte : std::span(hash, 8)) id += fmt::format("{:02X}", byte);
    return id;
}

Server::Server(const Options& options)
    : options(options),
      store(options.folder),
      lastSave(MonotonicSeconds()),
      lastGoodSave(lastSave),
      lastClocks(lastSave) {
    KeepMemory();
    sockaddr_in address{};
    address.sin_family = AF_INET;
    address.sin_port = htons(std::uint16_t(options.port));
    if (inet_pton(AF_INET, options.address.c_str(), &address.sin_addr) != 1)
        throw std::runtime_error("\"" + options.address + "\" is not an address like 127.0.0.1");
    listener = ::socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC | SOCK_NONBLOCK, 0);
    const int yes = 1;
    setsockopt(listener, SOL_SOCKET, SO_REUSEADDR, &yes, sizeof yes);
    if (bind(listener, reinterpret_cast<sockaddr*>(&address), sizeof address) < 0 || listen(listener, 64) < 0) {
        const std::string reason = strerror(errno);
        close(listener);
        throw std::runtime_error(fmt::format("cannot listen on {}:{}: {}", options.address, options.port, reason));
    }
    socklen_t size = sizeof address;
    getsockname(listener, reinterpret_cast<sockaddr*>(&address), &size);
    port = ntohs(address.sin_port);
    for (const ServerStart* each : Entered<ServerStart>::All()) each->prepare(*this);
    players = int(store.Ids(Account::kind).size());
    admins = LookUp(options.admins, "an administrator");
    moderators = LookUp(options.moderators, "a moderator");
}

// The log says who has which rights, as a listed name needn't be the player's present one.
std::set<std::string> Server::LookUp(const std::set<std::string>& staff, const char* rank) {
    std::set<std::string> found;
    for (const std::string& name : staff) try {
            if (name == "*" || ParseInt32(name)) {
                found.insert(name);
                LogInfo("{} is {}", name == "*" ? "everybody" : "player number " + name, rank);
                continue;
            }
            // Who had the name when it was first listed: once that player has chosen another, anybody can take it.
            KeptDocument& listed = Document("staff", "names");
            const BSONValue* id = listed.content.Find(ToUpper(name));
            auto account = id ? FindAccount(id->stringValue()) : nullptr;
            if (!account) account = Names::Find(*this, name);
            if (account) {
                found.insert(account->id);
                listed.content.Set(ToUpper(name), account->id);
                listed.isChanged = true;
                const bool isCalledSo = EqualsIgnoringCase(account->name, name);
                LogInfo("{} is {}{}", account->name, rank, isCalledSo ? "" : ", first listed as " + name);
            } else {
                LogWarning("there is no player {} yet, so nobody becomes {} by this name", name, rank);
            }
        } catch (const std::exception&) {  // already logged; all others can still play
        }
    return found;
}

AdminStatus Server::RankOf(const Account& account) const {
    const auto isAmong = [&](const std::set<std::string>& staff) {
        return staff.contains("*") || staff.contains(account.id) || staff.contains(std::to_string(account.number));
    };
    return isAmong(admins) ? AdminStatus::Admin : isAmong(moderators) ? AdminStatus::Moderator : AdminStatus::None;
}

Server::~Server() {
    End();
    for (const int socket : arrivals) close(socket);
    close(listener);
}

bool Server::End() {
    isEnding = true;
    for (const auto& session : sessions)
        if (!session->IsClosed()) session->Close("the server is shutting down");
    sessions.clear();
    return Save();
}

// Many clients are served in rounds: requests that arrive in between wait for the next one without waking the server.
double Server::ShortestRound() const {
    constexpr std::size_t few = 20;
    constexpr double secondsForEach = 0.00005, longest = 0.01;
    return std::min(double(std::max(sessions.size(), few) - few) * secondsForEach, longest);
}

void Server::Step(int waitInMilliseconds) {
    const double round = ShortestRound(), early = lastRound + round - MonotonicSeconds();
    if (early > 0) std::this_thread::sleep_for(std::chrono::duration<double>(early));
    lastRound = MonotonicSeconds();
    const std::vector<pollfd> news = WaitForNews(waitInMilliseconds / 1000.0);
    slowWork.Finish();
    disk.Finish();
    ListenToAll(std::span(news).subspan(1));
    RunClocks();
    for (const auto& session : sessions)
        if (!session->IsClosed() && session->IsLost()) session->Close("the client stopped responding");
    ReplyToAll(round / 2);  // last, so that replies include what other clients have just done
    std::erase_if(sessions, [](const auto& session) { return session->IsClosed(); });
    std::erase_if(runs, IsOver);
    SortArrivals();
    web.Run();
    if (news[0].revents) Accept();
    SaveWhenDue();
}

std::vector<pollfd> Server::WaitForNews(double most) {
    std::vector<pollfd> polls{{listener, POLLIN, 0}};
    double wait = most;
    for (const auto& session : sessions) {
        const Line& line = session->line;
        const int events = line.HasBytesToSend() ? POLLOUT : line.IsListening() ? POLLIN : 0;
        polls.push_back({line.socket, short(events), 0});
        wait = std::min({wait, session->ReplyIsDueIn(), session->RequestIsDueIn(), session->NextDeedIsDueIn()});
        if (line.HasUnreadBytes()) wait = 0;
    }
    wait = std::min(wait, web.DueIn());
    polls.push_back({web.Descriptor(), POLLIN, 0});
    for (const SlowWork* each : {&slowWork, &disk}) polls.push_back({each->Descriptor(), POLLIN, 0});
    for (const int socket : arrivals) polls.push_back({socket, POLLIN, 0});
    poll(polls.data(), polls.size(), int(std::ceil(wait * 1000)));
    return polls;
}

void Server::ListenToAll(std::span<const pollfd> news) {
    Of<Round>().end = MonotonicSeconds() + Limits::timeForMuch;
    std::vector<std::pair<double, std::size_t>> turns;  // clients that have asked for least go first
    for (std::size_t i = 0; i < sessions.size(); i++) turns.emplace_back(-sessions[i]->SecondsSaved(), i);
    std::ranges::sort(turns);
    for (const auto& [saved, i] : turns) {
        const int events = news[i].revents;
        sessions[i]->Listen(events & (POLLIN | POLLHUP | POLLERR), events & POLLOUT);
        sessions[i]->DoDeeds();
    }
}

void Server::RunClocks() {
    const double now = MonotonicSeconds();
    if (now <= lastClocks + secondsBetweenClocks) return;
    ServerClock::RunAll(*this, now - std::exchange(lastClocks, now));
    for (const auto& [name, room] : rooms) RoomClock::RunAll(*room);
    for (Room& run : runs) RoomClock::RunAll(run);
    for (const auto& session : sessions)
        if (session->account && !session->IsClosed()) SessionClock::RunAll(*session);
}

void Server::ReplyToAll(double dueWithin) {
    for (const auto& session : sessions)
        if (!session->IsClosed() && session->ReplyIsDueIn() <= dueWithin) session->Reply();
}

void ServerClock::RunAll(Server& server, double seconds) {
    for (const ServerClock* each : Entered<ServerClock>::All()) try {
            each->run(server, seconds);
        } catch (const std::exception&) {
            LogException("running a clock of the server");
        }
}

void Server::Accept() {
    while (true) {
        const int socket = accept4(listener, nullptr, nullptr, SOCK_CLOEXEC | SOCK_NONBLOCK);
        if (socket < 0) return;
        if (!HasPlaceForOneMore()) {
            close(socket);
            continue;
        }
        const int yes = 1;
        setsockopt(socket, IPPROTO_TCP, TCP_NODELAY, &yes, sizeof yes);
        arrivals.push_back(socket);
    }
}

// The first bytes tell a player from a web request.
void Server::SortArrivals() {
    std::erase_if(arrivals, [this](int socket) {
        pollfd ready{socket, POLLIN, 0};
        if (poll(&ready, 1, 0) <= 0) return false;
        if (WebServer::Speaks(socket))
            web.Take(socket);
        else
            sessions.push_back(std::make_unique<Session>(*this, socket, options.delay));
        return true;
    });
}

// Connections without a login make way for new ones, the oldest first.
bool Server::HasPlaceForOneMore() {
    if (int(sessions.size() + arrivals.size()) < Limits::mostConnections) return true;
    if (!arrivals.empty()) {
        close(arrivals.front());
        arrivals.erase(arrivals.begin());
        return true;
    }
    const auto idle = std::ranges::find_if(sessions, [](const auto& session) { return !session->account; });
    if (idle == sessions.end()) return false;
    sessions.erase(idle);
    return true;
}

std::vector<Kept*> Server::AllKept() const {
    std::vector<Kept*> all;
    for (const auto& [name, room] : rooms) all.push_back(room.get());
    for (const auto& [id, account] : accounts) all.push_back(account.get());
    for (const auto& [name, document] : documents) all.push_back(document.get());
    return all;
}

bool Server::Save() {
    while (isSaving) disk.FinishAll();  // otherwise its older data would overwrite this
    const Store::Step step = Store::Take(AllKept());
    const bool isDone = store.Write(step);
    if (!isDone) Store::GiveBack(step);
    NoteSave(isDone);
    return isDone;
}

void Server::SaveWhenDue() {
    const double pause = isOnBreak ? secondsBetweenSavesOnBreak : secondsBetweenSaves;
    if (isSaving || (waitForSave.empty() && MonotonicSeconds() < lastSave + pause)) return;
    const std::vector<Kept*> all = AllKept();
    const double now = MonotonicSeconds();
    if (!Store::WriteAhead(all, now + Limits::timeForSaving, now > lastSave + secondsUntilLate)) return;
    isSaving = true;
    const auto step = std::make_shared<Store::Step>(Store::Take(all));
    const auto isDone = std::make_shared<bool>();
    disk.Do([this, step, isDone] { *isDone = store.Write(*step); },
            [this, step, isDone, waiting = std::exchange(waitForSave, {})] {
                isSaving = false;
                if (!*isDone) Store::GiveBack(*step);
                NoteSave(*isDone);
                for (const auto& then : waiting) then(*isDone);
                ForgetIdle();
            });
}

void Server::WhenSaved(std::function<void(bool)> then) { waitForSave.push_back(std::move(then)); }

// Worlds and players that nobody needs any more must not fill the memory. They are read again when needed.
void Server::ForgetIdle() {
    std::vector<const Room*> idle;
    for (const auto& [name, room] : rooms)
        if (room->players.empty() && room->IsSaved()) idle.push_back(room.get());
    if (idle.size() > Limits::mostIdleWorlds) {
        std::ranges::sort(idle, {}, &Room::lastVisit);
        for (const Room* room : std::span(idle).first(idle.size() - Limits::mostIdleWorlds))
            rooms.erase(std::string(room->id));
    }
    if (accounts.size() > Limits::mostAccountsInMemory)
        std::erase_if(accounts,
                      [](const auto& entry) { return entry.second.use_count() == 1 && entry.second->IsSaved(); });
    if (documents.size() > Limits::mostDocumentsInMemory)
        std::erase_if(documents, [oldest = MonotonicSeconds() - Limits::timeInUse](const auto& entry) {
            return entry.second->lastUse < oldest && entry.second->IsSaved();
        });
}

void Server::NoteSave(bool isDone) {
    lastSave = MonotonicSeconds();
    if (!isDone) {
        if (!isOnBreak && lastSave > lastGoodSave + options.patienceWithDisk) BeginBreak();
        return;
    }
    lastGoodSave = lastSave;
    if (std::exchange(isOnBreak, false)) LogInfo("saving works again; players may return");
}

void Server::BeginBreak() {
    LogError("nothing can be saved, so nobody can play until there is space in {}", options.folder.string());
    isOnBreak = true;
    for (const auto& session : sessions)
        if (session->account) session->Send(Message("MB"));
}

Room* Server::FindRoom(const std::string& worldName) const {
    const auto found = rooms.find(worldName);
    return found == rooms.end() ? nullptr : found->second.get();
}

Room& Server::OpenRoom(const std::string& worldName, BasicWorldBiome biome) {
    if (Room* room = FindRoom(worldName)) return *room;
    auto room = std::make_unique<Room>(worldName, biome, store.Read(Room::kind, worldName));
    return *(rooms[worldName] = std::move(room));
}

std::unique_ptr<Room> Server::ReadRoom(const std::string& worldName) const {
    return std::make_unique<Room>(worldName, BasicWorldBiome::Forest, store.Read(Room::kind, worldName));
}

bool Server::IsWorldKnown(const std::string& worldName) const {
    return FindRoom(worldName) || store.Has(Room::kind, worldName);
}

std::vector<std::string> Server::KnownWorlds() const {
    std::set<std::string> names = store.Ids(Room::kind);
    for (const auto& [name, room] : rooms) names.insert(name);  // a new one isn't saved yet
    return {names.begin(), names.end()};
}
std::vector<std::string> Server::WorldsWithPlayers() const {
    std::vector<std::string> names;
    for (const auto& [name, room] : rooms)
        if (Portrait::CountIn(room.get()) > 0) names.push_back(name);
    return names;
}

KeptDocument& Server::Document(const std::string& kind, const std::string& id) {
    auto open = documents.find({kind, id});
    if (open == documents.end()) {
        auto document = std::make_unique<KeptDocument>(kind, id);
        if (const auto bytes = store.Read(kind, id)) document->content = SimpleBSON::Load(*bytes);
        open = documents.emplace(std::pair(kind, id), std::move(document)).first;
    }
    open->second->lastUse = MonotonicSeconds();
    return *open->second;
}

const KeptDocument* Server::FindDocument(const std::string& kind, const std::string& id) {
    return documents.contains({kind, id}) || store.Has(kind, id) ? &Document(kind, id) : nullptr;
}

std::shared_ptr<Account> Server::OpenAccount(const std::string& identity) {
    const std::string playerId = PlayerIdOf(identity);
    std::shared_ptr<Account> account = FindAccount(playerId);
    const bool isNew = !account;
    if (isNew) {
        account = accounts[playerId] = std::make_shared<Account>(playerId, std::nullopt);
        account->BeginNewPlayer(options.newcomers, players);
        account->number = ++players;
        while (!Names::IsFree(*this, account->name, *account))
            account->name = fmt::format("Player{:04X}", Random::Range(0, 1 << 24));
    }
    // Also for older accounts, made before names were noted by their looks.
    if (isNew || Names::IsFree(*this, account->name, *account)) Names::Note(*this, *account);
    account->record.playerAdminStatus = RankOf(*account);
    return account;
}

std::shared_ptr<Account> Server::FindAccount(const std::string& playerId) {
    if (const auto open = accounts.find(playerId); open != accounts.end()) return open->second;
    if (!store.Has(Account::kind, playerId)) return nullptr;
    const auto account = std::make_shared<Account>(playerId, store.Read(Account::kind, playerId));
    account->record.playerAdminStatus = RankOf(*account);  // the saved rank may be out of date
    return accounts[playerId] = account;
}

std::shared_ptr<Account> Server::FindReadableAccount(const std::string& playerId) try {
    return FindAccount(playerId);
} catch (const std::exception&) {
    return nullptr;  // already logged
}

Session* Server::FindSession(const std::string& playerId) const {
    const auto found = std::ranges::find_if(sessions, [&](const auto& session) {
        return !session->IsClosed() && session->account && session->account->id == playerId;
    });
    return found == sessions.end() ? nullptr : found->get();
}

void Server::SendToAll(const BSONObject& message, const Session* except) const {
    for (const auto& session : sessions)
        if (session.get() != except && session->isInside) session->Send(message);
}

bool Server::IsPlayingElsewhere(const Account& account, const Session& newest) const {
    return std::ranges::any_of(sessions, [&](const auto& session) {
        const bool isTheSame = !newest.run.empty() && session->run == newest.run;
        return session.get() != &newest && !session->IsClosed() && session->account.get() == &account && !isTheSame &&
               session->IsAwake();
    });
}

void Server::CloseOthersOf(const Account& account, const Session& newest) {
    for (const auto& session : sessions)
        if (session.get() != &newest && session->account.get() == &account)
            session->Close("the player logged in from another client");
}
