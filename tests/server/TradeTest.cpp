// Trades and auctions: whatever is agreed, sold or ordered, no item is created or lost.
#include <random>

#include "model/config/Economy.h"
#include "model/config/rules/Inventory.h"
#include "model/config/rules/Prices.h"
#include "model/items/Containers.h"
#include "model/items/Locks.h"
#include "model/items/Machines.h"
#include "model/player/InventoryRecords.h"
#include "model/transport/BrindleTime.h"
#include "tests/server/Deals.h"
#include "tests/support/Items.h"
#include "tests/support/Lowered.h"

using enum BlockType;

namespace {
class Market : public testing::Test {
protected:
    Market() {
        for (const TestClient* client : {&anna, &ben}) Record(*client).bc = 1000;
        anna.Ask({});
        server.server->OpenAccount("anna")->Add(soil, 10);
        server.server->OpenAccount("ben")->Add(bricks, 10);
        soils = Count(soil);
        allBricks = Count(bricks);
    }
    PlayerData& Record(const TestClient& client) { return server.server->OpenAccount(client.identity)->record; }
    int Count(InventoryKey key) { return Record(anna).GetCount(key) + Record(ben).GetCount(key); }

    void Begin(const char* ask = NetStrings::AskTrade) {
        anna.Ask({Deals::With(ask, ben)});
        ben.Ask({Deals::With(NetStrings::AcceptTradeRequest, anna)});
    }
    static bool IsAsked(TestClient& who, const TestClient& whom, const char* ask = NetStrings::AskTrade) {
        who.Ask();
        return who.Ask(Deals::With(ask, whom), "Trade")[NetStrings::TradeRequestReplyValue].boolValue();
    }
    void Agree() {
        heard.clear();
        for (const char* step : {NetStrings::LockTradeItems, NetStrings::CommitTrade})
            for (TestClient* client : {&anna, &ben}) Tell(*client, {Deals::Step(step)});
        for (TestClient* client : {&anna, &ben}) Tell(*client);
    }
    void Tell(TestClient& client, const std::vector<Message>& requests = {}) {
        for (const BSONObject& news : client.Ask(requests)) heard.push_back({&client, news});
    }
    // The last trade message with this command.
    BSONObject Heard(const TestClient& client, const char* command) const {
        BSONObject last;
        for (const auto& [who, news] : heard)
            if (const BSONValue* said = news.Find(NetStrings::TradeCommand);
                who == &client && said && said->stringValue() == command)
                last = news;
        return last;
    }

    TestServer server;
    TestClient anna{server, "anna", "MEADOW"}, ben{server, "ben", "MEADOW"};
    int soils = 0, allBricks = 0;
    std::vector<std::pair<const TestClient*, BSONObject>> heard;
};
}  // namespace

TEST_F(Market, GoodsAndCoinsChangeHandsWhenBothHaveConfirmed) {
    Begin();
    anna.Ask({Deals::Offer(soil, 5, 100)});
    ben.Ask({Deals::Offer(bricks, 3, 0)});
    const int soilOfBen = Record(ben).GetCount(soil), bricksOfAnna = Record(anna).GetCount(bricks);
    anna.Ask({Deals::Step(NetStrings::LockTradeItems)});
    ben.Ask({Deals::Offer(bricks, 4, 0)});  // this cancels her confirmation
    ben.Ask({Deals::Step(NetStrings::LockTradeItems)});
    ben.Ask({Deals::Offer(bricks, 4, 0)});  // and this his own
    anna.Ask({Deals::Step(NetStrings::LockTradeItems)});
    for (TestClient* client : {&anna, &ben}) client->Ask({Deals::Step(NetStrings::CommitTrade)});
    EXPECT_EQ(Record(ben).GetCount(soil), soilOfBen);
    Agree();
    EXPECT_EQ(Record(ben).GetCount(soil), soilOfBen + 5);
    EXPECT_EQ(Record(anna).GetCount(bricks), bricksOfAnna + 4);
    EXPECT_EQ(Record(anna).bc, 900);
    EXPECT_EQ(Record(ben).bc, 1100);
    EXPECT_EQ(Count(soil), soils);
    for (const TestClient* client : {&anna, &ben})
        for (const char* step : {NetStrings::TradeItemsAccepted, NetStrings::CompletedTrade})
            EXPECT_EQ(Heard(*client, step)["partnerAmounts"].int32ListValue().at(0), 4)
                << "clients update their records from these messages";
    // Everybody in the world sees what each of them got.
    const auto shown =
        std::ranges::find_if(heard, [](const auto& each) { return each.second["ID"].stringValue() == "TVC"; });
    ASSERT_NE(shown, heard.end());
    const BSONObject& seen = shown->second;
    EXPECT_EQ(seen["starterItems"].int32ListValue().at(0), InventoryKey::InventoryKeyToInt(bricks));
    EXPECT_EQ(seen["partnerItems"].int32ListValue().at(0), InventoryKey::InventoryKeyToInt(soil));
}

TEST_F(Market, NothingHappensBeforeBothHaveLockedAndConfirmed) {
    Record(anna).inventory.Set(soil, 5), Record(ben).inventory.Set(soil, 1);
    Record(ben).inventorySlots = 1;  // he has more items, but needs no additional slot
    Begin();
    anna.Ask({Deals::Offer(soil, 5, 100)});
    const struct {
        TestClient &who, &other;
        const char *step, *told, *changes;
    } steps[] = {{anna, ben, NetStrings::LockTradeItems, NetStrings::TradeStatusUpdate, ""},
                 {ben, anna, NetStrings::LockTradeItems, NetStrings::TradeItemsAccepted, ""},
                 {anna, ben, NetStrings::CommitTrade, NetStrings::TradeHasFinalizedItems, ""},
                 {ben, anna, NetStrings::CommitTrade, NetStrings::CompletedTrade,
                  "anna: SoilBlock 5 > 0, coins 1000 > 900; ben: SoilBlock 1 > 6, coins 1000 > 1100"},
                 {ben, anna, NetStrings::CommitTrade, "", ""},
                 {anna, ben, NetStrings::CommitTrade, "", ""}};
    ben.Ask();
    for (const auto& [who, other, step, told, changes] : steps) {
        SCOPED_TRACE(fmt::format("{} {}", who.identity, step));
        heard.clear();
        EXPECT_EQ(who.Changes(Deals::Step(step)), changes);
        Tell(other);
        std::string commands;
        for (const auto& [client, news] : heard)
            if (const BSONValue* said = news.Find(NetStrings::TradeCommand)) commands += said->stringValue();
        EXPECT_TRUE(commands.ends_with(told) && commands.empty() == !*told) << commands;
    }
}

TEST_F(Market, FourItemsCanBeTradedAtOnce) {
    const std::vector<BlockType> types{GardenGnome, LavaLamp, Torch, Fountain};
    std::vector<std::int32_t> keys;
    std::string changes;
    for (const BlockType type : types) {
        Record(anna).inventory.Remove(InventoryKey(type)), Record(ben).inventory.Remove(InventoryKey(type));
        server.server->OpenAccount("anna")->Add(InventoryKey(type), 3);
        keys.push_back(InventoryKey::InventoryKeyToInt(InventoryKey(type)));
    }
    Begin();
    anna.Ask({Deals::Step(NetStrings::UpdateTradeItems)
                  .Add(NetStrings::MyTradeBC, 0)
                  .Add(NetStrings::MyTradeItems, keys)
                  .Add(NetStrings::Amount, std::vector<std::int32_t>{1, 2, 3, 2})});
    EXPECT_EQ(
        server.Changes([&] { Agree(); }),
        "anna: Fountain 3 > 1, GardenGnome 3 > 2, LavaLamp 3 > 1, Torch 3 > 0; ben: Fountain 0 > 2, GardenGnome 0 > "
        "1, LavaLamp 0 > 2, Torch 0 > 3");
}

TEST_F(Market, ItemsThatAreGoneCannotBeTraded) {
    Begin();
    server.server->OpenAccount("anna")->Add(InventoryKey(LockWorld), 1);
    anna.Ask({Deals::Offer(InventoryKey(LockWorld), 1, 0)});
    EXPECT_EQ(server.Changes([&] { Agree(); }), "") << "locks can't be traded";
    Begin();
    anna.Ask({Deals::Offer(soil, 5, 0)});
    ben.Ask({Deals::Offer(bricks, 3, 2000)});  // more coins than he has, so his offer stays empty
    for (TestClient* client : {&anna, &ben}) client->Ask({Deals::Step(NetStrings::LockTradeItems)});
    server.server->OpenAccount("anna")->Remove(soil, Record(anna).GetCount(soil));
    const int soilOfBen = Record(ben).GetCount(soil);
    for (TestClient* client : {&anna, &ben}) Tell(*client, {Deals::Step(NetStrings::CommitTrade)});
    for (TestClient* client : {&anna, &ben}) Tell(*client);
    EXPECT_EQ(Heard(anna, NetStrings::CancelTrade)[NetStrings::TradePartner].stringValue(), ben.playerId);
    EXPECT_EQ(Heard(ben, NetStrings::CancelTrade)[NetStrings::TradePartner].stringValue(), anna.playerId);
    EXPECT_EQ(Record(ben).GetCount(soil), soilOfBen);
    EXPECT_EQ(Count(bricks), allBricks);

    // An item that has changed since the offer isn't traded either, such as a pickaxe that has worn out.
    const InventoryKey pickaxe(WeaponPickaxeBasic);
    Record(ben).inventory.Remove(pickaxe);
    Begin();
    anna.Ask({Deals::Offer(pickaxe, 1, 0)});
    Record(anna).GetDurabilityData(WeaponPickaxeBasic)->durability = 1;
    for (const char* step : {NetStrings::LockTradeItems, NetStrings::CommitTrade})
        for (TestClient* client : {&anna, &ben}) client->Ask({Deals::Step(step)});
    EXPECT_EQ(Record(ben).GetCount(pickaxe), 0);
}

// Both are told whose inventory is too full, and can then change their offers.
TEST_F(Market, ItemsWithoutRoomAreRefusedAndTheOfferCanBeChanged) {
    const InventoryKey statue(GardenGnome), torch(Torch);
    const auto fillBag = [&](TestClient& client) {
        PlayerData& record = Record(client);
        record.inventorySlots = std::int16_t(record.inventorySlots - record.GetCurrentFreeSlotsCount());
    };
    const auto fillStack = [&](TestClient& client, InventoryKey key) {
        Record(client).inventory.Set(key, std::int16_t(ConfigData::GetMaxItemsPerSlot(key)));
    };
    const struct {
        const char* why;
        std::function<void()> fill;
        int reason;
    } cases[] = {{"her bag", [&] { fillBag(anna); }, 1},
                 {"his bag", [&] { fillBag(ben); }, 2},
                 {"both bags", [&] { fillBag(anna), fillBag(ben); }, 3},
                 {"her stack", [&] { fillStack(anna, torch); }, 4},
                 {"his stack", [&] { fillStack(ben, statue); }, 5},
                 {"both stacks", [&] { fillStack(anna, torch), fillStack(ben, statue); }, 6},
                 {"his purse", [&] { Record(anna).bc = Record(ben).bc = 1'900'000'000; }, 2}};
    Record(anna).inventory.Set(statue, 5), Record(anna).inventory.Remove(torch);
    Record(ben).inventory.Set(torch, 5), Record(ben).inventory.Remove(statue);
    const Inventory annas = Record(anna).inventory, bens = Record(ben).inventory;
    Begin();
    for (const auto& [why, fill, reason] : cases) {
        SCOPED_TRACE(why);
        Record(anna).inventory = annas, Record(ben).inventory = bens;
        Record(anna).inventorySlots = Record(ben).inventorySlots = 300;
        fill();
        anna.Ask({Deals::Offer(statue, 2, Record(anna).bc)});
        ben.Ask({Deals::Offer(torch, 3, 0)});
        anna.Ask(), ben.Ask();
        EXPECT_EQ(server.Changes([&] { Agree(); }), "");
        for (const TestClient* client : {&anna, &ben}) {
            const BSONObject refusal = Heard(*client, NetStrings::TradeInventoriesWouldBeInvalid);
            EXPECT_EQ(refusal[NetStrings::TradeInvalidReason].int32Value(), reason);
        }
    }
    // Items given away make room for those received, down to the last slot.
    Record(anna).inventory = annas, Record(ben).inventory = bens;
    fillBag(anna), fillBag(ben);
    anna.Ask({Deals::Offer(statue, 5, 0)});
    ben.Ask({Deals::Offer(torch, 5, 0)});
    EXPECT_EQ(server.Changes([&] { Agree(); }),
              "anna: GardenGnome 5 > 0, Torch 0 > 5; ben: GardenGnome 0 > 5, Torch 5 > 0");
}

TEST_F(Market, OnlyTwoTradeAtATimeUntilOneLeaves) {
    TestClient cleo(server, "cleo", "MEADOW");
    EXPECT_FALSE(IsAsked(anna, anna));
    EXPECT_FALSE(IsAsked(anna, ben, NetStrings::AskWorldTrade)) << "the world isn't hers";
    {
        const Lowered patience{Limits::longestSilenceOfDevice, 0.0};
        EXPECT_FALSE(IsAsked(anna, ben)) << "his device is asleep";
    }
    Begin();
    EXPECT_FALSE(IsAsked(cleo, ben)) << "he is already trading";
    EXPECT_FALSE(IsAsked(ben, cleo));
    anna.Ask({Deals::Offer(soil, 5, 100)});
    anna.Ask({Deals::With(NetStrings::CancelTrade, ben)});
    Tell(ben);
    EXPECT_EQ(Heard(ben, NetStrings::CancelTrade)[NetStrings::TradePartner].stringValue(), anna.playerId);
    EXPECT_EQ(server.Changes([&] { Agree(); }), "") << "the trade was cancelled";

    EXPECT_TRUE(IsAsked(anna, ben));
    EXPECT_FALSE(IsAsked(cleo, anna)) << "she is waiting for Ben's answer";
    EXPECT_TRUE(IsAsked(anna, cleo)) << "this replaces her request to Ben";
    Tell(ben, {Deals::With(NetStrings::AcceptTradeRequest, anna)});
    EXPECT_EQ(Heard(ben, NetStrings::CancelTrade)[NetStrings::TradePartner].stringValue(), anna.playerId);
    EXPECT_TRUE(IsAsked(cleo, ben));
    ben.Ask({Deals::With(NetStrings::AcceptTradeRequest, cleo)});
    EXPECT_FALSE(IsAsked(anna, cleo));
    cleo.Ask(Message("LW"), "LW");
    EXPECT_FALSE(IsAsked(anna, cleo)) << "Cleo has left the world";
    Begin();
    anna.Ask({Deals::Offer(soil, 5, 0)});
    EXPECT_EQ(server.Changes([&] { Agree(); }).substr(0, 5), "anna:") << "his trade with Cleo has ended";
}

// A worn pickaxe stays worn, and the buyer can see that before the trade.
TEST_F(Market, ItemsKeepTheirRecords) {
    const InventoryKey crow(FamiliarCrow2A);
    server.server->OpenAccount("anna")->Add(crow, 1);
    Record(anna).GetFamiliarData(crow.blockType)->name = "Kra";
    Begin();
    ben.Ask();
    anna.Ask({Deals::Offer(crow, 1, 0)});
    EXPECT_EQ(ben.Await("Trade")["starterInventoryDatas0"]["name"].stringValue(), "Kra");
    Agree();
    ASSERT_TRUE(Record(ben).GetFamiliarData(crow.blockType));
    EXPECT_EQ(Record(ben).GetFamiliarData(crow.blockType)->name, "Kra");
    EXPECT_FALSE(Record(anna).GetFamiliarData(crow.blockType));
}

TEST_F(Market, LeavingTheWorldEndsATrade) {
    Begin();
    ben.Enter("MEADOW");
    EXPECT_TRUE(IsAsked(anna, ben));
}

// Otherwise the old owner could return for things he has kept there.
TEST_F(Market, AWorldWithOthersRightsCannotBeSold) {
    World& world = server.server->FindRoom("MEADOW")->world;
    world.SetBlock(LockWorld, world.playerStartPosition + Vector2i(1, 4), LayerType::Block, {anna.playerId, "ANNA"});
    EXPECT_FALSE(IsAsked(anna, ben, NetStrings::AskWorldTrade)) << "their levels are too low";
    for (const TestClient* client : {&anna, &ben}) Record(*client).xpLevel = 10;
    EXPECT_TRUE(IsAsked(anna, ben, NetStrings::AskWorldTrade));
    ben.Ask({Deals::With(NetStrings::AcceptTradeRequest, anna)});
    world.lockWorldDataHelper->playersWhoHaveAccessToLock = {"cid;CID"};
    Agree();
    EXPECT_EQ(world.lockWorldDataHelper->playerWhoOwnsLockId, anna.playerId);
    EXPECT_FALSE(IsAsked(anna, ben, NetStrings::AskWorldTrade));
}

TEST_F(Market, AWorldChangesItsOwner) {
    World& world = server.server->FindRoom("MEADOW")->world;
    world.SetBlock(LockWorld, world.playerStartPosition + Vector2i(1, 4), LayerType::Block, {anna.playerId, "ANNA"});
    for (const TestClient* client : {&anna, &ben}) Record(*client).xpLevel = 10;
    Begin(NetStrings::AskWorldTrade);
    ben.Ask({Deals::Offer(bricks, 10, 500)});
    Agree();
    EXPECT_EQ(world.lockWorldDataHelper->playerWhoOwnsLockId, ben.playerId);
    const auto told = std::ranges::find_if(
        heard, [&](const auto& each) { return each.first == &anna && each.second["ID"].stringValue() == "WIU"; });
    ASSERT_NE(told, heard.end());
    EXPECT_EQ(told->second["WiB"]["playerWhoOwnsLockId"].stringValue(), ben.playerId);
    EXPECT_EQ(told->second["WiB"]["playerWhoOwnsLockName"].stringValue(), server.server->OpenAccount("ben")->name);
    EXPECT_EQ(Record(anna).bc, 1500);
}

TEST_F(Market, AWorldIsOnlySoldUnchanged) {
    World& world = server.server->FindRoom("MEADOW")->world;
    const Vector2i chest = world.playerStartPosition + Vector2i(2, 4);
    world.SetBlock(LockWorld, world.playerStartPosition + Vector2i(1, 4), LayerType::Block, {anna.playerId, "ANNA"});
    world.SetBlock(SmallChest, chest);
    std::vector<ItemSlot>& slots = As<IStorage>(world.GetWorldItemData(chest))->slots;
    world.SetBlock(ColorOMat, chest + Vector2i(1, 0));
    auto& mixer = *As<MachineData>(world.GetWorldItemData(chest + Vector2i(1, 0)));
    const Vector2i wall = world.playerStartPosition + Vector2i(1, 2);
    const struct {
        int inChest, inMixer;
        const char* takes = nullptr;  // the request that removes the wall
    } cases[] = {{1, 90}, {2, 1}, {2, 90, "HB"}, {2, 90, "Recall"}, {2, 90}};
    for (const auto& [inChest, inMixer, takes] : cases) {
        for (const TestClient* client : {&anna, &ben}) Record(*client).xpLevel = 10;
        world.SetBlock(SoilBlock, wall);
        slots = {{bricks, 2}};
        mixer.SetToWork(SoilBlock, 90);
        Begin(NetStrings::AskWorldTrade);
        slots[0].amount = std::int16_t(inChest);
        mixer.SetToWork(SoilBlock, inMixer);
        for (int i = 0; i < 100 && takes && world.GetBlockType(wall) != None; i++)
            anna.Ask({Message(takes).Add(wall).Add("BlockType", Recall).Add(NetStrings::RecallBlockType, SoilBlock)});
        Record(anna).xpLevel = 10;   // despite the experience for digging
        world.collectables.clear();  // the dug-up block may be picked up
        Agree();
        EXPECT_EQ(world.lockWorldDataHelper->playerWhoOwnsLockId == ben.playerId, inChest + inMixer == 92 && !takes);
    }
}

TEST_F(Market, ASaleFindsABuyerAndPaysItsOwner) {
    const int deposit = ConfigData::GetDefaultAuctionDepositForPrice(200, 0);
    EXPECT_TRUE(anna.Ask(Deals::Deal("AHSellMsg", soil, 5, 200), "AHSellMsg")["S"].boolValue());
    EXPECT_EQ(Record(anna).bc, 1000 - deposit);
    const BSONObject mine = anna.Ask(Message("AHGetPItems"), "AHGetPItems");
    EXPECT_FALSE(anna.Ask(Deals::About("AHBuyMsg", soil, mine), "AHBuyMsg")["S"].boolValue());  // her own sale
    EXPECT_TRUE(ben.Ask(Deals::About("AHBuyMsg", soil, mine), "AHBuyMsg")["S"].boolValue());
    EXPECT_FALSE(ben.Ask(Deals::About("AHBuyMsg", soil, mine), "AHBuyMsg")["S"].boolValue());  // already sold
    EXPECT_EQ(Record(ben).bc, 800);
    EXPECT_EQ(Count(soil), soils);
    EXPECT_TRUE(anna.Ask(Deals::About("AHCFMsg", soil, mine), "AHCFMsg")["S"].boolValue());
    EXPECT_EQ(Record(anna).bc, 1200 - ConfigData::GetCurrentAuctionCommissionForPrice(200));
}

TEST_F(Market, AnOrderIsPaidAtOnceAndWaitsForItsOwner) {
    EXPECT_TRUE(ben.Ask(Deals::Deal("AHCOMsg", soil, 5, 200), "AHCOMsg")["S"].boolValue());
    EXPECT_LE(Record(ben).bc, 800);
    const BSONObject his = ben.Ask(Message("AHGetPOrders"), "AHGetPOrders");
    EXPECT_TRUE(anna.Ask(Deals::About("AHFOMsg", soil, his), "AHFOMsg")["S"].boolValue());
    EXPECT_EQ(Record(anna).bc, 1200);
    EXPECT_EQ(Count(soil), soils - 5);
    EXPECT_FALSE(ben.Ask(Deals::About("AHCancelOMsg", soil, his), "AHCancelOMsg")["S"].boolValue()) << "it is paid for";
    EXPECT_TRUE(ben.Ask(Deals::About("AHClOMsg", soil, his), "AHClOMsg")["S"].boolValue());
    EXPECT_EQ(Count(soil), soils);
}

// These kept all offers in one document, which was rewritten for each deal.
TEST(MarketDays, OffersOfEarlierVersionsAreReadAndADealWritesOnlyFewOfThem) {
    TestServer server;
    const std::int64_t now = BrindleTime::Get().ticks;
    const std::string owner = server.server->OpenAccount("anna")->id;
    constexpr int count = 1000;
    KeptDocument& earlier = server.server->Document("auctions", "sales");
    for (int i = 0; i < count; i++) {
        BSONObject sale;
        sale.Set("made", now + i);
        sale.Set("ends", now + TimeSpan::ticksPerDay);
        sale.Set("owner", owner);
        sale.Set("other", "");
        sale.Set("key", InventoryKey::InventoryKeyToInt(soil));
        sale.Set("amount", 1);
        sale.Set("price", 50);
        sale.Set("paid", 3);
        earlier.content.Set(std::to_string(i), sale);
    }
    earlier.isChanged = true;
    for (const bool isFirst : {true, false}) {
        server.Restart();
        TestClient anna(server, "anna", "MEADOW"), ben(server, "ben", "MEADOW");
        const BSONObject own = anna.Ask(Message("AHGetPItems"), "AHGetPItems");
        const auto times = own[NetStrings::auctionHouseItemLongValues].int64ListValue();  // each time occurs twice
        ASSERT_EQ(times.size(), 2 * count);
        for (int i = 0; i < count; i++) EXPECT_EQ(times[2 * i], now + i) << "in the same order";
        server.server->OpenAccount("ben")->record.bc = 50;
        server.server->Save();
        EXPECT_EQ(ben.Ask(Deals::About("AHBuyMsg", soil, own), "AHBuyMsg")["S"].boolValue(), isFirst);
        const Store::Step step = Store::Take(AllKeptOf(*server.server));
        for (const auto& [name, document] : step.documents)
            EXPECT_TRUE(name.starts_with("worlds/") || document.size() < 20'000) << name;
        Store::GiveBack(step);
    }
}

// Whenever the server is killed, an item is either for sale or belongs to somebody.
TEST(MarketDays, KillingTheServerNeitherCreatesNorLosesItems) {
    TestServer server;
    std::mt19937 random(1);
    const auto total = [&] {
        int sum = 0;
        for (const char* name : {"anna", "ben"}) sum += server.server->OpenAccount(name)->record.GetCount(soil);
        for (const BSONObject& sale : Deals::SalesIn(*server.server))
            if (sale["other"].stringValue().empty()) sum += sale["amount"].int32Value();
        return sum;
    };
    for (const char* name : {"anna", "ben"}) {
        server.server->OpenAccount(name)->Add(soil, 100);
        server.server->OpenAccount(name)->record.bc = 100000;
    }
    const int before = total();
    server.server->Save();
    int sold = 0;
    for (int day = 0; day < 8; day++) {
        server.RunAlone();
        TestClient anna(server, "anna", "MEADOW"), ben(server, "ben", "MEADOW");
        for (int deal = 0; deal < 25; deal++) {
            TestClient &seller = random() % 2 ? anna : ben, &buyer = &seller == &anna ? ben : anna;
            const int amount = 1 + int(random() % 5);
            seller.Ask({Deals::Deal("AHSellMsg", soil, amount, 10 + int(random() % 20))});
            const BSONObject own = seller.Ask(Message("AHGetPItems"), "AHGetPItems");
            if (own[NetStrings::auctionHouseItemLongValues].int64ListValue().empty()) continue;
            const char* step = random() % 3 == 0 ? "AHCancelMsg" : "AHBuyMsg";
            TestClient& who = step == std::string("AHCancelMsg") ? seller : buyer;
            sold += who.Ask(Deals::About(step, soil, own), step)["S"].boolValue();
            seller.Ask({Deals::About("AHCFMsg", soil, own)});
        }
        server.Kill();
        server.Restart();
        EXPECT_EQ(total(), before) << "on day " << day;
    }
    EXPECT_GT(sold, 20);
}
