// Card matches as two clients see them, from the search to the end, including every way to leave.
#include "localserver/Runs.h"
#include "localserver/answers/CardMatches.h"
#include "model/config/text/TextManager.h"
#include "model/data/CardConfigData.h"
#include "model/data/CardCrafting.h"
#include "model/data/CardDealer.h"
#include "model/data/CardSeasonData.h"
#include "model/transport/BrindleTime.h"
#include "tests/server/CardPlayers.h"

using Action = MultiplayerMinigameAction;
using Reason = MultiplayerMinigameExitReason;
using Type = MultiplayerMinigameType;

namespace {
class CardMatchesTest : public CardPlayers {
protected:
    static Message Search(Type type) { return Message("MpMMR").Add(NetStrings::multiplayerMiniGameType, type); }
    static Message Step(const char* id, Action action) {
        return Message(id).Add(NetStrings::multiplayerMiniGameAction, action);
    }
    BSONObject AwaitStep(TestClient& client, const char* id, Action action) {
        for (;;) {
            const BSONObject message = client.Await(id);
            if (message[NetStrings::multiplayerMiniGameAction].int32Value() == int(action)) return message;
        }
    }

    // A client's own view of the match. Both views must stay the same.
    struct View {
        std::optional<MultiplayerCardGameStatus> status;
        int refused = 0;
        std::string winner;
        int othersBack = 0;
        std::vector<std::string> others;  // ids of all other messages
        void Take(const TestClient& client, const BSONObject& message) {
            const std::string id = message["ID"].stringValue();
            if (id == "MpMG" &&
                message[NetStrings::multiplayerMiniGameAction].int32Value() == int(Action::ReadyToPlay)) {
                const auto players = message[NetStrings::multiplayerMiniGamePlayers].stringListValue();
                const auto indexOf = [&](const std::string& player) { return players[0] == player ? 0 : 1; };
                status.emplace(
                    Type(message[NetStrings::multiplayerMiniGameType].int32Value()), std::array{players[0], players[1]},
                    indexOf(message[NetStrings::multiplayerMiniGameTurnID].stringValue()), indexOf(client.playerId));
                othersBack = message[NetStrings::cardBackType].int32Value();
                return;
            }
            if (id != "MpMCD" && id != "MpMDisc" && id != "MpMm" && id != "MpMt") return others.push_back(id);
            if (!message["S"].boolValue()) return void(refused++);
            const int player = status->IndexOf(message["U"].stringValue());
            std::vector<CollectionCardData> cards;
            if (const BSONValue* list = message.Find(NetStrings::cardList))
                for (const int card : list->int32ListValue())
                    cards.push_back(CardConfigData::IntToCollectionCardData(card));
            if (const BSONValue* amount = message.Find(NetStrings::Amount))
                cards.resize(std::size_t(amount->int32Value()));
            if (id == "MpMCD") status->Draw(player, cards);
            if (const BSONValue* spilled = message.Find(NetStrings::InventoryFULL))
                for (const int card : spilled->int32ListValue())
                    status->DiscardFromDeck(player, CardConfigData::IntToCollectionCardData(card));
            if (id == "MpMDisc")
                for (const auto& card : cards) status->DiscardFromHand(player, card);
            if (id == "MpMm") {
                EXPECT_TRUE(status->Add(status->ReadMove(message[NetStrings::multiplayerMiniGameMoveData], player)));
            }
            if (id == "MpMt") status->EndTurn();
            if (message.ContainsKey("Win")) winner = message["Win"].stringValue();
        }
    };
    void Listen(TestClient& client) {
        for (const BSONObject& message : client.Ask({})) (&client == &ann ? annsView : bensView).Take(client, message);
    }
    // Sends the request, and lets both clients take the answers.
    void Do(TestClient& client, const Message& request) {
        for (const BSONObject& message : client.Ask({request}))
            (&client == &ann ? annsView : bensView).Take(client, message);
        if (!isAnnAlone) Listen(&client == &ann ? *bens : ann);
    }
    void Begin(Type type) {
        ann.Ask({Search(type)});
        ben.Ask({Search(type)});
        GetReady();
    }
    void GetReady() {
        for (TestClient* client : {&ann, bens}) Do(*client, Step("MpMG", Action::ReadyToPlay));
        ASSERT_TRUE(annsView.status && bensView.status);
    }
    // The current player makes all possible moves and ends the turn.
    void PlayTurn() {
        const bool isAnn = annsView.status->mover == annsView.status->viewer;
        TestClient& client = isAnn ? ann : *bens;
        const View& view = isAnn ? annsView : bensView;
        for (;;) {
            const auto move = ChooseCardMove(*view.status);
            if (move.type == CardType::None || !annsView.winner.empty()) break;
            Do(client, Message("MpMm").Add(NetStrings::multiplayerMiniGameMoveData, view.status->WriteMove(move)));
        }
        if (annsView.winner.empty()) Do(client, Message("MpMt"));
    }
    void PlayToTheEnd() {
        for (int turn = 0; annsView.winner.empty(); turn++) {
            ASSERT_LT(turn, 100);
            PlayTurn();
            const auto &anns = *annsView.status, &bens = *bensView.status;
            for (std::size_t i = 0; i < anns.board.size(); i++) {
                ASSERT_EQ(anns.board[i].owner, bens.board[anns.board.size() - 1 - i].owner);
                ASSERT_EQ(anns.board[i].card, bens.board[anns.board.size() - 1 - i].card);
            }
        }
        EXPECT_EQ(annsView.winner, bensView.winner);
        EXPECT_EQ(annsView.refused + bensView.refused, 0);
    }

    // Ben's phone has lost its connection, and logs in again. The match is shown again once he is in a world.
    void ComeBack(const std::string& world = "MEADOW") {
        again = std::make_unique<TestClient>(server, ben);
        bens = again.get();
        bens->Enter(world);
        bensView = {};
    }

    std::unique_ptr<TestClient> again;
    TestClient* bens = &ben;
    View annsView, bensView;
    bool isAnnAlone = false;
};
}  // namespace

TEST_F(CardMatchesTest, TwoPlayersFinishAMatchAndARematch) {
    for (const Type type : {Type::CardGameBasic, Type::CardGameAdvanced}) {
        annsView = bensView = {};
        Begin(type);
        PlayToTheEnd();
        const int starter = annsView.status->starter;
        EXPECT_THAT(bensView.others, testing::Contains("LcGER"));

        // Both ask for a rematch at the same moment. This time the other player starts.
        annsView = bensView = {};
        const Message again = Step("MpMRe", Action::RematchRequest);
        ann.Send({again});
        ben.Send({again});
        while (!ann.HasReply() || !ben.HasReply()) server.Step(1);
        ann.TakeReply();
        ben.TakeReply();
        EXPECT_TRUE(CardMatches::IsPlaying(*server.server, ann.playerId));
        GetReady();
        EXPECT_EQ(annsView.status->starter, 1 - starter);
        PlayToTheEnd();
        ben.Ask({again});
        AwaitStep(ann, "MpMR", Action::GameRequest);  // both are asked again
    }
}

TEST_F(CardMatchesTest, ASearchFindsAnotherPlayerWhoWantsTheSameGame) {
    TestClient cid(server, "cid", "MEADOW");
    cid.Ask({Message("RtP")});
    Record(cid).basicDeck = Record(ann).basicDeck;
    Record(cid).GenerateMultiplayerMinigameStatistics();
    const auto finds = [&](TestClient& client, Type type) {
        const BSONObject answer = client.Ask(Search(type), "MpMMR");
        return answer.ContainsKey("TuID") ? server.names[answer["TuID"].stringValue()] : "";
    };
    for (int i = 0; i < 2; i++) EXPECT_EQ(finds(ann, Type::CardGameBasic), "") << "nobody else is there";
    EXPECT_EQ(finds(ben, Type::CardGameAdvanced), "");
    const auto found = [&](TestClient& client) { return server.names[client.Await("MpMMR")["TuID"].stringValue()]; };
    const auto searchesOn = [](TestClient& client) { return !client.Await("MpMMR").ContainsKey("TuID"); };
    for (const bool isLast : {false, true}) {
        EXPECT_EQ(finds(ben, Type::CardGameBasic), "") << "Ann has waited longer, and is asked first";
        EXPECT_EQ(found(ann), "ben");
        if (isLast) break;
        ben.Ask({Search(Type::None)});
        EXPECT_TRUE(searchesOn(ann)) << "Ben has just cancelled";
    }
    ann.Ask({Step("MpMG", Action::CancelAll)});  // she cancels at that very moment
    EXPECT_EQ(finds(cid, Type::CardGameBasic), "");
    EXPECT_EQ(found(ben), "cid") << "he has gone on searching";
    for (const bool isLast : {false, true}) {
        ben.Ask({Step("MpMG", Action::ReadyToPlay)});
        EXPECT_EQ(found(cid), "ben");
        if (isLast) break;
        cid.Ask({Step("MpMG", Action::CancelAll)});
        EXPECT_TRUE(searchesOn(ben)) << "the match hasn't begun yet";
        EXPECT_EQ(finds(cid, Type::CardGameBasic), "");
        EXPECT_EQ(found(ben), "cid");
    }
    EXPECT_EQ(finds(ann, Type::CardGameBasic), "") << "the others are already matched";
    ann.Ask({Message("LW")});
    ben.Ask({Step("MpMG", Action::CancelAll)});
    EXPECT_EQ(finds(ben, Type::CardGameBasic), "") << "Ann has left";
    ann.Enter("MEADOW");
    ann.Ask({Message("RtP")});
    EXPECT_NE(ann.Changes(Message("CgHoSbe").Add("BewF", !Record(ann).cardGameBodyExpressionsEnabled)), "");
}

TEST_F(CardMatchesTest, ASinglePlayerIsMatchedWithTheComputer) {
    isAnnAlone = true;
    EXPECT_FALSE(ann.Ask(Search(Type::CardGameAdvanced), "MpMMR").ContainsKey("TuID"));
    server.Pass(16);
    const BSONObject found = ann.Await("MpMMR");
    EXPECT_EQ(found["TuID"].stringValue(), MultiplayerMinigameUtility::aiOpponent) << "nobody else is searching";
    EXPECT_EQ(found[NetStrings::multiplayerMiniGameType].int32Value(), int(Type::CardGameAIAdvanced));
    Do(ann, Step("MpMG", Action::ReadyToPlay));
    for (int turn = 0; annsView.winner.empty(); turn++) {
        ASSERT_LT(turn, 100);
        ASSERT_EQ(annsView.status->mover, annsView.status->viewer);  // the computer has already made its moves
        PlayTurn();
    }
}

// Somebody who keeps searching without ever playing can't hold up others for long.
TEST_F(CardMatchesTest, AfterFailedMatchesTheComputerIsTheOpponent) {
    const auto hears = [&] {
        const BSONObject news = ann.Await("MpMMR");
        return news.ContainsKey("TuID") ? news["TuID"].stringValue() : "";
    };
    ann.Ask(Search(Type::CardGameBasic), "MpMMR");
    for (int i = 0; i < 3; i++) {
        ben.Ask({Search(Type::CardGameBasic)});
        EXPECT_EQ(hears(), ben.playerId);
        ann.Ask({Step("MpMG", Action::ReadyToPlay)});
        server.Pass(11);
        EXPECT_EQ(hears(), "") << "the search goes on";
    }
    EXPECT_EQ(hears(), MultiplayerMinigameUtility::aiOpponent);
}

// Only the sender is told about the refusal, and the match goes on.
TEST_F(CardMatchesTest, InvalidMovesAreRefused) {
    Begin(Type::CardGameBasic);
    const bool isAnn = annsView.status->mover == annsView.status->viewer;
    TestClient &mover = isAnn ? ann : ben, &waiting = isAnn ? ben : ann;
    const View& view = isAnn ? annsView : bensView;
    const auto move = ChooseCardMove(*view.status);
    const BSONObject good = view.status->WriteMove(move);
    const auto says = [](const BSONValue& data) {
        return Message("MpMm").Add(NetStrings::multiplayerMiniGameMoveData, data);
    };
    EXPECT_FALSE(waiting.Ask(says(good), "MpMm")["S"].boolValue());
    EXPECT_FALSE(waiting.Ask(Message("MpMt"), "MpMt")["S"].boolValue());
    for (const BSONValue& data : {BSONValue("text"), BSONValue(BSONObject()),
                                  BSONValue(view.status->WriteMove({0, CardType::Effect, move.card}))})
        EXPECT_FALSE(mover.Ask(says(data), "MpMm")["S"].boolValue());
    EXPECT_FALSE(mover.Ask(Message("MpMm"), "MpMm")["S"].boolValue());
    EXPECT_TRUE(mover.Ask(says(good), "MpMm")["S"].boolValue());
    annsView = bensView = {};
}

// A client that doesn't end its turn can't hold up the match forever, even if the players are in different worlds.
TEST_F(CardMatchesTest, ATurnEndsAfterATimeLimit) {
    ben.Enter("WOOD");
    ben.Ask({Message("RtP")});
    Begin(Type::CardGameBasic);
    const int mover = annsView.status->mover;
    const auto wait = [&](double seconds) {
        server.Pass(seconds);
        Listen(ann);
        Listen(ben);
    };
    wait(60);
    EXPECT_EQ(annsView.status->mover, mover);
    wait(20);
    EXPECT_EQ(annsView.status->mover, 1 - mover);
    EXPECT_EQ(bensView.status->mover, 1 - mover);
    EXPECT_EQ(annsView.status->turn, 2);
    wait(20);
    EXPECT_EQ(annsView.status->turn, 2) << "the next turn is just as long";
    wait(60);
    EXPECT_EQ(annsView.status->turn, 3);
}

TEST_F(CardMatchesTest, LeavingAMatchLosesIt) {
    struct Case {
        const char* how;
        std::function<void()> leave;
        Reason told;
    };
    const Case cases[] = {{"gives up", [&] { ben.Ask({Step("MpMG", Action::CancelAll)}); }, Reason::Forfeit},
                          {"leaves the world", [&] { ben.Ask({Message("LW")}); }, Reason::OpponentLeft}};
    for (const Case& each : cases) {
        annsView = bensView = {};
        Begin(Type::CardGameBasic);
        EXPECT_EQ(server.Changes(each.leave), "") << "there was no stake";
        const BSONObject told = AwaitStep(ann, "MpMG", Action::Cancel);
        EXPECT_EQ(told["U"].stringValue(), ben.playerId) << each.how;
        EXPECT_EQ(told[NetStrings::multiplayerMiniGameExitReason].int32Value(), int(each.told)) << each.how;
        EXPECT_FALSE(CardMatches::IsPlaying(*server.server, ann.playerId));
    }
}

TEST_F(CardMatchesTest, AMatchSurvivesALostConnection) {
    Record(ann).bc = Record(ben).bc = 100;
    CardMatches::Arrange(*server.server, ann.playerId, ben.playerId, Type::CardGameBasic, 10);
    GetReady();
    for (int i = 0; i < 4; i++) PlayTurn();
    for (int cut = 0; cut < 2; cut++) {
        const MultiplayerCardGameStatus before = *bensView.status;
        ComeBack(cut == 0 ? "MEADOW" : "WOOD");
        if (annsView.status->mover == annsView.status->viewer) PlayTurn();  // she doesn't have to wait for him
        const BSONObject found = bens->Ask(Message("RtP"), "MpMMR");
        EXPECT_EQ(found["TuID"].stringValue(), ann.playerId);
        bensView = {};
        Do(*bens, Step("MpMG", Action::ReadyToPlay));
        ASSERT_TRUE(bensView.status);
        EXPECT_GE(bensView.status->Moves().size(), before.Moves().size());
        EXPECT_EQ(bensView.status->Moves().size(), annsView.status->Moves().size());
        EXPECT_EQ(bensView.status->mover, annsView.status->mover);
    }
    PlayToTheEnd();
    EXPECT_EQ(std::max(Record(ann).bc, Record(ben).bc), 109);
    EXPECT_EQ(std::min(Record(ann).bc, Record(ben).bc), 90);
}

// The run can't be joined again, but the match can.
TEST_F(CardMatchesTest, AfterALostRunTheMatchGoesOnInAnotherWorld) {
    server.server->FindSession(ben.playerId)->Join(MakeRun(*server.server, WorldType::GeneratedMine, [](World&) {}));
    CardMatches::Arrange(*server.server, ann.playerId, ben.playerId, Type::CardGameBasic);
    GetReady();
    TestClient back(server, ben);
    const BSONObject way = back.Ask(Message("WREU").Add(NetStrings::WorldRandomEventGetAllActive, true), "TTjW");
    EXPECT_TRUE(way.ContainsKey("CwID"));
    back.Enter(way[NetStrings::WorldNameKey].stringValue());
    EXPECT_EQ(back.Ask(Message("RtP"), "MpMMR")["TuID"].stringValue(), ann.playerId);
}

// Even a player who is ahead loses by staying away.
TEST_F(CardMatchesTest, ALongAbsenceLosesTheMatch) {
    Record(ann).bc = Record(ben).bc = 100;
    CardMatches::Arrange(*server.server, ann.playerId, ben.playerId, Type::CardGameBasic, 10);
    GetReady();
    ComeBack();
    server.Pass(50);
    bens->Ask({Message("RtP")});
    Do(*bens, Step("MpMG", Action::ReadyToPlay));
    EXPECT_EQ(bensView.status->mover, annsView.status->mover);
    ComeBack();
    server.Pass(20);
    EXPECT_TRUE(CardMatches::IsPlaying(*server.server, ann.playerId));
    server.Pass(10);  // all absences count together
    const BSONObject told = AwaitStep(ann, "MpMG", Action::Cancel);
    EXPECT_EQ(told[NetStrings::multiplayerMiniGameExitReason].int32Value(), int(Reason::Disconnected));
    EXPECT_EQ(std::pair(Record(ann).bc, Record(ben).bc), std::pair(109, 90));
    const BSONObject news = bens->Ask(Message("RtP"), "MpMG");
    EXPECT_EQ(news[NetStrings::multiplayerMiniGameExitReason].int32Value(), int(Reason::Disconnected));
}

// It doesn't matter who is ahead.
TEST_F(CardMatchesTest, LeavingWhileTheOtherIsDisconnectedDoesNotWin) {
    for (const int turns : {0, 1, 2})
        for (const bool comesBack : {true, false}) {
            Record(ann).bc = Record(ben).bc = 100;
            annsView = bensView = {};
            CardMatches::Arrange(*server.server, ann.playerId, ben.playerId, Type::CardGameBasic, 10);
            GetReady();
            for (int i = 0; i < turns; i++) PlayTurn();
            ComeBack();
            ann.Ask({Step("MpMG", Action::CancelAll)});
            EXPECT_EQ(std::pair(Record(ann).bc, Record(ben).bc), std::pair(90, 90)) << "the match isn't over";
            if (comesBack) {
                bens->Ask({Message("RtP")});
                const std::vector<BSONObject> story = bens->Ask({Step("MpMG", Action::ReadyToPlay)});
                EXPECT_GE(story.size(), 5u) << "he is shown the whole match with its end";
            } else {
                server.Pass(80);
            }
            EXPECT_EQ(std::pair(Record(ann).bc, Record(ben).bc), comesBack ? std::pair(90, 109) : std::pair(100, 100));
            bens->Ask({Step("MpMG", Action::CancelAll)});
        }
}

// A player who has left can't be pulled into a rematch by one who returns late.
TEST_F(CardMatchesTest, ThereIsNoRematchWithAPlayerWhoHasLeft) {
    Record(ann).bc = Record(ben).bc = 100;
    CardMatches::Arrange(*server.server, ann.playerId, ben.playerId, Type::CardGameBasic, 10);
    GetReady();
    PlayToTheEnd();
    const Message again = Step("MpMRe", Action::RematchRequest);
    ann.Ask({again});
    ComeBack();
    ann.Ask({Step("MpMG", Action::CancelAll)});  // she has waited for him
    bens->Ask({Message("RtP")});
    bens->Ask({Step("MpMG", Action::ReadyToPlay)});
    bens->Ask({again});
    EXPECT_FALSE(CardMatches::IsPlaying(*server.server, ann.playerId));
}

// Moderators can't win by banning their opponents.
TEST_F(CardMatchesTest, ABannedPlayerGoesOnPlayingInAnotherWorld) {
    Record(ann).bc = Record(ben).bc = 100;
    Record(ann).playerAdminStatus = AdminStatus::Moderator;
    CardMatches::Arrange(*server.server, ann.playerId, ben.playerId, Type::CardGameBasic, 10);
    GetReady();
    ann.Ask({Message("BPl").Add("U", ben.playerId)});
    ben.Await("KPl");
    EXPECT_EQ(std::pair(Record(ann).bc, Record(ben).bc), std::pair(90, 90)) << "the match isn't over";
    const BSONObject way = ben.Ask(Message("WREU").Add(NetStrings::WorldRandomEventGetAllActive, true), "TTjW");
    EXPECT_TRUE(way.ContainsKey("CwID"));
    ben.Enter(way[NetStrings::WorldNameKey].stringValue());
    EXPECT_EQ(ben.Ask(Message("RtP"), "MpMMR")["TuID"].stringValue(), ann.playerId);
    bensView = {};
    Do(ben, Step("MpMG", Action::ReadyToPlay));
    PlayToTheEnd();
    EXPECT_EQ(Record(ann).bc + Record(ben).bc, 199);
}

// A restart of the server isn't the players' fault.
TEST_F(CardMatchesTest, StakesAreReturnedAfterARestart) {
    Record(ann).bc = Record(ben).bc = 100;
    CardMatches::Arrange(*server.server, ann.playerId, ben.playerId, Type::CardGameBasic, 10);
    GetReady();
    EXPECT_EQ(Record(ann).bc, 90);
    server.Restart();
    for (const TestClient* each : {&ann, &ben, &ann}) EXPECT_EQ(Record(TestClient(server, *each)).bc, 100);
}

TEST_F(CardMatchesTest, TheWinnerGetsTheStakes) {
    Record(ann).bc = Record(ben).bc = 100;
    Record(ann).selectedCardBack = CardBacks(1);
    CardMatches::Arrange(*server.server, ann.playerId, ben.playerId, Type::CardGameBasic, 10);
    GetReady();
    EXPECT_EQ(std::pair(annsView.othersBack, bensView.othersBack), std::pair(0, 1));
    ann.Ask({Message("cGaBe").Add(NetStrings::IndexKey, 1)});
    EXPECT_EQ(ben.Await("cGaBe")["U"].stringValue(), ann.playerId);
    PlayToTheEnd();
    EXPECT_FALSE(CardMatches::IsPlaying(*server.server, ann.playerId));
    EXPECT_EQ(Record(ann).bc + Record(ben).bc, 199);  // one coin is the fee
    EXPECT_EQ(std::max(Record(ann).bc, Record(ben).bc), 109);
    EXPECT_THAT(annsView.others, testing::Contains("CGES"));

    Record(ann).bc = 9;
    const BSONObject refusal = ben.Ask(Step("MpMRe", Action::RematchRequest), "MpMR");
    EXPECT_EQ(refusal[NetStrings::multiplayerMiniGameAction].int32Value(), int(Action::GameRequestReply));
    EXPECT_FALSE(refusal["S"].boolValue()) << "she can't pay for another match";
}

TEST_F(CardMatchesTest, StakesAreTakenWhenTheMatchBegins) {
    Record(ann).bc = 1000;
    Record(ben).bc = 999;
    CardMatches::Arrange(*server.server, ann.playerId, ben.playerId, Type::CardGameAdvanced, 1000);
    for (TestClient* client : {&ann, &ben}) client->Ask({Step("MpMG", Action::ReadyToPlay)});
    EXPECT_FALSE(CardMatches::IsPlaying(*server.server, ann.playerId)) << "he doesn't have enough";
    EXPECT_EQ(Record(ann).bc, 1000);
    Record(ben).bc = 1000;
    CardMatches::Arrange(*server.server, ann.playerId, ben.playerId, Type::CardGameAdvanced, 1000);
    GetReady();
    EXPECT_EQ(Record(ben).bc, 0) << "so it can't be spent during the match";
    for (int turn = 0; annsView.winner.empty(); turn++) {
        ASSERT_LT(turn, 100);
        Do(annsView.status->mover == annsView.status->viewer ? ann : ben, Message("MpMt"));
    }
    EXPECT_EQ(std::min(Record(ann).bc, Record(ben).bc), 0);
    EXPECT_EQ(std::max(Record(ann).bc, Record(ben).bc), 1900);
}

TEST_F(CardMatchesTest, ASeasonCountsVictoriesInItsBattleHours) {
    const DateTime season = CardSeasonData::GetSeasonStart(DateTime::FromDate(2026, 12, 5));
    BrindleTime::SetTimeOffset(season.AddSeconds(2 * 3600), 0, 0);
    EXPECT_FALSE(ann.Ask(Search(Type::CardGameTournament), "MpMMR")["S"].boolValue()) << "the hour is over";
    BrindleTime::SetTimeOffset(season.AddSeconds(600), 0, 0);
    const auto standings = [&](TestClient& client) {
        const BSONObject list = client.Ask(Message("CSGL").Add(NetStrings::Timestamp, season.ticks), "CSGL");
        return std::pair(
            list[NetStrings::cardSeasonStandingsIntValues].int32ListValue(),
            list.ContainsKey(NetStrings::cardSeasonStanding) ? list[NetStrings::cardSeasonStanding].int32Value() : -1);
    };
    EXPECT_EQ(standings(ann), std::pair(std::vector<std::int32_t>(), -1));
    // Ann wins every match, as Ben leaves. From the third victory in a row she gets a bonus. The record contains dust,
    // skill, and the season's rating, streak and best league.
    for (const char* changes :
         {"ann: dust 0 > 1, card skill 0 > 1, i 0 0 0 > 30 1 1; ben: i 0 0 0 > 0 0 1; cardseasons/739950: ann 0 > 30",
          "ann: dust 1 > 2, card skill 1 > 2, i 30 1 1 > 60 2 1; cardseasons/739950: ann 30 > 60",
          "ann: dust 2 > 3, card skill 2 > 3, i 60 2 1 > 95 3 1; cardseasons/739950: ann 60 > 95",
          "ann: dust 3 > 9, card skill 3 > 4, i 95 3 1 > 135 4 2; cardseasons/739950: ann 95 > 135"}) {
        annsView = bensView = {};
        Begin(Type::CardGameTournament);
        EXPECT_EQ(ben.Changes(Step("MpMG", Action::CancelAll)), changes);
        ann.Ask({Step("MpMG", Action::CancelAll)});
    }
    EXPECT_EQ(standings(ben), std::pair(std::vector{135}, -1)) << "there is no place, and no trophy, without points";
    Begin(Type::CardGameTournament);
    EXPECT_EQ(ann.Changes(Step("MpMG", Action::CancelAll)),
              "ann: i 135 4 2 > 115 0 2; ben: dust 0 > 1, card skill 0 > 1, i 0 0 1 > 30 1 1; cardseasons/739950: ann "
              "135 > 115, ben 0 > 30")
        << "a defeat ends the streak";
    EXPECT_EQ(standings(ann).second, 0);
    EXPECT_EQ(standings(ben).second, 1);
    EXPECT_THAT(standings(ben).first, testing::ElementsAre(115, 30));
    KeptDocument& list = server.server->Document("cardseasons", std::to_string(season.ticks / TimeSpan::ticksPerDay));
    for (int i = 0; i < 100; i++) list.content.Set(std::to_string(i), 200);
    EXPECT_EQ(standings(ann).first.size(), 100u);
    EXPECT_EQ(standings(ann).second, 100) << "she is told her rank even though it isn't in the list";

    BrindleTime::SetTimeOffset(season.AddDays(60), 0, 0);
    while (!CardSeasonData::IsBattleHourActive()) BrindleTime::SetTimeOffset(BrindleTime::Get().AddSeconds(1800), 0, 0);
    EXPECT_EQ(ann.Ask(Search(Type::CardGameTournament), "MpMMR")[NetStrings::ErrorReason].stringValue(),
              "MATCHMAKING_FAILED_PRIZES_WAIT");
    EXPECT_EQ(ann.Ask(Message("CSCR"), "CSCR")[NetStrings::cardSeasonStanding].int32Value(), 100);
    EXPECT_TRUE(ann.Ask(Search(Type::CardGameTournament), "MpMMR")["S"].boolValue());
}

TEST_F(CardMatchesTest, ManyQuickVictoriesDoNotCountForTheSeason) {
    BrindleTime::SetTimeOffset(CardSeasonData::GetSeasonStart(DateTime::FromDate(2026, 12, 5)).AddSeconds(600), 0, 0);
    for (int match = 0; match < 12; match++) {
        annsView = bensView = {};
        Begin(Type::CardGameTournament);
        for (TestClient* each : {&ben, &ann}) each->Ask({Step("MpMG", Action::CancelAll)});
    }
    EXPECT_EQ(Record(ann).cardGameSkillLevel, 10) << "only the first ten count";
}

TEST_F(CardMatchesTest, WithoutADeckThereIsNoMatch) {
    Record(ann).basicDeck.pop_back();
    const BSONObject answer = ann.Ask(Search(Type::CardGameBasic), "MpMMR");
    EXPECT_FALSE(answer["S"].boolValue());
    EXPECT_TRUE(TextManager::LocalizationKeyExists(answer[NetStrings::ErrorReason].stringValue()));
}
