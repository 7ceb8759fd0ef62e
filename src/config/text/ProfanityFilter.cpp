#include "config/text/ProfanityFilter.h"

#include <algorithm>
#include <array>

#include "base/Text.h"

namespace {
// By first byte, so that most places of a text are done with at a glance.
std::array<std::vector<ProfanityFilter::Word>, 256> wordsByStart;

// Letters of all languages belong to words; their UTF-8 bytes are above 127.
bool IsPartOfWord(char character) {
    const auto byte = static_cast<unsigned char>(character);
    return byte > 127 || byte == '_' || (byte >= '0' && byte <= '9') || (byte >= 'a' && byte <= 'z');
}
bool IsWholeWord(std::string_view text, std::size_t at, std::size_t length) {
    return (at == 0 || !IsPartOfWord(text[at - 1])) && (at + length == text.size() || !IsPartOfWord(text[at + length]));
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
        if (std::none_of(same.begin(), same.end(), [&](const Word& other) { return other.word == word.word; }))
            same.push_back(std::move(word));
    }
    for (auto& same : wordsByStart)  // the longest first: it says more about what stands there
        std::stable_sort(same.begin(), same.end(),
                         [](const Word& a, const Word& b) { return a.word.size() > b.word.size(); });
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
