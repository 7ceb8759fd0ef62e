// The tables that the game ships with.
#include <gmock/gmock.h>
#include <set>

#include "base/Files.h"
#include "base/Log.h"
#include "base/Time.h"
#include "model/config/blocks/BlockTable.h"
#include "model/config/csv/Tables.h"
#include "model/config/rules/Categories.h"
#include "model/config/rules/Hits.h"
#include "model/config/rules/Locks.h"
#include "model/config/rules/PlacedBlocks.h"
#include "model/config/rules/PlacedItemRights.h"
#include "model/config/rules/Rarity.h"
#include "model/config/rules/WorldBlocks.h"
#include "model/config/text/TextManager.h"
#include "model/data/Recipes.h"
#include "model/items/DataFactory.h"
#include "model/items/Seats.h"
#include "model/world/WiringConfigData.h"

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

TEST_F(Tables, EveryBlockTypeHasANameAndADescription) {
    std::vector<std::string_view> without;
    for (int type = 1; type < int(END_OF_THE_ENUM); type++)
        if (TextManager::GetBlockTypeName(BlockType(type)).empty() ||
            TextManager::GetBlockTypeDescription(BlockType(type)) == Text("ITEM_INFO_ERROR") ||
            (GetBlockTypeInventoryItemType(BlockType(type)) == InventoryItemType::Consumable &&
             TextManager::GetBlockTypeDescription(BlockType(type)) == Text("ITEM_INFO_DECORATION")))
            without.push_back(NameOf(BlockType(type)));
    EXPECT_THAT(without, testing::IsEmpty());
}

TEST_F(Tables, AvatarsStandOnSolidBlocksAndPassOpenOnes) {
    for (const BlockType type : {SoilBlock, Bedrock, Granite, Lava, SnowBlock, WoodBlock, RedBrick, GlassBlock, Door})
        EXPECT_TRUE(DoesBlockHaveCollider(type) && !IsBlockColliderOneWay(type)) << NameOf(type);
    for (const BlockType type : {EntrancePortal, PortalMineExit, PortalMiningEntry})  // floors to stand on
        EXPECT_TRUE(DoesBlockHaveCollider(type) && IsBlockColliderOneWay(type)) << NameOf(type);
    for (const BlockType type : {None, CaveWall, Water, Tree, Grass, Torch, Sign, WoodenChair})
        EXPECT_FALSE(DoesBlockHaveCollider(type)) << NameOf(type);
    for (int type = 0; type < int(END_OF_THE_ENUM); type++)
        EXPECT_TRUE(!IsBlockPlatform(BlockType(type)) || IsBlockColliderOneWay(BlockType(type)))
            << NameOf(BlockType(type));
    for (const auto& [type, letsWaterIn] :
         {std::pair{SoilBlock, false}, {RedBrick, false}, {Door, true}, {Grass, true}, {WoodenPlatform, true}})
        EXPECT_EQ(CanBlockBeBehindWater(type), letsWaterIn) << NameOf(type);
    EXPECT_EQ(GetBlockTypeInventoryItemType(CaveWall), InventoryItemType::BlockBackground);
    EXPECT_LT(GetHitsRequired(Bedrock), 0);
    EXPECT_TRUE(GetShowButtonWhenPlayerIsNearEnough(EntrancePortal));
}

TEST_F(Tables, ToolsWorkBestOnTheirMaterials) {
    EXPECT_EQ(GetHitForceFromWeaponAndBlockClass(SoilBlock, None, 1), 200);
    EXPECT_GT(GetHitForceFromWeaponAndBlockClass(Granite, WeaponPickaxeBasic, 1),
              2 * GetHitForceFromWeaponAndBlockClass(Granite, None, 1));
    EXPECT_EQ(GetHitForceFromWeaponAndBlockClass(Bedrock, WeaponPickaxeDark, 9), 0);
    EXPECT_EQ(CompareMiningPickaxeEfficiencyAgainstRocks(WeaponPickaxeFlimsy, WeaponPickaxeBasic), 1);
    EXPECT_EQ(CompareMiningPickaxeEfficiencyAgainstRocks(WeaponPickaxeEpic, WeaponPickaxeBasic), 2);
}

// The station that upgrades them promises it.
TEST_F(Tables, AMoreEfficientPickaxeNeedsFewerBlows) {
    const auto blows = [](BlockType pickaxe) {
        int sum = 0;
        for (const BlockType rock : {MiningRockSoft1, MiningRockMedium1, MiningRockHard1}) {
            const int force = GetHitForceFromWeaponAndBlockClass(rock, pickaxe, 1);
            sum += (GetHitsRequired(rock) + force - 1) / force;
        }
        return sum;
    };
    for (const auto& [before, upgrade] : MiningPickaxeUpgrades::miningPickaxeUpgrades) {
        const BlockType after = upgrade.resultBlockType;
        const bool isBetter = CompareMiningPickaxeEfficiencyAgainstRocks(before, after) == 1;
        EXPECT_TRUE(!isBetter || blows(after) < blows(before)) << NameOf(after);
    }
}

TEST_F(Tables, ItemsAreInTheRightInventoryCategories) {
    using enum InventorySubCategoryType;
    EXPECT_EQ(GetInventorySubCategoryTypeByInventoryKey(CaveWall, false), BackgroundsGeneric);
    EXPECT_EQ(GetInventorySubCategoryTypeByInventoryKey(CaveWall, true), SeedsBackgrounds);
    EXPECT_EQ(GetInventorySubCategoryTypeByInventoryKey(LockWorld, true), BlocksLocks);
    EXPECT_EQ(GetInventorySubCategoryTypeByInventoryKey(Fertilizer, true), MiscFertilizers);
    EXPECT_EQ(GetInventoryMainCategoryTypeFromSubCategory(All), InventoryMainCategoryType::Misc);
    EXPECT_EQ(GetInventorySubCategoriesForMainCategory(InventoryMainCategoryType::Props).size(), 10u);
}

TEST_F(Tables, EveryItemHasItsRarityAndValue) {
    using enum ItemRollValuation;
    const std::pair<BlockType, ItemRollValuation> rarities[] = {{ButterflyDayZebraLongtail, Rare},
                                                                {FishingRodBambooFine, Uncommon},
                                                                {WingsDarkPixie, Legendary},
                                                                {FamiliarBabyAirWyvern1A, Legendary},
                                                                {SuitSuperheroHulkRed, LegendaryPlus},
                                                                {FossilTRexPart1, UltraRare},
                                                                {Graffiti1a, Rare}};
    for (const auto& [type, rarity] : rarities)
        EXPECT_EQ(GetGenericItemRarity(InventoryKey(type)), rarity) << NameOf(type);
    EXPECT_EQ(GetRecycleValue(MiningGemDiamondHuge), 0);
    EXPECT_EQ(GetRecycleValue(MiningNuggetDark), 3);
    for (const BlockType dug : {SoilBlock, CaveWall, Granite, WoodBlock})
        EXPECT_EQ(GetRecycleValue(dug), 2) << NameOf(dug) << ", as the shop tells newcomers";
}

TEST_F(Tables, TreesComeInAllThreeShapes) {
    std::set<int> shapes;
    for (int type = 1; type <= 9; type++) shapes.insert(GetBlockTreeSpriteIndex(BlockType(type)));
    EXPECT_THAT(shapes, testing::ElementsAre(0, 1, 2));
}

TEST_F(Tables, PlacedItemsHaveThePropertiesTheirClassesExpect) {
    std::vector<std::string> wrong;
    for (int number = 1; number < int(END_OF_THE_ENUM); number++) {
        const auto type = BlockType(number);
        const auto expect = [&](bool holds, const char* what) {
            if (!holds) wrong.push_back(fmt::format("{} {}", NameOf(type), what));
        };
        if (As<IReservedPosition>(DataFactory::SpawnDataClassForEnum(type)))
            expect(CanSitDownToBlock(type) != GetHidePlayerBlock(type), "neither seats nor hides");
        if (ShouldHitActivateLockedBlockAnimation(type)) expect(GetHitBuffer(type) > 0, "isn't switched by a blow");
        if (IsAnyDoor(type) || IsBlockPortal(type) || IsBlockLock(type) || IsBlockStorage(type))
            expect(GetHitBuffer(type) == 0, "is switched by a blow");
        if (IsBlockLock(type) || IsBlockStorage(type) || IsBlockTrap(type) || IsAnyDoor(type))
            expect(GetToolUsableForBlock(type) == PlayerTool::WrenchTool, "isn't opened by the wrench");
    }
    EXPECT_THAT(wrong, testing::IsEmpty());
    for (const BlockType spring :
         {Mushroom, MushroomGreen, SpringBoard, SuperHeroSpringBoard, AlienMushroom, JetRaceTrampoline, BounceBlobGreen,
          BounceBlobOrange, BounceBlobPurple, AirTrampoline})
        EXPECT_TRUE(IsBlockSpring(spring)) << NameOf(spring);
}

TEST_F(Tables, SwitchesLookDifferentOnAndOff) {
    const std::filesystem::path blocks = AssetPath("pictures/blocks");
    for (int type = 1; type < int(END_OF_THE_ENUM); type++) {
        const std::string name(NameOf(BlockType(type)));
        if (GetHitBuffer(BlockType(type)) == 0 || IsBlockTrap(BlockType(type))) continue;
        const auto has = [&](const char* look) { return std::filesystem::exists(blocks / (name + look + ".png")); };
        EXPECT_TRUE(has(".other") || has("@1") || has(".effect") || has(".up")) << name;
    }
}

TEST_F(Tables, BackItemsChangeJumps) {
    using enum PlayerJumpMode;
    constexpr std::pair<BlockType, PlayerJumpMode> modes[] = {{CapeFrost, Parachute},
                                                              {CapeAdminDuskroverTriple, Triple},
                                                              {BackParachute, Parachute},
                                                              {ShirtBirdTribe, Parachute},
                                                              {WingsDemon, Double},
                                                              {WingsTripple, Triple},
                                                              {JetPackSoda, Rocket},
                                                              {JetPackLongJumpPumpkin, LongJump},
                                                              {SuitSuperheroHulkRed, Rocket},
                                                              {MountFlyingBathtub, MountFlying},
                                                              {CapeAdminDuskroverNormal, Normal},
                                                              {CapeGreen, Normal}};
    for (const auto& [item, mode] : modes) EXPECT_EQ(GetPlayerJumpModeForBlock(item), mode) << NameOf(item);
}
