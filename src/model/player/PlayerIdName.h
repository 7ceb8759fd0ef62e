// Players' ids and names as one text, "id;NAME", as used in locks and lists.
#pragma once
#include <string>
#include <string_view>

#include "base/Text.h"

struct PlayerIdName {
    std::string playerId, playerName;
};

namespace PlayerIdNameHelper {
inline constexpr char splitChar = ';';

inline std::string CombineIdAndName(std::string_view id, std::string_view name) {
    return std::string(id) + splitChar + std::string(name);
}
constexpr std::string_view GetPlayerIdFromCombined(std::string_view combined) {
    return combined.substr(0, combined.find(splitChar));
}
constexpr std::string_view GetPlayerNameFromCombined(std::string_view combined) {
    const std::size_t split = combined.find(splitChar);
    if (split == std::string_view::npos) return {};
    const std::string_view rest = combined.substr(split + 1);
    return rest.substr(0, rest.find(splitChar));
}
// The order of names in lists of players: capitals only matter between names that are otherwise the same.
inline bool ComesBefore(std::string_view name, std::string_view other) {
    const std::string small = ToLower(name), otherSmall = ToLower(other);
    return small != otherSmall ? small < otherSmall : name < other;
}
}  // namespace PlayerIdNameHelper
