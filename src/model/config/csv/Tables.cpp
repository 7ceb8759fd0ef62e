#include "model/config/csv/Tables.h"

#include "base/EnumNames.h"
#include "base/Files.h"
#include "base/Settings.h"
#include "model/config/Device.h"
#include "model/config/blocks/BlockTable.h"
#include "model/config/csv/Parsers.h"
#include "model/config/rules/Farming.h"
#include "model/config/rules/Recycling.h"

namespace {
struct Table {
    CSVType type;
    void (*parse)(std::string_view input);
    bool holdsTexts = false;  // then it is read again when another language is chosen
};
// In the order of loading, as later tables depend on earlier ones: texts name items, and many tables look up texts.
using namespace oCsvParser;
constexpr Table tables[] = {
    {CSVType::DefaultsForBlocks, ParseDefaultsForBlocks},
    {CSVType::CommonValues, ParseCommonValues},
    {CSVType::Blocks, ParseWorldBlocks},
    {CSVType::LocalizationItems, ParseLocalizationItems},
    {CSVType::LocalizationMaster, ParseLocalizationMaster, true},
    {CSVType::DailyBonuses, ParseDailyBonuses},
    {CSVType::ItemPacks, ParseItemPacks},
    {CSVType::ProfanityFilter, ParseProfanityFilterWords},
    {CSVType::InventorySpace, ParseInventorySpace},
    {CSVType::IapItems, ParseIAPs},
    {CSVType::FacialExpressions, ParseFacialExpressions},
    {CSVType::QuestGivers, ParseQuestGivers},
    {CSVType::Blueprints, ParseBlueprints},
    {CSVType::FFM, ParseFFM},
    {CSVType::Familiars, ParseFamiliars},
    {CSVType::AIEnemies, ParseAIEnemies},
    {CSVType::Presents, [](std::string_view) {}},  // contains nothing that the client reads
    {CSVType::VendorNPCCatalogs, ParseVendorNPCCatalogs, true},
    {CSVType::InfoGivers, ParseInfoGivers, true},
    {CSVType::MagicCauldron, ParseMagicCauldron},
    {CSVType::FishingGears, ParseFishingGears, true},
    {CSVType::FishingRodUpgrades, ParseFishingRodUpgrades},
    {CSVType::DailyQuests, ParseDailyQuests, true},
    {CSVType::ClanQuestsPersonal, ParseClanQuestsPersonal, true},
    {CSVType::MiningGears, ParseMiningGears, true},
    {CSVType::MiningPickaxeUpgrades, ParseMiningPickaxeUpgrades},
    {CSVType::FlyingMounts, ParseFlyingMounts, true},
    {CSVType::TheBestSet, ParseTheBestSet, true},
    {CSVType::CardGame, ParseCardGame},
};
}  // namespace

void ConfigData::InitConfigData() {
    if (fullInitDone) return;
    languageSelection = Settings::Device().GetInt(languageSelectionKey);
    for (const Table& table : tables) ParseOCSV(table.type);
    CountAllBlocksComplexity();
    InitBlocksRecycleValues();
    fullInitDone = true;
}

void ConfigData::ReloadLocalization() {
    for (const Table& table : tables)
        if (table.holdsTexts) ParseOCSV(table.type);
}

void ConfigData::ParseOCSV(CSVType type) {
    const auto path = AssetPath(EnumTools::GetOcsvResourceFolderPath(type));
    const auto text = ReadTextFile(path);
    if (!text) throw std::runtime_error("the table " + path.string() + " is missing");
    oCsvParser::ParseOCSV(type, *text);
}

void oCsvParser::ParseOCSV(CSVType type, std::string_view input) {
    for (const Table& table : tables)
        if (table.type == type) table.parse(input);
}

std::string EnumTools::GetOcsvResourceFolderPath(CSVType type) {
    return "ocsvfiles/ocsvcache_" + ToLower(NameOf(type));
}
