// How two players agree on a match with a stake, and everything that can go wrong.
#include "localserver/answers/CardMatches.h"
#include "model/data/CardConfigData.h"
#include "model/requests/SocialRequests.h"
#include "tests/server/CardPlayers.h"
#include "tests/support/Lowered.h"

using Action = MultiplayerMinigameAction;
using Type = MultiplayerMinigameType;

namespace {
class CardChallengesTest : public CardPlayers {
protected:
    void Say(TestClient& from, const TestClient& to, const char* id, Action action, Type type = Type::None,
             int stake = 0) {
        from.Ask({Message(id)
                      .Add(NetStrings::multiplayerMiniGameAction, action)
                      .Add(NetStrings::multiplayerMiniGameType, type)
                      .Add(NetStrings::wager, stake)
                      .Add("TuID", to.playerId)});
    }
    // The actions in the messages that a client has received.
    std::vector<int> Heard(TestClient& client) {
        std::vector<int> steps;
        for (const BSONObject& message : client.Ask())
            if (const std::string id = message["ID"].stringValue(); id == "MpChR" || id == "MpMR") {
                steps.push_back(message[NetStrings::multiplayerMiniGameAction].int32Value());
                last = message;
            }
        return steps;
    }
    void Meet() {
        Say(ann, ben, "MpChR", Action::ChallengeRequest, Type::CardGameBasic);
        Heard(ben);
        Say(ben, ann, "MpChR", Action::AcceptChallengeRequest);
        Heard(ann);
    }
    // Gives another player Ann's cards, and brings them to the same world.
    void Join(TestClient& other) {
        other.LogIn();
        other.Enter("MEADOW");
        other.Ask({Message("RtP")});
        Record(other).cardCollection = Record(ann).cardCollection;
        Record(other).basicDeck = Record(ann).basicDeck;
        Record(other).GenerateMultiplayerMinigameStatistics();
    }
    bool IsAsked(TestClient& from, TestClient& to) {
        Say(from, to, "MpChR", Action::ChallengeRequest, Type::CardGameBasic);
        const std::vector<int> heard = Heard(to);
        Say(from, to, "MpChR", Action::CancelChallenge);
        Heard(to);
        return heard == std::vector{int(Action::ChallengeRequest)};
    }
    BSONObject last;
};
}  // namespace

TEST_F(CardChallengesTest, BothAgreeOnGameAndStake) {
    Record(ann).bc = Record(ben).bc = 50;
    Say(ann, ben, "MpChR", Action::ChallengeRequest, Type::CardGameBasic);
    EXPECT_THAT(Heard(ben), testing::ElementsAre(int(Action::ChallengeRequest)));
    Say(ben, ann, "MpChR", Action::AcceptChallengeRequest);
    const BSONObject rules = ann.Await("MpChR");
    EXPECT_THAT(rules[NetStrings::intList1].int32ListValue(), testing::ElementsAre(10, 50));
    EXPECT_EQ(ann.Await("MpChR")["TuID"].stringValue(), ben.playerId);
    Say(ann, ben, "MpMR", Action::GameRequest, Type::CardGameBasic, 10);
    EXPECT_THAT(Heard(ben), testing::ElementsAre(int(Action::GameRequest)));
    EXPECT_EQ(last[NetStrings::wager].int32Value(), 10);
    EXPECT_FALSE(CardMatches::IsPlaying(*server.server, ann.playerId));
    Say(ben, ann, "MpMR", Action::AcceptGameRequest, Type::CardGameBasic, 10);
    EXPECT_TRUE(CardMatches::IsPlaying(*server.server, ann.playerId));
    ben.Ask({Message("MpMG").Add(NetStrings::multiplayerMiniGameAction, Action::ReadyToPlay)});
    ann.Ask({Message("MpMG").Add(NetStrings::multiplayerMiniGameAction, Action::ReadyToPlay)});
    ann.Ask({Message("MpMG").Add(NetStrings::multiplayerMiniGameAction, Action::CancelAll)});  // she gives up
    EXPECT_EQ(Record(ann).bc, 40);
    EXPECT_EQ(Record(ben).bc, 59);  // one coin is the fee
    EXPECT_TRUE(IsAsked(ben, ann)) << "a new challenge";
    const Lowered patience{Limits::longestSilenceOfDevice, 0.0};
    EXPECT_FALSE(IsAsked(ben, ann)) << "her device is asleep";
}

TEST_F(CardChallengesTest, NobodyIsBoundToTermsTheyDidNotSee) {
    Record(ann).bc = Record(ben).bc = 1000;
    const struct {
        Type type;
        int stake;
        bool changes;
    } cases[] = {{Type::CardGameBasic, 500, false},    // another stake
                 {Type::CardGameAdvanced, 10, false},  // another game
                 {Type::CardGameBasic, 10, true}};     // the challenger has changed the terms in the meantime
    for (const auto& [type, stake, changes] : cases) {
        Meet();
        Say(ann, ben, "MpMR", Action::GameRequest, Type::CardGameBasic, 10);
        if (changes) Say(ann, ben, "MpChR", Action::UpdateChallenge, Type::CardGameBasic, 50);
        Heard(ben);
        Heard(ann);
        Say(ben, ann, "MpMR", Action::AcceptGameRequest, type, stake);
        EXPECT_FALSE(CardMatches::IsPlaying(*server.server, ann.playerId));
        EXPECT_THAT(Heard(ann), testing::ElementsAre(int(Action::AcceptGameRequest)));
        EXPECT_FALSE(last["S"].boolValue());
    }
}

TEST_F(CardChallengesTest, OnlyAffordableAndValidStakesAreOffered) {
    Record(ann).bc = 1000;
    Record(ben).bc = 20;
    Meet();
    for (const int stake : {50, 7, -10}) {
        Say(ann, ben, "MpMR", Action::GameRequest, Type::CardGameBasic, stake);
        EXPECT_TRUE(Heard(ben).empty()) << stake;
    }
}

// A refusal closes the window on the other client, and would end a match that has begun.
TEST_F(CardChallengesTest, RefusalsAreOnlySentAfterBothHaveAgreedToTalk) {
    Say(ann, ben, "MpChR", Action::ChallengeRequest, Type::CardGameBasic);
    Heard(ben);
    Say(ann, ben, "MpMR", Action::AcceptGameRequest, Type::CardGameBasic);
    EXPECT_THAT(Heard(ben), testing::ElementsAre());

    Say(ben, ann, "MpChR", Action::ChallengeRequest, Type::CardGameBasic);
    CardMatches::Arrange(*server.server, ben.playerId, "cid", Type::CardGameBasic);
    Say(ann, ben, "MpChR", Action::AcceptChallengeRequest);
    Say(ann, ben, "MpMR", Action::AcceptGameRequest, Type::CardGameBasic);
    EXPECT_THAT(Heard(ben), testing::Not(testing::Contains(int(Action::AcceptGameRequest)))) << "he is already playing";
}

TEST_F(CardChallengesTest, CancellingAChallengeIsReportedOnce) {
    Meet();
    Say(ben, ann, "MpChR", Action::CancelChallenge);
    EXPECT_THAT(Heard(ann), testing::ElementsAre(int(Action::CancelChallenge)));
    Say(ann, ben, "MpChR", Action::CancelChallenge);  // clients answer like this
    EXPECT_TRUE(Heard(ben).empty());
    Meet();
    ben.Ask({Message("LW")});
    EXPECT_THAT(Heard(ann), testing::ElementsAre(int(Action::CancelChallenge)));
    Say(ann, ben, "MpChR", Action::ChallengeRequest, Type::CardGameBasic);
    EXPECT_THAT(Heard(ann), testing::ElementsAre());
}

TEST_F(CardChallengesTest, TwoWhoChallengeEachOtherAtTheSameTimeMeet) {
    Say(ann, ben, "MpChR", Action::ChallengeRequest, Type::CardGameBasic);
    Say(ben, ann, "MpChR", Action::ChallengeRequest, Type::CardGameBasic);
    Heard(ben);
    Say(ben, ann, "MpChR", Action::AcceptChallengeRequest);
    EXPECT_THAT(Heard(ann),
                testing::ElementsAre(int(Action::ChallengeRequestReply), int(Action::AcceptChallengeRequest)));
}

TEST_F(CardChallengesTest, AgreeingWithOneChallengerCancelsTheOthers) {
    TestClient cid{server, "cid"};
    Join(cid);
    Say(cid, ann, "MpChR", Action::ChallengeRequest, Type::CardGameBasic);
    ASSERT_THAT(Heard(ann), testing::ElementsAre(int(Action::ChallengeRequest)));
    Meet();
    EXPECT_THAT(Heard(cid), testing::ElementsAre(int(Action::CancelChallenge)));
    const BSONObject answer = cid.Ask(Message("MpChR")
                                          .Add(NetStrings::multiplayerMiniGameAction, Action::ChallengeRequest)
                                          .Add(NetStrings::multiplayerMiniGameType, Type::CardGameBasic)
                                          .Add("TuID", ann.playerId),
                                      "MpChR");
    EXPECT_FALSE(answer.ContainsKey("S"));  // she is busy
}

TEST_F(CardChallengesTest, OnlyFreePlayersAreChallenged) {
    TestClient cid{server, "cid"};
    Join(cid);
    Session& session = *server.server->FindSession(ben.playerId);
    EXPECT_TRUE(IsAsked(ann, ben));
    for (const auto sign : {StatusIconType::InMenus, StatusIconType::Typing, StatusIconType::Trading}) {
        session.statusIcon = int(sign);
        EXPECT_EQ(IsAsked(ann, ben), sign != StatusIconType::Trading);
    }
    session.statusIcon = 0;
    CardMatches::Arrange(*server.server, cid.playerId, ben.playerId, Type::CardGameBasic);
    Heard(ben);
    EXPECT_FALSE(IsAsked(ann, ben)) << "he is playing";
    ben.Ask({Message("MpMG").Add(NetStrings::multiplayerMiniGameAction, Action::CancelAll)});
    EXPECT_TRUE(IsAsked(ann, ben));
    Meet();
    Say(ben, ann, "MpMR", Action::GameRequest, Type::CardGameBasic);
    EXPECT_THAT(Heard(ann), testing::ElementsAre()) << "only the challenger chooses the game";
    EXPECT_FALSE(IsAsked(cid, ben)) << "he is talking with Ann";
    ben.Ask({Message("LW")});
    ben.Enter("MEADOW");
    ben.Ask({Message("RtP")});
    EXPECT_TRUE(IsAsked(cid, ben)) << "he is free again";
}

TEST_F(CardChallengesTest, ANewChallengeCancelsThePreviousOne) {
    TestClient cid{server, "cid"};
    Join(cid);
    Say(ann, ben, "MpChR", Action::ChallengeRequest, Type::CardGameBasic);
    Say(ann, cid, "MpChR", Action::ChallengeRequest, Type::CardGameBasic);
    EXPECT_THAT(Heard(ben), testing::ElementsAre(int(Action::ChallengeRequest), int(Action::CancelChallenge)));
    Say(ben, cid, "MpChR", Action::ChallengeRequest, Type::CardGameBasic);
    Say(cid, ann, "MpChR", Action::AcceptChallengeRequest);
    EXPECT_THAT(Heard(ben), testing::ElementsAre(int(Action::CancelChallenge)));
}
