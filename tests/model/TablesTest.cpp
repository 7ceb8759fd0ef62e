// The tables that the game ships with.
#include <gmock/gmock.h>

#include "base/Log.h"
#include "base/Time.h"
#include "config/blocks/BlockTable.h"
#include "config/csv/Tables.h"
#include "config/rules/WorldBlocks.h"
#include "config/text/TextManager.h"

using namespace ConfigData;
using enum BlockType;

namespace {
struct Tables : testing::Test {
    static void SetUpTestSuite() {
        const int errors = LoggedErrorCount();
        const double start = MonotonicSeconds();
        fullInitDone = false;
        InitConfigData();
        std::printf("all tables in %.1f ms\n", (MonotonicSeconds() - start) * 1000);
        errorsOfLoading = LoggedErrorCount() - errors;
    }
    static inline int errorsOfLoading = 0;
};
}  // namespace

TEST_F(Tables, LoadWithoutAnError) { EXPECT_EQ(errorsOfLoading, 0); }

TEST_F(Tables, EveryKindHasANameAndADescription) {
    std::vector<std::string_view> without;
    for (int type = 1; type < int(END_OF_THE_ENUM); type++)
        if (TextManager::GetBlockTypeName(BlockType(type)).empty() ||
            TextManager::GetBlockTypeDescription(BlockType(type)) == TextManager::GetLocalizedText("ITEM_INFO_ERROR"))
            without.push_back(NameOf(BlockType(type)));
    EXPECT_THAT(without, testing::IsEmpty());
}

TEST_F(Tables, AvatarsStandOnGroundAndPassWhatIsOpen) {
    for (const BlockType type : {SoilBlock, Bedrock, Granite, Lava, SnowBlock, WoodBlock, RedBrick, GlassBlock, Door})
        EXPECT_TRUE(DoesBlockHaveCollider(type) && !IsBlockColliderOneWay(type)) << NameOf(type);
    for (const BlockType type : {None, EntrancePortal, CaveWall, Water, Tree, Grass, Torch, Sign, WoodenChair})
        EXPECT_FALSE(DoesBlockHaveCollider(type)) << NameOf(type);
    for (int type = 0; type < int(END_OF_THE_ENUM); type++)
        EXPECT_TRUE(!IsBlockPlatform(BlockType(type)) || IsBlockColliderOneWay(BlockType(type)))
            << NameOf(BlockType(type));
    EXPECT_EQ(GetBlockTypeInventoryItemType(CaveWall), InventoryItemType::BlockBackground);
    EXPECT_LT(GetHitsRequired(Bedrock), 0);
    EXPECT_TRUE(GetShowButtonWhenPlayerIsNearEnough(EntrancePortal));
}
