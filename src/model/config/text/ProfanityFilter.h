// Words that players may not use in names, and that chats and signs show as something friendlier. Some count only as
// whole words, the others inside longer ones too. Without a list everything is clean.
#pragma once
#include <string>
#include <string_view>
#include <vector>

namespace ProfanityFilter {
struct Word {
    std::string word, replacement;
    bool onlyWhole = true;
};
void LoadWordLists(std::vector<Word> words);  // an earlier one wins over a later one that is the same

bool Validate(std::string_view text);       // whether it is clean
std::string Censor(std::string_view text);  // in lower case if anything was replaced
}  // namespace ProfanityFilter
