#include "model/config/text/AccountRules.h"

#include <algorithm>

#include "base/Text.h"
#include "model/config/text/TextManager.h"

namespace {
// The most common passwords: no password may begin with one of them.
constexpr std::string_view forbiddenPasswords[] = {
    "test",     "sunshine", "iloveyou",   "princess",   "admin",      "welcome",  "abc123",   "football", "monkey",
    "charlie",  "donald",   "aa123456",   "whatever",   "dragon",     "letmein",  "login",    "starwars", "passw0rd",
    "master",   "freedom",  "hello",      "trustno1",   "flower",     "baseball", "superman", "batman",   "ninja",
    "shadow",   "qwerty",   "123456",     "111111",     "222222",     "333333",   "444444",   "555555",   "666666",
    "777777",   "888888",   "999999",     "000000",     "123123",     "9876543",  "mynoob",   "123321",   "18atcskd2w",
    "1q2w3e4r", "654321",   "3rjs1la7qe", "google",     "1q2w3e4r5t", "123qwe",   "zxcvbnm",  "1q2w3e",   "pass",
    "salasana", "senha",    "wachtwoord", "contrasena", "motdepasse", "haslo",    "lösenord", "paro",     "player"};
constexpr std::string_view passwordCantContain[] = {"subject", "password", "salasana"};

bool IsLetter(char c) { return (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z'); }
bool IsDigit(char c) { return c >= '0' && c <= '9'; }

bool IsLocalPart(std::string_view part) {
    constexpr std::string_view signs = "!#$%&'*+-/=?^_`{|}~";
    return !part.empty() && std::ranges::all_of(part, [&](char c) {
        return IsLetter(c) || IsDigit(c) || signs.find(c) != std::string_view::npos;
    });
}
bool IsDomainLabel(std::string_view label) {
    return !label.empty() && label.size() <= 63 && IsLetter(label.front()) && label.back() != '-' &&
           std::ranges::all_of(label, [](char c) { return IsLetter(c) || IsDigit(c) || c == '-'; });
}
}  // namespace

NameValidity PasswordChecker::Validate(std::string_view password, std::string_view playerName) {
    const int length = Utf16Length(password);
    if (length == 0) return NameValidity::IsNull;
    if (length < minPasswordLength) return NameValidity::TooShort;
    if (length > maxPasswordLength) return NameValidity::TooLong;
    const bool isPlain = std::ranges::all_of(password, [](char c) {  // letters, digits and the characters between them
        return (c >= '.' && c <= '_') || (c >= 'a' && c <= 'z') || c == '!' || c == '#' || c == '$';
    });
    if (!isPlain) return NameValidity::ContainsIllegalChars;
    if (!playerName.empty() && Contains(ToLower(password), ToLower(playerName))) return NameValidity::ReservedName;
    return IsPasswordRareEnough(password) ? NameValidity::Ok : NameValidity::Banned;
}

bool PasswordChecker::IsPasswordRareEnough(std::string_view password) {
    const std::string lower = ToLower(password);
    return std::ranges::none_of(forbiddenPasswords, [&](std::string_view each) { return lower.starts_with(each); }) &&
           std::ranges::none_of(passwordCantContain, [&](std::string_view each) { return Contains(lower, each); });
}

std::string PasswordChecker::GetErrorMessage(NameValidity validity) {
    const auto withLimit = [](const char* key, const char* limitKey, int limit) {
        return Text(key) + " (" + ToLower(Text(limitKey, {std::to_string(limit)})) + ").";
    };
    switch (validity) {
        case NameValidity::IsNull: return Text("PASSWORD_REQUIRED");
        case NameValidity::TooShort: return withLimit("PASSWORD_TOO_SHORT", "MIN_X_CHARACTERS", minPasswordLength);
        case NameValidity::TooLong: return withLimit("PASSWORD_TOO_LONG", "MAX_X_CHARACTERS", maxPasswordLength);
        case NameValidity::ContainsIllegalChars: return Text("PASSWORD_CONTAINS_ILLEGAL");
        case NameValidity::Banned: return Text("PASSWORD_TOO_EASY");
        case NameValidity::ReservedName: return Text("PASSWORD_YOUR_NAME");
        default: return "";
    }
}

bool EmailChecker::IsValidEmail(std::string_view address) {
    const std::size_t at = address.find('@');
    if (at == std::string_view::npos || address.size() > 256 || at > 64) return false;
    const std::vector<std::string> names = Split(address.substr(0, at), '.'),
                                   domain = Split(address.substr(at + 1), '.');
    return domain.size() > 1 && std::ranges::all_of(names, IsLocalPart) && std::ranges::all_of(domain, IsDomainLabel);
}
