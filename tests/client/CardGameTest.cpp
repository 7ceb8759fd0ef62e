// A card match on its screen, played by taps. The test plays the server.
#include "base/EnumNames.h"
#include "client/audio/AudioManager.h"
#include "client/looks/AvatarBody.h"
#include "client/looks/AvatarCopy.h"
#include "client/session/LoadingScreenController.h"
#include "client/session/startup/LoadingScreen.h"
#include "client/ui/framework/Rows.h"
#include "client/ui/widgets/Figure.h"
#include "engine/ui/Canvas.h"
#include "features/cards/CardGameUI.h"
#include "features/cards/DeckList.h"
#include "model/config/csv/Tables.h"
#include "model/config/text/TextManager.h"
#include "model/data/CardConfigData.h"
#include "model/data/CardCrafting.h"
#include "model/data/CardDealer.h"
#include "model/requests/Message.h"
#include "tests/client/Hear.h"
#include "tests/client/HudStage.h"

using testing::HasSubstr;
using Action = MultiplayerMinigameAction;
using Type = MultiplayerMinigameType;

namespace {
int CountOf(const std::string& word, const std::string& text) {
    int count = 0;
    for (std::size_t at = text.find(word); at != std::string::npos; at = text.find(word, at + 1)) count++;
    return count;
}

class CardGameTest : public HudStage {
protected:
    static void Hear(const Message& message) { ::Hear(message, Faults::Pass); }
    static Message Step(Action action) { return Message("MpMG").Add(NetStrings::multiplayerMiniGameAction, action); }
    static Message Succeeded(const char* id, const char* player) {
        return Message(id).Add(NetStrings::Success, true).Add("U", player);
    }

    void Begin(Type type, const char* starter) {
        ConfigData::InitConfigData();
        Enter();
        Hear(Message("MpMMR")
                 .Add(NetStrings::Success, true)
                 .Add(NetStrings::multiplayerMiniGameType, type)
                 .Add("TuID", "ben")
                 .Add(NetStrings::RealUsernameKey, "Ben"));
        Deal(starter);
        screen = dynamic_cast<CardGameUI*>(ControllerHelper::rootUI->GetMenufromCache(Screen::CardGameUI));
        ASSERT_TRUE(screen);
        OutgoingMessages::ClearMessages();
    }
    // All messages that arrive while the screen is still opening.
    static void Deal(const char* starter, int wager = 0) {
        const std::vector<std::string> players{"ben", "me"};
        Hear(Step(Action::ReadyToPlay)
                 .Add(NetStrings::multiplayerMiniGamePlayers, players)
                 .Add(NetStrings::multiplayerMiniGameTurnID, starter)
                 .Add(NetStrings::cardBackType, CardBacks::Special02)
                 .AddIf(wager > 0, NetStrings::wager, wager));
        std::vector<std::int32_t> cards;
        for (int card = 1; card <= 4; card++)
            cards.push_back(CardConfigData::CollectionCardDataToInt({CardVariant::None, 1, Card(card)}));
        Hear(Succeeded("MpMCD", "me").Add(NetStrings::cardList, cards));
        Hear(Succeeded("MpMCD", "ben").Add(NetStrings::Amount, 4));
        Hear(Step(Action::StartGame).Add(NetStrings::multiplayerMiniGamePlayers, players));
        Run(7);
    }
    // The server accepts all moves that are waiting to be sent.
    static int Accept() {
        const BSONObject batch = SimpleBSON::Load(OutgoingMessages::TurnMessagesToBytesAndConsumeThem());
        int count = 0;
        for (int i = 0; i < batch["mc"].int32Value(); i++) {
            const BSONObject request(batch["m" + std::to_string(i)]);
            const std::string id = request["ID"].stringValue();
            if (id != "MpMm" && id != "MpMt") continue;
            Message answer = Succeeded(id.c_str(), "me");
            if (id == "MpMm")
                answer.Add(NetStrings::multiplayerMiniGameMoveData, request[NetStrings::multiplayerMiniGameMoveData]);
            Hear(answer);
            count++;
        }
        return count;
    }
    std::string Read(const char* path) const { return screen->FindComponent<Label>(path)->Text(); }
    bool IsAwake(const char* path) const { return screen->FindComponent<Button>(path)->interactable; }
    bool IsSeen(const char* path) const { return screen->FindGameObject(path)->IsActive(); }
    int CardsInHand() const {
        int count = 0;
        while (const Node* card = screen->Table()->NodeAt(InHand(count)))
            if (card->IsActive())
                count++;
            else
                break;
        return count;
    }
    const MultiplayerCardGameStatus& Status() const { return *CardMatches::Current()->status; }
    static CardPlace InHand(int index) { return {CardPlace::Hand, false, index}; }
    static CardPlace OnTable(int slot) { return {CardPlace::Board, false, slot}; }
    void TapCard(CardPlace place) const { Tap(screen->Table()->NodeAt(place)); }

    Ref<CardGameUI> screen;
};
}  // namespace

TEST_F(CardGameTest, ACardIsPlayedByTwoTaps) {
    Begin(Type::CardGameBasic, "ben");
    EXPECT_FALSE(screen->MayPlay());
    Hear(Succeeded("MpMt", "ben"));
    Run(2);
    ASSERT_TRUE(screen->MayPlay());
    TapCard(InHand(1));
    TapCard(OnTable(0));
    // Positions are numbered from the starter's side. With one card each, the turn is over.
    const std::string sent = Sent();
    EXPECT_THAT(sent, HasSubstr("ID='MpMm' MD={i=[1 131328 8]}"));
    EXPECT_EQ(CountOf("ID='MpMt'", sent), 1);

    // If it is refused, it returns to its place in the hand.
    Hear(Message("MpMm").Add(NetStrings::Success, false));
    Run(1);
    EXPECT_EQ(screen->Table()->NodeAt(InHand(1))->GetComponent<CardView>()->Face().card.cardType, Card(2));
    EXPECT_TRUE(screen->Table()->NodeAt(OnTable(0))->GetComponent<CardView>()->Face().isPlace);
    EXPECT_EQ(Status().sides[1].hand.size(), 4u);
    EXPECT_TRUE(screen->MayPlay()) << "it is still the player's turn";
}

TEST_F(CardGameTest, OfTwoEqualCardsTheChosenOneIsPlayed) {
    Begin(Type::CardGameBasic, "ben");
    auto& hand = CardMatches::Current()->status->sides[1].hand;
    hand[3] = hand[1];
    Hear(Succeeded("MpMt", "ben"));
    Run(2);
    TapCard(InHand(3));
    TapCard(OnTable(0));
    Accept();
    Run(1);
    ASSERT_EQ(hand.size(), 3u);
    EXPECT_EQ(hand[1].cardType, Card(2)) << "the others keep their places";
}

// On a slow connection: the server has already ended the turn, and the opponent has made the player discard another
// card.
TEST_F(CardGameTest, ALateAnswerRemovesTheRightCard) {
    Begin(Type::CardGameAdvanced, "me");
    TapCard(InHand(1));
    TapCard(OnTable(0));
    Hear(Succeeded("MpMt", "me"));
    const std::vector<std::int32_t> thrown{CardConfigData::CollectionCardDataToInt({CardVariant::None, 1, Card(1)})};
    Hear(Succeeded("MpMDisc", "me").Add(NetStrings::cardList, thrown));
    Hear(Succeeded("MpMt", "ben"));
    Accept();
    Run(8);
    const auto& hand = Status().sides[1].hand;
    ASSERT_EQ(hand.size(), 2u);
    EXPECT_EQ(hand[0].cardType, Card(3));
}

TEST_F(CardGameTest, CardsFlyFromTheirLastPlace) {
    Begin(Type::CardGameBasic, "ben");
    Hear(Succeeded("MpMCD", "ben").Add(NetStrings::Amount, 1));
    std::map<const Node*, Vector2> flying;
    for (int frame = 0; frame < 60; frame++) {
        Run(0.01f);
        for (const auto& card : screen->Table()->node->Find("Above")->Children()) {
            if (!card->IsActive()) continue;
            const Vector2 place = card->rectangle->AnchoredPosition();
            Vector2& before = flying.emplace(card.get(), place).first->second;
            EXPECT_LT(Distance(std::exchange(before, place), place), 100) << "a jump in frame " << frame;
        }
    }
    EXPECT_FALSE(flying.empty());
}

// Even with a duel, the player's next turn begins within four seconds.
TEST_F(CardGameTest, TheOpponentsTurnIsShownQuickly) {
    Begin(Type::CardGameBasic, "me");
    const auto play = [](const char* player, int card, int slot) {
        BSONObject move;
        move.Add("i", std::vector<std::int32_t>{1, card << 16 | 1 << 8, slot});
        Hear(Succeeded("MpMm", player).Add(NetStrings::multiplayerMiniGameMoveData, move));
        Hear(Succeeded("MpMt", player));
    };
    play("me", 1, 4);
    Run(5);
    int stronger = 2;
    while (Status().DuelsWon(0, {CardVariant::None, 1, Card(stronger)}, 1).empty()) stronger++;
    play("ben", stronger, 1);
    float seconds = 0;
    for (; !screen->MayPlay() && seconds < 10; seconds += 0.1f) Run(0.1f);
    EXPECT_EQ(Status().board[4].owner, 0);
    EXPECT_LT(seconds, 4);
    EXPECT_GT(seconds, 2);  // but long enough to be seen
}

TEST_F(CardGameTest, AnIdleTurnEndsOnce) {
    Begin(Type::CardGameAdvanced, "me");
    Run(CardGameUI::turnTime - 4);
    EXPECT_EQ(CountOf("MpMt", Sent()), 0);
    Run(10);
    EXPECT_EQ(CountOf("MpMt", Sent()), 1);
}

TEST_F(CardGameTest, TurnsAlternate) {
    Begin(Type::CardGameAdvanced, "me");
    Hear(Succeeded("MpMCD", "ben").Add(NetStrings::Amount, 1));
    Run(1);
    const auto deckOf = [&](int player) { return std::to_string(Status().sides[std::size_t(player)].deck); };
    EXPECT_EQ(Read("OwnDeck"), deckOf(Status().viewer));
    EXPECT_EQ(Read("OpponentsDeck"), deckOf(1 - Status().viewer));
    EXPECT_EQ(Status().sides[std::size_t(1 - Status().viewer)].hand.size(), 5u);
    EXPECT_EQ(screen->Table()->NodeAt({CardPlace::Deck, true})->GetComponent<CardView>()->Face().back,
              CardBacks::Special02);
    for (int turn = 0; turn < 3; turn++) {
        SCOPED_TRACE(turn);
        if (turn > 0) {
            const CollectionCardData drawn{CardVariant::None, 1, Card(10 + turn)};
            Hear(Succeeded("MpMCD", "me")
                     .Add(NetStrings::cardList,
                          std::vector<std::int32_t>{CardConfigData::CollectionCardDataToInt(drawn)}));
            Run(2);
        }
        EXPECT_EQ(CardsInHand(), 4);
        ASSERT_TRUE(screen->MayPlay());
        TapCard(InHand(1));
        TapCard(OnTable(turn));
        EXPECT_EQ(CardsInHand(), 3) << "the card has left the hand";
        EXPECT_EQ(screen->Table()->selected, -1) << "and no other card is selected instead";
        EXPECT_EQ(Accept(), 1);
        Run(2);
        EXPECT_TRUE(IsAwake("EndTurn"));
        Tap(screen->FindGameObject("EndTurn"));
        EXPECT_FALSE(IsAwake("EndTurn"));
        EXPECT_FALSE(screen->MayPlay());
        EXPECT_EQ(Accept(), 1);
        Run(2);
        Hear(Succeeded("MpMt", "ben"));
        Run(2);
    }
    TapCard(InHand(0));
    const CollectionCardData last = Status().sides[std::size_t(Status().viewer)].hand[0];
    Hear(Succeeded("MpMDisc", "me")
             .Add(NetStrings::cardList, std::vector<std::int32_t>{CardConfigData::CollectionCardDataToInt(last)}));
    Run(1);
    EXPECT_EQ(CardsInHand(), 2);
    EXPECT_EQ(screen->Table()->selected, -1) << "a card that has to be discarded is no longer selected";
}

// Even if it ended while a card was being played.
TEST_F(CardGameTest, ARematchStartsAfresh) {
    Begin(Type::CardGameBasic, "me");
    StaticPlayer::playerData->bc = 10;
    for (const int wager : {0, 10, 10}) {
        SCOPED_TRACE(wager);
        EXPECT_FALSE(IsSeen("Result"));
        EXPECT_EQ(screen->Table()->selected, -1);
        ASSERT_TRUE(screen->MayPlay());
        TapCard(InHand(1));
        TapCard(OnTable(0));
        TapCard(InHand(0));
        Tap(screen->FindGameObject("Own/Emotes"));
        Hear(Succeeded("MpMCD", "ben").Add("Win", "me"));
        Run(3);
        ASSERT_TRUE(IsSeen("Result"));
        EXPECT_FALSE(IsSeen("EmoteBar"));
        EXPECT_FALSE(IsSeen("Result/Panel/Outcome/Stakes")) << "the amount hasn't arrived yet";
        Hear(Message("CGES").Add(NetStrings::RediDoreAmount, 19));
        Run(0.3f);
        EXPECT_TRUE(IsSeen("Result/Panel/Outcome/Stakes"));
        Sent();
        Tap(screen->FindGameObject("Result/Rematch"));
        const std::string sent = Sent();
        EXPECT_EQ(CountOf("ID='MpMRe'", sent), 1);
        EXPECT_EQ(CountOf("wager=10", sent), wager == 10);
        Message agreement = Message("MpMR").Add(NetStrings::multiplayerMiniGameAction, Action::ReadyToPlay);
        agreement.Add(NetStrings::multiplayerMiniGameType, Type::CardGameBasic)
            .Add(NetStrings::multiplayerMiniGamePlayers, std::vector<std::string>{"me", "ben"});
        Hear(agreement);
        Deal("me", wager == 0 ? 10 : 0);  // the next match has the same stake
    }
}

TEST_F(CardGameTest, ARematchIsOnlyOfferedIfTheOpponentIsStillThere) {
    using Reason = MultiplayerMinigameExitReason;
    for (const Reason reason : {Reason::OpponentLeft, Reason::Disconnected, Reason::GameOver}) {
        SCOPED_TRACE(NameOf(reason));
        Begin(Type::CardGameBasic, "me");
        if (reason == Reason::GameOver)
            Hear(Succeeded("MpMCD", "ben").Add("Win", "me"));
        else
            Hear(Step(Action::Cancel).Add("U", "ben").Add(NetStrings::multiplayerMiniGameExitReason, reason));
        Run(3);
        EXPECT_EQ(Read("Result/Panel/Title"), Text("CARD_GAME_RESULT_WINNER"));
        EXPECT_EQ(IsSeen("Result/Rematch"), reason == Reason::GameOver);
        if (reason == Reason::GameOver) {
            Hear(Step(Action::Cancel).Add("U", "ben"));  // now he leaves
            Run(0.3f);
            EXPECT_FALSE(IsAwake("Result/Rematch"));
            EXPECT_EQ(Read("Result/Panel/Outcome/Info"), Text("YOUR_OPPONENT_REFUSED_REMATCH"));
        }
        Leave();
    }
    Begin(Type::CardGameBasic, "me");
    Hear(Step(Action::CancelAll));
    EXPECT_FALSE(CardMatches::Current()) << "the match was never finished";
}

TEST_F(CardGameTest, InvalidMessagesDoNotHoldUpTheMatch) {
    Begin(Type::CardGameAdvanced, "me");
    for (const char* id : {"MpMR", "MpMG", "MpMCD", "MpMCDfoD", "MpMCDfdC", "MpMDCRev", "MpMDisc", "MpMDiscEff", "MpMm",
                           "MpMt", "LcGER", "CGES", "CGER", "cGaBe", "CgHoSbe"}) {
        for (const BSONValue& value : {BSONValue("text"), BSONValue(-1), BSONValue(2'000'000'000),
                                       BSONValue(BSONObject()), BSONValue(std::vector<std::int32_t>{-5, 1 << 30})})
            for (const char* player : {"me", "ben", "nobody"}) {
                Message message = Succeeded(id, player);
                for (const char* key :
                     {NetStrings::cardList, NetStrings::Amount, NetStrings::InventoryFULL, NetStrings::specialCardType,
                      NetStrings::specialCardUserID, NetStrings::cardType, NetStrings::multiplayerMiniGameMoveData,
                      NetStrings::IndexKey})
                    message.Add(key, value);
                if (std::string_view(id) != "MpMt" || player == std::string_view("nobody")) Hear(message);
            }
        Hear(Message(id));
    }
    Run(10);
    ASSERT_TRUE(CardMatches::Current());
    const auto winner = Succeeded("MpMCD", "ben").Add("Win", "me");
    Hear(winner);
    Run(3);
    EXPECT_TRUE(Status().IsOver());
    EXPECT_TRUE(screen->FindGameObject("Result")->IsActive());
}

TEST_F(CardGameTest, AHeldCardIsEnlargedUntilItIsReleased) {
    Begin(Type::CardGameBasic, "ben");
    const Vector2 place = screen->Table()->NodeAt(InHand(2))->rectangle->OnScreen().Center();
    Input::PutTouch(0, Input::Phase::Began, place);
    Run(0.3f);
    EXPECT_FALSE(screen->Table()->IsZoomed());
    Run(0.6f);
    EXPECT_TRUE(screen->Table()->IsZoomed());
    Input::PutTouch(0, Input::Phase::Ended, place);
    Run(0.6f);
    EXPECT_FALSE(screen->Table()->IsZoomed());
    EXPECT_EQ(screen->Table()->selected, 2);
}

// Holding a card in play enlarges it, even while another card is selected that could be played there.
TEST_F(CardGameTest, HoldingACardInPlayPlaysNone) {
    for (const auto& [type, kind] :
         {std::pair{CardType::Effect, CardPlace::Effect}, std::pair{CardType::Action, CardPlace::Pile}}) {
        SCOPED_TRACE(NameOf(type));
        Begin(Type::CardGameAdvanced, "me");
        CollectionCardData card{CardVariant::None, 1, Card(1)};
        while (CardConfigData::GetCardConfig(card.cardType).cardType != type)
            card.cardType = Card(int(card.cardType) + 1);
        auto& own = CardMatches::Current()->status->sides[std::size_t(Status().viewer)];
        own.hand[0] = own.effect = card;
        own.pile.push_back(card);
        ASSERT_TRUE(screen->MayPlay());
        TapCard(InHand(0));
        const Node* there = screen->Table()->NodeAt({kind});
        for (const CardPlace::Kind place : {CardPlace::Effect, CardPlace::Pile})
            EXPECT_EQ(screen->Table()->NodeAt({place})->GetComponent<CardView>()->glow.a > 0, place == kind)
                << "only where the card can be played";
        Tap(there, 1);
        EXPECT_FALSE(screen->Table()->IsZoomed());
        EXPECT_EQ(CountOf("ID='MpMm'", Sent()), 0);
        EXPECT_EQ(screen->Table()->selected, 0);
        for (int i = 0; i < 2; i++) {  // a refused card can be played again
            Tap(there);
            EXPECT_EQ(CountOf("ID='MpMm'", Sent()), 1);
            Hear(Message("MpMm").Add(NetStrings::Success, false));
            Run(1);
            EXPECT_EQ(screen->Table()->NodeAt(InHand(0))->GetComponent<CardView>()->Face().card, card);
            EXPECT_TRUE(screen->MayPlay());
            TapCard(InHand(0));
        }
        Leave();
    }
}

TEST_F(CardGameTest, EmotesAreShownUnlessTheyAreSwitchedOff) {
    Begin(Type::CardGameBasic, "me");
    const Node* bar = screen->FindGameObject("EmoteBar");
    Tap(screen->FindGameObject("Own/Emotes"));
    for (const bool areOn : {false, true}) {
        Tap(screen->FindGameObject("EmoteBar/Switch"));
        EXPECT_THAT(Sent(), HasSubstr(areOn ? "BewF=true" : "BewF=false"));
        Tap(screen->FindGameObject("EmoteBar/Emote2"));
        EXPECT_EQ(CountOf("ID='cGaBe' ", Sent()), areOn);
        EXPECT_EQ(bar->IsActive(), !areOn);
        Hear(Succeeded("cGaBe", "ben").Add(NetStrings::IndexKey, 0));
        Run(0.2f);
        EXPECT_EQ(screen->FindComponent<Figure>("Opponent/Figure")
                      ->Avatar()
                      .Body()
                      .torso->IsSameAnimation(CardConfigData::playerBodyExpressionsAtCardGameUI[0]),
                  areOn)
            << "this includes others' emotes";
    }
    Hear(Succeeded("CgHoSbe", "ben").Add("BewF", false));
    EXPECT_TRUE(me->cardGameBodyExpressionsEnabled) << "only the opponent has switched them off";
}

// The results of a season match may arrive after its end. A new rank is shown before the player leaves.
TEST_F(CardGameTest, ASeasonsResultIsShownBeforeLeaving) {
    Begin(Type::CardGameTournament, "me");
    Hear(Succeeded("MpMCD", "ben").Add("Win", "me"));
    Run(3);
    EXPECT_FALSE(screen->FindGameObject("Result/Season")->IsActive());
    CardMatches::Current()->season = CardSeasonResult{190, 225, 2, 49, 50, 5, 1, 5};
    Run(8);
    const auto read = [&](const char* path) { return screen->FindComponent<Label>(path)->Text(); };
    EXPECT_EQ(read("Result/Season/Leagues/Total"), "225 / 400");
    EXPECT_THAT(read("Result/Season/Points"), HasSubstr("+30"));
    EXPECT_TRUE(screen->FindGameObject("Result/Season/Bonus")->IsActive());
    EXPECT_THAT(read("Result/Season/NewLeague"), HasSubstr("+5"));

    const Node* exit = screen->FindGameObject("Result/Exit");
    Tap(exit);
    Run(2);
    EXPECT_TRUE(screen->FindGameObject("Result/Rank")->IsActive());
    EXPECT_FALSE(screen->FindGameObject("Result/Season")->IsActive());
    Tap(exit);
    EXPECT_FALSE(CardMatches::Current());
    EXPECT_FALSE(screen->node->IsActive());
}

TEST_F(CardGameTest, ARematchIsRequestedOnceAndCanBeRefused) {
    const auto info = [&] { return screen->FindComponent<Label>("Result/Panel/Outcome/Info")->Text(); };
    for (const bool isWished : {false, true}) {
        Begin(Type::CardGameBasic, "me");
        Hear(Succeeded("MpMCD", "ben").Add("Win", "ben"));
        Run(3);
        EXPECT_EQ(screen->FindComponent<Label>("Result/Panel/Title")->Text(), Text("CARD_GAME_RESULT_DEFEAT"));
        Hear(Message("CGES").Add(NetStrings::RediDoreAmount, -10));
        Run(0.5f);
        EXPECT_EQ(screen->FindComponent<Label>("Result/Panel/Outcome/Stakes/Amount")->Text(), "10");
        if (isWished) {
            Hear(Message("MpMR").Add(NetStrings::multiplayerMiniGameAction, Action::GameRequest).Add("U", "ben"));
            Run(0.5f);
            EXPECT_EQ(info(), Text("YOUR_OPPONENT_READY_REMATCH"));
        }
        Sent();
        for (int i = 0; i < 2; i++) Tap(screen->FindGameObject("Result/Rematch"));
        const std::string sent = Sent();
        EXPECT_EQ(CountOf("ID='MpMRe'", sent), 1);
        EXPECT_EQ(CountOf(fmt::format("MpMGa={}", int(Action::AcceptRematch)), sent), isWished);
        Hear(Step(Action::Cancel).Add("U", "ben"));
        Run(0.5f);
        EXPECT_FALSE(screen->FindComponent<Button>("Result/Rematch")->interactable);
        EXPECT_EQ(info(), Text("YOUR_OPPONENT_REFUSED_REMATCH"));
        Tap(screen->FindGameObject("Result/Exit"));
        EXPECT_FALSE(CardMatches::Current());
        Leave();
    }
}

TEST_F(CardGameTest, GivingUpNeedsConfirmation) {
    Begin(Type::CardGameBasic, "me");
    for (const char* answer : {"NegativeButton", "PositiveButton"}) {
        HudStage::Press(Key::Escape);
        ASSERT_EQ(Top(), Screen::BluePopupUI);
        EXPECT_TRUE(CardMatches::Current());
        Tap(ControllerHelper::rootUI->GetMenufromCache(Top())->FindGameObject(answer));
    }
    EXPECT_FALSE(CardMatches::Current());
    EXPECT_EQ(CountOf(fmt::format("MpMGa={}", int(Action::CancelAll)), Sent()), 1);
    Leave();

    Begin(Type::CardGameBasic, "me");
    HudStage::Press(Key::Escape);
    Hear(Succeeded("MpMCD", "ben").Add("Win", "me"));
    ControllerHelper::rootUI->GetMenufromCache(Top())->FindComponent<Button>("PositiveButton")->clicked.Call();
    Run(3);
    EXPECT_TRUE(IsSeen("Result")) << "the match ended before the player confirmed";
}

TEST_F(CardGameTest, TheComputerAlwaysWantsARematch) {
    Begin(Type::CardGameBasic, "me");
    Hear(Succeeded("MpMCD", "ben").Add("Win", "me"));
    Run(3);
    CardMatches::Current()->opponent.id = MultiplayerMinigameUtility::aiOpponent;
    Tap(screen->FindGameObject("Result/Rematch"));
    EXPECT_THAT(Sent(), HasSubstr("ID='MpMMR' MpMGT=1"));
}

TEST_F(CardGameTest, AFriendlyMatchEndsWhenItsPlayerLeavesTheWorld) {
    Begin(Type::CardGameBasic, "me");
    Hear(Message("LW"));
    Run(2);
    EXPECT_FALSE(screen) << "the screen has gone with its world";
}

// The server lets the player go, but the client stays until the season match is over and its result was shown.
TEST_F(CardGameTest, ASeasonMatchKeepsItsPlayerInTheWorld) {
    Begin(Type::CardGameTournament, "me");
    Hear(Message("LW"));
    Run(1);
    EXPECT_TRUE(screen->node->IsActive());
    Hear(Succeeded("MpMCD", "ben").Add("Win", "me"));
    Run(3);
    Hear(Message("LW"));
    Run(1);
    ASSERT_TRUE(screen->FindGameObject("Result")->IsActive());
    Tap(screen->FindGameObject("Result/Exit"));
    Run(2);
    EXPECT_FALSE(screen);  // the screen has gone with its world
}

TEST_F(CardGameTest, IdlePlayersAreRemovedEvenFromASeasonMatch) {
    if (!LoadingScreenController::GetInstance()) LoadingScreen::Create();
    Begin(Type::CardGameTournament, "ben");
    ControllerHelper::worldController->KickPlayerByInactivity();
    Hear(Message("LW"));
    Run(2);
    EXPECT_FALSE(screen) << "the screen has gone with its world";
}

// An opponent found while the player is cancelling the search is turned down.
TEST_F(CardGameTest, ACancelledSearchStartsNoMatch) {
    ConfigData::InitConfigData();
    Enter();
    const Message found = Message("MpMMR")
                              .Add(NetStrings::Success, true)
                              .Add(NetStrings::multiplayerMiniGameType, Type::CardGameTournament)
                              .Add("TuID", "ben");
    CardMatches::NoteSearch(false);
    Run(10);  // the connection is slow
    Hear(found);
    EXPECT_FALSE(CardMatches::Current());
    EXPECT_EQ(Top(), Screen::GameplayUI) << "the player has cancelled";
    EXPECT_THAT(Sent(), HasSubstr("ID='MpMG' MpMGa=13"));
    CardMatches::NoteSearch(true);
    Hear(found);
    EXPECT_TRUE(CardMatches::Current());
}

// Leaving the world also ends the match completely.
TEST_F(CardGameTest, AMatchEndsWithItsWorld) {
    Begin(Type::CardGameBasic, "me");
    EXPECT_TRUE(AudioManager::isCardGameShown);
    Leave();
    EXPECT_FALSE(AudioManager::isCardGameShown);
    EXPECT_FALSE(CardMatches::Current());
}

TEST_F(CardGameTest, ADeckListAnimatesItsChanges) {
    ConfigData::InitConfigData();
    Enter();
    Node* home = CreatePiece("Home", ControllerHelper::rootUI->node, {600, 600});
    auto* list = Layouts::Load("DeckList", home)->GetComponent<DeckList>();
    const auto of = [](int card, int count) {
        return CollectionCardData{CardVariant::None, std::uint8_t(count), Card(card)};
    };
    list->Show({of(1, 2), of(3, 1)});
    const Rows& rows = Rows::Of(BaseMenuUI::FindGameObject(list->node, "Row"));
    EXPECT_EQ(rows.Count(), 2);
    list->MoveTo({of(1, 1), of(2, 1)});
    EXPECT_EQ(rows.Count(), 3);  // the removed card is still there
    Run(0.2f);
    list->MoveTo({of(2, 1)});  // another change before the first animation has ended
    Run(1);
    EXPECT_EQ(rows.Count(), 1);
    EXPECT_FALSE(list->IsMoving());
}
