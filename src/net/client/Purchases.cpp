#include "net/client/Purchases.h"

#include "config/Avatar.h"
#include "data/VendorCatalogs.h"
#include "net/client/LoadingScreenController.h"
#include "net/client/MessageReading.h"
#include "net/client/MessageTable.h"
#include "net/client/NetworkClient.h"
#include "net/requests/NetStrings.h"
#include "net/requests/SettingsRequests.h"
#include "net/requests/ShopRequests.h"
#include "player/record/PlayerData.h"

using namespace MessageReading;

namespace {
// One of each is under way at a time; the next one takes its place.
std::optional<VendorCatalogItem> wantedOffer;
std::optional<AnimationNames> wantedExpression;

void Pay(const VendorCatalogItem& offer) {
    const int price = offer.GetPrice(&Me());
    if (offer.IsGemBought()) {
        Me().UseGemsIfPossible(price);
    } else if (offer.IsBCBought()) {
        Me().UseRediDoresIfPossible(price);
    } else {
        if (offer.extraGemPrice > 0) Me().UseGemsIfPossible(offer.extraGemPrice);
        return Me().RemoveItemsFromInventory(offer.priceItem, offer.price);
    }
    if (Me().CanPlayerBuyFTUESoldItemID(offer.ftueSoldItemID)) Me().PlayerBoughtFTUESoldItemID(offer.ftueSoldItemID);
}

void HandleVendorItemBought(const BSONObject& message) {
    const auto offer = std::exchange(wantedOffer, std::nullopt);
    if (offer && Get(message, NetStrings::Success, false) && message.ContainsKey(NetStrings::Amount)) {
        const int amount = message[NetStrings::Amount].int32Value();
        const bool isItem =
            offer->soldItemCurrencyType == Currency::None && message.ContainsKey(NetStrings::InventoryKey);
        const InventoryKey item = isItem ? Item(message) : InventoryKey();
        const InventoryRecord record = isItem ? RecordIfAny(message) : nullptr;
        Pay(*offer);
        if (isItem) Me().AddItemToInventory(item, amount, record);
        if (offer->soldItemCurrencyType == Currency::RediDore) Me().AddRediDores(amount);
    }
    LoadingScreenController::HideLoading();  // also when the vendor's window has closed meanwhile
    Client().actionVendorItemBought(message);
}

void HandleExpressionBought(const BSONObject& message) {
    const auto expression = std::exchange(wantedExpression, std::nullopt);
    if (expression && message.ContainsKey(NetStrings::PaymentSuccessful)) Me().TryToUseGemsForExpression(*expression);
    Client().OnExpressionBuy(message);
}

const MessageTable ENTRY{{"PVi", Needs::Nothing, HandleVendorItemBought},
                         {"BuyExpression", Needs::Nothing, HandleExpressionBought}};
}  // namespace

void Purchases::BuyFromVendor(Vector2i vendor, const VendorCatalogItem& offer) {
    wantedOffer = offer;
    OutgoingMessages::PurchaseVendorItem(vendor, offer);
}

void Purchases::BuyExpression(AnimationNames expression) {
    wantedExpression = expression;
    OutgoingMessages::BuyExpression(expression);
}
