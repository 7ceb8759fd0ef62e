// Runs through mines. Each player has a mine of their own, which is made when they enter and gone when they leave.
#include "base/Random.h"
#include "localserver/Gains.h"
#include "localserver/Happenings.h"
#include "localserver/Modules.h"
#include "localserver/Newcomers.h"
#include "localserver/Odds.h"
#include "localserver/RequestTable.h"
#include "localserver/Runs.h"
#include "localserver/Server.h"
#include "localserver/Sources.h"
#include "localserver/answers/Deeds.h"
#include "localserver/answers/MineBuilder.h"
#include "localserver/answers/RunEnemies.h"
#include "model/config/Limits.h"
#include "model/config/Mining.h"
#include "model/config/rules/Hits.h"
#include "model/config/rules/Inventory.h"
#include "model/config/rules/ItemKinds.h"
#include "model/config/rules/Minigames.h"
#include "model/config/rules/Rarity.h"
#include "model/data/Prizes.h"
#include "model/items/Portals.h"
#include "model/requests/Message.h"
#include "model/world/SpecialWorldData.h"

using enum BlockType;

namespace {
using ConfigData::mineLevels;
constexpr int experienceOfExit[mineLevels] = {400, 800, 1400, 2200, 3200};
constexpr InventoryKey endPrize{ConsumableMiningToken, InventoryItemType::Consumable};

struct Mine {
    int level = 0;
    BuiltMine built;
    int nuggetsTaken = 0, gemstonesBroken = 0, thingsFound = 0;
    bool hasEnded = false;
    std::vector<CollectableData> loot;  // to be shown at the end; the player has it already
};

using Run = GeneratedMineClientSpecialData;
Message Tell(std::int32_t event) { return Message("SWD").Add("SWDt", Run::number).Add("SWDe", event); }
BSONObject LootOf(const Mine& mine) {
    BSONObject list;
    list.Set(NetStrings::Count, std::int32_t(mine.loot.size()));
    for (std::size_t i = 0; i < mine.loot.size(); i++) list.Set("C" + std::to_string(i), mine.loot[i].GetAsBSON());
    return list;
}
Message TellEnd(const Session& session, const Mine& mine, std::int32_t event) {
    Message end = Tell(event).Add("TID", session.account->id);
    if (!mine.loot.empty()) end.Add(NetStrings::CollectableDataList, LootOf(mine));
    return end;
}

// --- The way in: the entrance tells how deep it goes, a key opens it

struct WantedLevel {
    int level = -1;
};
void NoteLevel(Session& session, const BSONObject& request) {
    const std::vector<std::int32_t> arguments = request[NetStrings::WorldClientSpecialData].int32ListValue();
    session.Of<WantedLevel>().level = arguments.empty() ? -1 : arguments[0];
}

bool IsEntranceInReach(const Session& session, int level) {
    bool isThere = false;
    session.room->world.ForEachWorldItem([&](Vector2i p, const WorldItem& item) {
        const auto* portal = As<IPortal>(item);
        isThere |= portal && item->blockType == PortalVantoraMines && session.Reaches(p, 1) &&
                   portal->targetEntryPointID == std::to_string(level);
    });
    return isThere;
}

Room* FindMine(Session& session, const WorldItem&) {
    const int level = session.Of<WantedLevel>().level;
    if (level < 0 || level >= mineLevels || !session.isInside || !IsEntranceInReach(session, level) ||
        !session.account->record.HasValidMiningPickaxe())
        return nullptr;
    if (const InventoryKey key = ConfigData::GetMineEntryPaymentItem(level);
        !key.IsNone() && !PayForRun(session, key.blockType))
        return nullptr;
    BuiltMine built;
    Room& room = MakeRun(session.server, WorldType::GeneratedMine, [&](World& world) {
        built = BuildMine(world, level);
        LockForAll(world, {0, 0});  // players may dig, but what they built would be gone with the mine
    });
    Mine& mine = room.Of<Mine>();
    mine.level = level;
    mine.built = built;
    for (const auto& [type, p] : built.enemies) room.Of<RunEnemies>().Put(type, p);
    return &room;
}
const RunKind mines{WorldType::GeneratedMine, FindMine};

// --- What happens in it

Mine* MineOf(const Session& session) { return session.room ? session.room->Find<Mine>() : nullptr; }

void Begin(Session& session) {
    const Mine* mine = MineOf(session);
    if (!mine) return;
    auto& enemies = session.room->Of<RunEnemies>();
    Run run;
    run.mineLevel = mine->level;
    run.enemiesKilled = enemies.killed;
    run.nuggetsCollected = mine->nuggetsTaken;
    run.gemstonesBroken = mine->gemstonesBroken;
    run.totalEnemies = enemies.total;
    run.totalNuggets = mine->built.nuggets;
    run.totalGemstones = mine->built.gemstones;
    run.endPrize1 = endPrize;
    run.endPrizeAmount1 = 1;
    run.exitXPBonus = experienceOfExit[mine->level];
    session.Send(Tell(Run::Installed).Add(NetStrings::WorldClientSpecialData, run.GetEventData()));
    session.Send(Tell(Run::Started));
    if (enemies.experience > 0) session.Send(Tell(Run::Killed).Add("XP", enemies.experience).Add("Again", true));
    enemies.Wake();
}

void CountKill(Session& session, AIEnemyType type, std::int32_t id) {
    if (!MineOf(session) || !session.room->Of<RunEnemies>().Count(type, id)) return;
    GiveExperience(session,
                   Prizes::WithClanBonus(session.account->record, AIEnemyConfigData::GetStatistics(type).xpGain));
    const Message news = Tell(Run::Killed).Add("TID", session.account->id);
    session.Send(RunEnemies::Tell(news, session, type, id));
}

void CheckComplete(Session& session, const Mine& mine) {
    if (mine.nuggetsTaken == mine.built.nuggets && mine.gemstonesBroken == mine.built.gemstones)
        session.Send(Tell(Run::Completed));
}

void Took(Session& session, const CollectableData& stack) {
    Mine* mine = MineOf(session);
    if (!mine || stack.isGem || ConfigData::IsNonInventoryCollectable(stack.blockType)) return;
    const auto same = std::ranges::find_if(
        mine->loot, [&](const CollectableData& each) { return each.GetInventoryKey() == stack.GetInventoryKey(); });
    if (same == mine->loot.end())
        mine->loot.emplace_back(stack.blockType, stack.amount, stack.inventoryItemType);
    else
        same->amount = std::int16_t(same->amount + stack.amount);
    const bool hasAll = mine->nuggetsTaken == mine->built.nuggets;  // dropping and taking one again doesn't count
    if (!ConfigData::IsMiningNugget(stack.blockType) || hasAll) return;
    mine->nuggetsTaken++;
    session.Send(Tell(Run::FoundNugget));
    CheckComplete(session, *mine);
}

// Most gemstones crumble, more often on deeper levels. The pickaxe decides how many pieces the others yield.
void DropGemstones(Session& session, Vector2i p, int level, int kind) {
    constexpr int oneIn[mineLevels] = {4, 5, 6, 7, 8};
    if (Random::Range(0, oneIn[level]) > 0) return;
    const BlockType pickaxe = session.account->record.hotSpotsBlockTypes[AnimationHotSpots::TopArmItem];
    const int count = Random::Range(ConfigData::GetMiningPickaxeGemstonesDropsMin(pickaxe),
                                    ConfigData::GetMiningPickaxeGemstonesDropsMax(pickaxe) + 1);
    int found[5]{};
    for (int i = 0; i < count; i++) found[DrawSize()]++;
    for (int size = 0; size < 5; size++)
        if (found[size] > 0)
            session.room->Drop({BlockType(int(MineGoods::smallestGemstones[kind]) + size), std::int16_t(found[size]),
                                InventoryItemType::Consumable},
                               p);
}

// Now and then there is something between the rocks that others have lost, but seldom a rare thing.
void MayDropIngredient(Session& session, Mine& mine, Vector2i p) {
    constexpr int mostThings = 8, oneIn = 20;
    constexpr int oddsOfRarities[] = {0, 40, 30, 18, 9, 3};
    if (mine.thingsFound >= mostThings || Random::Range(0, oneIn) > 0) return;
    const BlockType found = *DrawByOdds(ConfigData::miningIngredientsList, [&](BlockType type) {
        return oddsOfRarities[int(ConfigData::GetMiningIngredientRarity(InventoryKey(type)))];
    });
    mine.thingsFound++;
    session.room->Drop({found, 1, InventoryItemType::Consumable}, p);
}

// Clothes of a tribe that once lived far down.
constexpr BlockType feathers[] = {HatTiaraBirdTribeShaman, NeckAmuletBirdTribeShaman, TailBirdTribeShaman,
                                  WingsBirdTribeShaman};
void MayDropFeathers(Session& session, const Mine& mine, Vector2i p) {
    constexpr int oneIn = 100;  // of some twenty gemstones
    if (mine.level < mineLevels - 1 || Random::Range(0, oneIn) > 0) return;
    const InventoryKey found(feathers[Random::Range(0, int(std::size(feathers)))]);
    session.room->Drop({found.blockType, 1, found.itemType}, p);
}

const Source ENTRY{[] {
    Yield mine{{WeaponPickaxeCrappy}, Types(MineGoods::nuggets)}, deepest{{ConsumableMineKeyLevel5}, Types(feathers)};
    for (const BlockType smallest : MineGoods::smallestGemstones)
        for (int size = 0; size < 5; size++) mine.things.push_back(BlockType(int(smallest) + size));
    const auto& lost = ConfigData::miningIngredientsList;
    mine.things.insert(mine.things.end(), lost.begin(), lost.end());
    mine.things.push_back(endPrize.blockType);
    return Yields{mine, deepest};
}};

void Broke(Session& session, Vector2i p, BlockType type) {
    Mine* mine = MineOf(session);
    if (!mine) return;
    constexpr BlockType rocks[] = {MiningRockSoft1, MiningRockMedium1, MiningRockHard1, MiningRockHard2,
                                   MiningRockHard3};
    if (std::ranges::count(rocks, type) > 0) MayDropIngredient(session, *mine, p);
    const auto* gemstone = std::ranges::find(MineGoods::gemstoneBlocks, type);
    if (gemstone == std::end(MineGoods::gemstoneBlocks)) return;
    MayDropFeathers(session, *mine, p);
    DropGemstones(session, p, mine->level, int(gemstone - MineGoods::gemstoneBlocks));
    mine->gemstonesBroken++;
    session.Send(Tell(Run::BrokeGemstone));
    CheckComplete(session, *mine);
}

// --- The way out

bool End(const Session& session, Mine& mine) {  // false if it was already over
    EndRunOf(session.server, session.account->id);
    return !std::exchange(mine.hasEnded, true);
}
void Fell(Session& session) {
    Mine* mine = MineOf(session);
    if (mine && End(session, *mine)) session.Send(TellEnd(session, *mine, Run::Lost));
}
void Left(Session& session) {
    Mine* mine = MineOf(session);
    if (!mine || mine->hasEnded) return;
    const auto end = [&server = session.server, id = session.account->id] { EndRunOf(server, id); };
    if (!WaitForReturn(session, end)) End(session, *mine);
}

void AnswerExit(Session& session, const BSONObject&) {
    Mine* mine = MineOf(session);
    const bool isOut = mine && !mine->hasEnded && session.isInside && !session.isBeaten &&
                       session.Reaches(mine->built.exit, reachOfExit);
    if (!isOut)
        return session.Send(Tell(Run::Finished).Add("TID", session.account->id).Add(NetStrings::Success, false));
    End(session, *mine);
    const int experience = Prizes::WithClanBonus(session.account->record, experienceOfExit[mine->level]);
    Message answer = TellEnd(session, *mine, Run::Finished).Add(NetStrings::Success, true).Add("XP", experience);
    const CollectableData token(endPrize.blockType, 1, endPrize.itemType);
    if (session.account->TakeHome(token) > 0) answer.Add(NetStrings::CollectableData, token.GetAsBSON());
    GiveExperience(session, experience, Told::ByAnswer);
    CountDeed(session, {ExtraArgsType::ClearDungeon});
    CountAchievement(session, Achievement::MineExit);
    session.Send(answer);
}

const Happenings inMines{
    .arrived = Begin, .left = Left, .fell = Fell, .took = Took, .broke = Broke, .killed = CountKill};
const Gifts provisions{{ConsumableMineKeyLevel2, 1}, {ConsumableMiningPickaxeRepairKit, 1}};
const RequestTable ENTRY{{"wlA", NoteLevel}, {"GMExit", AnswerExit}};
}  // namespace
