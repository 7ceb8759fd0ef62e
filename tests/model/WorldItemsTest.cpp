// The documents of placed items, as worlds and messages carry them.
#include <gtest/gtest.h>

#include "net/bson/SimpleBSON.h"
#include "player/record/InventoryDataFactory.h"
#include "tests/support/Describe.h"
#include "world/items/Containers.h"
#include "world/items/DataFactory.h"
#include "world/items/Locks.h"

namespace {
// What stands behind the seven keys that all have.
std::string OwnFields(const WorldItemBase& item) {
    const std::string all = Describe(item.GetAsBSON()), last = "damageNow=";
    const std::size_t end = all.find(' ', all.find(last));
    return end == std::string::npos ? "" : all.substr(end + 1);
}
}  // namespace

TEST(WorldItems, NewRecordsWriteTheirFieldsInOrder) {
    const std::pair<BlockType, std::string> cases[] = {
        {BlockType::Lantern, ""},
        {BlockType::Sign, "text=''"},
        {BlockType::DoorVIP, "isVIPOnly=true minLevel=-1 maxLevel=-1"},
        {BlockType::Bed, "isClosed=false isPlayerIn=false playerId=''"},
        {BlockType::VortexPortal, "targetWorldID='' targetEntryPointID='' name='' entryPointID='' isLocked=false"},
        {BlockType::RiftPortal,
         "targetWorldID='' targetEntryPointID='' name='' entryPointID='' isLocked=false users=[] maxUsers=3"},
        {BlockType::SmallChest,
         "storageItemsAsInventoryKeys=[] storageItemsAmounts=[] maxStorageItems=4 inventoryDatas={DatasCount=0}"},
        {BlockType::DisplayBlock, "storageItemAsInventoryKey=0 text=''"},
        {BlockType::DonationBox,
         "itemsAsInventoryKeys=[] itemsAmounts=[] inventoryDatas={DatasCount=0} playerIds=[] minRarity=0 maxItems=20"},
        {BlockType::LockWorldBattle,
         "playerWhoOwnsLockId='' playerWhoOwnsLockName='' playersWhoHaveAccessToLock=[] "
         "playersWhoHaveMinorAccessToLock=[] isOpen=false punchingAllowed=true creationTime=@0 lastActivatedTime=@0 "
         "isBattleOn=false"},
        {BlockType::MagicCauldron, "itemBeingCraftedAsBlockType=0 craftingStartTimeInTicks=9223372036854775807L"},
        {BlockType::Diploma, "achievementType=-1 stars=0 playerName=''"},
        {BlockType::Dice, "randomDiceNumber=2"},
    };
    for (const auto& [type, fields] : cases)
        EXPECT_EQ(OwnFields(*DataFactory::SpawnDataClassForEnum(type)), fields) << NameOf(type);
}

TEST(WorldItems, EveryKindComesBackFromItsDocument) {
    for (int i = 0; i < blockTypeCount; i++) {
        const WorldItem item = DataFactory::SpawnDataClassForEnum(BlockType(i), 7);
        if (!item) continue;
        const auto bytes = SimpleBSON::Dump(item->GetAsBSON());
        const WorldItem back = DataFactory::SpawnFromBSON(SimpleBSON::Load(*bytes));
        ASSERT_TRUE(back) << NameOf(BlockType(i));
        EXPECT_EQ(Describe(back->GetAsBSON()), Describe(item->GetAsBSON()));
    }
}

TEST(WorldItems, ChestsKeepTheRecordsOfTheirItems) {
    const WorldItem chest = DataFactory::SpawnDataClassForEnum(BlockType::SmallChest);
    const InventoryRecord pickaxe = InventoryDataFactory::SpawnDataClassForEnum(BlockType::WeaponPickAxe);
    As<IStorage>(chest)->slots = {{InventoryKey(BlockType::WeaponPickAxe, InventoryItemType::Weapon), 1, pickaxe},
                                  {InventoryKey(BlockType::SoilBlock, InventoryItemType::Seed), 200}};
    const WorldItem back = DataFactory::SpawnFromBSON(chest->GetAsBSON());
    const auto& slots = As<IStorage>(back)->slots;
    ASSERT_EQ(slots.size(), 2u);
    EXPECT_EQ(*slots[0].record, *pickaxe);
    EXPECT_EQ(slots[1].key, InventoryKey(BlockType::SoilBlock, InventoryItemType::Seed));
    EXPECT_EQ(slots[1].amount, 200);
    EXPECT_FALSE(slots[1].record);
}

TEST(WorldItems, LocksKnowWhoMayBuild) {
    ILockWorld lock;
    lock.blockType = BlockType::LockWorld;
    lock.playerWhoOwnsLockId = "owner";
    lock.playersWhoHaveAccessToLock = {"full;ANN"};
    lock.playersWhoHaveMinorAccessToLock = {"minor;BEN", "bare"};
    struct Case {
        const char* player;
        bool full, minor;
    };
    for (const Case& each : {Case{"owner", true, true},
                             {"full", true, false},
                             {"minor", false, true},
                             {"bare", false, true},
                             {"ANN", false, false},
                             {"FULL", false, false},
                             {"", false, false}}) {
        EXPECT_EQ(lock.DoesPlayerHaveAccessToLock(each.player, false, ClanMemberRank::None), each.full) << each.player;
        EXPECT_EQ(lock.DoesPlayerHaveMinorAccessToLock(each.player, false, ClanMemberRank::None), each.minor)
            << each.player;
    }
    // A clan's lock asks for the clan first, then for the rank.
    lock.blockType = BlockType::LockClan;
    EXPECT_FALSE(lock.DoesPlayerHaveAccessToLock("owner", false, ClanMemberRank::Leader));
    EXPECT_TRUE(lock.DoesPlayerHaveAccessToLock("member", true, ClanMemberRank::CoLeader));
    EXPECT_FALSE(lock.DoesPlayerHaveAccessToLock("member", true, ClanMemberRank::Elder));
    EXPECT_TRUE(lock.DoesPlayerHaveMinorAccessToLock("member", true, ClanMemberRank::Elder));
}
