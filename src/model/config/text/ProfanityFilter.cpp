#include "model/config/text/ProfanityFilter.h"

#include <algorithm>
#include <array>

#include "base/Text.h"

namespace {
// By first byte, so that most positions in a text are ruled out at once.
std::array<std::vector<ProfanityFilter::Word>, 256> wordsByStart;

// Letters of all languages belong to words; signs, blanks and pictures don't.
bool IsPartOfWord(char32_t character) {
    constexpr std::pair<char32_t, char32_t> others[] = {
        {0x80, 0xA9},     {0xAB, 0xB4},     {0xB6, 0xB9},     {0xBB, 0xBF},     {0xD7, 0xD7},      {0xF7, 0xF7},
        {0x2000, 0x2BFF}, {0x3000, 0x303F}, {0xFE00, 0xFE0F}, {0xFFFD, 0xFFFD}, {0x1F000, 0x1FFFF}};
    if (character < 0x80)
        return character == '_' || (character >= '0' && character <= '9') || (character >= 'a' && character <= 'z');
    return std::ranges::none_of(
        others, [&](const auto& range) { return character >= range.first && character <= range.second; });
}
bool IsWholeWord(std::string_view text, std::size_t at, std::size_t length) {
    std::size_t before = std::max<std::size_t>(at, 1) - 1, after = at + length;
    while (before > 0 && (text[before] & 0xC0) == 0x80) before--;  // to the first byte of the previous character
    return (at == 0 || !IsPartOfWord(NextCharacter(text, before))) &&
           (after == text.size() || !IsPartOfWord(NextCharacter(text, after)));
}

const ProfanityFilter::Word* Find(std::string_view lowerText, std::size_t at) {
    for (const auto& word : wordsByStart[static_cast<unsigned char>(lowerText[at])])
        if (lowerText.substr(at).starts_with(word.word) &&
            (!word.onlyWhole || IsWholeWord(lowerText, at, word.word.size())))
            return &word;
    return nullptr;
}
}  // namespace

void ProfanityFilter::LoadWordLists(std::vector<Word> words) {
    wordsByStart = {};
    for (Word& word : words) {
        word.word = ToLower(word.word);
        if (word.word.empty()) continue;
        auto& same = wordsByStart[static_cast<unsigned char>(word.word[0])];
        const auto isKnown = [&](const Word& other) {
            return other.word == word.word && other.onlyWhole == word.onlyWhole;
        };
        if (std::ranges::none_of(same, isKnown)) same.push_back(std::move(word));
    }
    for (auto& same : wordsByStart)  // the longest first, as it is the most specific
        std::stable_sort(same.begin(), same.end(), [](const Word& a, const Word& b) {
            return a.word.size() != b.word.size() ? a.word.size() > b.word.size() : a.onlyWhole < b.onlyWhole;
        });
}

bool ProfanityFilter::Validate(std::string_view text) {
    const std::string lower = ToLower(text);
    for (std::size_t at = 0; at < lower.size(); at++)
        if (Find(lower, at)) return false;
    return true;
}

std::string ProfanityFilter::Censor(std::string_view text) {
    const std::string lower = ToLower(text);
    std::string clean;
    bool isClean = true;
    for (std::size_t at = 0; at < lower.size();) {
        if (const Word* word = Find(lower, at)) {
            clean += word->replacement;
            at += word->word.size();
            isClean = false;
        } else {
            clean += lower[at++];
        }
    }
    return isClean ? std::string(text) : clean;
}
