// Helpers for UTF-8 text.
#pragma once
#include <string>
#include <string_view>
#include <vector>

std::string_view Trim(std::string_view text);
std::vector<std::string> Split(std::string_view text, char separator);
std::string Join(const std::vector<std::string>& parts, std::string_view separator);
std::string ReplaceAll(std::string text, std::string_view from, std::string_view to);
// Replaces {0}, {1} … with `values`. These are inserted as they are, as a player may be called "{1}". A number without
// a value is removed.
std::string FillIn(std::string_view text, const std::vector<std::string>& values);
bool Contains(std::string_view text, std::string_view part);
bool EqualsIgnoringCase(std::string_view a, std::string_view b);  // only for ASCII letters

// For Latin, Greek and Cyrillic letters; others stay as they are.
std::string ToUpper(std::string_view text);
std::string ToLower(std::string_view text);

// Returns the character at `position`, and moves that behind it. Each malformed byte gives one U+FFFD.
char32_t NextCharacter(std::string_view text, std::size_t& position);
void AppendCharacter(std::string& text, char32_t character);
std::u32string ToCharacters(std::string_view text);
std::string FromCharacters(std::u32string_view characters);

// The length in UTF-16 units, as the limits for names count it.
int Utf16Length(std::string_view text);
// The text with each malformed byte replaced by U+FFFD.
std::string ToValidUtf8(std::string_view text);
