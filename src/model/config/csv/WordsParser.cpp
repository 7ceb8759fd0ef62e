// The words to replace are in groups of three columns: the word, its replacement, and whether it only counts as a whole
// word. A line with "#" is the groups' header, and one with "DEFAULT" gives the values for empty cells.
#include "model/config/csv/Parsers.h"
#include "model/config/csv/TableReader.h"
#include "model/config/text/ProfanityFilter.h"

void oCsvParser::ParseProfanityFilterWords(std::string_view input) {
    struct Group {
        int cell;
        std::string replacement;
        bool onlyWhole = true;
    };
    enum class Section { BeforeHeader, BeforeDefaults, Words } section = Section::BeforeHeader;
    std::vector<Group> groups;
    std::vector<ProfanityFilter::Word> words;
    TableReader::ForEachRow("ProfanityFilter", input, ',', [&](const TableRow& row) {
        if (section == Section::BeforeHeader && row[0] == "#") {
            for (int cell = 1; cell < row.Count(); cell++)
                if (row[cell] == "BadWord") groups.push_back({cell, ""});
            section = Section::BeforeDefaults;
        } else if (section == Section::BeforeDefaults && row[0] == "DEFAULT") {
            for (Group& group : groups) {
                group.replacement = row[group.cell + 1];
                group.onlyWhole = row[group.cell + 2] != "NO";
            }
            section = Section::Words;
        } else if (section == Section::Words && row[0].empty()) {
            for (const Group& group : groups) {
                if (row[group.cell].empty()) continue;
                const std::string_view replacement = row[group.cell + 1], whole = row[group.cell + 2];
                words.push_back({row.Text(group.cell), ToLower(replacement.empty() ? group.replacement : replacement),
                                 whole == "YES" || (whole != "NO" && group.onlyWhole)});
            }
        }
    });
    ProfanityFilter::LoadWordLists(std::move(words));
}
