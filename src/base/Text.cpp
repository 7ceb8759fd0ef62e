#include "base/Text.h"

#include <algorithm>
#include <cstring>

#include "base/Numbers.h"

namespace {
bool IsBlank(char c) { return c == ' ' || (c >= '\t' && c <= '\r'); }

char AsciiLower(char c) { return c >= 'A' && c <= 'Z' ? char(c + 32) : c; }

// Ranges where the lower case is a fixed distance from the upper case, or where both alternate; in ascending order.
struct CaseRange {
    char32_t first, last;  // upper-case letters
    int distance;          // 1 or -1: both alternate, and the upper-case letters are even or odd
};
constexpr CaseRange caseRanges[] = {
    {'A', 'Z', 32},      {0xC0, 0xD6, 32},    {0xD8, 0xDE, 32},   {0x100, 0x12F, 1},  {0x132, 0x137, 1},
    {0x139, 0x148, -1},  {0x14A, 0x177, 1},   {0x179, 0x17E, -1}, {0x391, 0x3A1, 32}, {0x3A3, 0x3AB, 32},
    {0x400, 0x40F, 80},  {0x410, 0x42F, 32},  {0x460, 0x481, 1},  {0x48A, 0x4BF, 1},  {0x4D0, 0x52F, 1},
    {0x1E00, 0x1E95, 1}, {0x1EA0, 0x1EFF, 1},
};

char32_t Lower(char32_t c) {
    for (const CaseRange& range : caseRanges) {
        if (c < range.first) break;
        if (c > range.last) continue;
        if (range.distance == 1) return c | 1;
        if (range.distance == -1) return c & 1 ? c + 1 : c;
        return c + char32_t(range.distance);
    }
    return c == 0x178 ? 0xFF : c;
}

char32_t Upper(char32_t c) {
    for (const CaseRange& range : caseRanges) {
        if (c < range.first) break;
        if (range.distance == 1) {
            if (c >= range.first && c <= range.last) return c & ~char32_t(1);
        } else if (range.distance == -1) {
            if (c >= range.first && c <= range.last) return c & 1 ? c : c - 1;
        } else if (c >= range.first + char32_t(range.distance) && c <= range.last + char32_t(range.distance)) {
            return c - char32_t(range.distance);
        }
    }
    return c == 0xFF ? 0x178 : c;
}

template <class F>
std::string MapCharacters(std::string_view text, F change) {
    std::string result;
    result.reserve(text.size());
    for (std::size_t at = 0; at < text.size();) AppendCharacter(result, change(NextCharacter(text, at)));
    return result;
}
}  // namespace

std::string_view Trim(std::string_view text) {
    while (!text.empty() && IsBlank(text.front())) text.remove_prefix(1);
    while (!text.empty() && IsBlank(text.back())) text.remove_suffix(1);
    return text;
}

std::vector<std::string> Split(std::string_view text, char separator) {
    std::vector<std::string> parts;
    for (;;) {
        const std::size_t end = text.find(separator);
        parts.emplace_back(text.substr(0, end));
        if (end == std::string_view::npos) return parts;
        text.remove_prefix(end + 1);
    }
}

std::string Join(const std::vector<std::string>& parts, std::string_view separator) {
    std::string result;
    for (std::size_t i = 0; i < parts.size(); i++) {
        if (i) result += separator;
        result += parts[i];
    }
    return result;
}

std::string ReplaceAll(std::string text, std::string_view from, std::string_view to) {
    if (from.empty()) return text;
    for (std::size_t at = text.find(from); at != std::string::npos; at = text.find(from, at + to.size()))
        text.replace(at, from.size(), to);
    return text;
}

std::string FillIn(std::string_view text, const std::vector<std::string>& values) {
    std::string filled;
    for (std::size_t at = 0; at < text.size();) {
        const std::size_t digits = at + 1, end = std::min(text.find_first_not_of("0123456789", digits), text.size());
        if (text[at] != '{' || end == digits || text.substr(end, 1) != "}") {
            filled += text[at++];
            continue;
        }
        const auto place = ParseInt32(text.substr(digits, end - digits));
        if (place && std::size_t(*place) < values.size()) filled += values[std::size_t(*place)];
        at = end + 1;
    }
    return filled;
}
bool Contains(std::string_view text, std::string_view part) { return text.find(part) != std::string_view::npos; }

bool EqualsIgnoringCase(std::string_view a, std::string_view b) {
    return std::equal(a.begin(), a.end(), b.begin(), b.end(),
                      [](char x, char y) { return AsciiLower(x) == AsciiLower(y); });
}

std::string ToUpper(std::string_view text) { return MapCharacters(text, Upper); }
std::string ToLower(std::string_view text) { return MapCharacters(text, Lower); }

char32_t NextCharacter(std::string_view text, std::size_t& position) {
    const auto byte = [&](std::size_t at) { return static_cast<unsigned char>(text[at]); };
    const char32_t first = byte(position++);
    if (first < 0x80) return first;
    const int more = first >= 0xF0 && first < 0xF5   ? 3
                     : first >= 0xE0 && first < 0xF0 ? 2
                     : first >= 0xC2 && first < 0xE0 ? 1
                                                     : 0;
    if (more == 0 || position + std::size_t(more) > text.size()) return 0xFFFD;
    char32_t character = first & (0x3F >> more);
    for (int i = 0; i < more; i++) {
        if ((byte(position + std::size_t(i)) & 0xC0) != 0x80) return 0xFFFD;
        character = character << 6 | (byte(position + std::size_t(i)) & 0x3F);
    }
    constexpr char32_t smallest[] = {0, 0x80, 0x800, 0x10000};
    if (character < smallest[more] || character > 0x10FFFF || (character >= 0xD800 && character < 0xE000))
        return 0xFFFD;
    position += std::size_t(more);
    return character;
}

void AppendCharacter(std::string& text, char32_t c) {
    if (c > 0x10FFFF || (c >= 0xD800 && c < 0xE000)) c = 0xFFFD;
    if (c < 0x80) {
        text += char(c);
    } else if (c < 0x800) {
        text += char(0xC0 | c >> 6);
        text += char(0x80 | (c & 0x3F));
    } else if (c < 0x10000) {
        text += char(0xE0 | c >> 12);
        text += char(0x80 | (c >> 6 & 0x3F));
        text += char(0x80 | (c & 0x3F));
    } else {
        text += char(0xF0 | c >> 18);
        text += char(0x80 | (c >> 12 & 0x3F));
        text += char(0x80 | (c >> 6 & 0x3F));
        text += char(0x80 | (c & 0x3F));
    }
}

std::u32string ToCharacters(std::string_view text) {
    std::u32string characters;
    characters.reserve(text.size());
    for (std::size_t at = 0; at < text.size();) characters += NextCharacter(text, at);
    return characters;
}

std::string FromCharacters(std::u32string_view characters) {
    std::string text;
    for (char32_t c : characters) AppendCharacter(text, c);
    return text;
}

int Utf16Length(std::string_view text) {
    int length = 0;
    for (std::size_t at = 0; at < text.size();) length += NextCharacter(text, at) >= 0x10000 ? 2 : 1;
    return length;
}

// Most texts are ASCII, which this finds out for eight letters at a time.
static bool IsAscii(std::string_view text) {
    constexpr std::uint64_t highBits = 0x8080808080808080u;
    std::size_t at = 0;
    for (std::uint64_t eight; at + sizeof eight <= text.size(); at += sizeof eight) {
        std::memcpy(&eight, text.data() + at, sizeof eight);
        if (eight & highBits) return false;
    }
    return std::all_of(text.begin() + std::ptrdiff_t(at), text.end(), [](char c) { return !(c & 0x80); });
}

std::string ToValidUtf8(std::string_view text) {
    if (IsAscii(text)) return std::string(text);
    return MapCharacters(text, [](char32_t c) { return c; });
}
