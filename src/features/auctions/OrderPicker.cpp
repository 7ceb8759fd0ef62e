// The first step of an order: players choose an item, and how many they want.
#include "client/ui/framework/PopupMenuUI.h"
#include "client/ui/framework/RootUI.h"
#include "client/ui/framework/Rows.h"
#include "client/ui/popups/Ask.h"
#include "client/ui/sprites/UISpriteStorage.h"
#include "client/ui/widgets/GenericUIItemSlot.h"
#include "features/auctions/AuctionDeals.h"
#include "features/auctions/GoodsFinder.h"
#include "model/config/rules/Inventory.h"
#include "model/config/text/TextManager.h"
#include "model/player/InventoryDataFactory.h"

namespace {
// Without trophies: only new items can be delivered for an order, and each trophy already has its winner's name.
std::vector<InventoryKey> Deliverable(std::vector<InventoryKey> items) {
    std::erase_if(items, [](InventoryKey item) {
        return !ConfigData::CanItemInventoryBaseFulfillVAEOrder(InventoryDataFactory::SpawnFor(item).get());
    });
    return items;
}

class OrderPicker : public PopupMenuUI {
    void FindOwnComponents() override {
        OnPress("NegativeButton", &OrderPicker::Close);
        finder = FindGameObject("Finder")->GetOrAddComponent<GoodsFinder>();
        finder->searched.Add(this, [this](const std::string& text) {
            found = text.empty() ? std::vector<InventoryKey>() : Deliverable(AuctionGoods::Search(text));
            const bool areTooMany = found.size() >= GoodsFinder::mostSuggestions;
            if (areTooMany) found.clear();
            finder->Show({}, text);
            Show(text.empty() ? "VAE_ENTER_TERM" : areTooMany ? "VAE_SEARCH_TOO_MANY_2" : "NO_ITEMS_FOUND");
        });
        finder->chosen.Add(this, [this](const AuctionGoods::Category& category) {
            found = Deliverable(AuctionGoods::In(category));
            Show("VAE_NO_CATEGORY_ITEMS");
        });
        OnPress("Pages/Previous", [this] { Turn(-1); });
        OnPress("Pages/Next", [this] { Turn(1); });
    }
    void DoVisualRefresh() override {
        PopupMenuUI::DoVisualRefresh();
        finder->Show({});
        found.clear();
        Show("VAE_TUTORIAL_ORDERS_PLACE");
    }

    void Show(const char* whenEmpty) {
        page = 0;
        ShowIfAny("Message", found.empty() ? Text(whenEmpty) : "");
        ShowPage();
    }
    void Turn(int by) {
        page += by;
        ShowPage();
    }
    void ShowPage() {
        const int pages = (int(found.size()) + GoodsFinder::pageSize - 1) / GoodsFinder::pageSize,
                  first = page * GoodsFinder::pageSize,
                  count = std::min(GoodsFinder::pageSize, int(found.size()) - first);
        RowsOf("List/Row").Show(count, [&](Node& row, int i) {
            const InventoryKey item = found[std::size_t(first + i)];
            row.GetComponent<Image>()->sprite = UISpriteStorage::GetScrollElementsBG(i % 2 == 0);
            FindComponent<GenericUIItemSlot>(&row, "Item")->Show(item);
            FindComponent<Label>(&row, "Name")->SetText(TextManager::GetBlockTypeOrSeedName(item));
            Rows::OnPress(row, "Button", [this, item] { Choose(item); });
            Rows::OnPress(row, "Info", [item] { GoodsFinder::ShowInformation(item, 2); });
        });
        FindComponent<ScrollView>("List")->ShowTop();
        FindGameObject("Pages")->SetActive(pages > 1);
        SetLabel("Pages/Page",
                 fmt::format("{}/{}   {} {}-{}", page + 1, pages, Text("ITEMS"), first + 1, first + count));
        FindComponent<Button>("Pages/Previous")->interactable = page > 0;
        FindComponent<Button>("Pages/Next")->interactable = page < pages - 1;
    }

    void Choose(InventoryKey item) {
        const auto order = [item](int amount) { AuctionDeals::Order(item, amount); };
        const int most = ConfigData::GetMaxItemsPerSlot(item);
        if (most < 2) return order(1);
        AskAmount({.item = item,
                   .most = most,
                   .initial = 1,
                   .topic = Text("SELECT_AMOUNT_TO_ORDER"),
                   .onYes = order,
                   .isSplit = false});
    }

    Ref<GoodsFinder> finder;
    std::vector<InventoryKey> found;
    int page = 0;
};
const ScreenMaker<OrderPicker> ENTRY{Screen::AuctionHousePlaceOrderUI};
}  // namespace
