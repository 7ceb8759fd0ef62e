// Helpers for UTF-8 text.
#pragma once
#include <string>
#include <string_view>
#include <vector>

std::string_view Trim(std::string_view text);
std::vector<std::string> Split(std::string_view text, char separator);
std::string Join(const std::vector<std::string>& parts, std::string_view separator);
std::string ReplaceAll(std::string text, std::string_view from, std::string_view to);
// `values` in the places {0}, {1} …, where they stand as they are: a player may be called "{1}". A place without a
// value shows nothing.
std::string FillIn(std::string_view text, const std::vector<std::string>& values);
bool Contains(std::string_view text, std::string_view part);
bool EqualsIgnoringCase(std::string_view a, std::string_view b);  // ASCII letters

// Letters of Latin, Greek and Cyrillic change case; others stay.
std::string ToUpper(std::string_view text);
std::string ToLower(std::string_view text);

// One character at `position`, which moves behind it; malformed bytes give U+FFFD, one each.
char32_t NextCharacter(std::string_view text, std::size_t& position);
void AppendCharacter(std::string& text, char32_t character);
std::u32string ToCharacters(std::string_view text);
std::string FromCharacters(std::u32string_view characters);

// The length in UTF-16 units, by which name limits count.
int Utf16Length(std::string_view text);
// The text with every malformed byte replaced.
std::string ToValidUtf8(std::string_view text);
