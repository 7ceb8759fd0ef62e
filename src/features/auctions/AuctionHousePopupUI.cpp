#include "features/auctions/AuctionHousePopupUI.h"

#include "config/rules/Inventory.h"
#include "config/text/TextFormats.h"
#include "config/text/TextManager.h"
#include "engine/ui/InputField.h"
#include "features/auctions/PriceEntry.h"
#include "net/client/ControllerHelper.h"
#include "net/client/MessageReading.h"
#include "net/client/MessageTable.h"
#include "net/requests/NetStrings.h"
#include "net/requests/TradeRequests.h"
#include "player/record/PlayerData.h"
#include "ui/framework/RootUI.h"
#include "ui/popups/QueuedPopupUI.h"
#include "ui/popups/ShowOverUI.h"
#include "ui/sprites/UISpriteStorage.h"
#include "ui/widgets/GenericUIItemSlot.h"
#include "ui/widgets/SalesHistoryContainerUI.h"

using namespace MessageReading;
using TextManager::SeparateThousandsWithSpaces;

namespace {
using MenuType = AuctionHousePopupUI::MenuType;

std::string Gold(const std::string& caption, std::int64_t amount, bool isTooMuch = false) {
    return fmt::format("{}: <{}>{}</color>", caption, isTooMuch ? "#E02020" : "#C8743C",
                       SeparateThousandsWithSpaces(int(std::min<std::int64_t>(amount, 2'147'483'647))));
}

class AuctionPopup : public QueuedPopupUI<AuctionHousePopupUI::Request> {
public:
    // The last prices, and what the same costs now.
    void ShowPrices(InventoryKey item, std::vector<double> prices, int amount, double best) {
        if (item != request->item || !IsPriceAsked()) return;
        FindComponent<SalesHistoryContainerUI>("Prices")->UpdateValues(std::move(prices));
        const std::string price = amount < 1 ? "N/A" : SeparateThousandsWithSpaces(float(best), best < 1);
        SetLabel("Market",
                 IsOrder() ? Text("CURRENT_ORDERS", {std::to_string(amount)}) + "   " + Text("CURRENT_HIGHEST", {price})
                           : Text("ITEMS_ON_SALE", {std::to_string(amount)}) + "   " + Text("CURRENT_LOWEST", {price}));
    }

private:
    bool IsOrder() const { return request->menuType == MenuType::PlaceOrder; }
    bool IsPriceAsked() const { return request->menuType == MenuType::Sell || IsOrder(); }

    void FindOwnComponents() override {
        OnPress("NegativeButton", &AuctionPopup::Close);
        OnPress("PositiveButton", &AuctionPopup::Confirm);
        Field().content = InputField::Content::Digits;
        Field().longest = 10;
        Field().changed.Add(this, [this](const std::string&) { ShowPrice(); });
        FindComponent<GenericUIItemSlot>("Item/Slot")->tapped.Add(this, [this] {
            ShowOverUI::Show(FindGameObject("Item/Slot")->rectangle->OnScreen().Center(), request->item);
        });
    }
    InputField& Field() { return *FindComponent<InputField>("Entry/Field"); }
    void HardwareBackButtonPressed() override {
        Press([this] { Close(); });
    }

    void Confirm() {
        const int price = IsPriceAsked() ? PriceEntry(Field().Text(), IsOrder(), Me()).price : request->price;
        Answer(request->onYes, price);
    }

    void DoVisualRefresh() override {
        QueuedPopupUI::DoVisualRefresh();
        SetLabel("HeaderText", request->header);
        ShowIfAny("Body", request->body);
        FindComponent<GenericUIItemSlot>("Item/Slot")->Show(request->item, request->amount);
        SetLabel("Item/Name", TextManager::GetBlockTypeOrSeedName(request->item));
        SetLabel("PositiveButton/PositiveText", request->yes.empty() ? Text("CONFIRM") : request->yes);
        for (const char* part : {"Entry", "Prices", "Market"}) FindGameObject(part)->SetActive(IsPriceAsked());
        FindGameObject("NegativeButton")->SetActive(request->menuType != MenuType::Claim);
        FindGameObject("PositiveButton")->rectangle->SetPivot({request->menuType == MenuType::Claim ? 0.5f : 0.0f, 0});
        Enable(true);
        if (request->menuType == MenuType::Claim) ShowBill();
        if (!IsPriceAsked()) return ShowIfAny("Fees", request->menuType == MenuType::Claim ? bill : "");
        Field().SetText("", false);
        ShowPrice();
        ShowPrices(request->item, {}, 0, 0);
        (IsOrder() ? OutgoingMessages::SendGetItemAuctionHousePriceHistoryWithVAEOrderData
                   : OutgoingMessages::SendGetItemAuctionHousePriceHistoryWithVAEData)(request->item);
    }

    void Enable(bool isAwake) {
        FindComponent<Button>("PositiveButton")->interactable = isAwake;
        FindComponent<Image>("PositiveButton")->sprite = UISpriteStorage::GetGenericButtonSprite(
            isAwake ? ButtonSprites::AcceptButton : ButtonSprites::InactiveButton);
    }

    // At each digit: what it costs, or why it can't be.
    void ShowPrice() {
        const PriceEntry entry(Field().Text(), IsOrder(), Me());
        Enable(!entry.refusal);
        SetLabel("Entry/Refusal", entry.refusal && *entry.refusal ? Text(entry.refusal) : "");
        std::string fees = Gold(Text(IsOrder() ? "YOU_PAY" : "DEPOSIT"), entry.toPay, Me().bc < entry.toPay) + "\n" +
                           Gold(Text("PROVISION"), entry.commission);
        if (entry.price > 0 && request->amount > 1) {
            const double each = double(entry.price) / request->amount;
            fees +=
                "\n" + Text("YOUR_UNIT_PRICE", {SeparateThousandsWithSpaces(float(each), each != std::floor(each))});
        }
        ShowIfAny("Fees", fees);
    }

    void ShowBill() {
        const int commission = std::max(1, int(std::nearbyint(float(request->commission) * float(request->price))));
        const std::string share =
            fmt::format("{} ({:g}%)", Text("PROVISION"), std::round(request->commission * 1000) / 10);
        const char* thanks = request->discount == AuctionDiscount::None  ? ""
                             : request->discount == AuctionDiscount::VIP ? "VIP"
                                                                         : "STOCKBROKER_DISCOUNT";
        bill = Gold(Text("PAID_PRICE"), request->price) + "\n" + Gold(Text("RETURNED_DEPOSIT"), request->deposit) +
               "\n" + Gold(share, -commission) + (*thanks ? "  " + Text(thanks) : "") + "\n" +
               Gold(Text("TOTAL"), request->price + request->deposit - commission);
    }
    std::string bill;
};
const ScreenMaker<AuctionPopup> maker{Screen::AuctionHousePopupUI};

void HandlePriceHistory(const BSONObject& message) {
    std::vector<double> prices;
    while (const BSONValue* next =
               message.Find(NetStrings::auctionHouseItemDoubleValues + std::to_string(prices.size())))
        prices.push_back(next->doubleValue());
    RootUI* root = ControllerHelper::rootUI;
    auto* popup = root ? dynamic_cast<AuctionPopup*>(root->GetMenufromCache(Screen::AuctionHousePopupUI)) : nullptr;
    if (popup && popup->node->IsActiveSelf())
        popup->ShowPrices(Item(message), std::move(prices), Get(message, NetStrings::Amount, 0),
                          Get(message, NetStrings::RediDoreAmount, 0.0));
}
const MessageTable table{{"AHhE", Needs::World, HandlePriceHistory}};
}  // namespace

void AuctionHousePopupUI::Show(Request request) {
    AuctionPopup::Queue(Screen::AuctionHousePopupUI, std::move(request));
}
