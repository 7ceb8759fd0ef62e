#include "Kinds.h"

#include <functional>

#include "base/EnumNames.h"
#include "base/Files.h"
#include "base/Text.h"
#include "model/config/blocks/BlockTable.h"
#include "model/world/BlockSet.h"

namespace {
using enum BlockType;

// Sets of kinds that lines can select: ConfigData's questions, classes of placed items, and what the wrench turns.
using Rules = std::map<std::string, BlockSet, std::less<>>;
const Rules rules = [] {
    Rules all;
    const auto add = [&](const char* name, const BlockSet& kinds) {
        const auto [place, isNew] = all.emplace(name, kinds);
        if (!isNew) place->second = place->second | kinds;
    };
    const auto addOthers = [&](const char* name, const BlockSet& kinds) {
        for (int type = 0; type < int(END_OF_THE_ENUM); type++)
            if (!kinds.Contains(BlockType(type))) add(name, BlockSet{BlockType(type)});
    };
#define BLOCK_SET(Name, ...) add(#Name, {__VA_ARGS__});
#define ALL_BLOCKS_BUT(Name, ...) addOthers(#Name, {__VA_ARGS__});
#include "model/config/rules/AvatarAnimations.def"
#include "model/config/rules/AvatarMovement.def"
#include "model/config/rules/Consumables.def"
#include "model/config/rules/Inventory.def"
#include "model/config/rules/ItemKinds.def"
#include "model/config/rules/Locks.def"
#include "model/config/rules/Minigames.def"
#include "model/config/rules/PlacedBlocks.def"
#include "model/config/rules/PlacedItemRights.def"
#include "model/config/rules/Prizes.def"
#include "model/config/rules/Puzzles.def"
#include "model/config/rules/Traps.def"
#include "model/config/rules/WorldBlocks.def"
#include "model/config/rules/WornItems.def"
#undef BLOCK_SET
#undef ALL_BLOCKS_BUT
#define RECORDS(Record, ...) add(#Record, {__VA_ARGS__});
#define RECORDS_BY(Record, maker, ...) add(#Record, {__VA_ARGS__});
#include "model/items/Records.def"
#undef RECORDS
#undef RECORDS_BY
#define DIRECTIONS(buttons, ...) add("IsTurnedByWrench", {__VA_ARGS__});
#include "model/config/rules/Directions.def"
#undef DIRECTIONS
    return all;
}();

// The value as the table writes it: numbers for enumerations.
template <class T>
std::string Cell(const std::string& value) {
    if constexpr (std::is_same_v<T, BlockType>) {
        if (const auto type = BlockTypeNamed(value)) return std::to_string(int(*type));
    } else if constexpr (std::is_enum_v<T>) {
        if (const auto number = Named<T>(value)) return std::to_string(int(*number));
    } else {
        return value;
    }
    throw std::runtime_error("there is no value " + value);
}

std::string Written(bool value) { return value ? "1" : "0"; }
std::string Written(Vector2 value) { return fmt::format("{} {}", value.x, value.y); }
std::string Written(Vector3 value) { return fmt::format("{} {} {}", value.x, value.y, value.z); }
std::string Written(DropRange value) { return fmt::format("{}-{}", value.from, value.to); }
std::string Written(Color) { return "255"; }  // black
std::string Written(DateTime) { return ""; }
template <class T>
requires std::is_enum_v<T> || std::is_arithmetic_v<T> std::string Written(T value) {
    if constexpr (std::is_enum_v<T>)
        return std::to_string(int(value));
    else
        return fmt::format("{}", value);
}

struct Column {
    std::size_t cell;
    std::string (*write)(const std::string& value);
};
const std::map<std::string, Column, std::less<>> columns = {
#define COLUMN(table, Type, initial, Lookup, cell, defaultsCell) {#table, {cell, Cell<Type>}},
#include "model/config/blocks/BlockColumns.def"
#undef COLUMN
};
const std::set<std::string, std::less<>> otherValues = {"name", "info", "tier", "parents"};

bool Matches(std::string_view pattern, std::string_view name) {
    if (pattern.empty()) return name.empty();
    if (pattern[0] != '*')
        return !name.empty() && (name[0] == pattern[0] || pattern[0] == '?') &&
               Matches(pattern.substr(1), name.substr(1));
    for (std::size_t i = 0; i <= name.size(); i++)
        if (Matches(pattern.substr(1), name.substr(i))) return true;
    return false;
}

// The parents of a kind, from those of its family, in which `*` stands for the same letters as in the family's pattern.
// Empty if there are no such kinds, or if the kind is one of them itself.
std::string ParentsOf(std::string_view name, std::string_view pattern, std::string_view parents) {
    const std::size_t star = pattern.find('*');
    if (star == std::string_view::npos || parents.find('*') == std::string_view::npos) return std::string(parents);
    const std::string_view same = name.substr(star, name.size() - (pattern.size() - 1));
    std::string own;
    for (const char letter : parents) letter == '*' ? own += same : own += letter;
    for (const std::string& parent : Split(own, ' '))
        if (parent == name || !BlockTypeNamed(parent)) return "";
    return own;
}
}  // namespace

KindsFile::KindsFile(const std::filesystem::path& families, const std::filesystem::path& features)
    : kinds(std::size_t(blockTypeCount)) {
    Read(families);
    std::set<std::filesystem::path> files;
    std::error_code noneYet;
    for (const auto& entry : std::filesystem::directory_iterator(features, noneYet)) files.insert(entry.path());
    for (const auto& file : files)
        if (file.extension() == ".txt") Read(file);
    FindTiers();
    for (Kind& kind : kinds)
        if (const auto isSeed = kind.values.find("isSeed"); isSeed != kind.values.end() && isSeed->second == "0")
            kind.values["treeDropSeedPercentage"] = kind.values["blockDropSeedPercentage"] = "0";
}

void KindsFile::FindTiers() {
    std::map<std::set<std::string>, std::string> bred;  // by parents
    std::set<std::string> ancestors;
    const std::function<int(const std::string&)> tierOf = [&](const std::string& name) {
        const auto type = BlockTypeNamed(name);
        if (!type) throw std::runtime_error("there is no " + name);
        auto& values = kinds[std::size_t(*type)].values;
        const auto parents = values.find("parents");
        if (const auto tier = values.find("tier"); tier != values.end()) return std::stoi(tier->second);
        if (parents == values.end()) return 0;
        if (!ancestors.insert(name).second) throw std::runtime_error(name + " is its own ancestor");
        int tier = 0;
        for (const std::string& parent : Split(parents->second, ' ')) tier = std::max(tier, tierOf(parent));
        ancestors.erase(name);
        values["tier"] = std::to_string(++tier);
        return tier;
    };
    for (int type = 0; type < int(END_OF_THE_ENUM); type++) {
        const std::string name(NameOf(BlockType(type)));
        const auto& values = kinds[std::size_t(type)].values;
        const auto parents = values.find("parents");
        if (parents == values.end()) continue;
        tierOf(name);
        const std::vector<std::string> pair = Split(parents->second, ' ');
        if (const auto [other, isNew] = bred.try_emplace({pair.begin(), pair.end()}, name); !isNew)
            throw std::runtime_error(other->second + " and " + name + " have the same parents");
    }
}

void KindsFile::Read(const std::filesystem::path& file) {
    const auto text = ReadTextFile(file);
    if (!text) throw std::runtime_error(file.string() + " cannot be read");
    int number = 0;
    for (const std::string& line : Split(*text, '\n')) {
        number++;
        const std::string content(Trim(std::string_view(line).substr(0, line.find('#'))));
        if (content.empty()) continue;
        try {
            const std::size_t colon = content.find(" : "), equals = content.find(" = ");
            if (colon == std::string::npos && equals == std::string::npos)
                throw std::runtime_error("\" : \" is missing");
            if (equals < colon) {
                sets[std::string(Trim(content.substr(0, equals)))] = ReadValues(content.substr(equals + 3));
                continue;
            }
            const Values values = ReadValues(content.substr(colon + 3));
            for (const std::string& pattern : Split(content.substr(0, colon), '|'))
                Apply(std::string(Trim(pattern)), values);
        } catch (const std::runtime_error& error) {
            throw std::runtime_error(fmt::format("{}:{}: {}", file.string(), number, error.what()));
        }
    }
}

KindsFile::Values KindsFile::ReadValues(const std::string& text) const {
    Values values;
    for (const std::string& each : Split(text, ';')) {
        const std::string part(Trim(each));
        const std::size_t blank = part.find(' ');
        const std::string word = part.substr(0, blank);
        if (blank == std::string::npos) {
            const auto set = sets.find(word);
            if (set == sets.end()) throw std::runtime_error("there is no set \"" + word + "\"");
            values.insert(values.end(), set->second.begin(), set->second.end());
        } else if (columns.contains(word) || otherValues.contains(word)) {
            values.emplace_back(word, Trim(part.substr(blank)));
        } else {
            throw std::runtime_error("there is no column " + word);
        }
    }
    return values;
}

void KindsFile::Apply(const std::string& pattern, const Values& values) {
    const auto rule = pattern.starts_with('@') ? rules.find(std::string_view(pattern).substr(1)) : rules.end();
    if (pattern.starts_with('@') && rule == rules.end()) throw std::runtime_error("there is no rule " + pattern);
    int found = 0;
    for (int type = 0; type < int(END_OF_THE_ENUM); type++) {
        const bool matches =
            rule == rules.end() ? Matches(pattern, NameOf(BlockType(type))) : rule->second.Contains(BlockType(type));
        if (!matches) continue;
        found++;
        for (const auto& [column, value] : values) {
            const std::string own = column == "parents" ? ParentsOf(NameOf(BlockType(type)), pattern, value) : value;
            if (!own.empty()) kinds[std::size_t(type)].values[column] = own;
        }
    }
    if (found == 0) throw std::runtime_error("no name in BlockTypes.def matches " + pattern);
}

std::string BlocksRow(BlockType type, const Kind& kind, const std::map<std::string, std::string>& extra) {
    std::vector<std::string> cells(96);
    cells[0] = NameOf(type);
    cells[1] = std::to_string(int(type));
    for (const auto* values : {&extra, &kind.values})
        for (const auto& [name, value] : *values) {
            const auto column = columns.find(name);
            if (column != columns.end()) cells[column->second.cell] = column->second.write(value);
        }
    if (const auto parents = kind.values.find("parents"); parents != kind.values.end()) {
        const std::vector<std::string> names = Split(parents->second, ' ');
        if (names.size() != 2) throw std::runtime_error(cells[0] + " needs two parents");
        cells[24] = Cell<BlockType>(names[0]);
        cells[25] = Cell<BlockType>(names[1]);
    }
    while (cells.back().empty()) cells.pop_back();
    return Join(cells, ",") + "\n";
}

std::string DefaultsRow() {
    std::vector<std::string> cells(101);
    const auto write = [&](std::size_t cell, const std::string& value) {
        if (cell != 0) cells[cell] = value;
    };
#define COLUMN(table, Type, initial, Lookup, cell, defaultsCell) write(defaultsCell, Written(Type(initial)));
#include "model/config/blocks/BlockColumns.def"
#undef COLUMN
    return Join(cells, ",") + "\n";
}

std::string CommonValuesRow(const std::filesystem::path& file) {
    static const std::map<std::string, std::size_t, std::less<>> values = {
#define VALUE(cell, Type, name, initial) {#name, cell},
#include "model/config/CommonValues.def"
#undef VALUE
    };
    std::vector<std::string> cells(110);
    for (const std::string& line : Split(ReadTextFile(file).value_or(""), '\n')) {
        const std::string_view content = Trim(std::string_view(line).substr(0, line.find('#')));
        if (content.empty()) continue;
        const std::size_t blank = std::min(content.find(' '), content.size());
        const auto value = values.find(content.substr(0, blank));
        if (value == values.end())
            throw std::runtime_error(file.string() + ": there is no value " + std::string(content));
        cells[value->second] = Trim(content.substr(blank));
    }
    return Join(cells, ",") + "\n";
}
