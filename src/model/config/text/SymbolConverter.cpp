#include "model/config/text/SymbolConverter.h"

#include <algorithm>
#include <charconv>
#include <fmt/format.h>
#include <optional>

#include "base/Log.h"
#include "base/Text.h"

namespace {
constexpr std::string_view tagStart = "<sprite=\"emj\" name=\"", tagEnd = "\">";
constexpr char32_t variationSelector = 0xFE0F, zeroWidthSpace = 0x200B;

struct Span {
    char32_t first, last;
};
template <std::size_t count>
bool IsIn(const Span (&spans)[count], char32_t character) {
    return std::any_of(std::begin(spans), std::end(spans),
                       [&](const Span& span) { return span.first <= character && character <= span.last; });
}
constexpr Span flagLetters[] = {{0x1F1E6, 0x1F1FF}};
constexpr Span skinTones[] = {{0x1F3FB, 0x1F3FF}};
constexpr Span withSkinTones[] = {{0x1F385, 0x1F385}, {0x1F3C2, 0x1F3C4}, {0x1F3C8, 0x1F3C8}, {0x1F3CA, 0x1F3CB},
                                  {0x1F442, 0x1F443}, {0x1F446, 0x1F450}, {0x1F466, 0x1F487}, {0x1F4AA, 0x1F4AA},
                                  {0x1F575, 0x1F575}, {0x1F590, 0x1F596}, {0x1F63A, 0x1F63A}, {0x1F645, 0x1F647},
                                  {0x1F64B, 0x1F64F}, {0x1F6B4, 0x1F6B6}, {0x1F6C0, 0x1F6C0}, {0x1F918, 0x1F918}};
// The symbols among the older characters, apart from a few that belong to ordinary writing.
constexpr Span symbols[] = {{0x2100, 0x27FF}, {0x2900, 0x297F}, {0x2B05, 0x2BFF}};
constexpr std::u32string_view writing = U"■□◇○●☆♡♤♧";

bool IsPair(char32_t first, char32_t second) {
    return (IsIn(flagLetters, first) && IsIn(flagLetters, second)) ||
           (IsIn(withSkinTones, first) && IsIn(skinTones, second));
}
bool IsSymbol(char32_t character) {
    return character > 0xFFFF || (IsIn(symbols, character) && writing.find(character) == std::u32string_view::npos);
}

std::size_t FindTag(std::string_view text, std::size_t from) {
    for (std::size_t at = text.find('<', from); at != std::string_view::npos; at = text.find('<', at + 1))
        if (EqualsIgnoringCase(text.substr(at, tagStart.size()), tagStart)) return at;
    return std::string_view::npos;
}

// The characters of a tag's name. Parts that aren't numbers are skipped; a number without a character is an error.
std::optional<std::string> NamedCharacters(std::string_view name) {
    std::string characters;
    for (const std::string& part : Split(name, '-')) {
        const std::string_view digits = Trim(part);
        std::uint32_t number = 0;
        const auto [end, error] = std::from_chars(digits.data(), digits.data() + digits.size(), number, 16);
        if (digits.empty() || error == std::errc::invalid_argument || end != digits.data() + digits.size()) continue;
        if (error != std::errc() || number > 0x10FFFF || (number >= 0xD800 && number <= 0xDFFF)) return std::nullopt;
        AppendCharacter(characters, number);
    }
    return characters;
}
}  // namespace

std::string SymbolConverter::ConvertSymbolsToSpriteTags(std::string_view text) {
    const std::u32string characters = ToCharacters(text);
    std::string converted;
    for (std::size_t i = 0; i < characters.size(); i++) {
        const char32_t character = characters[i], next = i + 1 < characters.size() ? characters[i + 1] : 0;
        if (IsPair(character, next)) {
            converted += fmt::format("{}{:x}-{:x}{}", tagStart, std::uint32_t(character), std::uint32_t(next), tagEnd);
            i++;
            continue;
        }
        if (IsSymbol(character))
            converted += fmt::format("{}{:x}{}", tagStart, std::uint32_t(character), tagEnd);
        else
            AppendCharacter(converted, character);
        if (character >= 0x20E3 && character <= 0xFFFF && next == variationSelector) i++;
    }
    return converted;
}

std::string SymbolConverter::ConvertSpriteTagsToSymbols(std::string_view text) {
    std::string converted;
    std::size_t from = 0;
    for (std::size_t at; (at = FindTag(text, from)) != std::string_view::npos;) {
        converted += text.substr(from, at - from);
        from = at + tagStart.size();
        if (from == text.size()) return converted;  // cut off after its start
        const std::size_t end = text.find(tagEnd, from);
        const auto named =
            end == std::string_view::npos ? std::nullopt : NamedCharacters(text.substr(from, end - from));
        if (!named) {
            LogError("a text has a broken symbol: {}", text.substr(at, 60));
            return "";
        }
        converted += *named;
        from = end + tagEnd.size();
        std::size_t behind = from;
        if (from < text.size() && NextCharacter(text, behind) == zeroWidthSpace) from = behind;
    }
    return converted + std::string(text.substr(from));
}
