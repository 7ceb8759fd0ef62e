// Which special events run, by the calendar.
#include "localserver/RequestTable.h"
#include "localserver/Room.h"
#include "localserver/Session.h"
#include "localserver/answers/WorldEvents.h"
#include "model/config/Economy.h"
#include "model/data/EventDates.h"
#include "model/player/StaticPlayer.h"
#include "model/requests/Message.h"
#include "model/transport/BrindleTime.h"

namespace {
struct RunningEvents {
    std::vector<std::int32_t> types;
    std::vector<std::int64_t> ends;

    RunningEvents() {
        constexpr int weekendHours = 72;  // of events whose length no calendar knows
        const DateTime now = BrindleTime::Get();
        for (int i = int(WorldRandomEventType::StPatricks); i < int(WorldRandomEventType::END_OF_THE_ENUM); i++) {
            const auto event = WorldRandomEventType(i);
            const int hours = EventDates::GetEventDurationInHours(event);
            const DateTime start = event == ForcedEvent() ? now : EventDates::GetEventStartDateTime(event);
            const DateTime end = start + TimeSpan::FromHours(hours > 0 ? hours : weekendHours);
            if (now < start || now >= end) continue;
            types.push_back(i);
            ends.push_back(end.ticks);
        }
    }
};

// Rules that clients and server share ask what runs; clients hear of it in their menu. The auction house has its share
// from the server.
struct Memory {
    double left = 0;  // seconds, until it is looked up again
};
void Remember(Room& room, double seconds) {
    constexpr double interval = 10;
    double& left = room.Of<Memory>().left;
    if ((left -= seconds) > 0) return;
    left = interval;
    std::vector<WorldRandomEventType> running;
    for (const std::int32_t type : RunningEvents().types) running.push_back(WorldRandomEventType(type));
    const bool isCheap = std::ranges::count(running, WorldRandomEventType::CommissionEvent) > 0;
    ConfigData::auctionCurrentCommission = isCheap ? 0.07f : 0.1f;
    StaticPlayer::currentWorldRandomEvents = std::move(running);
}
const RoomClock clock{Remember};

void AnswerRunningEvents(Session& session, const BSONObject& request) {
    if (const BSONValue* event = request.Find("AdWForEventPrize"))
        return PayForVideo(session, WorldRandomEventType(event->int32Value()));
    if (!request.ContainsKey(NetStrings::WorldRandomEventGetAllActive)) return;
    const RunningEvents running;
    BSONObject answer = Message("WREU")
                            .Add(NetStrings::WorldRandomEventGetAllActive, running.types)
                            .Add(NetStrings::Timestamp, running.ends)
                            .Document();
    constexpr auto calendar = WorldFakeRandomEventType::XmasCalendar;
    if (EventDates::IsEventActive(calendar))
        answer.Set(NetStrings::FakeEventActiveList + std::string("0"), int(calendar));
    session.Send(answer);
}
const RequestTable ENTRY{{"WREU", AnswerRunningEvents}};
}  // namespace
