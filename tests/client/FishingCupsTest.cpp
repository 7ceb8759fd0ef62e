// The fishing cups: a ticket is paid once and counts for its minutes, and the prize is given once.
#include "features/fishing/Cups.h"
#include "model/config/rules/Minigames.h"
#include "model/config/text/TextManager.h"
#include "model/config/text/ValueNames.h"
#include "model/data/FishingTournamentRules.h"
#include "model/player/InventoryDataFactory.h"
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
                 .Add(NetStrings::fishingTournamentDurations, minutes));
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

TEST_F(FishingCups, ATicketIsPaidOnceAndEndsWithItsMinutes) {
    me->bc = 7;
    OpenCup(1);
    for (const bool isDone : {false, true}) {
        TapOn("Bottom/Buy");
        ASSERT_EQ(Top(), Screen::BuyTicketUI);
        EXPECT_EQ(Says("PositiveButton/PositiveText"), "5");
        TapOn("PositiveButton");
        EXPECT_THAT(Sent(), AllOf(HasSubstr("'FtJ'"), HasSubstr("Ftt=0")));
        Hear(Ticket(isDone), 0.8f);
        EXPECT_EQ(me->bc, isDone ? 2 : 7);
        EXPECT_EQ(me->IsPlayerCompetingInAFishingTournament(), isDone);
        if (isDone) break;
        TapOn("PositiveButton");
        if (Top() == Screen::BuyTicketUI) TapOn("NegativeButton");
    }
    CloseAll();
    OpenCup(1);
    EXPECT_FALSE(IsSeen("Bottom/Buy")) << "it still runs";
    TapOn("Lists/Main/Back");
    OpenCup(2);
    EXPECT_FALSE(IsSeen("Bottom/Buy")) << "one cup a week";
    EXPECT_THAT(Says("Bottom/Info"), HasSubstr(TextManager::GetFishingCupName(FishingTournamentType::BabyCup)));
    CloseAll();
    Sent();

    BrindleTime::SetTimeOffset(DateTime::FromDate(2025, 1, 24, 8, 11), 0, 0);
    StaticPlayer::OnTournamentTicketExpired();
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
    EXPECT_THAT(Says("Result/Best"), HasSubstr(Text("TOURNAMENT_YOUR_BEST_SCORE")));
    TapOn("PositiveButton");
    ASSERT_EQ(Top(), Screen::BuyTicketUI) << "another try in the same cup";
    TapOn("PositiveButton");
    EXPECT_THAT(Sent(), Not(HasSubstr("'FtJ'"))) << "two coins are too few";
}

TEST_F(FishingCups, APrizeIsGivenOnce) {
    const InventoryKey trophy(FishingTournamentRules::GetTrophy(FishingTournamentType::BabyCup, 0));
    me->SetFishingTournamentClaimPending(FishingTournamentType::BabyCup);
    me->gems = 0;
    BrindleTime::SetTimeOffset(DateTime::FromDate(2025, 1, 28, 8), 0, 0);  // they are over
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
        EXPECT_EQ(Top() == Screen::TournamentPrizeClaimUI, isDone);
        CloseAll();
    }
    ControllerHelper::rootUI->Open(Screen::FishingTournamentUI);
    Run(0.6f);
    EXPECT_THAT(Sent(), Not(HasSubstr("'FtCP'")));
    Hear(Message("FtCP").Add(NetStrings::Success, true), 0.6f);  // to one that was asked twice
    EXPECT_EQ(Top(), Screen::FishingTournamentUI);
    EXPECT_EQ(me->gems, 1000);
}
