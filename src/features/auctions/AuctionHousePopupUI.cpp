#include "features/auctions/AuctionHousePopupUI.h"

#include "client/session/MessageReading.h"
#include "client/session/MessageTable.h"
#include "client/ui/framework/FindScreen.h"
#include "client/ui/framework/RootUI.h"
#include "client/ui/popups/QueuedPopupUI.h"
#include "client/ui/popups/ShowOverUI.h"
#include "client/ui/sprites/UISpriteStorage.h"
#include "client/ui/widgets/GenericUIItemSlot.h"
#include "client/ui/widgets/SalesHistoryContainerUI.h"
#include "client/ui/widgets/ScreenParticles.h"
#include "engine/device/Window.h"
#include "engine/tween/Tween.h"
#include "engine/ui/InputField.h"
#include "features/auctions/PriceEntry.h"
#include "model/config/rules/Inventory.h"
#include "model/config/rules/Prices.h"
#include "model/config/text/TextFormats.h"
#include "model/config/text/TextManager.h"
#include "model/player/PlayerData.h"
#include "model/requests/NetStrings.h"
#include "model/requests/TradeRequests.h"

using namespace MessageReading;
using TextManager::SeparateThousandsWithSpaces;

namespace {
using MenuType = AuctionHousePopupUI::MenuType;

constexpr const char *stockbrokerColor = "#A010D8", *vipColor = "#C08A00";  // of captions that name a discount

std::string Sum(const std::string& caption, std::int64_t amount, const char* captionColor = nullptr,
                bool isTooMuch = false) {
    return fmt::format("{}: <{}>{}</color>",
                       captionColor ? fmt::format("<{}>{}</color>", captionColor, caption) : caption,
                       isTooMuch ? "#E02020" : "#C8743C",
                       SeparateThousandsWithSpaces(int(std::min<std::int64_t>(amount, 2'147'483'647))));
}

class AuctionPopup : public QueuedPopupUI<AuctionHousePopupUI::Request> {
public:
    // The latest prices, and the best price at the moment.
    void ShowPrices(InventoryKey item, std::vector<double> prices, int amount, double best) {
        if (!IsPriceAsked()) return;
        if (item != request->item) prices.clear(), amount = 0;
        FindComponent<SalesHistoryContainerUI>("Item/Prices")->UpdateValues(std::move(prices));
        FindGameObject("Item/Waiting")->SetActive(false);
        const std::string price = amount < 1 ? "N/A" : SeparateThousandsWithSpaces(float(best), best < 1);
        SetLabel("Market",
                 IsOrder() ? Text("CURRENT_ORDERS", {std::to_string(amount)}) + "   " + Text("CURRENT_HIGHEST", {price})
                           : Text("ITEMS_ON_SALE", {std::to_string(amount)}) + "   " + Text("CURRENT_LOWEST", {price}));
    }

    void EndDeal(bool isDone) {
        if (!isWaiting) return;
        if (isDone) FlyAway();
        Close();
    }

private:
    bool IsOrder() const { return request->menuType == MenuType::PlaceOrder; }
    bool IsPriceAsked() const { return request->menuType == MenuType::Sell || IsOrder(); }
    bool HasOneButton() const {
        return request->menuType == MenuType::Claim || request->menuType == MenuType::ClaimOrder;
    }
    bool DoesEnterConfirm() const override { return HasOneButton(); }

    void FindOwnComponents() override {
        OnPress("NegativeButton", &AuctionPopup::Close);
        OnPress("PositiveButton", &AuctionPopup::Confirm);
        Field().content = InputField::Content::Digits;
        Field().longest = 10;
        Field().changed.Add(this, [this](const std::string&) { ShowPrice(); });
        OnPress("Fees/ToPay", [this] { Explain("Fees/ToPay", IsOrder() ? "ORDER_PRICE_INFO" : "DEPOSIT_INFO"); });
        OnPress("Fees/Provision",
                [this] { Explain("Fees/Provision", IsOrder() ? "ORDER_PROVISION_INFO" : "PROVISION_INFO"); });
        FindComponent<GenericUIItemSlot>("Item/Slot")->tapped.Add(this, [this] {
            ShowOverUI::Show(FindGameObject("Item/Slot")->rectangle->OnScreen().Center(), request->item,
                             request->record);
        });
    }
    InputField& Field() { return *FindComponent<InputField>("Entry/Field"); }
    void Explain(const char* piece, const char* text) {
        ShowOverUI::Show(FindGameObject(piece)->rectangle->OnScreen().Center(), {}, "", Text(text));
    }
    void HardwareBackButtonPressed() override {
        Press([this] { HasOneButton() ? Confirm() : Close(); });
    }

    void Confirm() {
        switch (request->menuType) {
            case MenuType::Buy:
            case MenuType::FulfillOrder:
                isWaiting = true;
                Enable(false);
                if (const auto once = std::exchange(request->onYes, nullptr)) once(request->price);
                return;
            case MenuType::ClaimOrder: FlyAway(); break;
            default: break;
        }
        Answer(request->onYes, IsPriceAsked() ? PriceEntry(Field().Text(), IsOrder(), Me()).price : request->price);
    }

    // The goods outlast the popup: they fall towards the player, or rise towards the buyer whose order they fulfil.
    void FlyAway() {
        constexpr float pause = 0.5f, secondsOfFlight = 0.4f;
        const Rect place = FindGameObject("Item/Slot")->rectangle->OnScreen();
        Node* goods = Layouts::Load("GenericUIItemSlot", RootUI::GetParentForMenus());
        goods->rectangle->SetSize(place.Size());
        goods->SetPosition({place.Center().x, place.Center().y, 0});
        goods->GetComponent<GenericUIItemSlot>()->ShowPicture(request->item);
        FindComponent<Image>(goods, "Button")->SetAlpha(0);  // without its frame
        ScreenParticles::Play(goods, "PrizeClaimed");
        const float edge =
            request->menuType == MenuType::FulfillOrder ? Window::Size().y + place.height : -place.height;
        Tweens::Position(goods, {place.Center().x, edge, 0}, secondsOfFlight)
            .Delay(pause)
            .With(Ease::ExpoOut)
            .WhenDone(goods->rectangle, [goods] { Destroy(goods); });
    }

    void DoVisualRefresh() override {
        QueuedPopupUI::DoVisualRefresh();
        SetLabel("HeaderText", request->header);
        ShowIfAny("Body", request->body);
        FindComponent<GenericUIItemSlot>("Item/Slot")->Show(request->item, request->amount);
        SetLabel("Item/Name", TextManager::GetBlockTypeOrSeedName(request->item));
        SetLabel("PositiveButton/PositiveText", request->yes.empty() ? Text("CONFIRM") : request->yes);
        for (const char* part : {"Entry", "Fees", "Item/Prices", "Item/Waiting", "Market"})
            FindGameObject(part)->SetActive(IsPriceAsked());
        OfferButtons(true, !HasOneButton());
        Enable(true);
        isWaiting = false;
        if (!IsPriceAsked()) return ShowIfAny("Bill", request->menuType == MenuType::Claim ? Bill() : "");
        Field().SetText("", false);
        ShowPrice();
        FindComponent<SalesHistoryContainerUI>("Item/Prices")->UpdateValues({});
        SetLabel("Market", Text("LOADING"));
        (IsOrder() ? OutgoingMessages::SendGetItemAuctionHousePriceHistoryWithVAEOrderData
                   : OutgoingMessages::SendGetItemAuctionHousePriceHistoryWithVAEData)(request->item);
    }

    // An arrow that points at the entry while its price isn't valid.
    void Beckon(bool isWanted) {
        Node* arrow = FindGameObject("Entry/Beside/Arrow");
        if (arrow->IsActiveSelf() == isWanted) return;
        arrow->SetActive(isWanted);
        beckoning.Drop();
        arrow->rectangle->SetAnchoredPosition({});
        constexpr int endlessly = 10'000'000;
        if (isWanted)
            beckoning =
                Tweens::AnchoredPosition(arrow->rectangle, {25, 0}, 0.3f).With(Ease::QuadOut).PingPong(endlessly);
    }
    void Enable(bool isAwake) {
        FindComponent<Button>("PositiveButton")->interactable = isAwake;
        FindComponent<Image>("PositiveButton")->sprite = UISpriteStorage::GetGenericButtonSprite(
            isAwake ? ButtonSprites::AcceptButton : ButtonSprites::InactiveButton);
    }

    // Called at each digit: shows the costs, or why the price is refused.
    void ShowPrice() {
        const PriceEntry entry(Field().Text(), IsOrder(), Me());
        Enable(!entry.refusal);
        Beckon(entry.refusal);
        SetLabel("Entry/Refusal", entry.refusal && *entry.refusal ? Text(entry.refusal) : "");
        const bool isStockbroker = Me().GetIsPerkActive(PerksType::Stockbroker);
        SetLabel("Fees/ToPay/Text",
                 Sum(Text(IsOrder() ? "YOU_PAY" : "DEPOSIT"), entry.toPay,
                     isStockbroker && !IsOrder() ? stockbrokerColor : nullptr, Me().bc < entry.toPay));
        SetLabel("Fees/Provision/Text", Sum(Text("PROVISION"), entry.commission,
                                            isStockbroker                 ? stockbrokerColor
                                            : Me().IsPlayerCurrentlyVIP() ? vipColor
                                                                          : nullptr));
        std::string terms = Text("ITEM_WILL_BE_ON_SALE_FOR", {Text("X_HOURS", {"72"})});
        if (entry.price > 0 && request->amount > 1) {
            const double each = double(entry.price) / request->amount;
            terms +=
                "   " + Text("YOUR_UNIT_PRICE", {SeparateThousandsWithSpaces(float(each), each != std::floor(each))});
        }
        ShowIfAny("Bill", terms);
    }

    std::string Bill() const {
        const int commission = ConfigData::GetAuctionCommission(request->price, float(request->commission));
        const std::string share =
            fmt::format("{} ({:g}%)", Text("PROVISION"), std::round(request->commission * 1000) / 10);
        const bool isVIP = request->discount == AuctionDiscount::VIP;
        const char *thanks = isVIP ? "VIP" : "STOCKBROKER_DISCOUNT", *color = isVIP ? vipColor : stockbrokerColor;
        const bool hasDiscount = request->discount != AuctionDiscount::None;
        return Sum(Text("PAID_PRICE"), request->price) + "\n" + Sum(Text("RETURNED_DEPOSIT"), request->deposit) + "\n" +
               Sum(share, -commission, hasDiscount ? color : nullptr) + (hasDiscount ? "  " + Text(thanks) : "") +
               "\n" + Sum(Text("TOTAL"), std::int64_t(request->price) + request->deposit - commission);
    }
    bool isWaiting = false;  // for the server's answer
    Tween beckoning;
};
const ScreenMaker<AuctionPopup> ENTRY{Screen::AuctionHousePopupUI};

void HandlePriceHistory(const BSONObject& message) {
    if (AuctionPopup* popup = ShownScreen<AuctionPopup>())
        popup->ShowPrices(Item(message), SalesHistoryContainerUI::PricesIn(message),
                          Get(message, NetStrings::Amount, 0), Get(message, NetStrings::RediDoreAmount, 0.0));
}
const MessageTable ENTRY{{"AHhE", Needs::World, HandlePriceHistory}};
}  // namespace

void AuctionHousePopupUI::Show(Request request) {
    AuctionPopup::Queue(Screen::AuctionHousePopupUI, std::move(request));
}
void AuctionHousePopupUI::EndDeal(bool isDone) {
    if (AuctionPopup* popup = ShownScreen<AuctionPopup>()) popup->EndDeal(isDone);
}
