// The auction house: the requests sent to the server, and how its answers change the player's items and coins.
#include "client/ui/framework/Proofreading.h"
#include "client/ui/hud/WorldButtonsUI.h"
#include "client/ui/widgets/DropDown.h"
#include "engine/ui/Button.h"
#include "engine/ui/ScrollView.h"
#include "features/auctions/AuctionListing.h"
#include "features/auctions/Auctions.h"
#include "features/auctions/GoodsFinder.h"
#include "features/auctions/PriceEntry.h"
#include "model/config/Economy.h"
#include "model/config/rules/Prices.h"
#include "model/config/text/TextManager.h"
#include "model/player/InventoryDataFactory.h"
#include "model/player/InventoryRecords.h"
#include "model/transport/BrindleTime.h"
#include "model/world/CollectableData.h"
#include "tests/client/Hear.h"
#include "tests/client/RoomStage.h"

using testing::AllOf;
using testing::HasSubstr;
using testing::Not;

namespace {
enum class Fate { Live, Expired, Done };

// A stack of soil in somebody's listing.
Message ListingOf(const char* id, const char* owner, int amount, int price, Fate fate = Fate::Live, int paid = 0) {
    const bool areOrders = std::string_view(id) == "AHGetOI" || std::string_view(id) == "AHGetPOrders";
    std::vector<std::int32_t> numbers{amount, price};
    if (areOrders) numbers.push_back(paid);
    numbers.insert(numbers.end(), {0, InventoryKey::InventoryKeyToInt(soil)});
    const DateTime end = BrindleTime::Get().AddDays(fate == Fate::Live ? 2 : -2);
    return Message(id)
        .Add(NetStrings::Success, true)
        .Add(NetStrings::auctionHouseItemLongValues, std::vector<std::int64_t>{77, end.ticks})
        .Add(NetStrings::auctionHouseItemStringValues, std::vector<std::string>{owner, fate == Fate::Done ? "ben" : ""})
        .Add(NetStrings::auctionHouseItemIntValues, numbers)
        .Add(NetStrings::IndexKey, 1);
}
BSONObject Soil(int amount) { return CollectableData(soil.blockType, std::int16_t(amount), soil.itemType).GetAsBSON(); }

class AuctionHouse : public RoomStage {
protected:
    AuctionHouse() {
        EnterRoom();
        AuctionHouseUI::currentMapPoint = here;
        me->bc = 200;
        me->AddItemToInventory(soil, 10);
        Changes();
    }
    static void Open(const char* tab) {
        if (Top() == Screen::GameplayUI) ControllerHelper::rootUI->Open(Screen::AuctionHouseUI), Run(0.6f);
        ASSERT_EQ(Top(), Screen::AuctionHouseUI);
        TapOn(std::string("Tabs/") + tab);
    }
    static std::string Row(int number, const char* piece) {
        return fmt::format("List/Window/Content/Row {}/{}", number, piece);
    }
    // Searches until the offers of soil are listed.
    static void FindSoil(std::string_view tab) {
        Open(tab.data());
        Type("Finder/Field", TextManager::GetBlockTypeName(hat.blockType));  // the only item with this name
        TapOn("Finder/Search");
        Hear(Message(tab == "Sales" ? "AHGetCCgy" : "AHGetOCCgy")
                 .Add(NetStrings::Success, true)
                 .Add(NetStrings::auctionHouseItemIntValues,
                      std::vector<std::int32_t>{InventoryKey::InventoryKeyToInt(soil), 4}));
        TapOn(Row(1, "Choose"));
    }
    static void Refuse(const char* id) { Hear(Message(id).Add(NetStrings::Success, false), 0.7f); }
};

BSONObject PageOfSales(int count, int pages) {
    std::vector<std::int64_t> times;
    std::vector<std::string> players;
    std::vector<std::int32_t> numbers;
    for (int i = 0; i < count; i++) {
        times.insert(times.end(), {0, BrindleTime::Get().AddDays(29).ticks});
        players.insert(players.end(), {"ann", ""});
        numbers.insert(numbers.end(), {999, 12'500 + i, 0});
    }
    return Message("AHGetItems")
        .Add(NetStrings::Success, true)
        .Add(NetStrings::auctionHouseItemLongValues, times)
        .Add(NetStrings::auctionHouseItemStringValues, players)
        .Add(NetStrings::auctionHouseItemIntValues, numbers)
        .Add(NetStrings::InventoryKey, InventoryKey::InventoryKeyToInt(InventoryKey(BlockType::SoilBlock)))
        .Add(NetStrings::IndexKey, pages)
        .Document();
}
}  // namespace

TEST_F(HudStage, ManySalesFitOnTheScreenAndAreReadable) {
    for (const Vector2 window : {Vector2{1280, 720}, Vector2{2048, 1536}}) {
        Enter(int(window.x), int(window.y));
        AuctionHouseUI::currentMapPoint = here;
        ControllerHelper::rootUI->Open(Screen::AuctionHouseUI);
        Run(0.6f);
        BaseMenuUI* house = ControllerHelper::rootUI->GetMenufromCache(Screen::AuctionHouseUI);
        house->FindComponent<GoodsFinder>("Finder")->searched.Call("o");
        Run(0.2f);
        house->FindComponent<Button>("List/Window/Content/Row 1/Choose")->clicked.Call();
        Hear(PageOfSales(GoodsFinder::pageSize, 3));
        Run(0.2f);
        EXPECT_TRUE(house->FindGameObject("Pages")->IsActive());
        const Rect frame = house->node->rectangle->OnScreen();
        EXPECT_GE(frame.y, 0);
        EXPECT_LE(house->FindGameObject("HeaderBG")->rectangle->OnScreen().Top(), window.y);
        const Node* row = house->FindGameObject("List/Window/Content/Row 1");
        const auto edge = [&](const char* piece) { return row->Find(piece)->rectangle->OnScreen(); };
        EXPECT_LE(edge("Time").Right(), edge("Info").x);
        EXPECT_LE(edge("Price").Right(), edge("Time").x);
        EXPECT_THAT(Proofread(house->node), testing::IsEmpty());
        Leave();
    }
}

// Whatever happened to the listing, the first answer is a refusal and changes nothing. The second one gives what is
// due.
TEST_F(AuctionHouse, OwnListingsAreSettledAsTheyEnded) {
    const struct {
        const char* tab;
        Fate fate;
        const char *row, *request;
        int goods, coins;
        const char *told, *changes;
    } cases[] = {{"MySales", Fate::Done, "Days left: 27 | 4 | +50 | SOLD | i | Claim", "AHCFMsg", 4, 0,
                  "Sold! | Claim | 4 | Soil | Paid: 50 / Deposit: 2 / The house's share (10%): -5 / Total: 47",
                  ""},  // the money arrives in another message
                 {"MySales", Fate::Expired, "Days left: 27 | 4 | 50 | ENDED | i | Remove", "AHCEMsg", 4, 0, "",
                  "SoilBlock 10 > 14"},
                 {"MySales", Fate::Live, "Blocks | Plain | 4 | 50 | 1d 23h | i | Remove", "AHCancelMsg", 4, 0, "",
                  "SoilBlock 14 > 18"},
                 {"MyOrders", Fate::Done, "Days left: 27 | 4 | 50 | BOUGHT | i | Claim", "AHClOMsg", 4, 0,
                  "Here it is! | Claim | 4 | Soil | Somebody has brought what you ordered.", "SoilBlock 18 > 22"},
                 {"MyOrders", Fate::Expired, "Days left: 27 | 4 | 50 | ENDED | i | Cancel order", "AHCEOMsg", 0, 55, "",
                  "coins 200 > 255"},
                 {"MyOrders", Fate::Live, "Blocks | Plain | 4 | 50 | 1d 23h | i | Cancel order", "AHCancelOMsg", 0, 55,
                  "", "coins 255 > 310"}};
    for (const auto& [tab, fate, row, request, goods, coins, told, changes] : cases) {
        SCOPED_TRACE(request);
        const char* list = std::string_view(tab) == "MySales" ? "AHGetPItems" : "AHGetPOrders";
        for (const bool isRefused : {true, false}) {
            Open(tab);
            EXPECT_THAT(Sent(), HasSubstr(list));
            Hear(ListingOf(list, "me", 4, 50, fate, 55));
            EXPECT_EQ(Reads("List"),
                      fmt::format("4 | Soil | {0} | Free place | {1} | Free place | {1} | One more place for a "
                                  "video | Watch a video | Only for VIPs | Only for VIPs",
                                  row, tab[2] == 'S' ? "Sell something" : "Order something"));
            EXPECT_EQ(IsSeen(std::string("Tabs/") + tab + "/Notification"), fate != Fate::Live);
            TapOn(Row(1, "Button"));
            if (fate != Fate::Done) TapOn("PositiveButton");
            EXPECT_THAT(Sent(), AllOf(HasSubstr(request), HasSubstr("77L")));
            if (isRefused) {
                Refuse(request);
                EXPECT_NE(Top(), Screen::AuctionHouseUI) << "a popup reports the refusal";
                EXPECT_EQ(Changes(), "");
            } else {
                Hear(Message(request)
                         .Add(NetStrings::Success, true)
                         .AddIf(goods > 0, NetStrings::CollectableData, Soil(goods))
                         .AddIf(coins > 0, NetStrings::RediDoreAmount, coins)
                         .Add(NetStrings::auctionHouseItemIntValues, std::vector<std::int32_t>{50, 2, 10, 0}),
                     0.7f);
                EXPECT_EQ(Changes(), changes);
                EXPECT_EQ(Top() == Screen::AuctionHousePopupUI ? Reads() : "", told);
            }
            if (Top() != Screen::AuctionHouseUI) TapOn("PositiveButton"), Run(0.6f);
            EXPECT_THAT(Sent(), HasSubstr(list)) << "the list is requested again";
        }
    }
}

TEST_F(AuctionHouse, AVideoAddsASlotToTheRightList) {
    const char* const asks = "One more place for a video";
    for (const bool isForOrders : {true, false}) {
        const auto look = [](bool ofOrders) {
            Open(ofOrders ? "MyOrders" : "MySales");
            Hear(ListingOf(ofOrders ? "AHGetPOrders" : "AHGetPItems", "me", 4, 50));
            return Reads("List");
        };
        EXPECT_THAT(look(isForOrders), HasSubstr(asks));
        LoadingScreenController::ShowLoading("", {.fullScreen = false});
        Hear(Message("AdVAE").Add("BewF", isForOrders).Add(NetStrings::auctionHouseAdSlotCount, 1));
        EXPECT_FALSE(IsWaiting());
        EXPECT_THAT(look(isForOrders), Not(HasSubstr(asks)));
        EXPECT_EQ(me->vaeOrderAdSlotsUnlocked + me->vaeAdSlotsUnlocked, isForOrders ? 1 : 2) << "only one list has it";
        // The answer to a new listing also contains the number.
        Hear(Message(isForOrders ? "AHCOMsg" : "AHSellMsg")
                 .Add(NetStrings::Success, true)
                 .Add(NetStrings::auctionHouseAdSlotCount, 3));
        EXPECT_EQ(isForOrders ? me->vaeOrderAdSlotsUnlocked : me->vaeAdSlotsUnlocked, 3);
        (isForOrders ? me->vaeOrderAdSlotsUnlocked : me->vaeAdSlotsUnlocked) = 1;
    }
}

// If the player already has a full stack of an item, only receiving more of it has to wait.
TEST_F(AuctionHouse, AFullStackStopsItemsButNotMoney) {
    me->AddItemToInventory(soil, 987);
    const struct {
        const char *tab, *list;
        Fate fate;
        bool isPossible;
    } cases[] = {{"MySales", "AHGetPItems", Fate::Done, true},      {"MySales", "AHGetPItems", Fate::Expired, false},
                 {"MySales", "AHGetPItems", Fate::Live, false},     {"MyOrders", "AHGetPOrders", Fate::Done, false},
                 {"MyOrders", "AHGetPOrders", Fate::Expired, true}, {"MyOrders", "AHGetPOrders", Fate::Live, true},
                 {"Sales", "AHGetItems", Fate::Live, false}};
    for (const auto& [tab, list, fate, isPossible] : cases) {
        SCOPED_TRACE(fmt::format("{} {}", tab, int(fate)));
        const bool isOthers = list == std::string_view("AHGetItems");
        if (isOthers) FindSoil(tab);
        Open(tab);
        Hear(ListingOf(list, isOthers ? "ben" : "me", 4, 50, fate, 55));
        Sent();
        TapOn(Row(1, "Button"));
        EXPECT_EQ(Top() == Screen::AuctionHousePopupUI || IsWaiting(), isPossible) << Reads();
        CloseAll();
    }
}

// The item is chosen from a complete list, then the amount and the price.
TEST_F(AuctionHouse, AnyTradeableItemCanBeOrdered) {
    me->bc = 200;
    for (const bool isFirst : {true, false}) {
        Open("MyOrders");
        Hear(ListingOf("AHGetPOrders", "me", 4, 50));
        TapOn(Row(2, "Button"));
        ASSERT_EQ(Top(), Screen::AuctionHousePlaceOrderUI);
        EXPECT_EQ(Reads("List"), "") << "the last search is cleared";
        EXPECT_EQ(Piece("Finder/Field")->GetComponent<InputField>()->Text(), "");
        if (!isFirst) break;

        constexpr AuctionGoods::Category odds{.main = InventoryMainCategoryType::Misc,
                                              .rarity = ItemRollValuation::Rare};
        const auto choose = [](const char* list, int index) {
            Piece(std::string("Finder/") + list)->GetComponent<DropDown>()->chosen.Call(index);
        };
        choose("Category", int(InventoryMainCategoryType::Seeds) + 1);
        choose("Rarity", int(odds.rarity) + 1);
        choose("Category", int(odds.main) + 1);  // the rarity is kept
        Run(0.1f);                               // gives the list time for its layout
        std::string listed, all;
        for (const InventoryKey each : AuctionGoods::In(odds)) all += TextManager::GetBlockTypeOrSeedName(each) + "\n";
        for (int page = 0; page < 5; page++) {
            for (int i = 0; i < Shown().RowsOf("List/Row").Count(); i++)
                listed += Shown().RowsOf("List/Row")[i]->Find("Name")->GetComponent<Label>()->Text() + "\n";
            if (!IsSeen("Pages") || !IsAwake("Pages/Next")) break;
            TapOn("Pages/Next");
        }
        EXPECT_EQ(listed, all);
        EXPECT_TRUE(IsSeen("Pages")) << "there are too few items for this test";
        choose("Category", 0);
        EXPECT_EQ(Piece("Finder/Category")->GetComponent<DropDown>()->Chosen(), 0);
        EXPECT_FALSE(IsAwake("Finder/Rarity"));

        Type("Finder/Field", "Gold Trophy");
        TapOn("Finder/Search");
        EXPECT_EQ(Reads("List"), "") << "nobody can deliver a new one";
        Type("Finder/Field", TextManager::GetBlockTypeName(hat.blockType));
        TapOn("Finder/Search");
        EXPECT_EQ(Reads("List"), TextManager::GetBlockTypeName(hat.blockType) + " | i | Order something");
        TapOn("List/Window/Content/Row 1/Button");
        if (Top() == Screen::SliderUI) Choose(2);
        ASSERT_EQ(Top(), Screen::AuctionHousePopupUI);
        Type("Entry/Field", "90");
        Sent();
        TapOn("PositiveButton");
        EXPECT_THAT(Sent(), AllOf(HasSubstr("AHCOMsg"), HasSubstr("Amt=2"), HasSubstr("BCAmt=90")));
        Hear(Message("AHCOMsg").Add(NetStrings::Success, true), 0.7f);
        EXPECT_EQ(Top(), Screen::AuctionHouseUI);
    }
}

TEST_F(AuctionHouse, OthersListingsAreFoundAndDealtWith) {
    const struct {
        const char *tab, *counts, *list, *request, *found, *own, *others, *changes;
    } cases[] = {
        {"Sales", "AHGetCCgy", "AHGetItems", "AHBuyMsg", "Soil | Items: 4",
         "4 | Soil | (Your own) | 4 | 50 | 1d 23h | i", "4 | Soil | 4 | 50 | 1d 23h | i | Buy", "SoilBlock 10 > 14"},
        {"Orders", "AHGetOCCgy", "AHGetOI", "AHFOMsg", "Soil | Orders: 4",
         "4 | Soil | (Your own) | 4 | 50 | 1d 23h | i", "4 | Soil | You have: 4 | 4 | 50 | 1d 23h | i | Bring it",
         "SoilBlock 4 > 0"}};
    for (const auto& [tab, counts, list, request, found, own, others, changes] : cases) {
        SCOPED_TRACE(tab);
        if (tab == std::string_view("Orders"))
            me->RemoveItemsFromInventory(soil, 10), Changes();  // exactly as much as needed is left
        Open(tab);
        Type("Finder/Field", TextManager::GetBlockTypeName(hat.blockType));  // the only item with this name
        TapOn("Finder/Search");
        EXPECT_THAT(Sent(), HasSubstr(counts));
        const std::int32_t key = InventoryKey::InventoryKeyToInt(soil);
        Hear(Message(counts)
                 .Add(NetStrings::Success, true)
                 .Add(NetStrings::auctionHouseItemIntValues, std::vector<std::int32_t>{key, 4}));
        EXPECT_EQ(Reads("List"), found);
        TapOn(Row(1, "Choose"));
        EXPECT_THAT(Sent(), HasSubstr(list));
        Hear(ListingOf(list, "me", 4, 50));
        EXPECT_EQ(Reads("List"), own);
        for (const bool isRefused : {true, false}) {
            Hear(ListingOf(list, "ben", 4, 50));
            EXPECT_EQ(Reads("List"), others);
            TapOn(Row(1, "Button"));
            ASSERT_EQ(Top(), Screen::AuctionHousePopupUI);
            TapOn("PositiveButton");
            EXPECT_FALSE(IsAwake("PositiveButton")) << "only one deal at a time";
            EXPECT_TRUE(IsWaiting());
            EXPECT_THAT(Sent(), AllOf(HasSubstr(request), HasSubstr("77L")));
            Hear(Message(request)
                     .Add(NetStrings::Success, !isRefused)
                     .AddIf(!isRefused, NetStrings::CollectableData, Soil(4)),
                 1);
            EXPECT_EQ(Changes(), isRefused ? "" : changes);
            if (isRefused) TapOn("PositiveButton"), Run(0.6f);
            ASSERT_EQ(Top(), Screen::AuctionHouseUI);
            EXPECT_THAT(Sent(), HasSubstr(list));
        }
        Hear(ListingOf(list, "ben", 4, 50));
        for (int i = 0; i < 2; i++) TapOn("Header/Price");
        EXPECT_THAT(Sent(), AllOf(HasSubstr("Sr=1"), HasSubstr("Sr=2"))) << "ascending and descending";
        TapOn("Header/Back");
        EXPECT_THAT(Sent(), HasSubstr(counts));
    }
}

TEST_F(AuctionHouse, AfterADealTheListKeepsItsPosition) {
    me->RemoveItemsFromInventory(soil, 10);
    me->bc = 50'000;
    const auto list = [] { return Piece("List")->GetComponent<ScrollView>(); };
    FindSoil("Sales");
    ::Hear(PageOfSales(GoodsFinder::pageSize, 3));
    const auto buy = [] {
        TapOn(Row(GoodsFinder::pageSize, "Button"));
        TapOn("PositiveButton");
        Hear(Message("AHBuyMsg").Add(NetStrings::Success, true).Add(NetStrings::CollectableData, Soil(1)), 1);
    };
    buy();
    ::Hear(PageOfSales(GoodsFinder::pageSize, 3));
    Run(0.2f);
    EXPECT_NEAR(list()->NormalizedPosition().y, 0, 0.01f);
    buy();
    TapOn("Tabs/MySales");  // before the first list has arrived again
    Hear(ListingOf("AHGetPItems", "me", 4, 50));
    EXPECT_EQ(list()->NormalizedPosition().y, 1);
    list()->SetNormalizedPosition({0, 0});
    for (const int sold : {1, 2}) Hear(Message("AHQPItems").Add(NetStrings::Amount, sold));  // two items were sold
    Hear(ListingOf("AHGetPItems", "me", 4, 50, Fate::Done));
    EXPECT_NEAR(list()->NormalizedPosition().y, 0, 0.01f);
}

// Each list keeps its page, search and sorting while the player looks at another.
TEST_F(AuctionHouse, EachListIsFoundAgainAsItWasLeft) {
    Open("Sales");
    Sent();
    Piece("Finder/Category")->GetComponent<DropDown>()->chosen.Call(1);
    EXPECT_THAT(Sent(), HasSubstr("Idx=0"));
    const auto counts = [](int amount) {
        Hear(Message("AHGetCgy")
                 .Add(NetStrings::Success, true)
                 .Add(NetStrings::auctionHouseItemIntValues,
                      std::vector<std::int32_t>{InventoryKey::InventoryKeyToInt(soil), amount})
                 .Add(NetStrings::IndexKey, 3));
    };
    counts(4);
    EXPECT_FALSE(IsAwake("Pages/Previous"));
    TapOn("Pages/Next");
    EXPECT_THAT(Sent(), AllOf(HasSubstr("'AHGetMCgy'"), HasSubstr("Idx=1")));
    counts(9);
    EXPECT_EQ(Reads("List"), "Soil | Items: 9");
    EXPECT_THAT(Says("Pages/Page"), HasSubstr("2/3"));
    TapOn(Row(1, "Choose"));
    EXPECT_THAT(Sent(), AllOf(HasSubstr("'AHGetItems'"), HasSubstr("Idx=0")));
    Hear(ListingOf("AHGetItems", "ben", 4, 50));
    TapOn("Header/Back");
    EXPECT_THAT(Sent(), AllOf(HasSubstr("'AHGetMCgy'"), HasSubstr("Idx=1")));

    for (const auto& [sales, orders] : {std::pair{2, 0}, {0, 3}}) {
        Hear(Message("AHQPItems").Add(NetStrings::Amount, sales).Add(NetStrings::Amount2, orders));
        EXPECT_EQ(IsSeen("Tabs/MySales/Notification"), sales > 0);
        EXPECT_EQ(IsSeen("Tabs/MyOrders/Notification"), orders > 0);
    }
    for (const char* tab : {"Tabs/MySales", "Tabs/Sales", "Tabs/MySales"}) {
        Sent();
        TapOn(tab);
        EXPECT_THAT(Sent(), HasSubstr(tab == std::string_view("Tabs/Sales") ? "'AHGetMCgy'" : "'AHGetPItems'"));
    }
    Hear(ListingOf("AHGetPItems", "me", 4, 50));
    Hear(ListingOf("AHGetItems", "ben", 9, 90));  // arrives too late
    EXPECT_THAT(Reads("List"), AllOf(HasSubstr("Remove"), Not(HasSubstr("90"))));
    Sent();
    TapOn(Row(1, "Compare"));
    EXPECT_THAT(Sent(), AllOf(HasSubstr("'AHGetItems'"), HasSubstr("Idx=0")));
    counts(5);  // arrives too late
    Hear(ListingOf("AHGetItems", "ben", 4, 50));
    EXPECT_EQ(Reads("List"), "4 | Soil | 4 | 50 | 1d 23h | i | Buy");
    Hear(Message("AHGetItems").Add(NetStrings::Success, false));
    EXPECT_EQ(Says("Message"), Text("OOPS_ERROR"));
    EXPECT_EQ(Reads("List"), "");

    // A search resets the categories, and its text stays while the player looks at another list.
    const auto search = [] { return Piece("Finder/Field")->GetComponent<InputField>()->Text(); };
    EXPECT_EQ(search(), "");
    EXPECT_NE(Piece("Finder/Category")->GetComponent<DropDown>()->Chosen(), 0);
    Type("Finder/Field", "cap");
    TapOn("Finder/Search");
    EXPECT_EQ(Piece("Finder/Category")->GetComponent<DropDown>()->Chosen(), 0);
    for (const bool isOrders : {true, false}) {
        TapOn(isOrders ? "Tabs/Orders" : "Tabs/Sales");
        EXPECT_EQ(search() == "cap", !isOrders);
    }
    Piece("Finder/Category")->GetComponent<DropDown>()->chosen.Call(1);
    EXPECT_EQ(search(), "") << "the list no longer depends on this text";
    me->AddRediDores(50);
    Run(0.1f);
    EXPECT_THAT(Says("Purse"), HasSubstr("250"));
}

TEST_F(AuctionHouse, WalkingAwayEndsADeal) {
    for (const char* way : {"a popup", "the list of all things"}) {
        SCOPED_TRACE(way);
        const bool isPopup = way[0] == 'a';
        ControllerHelper::worldButtonsUI->Visit(Screen::AuctionHouseUI, here);
        if (isPopup) FindSoil("Sales");
        Open(isPopup ? "Sales" : "MyOrders");
        Hear(ListingOf(isPopup ? "AHGetItems" : "AHGetPOrders", isPopup ? "ben" : "me", 4, 50));
        TapOn(Row(isPopup ? 1 : 2, "Button"));
        EXPECT_EQ(Top(), isPopup ? Screen::AuctionHousePopupUI : Screen::AuctionHousePlaceOrderUI);
        controller->player->ResetFunctionalityLocal(here + Vector2i{9, 0}, false);
        Run(1.5f);
        EXPECT_EQ(Top(), Screen::GameplayUI);
        controller->player->ResetFunctionalityLocal(here, false);
        Run(0.1f);
    }
}

TEST_F(AuctionHouse, DealsNeedTheItemsOrCoins) {
    ControllerHelper::rootUI->Open(Screen::AuctionHouseUI);
    Run(0.6f);
    const struct {
        const char* name;
        std::function<void()> lack;
        const char *tab, *list;
    } cases[] = {{"coins", [this] { me->bc = 49; }, "Sales", "AHGetItems"},
                 {"room", [this] { me->bc = 50, me->inventorySlots = 0, me->RemoveItemsFromInventory(soil, 10); },
                  "Sales", "AHGetItems"},
                 {"goods", [this] { me->AddItemToInventory(soil, 3); }, "Orders", "AHGetOI"}};
    for (const auto& [name, lack, tab, list] : cases) {
        SCOPED_TRACE(name);
        lack();
        FindSoil(tab);
        Hear(ListingOf(list, "ben", 4, 50));
        Sent();
        TapOn(Row(1, "Button"));
        EXPECT_NE(Top(), Screen::AuctionHousePopupUI);
        EXPECT_EQ(Sent(), "");
        while (Top() != Screen::AuctionHouseUI) ControllerHelper::rootUI->Close(Top()), Run(0.6f);
    }
}

TEST_F(AuctionHouse, PricesAreCheckedAndPaidAsTheServerSays) {
    Open("MySales");
    Hear(Message("AHGetPItems").Add(NetStrings::Success, true));  // without any lists
    EXPECT_THAT(Reads("List"), HasSubstr("Free place"));
    Hear(ListingOf("AHGetPItems", "me", 4, 50));
    for (const int coins : {0, 1}) {  // 1 is the lowest deposit
        me->bc = coins;
        TapOn(Row(2, "Button"));
        EXPECT_EQ(Top() == Screen::SelectItemFromInventoryUI, coins == 1);
        ControllerHelper::rootUI->Close(Top());
        Run(0.7f);
    }
    me->bc = 200;
    Changes();
    for (const bool isRefused : {true, false}) {
        TapOn(Row(2, "Button"));
        ASSERT_EQ(Top(), Screen::SelectItemFromInventoryUI);
        TapOn("Items/Window/Content/Slot 1/Button");
        Choose(6);
        ASSERT_EQ(Top(), Screen::AuctionHousePopupUI);
        EXPECT_FALSE(IsAwake("PositiveButton")) << "there is no price yet";
        EXPECT_EQ(Piece("Entry/Field")->GetComponent<InputField>()->Text(), "");
        Type("Entry/Field", "1");
        EXPECT_EQ(Says("Entry/Refusal"), Text("PRICE_TOO_LOW"));
        Type("Entry/Field", "90");
        Hear(Message("AHhE").Add(bricks).Add(NetStrings::Amount, 8).Add(NetStrings::RediDoreAmount, 99.0));
        EXPECT_EQ(Says("Market"), "On sale: 0   Lowest price each: N/A") << "the answer was about another item";
        Hear(Message("AHhE").Add(soil).Add(NetStrings::Amount, 3).Add(NetStrings::RediDoreAmount, 14.0));
        EXPECT_EQ(Reads(),
                  "Sell: Soil | Confirm | Cancel | 6 | Soil | Set your price for all of it. You get the deposit back "
                  "when somebody buys. | 90 | Deposit: 3 | The house's share: 9 | Others see it for 72 hours   Each: "
                  "15 | On sale: 3   Lowest price each: 14");
        Sent();
        TapOn("PositiveButton");
        EXPECT_THAT(Sent(), AllOf(HasSubstr("AHSellMsg"), HasSubstr("Amt=6"), HasSubstr("BCAmt=90")));
        Hear(Message("AHSellMsg").Add(NetStrings::Success, !isRefused), 0.7f);
        EXPECT_EQ(Changes(), "") << "items and deposit are removed by other messages";
        if (isRefused) TapOn("PositiveButton"), Run(0.6f);
        ASSERT_EQ(Top(), Screen::AuctionHouseUI);
        EXPECT_THAT(Sent(), HasSubstr("AHGetPItems"));
        Hear(ListingOf("AHGetPItems", "me", 4, 50));
    }
}

TEST(PriceEntryTest, ExplainsWhyAPriceIsInvalid) {
    PlayerData player;
    const int commission = ConfigData::GetCurrentAuctionCommissionForPriceWithDiscount(100, 0);
    const struct {
        const char* text;
        bool isOrder;
        int coins;
        const char* refusal;
    } cases[] = {{"", false, 999, ""},
                 {"0", false, 999, "INVALID_INPUT"},
                 {"2147483647", true, 999, "INVALID_INPUT"},
                 {"1", false, 999, "PRICE_TOO_LOW"},
                 {"2", false, 999, nullptr},
                 {"1", true, 999, nullptr},  // it is enough with the commission
                 {"100", false, 3, nullptr},
                 {"100", false, 2, "CANT_AFFORD_VAE_DEPOSIT"},
                 {"100", true, 100 + commission, nullptr},
                 {"100", true, 99 + commission, "CANT_AFFORD_VAE_ORDER"}};
    for (const auto& [text, isOrder, coins, refusal] : cases) {
        player.bc = coins;
        EXPECT_STREQ(PriceEntry(text, isOrder, player).refusal, refusal) << text << isOrder;
    }
}

TEST(AuctionListingTest, EachItemHasItsOwnRecord) {
    constexpr BlockType kind = BlockType::WeaponPickaxeFlimsy;
    const struct {
        InventoryKey item;
        int durability;  // 0: no durability
    } things[] = {{InventoryKey(kind), 7}, {{kind, InventoryItemType::Seed}, 0}, {InventoryKey(kind), 9}};
    std::vector<std::int64_t> times;
    std::vector<std::string> players;
    std::vector<std::int32_t> numbers;
    ByteArray records;
    for (const auto& [item, durability] : things) {
        const InventoryRecord record = InventoryDataFactory::SpawnDataClassForEnum(kind);
        As<PickaxeInventoryData>(record)->durability = durability;
        const ByteArray bytes = durability ? SimpleBSON::Dump(record->GetAsBSON()).value() : ByteArray();
        records.insert(records.end(), bytes.begin(), bytes.end());
        times.insert(times.end(), {1, 2});
        players.insert(players.end(), {"ann", "ben"});
        numbers.insert(numbers.end(), {1, 50, int(bytes.size()), InventoryKey::InventoryKeyToInt(item)});
    }
    const auto answer = [&] {
        return Message("AHGetItems")
            .Add(NetStrings::auctionHouseItemLongValues, times)
            .Add(NetStrings::auctionHouseItemStringValues, players)
            .Add(NetStrings::auctionHouseItemIntValues, numbers)
            .Add(NetStrings::auctionHouseItemBinaryValues, records)
            .Document();
    };
    const std::vector<AuctionListing> listings = AuctionListing::Read(answer(), false);
    ASSERT_EQ(listings.size(), std::size(things));
    for (std::size_t i = 0; i < listings.size(); i++) {
        const auto* record = As<PickaxeInventoryData>(listings[i].record);
        EXPECT_EQ(record ? record->durability : 0, things[i].durability);
        EXPECT_EQ(listings[i].item, things[i].item);
        EXPECT_EQ(listings[i].owner + listings[i].other, "annben");
    }
    players.pop_back();
    EXPECT_THROW(AuctionListing::Read(answer(), false), BSONError);
}
