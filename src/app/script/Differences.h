// The differences between two documents, as readable lines: "player/gems: 40 instead of 30".
#pragma once
#include <span>
#include <string>
#include <vector>

#include "model/bson/BSONValue.h"

// A difference that is allowed, in everything whose path contains the text.
struct MeantDifference {
    const char *path, *reason;
};
std::vector<std::string> Differences(const BSONObject& here, const BSONObject& there,
                                     std::span<const MeantDifference> meant);
