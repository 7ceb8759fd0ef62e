// The window: sales and orders, with a tab to browse each, and one for the player's own.
#include "base/Log.h"
#include "client/session/ControllerHelper.h"
#include "client/session/MessageReading.h"
#include "client/session/MessageTable.h"
#include "client/ui/framework/FindScreen.h"
#include "client/ui/framework/PopupMenuUI.h"
#include "client/ui/framework/RootUI.h"
#include "client/ui/framework/Rows.h"
#include "client/ui/hud/BlockButton.h"
#include "client/ui/popups/Ask.h"
#include "client/ui/popups/ShowOverUI.h"
#include "client/ui/sprites/UISpriteStorage.h"
#include "client/ui/widgets/FollowBag.h"
#include "client/ui/widgets/GenericUIItemSlot.h"
#include "engine/ui/Layouts.h"
#include "features/auctions/AuctionDeals.h"
#include "features/auctions/AuctionHouseWindow.h"
#include "features/auctions/Auctions.h"
#include "features/auctions/GoodsFinder.h"
#include "model/config/Economy.h"
#include "model/config/Limits.h"
#include "model/config/rules/Categories.h"
#include "model/config/rules/Inventory.h"
#include "model/config/rules/Prices.h"
#include "model/config/text/TextFormats.h"
#include "model/config/text/TextManager.h"
#include "model/config/text/ValueNames.h"
#include "model/player/PlayerData.h"
#include "model/requests/NetStrings.h"
#include "model/requests/TradeRequests.h"
#include "model/transport/BrindleTime.h"

using namespace MessageReading;
using TextManager::SeparateThousandsWithSpaces;

namespace {
constexpr std::size_t mostNamedAtOnce = 10;
constexpr Color green = Color::FromBytes(0x2E, 0x7A, 0x2E);

enum class View : std::uint8_t { Tutorial, Found, Category, Named, Listings, Mine };

struct Count {
    InventoryKey item;
    int amount = 0;
};

// Sales and orders share the window, but have different requests and texts.
struct Kind {
    void (*askListings)(InventoryKey, int, AuctionHouseSortingType);
    void (*askMainCategory)(OutgoingMessages::AuctionHouseCategory, int);
    void (*askCategory)(OutgoingMessages::AuctionHouseCategory, InventorySubCategoryType, int);
    void (*askNamed)(OutgoingMessages::AuctionHouseCategory, const std::vector<InventoryKey>&);
    void (*askMine)();
    const char *tutorial, *countText, *emptyCategory, *mine, *done, *place;
};
const Kind kinds[] = {
    {OutgoingMessages::SendGetAuctionHouseItemListing, OutgoingMessages::SendGetAuctionHouseMainCategoryListing,
     OutgoingMessages::SendGetAuctionHouseCategoryListing, OutgoingMessages::SendGetAuctionHouseCustomCategoryListing,
     OutgoingMessages::SendGetAuctionHousePlayerItemListing, "VAE_TUTORIAL_BRIEF", "X_ITEMS", "VAE_NO_CATEGORY_ITEMS",
     "YOUR_ITEM", "SOLD", "PLACE_ITEM"},
    {OutgoingMessages::SendGetAuctionHouseOrderItemListing,
     OutgoingMessages::SendGetAuctionHouseOrderMainCategoryListing,
     OutgoingMessages::SendGetAuctionHouseOrderCategoryListing,
     OutgoingMessages::SendGetAuctionHouseOrderCustomCategoryListing,
     OutgoingMessages::SendGetAuctionHousePlayerOrderListing, "VAE_TUTORIAL_BRIEF_ORDERS", "X_ORDERS",
     "VAE_NO_CATEGORY_ITEMS_ORDER", "YOUR_ORDER", "BOUGHT", "PLACE_ORDER"}};

// What the player is looking at among the sales, or the orders.
struct Side {
    View view = View::Tutorial, browsed = View::Tutorial;
    AuctionGoods::Category category;
    std::string searched;
    std::vector<InventoryKey> found;
    int page = 0, pages = 1;
    InventoryKey item;  // whose listings are shown
    struct {            // where it was chosen, for the back button
        View view = View::Tutorial;
        int page = 0;
        float place = 1;
    } origin;
    AuctionHouseSortingType sorting{};
    std::vector<Count> counts;
    std::vector<AuctionListing> listings;
    int requiringAction = 0;
};
Side sides[2]{{.sorting = AuctionHouseSortingType::PriceAscending},
              {.sorting = AuctionHouseSortingType::PriceDescending}};

// A row of any of the lists.
struct Line {
    InventoryKey item;
    InventoryRecord record;
    int itemAmount = 1;
    std::string name, detail, amount, price, time, button;
    ButtonSprites look = ButtonSprites::SmallGreenButton;
    bool isAwake = true, isGood = false;  // green: of interest to the player
    bool isDone = false;                  // the player's own, and sold or delivered: the row stands out
    std::function<void()> onButton, onRow, onName;
    const char* sign = nullptr;  // a picture in place of the item
};

std::string TimeLeft(std::int64_t end) {
    return TextManager::ParseTimespan(TimeSpan{std::max<std::int64_t>(0, end - BrindleTime::Get().ticks)}, 2, true,
                                      true, true, false);
}
std::string DaysToCollect(std::int64_t end) {
    const auto gone = TimeSpan{BrindleTime::Get().ticks - end};
    return Text("DAYS_LEFT", {std::to_string(std::max(0, int(ConfigData::auctionDaysToCollect - gone.TotalDays())))});
}

class AuctionWindow : public PopupMenuUI {
public:
    void LoadAgain() {
        const bool isShown = RowsOf("List/Row").Count() > 0;  // otherwise it is already loading
        if (isShown) placeToShow = FindComponent<ScrollView>("List")->NormalizedPosition().y;
        Load();
    }
    void Load() {
        Wait();
        ShowPurse();
        const Kind& kind = kinds[areOrders];
        const OutgoingMessages::AuctionHouseCategory category{Now().category.main, Now().category.rarity};
        switch (Now().view) {
            case View::Tutorial: return Say(Text(kind.tutorial));
            case View::Found: return ShowFound();
            case View::Category:
                if (Now().category.sub == InventorySubCategoryType::All)
                    return kind.askMainCategory(category, Now().page);
                return kind.askCategory(category, Now().category.sub, Now().page);
            case View::Named:
                return kind.askNamed(
                    {ConfigData::GetMainCategoryFromInventoryKey(Now().found.front()), ItemRollValuation::END_OF_ENUM},
                    Now().found);
            case View::Listings: return kind.askListings(Now().item, Now().page, Now().sorting);
            case View::Mine: return kind.askMine();
        }
    }

    // --- Answers. Those for a view that the player has left are ignored.

    void TakeListings(const BSONObject& message, bool ofOrders, View view) {
        Side& side = sides[ofOrders];
        if (ofOrders != areOrders || side.view != view) return;
        if (HasFailed(message)) return;
        try {
            side.listings = AuctionListing::Read(message, ofOrders);
        } catch (const BSONError&) {
            LogException("reading a list from the auction house");
            return Say(Text("OOPS_ERROR"));
        }
        side.pages = Get(message, NetStrings::IndexKey, 1);
        view == View::Mine ? ShowMine() : ShowListings();
    }
    void TakeCounts(const BSONObject& message, bool ofOrders, View view) {
        Side& side = sides[ofOrders];
        if (ofOrders != areOrders || side.view != view) return;
        if (HasFailed(message)) return;
        const BSONValue* list = message.Find(NetStrings::auctionHouseItemIntValues);
        const auto pairs = list ? list->int32ListValue() : std::vector<std::int32_t>();
        side.counts.clear();
        for (std::size_t i = 0; i + 1 < pairs.size(); i += 2)
            side.counts.push_back({InventoryKey::IntToInventoryKey(pairs[i]), pairs[i + 1]});
        side.pages = Get(message, NetStrings::IndexKey, 1);
        ShowCounts();
    }
    void ShowBadges() {
        for (const bool orders : {false, true}) {
            const int count = sides[orders].requiringAction;
            SetLabel(orders ? "Tabs/MyOrders/Text" : "Tabs/MySales/Text",
                     Text(orders ? "VAE_MY_TAB_2" : "VAE_MY_TAB_1") + (count > 0 ? fmt::format(" ({})", count) : ""));
            FindGameObject(orders ? "Tabs/MyOrders/Notification" : "Tabs/MySales/Notification")->SetActive(count > 0);
        }
    }

    bool IsMine() { return Now().view == View::Mine; }

private:
    Side& Now() { return sides[areOrders]; }
    bool HasFailed(const BSONObject& message) {
        if (Get(message, NetStrings::Success, false)) return false;
        LogInfo("the auction house has no list: {}",
                Get(message, NetStrings::ErrorReason, std::string("for unknown reasons")));
        Say(Text("OOPS_ERROR"));
        return true;
    }

    void FindOwnComponents() override {
        OnPress("NegativeButton", [this] { Close(); });
        finder = FindGameObject("Finder")->GetOrAddComponent<GoodsFinder>();
        finder->searched.Add(this, [this](const std::string& text) { Search(text); });
        finder->chosen.Add(this, [this](const AuctionGoods::Category& category) {
            Now().category = category;
            Now().searched.clear();
            Go(View::Category);
        });
        OnPress("Header/Back", [this] {
            Now().page = Now().origin.page;
            Go(Now().origin.view, true, Now().origin.place);
        });
        OnPress("Header/Amount", [this] { Sort(AuctionHouseSortingType::AmountAscending); });
        OnPress("Header/Price", [this] { Sort(AuctionHouseSortingType::PriceAscending); });
        OnPress("Header/Time", [this] { Sort(AuctionHouseSortingType::TimeAscending); });
        OnPress("Pages/Previous", [this] { Turn(-1); });
        OnPress("Pages/Next", [this] { Turn(1); });
        PlayerData::rediDoreAmountChanged.Add(this, [this](int) { ShowPurse(); });
        FollowBag(*this, [this] { ShowPurse(); });
    }

    void DoVisualRefresh() override {
        PopupMenuUI::DoVisualRefresh();
        OutgoingMessages::SendQueryPendingAuctionHouseItems();
        ShowBadges();
        const int lastTab = 2 * areOrders + IsMine();
        OnTab(
            {"Tabs/Sales", "Tabs/MySales", "Tabs/Orders", "Tabs/MyOrders"},
            [this](int tab) {
                areOrders = tab >= 2;
                Go(tab % 2 ? View::Mine : Now().browsed, true);
            },
            lastTab);
    }

    void ShowPurse() {
        SetLabel("Purse", fmt::format("{}      {}: {}/{}", Text("X_BYTE_COINS", {SeparateThousandsWithSpaces(Me().bc)}),
                                      Text("INVENTORY"), Me().inventorySlots - Me().GetCurrentFreeSlotsCount(),
                                      Me().inventorySlots));
    }

    // --- Navigation

    void Go(View view, bool keepsPage = false, float place = 1) {
        ShowOverUI::Hide();
        placeToShow = place;
        if (!keepsPage) Now().page = 0;
        Now().view = view;
        if (view != View::Mine) Now().browsed = view;
        finder->node->SetActive(!IsMine());
        finder->Show(Now().category, Now().searched);
        Load();
    }

    void Search(const std::string& text) {
        Now().searched = text;
        Now().category = {};
        const std::vector<InventoryKey> before =
            std::exchange(Now().found, text.empty() ? std::vector<InventoryKey>() : AuctionGoods::Search(text));
        const auto main = [](InventoryKey key) { return ConfigData::GetMainCategoryFromInventoryKey(key); };
        // If there are only a few results of one category, shows at once how many of each are listed.
        const bool areFew =
            !Now().found.empty() && Now().found.size() <= mostNamedAtOnce &&
            std::ranges::all_of(Now().found, [&](InventoryKey key) { return main(key) == main(Now().found.front()); });
        if (areFew && Now().view == View::Named && Now().found == before) return;  // already shown
        Go(areFew ? View::Named : View::Found);
    }

    void OpenItem(InventoryKey item) {
        Now().item = item;
        Now().origin = {Now().view, Now().page, FindComponent<ScrollView>("List")->NormalizedPosition().y};
        Go(View::Listings);
    }
    // From the player's own listing to what others ask or offer for the same item. The browsing tab shows it.
    void CompareItem(InventoryKey item) {
        Now().item = item;
        Now().page = 0;
        Now().origin = {};
        Now().browsed = View::Listings;
        Now().searched.clear();
        Now().category = {.main = ConfigData::GetMainCategoryFromInventoryKey(item),
                          .sub = ConfigData::GetInventorySubCategoryTypeByInventoryKey(item)};
        FindComponent<Button>(areOrders ? "Tabs/Orders" : "Tabs/Sales")->clicked.Call();
    }

    void Sort(AuctionHouseSortingType rising) {
        if (Now().view != View::Listings) return;
        Now().sorting = Now().sorting == rising ? AuctionHouseSortingType(int(rising) + 1) : rising;
        Go(View::Listings);
    }
    void Turn(int by) {
        Now().page = std::clamp(Now().page + by, 0, std::max(0, Now().pages - 1));
        Go(Now().view, true);
    }

    // --- What is shown

    void Wait() {
        RowsOf("List/Row").Wait();
        ShowIfAny("Message", "");
        ShowPages(0);
        ShowHeader();
    }
    void Say(const std::string& text) {
        RowsOf("List/Row").Show(0, [](Node&, int) {});
        ShowIfAny("Message", text);
        ShowPages(0);
    }
    void ShowHeader() {
        const bool areListings = Now().view == View::Listings;
        FindGameObject("Header")->SetActive(areListings || IsMine());
        FindGameObject("Header/Back")->SetActive(areListings && Now().origin.view != View::Tutorial);
        const std::pair<const char*, AuctionHouseSortingType> columns[] = {
            {"Header/Amount", AuctionHouseSortingType::AmountAscending},
            {"Header/Price", AuctionHouseSortingType::PriceAscending},
            {"Header/Time", AuctionHouseSortingType::TimeAscending}};
        for (const auto& [path, rising] : columns) {
            const bool isRising = Now().sorting == rising, isFalling = int(Now().sorting) == int(rising) + 1;
            Node* arrow = FindGameObject(std::string(path) + "/Arrow");
            const bool isSorted = areListings && (isRising || isFalling);
            arrow->SetActive(isSorted);
            arrow->SetLocalScale({1, isRising ? -1.0f : 1.0f});
            auto* title = FindComponent<Label>(std::string(path) + "/Text");
            title->color = isSorted    ? Color::FromBytes(0xC8, 0x5A, 0x1E)
                           : areOrders ? green
                                       : Color::FromBytes(0x8A, 0x5A, 0x3A);
            constexpr float behindTitle = 22;
            arrow->rectangle->SetAnchoredPosition({title->PreferredSize().x / 2 + behindTitle, 0});
        }
    }
    void ShowPages(int shown) {
        if (shown > 0) Now().page = std::min(Now().page, Now().pages - 1);  // there may be fewer by now
        Node* pages = FindGameObject("Pages");
        pages->SetActive(shown > 0 && Now().pages > 1);
        SetLabel("Pages/Page",
                 fmt::format("{}/{}   {} {}-{}", Now().page + 1, Now().pages, Text("ITEMS"),
                             Now().page * GoodsFinder::pageSize + 1, Now().page * GoodsFinder::pageSize + shown));
        // The list makes room for them, and uses the finder's when that is hidden, so the window keeps its height.
        constexpr float listHeight = 520, finderHeight = 228, pagesHeight = 108;
        const bool hasBoth = pages->IsActiveSelf() && FindGameObject("Header")->IsActiveSelf();
        FindComponent<LayoutPiece>("List")->height =
            listHeight + (IsMine() ? finderHeight : 0) - (hasBoth ? pagesHeight : 0);
        FindComponent<Button>("Pages/Previous")->interactable = Now().page > 0;
        FindComponent<Button>("Pages/Next")->interactable = Now().page < Now().pages - 1;
    }

    void ShowLines(const std::vector<Line>& lines) {
        ShowIfAny("Message", "");
        ShowPages(IsMine() ? 0 : int(lines.size()));
        RowsOf("List/Row").Show(int(lines.size()), [&](Node& row, int i) {
            const Line& line = lines[std::size_t(i)];
            row.GetComponent<Image>()->sprite = UISpriteStorage::GetScrollElementsBG(i % 2 == 0);
            ShowItem(row, line);
            ShowWords(row, line);
            ShowDeeds(row, line);
        });
        ForceLayout(node->rectangle);  // its rows were shorter while loading
        FindComponent<ScrollView>("List")->SetNormalizedPosition({0, placeToShow});
    }
    void ShowItem(Node& row, const Line& line) {
        auto* slot = FindComponent<GenericUIItemSlot>(&row, "Item");
        line.item.IsNone() ? slot->ShowEmpty() : slot->Show(line.item, line.itemAmount);
        if (line.isDone)
            FindComponent<Image>(slot->node, "Button")->sprite =
                UISpriteStorage::GetTradeStatusSlotSprite(true, line.item);
        FindGameObject(&row, "Done")->SetActive(line.isDone);
        Image* sign = FindComponent<Image>(&row, "Sign");
        sign->node->SetActive(line.sign);
        if (line.sign) sign->sprite = UISpriteStorage::Find("misc", line.sign);
        slot->tapped.Clear();
        slot->tapped.Add(this, [slot, item = line.item, record = line.record] {
            if (!item.IsNone()) ShowOverUI::Show(slot->node->rectangle->OnScreen().Center(), item, record);
        });
    }
    static void ShowWords(Node& row, const Line& line) {
        const std::pair<const char*, const std::string&> words[] = {{"Name", line.name},
                                                                    {"Detail", line.detail},
                                                                    {"Amount", line.amount},
                                                                    {"Price", line.price},
                                                                    {"Time", line.time}};
        for (const auto& [path, text] : words) {
            Label* label = FindComponent<Label>(&row, path);
            label->SetText(text);
            label->color = line.isGood ? green : Color::FromBytes(0x4A, 0x2A, 0x2A);
        }
        const float nameAbove = line.detail.empty() ? -32.0f : -6;  // centred if there is no detail below it
        Rectangle* name = FindGameObject(&row, "Name")->rectangle;
        name->SetAnchoredPosition({name->AnchoredPosition().x, nameAbove});
        for (const char* piece : {"Coin", "Info"}) FindGameObject(&row, piece)->SetActive(!line.price.empty());
    }
    static void ShowDeeds(Node& row, const Line& line) {
        Button* button = FindComponent<Button>(&row, "Button");
        button->node->SetActive(!line.button.empty());
        button->interactable = line.isAwake;
        FindComponent<Label>(&row, "Button/Text")->SetText(line.button);
        FindComponent<Image>(&row, "Button")->sprite = UISpriteStorage::GetGenericButtonSprite(line.look);
        const std::function<void()> nothing = [] {};
        Rows::OnPress(row, "Button", line.onButton ? line.onButton : nothing);
        Rows::OnPress(row, "Choose", line.onRow ? line.onRow : nothing);
        FindGameObject(&row, "Compare")->SetActive(bool(line.onName));
        if (line.onName) Rows::OnPress(row, "Compare", line.onName);
        Rows::OnPress(row, "Info", [item = line.item] { GoodsFinder::ShowInformation(item, 1); });
    }

    Line LineOf(InventoryKey item) {
        return {
            .item = item, .name = TextManager::GetBlockTypeOrSeedName(item), .onRow = [this, item] { OpenItem(item); }};
    }

    void ShowFound() {
        const std::vector<InventoryKey>& found = Now().found;
        if (found.empty()) return Say(Text(Now().searched.empty() ? "VAE_ENTER_TERM" : "NO_ITEMS_FOUND"));
        const int count = int(std::min(found.size(), GoodsFinder::mostSuggestions));
        Now().pages = (count + GoodsFinder::pageSize - 1) / GoodsFinder::pageSize;
        std::vector<Line> lines;
        for (int i = Now().page * GoodsFinder::pageSize; i < std::min(count, (Now().page + 1) * GoodsFinder::pageSize);
             i++) {
            lines.push_back(LineOf(found[std::size_t(i)]));
            lines.back().detail = Text("PRESS_TO_SEARCH");
        }
        ShowLines(lines);
        if (found.size() > GoodsFinder::mostSuggestions) ShowIfAny("Message", Text("VAE_SEARCH_TOO_MANY_1"));
    }

    void ShowCounts() {
        if (Now().counts.empty()) return Say(Text(kinds[areOrders].emptyCategory));
        std::vector<Line> lines;
        for (const Count& each : Now().counts) {
            lines.push_back(LineOf(each.item));
            lines.back().detail = Text(kinds[areOrders].countText, {SeparateThousandsWithSpaces(each.amount)});
            lines.back().isGood = areOrders && Me().GetCount(each.item) > 0;
        }
        ShowLines(lines);
    }

    void ShowListings() {
        if (Now().listings.empty()) return Say(Text("NO_ITEMS_FOUND"));
        std::vector<Line> lines;
        for (const AuctionListing& each : Now().listings) {
            const int held = areOrders ? Me().GetCount(each.item) : 0;
            const bool canBring = areOrders && held >= each.amount, isMine = each.IsMine();
            Line& line = lines.emplace_back(LineOf(each.item));
            line.record = each.record;
            line.itemAmount = each.amount;
            line.detail = isMine     ? "(" + Text(kinds[areOrders].mine) + ")"
                          : held > 0 ? Text("YOU_HAVE") + ": " + SeparateThousandsWithSpaces(held)
                                     : "";
            line.amount = std::to_string(each.amount);
            line.price = SeparateThousandsWithSpaces(each.price);
            line.time = TimeLeft(each.endTimestamp);
            line.isGood = isMine || canBring;
            line.onRow = nullptr;
            if (isMine) continue;
            line.button = Text(areOrders ? "FULFILL_ORDER" : "BUY");
            line.isAwake = !areOrders || canBring;
            if (!line.isAwake) line.look = ButtonSprites::InactiveButtonSmall;
            line.onButton = [each, orders = areOrders] {
                orders ? AuctionDeals::Fulfil(each) : AuctionDeals::Buy(each);
            };
        }
        ShowLines(lines);
    }

    // --- The player's own: listings, free slots, one to unlock with a video, and those for VIPs

    Line LineOfMine(const AuctionListing& each) {
        using namespace ConfigData;
        const bool isLive = each.IsLive(), isDone = !each.other.empty();
        const InventorySubCategoryType sub = GetInventorySubCategoryTypeByInventoryKey(each.item);
        Line line = LineOf(each.item);
        line.record = each.record;
        line.itemAmount = each.amount;
        line.detail = TextManager::GetInventoryMainCategoryTypeName(GetMainCategoryFromInventoryKey(each.item));
        if (sub != InventorySubCategoryType::All && sub != InventorySubCategoryType::END_OF_THE_ENUM)
            line.detail += " | " + TextManager::GetInventorySubCategoryTypeName(sub);
        line.amount = std::to_string(each.amount);
        line.price = (isDone && !areOrders ? "+" : "") + SeparateThousandsWithSpaces(each.price);
        line.time = isDone   ? ToUpper(Text(kinds[areOrders].done))
                    : isLive ? TimeLeft(each.endTimestamp)
                             : ToUpper(Text("TIME_ENDED"));
        if (!isLive) line.detail = DaysToCollect(each.endTimestamp);
        line.isGood = line.isDone = isDone;
        line.button = Text(isDone ? "CLAIM" : areOrders ? "CANCEL_ORDER" : "REMOVE");
        line.look = isDone ? ButtonSprites::SmallGreenButton : ButtonSprites::SmallOrangeButton;
        line.onButton = [each, isDone, orders = areOrders] {
            isDone ? AuctionDeals::Collect(each, orders) : AuctionDeals::TakeBack(each, orders);
        };
        line.onRow = isDone ? nullptr : line.onButton;
        line.onName = [this, item = each.item] { CompareItem(item); };
        return line;
    }

    Line FreeSlot() {
        const auto place = [orders = areOrders] { orders ? ChooseOrder() : AuctionDeals::Sell(); };
        return {.name = Text("FREE_PLACE"),
                .button = Text(kinds[areOrders].place),
                .look = ButtonSprites::SmallBlueButton,
                .onButton = place,
                .onRow = place,
                .sign = "Plus"};
    }
    static void ChooseOrder() {
        const int least = ConfigData::GetMinimumAuctionPrice();
        if (Me().bc >= least) return ControllerHelper::rootUI->Open(Screen::AuctionHousePlaceOrderUI);
        TellWhyNot("NO_FUNDS", Text("CANT_AFFORD_ORDER", {std::to_string(least) + " " +
                                                          TextManager::GetCurrencyText(Currency::RediDore, least)}));
    }

    void ShowMine() {
        constexpr int moreForVIPs = ConfigData::auctionMoreSlotsForVIPs;
        const int own = int(Now().listings.size()), without = AuctionGoods::SlotsOf(Me()),
                  videos = areOrders ? Me().vaeOrderAdSlotsUnlocked : Me().vaeAdSlotsUnlocked;
        const bool tookVideoSlot = videos == 0 && own == without + 1;
        const int usable = std::max(own, without + videos + tookVideoSlot);
        std::vector<Line> lines;
        for (const AuctionListing& each : Now().listings) lines.push_back(LineOfMine(each));
        while (int(lines.size()) < usable) lines.push_back(FreeSlot());
        if (videos == 0 && !tookVideoSlot)
            lines.push_back({.name = Text("OPEN_WITH_AD"),
                             .button = Text("WATCH_AD"),
                             .look = ButtonSprites::SmallLightBlueButton,
                             .onButton = [orders = areOrders] { AuctionDeals::OpenSlot(orders); },
                             .sign = "LockLockedSmall"});
        const int teasers = Me().IsPlayerCurrentlyVIP() ? 0 : moreForVIPs - (usable - without - videos - tookVideoSlot);
        for (int i = 0; i < teasers; i++) lines.push_back({.name = Text("VIP_ONLY"), .sign = "LockLockedSmall"});
        Now().requiringAction = int(std::ranges::count_if(
            Now().listings, [](const AuctionListing& each) { return !each.IsLive() || !each.other.empty(); }));
        Now().pages = 1;
        ShowBadges();
        ShowLines(lines);
        ShowPurse();
    }

    bool areOrders = false;
    float placeToShow = 1;  // in the next list; 1 is its top
    Ref<GoodsFinder> finder;
};
const ScreenMaker<AuctionWindow> ENTRY{Screen::AuctionHouseUI};

void Remember(Vector2i terminal) { AuctionHouseUI::currentMapPoint = terminal; }
const BlockButton ENTRY{{BlockType::VAETerminal},
                        {.picture = "Machine", .screen = Screen::AuctionHouseUI, .prepare = Remember}};

template <bool ofOrders, View view>
void HandleListings(const BSONObject& message) {
    ConfigData::auctionCurrentCommission =
        float(Get(message, NetStrings::auctionHouseCommissionValue, double(ConfigData::auctionCurrentCommission)));
    if (AuctionWindow* window = ShownScreen<AuctionWindow>()) window->TakeListings(message, ofOrders, view);
}
template <bool ofOrders, View view>
void HandleCounts(const BSONObject& message) {
    if (AuctionWindow* window = ShownScreen<AuctionWindow>()) window->TakeCounts(message, ofOrders, view);
}

const MessageTable ENTRY{{"AHGetItems", Needs::World, HandleListings<false, View::Listings>},
                         {"AHGetOI", Needs::World, HandleListings<true, View::Listings>},
                         {"AHGetPItems", Needs::World, HandleListings<false, View::Mine>},
                         {"AHGetPOrders", Needs::World, HandleListings<true, View::Mine>},
                         {"AHGetCgy", Needs::World, HandleCounts<false, View::Category>},
                         {"AHGetOCgy", Needs::World, HandleCounts<true, View::Category>},
                         {"AHGetCCgy", Needs::World, HandleCounts<false, View::Named>},
                         {"AHGetOCCgy", Needs::World, HandleCounts<true, View::Named>}};
}  // namespace

void AuctionHouseWindow::Refresh() {
    if (AuctionWindow* window = ShownScreen<AuctionWindow>()) window->LoadAgain();
}
void AuctionHouseWindow::ShowCounts(int sales, int orders) {
    const bool isNews = sides[0].requiringAction != sales || sides[1].requiringAction != orders;
    sides[0].requiringAction = sales;
    sides[1].requiringAction = orders;
    AuctionWindow* window = ShownScreen<AuctionWindow>();
    if (!window) return;
    window->ShowBadges();
    if (isNews && window->IsMine()) window->LoadAgain();  // sold while its owner is watching
}
