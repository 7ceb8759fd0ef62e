// Splits a designers' table into rows and cells. There is no quoting, no header, and no separator inside cells.
#pragma once
#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "model/config/csv/Cells.h"

namespace TableReader {
// Lines end with LF, CR LF or CR. A line break at the very end doesn't add an empty line.
std::vector<std::string_view> Lines(std::string_view text);
// Fills `cells` with views into the line. The vector is cleared first, so that it can be reused.
void Cut(std::string_view line, char separator, std::vector<std::string_view>& cells);
}  // namespace TableReader

// One row. Reading a cell that is missing or doesn't fit throws CellError.
class TableRow {
public:
    explicit TableRow(char separator) : separator(separator) {}
    void Read(std::string_view line) { TableReader::Cut(line, separator, cells); }

    int Count() const { return int(cells.size()); }
    std::string_view operator[](int index) const {
        cell = index;
        if (index < 0 || index >= Count()) throw CellError("the row is too short");
        return cells[std::size_t(index)];
    }
    std::string Text(int index) const { return std::string((*this)[index]); }
    std::string_view OrEmpty(int index) const { return index < Count() ? (*this)[index] : std::string_view(); }
    int LastRead() const { return cell; }

private:
    char separator;
    std::vector<std::string_view> cells;
    mutable int cell = 0;  // for the report if it doesn't fit
};

namespace TableReader {
// Calls `read` for each row. A row for which it throws CellError is left out, and logged with its table, line and cell.
// Returns how many rows were good.
int ForEachRow(std::string_view table, std::string_view text, char separator,
               const std::function<void(const TableRow&)>& read);
}  // namespace TableReader
