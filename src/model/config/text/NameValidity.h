// Checks the names that players want for themselves, worlds and clans. The server checks them again.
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

bool IsNameOfTeam(std::string_view text);  // "Admin" and the like, in upper or lower case: nobody else may pose as one

namespace PlayerNameChecker {
inline constexpr int minPlayerNameLength = 2, maxPlayerNameLength = 16;
// Influencers may have a "|" around their names.
NameValidity Validate(std::string_view name, bool allowInfluencerBrackets = false);
std::string GetErrorMessage(NameValidity validity);  // empty for a valid name
}  // namespace PlayerNameChecker

namespace WorldNameChecker {
inline constexpr int minWorldNameLength = 2, maxWorldNameLength = 15;
NameValidity Validate(std::string_view worldName);
NameValidity ValidateEntryPoint(std::string_view id);  // spelled like a world's name, but reserved names are allowed
}  // namespace WorldNameChecker

namespace ClanValidator {
inline constexpr int minClanNameLength = 2, maxClanNameLength = 15, maxClanTagLength = 5, maxClanInfoLength = 120;
NameValidity ValidateClanName(std::string_view clanName);
NameValidity ValidateClanTag(std::string_view tag);
NameValidity ValidateClanInfo(std::string& info);  // removes tags from it
void StripTags(std::string& text);
}  // namespace ClanValidator
