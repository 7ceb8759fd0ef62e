// The server decides which fish bites, when, and on whose line; others watch; and a cup gives its prize once.
#include "base/Time.h"
#include "localserver/Options.h"
#include "localserver/Portrait.h"
#include "localserver/answers/Catches.h"
#include "model/config/rules/Consumables.h"
#include "model/config/rules/Fishing.h"
#include "model/config/rules/ItemKinds.h"
#include "model/data/EventDates.h"
#include "model/data/FishingTournamentRules.h"
#include "model/items/Trophies.h"
#include "model/player/InventoryDataFactory.h"
#include "model/player/InventoryRecords.h"
#include "model/requests/MinigameRequests.h"
#include "model/transport/BrindleTime.h"
#include "tests/server/TestClient.h"

using enum BlockType;

namespace {
class Fishing : public testing::Test {
protected:
    Fishing() {
        ServerOption::Set("--bite", "0.05");
        ServerOption::Set("--catch", "FishHerringSmall");
        Come(anna);
        Come(ben);
        World& world = server.server->FindRoom("MEADOW")->world;
        stand = world.playerStartPosition;
        water = stand + Vector2i{1, -1};
        for (const Vector2i p : {water, water + Vector2i{0, 1}, stand}) world.SetBlock(None, p);
        world.SetBlock(Water, water, LayerType::Water);
        Player().AddItemToInventory(InventoryKey(LureWorm), 5);
        Player().AddItemToInventory(InventoryKey(FishingRodBambooBasic), 1);
        Player().hotSpotsBlockTypes[AnimationHotSpots::TopArmItem] = FishingRodBambooBasic;
    }
    ~Fishing() override { BrindleTime::SetTimeOffset(DateTime::UtcNow(), 0, 0); }
    static void Enter(TestClient& client, const char* world) {
        client.Enter(world);
        client.Ask({Message("RtP")});
    }
    static void Come(TestClient& client) {
        client.LogIn();
        Enter(client, "MEADOW");
        client.Ask({});
    }
    ::Account& Account() const { return *server.server->OpenAccount("anna"); }
    PlayerData& Player() const { return Account().record; }

    Session& Annas() const { return *server.server->FindSession(anna.playerId); }
    // NoFishing if she isn't fishing.
    FishingState SeenByLatecomers() const {
        const BSONObject portrait = Portrait::Of(Annas());
        return portrait.ContainsKey("pfS") ? FishingState(portrait["pfS"].int32Value()) : FishingState::NoFishing;
    }

    static Message Game(const char* id) { return Message(id).Add("MGT", 2); }
    static Message Action(FishingState state) { return Game("MGA").Add("MGD", std::int64_t(1) << 40).Add("LS", state); }
    BSONObject Cast(BlockType lure = LureWorm) {
        return anna.Ask(Message("TrTFFMP").Add("BT", lure).Add(water), "TrTFFMP");
    }
    void WaitForBite() {
        ASSERT_TRUE(Cast()["S"].boolValue());
        ASSERT_TRUE(anna.Ask(Game("MGSt").Add(water), "MGSt")["S"].boolValue());
        ASSERT_EQ(anna.Await("MGA")["MGD"].int32Value(), 2);
    }
    BSONObject Land(double seconds = 1.6) {
        WaitForBite();
        EXPECT_EQ(anna.Ask(Action(FishingState::WaitingFish), "MGA")["BT"].int32Value(), int(FishHerringSmall));
        EXPECT_EQ(SeenByLatecomers(), FishingState::FishMiniGame);
        for (const double end = MonotonicSeconds() + seconds; MonotonicSeconds() < end;) anna.Ask();
        anna.Send({Action(FishingState::FishingLimbo).Add("vI", 1).Add("Idx", 1).Add("Amt", FishingData::dragAmount)});
        while (!anna.HasReply()) server.server->Step(5);
        for (const BSONObject& message : anna.TakeReply())
            if (const std::string id = message["ID"].stringValue(); id == "MGC" || id == "MGSp") return message;
        return anna.Await("MGC");
    }

    TestServer server;
    TestClient anna{server, "anna"}, ben{server, "ben"};
    Vector2i stand, water;
    const InventoryKey herring{FishHerringSmall};
};
}  // namespace

TEST_F(Fishing, TheCatchGoesIntoTheInventoryAndOthersSeeEachStep) {
    BSONObject caught;
    EXPECT_EQ(server.Changes([&] { caught = Land(); }, {.counters = true}),
              "anna: XP 0 > 20, FishHerringSmall 0 > 1, LureWorm 5 > 4, achievementCurrentValues[35] 0 > 1, "
              "achievementCurrentValues[37] 0 > 1, achievementsCompletedStates differs, "
              "Tutorial10trackQuestStepProgress 0 > 20; fishrecords/Herring: anna new");
    EXPECT_EQ(caught["IK"].int32Value(), InventoryKey::InventoryKeyToInt(herring));
    EXPECT_TRUE(caught["nPR"].boolValue());
    EXPECT_EQ(caught["nWR"].int32Value(), 0) << "this is the first record";
    for (const char* step : {"FiBmS", "FiBmSt", "FiBmH"})
        EXPECT_EQ(ben.Await(step)["U"].stringValue(), anna.playerId) << step;
    EXPECT_EQ(ben.Await("FiBmMW")["vWR"].int32Value(), 3) << "the record of all players";

    const BSONObject records = ben.Ask(Message("FFTR").Add("IK", FishTypes::Herring), "FFTR");
    EXPECT_EQ(records["FRDv0"].doubleValue(), caught["Amt"].doubleValue());
    EXPECT_FALSE(records.ContainsKey("vPR")) << "Ben has none";
}

TEST_F(Fishing, AFishWaitsForALateAnswer) {
    WaitForBite();
    for (const double end = MonotonicSeconds() + 3.5; MonotonicSeconds() < end;) ben.Ask();
    EXPECT_EQ(anna.Ask(Action(FishingState::WaitingFish), "MGA")["BT"].int32Value(), int(FishHerringSmall));
}

TEST_F(Fishing, LuresAttractTheirFishAndRodsLimitTheirSize) {
    ServerOption::Set("--catch", "None");  // random fish
    const struct {
        BlockType lure, rod;
        FishSizes largest;
    } cases[] = {{LureTungstenJigBlack, FishingRodBambooBasic, FishSizes::Medium},
                 {LureSpoonStripes, FishingRodTitaniumBasic, FishSizes::Huge}};
    for (const auto& [lure, rod, largest] : cases) {
        Player().AddItemToInventory(InventoryKey(lure), 20);
        Player().hotSpotsBlockTypes[AnimationHotSpots::TopArmItem] = rod;
        for (int fish = 0; fish < 4;) {
            ASSERT_TRUE(Cast(lure)["S"].boolValue());
            anna.Ask(Game("MGSt").Add(water), "MGSt");
            anna.Await("MGA");
            const BSONObject hooked = anna.Ask(Action(FishingState::WaitingFish), "MGA");
            const auto caught = BlockType(hooked["BT"].int32Value());
            EXPECT_EQ(hooked["WBT"].int32Value(), int(rod));
            anna.Ask({Game("MGA").Add("MGD", 1).Add("LS", 2)});
            if (!FishingData::IsFish(FishingData::GetFishTypeByBlockType(caught))) continue;
            fish++;
            EXPECT_EQ(FishingData::GetFishTypeByBlockType(caught), FishingData::GetSpeciesForLure(lure));
            EXPECT_LE(FishingData::GetFishSizeByBlockType(caught), largest);
        }
    }
}

// Notes from other players drift ashore instead.
TEST_F(Fishing, EverythingThatCanBeFishedBites) {
    ServerOption::Set("--catch", "None");
    std::set<std::string> missing;
    for (int type = 0; type < blockTypeCount; type++)
        if (ConfigData::IsFishable(BlockType(type))) missing.emplace(NameOf(BlockType(type)));
    int catches = 0, gemsInPouches = 0;
    for (int lure = 0; lure < blockTypeCount; lure++)
        for (int i = 0; i < 20'000 && ConfigData::IsFishingLure(BlockType(lure)); i++, catches++) {
            const BlockType caught = DrawCatch(BlockType(lure), FishingRodTitaniumSuperior);
            missing.erase(std::string(NameOf(caught)));
            gemsInPouches += ConfigData::GetTreasurePouchRewardAmount(caught);
        }
    EXPECT_THAT(missing, testing::ElementsAre("ConsumableMessageBottleNote"));
    EXPECT_LT(gemsInPouches, 5 * catches) << "common fish bring 20 gems each";
}

TEST_F(Fishing, FishBiteSoonerDuringTheirEvent) {
    ServerOption::Set("--bite", "5");
    ServerOption::Set("--event", "GoneFishing");
    while (!EventDates::IsEventActiveWithRunningEventsCheck(WorldRandomEventType::GoneFishing)) anna.Ask();
    const double cast = MonotonicSeconds();
    WaitForBite();
    EXPECT_LT(MonotonicSeconds() - cast, 4.8);
    ServerOption::Set("--event", "None");
}

TEST_F(Fishing, FishingNeedsALureARodWaterAndAFreePlace) {
    PlayerData& player = Player();
    BlockType &held = player.hotSpotsBlockTypes[AnimationHotSpots::TopArmItem],
              &mount = player.hotSpotsBlockTypes[AnimationHotSpots::Mount];
    const Vector2i pond = water;
    const struct {
        const char* name;
        std::function<void()> spoil, mend;
    } cases[] = {{"no rod", [&] { held = WeaponPickAxe; }, [&] { held = FishingRodBambooBasic; }},
                 {"no water", [&] { water.x += 1; }, [&] { water = pond; }},
                 {"in the air", [&] { mount = MountFlyingSantaSledge; }, [&] { mount = None; }},
                 {"beaten", [&] { server.server->FindSession(anna.playerId)->isBeaten = true; },
                  [&] { server.server->FindSession(anna.playerId)->isBeaten = false; }},
                 {"no lure", [&] { player.RemoveItemsFromInventory(InventoryKey(LureWorm), 5); },
                  [&] { player.AddItemToInventory(InventoryKey(LureWorm), 5); }}};
    for (const auto& [name, spoil, mend] : cases) {
        spoil();
        const int lures = player.GetCount(InventoryKey(LureWorm));
        const BSONObject refusal = Cast();
        EXPECT_FALSE(refusal["S"].boolValue()) << name;
        EXPECT_EQ(refusal["BT"].int32Value(), int(LureWorm)) << "otherwise the client would lose it";
        EXPECT_EQ(player.GetCount(InventoryKey(LureWorm)), lures) << name;
        mend();
    }
    ASSERT_TRUE(Cast()["S"].boolValue());
    PlayerData& other = server.server->OpenAccount("ben")->record;
    other.AddItemToInventory(InventoryKey(LureWorm), 1);
    other.hotSpotsBlockTypes[AnimationHotSpots::TopArmItem] = FishingRodBambooBasic;
    EXPECT_FALSE(ben.Ask(Message("TrTFFMP").Add("BT", LureWorm).Add(water), "TrTFFMP")["S"].boolValue());
}

TEST_F(Fishing, OthersAreToldWhenFishingEndsEarly) {
    Player().AddItemToInventory(InventoryKey(LureWorm), 5);
    const auto stepTo = [&](int x) {
        anna.Ask({Message("mP").Add("x", x * 0.32).Add("y", (stand.y - 0.5) * 0.32).Add("a", 1).Add("d", 1)});
    };
    const struct {
        const char *name, *seenAs;
        bool isAnswered;
        std::function<void()> end;
    } cases[] = {
        {"a strike without a bite", "FiBmH", true, [&] { anna.Ask({Game("MGSp").Add("MGD", 4)}); }},
        {"the fish has won", "FiBmML", true, [&] { anna.Ask({Game("MGSp")}); }},
        {"she leaves", "FiBmME", false, [&] { anna.Ask({Game("MGA").Add("MGD", 1).Add("LS", 2)}); }},
        {"she is pushed away", "FiBmME", true, [&] { stepTo(stand.x - 1); }},
        {"she dies", "FiBmME", true, [&] { Annas().isBeaten = true; }},
        {"she goes elsewhere", "FiBmME", false, [&] { Enter(anna, "ELSEWHERE"), Enter(anna, "MEADOW"); }},
        {"the pond dries up", "FiBmME", true,
         [&] { server.server->FindRoom("MEADOW")->world.SetBlock(None, water, LayerType::Water); }},
    };
    PlayerData& next = server.server->OpenAccount("ben")->record;
    next.AddItemToInventory(InventoryKey(LureWorm), 10);
    next.hotSpotsBlockTypes[AnimationHotSpots::TopArmItem] = FishingRodBambooBasic;
    for (const auto& [name, seenAs, isAnswered, end] : cases) {
        SCOPED_TRACE(name);
        Annas().isBeaten = false;
        stepTo(stand.x);
        ASSERT_TRUE(Cast()["S"].boolValue());
        EXPECT_EQ(SeenByLatecomers(), FishingState::WaitingFish);
        end();
        if (isAnswered) {
            EXPECT_EQ(anna.Await("MGSp")["MGT"].int32Value(), 2);
        }
        EXPECT_EQ(ben.Await(seenAs)["U"].stringValue(), anna.playerId);
        EXPECT_EQ(SeenByLatecomers(), FishingState::NoFishing);
        const bool hasWater = server.server->FindRoom("MEADOW")->world.GetBlockWaterType(water) == Water;
        EXPECT_EQ(ben.Ask(Message("TrTFFMP").Add("BT", LureWorm).Add(water), "TrTFFMP")["S"].boolValue(), hasWater)
            << "the place is free again";
        ben.Ask({Game("MGA").Add("MGD", 1).Add("LS", 2)});
    }
    server.server->FindRoom("MEADOW")->world.SetBlock(Water, water, LayerType::Water);
    stepTo(stand.x);
    EXPECT_EQ(Land(0)["ID"].stringValue(), "MGSp") << "no fight is that short";
    EXPECT_EQ(Player().GetCount(herring), 0);
}

// The cup lasts two days, and gives its prize only once, even after a restart.
TEST_F(Fishing, ACupCostsATicketAndGivesItsPrizeOnce) {
    const auto itIs = [](int day, int hour) {
        BrindleTime::SetTimeOffset(DateTime::FromDate(2025, 1, day, hour), 0, 0);
    };
    const auto join = [&](int cup) { return anna.Ask(Message("FtJ").Add("Ftt", cup), "FtJ"); };
    itIs(23, 12);
    EXPECT_FALSE(join(0)["S"].boolValue()) << "it is Thursday";
    itIs(24, 8);
    const int coins = Player().bc;
    const BSONObject ticket = join(0);
    ASSERT_TRUE(ticket["S"].boolValue());
    EXPECT_EQ(Player().bc, coins - ticket["BCAmt"].int32Value());
    const BSONObject facts = anna.Ask(Message("FtGP").Add("FtF", true).Add("FtD", true).Add("FtP", true), "FtGP");
    EXPECT_EQ(facts["FtF"].int32ListValue().at(0), ticket["BCAmt"].int32Value());
    EXPECT_EQ(DateTime::FromDate(2025, 1, 24, 8).AddSeconds(60 * facts["FtD"].int32ListValue().at(0)).ticks /
                  TimeSpan::ticksPerMinute,
              ticket["T"].int64Value() / TimeSpan::ticksPerMinute);
    EXPECT_FALSE(join(0)["S"].boolValue()) << "the last ticket is still valid";

    const BSONObject caught = Land();
    EXPECT_TRUE(caught["Fqt"].boolValue());
    EXPECT_EQ(caught["FtS"].int32Value(), 0);
    EXPECT_EQ(Player().GetCount(herring), 0) << "the cup keeps the fish";
    itIs(24, 9);
    EXPECT_EQ(anna.Ask(Message("FtEo"), "FtEo")["FTDv"]["0"].doubleValue(), caught["Amt"].doubleValue());
    EXPECT_FALSE(join(1)["S"].boolValue()) << "only one cup a week";
    EXPECT_TRUE(join(0)["S"].boolValue());
    Message tiny("");
    RankCatch(Annas(), FishHerringTiny, 0.01, tiny);
    const BSONObject sums = anna.Ask(Message("FtEo"), "FtEo")["FTDv"].objectValue();
    EXPECT_EQ(sums["0"].doubleValue(), 0.01) << "a new ticket starts from zero";
    EXPECT_EQ(sums["1"].doubleValue(), caught["Amt"].doubleValue()) << "the best ticket counts";

    itIs(26, 9);
    const int gems = Player().gems;
    const BSONObject prize = anna.Ask(Message("FtCP"), "FtCP");
    const InventoryKey trophy(TrophyFishingTournamentFirstBaby);
    EXPECT_EQ(prize["FtS"].int32Value(), 0);
    EXPECT_EQ(Player().gems, gems + facts["FtP"]["P0"].int32ListValue().at(0));
    ASSERT_EQ(Player().GetCount(trophy), 1);
    const auto engraving = InventoryDataFactory::ReadFrom(prize["IDK"]);
    ASSERT_TRUE(As<AwardTrophyInventoryData>(engraving)) << "the format that clients read";
    EXPECT_EQ(As<AwardTrophyInventoryData>(engraving)->winnerName, Account().name);
    EXPECT_EQ(ben.Ask(Message("FtGP").Add("FtWi", true), "FtGP")["FtWi"].stringListValue().front(), Account().name);

    ASSERT_TRUE(server.server->Save());
    server.Restart();
    TestClient again{server, "anna"};
    again.LogIn();
    EXPECT_FALSE(again.Ask(Message("FtCP"), "FtCP").ContainsKey("Ftt"));
    EXPECT_EQ(Player().GetCount(trophy), 1);
}

// They are open at weekends, the last cup only in the third week of a month.
TEST_F(Fishing, EachCupHasItsDays) {
    const struct {
        int day;
        const char* open;
    } cases[] = {{16, ""}, {17, "01"}, {19, ""}, {24, "012"}, {26, ""}};
    for (const auto& [day, open] : cases) {
        BrindleTime::SetTimeOffset(DateTime::FromDate(2025, 1, day, 9), 0, 0);
        std::string opens;
        for (int cup = 0; cup < 3; cup++) {
            Player().bc = 100;
            if (anna.Ask(Message("FtJ").Add("Ftt", cup), "FtJ")["S"].boolValue()) opens += std::to_string(cup);
            Player().currentFishingCupRules = 0;  // the next week
            Player().ClearFishingTournamentClaimPending();
        }
        EXPECT_EQ(opens, open) << day;
    }
}

TEST_F(Fishing, TheFishmongerBuysOnlyWhatThePlayerHas) {
    PlayerData& player = Player();
    const InventoryKey carp(FishCarpTiny);
    player.AddItemToInventory(herring, 3);
    player.AddItemToInventory(carp, 2);
    const int gems = player.gems;
    const auto sells = [&](const Message& request, const char* id) { return anna.Ask(request, id)["S"].boolValue(); };
    EXPECT_FALSE(sells(Message("RecycleFish").Add(herring).Add("Amt", 4), "RecycleFish"));
    EXPECT_FALSE(sells(Message("RecycleFish").Add(InventoryKey(LureWorm)).Add("Amt", 1), "RecycleFish"));
    const int fish = InventoryKey::InventoryKeyToInt(herring), other = InventoryKey::InventoryKeyToInt(carp);
    const auto all = [](std::vector<int> items, std::vector<int> amounts) {
        return Message("RecycleAllFish").Add("IIdL", items).Add("Amt", amounts);
    };
    EXPECT_FALSE(sells(all({fish, fish}, {2, 2}), "RecycleAllFish")) << "the same fish is listed twice";
    EXPECT_EQ(player.gems, gems);
    EXPECT_TRUE(sells(all({fish, other}, {3, 2}), "RecycleAllFish"));
    EXPECT_EQ(player.gems, gems + 3 * 40 + 2 * 20);
    EXPECT_EQ(player.GetCount(herring) + player.GetCount(carp), 0);
    player.SetClanID(1), player.clanMemberRank = ClanMemberRank::Rookie;
    player.currentClanLevel = player.clanMemberLevel = 10;
    player.AddItemToInventory(herring, 10);
    player.gems = 0;
    EXPECT_TRUE(sells(Message("RecycleFish").Add(herring).Add("Amt", 10), "RecycleFish"));
    EXPECT_EQ(player.gems, 420) << "clan members get more";
}

// Boots don't fight.
TEST_F(Fishing, ACatchWithoutRoomDropsNextToTheAngler) {
    ServerOption::Set("--catch", "FishingIngredientBoot");
    PlayerData& player = Player();
    const auto land = [&](int freeSlots) {
        player.inventorySlots = 200;
        WaitForBite();
        anna.Ask(Action(FishingState::WaitingFish), "MGA");
        player.inventorySlots = std::int16_t(player.inventory.Count() + freeSlots);
        return anna.Changes(Action(FishingState::FishingLimbo).Add("vI", 1).Add("Idx", 1).Add("Amt", 0.0));
    };
    EXPECT_EQ(land(0), "anna: XP 0 > 15; MEADOW: lying FishingIngredientBoot 0 > 1");
    EXPECT_EQ(land(1), "anna: XP 15 > 30, FishingIngredientBoot 0 > 1");
    player.inventory.Remove(InventoryKey(FishingIngredientBoot));
    World& world = server.server->FindRoom("MEADOW")->world;
    while (!world.IsCollectableAmountFull()) world.AddCollectable({SoilBlock, 1, InventoryItemType::Block}, stand);
    EXPECT_EQ(land(0), "anna: XP 30 > 45, FishingIngredientBoot 0 > 1") << "the ground is full, too";
    EXPECT_EQ(player.GetCount(InventoryKey(LureWorm)), 2);
}

TEST_F(Fishing, ASleepingAnglerLosesTheFishAndThePlace) {
    WaitForBite();
    EXPECT_EQ(anna.Await("MGA")["MGD"].int32Value(), 1);
    for (const char* step : {"FiBmM", "FiBmME"}) EXPECT_EQ(ben.Await(step)["U"].stringValue(), anna.playerId);
    EXPECT_EQ(anna.Ask(Action(FishingState::WaitingFish), "MGSp")["MGT"].int32Value(), 2) << "too late";
    EXPECT_TRUE(Cast()["S"].boolValue());
}

namespace {
// Fills a list of results, the heaviest first.
void Rank(KeptDocument& list, const std::vector<std::string>& playerIds) {
    list.content = {};
    double weight = double(playerIds.size());
    for (const std::string& id : playerIds) {
        BSONObject entry;
        entry.Set("weight", weight--);
        entry.Set("time", std::int64_t(7));
        entry.Set("ofThisTicket", 0.0);
        entry.Set("catches", 2);
        list.content.Set(id, entry);
    }
}
}  // namespace

TEST_F(Fishing, RanksInACupHaveTheirPrizes) {
    const auto itIs = [](int day, int hour) {
        BrindleTime::SetTimeOffset(DateTime::FromDate(2025, 1, day, hour), 0, 0);
    };
    const struct {
        int place, gems;
        BlockType trophy;
    } cases[] = {{2, 600, TrophyFishingTournamentSecondBaby},
                 {3, 400, TrophyFishingTournamentThirdBaby},
                 {4, 200, None},
                 {10, 200, None},
                 {11, 100, None},
                 {100, 25, None},
                 {101, 0, None}};
    PlayerData& player = Player();
    const auto claim = [&] { return anna.Ask(Message("FtCP"), "FtCP"); };
    for (const auto& [place, gems, trophy] : cases) {
        SCOPED_TRACE(place);
        itIs(24, 9);
        player.bc = 5;
        ASSERT_TRUE(anna.Ask(Message("FtJ").Add("Ftt", 0), "FtJ")["S"].boolValue());
        std::vector<std::string> ids;
        for (int i = 1; i < place; i++) ids.push_back("angler" + std::to_string(i));
        ids.push_back(anna.playerId);
        const auto day = DateTime::FromDate(2025, 1, 24).ticks / TimeSpan::ticksPerDay;
        Rank(server.server->Document("fishingcups", fmt::format("BabyCupof{}", day)), ids);
        player.gems = 0;
        EXPECT_FALSE(claim().ContainsKey("GAmt")) << "the cup isn't over";
        itIs(26, 9);
        if (trophy != None) {
            player.inventorySlots = std::int16_t(player.inventory.Count());
            EXPECT_EQ(claim()["ER"].stringValue(), "INVENTORY_FULL_LONG");
            EXPECT_EQ(player.gems, 0);
            player.inventorySlots = 200;
        }
        EXPECT_EQ(claim()["FtS"].int32Value(), place - 1);
        EXPECT_EQ(player.gems, gems);
        if (trophy != None) {
            EXPECT_EQ(player.GetCount(InventoryKey(trophy)), 1);
        }
        claim();
        EXPECT_EQ(player.gems, gems) << "the prize was already claimed";
        player.currentFishingCupRules = 0;  // the next week
    }
}

TEST_F(Fishing, OnlyFishWithinACupsRulesAndTheTicketsTimeCount) {
    const auto itIs = [](int day, int hour, int minute) {
        BrindleTime::SetTimeOffset(DateTime::FromDate(2025, 1, day, hour, minute), 0, 0);
    };
    const auto joins = [&] { return anna.Ask(Message("FtJ").Add("Ftt", 0), "FtJ")["S"].boolValue(); };
    Player().bc = 10;
    itIs(26, 7, 51);
    EXPECT_FALSE(joins()) << "a ticket lasts ten minutes, and the cup ends at eight";
    itIs(26, 7, 40);
    Player().bc = 4;
    EXPECT_FALSE(joins());
    Player().bc = 5;
    ASSERT_TRUE(joins());
    BlockType &held = Player().hotSpotsBlockTypes[AnimationHotSpots::TopArmItem],
              &shirt = Player().hotSpotsBlockTypes[AnimationHotSpots::Shirt];
    const struct {
        const char* name;
        BlockType fish, rod, shirt;
        int minute;
        bool counts;
    } cases[] = {{"a small herring", FishHerringSmall, FishingRodBambooBasic, None, 45, true},
                 {"too large", FishHerringLarge, FishingRodBambooBasic, None, 45, false},
                 {"too rare", FishTunaSmall, FishingRodBambooBasic, None, 45, false},
                 {"too good a rod", FishHerringSmall, FishingRodTitaniumBasic, None, 45, false},
                 {"gear that helps", FishHerringSmall, FishingRodBambooBasic, ShirtFisherRodman, 45, false},
                 {"another one", FishHerringMedium, FishingRodBambooBasic, None, 49, true},
                 {"the ticket is over", FishHerringSmall, FishingRodBambooBasic, None, 51, false}};
    for (const auto& [name, fish, rod, worn, minute, counts] : cases) {
        itIs(26, 7, minute);
        held = rod, shirt = worn;
        Message answer("");
        EXPECT_EQ(RankCatch(*server.server->FindSession(anna.playerId), fish, 2.5, answer), counts) << name;
    }
    const BSONObject standings = anna.Ask(Message("FtSt").Add("Ftt", 0), "FtSt");
    EXPECT_EQ(standings["FtS"].int32Value(), 0);
    EXPECT_EQ(standings["FtW"].doubleValue(), 5);
    EXPECT_EQ(standings["FtC"].int32Value(), 2);
    EXPECT_FALSE(ben.Ask(Message("FtSt").Add("Ftt", 0), "FtSt").ContainsKey("FtS")) << "he isn't ranked";
}

TEST_F(Fishing, RecordsListTheTenBestAndThePlayersOwn) {
    KeptDocument& records = server.server->Document("fishrecords", "Herring");
    const auto ask = [&](const char* id) { return anna.Ask(Message(id).Add("IK", FishTypes::Herring), id); };
    std::vector<std::string> ids{ben.playerId};
    for (int i = 0; i < 9; i++) ids.push_back("angler" + std::to_string(i));
    ids.push_back(anna.playerId);
    Rank(records, ids);
    const BSONObject answer = ask("FFTR");
    EXPECT_EQ(answer["FRSv"].stringListValue().size(), 10u);
    EXPECT_EQ(answer["FRSv"].stringListValue()[0], server.server->OpenAccount("ben")->name);
    EXPECT_EQ(answer["FRDv0"].doubleValue(), 11);
    EXPECT_EQ(answer["vPR"].doubleValue(), 1);
    const BSONObject own = ask("FgmR");
    const auto species = own["IK"].int32ListValue();
    const auto herring = std::ranges::find(species, int(FishTypes::Herring)) - species.begin();
    EXPECT_EQ(own["vPR"].int32ListValue()[std::size_t(herring)], 10);

    // Trophies on the wall show it, too.
    World& world = server.server->FindRoom("MEADOW")->world;
    world.SetBlock(TrophyFishHerring, stand);
    As<ITrophyFish>(world.GetWorldItemData(stand))->playerID = ben.playerId;
    EXPECT_EQ(anna.Changes(Message("tUp").Add(stand)), "MEADOW: (0,0).weight 0 > 11, (0,0).playerName - > " +
                                                           server.server->OpenAccount("ben")->name +
                                                           ", (0,0).caughtTimeTicks 0 > 7");

    const auto catches = [&](double weight) {
        return server.Changes([&] {
            Message answer("");
            RankCatch(Annas(), FishHerringSmall, weight, answer);
            EXPECT_EQ(answer.Document()["nWR"].int32Value(), -1) << "ten others are better";
        });
    };
    EXPECT_EQ(catches(0.5), "") << "she has already caught a heavier one";
    EXPECT_EQ(catches(1.5), "fishrecords/Herring: anna.weight 1 > 1.5");
}

TEST_F(Fishing, NobodyCanAskAnAnglerForATrade) {
    const auto asks = [](TestClient& who, const TestClient& whom) {
        return who
            .Ask(Message("Trade")
                     .Add(NetStrings::TradeCommand, NetStrings::AskTrade)
                     .Add(NetStrings::TradePartner, whom.playerId),
                 "Trade")[NetStrings::TradeRequestReplyValue]
            .boolValue();
    };
    EXPECT_TRUE(Cast()["S"].boolValue());
    EXPECT_FALSE(asks(ben, anna));
    anna.Ask({Game("MGSp").Add("MGD", int(MiniGameActionResult::Cancelled))});
    EXPECT_TRUE(asks(ben, anna));
}
