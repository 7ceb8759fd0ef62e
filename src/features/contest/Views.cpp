#include "features/contest/Views.h"

#include "model/data/EventDates.h"
#include "model/player/BestSetEntryData.h"
#include "model/player/PlayerData.h"
#include "model/transport/BrindleTime.h"

namespace {
constexpr auto contest = WorldFakeRandomEventType::TheBestSet;
}  // namespace

ContestView ChooseContestView(const PlayerData& player) {
    const std::int64_t start = EventDates::GetTheBestSetStartTime(false).ticks,
                       lastVote = player.bestSetLastVoteTimeTicks;
    const bool hasEntry = player.myBestSetEntry != nullptr;
    // The last contest's result comes first.
    if ((lastVote > 0 && lastVote < start) || (hasEntry && player.myBestSetEntry->entryTicks < start))
        return ContestView::ResultWanted;
    if (EventDates::IsEventActive(contest)) {
        if (EventDates::IsTheBestSetEntryPhaseRunning()) return hasEntry ? ContestView::Entered : ContestView::Edit;
        return player.HasBestSetVotesLeftToday() ? ContestView::Vote : ContestView::OutOfVotes;
    }
    return player.lastKnownBestSetWinner ? ContestView::NoContest : ContestView::WinnerWanted;
}

DateTime EndOfContestView(ContestView view) {
    const DateTime start = EventDates::GetTheBestSetStartTime(false), midnight = BrindleTime::Get().Date().AddDays(1);
    switch (view) {
        case ContestView::NoContest: return EventDates::GetTheBestSetStartTime(true);
        case ContestView::Edit:
        case ContestView::Entered: return start + TimeSpan::FromHours(EventDates::contestEntryHours);
        case ContestView::Vote: return EventDates::GetNextEventEndDateTime(contest);
        case ContestView::OutOfVotes: return std::min(midnight, EventDates::GetNextEventEndDateTime(contest));
        default: return DateTime::MaxValue();
    }
}
