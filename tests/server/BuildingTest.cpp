#include <regex>

#include "base/EnumNames.h"
#include "localserver/answers/Containers.h"
#include "model/config/NotificationType.h"
#include "model/items/DataFactory.h"
#include "model/items/Locks.h"
#include "model/items/Machines.h"
#include "model/items/Pets.h"
#include "model/items/Signs.h"
#include "model/transport/BrindleTime.h"
#include "model/world/HitRules.h"
#include "model/world/PositionConversions.h"
#include "model/world/WorldLoader.h"
#include "tests/server/TestClient.h"

using enum BlockType;

namespace {
// Two players at the entrance of a new world.
class Building : public testing::Test {
protected:
    Building() {
        for (TestClient* client : {&anna, &ben}) {
            for (const BlockType type : {SmallChest, Sign, LockSmall}) AccountOf(*client).Add(InventoryKey(type), 1);
            client->LogIn();
            client->Enter("MEADOW");
        }
        anna.Ask({});
        start = World().playerStartPosition;
    }
    ::World& World() const { return server.server->FindRoom("MEADOW")->world; }
    Account& AccountOf(const TestClient& client) { return *server.server->OpenAccount(client.identity); }

    // The id of the server's answer: the request's own, a refusal, or nothing.
    std::string Place(TestClient& client, const char* id, BlockType type, Vector2i p) {
        for (const BSONObject& message : client.Ask({Message(id).Add(p).Add("BlockType", type)})) {
            const std::string answer = message["ID"].stringValue();
            const bool isEcho =
                answer == id && message.ContainsKey("U") && message["U"].stringValue() == client.playerId;
            if (isEcho || answer.starts_with("Rollback")) return answer;
        }
        return "";
    }
    // Removes drops and harvests, which are random.
    static std::string WithoutLuck(const std::string& changes) {
        static const std::regex luck(R"(, (lying \w+( seed)?|\S+\.Harvest\w+) \d+ > \d+)");
        return std::regex_replace(changes, luck, "");
    }
    // Hits until the block is gone.
    void Break(TestClient& client, const char* id, Vector2i p, LayerType layer, double patience = 5) {
        for (const double end = MonotonicSeconds() + patience;
             World().GetBlockType(p, layer) != None && MonotonicSeconds() < end;)
            client.Ask({Message(id).Add(p)});
    }

    TestServer server;
    TestClient anna{server, "anna"}, ben{server, "ben"};
    Vector2i start;
};
}  // namespace

TEST_F(Building, ABlockBreaksOnceAndOnlyWhenTheSwingLands) {
    const Vector2i p = start + Vector2i(1, 1);
    World().SetBlock(SoilBlock, p);
    const double swung = MonotonicSeconds();
    Break(anna, "HB", p, LayerType::Block);
    EXPECT_GT(MonotonicSeconds() - swung, 0.15);
    World().SetBlock(SoilBlock, p);  // the extra hits were for the old block
    for (const double end = MonotonicSeconds() + 0.3; MonotonicSeconds() < end;) server.Step(10);
    EXPECT_EQ(World().GetBlockType(p), SoilBlock);
}

TEST_F(Building, PlacedBlocksLeaveTheInventoryAndEverybodySeesThem) {
    const Vector2i p = start + Vector2i(1, 1);
    const int before = AccountOf(anna).record.inventory[InventoryKey(GreyBrick)];
    EXPECT_EQ(Place(anna, "SB", GreyBrick, p), "SB");
    EXPECT_EQ(ben.Await("SB")["BlockType"].int32Value(), int(GreyBrick));
    EXPECT_EQ(World().GetBlockType(p), GreyBrick);
    EXPECT_EQ(AccountOf(anna).record.inventory[InventoryKey(GreyBrick)], before - 1);
}

TEST_F(Building, EachStepIsSavedAndAnnounced) {
    const Vector2i p = start + Vector2i(1, 1), above = p + Vector2i(0, 1);
    const auto does = [](TestClient& who, const Message& request) { return who.Changes(request, {.told = true}); };
    const auto put = [](const char* id, BlockType type, Vector2i where) {
        return Message(id).Add(where).Add("BlockType", type);
    };
    for (const Vector2i each : {p, above}) World().SetBlock(None, each);
    for (const BlockType type : {WoodenBackground, Water}) AccountOf(anna).Add(InventoryKey(type), 2);
    EXPECT_EQ(does(anna, put("SB", SmallChest, p)),
              "anna: SmallChest 4 > 3; MEADOW: (1,1) None > SmallChest; anna hears SB WIU UdQ; ben hears SB WIU");
    EXPECT_EQ(does(anna, put("SB", GoldenToilet, above)), "anna hears RollbackSetBlockNoRightToModify SInv")
        << "she has none";
    EXPECT_EQ(does(anna, put("SBB", WoodenBackground, p)),
              "anna: WoodenBackground 202 > 201; MEADOW: background (1,1) None > WoodenBackground; anna hears SBB UdQ; "
              "ben hears SBB");
    EXPECT_EQ(does(anna, put("SBW", Water, above)),
              "anna: Water 52 > 51; MEADOW: water (1,2) None > Water; anna hears SBW UdQ; ben hears SBW");
    auto& slots = As<IStorage>(World().GetWorldItemData(p))->slots;
    slots.push_back({InventoryKey(Marble), 7});
    const auto recall = [&](BlockType type) { return put("Recall", Recall, p).Add(NetStrings::RecallBlockType, type); };
    EXPECT_EQ(does(anna, recall(Sign)), "anna hears RollbackRecall") << "there is no sign";
    EXPECT_EQ(does(anna, put("Recall", PotionHealing, p).Add(NetStrings::RecallBlockType, SmallChest)),
              "anna hears RollbackRecall SInv")
        << "that isn't a tool";
    EXPECT_EQ(does(anna, recall(SmallChest)), "anna hears RollbackRecall") << "something is in it";
    slots.clear();
    EXPECT_EQ(does(anna, recall(SmallChest)),
              "anna: Recall 3 > 2, SmallChest 3 > 4; MEADOW: (1,1) SmallChest > None; anna hears Recall DB AG; ben "
              "hears Recall DB");
    EXPECT_EQ(does(anna, put("SB", LockWorld, p)),
              "anna: LockWorld 1 > 0; MEADOW: (1,1) None > LockWorld, (1,1).playerWhoOwnsLockId - > anna, "
              "(1,1).playerWhoOwnsLockName - > Player97FF; anna hears SB WIU UdQ A; ben hears SB WIU");
    EXPECT_EQ(does(ben, put("SB", GreyBrick, above)), "ben hears RollbackSetBlockNoRightToModify")
        << "it is her land now";
}

TEST_F(Building, SeedsAreUsedUpAndNewCrossbreedsLearned) {
    const Vector2i p(start.x + 1, start.y);
    for (const BlockType type : {SoilBlock, CaveWall, Granite}) AccountOf(anna).Add({type, InventoryItemType::Seed}, 5);
    const auto plant = [&](BlockType type) {
        return WithoutLuck(anna.Changes(Message("SS").Add(p).Add("BlockType", type), {.counters = true, .told = true}));
    };
    World().SetBlock(None, p);
    EXPECT_EQ(plant(SoilBlock),
              "anna: SoilBlock seed 15 > 14, Tutorial3trackQuestStepProgress 0 > 1; MEADOW: (1,0) None > Tree, "
              "(1,0).BlockType "
              "0 > SoilBlock, (1,0).GrowthDuration 0 > 31, (1,0).x 0 > 41, (1,0).y 0 > 30; "
              "anna hears SS UdQ; ben hears SS");
    EXPECT_EQ(plant(Fertilizer), "anna: Fertilizer seed 10 > 9; anna hears SS; ben hears SS");
    World().SetBlock(None, p);
    anna.Ask({Message("SS").Add(p).Add("BlockType", SoilBlock)});
    EXPECT_THAT(
        plant(CaveWall),
        testing::AllOf(testing::StartsWith(
                           "anna: XP 0 > 60, CaveWall seed 5 > 4, achievementCurrentValues[28] 0 > 1, "
                           "Tutorial9trackQuestStepProgress 0 > 1, Tutorial10trackQuestStepProgress 0 > 60, rps - > "
                           "33554432; MEADOW: "),
                       testing::EndsWith("; anna hears SS A UdQ; ben hears SS")));
    EXPECT_EQ(plant(Granite), "anna hears RollbackSetSeedNoRightToModify") << "two seeds are already mixed here";
    World().SetBlock(None, p);
    anna.Ask({Message("SS").Add(p).Add("BlockType", SoilBlock)});
    EXPECT_THAT(plant(CaveWall), testing::StartsWith("anna: CaveWall seed 4 > 3; MEADOW: ")) << "she already knows it";
}

TEST_F(Building, BrokenBlocksAreCountedAndAnnounced) {
    const Vector2i p = start + Vector2i(1, 1);
    const auto breaks = [&](TestClient& who, BlockType type) {
        World().SetBlock(None, p);
        World().SetBlock(type, p);
        return WithoutLuck(
            server.Changes([&] { Break(who, "HB", p, LayerType::Block); }, {.counters = true, .told = true}));
    };
    EXPECT_EQ(
        breaks(anna, SoilBlock),
        "anna: XP 0 > 16, statistics[0] 0 > 1, achievementCurrentValues[1] 0 > 1, Tutorial1trackQuestStepProgress "
        "0 > 1, Tutorial10trackQuestStepProgress 0 > 16; MEADOW: (1,1) SoilBlock > None; "
        "anna hears UdQ A DB nCo XP UdQ; ben hears HB DB nCo");
    World().SetBlock(None, p);
    ASSERT_EQ(Place(anna, "SB", SoilBlock, p), "SB");
    ASSERT_EQ(Place(anna, "SS", SoilBlock, p + Vector2i(0, 1)), "SS");
    EXPECT_EQ(server.Changes([&] { Break(anna, "HB", p + Vector2i(0, 1), LayerType::Block); },
                             {.counters = true, .told = true}),
              "anna: statistics[0] 1 > 2; MEADOW: (1,2) Tree > None; anna hears DB; ben hears HB DB")
        << "the tree isn't ripe";
    World().SetBlock(None, p);
    World().SetBlock(LockWorld, p, LayerType::Block, {anna.playerId, "ANNA"});
    World().SetBlock(SoilBlock, p + Vector2i(0, 1));
    for (const Vector2i each : {p, p + Vector2i(0, 1)})
        EXPECT_EQ(server.Changes([&] {
            for (int i = 0; i < 20; i++) ben.Ask({Message("HB").Add(each)});
        }),
                  "")
            << "the lock and the block next to it are hers";
}

TEST_F(Building, HitsHaveNoEffectOnOthersPetsAndDistantBlocks) {
    const Vector2i p = start + Vector2i(1, 1), far = start + Vector2i(20, 1);
    World().SetBlock(PetDog, p);
    As<IPet>(World().GetWorldItemData(p))->ownerPlayerID = anna.playerId;
    World().SetBlock(None, far);
    World().SetBlock(SoilBlock, far);
    for (int i = 0; i < 30; i++) ben.Ask({Message("HB").Add(p), Message("HB").Add(far)});
    EXPECT_EQ(World().GetBlockType(p), PetDog);
    EXPECT_EQ(World().GetBlockType(far), SoilBlock);
}

TEST_F(Building, ALockShowsNewNamesOfItsOwnerAndFriends) {
    const Vector2i p = start + Vector2i(1, 1);
    ASSERT_EQ(Place(anna, "SB", LockSmall, p), "SB");
    const auto lock = std::dynamic_pointer_cast<LockData>(World().GetWorldItemData(p));
    lock->playersWhoHaveMinorAccessToLock = {ben.playerId + ";BEN"};
    AccountOf(anna).name = "Rose";
    AccountOf(ben).name = "Moss";
    for (TestClient* each : {&anna, &ben}) {
        each->Enter("ELSEWHERE");
        each->Enter("MEADOW");
        each->Ask({Message("RtP")});
    }
    EXPECT_EQ(lock->playerWhoOwnsLockName, "Rose");
    EXPECT_THAT(lock->playersWhoHaveMinorAccessToLock, testing::ElementsAre(ben.playerId + ";Moss"));
}

TEST_F(Building, NobodyGetsAForgottenLock) {
    const Vector2i p = start + Vector2i(1, 1);
    const int before = AccountOf(ben).record.GetCount(InventoryKey(LockSmall));
    ASSERT_EQ(Place(anna, "SB", LockSmall, p), "SB");
    for (int i = 0; i < 20; i++) ben.Ask({Message("HB").Add(p)});
    EXPECT_EQ(World().GetBlockType(p), LockSmall) << "it is hers";
    As<LockData>(World().GetWorldItemData(p))->lastActivatedTime = BrindleTime::Get().AddDays(-1000);
    Break(ben, "HB", p, LayerType::Block);
    EXPECT_EQ(World().GetBlockType(p), None);
    EXPECT_EQ(AccountOf(ben).record.GetCount(InventoryKey(LockSmall)), before);
}

// The last hit is on its way when somebody else removes the block and places another.
TEST_F(Building, ALateHitDoesNotBreakTheNextBlock) {
    const Vector2i p = start + Vector2i(1, 1);
    auto& breaking = server.server->FindRoom("MEADOW")->breaking;
    World().SetBlock(SoilBlock, p);
    while (breaking.empty()) anna.Ask({Message("HB").Add(p)});
    World().SetBlock(None, p);
    World().SetBlock(GreyBrick, p);
    for (const double end = MonotonicSeconds() + 0.3; MonotonicSeconds() < end;) server.Step(10);
    EXPECT_EQ(World().GetBlockType(p), GreyBrick);
    Break(anna, "HB", p, LayerType::Block);
    EXPECT_EQ(World().GetBlockType(p), None);
}

TEST_F(Building, InvalidPlacementsAreRefused) {
    const Vector2i free = start + Vector2i(1, 1), taken = start + Vector2i(1, -1), far = start + Vector2i(20, 10);
    const char* refusal = "RollbackSetBlockNoRightToModify";
    EXPECT_EQ(Place(anna, "SB", GreyBrick, taken), refusal);
    EXPECT_EQ(Place(anna, "SB", GreyBrick, far), refusal);
    EXPECT_EQ(Place(anna, "SB", GoldenToilet, free), refusal);  // she has none, and is sent her inventory
    EXPECT_EQ(anna.Await("SInv")["IK"].binaryValue(), AccountOf(anna).record.GetInventoryAsBinary());
    EXPECT_EQ(Place(anna, "SBB", GreyBrick, free), "");  // it isn't a background
    EXPECT_EQ(Place(anna, "SB", GreyBrick, {-1, 5}), "");
    for (const Vector2i p : {far, taken}) EXPECT_EQ(Place(anna, "SS", SoilBlock, p), "RollbackSetSeedNoRightToModify");
    Session& he = *server.server->FindSession(ben.playerId);
    he.positionTime = 0;  // he has been there for long, even on a fast machine
    he.position += Vector2{tileSize, tileSize};
    EXPECT_EQ(Place(anna, "SB", GreyBrick, free), refusal) << "he stands there";
    he.position.x -= tileSize;
    he.position.x += 0.4f * tileSize;
    EXPECT_EQ(Place(anna, "SB", GreyBrick, free), refusal) << "half of him does, and would get stuck";
    he.position.x -= 0.4f * tileSize;
    ben.Ask({Message("mP").Add("x", he.position.x).Add("y", he.position.y).Add("a", 1).Add("d", 1)});
    EXPECT_EQ(Place(anna, "SB", LockWorld, free), "SB") << "he is next to it now";
    EXPECT_EQ(Place(ben, "SB", GreyBrick, free + Vector2i(0, 1)), refusal);
    EXPECT_EQ(World().GetBlockType(free + Vector2i(0, 1)), None);
}

// Because of the network, nobody knows exactly where a moving player is. Nobody must get walled in, but nobody can keep
// others from building for long.
TEST_F(Building, ABlockNextToARunningPlayerWaitsForAMoment) {
    Session& he = *server.server->FindSession(ben.playerId);
    const Vector2i beside = start + Vector2i(1, 0);
    AccountOf(anna).Add(InventoryKey(GreyBrick), 9);
    const auto hop = [&, ground = he.position.y] {
        const float y = he.position.y == ground ? ground + 0.05f : ground;
        ben.Ask({Message("mP").Add("x", he.position.x).Add("y", y).Add("a", 1).Add("d", 1)});
    };
    const struct {
        const char* what;
        double runsFor;  // seconds
        BlockType placed;
    } cases[] = {{"he only hops", -1, GreyBrick}, {"he stops", 0, GreyBrick}, {"he runs on", 60, None}};
    for (const auto& [what, runsFor, placed] : cases) {
        World().SetBlock(None, beside);
        he.positionTime = MonotonicSeconds() + runsFor;
        hop();
        anna.Ask({Message("SB").Add(beside).Add("BlockType", GreyBrick)});
        for (; World().GetBlockType(beside) == None && anna.Heard().find("Rollback") == std::string::npos; anna.Ask())
            hop();
        EXPECT_EQ(World().GetBlockType(beside), placed) << what;
    }
}

TEST_F(Building, EverybodyCanBuildInTheHubAndNobodyCanLockIt) {
    TestClient carl{server, "carl", "VANTORASTATION"};
    const ::World& hub = server.server->FindRoom("VANTORASTATION")->world;
    const Vector2i free = hub.playerStartPosition + Vector2i(0, 1);
    for (const BlockType unwanted :
         {LockWorld, AIEnemySpawnerBasic, SpikeTrap, WildBeeHive, VortexPortal, ElectricChair, DisappearingBlock,
          BattleBarrierBasic, DeflectorSuper, HugeMetalFan}) {
        AccountOf(carl).Add(InventoryKey(unwanted), 1);
        EXPECT_EQ(Place(carl, "SB", unwanted, free), "RollbackSetBlockItemLimitReached");
    }
    EXPECT_EQ(Place(carl, "SB", Torch, free), "SB");
    const Furniture::Places& furniture = server.server->FindRoom("VANTORASTATION")->furniture;
    Vector2i kept = hub.playerStartPosition;
    while (!Furniture::IsPartOf(furniture, kept) || hub.GetBlockType(kept) != None) kept.x++;
    server.server->FindSession(carl.playerId)->position.x += float(kept.x - 1 - free.x) * tileSize;
    const Message torch = Message("SB").Add(kept).Add("BlockType", Torch);
    EXPECT_EQ(carl.Ask(torch, "RollbackSetBlockItemLimitReached")["ER"].stringValue(), "PLACE_FOR_ALL");
    const Message blow = Message("HB").Add(kept - Vector2i(0, 1));
    EXPECT_EQ(carl.Ask(blow, "MRdmg")["ER"].stringValue(), "PLACE_FOR_ALL") << "the client's cracks must close";
    const Message wrench = Message("TTSWi").Add(hub.GetMapPointsOfBlockType(Portal).at(0));
    EXPECT_EQ(carl.Ask(wrench, "TTSWi")["ER"].stringValue(), "NO_RIGHTS_TO_DO_THAT");
    EXPECT_EQ(AccountOf(carl).record.gems, AccountOf(anna).record.gems) << "the landscape is free";
}

TEST_F(Building, DiggingBringsExperienceAndNewLevelsAreAnnounced) {
    const Vector2i p = start + Vector2i(1, 1);
    PlayerData& record = AccountOf(anna).record;
    record.xpAmount = 599;
    // No experience for blocks that return to the inventory or haven't grown yet: they could be broken again and again.
    Place(anna, "SB", LockSmall, p);
    Break(anna, "HB", p, LayerType::Block);
    ASSERT_EQ(Place(anna, "SB", SoilBlock, p), "SB");
    ASSERT_EQ(Place(anna, "SS", Granite, p + Vector2i(0, 1)), "SS");
    Break(anna, "HB", p + Vector2i(0, 1), LayerType::Block);
    EXPECT_EQ(record.xpAmount, 599);

    Break(anna, "HB", p, LayerType::Block);
    const int gained = anna.Await("XP")["Amt"].int32Value();
    const BSONObject news = ben.Await("OPEXP");
    EXPECT_EQ(news["U"].stringValue(), anna.playerId);
    EXPECT_EQ(news["xpLvL"].int32Value(), 2);
    EXPECT_EQ(AccountOf(anna).record.GetAsBSON()["xpAmount"].int32Value(), 599 + gained);
}

TEST_F(Building, AHarvestBringsExperience) {
    const Vector2i p = start + Vector2i(1, 2);
    ASSERT_EQ(Place(anna, "SB", SoilBlock, p - Vector2i(0, 1)), "SB");
    ASSERT_EQ(Place(anna, "SS", SoilBlock, p), "SS");
    ASSERT_EQ(Place(anna, "SS", Fertilizer, p), "SS");
    Break(anna, "HB", p, LayerType::Block);
    EXPECT_GT(anna.Await("XP")["Amt"].int32Value(), 0);
}

TEST_F(Building, ABrokenBlockLeavesLootThatOnePlayerGets) {
    const Vector2i p = start + Vector2i(1, 1);
    const BlockType bone = FossilTRexPart1;  // always drops as a whole
    World().SetBlock(bone, p);
    Break(anna, "HB", p, LayerType::Block);
    ASSERT_EQ(World().GetBlockType(p), None);
    EXPECT_EQ(ben.Await("DB")["DBBT"].int32Value(), int(bone));

    const auto lying = std::ranges::find(World().collectables, bone, &CollectableData::blockType);
    ASSERT_NE(lying, World().collectables.end());
    const Message pickUp = Message("C").Add("CollectableID", lying->id);
    EXPECT_EQ(anna.Ask(pickUp, "C")["Amount"].int32Value(), 1);
    EXPECT_EQ(ben.Await("RC")["CollectableID"].int32Value(), pickUp.Document()["CollectableID"].int32Value());
    ben.Ask({pickUp});
    EXPECT_EQ(AccountOf(anna).record.inventory[InventoryKey(bone)], 1);
    EXPECT_EQ(AccountOf(ben).record.inventory[InventoryKey(bone)], 0);
}

// Not even where everybody may build.
TEST_F(Building, BlocksWithContentsCannotBeBroken) {
    const InventoryKey brick(GreyBrick);
    const auto fill = [&](const WorldItem& item) {
        if (auto* storage = As<IStorage>(item)) storage->slots = {{brick, 1}};
        if (auto* box = As<IDonationBox>(item)) box->slots = {{brick, 1}};
        if (auto* display = As<IDisplay>(item)) display->item = brick;
        if (auto* mannequin = As<IMannequin>(item)) mannequin->items = {{brick, 1}};
        if (auto* box = As<IGiftBox>(item)) box->AddItemToGiftBox(brick, 1, nullptr);
        if (auto* machine = As<MachineData>(item)) machine->SetToWork(GreyBrick, 1);
        if (auto* television = As<IAdUnit>(item)) television->amount = 100;
        return item && item->GetIsSomethingIn();
    };
    const Vector2i lock = start + Vector2i(-1, 1), p = start + Vector2i(1, 1);
    World().SetBlock(None, lock);
    World().SetBlock(LockWorld, lock, LayerType::Block, {anna.playerId, "ANNA"});
    As<LockData>(World().GetWorldItemData(lock))->isOpen = true;
    int kinds = 0;
    for (int type = 1; type < blockTypeCount; type++) {
        World().SetBlock(None, p);
        if (!DataFactory::DoesEnumNeedDataClass(BlockType(type)) || !World().SetBlock(BlockType(type), p) ||
            !fill(World().GetWorldItemData(p)))
            continue;
        kinds++;
        for (const TestClient* client : {&anna, &ben}) {
            const HitVerdict verdict = JudgeHit(World(), p, BlockType(type), AccountOf(*client).record);
            EXPECT_TRUE(verdict.isRefused && verdict.notice == NotificationType::MustBeEmpty)
                << NameOf(BlockType(type)) << " struck by " << client->identity;
        }
    }
    EXPECT_GT(kinds, 20);
}

TEST_F(Building, OnlyTheOwnerCanBreakABlockOnceItIsEmpty) {
    const Vector2i lock = start + Vector2i(-1, 1), p = start + Vector2i(1, 1);
    World().SetBlock(None, lock);
    World().SetBlock(LockWorld, lock, LayerType::Block, {anna.playerId, "ANNA"});
    As<LockData>(World().GetWorldItemData(lock))->isOpen = true;
    const auto put = [&](BlockType type) {
        World().SetBlock(None, p);
        World().SetBlock(type, p);
        return World().GetWorldItemData(p);
    };
    const auto stands = [&](TestClient& striker) {
        Break(striker, "HB", p, LayerType::Block, 2);
        return World().GetBlockType(p) != None;
    };
    auto* mixer = As<MachineData>(put(ColorOMat));
    mixer->SetToWork(GreyBrick, 50);
    EXPECT_TRUE(stands(anna) && stands(ben));
    mixer->Clear();
    EXPECT_FALSE(stands(anna));

    // Points can't be taken out: only the owner may break the machine, after a warning.
    As<IRecycler>(put(RecyclerBasic))->recycledPoints = 50;
    EXPECT_EQ(JudgeHit(World(), p, RecyclerBasic, AccountOf(ben).record).notice, NotificationType::NoRights);
    EXPECT_TRUE(stands(ben));
    EXPECT_EQ(JudgeHit(World(), p, RecyclerBasic, AccountOf(anna).record).notice, NotificationType::RecyclerWarning);
    EXPECT_FALSE(stands(anna));
    auto* book = As<IGuestBook>(put(GuestBook));
    book->messages = {"Lovely!"};
    EXPECT_TRUE(stands(ben));
    EXPECT_FALSE(stands(anna));
}

TEST_F(Building, ItemsPutIntoAChestLeaveTheInventory) {
    const Vector2i p = start + Vector2i(1, 1);
    Place(anna, "SB", SmallChest, p);
    const int bricks = AccountOf(anna).record.inventory[InventoryKey(GreyBrick)];
    const auto fill = [&](const char* request, int amount) {
        const WorldItem chest = DataFactory::SpawnFromBSON(World().GetWorldItemData(p)->GetAsBSON());
        As<IStorage>(chest)->slots = {{InventoryKey(GreyBrick), std::int16_t(amount)}};
        anna.Ask({Message(request).Add(*chest).Add(p).Add("PT", 1)});
        const std::vector<ItemSlot> slots = ContentsOf(World().GetWorldItemData(p));
        return std::pair(slots.empty() ? 0 : int(slots[0].amount),
                         int(AccountOf(anna).record.inventory[InventoryKey(GreyBrick)]));
    };
    anna.Ask({Message("TTSWi").Add(p)});
    EXPECT_EQ(fill("ASI", 30), std::pair(30, bricks - 30));
    EXPECT_EQ(fill("ASI", 10), std::pair(10, bricks - 10));
    EXPECT_EQ(fill("ASI", 999), std::pair(10, bricks - 10)) << "she has fewer";
    EXPECT_EQ(anna.Await("SInvWib")["x"].int32Value(), p.x);
    EXPECT_EQ(fill("WIU", 50), std::pair(10, bricks - 10)) << "clients can't add items this way";
}

TEST_F(Building, SeedsGrowIntoHarvests) {
    const Vector2i p(start.x + 1, start.y);
    Break(anna, "HB", p, LayerType::Block);  // grass may grow there
    EXPECT_EQ(Place(anna, "SS", SoilBlock, p), "SS");
    const BSONObject planted = ben.Await("SS");
    EXPECT_EQ(planted["BlockType"].int32Value(), int(SoilBlock));
    EXPECT_GT(planted["GrowthEndTime"].int64Value(), BrindleTime::Get().ticks);
    EXPECT_EQ(World().GetBlockType(p), Tree);
}

TEST_F(Building, OnlyBuildersCanWriteOnSigns) {
    const Vector2i p = start + Vector2i(1, 1);
    Place(anna, "SB", LockWorld, start + Vector2i(-1, 1));
    Place(anna, "SB", Sign, p);
    const auto write = [&](TestClient& client, const char* text) {
        BSONObject record = World().GetWorldItemData(p)->GetAsBSON();
        record.Set("text", text);
        client.Ask({Message("WIU").Add("WiB", record).Add(p).Add("PT", 1)});
        return As<ISign>(World().GetWorldItemData(p))->text;
    };
    EXPECT_EQ(write(anna, "Welcome"), "Welcome");
    EXPECT_EQ(write(ben, "Nonsense"), "Welcome");
}

TEST_F(Building, VisitorsCannotTurnACannon) {
    const Vector2i p = start + Vector2i(1, 1);
    Place(anna, "SB", LockWorld, start + Vector2i(-1, 1));
    World().SetBlock(PirateCannon, p);
    BSONObject turned = World().GetWorldItemData(p)->GetAsBSON();
    turned.Set("direction", int(BlockDirection::Left));
    const Message turn = Message("WIU").Add("WiB", turned).Add(p);
    EXPECT_EQ(ben.Changes(turn), "");
    EXPECT_EQ(anna.Changes(turn), "MEADOW: (1,1).direction 3 > 5");
}

TEST_F(Building, ClientsCanOnlyChangeTheSettingsOnAnItemsScreen) {
    struct Case {
        BlockType type;
        const char* key;
        int wanted;
        bool isSettable;
    };
    const Vector2i p = start + Vector2i(1, 1);
    for (const Case& each : {Case{SmallChest, "maxStorageItems", 1'000'000, false},
                             {SmallChest, "itemId", 4711, false},
                             {FAMFoodMachine, "itemBeingCraftedAsBlockType", int(GreyBrick), false},
                             {DoorLevel, "minLevel", 7, true},
                             {SpikeTrap, "trapSyncIndex", 3, true}}) {
        World().SetBlock(None, p);
        ASSERT_TRUE(World().SetBlock(each.type, p));
        BSONObject record = World().GetWorldItemData(p)->GetAsBSON();
        record.Set(each.key, each.wanted);
        anna.Ask(Message("WIU").Add("WiB", record).Add(p).Add("PT", 1), "WIU");
        EXPECT_EQ(World().GetWorldItemData(p)->GetAsBSON()[each.key].int32Value() == each.wanted, each.isSettable)
            << each.key;
    }
}

TEST_F(Building, OnlyOnePlayerAtATimeCanOpenAndChangeAnItem) {
    const Vector2i p = start + Vector2i(1, 1);
    Place(anna, "SB", Sign, p);
    const auto opens = [&](TestClient& client) {
        return client.Ask(Message("TTSWi").Add(p), "TTSWi")["S"].boolValue();
    };
    const auto turn = [&](TestClient& client, int direction) {
        BSONObject record = World().GetWorldItemData(p)->GetAsBSON();
        record.Set("direction", direction);
        return client.Changes(Message("WIU").Add("WiB", record).Add(p));
    };
    EXPECT_TRUE(opens(anna));
    EXPECT_FALSE(opens(ben));
    EXPECT_EQ(turn(ben, 1), "");
    EXPECT_EQ(turn(anna, 1), "MEADOW: (1,1).direction 0 > 1");
    anna.Ask({Message("RWI")});
    EXPECT_EQ(turn(ben, 0), "MEADOW: (1,1).direction 1 > 0");
    EXPECT_TRUE(opens(ben));
    EXPECT_FALSE(opens(anna));
}

TEST_F(Building, AHitIsAnnouncedToTheVictimAndConfirmed) {
    const BSONObject confirmed = anna.Ask(Message("HOP").Add(start).Add("TuID", ben.playerId), "HOPC");
    EXPECT_EQ(confirmed["TuID"].stringValue(), ben.playerId);
    EXPECT_EQ(ben.Await("HOP")["U"].stringValue(), anna.playerId);
}

TEST_F(Building, TheServerDecidesWhereTheDeadComeBack) {
    const auto returnPoint = [&](const Message& request) {
        const BSONObject death = anna.Ask(request, "UD");
        EXPECT_EQ(death["U"].stringValue(), anna.playerId);
        EXPECT_EQ(ben.Await("UD")["U"].stringValue(), anna.playerId);
        return Vector2i(death["x"].int32Value(), death["y"].int32Value());
    };
    const Message killed = Message("FKPBl").Add("DBl", Lava).Add("Mp1X", start.x).Add("Mp1Y", start.y);
    const Vector2i p = start + Vector2i(1, 1);
    Place(anna, "SB", CheckPoint, p);
    EXPECT_EQ(returnPoint(killed), start);
    anna.Ask(Message("CPu").Add(p), "CPu");
    EXPECT_EQ(returnPoint(killed), p);
    EXPECT_EQ(returnPoint(Message("RsP").Add("Recall", true)), start);
}

TEST_F(Building, AWorldIsSavedAsItWasLeft) {
    const Vector2i p = start + Vector2i(1, 1);
    Place(anna, "SB", GreyBrick, p);
    const int left = AccountOf(anna).record.inventory[InventoryKey(GreyBrick)];
    server.Restart();
    TestClient again(server, "anna", "MEADOW");
    EXPECT_EQ(World().GetBlockType(p), GreyBrick);
    EXPECT_EQ(AccountOf(again).record.inventory[InventoryKey(GreyBrick)], left);
}
