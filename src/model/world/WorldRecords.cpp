#include "model/world/WorldRecords.h"

#include "base/Text.h"
#include "model/bson/BSONFields.h"
#include "model/config/rules/WorldTypes.h"
#include "model/transport/BrindleTime.h"

namespace {
void Fields(BSONFields& fields, RatingPair& pair) { fields("U", pair.userId)("R", pair.rating); }
void Fields(BSONFields& fields, ScorePair& pair) {
    fields("U", pair.userId)("T", pair.raceTimeInMilliseconds)("D", pair.deaths);
}
void Fields(BSONFields& fields, WorldRandomEventData& event) {
    fields("EventType", event.eventType)("NextStartTime", event.nextStartTime)("CurrentlyRunning",
                                                                               event.currentlyRunning);
}

// One list of keys serves reading and writing.
template <class Record>
void Read(Record& record, const BSONObject& document) {
    BSONFields fields = BSONFields::Reading(document);
    Fields(fields, record);
}
template <class Record>
BSONObject Write(const Record& record) {
    BSONObject document;
    BSONFields fields = BSONFields::Writing(document);
    Record copy = record;
    Fields(fields, copy);
    return document;
}
}  // namespace

RatingPair::RatingPair(const BSONObject& document) {
    Read(*this, document);
    rating &= 0xFF;
}
BSONObject RatingPair::GetAsBSON() const { return Write(*this); }

ScorePair::ScorePair(const BSONObject& document) { Read(*this, document); }
BSONObject ScorePair::GetAsBSON() const { return Write(*this); }

WorldRandomEventData::WorldRandomEventData() : nextStartTime(BrindleTime::Get()) {}
WorldRandomEventData::WorldRandomEventData(const BSONObject& document) : WorldRandomEventData() {
    Read(*this, document);
}
BSONObject WorldRandomEventData::GetAsBSON() const { return Write(*this); }

void WorldBasicInfo::ReadDataFromBSON(const BSONObject& document) {
    BSONFields fields = BSONFields::Reading(document);
    fields("WorldID", worldId)("WorldName", worldName)("WorldOwnerID", worldOwnerId)("WorldOwnerName", worldOwnerName);
    fields("RatingAverage", ratingAverage)("RatingCount", ratingCount)("WorldTag", worldTag);
    fields("WorldOfTheWeekDate", worldOfTheWeekDate);
    worldName = ToUpper(worldName);
    if (ConfigData::IsDynamicWorld(worldId)) worldTag = WorldTag::DynamicWorld;
}
