// Packs, dust and decks: the answers alone must be enough for a client to keep the same record as the server.
#include "base/Random.h"
#include "localserver/answers/CardSeasons.h"
#include "model/data/CardCrafting.h"
#include "model/data/CardSeasonData.h"
#include "model/player/InventoryRecords.h"
#include "model/transport/BrindleTime.h"
#include "tests/server/TestClient.h"

namespace {
class CardCollectionTest : public testing::Test {
protected:
    CardCollectionTest() {
        for (TestClient* client : {&ann, &ben}) client->LogIn(), client->Enter("MEADOW"), client->Ask({Message("RtP")});
    }
    ~CardCollectionTest() override { BrindleTime::SetTimeOffset(DateTime::UtcNow(), 0, 0); }
    PlayerData& Record() { return server.server->OpenAccount(ann.identity)->record; }
    bool Do(const char* id, CollectionCardData card, CardDeckType deck = CardDeckType::Basic) {
        const Message request =
            Message(id).Add("ccD", CardConfigData::CollectionCardDataToInt(card)).Add("carddT", deck).Add("Amt", 98);
        return ann.Ask(request, id)["S"].boolValue();
    }
    std::vector<std::int32_t> Open(BlockType pack) {
        const BSONObject answer = ann.Ask(Message("OCPack").Add(InventoryKey(pack)), "OCPack");
        return answer["S"].boolValue() ? answer["cList"].int32ListValue() : std::vector<std::int32_t>();
    }
    TestServer server;
    TestClient ann{server, "ann"}, ben{server, "ben"};  // Ben only watches
    static constexpr CollectionCardData card{CardVariant::None, 1, Card(40)};
};
}  // namespace

TEST_F(CardCollectionTest, NewcomersOpenTheirPacks) {
    ann.Ask(Message("BIPack").Add(NetStrings::ItemPackId, "CardPackStarter"), "BIPack");
    EXPECT_EQ(Record().GetCount(InventoryKey(BlockType::CardPackStarter)), 1) << "she could use only one of two";
    EXPECT_EQ(Open(BlockType::CardPackStarter).size(), 10u);
    EXPECT_TRUE(Record().IsCardDeckComplete(CardDeckType::Basic));
    for (int i = 0; i < 3; i++) EXPECT_EQ(Open(BlockType::CardPackBasic).size(), 5u);
    EXPECT_TRUE(Open(BlockType::CardPackBasic).empty());  // there are none left
    int cards = 0;
    for (const auto* part : {&Record().cardCollection, &Record().goldenCardCollection})
        for (const auto& [type, held] : *part) cards += held.count;
    EXPECT_EQ(cards, 35);
}

TEST_F(CardCollectionTest, APackIsNotOpenedIfItsCardsDoNotFit) {
    const auto add = [&](int copies) {
        for (int card = 1; card < int(Card::END_OF_ENUM); card++)
            for (const CardVariant variant : {CardVariant::None, CardVariant::Golden})
                Record().AddCardToCollection({variant, 1, Card(card)}, copies);
    };
    add(98);
    std::vector<std::int32_t> cards;
    for (int i = 0; i < 100 && cards.empty(); i++) cards = Open(BlockType::CardPackBasic);
    EXPECT_EQ(std::set(cards.begin(), cards.end()).size(), 5u) << "one copy of each still fits, but not two";
    EXPECT_EQ(Record().GetCount(InventoryKey(BlockType::CardPackBasic)), 2);
    add(1);
    EXPECT_TRUE(Open(BlockType::CardPackBasic).empty());
    EXPECT_EQ(Record().GetCount(InventoryKey(BlockType::CardPackBasic)), 2);
}

TEST_F(CardCollectionTest, EachRequestChangesOneCopy) {
    Record().cardDustAmount = 100000;
    ASSERT_TRUE(Do("CCard", {CardVariant::None, 98, card.cardType}));
    const int price = CardConfigData::GetVantoraDustCraftingCostForCard(card);
    EXPECT_EQ(Record().cardDustAmount, 100000 - price);
    EXPECT_EQ(Record().GetPlayerCardAmount(card), 1);
    EXPECT_FALSE(Do("AdCard", {CardVariant::None, 1, Card(41)}));  // not owned
    ASSERT_TRUE(Do("AdCard", card, CardDeckType::Advanced));
    for (const char* id : {"DCard", "ECard"}) EXPECT_FALSE(Do(id, card)) << id << ": the card is in a deck";
    ASSERT_TRUE(Do("RdCard", card, CardDeckType::Advanced));
    EXPECT_FALSE(Do("RdCard", card, CardDeckType::Advanced));
    ASSERT_TRUE(Do("DCard", card));
    EXPECT_EQ(Record().cardDustAmount, 100000 - price + CardConfigData::GetVantoraDustAmountFromCard(card));
    EXPECT_FALSE(Do("DCard", card));
    EXPECT_FALSE(Do("CCard", {CardVariant::None, 1, Card(1)}));  // these are only in the starter pack
    EXPECT_TRUE(Do("CCard", {CardVariant::Golden, 1, Card(1)}));
}

TEST_F(CardCollectionTest, EachChangeIsSaved) {
    PlayerData& record = Record();
    record.cardDustAmount = 5000;
    const auto does = [&](const char* id, CollectionCardData which) {
        return ann.Changes(Message(id)
                               .Add("ccD", CardConfigData::CollectionCardDataToInt(which))
                               .Add("carddT", CardDeckType::Advanced)
                               .Add("Amt", 1));
    };
    for (const char* id : {"DCard", "ECard", "AdCard", "RdCard"})
        EXPECT_EQ(does(id, card), "") << id << ": no card yet";
    EXPECT_EQ(does("CCard", card), "ann: cards - > 2621696, dust 5000 > 4975");
    EXPECT_EQ(does("AdCard", card), "ann: second deck - > 2621696");
    EXPECT_EQ(does("RdCard", card), "ann: second deck 2621696 > -");
    EXPECT_EQ(does("DCard", card), "ann: cards 2621696 > -, dust 4975 > 4976");
    record.cardDustAmount = 1;
    EXPECT_EQ(does("CCard", card), "") << "too little dust";

    const CardBacks back = CardBacks(1);
    const Message choose = Message("SCardB").Add(NetStrings::cardBackType, back);
    EXPECT_EQ(ann.Changes(choose), "") << "she doesn't have it";
    BlockType item = BlockType::None;
    for (int i = 0; i < blockTypeCount && item == BlockType::None; i++)
        if (CardConfigData::GetCardBackTypeByBlockType(BlockType(i)) == back) item = BlockType(i);
    server.server->OpenAccount("ann")->Add(InventoryKey(item), 2);
    const Message unlock = Message("CCBack").Add(InventoryKey(item));
    EXPECT_EQ(ann.Changes(unlock), "ann: CardBackSpecial01Consumable 2 > 1, card backs - > 2");
    EXPECT_EQ(ann.Changes(unlock), "") << "it is already unlocked";
    EXPECT_EQ(ann.Changes(choose), "ann: card back 0 > 1");
}

TEST_F(CardCollectionTest, CardsBecomeItemsAndBackAgain) {
    const CollectionCardData kept{CardVariant::Golden, 1, Card(157)};
    const InventoryKey item(CardConfigData::GetCardInventoryBlockType(kept));
    Record().AddCardToCollection(kept, 1);
    ASSERT_TRUE(Do("ECard", kept));
    EXPECT_FALSE(Do("ECard", kept));
    EXPECT_EQ(Record().GetCount(item), 1);
    const auto moveIn = [&] { return ann.Ask(Message("CardFIC").Add(item).Add("Amt", 300), "CardFIC"); };
    EXPECT_TRUE(moveIn()["S"].boolValue());
    EXPECT_FALSE(moveIn()["S"].boolValue());
    EXPECT_EQ(Record().GetPlayerCardAmount(kept), 1);
    EXPECT_EQ(Record().GetCount(item), 0);
}

TEST_F(CardCollectionTest, ASeasonsPrizesAreGivenAfterItsEnd) {
    BrindleTime::SetTimeOffset(DateTime::FromDate(2026, 12, 1, 8, 30), 0, 0);
    PlayerData& record = Record();
    record.AdjustCardSeasonRating(450);
    CardStandings::Note(*server.server, record);
    const auto claim = [&] { return ann.Ask(Message("CSCR"), "CSCR"); };
    EXPECT_FALSE(claim()["S"].boolValue());
    BrindleTime::SetTimeOffset(DateTime::FromDate(2026, 12, 23, 9), 0, 0);
    for (const auto& [pack, amount] : CardSeasonData::GetEndRewards(record.GetCardLeague()))
        record.inventory.Remove(InventoryKey(pack));
    const int slots = std::exchange(record.inventorySlots, std::int16_t(record.inventory.Count() + 1));
    EXPECT_FALSE(claim()["S"].boolValue()) << "there is no room for one of the two kinds of pack";
    record.inventorySlots = std::int16_t(slots);
    const BSONObject answer = claim();
    ASSERT_TRUE(answer["S"].boolValue());
    const auto* trophy =
        As<AwardTrophyInventoryData>(record.GetInventoryData(InventoryKey(BlockType::CardSeasonsTrophyFirst)));
    ASSERT_TRUE(trophy) << "it is for the best player";
    EXPECT_EQ(trophy->winnerName, server.server->OpenAccount("ann")->name);
    EXPECT_EQ(BSONObject(answer["CDL"])["Ct"].int32Value(), 5)
        << "two packs, a golden card, and the prize for the best player";
    EXPECT_EQ(record.GetCount(InventoryKey(BlockType::CardPackUncommonOne)), 3);  // the bronze league's packs
    EXPECT_FALSE(claim()["S"].boolValue());
}
