// The screens for the card collection, decks and packs. The test plays the server, which may refuse, answer late, or
// not at all.
#include "client/ui/framework/Rows.h"
#include "engine/ui/Label.h"
#include "features/cards/CardAlbum.h"
#include "features/cards/CardCollectionScreen.h"
#include "features/cards/CardMatch.h"
#include "features/cards/CardPanel.h"
#include "features/cards/CardPictures.h"
#include "model/config/csv/Tables.h"
#include "model/data/CardCrafting.h"
#include "model/requests/Message.h"
#include "model/requests/NetStrings.h"
#include "model/transport/BrindleTime.h"
#include "model/world/CollectableData.h"
#include "tests/client/Hear.h"
#include "tests/client/HudStage.h"

using View = CardCollectionUI::CollectionView;

namespace {
constexpr CollectionCardData Of(int number, CardVariant variant = CardVariant::None) {
    return {variant, 1, Card(number)};
}
class CardAlbumTest : public HudStage {
protected:
    CardAlbumTest() { ConfigData::InitConfigData(); }
    ~CardAlbumTest() override {
        BrindleTime::SetTimeOffset(DateTime::UtcNow(), 0, 0);
        StaticPlayer::theRealPlayername.clear();
    }

    static Message Answer(const char* id, CollectionCardData card, bool isDone = true) {
        return Message(id)
            .Add("S", isDone)
            .Add("ccD", CardConfigData::CollectionCardDataToInt(card))
            .Add("carddT", CardDeckType::Basic)
            .Add("Amt", 1);
    }
    BaseMenuUI* Shown(Screen screen) const {
        BaseMenuUI* menu = ControllerHelper::rootUI->GetMenufromCache(screen);
        return menu && menu->node->IsActive() ? menu : nullptr;
    }
    void Press(Screen screen, const char* path) {
        ASSERT_TRUE(Shown(screen)) << path;
        Tap(Shown(screen)->FindGameObject(path));
        Run(0.5f);
    }
    void Open(View view) {
        Enter();
        CardCollectionUI::SetCardCollectionUIValues(view, 0);
        ControllerHelper::rootUI->Open(Screen::CardCollectionUI);
        Run(0.6f);
    }
    void TapFirstCard() {
        Tap(Shown(Screen::CardCollectionUI)->RowsOf("Album/Cards/Card")[0]);
        Run(0.6f);
    }
    static int Count(const std::string& word) {  // in the messages sent since the last call
        const std::string sent = Sent();
        int count = 0;
        for (std::size_t at = sent.find(word); at != std::string::npos; at = sent.find(word, at + 1)) count++;
        return count;
    }
    void FillAdvancedDeck() const {
        for (int card = 11; card < 90; card++) me->AddCardToCollection(Of(card), 1);
        for (int card = 11; card < 90 && !me->IsCardDeckComplete(CardDeckType::Advanced); card++)
            me->AddCardToDeck(Of(card), CardDeckType::Advanced);
    }
    static constexpr Screen album = Screen::CardCollectionUI, panel = Screen::CardCollectionCardHighlightUI;
};
}  // namespace

TEST_F(CardAlbumTest, EachViewListsItsCards) {
    for (const auto& card : {Of(1), Of(20), Of(20, CardVariant::Golden), Of(111), Of(157)})
        me->AddCardToCollection(card, 1);
    const auto list = [&](CardFilter filter) {
        std::vector<int> numbers;
        for (const auto& card : ListCards(*me, filter))
            numbers.push_back(int(card.cardType) * (card.variant == CardVariant::Golden ? -1 : 1));
        return numbers;
    };
    EXPECT_THAT(list({.view = View::OwnedCards}), testing::ElementsAre(1, 20, -20, 111, 157));
    EXPECT_THAT(list({.view = View::BuildDeckAdvanced, .hiddenKinds = {true, false, true}}), testing::ElementsAre(111));
    EXPECT_THAT(list({.view = View::BuildDeckBasic}), testing::Not(testing::Contains(111)));
    EXPECT_EQ(list({.view = View::Crafting}).size(), 153u);  // without the starter cards
    EXPECT_EQ(list({.view = View::Crafting, .isGolden = true}).size(), 163u);
    for (const View view : {View::OwnedCards, View::Crafting})
        for (const int card : list({.view = view, .hiddenRarities = {true, true, false, true}}))  // rare and legendary
            EXPECT_THAT(CardConfigData::GetCardConfig(Card(std::abs(card))).cardRarity,
                        testing::AnyOf(CardRarity::Rare, CardRarity::Legendary))
                << card;
    // If a card is gone, its neighbours are next.
    const std::vector<CollectionCardData> cards{Of(1), Of(20), Of(111)};
    EXPECT_EQ(NextCard(cards, Of(50), 1), Of(111));
    EXPECT_EQ(NextCard(cards, Of(50), -1), Of(20));
    EXPECT_EQ(NextCard(cards, Of(111), 1), Of(1));
    EXPECT_EQ(NextCard(cards, Of(1), -1), Of(111));
    EXPECT_EQ(NextCard({}, Of(1), 1).cardType, Card::None);
}

TEST_F(CardAlbumTest, ADeckIsBuiltByTaps) {
    me->AddCardToCollection(Of(20), 2);
    Open(View::BuildDeckBasic);
    TapFirstCard();
    Press(panel, "Deck");
    Press(panel, "Deck");  // the first request is still pending
    EXPECT_EQ(Count("AdCard"), 1);
    EXPECT_TRUE(me->basicDeck.empty());
    Hear(Answer("AdCard", Of(20), false));
    Run(1);
    EXPECT_TRUE(me->basicDeck.empty());
    ControllerHelper::rootUI->Close(Screen::BluePopupUI);
    Run(0.6f);
    Press(panel, "Deck");
    Hear(Answer("AdCard", Of(20)));
    Run(0.6f);
    EXPECT_FALSE(Shown(panel));
    EXPECT_EQ(me->basicDeck.size(), 1u);
    Press(album, "Deck/Done");
    ASSERT_TRUE(Shown(Screen::BluePopupWithIconUI)) << "most cards are still missing";
    Press(Screen::BluePopupWithIconUI, "PositiveButton");
    EXPECT_TRUE(Shown(album)->FindGameObject("Home")->IsActive());
    Hear(Answer("RdCard", Of(20)));  // takes effect at once
    EXPECT_TRUE(me->basicDeck.empty());
}

TEST_F(CardAlbumTest, ALateAnswerDoesNotCloseTheNextCard) {
    for (const int card : {20, 21}) me->AddCardToCollection(Of(card), 1);
    Open(View::BuildDeckBasic);
    TapFirstCard();
    Press(panel, "Deck");
    Press(panel, "CloseButton");
    Tap(Shown(album)->RowsOf("Album/Cards/Card")[1]);
    Run(0.6f);
    Hear(Answer("AdCard", Of(20)));
    Run(0.6f);
    EXPECT_TRUE(Shown(panel));
    EXPECT_EQ(me->basicDeck.size(), 1u);
}

TEST_F(CardAlbumTest, TheLastCardBecomesDustAndTheNextIsShown) {
    me->AddCardToCollection(Of(20), 1);
    Open(View::OwnedCards);
    TapFirstCard();
    Press(panel, "Dust");
    Press(Screen::BluePopupUI, "PositiveButton");
    EXPECT_EQ(Count("DCard"), 1);
    Hear(Answer("DCard", Of(20)));
    Run(0.5f);
    EXPECT_GT(me->cardDustAmount, 0);
    Press(panel, "Next");  // there is no other card
    EXPECT_TRUE(Shown(panel));
}

TEST_F(CardAlbumTest, AnAnswerOnlyMovesItsOwnCard) {
    for (const int card : {20, 21}) me->AddCardToCollection(Of(card), 2);
    Open(View::OwnedCards);
    TapFirstCard();
    const Node* shown = Shown(panel)->FindGameObject("Card");
    const auto isMoved = [&] {
        const Vector2 place = shown->rectangle->AnchoredPosition();
        bool isMoved = false;
        for (int i = 0; i < 10; i++) Run(0.05f), isMoved |= shown->rectangle->AnchoredPosition() != place;
        return isMoved;
    };
    for (const bool hasLeafedOn : {false, true}) {
        Press(panel, "Dust");
        Press(Screen::BluePopupUI, "PositiveButton");
        if (hasLeafedOn) Press(panel, "Next");
        Hear(Answer("DCard", Of(20)));
        EXPECT_EQ(isMoved(), !hasLeafedOn);
        Run(1);
    }
}

TEST_F(CardAlbumTest, ACardIsMadeFromDust) {
    const int cost = CardConfigData::GetVantoraDustCraftingCostForCard(Of(20));
    me->AddCardToCollection(Of(20), 1);
    me->cardDustAmount = cost;
    Open(View::OwnedCards);
    TapFirstCard();
    for (const bool isDone : {false, true}) {
        Press(panel, "Craft");
        EXPECT_EQ(Count("CCard"), 0) << "it asks for confirmation";
        Press(Screen::BluePopupUI, "PositiveButton");
        EXPECT_EQ(Count("CCard"), 1);
        Hear(Answer("CCard", Of(20), isDone));
        Run(0.5f);
        EXPECT_EQ(me->cardDustAmount, isDone ? 0 : cost);
        EXPECT_EQ(me->GetPlayerCardAmount(Of(20)), isDone ? 2 : 1);
        if (!isDone) Press(Screen::BluePopupUI, "PositiveButton");
    }
    Press(panel, "Craft");
    EXPECT_FALSE(Shown(Screen::BluePopupUI)) << "there isn't enough dust";
}

TEST_F(CardAlbumTest, ACardInADeckCannotBecomeDust) {
    me->AddCardToCollection(Of(20), 2);
    me->AddCardToDeck(Of(20), CardDeckType::Basic);
    me->AddCardToDeck({CardVariant::None, 2, Card(20)}, CardDeckType::Advanced);
    Open(View::OwnedCards);
    TapFirstCard();
    Press(panel, "Dust");
    Press(Screen::BluePopupUI, "PositiveButton");  // closes the explanation
    EXPECT_EQ(Count("DCard"), 0);
}

TEST_F(CardAlbumTest, NoTwoPeopleOnCardsLookAlike) {
    Enter();
    std::map<std::string, Card> seen;
    int people = 0;
    for (int number = 1; number < int(Card::END_OF_ENUM); number++) {
        std::string looks;
        for (const Quad& quad : CardPictures::Of(Card(number)).avatar.Quads())
            looks += fmt::format("{} {} {} ", quad.part.x, quad.part.y, quad.page);
        if (looks.empty()) continue;  // monsters and objects
        people++;
        const auto [other, isNew] = seen.try_emplace(looks, Card(number));
        EXPECT_TRUE(isNew) << number << " and " << int(other->second);
    }
    EXPECT_GT(people, 20);
}

TEST_F(CardAlbumTest, ALateAnswerIsRecordedButNotShownForTheNextPack) {
    Enter();
    const InventoryKey pack(BlockType::CardPackBasic);
    me->AddItemToInventory(pack, 3);
    const auto answer = [&](int number) {
        Hear(Message("OCPack").Add("S", true).Add(pack).Add(
            "cList", std::vector<std::int32_t>{CardConfigData::CollectionCardDataToInt(Of(number))}));
    };
    CardPacks::Open(pack.blockType);
    Run(1);
    for (const int finger : {0, 1}) Input::PutTouch(finger, Input::Phase::Began, {400, 40});
    Run(0.1f);
    Input::PutTouch(0, Input::Phase::Ended, {400, 40});
    Run(0.1f);
    Input::PutTouch(1, Input::Phase::Ended, {400, 40});
    Run(1);
    EXPECT_TRUE(Shown(Screen::OpenCardPackUI)->FindGameObject("Hint")->IsActive()) << "thumbs may rest on the pack";
    Press(Screen::OpenCardPackUI, "Pack");
    Run(11);  // there is no answer
    EXPECT_FALSE(Shown(Screen::OpenCardPackUI));
    EXPECT_TRUE(Shown(Screen::InfoPopupUI));
    Run(1);
    CardPacks::Open(pack.blockType);
    Run(1);
    Input::PutTouch(0, Input::Phase::Began, {200, 400});
    Run(0.1f);
    Input::PutTouch(0, Input::Phase::Moved, {900, 400});
    Run(0.1f);
    Input::PutTouch(0, Input::Phase::Ended, {900, 400});
    answer(20);
    Run(1);
    EXPECT_FALSE(Shown(Screen::OpenCardPackUI)->FindGameObject("Card")->IsActive());
    answer(30);
    Run(1);
    EXPECT_TRUE(Shown(Screen::OpenCardPackUI)->FindGameObject("Card")->IsActive());
    EXPECT_EQ(me->GetPlayerCardAmount(Of(20)) + me->GetPlayerCardAmount(Of(30)), 2);
    for (const char* button : {"NextCard", "CloseButton"}) Press(Screen::OpenCardPackUI, button);
    CardPacks::Open(pack.blockType);
    Input::PutTouch(0, Input::Phase::Began, {400, 40});
    Run(1);
    EXPECT_TRUE(Shown(Screen::OpenCardPackUI)->FindGameObject("Hint")->IsActive()) << "the last swipe doesn't count";
}

TEST_F(CardAlbumTest, ASearchEndsWithTheBattleHour) {
    FillAdvancedDeck();
    BrindleTime::SetTimeOffset(DateTime::FromDate(2026, 12, 1, 8, 30), 0, 0);  // leaves enough time for a slow machine
    Open(View::Tournament);
    Press(album, "Season/League/Play");
    EXPECT_TRUE(CardCollectionUI::IsMatchmaking());
    OutgoingMessages::ClearMessages();
    BrindleTime::SetTimeOffset(DateTime::FromDate(2026, 12, 1, 9, 0, 1), 0, 0);
    Run(0.5f);
    EXPECT_FALSE(CardCollectionUI::IsMatchmaking());
    EXPECT_EQ(Count("MpMMR"), 1);
    Press(album, "Season/League/Play");  // disabled until 14:00
    EXPECT_FALSE(CardCollectionUI::IsMatchmaking());
}

TEST_F(CardAlbumTest, ARefusedCardBackIsReportedAtOnce) {
    Enter();
    CardPacks::Open(BlockType::CardBackSpecial01Consumable);
    Run(1);
    Press(Screen::OpenCardPackUI, "Pack");
    Hear(Message("CCBack").Add("S", false));
    Run(1);
    EXPECT_FALSE(Shown(Screen::OpenCardPackUI));
    EXPECT_TRUE(Shown(Screen::BluePopupUI));
    EXPECT_FALSE(me->HasUnlockedCardBack(CardBacks::Special01));

    me->TryUnlockCardBack(CardBacks::Special01);
    me->SelectCardBack(CardBacks::Special01);  // it is shown at once
    Hear(Message("SCardB").Add("S", false).Add(NetStrings::cardBackType, CardBacks::Basic));
    EXPECT_EQ(me->selectedCardBack, CardBacks::Basic);
}

TEST_F(CardAlbumTest, AnItemBecomesACardAgain) {
    const CollectionCardData card = Of(157);
    const InventoryKey item(CardConfigData::GetCardInventoryBlockType(card), InventoryItemType::Consumable);
    constexpr Screen move = Screen::MoveCardToCollectionPopupUI;
    me->AddCardToCollection(card, 1);
    Open(View::OwnedCards);
    TapFirstCard();
    Press(panel, "Extract");
    Press(move, "NegativeButton");
    EXPECT_EQ(Count("ECard"), 0);
    Press(panel, "Extract");
    Press(move, "PositiveButton");
    EXPECT_EQ(Count("ECard"), 1);
    Hear(Answer("ECard", card).Add("CDat", CollectableData(item.blockType, 1, item.itemType).GetAsBSON()));
    Run(1);
    EXPECT_FALSE(Shown(move));
    EXPECT_EQ(me->GetCount(item), 1);
    CardPanel::PutIn(card);
    Run(1);
    Press(move, "PositiveButton");
    Hear(Message("CardFIC").Add("S", true).Add(item).Add("Amt", 1));
    Run(1);
    EXPECT_TRUE(Shown(move)->FindGameObject("Stage/Card")->IsActive());
    Press(move, "DoneButton");
    EXPECT_FALSE(Shown(move));
    EXPECT_EQ(me->GetPlayerCardAmount(card), 1);
}

TEST_F(CardAlbumTest, PlayersBelowTheListAreShownUnderIt) {
    StaticPlayer::theRealPlayername = "Ann";
    Open(View::Tournament);
    const auto hear = [](const std::string& second, int place) {
        Hear(Message("CSGL")
                 .Add("S", true)
                 .Add("CSSv", std::vector<std::string>{"Ben", second})
                 .Add("CSIv", std::vector<std::int32_t>{1200, 300})
                 .Add("CSR", 300)
                 .Add("CSS", place));
        Run(0.3f);
    };
    Node* own = Shown(album)->FindGameObject("Season/Standings/Own");
    const struct {
        int place;
        const char* text;
    } places[] = {{250, "251"}, {40, "-"}, {1000, "999+"}};
    for (const auto& [place, text] : places) {
        hear("Cid", place);
        EXPECT_TRUE(own->IsActive());
        EXPECT_EQ(BaseMenuUI::FindComponent<Label>(own, "Place")->Text(), text);
    }
    hear("Ann", 1);
    EXPECT_FALSE(own->IsActive());
    ControllerHelper::rootUI->Close(album);  // the list is updated even while it is closed
    Run(0.6f);
    hear("Cid", 250);
    EXPECT_TRUE(own->IsActiveSelf());
}

TEST_F(CardAlbumTest, ASearchCanBeStartedAgainAfterCancelling) {
    FillAdvancedDeck();
    BrindleTime::SetTimeOffset(DateTime::FromDate(2026, 12, 1, 8, 5), 0, 0);
    Open(View::Tournament);
    Press(album, "Season/League/Play");
    Press(album, "Search/Cancel");
    EXPECT_EQ(Count("MpMMR"), 2);
    Press(album, "Season/League/Play");
    Run(2);
    EXPECT_EQ(Count("MpMMR"), 1);
    EXPECT_TRUE(CardCollectionUI::IsMatchmaking());

    // The search also goes on if the opponent found cancels.
    Hear(Message("MpMMR")
             .Add("S", true)
             .Add(NetStrings::multiplayerMiniGameType, MultiplayerMinigameType::CardGameTournament)
             .Add("TuID", "ben"));
    Run(1);
    EXPECT_TRUE(Shown(Screen::CardGameUI));
    Hear(Message("MpMMR").Add("S", true).Add(NetStrings::TimeInSeconds, 30));
    Run(1);
    EXPECT_FALSE(Shown(Screen::CardGameUI));
    EXPECT_FALSE(Shown(Screen::InfoPopupUI));
    EXPECT_TRUE(CardCollectionUI::IsMatchmaking());
}

// --- Challenges

TEST_F(CardAlbumTest, AfterAMatchPlayersCanBeChallengedAgain) {
    using Action = MultiplayerMinigameAction;
    Enter();
    const Vector2 place = controller->player->node->Position().XY();
    std::vector<std::int32_t> worn;
    for (const BlockType type : PlayerData::DefaultLook()) worn.push_back(std::int32_t(type));
    Message portrait("AnP");
    portrait.Add("U", "ben").Add("UN", "ben").Add("x", double(place.x)).Add("y", double(place.y)).Add("spots", worn);
    portrait.Add(NetStrings::multiplayerMiniGameStatistics, std::vector<std::int32_t>{1, 0, 90});
    Hear(portrait.Add("Gnd", 0).Add("Ctry", 0).Add("IsVIP", false).Add("SIc", 0));
    FillAdvancedDeck();
    const auto step = [](const char* id, Action action) {
        return Message(id).Add(NetStrings::multiplayerMiniGameAction, action);
    };
    const auto agree = [&] {
        CardChallenges::Challenge("ben");
        Hear(step("MpChR", Action::ChallengeRequestReply)
                 .Add("S", true)
                 .Add("TuID", "ben")
                 .Add(NetStrings::multiplayerMiniGameType, MultiplayerMinigameType::CardGameBasic));
        Run(1);
        ASSERT_TRUE(Shown(Screen::CardChallengePopupUI));
    };
    agree();
    Hear(step("MpMR", Action::ReadyToPlay)
             .Add(NetStrings::multiplayerMiniGameType, MultiplayerMinigameType::CardGameBasic)
             .Add(NetStrings::multiplayerMiniGamePlayers, std::vector<std::string>{"me", "ben"}));
    Run(1);
    EXPECT_FALSE(Shown(Screen::CardChallengePopupUI));
    CardMatches::Leave();
    Run(1);
    OutgoingMessages::ClearMessages();
    Hear(step("MpChR", Action::ChallengeRequest).Add("U", "ben"));
    EXPECT_EQ(Count("MpChR"), 0);  // it isn't refused
    Hear(step("MpChR", Action::CancelChallenge).Add("U", "ben"));
    agree();
    Count("");
    ControllerHelper::rootUI->Close(Screen::CardChallengePopupUI);  // as when the player dies
    Run(1);
    EXPECT_EQ(Count("MpChR"), 1);
}
