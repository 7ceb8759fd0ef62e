// Functions of the tables for what characters in worlds say and sell.
#include "base/EnumNames.h"
#include "base/Text.h"
#include "model/config/text/TextFormats.h"
#include "model/config/text/TextManager.h"
#include "model/config/text/ValueNames.h"
#include "model/data/InfoGivers.h"
#include "model/data/VendorCatalogs.h"
#include "model/player/PlayerData.h"
#include "model/transport/BrindleTime.h"

std::vector<std::string> InfoGivers::GetInfoTypes() { return NamesUpTo(InfoType::END_OF_THE_ENUM); }
std::vector<std::string> InfoGivers::GetInfoVisualTypes() { return NamesUpTo(InfoNPCVisualType::END_OF_THE_ENUM); }

std::int32_t InfoGiver::GetVersionNumber() const {
    return versionNumber == -1 ? BrindleTime::Get().Year() : versionNumber;
}

void InfoGiver::ModifyBodyTextsByType(InfoType topic) {
    using TextManager::GetBlockTypeName;
    using enum BlockType;
    const auto fillInPage = [&](std::size_t page, const std::vector<std::string>& values) {
        if (page < bodyTexts.size()) bodyTexts[page] = FillIn(bodyTexts[page], values);
    };
    switch (topic) {
        case InfoType::CincoDeMayo:
            return fillInPage(0, {GetBlockTypeName(PinataGeneric), GetBlockTypeName(HatSombreroGeneric)});
        case InfoType::ChineseNewYear:
            fillInPage(0, {TextManager::GetLunarNewYearAnimalString(BrindleTime::Get().Year()),
                           GetBlockTypeName(DecorativeGoldenFan)});
            return fillInPage(1, {GetBlockTypeName(DecorativeGoldenFan), GetBlockTypeName(CaishenStatue),
                                  GetBlockTypeName(WeaponSwordDadaoJade)});
        case InfoType::VantoraAnniversary:
            return fillInPage(0, {GetBlockTypeName(AnniversaryCakeGeneric), GetBlockTypeName(AnniversaryDisplayBlock)});
        default: return;
    }
}

std::int32_t VendorCatalogItem::GetPrice(const PlayerData* player) const {
    return player && player->CanPlayerBuyFTUESoldItemID(ftueSoldItemID) ? 0 : price;
}

std::string VendorCatalogItem::GetShopDescription() const {
    if (!description.empty()) return description;
    if (soldItemCurrencyType != Currency::None)
        return TextManager::GetCurrencyText(soldItemCurrencyType, soldItemAmount);
    return TextManager::GetBlockTypeDescription(soldItem.blockType);
}
