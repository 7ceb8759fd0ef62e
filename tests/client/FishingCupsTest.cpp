// The fishing cups: a ticket is paid once and lasts some minutes, and the prize is given once.
#include "base/EnumNames.h"
#include "features/fishing/Cups.h"
#include "model/config/rules/Minigames.h"
#include "model/config/rules/WorldTypes.h"
#include "model/config/text/TextManager.h"
#include "model/config/text/ValueNames.h"
#include "model/data/FishingTournamentRules.h"
#include "model/player/InventoryDataFactory.h"
#include "model/requests/MinigameRequests.h"
#include "model/transport/BrindleTime.h"
#include "tests/client/RoomStage.h"

using testing::AllOf;
using testing::HasSubstr;
using testing::Not;

namespace {
class FishingCups : public RoomStage {
protected:
    static constexpr int fee = 5;
    FishingCups() {
        EnterRoom();
        BrindleTime::SetTimeOffset(DateTime::FromDate(2025, 1, 24, 8), 0, 0);  // all cups are open
        const std::vector<std::int64_t> rules{RulesOf(FishingTournamentRule::TournamentBabyCup),
                                              RulesOf(FishingTournamentRule::TournamentFishermansCup),
                                              RulesOf(FishingTournamentRule::TournamentProCup)};
        const std::vector<std::int32_t> fees(3, fee), minutes(3, 10);
        Hear(Message("FtGP")
                 .Add(NetStrings::fishingTournamentRules, rules)
                 .Add(NetStrings::fishingTournamentFees, fees)
                 .Add(NetStrings::fishingTournamentDurations, minutes)
                 .Add(NetStrings::fishingTournamentWinners, std::vector<std::string>(3, "-")));
    }
    ~FishingCups() override { BrindleTime::SetTimeOffset(DateTime::UtcNow(), 0, 0); }

    static std::int64_t RulesOf(FishingTournamentRule rule) { return std::int64_t(1) << int(rule); }
    static void OpenCup(int number) {
        if (Top() == Screen::GameplayUI) ControllerHelper::rootUI->Open(Screen::FishingTournamentUI), Run(0.6f);
        TapOn(fmt::format("Cups/Cup {}/Open", number));
    }
    static Message Ticket(bool isDone) {
        Message answer("FtJ");
        answer.Add(NetStrings::Success, isDone).Add(NetStrings::fishingTournamentType, 0);
        if (!isDone) return answer.Add(NetStrings::ErrorReason, "TOURNAMENT_NOTIME_ENDING");
        return answer.Add(NetStrings::Timestamp, (BrindleTime::Get() + TimeSpan::FromSeconds(600)).ticks)
            .Add(NetStrings::fishingTournamentRules, RulesOf(FishingTournamentRule::TournamentBabyCup))
            .Add(NetStrings::RediDoreAmount, fee);
    }
};
}  // namespace

TEST_F(FishingCups, ATicketIsPaidOnceAndExpires) {
    me->bc = fee;
    OpenCup(1);
    for (const bool isDone : {false, true}) {
        TapOn("Bottom/Buy");
        ASSERT_EQ(Top(), Screen::BuyTicketUI);
        EXPECT_EQ(Reads(),
                  "Ticket: Tadpole Cup | 5 | Cancel | For 10 minutes your fish count for the Tadpole Cup. You don't "
                  "get to keep them.");
        TapOn("PositiveButton");
        EXPECT_THAT(Sent(), AllOf(HasSubstr("'FtJ'"), HasSubstr("Ftt=0")));
        Hear(Ticket(isDone), 0.8f);
        EXPECT_EQ(me->bc, isDone ? 0 : fee);
        EXPECT_EQ(me->IsPlayerCompetingInAFishingTournament(), isDone);
        TapOn("PositiveButton");
        EXPECT_EQ(Top(), isDone ? Screen::GameplayUI : Screen::BuyTicketUI);
        if (!isDone) TapOn("NegativeButton");
    }
    OpenCup(1);
    EXPECT_FALSE(IsSeen("Bottom/Buy")) << "the ticket is still valid";
    TapOn("Lists/Main/Back");
    OpenCup(2);
    EXPECT_FALSE(IsSeen("Bottom/Buy")) << "only one cup a week";
    EXPECT_THAT(Says("Bottom/Info"), HasSubstr(TextManager::GetFishingCupName(FishingTournamentType::BabyCup)));
    CloseAll();
    Sent();

    BrindleTime::SetTimeOffset(DateTime::FromDate(2025, 1, 24, 8, 11), 0, 0);
    Run(0.1f);
    EXPECT_FALSE(me->IsPlayerCompetingInAFishingTournament());
    EXPECT_THAT(Sent(), HasSubstr("'FtEo'"));
    BSONObject sums;
    sums.Set("0", 12.0);
    sums.Set("1", 20.0);
    Hear(Message("FtEo")
             .Add(NetStrings::fishingTournamentType, 0)
             .Add(NetStrings::fishingTournamentStanding, 3)
             .Add(NetStrings::fishingTournamentStandingsDoubleValues, sums),
         1);
    ASSERT_EQ(Top(), Screen::TicketExpiredUI);
    EXPECT_EQ(Reads(),
              "Your ticket has run out | New ticket | Done | Your score: | 120 | Your best score: 200 | 4th | With a "
              "new ticket you can do better. After the cup your prize waits at the scoreboard.");
    TapOn("PositiveButton");
    ASSERT_EQ(Top(), Screen::BuyTicketUI) << "for another try in the same cup";
    TapOn("PositiveButton");
    EXPECT_THAT(Sent(), Not(HasSubstr("'FtJ'"))) << "there aren't enough coins";
    CloseAll();
    for (const int cup : {1, 2}) {
        OpenCup(cup);
        EXPECT_EQ(IsSeen("Bottom/Buy"), cup == 1) << "only one cup a week, even after the ticket has expired";
        TapOn("Lists/Main/Back");
    }
}

TEST_F(FishingCups, NoTicketsAreSoldJustBeforeTheEnd) {
    me->bc = 100;
    BrindleTime::SetTimeOffset(
        DateTime::FromTicks(FishingTournamentRules::GetCurrentTournamentEndTimeTicks()).AddSeconds(-300), 0, 0);
    OpenCup(2);
    TapOn("Bottom/Buy");
    EXPECT_THAT(Reads(), HasSubstr(TextManager::GetFishingCupName(FishingTournamentType::FishermansCup)));
    Sent();
    TapOn("PositiveButton");
    EXPECT_THAT(Sent(), Not(HasSubstr("'FtJ'")));
    EXPECT_EQ(Reads(), "Too late | The cup ends before your ticket would. | OK");
    CloseAll();
}

TEST_F(FishingCups, EmptyStandingsMayHaveNoLists) {
    OpenCup(1);
    Hear(Message("FtSt").Add(NetStrings::Success, true));
    EXPECT_TRUE(IsSeen("Lists/Main/Nothing"));
    TapOn("Lists/Main/Back");
    OpenCup(2);
    Hear(Message("FtSt")
             .Add(NetStrings::Success, true)
             .Add(NetStrings::fishingTournamentStandingsStringValues, std::vector<std::string>{"Ann"})
             .Add(NetStrings::fishingTournamentStandingsIntValues, std::vector<std::int32_t>{3})
             .Add(NetStrings::fishingTournamentStandingsDoubleValues + std::string("0"), 2.5));
    EXPECT_EQ(Reads("Lists/Main/List"), "1. Ann | 3 | 25");
}

// The best are in the list. Other players see their own rank below it.
TEST_F(FishingCups, StandingsShowThePlayerOnce) {
    StaticPlayer::theRealPlayername = "Me";
    OpenCup(1);
    Hear(Message("FtSt").Add(NetStrings::Success, false));
    TapOn("Lists/Main/Back");
    Sent();
    OpenCup(1);
    EXPECT_THAT(Sent(), HasSubstr("'FtSt'")) << "a failed request is repeated";
    for (const bool isIn : {false, true}) {
        Hear(Message("FtSt")
                 .Add(NetStrings::Success, true)
                 .Add(NetStrings::fishingTournamentStandingsStringValues,
                      std::vector<std::string>{"Ann", isIn ? "Me" : "Ben"})
                 .Add(NetStrings::fishingTournamentStandingsIntValues, std::vector<std::int32_t>{3, 2})
                 .Add(NetStrings::fishingTournamentStandingsDoubleValues + std::string("0"), 2.5)
                 .Add(NetStrings::fishingTournamentStandingsDoubleValues + std::string("1"), 1.5)
                 .Add(NetStrings::fishingTournamentStanding, isIn ? 1 : 7)
                 .Add(NetStrings::fishingTournamentTotalWeight, isIn ? 1.5 : 0.5)
                 .Add(NetStrings::fishingTournamentTotalCatches, isIn ? 2 : 1));
        EXPECT_EQ(Reads("Lists/Main/List"),
                  isIn ? "1. Ann | 3 | 25 | 2. Me | 2 | 15" : "1. Ann | 3 | 25 | 2. Ben | 2 | 15");
        EXPECT_EQ(Reads("Lists/Main/Own"), isIn ? "" : "8. Me | 1 | 5");
        if (isIn) break;
        Sent();
        Hear(Message("MGC")
                 .Add(NetStrings::MiniGameType, MiniGameType::Fishing)
                 .Add(InventoryKey(BlockType::FishHerringTiny))
                 .Add(NetStrings::Amount, 1.5),
             1);
        TapOn("PositiveButton");
        EXPECT_THAT(Sent(), Not(HasSubstr("'FtSt'")));
        CloseAll();
        OpenCup(1);
        EXPECT_THAT(Sent(), HasSubstr("'FtSt'")) << "a new catch changes the list";
    }
    TapOn("Lists/Main/Back");
    OpenCup(2);
    EXPECT_EQ(Reads("Lists/Main/List"), "") << "the standings belonged to the other cup";
}

TEST_F(FishingCups, APrizeIsGivenOnce) {
    const InventoryKey trophy(FishingTournamentRules::GetTrophy(FishingTournamentType::BabyCup, 0));
    me->SetFishingTournamentClaimPending(FishingTournamentType::BabyCup);
    me->gems = 0;
    OpenCup(1);
    EXPECT_THAT(Sent(), Not(HasSubstr("'FtCP'"))) << "the cup isn't over";
    CloseAll();
    BrindleTime::SetTimeOffset(DateTime::FromDate(2025, 1, 28, 8), 0, 0);  // the cups are over
    const auto answer = [](bool isDone) {
        return Message("FtCP").Add(NetStrings::Success, isDone).Add(NetStrings::fishingTournamentType, 0);
    };
    for (const bool isDone : {false, true}) {
        ControllerHelper::rootUI->Open(Screen::FishingTournamentUI);
        Run(0.6f);
        EXPECT_THAT(Sent(), HasSubstr("'FtCP'"));
        Changes();
        Hear(isDone ? answer(true)
                          .Add(NetStrings::fishingTournamentStanding, 0)
                          .Add(NetStrings::GemAmount, 1000)
                          .Add(trophy)
                          .Add(InventoryDataFactory::SpawnDataClassForEnum(trophy.blockType))
                    : answer(false).Add(NetStrings::ErrorReason, "INVENTORY_FULL_LONG").Add(trophy),
             0.8f);
        EXPECT_EQ(me->gems, isDone ? 1000 : 0);
        EXPECT_EQ(me->GetCount(trophy), isDone);
        EXPECT_EQ(me->GetInventoryData(trophy) != nullptr, isDone);
        EXPECT_EQ(Reads(), isDone
                               ? "Congratulations! | Claim | 1 000 | Tadpole Cup: you came 1st. / Here is your prize!"
                               : "Oops | There is no room for this. Drop or recycle something first. | OK");
        CloseAll();
    }
    ControllerHelper::rootUI->Open(Screen::FishingTournamentUI);
    Run(0.6f);
    EXPECT_THAT(Sent(), Not(HasSubstr("'FtCP'")));
    Hear(Message("FtCP").Add(NetStrings::Success, true), 0.6f);  // an answer to a repeated request
    EXPECT_EQ(Top(), Screen::FishingTournamentUI);
    EXPECT_EQ(me->gems, 1000);
    EXPECT_FALSE(IsAwake("Cups/Cup 1/Open")) << "the next cup hasn't begun";
    for (const char* winner : {"Ann", "Ben"}) {
        Hear(Message("FtGP").Add(NetStrings::fishingTournamentWinners, std::vector<std::string>{winner, "-", "Cid"}));
        EXPECT_THAT(Reads("Cups/Cup 1"), HasSubstr(winner));
        EXPECT_THAT(Reads("Cups/Cup 2"), Not(HasSubstr("Winner")));
    }
}

TEST_F(FishingCups, TheHubRequestsTheWinnersAgainAfterTheCups) {
    world->worldName = ConfigData::GetWorldNameFromWorldType(WorldType::VantoraStation);
    const auto askedOnArrival = [this] {
        controller->ReInit();
        Run(1);
        return Sent();
    };
    EXPECT_THAT(askedOnArrival(), Not(HasSubstr("'FtGP'")));
    BrindleTime::SetTimeOffset(DateTime::FromDate(2025, 1, 27, 12), 0, 0);
    EXPECT_THAT(askedOnArrival(), HasSubstr("'FtGP'")) << "the cups are over";
}

TEST_F(FishingCups, EachSpeciesHasRecordsAndThePlayersRank) {
    ControllerHelper::rootUI->Open(Screen::FishingTournamentUI);
    Run(0.6f);
    Sent();
    TapOn("Tabs/Records");
    const int herring = int(FishTypes::Herring), kingfish = int(FishTypes::Kingfish);
    EXPECT_THAT(Sent(), AllOf(HasSubstr("'FgmR'"), HasSubstr(fmt::format("'FFTR' IK={}", herring))));
    const auto records = [](int species, const char* name) {
        return Message("FFTR")
            .Add(NetStrings::Success, true)
            .Add(NetStrings::InventoryKey, species)
            .Add(NetStrings::fishingRecordsStringValues, std::vector<std::string>{name})
            .Add(NetStrings::fishingRecordsLongValues, std::vector<std::int64_t>{BrindleTime::Get().AddDays(-1).ticks})
            .Add(NetStrings::fishingRecordsDoubleValues + std::string("0"), 2.5);
    };
    Hear(records(herring, "Ann").Add(NetStrings::personalRecord, 1.5));
    const std::string ann = Reads("Lists/Main/List");
    EXPECT_THAT(ann, AllOf(HasSubstr("1. Ann"), HasSubstr("2.50")));
    EXPECT_THAT(Reads("Lists/Main/Own"), HasSubstr("1.50"));
    Hear(Message("FgmR")
             .Add(NetStrings::Success, true)
             .Add(NetStrings::InventoryKey, std::vector<std::int32_t>{herring, kingfish})
             .Add(NetStrings::personalRecord, std::vector<std::int32_t>{5, 0}));
    const std::string list = "Lists/Side/Species/Window/Content/Row ";
    EXPECT_FALSE(IsSeen(list + "1/Crown"));
    EXPECT_TRUE(IsSeen(list + "2/Crown"));

    TapOn(list + "2/Choose");
    EXPECT_THAT(Sent(), HasSubstr(fmt::format("'FFTR' IK={}", kingfish)));
    Hear(Message("FFTR").Add(NetStrings::Success, false));
    EXPECT_EQ(Says("Lists/Main/Nothing"), Text("ERROR_LOADING_RESULTS")) << "and nothing is loading any longer";
    Hear(records(herring, "Cid"));  // for the species selected before
    EXPECT_THAT(Reads("Lists/Main/List"), Not(HasSubstr("Cid")));
    Hear(records(kingfish, "Ben"));
    EXPECT_THAT(Reads("Lists/Main/List"), HasSubstr("1. Ben"));
    EXPECT_FALSE(IsSeen("Lists/Main/Own"));
    TapOn(list + "1/Choose");
    EXPECT_EQ(Sent(), "") << "the list is recent enough";
    EXPECT_THAT(Reads("Lists/Main/List"), HasSubstr("1. Cid"));
}

// Fish that count for the cup stay there.
TEST_F(FishingCups, ACatchShowsItsRank) {
    using enum BlockType;
    me->SetFishingTournamentData(RulesOf(FishingTournamentRule::TournamentBabyCup),
                                 (BrindleTime::Get() + TimeSpan::FromSeconds(600)).ticks);
    const std::string fish = "Fish caught | Take the fish | Herring - Tiny | 1.50 lbs | +10 XP | ",
                      usual = fish +
                              "Personal record: 2.50 lbs / World record: 3.50 lbs | This doesn't count for your "
                              "cup. These do: ";
    const struct {
        BlockType caught;
        bool isForCup, isOwnRecord;
        int place;
        std::string reads;
    } cases[] = {
        {FishHerringTiny, false, false, -1, usual},
        {FishHerringTiny, false, true, 4,
         fish + "5th of all time / Personal record: 1.50 lbs / World record: 3.50 lbs | This doesn't count for "
                "your cup. These do: "},
        {FishHerringTiny, true, true, 0,
         "Fish caught | For the cup! | Herring - Tiny | 1.50 lbs | +10 XP | Personal record: 1.50 lbs / "
         "World record: 1.50 lbs | It counts for your cup! / Points: 45 (+15) | Standing: 3rd"},
        {FishingIngredientBoot, false, false, -1, ""},  // followed by a random tip
        {FishHerringTiny, false, false, -1, usual}};
    for (const auto& [caught, isForCup, isOwnRecord, place, reads] : cases) {
        Changes();
        Hear(Message("MGC")
                 .Add(NetStrings::MiniGameType, MiniGameType::Fishing)
                 .Add(InventoryKey(caught))
                 .Add(NetStrings::Amount, 1.5)
                 .Add(NetStrings::ExperienceTotal, 10)
                 .Add(NetStrings::newPersonalRecord, isOwnRecord)
                 .Add(NetStrings::newWorldRecord, place)
                 .Add(NetStrings::personalRecord, isOwnRecord ? 1.5 : 2.5)
                 .Add(NetStrings::worldRecord, place == 0 ? 1.5 : 3.5)
                 .AddIf(isForCup, NetStrings::fishQualifiesForTournament, true)
                 .AddIf(isForCup, NetStrings::fishingTournamentStanding, 2)
                 .AddIf(isForCup, NetStrings::fishingTournamentTotalWeight, 4.5),
             1);
        if (!reads.empty()) {
            EXPECT_EQ(Reads(), reads);
        }
        EXPECT_EQ(IsSeen("Catch/Badge"), isOwnRecord);
        EXPECT_EQ(IsSeen("Cup/Trophy"), isForCup);
        EXPECT_EQ(Changes().find(NameOf(caught)) == std::string::npos, isForCup);
        TapOn("PositiveButton");
        EXPECT_EQ(Top(), Screen::GameplayUI);
    }
}
