#include "model/config/csv/TableReader.h"

#include "base/Log.h"

std::vector<std::string_view> TableReader::Lines(std::string_view text) {
    std::vector<std::string_view> lines;
    while (!text.empty()) {
        const std::size_t end = std::min(text.find_first_of("\r\n"), text.size());
        lines.push_back(text.substr(0, end));
        text.remove_prefix(end);
        text.remove_prefix(text.starts_with("\r\n") ? 2 : text.empty() ? 0 : 1);
    }
    return lines;
}

void TableReader::Cut(std::string_view line, char separator, std::vector<std::string_view>& cells) {
    cells.clear();
    for (;;) {
        const std::size_t end = line.find(separator);
        cells.push_back(line.substr(0, end));
        if (end == std::string_view::npos) return;
        line.remove_prefix(end + 1);
    }
}

int TableReader::ForEachRow(std::string_view table, std::string_view text, char separator,
                            const std::function<void(const TableRow&)>& read) {
    TableRow row(separator);
    int number = 0, good = 0;
    for (const std::string_view line : Lines(text)) {
        number++;
        row.Read(line);
        try {
            read(row);
            good++;
        } catch (const CellError& error) {
            LogError("Table {}, line {}, cell {}: {} (\"{}\"). The row is left out.", table, number, row.LastRead(),
                     error.what(), row.OrEmpty(row.LastRead()).substr(0, 60));
        }
    }
    return good;
}
