#include <gtest/gtest.h>

#include "base/Log.h"
#include "base/Text.h"
#include "model/config/CommonValues.h"
#include "model/config/Limits.h"
#include "model/config/blocks/BlockTable.h"
#include "model/config/csv/Parsers.h"
#include "model/config/rules/AvatarMovement.h"
#include "model/config/rules/Farming.h"
#include "model/config/rules/WorldBlocks.h"
#include "model/world/Seeds.h"

using namespace ConfigData;

namespace {
using enum BlockType;

// A row in which only these cells are filled: Row({{1, "5"}, {11, "700"}}).
std::string Row(const std::map<std::size_t, std::string>& named, std::size_t count = 96) {
    std::vector<std::string> cells(count);
    for (const auto& [index, text] : named) cells[index] = text;
    return Join(cells, ",") + "\n";
}
std::string Defaults() {
    std::map<std::size_t, std::string> cells;
    for (std::size_t i = 0; i <= 100; i++) cells[i] = "0";
    for (const std::size_t range : {17, 18, 21}) cells[range] = "0-0";
    cells[61] = cells[62] = "-0.04 0.04";
    cells[74] = "1 0 1";
    cells[13] = "1", cells[15] = "900", cells[68] = "2";
    return Row(cells, 101);
}
}  // namespace

TEST(BlockTable, RowsReplaceDefaults) {
    oCsvParser::ParseDefaultsForBlocks(Defaults());
    oCsvParser::ParseCommonValues(",,,,,,,,,,,,,,,,,,,,,,-8\n");
    oCsvParser::ParseWorldBlocks(Row({{1, "1"},
                                      {9, "0"},
                                      {11, " 5"},
                                      {13, "5-10"},
                                      {17, "15%"},
                                      {42, "4278190335"},
                                      {46, "1"},
                                      {56, "-0.5 2"},
                                      {63, "7"}}) +
                                 Row({{1, std::to_string(int(END_OF_THE_ENUM))}, {45, "yes"}}));
    EXPECT_EQ(GetHitsRequired(SoilBlock), 5);
    EXPECT_FALSE(DoesBlockHaveCollider(SoilBlock));
    EXPECT_EQ(GetTreeDropBlockRangeMax(SoilBlock), 10);
    EXPECT_TRUE(GetBlockDropGemRange(SoilBlock).isPercentage);
    EXPECT_EQ(GetBlockDropGemRangeMax(SoilBlock), 15);
    EXPECT_EQ(GetBlockParticleColor(SoilBlock), (Color{1, 0, 0, 1}));
    EXPECT_EQ(GetBlockTreeSpriteIndex(SoilBlock), 0);
    EXPECT_EQ(GetBlockHitEffectOffsetX(SoilBlock), (Vector2{-0.5f, 2}));
    EXPECT_EQ(weaponMaxRange, 7);
    EXPECT_FALSE(GetIsSeed(END_OF_THE_ENUM));

    EXPECT_TRUE(DoesBlockHaveCollider(Granite));
    for (const int outside : {-1, blockTypeCount}) EXPECT_EQ(GetHitsRequired(BlockType(outside)), 900);
    EXPECT_EQ(GetBlockGravity(Granite, GravityMode::Low, FPSSetting::FPS30), -4);
    EXPECT_EQ(GetBlockRange(None, 1), 1);
    EXPECT_EQ(GetBlockRange(SoilBlock, 3), 3);
    EXPECT_TRUE(DoesBlockCauseDeathByCollider(Granite));
    EXPECT_FALSE(DoesBlockCauseDeathByCollider(HatchWooden));
}

TEST(BlockTable, ABadRowIsReportedAndLeftOut) {
    std::vector<std::string> reports;
    ListenToLog([&](LogLevel, const std::string& line) { reports.push_back(line); });
    oCsvParser::ParseDefaultsForBlocks(Defaults());
    oCsvParser::ParseWorldBlocks(Row({{1, "5"}, {11, "1"}, {12, "many"}}) + "\n" +
                                 Row({{1, std::to_string(blockTypeCount)}}) + Row({{1, "6"}, {11, "3"}}));
    ListenToLog({});
    EXPECT_EQ(GetHitsRequired(Sand), 900);
    EXPECT_EQ(GetHitsRequired(SandStone), 3);
    ASSERT_EQ(reports.size(), 3u);
    EXPECT_TRUE(Contains(reports[0], "line 1, cell 12")) << reports[0];
    EXPECT_TRUE(Contains(reports[2], "line 3, cell 1")) << reports[2];
}

TEST(BlockTable, ABadCommonValueDoesNotAffectTheOthers) {
    const float before = eyeLidsBlinkTime;
    std::vector<std::string> reports;
    ListenToLog([&](LogLevel, const std::string& line) { reports.push_back(line); });
    oCsvParser::ParseCommonValues(Row({{20, "high"}, {22, "-7"}}, 111));  // the last cell is empty
    oCsvParser::ParseDefaultsForBlocks(ReplaceAll(Defaults(), "900", "many"));
    ListenToLog({});
    EXPECT_EQ(gravity, -7);
    EXPECT_EQ(eyeLidsBlinkTime, before);
    ASSERT_EQ(reports.size(), 2u);
    EXPECT_TRUE(Contains(reports[0], "cell 20")) << reports[0];
    EXPECT_TRUE(Contains(reports[1], "cell 15")) << reports[1];
}

TEST(BlockTable, ACrossbreedIsAsComplexAsItsParentsTogether) {
    oCsvParser::ParseDefaultsForBlocks(Defaults());
    std::string rows = Row({{1, "1"}, {87, "1"}}) + Row({{1, "2"}, {87, "2"}});
    for (int i = 3; i < 44; i++)  // each is bred from the two before it: without caching this would never end
        rows += Row({{1, std::to_string(i)}, {24, std::to_string(i - 1)}, {25, std::to_string(i - 2)}});
    rows += Row({{1, "70"}, {24, "70"}, {25, "71"}});  // its own ancestor
    oCsvParser::ParseWorldBlocks(rows);
    CountAllBlocksComplexity();
    EXPECT_EQ(GetBlockComplexity(Bedrock), 3);
    EXPECT_EQ(GetBlockComplexity(Granite), 5);
    EXPECT_EQ(Seeds::GetCrossBreedingResult({SoilBlock, CaveWall}), Bedrock);
    EXPECT_EQ(Seeds::GetCrossBreedingResult({SoilBlock, SoilBlock}), None);
}

TEST(BlockTable, FarmingYieldsFollowTheDrops) {
    oCsvParser::ParseDefaultsForBlocks(Defaults());
    oCsvParser::ParseWorldBlocks(Row({{1, "1"}, {12, "0"}, {13, "1-3"}, {15, "50"}, {16, "0"}}) +
                                 Row({{1, "2"}, {12, "0"}, {13, "1-1"}, {15, "50"}, {16, "80"}}));
    EXPECT_DOUBLE_EQ(GetBlockFarmability(SoilBlock), 1);
    EXPECT_FALSE(IsBlockFarmable(SoilBlock));
    EXPECT_NEAR(GetBlockFarmability(CaveWall), 1.22, 1e-9);
    EXPECT_TRUE(IsBlockFarmable(CaveWall));
}
