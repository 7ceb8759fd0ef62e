// What has changed in all that is kept of a player or a world, as a line that a test can expect:
//     "gems 100 > 70, SoilBlock 0 > 3, pet.hygiene 55 > 90"; of a world "(1,2) None > Sign, (1,2).Text - > Hello"
// Nothing has changed: an empty text. What is missing counts as 0, "false" or "-". A world's places are counted from
// its entrance.
#pragma once
#include "base/Vectors.h"
#include "model/bson/BSONValue.h"

struct ChangesShown {
    bool times = false;     // "VIP - > in 30 days"
    bool counters = false;  // of statistics and achievements
    bool told = false;      // "ann hears HB DB nCo; ben hears DB": the ids of all messages, each once in a row
    bool words = false;     // the same with all that they say: "ann hears RBC(Amt=200)"; times are left out
};

std::string Difference(const BSONObject& before, const BSONObject& after, ChangesShown shown = {});

// All that a message or a record says, but its id and what isn't set: "IK=FishHerringSmall Amt=2". Places are
// counted from there.
std::string InWords(const BSONObject& document, Vector2i from = {});
