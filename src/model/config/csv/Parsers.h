// The parser of each table. Each first clears the data that it fills, so that a table can be read again.
#pragma once
#include <string_view>

namespace oCsvParser {
void ParseWorldBlocks(std::string_view input);
void ParseDefaultsForBlocks(std::string_view input);
void ParseCommonValues(std::string_view input);
void ParseLocalizationMaster(std::string_view input);
void ParseLocalizationItems(std::string_view input);
void ParseProfanityFilterWords(std::string_view input);

void ParseItemPacks(std::string_view input);
void ParseIAPs(std::string_view input);
void ParseDailyBonuses(std::string_view input);
void ParseInventorySpace(std::string_view input);
void ParseVendorNPCCatalogs(std::string_view input);

void ParseQuestGivers(std::string_view input);
void ParseInfoGivers(std::string_view input);
void ParseDailyQuests(std::string_view input);
void ParseClanQuestsPersonal(std::string_view input);
void ParseFacialExpressions(std::string_view input);

void ParseBlueprints(std::string_view input);
void ParseFishingGears(std::string_view input);
void ParseFishingRodUpgrades(std::string_view input);
void ParseMiningGears(std::string_view input);
void ParseMiningPickaxeUpgrades(std::string_view input);
void ParseFlyingMounts(std::string_view input);
void ParseMagicCauldron(std::string_view input);
void ParseFFM(std::string_view input);
void ParseFamiliars(std::string_view input);

void ParseAIEnemies(std::string_view input);
void ParseCardGame(std::string_view input);
void ParseTheBestSet(std::string_view input);
}  // namespace oCsvParser
