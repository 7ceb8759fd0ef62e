#include "features/auctions/AuctionDeals.h"

#include "base/Log.h"
#include "client/audio/AudioManager.h"
#include "client/avatar/LocalAvatar.h"
#include "client/services/ads/NimbusAdsManager.h"
#include "client/services/analytics/NimbusAnalyticsHelper.h"
#include "client/session/ControllerHelper.h"
#include "client/session/LoadingScreenController.h"
#include "client/session/MessageReading.h"
#include "client/session/MessageTable.h"
#include "client/ui/framework/RootUI.h"
#include "client/ui/popups/Ask.h"
#include "client/world/WorldController.h"
#include "features/auctions/AuctionHousePopupUI.h"
#include "features/auctions/AuctionHouseWindow.h"
#include "features/auctions/Auctions.h"
#include "features/containers/Containers.h"
#include "features/rewards/Rewards.h"
#include "features/shop/Shop.h"
#include "model/config/Economy.h"
#include "model/config/Limits.h"
#include "model/config/rules/Inventory.h"
#include "model/config/rules/Prices.h"
#include "model/config/text/TextFormats.h"
#include "model/config/text/TextManager.h"
#include "model/data/AuctionGoods.h"
#include "model/player/PickUpNotices.h"
#include "model/player/PlayerData.h"
#include "model/requests/NetStrings.h"
#include "model/requests/SessionRequests.h"
#include "model/requests/ShopRequests.h"
#include "model/requests/TradeRequests.h"
#include "model/transport/SessionState.h"
#include "model/world/CollectableData.h"
#include "model/world/World.h"

using namespace MessageReading;
using MenuType = AuctionHousePopupUI::MenuType;

namespace {
Vector2i Terminal() { return AuctionHouseUI::currentMapPoint; }

std::string Coins(int amount) {
    return TextManager::SeparateThousandsWithSpaces(amount) + " " +
           TextManager::GetCurrencyText(Currency::RediDore, amount);
}
std::string NameOf(InventoryKey item) { return TextManager::GetBlockTypeOrSeedName(item); }

bool HasRoomFor(const AuctionListing& listing) {
    const std::string reason = WhyItDoesNotFit(Me().CanPlayerPick(listing.item, listing.amount), listing.item);
    if (!reason.empty()) TellWhyNot("INVENTORY_FULL", reason);
    return reason.empty();
}

// The answer ends the loading screen, whatever it says.
void Send(const std::function<void()>& request) {
    LoadingScreenController::ShowLoading("", {.fullScreen = false, .showBlackVeil = true});
    request();
}
// For listings that somebody else has taken, or that have expired.
void EndTooLate(const char* reason) {
    AuctionHousePopupUI::EndDeal(false);
    TellWhyNot("TOO_LATE", Text(reason));
}
}  // namespace

// -------------------------------------------------------------------------------------------------- others' listings

void AuctionDeals::Buy(const AuctionListing& sale) {
    if (!HasRoomFor(sale)) return;
    if (!Me().CanPlayerAffordRediDorePrice(sale.price)) {
        return Shop::OfferMoreGems(Currency::RediDore, Text("NOT_ENOUGH_REDIDORES_TO_BUY", {NameOf(sale.item)}));
    }
    const auto buy = [sale](int) {
        if (!sale.IsLive()) return EndTooLate("ITEM_NOT_ANYMORE");
        Send([&] { OutgoingMessages::SendBuyOutAuctionHouseItem(Terminal(), sale.item, sale.creationTimestamp); });
    };
    AuctionHousePopupUI::Show({.menuType = MenuType::Buy,
                               .header = Text("BUY_X", {NameOf(sale.item)}),
                               .body = Text("BUY_THIS_FOR") + " " + Coins(sale.price),
                               .yes = Text("BUY"),
                               .item = sale.item,
                               .record = sale.record,
                               .amount = sale.amount,
                               .onYes = buy});
}

void AuctionDeals::Fulfil(const AuctionListing& order) {
    const int held = Me().GetCount(order.item);
    if (held < order.amount)
        return TellWhyNot("NO_ITEMS", Text("YOU_HAVE_X_OF_REQUIRED",
                                           {NameOf(order.item), std::to_string(held), std::to_string(order.amount)}));
    // Named familiars and worn pickaxes can't be delivered for an order.
    if (!ConfigData::CanItemInventoryBaseFulfillVAEOrder(Me().GetInventoryData(order.item).get()))
        return TellWhyNot("INVALID_ITEM",
                          Text(order.item.itemType == InventoryItemType::Familiar ? "FAMILIAR_ORDER_FULFILL_PROMPT"
                               : order.item.itemType == InventoryItemType::Weapon ? "BROKEN_ORDER_FULFILL_PROMPT"
                                                                                  : "UNKNOWN_ORDER_FULFILL_PROMPT"));
    const auto bring = [order](int) {
        if (!order.IsLive()) return EndTooLate("ORDER_NOT_ANYMORE");
        Send([&] { OutgoingMessages::SendFulfillAuctionHouseOrder(Terminal(), order.item, order.creationTimestamp); });
    };
    AuctionHousePopupUI::Show({.menuType = MenuType::FulfillOrder,
                               .header = Text("SELL_X", {NameOf(order.item)}),
                               .body = Text("FULFILL_THIS_FOR") + " " + Coins(order.price),
                               .yes = Text("FULFILL_ORDER"),
                               .item = order.item,
                               .record = order.record,
                               .amount = order.amount,
                               .onYes = bring});
}

// ---------------------------------------------------------------------------------------------------- the player's own

void AuctionDeals::Sell() {
    if (Me().bc < 1) return TellWhyNot("NO_FUNDS", Text("CANT_AFFORD_DEPOSIT", {Coins(1)}));
    const auto askPrice = [](InventoryKey item, const InventoryRecord& record, int amount) {
        AuctionHousePopupUI::Show({.menuType = MenuType::Sell,
                                   .header = Text("PUT_X_FOR_SALE", {NameOf(item)}),
                                   .body = Text("DEPOSIT_RETURNED_ON_SELL"),
                                   .item = item,
                                   .record = record,
                                   .amount = amount,
                                   .onYes = [=](int price) {
                                       Send([=] {
                                           OutgoingMessages::SendSetAuctionHouseItemForSale(
                                               Terminal(),
                                               {item, std::int16_t(amount), price, ConfigData::auctionMaxMinutes});
                                       });
                                   }});
    };
    SelectItemFromInventoryUI::Show({.header = Text("SELECT_ITEM_TO_SELL"),
                                     .offers = AuctionGoods::Contains,
                                     .onPicked = askPrice,
                                     .topic = Text("SELL"),
                                     .body = Text("HOW_MANY_TO_SELL"),
                                     .destination = Text("AUCTION_HOUSE")});
}

void AuctionDeals::Order(InventoryKey item, int amount) {
    AuctionHousePopupUI::Show({.menuType = MenuType::PlaceOrder,
                               .header = Text("PLACE_ORDER_FOR", {NameOf(item)}),
                               .body = Text("PRICE_RETURNED_ON_CANCEL"),
                               .item = item,
                               .amount = amount,
                               .onYes = [=](int price) {
                                   ControllerHelper::rootUI->Close(Screen::AuctionHousePlaceOrderUI);
                                   Send([=] {
                                       OutgoingMessages::SendCreateAuctionHouseOrder(
                                           Terminal(),
                                           {item, std::int16_t(amount), price, ConfigData::auctionMaxMinutes});
                                   });
                               }});
}

void AuctionDeals::TakeBack(const AuctionListing& listing, bool isOrder) {
    if (!isOrder && !HasRoomFor(listing)) return;
    const auto takeBack = [listing, isOrder](int) {
        using namespace OutgoingMessages;
        const auto send = isOrder ? listing.IsLive() ? SendCancelAuctionHouseOrder : SendClaimExpiredAuctionHouseOrder
                          : listing.IsLive() ? SendCancelAuctionHouseItemSale
                                             : SendClaimExpiredAuctionHouseItem;
        Send([&] { send(Terminal(), listing.item, listing.creationTimestamp); });
    };
    AuctionHousePopupUI::Show({.menuType = MenuType::TakeBack,
                               .header = Text(isOrder ? "CANCEL_ORDER_PROMPT" : "REMOVE_ITEM"),
                               .body = isOrder ? Text("YOU_WILL_BE_REFUNDED") + " " + Coins(listing.totalPrice)
                                               : Text("ITEM_WILL_BE_RETURNED"),
                               .item = listing.item,
                               .record = listing.record,
                               .amount = listing.amount,
                               .onYes = takeBack});
}

void AuctionDeals::Collect(const AuctionListing& listing, bool isOrder) {
    if (isOrder && !HasRoomFor(listing)) return;
    Send([&] {
        (isOrder ? OutgoingMessages::SendClaimAuctionHouseOrder : OutgoingMessages::SendClaimSoldAuctionHouseItemFunds)(
            Terminal(), listing.item, listing.creationTimestamp);
    });
}

// Ends the shop status that friends see while the video runs.
static void BackInWorld() {
    if (const World* world = SessionState::world) OutgoingMessages::SendLocationStatusUpdate(world->worldName);
}
void AuctionDeals::OpenSlot(bool isForOrders) {
    OutgoingMessages::SendLocationStatusUpdate(NetStrings::LocationShop);
    const auto watched = [isForOrders] {
        LoadingScreenController::ShowLoading("", {.fullScreen = false});
        OutgoingMessages::AdWatchedForVAE(isForOrders);
    };
    NimbusAdsManager::Watch(isForOrders ? AdType::VAE_ORDER_SLOT : AdType::VAE_SLOT, watched, BackInWorld);
}

// ------------------------------------------------------------------------------------------------ the server's answers

namespace {
enum class Goods { None, Come, Go };  // what the client adds to its inventory, or removes

struct Deal {
    const char* event;
    Goods goods;
    const char *refusalTopic, *refusal;
    bool isTried = false;  // the event also covers refusals
};

constexpr Deal buy{"Buy", Goods::Come, "TOO_LATE", "ITEM_NOT_ANYMORE"},
    fulfil{"FulfillOrder", Goods::Go, "TOO_LATE", "ORDER_NOT_ANYMORE"},
    sell{"SetForSale", Goods::None, "OOPS", "SALE_REFUSED", true},
    order{"PlaceOrder", Goods::None, "OOPS", "SALE_REFUSED", true},
    takeExpired{"ReturnExpiredSale", Goods::Come, "OOPS", "OOPS_ERROR"},
    takeBack{"CancelSale", Goods::Come, "OOPS", "OOPS_ERROR"},
    refundExpired{"ReturnExpiredSale", Goods::None, "OOPS", "ERROR_ORDER_ALREADY_FULFILLED"},
    refund{"CancelOrder", Goods::None, "OOPS", "ERROR_ORDER_ALREADY_FULFILLED"},
    collect{"ClaimOrder", Goods::Come, "OOPS", "OOPS_ERROR"};

void Book(Goods goods, const CollectableData& items) {
    const InventoryKey key = items.GetInventoryKey();
    if (goods == Goods::Come) Me().AddItemToInventory(key, items.amount, items.inventoryData);
    if (goods == Goods::Go) HandOver(key, items.amount);
}

template <const Deal& deal>
void HandleDeal(const BSONObject& message) {
    LoadingScreenController::HideLoading();
    const bool isDone = Get(message, NetStrings::Success, false);
    const BSONValue* items = message.Find(NetStrings::CollectableData);
    if (isDone && items) Book(deal.goods, CollectableData(items->objectValue()));
    if (isDone && message.ContainsKey(NetStrings::RediDoreAmount))
        Me().AddRediDores(message[NetStrings::RediDoreAmount].int32Value());
    if (isDone || deal.isTried) NimbusAnalyticsHelper::TrackAuctionHouse(deal.event);
    AuctionHousePopupUI::EndDeal(isDone);
    if (isDone && items) AudioManager::Play(SoundType::ClaimPrizeShow);
    if (!isDone) {
        LogInfo("{} failed: {}", deal.event, Get(message, NetStrings::ErrorReason, std::string("for unknown reasons")));
        TellWhyNot(deal.refusalTopic, Text(deal.refusal));
    }
    AuctionHouseWindow::Refresh();
}

void HandleNewListing(const BSONObject& message, bool isOrder) {
    int& slots = isOrder ? Me().vaeOrderAdSlotsUnlocked : Me().vaeAdSlotsUnlocked;
    slots = Get(message, NetStrings::auctionHouseAdSlotCount, slots);
    isOrder ? HandleDeal<order>(message) : HandleDeal<sell>(message);
}
void HandleClaimOrder(const BSONObject& message) {
    HandleDeal<collect>(message);
    if (!Get(message, NetStrings::Success, false)) return;
    const CollectableData brought{message[NetStrings::CollectableData].objectValue()};
    AuctionHousePopupUI::Show({.menuType = MenuType::ClaimOrder,
                               .header = Text("ORDER_FULFILLED"),
                               .body = Text("CLAIM_YOUR_ORDER"),
                               .yes = Text("CLAIM"),
                               .item = brought.GetInventoryKey(),
                               .amount = brought.amount});
}
void HandleNewSale(const BSONObject& message) { HandleNewListing(message, false); }
void HandleNewOrder(const BSONObject& message) { HandleNewListing(message, true); }

// The goods are only shown; the money arrives in a message of its own.
void HandleClaimFunds(const BSONObject& message) {
    LoadingScreenController::HideLoading();
    NimbusAnalyticsHelper::TrackAuctionHouse("ClaimProfit");
    AuctionHouseWindow::Refresh();
    if (!Get(message, NetStrings::Success, false)) return TellWhyNot("OOPS", Text("OOPS_ERROR"));
    const CollectableData sold{message[NetStrings::CollectableData].objectValue()};
    const auto bill = message[NetStrings::auctionHouseItemIntValues].int32ListValue();
    if (bill.size() < 3) throw BSONError("a bill needs three or four numbers");
    AudioManager::Play(SoundType::ClaimPrizeShow);
    AuctionHousePopupUI::Show({.menuType = MenuType::Claim,
                               .header = Text("CLAIM_YOUR_PROFIT"),
                               .yes = Text("CLAIM"),
                               .item = sold.GetInventoryKey(),
                               .amount = sold.amount,
                               .price = bill[0],
                               .deposit = bill[1],
                               .commission = bill[2] / 100.0,
                               .discount = AuctionDiscount(bill.size() > 3 ? bill[3] : 0)});
}

void HandlePending(const BSONObject& message) {
    AuctionHouseWindow::ShowCounts(Get(message, NetStrings::Amount, 0), Get(message, NetStrings::Amount2, 0));
}

void HandleSlotOpened(const BSONObject& message) {
    LoadingScreenController::HideLoading();
    BackInWorld();
    if (!message.ContainsKey(NetStrings::auctionHouseAdSlotCount)) return;
    (Get(message, "BewF", false) ? Me().vaeOrderAdSlotsUnlocked : Me().vaeAdSlotsUnlocked) =
        message[NetStrings::auctionHouseAdSlotCount].int32Value();
    AuctionHouseWindow::Refresh();
}

const MessageTable ENTRY{{"AHBuyMsg", Needs::World, HandleDeal<buy>},
                         {"AHFOMsg", Needs::World, HandleDeal<fulfil>},
                         {"AHSellMsg", Needs::World, HandleNewSale},
                         {"AHCOMsg", Needs::World, HandleNewOrder},
                         {"AHCEMsg", Needs::World, HandleDeal<takeExpired>},
                         {"AHCancelMsg", Needs::World, HandleDeal<takeBack>},
                         {"AHCEOMsg", Needs::World, HandleDeal<refundExpired>},
                         {"AHCancelOMsg", Needs::World, HandleDeal<refund>},
                         {"AHClOMsg", Needs::World, HandleClaimOrder},
                         {"AHCFMsg", Needs::World, HandleClaimFunds},
                         {"AHQPItems", Needs::Nothing, HandlePending},
                         {"AdVAE", Needs::Nothing, HandleSlotOpened}};
}  // namespace
