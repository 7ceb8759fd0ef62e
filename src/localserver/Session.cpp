#include "localserver/Session.h"

#include "base/Log.h"
#include "base/Time.h"
#include "localserver/Allowance.h"
#include "localserver/Happenings.h"
#include "localserver/Limits.h"
#include "localserver/Places.h"
#include "localserver/Portrait.h"
#include "localserver/RequestTable.h"
#include "localserver/Round.h"
#include "localserver/Server.h"
#include "localserver/SessionClock.h"
#include "model/bson/SimpleBSON.h"
#include "model/bson/Splicing.h"
#include "model/bson/Streaming.h"
#include "model/config/Limits.h"
#include "model/requests/Message.h"
#include "model/requests/NetStrings.h"
#include "model/world/MapPoints.h"
#include "model/world/PositionConversions.h"

namespace {
double SecondsOfWork() {  // other programs' work doesn't count
    timespec time{};
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
    return double(time.tv_sec) + double(time.tv_nsec) * 1e-9;
}
}  // namespace

Session::Session(Server& server, int socket, double delay) : server(server), line(socket, delay) {}
Session::~Session() { LeaveRoom(); }

// Serialised at once: a document takes ten times the memory of its bytes, and the client may read it much later.
void Session::Send(const BSONObject& message) { Send(SimpleBSON::Dump(message).value()); }
void Session::Send(ByteArray message) {
    bytesWaiting += message.size();
    messages.push_back(std::move(message));
}

bool Session::IsLost() const {
    return SecondsSinceRequest() > (account ? Limits::longestSilence : Limits::longestSilenceAtFirst) ||
           bytesWaiting > Limits::mostBytesOfAnswers;
}

void Session::SendFromRoom(const BSONObject& message) { SendFromRoom(SimpleBSON::Dump(message).value()); }
void Session::SendFromRoom(ByteArray message) {
    if (isInside) return Send(std::move(message));
    if (!isWatching) return;
    bytesWaiting += message.size();
    heldBack.push_back(std::move(message));
}

void Session::Refuse(const BSONObject& request, const char* reason) {
    Message answer(request["ID"].stringValue());
    answer.Add(NetStrings::Success, false);
    if (reason) answer.Add(NetStrings::ErrorReason, reason);
    Send(answer);
}

void Session::SendItem(Vector2i p) {
    if (const WorldItem item = room->world.GetWorldItemData(p)) Send(Message("WIU").Add(p).Add(*item));
}

BSONObject Session::Signed(const BSONObject& request) const {
    BSONObject news;
    news.Set("ID", request["ID"]);
    news.Set("U", account->id);
    for (const std::string& key : request.Keys())
        if (key != "ID" && key != "U") news.Set(key, request[key]);
    const auto written = SimpleBSON::Dump(news);
    if (!written || written->size() > Limits::longestNews)
        throw BSONError("the request is too long to pass on to others");
    return news;
}

void Session::Relay(const BSONObject& request) const {
    if (isInside && !account->record.IsAdminOnGhostMode() && account->gestures.Use())
        room->SendToAll(Signed(request), this);
}

Vector2i Session::MapPoint() const {
    return PositionConversions::ConvertPlayersWorldPointToMapPointFromFeet(position.x, position.y);
}
// On a run players can't do anything before they have arrived and paid.
bool Session::Reaches(Vector2i p, int range) const {
    const auto isNear = [&](Vector2i place) { return World::IsMapPointNearEnough(p, place, range + 1); };
    return (isReady || !room || !room->IsRun()) && (isNear(MapPoint()) || std::ranges::any_of(passed, isNear));
}

bool Session::Uses(Vector2i item) const {
    return securedItem == item && SecondsSinceRequest() < Limits::longestSilenceInUse &&
           Reaches(item, ConfigData::worldItemUpdateMaxRange) &&
           room->world.DoesPlayerHaveRightToModifyItemData(item, &account->record);
}
bool Session::IsUsedByAnother(Vector2i item) const {
    return std::ranges::any_of(room->players, [&](const Session* each) { return each != this && each->Uses(item); });
}
bool Session::TakeIntoUse(Vector2i item) {
    if (IsUsedByAnother(item)) return false;
    for (Session* each : room->players)
        if (each->securedItem == item) each->securedItem.reset();  // its silent user must not change it later
    securedItem = item;
    return true;
}

bool Session::MayMakeWorld() const {
    struct NewWorlds {
        Allowance ofMinute{Limits::mostNewWorldsAMinute, 60}, ofDay{1000, 24 * 60 * 60};  // or they fill the disk
    };
    auto& [ofMinute, ofDay] = server.Of<NewWorlds>();
    return ofMinute.Use(line.address) && ofDay.Use(line.address);
}

Vector2i Session::TileIn(const BSONObject& request) const {
    const std::optional<Vector2i> p = ReadMapPoint(request);
    if (!isInside || !p || !room->world.IsMapPointInWorld(*p)) throw BSONError("there is no such tile");
    return *p;
}

void Session::LogIn(std::shared_ptr<Account> newAccount) {
    LeaveRoom();
    server.CloseOthersOf(*newAccount, *this);
    account = std::move(newAccount);
    line.TakeLongPackets();
}

void Session::Join(Room& newRoom) {
    LeaveRoom();
    room = &newRoom;
    room->players.push_back(this);
    PlayerData& player = account->record;
    player.giftBoxesAccessed.clear();  // another gift for each visit
    // Staff have to switch on their special rights again in each world.
    player.adminWantsToEditWorld = player.adminWantsToGoThroughDoors = false;
    player.modWantsToGoThroughDoors = player.modUsedTeleportDuringSession = false;
}

void Session::BeginToWatch() {
    isWatching = true;
    heldBack.clear();
    room->Of<Places>().Enter(*this);
}

void Session::Enter() {
    isInside = true;
    isBeaten = false;
    account->requests.Spend(Limits::requestsOfAnEntrance);
    account->record.ResetHealth();
    std::ranges::move(std::exchange(heldBack, {}), std::back_inserter(messages));
}

void Session::Later(double seconds, std::function<void()> deed) {
    deeds.emplace(MonotonicSeconds() + seconds, std::move(deed));
}

double Session::NextDeedIsDueIn() const {
    return deeds.empty() || batch ? std::numeric_limits<double>::max()
                                  : std::max(0.0, deeds.begin()->first - MonotonicSeconds());
}

void Session::DoDeeds(double dueWithin) {
    while (!deeds.empty() && NextDeedIsDueIn() <= dueWithin) {
        try {
            deeds.extract(deeds.begin()).mapped()();
        } catch (const std::exception&) {
            LogException("running a delayed action of " + account->name);
        }
    }
}

void SessionClock::RunAll(Session& session) {
    for (const SessionClock* each : Entered<SessionClock>::All()) try {
            each->run(session);
        } catch (const std::exception&) {
            LogException("running a clock of " + session.account->name);
        }
}

void Session::LeaveRoom(DepartureNews::How how) {
    DoDeeds(std::numeric_limits<double>::max());
    menu.clear();  // also when a player enters a world from the main menu's shop
    if (!room) return;
    leaves = how;
    Happenings::Tell(&Happenings::left, *this);
    isReady = false;
    DropBelongings();
    std::erase(room->players, this);
    room->Of<Places>().Leave(*this);
    if (!account->record.IsAdminOnGhostMode()) Portrait::TellDeparture(*this, how);
    room = nullptr;
    isInside = isWatching = false;
    statusIcon = 0;
    checkPoint.reset();
    securedItem.reset();
    heldBack.clear();
    passed.clear();
}

double Session::ReplyIsDueIn() const {
    if (batch || !line.AwaitsReply()) return 3600;
    return messages.empty() && !owesInventory ? line.MayHoldReplyFor() : 0;
}
double Session::RequestIsDueIn() const {
    return !batch ? line.PacketArrivesIn() : account ? account->requests.DueIn() : 0;
}

Session::Batch::Batch(ByteArray all) : bytes(std::move(all)), requests(SimpleBSON::DocumentsIn(bytes)) {}

void Session::Listen(bool hasNews, bool canSend) {
    if (isClosed) return;
    try {
        if (canSend) line.SendBytes();
        if (hasNews || line.HasUnreadBytes()) line.Receive(TimeForMuchEnds());
        if (RequestIsDueIn() > 0) return;
        if (!batch) {
            std::optional<ByteArray> packet = line.Take(TimeForMuchEnds());
            if (!packet) return;
            if (account) account->requests.Spend(double(packet->size()) / double(Limits::bytesOfARequest));
            batch.emplace(std::move(*packet));
        }
        AnswerOn();
    } catch (const std::exception& error) {
        Close(error.what());
    }
}

// With the address, which stays the same when somebody comes back as a new player.
std::string Session::Who() const { return fmt::format("{} ({})", account ? account->name : "a client", line.address); }

void Session::Complain(const std::string& about) {
    if (complaints++ < Limits::mostComplaints) LogWarning("{}: {}", Who(), about);
}

double Session::TimeForMuchEnds() const { return server.Of<Round>().end; }
bool Session::IsTimeForMuch() const { return MonotonicSeconds() < TimeForMuchEnds(); }
double Session::SecondsSaved() const {
    return account ? account->requests.SecondsSaved() : Limits::longestDelayOfRequests / 2;
}
bool Session::IsModest() const { return SecondsSaved() > Limits::longestDelayOfRequests / 2; }

// The first requests of a packet are answered at once, the others when there is time for much. Clients that have
// already asked for much, or haven't logged in, have to wait with all of theirs.
void Session::AnswerOn() {
    const double before = SecondsOfWork();
    AnswerInTime();
    if (account) account->requests.Spend((SecondsOfWork() - before) / Limits::secondsOfAnAnswer);
}
void Session::AnswerInTime() {
    const double littleEnds = batch->answered == 0 && IsModest() ? MonotonicSeconds() + Limits::timeForLittle : 0;
    while (batch->answered < batch->requests.size() && !isClosed) {
        if (MonotonicSeconds() > littleEnds && !IsTimeForMuch()) return;
        if (account && account->requests.DueIn() > 0) return;
        if (batch->answered > Limits::mostRequestsInAPacket || bytesWaiting > Limits::mostBytesOfAnswers)
            return Close("too many requests at once");
        // Nested one level deep, as in its packet: it may be relayed inside the packets of others.
        if (!batch->next) batch->next = SimpleBSON::Load(batch->requests[batch->answered], 1);
        if (!AnswerOne(*batch->next)) return;
        batch->next.reset();
        batch->answered++;
        if (account) account->requests.Spend(1);
    }
    passed.clear();
    batch.reset();
}

bool Session::AnswerOne(const BSONObject& request) {
    std::string id = "?";
    try {
        id = request["ID"].stringValue();
        for (int i = 0; i < request.Count(); i++)
            if (const BSONValue& value = request.At(i); value.valueType() == BSONValue::ValueType::Array &&
                                                        value.arrayValue().Count() > int(Limits::longestList))
                throw BSONError("a list is too long");
        const RequestTable::Row* row = RequestTable::Find(id, request);
        if (!row) return Complain("unknown request \"" + id + "\""), true;
        if (!account && !row->isFirst) throw BSONError("the client hasn't logged in");
        if (row->isMuch && !IsTimeForMuch()) return false;
        const Room* const here = room;
        const std::size_t before = here ? here->BytesSent() : 0;
        row->answer(*this, request);
        if (account && here && room == here)  // what is sent to others counts, too
            account->requests.Spend(double(here->BytesSent() - before) / double(Limits::bytesOfNews));
    } catch (const std::exception& error) {
        Complain(fmt::format("refused the request \"{}\": {}", id, error.what()));
        if (id != "?") Refuse(request);  // the client may be waiting for the answer
    }
    return true;
}

void Session::Reply() {
    if (!IsModest() && !IsTimeForMuch()) return;
    // Read last: requests answered since SendInventory() have changed it.
    if (std::exchange(owesInventory, false))
        Send(Message("SInv").Add(NetStrings::InventoryKey, account->record.GetInventoryAsBinary()));
    const std::vector<ByteArray> own = std::exchange(messages, {});
    std::vector<SimpleBSON::Written> all(own.begin(), own.end());
    if (isInside) std::ranges::copy(room->Of<Places>().TakeNews(*this), std::back_inserter(all));
    BSONObject end;
    end.Set(NetStrings::messageCount, std::int32_t(all.size()));
    bytesWaiting = 0;
    ByteArray packet = line.EmptyPacket();
    SimpleBSON::AppendJoined(packet, *SimpleBSON::Dump(end), "m", 0, all);
    try {
        line.Reply(std::move(packet));
        line.Take(TimeForMuchEnds());
    } catch (const std::exception& error) {
        Close(error.what());
    }
}

void Session::Close(const std::string& reason) {
    LogInfo("{} leaves: {}", Who(), reason);
    isClosed = true;
    LeaveRoom();
}
