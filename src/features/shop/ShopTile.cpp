#include "features/shop/ShopTile.h"

#include <algorithm>
#include <cmath>

#include "client/services/store/Purchaser.h"
#include "client/ui/framework/BaseMenuUI.h"
#include "client/ui/sprites/ItemPictures.h"
#include "client/ui/widgets/UISpriteAnimation.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/Layouts.h"
#include "features/shop/Videos.h"
#include "model/config/text/TextFormats.h"
#include "model/config/text/TextManager.h"
#include "model/player/PlayerData.h"
#include "model/player/StaticPlayer.h"
#include "model/transport/BrindleTime.h"

namespace {
template <class T>
T* Part(Node& tile, std::string_view path) {
    return BaseMenuUI::FindComponent<T>(&tile, path);
}
void SayIfAny(Node& tile, const std::string& piece, const std::string& text) {
    Part<Label>(tile, piece + "/Text")->SetText(text);
    Part<Image>(tile, piece)->node->SetActive(!text.empty());
}

// If the last visible column ends at the edge of the screen, nobody looks for more. Returns how far the row has to move
// so that a column is cut off there.
float MoveThatCutsOne(float room, float piece, float spacing) {
    const float cut = 0.12f * piece, sliver = 0.08f * piece, seen = std::fmod(room, piece + spacing);
    return seen < sliver ? seen + spacing + cut : std::max(0.f, seen - piece + cut);
}

template <class Condition>
bool Holds(const ShopNode& shelf, Condition isWanted) {
    return isWanted(shelf) ||
           std::ranges::any_of(shelf.children, [&](const ShopNode& child) { return Holds(child, isWanted); });
}
bool HasVideoNow(const ShopNode& product) {
    return Videos::WaitForNext(Videos::Kind::Gems).empty() &&
           Holds(product, [](const ShopNode& each) { return each.kind == ShopNode::Kind::Video; });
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
    // The rarest items are the most attractive.
    std::vector<ItemWon> sorted = product.items;
    std::ranges::stable_sort(sorted, std::greater(), &ItemWon::rarity);
    for (const ItemWon& each : sorted) items.push_back(each.item);
    return items;
}

void ShowPicture(Node& tile, const ShopNode& product) {
    const std::vector<InventoryKey> items =
        product.picture.empty() ? ItemsToShow(product) : std::vector<InventoryKey>();
    const int count = product.picture.empty() ? int(items.size()) : product.heap;
    constexpr const char* places[] = {"Stage/Middle", "Stage/Left", "Stage/Right"};
    for (int i = 0; i < int(std::size(places)); i++) {
        Image* image = Part<Image>(tile, places[i]);
        image->node->SetActive(i < count);
        if (i >= count) continue;
        ItemPictures::Set(image, product.picture.empty() ? items[std::size_t(i)] : InventoryKey());
        if (!product.picture.empty()) image->SetSprite(product.picture);
    }
    // The television runs while there is a video.
    Node* film = Part<Image>(tile, places[0])->node;
    if (HasVideoNow(product) && !product.IsCategory())
        film->GetOrAddComponent<UISpriteAnimation>()->Show(UISpriteAnimation::Series("ui/shop/Television"));
    else if (auto* running = film->GetComponent<UISpriteAnimation>())
        running->Show({});
    const bool isOne = !product.IsCategory() && product.items.size() == 1 && product.items[0].amount > 1;
    Part<Label>(tile, "Stage/Amount")->SetText(isOne ? "× " + std::to_string(product.items[0].amount) : "");
}

// A shelf's description is between its pictures and the number of its items.
void MakeRoomForWords(Node& tile, bool hasWords) {
    constexpr float edge = 124, line = 52;
    Rectangle* stage = Part<Image>(tile, "Stage")->node->rectangle;
    stage->SetOffsets({stage->OffsetMin().x, hasWords ? edge + line : edge}, stage->OffsetMax());
}
}  // namespace

// --- What it says

ShopTile::Price ShopTile::PriceOf(const ShopNode& product) {
    const std::string number = TextManager::SeparateThousandsWithSpaces(product.price);
    switch (product.kind) {
        case ShopNode::Kind::Category: return {Text("X_ITEMS", {std::to_string(product.CountProducts())})};
        case ShopNode::Kind::Pack:
            if (product.IsFreeForPlayer()) return {Text("FREE")};
            return {number, "ui/store/Gem"};
        case ShopNode::Kind::ByteCoins: return {number, "ui/store/Gem"};
        case ShopNode::Kind::CoinOffer: return {number, "ui/store/RediDores"};
        case ShopNode::Kind::Video: {
            const std::string wait = Videos::WaitForNext(Videos::Kind::Gems);
            return {wait.empty() ? Text("WATCH_AN_AD") : wait};
        }
        case ShopNode::Kind::Offer: return {Purchaser::GetLocalizedPrice(IapItems::GetItemWithProductId(product.id))};
    }
    return {};
}

namespace {
const char* LookOf(const ShopNode& product) {
    if (product.isGolden) return "ui/shop/TileGolden";
    const bool isGift =
        product.kind == ShopNode::Kind::Video || (product.kind == ShopNode::Kind::Pack && product.IsFreeForPlayer());
    return isGift ? "ui/shop/TilePurple" : "ui/shop/Tile";
}

bool IsNew(const std::string& pack) {
    return std::ranges::any_of(ItemPacks::newItemPacks,
                               [&](const auto& unseen) { return std::ranges::count(unseen.second, pack) > 0; });
}
bool IsBundle(const ShopNode& product) {
    const iapType type = IapItems::GetItemWithProductId(product.id).type;
    return type == iapType::GemsAndVIP || type == iapType::GemsAndItems || type == iapType::VIPAndItems;
}
std::string NewsOf(const ShopNode& product) {
    if (product.kind == ShopNode::Kind::Offer && IsBundle(product)) return Text("SPECIAL_OFFER");
    if (!product.IsCategory()) return IsNew(product.id) ? Text("NEW") : "";
    if (Holds(product, [](const ShopNode& each) { return each.limitedOffer != LimitedOfferType::None; }))
        return Text("LIMITED_OFFER_LINE");
    if (HasVideoNow(product)) return Text("FREE_GEMS");
    return Holds(product, [](const ShopNode& each) { return IsNew(each.id); }) ? Text("NEW_MULTIPLE") : "";
}
}  // namespace

void ShopTile::Show(Node& tile, const ShopNode& product) {
    Part<Image>(tile, "")->SetSprite(LookOf(product));
    Part<Label>(tile, "Title")->SetText(product.name);
    ShowPicture(tile, product);

    const std::string lock = product.ClanRequirement();
    const bool isSold =
        product.isOneTimeOnly && StaticPlayer::playerData->HasPlayerAlreadyBoughtOneTimeItem(product.id);
    SayIfAny(tile, "Lock", isSold ? Text("SOLD") : lock);
    BaseMenuUI::FindGameObject(&tile, "Price")->SetActive(!isSold && lock.empty());  // the ribbon takes its place
    Part<Label>(tile, "Description")->SetText(product.description);
    if (product.IsCategory()) MakeRoomForWords(tile, !product.description.empty());
    SayIfAny(tile, "New", NewsOf(product));
    Part<Image>(tile, "Badge")->node->SetActive(product.isVIPOnly);
    Part<Image>(tile, "Video")->node->SetActive(product.IsCategory() && HasVideoNow(product));

    const Price price = PriceOf(product);
    Image* icon = Part<Image>(tile, "Price/Icon");
    icon->node->SetActive(price.icon != nullptr);
    if (price.icon) icon->SetSprite(price.icon);
    ShowTimes(tile, product);
}

void ShopTile::ShowTimes(Node& tile, const ShopNode& product) {
    const TimeSpan left = product.limitedTime - BrindleTime::Get();
    SayIfAny(tile, "TimeLeft",
             product.IsLimitedEdition() ? Text("TIME_LEFT", {TextManager::ParseTimespan(left, 1)}) : "");
    Part<Label>(tile, "Price/Text")->SetText(PriceOf(product).text);
}

void ShopTile::Arrange(ScrollView& list, float width, int count, int rows, Vector2 piece, float margin) {
    auto* grid = list.content->node->GetComponent<GridLayout>();
    grid->cellSize = piece;
    grid->rows = rows;
    const auto columns = float((count + rows - 1) / rows);
    const float needed = columns * (piece.x + grid->spacing.x) - grid->spacing.x;
    grid->padding.left = grid->padding.right =
        needed < width ? (width - needed) / 2 : margin + MoveThatCutsOne(width - margin, piece.x, grid->spacing.x);
}
