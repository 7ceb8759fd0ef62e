#include "features/shop/ShopTile.h"

#include <algorithm>

#include "base/Text.h"
#include "config/text/TextFormats.h"
#include "config/text/TextManager.h"
#include "config/text/ValueNames.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "net/transport/BrindleTime.h"
#include "player/record/PlayerData.h"
#include "player/record/StaticPlayer.h"
#include "ui/framework/BaseMenuUI.h"
#include "ui/sprites/ItemPictures.h"

namespace {
template <class T>
T* Part(Node& tile, std::string_view path) {
    return BaseMenuUI::FindComponent<T>(&tile, path);
}
void SayIfAny(Node& tile, const std::string& piece, const std::string& text) {
    Part<Label>(tile, piece + "/Text")->SetText(text);
    Part<Image>(tile, piece)->node->SetActive(!text.empty());
}

// --- Its picture: up to three of its items, the first one in front

std::vector<InventoryKey> ItemsToShow(const ShopNode& product) {
    std::vector<InventoryKey> items;
    if (product.IsCategory()) {
        for (const ShopNode& child : product.children)
            for (const InventoryKey item : ItemsToShow(child))
                if (std::ranges::count(items, item) == 0) {
                    items.push_back(item);
                    break;
                }
        return items;
    }
    // The rarest things draw most.
    std::vector<ItemWon> sorted = product.items;
    std::ranges::stable_sort(sorted, std::greater(), &ItemWon::rarity);
    for (const ItemWon& each : sorted) items.push_back(each.item);
    return items;
}

void ShowPicture(Node& tile, const ShopNode& product) {
    const std::vector<InventoryKey> items = product.picture ? std::vector<InventoryKey>() : ItemsToShow(product);
    constexpr const char* places[] = {"Stage/Middle", "Stage/Left", "Stage/Right"};
    for (std::size_t i = 0; i < std::size(places); i++) {
        Image* image = Part<Image>(tile, places[i]);
        // Two stand side by side in the middle's stead only as one behind the other.
        if (i < items.size())
            ItemPictures::Set(image, items[i]);
        else if (i == 0 && product.picture)
            ItemPictures::Set(image, {}), image->SetSprite(product.picture);
        image->node->SetActive(image->sprite && (i < items.size() || (i == 0 && product.picture)));
    }
    const bool isOne = !product.IsCategory() && product.items.size() == 1 && product.items[0].amount > 1;
    Part<Label>(tile, "Stage/Amount")->SetText(isOne ? "× " + std::to_string(product.items[0].amount) : "");
}

// --- What it says

struct Price {
    std::string text;
    const char* icon = nullptr;
};
Price PriceOf(const ShopNode& product) {
    const std::string number = TextManager::SeparateThousandsWithSpaces(product.price);
    switch (product.kind) {
        case ShopNode::Kind::Category: return {Text("X_ITEMS", {std::to_string(product.CountProducts())})};
        case ShopNode::Kind::Pack:
            if (product.IsFreeForPlayer()) return {Text("FREE")};
            return {number, "ui/store/Gem"};
        case ShopNode::Kind::ByteCoins: return {number, "ui/store/Gem"};
        case ShopNode::Kind::CoinOffer: return {number, "ui/store/RediDores"};
        case ShopNode::Kind::Video: return {Text("WATCH_AN_AD")};
        default: return {};
    }
}

const char* LookOf(const ShopNode& product) {
    if (product.isGolden) return "ui/shop/TileGolden";
    const bool isGift =
        product.kind == ShopNode::Kind::Video || (product.kind == ShopNode::Kind::Pack && product.IsFreeForPlayer());
    return isGift ? "ui/shop/TilePurple" : "ui/shop/Tile";
}

// Who isn't in the right clan sees what is asked for.
std::string LockOf(const ShopNode& product) {
    if (product.DoesPlayerMeetClanRequirements()) return "";
    const PlayerData& player = *StaticPlayer::playerData;
    if (product.requiredClanFaction != ClanFaction::None && player.clanFaction != product.requiredClanFaction)
        return Text("CLAN_FACTION_REQUIRED", {TextManager::GetFactionText(product.requiredClanFaction)});
    return Text("CLAN_MEMBER_LEVEL_REQUIRED", {std::to_string(product.minClanMemberLevel)});
}
}  // namespace

void ShopTile::Show(Node& tile, const ShopNode& product) {
    Part<Image>(tile, "")->SetSprite(LookOf(product));
    Part<Label>(tile, "Title")->SetText(product.name);
    ShowPicture(tile, product);

    const std::string lock = LockOf(product);
    const bool isSold =
        product.isOneTimeOnly && StaticPlayer::playerData->HasPlayerAlreadyBoughtOneTimeItem(product.id);
    SayIfAny(tile, "Lock", isSold ? Text("SOLD") : lock);
    std::string timeLeft;
    if (product.IsLimitedEdition())
        timeLeft =
            Text("TIME_LEFT",
                 {TextManager::ParseTimespan(product.limitedTime - BrindleTime::Get(), 1, true, true, true, true)});
    SayIfAny(tile, "TimeLeft", timeLeft);
    Part<Label>(tile, "Description")->SetText(product.description);
    SayIfAny(tile, "New", "");
    Part<Image>(tile, "Badge")->node->SetActive(product.isVIPOnly);

    const Price price = PriceOf(product);
    Part<Label>(tile, "Price/Text")->SetText(price.text);
    Image* icon = Part<Image>(tile, "Price/Icon");
    icon->node->SetActive(price.icon != nullptr);
    if (price.icon) icon->SetSprite(price.icon);
}
