// What can be bought and won: packs, products for real money, the daily bonus, inventory slots, and vendors' offers.
#include "base/Log.h"
#include "model/config/csv/Parsers.h"
#include "model/config/csv/TableReader.h"
#include "model/config/text/TextManager.h"
#include "model/data/IapItems.h"
#include "model/data/InventorySlotUpgrades.h"
#include "model/data/ItemPacks.h"
#include "model/data/RollDailyBonus.h"
#include "model/data/VendorCatalogs.h"

using Cells::NumberOr0;

namespace {
// An empty cell is read as zero; anything else must be a number.
std::int32_t Optional(std::string_view cell) { return cell.empty() ? 0 : Cells::Number<std::int32_t>(cell); }

InventoryKey Item(std::string_view type, bool isSeed) {
    const InventoryKey item{BlockType(NumberOr0<std::int32_t>(type))};
    return isSeed ? InventoryKey(item.blockType, InventoryItemType::Seed) : item;
}

// Three cells side by side, and for random drops also the weight and rarity. A drop with an empty cell is ignored.
void AddDrop(std::vector<PackDrop>& drops, const TableRow& row, int cell) {
    if (row[cell].empty() || row[cell + 1].empty() || row[cell + 2].empty()) return;
    drops.push_back({Item(row[cell], row[cell + 1] == "1"), NumberOr0<std::uint8_t>(row[cell + 2])});
}
void AddRandomDrop(std::vector<PackDrop>& drops, const TableRow& row, int cell) {
    if (row[cell + 3].empty() || row[cell + 5].empty()) return;
    const std::size_t count = drops.size();
    AddDrop(drops, row, cell);
    if (drops.size() == count) return;
    drops.back().weight = NumberOr0<std::int32_t>(row[cell + 3]);
    drops.back().valuation = ItemRollValuation(NumberOr0<std::int32_t>(row[cell + 5]));
}

// Cells 3 (picture), 6 (given after an ad), 10 (discount) and 28 (exclusive) aren't used.
void ReadPack(ItemPack& pack, const TableRow& row) {
    pack.id = row.Text(1);
    pack.categoryId = row.Text(2);
    pack.isVIPOnly = Cells::Boolean(row[4]);
    pack.adSupportType = Cells::ExactName<AdSupportType>(row[5]);
    pack.numberOfRandomDropsBucket1 = NumberOr0<std::uint8_t>(row[7]);
    pack.numberOfRandomDropsBucket2 = NumberOr0<std::uint8_t>(row[8]);
    pack.priceInGems = NumberOr0<std::int32_t>(row[9]);
    if (!row[26].empty()) pack.limitedTimeStart = Cells::Date(row[26]);
    if (!row[27].empty()) pack.limitedTimeEnd = Cells::Date(row[27]);
    pack.isSteamOnly = !row[29].empty() && Cells::Boolean(row[29]);
    pack.isOneTimeOnly = !row[30].empty() && Cells::Boolean(row[30]);
    pack.minClanMemberLevel = Optional(row[31]);
    pack.clanFactionRequirement = ClanFaction(Optional(row[32]));
    pack.ftueSoldItemID = FTUESoldItemID(Optional(row[33]));
}

void ReadProduct(const TableRow& row) {
    if (Cells::Number<std::int32_t>(row[8]) != 1) return;  // not for sale
    IapItem item;
    item.id = iapId(Cells::Integer(row[0], 0, int(iapId::Error)));
    item.type = iapType(Cells::Integer(row[1], 0, int(iapType::Unknown)));
    item.storeID = row[2].empty() ? std::string(NameOf(item.id)) : row.Text(2);
    item.gemAmount = Cells::Number<std::int32_t>(row[3]);
    item.vipAmount = Cells::Number<std::int32_t>(row[4]);
    item.otherAmount = Cells::Number<std::int32_t>(row[5]);
    item.itemAmount = std::max(Cells::Number<std::int32_t>(row[6]), 0);
    item.itemType = BlockType(Optional(row[7]));
    if ((item.itemAmount > 0) != (item.itemType != BlockType::None)) throw CellError("an item needs type and amount");
    item.starterSpot = Optional(row[9]);
    item.rotationSpot = Optional(row[10]);
    item.availability = iapAvailabilityType(Cells::Number<std::int32_t>(row[11]));
    item.triggerType = iapTriggerType(Cells::Number<std::int32_t>(row[12]));
    const bool hasWindow = !row[13].empty();
    const bool isSeasonal =
        item.triggerType == iapTriggerType::SeasonalOffer && item.availability == iapAvailabilityType::Once;
    if (hasWindow == row[14].empty() || hasWindow != isSeasonal)
        throw CellError("seasonal offers, and only they, need a first and a last day");
    if (hasWindow) {
        item.seasonStart = Cells::Date(row[13]).Date() + TimeSpan::FromHours(10);
        item.seasonEnd = Cells::Date(row[14]).Date() + TimeSpan::FromHours(10);
    }
    item.limitedOfferType = LimitedOfferType(Cells::Number<std::int32_t>(row[15]));
    item.localizationKey = row.Text(16);
    item.steamCentPrice = Cells::Number<std::int32_t>(row[17]);
    IapItems::AddNewItem(std::move(item));
}

// Values for the empty cells of a vendor's rows, from the first row that begins with DEFAULTS.
struct VendorDefaults {
    std::string soldKind = "ITEM", priceKind = "GEM";
    std::int32_t extraGemPrice = 0;
    FTUESoldItemID ftueSoldItemID = FTUESoldItemID::None;
    std::optional<VendorCatalogItem> item;
};

std::optional<VendorCatalogItem> ReadOffer(const TableRow& row, const VendorDefaults& defaults) {
    const std::string soldKind = ToUpper(row[1].empty() ? defaults.soldKind : row[1]),
                      priceKind = ToUpper(row[6].empty() ? defaults.priceKind : row[6]);
    const auto isThing = [](const std::string& kind) { return kind == "ITEM" || kind == "SEED"; };
    VendorCatalogItem offer;
    if (isThing(soldKind)) {
        offer.soldItem = Item(row[2], soldKind == "SEED");
        if (!row[4].empty())
            ItemPacks::itemRarities.try_emplace(offer.soldItem, ItemRollValuation(NumberOr0<std::int32_t>(row[4])));
    } else if (soldKind == "REDIDORE") {
        offer.soldItemCurrencyType = Currency::RediDore;
    }
    offer.soldItemAmount = !row[3].empty() ? NumberOr0<std::int32_t>(row[3])
                           : defaults.item ? defaults.item->soldItemAmount
                                           : -1;
    offer.price = NumberOr0<std::int32_t>(row[5]);
    if (isThing(priceKind)) {
        offer.priceItem = Item(row[7], priceKind == "SEED");
        if (row[7].empty() && defaults.item) offer.priceItem = defaults.item->priceItem;
    } else {
        offer.priceCurrencyType = priceKind == "GEM"        ? Currency::Gem
                                  : priceKind == "REDIDORE" ? Currency::RediDore
                                                            : Currency::None;
    }
    offer.extraGemPrice = row[8].empty() ? defaults.extraGemPrice : NumberOr0<std::int32_t>(row[8]);
    offer.description = TextManager::GetLocalizedTextFromMultipleKeys(row.Text(9));
    offer.ftueSoldItemID = row[10].empty() ? defaults.ftueSoldItemID : FTUESoldItemID(NumberOr0<std::int32_t>(row[10]));
    offer.extraInfo = row.Text(11);

    const bool sellsSomething = offer.soldItem.blockType != BlockType::None ||
                                (offer.soldItemCurrencyType != Currency::None && priceKind != "REDIDORE");
    const bool hasPrice = isThing(priceKind) || offer.priceCurrencyType != Currency::None;
    if (sellsSomething && hasPrice) return offer;
    if (isThing(priceKind)) LogError("INVALID ITEM TYPE FOR VENDOR ITEM");
    return std::nullopt;
}
}  // namespace

void oCsvParser::ParseItemPacks(std::string_view input) {
    ItemPacks::itemPacks.Clear();
    std::optional<ItemPack> pack;
    TableReader::ForEachRow("ItemPacks", input, ',', [&](const TableRow& row) {
        if (row[0].size() > 2) {
            if (pack) ItemPacks::AddNewItemPack(std::move(*pack));
            pack.reset();
            ItemPack next;
            ReadPack(next, row);
            pack = std::move(next);
        }
        if (!pack) throw CellError("the row belongs to no pack");
        AddDrop(pack->sureDrops, row, 11);
        AddRandomDrop(pack->randomDropsBucket1, row, 14);
        AddRandomDrop(pack->randomDropsBucket2, row, 20);
    });
    if (pack) ItemPacks::AddNewItemPack(std::move(*pack));
}

void oCsvParser::ParseIAPs(std::string_view input) {
    IapItems::Clear();
    TableReader::ForEachRow("IapItems", input, ',', ReadProduct);
}

void oCsvParser::ParseDailyBonuses(std::string_view input) {
    std::vector<RollDailyBonus::DailyBonusItem> rewards;
    TableReader::ForEachRow("DailyBonuses", input, ',', [&](const TableRow& row) {
        rewards.push_back({DailyBonusRollId(Cells::Number<std::uint8_t>(row[1])),
                           row[2] == "1"   ? Currency::Gem
                           : row[2] == "2" ? Currency::RediDore
                                           : Currency::None,
                           Item(row[3], row[4] == "1"), Cells::Number<std::int32_t>(row[5]),
                           Cells::Number<std::int32_t>(row[6])});
    });
    RollDailyBonus::InitRollDailyBonus(rewards);
}

void oCsvParser::ParseInventorySpace(std::string_view input) {
    InventorySlotUpgrades::ClearSlotUpgrades();
    TableReader::ForEachRow("InventorySpace", input, ',', [](const TableRow& row) {
        if (row.Count() > 1)
            InventorySlotUpgrades::AddUpgradeItem(Cells::Number<std::int16_t>(row[0]),
                                                  Cells::Number<std::int32_t>(row[1]));
    });
}

void oCsvParser::ParseVendorNPCCatalogs(std::string_view input) {
    VendorCatalogs::catalogs.Clear();
    VendorDefaults defaults;
    VendorNPCCatalog type{};
    VendorCatalogData* catalog = nullptr;
    TableReader::ForEachRow("VendorNPCCatalogs", input, ',', [&](const TableRow& row) {
        const bool begins = !row[0].empty();
        if (!begins && row.OrEmpty(2).empty()) return;
        if (begins) catalog = nullptr;
        const bool isDefaults = !defaults.item && row[0].starts_with("DEFAULTS");
        if (isDefaults) {
            bool isWhole = !row[10].empty();
            for (int cell = 1; cell <= 8; cell++) isWhole = isWhole && !row[cell].empty();
            if (isWhole) {
                defaults.soldKind = row[1];
                defaults.priceKind = row[6];
                defaults.extraGemPrice = NumberOr0<std::int32_t>(row[8]);
                defaults.ftueSoldItemID = FTUESoldItemID(NumberOr0<std::int32_t>(row[10]));
            }
        }
        auto offer = ReadOffer(row, defaults);
        if (isDefaults) {
            defaults.item = offer;
            return;
        }
        if (begins) {
            type = VendorNPCCatalog(NumberOr0<std::int32_t>(row[0]));
            catalog = &VendorCatalogs::catalogs.Set(type, {ParseInt32(row.OrEmpty(12)).value_or(-1), {}});
        }
        if (!catalog) throw CellError("the row belongs to no catalogue");
        if (!offer) return;
        offer->catalogType = type;
        offer->indexInCatalog = std::int16_t(catalog->availableItems.size());
        catalog->availableItems.push_back(std::move(*offer));
    });
}
