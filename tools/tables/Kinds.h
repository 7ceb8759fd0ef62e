// The blocks table in a form that people can read and write. Its lines set values for kinds of blocks and items.
//
//     solid = doesBlockHaveCollider 1; blockHitPoints 600      a set of values with a name
//     *Block | *Brick : solid; blockClass GroundHard           values for kinds; a later line wins
//     @IsBlockTrap : ...                                       the kinds for which ConfigData answers yes
//     @IReservedPosition : ...                                 those whose placed items are of that class
//     @IsTurnedByWrench : ...                                  those of Directions.def
//     SoilBlock : name "Soil"; parents Sand Grass
//     Pixel*Wall : parents Pixel*Block CaveWall                the same letters for `*`, if there are such kinds
//
// A kind that is bred is one tier above its higher parent, unless its line sets another tier. Kinds with isSeed 0 never
// drop seeds.
// `*` stands for any letters, `?` for one. Values are named as ConfigData's columns; enumeration values by their names.
#pragma once
#include <filesystem>
#include <map>
#include <set>
#include <string>
#include <vector>

#include "model/world/BlockType.h"

struct Kind {
    std::map<std::string, std::string> values;
};

class KindsFile {
public:
    // Reads the families first, then the files of the folder by name: each feature has one for its kinds. Throws
    // std::runtime_error with file and line if something in them is wrong.
    KindsFile(const std::filesystem::path& families, const std::filesystem::path& features);
    const Kind& operator[](BlockType type) const { return kinds[std::size_t(type)]; }

private:
    void Read(const std::filesystem::path& file);
    using Values = std::vector<std::pair<std::string, std::string>>;
    Values ReadValues(const std::string& text) const;
    void Apply(const std::string& pattern, const Values& values);
    void FindTiers();  // also throws if two kinds have the same parents, or one is its own ancestor

    std::map<std::string, Values> sets;
    std::vector<Kind> kinds;
};

// The line with the columns' defaults. They are the program's own, so that a kind's line needs only what differs.
std::string DefaultsRow();
// The line of tuning values, from "name value" lines.
std::string CommonValuesRow(const std::filesystem::path& file);
// One line of the blocks table; `extra` has the values that come from the kind's picture.
std::string BlocksRow(BlockType type, const Kind& kind, const std::map<std::string, std::string>& extra);
