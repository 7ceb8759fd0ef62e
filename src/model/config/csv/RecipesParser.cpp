// Recipes take several rows: the first begins a recipe, and each adds one ingredient. If the first row is bad, the rows
// after it are left out, too, and don't join the previous recipe.
#include "model/config/blocks/BlockTable.h"
#include "model/config/csv/Parsers.h"
#include "model/config/csv/TableReader.h"
#include "model/config/text/TextManager.h"
#include "model/data/Blueprints.h"
#include "model/data/Familiars.h"
#include "model/data/Recipes.h"
#include "model/player/PlayerEnums.h"

namespace {
std::int32_t Integer(std::string_view cell) { return Cells::NumberOr0<std::int32_t>(cell); }
BlockType Block(std::string_view cell) { return BlockType(Integer(cell)); }

// Cells: title or upgraded item, result, ingredient, amount, gems, first-time offer (mining gear only).
void ParseGear(std::string_view name, std::string_view input, RecipeTable& recipes, bool areUpgrades) {
    recipes.Clear();
    Recipe* recipe = nullptr;
    TableReader::ForEachRow(name, input, ',', [&](const TableRow& row) {
        if (row[0].size() > 1) {
            recipe = nullptr;
            Recipe next;
            if (areUpgrades)
                next.upgradableBlockType = Block(row[0]);
            else
                next.title = Text(row.Text(0));
            next.resultBlockType = Block(row[1]);
            next.gemsAmount = Integer(row[4]);
            next.ftueSoldItemID = FTUESoldItemID(Integer(row.OrEmpty(5)));
            recipe = &recipes.Set(areUpgrades ? next.upgradableBlockType : next.resultBlockType, std::move(next));
        }
        if (!recipe) throw CellError("the row belongs to no recipe");
        recipe->requiredIngredients.push_back({Block(row[2]), Integer(row[3])});
    });
}

// Machines. A row that begins with DEFAULTS gives the values for empty cells.
template <class Product>
struct MachineTable {
    std::string_view name;
    OrderedMap<BlockType, Product>& products;
    Product (*read)(const TableRow& row, const Product& defaults);

    void Parse(std::string_view input) {
        products.Clear();
        std::optional<Product> defaults;
        Product* product = nullptr;
        TableReader::ForEachRow(name, input, ',', [&](const TableRow& row) {
            if (!row.OrEmpty(0).empty()) {
                product = nullptr;
                Product next = read(row, defaults.value_or(Product()));
                if (!defaults && row[0].starts_with("DEFAULTS")) {
                    next.itemRequirements.push_back(ReadItem(row, Product()));
                    defaults = next;
                    product = &*defaults;
                    return;
                }
                product = &products.Set(next.resultBlockType, std::move(next));
            } else if (row.OrEmpty(2).empty()) {
                return;
            }
            if (!product) throw CellError("the row belongs to no product");
            product->itemRequirements.push_back(ReadItem(row, defaults.value_or(Product())));
        });
    }

    static RequiredItem ReadItem(const TableRow& row, const Product& defaults) {
        const RequiredItem byDefault =
            defaults.itemRequirements.empty() ? RequiredItem() : defaults.itemRequirements.front();
        const InventoryKey item(Block(row[2]));
        const bool isSeed = row[3] == "1" || (row[3] != "0" && byDefault.itemType.itemType == InventoryItemType::Seed);
        return {isSeed ? InventoryKey(item.blockType, InventoryItemType::Seed) : item,
                row[4].empty() ? byDefault.requiredAmount : Integer(row[4])};
    }
};

bool FlagOr(std::string_view cell, bool byDefault) { return cell == "1" || (cell != "0" && byDefault); }
}  // namespace

void oCsvParser::ParseFishingGears(std::string_view input) {
    ParseGear("FishingGears", input, FishingGears::fishingGears, false);
}
void oCsvParser::ParseMiningGears(std::string_view input) {
    ParseGear("MiningGears", input, MiningGears::miningGears, false);
}
void oCsvParser::ParseFlyingMounts(std::string_view input) {
    ParseGear("FlyingMounts", input, FlyingMounts::flyingMounts, false);
}
void oCsvParser::ParseFishingRodUpgrades(std::string_view input) {
    ParseGear("FishingRodUpgrades", input, FishingRodUpgrades::fishingRodUpgrades, true);
}
void oCsvParser::ParseMiningPickaxeUpgrades(std::string_view input) {
    ParseGear("MiningPickaxeUpgrades", input, MiningPickaxeUpgrades::miningPickaxeUpgrades, true);
}

void oCsvParser::ParseBlueprints(std::string_view input) {
    Blueprints::blueprints.Clear();
    Blueprint* blueprint = nullptr;
    TableReader::ForEachRow("Blueprints", input, ',', [&](const TableRow& row) {
        if (row[0].size() > 1) {
            blueprint = nullptr;
            blueprint = &Blueprints::blueprints.Set(Block(row[1]), {Block(row[1]), Block(row[2]), {}});
        }
        if (!blueprint) throw CellError("the row belongs to no blueprint");
        blueprint->requiredShards.push_back({Block(row[3]), Integer(row[4])});
    });
    Blueprints::SortShardsByRarity();
}

void oCsvParser::ParseMagicCauldron(std::string_view input) {
    const auto read = [](const TableRow& row, const PotionData& defaults) -> PotionData {
        return {Block(row[1]),
                Cells::NumberOr0<std::int16_t>(row[5]),
                Cells::NumberOr0<std::int16_t>(row[6]),
                Cells::NumberOr0<std::int16_t>(row[7]),
                FlagOr(row[8], defaults.isCraftable),
                {}};
    };
    MachineTable<PotionData>{"MagicCauldron", PotionDatas::potions, read}.Parse(input);
}

void oCsvParser::ParseFFM(std::string_view input) {
    const auto read = [](const TableRow& row, const FamiliarFoodData&) -> FamiliarFoodData {
        return {Block(row[1]), Integer(row[5]), Integer(row[6]), {}};
    };
    MachineTable<FamiliarFoodData>{"FFM", FamiliarFoodDatas::familiarFoods, read}.Parse(input);
}

void oCsvParser::ParseFamiliars(std::string_view input) {
    Familiars::familiars.Clear();
    TableReader::ForEachRow("Familiars", input, ',', [](const TableRow& row) {
        if (row[0].size() < 2) return;
        const BlockType familiar = Block(row[0]);
        Familiars::familiars.Set(familiar, {familiar,
                                            {Block(row[1]), Block(row[2])},
                                            Integer(row[3]),
                                            Integer(row[4]),
                                            Block(row[5]),
                                            {Integer(row[6]), Integer(row[7]), Integer(row[8]), Integer(row[9])}});
    });
}
