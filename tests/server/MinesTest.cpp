#include <queue>

#include "localserver/Happenings.h"
#include "localserver/answers/Enemies.h"
#include "localserver/answers/MineBuilder.h"
#include "model/config/Mining.h"
#include "model/config/rules/ItemKinds.h"
#include "model/config/rules/Minigames.h"
#include "model/config/rules/PlacedItemRights.h"
#include "model/items/Portals.h"
#include "model/player/InventoryRecords.h"
#include "tests/server/TestClient.h"

using enum BlockType;

namespace {
bool IsBedrock(BlockType type) { return type == MiningBedrock1 || type == MiningBedrock2 || type == MiningBedrock3; }

bool IsWayBetween(const World& world, Vector2i from, Vector2i to) {
    std::set<std::pair<int, int>> seen{{from.x, from.y}};
    std::queue<Vector2i> next;
    for (next.push(from); !next.empty(); next.pop())
        for (const Vector2i step : {Vector2i{1, 0}, Vector2i{-1, 0}, Vector2i{0, 1}, Vector2i{0, -1}}) {
            const Vector2i p = next.front() + step;
            if (p == to) return true;
            if (world.IsMapPointInWorld(p) && !IsBedrock(world.GetBlockType(p)) && seen.insert({p.x, p.y}).second)
                next.push(p);
        }
    return false;
}

Message Dig(Vector2i p) { return Message("HB").Add(p); }

class Mines : public testing::Test {
protected:
    TestServer server;
    TestClient ann{server, "ann"};
    Account& account = *server.server->OpenAccount("ann");
    Room* hub = nullptr;
    Mines() {
        ann.LogIn();
        ann.Enter("VANTORAMINES");
        hub = server.server->FindRoom("VANTORAMINES");
    }
    void StandAt(Vector2i p) {
        server.server->FindSession(ann.playerId)->position = {float(p.x) * 0.32f, float(p.y) * 0.32f - 0.16f};
    }
    Vector2i EntranceOf(int level) const {
        Vector2i found;
        hub->world.ForEachWorldItem([&](Vector2i p, const WorldItem& item) {
            const auto* portal = As<IPortal>(item);
            if (portal && item->blockType == PortalVantoraMines && portal->targetEntryPointID == std::to_string(level))
                found = p;
        });
        return found;
    }
    int Join(int level) {
        return ann.Ask({Message("wlA").Add("WCSD", std::vector<std::int32_t>{level})}),
               ann.Ask(Message("TTjW").Add("W", "MINEWORLD"), "TTjW")["JR"].int32Value();
    }
    void EnterMine(int level = 0) {
        StandAt(EntranceOf(level));
        ASSERT_EQ(Join(level), 0);
        ann.Ask(Message("Gw").Add("W", "MINEWORLD"), "Gw");
        ann.Ask(Message("rOP"), "rOP");
        ann.Ask({Message("RtP")});
    }
};
}  // namespace

TEST(MineBuilder, EveryMineCanBeCrossedAndHasTheRightContents) {
    for (int level = 0; level < 5; level++)
        for (int i = 0; i < 10; i++) {
            World world;
            world.InitEmpty(WorldType::GeneratedMine);
            const BuiltMine mine = BuildMine(world, level);
            ASSERT_TRUE(IsWayBetween(world, mine.entrance, mine.exit));
            int bedrock = 0, gemstones = 0;
            for (const std::uint16_t cell : world.GetTiles(LayerType::Block).Cells()) {
                bedrock += IsBedrock(BlockType(cell));
                gemstones += BlockType(cell) == mine.gemstone;
                const auto type = BlockType(cell);
                EXPECT_TRUE(type == None || type == PortalMineExit || ConfigData::IsBlockBreakableByAnyone(type))
                    << NameOf(type);
            }
            const int all = world.worldSizeX * world.worldSizeY;
            EXPECT_GE(float(bedrock) / float(all), ConfigData::miningBedrockMinPercentage[std::size_t(level)]);
            EXPECT_EQ(gemstones, mine.gemstones);
            EXPECT_NEAR(float(gemstones) / float(all - bedrock),
                        ConfigData::miningGemstoneBlocksPercentage[std::size_t(level)], 0.03f);
            EXPECT_EQ(mine.nuggets, 45);
            EXPECT_EQ(std::ranges::count(world.collectables, MineGoods::nuggets[level], &CollectableData::blockType),
                      45);
            for (const Vector2i lava : world.GetMapPointsOfBlockType(MiningLava1))
                for (const Vector2i room : {mine.entrance, mine.exit})
                    EXPECT_GT(std::max(std::abs(lava.x - room.x), std::abs(lava.y - room.y)), 3) << "too close to lava";
            constexpr std::size_t counts[] = {27, 35, 43, 51, 59};
            constexpr int apart[] = {3, 3, 2, 2, 1};
            EXPECT_EQ(mine.enemies.size(), counts[level]);
            for (const auto& [kind, p] : mine.enemies) {
                const auto isNear = [&, here = p](const auto& other) {
                    return std::max(std::abs(other.second.x - here.x), std::abs(other.second.y - here.y)) <
                           apart[level];
                };
                EXPECT_EQ(std::ranges::count_if(mine.enemies, isNear), 1) << "enemies are too close together";
                EXPECT_EQ(world.GetBlockType(p), None);
                EXPECT_GE(Distance(Vector2{float(p.x), float(p.y)}, {float(mine.entrance.x), float(mine.entrance.y)}),
                          5.0f);
            }
        }
}

TEST_F(Mines, EnteringCostsAPickaxeAndAKey) {
    const InventoryKey key(ConsumableMineKeyLevel2);
    account.Remove(key, account.record.GetCount(key));
    EXPECT_NE(Join(0), 0) << "too far away";
    StandAt(EntranceOf(1));
    EXPECT_NE(Join(1), 0) << "she has no key";
    EXPECT_NE(Join(0), 0) << "this entrance is for another mine";
    account.Add(key, 1);
    const InventoryKey pickaxe(WeaponPickaxeBasic);
    account.record.GetDurabilityData(WeaponPickaxeBasic)->durability = 0;
    EXPECT_NE(Join(1), 0) << "the pickaxe is worn out";
    EXPECT_EQ(account.record.GetCount(key), 1);
    account.record.GetDurabilityData(WeaponPickaxeBasic)->durability = 10;
    EXPECT_EQ(Join(1), 0);
    EXPECT_EQ(account.record.GetCount(key), 0);
    EXPECT_EQ(server.server->runs.size(), 1u);
    ann.Ask(Message("LW"), "LW");
    EXPECT_TRUE(server.server->runs.empty());
}

// The answer got lost: the client starts at the entrance, and doesn't know of the mine.
TEST_F(Mines, AnInterruptedMineGoesOnOrReturnsTheKey) {
    const InventoryKey key = ConfigData::GetMineEntryPaymentItem(1);
    account.Add(key, 1 - account.record.GetCount(key));
    StandAt(EntranceOf(1));
    EXPECT_EQ(Join(1), 0);
    TestClient again(server, ann);
    again.Enter("VANTORAMINES");
    again.Ask({Message("RtP")});
    EXPECT_EQ(again.Await("TTjW")[NetStrings::WorldNameKey].stringValue(), "MINEWORLD");
    EXPECT_EQ(account.record.GetCount(key), 0);

    server.Restart();
    TestClient later(server, ann);
    EXPECT_EQ(server.server->OpenAccount("ann")->record.GetCount(key), 1);
    EXPECT_EQ(later.Await("OMsg")["msg"].stringValue(), "4;RUN_INTERRUPTED;RUN_PRICE_BACK");
}

TEST_F(Mines, ReachingTheExitIsRewardedOnce) {
    EnterMine();
    const auto leave = [&] { return ann.Ask(Message("GMExit").Add(Vector2i{1, 1}), "SWD"); };
    while (leave()["SWDe"].int32Value() != 4) {
    }
    EXPECT_FALSE(leave()["S"].boolValue()) << "the exit is far away";
    const Room& mine = server.server->runs.front();
    StandAt(mine.world.GetFirstMapPointOfBlockType(PortalMineExit).value());
    const Message exit = Message("GMExit").Add(Vector2i{1, 1});
    account.record.inventory.Remove(InventoryKey(ConsumableMiningToken));
    account.record.inventorySlots = std::int16_t(account.record.inventory.Count());  // the inventory is full
    EXPECT_EQ(ann.Changes(exit, {.counters = true}),
              "ann: XP 0 > 400, ConsumableMiningToken 0 > 1, achievementCurrentValues[44] 0 > 1, "
              "Tutorial10trackQuestStepProgress 0 > 400");
    EXPECT_EQ(ann.Changes(exit), "");
}

TEST_F(Mines, DeeperMinesPayMoreButNothingToTheDead) {
    constexpr int experience[] = {400, 800, 1400, 2200, 3200};
    const InventoryKey coin(ConsumableMiningToken);
    for (int level = 0; level < 5; level++)
        for (const bool falls : {true, false}) {
            SCOPED_TRACE(testing::Message() << level << (falls ? " falls" : ""));
            ann.Enter("VANTORAMINES");
            const InventoryKey key = ConfigData::GetMineEntryPaymentItem(level);
            if (!key.IsNone()) account.Add(key, 1);
            EnterMine(level);
            Session& session = *server.server->FindSession(ann.playerId);
            const int coins = account.record.GetCount(coin), before = account.record.xpAmount;
            if (falls) {
                Happenings::Tell(&Happenings::fell, session);
                while (ann.Await("SWD")["SWDe"].int32Value() != 3) {
                }
            }
            StandAt(session.room->world.GetFirstMapPointOfBlockType(PortalMineExit).value());
            ann.Ask({Message("GMExit").Add(Vector2i{1, 1})});
            EXPECT_EQ(account.record.GetCount(coin), coins + !falls);
            EXPECT_EQ(account.record.xpAmount, before + (falls ? 0 : experience[level]));
        }
}

TEST_F(Mines, HitsWearOutThePickaxeUntilItIsRepaired) {
    ann.Enter("MEADOW");
    World& world = server.server->FindRoom("MEADOW")->world;
    const InventoryKey pickaxe(WeaponPickaxeBasic), kit(ConsumableMiningPickaxeRepairKit);
    account.Wear(WeaponPickaxeBasic);
    const Vector2i p = world.playerStartPosition + Vector2i{1, -1};
    world.SetBlock(Obsidian, p);
    const int before = account.record.GetItemDurability(pickaxe);
    EXPECT_EQ(ann.Ask(Dig(p), "HB")["dU"].int32Value(), 1);
    EXPECT_EQ(account.record.GetItemDurability(pickaxe), before - 1);
    const auto mend = [&] {
        return ann.Ask(Message("MiningPickaxeRepairing").Add(pickaxe), "MiningPickaxeRepairing")["S"].boolValue();
    };
    account.Add(kit, 1);
    const int kits = account.record.GetCount(kit);
    EXPECT_TRUE(mend());
    EXPECT_FALSE(mend()) << "it doesn't need a repair";
    EXPECT_EQ(account.record.GetItemDurability(pickaxe), ConfigData::GetBlockDurability(WeaponPickaxeBasic));
    EXPECT_EQ(account.record.GetCount(kit), kits - 1);
}

TEST_F(Mines, CountFindingsAndShowThemAtTheEnd) {
    EnterMine();
    Session& session = *server.server->FindSession(ann.playerId);
    Room& mine = *session.room;
    const auto isHere = [&](BlockType type) { return mine.world.GetBlockCountInWorld(type) > 0; };
    const BlockType stone = *std::ranges::find_if(MineGoods::gemstoneBlocks, isHere);
    std::map<int, int> told;  // by event
    const auto listen = [&](const std::vector<Message>& requests = {}) {
        for (const BSONObject& each : ann.Ask(requests))
            if (each["ID"].stringValue() == "SWD") told[each["SWDe"].int32Value()]++;
    };
    const std::vector<std::int32_t> figures = ann.Await("SWD")["WCSD"].int32ListValue(),
                                    expected{0, 0, 0, 0, 27, 45, mine.world.GetBlockCountInWorld(stone)};
    EXPECT_EQ(std::vector(figures.begin(), figures.begin() + 7), expected);
    while (ann.Await("SWD")["SWDe"].int32Value() != 2) {
    }
    auto& enemies = mine.Of<Enemies>();
    EXPECT_EQ(mine.world.aiEnemyState, AIEnemyActionState::Active) << "enemies must be active";
    Enemy& enemy = *enemies.Find(enemies.All().begin()->first);
    const int experience = account.record.xpAmount;
    enemies.Strike(enemy, &session, enemy.body.health);
    EXPECT_GT(account.record.xpAmount, experience);
    enemies.Strike(*enemies.Spawn(AIEnemyType::Bat, {5, 5}), &session,
                   1000);  // an additional enemy, which doesn't count

    const CollectableData nugget(MiningNuggetBronze, 1, InventoryItemType::Consumable);
    const int id = mine.world.AddCollectable(nugget, session.MapPoint()).id;
    listen({Message("C").Add(CollectableData::idKey, id)});
    for (int i = 0; i < 45; i++) Happenings::Tell(&Happenings::took, session, nugget);  // one was dropped in between
    const int stones = mine.world.GetBlockCountInWorld(stone);
    listen();
    EXPECT_FALSE(told.contains(5)) << "the gemstones are still missing";
    for (int i = 0; i < stones; i++) Happenings::Tell(&Happenings::broke, session, session.MapPoint(), stone);
    for (int i = 0; i < 5; i++) listen();
    EXPECT_EQ(told, (std::map<int, int>{{5, 1}, {8, 1}, {9, 45}, {10, stones}}));
    EXPECT_GE(mine.world.collectables.size(), 1u);

    StandAt(mine.world.GetFirstMapPointOfBlockType(PortalMineExit).value());
    const BSONObject end = ann.Ask(Message("GMExit").Add(Vector2i{1, 1}), "SWD");
    const BSONObject loot(end[NetStrings::CollectableDataList]);
    EXPECT_EQ(loot["Ct"].int32Value(), 1);
    EXPECT_EQ(CollectableData(BSONObject(loot["C0"])).amount, 46);
}

TEST_F(Mines, TheNumberOfFindingsIsLimited) {
    EnterMine();
    Session& session = *server.server->FindSession(ann.playerId);
    session.room->world.collectables.clear();
    for (int i = 0; i < 1000; i++) Happenings::Tell(&Happenings::broke, session, session.MapPoint(), MiningRockSoft1);
    EXPECT_EQ(session.room->world.collectables.size(), 8u);
}

TEST_F(Mines, APickaxeIsUpgradedForItsWholePrice) {
    PlayerData& record = account.record;
    const InventoryKey old(WeaponPickaxeCrappy), shoe(MiningIngredientShoe), can(MiningIngredientTinCan);
    const Message upgrade = Message("CraftMiningPickaxeUpgrade").Add(old);
    const struct {
        const char* why;
        int pickaxes, shoes, cans, gems;
    } refusals[] = {{"no pickaxe", 0, 5, 3, 500},
                    {"a shoe is missing", 1, 4, 3, 500},
                    {"a can is missing", 1, 5, 2, 500},
                    {"a gem is missing", 1, 5, 3, 499}};
    const auto hold = [&](int pickaxes, int shoes, int cans, int gems) {
        record.inventory.Remove(old), record.inventory.Remove(InventoryKey(WeaponPickaxeFlimsy));
        if (pickaxes) account.Add(old, pickaxes);
        record.inventory.Set(shoe, std::int16_t(shoes)), record.inventory.Set(can, std::int16_t(cans));
        record.gems = gems;
    };
    for (const auto& [why, pickaxes, shoes, cans, gems] : refusals) {
        hold(pickaxes, shoes, cans, gems);
        EXPECT_EQ(ann.Changes(upgrade, {.counters = true}), "") << why;
    }
    hold(1, 6, 3, 500);
    EXPECT_EQ(ann.Changes(upgrade),
              "ann: gems 500 > 0, MiningIngredientShoe 6 > 1, MiningIngredientTinCan 3 > 0, WeaponPickaxeCrappy 1 > 0, "
              "WeaponPickaxeFlimsy 0 > 1");
    EXPECT_EQ(record.GetItemDurability(InventoryKey(WeaponPickaxeFlimsy)),
              ConfigData::GetBlockDurability(WeaponPickaxeFlimsy));
}
