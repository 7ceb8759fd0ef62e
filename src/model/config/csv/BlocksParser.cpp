// The three tables that make up the blocks table: the defaults of its columns, the common values, which are the
// defaults of the physics columns, and the rows.
#include "base/Log.h"
#include "model/config/CommonValues.h"
#include "model/config/Limits.h"
#include "model/config/csv/Parsers.h"
#include "model/config/csv/TableReader.h"
#include "model/player/PerkData.h"
#include "model/world/Seeds.h"

using namespace ConfigData;

namespace {
constexpr int blockCells = 96, commonCells = 110, firstHitForceCell = 60;

using ReadBlockCell = void (*)(std::string_view cell, std::size_t type);
std::array<ReadBlockCell, blockCells> BlockCellReaders() {
    std::array<ReadBlockCell, blockCells> readers{};
#define COLUMN(table, Type, initial, Lookup, cell, defaultsCell) \
    readers[cell] = [](std::string_view text, std::size_t type) { table.rows[type] = Cells::As<Type>(text); };
#include "model/config/blocks/BlockColumns.def"
#undef COLUMN
    // The table counts pictures from 1.
    readers[46] = [](std::string_view text, std::size_t type) {
        blockTreeSpriteIndex.rows[type] = Cells::Number<std::int32_t>(text) - 1;
    };
    readers[47] = [](std::string_view text, std::size_t type) {
        blockSeedSpriteIndex.rows[type] = Cells::Number<std::int32_t>(text) - 1;
    };
    return readers;
}

// In a table with a single row, a bad cell only loses its own value.
template <class Value>
void Take(std::string_view table, const TableRow& row, int cell, Value& value) {
    try {
        value = Cells::As<Value>(row[cell]);
    } catch (const CellError& error) {
        LogError("Table {}, cell {}: {} (\"{}\")", table, cell, error.what(), row.OrEmpty(cell).substr(0, 60));
    }
}

void SetToDefaults(std::size_t type) {
#define COLUMN(table, Type, initial, Lookup, cell, defaultsCell) table.rows[type] = table.byDefault;
#include "model/config/blocks/BlockColumns.def"
#undef COLUMN
}

// Cells 24 and 25: this kind grows where trees of these two kinds stand side by side. The first parent also applies to
// the following rows, until another is named.
void ReadParents(const TableRow& row, std::size_t type, BlockType& firstParent) {
    if (!row.OrEmpty(24).empty()) firstParent = Cells::As<BlockType>(row[24]);
    if (!row.OrEmpty(25).empty())
        Seeds::AddCrossBreeding({firstParent, Cells::As<BlockType>(row[25])}, BlockType(type));
}
}  // namespace

void oCsvParser::ParseDefaultsForBlocks(std::string_view input) {
    const auto lines = TableReader::Lines(input);
    TableReader::ForEachRow("DefaultsForBlocks", lines.empty() ? "" : lines[0], ',', [](const TableRow& row) {
#define COLUMN(table, Type, initial, Lookup, cell, defaultsCell) \
    if (defaultsCell != 0) Take("DefaultsForBlocks", row, defaultsCell, table.byDefault);
#include "model/config/blocks/BlockColumns.def"
#undef COLUMN
    });
    weaponMaxRange = std::max(weaponMaxRange, defaultRange);
    perkBuilderRange = defaultRange + PerkData::builder;
}

void oCsvParser::ParseCommonValues(std::string_view input) {
    TableReader::ForEachRow("CommonValues", input, ',', [](const TableRow& row) {
#define VALUE(cell, Type, name, initial) \
    if (!row.OrEmpty(cell).empty()) Take("CommonValues", row, cell, name);
#include "model/config/CommonValues.def"
#undef VALUE
        for (int ground = 0; ground < 5; ground++)
            for (int weapon = 0; weapon < 7; weapon++) {
                const int cell = firstHitForceCell + 7 * ground + weapon;
                if (!row.OrEmpty(cell).empty()) Take("CommonValues", row, cell, hitForceChange[ground][weapon]);
            }
        if (!row.OrEmpty(commonCells).empty()) throw CellError("the row is too long");
    });
    blockGravity.byDefault = gravity;
    blockMaxFallVelocity.byDefault = maxFallVelocity;
    blockAirResistance.byDefault = airResistance;
    blockRunSpeed.byDefault = runSpeed;
    blockGroundDamping.byDefault = groundDamping;
    blockJumpHeight.byDefault = jumpNormalHeight;
    blockJumpHeight60FPS.byDefault = jumpNormalHeight60FPS;
}

void oCsvParser::ParseWorldBlocks(std::string_view input) {
    static const auto readers = BlockCellReaders();
    blocksAreInited = false;
    Seeds::Clear();
    for (std::size_t type = 0; type < std::size_t(blockTypeCount); type++) SetToDefaults(type);

    BlockType firstParent = BlockType::None;
    TableReader::ForEachRow("Blocks", input, ',', [&](const TableRow& row) {
        const auto type = std::size_t(Cells::Integer(row[1], 0, blockTypeCount - 1));
        try {
            for (int cell = 2; cell < row.Count(); cell++) {
                if (row[cell].empty()) continue;
                if (cell >= blockCells) throw CellError("the row is too long");
                if (readers[std::size_t(cell)]) readers[std::size_t(cell)](row[cell], type);
            }
            ReadParents(row, type, firstParent);
        } catch (const CellError&) {
            SetToDefaults(type);
            throw;
        }
        weaponMaxRange = std::max(weaponMaxRange, range.rows[type]);
    });
    blocksAreInited = true;
}
