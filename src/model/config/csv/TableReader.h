// Cuts a designers' table into rows and cells. There is no quoting and no header; a cell never holds its separator.
#pragma once
#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "model/config/csv/Cells.h"

namespace TableReader {
// Lines end at LF, CR LF or CR; an end of line at the very end makes no empty last one.
std::vector<std::string_view> Lines(std::string_view text);
// Views into the line; `cells` is emptied first, to be used again.
void Cut(std::string_view line, char separator, std::vector<std::string_view>& cells);
}  // namespace TableReader

// One row. Reading a cell that is not there throws, as does one that doesn't fit.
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
    mutable int cell = 0;  // for the report when it doesn't fit
};

namespace TableReader {
// Calls `read` for each row. A row in which it throws CellError is reported with table, line and cell, and left out.
// Answers how many rows were good.
int ForEachRow(std::string_view table, std::string_view text, char separator,
               const std::function<void(const TableRow&)>& read);
}  // namespace TableReader
