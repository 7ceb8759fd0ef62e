// What the shop sells, as the player sees it: shelves with packs, bundles and currencies. It is rebuilt whenever the
// shop opens, from the designers' tables and what the player can buy today.
#pragma once
#include "base/Time.h"
#include "features/shop/Shop.h"
#include "model/data/IapItems.h"
#include "model/data/ItemPacks.h"
#include "model/data/RediDoreShopItem.h"

struct ShopNode {
    enum class Kind : std::uint8_t {
        Category,
        Pack,       // items for gems
        Offer,      // for real money
        ByteCoins,  // for gems
        Video,      // gems for watching one
        CoinOffer,  // an item or a pack for byte coins
    };
    Kind kind = Kind::Category;
    std::string id;  // of the category, the pack or the product in the store
    std::string name, description;
    std::string picture;         // if empty, those of its items
    int heap = 1;                // number of pictures, up to three
    std::vector<ItemWon> items;  // that it gives or may give
    int given = 0;               // how many of these are drawn; 0: all of them
    int price = 0;               // in gems or byte coins
    bool isGolden = false, isVIPOnly = false, isSteamOnly = false, isOneTimeOnly = false;
    FTUESoldItemID ftueSoldItemID = FTUESoldItemID::None;  // free once
    int minClanMemberLevel = 0;
    ClanFaction requiredClanFaction = ClanFaction::None;
    DateTime limitedTime;  // when its sale ends; year 1 for no end
    LimitedOfferType limitedOffer{};
    std::optional<RediDoreShopItem> coinOffer;
    std::vector<ShopNode> children;

    bool IsCategory() const { return kind == Kind::Category; }
    bool IsLimitedEdition() const { return limitedTime.ticks > 0; }
    std::string ClanRequirement() const;  // that the player doesn't meet
    bool IsFreeForPlayer() const;
    int CountProducts() const;
};

namespace ShopTree {
// The shelves of the front page. The last one is among the items.
inline constexpr const char *gems = "Gems", *vip = "VIP", *items = "Items", *byteCoins = "ByteCoins";

ShopNode Build();
const ShopNode* Find(const ShopNode& root, const std::string& id);  // null when there is none
const ShopNode* FindParent(const ShopNode& root, const std::string& id);
std::string CategoryOf(const IapItem& offer);  // the shelf that it is on
}  // namespace ShopTree
