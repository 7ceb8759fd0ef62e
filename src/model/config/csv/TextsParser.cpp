#include "base/Log.h"
#include "model/config/csv/Parsers.h"
#include "model/config/csv/TableReader.h"
#include "model/config/rules/Categories.h"
#include "model/config/text/TextManager.h"

namespace {
// The cells of all lines in one list, which is then read in records of a fixed length. A line with a tab too many or
// too few would shift all texts after it, so it is cut or filled up, and reported.
std::vector<std::string> RecordCells(std::string_view table, std::string_view text, std::size_t cellsOfARecord) {
    std::vector<std::string> all;
    std::vector<std::string_view> cells;
    int number = 0;
    for (const std::string_view line : TableReader::Lines(text)) {
        number++;
        if (line.size() < 2) continue;
        TableReader::Cut(line, '\t', cells);
        if (cells.size() != cellsOfARecord)
            LogError("Table {}, line {}: {} cells instead of {}", table, number, cells.size(), cellsOfARecord);
        cells.resize(cellsOfARecord);
        all.insert(all.end(), cells.begin(), cells.end());
    }
    return all;
}
}  // namespace

void oCsvParser::ParseLocalizationMaster(std::string_view input) {
    TextManager::InitLocalizedEntries(RecordCells("LocalizationMaster", input, 7));
    TextManager::InitItemDescriptions();
}

void oCsvParser::ParseLocalizationItems(std::string_view input) {
    const auto cells = RecordCells("LocalizationItems", input, 4);
    TextManager::InitItemEntries(cells);
    ConfigData::InitItemTiers(cells);
}
