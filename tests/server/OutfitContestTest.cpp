// A whole outfit contest, date by date: entries, votes on two days, the winner and the prizes.
#include "base/Random.h"
#include "localserver/answers/ContestOutfits.h"
#include "model/data/EventDates.h"
#include "model/items/Trophies.h"
#include "model/player/BestSetEntryData.h"
#include "model/player/InventoryRecords.h"
#include "model/player/WearableHotSpotsValidity.h"
#include "model/transport/BrindleTime.h"
#include "tests/server/TestClient.h"

namespace {
struct OutfitContest : testing::Test {
    // A new contest starts every week from 4 January.
    static void SetNow(int month, int day, int hour = 12) {
        BrindleTime::SetTimeOffset(DateTime::FromDate(2025, month, day, hour, 0), 0, 0);
    }
    OutfitContest() {
        SetNow(1, 5);
        for (TestClient* each : {&anna, &ben}) {
            RecordOf(*each).gems = 2000;
            AccountOf(*each).made = {};
        }
    }
    ~OutfitContest() override { BrindleTime::SetTimeOffset(DateTime::UtcNow(), 0, 0); }

    Account& AccountOf(const TestClient& client) const { return *server.server->FindAccount(client.playerId); }
    PlayerData& RecordOf(const TestClient& client) const { return AccountOf(client).record; }
    static bool Enters(TestClient& client) {
        const std::vector<std::int32_t> looks{int(AnimationNames::Idle), int(AnimationNames::Idle)};
        return client.Ask(Message("BSuE").Add("aN", looks), "BSuE")["S"].boolValue();
    }
    static std::vector<std::string> PairFor(TestClient& client) {
        const BSONObject answer = client.Ask(Message("BSe"), "BSe");
        if (!answer["S"].boolValue()) return {};
        const BSONObject pair = answer["BsA"].objectValue();
        return {pair["D0"]["4"].stringValue(), pair["D1"]["4"].stringValue()};
    }
    static bool Votes(TestClient& client, const std::string& id) {
        return client.Ask(Message("BCV").Add("TuID", id), "BCV")["S"].boolValue();
    }
    // Uses all of a day's votes, and chooses the wanted player whenever they are shown.
    static int UseUpVotes(TestClient& client, const std::string& wanted) {
        int cast = 0;
        for (auto pair = PairFor(client); !pair.empty(); pair = PairFor(client))
            cast += Votes(client, pair[1] == wanted ? pair[1] : pair[0]);
        return cast;
    }

    TestServer server;
    TestClient anna{server, "anna", "CATWALK"}, ben{server, "ben", "CATWALK"};
};
}  // namespace

TEST_F(OutfitContest, TakesEntriesAndVotesAndHasOneWinner) {
    EXPECT_TRUE(PairFor(anna).empty()) << "voting hasn't begun";
    EXPECT_TRUE(Enters(anna));
    EXPECT_EQ(RecordOf(anna).gems, 1000);
    EXPECT_TRUE(Enters(anna)) << "changing the outfit is free";
    EXPECT_EQ(RecordOf(anna).gems, 1000);
    EXPECT_EQ(anna.Changes(Message("BSPe")), "") << "claiming a prize too early has no effect";
    RecordOf(ben).gems = 999;
    EXPECT_FALSE(Enters(ben)) << "he can't pay for it";

    SetNow(1, 7);
    EXPECT_FALSE(Enters(ben)) << "the entry phase is over";
    EXPECT_FALSE(Votes(ben, anna.playerId)) << "she isn't one of the pair shown to him";
    const auto pair = PairFor(anna);
    ASSERT_EQ(pair.size(), 2u);
    EXPECT_EQ(std::ranges::count(pair, anna.playerId), 0) << "players don't see their own outfit";
    EXPECT_TRUE(Votes(anna, pair[0]));
    EXPECT_FALSE(Votes(anna, pair[0])) << "she has already voted on this pair";
    EXPECT_EQ(UseUpVotes(ben, anna.playerId), 25);
    SetNow(1, 8);
    EXPECT_EQ(UseUpVotes(ben, anna.playerId), 25) << "there are new votes each day";

    SetNow(1, 10, 12);
    EXPECT_EQ(anna.Ask(Message("BSW"), "BSW")["Bs"]["4"].stringValue(), anna.playerId);
    const InventoryKey trophy(BlockType::BestSetTrophy);
    const BSONObject won = anna.Ask(Message("BSPe"), "BSPe"), lost = ben.Ask(Message("BSPe"), "BSPe");
    EXPECT_TRUE(won.ContainsKey("CDat"));
    EXPECT_EQ(won["GAmt"].int32Value(), 100'000);
    EXPECT_EQ(won["BsEP"].int32ListValue(), std::vector({100, 100})) << "she was chosen every time";
    EXPECT_EQ(lost["BsEP"].int32ListValue(), std::vector({100, 0}));
    EXPECT_EQ(lost["Bs"]["4"].stringValue(), anna.playerId);
    EXPECT_EQ(RecordOf(anna).gems, 101'000);
    const auto* award = As<AwardTrophyInventoryData>(RecordOf(anna).GetInventoryData(trophy));
    ASSERT_TRUE(award);
    EXPECT_EQ(anna.Ask(Message("BSs").Add("T", award->awardedTicks), "BSs")["Bs"]["4"].stringValue(), anna.playerId);
    EXPECT_EQ(lost["GAmt"].int32Value(), 10000) << "as the only voter he wins the voters' prize";
    EXPECT_FALSE(lost.ContainsKey("CDat"));
    EXPECT_FALSE(anna.Ask(Message("BSPe"), "BSPe").ContainsKey("GAmt")) << "prizes can be claimed only once";
    EXPECT_EQ(RecordOf(anna).gems, 101'000);
    EXPECT_EQ(RecordOf(anna).GetCount(trophy), 1);
    EXPECT_EQ(RecordOf(anna).GetCount(InventoryKey(BlockType::PeoplesChoiceAward)), 1);
    const auto souvenirs = [&](const TestClient& client) {
        using enum BlockType;
        int count = 0;
        for (const BlockType type : {InfluencerWickerHat, HairInfluencerDovro, BeardInfluencerDovro})
            count += RecordOf(client).GetCount(InventoryKey(type));
        return count;
    };
    EXPECT_EQ(souvenirs(anna), 1) << "she is among the best ten";
    EXPECT_EQ(souvenirs(ben), 0) << "he only voted";
}

TEST_F(OutfitContest, ShowsTheOutfitAndClanOfEachEntry) {
    PlayerData& record = RecordOf(anna);
    record.clanId = 1, record.clanMemberRank = ClanMemberRank::Member;
    record.clanTag = "TAG", record.clanFaction = ClanFaction::Dark;
    const BlockType pickaxe = BlockType::WeaponPickaxeFlimsy;  // it has its own record
    Account& account = *server.server->FindAccount(anna.playerId);
    account.Add(InventoryKey(pickaxe), 1);
    account.Wear(pickaxe);
    ASSERT_TRUE(Enters(anna));
    SetNow(1, 7);
    std::map<std::string, int> shown;
    for (int i = 0; i < 13; i++) {  // shows each of thirteen entries twice
        const BSONObject pair = ben.Ask(Message("BSe"), "BSe")["BsA"].objectValue();
        const BSONObject again = ben.Ask(Message("BSe"), "BSe")["BsA"].objectValue();
        EXPECT_EQ(BestSetEntryData(again["D0"].objectValue()).id, BestSetEntryData(pair["D0"].objectValue()).id);
        RecordOf(ben).SetLastRandomizedBestSets({});  // as if he had voted
        for (const char* side : {"D0", "D1"}) {
            const BestSetEntryData entry(pair[side].objectValue());
            shown[entry.id]++;
            EXPECT_FALSE(entry.wornItems.empty()) << entry.name;
            if (entry.id != anna.playerId) continue;
            EXPECT_EQ(entry.wornItems, record.GetPlayerWearWearablesAndWeaponBlockTypes());
            EXPECT_EQ(entry.itemData.size(), 1u);
            EXPECT_EQ(entry.name, account.name);
            EXPECT_EQ(entry.clanTag, "TAG");
            EXPECT_EQ(entry.faction, ClanFaction::Dark);
        }
    }
    EXPECT_EQ(shown.size(), 13u);
    for (const auto& [id, times] : shown) EXPECT_EQ(times, 2) << id;
    for (int i = 0; i < 13; i++) EXPECT_EQ(std::ranges::count(PairFor(anna), anna.playerId), 0) << "it is her own";
}

// One of the voters, and always the same one.
TEST_F(OutfitContest, TheVotersPrizeAlwaysGoesToTheSameVoter) {
    SetNow(1, 7);
    std::vector<std::unique_ptr<TestClient>> voters;
    for (const char* name : {"cleo", "dan", "eve", "fay"}) {
        voters.push_back(std::make_unique<TestClient>(server, name));
        voters.back()->LogIn();
        if (voters.size() > 1)
            AccountOf(*voters.back()).made = {};  // players who joined during the contest, like the first, can't win
        EXPECT_TRUE(Votes(*voters.back(), PairFor(*voters.back()).at(0)));
    }
    SetNow(1, 10, 12);
    int paid = 0, seed = 0;
    for (const auto& each : voters) {
        Random::Seed(std::uint64_t(++seed));
        paid += each->Ask(Message("BSPe"), "BSPe").ContainsKey("GAmt");
    }
    EXPECT_EQ(paid, 1);
}

TEST_F(OutfitContest, ThereAreClothesForEveryTheme) {
    SetNow(12, 31);
    for (const DateTime start : EventDates::GetEndedTheBestSets()) {
        const std::string theme = EventDates::GetTheBestSetThemeFromTicks(start.ticks);
        for (int number = 0; number < 4; number++) {
            const std::vector<BlockType> outfit = OutfitFor(theme, number);
            EXPECT_FALSE(outfit.empty()) << theme;
            for (const BlockType type : outfit)
                EXPECT_FALSE(WearableHotSpotsValidity::GetWearableHotSpots(type).empty())
                    << theme << ": " << NameOf(type);
        }
    }
}

TEST_F(OutfitContest, HasAWinnerEvenWithoutPlayers) {
    const BSONObject first = anna.Ask(Message("BSHoFC").Add("PageN", 1), "BSHoFC"),
                     last = anna.Ask(Message("BSHoFC").Add("PageN", 9999), "BSHoFC");
    EXPECT_EQ(first["BsA"].objectValue().Count(), 10);
    EXPECT_EQ(last["PageN"].int32Value(), (first["BSNoW"].int32Value() + 9) / 10);
    const std::string winner = first["BsA"]["D0"]["3"].stringValue();
    EXPECT_FALSE(winner.empty());
    server.Restart();
    TestClient again(server, "anna");
    again.LogIn();
    EXPECT_EQ(again.Ask(Message("BSW"), "BSW")["Bs"]["3"].stringValue(), winner);
}

// The trophy still shows its contest after it was placed, picked up and placed again.
TEST_F(OutfitContest, ATrophyKeepsTheDetailsOfItsContest) {
    const InventoryKey trophy(BlockType::BestSetTrophy);
    const std::int64_t start = EventDates::GetEndedTheBestSets().front().ticks;
    Account& account = *server.server->FindAccount(anna.playerId);
    account.Add(trophy, 1);
    auto* award = As<AwardTrophyInventoryData>(account.record.GetInventoryData(trophy));
    ASSERT_TRUE(award);
    award->winnerName = "Anna";
    award->awardedTicks = start;

    World& world = server.server->FindRoom("CATWALK")->world;
    const Vector2i p = world.playerStartPosition + Vector2i{1, 1};
    for (const char* time : {"first", "second"}) {
        SCOPED_TRACE(time);
        anna.Ask(Message("SB").Add(p).Add("BlockType", trophy.blockType), "SB");
        const auto* shown = As<AwardTrophyData>(world.GetWorldItemData(p));
        ASSERT_TRUE(shown);
        EXPECT_EQ(shown->winnerName, "Anna");
        EXPECT_EQ(shown->awardedTicks, start);
        EXPECT_EQ(account.record.GetCount(trophy), 0);
        for (int blows = 0; world.GetBlockType(p) != BlockType::None && blows < 100; blows++)
            anna.Ask({Message("HB").Add(p)});
        EXPECT_EQ(account.record.GetCount(trophy), 1);
    }
}

TEST_F(OutfitContest, PrizesWaitUntilThereIsRoomForAll) {
    ASSERT_TRUE(Enters(anna) && Enters(ben));
    SetNow(1, 7);
    EXPECT_EQ(UseUpVotes(anna, ben.playerId), 25);
    SetNow(1, 10, 12);
    anna.Ask({Message("BSW")});  // lets the server choose the winner
    for (TestClient* each : {&anna, &ben}) {
        PlayerData& record = RecordOf(*each);
        const int slots = record.inventorySlots;
        record.inventorySlots = std::int16_t(record.inventory.Count());
        EXPECT_EQ(each->Changes(Message("BSPe")), "");
        record.inventorySlots = std::int16_t(slots);
        EXPECT_THAT(each->Changes(Message("BSPe")), testing::HasSubstr("Influencer"));
    }
}
