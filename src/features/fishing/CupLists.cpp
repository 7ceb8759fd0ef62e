#include "features/fishing/CupLists.h"

#include "base/Log.h"
#include "client/session/MessageReading.h"
#include "model/requests/NetStrings.h"

using MessageReading::Get;

namespace {
bool IsRefused(const BSONObject& message) {
    if (Get(message, NetStrings::Success, false)) return false;
    LogError("the fishing leaderboard couldn't be loaded: {}",
             Get(message, NetStrings::ErrorReason, std::string("unknown error")));
    return true;
}

// Names and numbers are lists, but each weight has its own key. If nobody is ranked, any of them may be missing.
template <class Number>
std::optional<RankedList> Read(const BSONObject& message, const char* names, const char* weights,
                               const std::vector<Number>& numbers, Number RankedList::Row::*number) {
    RankedList list;
    const auto players = Get(message, names, std::vector<std::string>());
    for (const std::string& name : players) {
        const std::size_t i = list.rows.size();
        const BSONValue* weight = message.Find(weights + std::to_string(i));
        if (!weight || i >= numbers.size()) break;
        list.rows.push_back({.name = name, .weight = weight->doubleValue()});
        list.rows.back().*number = numbers[i];
    }
    if (list.rows.size() == numbers.size() && list.rows.size() == players.size()) return list;
    LogError("the parts of a fishing leaderboard have different lengths");
    return std::nullopt;
}
}  // namespace

std::optional<RankedList> RankedList::OfCup(const BSONObject& message) {
    using namespace NetStrings;
    if (IsRefused(message)) return std::nullopt;
    auto list = Read(message, fishingTournamentStandingsStringValues, fishingTournamentStandingsDoubleValues,
                     Get(message, fishingTournamentStandingsIntValues, std::vector<std::int32_t>()), &Row::catches);
    if (!list) return list;
    list->ownPlace = Get(message, fishingTournamentStanding, -1);
    list->own.weight = Get(message, fishingTournamentTotalWeight, 0.0);
    list->own.catches = Get(message, fishingTournamentTotalCatches, 0);
    return list;
}

std::optional<RankedList> RankedList::OfSpecies(const BSONObject& message) {
    using namespace NetStrings;
    if (IsRefused(message)) return std::nullopt;
    auto list = Read(message, fishingRecordsStringValues, fishingRecordsDoubleValues,
                     Get(message, fishingRecordsLongValues, std::vector<std::int64_t>()), &Row::time);
    if (!list) return list;
    list->own.weight = Get(message, personalRecord, 0.0);
    list->own.time = Get(message, Timestamp, std::int64_t(0));
    return list;
}
