// Rankings as the server sends them, for a species or for a cup. The first one leads.
#pragma once
#include <optional>
#include <string>
#include <vector>

class BSONObject;

struct RankedList {
    struct Row {
        std::string name;
        double weight = 0;      // in pounds
        int catches = 0;        // in a cup
        std::int64_t time = 0;  // of a record, in ticks
    };
    std::vector<Row> rows;
    Row own;  // without a weight if the player has caught nothing
    int ownPlace = -1;

    static std::optional<RankedList> OfCup(const BSONObject& message);  // nothing if it was refused or is faulty
    static std::optional<RankedList> OfSpecies(const BSONObject& message);
};
