// Reads the files of assets/looks: one statement per line, words separated by spaces, and comments after "#".
#pragma once
#include <exception>

#include "base/Log.h"
#include "base/Text.h"

inline std::vector<std::string> WordsOf(std::string_view text) {
    std::vector<std::string> words = Split(text, ' ');
    std::erase(words, "");
    return words;
}

// `read(statement, isIndented)` throws on a mistake: it is logged with its line number, and the other lines are still
// read.
template <class Read>
void ReadLines(const std::string& text, const std::string& fileName, Read read) {
    int number = 0;
    for (const std::string& line : Split(text, '\n')) {
        number++;
        const std::string_view statement = Trim(std::string_view(line).substr(0, line.find('#')));
        if (statement.empty()) continue;
        try {
            read(statement, line.front() == ' ');
        } catch (const std::exception& error) {
            LogError("{}:{}: {}", fileName, number, error.what());
        }
    }
}
