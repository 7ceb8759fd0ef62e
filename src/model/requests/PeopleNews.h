// Tells the others in a world that a player has left.
#pragma once
#include "model/bson/BSONFields.h"
#include "model/requests/NetStrings.h"

struct DepartureNews {
    static constexpr const char* id = "PL";
    enum How : std::int32_t { SentAway, Banned, BannedFromGame, ByThemselves };
    std::string who;
    How how = ByThemselves;
    void Fields(BSONFields& fields) { fields("U", who)(NetStrings::IndexKey, how); }
};
