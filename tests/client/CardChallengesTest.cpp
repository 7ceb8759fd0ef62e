// How two players agree on a card match, and how a season's matches and its end change the record.
#include "client/ui/widgets/DropDown.h"
#include "features/cards/CardMatch.h"
#include "features/cards/Cards.h"
#include "features/chat/Chat.h"
#include "model/config/csv/Tables.h"
#include "model/config/text/TextManager.h"
#include "model/data/CardCrafting.h"
#include "model/data/CardSeasonData.h"
#include "model/transport/BrindleTime.h"
#include "model/world/CollectableData.h"
#include "tests/client/RoomStage.h"

using Action = MultiplayerMinigameAction;
using Type = MultiplayerMinigameType;
using testing::AllOf;
using testing::HasSubstr;
using testing::Not;

namespace {
class CardChallengesStage : public RoomStage {
protected:
    CardChallengesStage() {
        ConfigData::InitConfigData();
        EnterRoom();
        for (int card = 1; card < 60 && !me->IsCardDeckComplete(CardDeckType::Basic); card++) {
            const CollectionCardData each{CardVariant::None, 1, Card(card)};
            me->AddCardToCollection(each, 1);
            me->AddCardToDeck(each, CardDeckType::Basic);
        }
        me->bc = 50;
        for (const char* id : {"ben", "cid"}) {
            Arrive(id);
            NetworkPlayers::GetNetworkPlayerData(id)->cardGameBasicDeckValue = 20;
        }
        Sent();
    }
    static Message Step(const char* id, Action action) {
        return Message(id).Add(NetStrings::multiplayerMiniGameAction, action);
    }
    static Message Terms(Message message, int wager) {
        return message.Add(NetStrings::multiplayerMiniGameType, Type::CardGameBasic)
            .Add(NetStrings::wager, wager)
            .Add(NetStrings::commission, 5)
            .Add(NetStrings::intList1, std::vector<std::int32_t>{10, 100})
            .Add(NetStrings::intList2, std::vector<std::int32_t>{10});
    }
    static std::string Cancelled(const char* id) {
        return fmt::format("MpMGa={} TuID='{}'", int(Action::CancelChallenge), id);
    }
    static std::string Accepted(const char* id) {
        return fmt::format("MpMGa={} TuID='{}'", int(Action::AcceptChallengeRequest), id);
    }
    static bool MayAgree() {
        Run(0.1f);
        return IsAwake("PositiveButton");
    }
};
}  // namespace

TEST_F(CardChallengesStage, TheChallengerChoosesTheTerms) {
    me->cardGameSkillLevel = 4800;  // the highest rank
    Hear(Step("MpChR", Action::ChallengeRequest).Add("U", "cid"));
    CardChallenges::Challenge("ben");
    EXPECT_THAT(Sent(), AllOf(HasSubstr("TuID='ben'"), HasSubstr(Cancelled("cid")))) << "Cid's challenge is declined";
    Hear(Terms(Step("MpChR", Action::ChallengeRequestReply).Add(NetStrings::Success, true).Add("TuID", "ben"), 0), 1);
    ASSERT_EQ(Top(), Screen::CardChallengePopupUI);
    EXPECT_EQ(Says("Players/Own/Crest/Tier"), "1");
    EXPECT_FALSE(MayAgree()) << "Ben hasn't accepted the challenge yet";
    Hear(Step("MpChR", Action::AcceptChallengeRequest).Add(NetStrings::Success, true).Add("TuID", "ben"));
    EXPECT_TRUE(MayAgree());

    const auto stake = [](int choice) { Piece("Choice/Stake")->GetComponent<DropDown>()->chosen.Call(choice); };
    stake(2);
    EXPECT_THAT(Sent(), HasSubstr("100"));
    EXPECT_FALSE(MayAgree());
    EXPECT_EQ(Says("Info"), Text("CARD_GAME_WAGER_CANT_AFFORD_SELF"));
    me->bc = 200;
    stake(2);
    EXPECT_FALSE(MayAgree());
    EXPECT_EQ(Says("Info"), Text("CARD_GAME_WAGER_CANT_AFFORD_OPPONENT"));
    stake(1);
    EXPECT_TRUE(MayAgree());
    Sent();

    TapOn("PositiveButton");
    stake(1);
    EXPECT_TRUE(MayAgree()) << "the new terms can be offered";
    Sent();
    for (const bool isLast : {false, true}) {
        TapOn("PositiveButton");
        EXPECT_THAT(Sent(), AllOf(HasSubstr("'MpMR'"), HasSubstr("TuID='ben'")));
        EXPECT_FALSE(MayAgree()) << "he has to answer first";
        if (isLast) break;
        Hear(Step("MpMR", Action::GameRequestReply).Add(NetStrings::Success, false).Add("TuID", "ben"), 0.6f);
        TapOn("PositiveButton");  // closes the popup
        EXPECT_TRUE(MayAgree());
    }
    Hear(Step("MpChR", Action::CancelChallenge).Add("U", "ben"), 1);
    EXPECT_EQ(Top(), Screen::GameplayUI);
    EXPECT_THAT(Sent(), Not(HasSubstr("'MpChR'"))) << "he cancelled it himself";
}

TEST_F(CardChallengesStage, AChallengedPlayerOnlyAgreesToVisibleTerms) {
    for (const char* id : {"ben", "cid"}) Hear(Step("MpChR", Action::ChallengeRequest).Add("U", id));
    EXPECT_EQ(Sent(), "");
    CardChallenges::Challenge("ben");  // this accepts Ben's challenge
    Run(1);
    ASSERT_EQ(Top(), Screen::CardChallengePopupUI);
    const std::string answers = Sent();
    EXPECT_THAT(answers, HasSubstr(Accepted("ben")));
    EXPECT_THAT(answers, HasSubstr(Cancelled("cid")));
    EXPECT_FALSE(IsSeen("Choice"));
    Hear(Terms(Step("MpChR", Action::AcceptChallengeRequest).Add(NetStrings::Success, true).Add("TuID", "me"), 0));
    EXPECT_FALSE(MayAgree());
    Hear(Terms(Step("MpMR", Action::GameRequest).Add("U", "ben"), 10));
    EXPECT_FALSE(MayAgree()) << "the button is disabled for a moment, in case a tap was meant for something else";
    Run(2.5f);
    EXPECT_TRUE(MayAgree());
    EXPECT_EQ(
        Reads(),
        "A match of cards | Ready | Decline | Novice | Power: 34 | ben | Novice | Power: 20 | Basic game - Stake: "
        "10 byte coins | The winner gets 19 (the house keeps 5 %) | Your opponent is ready. Are you?");
    for (const int wager : {10, 0}) {
        Hear(Terms(Step("MpChR", Action::UpdateChallenge).Add("U", "ben"), wager));
        EXPECT_FALSE(MayAgree()) << "he is still choosing";
        EXPECT_THAT(Says("Rules"), HasSubstr(wager == 0 ? Text("CARD_GAME_FREE") : "10"));
    }
    Hear(Terms(Step("MpMR", Action::GameRequest).Add("U", "ben"), 10));
    me->bc = 9;
    Hear(Terms(Step("MpMR", Action::GameRequest).Add("U", "ben"), 10));
    EXPECT_FALSE(MayAgree()) << "one coin is missing";
    me->bc = 10;
    Hear(Terms(Step("MpMR", Action::GameRequest).Add("U", "ben"), 10), 2.5f);
    TapOn("PositiveButton");
    EXPECT_THAT(Sent(),
                AllOf(HasSubstr(fmt::format("MpMGa={} ", int(Action::AcceptGameRequest))), HasSubstr("wager=10")));
    EXPECT_FALSE(MayAgree());

    // The server doesn't repeat the terms: both are ready, and the match begins.
    Hear(Step("MpMG", Action::ReadyToPlay)
             .Add(NetStrings::multiplayerMiniGameType, Type::CardGameBasic)
             .Add(NetStrings::multiplayerMiniGamePlayers, std::vector<std::string>{"me", "ben"})
             .Add(NetStrings::multiplayerMiniGameTurnID, "ben"),
         1);
    ASSERT_TRUE(CardMatches::Current() && CardMatches::Current()->status);
    EXPECT_TRUE(CardMatches::Current()->opponent.looks) << "the opponent's looks are known";
    CardMatches::Leave();
    Run(1);

    Hear(Step("MpChR", Action::ChallengeRequest).Add("U", "ben"));
    CardChallenges::Challenge("ben");
    Run(1);
    Sent();
    TapOn("NegativeButton");
    EXPECT_THAT(Sent(), HasSubstr(Cancelled("ben")));
    Run(1);
    Hear(Step("MpChR", Action::ChallengeRequest).Add("U", "cid"));
    EXPECT_EQ(Sent(), "") << "now somebody else can send a challenge";
    Run(11);
    EXPECT_THAT(Sent(), HasSubstr("TuID='cid'")) << "it wasn't answered in time";
}

TEST_F(CardChallengesStage, MutualChallengesAreAcceptedAndWithoutADeckRefused) {
    CardChallenges::Challenge("ben");
    Sent();
    Hear(Step("MpChR", Action::ChallengeRequest).Add("U", "ben"), 1);
    EXPECT_THAT(Sent(), HasSubstr(Accepted("ben")));
    ASSERT_EQ(Top(), Screen::CardChallengePopupUI);
    Hear(Step("MpChR", Action::ChallengeRequest).Add("U", "cid"));
    EXPECT_THAT(Sent(), HasSubstr(Cancelled("cid"))) << "only one at a time";
    Hear(Step("MpChR", Action::CancelChallenge).Add("U", "cid"));
    EXPECT_EQ(Top(), Screen::CardChallengePopupUI) << "this was somebody else's challenge";
    CloseAll();
    Sent();

    Hear(Step("MpChR", Action::ChallengeRequest).Add("U", "ben"));
    me->basicDeck.clear();
    CardChallenges::Challenge("ben");
    EXPECT_THAT(Sent(), HasSubstr(Cancelled("ben")));
    Run(0.6f);
    EXPECT_EQ(Top(), Screen::BluePopupUI) << "a popup gives the reason";
}

TEST_F(CardChallengesStage, AChallengeWithoutAnAnswerExpiresForBoth) {
    CardChallenges::Challenge("ben");
    EXPECT_THAT(Notes(), testing::Contains(Text("CHALLENGE_SENT", {NetworkPlayers::GetNameWithId("ben", false)})));
    Hear(Step("MpChR", Action::CancelChallenge).Add("U", "ben"));
    const BaseMenuUI* news = ControllerHelper::rootUI->GetMenufromCache(Screen::InfoPopupUI);
    ASSERT_TRUE(news && news->node->IsActive()) << "even if the answer arrives at once";
    EXPECT_THAT(Reads(*news->node), HasSubstr(Text("CHALLENGE_UNANSWERED")));

    Hear(Step("MpChR", Action::ChallengeRequest).Add("U", "cid"), 9);
    EXPECT_THAT(Sent(), Not(HasSubstr(Cancelled("cid"))));
    Run(2);
    EXPECT_THAT(Sent(), HasSubstr(Cancelled("cid"))) << "Cid is told that there is no answer";
}

TEST_F(CardChallengesStage, ChallengesThatCannotBeAcceptedAreDeclined) {
    const Message cidAsks = Step("MpChR", Action::ChallengeRequest).Add("U", "cid");
    ChatUI::Mute("cid", "cid", true);
    Hear(cidAsks);
    EXPECT_THAT(Sent(), HasSubstr(Cancelled("cid")));
    ChatUI::Mute("cid", "cid", false);

    // The challenge may have ended before it is accepted.
    Hear(Step("MpChR", Action::ChallengeRequest).Add("U", "ben"));
    CardChallenges::Challenge("ben");
    Run(1);
    ASSERT_EQ(Top(), Screen::CardChallengePopupUI);
    Hear(Step("MpChR", Action::AcceptChallengeRequest).Add(NetStrings::Success, false).Add("TuID", "ben"), 1);
    EXPECT_EQ(Top(), Screen::GameplayUI);
    Sent();

    Hear(cidAsks);
    Hear(Message("MpMMR")
             .Add(NetStrings::Success, true)
             .Add(NetStrings::multiplayerMiniGameType, Type::CardGameTournament)
             .Add("TuID", "ben"));
    EXPECT_THAT(Sent(), HasSubstr(Cancelled("cid"))) << "a match is about to begin";
    Hear(Step("MpMG", Action::CancelAll), 1);
    Sent();
    Hear(cidAsks);
    EXPECT_EQ(Sent(), "") << "the match is over, and he can ask again";

    Leave();
    EnterRoom();
    Arrive("cid");
    CardChallenges::Challenge("cid");
    EXPECT_THAT(Sent(), Not(HasSubstr(Accepted("cid")))) << "the challenge was in another world";
}

TEST_F(CardChallengesStage, ASeasonCountsEachMatchAndGivesItsPrizesOnce) {
    BrindleTime::SetTimeOffset(DateTime::FromDate(2026, 12, 1, 8), 0, 0);
    me->cardSeasonStartTimestamp = CardSeasonData::GetCurrentSeasonStartTimeTicks();
    me->cardSeasonRating = 500;
    me->cardSeasonWinStreak = 2;
    const struct {
        int points, bonus, rating, streak;
    } matches[] = {{20, 5, 525, 3}, {20, 0, 545, 4}, {-10, 0, 535, 0}};
    for (const auto& [points, bonus, rating, streak] : matches) {
        Hear(Message("CGER").Add(NetStrings::cardSeasonRating, points).Add(NetStrings::cardSeasonWinStreak, bonus));
        EXPECT_EQ(me->cardSeasonRating, rating);
        EXPECT_EQ(me->cardSeasonWinStreak, streak);
    }
    BSONObject prizes;
    prizes.Set("C0", CollectableData(soil.blockType, 5, soil.itemType).GetAsBSON());
    prizes.Set("C1", CollectableData(bricks.blockType, 2, bricks.itemType).GetAsBSON());
    prizes.Set(NetStrings::Count, 2);
    Changes();
    Hear(Message("CSCR").Add(NetStrings::Success, false).Add(NetStrings::InventoryFULL, true), 0.6f);
    EXPECT_EQ(Changes(), "");
    CloseAll();
    Hear(Message("CSCR").Add(NetStrings::Success, true).Add(NetStrings::CollectableDataList, prizes), 0.6f);
    EXPECT_EQ(me->GetCount(soil), 5);
    EXPECT_EQ(me->GetCount(bricks), 2);
    EXPECT_EQ(me->cardSeasonRating, 0);
    BrindleTime::SetTimeOffset(DateTime::UtcNow(), 0, 0);
}
