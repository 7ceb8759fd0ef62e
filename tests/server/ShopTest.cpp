// Purchases in the shop are paid for once, and refused ones cost nothing.
#include "model/config/Economy.h"
#include "model/config/Limits.h"
#include "model/data/IapItems.h"
#include "model/data/RediDoreShopItem.h"
#include "model/data/Sales.h"
#include "model/items/Machines.h"
#include "model/transport/BrindleTime.h"
#include "tests/server/RunningEvent.h"

using enum BlockType;

namespace {
class Shop : public testing::Test {
protected:
    Shop() { anna.LogIn(); }
    PlayerData& Player() const { return server.server->OpenAccount("anna")->record; }
    BSONObject Buy(const std::string& pack) {
        return anna.Ask(Message("BIPack").Add(NetStrings::ItemPackId, pack), "BIPack");
    }
    static int CountAll(const PlayerData& player) {
        int all = 0;
        for (const InventoryKey key : player.GetInventoryAsOrderedByInventoryItemType()) all += player.GetCount(key);
        return all;
    }
    static bool IsInAPack(BlockType type) {
        for (const auto& [category, packs] : ItemPacks::itemPacks)
            for (const ItemPack& pack : packs)
                for (const auto* drops : {&pack.sureDrops, &pack.randomDropsBucket1, &pack.randomDropsBucket2})
                    if (std::ranges::any_of(*drops,
                                            [type](const PackDrop& drop) { return drop.item.blockType == type; }))
                        return true;
        return false;
    }
    TestServer server;
    TestClient anna{server, "anna"};
};
}  // namespace

TEST_F(Shop, EveryPackGivesWhatWasRolledForItsPrice) {
    for (const auto& [category, packs] : ItemPacks::itemPacks)
        for (const ItemPack& each : packs) {
            SCOPED_TRACE(each.id);
            PlayerData& player = Player();
            player.inventory = {};
            player.gems = 100'000;
            player.clanFaction = each.clanFactionRequirement;
            player.clanId = 1, player.clanMemberRank = ClanMemberRank::Member, player.clanMemberLevel = 10;
            const ItemPack pack = ItemPacks::GetItemPack(each.id);
            const int price = Sales::PriceFor(pack, player);
            const bool isSold = Sales::Check(pack, player).refusal == Sales::Refusal::None;
            const BSONObject answer = Buy(each.id);
            ASSERT_EQ(answer.ContainsKey("S"), isSold);
            EXPECT_EQ(player.gems, 100'000 - (isSold ? price : 0));
            std::map<int, int> promised, received;
            if (isSold)
                for (const PackDrop& drop :
                     Sales::Unpack(pack, {answer["IPRs"].int32ListValue(), answer["IPRs2"].int32ListValue()}))
                    promised[InventoryKey::InventoryKeyToInt(drop.item)] += drop.amount;
            for (const InventoryKey key : player.GetInventoryAsOrderedByInventoryItemType())
                received[InventoryKey::InventoryKeyToInt(key)] = player.GetCount(key);
            EXPECT_EQ(received, promised);

            player.inventory = {};
            const int gems = player.gems;
            const bool isSoldAgain = Buy(each.id).ContainsKey("S");
            const bool isOnlyOne =
                pack.isOneTimeOnly || ConfigData::ShouldHideFTUESoldItemIDAfterSold(pack.ftueSoldItemID);
            EXPECT_EQ(isSoldAgain, isSold && !isOnlyOne);
            EXPECT_EQ(player.gems, gems - (isSoldAgain ? pack.priceInGems : 0)) << "only the first one may be free";
        }
}

// The client updates its record only from these messages.
TEST_F(Shop, BothSidesRecordAPurchase) {
    const auto pack = [](const char* id) { return Message("BIPack").Add(NetStrings::ItemPackId, id); };
    const BSONObject fertilizer(anna.Ask(Message("BcsU"), "BcsU")["2"]);
    Player().gems = 4600, Player().bc = 0;
    const std::pair<Message, const char*> purchases[] = {
        {pack("SmallLock"),
         "anna: gems 4600 > 4500, LockSmall 2 > 3, achievementCurrentValues[14] 0 > 100; anna hears RG(Amt=100) "
         "BIPack(S=true IPId=SmallLock) A(APu=[14 100])"},
        {pack("byte_coin_01"),
         "anna: gems 4500 > 0, coins 0 > 100, achievementCurrentValues[14] 100 > 4600; anna hears RG(Amt=4500) "
         "BIPack(S=true IPId=byte_coin_01) A(APu=[14 4600])"},
        {pack("byte_coin_01"), "anna hears BIPack(ER=NP)"},
        {Message("BBCItem").Add("Item", fertilizer),
         "anna: Fertilizer seed 10 > 30, coins 100 > 85; anna hears RBC(Amt=15) BBCItem(Item=(BT=Fertilizer Amt=20 "
         "BCAmt=15 Idx=3))"}};
    for (const auto& [purchase, changes] : purchases)
        EXPECT_EQ(anna.Changes(purchase, {.counters = true, .words = true}), changes);
}

TEST_F(Shop, ARefusalHasAReasonAndCostsNothing) {
    const struct {
        const char *name, *pack;
        std::function<void(PlayerData&)> lacks;
        const char* reason;
    } cases[] = {{"gems", "WorldLock", [](PlayerData& player) { player.gems = 3499; }, "NP"},
                 {"slots", "StarterBooster", [](PlayerData& player) { player.inventorySlots = 3; }, "InFULL"},
                 {"a clan", "ClanWingsDark", [](PlayerData&) {}, "NP"},
                 {"VIP time", "VIPTreasure", [](PlayerData&) {}, "NP"},
                 {"such a pack", "Nonsense", [](PlayerData&) {}, "NA"},
                 {"room for any of it", "Shardbooster",
                  [](PlayerData& player) {
                      const ItemPack pack = ItemPacks::GetItemPack("Shardbooster");
                      for (const auto* drops : {&pack.sureDrops, &pack.randomDropsBucket1, &pack.randomDropsBucket2})
                          for (const PackDrop& drop : *drops)
                              player.inventory.Set(drop.item, ConfigData::maxItemsPerSlot);
                  },
                  "NP"}};
    for (const auto& [name, pack, lacks, reason] : cases) {
        SCOPED_TRACE(name);
        PlayerData& player = Player();
        player.inventory = {};
        player.gems = 10'000, player.inventorySlots = 50;
        lacks(player);
        const int gems = player.gems, things = CountAll(player);
        const BSONObject answer = Buy(pack);
        EXPECT_FALSE(answer.ContainsKey("S"));
        EXPECT_EQ(answer["ER"].stringValue(), reason);
        EXPECT_EQ(player.gems, gems);
        EXPECT_EQ(CountAll(player), things);
    }
}

TEST_F(Shop, AKilledServerKeepsAPurchaseCompletelyOrNotAtAll) {
    const auto state = [&] { return std::pair(Player().gems, Player().GetCount(InventoryKey(LockSmall))); };
    const auto before = state();
    server.server->Save();
    server.RunAlone();
    {
        TestClient again(server, "anna");
        again.LogIn();
        again.Ask(Message("BIPack").Add(NetStrings::ItemPackId, "SmallLock"), "BIPack");
        server.Kill();
    }
    server.Restart();
    const auto after = state();
    EXPECT_TRUE(after == before || after == std::pair(before.first - 100, before.second + 1));
}

TEST_F(Shop, ByteCoinsOnlyBuyWhatIsOffered) {
    const BSONObject list = anna.Ask(Message("BcsU"), "BcsU");
    ASSERT_GT(list["Ct"].int32Value(), 0);
    for (int i = 0; i < list["Ct"].int32Value(); i++) {
        SCOPED_TRACE(i);
        const auto offer = RediDoreShopItem::FromBSON(list[std::to_string(i)].objectValue());
        // The client's tests check that the items in packs can be used.
        if (InventoryKey(offer.item).itemType == InventoryItemType::Consumable) {
            EXPECT_TRUE(IsInAPack(offer.item));
        }
        PlayerData& player = Player();
        player.inventory = {};
        const auto buy = [&](RediDoreShopItem wanted) {
            return anna.Ask(Message("BBCItem").Add("Item", wanted.GetBSON()), "BBCItem")["ER"].int32Value();
        };
        player.bc = offer.rediDorePrice - 1;
        EXPECT_EQ(buy(offer), 10);
        player.bc = offer.rediDorePrice;
        RediDoreShopItem cheaper = offer;
        cheaper.rediDorePrice = 1;
        EXPECT_EQ(buy(cheaper), 3);
        EXPECT_EQ(CountAll(player), 0);
        EXPECT_EQ(buy(offer), 0);
        EXPECT_EQ(player.bc, 0);
        EXPECT_GE(CountAll(player), offer.itemAmount);
    }
}

TEST_F(Shop, AVideoOnATelevisionPaysItsViewerAndOwner) {
    TestClient bob(server, "bob");
    for (TestClient* client : {&anna, &bob}) {
        if (client == &bob) bob.LogIn();
        client->Enter("MEADOW");
        client->Ask({});
    }
    World& world = server.server->FindRoom("MEADOW")->world;
    const Vector2i place = world.playerStartPosition + Vector2i(1, 1);
    world.SetBlock(LockWorld, place + Vector2i(0, 3), LayerType::Block, {anna.playerId, "ANNA"});
    world.SetBlock(AdTV, place, LayerType::Block, {anna.playerId, "ANNA"});
    PlayerData& viewer = server.server->OpenAccount("bob")->record;
    const int gems = viewer.gems, mine = Player().gems;
    for (int i = 0; i < ConfigData::maxDailyAdTVAds; i++) bob.Ask(Message("AdWFromU").Add(place), "AdWFromU");
    bob.Ask({Message("AdWFromU").Add(place)});  // one more than allowed
    EXPECT_EQ(bob.Ask(Message("UFIPAT"), "UFIPAT")["DAdTVAds"].int32Value(), ConfigData::maxDailyAdTVAds);
    EXPECT_EQ(viewer.gems, gems + ConfigData::maxDailyAdTVAds * ConfigData::adTVAdWatchRewardInGems);
    viewer.nextDailyAdsRefreshTime = BrindleTime::Get();
    bob.Ask(Message("AdWFromU").Add(place), "AdWFromU");  // the next day
    const int earned = (ConfigData::maxDailyAdTVAds + 1) * ConfigData::adTVAdWatchRewardInGems;
    EXPECT_EQ(viewer.gems, gems + earned);
    bob.Ask({Message("AdUC").Add(place)});  // the television isn't his
    EXPECT_EQ(anna.Ask(Message("AdUC").Add(place), "AdUC")["GAmt"].int32Value(), earned);
    EXPECT_EQ(Player().gems, mine + earned);
    EXPECT_EQ(viewer.gems, gems + earned);
}

TEST_F(Shop, TheNumberOfVideosIsLimitedEachDay) {
    const auto watchAll = [&] {
        const int gems = Player().gems;
        for (int i = 0; i <= ConfigData::maxDailyGemAds; i++) anna.Ask({Message("AdWFromShop")});  // one too many
        return (Player().gems - gems) / ConfigData::shopAdWatchRewardInGems;
    };
    EXPECT_EQ(watchAll(), ConfigData::maxDailyGemAds);
    EXPECT_EQ(watchAll(), 0);
    Player().nextDailyAdsRefreshTime = BrindleTime::Get();
    EXPECT_EQ(watchAll(), ConfigData::maxDailyGemAds);
}

TEST_F(Shop, AVideoAtACagePaysASoulWhateverTheClientAsksFor) {
    anna.Enter("MEADOW");
    World& world = server.server->FindRoom("MEADOW")->world;
    const CollectableData wish(LockWorld, 99, InventoryItemType::Block);
    const Message watched = Message("AdWForCustomReward").Add(NetStrings::CollectableData, wish.GetAsBSON());
    const RunningEvent spirits(server, "HalloweenSpirits");
    EXPECT_EQ(anna.Changes(watched), "") << "there is no cage";
    world.SetBlock(SpiritCage, world.playerStartPosition + Vector2i(1, 1));
    for (int i = 0; i < ConfigData::maxDailyAds; i++) anna.Ask(watched, "AdWForCustomReward");
    EXPECT_EQ(Player().GetCount(InventoryKey(CollectableLostSoulHalloween)), ConfigData::maxDailyAds);
    EXPECT_EQ(anna.Changes(watched), "") << "one more than allowed";
}

TEST_F(Shop, SlotsAndCoinsAreSoldForGems) {
    PlayerData& player = Player();
    const Message slots("BuyInventorySlots"), coins = Message("BIPack").Add(NetStrings::ItemPackId, "byte_coin_01");
    const struct {
        const char* name;
        const Message& wanted;
        int slots, gems;
        const char* changes;
    } cases[] = {{"a gem short", slots, 20, 49, ""},
                 {"the first step", slots, 20, 50, "anna: gems 50 > 0, slots 20 > 30"},
                 {"the next one", slots, 30, 1000, "anna: gems 1000 > 900, slots 30 > 40"},
                 {"there are no more", slots, 10000, 100'000, ""},
                 {"a gem short for coins", coins, 20, 4499, ""},
                 {"coins", coins, 20, 5000, "anna: gems 5000 > 500, coins 0 > 100"}};
    for (const auto& [name, wanted, held, gems, changes] : cases) {
        SCOPED_TRACE(name);
        player.inventorySlots = std::int16_t(held);
        player.gems = gems;
        player.bc = 0;
        EXPECT_EQ(anna.Changes(wanted), changes);
    }
}

// Nobody takes any money here, but each completed purchase must be delivered once.
TEST_F(Shop, PurchasesFromTheStoreAreDeliveredOnce) {
    const Message done = Message("TransactionEnded").Add("S", true),
                  failed = Message("TransactionEnded").Add("S", false);
    const auto open = [&](const char* product) {
        const auto answers = anna.Ask({Message("TransactionStarted").Add(NetStrings::ProductIDKey, product)});
        return answers.at(0)["ID"].stringValue();
    };
    Player().vipEndTime = {};
    EXPECT_EQ(anna.Changes(done), "") << "no purchase was started";
    for (const char* notForMoney :
         {"byte_coin_01", "com.brindle.orvane.adreward01", "com.brindle.orvane.gems06", "nonsense"})
        EXPECT_EQ(open(notForMoney), "IAPError") << notForMoney;
    EXPECT_EQ(anna.Changes(done), "");
    const struct {
        const char *product, *changes;
    } cases[] = {{"com.brindle.orvane.gems01", "anna: gems 4000 > 5000"},
                 {"com.brindle.orvane.vippack", "anna: VIP - > in 7 days, gems 5000 > 10000, limitedOffersKey"},
                 {"com.brindle.orvane.starterpack", "anna: gems 10000 > 15000, HatAdventurer 0 > 1, limitedOffersKey"}};
    for (const auto& [product, changes] : cases) {
        SCOPED_TRACE(product);
        if (const auto offer = IapItems::GetItemWithProductId(product).limitedOfferType;
            offer != LimitedOfferType::None) {
            EXPECT_EQ(open(product), "IAPError") << "it isn't offered to her";
            const DateTime now = BrindleTime::Get();
            Player().limitedOffersAvailable = {{offer, LimitedOfferStatus::Available, now, now.AddDays(1)}};
        }
        EXPECT_EQ(open(product), "TransactionStarted");
        EXPECT_EQ(anna.Changes(failed), "");
        EXPECT_EQ(anna.Changes(done), "") << "the purchase has failed";
        EXPECT_EQ(open(product), "TransactionStarted");
        EXPECT_THAT(anna.Changes(done, {.times = true}), testing::StartsWith(changes));
        EXPECT_EQ(anna.Changes(done), "") << "it was already delivered";
        EXPECT_EQ(open(product), "IAPError") << "only once a day";
    }
    BrindleTime::SetTimeOffset(BrindleTime::Get().AddDays(1), 0, 0);
    EXPECT_EQ(open(cases[0].product), "TransactionStarted");
}

TEST_F(Shop, AVideoOpensAPackTenTimesADay) {
    const auto watch = [&](const char* pack = "DailySurprise") {
        const BSONObject answer = anna.Ask(Message("RequestFreeItemPackAfterAd").Add(NetStrings::ItemPackId, pack),
                                           "RequestFreeItemPackAfterAd");
        return answer.ContainsKey("S") ? "given" : answer["ER"].stringValue();
    };
    EXPECT_EQ(watch("WorldLock"), "NA") << "this pack has a price";
    const int slots = std::exchange(Player().inventorySlots, 0);
    EXPECT_EQ(watch(), "InFULL");
    Player().inventorySlots = std::int16_t(slots);
    for (const char* day : {"today", "tomorrow"}) {
        SCOPED_TRACE(day);
        const int things = CountAll(Player()), gems = Player().gems;
        for (int i = 0; i < 10; i++) EXPECT_EQ(watch(), "given") << i;
        EXPECT_EQ(watch(), "NA");
        EXPECT_GE(CountAll(Player()), things + 10);
        EXPECT_EQ(Player().gems, gems);
        EXPECT_EQ(anna.Ask(Message("UFIPAT"), "UFIPAT")["DItemAds"].int32Value(), 10);
        Player().nextDailyAdsRefreshTime = BrindleTime::Get();
    }
}

TEST_F(Shop, ALimitedOfferRemindsOnceAndExpires) {
    const auto offer = LimitedOfferType::StarterVIP;
    const DateTime now = BrindleTime::Get();
    Player().limitedOffersAvailable = {{offer, LimitedOfferStatus::Available, now, now.AddDays(1)}};
    const auto isOpen = [&] {
        return anna.Ask(Message("CBlO").Add(NetStrings::LimitedTimeOfferType, offer), "CBlO")["S"].boolValue();
    };
    EXPECT_TRUE(isOpen());
    anna.Ask({Message("ClOS").Add(NetStrings::LimitedTimeOfferType, offer)});
    EXPECT_FALSE(Player().ShouldRemindOfLimitedOffer(offer)) << "she has already seen it";
    BrindleTime::SetTimeOffset(now.AddDays(1.01), 0, 0);
    EXPECT_FALSE(isOpen());
}

TEST(LimitedOffers, AppearOneAfterAnother) {
    using enum LimitedOfferType;
    using Types = std::vector<LimitedOfferType>;
    TestServer server;
    const DateTime first = BrindleTime::Get();  // a Tuesday in June
    const struct {
        const char* when;
        int day;
        Types offers;
    } cases[] = {{"a newcomer", 0, {StarterPack}},
                 {"the next day", 1, {StarterPack}},
                 {"after three days", 4, {StarterVIP}},
                 {"the last one for newcomers", 8, {StarterWingsBundle}},
                 {"that was this week's", 12, {}},
                 {"Monday: one for all", 13, {SantasSleighBundle}},
                 {"the first days of July have their own", 17, {SummerPack1}},
                 {"besides that of the week", 21, {SummerPack1, PlagueSwordItem}},
                 {"after a VIP's time", 365, {VIPPack, TriggeredVIP}},
                 {"July comes anew", 365 + 17, {StarterWingsBundle, SummerPack1}}};
    for (const auto& [when, day, offers] : cases) {
        SCOPED_TRACE(when);
        BrindleTime::SetTimeOffset(first.AddDays(day), 0, 0);
        PlayerData& player = server.server->OpenAccount("ann")->record;
        if (day == 365) player.vipEndTime = BrindleTime::Get().AddDays(-1);
        TestClient(server, "ann").LogIn();
        Types found;
        for (const LimitedOffer& offer : player.limitedOffersAvailable) found.push_back(offer.type);
        EXPECT_EQ(found, offers);
    }
}

TEST_F(Shop, VIPsGetGemsOnceADay) {
    const Message ask("DailyBonusGiveAway");
    EXPECT_EQ(anna.Changes(ask), "");
    EXPECT_TRUE(anna.Await("DailyBonusGiveAway").ContainsKey("ER"));
    Player().IncreaseVipTime(30);
    for (int day = 0; day < 2; day++) {
        Player().gems = 0;
        EXPECT_EQ(anna.Changes({ask, ask}), "anna: gems 0 > 2000");
        Player().nextDailyBonusGiveAwayClaimTime = BrindleTime::Get();
    }
}
