// Whether a name that a player wants for himself, a world or a clan can be had. The server checks again.
#pragma once
#include <cstdint>
#include <string>
#include <string_view>

enum class NameValidity : std::uint8_t {
    Ok,
    IsNull,
    TooShort,
    TooLong,
    ContainsIllegalChars,
    Banned,
    NotValid,
    ReservedName,
    MaxChangeReached
};

bool IsNameOfTeam(std::string_view text);  // "Admin", however it is spelled: nobody else may pass for one

namespace PlayerNameChecker {
inline constexpr int minPlayerNameLength = 2, maxPlayerNameLength = 16;
// The team's friends in other media may carry a "|" around their names.
NameValidity Validate(std::string_view name, bool allowInfluencerBrackets = false);
std::string GetErrorMessage(NameValidity validity);  // empty for a name that can be had
}  // namespace PlayerNameChecker

namespace WorldNameChecker {
inline constexpr int minWorldNameLength = 2, maxWorldNameLength = 15;
NameValidity Validate(std::string_view worldName);
NameValidity ValidateEntryPoint(std::string_view id);  // spelled like a world, but any name is free
}  // namespace WorldNameChecker

namespace ClanValidator {
inline constexpr int minClanNameLength = 2, maxClanNameLength = 15, maxClanTagLength = 5, maxClanInfoLength = 120;
NameValidity ValidateClanName(std::string_view clanName);
NameValidity ValidateClanTag(std::string_view tag);
NameValidity ValidateClanInfo(std::string& info);  // takes the tags out of it
void StripTags(std::string& text);
}  // namespace ClanValidator
