#include "model/config/text/NameValidity.h"

#include <algorithm>

#include "base/Text.h"
#include "model/config/rules/WorldTypes.h"
#include "model/config/text/ProfanityFilter.h"
#include "model/config/text/TextManager.h"

namespace {
constexpr std::string_view teamNames[] = {"MOD",   "M0D",   "MODS",  "M0DS",  "DEV",   "D£V",   "DEVS",  "D£VS",
                                          "ADMIN", "STAFF", "ADM1N", "ADMLN", "ADM!N", "ADM|N", "@DMIN", "@DM1N",
                                          "@DMLN", "@DM!N", "@DM|N", "4DMIN", "4DM1N", "4DMLN", "4DM!N", "4DM|N",
                                          "$TAFF", "ST4FF", "$T4FF", "§TAFF", "§T4FF"};

bool ConsistsOf(std::string_view text, std::u32string_view characters) {
    const std::u32string all = ToCharacters(text);
    return all.find_first_not_of(characters) == std::u32string::npos;
}

NameValidity ValidateLength(std::string_view text, int least, int most) {
    const int length = Utf16Length(text);
    return length == 0      ? NameValidity::IsNull
           : length < least ? NameValidity::TooShort
           : length > most  ? NameValidity::TooLong
                            : NameValidity::Ok;
}

// Names of players and worlds: letters and a few signs, and after the first character also digits and dashes.
constexpr std::u32string_view firstCharacters = U"ABCDEFGHIJKLMNOPQRSTUVWXYZ_^{}[]", laterCharacters = U"0123456789-";
bool IsSpelledLikeName(std::string_view name, std::u32string_view more = {}) {
    const std::u32string first = std::u32string(firstCharacters) + std::u32string(more);
    return ConsistsOf(name.substr(0, 1), first) && ConsistsOf(name, first + std::u32string(laterCharacters));
}

NameValidity ValidateClanText(std::string_view text) {
    if (!ConsistsOf(ToUpper(text), U"ABCDEFGHIJKLMNOPQRSTUVWXYZ0123456789 []_^{}§!@#£$&)(=?+~*-"))
        return NameValidity::ContainsIllegalChars;
    return ProfanityFilter::Validate(text) ? NameValidity::Ok : NameValidity::Banned;
}
}  // namespace

bool IsNameOfTeam(std::string_view text) {
    return std::find(std::begin(teamNames), std::end(teamNames), ToUpper(text)) != std::end(teamNames);
}

NameValidity PlayerNameChecker::Validate(std::string_view playerName, bool allowInfluencerBrackets) {
    const NameValidity length = ValidateLength(playerName, minPlayerNameLength, maxPlayerNameLength);
    if (length != NameValidity::Ok) return length;
    const std::string name = ToUpper(playerName);
    if (!IsSpelledLikeName(name, allowInfluencerBrackets ? U"|" : U"")) return NameValidity::ContainsIllegalChars;
    return ProfanityFilter::Validate(name) ? NameValidity::Ok : NameValidity::Banned;
}

std::string PlayerNameChecker::GetErrorMessage(NameValidity validity) {
    const auto withLimit = [](const char* key, const char* limitKey, int limit) {
        const std::string text = Text(limitKey, {std::to_string(limit)});
        return Text(key) + " (" + ToLower(text) + ").";
    };
    switch (validity) {
        case NameValidity::IsNull: return Text("USENAME_EMPTY");
        case NameValidity::TooShort: return withLimit("USERNAME_TOO_SHORT", "MIN_X_CHARACTERS", minPlayerNameLength);
        case NameValidity::TooLong: return withLimit("USERNAME_TOO_LONG", "MAX_X_CHARACTERS", maxPlayerNameLength);
        case NameValidity::ContainsIllegalChars: return Text("USERNAME_CONTAINS_ILLEGAL");
        case NameValidity::Banned: return Text("USENAME_NOT_ALLOWED");
        default: return "";
    }
}

NameValidity WorldNameChecker::Validate(std::string_view worldName) {
    if (worldName.empty()) return NameValidity::TooShort;
    const NameValidity length = ValidateLength(worldName, minWorldNameLength, maxWorldNameLength);
    if (length != NameValidity::Ok) return length;
    const std::string name = ToUpper(worldName);
    if (!IsSpelledLikeName(name)) return NameValidity::ContainsIllegalChars;
    if (!ProfanityFilter::Validate(name)) return NameValidity::Banned;

    if (Contains(name, "DYNAMIC_") || Contains(name, "PRIVATE__") || name == "SAECULUM") return NameValidity::NotValid;
    for (const WorldType type :
         {WorldType::Tutorial, WorldType::Tutorial2, WorldType::HalloweenTower, WorldType::NetherWorld,
          WorldType::DeepNether, WorldType::SecretBaseLaboratory, WorldType::GeneratedMine, WorldType::JetRace})
        if (name == ConfigData::GetWorldNameFromWorldType(type)) return NameValidity::NotValid;
    if (!name.starts_with("LOUNGE_")) return NameValidity::Ok;
    for (const std::string_view language : TextManager::loungeWorldExtensions)
        if (std::string_view(name).substr(7).starts_with(language)) return NameValidity::Ok;
    return NameValidity::NotValid;
}

NameValidity WorldNameChecker::ValidateEntryPoint(std::string_view id) {
    const NameValidity validity = Validate(id);
    return validity == NameValidity::NotValid ? NameValidity::Ok : validity;
}

NameValidity ClanValidator::ValidateClanName(std::string_view clanName) {
    const NameValidity length = ValidateLength(clanName, minClanNameLength, maxClanNameLength);
    return length == NameValidity::Ok ? ValidateClanText(clanName) : length;
}

NameValidity ClanValidator::ValidateClanTag(std::string_view tag) {
    const NameValidity length = ValidateLength(tag, minClanNameLength, maxClanTagLength);
    if (length != NameValidity::Ok) return length;
    return IsNameOfTeam(tag) ? NameValidity::NotValid : ValidateClanText(tag);
}

NameValidity ClanValidator::ValidateClanInfo(std::string& info) {
    if (Utf16Length(info) > maxClanInfoLength) return NameValidity::TooLong;
    StripTags(info);
    return ProfanityFilter::Validate(info) ? NameValidity::Ok : NameValidity::Banned;
}

// Searches from the end, so that text between nested tags is kept.
void ClanValidator::StripTags(std::string& text) {
    for (std::size_t end = text.size(); end-- > 0;) {
        if (text[end] != '>') continue;
        const std::size_t start = text.rfind('<', end);
        if (start == std::string::npos) return;
        text.erase(start, end - start + 1);
        end = start;
    }
}
