#include "model/config/text/CleanText.h"

#include <algorithm>
#include <array>
#include <span>

#include "base/Log.h"
#include "base/Numbers.h"
#include "base/TagNames.h"
#include "base/Text.h"
#include "model/config/Limits.h"
#include "model/config/text/ProfanityFilter.h"
#include "model/config/text/SymbolConverter.h"

namespace {
constexpr std::array<std::string_view, 18> unwelcomeTags{
    "cspace", "font", "indent", "line-height", "line-indent", "link",  "margin", "mspace", "noparse",
    "page",   "pos",  "space",  "style",       "voffset",     "width", "sub",    "sup",    "scale"};

struct Rules {
    std::size_t unwelcome;  // how many of the tags above are removed
    bool ignoresCase, refusesAnimations;
    int leastSize = 9, mostSize = 36;  // of letters
};
constexpr Rules rulesOf[] = {{18, true, true}, {15, false, false}, {15, true, false, 11, 46}};  // by TextUse

constexpr std::string_view emoji = "<sprite=\"emj\" name=\"", sizeTag = "<size=";

bool StartsWith(std::string_view text, std::string_view start, bool ignoresCase) {
    const std::string_view part = text.substr(0, start.size());
    return ignoresCase ? EqualsIgnoringCase(part, start) : part == start;
}

// All sprites but emoji: some are whole landscapes.
bool IsLargePicture(std::string_view text) {
    return StartsWith(text, "<sprite=", true) && !StartsWith(text, "<sprite=\"emj\"", true);
}

// "<b>" and "</b>" are tags, "<3 :>" and "<Ben>" aren't.
std::size_t EndOfTag(std::string_view text, std::size_t start) {
    const std::size_t end = text.find('>', start);
    if (end == std::string_view::npos) return end;
    std::string_view tag = text.substr(start + 1, end - start - 1);
    if (tag.starts_with('/')) tag.remove_prefix(1);
    return FindTagName(tag) == TagName::COUNT ? std::string_view::npos : end;
}

// An open tag at the end would also apply to any text after it.
bool EndsInOpenTag(std::string_view text, bool ignoresCase) {
    const std::size_t start = text.ends_with('>') ? text.rfind('<') : std::string_view::npos;
    return start != std::string_view::npos && EndOfTag(text, start) == text.size() - 1 && text[start + 1] != '/' &&
           !StartsWith(text.substr(start), emoji, ignoresCase);
}

bool HasAnimation(std::string_view text) {
    for (std::size_t at = text.find('<'); at != std::string_view::npos; at = text.find('<', at + 1))
        if (const std::size_t end = EndOfTag(text, at);
            end != std::string_view::npos && Contains(ToLower(text.substr(at, end - at)), "anim"))
            return true;
    return false;
}

void RemoveUnwelcomeTags(std::string& text, const Rules& rules) {
    const std::span tags = std::span(unwelcomeTags).first(rules.unwelcome);
    for (std::size_t at = text.find('<'); at != std::string::npos;) {
        const std::string_view name = std::string_view(text).substr(at + 1);
        const bool isUnwelcome =
            IsLargePicture(std::string_view(text).substr(at)) ||
            std::ranges::any_of(tags, [&](std::string_view tag) { return StartsWith(name, tag, rules.ignoresCase); });
        const std::size_t end = isUnwelcome ? text.find('>', at) : std::string::npos;
        if (end == std::string::npos) {
            at = text.find('<', at + 1);
        } else {
            text.erase(at, end - at + 1);
            at = text.find('<');  // the text around it may have become a tag
        }
    }
}

// Limits sizes to what fits the bubble, and removes those that aren't whole numbers.
void LimitSizes(std::string& text, const Rules& rules) {
    for (std::size_t at = text.find('<'); at != std::string::npos;) {
        if (!StartsWith(std::string_view(text).substr(at), sizeTag, rules.ignoresCase)) {
            at = text.find('<', at + 1);
            continue;
        }
        const std::size_t from = at + sizeTag.size(), end = std::min(text.find('>', from), text.size());
        const std::string_view value = Trim(std::string_view(text).substr(from, end - from));
        const bool isPlain = value.find_first_of("%+-") == std::string_view::npos;
        const auto size = isPlain ? ParseInt32(value) : std::nullopt;
        std::string limited;
        if (size)
            limited = std::string(sizeTag) + std::to_string(std::clamp(*size, rules.leastSize, rules.mostSize)) + ">";
        const bool isClosed = end < text.size();
        if (size || isClosed) text.replace(at, end - at + (isClosed ? 1 : 0), limited);
        at = text.find('<', at + (size ? limited.size() : isClosed ? 0 : 1));
    }
}

std::string Clean(const Rules& rules, const std::string& typed) {
    std::string text = ProfanityFilter::Censor(SymbolConverter::ConvertSymbolsToSpriteTags(typed));
    while (EndsInOpenTag(text, rules.ignoresCase)) text = Trim(text.substr(0, text.rfind('<')));
    for (std::string before; before != text;) {  // the text around a size may have become a tag
        if (rules.refusesAnimations && HasAnimation(text)) {
            LogError("Tried to animate sign");
            return "";
        }
        before = text;
        RemoveUnwelcomeTags(text, rules);
        text = Trim(text);
        LimitSizes(text, rules);
    }
    return text;
}
}  // namespace

std::string CleanText(TextUse use, const std::string& typed) { return Clean(rulesOf[std::size_t(use)], typed); }

std::string CleanToShow(TextUse use, const std::string& received) {
    constexpr int friendlierWords = 2;  // the replacements for bad words can be longer
    const int letters = Utf16Length(SymbolConverter::ConvertSpriteTagsToSymbols(received));
    Rules rules = rulesOf[std::size_t(use)];
    rules.ignoresCase = true;  // as the text display does
    return letters > friendlierWords * ConfigData::maxCharsPerSign ? "" : Clean(rules, received);
}
