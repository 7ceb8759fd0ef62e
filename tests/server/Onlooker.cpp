#include "tests/server/Onlooker.h"

#include <gtest/gtest.h>
#include <regex>

#include "localserver/RequestTable.h"
#include "localserver/SessionClock.h"
#include "model/requests/NetStrings.h"
#include "model/transport/BrindleTime.h"
#include "tests/server/Changes.h"
#include "tests/server/Imagine.h"
#include "tests/server/Latecomers.h"
#include "tests/support/Describe.h"

namespace {
// Of each request once, when something came of it: that takes its time.
std::map<std::string, int> looks;
constexpr int enough = 2;
// In a pod nobody looks on; and how far one gets between two of the others is a matter of time.
constexpr std::string_view leftOut[] = {"CharC", "mP", "TTSWi", "PCSP"};
// What wires carry all clients reckon by themselves.
constexpr std::string_view switches[] = {"WiT", "WiC", "WiD", "WirU"};
const char* const nothingHappened = "nothing happened";

Session& SendOnlooker(Server& server, Room& room) {
    auto* session = new Session(server, -1, 0);  // it goes with this process
    session->account = std::make_shared<Account>("onlooker", std::nullopt);
    session->Join(room);
    session->BeginToWatch();
    session->Enter();
    return *session;
}
// All but what both sides reckon by themselves: how pets fare, and what wires carry.
std::string Changes(const BSONObject& before, const Kept& now) {
    static const std::regex known(
        R"(\S+\.(experienceAmount|health|hunger|happiness|hygiene|obedience|S|L) [^,]*(, |$))");
    return std::regex_replace(Difference(before, now.Written()), known, "");
}
BSONObject Written(const Kept& kept) { return kept.Written(); }

// What stands in each place, row by row.
struct Place {
    std::array<BlockType, 4> blocks;
    std::string record;
    bool operator==(const Place&) const = default;
};
std::vector<Place> PlacesOf(const World& world) {
    std::vector<Place> places;
    for (Vector2i p; p.y < world.worldSizeY; p.y++)
        for (p.x = 0; p.x < world.worldSizeX; p.x++)
            places.push_back({{world.GetBlockType(p), world.GetBlockBackgroundType(p), world.GetBlockWaterType(p),
                               world.GetBlockWiringType(p)},
                              {}});
    world.ForEachWorldItem([&](Vector2i p, const WorldItem& item) {
        places[std::size_t(p.y * world.worldSizeX + p.x)].record = Describe(item->GetAsBSON());
    });
    return places;
}
std::set<std::string> PlacesIn(const BSONObject& message) {
    std::set<std::string> places;
    for (const std::string& key : message.Keys()) {
        std::string other = key;
        if (key.ends_with('x') || key.ends_with('X')) other.back() = char(key.back() + 1);
        if (const BSONValue* y = other == key ? nullptr : message.Find(other))
            places.insert(Vector2i(message[key].int32Value(), y->int32Value()).ToString());
    }
    return places;
}

std::string WhatIsMissed(Session& session, const BSONObject& request) {
    Room& room = *session.room;
    Account& account = *session.account;
    const Session& onlooker = SendOnlooker(session.server, room);
    const std::string playerId = account.record.playerId;

    Latecomers latecomers(&session.server, playerId);
    const auto places = PlacesOf(room.world);
    room.isChanged = account.isChanged = false;
    std::size_t heard = NewsFor(onlooker).size();
    try {
        const RequestTable::Row* row = RequestTable::Find(request["ID"].stringValue(), request);
        if (row) row->answer(session, request);
    } catch (const std::exception&) {
    }
    if (const std::string missed = latecomers.Missed(); !missed.empty()) return missed;
    if (session.room != &room || (!room.isChanged && !account.isChanged)) return nothingHappened;
    if (room.isChanged && NewsFor(onlooker).size() == heard) return "nobody else hears of what it changes";

    std::set<std::string> told;
    for (std::size_t i = heard; i < NewsFor(onlooker).size(); i++) told.merge(PlacesIn(NewsFor(onlooker)[i]));
    const bool isPet = request.ContainsKey(NetStrings::AIPetID),  // which is told by its number
        isSwitch = std::ranges::count(switches, request["ID"].stringView()) > 0;
    const std::vector<Place> now = PlacesOf(room.world);
    for (std::size_t i = 0; i < now.size() && !isSwitch && !isPet; i++) {
        const std::string p = Vector2i(int(i) % room.world.worldSizeX, int(i) / room.world.worldSizeX).ToString();
        if (now[i] != places[i] && !told.contains(p))
            return fmt::format("the others don't hear what changes in {}: {} {} > {} {}", p,
                               NameOf(places[i].blocks[0]), places[i].record, NameOf(now[i].blocks[0]), now[i].record);
    }

    latecomers = Latecomers(&session.server, playerId);
    const BSONObject world = Written(room), record = Written(account);
    room.isChanged = account.isChanged = false;
    heard = NewsFor(onlooker).size();
    BrindleTime::SetTimeOffset(BrindleTime::Get().AddDays(30), 0, 0);
    session.DoDeeds(std::numeric_limits<double>::max());
    for (const RoomClock* each : Entered<RoomClock>::All()) each->run(room, 1);
    SessionClock::RunAll(session);
    if (const std::string missed = latecomers.Missed(); !missed.empty()) return "a month later " + missed;
    if (session.room != &room) return {};
    const std::string changes = Changes(world, room), own = Changes(record, account);
    if (!changes.empty() && NewsFor(onlooker).size() == heard) return "a month later nobody else hears of " + changes;
    const std::string unmarked = (room.isChanged ? "" : changes) + (account.isChanged ? "" : own);
    if (!unmarked.empty()) return "a month later there is no mark on " + unmarked;
    session.LeaveRoom();  // all goes on without him
    for (const RoomClock* each : Entered<RoomClock>::All()) each->run(room, 1);
    return {};
}
}  // namespace

void Onlooker::Check(Server* server, const std::string& playerId, const BSONObject& request) {
    const std::string id = request["ID"].stringValue();
    Session* session = server && !playerId.empty() ? server->FindSession(playerId) : nullptr;
    if (!session || !session->isInside || std::ranges::count(leftOut, id) > 0) return;
    int& count = looks[id];
    if (count >= enough) return;
    const std::string missed = Imagine([&] { return WhatIsMissed(*session, request); });
    count += missed == nothingHappened ? 1 : enough;
    if (missed != nothingHappened) {
        EXPECT_EQ(missed, "") << "after " << Describe(request);
    }
}
