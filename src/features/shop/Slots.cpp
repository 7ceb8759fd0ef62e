// More inventory slots: the popups that offer them, and the purchase. The gems are taken with the server's answer.
#include <utility>

#include "client/audio/AudioManager.h"
#include "client/services/analytics/MetriskAnalytics.h"
#include "client/session/LoadingScreenController.h"
#include "client/session/MessageReading.h"
#include "client/session/MessageTable.h"
#include "client/ui/inventory/InventoryControl.h"
#include "client/ui/popups/Ask.h"
#include "client/ui/popups/QueuedPopupUI.h"
#include "features/shop/Purchases.h"
#include "model/config/text/TextFormats.h"
#include "model/config/text/TextManager.h"
#include "model/data/InventorySlotUpgrades.h"
#include "model/player/PlayerData.h"
#include "model/requests/NetStrings.h"
#include "model/requests/OutgoingMessages.h"

using namespace MessageReading;

namespace {
std::string wantedProduct;  // that the slots are bought for

void BuySlotsFor(const std::string& product) {
    const int price = InventorySlotUpgrades::GetUpgradePriceInGems(Me().inventorySlots);
    if (price < 0) return;
    if (!Me().DoesPlayerHaveEnoughFor(price))
        return Purchases::OfferMoney(Currency::Gem, Text("CANT_AFFORD_INVENTORY_SPACE"), product);
    wantedProduct = product;
    LoadingScreenController::ShowLoading("", {.fullScreen = false});
    OutgoingMessages::SendBuyInventorySlots();
}
std::string PriceText(int price) { return price > 0 ? TextManager::SeparateThousandsWithSpaces(price) : Text("FREE"); }

// --- Something to buy, with a picture

class CustomIconPurchase : public QueuedPopupUI<CustomIconPurchaseUI::Request> {
public:
    void FindOwnComponents() override {
        OnPress("PositiveButton", [this] { Answer(request->positiveAction); });
        OnPress("NegativeButton", [this] { Answer(request->negativeAction); });
    }
    void HardwareBackButtonPressed() override {
        Press([this] { Answer(request->negativeAction); });
    }
    void DoVisualRefresh() override {
        QueuedPopupUI::DoVisualRefresh();
        SetLabel("HeaderText", request->header.empty() ? Text("ARE_YOU_SURE") : request->header);
        ShowIfAny("BodyText", request->body);
        ShowIfAny("InfoText", request->info);
        FindComponent<Image>("Picture/Icon")->sprite = request->icon;
        SetLabel("Picture/Amount", request->amount);
        SetLabel("NegativeButton/NegativeText", request->negativeText.empty() ? Text("CANCEL") : request->negativeText);
        SetLabel("PositiveButton/Price/Text", request->positiveText.empty() ? Text("OK") : request->positiveText);
        Image* currency = FindComponent<Image>("PositiveButton/Price/Icon");
        currency->node->SetActive(request->currency != Currency::None);
        currency->SetSprite(request->currency == Currency::RediDore ? "ui/store/RediDores" : "ui/store/Gem");
    }
};
const ScreenMaker<CustomIconPurchase> ENTRY{Screen::CustomIconPurchaseUI};
}  // namespace

void CustomIconPurchaseUI::Show(Request request) {
    CustomIconPurchase::Queue(Screen::CustomIconPurchaseUI, std::move(request));
}

// --- A pack doesn't fit

void Purchases::OfferSlots(int needed, const std::string& product) {
    const std::string info = Text(
        "THIS_PACK_NEEDS_X_SLOTS_HAVE_Y",
        {fmt::format("<#5DF060>{}</color>", needed), std::to_string(std::max(0, Me().GetCurrentFreeSlotsCount()))});
    const int price = InventorySlotUpgrades::GetUpgradePriceInGems(Me().inventorySlots);
    if (price < 0) return TellWhyNot("NOT_ENOUGH_ROOM", info);
    AudioManager::Play(SoundType::PurchaseFail);
    CustomIconPurchaseUI::Show(
        {.icon = Sprites::Find("ui/hud/Bag"),
         .header = Text("NOT_ENOUGH_INVENTORY_SPACE"),
         .body = info,
         .positiveText = PriceText(price),
         .currency = price > 0 ? Currency::Gem : Currency::None,
         .positiveAction = [product] { BuySlotsFor(product); },
         .info = Text("BUY_INVENTORY_PROMPT", {std::to_string(BuyInventorySpaceLogic::slotsOfOnePurchase)})});
}

void BuyInventorySpaceLogic::BuyInventorySpace() { BuySlotsFor(""); }

// --- After the purchase

namespace {
void HandleSlotsBought(const BSONObject& message) {
    LoadingScreenController::HideLoading();
    const std::string product = std::exchange(wantedProduct, "");
    if (!message.ContainsKey(NetStrings::Success)) {
        if (Get(message, NetStrings::ErrorReason, std::string()) == "NEm")
            return Purchases::OfferMoney(Currency::Gem, Text("NOT_ENOUGH_GEMS_TO_BUY_INVENTORY"), product);
        return TellWhyNot("OOPS", Text("PURCHASE_FAILED_RETRY"));
    }
    constexpr int most = 1000;  // that can be bought
    const int price = Get(message, "RG", 0), before = Me().inventorySlots;
    if (price > 0) Me().UseGemsIfPossible(price);
    Me().inventorySlots =
        std::int16_t(std::clamp(message[NetStrings::Amount].int32Value(), before, std::max(before, most)));
    AudioManager::Play(SoundType::PurchaseSuccess);
    MetriskAnalytics::TrackInAppPurchase(fmt::format("InventorySpace{}", Me().inventorySlots), "buyInventorySpace", 1,
                                         price, "Gem");
    if (InventoryControl* drawer = Drawer()) drawer->StartCreateNewSlots();
    // Now there may be room for what the player wanted.
    if (!product.empty()) return Purchases::Offer(product);
    Ask({.topic = Exclaimed(Text("SUCCESS")),
         .body = Text("THANK_YOU_FOR_PURCHASE"),
         .mode = PopupMode::JustAction,
         .analyticsKey = "SUCCESS"});
}
const MessageTable ENTRY{{"BuyInventorySlots", Needs::Nothing, HandleSlotsBought}};
}  // namespace
