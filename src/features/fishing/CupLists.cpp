#include "features/fishing/CupLists.h"

#include "base/Log.h"
#include "client/session/MessageReading.h"
#include "model/requests/NetStrings.h"

using MessageReading::Get;

namespace {
bool IsRefused(const BSONObject& message) {
    if (Get(message, NetStrings::Success, false)) return false;
    LogError("No list of the best: {}", Get(message, NetStrings::ErrorReason, std::string("unknown error")));
    return true;
}

// Names and numbers are lists, weights have a key each.
template <class Number>
std::optional<RankedList> Read(const BSONObject& message, const char* names, const char* weights,
                               const std::vector<Number>& numbers, Number RankedList::Row::*number) {
    RankedList list;
    for (const std::string& name : message[names].stringListValue()) {
        const std::size_t i = list.rows.size();
        const BSONValue* weight = message.Find(weights + std::to_string(i));
        if (!weight || i >= numbers.size()) break;
        list.rows.push_back({.name = name, .weight = weight->doubleValue()});
        list.rows.back().*number = numbers[i];
    }
    const bool isWhole =
        list.rows.size() == numbers.size() && list.rows.size() == message[names].stringListValue().size();
    if (isWhole) return list;
    LogError("A list of the best whose parts don't fit together");
    return std::nullopt;
}
}  // namespace

std::optional<RankedList> RankedList::OfCup(const BSONObject& message) {
    using namespace NetStrings;
    if (IsRefused(message)) return std::nullopt;
    auto list = Read(message, fishingTournamentStandingsStringValues, fishingTournamentStandingsDoubleValues,
                     message[fishingTournamentStandingsIntValues].int32ListValue(), &Row::catches);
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
                     message[fishingRecordsLongValues].int64ListValue(), &Row::time);
    if (!list) return list;
    list->own.weight = Get(message, personalRecord, 0.0);
    list->own.time = Get(message, Timestamp, std::int64_t(0));
    return list;
}
