// What two documents differ in, as lines to read: "player/gems: 40 instead of 30".
#pragma once
#include <span>
#include <string>
#include <vector>

#include "model/bson/BSONValue.h"

// What may differ: all whose path holds the text.
struct MeantDifference {
    const char *path, *reason;
};
std::vector<std::string> Differences(const BSONObject& here, const BSONObject& there,
                                     std::span<const MeantDifference> meant);
