// Which special events run, by the calendar.
#include "base/Time.h"
#include "localserver/Happenings.h"
#include "localserver/RequestTable.h"
#include "localserver/Server.h"
#include "localserver/SessionClock.h"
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
        constexpr int weekendHours = 72;  // for events whose length isn't in the calendar
        const DateTime now = BrindleTime::Get();
        for (int i = int(WorldRandomEventType::StPatricks); i < int(WorldRandomEventType::END_OF_THE_ENUM); i++) {
            const auto event = WorldRandomEventType(i);
            const int hours = EventDates::GetEventDurationInHours(event);
            const bool isForced = event == ForcedEvent();
            const DateTime start = isForced ? now : EventDates::GetEventStartDateTime(event);
            if (now < start) continue;
            const DateTime end = hours > 0 && !isForced ? EventDates::GetNextEventEndDateTime(event)
                                                        : start + TimeSpan::FromHours(hours > 0 ? hours : weekendHours);
            if (now >= end) continue;
            types.push_back(i);
            ends.push_back(end.ticks);
        }
    }
};

Message Tell(const RunningEvents& running) {
    Message news("WREU");
    news.Add(NetStrings::WorldRandomEventGetAllActive, running.types).Add(NetStrings::Timestamp, running.ends);
    constexpr auto calendar = WorldFakeRandomEventType::XmasCalendar;
    if (EventDates::IsEventActive(calendar)) news.Add(NetStrings::FakeEventActiveList + std::string("0"), calendar);
    return news;
}

// Rules that clients and server share, such as prices and experience, depend on the running events. So players are also
// told if an event begins while they are in a world or wait for it in the menu, or if they enter a world without
// passing the menu. The auction house's commission is set here, too.
struct EventMemory {
    double nextLookAt = 0;
    RunningEvents running;
};
struct HeardEvents {
    std::optional<std::vector<std::int32_t>> types;
};
void LookAtCalendar(EventMemory& known) {
    constexpr double interval = 0.25;
    const double time = MonotonicSeconds();
    if (time < known.nextLookAt) return;
    known = {.nextLookAt = time + interval};
    auto& now = StaticPlayer::currentWorldRandomEvents;
    auto& ends = StaticPlayer::currentWorldRandomEventEndTimes;
    now.clear(), ends.clear();
    for (const std::int32_t type : known.running.types) now.push_back(WorldRandomEventType(type));
    for (const std::int64_t end : known.running.ends) ends.push_back(DateTime::FromTicks(end));
    const bool isCheap = std::ranges::count(now, WorldRandomEventType::CommissionEvent) > 0;
    ConfigData::auctionCurrentCommission =
        float(isCheap ? ConfigData::auctionCommissionAtEvent : ConfigData::auctionCommission) / 100;
}
void KeepUpToDate(Session& session) {
    auto& known = session.server.Of<EventMemory>();
    LookAtCalendar(known);
    auto& heard = session.Of<HeardEvents>().types;
    const bool listens = session.room ? session.isReady : heard.has_value();
    if (!listens || heard == known.running.types) return;
    heard = known.running.types;
    session.Send(Tell(known.running));
}
const SessionClock calendarClock{KeepUpToDate};

void AnswerRunningEvents(Session& session, const BSONObject& request) {
    if (const BSONValue* event = request.Find("AdWForEventPrize"))
        return PayForVideo(session, WorldRandomEventType(event->int32Value()));
    if (!request.ContainsKey(NetStrings::WorldRandomEventGetAllActive)) return;
    const RunningEvents running;
    session.Send(Tell(running));
    if (session.room) return;
    session.Of<HeardEvents>().types = running.types;
    Happenings::Tell(&Happenings::cameToMenu, session);  // the client asks as soon as it is there
}
const RequestTable ENTRY{{"WREU", AnswerRunningEvents}};
}  // namespace
