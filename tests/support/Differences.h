// Shows what has changed in a player's record or a world, as a line that a test can expect:
//     "gems 100 > 70, SoilBlock 0 > 3, pet.hygiene 55 > 90"; of a world "(1,2) None > Sign, (1,2).Text - > Hello"
// If nothing has changed, the text is empty. Missing values count as 0, "false" or "-". Positions in a world are
// relative to its entrance.
#pragma once
#include "base/Vectors.h"
#include "model/bson/BSONValue.h"

struct ChangesShown {
    bool times = false;     // "VIP - > in 30 days"
    bool counters = false;  // of statistics and achievements
    bool told = false;      // "ann hears HB DB nCo; ben hears DB": the ids of all messages, each once in a row
    bool words = false;     // the same with their fields: "ann hears RBC(Amt=200)"; times are left out
};

std::string Difference(const BSONObject& before, const BSONObject& after, ChangesShown shown = {});

// All fields of a message or record that are set, except its id: "IK=FishHerringSmall Amt=2". Positions are relative to
// `from`.
std::string InWords(const BSONObject& document, Vector2i from = {});
