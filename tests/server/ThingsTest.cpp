// Players can get everything that was drawn: starting from what newcomers have after the tutorial, there is a way to
// every type of item. Exceptions are listed in assets/tables/blocks/withheld.txt with their reasons.
#include <fnmatch.h>

#include "Folders.h"
#include "base/EnumNames.h"
#include "base/Files.h"
#include "base/Text.h"
#include "localserver/Sources.h"
#include "model/config/blocks/BlockTable.h"
#include "model/config/rules/Inventory.h"
#include "model/config/rules/ItemKinds.h"
#include "model/data/AuctionGoods.h"
#include "model/data/Blueprints.h"
#include "model/data/DailyQuest.h"
#include "model/data/EventDates.h"
#include "model/data/Familiars.h"
#include "model/data/IapItems.h"
#include "model/data/PetConfigData.h"
#include "model/data/QuestGivers.h"
#include "model/data/RollDailyBonus.h"
#include "model/data/RoulettePrizes.h"
#include "model/data/Sales.h"
#include "model/data/VendorCatalogs.h"
#include "model/player/AchievementState.h"
#include "model/transport/BrindleTime.h"
#include "model/world/Seeds.h"
#include "model/world/pets/PetAdventure.h"
#include "tests/server/TestClient.h"

using enum BlockType;

namespace {
// Tries every way to get items once, including those of all seasons.
class Walk {
public:
    Walk() {
        Breed();
        Buy();
        Make();
        Earn();
        for (const Source* source : Entered<Source>::All())
            for (const Yield& way : source->yields()) ways.push_back(way);
    }

    std::set<BlockType> From(std::set<BlockType> held) const {
        for (std::size_t before = 0; std::exchange(before, held.size()) != held.size();)
            for (const Yield& way : ways)
                if (std::ranges::all_of(way.needs, [&](BlockType need) { return held.contains(need); }))
                    held.insert(way.things.begin(), way.things.end());
        return held;
    }

    std::set<std::string> heldOtherwise;

private:
    // Notes items whose type differs from the block table's, as players couldn't use them.
    BlockType Thing(InventoryKey item) {
        if (item.itemType != InventoryItemType::Seed && item != InventoryKey(item.blockType))
            heldOtherwise.insert(item.ToString());
        return item.blockType;
    }
    void Add(std::vector<BlockType> needs, BlockType thing) { ways.push_back({std::move(needs), {thing}}); }

    static bool HasSeeds(BlockType type) {
        return ConfigData::GetBlockDropSeedPercentage(type) > 0 || Seeds::GetBlockTuple(type);
    }
    void Breed() {
        for (int i = 1; i < blockTypeCount; i++) {
            const auto type = BlockType(i);
            const auto parents = Seeds::GetBlockTuple(type);
            if (parents && HasSeeds(parents->first) && HasSeeds(parents->second))
                Add({parents->first, parents->second}, type);
            Add({type}, ConfigData::GetTreeExtraDropBlock(type));
            Add({type}, ConfigData::GetBlockExtraDropBlock(type));
        }
    }

    void Buy() {
        const DateTime now = BrindleTime::Get(), newYear = DateTime::FromDate(now.Year(), 1, 1);
        for (int day = 0; day < 366; day++) {  // a calendar year: two Easters can be further apart than 365 days
            BrindleTime::SetTimeOffset(newYear.AddDays(day), 0, 0);
            for (const auto& [category, packs] : ItemPacks::itemPacks)
                for (const ItemPack& each : packs) Open(ItemPacks::GetItemPack(each.id));
            for (int id = 0; id < int(DailyBonusRollId::LAST_ENUM); id++)
                if (const auto reward = RollDailyBonus::FindReward(DailyBonusRollId(id))) Add({}, Thing(reward->item));
        }
        BrindleTime::SetTimeOffset(now, 0, 0);
        for (const auto& [name, catalog] : VendorCatalogs::catalogs)
            for (const VendorCatalogItem& offer : catalog.availableItems)
                Add({Thing(offer.priceItem)}, Thing(offer.soldItem));
        for (const auto& [type, items] : IapItems::GetFullIAPList())
            for (const IapItem& item : items) Add({}, item.itemType);
    }
    void Open(const ItemPack& pack) {
        if (pack.isSteamOnly || !Sales::IsInSeason(pack)) return;
        for (const auto* drops : {&pack.sureDrops, &pack.randomDropsBucket1, &pack.randomDropsBucket2})
            for (const PackDrop& drop : *drops)
                if (sold.insert(drop.item.blockType).second) Add({}, Thing(drop.item));
    }

    void Make() {
        const auto make = [this](BlockType machine, const std::vector<RequiredItem>& usedUp, BlockType result) {
            std::vector<BlockType> needs = Types(usedUp, [this](const auto& item) { return Thing(item.itemType); });
            needs.push_back(machine);
            Add(needs, result);
        };
        for (const auto& [result, blueprint] : Blueprints::blueprints)
            make(Replicator, blueprint.AsRecipe().UsedUp(), blueprint.resultBlockType);
        for (const auto* recipes :
             {&FishingGears::fishingGears, &MiningGears::miningGears, &FlyingMounts::flyingMounts,
              &FishingRodUpgrades::fishingRodUpgrades, &MiningPickaxeUpgrades::miningPickaxeUpgrades})
            for (const auto& [type, recipe] : *recipes) make(None, recipe.UsedUp(), recipe.resultBlockType);
        for (const auto& [type, potion] : PotionDatas::potions)
            if (potion.isCraftable) make(MagicCauldron, potion.itemRequirements, type);
        for (const auto& [type, food] : FamiliarFoodDatas::familiarFoods)
            make(FAMFoodMachine, food.itemRequirements, type);
        for (const auto& [type, familiar] : Familiars::familiars)
            for (const BlockType grown : familiar.evolvesInto) Add({FAMEvolverator, type}, grown);
        for (int i = 1; i < blockTypeCount; i++) {
            const auto type = BlockType(i);
            if (ConfigData::GetConversionRate(type) > 0 && !ConfigData::IsItemUsedForRandomConversion(type))
                Add({type}, Thing(ConfigData::GetConversionResultBySourceType(type)));
            if (const AIPetType pet = PetConfigData::GetPetTypeByVirtualPetBlockType(type); pet != AIPetType::None)
                Add({type}, PetConfigData::GetPetBlockTypeByPetType(pet));
        }
    }

    void Earn() {
        for (int i = 0; i < AchievementState::count; i++)
            for (int level = 1; const auto reward = AchievementState::GetReward(Achievement(i), level); level++)
                Add({}, Thing(reward->itemRewardType));
        for (const DailyQuestList* list :
             {&DailyQuestGiver::questList, &DailyQuestGiver::tutorialQuestList, &ClanQuestPersonalGiver::questList})
            for (const auto& quest : list->quests)
                for (const DailyQuestStep& step : quest->steps)
                    for (const std::string& name : step.prizeNames)
                        if (const auto type = BlockTypeNamed(name)) Add({}, *type);
        for (const auto& [id, giver] : QuestGivers::questGiverList)
            for (const QuestGiverPhase& phase : giver.questLine) {
                Add({}, Thing(phase.prize.Key()));
                for (const QuestItem& wanted : phase.completeRequirements) Thing(wanted.Key());
            }
        // A hundred days of a fully trained pet, around the time of the Halloween event.
        const std::int64_t autumn =
            EventDates::GetEventStartDateTime(WorldRandomEventType::HalloweenSpirits).AddDays(1).ticks;
        for (const BlockType found : PetAdventure::Finds({.level = 10,
                                     .begin = autumn,
                                     .end = autumn + 100 * TimeSpan::ticksPerDay,
                                     .happiness = 100,
                                     .obedience = 100,
                                     .seed = 1}))
            Add({PetDog}, found);
        using namespace RollRoulettePrize;
        const DateTime now = BrindleTime::Get();
        for (int quarter = 0; quarter < 8; quarter++) {
            BrindleTime::SetTimeOffset(now.AddDays(91 * quarter), 0, 0);
            for (const auto& [pool, token] :
                 {std::pair(PrizePoolType::Mining, ConsumableMiningToken), std::pair(PrizePoolType::JetRace, None)}) {
                Add({token}, GetCurrentMainPrize(pool).prize);
                for (int stars = 1; stars < int(RewardLevel::END_OF_THE_ENUM); stars++)
                    for (const RoulettePrize& prize : GetPrizeListingForSector(pool, RewardLevel(stars)))
                        Add({token}, Thing(prize.ik));
            }
        }
        BrindleTime::SetTimeOffset(now, 0, 0);
    }

    std::vector<Yield> ways;
    std::set<BlockType> sold;
};

// Patterns of the kinds that are meant for nobody.
std::vector<std::string> Withheld() {
    std::vector<std::string> patterns;
    for (const std::string& line : Split(ReadTextFile(SOURCE_DIR "/assets/tables/blocks/withheld.txt").value(), '\n')) {
        const std::size_t end = line.find(" : withheld");
        if (end == std::string::npos) continue;
        for (const std::string& pattern : Split(line.substr(0, end), '|')) patterns.emplace_back(Trim(pattern));
    }
    return patterns;
}

// After the tutorial, including what is in the ground of all new worlds.
std::set<BlockType> WhatNewcomersHold() {
    TestServer server;
    std::set<BlockType> held{None};
    for (const Gender gender : {Gender::Male, Gender::Female}) {
        Account account("ann", std::nullopt);
        account.record.gender = gender;
        account.BeginNewPlayer({.tutorialState = TutorialState::NotStarted}, 0);
        for (const Inventory::Slot& slot : account.record.inventory.Slots()) held.insert(slot.key.blockType);
    }
    for (const auto biome :
         {BasicWorldBiome::Forest, BasicWorldBiome::Winter, BasicWorldBiome::Desert, BasicWorldBiome::Alien}) {
        const Room room("NEW" + std::to_string(int(biome)), biome, std::nullopt);
        for (Vector2i p; p.x < room.world.worldSizeX; p.x++)
            for (p.y = 0; p.y < room.world.worldSizeY; p.y++)
                for (const LayerType layer : {LayerType::Block, LayerType::Background, LayerType::Water})
                    held.insert(room.world.GetBlockType(p, layer));
    }
    return held;
}
}  // namespace

TEST(Things, EverythingIsAvailable) {
    const std::set<BlockType> start = WhatNewcomersHold();
    const Walk walk;
    const std::set<BlockType> held = walk.From(start);
    std::map<std::string, int> used;
    std::string missing, notMissing;
    const std::vector<std::string> withheld = Withheld();
    for (int i = 0; i < int(END_OF_THE_ENUM); i++) {
        const std::string name(NameOf(BlockType(i)));
        bool isForNobody = false;
        for (const std::string& pattern : withheld)
            if (fnmatch(pattern.c_str(), name.c_str(), 0) == 0) isForNobody = true, used[pattern]++;
        const bool isHeld = held.contains(BlockType(i));
        if (!isForNobody && !isHeld) missing += " " + name;
        if (isForNobody && isHeld && !start.contains(BlockType(i))) notMissing += " " + name;
    }
    EXPECT_THAT(walk.heldOtherwise, testing::IsEmpty());
    EXPECT_EQ(missing, "") << "nobody can get these, and withheld.txt gives no reason";
    EXPECT_EQ(notMissing, "") << "these are listed in withheld.txt, but players can get them";
    for (const std::string& pattern : withheld) EXPECT_GT(used[pattern], 0) << pattern;
}

// Or orders for the others would wait in vain.
TEST(Things, TheAuctionHouseListsOnlyWhatPlayersCanHave) {
    const std::set<BlockType> start = WhatNewcomersHold(), held = Walk().From(start);
    std::string missing, withoutSeeds;
    for (int i = 1; i < blockTypeCount; i++) {
        const auto type = BlockType(i);
        const bool hasSeeds = ConfigData::GetIsSeed(type) || ConfigData::IsBlockFertilizer(type);
        if (AuctionGoods::Contains(InventoryKey(type)) && !held.contains(type))
            missing += " " + std::string(NameOf(type));
        if (AuctionGoods::Contains({type, InventoryItemType::Seed}) && !(hasSeeds && held.contains(type)))
            withoutSeeds += " " + std::string(NameOf(type));
    }
    EXPECT_EQ(missing, "");
    EXPECT_EQ(withoutSeeds, "");
}

TEST(Things, EveryBlockCanBePutUp) {
    const std::set<BlockType> start = WhatNewcomersHold();
    World world;
    world.InitEmpty(WorldType::Default);
    const Vector2i p{5, 5};
    std::string refused;
    for (const BlockType type : Walk().From(start)) {
        const std::optional<LayerType> layer = World::GetLayerOf(type);
        if (type == None || !layer) continue;
        if (!world.SetBlock(type, p, *layer)) refused += " " + std::string(NameOf(type));
        world.SetBlock(None, p, *layer);
    }
    EXPECT_EQ(refused, "");
}

// A player who places an item on the wrong tile has to get it back, unless its seeds grow another one.
TEST(Things, WithoutSeedsAreReturnedWhenBroken) {
    const std::set<BlockType> start = WhatNewcomersHold();
    std::string lost;
    for (const BlockType type : Walk().From(start)) {
        const InventoryItemType item = ConfigData::GetBlockTypeInventoryItemType(type);
        const bool isPutUp = item == InventoryItemType::Block || item == InventoryItemType::BlockBackground ||
                             item == InventoryItemType::BlockWater;
        const bool comesBack = ConfigData::GetShouldGiveBlockBackIntoInventory(type) ||
                               ConfigData::GetBlockDropBlockPercentage(type) == 100;
        if (isPutUp && !start.contains(type) && !ConfigData::GetIsSeed(type) && !comesBack)
            lost += " " + std::string(NameOf(type));
    }
    EXPECT_EQ(lost, "");
}
