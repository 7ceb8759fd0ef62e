// The designers' tables and texts: 29 files, read once at startup in a fixed order.
#pragma once
#include <cstdint>
#include <string>
#include <string_view>

enum class CSVType : std::uint8_t {
    Blocks,
    CommonValues,
    DefaultsForBlocks,
    IapItems,
    ItemPacks,
    DailyBonuses,
    ProfanityFilter,
    InventorySpace,
    LocalizationMaster,
    LocalizationItems,
    FacialExpressions,
    QuestGivers,
    Blueprints,
    DailyQuests,
    ClanQuestsPersonal,
    FFM,
    Familiars,
    AIEnemies,
    Presents,
    VendorNPCCatalogs,
    InfoGivers,
    MagicCauldron,
    FishingGears,
    FishingRodUpgrades,
    MiningGears,
    MiningPickaxeUpgrades,
    FlyingMounts,
    TheBestSet,
    CardGame
};

namespace ConfigData {
inline bool fullInitDone = false;

// Reads everything; later calls return at once. Throws if a table is missing; the next call then starts again.
void InitConfigData();
// Reads the tables with texts again, after another language was chosen.
void ReloadLocalization();

void ParseOCSV(CSVType type);  // from its file
}  // namespace ConfigData

namespace oCsvParser {
void ParseOCSV(CSVType type, std::string_view input);
}
namespace EnumTools {
std::string GetOcsvResourceFolderPath(CSVType type);  // "ocsvfiles/ocsvcache_blocks"
}
