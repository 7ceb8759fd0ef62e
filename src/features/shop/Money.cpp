// Purchases with real money: the server opens the purchase, and the store takes the payment. Once it has confirmed
// that, client and server both add the product.
#include "client/audio/AudioManager.h"
#include "client/services/analytics/MetriskAnalytics.h"
#include "client/services/analytics/NimbusAnalyticsHelper.h"
#include "client/services/analytics/PartnerServices.h"
#include "client/services/store/Purchaser.h"
#include "client/session/LoadingScreenController.h"
#include "client/session/MessageReading.h"
#include "client/session/MessageTable.h"
#include "client/ui/popups/Ask.h"
#include "features/rewards/Rewards.h"
#include "features/shop/MainMenuShop.h"
#include "features/shop/Purchases.h"
#include "model/config/text/TextManager.h"
#include "model/player/PlayerData.h"
#include "model/requests/NetStrings.h"
#include "model/requests/QuestRequests.h"
#include "model/requests/SessionRequests.h"
#include "model/requests/ShopRequests.h"
#include "model/transport/BrindleTime.h"

using namespace MessageReading;

namespace {
IapItem wanted;  // that the server is asked about

void AwaitStore() { LoadingScreenController::ShowLoading(Text("LOADING_IAP"), {.fullScreen = false}); }

void OpenPurchase() {
    AwaitStore();
    OutgoingMessages::RequestMobileIAPTransaction(wanted.storeID);
}

void TellFailure(const std::string& reason) {
    LoadingScreenController::HideLoading();
    TellWhyNot("PURCHASE_FAILED", reason.empty() ? Text("UNKNOWN_IAP_ERROR") : reason);
}

// Items are shown in open boxes; gems and VIP time are announced.
void Receive(const IapItem& product) {
    Sales::Grant(product, Me());
    AudioManager::Play(SoundType::PurchaseSuccess);
    if (product.gemAmount > 0) MetriskAnalytics::TrackAddGems("IAP", product.gemAmount);
    if (product.itemAmount > 0)
        Purchases::ShowBought(
            {.items = {{InventoryKey(product.itemType), product.itemAmount}}, .look = {.isOpen = true}});
    if (product.gemAmount > 0 || product.vipAmount > 0)
        SimpleBluePopupPrizeAnimator::StartIAPAnimator(product, MainMenuShop::ComeBack, [] {
            if (Me().IsPlayerCurrentlyVIP() && Me().nextDailyBonusGiveAwayClaimTime <= BrindleTime::Get())
                OutgoingMessages::ClaimDailyBonusGiveAway();
        });
    MainMenuShop::Refresh();
}

void HandleOutcome(const IapItem& product, PurchaseResult result) {
    OutgoingMessages::SendMobileIAPTransactionEnded(result == PurchaseResult::Success,
                                                    result == PurchaseResult::Success ? "" : NameOf(result));
    LoadingScreenController::HideLoading();
    if (result == PurchaseResult::Success) {
        constexpr const char* currency = "USD";  // of the table's cents
        const std::string price = fmt::format("{}.{:02}", product.steamCentPrice / 100, product.steamCentPrice % 100);
        MetriskAnalytics::TrackRealPayment(product.storeID, float(product.steamCentPrice) / 100, product.storeID,
                                           currency);
        AttriqHelper::TrackRevenue(product.storeID, NameOf(product.type), currency, price);
        return Receive(product);
    }
    OutgoingMessages::SendIAPErrorInfoMessage(NameOf(result));
    const NimbusAnalyticsHelper::StoreProduct sold{.type = "Consumable",
                                                   .id = product.storeID,
                                                   .localizedPrice = Purchaser::GetLocalizedPrice(product),
                                                   .storeSpecificId = product.storeID};
    NimbusAnalyticsHelper::TrackPurchaseFailed(&sold, NameOf(result));
    if (result != PurchaseResult::UserCancelled) TellFailure(Text("PURCHASE_FAILED_RETRY"));
}

// --- The server's answers

void HandlePurchaseOpened(const BSONObject&) {
    if (wanted.id == iapId::Error) return LoadingScreenController::HideLoading();
    const IapItem product = std::exchange(wanted, {});
    LoadingScreenController::HideLoading();
    Purchaser::Buy(product, [product](PurchaseResult result) { HandleOutcome(product, result); });
}

void HandleOfferChecked(const BSONObject& message) {
    const int offer = Get(message, NetStrings::LimitedTimeOfferType, 0);
    if (offer <= 0 || !message.ContainsKey(NetStrings::Success)) return;
    if (message[NetStrings::Success].boolValue()) return OpenPurchase();
    wanted = {};
    LoadingScreenController::HideLoading();
    Purchases::Refuse({Sales::Refusal::AlreadyBought}, {});
}

void HandleFailure(const BSONObject& message) {
    NimbusAnalyticsHelper::TrackPurchaseFailedByServer("fail1");
    TellFailure(Text(Get(message, NetStrings::message, std::string())));
}

const MessageTable ENTRY{{"TransactionStarted", Needs::Nothing, HandlePurchaseOpened},
                         {"CBlO", Needs::Nothing, HandleOfferChecked},
                         {"IAPError", Needs::Nothing, HandleFailure}};
}  // namespace

void Purchases::BuyForMoney(const IapItem& product) {
    if (product.id == iapId::Error) return Refuse({Sales::Refusal::NotOnSale}, {});
    if (product.itemAmount > 0) {
        const Sales::Answer room = Sales::CheckRoom(InventoryKey(product.itemType), product.itemAmount, Me());
        ShopNode node;
        node.id = product.storeID;
        node.items = {{InventoryKey(product.itemType), product.itemAmount}};
        if (room.refusal != Sales::Refusal::None) return Refuse(room, node);
    }
    const LimitedOfferType offer = product.limitedOfferType;
    if (offer != LimitedOfferType::None && !Me().IsLimitedTimeOfferAvailable(offer))
        return Refuse({Sales::Refusal::NotOnSale}, {});
    wanted = product;
    if (offer == LimitedOfferType::None) return OpenPurchase();
    AwaitStore();
    OutgoingMessages::SendCanBuyLimitedTimeOffer(offer);
}
