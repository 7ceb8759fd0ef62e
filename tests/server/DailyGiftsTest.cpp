#include "localserver/answers/WorldRegister.h"
#include "model/config/Limits.h"
#include "model/data/RollDailyBonus.h"
#include "model/items/Locks.h"
#include "model/player/InventoryRecords.h"
#include "model/transport/BrindleTime.h"
#include "model/world/CollectableData.h"
#include "tests/server/TestClient.h"

namespace {
struct DailyGifts : testing::Test {
    TestServer server;
    TestClient ann{server, "ann"};

    DailyGifts() {
        SetNow(1, 11);
        Record().xpLevel = ConfigData::xmasCalendarExperienceLevelLimit;
    }
    ~DailyGifts() override { BrindleTime::SetTimeOffset(DateTime::UtcNow(), 0, 0); }
    static void SetNow(int day, int hour) {  // in December; day 32 is New Year's Day
        BrindleTime::SetTimeOffset(DateTime::FromDate(2026, 12, 1).AddDays(day - 1).AddSeconds(hour * 3600), 0, 0);
    }
    PlayerData& Record() { return server.server->OpenAccount("ann")->record; }
    bool Wins(const Message& request, const std::string& id) {
        const BSONObject answer = ann.Ask(request, id);
        return answer.ContainsKey("CDat") || answer.ContainsKey("GAmt") || answer.ContainsKey("BCAmt") ||
               answer.ContainsKey("RB");
    }
    bool Spins(bool isForAll = true, bool isForVideo = false) {
        return Wins(Message("RDB").Add("RR", isForAll).Add("AdSpn", isForVideo), "RDB");
    }
};
}  // namespace

TEST_F(DailyGifts, TheCalendarHas25PresentsOneEachDay) {
    ann.LogIn();
    EXPECT_FALSE(Wins(Message("RqXMasC"), "RqXMasC"));  // it begins at noon
    int presents = 0;
    for (int day = 1; day <= 32; day++)
        for (const int hour : {11, 13, 23}) {
            SetNow(day, hour);
            presents += Wins(Message("RqXMasC"), "RqXMasC");
            EXPECT_EQ(presents, std::clamp(hour < 12 ? day - 1 : day, 0, 25)) << day << " " << hour;
        }
}

TEST_F(DailyGifts, EachPresentIsSaved) {
    ann.LogIn();
    const Message open("RqXMasC"), unwrap("RqWG");
    for (const auto& [day, changes] : {std::pair(1, "ann: ConsumableXmasPresent 2 > 3"),
                                       {2, "ann: PotionHealing 3 > 5"},
                                       {3, "ann: coins 25 > 30"},
                                       {6, "ann: gems 4000 > 4300"},
                                       {25, "ann: gems 4300 > 7300"}}) {
        SetNow(day, 13);
        EXPECT_EQ(ann.Changes(open), changes) << "on December " << day;
        EXPECT_EQ(ann.Changes(open), "");
    }
    for (const char* changes :
         {"ann: Torch 20 > 30; welcome/ann: next 0 > 1", "ann: GlassBlock 50 > 80; welcome/ann: next 1 > 2",
          "ann: PotionHealing 5 > 8; welcome/ann: next 2 > 3"}) {
        EXPECT_EQ(ann.Changes(unwrap), changes);
        BrindleTime::SetTimeOffset(BrindleTime::Get().AddDays(1.1), 0, 0);
    }
}

TEST_F(DailyGifts, TheWheelTurnsOnceADayEvenAfterARestart) {
    ann.LogIn();
    EXPECT_EQ(ann.Changes(Message("RDB").Add("RR", true).Add("AdSpn", false)),
              "ann: gems 4000 > 5000, hasClaimedAdditional true > false");
    EXPECT_FALSE(Spins());
    EXPECT_FALSE(Spins(true, true));  // without a video
    EXPECT_FALSE(Spins(false));       // without being a VIP
    server.Restart();
    TestClient again(server, "ann");
    again.LogIn();
    EXPECT_FALSE(again.Ask(Message("RDB").Add("RR", true).Add("AdSpn", false), "RDB").ContainsKey("RB"));
    again.Ask({Message("AdW")});
    EXPECT_TRUE(again.Ask(Message("RDB").Add("RR", true).Add("AdSpn", true), "RDB").ContainsKey("RB"));
    EXPECT_FALSE(again.Ask(Message("RDB").Add("RR", true).Add("AdSpn", true), "RDB").ContainsKey("RB"));
    again.Ask({Message("AdW")});
    EXPECT_FALSE(again.Ask(Message("RDB").Add("RR", true).Add("AdSpn", true), "RDB").ContainsKey("RB")) << "one a day";
    SetNow(2, 0);
    EXPECT_TRUE(again.Ask(Message("RDB").Add("RR", true).Add("AdSpn", false), "RDB").ContainsKey("RB"));
    again.Ask({Message("AdW")});
    EXPECT_TRUE(again.Ask(Message("RDB").Add("RR", true).Add("AdSpn", true), "RDB").ContainsKey("RB"));
}

TEST_F(DailyGifts, VIPsHaveAnAdditionalWheel) {
    ann.LogIn();
    Record().IncreaseVipTime(7);
    for (const int day : {1, 2}) {
        SetNow(day, 12);
        for (const bool isForAll : {false, true}) {
            const auto prizes = isForAll ? RollDailyBonus::GetRegularPrizePool() : RollDailyBonus::GetVIPPrizePool();
            const BSONObject answer = ann.Ask(Message("RDB").Add("RR", isForAll).Add("AdSpn", false), "RDB");
            EXPECT_THAT(prizes, testing::Contains(DailyBonusRollId(answer["RB"].int32Value()))) << day;
            EXPECT_FALSE(Spins(isForAll)) << day;
        }
    }
    SetNow(9, 12);
    EXPECT_FALSE(Spins(false)) << "her VIP time is over";
}

TEST_F(DailyGifts, NewcomersGetOneGiftADayUntilTheLast) {
    ann.LogIn();
    int gifts = 0;
    for (int day = 2; day < 15; day++) {
        SetNow(day, day);  // an hour later each day
        gifts += Wins(Message("RqWG"), "RqWG");
        EXPECT_FALSE(Wins(Message("RqWG"), "RqWG"));
    }
    EXPECT_EQ(gifts, 7);
    EXPECT_EQ(Record().nextWelcomeGiftClaimTime, DateTime::MinValue());
}

TEST_F(DailyGifts, AGiftWithoutRoomWaitsForTheNextTime) {
    ann.LogIn();
    Record().inventory.Remove(InventoryKey(BlockType::Torch));
    Record().inventorySlots = std::int16_t(Record().inventory.Count());
    SetNow(2, 1);
    const BSONObject answer = ann.Ask(Message("RqWG"), "RqWG");
    const CollectableData gift(answer["CDat"].objectValue());
    EXPECT_TRUE(answer.ContainsKey("InFULL"));
    Record().inventorySlots += 5;
    EXPECT_EQ(ann.Changes(Message("RqWG")), "ann: Torch 0 > 10; welcome/ann: next 0 > 1");
}

TEST_F(DailyGifts, TheBestWorldsAreListedByDay) {
    ann.LogIn();
    const auto rate = [&](const std::string& name, int rating) {
        Room& room = server.server->OpenRoom(name, BasicWorldBiome::Forest);
        RatingPair& own = room.world.worldRatings.emplace_back();
        own.userId = "ann", own.rating = rating;
        server.server->Document("ratings", name).content.Set("ann", BrindleTime::Get());
        server.server->Of<WorldRegister>().Note(room);
    };
    const auto listed = [&](const Message& request, const std::string& id) {
        const BSONObject answer = ann.Ask(request, id);
        std::string names;
        for (int i = 0; i < answer["Count"].int32Value(); i++)
            names += answer["W" + std::to_string(i)].objectValue()["WorldName"].stringValue() + " ";
        return names;
    };
    const auto best = [&](int period, int tag) {
        return listed(Message("GTL").Add("GTLT", period).Add("TlTf", tag), "GTL");
    };
    EXPECT_EQ(best(2, 0), "");
    rate("OLD", 5);
    SetNow(9, 12);
    rate("GOOD", 5);
    rate("FAIR", 3);
    EXPECT_EQ(best(0, 0), "GOOD FAIR ");
    EXPECT_EQ(best(1, 0).size(), std::string("GOOD OLD FAIR ").size());
    EXPECT_EQ(best(2, int(WorldTag::Farming)), "");
    const auto honoured = [&](int tag = 0) { return listed(Message("GWotW").Add("TlTf", tag), "GWotW"); };
    EXPECT_EQ(honoured(), "GOOD OLD ");  // one for each week
    EXPECT_EQ(listed(Message("GWoHW").Add("Idx", 0), "GWoHW"), "GOOD FAIR ");

    // Ratings change, and so do worlds.
    World& fair = server.server->FindRoom("FAIR")->world;
    fair.worldRatings.clear();
    rate("FAIR", 9);
    EXPECT_EQ(honoured(), "FAIR OLD ");
    fair.currentWorldTag = WorldTag::Farming;
    fair.SetBlock(BlockType::LockWorld, fair.playerStartPosition + Vector2i{1, 2}, LayerType::Block,
                  {ann.playerId, "ANN"});
    const auto owner = [&] {
        server.server->Of<WorldRegister>().NoteIfChanged(*server.server->FindRoom("FAIR"));
        return server.server->Of<WorldRegister>().Described("FAIR")["WorldOwnerName"].stringValue();
    };
    EXPECT_EQ(owner(), "ANN");
    EXPECT_EQ(best(2, int(WorldTag::Farming)), "FAIR ");
    EXPECT_EQ(honoured(int(WorldTag::Farming)), "FAIR ");
    fair.currentWorldTag = WorldTag::None;
    EXPECT_EQ(owner(), "ANN");
    EXPECT_EQ(best(2, int(WorldTag::Farming)), "");
    fair.lockWorldDataHelper->playerWhoOwnsLockName = "ANNA";
    EXPECT_EQ(owner(), "ANNA");
    fair.SetBlock(BlockType::None, fair.playerStartPosition + Vector2i{1, 2});
    EXPECT_EQ(owner(), "");
    SetNow(16, 12);
    EXPECT_EQ(best(0, 0), "FAIR GOOD ") << "the last seven days include the first one";
    SetNow(17, 12);
    EXPECT_EQ(best(0, 0), "");
}

TEST_F(DailyGifts, TheOwnerOfTheWorldOfTheWeekGetsItsTrophyAfterTheWeek) {
    Room& room = server.server->OpenRoom("GOOD", BasicWorldBiome::Forest);
    room.world.SetBlock(BlockType::LockWorld, room.world.playerStartPosition + Vector2i{1, 2}, LayerType::Block,
                        {Server::PlayerIdOf("ann"), server.server->OpenAccount("ann")->name});
    RatingPair& rating = room.world.worldRatings.emplace_back();
    rating.userId = "ben", rating.rating = 5;
    const auto rate = [&] {
        server.server->Document("ratings", "GOOD").content.Set("ben", BrindleTime::Get());
        server.server->Of<WorldRegister>().Note(room);
    };
    rate();
    const DateTime now = BrindleTime::Get();
    const InventoryKey trophy(BlockType::WotwTrophy);
    for (const auto& [day, count] : {std::pair(0, 0), {7, 1}, {8, 1}, {14, 1}}) {
        BrindleTime::SetTimeOffset(now.AddDays(day), 0, 0);
        if (day == 7) rate();  // it is rated again before she logs in, which doesn't change last week's result
        TestClient(server, "ann").LogIn();
        EXPECT_EQ(Record().GetCount(trophy), count) << day;
    }
    const auto* record = dynamic_cast<const WotwTrophyInventoryData*>(Record().GetInventoryData(trophy).get());
    ASSERT_TRUE(record);
    EXPECT_EQ(record->worldname, "GOOD");
}
