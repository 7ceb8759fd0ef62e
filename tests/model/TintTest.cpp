// Tints as written in the tables.
#include <gtest/gtest.h>

#include "model/config/Tint.h"

using Tint = HueSaturationBrightnessTint;

TEST(Tint, IsReadFromOneToTwelveWords) {
    EXPECT_EQ(Tint::FromText("10 -20 30"), (Tint{10, -20, 30}));
    EXPECT_EQ(Tint::FromText("5"), (Tint{5, 127, 127}));
    EXPECT_EQ(Tint::FromText(""), (Tint{0, 127, 127}));
    const Tint whole = Tint::FromText("1 2 3 255 0 0 255 300 20 10 255 1.5");
    EXPECT_EQ(whole, (Tint{1, 2, 3, {1, 0, 0, 1}}));  // the base colour is not used
    EXPECT_EQ(whole.baseColor, Color::FromBytes(44, 20, 10, 255));
    EXPECT_EQ(whole.baseColorMultiplier, 1.5f);
    for (const char* faulty : {"0 0 0 1", "0 0 0 1 1 1", "0 0 0 1 1 1 x", "0 0 0 1 1 1 1 0 0 0 0"})
        EXPECT_THROW(Tint::FromText(faulty), std::invalid_argument) << faulty;
}
