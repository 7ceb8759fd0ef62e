#include <gtest/gtest.h>

#include "model/world/PositionConversions.h"
#include "model/world/creatures/EventCreature.h"

using enum WorldRandomEventType;

// Clients have different frame rates, and the server has its own steps, but all must see it in the same place.
TEST(EventCreature, IsInOnePlaceAtAnyFrameRate) {
    const std::vector<Vector2i> path{{44, 30}, {40, 34}, {46, 36}, {38, 30}, {42, 28}};
    for (const auto event :
         {HalloweenSpirits, XmasSnowflakes, ValentinesDay, ChineseNewYear, SuperHero, EasterEggHunt}) {
        EventCreature fast(event, {40 * tileSize, 30 * tileSize}, -1), slow = fast;
        if (event == HalloweenSpirits) {
            fast.Follow(path);
            slow.Follow(path);
        }
        for (int second = 0; second < 40; second++) {
            for (int i = 0; i < 60; i++) fast.Step(1 / 60.0f);
            for (int i = 0; i < 4; i++) slow.Step(1 / 4.0f);
            EXPECT_LT(Distance(fast.place, slow.place), tileSize / 2) << int(event) << " after " << second;
        }
        const Vector2 start{40 * tileSize, 30 * tileSize};
        EXPECT_EQ(event == EasterEggHunt, fast.place == start);
    }
}

TEST(EventCreature, SpiritsReachTheEndOfTheirPath) {
    EventCreature spirit(HalloweenSpirits, {}, 1);
    spirit.Follow({{3, 3}, {1, 5}});
    for (int i = 0; i < 60 && !spirit.HasArrived(); i++) spirit.Step(1);
    EXPECT_TRUE(spirit.HasArrived());
}
