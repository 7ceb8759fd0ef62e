// Words that players can't use in names, and that chats and signs replace with friendlier ones. Some only count as
// whole words, the others inside longer ones, too. Without a list every text is clean.
#pragma once
#include <string>
#include <string_view>
#include <vector>

namespace ProfanityFilter {
struct Word {
    std::string word, replacement;
    bool onlyWhole = true;
};
void LoadWordLists(std::vector<Word> words);  // of equal words the first one counts

bool Validate(std::string_view text);       // whether it is clean
std::string Censor(std::string_view text);  // in lower case if anything was replaced
}  // namespace ProfanityFilter
