#include <gmock/gmock.h>

#include "model/bson/BSONValue.h"
#include "model/data/RoulettePrizes.h"
#include "model/transport/BrindleTime.h"

using namespace RollRoulettePrize;
using enum BlockType;

TEST(RoulettePrizes, TheMainPrizeChangesWithTheQuarter) {
    struct Case {
        int year, month, day;
        PrizePoolType pool;
        BlockType prize;
        DateTime end;
    };
    constexpr auto Mining = PrizePoolType::Mining, JetRace = PrizePoolType::JetRace;
    const Case cases[] = {
        {2020, 5, 1, Mining, FamiliarBabyFireWyvern1A, DateTime::FromDate(2021, 1, 1)},
        {2021, 3, 31, Mining, FamiliarBabyWaterWyvern1A, DateTime::FromDate(2021, 4, 1)},
        {2025, 12, 31, Mining, FamiliarBabyEarthWyvern1A, DateTime::FromDate(2026, 1, 1)},
        {2040, 12, 31, Mining, FamiliarBabyEarthWyvern1A, DateTime::FromDate(2041, 1, 1)},
        {2041, 1, 1, Mining, None, DateTime()},
        {2021, 2, 28, JetRace, MountFlyingHotRod, DateTime::FromDate(2021, 3, 1)},
        {2021, 3, 1, JetRace, MountFlyingStarFighter, DateTime::FromDate(2021, 6, 1)},
        {2026, 1, 15, JetRace, MountFlyingHotRod, DateTime::FromDate(2026, 3, 1)},
        {2040, 12, 1, JetRace, None, DateTime()},
    };
    for (const Case& each : cases) {
        BrindleTime::SetTimeOffset(DateTime::FromDate(each.year, each.month, each.day, 12), 0, 0);
        const MainPrizeWindow window = GetCurrentMainPrize(each.pool);
        EXPECT_EQ(window.prize, each.prize) << each.year << " " << each.month;
        EXPECT_EQ(window.end, each.end) << each.year << " " << each.month;
    }
    BrindleTime::SetTimeOffset(DateTime::UtcNow(), 0, 0);
}

TEST(RoulettePrizes, AnInvalidAnswerWinsNothing) {
    const WheelPrize won{RewardLevel::TwoStar, RewardType::Item, 3,
                         CollectableData(Torch, 3, InventoryItemType::Block)};
    BSONObject answer;
    won.AddTo(answer);
    const auto read = WheelPrize::Read(answer);
    ASSERT_TRUE(read && read->item);
    EXPECT_EQ(read->level, RewardLevel::TwoStar);
    EXPECT_EQ(read->item->blockType, Torch);
    EXPECT_EQ(read->item->amount, 3);
    const std::pair<const char*, BSONValue> wrong[] = {{"S", false}, {"rL", 0}, {"rL", 6}, {"rT", 1}, {"rT", 7}};
    for (const auto& [key, value] : wrong) {
        BSONObject other = answer;
        other.Set(key, value);
        EXPECT_FALSE(WheelPrize::Read(other)) << key;
    }
}
