// Events in worlds, and puzzles: nothing is rewarded twice, and client and server record the same.
#include "base/EnumNames.h"
#include "base/Random.h"
#include "localserver/Happenings.h"
#include "localserver/Options.h"
#include "localserver/answers/Loot.h"
#include "model/config/rules/Puzzles.h"
#include "model/config/rules/WorldTypes.h"
#include "model/data/DailyQuest.h"
#include "model/data/EventWorlds.h"
#include "model/data/QuestGivers.h"
#include "model/data/SlidingPuzzle.h"
#include "model/items/NPCs.h"
#include "model/player/StaticPlayer.h"
#include "model/requests/MinigameRequests.h"
#include "model/transport/BrindleTime.h"
#include "tests/server/TestClient.h"

using enum BlockType;

namespace {
Message Game(const char* id) { return Message(id).Add("MGT", 1); }

// The shortest solution of the puzzle.
std::vector<int> Solve(const SlidingPuzzle& start) {
    std::map<std::vector<std::int32_t>, std::vector<int>> ways{{start.Tiles(), {}}};
    for (std::deque<SlidingPuzzle> next{start}; !next.empty(); next.pop_front()) {
        const SlidingPuzzle board = next.front();
        const std::vector<int> way = ways[board.Tiles()];
        if (board.IsSolved()) return way;
        for (int place = 0; place < SlidingPuzzle::count; place++) {
            SlidingPuzzle moved = board;
            if (!moved.Slide(place) || ways.contains(moved.Tiles())) continue;
            std::vector<int> longer = way;
            longer.push_back(place);
            ways[moved.Tiles()] = longer;
            next.push_back(moved);
        }
    }
    return {};
}
}  // namespace

TEST(Puzzles, AFossilPuzzleIsDealtSolvedAndRewarded) {
    TestServer server;
    TestClient ann{server, "ann", "MEADOW"};
    Account& account = *server.server->OpenAccount("ann");
    const InventoryKey fossil(FossilPuzzle), dust(BoneDust);
    account.Add(fossil, 3);
    const int fossils = account.record.GetCount(fossil), dustBefore = account.record.GetCount(dust);

    const auto open = [&] {
        Random::Seed(2);  // always gives the same picture
        return ann.Ask(Game("MGSt").Add(fossil), "MGSt")["MGD"].int32ListValue();
    };
    std::vector<std::int32_t> deal = open();
    EXPECT_EQ(deal.back(), 120);
    deal.pop_back();
    const auto board = SlidingPuzzle::Of(deal);
    ASSERT_TRUE(board);
    EXPECT_FALSE(board->IsSolved());
    const int hole = board->PlaceOf(0);
    const BSONObject refused = ann.Ask(Game("MGA").Add("MGD", hole), "MGA");
    EXPECT_EQ(refused["MGD"].int32ListValue(), deal) << "nothing has moved";

    const std::vector<int> way = Solve(*board);
    const auto slide = [&] {
        for (std::size_t i = 0; i + 1 < way.size(); i++) ann.Ask({Game("MGA").Add("MGD", way[i])});
    };
    const Message lastStep = Game("MGA").Add("MGD", way.back());
    slide();
    const BSONObject won = ann.Ask(lastStep, "MGC");
    const InventoryKey piece = InventoryKey::IntToInventoryKey(won["IK"].int32Value());
    EXPECT_GE(account.record.GetCount(piece), 1);
    EXPECT_EQ(account.record.GetCount(fossil), fossils - 1);
    EXPECT_TRUE(ConfigData::IsBlockFossilPuzzlePiece(piece.blockType));
    EXPECT_EQ(account.record.achievementState.GetAchievementAmount(Achievement::Archaeologist), 1);
    EXPECT_FALSE(ann.Ask(lastStep, "MGSp").ContainsKey("IK")) << "the game is over";

    open(), slide();
    account.record.inventory.Remove(piece);
    const auto slots = std::exchange(account.record.inventorySlots, std::int16_t(0));
    const std::string changes = ann.Changes(lastStep, {.told = true});
    EXPECT_THAT(changes, testing::HasSubstr("MEADOW: lying Fossil")) << "her inventory is full";
    EXPECT_THAT(changes, testing::EndsWith("; ann hears nCo UdQ A MGC"));
    open(), slide();
    World& world = server.server->FindRoom("MEADOW")->world;
    while (!world.IsCollectableAmountFull())
        world.AddCollectable({SoilBlock, 1, InventoryItemType::Block}, world.playerStartPosition);
    EXPECT_THAT(ann.Changes(lastStep), testing::ContainsRegex("ann: [^;]*Fossil[A-Za-z0-9]+ 0 > 1"))
        << "the ground is full";
    account.record.inventorySlots = slots;

    // If the player gives up, there is only dust, and a second request brings nothing more.
    ann.Ask(Game("MGSt").Add(fossil), "MGSt");
    EXPECT_EQ(ann.Ask(Game("MGSp"), "MGSp")["Amt"].int32Value(), 10);
    EXPECT_FALSE(ann.Ask(Game("MGSp"), "MGSp").ContainsKey("IK"));
    EXPECT_EQ(account.record.GetCount(dust), dustBefore + 10);
}

TEST(Puzzles, APuzzleIsStartedOnceAndHasItsOwnTime) {
    TestServer server;
    TestClient ann{server, "ann", "MEADOW"};
    server.server->OpenAccount("ann")->Add(InventoryKey(MonolithPuzzle), 1);
    const auto open = [&](BlockType lump) { return ann.Changes(Game("MGSt").Add(InventoryKey(lump)), {.told = true}); };
    const auto pass = [&](double seconds) {
        return server.Changes([&] { server.Pass("MEADOW", seconds); }, {.told = true});
    };
    EXPECT_EQ(open(MonolithPuzzle), "ann: MonolithPuzzle 2 > 1; ann hears MGSt");
    EXPECT_EQ(open(FossilPuzzle), "ann hears MGSp") << "only one at a time";
    EXPECT_EQ(ann.Changes(Game("MGSp"), {.told = true}), "ann hears MGSp") << "she gives up";
    EXPECT_EQ(open(FossilPuzzle), "ann: FossilPuzzle 2 > 1; ann hears MGSt");
    EXPECT_EQ(pass(110), "");
    TestClient again(server, ann);
    again.Enter("MEADOW");
    EXPECT_EQ(server.server->OpenAccount("ann")->record.GetCount(InventoryKey(FossilPuzzle)), 2) << "it is returned";
    const int left = again.Ask(Game("MGSt").Add(InventoryKey(FossilPuzzle)), "MGSt")["MGD"].int32ListValue().back();
    EXPECT_THAT(left, testing::AllOf(testing::Ge(9), testing::Le(11)));
    EXPECT_EQ(pass(12), "ann: BoneDust 0 > 10; ann hears MGSp");
    EXPECT_EQ(again.Ask(Game("MGSt").Add(InventoryKey(FossilPuzzle)), "MGSt")["MGD"].int32ListValue().back(), 120);
    TestClient owner{server, "owner", "MEADOW"};
    server.server->OpenAccount("owner")->record.playerAdminStatus = AdminStatus::Moderator;
    EXPECT_EQ(server.Changes([&] { owner.Ask({Message("KPl").Add("U", ann.playerId)}); }), "ann: FossilPuzzle 0 > 1")
        << "it is returned, as she didn't leave by choice";
}

TEST(Puzzles, AFinishedPictureIsRewardedOnce) {
    TestServer server;
    TestClient ann{server, "ann", "MEADOW"};
    Account& account = *server.server->OpenAccount("ann");
    World& world = server.server->FindRoom("MEADOW")->world;
    const Vector2i corner = world.playerStartPosition + Vector2i{-1, 2};
    const std::pair<BlockType, Vector2i> parts[] = {
        {FossilPicaPart1, {0, 1}}, {FossilPicaPart2, {1, 1}}, {FossilPicaPart3, {0, 0}}, {FossilPicaPart4, {1, 0}}};
    for (const auto& [type, place] : parts) {
        world.SetBlock(None, corner + place);
        account.Add(InventoryKey(type), 1);
    }
    const int gems = account.record.gems;
    for (const auto& [type, place] : parts)
        if (type != FossilPicaPart4) ann.Ask(Message("SB").Add(corner + place).Add("BlockType", type), "SB");
    EXPECT_EQ(account.record.gems, gems) << "the picture isn't complete";
    EXPECT_EQ(ann.Changes(Message("SB").Add(corner + Vector2i{1, 0}).Add("BlockType", FossilPicaPart4), {.told = true}),
              "ann: XP 0 > 250, gems 4000 > 5000, FossilPicaPart4 1 > 0; MEADOW: (0,2) None > FossilPicaPart4; ann "
              "hears SB UdQ WorldPuzzleReward");
    const int lying = world.GetCollectablesCount();
    while (world.GetBlockType(corner) != None) ann.Ask({Message("HB").Add(corner)});
    EXPECT_EQ(world.GetCollectablesCount(), lying) << "its pieces bring nothing more";
    for (const auto& [type, place] : parts)
        EXPECT_EQ(world.GetBlockType(corner + place), None) << "one new piece would bring the whole reward again";
}

TEST(WorldEvents, TheTenthHitCatchesAndOnlyTheCatcherIsRewarded) {
    ASSERT_TRUE(ServerOption::Set("--event", "EasterEggHunt"));
    TestServer server;
    TestClient ann{server, "ann", "MEADOW"}, ben{server, "ben", "MEADOW"};
    for (TestClient* each : {&ann, &ben}) {
        each->Ask({Message("RtP")});
    }
    Room& room = *server.server->FindRoom("MEADOW");
    BSONObject news;
    for (int i = 0; i < 30; i++) {  // advances the server's clocks
        server.Pass(room, 1);
    }
    do news = ann.Await("WREU");
    while (!news.ContainsKey("WREVU"));
    const Vector2i egg{news["x"].int32Value(), news["y"].int32Value()};
    const auto standAt = [&](const TestClient& who, Vector2i p) {
        server.server->FindSession(who.playerId)->position = {float(p.x) * 0.32f, float(p.y) * 0.32f};
    };
    const InventoryKey prize(ConsumableEasterEggPresent);
    Account &anns = *server.server->OpenAccount("ann"), &bens = *server.server->OpenAccount("ben");
    const int before = anns.record.GetCount(prize), bensBefore = bens.record.GetCount(prize);
    TestClient cid{server, "cid", "MEADOW"};  // arrives later
    cid.Ask({Message("RtP")});
    do news = cid.Await("WREU");
    while (!news.ContainsKey("WREVU"));
    EXPECT_EQ((Vector2i{news["x"].int32Value(), news["y"].int32Value()}), egg);
    standAt(ann, egg + Vector2i{30, 0});
    for (int i = 0; i < 12; i++) {
        ann.Ask({Message("HitEEgg").Add(egg)});
        server.Step(110);
    }
    EXPECT_EQ(anns.record.GetCount(prize), before) << "too far away";
    standAt(ann, egg);
    ben.Ask();
    ann.Ask(std::vector(4, Message(Message("HitEEgg").Add(egg))));
    EXPECT_THAT(ben.Heard(true), testing::ContainsRegex("(HitEEgg.*){4}")) << "delayed hits all count";
    const double begin = MonotonicSeconds();
    while (anns.record.GetCount(prize) == before && MonotonicSeconds() < begin + 10) {
        ann.Ask({Message("HitEEgg").Add(egg)});
        server.Step(60);
    }
    EXPECT_EQ(anns.record.GetCount(prize), before + 1);
    BSONObject end;
    do end = ben.Await("WREU");
    while (!end.ContainsKey("TID"));
    EXPECT_EQ(end["TID"].stringValue(), ann.playerId);
    EXPECT_EQ(bens.record.GetCount(prize), bensBefore);
    EXPECT_EQ(room.world.GetRunningWorldRandomEventType(), WorldRandomEventType::None);
    ServerOption::Set("--event", "None");
}

// Players who are still loading the world have no position yet, and wouldn't see a creature appear.
TEST(WorldEvents, CreaturesAppearNearPlayers) {
    ASSERT_TRUE(ServerOption::Set("--event", "XmasSnowflakes"));
    TestServer server;
    TestClient ann{server, "ann", "MEADOW"}, ben{server, "ben", "MEADOW"}, cid{server, "cid", "MEADOW"};
    ann.Ask({Message("RtP")});
    Room& room = *server.server->FindRoom("MEADOW");
    for (int i = 0; i < 6; i++) {
        const auto run = [&](double seconds) { server.Pass(room, seconds); };
        run(1), run(10);
        BSONObject news;
        do news = ann.Await("WREU");
        while (!news.ContainsKey("WREVU"));
        EXPECT_LE(std::abs(news["x"].int32Value() - room.world.playerStartPosition.x), 5);
        run(200);
    }
    ServerOption::Set("--event", "None");
}

TEST(WorldEvents, EverybodySeesASwarmButOnlyOneCatchesIt) {
    ASSERT_TRUE(ServerOption::Set("--event", "ButterflyEvent"));
    TestServer server;
    TestClient ann{server, "ann"}, ben{server, "ben"};
    ann.LogIn();
    ann.Enter("MEADOW");
    ann.Ask({Message("RtP")});
    Room& room = *server.server->FindRoom("MEADOW");
    PlayerData& record = server.server->OpenAccount("ann")->record;
    const auto run = [&](int seconds) {
        for (int i = 0; i < seconds; i++) server.Pass(room, 1);
    };
    int caught = 0;
    const auto swarm = [&]() -> std::optional<Vector2i> {
        for (const BlockType type : {ButterflyDaySmall, ButterflyDayLarge, ButterflyNightSmall, ButterflyNightLarge})
            for (const Vector2i p : room.world.GetMapPointsOfBlockType(type)) return p;
        return std::nullopt;
    };
    for (const bool isCaught : {true, false, true}) {
        SCOPED_TRACE(isCaught);
        run(12);
        const auto p = swarm();
        ASSERT_TRUE(p);
        EXPECT_EQ(room.world.GetRunningWorldRandomEventType(), WorldRandomEventType::ButterflyEvent);
        // A newcomer is told about it.
        if (ben.playerId.empty()) ben.LogIn();
        ben.Enter("MEADOW");
        BSONObject news;
        ben.Ask({Message("RtP")});
        do news = ben.Await("WREU");
        while (!news.ContainsKey("WRESS"));
        EXPECT_TRUE(news["WRESS"].boolValue());

        const int experience = record.xpAmount;
        const Inventory before = record.inventory;
        server.server->FindSession(ann.playerId)->position = {float(p->x) * 0.32f, float(p->y) * 0.32f - 0.16f};
        if (!isCaught) run(61);
        for (int i = 0; i < 40 && swarm(); i++) {
            ann.Ask({Message("HB").Add(*p)});
            server.Step(50);
        }
        EXPECT_FALSE(swarm());
        EXPECT_EQ(room.world.GetRunningWorldRandomEventType(), WorldRandomEventType::None);
        do news = ben.Await("WREU");
        while (!news.ContainsKey("WRESS"));
        EXPECT_FALSE(news["WRESS"].boolValue());
        EXPECT_EQ(news.ContainsKey("TID"), isCaught);
        EXPECT_EQ(record.xpAmount - experience >= 50, isCaught);
        const std::vector<std::int32_t> prizes =
            isCaught ? news["WREER"].int32ListValue() : std::vector<std::int32_t>();
        EXPECT_EQ(prizes.empty(), !isCaught);
        caught += int(prizes.size() / 2);  // a large swarm has two
        EXPECT_EQ(record.achievementState.GetAchievementAmount(Achievement::Butterflies), caught);
        std::map<std::int32_t, int> promised, received;
        for (std::size_t i = 0; i + 1 < prizes.size(); i += 2) promised[prizes[i]] += prizes[i + 1];
        for (const auto& [key, amount] : promised) {
            const InventoryKey butterfly = InventoryKey::IntToInventoryKey(key);
            EXPECT_EQ(record.inventory[butterfly] - before[butterfly], amount);
            EXPECT_GT(amount, 0);
        }
        ben.Ask(Message("LW"), "LW");
    }
    ServerOption::Set("--event", "None");
}

TEST(WorldEvents, TheCollectorsNextButterflyIsSoonCaughtByDayAndByNight) {
    ASSERT_TRUE(ServerOption::Set("--event", "ButterflyEvent"));
    for (const BlockType swarm : {ButterflyDaySmall, ButterflyNightSmall}) {
        TestServer server;
        TestClient ann{server, "ann", "MEADOW"};
        ann.Ask({Message("RtP"), Message("QSt").Add(NetStrings::QuestIDKey, "Butterfly")});
        Session& session = *server.server->FindSession(ann.playerId);
        const QuestGiverPhase& task = QuestGivers::GetQuestGiver("Butterfly")->questLine.at(1);
        int caught = 0;
        for (; caught < 30 && !task.completeRequirements.at(0).IsMet(session.account->record); caught++) {
            while (session.room->world.GetRunningWorldRandomEventType() == WorldRandomEventType::None)
                server.Pass(*session.room, 5);
            Happenings::Tell(&Happenings::broke, session, {}, swarm);
        }
        EXPECT_LT(caught, 30) << NameOf(swarm);
    }
    ServerOption::Set("--event", "None");
}

// A rift would carry newcomers away, and a tap on a butterfly would open the exit.
TEST(WorldEvents, NothingAppearsOnTheEntrance) {
    const std::pair<const char*, WorldType> events[] = {{"ButterflyEvent", WorldType::Hangar},
                                                        {"RiftEvent", WorldType::Hangar},
                                                        {"EasterEggHunt", WorldType::Hangar},
                                                        {"StPatricks", WorldType::LeprechaunCave},
                                                        {"Summer", WorldType::SummerQuest}};
    for (const auto& [event, type] : events) {
        SCOPED_TRACE(event);
        ASSERT_TRUE(ServerOption::Set("--event", event));
        TestServer server;
        const std::string name = type == WorldType::Hangar ? "MEADOW" : ConfigData::GetWorldNameFromWorldType(type);
        TestClient ann{server, "ann", name};
        ann.Ask({Message("RtP")});
        Room& room = *server.server->FindRoom(name);
        const Vector2i above = room.world.playerStartPosition + Vector2i{0, 1};
        int begun = 0;
        for (int seed = 0; seed < 40; seed++) {
            Random::Seed(std::uint32_t(seed));
            server.Pass(room, 1), server.Pass(room, 60);
            begun += room.world.GetRunningWorldRandomEventType() != WorldRandomEventType::None;
            EXPECT_EQ(room.world.GetBlockType(above), None);
            for (const BSONObject& news : ann.Ask())
                if (news.ContainsKey("WREVU") && news.ContainsKey("x")) {
                    EXPECT_NE((Vector2i{news["x"].int32Value(), news["y"].int32Value()}), above);
                }
            server.Pass(room, 200), server.Pass(room, 0);
        }
        EXPECT_GT(begun, 30);
    }
    ServerOption::Set("--event", "None");
}

TEST(WorldEvents, ARiftIsOpenForAWhileToNearbyPlayers) {
    ASSERT_TRUE(ServerOption::Set("--event", "RiftEvent"));
    TestServer server;
    TestClient ann{server, "ann", "MEADOW"};
    ann.Ask({Message("RtP")});
    Room& room = *server.server->FindRoom("MEADOW");
    const auto run = [&](double seconds) { server.Pass(room, seconds); };
    run(1), run(10);
    ASSERT_TRUE(room.world.ContainsBlock(RiftPortal));
    const Vector2i rift = room.world.GetMapPointsOfBlockType(RiftPortal).at(0);
    const auto isOpenFrom = [&](int columnsAway) {
        server.server->FindSession(ann.playerId)->position = {float(rift.x + columnsAway) * 0.32f,
                                                              float(rift.y) * 0.32f - 0.16f};
        const BSONObject answer = ann.Ask(Message("RiftReq").Add(rift), "RiftReq");
        EXPECT_EQ(answer.ContainsKey("T"), answer["S"].boolValue());
        if (answer["S"].boolValue()) {
            EXPECT_EQ(server.server->OpenAccount("ann")->record.worldTimeLimitEndTimestamp.ticks,
                      answer["T"].int64Value());
        }
        return answer["S"].boolValue();
    };
    EXPECT_FALSE(isOpenFrom(8));
    EXPECT_TRUE(isOpenFrom(0));
    run(45);  // half of its 90 seconds; the server's own clock runs on, too
    EXPECT_TRUE(isOpenFrom(0));
    run(46), run(0);
    EXPECT_FALSE(isOpenFrom(0));
    EXPECT_FALSE(room.world.ContainsBlock(RiftPortal));

    // Players who remove a rift may build there.
    run(1), run(10);
    const Vector2i next = room.world.GetMapPointsOfBlockType(RiftPortal).at(0);
    room.world.SetBlock(SmallChest, next);
    run(91), run(0);
    EXPECT_EQ(room.world.GetBlockType(next), SmallChest);

    // The server ends while a rift is open.
    run(1), run(10);
    ASSERT_TRUE(room.world.ContainsBlock(RiftPortal));
    room.isChanged = true;
    server.Restart();
    const World& later = server.server->OpenRoom("MEADOW", BasicWorldBiome::Forest).world;
    EXPECT_FALSE(later.ContainsBlock(RiftPortal));
    EXPECT_EQ(later.GetRunningWorldRandomEventType(), WorldRandomEventType::None);
    ServerOption::Set("--event", "None");
}

// Players in a world are told when a weekend event begins or ends, as client and server both depend on it. Everything
// that the menu promises applies during the event, and no longer.
TEST(WorldEvents, WeekendEventsKeepTheirPromises) {
    BrindleTime::SetTimeOffset(DateTime::FromDate(2026, 9, 15), 0, 0);  // a Tuesday without events
    TestServer server;
    TestClient ann{server, "ann", "MEADOW"};
    ann.Ask({Message("RtP")});
    Account& account = *server.server->OpenAccount("ann");
    PlayerData& record = account.record;
    record.clanId = 7;
    record.clanMemberRank = ClanMemberRank::Member;
    const auto hears = [&](WorldRandomEventType event) {
        const std::vector<std::int32_t> running = ann.Await("WREU")["WREgA"].int32ListValue();
        return std::ranges::count(running, int(event)) == 1;
    };
    const auto secondsOfPotion = [&] {
        record.xpLevel = 5;
        account.Add(InventoryKey(PotionDamageBlocks), 1);
        record.SetPlayerBuffType(nullptr, 0);
        const std::int64_t end = ann.Ask(Message("uP").Add("BlockType", PotionDamageBlocks), "uP")["DT"].int64Value();
        return (DateTime::FromTicks(end) - BrindleTime::Get()).TotalSeconds();
    };
    const auto share = [&] { return ann.Ask(Message("AHGetPItems"), "AHGetPItems")["AHCv"].doubleValue(); };
    const auto clansGems = [&] {
        record.nextClanGemBonusGiveAwayClaimTime = BrindleTime::Get();
        const std::int64_t before = record.gems;
        const int told = ann.Ask(Message("CGemB"), "CGemB")["GAmt"].int32Value();
        EXPECT_EQ(record.gems, before + told);
        return double(told);
    };
    const auto harvest = [&] {
        World world;
        world.InitEmpty(WorldType::Default);
        SeedData tree;
        tree.blockType = SoilBlock;
        tree.harvestBlocks = 4;
        tree.growthEndTime = BrindleTime::Get().AddSeconds(-1);
        world.SetBlock(Tree, {5, 5});
        world.ForceSetPlantedSeed({5, 5}, tree);
        return double(LootOf(world, {5, 5}, LayerType::Block, PlayerData()).items.at(0).amount);
    };
    struct Case {
        const char* event;
        std::function<double()> measure;
        double factor;
    };
    const Case cases[] = {{"PotionBoost", secondsOfPotion, 1.5},
                          {"CommissionEvent", share, 0.7},
                          {"ClanGemBoost", clansGems, 2},
                          {"FarmingFrenzy", harvest, 1.5}};
    hears(WorldRandomEventType::None);
    for (const auto& [event, measure, factor] : cases) {
        SCOPED_TRACE(event);
        const auto type = Named<WorldRandomEventType>(event).value();
        const double usually = measure();
        ASSERT_TRUE(ServerOption::Set("--event", event));
        EXPECT_TRUE(hears(type));
        EXPECT_NEAR(measure(), usually * factor, usually / 50);
        ServerOption::Set("--event", "None");
        EXPECT_FALSE(hears(type));
        EXPECT_NEAR(measure(), usually, usually / 50);
    }
    BrindleTime::SetTimeOffset(DateTime::UtcNow(), 0, 0);
}

TEST(WorldEvents, ButterfliesHaveASeason) {
    BrindleTime::SetTimeOffset(DateTime::FromDate(2026, 9, 15), 0, 0);
    TestServer server;
    TestClient ann{server, "ann", "MEADOW"};
    ann.Ask({Message("RtP")});
    Room& room = *server.server->FindRoom("MEADOW");
    const auto swarmsInADay = [&] {
        int swarms = 0;
        for (int i = 0; i < 24 * 60; i++) {
            const bool wasThere = room.world.GetRunningWorldRandomEventType() == WorldRandomEventType::ButterflyEvent;
            server.Pass(room, 60);
            swarms += !wasThere && room.world.GetRunningWorldRandomEventType() == WorldRandomEventType::ButterflyEvent;
        }
        return swarms;
    };
    ann.Await("WREU");
    const int usually = swarmsInADay();
    ServerOption::Set("--event", "ButterflySeason");
    while (!ann.Await("WREU").ContainsKey("WREgA")) {
    }
    EXPECT_GT(swarmsInADay(), usually * 3 / 2);
    ServerOption::Set("--event", "None");
    BrindleTime::SetTimeOffset(DateTime::UtcNow(), 0, 0);
}

// The menu's buttons lead to these worlds: somebody there has a quest for the event, and nobody can dig.
TEST(WorldEvents, EachEventWorldIsMadeForItsEvent) {
    for (const auto& [event, type] : EventWorlds::all) {
        TestServer server;
        TestClient ann{server, "ann"};
        ann.LogIn();
        const std::string name = ConfigData::GetWorldNameFromWorldType(type);
        SCOPED_TRACE(name);
        ann.Enter(name);
        ann.Ask({Message("RtP")});
        Room& room = *server.server->FindRoom(name);
        const QuestGiver* quest = nullptr;
        room.world.ForEachWorldItem([&](Vector2i, const WorldItem& item) {
            if (const auto* giver = As<IQuestNPC>(item)) quest = QuestGivers::GetQuestGiver(giver->questLineType);
        });
        ASSERT_TRUE(quest);
        EXPECT_TRUE(quest->IsPermanentQuest() || quest->questLine[0].eventRequirement == event);
        const Vector2i ground = room.world.playerStartPosition - Vector2i{1, 1};
        const BlockType before = room.world.GetBlockType(ground);
        for (int i = 0; i < 10; i++) ann.Ask({Message("HB").Add(ground)});
        server.Step(250);
        EXPECT_EQ(room.world.GetBlockType(ground), before);
    }
}

// There are ledges on both sides for creatures, no step is too high to jump, and the island is surrounded by sea.
TEST(WorldEvents, EventWorldsHaveRoomForAHunt) {
    for (const WorldType type : {WorldType::LeprechaunCave, WorldType::SummerQuest, WorldType::SuperHero}) {
        TestServer server;
        const std::string name = ConfigData::GetWorldNameFromWorldType(type);
        SCOPED_TRACE(name);
        const World& world = server.server->OpenRoom(name, BasicWorldBiome::Forest).world;
        const Vector2i start = world.playerStartPosition;
        EXPECT_EQ(world.GetBlockType(start), EntrancePortal);
        int ledges[2] = {}, waters[2] = {};
        for (Vector2i p; p.x < world.worldSizeX; p.x++)
            for (p.y = 0; p.y < world.worldSizeY; p.y++) {
                ledges[p.x > start.x] += world.GetBlockType(p) == WoodenPlatform;
                waters[p.x > start.x] += world.GetBlockType(p, LayerType::Water) == Water;
            }
        EXPECT_GT(ledges[0], 0);
        EXPECT_EQ(ledges[0], ledges[1]);
        for (const int side : waters) EXPECT_EQ(side > 0, type == WorldType::SummerQuest);
        const auto floorAt = [&](int x) {
            int y = start.y + 4;
            while (world.GetBlockType({x, y}) != world.GetBlockType(start - Vector2i{0, 1})) y--;
            return y;
        };
        for (int x = 1; x < world.worldSizeX; x++) EXPECT_LE(std::abs(floorAt(x) - floorAt(x - 1)), 2) << x;
        if (type != WorldType::SuperHero) continue;
        EXPECT_TRUE(world.ContainsBlock(BluePortal)) << "the way down";
        const auto* vendor = As<IVendorNPC>(world.GetWorldItemData(world.GetMapPointsOfBlockType(VendorNPC).at(0)));
        EXPECT_FALSE(vendor->vendorNPCCatalogs.empty());
    }
}

TEST(WorldEvents, FindingAllPotsEndsTheHunt) {
    ASSERT_TRUE(ServerOption::Set("--event", "StPatricks"));
    TestServer server;
    TestClient ann{server, "ann", "LEPRECHAUNCAVE"}, ben{server, "ben", "LEPRECHAUNCAVE"},
        cid{server, "cid", "LEPRECHAUNCAVE"};
    for (TestClient* each : {&ann, &ben, &cid}) {
        if (each != &cid) each->Ask({Message("RtP")});  // Cid hasn't entered the cave yet
    }
    Room& room = *server.server->FindRoom("LEPRECHAUNCAVE");
    const auto run = [&] { server.Pass(room, 1); };
    for (int i = 0; i < 15 && !room.world.ContainsBlock(PotOfGems); i++) run();
    const std::vector<Vector2i> pots = room.world.GetMapPointsOfBlockType(PotOfGems);
    ASSERT_EQ(pots.size(), 5u);
    const InventoryKey clover(CloverLeaf);
    std::vector<std::shared_ptr<DailyQuest>> quests;  // for what she does here
    for (const ExtraArgsType deed : {ExtraArgsType::HitEventItem, ExtraArgsType::WinSpecialEvent}) {
        quests.push_back(std::make_shared<DailyQuest>());
        quests.back()->steps = {{.extraArgs = deed, .requirementAmount = 9}};
        server.server->OpenAccount("ann")->record.dailyQuests[quests.size()].currentQuest = quests.back();
    }
    Account &anns = *server.server->OpenAccount("ann"), &bens = *server.server->OpenAccount("ben");
    const int before = anns.record.GetCount(clover), bensBefore = bens.record.GetCount(clover);
    for (const Vector2i p : pots) {
        server.server->FindSession(ann.playerId)->position = {float(p.x) * 0.32f, float(p.y) * 0.32f - 0.16f};
        for (int i = 0; i < 20 && room.world.GetBlockType(p) == PotOfGems; i++) {
            ann.Ask({Message("HB").Add(p)});
            server.Step(50);
        }
        EXPECT_NE(room.world.GetBlockType(p), PotOfGems);
    }
    EXPECT_THAT(room.world.collectables, testing::Contains(testing::Field(&CollectableData::blockType, PotOfGold)));
    run();
    EXPECT_EQ(anns.record.GetCount(clover), before + 5);
    EXPECT_EQ(bens.record.GetCount(clover), bensBefore + 5) << "everybody there is rewarded";
    EXPECT_EQ(std::pair(quests[0]->steps[0].currentAmount, quests[1]->steps[0].currentAmount), std::pair(5, 1));
    BSONObject news;
    do news = cid.Await("WREU");  // he is only told that it is over
    while (!news.ContainsKey("WRESS") || news["WRESS"].boolValue());
    EXPECT_FALSE(news.ContainsKey("WREER"));
    EXPECT_EQ(server.server->OpenAccount("cid")->record.GetCount(clover), bensBefore);
    // One more for a video, but only once.
    const Message video = Message("WREU").Add("AdWForEventPrize", WorldRandomEventType::StPatricks);
    EXPECT_EQ(ann.Changes({video, video}), "ann: CloverLeaf " + fmt::format("{} > {}", before + 5, before + 6));

    // Nobody looks for the next pots, and they disappear.
    for (int i = 0; i < 60 && !room.world.ContainsBlock(PotOfGems); i++) run();
    const int bensNow = bens.record.GetCount(clover);
    auto away = std::make_unique<TestClient>(server, ben);  // from now on he is in the menu
    const Vector2i pot = room.world.GetMapPointsOfBlockType(PotOfGems).at(0);
    server.server->FindSession(ann.playerId)->position = {float(pot.x) * 0.32f, float(pot.y) * 0.32f - 0.16f};
    for (int i = 0; i < 20 && room.world.GetBlockType(pot) == PotOfGems; i++) ann.Ask({Message("HB").Add(pot)});
    EXPECT_THAT(server.Changes(
                    [&] {
                        for (int i = 0; i < 31; i++) run();
                    },
                    {.told = true}),
                testing::EndsWith("ann hears DB UdQ; cid hears DB"));
    away->Enter("LEPRECHAUNCAVE");
    EXPECT_EQ(bens.record.GetCount(clover), bensNow);
    away->Ask({Message("RtP")});
    EXPECT_EQ(bens.record.GetCount(clover), bensNow + 1) << "he was disconnected when it ended";
    EXPECT_FALSE(room.world.ContainsBlock(PotOfGems));
    ServerOption::Set("--event", "None");
}

TEST(WorldEvents, BlocksHideWhatTheMenuPromises) {
    constexpr std::pair<WorldRandomEventType, BlockType> cases[] = {
        {WorldRandomEventType::ArchaeologyBoost, Sand},     {WorldRandomEventType::GraffitiBoost, RedBrick},
        {WorldRandomEventType::TreasureBoost, SoilBlock},   {WorldRandomEventType::FridayTheThirteenth, BlackBrick},
        {WorldRandomEventType::ThanksGiving, Corn},         {WorldRandomEventType::CincoDeMayo, MagicStuff},
        {WorldRandomEventType::FlowersOfSummer, Sunflower}, {WorldRandomEventType::VantoraAnniversary, MagicStuff}};
    BrindleTime::SetTimeOffset(DateTime::FromDate(2026, 9, 15), 0, 0);  // without any event
    StaticPlayer::currentWorldRandomEventEndTimes.clear();
    World world;
    world.InitEmpty(WorldType::Default);
    const Vector2i p{5, 5};
    const auto found = [&](BlockType type) {
        world.SetBlock(None, p);
        world.SetBlock(type, p);
        int count = 0;
        for (int i = 0; i < 6000; i++)
            for (const CollectableData& item : LootOf(world, p, LayerType::Block, PlayerData()).items)
                count += item.blockType != type;
        return count;
    };
    for (const auto& [event, type] : cases) {
        StaticPlayer::currentWorldRandomEvents.clear();
        const int usually = found(type);
        StaticPlayer::currentWorldRandomEvents = {event};
        EXPECT_GT(found(type), 2 * usually) << int(event);
    }
    StaticPlayer::currentWorldRandomEvents.clear();
    EXPECT_GE(found(PinataGeneric), 6000) << "sweets fall out, even after the fiesta";
    BrindleTime::SetTimeOffset(DateTime::UtcNow(), 0, 0);
}
