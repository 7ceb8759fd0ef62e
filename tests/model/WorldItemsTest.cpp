// The documents of placed items, as they are in saved worlds and messages.
#include <gtest/gtest.h>

#include "model/bson/SimpleBSON.h"
#include "model/items/Containers.h"
#include "model/items/DataFactory.h"
#include "model/items/Doors.h"
#include "model/items/Locks.h"
#include "model/items/Pets.h"
#include "model/items/Signs.h"
#include "model/player/InventoryDataFactory.h"
#include "tests/support/Describe.h"

namespace {
// The fields after the seven that all items have.
std::string OwnFields(const WorldItemBase& item) {
    const std::string all = Describe(item.GetAsBSON()), last = "damageNow=";
    const std::size_t end = all.find(' ', all.find(last));
    return end == std::string::npos ? "" : all.substr(end + 1);
}

// A different value of the same type. Lists stay the same, as their contents depend on the item.
BSONValue Changed(const BSONValue& value) {
    using Kind = BSONValue::ValueType;
    switch (value.valueType()) {
        case Kind::Int32: return value.int32Value() + 1;
        case Kind::Int64: return value.int64Value() / 2 + 5;
        case Kind::Double: return value.doubleValue() + 0.5;
        case Kind::Boolean: return !value.boolValue();
        case Kind::String: return value.stringValue() + "ä;'";
        case Kind::UTCDateTime: return value.dateTimeValue().AddDays(1);
        default: return value;
    }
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
        {BlockType::GuestBook, "playerIds=[] messages=[] timestamps=[] approved=[] maxEntries=20 locked=false"},
    };
    for (const auto& [type, fields] : cases)
        EXPECT_EQ(OwnFields(*DataFactory::SpawnDataClassForEnum(type)), fields) << NameOf(type);
}

TEST(WorldItems, EveryTypeKeepsTheValuesOfItsDocument) {
    for (int i = 0; i < blockTypeCount; i++) {
        const WorldItem item = DataFactory::SpawnDataClassForEnum(BlockType(i), 7);
        if (!item) continue;
        BSONObject document = item->GetAsBSON();
        for (const std::string& key : document.Keys())
            if (key != "class" && key != "blockType") document.Set(key, Changed(document[key]));
        const WorldItem back = DataFactory::SpawnFromBSON(SimpleBSON::Load(*SimpleBSON::Dump(document)));
        ASSERT_TRUE(back) << NameOf(BlockType(i));
        EXPECT_EQ(Describe(back->GetAsBSON()), Describe(document));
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

TEST(WorldItems, UnreadableRecordsInAChestDoNotAffectTheOthers) {
    const auto pickaxe = InventoryKey(BlockType::WeaponPickAxe, InventoryItemType::Weapon);
    const InventoryRecord record = InventoryDataFactory::SpawnDataClassForEnum(pickaxe.blockType);
    const WorldItem chest = DataFactory::SpawnDataClassForEnum(BlockType::SmallChest);
    As<IStorage>(chest)->slots = {{pickaxe, 1, record}, {pickaxe, 1, record}, {pickaxe, 1, record}};
    BSONObject document = chest->GetAsBSON(), records(document["inventoryDatas"]);
    records.Set("0", 5);
    records.Set("1", BSONObject());
    document.Set("storageItemsAmounts", std::vector<std::int32_t>{70'000, -70'000, 1});
    document.Set("maxStorageItems", "many");
    const WorldItem read = DataFactory::SpawnFromBSON(document);
    ASSERT_TRUE(As<IStorage>(read));
    const auto& slots = As<IStorage>(read)->slots;
    ASSERT_EQ(slots.size(), 3u);
    EXPECT_FALSE(slots[0].record || slots[1].record);
    EXPECT_TRUE(slots[2].record);
    EXPECT_EQ(slots[0].amount, 32767);
    EXPECT_EQ(slots[1].amount, -32768);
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
    // A clan lock depends on the clan first, then on the rank.
    lock.blockType = BlockType::LockClan;
    EXPECT_FALSE(lock.DoesPlayerHaveAccessToLock("owner", false, ClanMemberRank::Leader));
    EXPECT_TRUE(lock.DoesPlayerHaveAccessToLock("member", true, ClanMemberRank::CoLeader));
    EXPECT_FALSE(lock.DoesPlayerHaveAccessToLock("member", true, ClanMemberRank::Elder));
    EXPECT_TRUE(lock.DoesPlayerHaveMinorAccessToLock("member", true, ClanMemberRank::Elder));
}

TEST(WorldItems, LevelDoorsKeepTheirLimitsInOrder) {
    IDoorLevelVIP door;
    struct Step {
        bool isLowest;
        int level;
        bool isTaken;
    };
    for (const Step& step : {Step{true, 351, false},
                             {true, 350, true},
                             {true, 5, true},
                             {false, 4, false},
                             {false, 0, false},
                             {false, 10, true},
                             {true, 11, false},
                             {true, -1, false}})
        EXPECT_EQ(step.isLowest ? door.SetMinLevel(step.level) : door.SetMaxLevel(step.level), step.isTaken)
            << (step.isLowest ? "lowest " : "highest ") << step.level;
    for (const int level : {4, 5, 10, 11}) EXPECT_EQ(door.CanPlayerPass(level, false), level == 5 || level == 10);
    door.isVIPOnly = true;
    EXPECT_FALSE(door.CanPlayerPass(7, false));
    EXPECT_FALSE(As<IDoorLevelVIP>(DataFactory::SpawnDataClassForEnum(BlockType::DoorVIP))->SetMaxLevel(10));
}

TEST(WorldItems, BotsHaveAFixedNumberOfTexts) {
    IRandomSign bot;
    bot.SetText("late", 5);
    bot.SetText("", 3);
    EXPECT_EQ(bot.GetRandomText(), "");
    bot.SetText("only", 2);
    EXPECT_EQ(bot.text, (std::vector<std::string>{"", "", "only"}));
    EXPECT_EQ(bot.GetRandomText(), "only");
    EXPECT_EQ(bot.GetText(7), "");
}

TEST(WorldItems, PetAdventuresTakeLongerAtHigherLevels) {
    constexpr std::int64_t start = 630'000'000'000'000'000;
    IPet pet;
    pet.adventureStartDateTimeTicks = start;
    for (const auto& [experience, minutes] :
         {std::pair{0., 120}, {399.9, 120}, {400., 150}, {219100., 720}, {1e9, 720}, {-1., 720}}) {
        pet.experienceAmount = experience;
        EXPECT_EQ(pet.GetAdventureEndDateTimeTicks(), start + minutes * TimeSpan::ticksPerMinute) << experience;
    }
}
