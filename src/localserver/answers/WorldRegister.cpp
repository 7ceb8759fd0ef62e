#include "localserver/answers/WorldRegister.h"

#include "base/Log.h"
#include "base/Numbers.h"
#include "localserver/Server.h"
#include "localserver/ServerStart.h"
#include "model/bson/BSONFields.h"
#include "model/items/Locks.h"
#include "model/transport/BrindleTime.h"

namespace {
constexpr const char *registerKind = "register", *settledWeeks = "weeks";
// Each change writes one of these documents, so none may be large.
std::string DocumentOf(const std::string& world) { return Server::PlayerIdOf(world).substr(0, 2); }

std::int32_t DayOf(DateTime time) { return std::int32_t(time.ticks / TimeSpan::ticksPerDay); }

WorldRegister::Entry EntryOf(Server& server, const World& world) {
    WorldRegister::Entry entry{.ratings = world.GetWorldRatingsCount(),
                               .average = double(world.GetWorldRatingsAverage()),
                               .tag = world.currentWorldTag};
    if (const ILockWorld* lock = world.lockWorldDataHelper.get()) {
        entry.owner = lock->playerWhoOwnsLockId;
        entry.ownerName = lock->playerWhoOwnsLockName;
    }
    const KeptDocument* days = world.worldRatings.empty() ? nullptr : server.FindDocument("ratings", world.worldName);
    std::map<std::int32_t, WorldRegister::Score> scores;
    for (const RatingPair& each : world.worldRatings)
        if (const BSONValue* day = days ? days->content.Find(each.userId) : nullptr) {
            WorldRegister::Score& score = scores[DayOf(day->dateTimeValue())];
            score.sum += each.rating;
            score.count++;
        }
    for (const auto& [day, score] : scores) entry.days.insert(entry.days.end(), {day, score.sum, score.count});
    return entry;
}
}  // namespace

void WorldRegister::Entry::Fields(BSONFields& fields) {
    fields("owner", owner)("ownerName", ownerName)("ratings", ratings)("average", average)("tag", tag)("days", days);
}

WorldRegister::Score WorldRegister::Entry::Since(DateTime first) const {
    Score score;
    for (std::size_t i = 0; i + 2 < days.size(); i += 3)
        if (days[i] >= DayOf(first)) score.sum += days[i + 1], score.count += days[i + 2];
    return score;
}

WorldRegister::WorldRegister(Server& server) : server(server) {
    for (int i = 0; i < 256; i++) try {
            const KeptDocument* document = server.FindDocument(registerKind, fmt::format("{:02X}", i));
            if (!document) continue;
            for (const std::string& world : document->content.Keys())
                BSONFields::Reading(document->content)(world, entries[world]);
        } catch (const std::exception&) {
            LogException("reading a part of the register; its worlds will be read again");
        }
    for (const std::string& world : server.KnownWorlds())
        if (!entries.contains(world)) unread.push_back(world);
}

BSONObject WorldRegister::Described(const std::string& world) const {
    const auto found = entries.find(world);
    const Entry entry = found == entries.end() ? Entry() : found->second;
    BSONObject document;
    document.Set("WorldID", world);
    document.Set("WorldName", world);
    document.Set("WorldOwnerID", entry.owner);
    document.Set("WorldOwnerName", entry.ownerName);
    document.Set("RatingAverage", entry.average);
    document.Set("RatingCount", std::int32_t(entry.ratings));
    document.Set("WorldTag", entry.tag);
    return document;
}

const std::vector<WorldRegister::Honour>& WorldRegister::WorldsOfTheWeek() {
    if (!std::exchange(areHonoursOld, false)) return honours;
    struct Best {
        const std::string* world = nullptr;
        int sum = 0;
    };
    std::map<int, Best, std::greater<>> weeks;  // by number, since the calendar's beginning
    for (const auto& [world, entry] : entries)
        for (std::size_t i = 0; i < entry.days.size();) {
            const int week = entry.days[i] / 7;  // day 0 was a Monday
            int sum = 0;
            for (; i + 2 < entry.days.size() && entry.days[i] / 7 == week; i += 3) sum += entry.days[i + 1];
            if (Best& best = weeks[week]; sum > best.sum) best = {&world, sum};
        }
    if (const KeptDocument* settled = server.FindDocument(registerKind, settledWeeks))
        for (const std::string& week : settled->content.Keys())
            if (const auto world = entries.find(settled->content[week].stringValue()); world != entries.end())
                weeks[ParseInt32(week).value_or(0)].world = &world->first;
    honours.clear();
    for (const auto& [week, best] : weeks)
        honours.push_back({*best.world, DateTime::FromTicks(week * 7 * TimeSpan::ticksPerDay)});
    return honours;
}

// A player who rates a world again moves the rating to the new week. So the winners of past weeks are written down.
void WorldRegister::SettleWeeks() {
    const int thisWeek = DayOf(BrindleTime::Get()) / 7;
    if (std::exchange(settledIn, thisWeek) == thisWeek) return;
    for (const Honour& each : WorldsOfTheWeek()) {
        const int week = DayOf(each.monday) / 7;
        KeptDocument& settled = server.Document(registerKind, settledWeeks);
        if (week >= thisWeek || settled.content.ContainsKey(std::to_string(week))) continue;
        settled.content.Set(std::to_string(week), each.world);
        settled.isChanged = true;
    }
}

void WorldRegister::Note(const Room& room) {
    Entry entry = EntryOf(server, room.world);
    const auto known = entries.find(room.id);
    if (known != entries.end() && known->second == entry) return;
    SettleWeeks();
    entries[room.id] = entry;
    areHonoursOld = true;
    KeptDocument& document = server.Document(registerKind, DocumentOf(room.id));
    BSONFields::Writing(document.content)(room.id, entry);
    document.isChanged = true;
}

void WorldRegister::NoteIfChanged(const Room& room) {
    const World& world = room.world;
    const ILockWorld* lock = world.lockWorldDataHelper.get();
    const auto known = entries.find(room.id);
    const bool isSame = known != entries.end() && known->second.tag == world.currentWorldTag &&
                        known->second.ratings == world.GetWorldRatingsCount() &&
                        (lock ? known->second.owner == lock->playerWhoOwnsLockId &&
                                    known->second.ownerName == lock->playerWhoOwnsLockName
                              : known->second.owner.empty());
    if (!isSame) Note(room);
}

void WorldRegister::ReadOneMore() {
    constexpr double pause = 0.05;
    if (unread.empty() || MonotonicSeconds() < lastRead + pause) return;
    lastRead = MonotonicSeconds();
    const std::string world = unread.back();
    unread.pop_back();
    if (!entries.contains(world)) try {
            Note(*server.ReadRoom(world));
        } catch (const std::exception&) {
            LogException("reading the world " + world);
        }
}

namespace {
const RoomClock ENTRY{[](Room& room, double) {
    if (room.Kept::kind != Room::kind) return;
    WorldRegister& worlds = room.players[0]->server.Of<WorldRegister>();
    worlds.NoteIfChanged(room);
    worlds.ReadOneMore();
}};
const ServerStart ENTRY{[](Server& server) { server.Of<WorldRegister>(); }};
}  // namespace
