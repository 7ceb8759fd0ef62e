// The cards of a player's record: collection, decks, crafting and seasons.
#include <gtest/gtest.h>

#include "model/bson/SimpleBSON.h"
#include "model/data/CardCrafting.h"
#include "model/data/CardSeasonData.h"
#include "model/player/CardUse.h"
#include "model/player/PlayerData.h"

namespace {
using enum CardVariant;
constexpr CollectionCardData Of(int card, int count = 1, CardVariant variant = None) {
    return {variant, std::uint8_t(count), Card(card)};
}

// Cards 11 and 12 are characters, 13 an action; 12 is legendary.
class CardsTest : public testing::Test {
protected:
    void SetUp() override {
        CardConfigData::Init();
        for (int card = 1; card <= 40; card++) {
            CardConfig config;
            config.cardType = card == 13 ? CardType::Action : CardType::Character;
            config.cardRarity = card == 12 ? CardRarity::Legendary : CardRarity::Common;
            config.isCraftable = true;
            CardConfigData::SetCardConfig(Card(card), config);
        }
    }
    void TearDown() override { CardConfigData::Init(); }
    int ErrorOfAdding(CollectionCardData card, CardDeckType deck) const {
        CardDeckError error;
        const bool fits = player.CanCardBeAddedToDeck(card, deck, error);
        EXPECT_EQ(fits, error == CardDeckError::None);
        return int(error);
    }
    PlayerData player;
};
}  // namespace

TEST_F(CardsTest, ACollectionHoldsNinetyNineOfEach) {
    EXPECT_FALSE(player.AddCardToCollection(Of(11), 99));
    EXPECT_TRUE(player.AddCardToCollection(Of(11), 98));
    EXPECT_TRUE(player.AddCardToCollection(Of(11), 1));
    EXPECT_FALSE(player.AddCardToCollection(Of(11), 1));
    EXPECT_TRUE(player.AddCardToCollection(Of(11, 1, Golden), 1));
    EXPECT_EQ(player.GetPlayerCardAmount(Of(11)), 99);
    EXPECT_EQ(player.GetPlayerCardAmount(Of(11, 1, Golden)), 1);
    CollectionCardData problem;
    EXPECT_FALSE(player.DoesCardCollectionHaveRoomForPack(CardPackType::Basic, problem));
    EXPECT_EQ(problem, Of(11, 99));
}

TEST_F(CardsTest, DustBecomesCardsAndBack) {
    player.cardDustAmount = 80;
    EXPECT_EQ(player.CreateCollectionCard(Of(11), 4), 0);  // 100
    EXPECT_EQ(player.CreateCollectionCard(Of(11), 3), 75);
    EXPECT_EQ(player.CreateCollectionCard(Of(1), 1), 0);  // everybody has this card
    EXPECT_EQ(player.GetPlayerCardAmount(Of(11)), 3);
    EXPECT_EQ(player.DustCollectionCard(Of(11), 2), 2);
    EXPECT_EQ(player.cardDustAmount, 7);
    // The server took more cards than there were: none are left, and there is no dust for them.
    EXPECT_EQ(player.DustCollectionCard(Of(11), 2), 0);
    EXPECT_EQ(player.GetPlayerCardAmount(Of(11)), 0);
    player.AddCardDust(std::numeric_limits<int>::max());
    EXPECT_EQ(player.cardDustAmount, PlayerData::mostCurrency);
}

TEST_F(CardsTest, DecksFollowTheirRules) {
    for (const int card : {11, 12, 13}) player.AddCardToCollection(Of(card), 3);
    player.AddCardToCollection(Of(11, 1, Golden), 1);
    constexpr auto basic = CardDeckType::Basic, advanced = CardDeckType::Advanced;
    EXPECT_EQ(ErrorOfAdding(Of(13), basic), 5);
    EXPECT_EQ(ErrorOfAdding(Of(13), advanced), 0);
    EXPECT_EQ(ErrorOfAdding(Of(14), basic), 3);
    EXPECT_TRUE(player.AddCardToDeck(Of(12), basic));
    EXPECT_TRUE(player.AddCardToDeck(Of(11, 1, Golden), basic));
    EXPECT_TRUE(player.AddCardToDeck(Of(11), basic));
    EXPECT_EQ(ErrorOfAdding(Of(11), basic), 2);
    EXPECT_EQ(player.basicDeck, (std::vector{Of(11), Of(11, 1, Golden), Of(12)}));
    EXPECT_EQ(player.GetCardDeckValue(basic), 7);
    EXPECT_TRUE(player.ValidateDeck(basic));

    // The deck loses the cards that the collection no longer has.
    player.RemoveCardFromCollection(Of(12, 3));
    EXPECT_FALSE(player.ValidateDeck(basic));
    EXPECT_EQ(player.GetCardDeckValue(basic), 2);
    EXPECT_TRUE(player.ValidateDeck(basic));
}

TEST_F(CardsTest, StarterCardsFillTheFirstDeck) {
    EXPECT_FALSE(player.AddStarterCardsToBasicDeck());  // they aren't collected yet
    EXPECT_TRUE(player.basicDeck.empty());
    for (int card = 1; card <= 10; card++) player.AddCardToCollection(Of(card, 2), 1);
    EXPECT_TRUE(player.AddStarterCardsToBasicDeck());
    EXPECT_TRUE(player.IsCardDeckComplete(CardDeckType::Basic));
    EXPECT_TRUE(player.CanSendMultiplayerMinigameRequest());
}

TEST_F(CardsTest, DocumentsAreRead) {
    BSONObject document;
    document.Set("gems", 0), document.Set("slots", 20), document.Set("inv", ByteArray());
    document.Set("cc", std::vector<std::int32_t>{0x0A0101, 0x0A0100, 0xA40100, -1});
    document.Set("cdB", std::vector<std::int32_t>{0x0A0100});
    document.Set("c", std::int64_t(5)), document.Set("i", std::vector<std::int32_t>{650, 2});
    document.Set("cBU", std::vector<std::int32_t>{4});
    const PlayerData read(*SimpleBSON::Dump(document));
    EXPECT_EQ(read.cardCollection.size(), 1u);
    EXPECT_EQ(read.GetPlayerCardAmount(Of(10, 1, Golden)), 1);
    EXPECT_EQ(read.GetCardDeckValue(CardDeckType::Basic), 1);
    EXPECT_EQ(read.GetCardLeague(), CardLeagues::Silver);
    EXPECT_TRUE(read.HasUnlockedCardBack(CardBacks::Special02));
    EXPECT_FALSE(read.HasUnlockedCardBack(CardBacks::Special01));
}

TEST(CardSeasons, RatingsHaveFloors) {
    constexpr struct {
        int before, change, after;
    } cases[] = {{40, -30, 40},      {40, 70, 110},       {120, -50, 100}, {1010, -950, 100},
                 {4450, -100, 4400}, {4450, -4449, 4400}, {650, 10, 660}};
    for (const auto& [before, change, after] : cases)
        EXPECT_EQ(CardSeasonData::GetRatingAfterMatch(before, change), after) << before << " " << change;
}

TEST(CardSeasons, LastTwentyTwoDays) {
    const DateTime start = DateTime::FromDate(2024, 5, 1, 8), end = DateTime::FromDate(2024, 5, 23, 8);
    const std::pair<DateTime, DateTime> cases[] = {{start, start},
                                                   {start - TimeSpan{1}, {}},
                                                   {end, start},
                                                   {end + TimeSpan{1}, {}},
                                                   {DateTime::FromDate(2021, 8, 5), {}}};
    for (const auto& [now, season] : cases) EXPECT_EQ(CardSeasonData::GetSeasonStart(now), season) << now.ticks;
}

// Written out as players read it: the battle days and hours, and the months with a season.
TEST(CardSeasons, EveryHourOfTwoMonthsFollowsTheCalendar) {
    const std::set<int> battleDays{1, 4, 7, 10, 13, 16, 19, 22};
    const auto isBattle = [&](DateTime time) {
        const int day = time.Day(), hour = time.Hour();
        return hour == 2 ? battleDays.contains(day - 1)
                         : battleDays.contains(day) && (hour == 8 || hour == 14 || hour == 20);
    };
    const TimeSpan half = TimeSpan::FromMinutes(30);
    for (DateTime hour = DateTime::FromDate(2026, 11, 20); hour < DateTime::FromDate(2027, 1, 20);
         hour = hour + TimeSpan::FromHours(1)) {
        const DateTime end = isBattle(hour) ? hour + TimeSpan::FromHours(1) : DateTime();
        ASSERT_EQ(CardSeasonData::GetBattleHourEnd(hour + half), end) << hour.Month() << " " << hour.Day();
        DateTime next = hour + TimeSpan::FromHours(1);
        while (!isBattle(next)) next = next + TimeSpan::FromHours(1);
        ASSERT_EQ(CardSeasonData::GetNextBattleHourStart(hour + half), next) << hour.Month() << " " << hour.Day();
    }
}

TEST(CardSeasons, SeasonsFollowOneAnother) {
    const auto first = [](int year, int month) { return DateTime::FromDate(year, month, 1, 8); };
    const struct {
        DateTime now, last, next;
    } cases[] = {{DateTime::FromDate(2021, 8, 5), {}, first(2021, 9)},
                 {DateTime::FromDate(2021, 9, 5), {}, first(2021, 10)},
                 {DateTime::FromDate(2026, 12, 31), first(2026, 12), first(2027, 1)},
                 {DateTime::FromDate(2027, 1, 1, 7), first(2026, 12), first(2027, 1)},
                 {DateTime::FromDate(2027, 1, 23, 8), first(2026, 12), first(2027, 2)},
                 {DateTime::FromDate(2027, 1, 23, 9), first(2027, 1), first(2027, 2)}};
    for (const auto& [now, last, next] : cases) {
        EXPECT_EQ(CardSeasonData::GetLastSeasonStart(now), last) << now.ticks;
        EXPECT_EQ(CardSeasonData::GetNextSeasonStart(now), next) << now.ticks;
    }
}

TEST(Cards, ADeckKeepsItsCards) {
    PlayerData player;
    player.AddCardToCollection(Of(20, 2), 1);
    EXPECT_TRUE(CardUse::CanSpare(player, Of(20, 1)));
    EXPECT_FALSE(CardUse::CanSpare(player, Of(21, 1)));
    player.AddCardToDeck(Of(20, 1), CardDeckType::Basic);
    EXPECT_TRUE(CardUse::CanSpare(player, Of(20, 1)));
    player.AddCardToDeck(Of(20, 2), CardDeckType::Advanced);
    EXPECT_FALSE(CardUse::CanSpare(player, Of(20, 1)));
}
