// Small records of a world: ratings, race results, events, and its summary in lists.
#pragma once
#include <limits>

#include "model/bson/BSONValue.h"
#include "model/world/WorldEnums.h"

// One player's rating; 1 to 5 count.
struct RatingPair {
    std::string userId;
    std::int32_t rating = 0;

    RatingPair() = default;
    explicit RatingPair(const BSONObject& document);
    BSONObject GetAsBSON() const;
};

// One player's race result.
struct ScorePair {
    std::string userId;
    double raceTimeInMilliseconds = std::numeric_limits<double>::max();
    std::int32_t deaths = -1;

    ScorePair() = default;
    explicit ScorePair(const BSONObject& document);
    BSONObject GetAsBSON() const;
};

// An event that the server may run in this world.
struct WorldRandomEventData {
    WorldRandomEventType eventType = WorldRandomEventType::Unknown;
    DateTime nextStartTime;
    bool currentlyRunning = false;

    WorldRandomEventData();
    explicit WorldRandomEventData(const BSONObject& document);
    BSONObject GetAsBSON() const;
};

// A world's entry in a list.
struct WorldBasicInfo {
    std::string worldId = "-", worldName = "-", worldOwnerId = "-", worldOwnerName = "-";
    float ratingAverage = 0;
    std::int32_t ratingCount = 0;
    WorldTag worldTag = WorldTag::None;
    DateTime worldOfTheWeekDate;

    void ReadDataFromBSON(const BSONObject& document);
};
