// The album always shows the actual collection, while messages arrive and while the player moves between its views.
#include "client/ui/inventory/ItemUse.h"
#include "client/ui/sprites/UISpriteStorage.h"
#include "engine/ui/Image.h"
#include "features/cards/CardAlbum.h"
#include "features/cards/CardCollectionScreen.h"
#include "features/cards/CardPanel.h"
#include "features/cards/CardView.h"
#include "model/config/csv/Tables.h"
#include "model/config/text/TextManager.h"
#include "model/data/CardCrafting.h"
#include "model/data/CardSeasonData.h"
#include "model/player/CardUse.h"
#include "model/transport/BrindleTime.h"
#include "tests/client/RoomStage.h"

using View = CardCollectionUI::CollectionView;
using testing::HasSubstr;

namespace {
constexpr CollectionCardData CardNumber(int number, int count = 1) {
    return {CardVariant::None, std::uint8_t(count), Card(number)};
}

class CardCollection : public RoomStage {
protected:
    CardCollection() {
        ConfigData::InitConfigData();
        EnterRoom(480, 270);  // small pictures are drawn faster
    }
    ~CardCollection() override { BrindleTime::SetTimeOffset(DateTime::UtcNow(), 0, 0); }
    static void Open(View view = View::OwnedCards) {
        CardCollectionUI::SetCardCollectionUIValues(view, 0);
        ControllerHelper::rootUI->Open(Screen::CardCollectionUI);
        Run(0.6f);
    }
    static CardFace FaceOf(int index) {
        return Shown().RowsOf("Album/Cards/Card")[index]->GetComponent<CardView>()->Face();
    }
    // The cards on this page, such as "20 x2, 111".
    static std::string Page() {
        std::string all;
        for (int i = 0; i < Shown().RowsOf("Album/Cards/Card").Count() && !FaceOf(i).isPlace; i++) {
            const CardFace face = FaceOf(i);
            all += (i ? ", " : "") + std::to_string(int(face.card.cardType));
            if (face.copies != 1) all += " x" + std::to_string(face.copies);
        }
        return all;
    }
    static std::string Album() {
        return fmt::format("{} | {} dust | {}, {}", Page(), Says("Home/Dust/Text"), Says("Home/Basic/Count"),
                           Says("Home/Advanced/Count"));
    }
    static Message About(const char* id, CollectionCardData card) {
        return Message(id).Add("S", true).Add("ccD", CardConfigData::CollectionCardDataToInt(card)).Add("Amt", 1);
    }
};
}  // namespace

TEST_F(CardCollection, FollowsEachMessageFromTheServer) {
    const CollectionCardData tradeable = CardNumber(157);
    const InventoryKey item(CardConfigData::GetCardInventoryBlockType(tradeable), InventoryItemType::Consumable);
    me->AddItemToInventory(item, 1);
    me->AddCardToCollection(CardNumber(20, 1), 2);
    me->AddCardToDeck(CardNumber(20, 2), CardDeckType::Basic);
    me->cardDustAmount = 900;
    Open();
    EXPECT_EQ(Album(), "20 x2 | 900 dust | 2/20, 0/30");
    const int cost = CardConfigData::GetVantoraDustCraftingCostForCard(CardNumber(30)),
              gain = CardConfigData::GetVantoraDustAmountFromCard(CardNumber(30));
    const std::pair<Message, std::string> steps[] = {
        {About("RCard", CardNumber(20)), "20 | 900 dust | 1/20, 0/30"},  // a lost card also leaves its deck
        {About("ACard", CardNumber(30)), "20, 30 | 900 dust | 1/20, 0/30"},
        {Message("RcDust").Add("Amt", 800), "20, 30 | 100 dust | 1/20, 0/30"},
        {Message("GcDust").Add("Amt", 800), "20, 30 | 900 dust | 1/20, 0/30"},
        {About("CCard", CardNumber(30)), fmt::format("20, 30 x2 | {} dust | 1/20, 0/30", 900 - cost)},
        {About("DCard", CardNumber(30)), fmt::format("20, 30 | {} dust | 1/20, 0/30", 900 - cost + gain)},
        {About("AdCard", CardNumber(30)).Add("carddT", CardDeckType::Advanced),
         fmt::format("20, 30 | {} dust | 1/20, 1/30", 900 - cost + gain)},
        {About("CardFIC", tradeable).Add(item), fmt::format("20, 30, 157 | {} dust | 1/20, 1/30", 900 - cost + gain)},
    };
    for (const auto& [message, album] : steps) {
        Hear(message);
        EXPECT_EQ(Album(), album) << Describe(message.Document());
    }
    EXPECT_EQ(me->GetCount(item), 0) << "it is in the album now";
}

// Filters, pages and views are reset where they don't apply.
TEST_F(CardCollection, CanBePagedThroughAndOpensAtItsFirstPage) {
    std::vector<int> all;
    for (int card = 11; card < 160; card += 5) all.push_back(card), me->AddCardToCollection(CardNumber(card), 1);
    Open();
    std::vector<int> seen;
    const std::string first = Page();
    do {
        for (int i = 0; i < Shown().RowsOf("Album/Cards/Card").Count() && !FaceOf(i).isPlace; i++)
            seen.push_back(int(FaceOf(i).card.cardType));
        TapOn("Album/Next");
    } while (Page() != first && seen.size() < 99);
    EXPECT_EQ(seen, all);

    // A deck of characters has its own list, which starts on the first page.
    for (const bool hasActionsOnly : {false, true}) {
        if (hasActionsOnly)
            for (const char* kind : {"Album/Kinds/Kind0", "Album/Kinds/Kind2", "Album/Kinds/Kind1"}) TapOn(kind);
        else
            TapOn("Album/Previous");
        EXPECT_NE(Page(), first);
        TapOn("Home/Basic");
        EXPECT_EQ(Page(), first) << hasActionsOnly;
        TapOn("Deck/Done");
    }
    ASSERT_TRUE(IsSeen("Home"));
    CloseAll();
    for (const View view : {View::Tournament, View::OwnedCards}) {
        if (view == View::Tournament) Open(view);
        if (view == View::OwnedCards) ControllerHelper::rootUI->Open(Screen::CardCollectionUI), Run(0.6f);
        EXPECT_EQ(IsSeen("Season"), view == View::Tournament);
        if (view == View::OwnedCards) {
            EXPECT_EQ(Page(), first);
        }
        ControllerHelper::rootUI->Close(Screen::CardCollectionUI);
        Run(0.6f);
    }
}

TEST_F(CardCollection, ADeckIsReadyWithAllCardsAndWithinItsPowerLimit) {
    constexpr int size = 20, most = 50;
    std::vector<CollectionCardData> deck;
    const auto fill = [&](int power, int count) {
        for (int card = 11; card < 100 && count > 0; card++) {
            const CardConfig& facts = CardConfigData::GetCardConfig(Card(card));
            if (facts.cardType != CardType::Character || CardConfigData::GetCardCostValue(Card(card)) != power)
                continue;
            deck.push_back(CardNumber(card)), count--;
        }
        EXPECT_EQ(count, 0) << power;
    };
    fill(2, size / 2);
    fill(3, size / 2);
    for (const CollectionCardData& card : deck) me->AddCardToCollection(card, 1);
    Open();
    const auto isReady = [] {
        return Piece("Home/Basic/Mark")->GetComponent<Image>()->sprite == Sprites::Find("ui/misc/CardTrue");
    };
    for (const CollectionCardData& card : deck) {
        EXPECT_FALSE(isReady());
        Hear(About("AdCard", card).Add("carddT", CardDeckType::Basic));
    }
    EXPECT_EQ(me->GetCardDeckValue(CardDeckType::Basic), most);
    EXPECT_TRUE(isReady());
    TapOn("Home/Basic");
    const Rows& list = Rows::Of(BaseMenuUI::FindGameObject(Piece("Deck/List"), "Row"));
    for (const bool isGone : {true, false}) {
        Hear(About(isGone ? "RdCard" : "AdCard", deck[0]).Add("carddT", CardDeckType::Basic), 0.9f);
        EXPECT_EQ(list.Count(), size - isGone);
    }
    TapOn("Deck/Done");
    EXPECT_TRUE(IsSeen("Home")) << "there is no question";
}

TEST_F(CardCollection, APackAddsItsCardsAndTheNextOneStartsAfresh) {
    const InventoryKey starter(BlockType::CardPackStarter);
    me->AddItemToInventory(starter, 2);
    std::vector<std::int32_t> cards;
    for (int card = 1; CardConfigData::IsStarterCard(Card(card)); card++)
        for (int copy = 0; copy < 2; copy++) cards.push_back(CardConfigData::CollectionCardDataToInt(CardNumber(card)));
    for (const bool isRefused : {true, false}) {
        CardPacks::Open(starter.blockType);
        Run(1);
        TapOn("Pack");
        EXPECT_THAT(Sent(), HasSubstr("'OCPack'"));
        Shown().HardwareBackButtonPressed();
        Run(0.6f);
        ASSERT_EQ(Top(), Screen::OpenCardPackUI) << "the cards haven't been shown yet";
        // The answer doesn't have to name the pack.
        Hear(Message("OCPack").Add("S", !isRefused).AddIf(!isRefused, "cList", cards), 1);
        if (isRefused) {
            EXPECT_EQ(Top(), Screen::BluePopupUI);
            EXPECT_TRUE(me->basicDeck.empty());
            CloseAll();
        }
    }
    EXPECT_TRUE(me->IsCardDeckComplete(CardDeckType::Basic));
    me->RemoveItemsFromInventory(starter, 1);
    for (std::size_t i = 1; i <= cards.size(); i++) {
        EXPECT_EQ(Says("Counter"), fmt::format("{}/{}", i, cards.size()));
        TapOn("NextCard");
    }
    EXPECT_TRUE(IsSeen("CloseButton"));
    EXPECT_EQ(Shown().RowsOf("Cards/Card").Count(), int(cards.size()));
    TapOn("AgainButton");  // the last pack
    EXPECT_TRUE(IsSeen("Pack"));
    TapOn("Pack");
    Hear(Message("OCPack").Add("S", true).Add(starter).Add("cList", std::vector{cards[0], cards[2]}), 1);
    EXPECT_EQ(Says("Counter"), "1/2");
    ControllerHelper::rootUI->Close(Screen::OpenCardPackUI);
    Run(0.7f);

    // A different pack, which contains a card that the player already has.
    const InventoryKey basic(BlockType::CardPackBasic);
    CardPacks::Open(basic.blockType);
    Run(1);
    Sent();
    TapOn("Pack");
    EXPECT_THAT(Sent(), HasSubstr(fmt::format("={}", InventoryKey::InventoryKeyToInt(basic))));
    const std::vector<std::int32_t> content{cards[0], CardConfigData::CollectionCardDataToInt(CardNumber(30))};
    Hear(Message("OCPack").Add("S", true).Add(basic).Add("cList", content), 1);
    for (const bool isNew : {false, true}) {
        EXPECT_EQ(Piece("Card")->GetComponent<CardView>()->Face().isNew, isNew);
        TapOn("NextCard");
    }
}

TEST_F(CardCollection, ACardCanBeMadeForExactlyItsPrice) {
    const int cost = CardConfigData::GetVantoraDustCraftingCostForCard(CardNumber(20));
    const struct {
        int dust, copies;
        bool canBeMade;
    } cases[] = {{cost, 1, true},
                 {cost - 1, 1, false},
                 {cost, CardUse::mostCopies - 1, true},
                 {cost, CardUse::mostCopies, false}};
    for (const int card : {20, 30}) me->AddCardToCollection(CardNumber(card), 1);
    for (const auto& [dust, copies, canBeMade] : cases) {
        me->cardDustAmount = dust;
        if (const int more = copies - me->GetPlayerCardAmount(CardNumber(20)); more > 0)
            me->AddCardToCollection(CardNumber(20), more);
        Open();
        TapOn(Shown().RowsOf("Album/Cards/Card")[0]);
        EXPECT_EQ(IsAwake("Craft"), canBeMade) << dust << " " << copies;
        CloseAll();
    }
    // Only one at a time, and the next card doesn't have to wait.
    Open();
    TapOn(Shown().RowsOf("Album/Cards/Card")[0]);
    TapOn("Dust");
    TapOn("PositiveButton");
    EXPECT_THAT(Sent(), HasSubstr("'DCard'"));
    EXPECT_FALSE(IsAwake("Dust"));
    TapOn("CloseButton");
    TapOn(Shown().RowsOf("Album/Cards/Card")[1]);
    EXPECT_TRUE(IsAwake("Dust"));
    TapOn("CloseButton");

    me->TryUnlockCardBack(CardBacks::Special01);
    TapOn("Album/TabBacks");
    TapOn(Shown().RowsOf("Album/Cards/Card")[int(CardBacks::Special01)]);
    TapOn("Select");
    EXPECT_THAT(Sent(), HasSubstr("'SCardB'"));
    EXPECT_EQ(me->selectedCardBack, CardBacks::Special01);
}

TEST_F(CardCollection, ACardItemMovesOncePerAnswer) {
    const CollectionCardData card = CardNumber(157);
    const InventoryKey item(CardConfigData::GetCardInventoryBlockType(card), InventoryItemType::Consumable);
    me->AddItemToInventory(item, 3);
    enum Answer { Never, Refused, Done };
    for (const Answer answer : {Never, Refused, Done, Done}) {
        SCOPED_TRACE(int(answer));
        const int before = me->GetPlayerCardAmount(card);
        CardPanel::PutIn(card);
        Run(1);
        ASSERT_EQ(Top(), Screen::MoveCardToCollectionPopupUI);
        EXPECT_TRUE(IsSeen("Stage/Item"));
        EXPECT_FALSE(IsSeen("Stage/Card"));
        TapOn("PositiveButton");
        EXPECT_THAT(Sent(), HasSubstr("'CardFIC'"));
        EXPECT_FALSE(IsSeen("PositiveButton"));
        if (answer == Never)
            Run(11);
        else
            Hear(Message("CardFIC").Add("S", answer == Done).Add(item).Add("Amt", 1), 0.7f);
        EXPECT_EQ(me->GetPlayerCardAmount(card), before + (answer == Done));
        if (answer == Done) {
            EXPECT_TRUE(IsSeen("Stage/Card"));
            TapOn("DoneButton");
        } else if (answer == Refused) {
            EXPECT_EQ(Top(), Screen::BluePopupUI);
            TapOn("PositiveButton");  // closes the popup
        }
        EXPECT_EQ(Top(), Screen::GameplayUI);
    }
}

TEST_F(CardCollection, TheSeasonOffersMatchesInItsHoursAndOldPrizesFirst) {
    for (int card = 11; card < 90; card++) me->AddCardToCollection(CardNumber(card), 1);
    for (int card = 11; card < 90 && !me->IsCardDeckComplete(CardDeckType::Advanced); card++)
        me->AddCardToDeck(CardNumber(card), CardDeckType::Advanced);
    const auto at = [](int hour, int minute) {
        BrindleTime::SetTimeOffset(DateTime::FromDate(2026, 12, 1, hour, minute, 1), 0, 0);
        Run(0.3f);
    };
    at(7, 59);
    Open(View::Tournament);
    EXPECT_FALSE(IsAwake("Season/League/Play"));
    at(8, 0);
    EXPECT_TRUE(IsAwake("Season/League/Play"));
    for (const bool isOn : {true, false}) {
        TapOn("Season/League/Notice/Switch");
        EXPECT_EQ(Settings::Device().GetInt(ConfigData::battleHourNotificationKey), isOn);
    }

    const auto isSearching = [] { return IsSeen("Search"); };
    const CollectionCardData missing = me->advancedDeck.back();
    me->advancedDeck.pop_back();
    TapOn("Season/League/Play");
    EXPECT_EQ(Top(), Screen::BluePopupUI) << "a card is missing";
    TapOn("PositiveButton");
    EXPECT_FALSE(isSearching());
    me->advancedDeck.push_back(missing);
    Sent();
    TapOn("Season/League/Play");
    Hear(Message("MpMMR").Add("S", true).Add(NetStrings::TimeInSeconds, 30));
    Run(0.9f);
    EXPECT_THAT(Says("Search/Time"), testing::AnyOf(HasSubstr("30"), HasSubstr("29")));
    Sent();
    Shown().HardwareBackButtonPressed();
    EXPECT_THAT(Sent(), HasSubstr("'MpMMR'"));
    ASSERT_EQ(Top(), Screen::CardCollectionUI);
    EXPECT_FALSE(isSearching());
    Run(2);
    TapOn("Season/League/Play");
    EXPECT_EQ(Says("Search/Time"), Text("PLEASE_WAIT"));
    Run(2);
    Sent();
    ControllerHelper::rootUI->Close(Screen::CardCollectionUI);  // as when the player dies
    Run(0.7f);
    EXPECT_THAT(Sent(), HasSubstr("'MpMMR'"));

    me->cardSeasonStartTimestamp = CardSeasonData::GetLastSeasonStart(BrindleTime::Get()).ticks;
    me->cardSeasonRating = 300;
    Open(View::Tournament);
    EXPECT_TRUE(IsSeen("Season/League/Claim"));
    EXPECT_FALSE(IsSeen("Season/League/Play"));
    TapOn("Season/League/Claim");
    EXPECT_THAT(Sent(), HasSubstr("'CSCR'"));
    Hear(Message("CSCR").Add("S", true));
    EXPECT_FALSE(IsSeen("Season/League/Claim"));
    EXPECT_TRUE(IsSeen("Season/League/Play"));
}

TEST_F(CardCollection, ListsOfLeaguesAndRanksMarkThePlayersOwn) {
    const auto marks = [](const char* piece) {
        std::string all;
        for (int i = 0; i < Shown().RowsOf("List/Row").Count(); i++)
            all += Layouts::Find(Shown().RowsOf("List/Row")[i], piece)->IsActive() ? 'x' : '.';
        return all;
    };
    BrindleTime::SetTimeOffset(DateTime::FromDate(2026, 12, 1, 8), 0, 0);
    me->cardSeasonStartTimestamp = CardSeasonData::GetCurrentSeasonStartTimeTicks();
    me->cardSeasonRating = CardSeasonData::GetCardLeagueMinRating(CardLeagues::Stone);
    me->cardSeasonBestLeagueThisSeason = CardLeagues(int(CardLeagues::Stone) + 2);
    ControllerHelper::rootUI->Open(Screen::CardLeaguesAndRewardsUI);
    Run(0.6f);
    EXPECT_EQ(marks("Own"), "........x.");
    EXPECT_EQ(marks("Dust/Reached"), "......xxx.") << "the best league counts, even after losing rating";
    CloseAll();
    me->cardGameSkillLevel = CardSeasonData::GetCardPlayerRankMinScore({PlayerRanks(2), 0});
    ControllerHelper::rootUI->Open(Screen::CardRanksUI);
    Run(0.6f);
    EXPECT_EQ(marks("Own"), ".....x..");
}

TEST_F(CardCollection, UnusableItemsAreNotOpened) {
    using enum BlockType;
    const struct {
        BlockType item;
        std::function<void()> fill;
    } cases[] = {{CardPackBasic,
                  [this] {
                      for (const int copies : {CardUse::mostCopies - 1, 1})
                          me->AddCardToCollection(CardNumber(20), copies);
                  }},
                 {CardBackSpecial01Consumable, [this] { me->TryUnlockCardBack(CardBacks::Special01); }}};
    for (const auto& [item, fill] : cases)
        for (const bool isFull : {false, true}) {
            SCOPED_TRACE(fmt::format("{} {}", NameOf(item), isFull));
            if (isFull) fill();
            for (const ItemUse* use : Entered<ItemUse>::All())
                if (use->fits(item)) use->act(item);
            Run(0.7f);
            EXPECT_EQ(Top(), isFull ? Screen::BluePopupUI : Screen::OpenCardPackUI);
            ControllerHelper::rootUI->Close(Top());
            Run(0.7f);
        }
}
