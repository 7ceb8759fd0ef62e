#include "config/csv/Tables.h"

#include "base/EnumNames.h"
#include "base/Files.h"
#include "base/Settings.h"
#include "config/Device.h"
#include "config/blocks/BlockTable.h"
#include "config/csv/Parsers.h"
#include "config/rules/Farming.h"

namespace {
using Parser = void (*)(std::string_view);

Parser ParserOf(CSVType type) {
    using namespace oCsvParser;
    switch (type) {
        case CSVType::Blocks: return ParseWorldBlocks;
        case CSVType::CommonValues: return ParseCommonValues;
        case CSVType::DefaultsForBlocks: return ParseDefaultsForBlocks;
        case CSVType::LocalizationMaster: return ParseLocalizationMaster;
        case CSVType::LocalizationItems: return ParseLocalizationItems;
        default: return nullptr;
    }
}

// Later tables look at earlier ones: texts name items, and many tables resolve texts.
constexpr CSVType loadingOrder[] = {CSVType::DefaultsForBlocks, CSVType::CommonValues, CSVType::Blocks,
                                    CSVType::LocalizationItems, CSVType::LocalizationMaster};
constexpr CSVType localizedTables[] = {CSVType::LocalizationMaster};
}  // namespace

void ConfigData::InitConfigData() {
    if (fullInitDone) return;
    languageSelection = Settings::Device().GetInt(languageSelectionKey);
    for (const CSVType type : loadingOrder) ParseOCSV(type);
    CountAllBlocksComplexity();
    fullInitDone = true;
}

void ConfigData::ReloadLocalization() {
    for (const CSVType type : localizedTables) ParseOCSV(type);
}

void ConfigData::ParseOCSV(CSVType type) {
    const auto path = AssetPath(EnumTools::GetOcsvResourceFolderPath(type));
    const auto text = ReadTextFile(path);
    if (!text) throw std::runtime_error("the table " + path.string() + " is missing");
    oCsvParser::ParseOCSV(type, *text);
}

void oCsvParser::ParseOCSV(CSVType type, std::string_view input) {
    if (const Parser parse = ParserOf(type)) parse(input);
}

std::string EnumTools::GetOcsvResourceFolderPath(CSVType type) {
    return "ocsvfiles/ocsvcache_" + ToLower(NameOf(type));
}
