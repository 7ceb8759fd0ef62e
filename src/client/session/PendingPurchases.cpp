#include "client/session/PendingPurchases.h"

#include "client/session/LoadingScreenController.h"
#include "client/session/MessageReading.h"
#include "client/session/MessageTable.h"
#include "model/data/VendorCatalogs.h"
#include "model/player/PlayerData.h"
#include "model/requests/NetStrings.h"
#include "model/requests/SettingsRequests.h"
#include "model/requests/ShopRequests.h"

using namespace MessageReading;

namespace {
// The purchases that the server hasn't answered yet: at most one of each kind, which a new one replaces.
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
    LoadingScreenController::HideLoading();  // even if the vendor's window has closed by now
    PendingPurchases::vendorAnswered(message);
}

void HandleExpressionBought(const BSONObject& message) {
    const auto expression = std::exchange(wantedExpression, std::nullopt);
    if (expression && message.ContainsKey(NetStrings::PaymentSuccessful)) Me().TryToUseGemsForExpression(*expression);
    PendingPurchases::expressionAnswered(message);
}

const MessageTable ENTRY{{"PVi", Needs::Nothing, HandleVendorItemBought},
                         {"BuyExpression", Needs::Nothing, HandleExpressionBought}};
}  // namespace

void PendingPurchases::BuyFromVendor(Vector2i vendor, const VendorCatalogItem& offer) {
    wantedOffer = offer;
    OutgoingMessages::PurchaseVendorItem(vendor, offer);
}

void PendingPurchases::BuyExpression(AnimationNames expression) {
    wantedExpression = expression;
    OutgoingMessages::BuyExpression(expression);
}
