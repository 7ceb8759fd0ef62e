#include "features/shop/ShopTree.h"

#include <algorithm>

#include "client/ui/sprites/UISpriteStorage.h"
#include "model/config/Economy.h"
#include "model/config/blocks/BlockTable.h"
#include "model/config/rules/ItemPackCalendar.h"
#include "model/config/rules/Rarity.h"
#include "model/config/text/ItemTexts.h"
#include "model/config/text/TextFormats.h"
#include "model/config/text/TextManager.h"
#include "model/config/text/ValueNames.h"
#include "model/data/CardConfigData.h"
#include "model/data/Sales.h"
#include "model/player/PlayerData.h"
#include "model/player/StaticPlayer.h"
#include "model/transport/BrindleTime.h"

namespace {
using enum ShopNode::Kind;

// --- What is sold for real money, and the currencies

std::string PictureOf(const IapItem& offer) {
    if (offer.type == iapType::GemAd) return "ui/shop/Television0";
    if (offer.vipAmount > 0)
        return UISpriteStorage::GetStoreImages(UISpriteStorage::GetVIPBadgeTypeFromDays(offer.vipAmount))->name;
    if (offer.type == iapType::Other) return "ui/store/RediDores";
    return offer.itemAmount > 0 ? "" : "ui/store/Gem";
}

std::string NameOf(const IapItem& offer) {
    if (!offer.localizationKey.empty()) return Text(offer.localizationKey);
    const std::string ownTitle = "IAPPACK_" + offer.storeID + "_TITLE";
    if (TextManager::LocalizationKeyExists(ownTitle)) return Text(ownTitle);
    const auto amount = [](int number) { return TextManager::SeparateThousandsWithSpaces(number); };
    switch (offer.type) {
        case iapType::Gems:
        case iapType::GemAd: return Text("X_GEMS", {amount(offer.gemAmount)});
        case iapType::VIP: return Text("X_DAYS_VIP", {amount(offer.vipAmount)});
        case iapType::Other: return Text("X_BYTE_COINS", {amount(offer.otherAmount)});
        default: return TextManager::GetBlockTypeName(offer.itemType);
    }
}

// What a bundle holds, in a few words: "5 000 gems, 7 days VIP".
std::string ContentsOf(const IapItem& offer) {
    std::string contents;
    const auto add = [&](int amount, const std::string& text) {
        if (amount > 0) contents += (contents.empty() ? "" : ", ") + text;
    };
    add(offer.gemAmount, Text("X_GEMS", {TextManager::SeparateThousandsWithSpaces(offer.gemAmount)}));
    add(offer.vipAmount, Text("X_DAYS_VIP", {std::to_string(offer.vipAmount)}));
    const std::string item = TextManager::GetBlockTypeName(offer.itemType);
    add(offer.itemAmount, offer.itemAmount > 1 ? fmt::format("{} × {}", offer.itemAmount, item) : item);
    return contents;
}

bool MayBeOffered(const IapItem& offer, const PlayerData& player) {
    if (offer.limitedOfferType != LimitedOfferType::None)
        return player.IsLimitedTimeOfferAvailable(offer.limitedOfferType);
    return offer.type != iapType::Unknown;
}

ShopNode NodeOf(const IapItem& offer, const PlayerData& player) {
    const bool isLimited = offer.limitedOfferType != LimitedOfferType::None;
    ShopNode node;
    node.kind = offer.type == iapType::GemAd ? Video : offer.type == iapType::Other ? ByteCoins : Offer;
    node.id = offer.storeID;
    node.name = NameOf(offer);
    node.picture = PictureOf(offer);
    node.heap = 1 + int(offer.gemAmount > 5000 || offer.otherAmount > 500) +
                int(offer.gemAmount > 50'000 || offer.otherAmount > 2000);
    if (offer.localizationKey.empty() && TextManager::IAPDescriptionLocalizationKeyExists(offer.storeID))
        node.description = TextManager::GetIAPDescription(offer.storeID);
    else if (offer.itemAmount == 1 && offer.gemAmount == 0 && offer.vipAmount == 0)  // already clear from the name
        node.description = TextManager::GetBlockTypeDescription(offer.itemType);
    else if (isLimited || offer.itemAmount > 0)
        node.description = ContentsOf(offer);
    if (node.kind == ByteCoins) node.price = offer.steamCentPrice;  // the price of byte coins in gems
    if (offer.itemAmount > 0) node.items.push_back({InventoryKey(offer.itemType), offer.itemAmount});
    node.isGolden = isLimited || offer.type == iapType::Items;
    node.isOneTimeOnly = !isLimited && offer.availability == iapAvailabilityType::Once;
    node.limitedOffer = offer.limitedOfferType;
    if (isLimited) node.limitedTime = BrindleTime::Get() + player.GetTimeLeftForLimitedOffer(offer.limitedOfferType);
    return node;
}

// In the order of the designers' table, kind by kind.
std::vector<const IapItem*> AllOffers() {
    std::vector<const std::vector<IapItem>*> groups;
    for (const auto& [type, group] : IapItems::GetFullIAPList())
        if (!group.empty()) groups.push_back(&group);
    std::ranges::sort(groups, {}, [](const auto* group) { return group->front().id; });
    std::vector<const IapItem*> all;
    for (const auto* group : groups)
        for (const IapItem& offer : *group) all.push_back(&offer);
    return all;
}

// --- Packs

ShopNode NodeOf(const ItemPack& pack, DateTime end) {
    ShopNode node;
    node.kind = Pack;
    node.id = pack.id;
    node.name = TextManager::GetItemPackTitle(pack.id);
    node.description = TextManager::GetItemPackDesc(pack.id);
    for (const auto* drops : {&pack.randomDropsBucket1, &pack.randomDropsBucket2, &pack.sureDrops})
        for (const PackDrop& drop : *drops) node.items.push_back({drop.item, drop.amount, drop.valuation});
    const int drawn = pack.numberOfRandomDropsBucket1 + pack.numberOfRandomDropsBucket2;
    if (drawn > 0) node.given = int(pack.sureDrops.size()) + drawn;
    node.price = pack.priceInGems;
    node.isVIPOnly = pack.isVIPOnly;
    node.isSteamOnly = pack.isSteamOnly;
    node.isOneTimeOnly = pack.isOneTimeOnly;
    node.ftueSoldItemID = pack.ftueSoldItemID;
    node.minClanMemberLevel = pack.minClanMemberLevel;
    node.requiredClanFaction = pack.clanFactionRequirement;
    node.limitedTime = end;
    return node;
}

ShopNode Shelf(const char* id, const char* text, const char* picture) {
    ShopNode node;
    node.id = id;
    node.name = Text(text);
    node.picture = picture;
    return node;
}

ShopNode PackCategory(const std::string& id, const PlayerData& player) {
    ShopNode shelf;
    shelf.id = id;
    shelf.name = TextManager::GetItemPackCategoryTitle(id);
    const std::string description = "ITEMCATEGORY_" + id + "_DESCRIPTION";  // mentions what is sold elsewhere
    if (TextManager::LocalizationKeyExists(description)) shelf.description = Text(description);
    for (const IapItem* offer : AllOffers()) {
        const bool isBought = offer->availability == iapAvailabilityType::Once &&
                              player.HasPlayerAlreadyBoughtOneTimeItem(offer->storeID);
        if (offer->type == iapType::Items && offer->itemAmount > 0 && ShopTree::CategoryOf(*offer) == id &&
            MayBeOffered(*offer, player) && !isBought)
            shelf.children.push_back(NodeOf(*offer, player));
    }
    for (ItemPack pack : *ItemPacks::itemPacks.Find(id)) {
        ConfigData::AdjustItemPackToCalendar(pack);
        DateTime end;
        if (!Sales::IsGone(pack, player) && Sales::IsInSeason(pack, &end)) shelf.children.push_back(NodeOf(pack, end));
    }
    return shelf;
}

// --- What the server sells for byte coins

ShopNode NodeOf(const RediDoreShopItem& offer) {
    ShopNode node;
    if (offer.IsItemPack()) {
        node = NodeOf(ItemPacks::GetItemPack(offer.itemPackID), {});
    } else {
        const InventoryKey item(offer.item);
        node.name = TextManager::GetBlockTypeName(offer.item);
        node.description = TextManager::GetBlockTypeDescription(offer.item);
        node.items = {{item, offer.itemAmount, ConfigData::GetGenericItemRarity(item)}};
    }
    node.kind = CoinOffer;
    node.id = fmt::format("{} {}", ShopTree::byteCoins, offer.orderNumber);
    node.price = offer.rediDorePrice;
    node.ftueSoldItemID = FTUESoldItemID::None;
    node.limitedTime = DateTime::FromTicks(offer.endTimeTicks);
    node.coinOffer = offer;
    return node;
}
}  // namespace

// --- A node

std::string ShopNode::ClanRequirement() const {
    const PlayerData& player = *StaticPlayer::playerData;
    if (requiredClanFaction != ClanFaction::None && player.clanFaction != requiredClanFaction)
        return Text("CLAN_FACTION_REQUIRED", {TextManager::GetFactionText(requiredClanFaction)});
    const bool isKnownEnough = minClanMemberLevel < 1 || player.GetClanMemberLevel() >= minClanMemberLevel;
    return isKnownEnough ? "" : Text("CLAN_MEMBER_LEVEL_REQUIRED", {std::to_string(minClanMemberLevel)});
}
bool ShopNode::IsFreeForPlayer() const { return StaticPlayer::playerData->CanPlayerBuyFTUESoldItemID(ftueSoldItemID); }
int ShopNode::CountProducts() const {
    int count = 0;
    for (const ShopNode& child : children) count += child.IsCategory() ? child.CountProducts() : 1;
    return count;
}

// --- The tree

std::string ShopTree::CategoryOf(const IapItem& offer) {
    if (offer.type == iapType::VIP || offer.type == iapType::VIPAndItems) return vip;
    if (offer.type != iapType::Items) return gems;
    const InventoryItemType held = InventoryKey(offer.itemType).itemType;
    if (held == InventoryItemType::Weapon || held == InventoryItemType::WearableItem) return "FashionPack";
    return CardConfigData::IsBlockCardBackConsumableItem(offer.itemType) ? "Cards" : "Pets";
}

ShopNode ShopTree::Build() {
    const PlayerData& player = *StaticPlayer::playerData;
    ShopNode front, gemShelf = Shelf(gems, "SHOP_TITLE_GEMS_COINS", "ui/store/Gem"),
                    vipShelf = Shelf(vip, "SHOP_TITLE_VIP", "ui/store/VIP_GOLD"),
                    itemShelf = Shelf(items, "SHOP_TITLE_ITEMS", "ui/hud/Bag");
    for (const IapItem* offer : AllOffers()) {
        if (offer->type == iapType::Items || !MayBeOffered(*offer, player)) continue;
        const ShopNode node = NodeOf(*offer, player);
        const bool isForVIPs = CategoryOf(*offer) == vip;
        if (!isForVIPs) gemShelf.children.push_back(node);
        if (isForVIPs || offer->type == iapType::GemsAndVIP) vipShelf.children.push_back(node);
    }
    ShopNode coinShelf = Shelf(byteCoins, "REDIDORE_STORE_TITLE", "ui/store/RediDores");
    for (const RediDoreShopItem& offer : ItemPacks::rediDoreShopItems)
        if (offer.IsOnSale(BrindleTime::Get())) coinShelf.children.push_back(NodeOf(offer));
    if (!coinShelf.children.empty()) itemShelf.children.push_back(std::move(coinShelf));
    for (const std::string& id : ItemPacks::GetCategoryIDs())
        if (ShopNode shelf = PackCategory(id, player); !shelf.children.empty())
            itemShelf.children.push_back(std::move(shelf));
    for (ShopNode* shelf : {&gemShelf, &vipShelf})
        std::stable_partition(shelf->children.begin(), shelf->children.end(),
                              [](const ShopNode& node) { return node.isGolden; });
    for (ShopNode* shelf : {&gemShelf, &vipShelf, &itemShelf}) front.children.push_back(std::move(*shelf));
    return front;
}

const ShopNode* ShopTree::Find(const ShopNode& root, const std::string& id) {
    if (root.id == id) return &root;
    for (const ShopNode& child : root.children)
        if (const ShopNode* found = Find(child, id)) return found;
    return nullptr;
}
const ShopNode* ShopTree::FindParent(const ShopNode& root, const std::string& id) {
    for (const ShopNode& child : root.children) {
        if (child.id == id) return &root;
        if (const ShopNode* found = FindParent(child, id)) return found;
    }
    return nullptr;
}
