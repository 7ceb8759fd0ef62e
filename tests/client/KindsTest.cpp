// What the code asks about a kind of item must be in the table: a rule that no row sets does nothing, and nobody would
// notice. The same goes for a sound that nothing makes.
#include <gmock/gmock.h>

#include "Folders.h"
#include "base/Files.h"
#include "client/audio/SoundTable.h"
#include "client/audio/SoundType.h"
#include "client/world/Wrench.h"
#include "model/config/blocks/BlockTable.h"
#include "model/config/rules/AvatarLook.h"
#include "model/config/rules/Consumables.h"
#include "model/config/rules/Faces.h"
#include "model/config/rules/Fishing.h"
#include "model/config/rules/ItemKinds.h"
#include "model/config/rules/Locks.h"
#include "model/config/rules/Minigames.h"
#include "model/config/rules/PlacedBlocks.h"
#include "model/config/rules/PlacedItemRights.h"
#include "model/config/rules/Traps.h"
#include "model/config/rules/WorldBlocks.h"
#include "model/config/rules/WornItems.h"
#include "model/config/text/TextManager.h"
#include "model/data/PetConfigData.h"
#include "model/data/Recipes.h"
#include "model/items/DataFactory.h"
#include "model/items/Signs.h"
#include "model/items/SmallRecords.h"
#include "model/player/WearableHotSpotsValidity.h"
#include "model/world/WiringConfigData.h"

using namespace ConfigData;

namespace {
template <class Visit>
void ForEachKind(Visit visit) {
    for (int number = 1; number < int(BlockType::END_OF_THE_ENUM); number++) visit(BlockType(number));
}

template <class T>
bool IsSame(const T& one, const T& other) {
    return one == other;
}
bool IsSame(const DropRange& one, const DropRange& other) { return one.from == other.from && one.to == other.to; }
bool IsSame(const DateTime& one, const DateTime& other) { return one.ticks == other.ticks; }

std::vector<SoundKind> Kinds() {
    return ReadSoundKinds(ReadTextFile(SOURCE_DIR "/assets/sounds/kinds.txt").value_or(""),
                          [](const std::string&) { return true; });
}

bool IsHeld(BlockType type) {
    const auto slots = WearableHotSpotsValidity::GetWearableHotSpots(type);
    return std::ranges::count(slots, AnimationHotSpots::TopArmItem) > 0;
}
bool Throws(BlockType type) {
    return IsBlockSpring(type) || IsBlockElastic(type) || IsBlockPinball(type) || IsBlockTrampolin(type);
}
bool Shoots(BlockType type) {
    return GetBlockHandItemType(type) == HandItemType::Gun || ShouldWeaponDoLaserFromEyes(type);
}
bool Jumps(BlockType type, PlayerJumpMode mode) { return GetPlayerJumpModeForBlock(type) == mode; }
bool HasRocket(BlockType type) { return Jumps(type, PlayerJumpMode::Rocket); }
bool HasEngine(BlockType type) { return Jumps(type, PlayerJumpMode::MountFlying); }
bool OpensByWrench(BlockType type) { return GetToolUsableForBlock(type) == PlayerTool::WrenchTool; }
bool Hurts(BlockType type) { return GetHitForce(type) > 0; }
// When hit, stepped on, in a battle, or when somebody comes near.
bool Switches(BlockType type) {
    return GetHitBuffer(type) > 0 || IsAnyDoor(type) || IsBlockOpenAfterTouchDelay(type) ||
           IsBlockDisappearingBlock(type) || IsBlockBattleBarrier(type) || IsBlockCheckPoint(type) ||
           IsBlockFinishLine(type) || ShouldSetIsAnimationOnToFalseAfterServerMessage(type) ||
           ShouldDoWalkByAnimationToBlock(type) || WiringConfigData::IsAnyWiringTrigger(type) ||
           As<IRandomSign>(DataFactory::SpawnDataClassForEnum(type));
}
bool IsPotion(BlockType type) { return PotionDatas::GetPotionData(type); }
}  // namespace

TEST(Kinds, EachColumnOfTheirTableIsUsed) {
    // Every item has been released, crumbs fly the same way from all, and whatever throws an avatar is a spring with a
    // picture of its own.
    const std::set<std::string> unused{"blockAvailabilityDate", "blockHitEffectOffsetX", "blockHitEffectOffsetY",
                                       "isBlockTrampolin"};
    std::set<std::string> same;
    const auto check = [&](const char* name, const auto& column) {
        bool differs = false;
        ForEachKind([&](BlockType type) { differs |= !IsSame(column[type], column[BlockType::SoilBlock]); });
        if (!differs) same.insert(name);
    };
#define COLUMN(table, Type, initial, Lookup, cell, defaultsCell) check(#table, table);
#include "model/config/blocks/BlockColumns.def"
#undef COLUMN
    EXPECT_EQ(same, unused);
}

// In both directions: what has the sound does it, and what does it has the sound.
TEST(Kinds, DoWhatTheySoundLike) {
    std::set<BlockMaterialClass> materials{BlockMaterialClass::Generic};  // of those without another
    ForEachKind([&](BlockType type) { materials.insert(GetBlockMaterialClass(type)); });
    EXPECT_EQ(int(materials.size()), int(BlockMaterialClass::END_OF_ENUM));

    const struct {
        SoundType sound;
        bool (*does)(BlockType);
        bool soundIsEnough = false;  // others have the usual sound, or none
    } cases[] = {
        {SoundType::PlayerBounce, Throws},
        {SoundType::PlayerBounceWithJump, Throws},
        {SoundType::EnterWater, IsBlockSwimming},
        {SoundType::ExitWater, IsBlockSwimming},
        {SoundType::PlayerRocketEmpty, HasRocket},
        {SoundType::MountFlyingEngine, HasEngine},
        {SoundType::BlockTakeHitWeaponBroken, IsPickaxe},
        {SoundType::PlayerShoot, Shoots, true},
        {SoundType::PlayerHit, IsHeld, true},
        {SoundType::TrapDoAction, IsBlockTrap, true},
        {SoundType::GotHitFromBlock, Hurts, true},
        {SoundType::OpenWrenchMenu, OpensByWrench, true},
        {SoundType::UsePotion, IsConsumablePotion, true},
    };
    const std::vector<SoundKind> kinds = Kinds();
    std::vector<std::string> wrong;
    for (const auto& [sound, does, soundIsEnough] : cases) {
        const auto& choices = kinds[std::size_t(sound)].choices;
        ForEachKind([&, sound = sound, does = does, soundIsEnough = soundIsEnough](BlockType type) {
            const bool sounds = choices.contains(int(type));
            if (sounds ? !does(type) : does(type) && !soundIsEnough)
                wrong.push_back(fmt::format("{} {}", NameOf(type), sounds ? "only sounds so" : "is silent"));
        });
    }
    EXPECT_THAT(wrong, testing::IsEmpty());
}

// A clip, or a line saying that they are silent.
TEST(Kinds, HaveTheSoundsThatTheyAskFor) {
    const struct {
        SoundType sound;
        bool (*asks)(BlockType);
    } cases[] = {
        {SoundType::ActivateBlock, Switches},
        {SoundType::DeactivateBlock, Switches},
        {SoundType::TrapDoAction, IsBlockTrap},
        {SoundType::GoInPortal, IsBlockPortal},
        {SoundType::GoOutPortal, IsBlockPortal},
        {SoundType::UsePotion, IsPotion},
        {SoundType::FireworksLaunch, IsConsumableFireworks},
        {SoundType::CollectItemWithSpecialAudio, ShouldDoCollectItemSpecialAudio},
        {SoundType::PlayerActivatedJetRaceAwardGate, IsBlockJetRaceAwardGate},
    };
    const std::vector<SoundKind> kinds = Kinds();
    std::vector<std::string> missing;
    for (const auto& [sound, asks] : cases)
        ForEachKind([&, sound = sound, asks = asks](BlockType type) {
            if (asks(type) && !kinds[std::size_t(sound)].Find(SoundKey::Block, int(type)))
                missing.push_back(fmt::format("{} {}", int(sound), NameOf(type)));
        });
    EXPECT_THAT(missing, testing::IsEmpty());
}

TEST(Kinds, HaveTheValuesThatRulesNeed) {
    const struct {
        const char* rule;
        bool (*holds)(BlockType);
        bool (*gives)(BlockType);
    } cases[] = {
        {"digs", IsHeld, Hurts},
        {"hurts", IsBlockTrap, Hurts},
        {"kills", IsBlockInstakill, Hurts},
        {"throws off and hurts", IsBlockHot,
         [](BlockType type) { return DoesBlockHaveCollider(type) && Hurts(type) && GetBlockBounceForce(type) > 0; }},
        {"throws", [](BlockType type) { return IsBlockElastic(type) || IsBlockPinball(type); },
         [](BlockType type) { return DoesBlockHaveCollider(type) && GetBlockBounceForce(type) > 0; }},
        {"lifts", IsBlockSpring,
         [](BlockType type) {
             return GetBlockNormalJumpHeight(type) > GetBlockNormalJumpHeight(BlockType::SoilBlock);
         }},
        {"blows to a side", IsBlockWind,
         [](BlockType type) { return GetBlockDirection(type) != BlockDirection::None; }},
        {"is a wall", IsAnyDoor, DoesBlockHaveCollider},
        {"has a pace of its own", ShouldCauseRunSpeedChange,
         [](BlockType type) { return GetBlockRunSpeed(type) != GetBlockRunSpeed(BlockType::SoilBlock); }},
    };
    std::vector<std::string> wrong;
    for (const auto& each : cases)
        ForEachKind([&](BlockType type) {
            if (each.holds(type) && !each.gives(type)) wrong.push_back(fmt::format("{} {}", NameOf(type), each.rule));
        });
    EXPECT_THAT(wrong, testing::IsEmpty());
}

TEST(Kinds, DoWhatTheirDescriptionsPromise) {
    const struct {
        const char* text;
        bool (*does)(BlockType);
    } cases[] = {
        {"ITEM_INFO_STORAGE", IsBlockStorage},
        {"ITEM_INFO_DOOR", [](BlockType type) { return IsAnyDoor(type) || IsBlockHatch(type); }},
        {"ITEM_INFO_TRAP", [](BlockType type) { return IsBlockTrap(type) || IsBlockInstakill(type); }},
        {"ITEM_INFO_BOUNCE", Throws},
        {"ITEM_INFO_LAVA", IsBlockHot},
        {"ITEM_INFO_CACTUS", IsBlockHot},
        {"ITEM_INFO_LIQUID", IsBlockSwimming},
        {"ITEM_INFO_FAN", IsBlockWind},
        {"ITEM_INFO_ELEVATOR", IsBlockElevator},
        {"ITEM_INFO_PORTAL", IsBlockPortal},
        {"ITEM_INFO_SEAT", [](BlockType type) { return CanSitDownToBlock(type) || GetHidePlayerBlock(type); }},
        {"ITEM_INFO_SIGN",
         [](BlockType type) {
             const WorldItem item = DataFactory::SpawnDataClassForEnum(type);
             return As<ISign>(item) || As<ISignSwitchableText>(item) || As<DiplomaData>(item);
         }},
        {"ITEM_INFO_WINGS", [](BlockType type) { return !Jumps(type, PlayerJumpMode::Normal); }},
        {"ITEM_INFO_LOCK", IsBlockLockSmall},
        {"ITEM_INFO_WORLD_LOCK", IsBlockLockWorld},
        {"ITEM_INFO_PET_MEDICINE", PetConfigData::IsPetMedicine},
        {"ITEM_INFO_FISHING_GEAR",
         [](BlockType type) {
             const auto factors = FishingData::GetGearFactors({&type, 1});
             return factors.moveSpeed * factors.pullStrength * factors.runFrequency < 1 || factors.reelingSpeed > 1;
         }},
        {"ITEM_INFO_MINING_LIGHT",
         [](BlockType type) {
             return GetMiningGearWorldLightingScaleValue(type) + GetMiningGearWorldLightingScaleValueDarkerArea(type) +
                        GetMiningGearWorldLightingDarknessAlphaDecreasePercentage(type) +
                        GetMiningGearLightCrystalWorldLightingScaleTimeIncreasePercentage(type) >
                    0;
         }},
        {"ITEM_INFO_MINING_ALARM", GetMiningGearEnemyIndicatorUsage},
    };
    std::vector<std::string> wrong;
    for (const auto& [text, does] : cases) {
        const std::string promise = Text(text);
        int count = 0;
        ForEachKind([&, does = does](BlockType type) {
            if (TextManager::GetBlockTypeDescription(type) != promise) return;
            count++;
            if (!does(type)) wrong.push_back(fmt::format("{}: {}", NameOf(type), promise));
        });
        EXPECT_GT(count, 0) << text;
    }
    EXPECT_THAT(wrong, testing::IsEmpty());
}

// Otherwise builders wouldn't find out that a radio speaks, that a barrier opens, or that a lamp can be switched.
TEST(Kinds, DoMoreThanDecorateIfTheWrenchOrHitsChangeThem) {
    constexpr BlockSet placedByServer{BlockType::TreasureSpawner, BlockType::CheckPointSpawner,
                                      BlockType::JetRaceForcefieldStart},
        animals{BlockType::Chicken, BlockType::Cow, BlockType::Sheep};  // these stay as they are when they are hit
    std::vector<std::string> wrong;
    ForEachKind([&](BlockType type) {
        const Screen settings = Wrench::ScreenOf(type);
        const bool isSet = settings != Screen::None && settings != Screen::ItemArrowSignUI,
                   isSwitched = GetHitBuffer(type) > 0 && !animals.Contains(type);
        const std::string promise = TextManager::GetBlockTypeDescription(type);
        const bool isPlain = promise == Text("ITEM_INFO_DECORATION") || promise == Text("ITEM_INFO_BLOCK") ||
                             promise == Text("ITEM_INFO_LIGHT");
        if (isPlain && (isSet || isSwitched) && !placedByServer.Contains(type))
            wrong.push_back(fmt::format("{}: {}", NameOf(type), promise));
    });
    EXPECT_THAT(wrong, testing::IsEmpty());
}
