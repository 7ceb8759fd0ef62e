#include <gtest/gtest.h>

#include "base/EnumNames.h"
#include "model/config/AvatarTypes.h"
#include "model/config/ItemTypes.h"

// These numbers are stored and sent: one name too many or too few in a list shifts the rest.
TEST(Enumerations, KeepTheirNumbers) {
    EXPECT_EQ(int(InventoryItemType::BlockWiring), 12);
    EXPECT_EQ(int(InventoryOrderType::Throwables), 40);
    EXPECT_EQ(int(InventoryOrderType::WearableBasic), 60);
    EXPECT_EQ(int(InventoryOrderType::Seeds), 100);
    EXPECT_EQ(int(InventoryOrderType::BlockSigns), 120);
    EXPECT_EQ(int(InventoryOrderType::ShardUltraRares), 150);
    EXPECT_EQ(int(InventoryOrderType::END_OF_THE_ENUM), 169);
    EXPECT_EQ(int(InventorySubCategoryType::END_OF_THE_ENUM), 51);
    EXPECT_EQ(int(BlockSortingLayerType::Block), 15);
    EXPECT_EQ(int(BlockSortingLayerType::TreeBlockImageWithAlpha), 19);
    EXPECT_EQ(int(BlockSortingLayerType::CollectableGems), 26);
    EXPECT_EQ(int(BlockSortingLayerType::Player), 29);
    EXPECT_EQ(int(BlockSortingLayerType::FrontWithAlpha), 34);
    EXPECT_EQ(int(BlockSortingLayerType::LockBorders), 38);
    EXPECT_EQ(int(BlockSortingLayerType::END_OF_ENUM), 43);
    EXPECT_EQ(int(AnimationHotSpots::TopArmItem), 24);
    EXPECT_EQ(int(AnimationHotSpots::END_OF_THE_ENUM), 35);
    EXPECT_EQ(int(AnimationNames::FaceContentTalk), 32);
    EXPECT_EQ(int(AnimationNames::Sleep), 62);
    EXPECT_EQ(int(AnimationNames::FaceHappyC), 96);
    EXPECT_EQ(int(AnimationNames::FaceSeriousCTalk), 145);
    EXPECT_EQ(int(AnimationNames::END_OF_THE_ENUM), 175);
}

TEST(Enumerations, KnowTheirNames) {
    EXPECT_EQ(NameOf(InventoryOrderType::BlocksBrindle), "BlocksBrindle");
    EXPECT_EQ(NameOf(InventoryItemType(200)), "");
    EXPECT_EQ(Named<AnimationNames>("rockROCK"), AnimationNames::RockRock);
    EXPECT_EQ(Named<AnimationNames>("Rock"), std::nullopt);
}
