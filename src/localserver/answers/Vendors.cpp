// What vendors and altars sell. The client adds the goods to its inventory when the answer says so.
#include "localserver/answers/Vendors.h"

#include "localserver/Furniture.h"
#include "localserver/Newcomers.h"
#include "localserver/RequestTable.h"
#include "localserver/Server.h"
#include "localserver/answers/Characters.h"
#include "model/config/Limits.h"
#include "model/config/rules/Npcs.h"
#include "model/data/Recipes.h"
#include "model/data/VendorCatalogs.h"
#include "model/items/NPCs.h"
#include "model/requests/Message.h"

namespace {
bool Sells(const World& world, Vector2i p, VendorNPCCatalog catalog) {
    const BlockType block = world.GetBlockType(p);
    if (const auto* vendor = As<IVendorNPC>(world.GetWorldItemData(p)))
        return std::ranges::count(vendor->vendorNPCCatalogs, int(catalog)) > 0;
    constexpr BlockType altars[] = {BlockType::DemonAltar, BlockType::OldAltar, BlockType::SuperHeroAltar};
    return std::ranges::count(altars, block) > 0 &&
           std::ranges::count(ConfigData::GetAltarCatalogs(block), catalog) > 0;
}

bool HasRoom(const PlayerData& player, const VendorCatalogItem& offer) {
    if (offer.soldItemCurrencyType != Currency::None) return true;
    std::vector<RequiredItem> usedUp;
    if (offer.priceCurrencyType == Currency::None) usedUp.push_back({offer.priceItem, offer.price});
    return HasRoomFor(player, offer.soldItem, usedUp, offer.soldItemAmount);
}

// All or nothing.
bool Pay(Account& account, const VendorCatalogItem& offer) {
    PlayerData& player = account.record;
    const int price = offer.GetPrice(&player), gems = offer.IsGemBought() ? price : offer.extraGemPrice,
              coins = offer.IsBCBought() ? price : 0;
    const bool paysItems = offer.priceCurrencyType == Currency::None;
    if (player.gems < gems || player.bc < coins || (paysItems && !player.CanTransfer(offer.priceItem, offer.price)))
        return false;
    player.gems -= gems;
    player.bc -= coins;
    if (paysItems) account.Remove(offer.priceItem, offer.price);
    if (player.CanPlayerBuyFTUESoldItemID(offer.ftueSoldItemID))
        player.PlayerBoughtFTUESoldItemID(offer.ftueSoldItemID);
    return account.isChanged = true;
}

// The client's version of the catalogue may have something else in that place.
bool IsMeant(const VendorCatalogItem& offer, const BSONObject& request) {
    const BSONValue* item = request.Find(NetStrings::InventoryKey);
    return !item || InventoryKey::IntToInventoryKey(item->int32Value()).blockType == offer.soldItem.blockType;
}

void AnswerPurchase(Session& session, const BSONObject& request) {
    const Vector2i p = session.TileIn(request);
    const auto catalog = VendorNPCCatalog(request[NetStrings::vendorCatalog].int32Value());
    const int index = request[NetStrings::vendorIndex].int32Value();
    const VendorCatalogData* data = VendorCatalogs::GetVendorCatalogData(catalog);
    Account& account = *session.account;
    Message answer("PVi");
    const bool isThere = data && index >= 0 && index < int(data->availableItems.size()) &&
                         session.Reaches(p, ConfigData::worldItemUpdateMaxRange) &&
                         Sells(session.room->world, p, catalog);
    const VendorCatalogItem* offer = isThere ? &data->availableItems[std::size_t(index)] : nullptr;
    if (!offer || !IsMeant(*offer, request) || !HasRoom(account.record, *offer) || !Pay(account, *offer))
        return session.Send(answer.Add(NetStrings::Success, false));
    answer.Add(NetStrings::Success, true).Add(NetStrings::Amount, offer->soldItemAmount);
    if (offer->soldItemCurrencyType == Currency::Gem) {
        account.record.AddGems(offer->soldItemAmount);
    } else if (offer->soldItemCurrencyType == Currency::RediDore) {
        account.record.AddRediDores(offer->soldItemAmount);
    } else {
        account.Add(offer->soldItem, offer->soldItemAmount);
        answer.Add(offer->soldItem).Add(account.record.GetInventoryData(offer->soldItem));
    }
    session.Send(answer);
}

// --- On the street of the hub

void PutUpTraders(World& world, Vector2i left) {
    PutUpVendor(world, left + Vector2i{1, 0}, VendorNPCVisualLookType::RediDoreExchangeVendor);
    PutUpVendor(world, left + Vector2i{5, 0}, VendorNPCVisualLookType::MysteryMerchantVendor);
    for (int i = 0; i < 3; i++) world.SetBlock(BlockType(int(BlockType::HubSignBank1) + i), left + Vector2i{i, 3});
}
void PutUpPrizeOfMonth(World& world, Vector2i left) { PutUpPrize(world, left, BlockType::BonusGrandPrizeLowerLeft); }
const Furniture traders{WorldType::VantoraStation, "traders", 7, PutUpTraders},
    prize{WorldType::VantoraStation, "the prize of the month", 4, PutUpPrizeOfMonth};

const Gifts ENTRY{{BlockType::NetherCrystal, 20}};
const RequestTable ENTRY{{"PVi", AnswerPurchase}};
}  // namespace

void PutUpVendor(World& world, Vector2i p, VendorNPCVisualLookType vendor) {
    if (auto* seller = As<IVendorNPC>(PutUpCharacter(world, BlockType::VendorNPC, p))) {
        seller->vendorNPCVisualLookType = int(vendor);
        seller->vendorNPCCatalogs = {int(vendor)};
    }
}

void PutUpPrize(World& world, Vector2i left, BlockType frame) {
    world.SetBlock(BlockType::BonusGrandPrize, left);  // its picture hangs beside it
    for (int i = 0; i < 4; i++) {
        const auto piece = BlockType(int(frame) + i);
        world.SetBlock(piece, left + Vector2i{1 + i % 2, i / 2},
                       World::GetLayerOf(piece).value_or(LayerType::Background));
    }
}
