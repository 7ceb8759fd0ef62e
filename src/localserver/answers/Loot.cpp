#include "localserver/answers/Loot.h"

#include "base/Random.h"
#include "localserver/Gains.h"
#include "localserver/Server.h"
#include "localserver/Sources.h"
#include "model/config/blocks/BlockTable.h"
#include "model/config/rules/ItemKinds.h"
#include "model/data/AIEnemyConfigData.h"
#include "model/data/EventDates.h"
#include "model/items/PlacedRecords.h"
#include "model/player/InventoryDataFactory.h"
#include "model/player/PlayerData.h"
#include "model/requests/Message.h"
#include "model/transport/BrindleTime.h"
#include "model/world/RollDrops.h"
#include "model/world/World.h"

using enum BlockType;
using Event = WorldRandomEventType;

namespace {
// Things with records, such as familiars, lie there one by one.
void Add(Loot& loot, InventoryKey key, int amount) {
    if (key.blockType == BlockType::None) return;
    const int inStack = InventoryDataFactory::SpawnFor(key) ? 1 : amount;
    for (; amount > 0; amount -= inStack)
        loot.items.emplace_back(key.blockType, std::int16_t(inStack), key.itemType,
                                InventoryDataFactory::SpawnFor(key));
}

// What some blocks hide: usually one in `usually`, but one in `then` while the event runs.
struct Find {
    BlockType item;
    Event event;
    int usually, then;
    BlockType places[3];
    int amount = 1;  // a hundred spray cans become one piece of graffiti
};
constexpr Find finds[] = {{BoneDust, Event::ArchaeologyBoost, 40, 8, {Sand, SandyCaveWall, SandStone}},
                          {FossilPuzzle, Event::ArchaeologyBoost, 400, 80, {Sand, SandyCaveWall, SandStone}},
                          {MonolithPuzzle, Event::ArchaeologyBoost, 1200, 240, {Sand, SandyCaveWall, SandStone}},
                          {Spraycan, Event::GraffitiBoost, 60, 12, {RedBrick, GreyBrick, YellowBrick}, 50},
                          {Calendar13Fri, Event::FridayTheThirteenth, 0, 13, {BlackBrick}},
                          {WeaponMachette, Event::FridayTheThirteenth, 0, 130, {BlackBrick}},
                          {TurkeyMeal, Event::ThanksGiving, 0, 6, {Corn}},
                          {HatPilgrim, Event::ThanksGiving, 0, 40, {Corn}},
                          {PinataGeneric, Event::CincoDeMayo, 0, 8, {MagicStuff}},
                          {HatSombreroGeneric, Event::CincoDeMayo, 0, 50, {MagicStuff}},
                          {FAMFoodCandyRed, Event::CincoDeMayo, 1, 1, {PinataGeneric}, 5},
                          {HatSombreroGeneric, Event::CincoDeMayo, 10, 10, {PinataGeneric}},
                          {AnniversaryCakeGeneric, Event::VantoraAnniversary, 0, 8, {MagicStuff}},
                          {AnniversaryDisplayBlock, Event::VantoraAnniversary, 0, 50, {MagicStuff}},
                          {GuestBookAnniversary, Event::VantoraAnniversary, 0, 50, {MagicStuff}},
                          {FlowerArrangement, Event::FlowersOfSummer, 0, 10, {Lily, Rose, Sunflower}},
                          {GiantClam, Event::FlowersOfSummer, 0, 100, {Lily, Rose, Sunflower}}};
constexpr BlockType rareOnes[] = {ConsumableGemPouchBronze, ConsumableMineKeyLevel2, ConsumableRedScroll};

const Source ENTRY{[] {
    Yields ways{{.things = Types(rareOnes)}};
    for (const Find& find : finds)
        for (const BlockType place : find.places)
            if (place != None) ways.push_back({{place}, {find.item}});
    return ways;
}};

bool IsOn(Event event) { return EventDates::IsEventActiveWithRunningEventsCheck(event); }
bool IsLucky(int oneIn, float luck = 1) { return oneIn > 0 && Random::Value() * float(oneIn) < luck; }

void AddFinds(Loot& loot, BlockType brokenUp, const PlayerData& digger) {
    const auto luckWith = [&](BlockType item) {  // spray cans paint pieces, too
        const bool isForPuzzles = item == FossilPuzzle || item == MonolithPuzzle || item == Spraycan;
        return isForPuzzles && digger.GetIsPerkActive(PerksType::PuzzleSolver) ? 1 + PerkData::puzzleSolver / 100.0f
                                                                               : 1;
    };
    for (const Find& find : finds)
        if (brokenUp != None && std::ranges::count(find.places, brokenUp) > 0 &&
            IsLucky(IsOn(find.event) ? find.then : find.usually, luckWith(find.item)))
            Add(loot, InventoryKey(find.item), find.amount);
    constexpr int usually = 600, then = 100;
    if (IsLucky(IsOn(Event::TreasureBoost) ? then : usually))
        Add(loot, InventoryKey(rareOnes[Random::Range(0, int(std::size(rareOnes)))]), 1);
}

// The first level takes some forty blocks of soil, or twenty of its trees. Finer things bring more.
int ExperienceFor(BlockType type) { return 15 + ConfigData::GetBlockComplexity(type); }

// A perk brings a share more; if that is less than one gem, now and then a whole one.
int GemsFor(const PlayerData& digger, int gems) {
    const float share = digger.GetIsPerkActive(PerksType::ScentOfGold) ? PerkData::scentOfGold : 0;
    return share > 0 ? gems + int(float(gems) * share + Random::Value()) : gems;
}

int CountFruits(const SeedData& tree) {
    if (ConfigData::IsBlockFamiliar(tree.blockType)) return 1;  // hatches from an egg
    return IsOn(Event::FarmingFrenzy) ? (tree.harvestBlocks * 3 + 1) / 2 : tree.harvestBlocks;
}

Loot Harvest(const SeedData& tree, const PlayerData& digger) {
    Loot loot;
    if (tree.growthEndTime > BrindleTime::Get()) return loot;
    Add(loot, {tree.blockType, InventoryItemType::Seed}, tree.harvestSeeds);
    Add(loot, InventoryKey(tree.blockType), CountFruits(tree));
    Add(loot, InventoryKey(ConfigData::GetTreeExtraDropBlock(tree.blockType)), tree.harvestExtraBlocks);
    loot.gems = GemsFor(digger, tree.harvestGems);
    loot.experience = 2 * ExperienceFor(tree.blockType);
    AddFinds(loot, tree.blockType, digger);
    return loot;
}
}  // namespace

int GemsOf(Session& striker, AIEnemyType enemy, Vector2i p) {
    const int gems = AIEnemyConfigData::GetStatistics(enemy).gemDrop;
    const bool isDoubled = gems > 0 && striker.account->record.GetIsPerkActive(PerksType::BeneficialSavagery) &&
                           Random::Value() < PerkData::beneficialSavagery;
    if (!isDoubled) return gems;
    striker.room->SendToAll(Message("EDAFAIE").Add(p));
    return 2 * gems;
}

Loot LootOf(const World& world, Vector2i p, LayerType layer, const PlayerData& digger) {
    const BlockType type = world.GetBlockType(p, layer);
    const SeedData* tree = world.GetSeedDataAt(p);
    if (type == BlockType::Tree) return tree ? Harvest(*tree, digger) : Loot();

    Loot loot;
    loot.gems = GemsFor(digger, RollDrops::BlockDropsGems(type));
    loot.experience = ExperienceFor(type);
    // A finished picture has been rewarded: its pieces aren't dropped, or they could be used again.
    const bool isPaid = layer == LayerType::Block && world.DoesBreakingDestroyPuzzle(p, type);
    const float care = digger.GetIsPerkActive(PerksType::CarefulWreck) ? 1 + PerkData::carefulWreck : 1;
    if (ConfigData::GetIsSeed(type) && RollDrops::RollD100() < ConfigData::GetBlockDropSeedPercentage(type))
        Add(loot, {type, InventoryItemType::Seed}, 1);
    else if (!isPaid && float(RollDrops::RollD100()) < care * float(ConfigData::GetBlockDropBlockPercentage(type)))
        Add(loot, InventoryKey(type), 1);
    const int chance = ConfigData::GetBlockExtraDropChance(type);  // one in so many
    if (chance > 0 && Random::Range(0, chance) == 0)
        Add(loot, InventoryKey(ConfigData::GetBlockExtraDropBlock(type)), 1);
    AddFinds(loot, type, digger);
    return loot;
}

ReturningBlock::ReturningBlock(Session& session, Vector2i p, BlockType type, LayerType layer)
    : session(session), type(type) {
    if (layer == LayerType::Block) record = PlacedRecords::TakenUp(session.room->world.GetWorldItemData(p));
}
bool ReturningBlock::Fits() const {
    const bool fits = session.account->record.CanPlayerPick(InventoryKey(type), 1) == PickUpResult::All ||
                      !session.room->world.IsCollectableAmountFull();
    if (!fits) session.Send(Message("MaxCW"));
    return fits;
}
void ReturningBlock::GiveBack() const { GiveItem(session, InventoryKey(type), 1, record); }
