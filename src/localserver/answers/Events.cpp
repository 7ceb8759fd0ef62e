// Which special events run, by the calendar.
#include "localserver/RequestTable.h"
#include "localserver/Session.h"
#include "localserver/answers/WorldEvents.h"
#include "model/data/EventDates.h"
#include "model/requests/Message.h"
#include "model/transport/BrindleTime.h"

namespace {
void AnswerRunningEvents(Session& session, const BSONObject& request) {
    constexpr int weekendHours = 72;  // of events whose length no calendar knows
    if (const BSONValue* event = request.Find("AdWForEventPrize"))
        return PayForVideo(session, WorldRandomEventType(event->int32Value()));
    if (!request.ContainsKey(NetStrings::WorldRandomEventGetAllActive)) return;
    std::vector<std::int32_t> running;
    std::vector<std::int64_t> ends;
    const DateTime now = BrindleTime::Get();
    for (int i = int(WorldRandomEventType::StPatricks); i < int(WorldRandomEventType::END_OF_THE_ENUM); i++) {
        const auto event = WorldRandomEventType(i);
        const DateTime start = EventDates::GetEventStartDateTime(event);
        const int hours = EventDates::GetEventDurationInHours(event);
        const DateTime end = start + TimeSpan::FromHours(hours > 0 ? hours : weekendHours);
        if (now < start || now >= end) continue;
        running.push_back(i);
        ends.push_back(end.ticks);
    }
    BSONObject answer = Message("WREU")
                            .Add(NetStrings::WorldRandomEventGetAllActive, running)
                            .Add(NetStrings::Timestamp, ends)
                            .Document();
    constexpr auto calendar = WorldFakeRandomEventType::XmasCalendar;
    if (EventDates::IsEventActive(calendar))
        answer.Set(NetStrings::FakeEventActiveList + std::string("0"), int(calendar));
    session.Send(answer);
}
const RequestTable ENTRY{{"WREU", AnswerRunningEvents}};
}  // namespace
