// The auction house: searches, limits on offers, and what is returned to its owner.
#include "base/Files.h"
#include "localserver/ServerClock.h"
#include "model/data/AuctionGoods.h"
#include "model/player/InventoryDataFactory.h"
#include "model/player/InventoryRecords.h"
#include "model/player/PerkData.h"
#include "model/transport/BrindleTime.h"
#include "tests/server/Deals.h"
#include "tests/support/Items.h"

using enum BlockType;

namespace {
class AuctionHouse : public testing::Test {
protected:
    AuctionHouse() {
        for (TestClient* client : {&anna, &ben}) {
            Record(*client).bc = 1000;
        }
    }
    PlayerData& Record(const TestClient& client) { return server.server->OpenAccount(client.identity)->record; }
    // The listings that a search for the item finds, with amounts and prices.
    std::string Found(const char* list, InventoryKey item, int sorting = 1) {
        const Message request = Message(list).Add(item).Add(NetStrings::SortKey, sorting).Add(NetStrings::IndexKey, 0);
        const auto numbers = ben.Ask(request, list)[NetStrings::auctionHouseItemIntValues].int32ListValue();
        const std::size_t size = list == std::string("AHGetOI") ? 5 : 4;  // orders also include the money paid
        std::string text;
        for (std::size_t i = 0; i + 1 < numbers.size(); i += size)
            text += fmt::format("{} for {} ", numbers[i], numbers[i + 1]);
        return text;
    }
    BSONObject Own(TestClient& client, const char* list) { return client.Ask(Message(list), list); }

    TestServer server;
    TestClient anna{server, "anna", "MEADOW"}, ben{server, "ben", "MEADOW"};
};
}  // namespace

TEST_F(AuctionHouse, ListsOffersInTheRequestedOrder) {
    for (const auto& [amount, price] : {std::pair(5, 200), {1, 100}, {8, 120}})
        anna.Ask({Deals::Deal("AHSellMsg", soil, amount, price)});
    EXPECT_EQ(Found("AHGetItems", soil, 1), "1 for 100 8 for 120 5 for 200 ");
    EXPECT_EQ(Found("AHGetItems", soil, 2), "5 for 200 8 for 120 1 for 100 ");
    EXPECT_EQ(Found("AHGetItems", soil, 3), "1 for 100 5 for 200 8 for 120 ");
    EXPECT_EQ(Found("AHGetItems", soil, 4), "8 for 120 5 for 200 1 for 100 ");
    EXPECT_EQ(Found("AHGetItems", bricks), "");
    const auto counted = [&](const char* id) {
        const std::vector<std::int32_t> named{0, 0, InventoryKey::InventoryKeyToInt(soil),
                                              InventoryKey::InventoryKeyToInt(bricks)};
        return ben
            .Ask(Message(id).Add(NetStrings::auctionHouseItemIntValues, named),
                 id)[NetStrings::auctionHouseItemIntValues]
            .int32ListValue();
    };
    EXPECT_THAT(counted("AHGetCCgy"), testing::ElementsAre(InventoryKey::InventoryKeyToInt(soil), 14));
    const auto prices = [&](bool areOrders) {
        const BSONObject answer = anna.Ask(Message("AHh").Add(soil).Add("BewF", areOrders), "AHh");
        return std::pair(answer[NetStrings::Amount].int32Value(), answer[NetStrings::RediDoreAmount].doubleValue());
    };
    EXPECT_EQ(prices(false), std::pair(14, 15.0)) << "the cheapest";

    const auto ends = anna.Ask(Message("AHGetPItems"), "AHGetPItems")[NetStrings::auctionHouseItemLongValues];
    EXPECT_EQ(ends.int64ListValue().at(1) - ends.int64ListValue().at(0), 60 * TimeSpan::ticksPerMinute);

    for (const int price : {100, 300}) ben.Ask({Deals::Deal("AHCOMsg", soil, 10, price)});
    EXPECT_EQ(Found("AHGetOI", soil, 2), "10 for 300 10 for 100 ");
    EXPECT_THAT(counted("AHGetOCCgy"), testing::ElementsAre(InventoryKey::InventoryKeyToInt(soil), 2));
    EXPECT_EQ(prices(true), std::pair(2, 30.0)) << "the highest bid";
}

TEST_F(AuctionHouse, CountsTheOffersOfACategoryPageByPage) {
    constexpr int blocks = int(InventoryMainCategoryType::Blocks), props = int(InventoryMainCategoryType::Props),
                  allOfBricks = int(InventorySubCategoryType::BlocksBricks),
                  anyRarity = int(ItemRollValuation::END_OF_ENUM);
    Record(anna).bc = 100'000;
    Record(anna).vaeAdSlotsUnlocked = 100;
    const auto counted = [&](const char* id, std::vector<std::int32_t> category, int page = 0) {
        const Message request =
            Message(id).Add(NetStrings::auctionHouseItemIntValues, category).Add(NetStrings::IndexKey, page);
        const BSONObject answer = ben.Ask(request, "AHGetCgy");
        return std::pair(answer[NetStrings::auctionHouseItemIntValues].int32ListValue(),
                         answer[NetStrings::IndexKey].int32Value());
    };
    using Counted = decltype(counted("", {}));
    const int soils = InventoryKey::InventoryKeyToInt(soil), greys = InventoryKey::InventoryKeyToInt(bricks);
    server.server->OpenAccount("anna")->Add(hat, 1);
    for (const auto& [item, amount] : {std::pair(soil, 5), {bricks, 3}, {hat, 1}})
        anna.Ask({Deals::Deal("AHSellMsg", item, amount, 100)});
    EXPECT_EQ(counted("AHGetMCgy", {blocks, anyRarity}), Counted({soils, 5, greys, 3}, 1));
    EXPECT_EQ(counted("AHGetCgy", {blocks, allOfBricks, anyRarity}), Counted({greys, 3}, 1));
    EXPECT_EQ(counted("AHGetMCgy", {props, anyRarity}), Counted({}, 0));
    ben.Ask({Deals::About("AHBuyMsg", soil, Own(anna, "AHGetPItems"))});
    EXPECT_EQ(counted("AHGetMCgy", {blocks, anyRarity}), Counted({greys, 3}, 1)) << "sold";

    std::vector<InventoryKey> all = AuctionGoods::In({.main = InventoryMainCategoryType::Props});
    all.resize(21);
    for (const InventoryKey item : all) {
        server.server->OpenAccount("anna")->Add(item, 1);
        anna.Ask({Deals::Deal("AHSellMsg", item, 1, 100)});
    }
    EXPECT_EQ(counted("AHGetMCgy", {props, anyRarity}).first.size(), 40u);
    const auto [last, pages] = counted("AHGetMCgy", {props, anyRarity}, 1);
    EXPECT_EQ(std::pair(int(last.size()), pages), std::pair(2, 2));
}

TEST_F(AuctionHouse, SlotsAreLimitedAndCanBeUsedAgain) {
    Record(anna).bc = 100'000;
    for (const char* id : {"AHSellMsg", "AHCOMsg"}) {
        const bool areOrders = id == std::string("AHCOMsg");
        const auto fill = [&] {
            int count = 0;
            while (anna.Ask(Deals::Deal(id, soil, 1, 50), id)["S"].boolValue()) count++;
            return count;
        };
        EXPECT_EQ(fill(), 3) << id;
        for (int videos = 0; videos < 2; videos++) anna.Ask(Message("AdVAE").Add("BewF", areOrders), "AdVAE");
        EXPECT_EQ(fill(), 1) << id;
        Record(anna).IncreaseVipTime(1);
        EXPECT_EQ(fill(), 2) << id;
        PlayerData& member = Record(anna);
        member.clanId = 1, member.clanMemberRank = ClanMemberRank::Member, member.clanMemberLevel = 10;
        EXPECT_EQ(fill(), 4) << id;
        member.SetClanID(0);
        Record(anna).vipEndTime = {};
        const char* cancel = areOrders ? "AHCancelOMsg" : "AHCancelMsg";
        const BSONObject own = Own(anna, areOrders ? "AHGetPOrders" : "AHGetPItems");
        EXPECT_TRUE(anna.Ask(Deals::About(cancel, soil, own), cancel)["S"].boolValue());
        EXPECT_EQ(fill(), 0) << "there were already two more than she may have now";
    }
}

TEST_F(AuctionHouse, ReturnsWhatNobodyWanted) {
    EXPECT_EQ(anna.Changes(Deals::Deal("AHSellMsg", soil, 5, 200)),
              "anna: SoilBlock 200 > 195, coins 1000 > 994; sales/00: 0 new");
    EXPECT_EQ(ben.Changes(Deals::Deal("AHCOMsg", soil, 5, 200)), "ben: coins 1000 > 780; orders/00: 0 new");
    const BSONObject sale = Own(anna, "AHGetPItems"), order = Own(ben, "AHGetPOrders");
    EXPECT_EQ(anna.Changes(Deals::About("AHCancelOMsg", soil, order)), "") << "it is Ben's";
    EXPECT_EQ(ben.Changes(Deals::About("AHCancelMsg", soil, sale)), "") << "it is Anna's";
    const auto waiting = [&](TestClient& client) {
        const BSONObject answer = client.Ask(Message("AHQPItems"), "AHQPItems");
        return std::pair(answer[NetStrings::Amount].int32Value(), answer[NetStrings::Amount2].int32Value());
    };
    EXPECT_EQ(waiting(anna), std::pair(0, 0));

    BrindleTime::SetTimeOffset(BrindleTime::Get().AddSeconds(3700), 0, 0);  // the offers were for one hour
    EXPECT_EQ(waiting(anna), std::pair(1, 0));
    EXPECT_EQ(waiting(ben), std::pair(0, 1));
    EXPECT_EQ(Found("AHGetItems", soil) + Found("AHGetOI", soil), "");
    EXPECT_EQ(ben.Changes(Deals::About("AHBuyMsg", soil, sale)), "") << "too late";
    EXPECT_EQ(anna.Changes(Deals::About("AHFOMsg", soil, order)), "") << "too late";
    for (const bool isFirst : {true, false}) {
        EXPECT_EQ(anna.Changes(Deals::About("AHCEMsg", soil, sale)),
                  isFirst ? "anna: SoilBlock 195 > 200; sales/00: 0 gone" : "");
        EXPECT_EQ(ben.Changes(Deals::About("AHCEOMsg", soil, order)),
                  isFirst ? "ben: coins 780 > 1000; orders/00: 0 gone" : "");
    }
}

// Clients only change their records as these messages say.
TEST_F(AuctionHouse, TellsBothSidesOfADealWhatToAddAndRemove) {
    const auto deal = [](TestClient& who, const Message& request) { return who.Changes(request, {.words = true}); };
    EXPECT_EQ(deal(anna, Deals::Deal("AHSellMsg", soil, 5, 200)),
              "anna: SoilBlock 200 > 195, coins 1000 > 994; sales/00: 0 new; anna hears "
              "RIi(rI=(BlockType=SoilBlock Amount=5)) RBC(Amt=6) AHSellMsg(S=true TM=60)");
    const BSONObject sale = Own(anna, "AHGetPItems");
    EXPECT_EQ(deal(ben, Deals::About("AHBuyMsg", soil, sale)),
              "ben: SoilBlock 200 > 205, coins 1000 > 800; auctions/prices: 1 - > 40; sales/00: 0.other - > ben; "
              "anna hears AHQPItems(Amt=1); "
              "ben hears RBC(Amt=200) A(APu=[38 5]) AHBuyMsg(S=true CDat=(BlockType=SoilBlock Amount=5) T=now)");
    EXPECT_EQ(deal(ben, Message("AHh").Add(soil)), "ben hears AHh(IK=SoilBlock AHDv0=40)") << "the price it sold for";
    EXPECT_EQ(deal(anna, Message("AHGetPItems")),
              "anna hears AHGetPItems(S=true AHCv=0.1 AHSv=[anna ben] AHIv=[5 200 0 1])");
    EXPECT_EQ(deal(anna, Deals::About("AHCFMsg", soil, sale)),
              "anna: coins 994 > 1180; sales/00: 0 gone; anna hears "
              "AHCFMsg(S=true CDat=(BlockType=SoilBlock Amount=5) AHIv=[200 6 10 0]) GBC(Amt=186) A(APu=[39 5])");
    EXPECT_EQ(deal(ben, Deals::Deal("AHCOMsg", soil, 5, 200)),
              "ben: coins 800 > 580; orders/00: 0 new; ben hears RBC(Amt=220) AHCOMsg(S=true TM=60)");
    const BSONObject order = Own(ben, "AHGetPOrders");
    EXPECT_EQ(deal(anna, Deals::About("AHFOMsg", soil, order)),
              "anna: SoilBlock 195 > 190, coins 1180 > 1380; orders/00: 0.other - > anna; anna hears "
              "GBC(Amt=200) A(APu=[40 1]) AHFOMsg(S=true CDat=(BlockType=SoilBlock Amount=5) T=now); "
              "ben hears AHQPItems(Amt2=1)");
    EXPECT_EQ(deal(ben, Deals::About("AHClOMsg", soil, order)),
              "ben: SoilBlock 205 > 210; orders/00: 0 gone; ben hears AHClOMsg(S=true CDat=(BlockType=SoilBlock "
              "Amount=5))");
}

// A worn pickaxe is sold and another one returned to its owner; a familiar is delivered for an order.
TEST_F(AuctionHouse, ItemsKeepTheirRecords) {
    const InventoryKey pickaxe(WeaponPickaxeFlimsy), familiar(FamiliarGhost1A);
    const InventoryRecord worn = InventoryDataFactory::SpawnDataClassForEnum(pickaxe.blockType),
                          grown = InventoryDataFactory::SpawnDataClassForEnum(familiar.blockType);
    As<PickaxeInventoryData>(worn)->durability = 7;
    As<FamiliarInventoryData>(grown)->level = 3;
    server.server->OpenAccount("anna")->Add(familiar, 1, grown);
    const auto does = [](TestClient& who, const Message& request) {
        EXPECT_TRUE(who.Ask(request, request.Document()["ID"].stringValue())["S"].boolValue());
    };
    for (TestClient* taker : {&ben, &anna}) {
        server.server->OpenAccount("anna")->Add(pickaxe, 1, worn);
        does(anna, Deals::Deal("AHSellMsg", pickaxe, 1, 50));
        const BSONObject sale = Own(anna, "AHGetPItems");
        does(*taker, Deals::About(taker == &ben ? "AHBuyMsg" : "AHCancelMsg", pickaxe, sale));
        EXPECT_EQ(As<PickaxeInventoryData>(Record(*taker).GetInventoryData(pickaxe))->durability, 7);
        if (taker == &ben) does(anna, Deals::About("AHCFMsg", pickaxe, sale));
    }
    for (const InventoryKey wanted : {pickaxe, familiar}) {
        does(ben, Deals::Deal("AHCOMsg", wanted, 1, 50));
        const BSONObject order = Own(ben, "AHGetPOrders");
        if (wanted == pickaxe) {
            EXPECT_EQ(anna.Changes(Deals::About("AHFOMsg", wanted, order)), "") << "only a new one will do";
            does(ben, Deals::About("AHCancelOMsg", wanted, order));
            continue;
        }
        does(anna, Deals::About("AHFOMsg", wanted, order));
        does(ben, Deals::About("AHClOMsg", wanted, order));
        EXPECT_EQ(As<FamiliarInventoryData>(Record(ben).GetInventoryData(wanted))->level, 3);
    }
}

// Clients add what they buy with the record that they are told.
TEST_F(AuctionHouse, AFamiliarSoldWithoutARecordGetsOneAfterARestart) {
    const InventoryKey familiar(FamiliarGhost1A);
    Record(anna).AddItemToInventory(familiar, 1, nullptr);
    anna.Ask({Deals::Deal("AHSellMsg", familiar, 1, 50)});
    const Message purchase = Deals::About("AHBuyMsg", familiar, Own(anna, "AHGetPItems"));
    server.Restart();
    TestClient buyer(server, ben);
    const BSONObject answer = buyer.Ask(purchase, "AHBuyMsg");
    EXPECT_TRUE(CollectableData(BSONObject(answer[NetStrings::CollectableData])).inventoryData);
}

TEST_F(AuctionHouse, AStockbrokerPaysLowerFees) {
    Record(anna).activePerks = {PerksType::Stockbroker};
    EXPECT_EQ(anna.Changes(Deals::Deal("AHSellMsg", soil, 5, 1000)),
              "anna: SoilBlock 200 > 195, coins 1000 > 980; sales/00: 0 new");
    const BSONObject sale = Own(anna, "AHGetPItems");
    ben.Ask({Deals::About("AHBuyMsg", soil, sale)});
    EXPECT_EQ(anna.Changes(Deals::About("AHCFMsg", soil, sale), {.words = true}),
              "anna: coins 980 > 1910; sales/00: 0 gone; anna hears AHCFMsg(S=true CDat=(BlockType=SoilBlock "
              "Amount=5) AHIv=[1000 20 9 1]) GBC(Amt=930) A(APu=[39 5])")
        << "9% of 1000, and her deposit";
    EXPECT_EQ(anna.Changes(Deals::Deal("AHCOMsg", soil, 5, 500)), "anna: coins 1910 > 1365; orders/00: 0 new");
}

// Her receipt uses whole percentages: 2 for 50 coins, as halves are rounded to the even number.
TEST_F(AuctionHouse, ASellerGetsTheAmountOnHerReceipt) {
    Record(anna).IncreaseVipTime(1);
    anna.Ask({Deals::Deal("AHSellMsg", soil, 5, 50)});
    const BSONObject sale = Own(anna, "AHGetPItems");
    ben.Ask({Deals::About("AHBuyMsg", soil, sale)});
    EXPECT_THAT(anna.Changes(Deals::About("AHCFMsg", soil, sale), {.words = true}),
                testing::AllOf(testing::StartsWith("anna: coins 998 > 1048; sales/00: 0 gone; anna hears "),
                               testing::HasSubstr("AHIv=[50 2 5 2]) GBC(Amt=50)")));  // she may also be a VIP now
}

TEST_F(AuctionHouse, UncollectedGoodsAreReturnedAfterAMonth) {
    server.server->OpenAccount("anna")->Add(hat, 1);
    const int soils = Record(anna).GetCount(soil);
    for (const InventoryKey item : {soil, bricks, hat}) anna.Ask({Deals::Deal("AHSellMsg", item, 1, 100)});
    ben.Ask({Deals::About("AHBuyMsg", soil, Own(anna, "AHGetPItems"))});
    for (const int price : {100, 200}) anna.Ask({Deals::Deal("AHCOMsg", soil, 5, price)});
    ben.Ask({Deals::About("AHFOMsg", soil, Own(anna, "AHGetPOrders"))});
    const DateTime begin = BrindleTime::Get();
    const auto after = [&](int days) {
        BrindleTime::SetTimeOffset(begin.AddDays(days), 0, 0);
        for (int i = 0; i < 5; i++) ServerClock::RunAll(*server.server, 0.05);
        const auto left = [&](const char* list) {
            return int(Own(anna, list)[NetStrings::auctionHouseItemLongValues].int64ListValue().size()) / 2;
        };
        return std::tuple(left("AHGetPItems"), left("AHGetPOrders"));
    };
    const int coins = Record(anna).bc, slots = Record(anna).inventorySlots;
    EXPECT_EQ(after(29), std::tuple(3, 2));
    Record(anna).inventorySlots = 0;
    EXPECT_EQ(after(31), std::tuple(1, 0)) << "the bag has no room for the hat";
    EXPECT_EQ(Record(anna).GetCount(soil), soils - 1 + 5) << "one was sold, five were delivered for an order";
    EXPECT_EQ(Record(anna).bc - coins, 100 - 10 + 3 + 220) << "a sale, its deposit, and an order that nobody filled";
    Record(anna).inventorySlots = std::int16_t(slots);
    EXPECT_EQ(after(60), std::tuple(1, 0)) << "it waits for another month";
    EXPECT_EQ(after(62), std::tuple(0, 0));
    EXPECT_EQ(Record(anna).GetCount(hat), 1);
    BrindleTime::SetTimeOffset(DateTime::UtcNow(), 0, 0);
}

TEST_F(AuctionHouse, DamagedOrdersStayClosedUntilARestartAndSalesGoOn) {
    for (int i = 0; i < 2; i++) anna.Ask({Deals::Deal("AHSellMsg", soil, 5, 200)});
    ben.Ask({Deals::Deal("AHCOMsg", soil, 5, 200)});
    ben.Ask({Deals::About("AHBuyMsg", soil, Own(anna, "AHGetPItems"))});
    anna.Ask({Deals::About("AHCFMsg", soil, Own(anna, "AHGetPItems"))});
    server.server->Save();
    const auto orders = server.folder / "orders" / "00.bson", prices = server.folder / "auctions" / "prices.bson";
    const std::string whole = ReadTextFile(orders).value();
    for (const auto& file : {orders, prices})
        for (const char* copy : {"", ".before"}) WriteFile(file.string() + copy, "nothing");
    server.Restart();
    {
        TestClient seller(server, anna), buyer(server, ben);
        const Message purchase = Deals::About("AHBuyMsg", soil, Own(seller, "AHGetPItems"));
        EXPECT_TRUE(buyer.Ask(purchase, "AHBuyMsg")["S"].boolValue());
        WriteFile(orders, whole);
        EXPECT_FALSE(Own(buyer, "AHGetPOrders")["S"].boolValue()) << "the file is only read at the start";
    }
    server.Restart();
    TestClient buyer(server, ben);
    EXPECT_TRUE(Own(buyer, "AHGetPOrders")["S"].boolValue());
}

TEST_F(AuctionHouse, ListsHavePagesAndPricesFollowTheLatestSales) {
    Record(anna).bc = 100'000;
    Record(anna).vaeAdSlotsUnlocked = 18;
    for (int price = 50; price < 71; price++) anna.Ask({Deals::Deal("AHSellMsg", soil, 1, price)});
    const auto page = [&](int number) {
        return ben.Ask(Message("AHGetItems").Add(soil).Add(NetStrings::SortKey, 1).Add(NetStrings::IndexKey, number),
                       "AHGetItems");
    };
    const BSONObject last = page(1);
    EXPECT_EQ(last[NetStrings::IndexKey].int32Value(), 2) << "pages";
    EXPECT_THAT(last[NetStrings::auctionHouseItemIntValues].int32ListValue(), testing::ElementsAre(1, 70, 0, 1));
    Record(ben).bc = 100'000;
    for (int i = 0; i < 21; i++) ben.Ask({Deals::About("AHBuyMsg", soil, page(0))});
    const BSONObject prices = ben.Ask(Message("AHh").Add(soil), "AHh");
    EXPECT_EQ(std::tuple(prices["AHDv0"].doubleValue(), prices["AHDv19"].doubleValue(), prices.ContainsKey("AHDv20")),
              std::tuple(51, 70, false))
        << "the last twenty sales";
}

TEST_F(AuctionHouse, InvalidOffersAreRefused) {
    struct Case {
        int amount, price, minutes;
        bool isTaken;
    };
    for (const char* id : {"AHSellMsg", "AHCOMsg"})
        for (const Case& each : {Case{5, 50, 4320, true},
                                 {5, 2, 60, true},
                                 {5, 50, 4321, false},
                                 {5, 50, 0, false},
                                 {5, 0, 60, false},
                                 {0, 50, 60, false},
                                 {-5, 50, 60, false},
                                 {1000, 50, 60, false}}) {
            const Message offer = Message(id)
                                      .Add(soil)
                                      .Add(Vector2i{1, 1})
                                      .Add(NetStrings::Amount, each.amount)
                                      .Add(NetStrings::RediDoreAmount, each.price)
                                      .Add(NetStrings::TimeInMinutes, each.minutes);
            EXPECT_EQ(!anna.Changes(offer).empty(), each.isTaken)
                << id << " " << each.amount << " " << each.price << " " << each.minutes;
        }
}
