// Items on the ground belong to the first player who picks them up.
#include "model/config/Limits.h"
#include "model/items/SmallRecords.h"
#include "model/world/CollectableData.h"
#include "tests/server/TestClient.h"
#include "tests/support/Items.h"

using enum BlockType;

namespace {
class Items : public testing::Test {
protected:
    Items() {
        for (TestClient* each : {&anna, &ben}) {
            Record(*each).inventory = {};
        }
        anna.Ask({});
        place = World().playerStartPosition + Vector2i{1, 0};
        World().SetBlock(None, place);
        Record(anna).AddItemToInventory(bricks, 50);
    }
    ::World& World() const { return server.server->FindRoom("MEADOW")->world; }
    PlayerData& Record(const TestClient& client) const { return server.server->OpenAccount(client.identity)->record; }
    static Message With(const char* id, int amount) {
        return Message(id).Add("dI", CollectableData(GreyBrick, std::int16_t(amount), bricks.itemType).GetAsBSON());
    }

    TestServer server;
    TestClient anna{server, "anna", "MEADOW"}, ben{server, "ben", "MEADOW"};
    Vector2i place;
};
}  // namespace

TEST_F(Items, DroppedItemsAreTakenOnceAndStayIfTheyDoNotFit) {
    const auto drop = [&](int amount, Vector2i p) { return anna.Changes(With("Di", amount).Add(p), {.told = true}); };
    const auto take = [&](TestClient& client) {
        const auto& all = World().collectables;
        return client.Changes(Message("C").Add(CollectableData::idKey, all.empty() ? 1 : all.front().id),
                              {.told = true});
    };
    EXPECT_EQ(drop(51, place), "anna hears SInv") << "she only has 50";
    EXPECT_EQ(drop(0, place), "anna hears SInv");
    EXPECT_EQ(drop(-5, place), "anna hears SInv");
    EXPECT_EQ(drop(20, place + Vector2i{20, 0}), "anna hears NotifyPlayerCantDrop") << "that is too far";
    const Message dropLock = Message("Di").Add("dI", CollectableData(LockWorld, 1, bricks.itemType).GetAsBSON());
    EXPECT_EQ(anna.Changes(Message(dropLock).Add(place), {.told = true}), "anna hears NotifyPlayerCantDrop")
        << "nobody else may have it";
    EXPECT_EQ(drop(20, place),
              "anna: GreyBrick 50 > 30; MEADOW: lying GreyBrick 0 > 20; anna hears RIi nCo; ben hears nCo");
    Record(ben).AddItemToInventory(bricks, 985);
    EXPECT_EQ(take(ben),
              "ben: GreyBrick 985 > 999; MEADOW: lying GreyBrick 20 > 6; anna hears RC nCo; ben hears C nCo");
    EXPECT_EQ(take(ben), "") << "his inventory is full";
    EXPECT_EQ(take(anna), "anna: GreyBrick 30 > 36; MEADOW: lying GreyBrick 6 > 0; anna hears C; ben hears RC");
    EXPECT_EQ(take(ben), "") << "she was faster";
    EXPECT_EQ(drop(6, place),
              "anna: GreyBrick 36 > 30; MEADOW: lying GreyBrick 0 > 6; anna hears RIi nCo; ben hears nCo");
    server.server->FindSession(anna.playerId)->position.x += 5;
    EXPECT_EQ(take(anna), "") << "she is too far away";
}

TEST_F(Items, TheFirstPlayerGetsTheGemsOnTheGround) {
    const int id = World().AddCollectableGems(10, place).at(0).id;
    const Message take = Message("C").Add(CollectableData::idKey, id);
    EXPECT_EQ(ben.Changes(take, {.counters = true}),
              "ben: statistics[1] 0 > 5, gems 4000 > 4005, achievementCurrentValues[4] 0 > 5, "
              "Tutorial4trackQuestStepProgress 0 > 5; MEADOW: lying gems 2 > 1");
    EXPECT_EQ(anna.Changes(take), "");
}

TEST_F(Items, ItemsThrownAwayAreGone) {
    EXPECT_EQ(anna.Changes(With("RIi", 51)), "");
    EXPECT_EQ(anna.Changes(With("RIi", 50)), "anna: GreyBrick 50 > 0");
    EXPECT_EQ(anna.Changes(With("RIi", 1)), "");
}

TEST_F(Items, AWorldHoldsALimitedNumberOfItems) {
    const auto fill = [&](int count, Vector2i p) {
        while (count--) World().AddCollectable(CollectableData(SoilBlock, 1, InventoryItemType::Block), p);
    };
    const auto drop = [&](const char* refusal) {
        for (const BSONObject& each : anna.Ask({With("Di", 1).Add(place)}))
            if (each["ID"].stringValue() == refusal) return true;
        return false;
    };
    Room& room = *server.server->FindRoom("MEADOW");
    World().collectables.clear();
    anna.Ask();
    room.DropGems(77, place);
    int told = 0;
    for (const BSONObject& each : anna.Ask()) told += each["ID"].stringValue() == "nCo";
    EXPECT_GT(told, 1);
    EXPECT_EQ(told, int(World().collectables.size())) << "every gem is announced";
    World().collectables.clear();
    fill(ConfigData::maxCollectableAmountInMapPoint, place);
    EXPECT_TRUE(drop("MaxCMP"));
    World().collectables.pop_back();
    EXPECT_FALSE(drop("MaxCMP"));
    World().collectables.clear();
    fill(ConfigData::maxCollectableAmountInWorld, place + Vector2i{3, 0});
    EXPECT_TRUE(drop("MaxCW"));
    EXPECT_EQ(server.Changes([&] {
        room.Drop({SoilBlock, 1, InventoryItemType::Block}, place);
    }),
              "")
        << "the server can't drop more either";
    World().collectables.pop_back();
    EXPECT_FALSE(drop("MaxCW"));
    EXPECT_TRUE(drop("MaxCW"));
    EXPECT_EQ(server.Changes([&] {
        room.Drop({RedBrick, 1, InventoryItemType::Block}, place);
    }),
              "MEADOW: lying GreyBrick 1 > 0, lying RedBrick 0 > 1")
        << "items dropped by players make room for those dug up";
    EXPECT_EQ(Record(anna).GetCount(bricks), 48);
}

// Everybody must see the same number.
TEST_F(Items, ADiceShowsEverybodyTheSameNumber) {
    World().SetBlock(Dice, place);
    std::set<int> sides;
    while (sides.size() < 6) {
        anna.Ask({Message("MeBA").Add(place)});
        const int told = ben.Await("WIU")["WiB"]["randomDiceNumber"].int32Value();
        ASSERT_EQ(told, As<DiceData>(World().GetWorldItemData(place))->randomDiceNumber);
        ASSERT_TRUE(told >= 0 && told < 6);
        sides.insert(told);
    }
}
