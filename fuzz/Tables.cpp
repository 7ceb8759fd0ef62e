// Designers' tables with anything in them: bad rows are reported and left out, and the game's questions still work.
#include "model/config/csv/Tables.h"

#include "base/Log.h"
#include "model/config/blocks/BlockTable.h"
#include "model/config/rules/Categories.h"
#include "model/config/rules/Farming.h"
#include "model/config/rules/Rarity.h"
#include "model/config/rules/Recycling.h"
#include "model/config/text/ItemTexts.h"
#include "model/config/text/ProfanityFilter.h"
#include "model/config/text/TextManager.h"

extern "C" int LLVMFuzzerInitialize(int*, char***) {
    ConfigData::InitConfigData();
    return 0;
}

// The first byte chooses the table.
extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size) {
    if (size == 0) return 0;
    const std::string_view text(reinterpret_cast<const char*>(data) + 1, size - 1);
    oCsvParser::ParseOCSV(CSVType(data[0] % (int(CSVType::CardGame) + 1)), text);

    ConfigData::CountAllBlocksComplexity();
    for (int type = 0; type < blockTypeCount; type += 97) {
        const InventoryKey key{BlockType(type)};
        ConfigData::GetGenericItemRarity(key);
        ConfigData::GetMainCategoryFromInventoryKey(key);
        TextManager::GetBlockTypeOrSeedName(key);
        TextManager::GetBlockTypeDescription(key.blockType);
    }
    ProfanityFilter::Censor(text.substr(0, 200));
    return 0;
}
