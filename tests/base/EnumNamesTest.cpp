#include <gtest/gtest.h>

#include "base/EnumNames.h"

namespace {
enum class Fruit : std::uint8_t { Apple, Pear = 3, END_OF_ENUM };
}

TEST(EnumNames, ValuesAndNamesFindEachOther) {
    EXPECT_EQ(NameOf(Fruit::Pear), "Pear");
    EXPECT_EQ(NameOf(Fruit(2)), "");
    EXPECT_EQ(NameOf(Fruit(200)), "");
    EXPECT_EQ(Named<Fruit>("pear"), Fruit::Pear);
    EXPECT_EQ(Named<Fruit>("END_OF_ENUM"), Fruit::END_OF_ENUM);
    EXPECT_EQ(Named<Fruit>("plum"), std::nullopt);
    EXPECT_EQ(Named<Fruit>(""), std::nullopt);
}
