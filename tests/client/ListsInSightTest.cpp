// Long lists show the right part: with new contents they begin at the top, and what was chosen last is visible.
#include "features/cards/Cards.h"
#include "features/races/Races.h"
#include "model/data/Familiars.h"
#include "model/player/CollectionCardData.h"
#include "model/player/InventoryDataFactory.h"
#include "tests/client/RoomStage.h"

using enum BlockType;

namespace {
class ListsInSight : public RoomStage {
protected:
    ListsInSight() { EnterRoom(); }
    static void Open(Screen screen) {
        ControllerHelper::rootUI->Open(screen);
        Run(0.6f);
    }
    static ScrollView& List(const std::string& path) { return *Piece(path)->GetComponent<ScrollView>(); }
    static Node* LastRow(const std::string& pattern) {
        const Rows& rows = Shown().RowsOf(pattern);
        return rows[rows.Count() - 1];
    }
};
}  // namespace

TEST_F(ListsInSight, BeginAtTheTopWithNewContents) {
    Stand(ColorOMat, "me");
    OpenPlaced(Screen::ColorOMatUI);
    List("Body/Choice/Colors").SetNormalizedPosition({0, 0});
    TapOn("Body/Choice/Tabs/Backgrounds");
    EXPECT_EQ(List("Body/Choice/Colors").NormalizedPosition().y, 1);
    CloseAll();

    for (int card = 1; card < 90; card++) {
        const CollectionCardData each{CardVariant::None, 1, Card(card)};
        me->AddCardToCollection(each, 1);
        for (const CardDeckType deck : {CardDeckType::Basic, CardDeckType::Advanced})
            if (!me->IsCardDeckComplete(deck)) me->AddCardToDeck(each, deck);
    }
    Open(Screen::CardCollectionUI);
    for (const char* deck : {"Home/Basic", "Home/Advanced"}) {
        TapOn(deck);
        EXPECT_EQ(List("Deck/List").NormalizedPosition().y, 1) << deck;
        List("Deck/List").SetNormalizedPosition({0, 0});
        TapOn("Deck/Done");
        if (Top() != Screen::CardCollectionUI) TapOn("PositiveButton");  // the deck may be too strong
    }
}

TEST_F(ListsInSight, ShowWhatWasChosenLast) {
    const auto choose = [](const char* pattern, const char* button) { TapOn(LastRow(pattern)->Find(button)); };
    const auto isInSight = [](const char* list, const char* pattern) {
        return Piece(list)->rectangle->Contains(LastRow(pattern)->rectangle->OnScreen().Center());
    };
    for (const auto& [familiar, facts] : Familiars::familiars)
        me->AddItemToInventory(InventoryKey(familiar), 1, InventoryDataFactory::SpawnDataClassForEnum(familiar));
    for (const auto& [machine, screen, list, row] :
         {std::tuple{FAMFoodMachine, Screen::FFMUI, "Dishes", "Dishes/Dish"},
          {FAMEvolverator, Screen::FAMEvolveratorUI, "Familiars", "Familiars/Familiar"}}) {
        Stand(machine, "me");
        OpenPlaced(screen);
        EXPECT_FALSE(isInSight(list, row));
        choose(row, "Item");
        CloseAll();
        OpenPlaced(screen);
        EXPECT_TRUE(isInSight(list, row)) << NameOf(machine);
        TapOn(Shown().RowsOf(row)[0]->Find("Item"));  // otherwise other tests would find the last one
        CloseAll();
    }

    Open(Screen::FishingTournamentUI);
    TapOn("Tabs/Records");
    choose("Lists/Side/Species/Row", "Choose");
    CloseAll();
    Open(Screen::FishingTournamentUI);
    EXPECT_TRUE(isInSight("Lists/Side/Species", "Lists/Side/Species/Row"));
}

TEST_F(ListsInSight, ShowRacersTheirOwnPlaceAsSoonAsNamesAreKnown) {
    Stand(ScoreBoard, "me");
    ScoreBoardResultsUI::mapPoint = p;
    std::vector<std::string> ids;
    for (int i = 0; i < 20; i++) {
        ids.push_back(i < 19 ? fmt::format("racer{}", i) : me->playerId);
        ScorePair& score = world->worldRaceScores.emplace_back();
        score.userId = ids.back(), score.raceTimeInMilliseconds = 50'000 + i;
    }
    Open(Screen::ScoreBoardResultsUI);
    for (const bool isFirst : {true, false}) {
        Hear(Message("GSb").Add(NetStrings::friendIDs, ids).Add(NetStrings::FriendRequestNames, ids));
        EXPECT_EQ(Piece("Scores")->rectangle->Contains(LastRow("Scores/Row")->rectangle->OnScreen().Center()), isFirst);
        List("Scores").ShowTop();  // and players who look at the others aren't interrupted
    }
}
