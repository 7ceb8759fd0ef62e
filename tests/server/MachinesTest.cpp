// What machines make is paid for once; what they refuse stays with the player.
#include "model/config/rules/Inventory.h"
#include "model/config/rules/Prices.h"
#include "model/data/Recipes.h"
#include "model/items/Machines.h"
#include "model/player/InventoryRecords.h"
#include "model/transport/BrindleTime.h"
#include "tests/server/TestClient.h"

using enum BlockType;

namespace {
class Machines : public testing::Test {
protected:
    Machines() {
        Come(anna);
        place = World().playerStartPosition + Vector2i(1, 1);
        World().SetBlock(LockWorld, place + Vector2i(0, 3), LayerType::Block, {anna.playerId, "ANNA"});
    }
    static void Come(TestClient& client) {
        client.LogIn();
        client.Enter("MEADOW");
        client.Ask({});
    }
    ::World& World() const { return server.server->FindRoom("MEADOW")->world; }
    PlayerData& Player() const { return server.server->OpenAccount("anna")->record; }
    template <class Machine>
    Machine& Open(BlockType type) {
        World().SetBlock(None, place);
        World().SetBlock(type, place, LayerType::Block, {anna.playerId, "ANNA"});
        anna.Ask(Message("TTSWi").Add(place), "TTSWi");
        return *As<Machine>(World().GetWorldItemData(place));
    }
    static bool Succeeds(TestClient& client, const Message& request, const char* id) {
        return client.Ask(request, id)["S"].boolValue();
    }

    TestServer server;
    TestClient anna{server, "anna"};
    Vector2i place;
};
}  // namespace

TEST_F(Machines, GearCostsItsWholeRecipeOrNothing) {
    const InventoryKey trophy(TrophyFishHerring);
    const Recipe& recipe = *FishingGears::GetFishingGear(trophy.blockType);
    const int most = ConfigData::GetMaxItemsPerSlot(trophy);
    const struct {
        const char* name;
        int gemsShort, materialsShort, held;
        bool isMade;
    } cases[] = {{"too few gems", 1, 0, 0, false},
                 {"too few materials", 0, 1, 0, false},
                 {"a full stack stays full, though materials are used up", 0, 0, most, false},
                 {"all there", 0, 0, 0, true}};
    for (const auto& [name, gemsShort, materialsShort, held, isMade] : cases) {
        SCOPED_TRACE(name);
        PlayerData& player = Player();
        player.inventory = {};
        player.gems = recipe.gemsAmount - gemsShort;
        for (const RequiredItem& item : recipe.UsedUp())
            player.AddItemToInventory(item.itemType, item.requiredAmount - materialsShort);
        if (held > 0) player.AddItemToInventory(trophy, held);
        const int gems = player.gems, material = player.GetCount(recipe.UsedUp().front().itemType);

        EXPECT_EQ(Succeeds(anna, Message("CraftFishingGear").Add(trophy), "CraftFishingGear"), isMade);
        EXPECT_EQ(player.gems, isMade ? 0 : gems);
        EXPECT_EQ(player.GetCount(recipe.UsedUp().front().itemType), isMade ? 0 : material);
        EXPECT_EQ(player.GetCount(trophy), isMade ? 1 : held);
    }
    const auto* record = As<FishTrophyInventoryData>(Player().GetInventoryData(trophy));
    ASSERT_TRUE(record);
    EXPECT_EQ(record->playerID, anna.playerId) << "the trophy names its angler";
}

TEST_F(Machines, OnlyTheFirstPickaxeIsFree) {
    const InventoryKey pickaxe(WeaponPickaxeCrappy);
    Player().gems = 500;
    for (const int gems : {500, 0}) {
        Player().inventory.Remove(pickaxe);
        EXPECT_TRUE(Succeeds(anna, Message("CraftMiningGear").Add(pickaxe), "CraftMiningGear"));
        EXPECT_EQ(Player().gems, gems);
    }
}

TEST_F(Machines, ColoursAreMixedEvenWhileTheServerIsDown) {
    const BlockType color = ConfigData::GetColorOMatBlocks().front();
    Open<IColorOMat>(ColorOMat);
    Player().gems = 100;
    const Message mix = Message("ColorOCraft").Add(place).Add("BT", color).Add("Amt", 5);
    ASSERT_TRUE(Succeeds(anna, mix, "ColorOCraft"));
    EXPECT_EQ(Player().gems, 50);
    EXPECT_FALSE(Succeeds(anna, mix, "ColorOCraft")) << "it is already working";
    EXPECT_FALSE(Succeeds(anna, Message("ColorOCollect").Add(place), "ColorOCollect")) << "it takes 50 minutes";

    As<IColorOMat>(World().GetWorldItemData(place))->startTimeInTicks -= TimeSpan::FromHours(1).ticks;
    server.Restart();
    TestClient again(server, "anna");
    Come(again);
    again.Ask(Message("TTSWi").Add(place), "TTSWi");
    EXPECT_TRUE(Succeeds(again, Message("ColorOCollect").Add(place), "ColorOCollect"));
    EXPECT_EQ(Player().GetCount(InventoryKey(color)), 5);
    EXPECT_FALSE(Succeeds(again, Message("ColorOCollect").Add(place), "ColorOCollect")) << "it was already collected";
}

TEST_F(Machines, AFullRecyclerTakesNothing) {
    auto& recycler = Open<IRecycler>(RecyclerBasic);
    const InventoryKey brick(GreyBrick);
    const Message recycle = Message("RecycleBlock").Add(brick).Add("Amt", 10).Add(place);
    EXPECT_EQ(anna.Changes(recycle, {.counters = true}),
              "anna: GreyBrick 200 > 190, achievementCurrentValues[23] 0 > 10; MEADOW: (1,1).recycledPoints 0 > 1");
    recycler.recycledPoints = 207;  // the last stack may exceed the target
    EXPECT_EQ(anna.Changes(recycle), "");
    const Message claim = Message("ClaimRecyclePrize").Add(place);
    for (const int left : {7, 0}) {
        recycler.recycledPoints = 200 + left;
        EXPECT_TRUE(Succeeds(anna, claim, "ClaimRecyclePrize"));
        EXPECT_EQ(recycler.recycledPoints, left);
    }
    recycler.recycledPoints = 199;
    EXPECT_EQ(anna.Changes(claim), "");
}

TEST_F(Machines, SkippingCostsGemsForTheRemainingTime) {
    auto& mixer = Open<IColorOMat>(ColorOMat);
    const BlockType color = ConfigData::GetColorOMatBlocks().front();
    const Message mix = Message("ColorOCraft").Add(place).Add("BT", color).Add("Amt", 5),
                  hurry = Message("ColorOSkip").Add(place), collect = Message("ColorOCollect").Add(place);
    EXPECT_EQ(anna.Changes(hurry), "") << "there is nothing to skip";
    Player().gems = 1000;
    for (int time = 0; time < 2; time++) {
        ASSERT_TRUE(Succeeds(anna, mix, "ColorOCraft"));
        const int price = ConfigData::GetPriceForTimeReductionInColorOMat(mixer.GetTimeLeftInTicks());
        ASSERT_GT(price, 0);
        const int gems = std::exchange(Player().gems, price - 1);
        EXPECT_EQ(anna.Changes(hurry), "");
        Player().gems = gems;
        EXPECT_TRUE(Succeeds(anna, hurry, "ColorOSkip"));
        EXPECT_EQ(Player().gems, gems - price);
        const InventoryKey made(color);
        Player().inventory.Set(made, ConfigData::GetMaxItemsPerSlot(made) - 4);
        EXPECT_EQ(anna.Changes(collect), "") << "there is no room for five";
        Player().inventory.Set(made, 0);
        EXPECT_TRUE(Succeeds(anna, collect, "ColorOCollect"));
        EXPECT_EQ(Player().GetCount(made), 5);
        EXPECT_FALSE(mixer.GetIsSomethingIn());
    }
}

TEST_F(Machines, ManyItemsAreConvertedIntoOne) {
    const struct {
        InventoryKey source;
        int rate;
        const char* made;  // null if it is random
    } cases[] = {{InventoryKey(ConsumableNetherSpark), 100, "ConsumableNetherFlameStone"},
                 {InventoryKey(MiningNuggetBronze), 100, "ConsumableMineKeyLevel2"},
                 {InventoryKey(Spraycan), 100, nullptr},
                 {InventoryKey(ShardGreen), 10, nullptr}};
    PlayerData& player = Player();
    anna.Ask({});  // lets the server notice the world's new owner
    for (const auto& [source, rate, made] : cases) {
        SCOPED_TRACE(NameOf(source.blockType));
        const Message convert = Message("CI").Add(source);
        player.inventory = {};
        player.inventorySlots = 1;
        player.AddItemToInventory(source, rate + 1);
        EXPECT_EQ(anna.Changes(convert), "") << "one item remains and keeps the only slot";
        player.inventorySlots = 2;
        const BSONObject answer = anna.Ask(convert, "CI");
        const InventoryKey result = InventoryKey::IntToInventoryKey(answer["IK"].int32Value());
        EXPECT_EQ(player.GetCount(source), 1);
        EXPECT_EQ(player.GetCount(result), 1);
        if (made) {
            EXPECT_EQ(NameOf(result.blockType), made);
        }
        EXPECT_EQ(anna.Changes(convert), "") << "there aren't enough";
    }
}

TEST_F(Machines, OnlyBuildersSetTheGravityAndMusicOfAWorld) {
    TestClient ben{server, "ben"};
    Come(ben);
    const struct {
        BlockType machine;
        const char *id, *key;
        int wanted, tooMuch;
        const char* changes;
    } cases[] = {
        {GravityModifier, "GModifier", "GMode", 2, 3, "MEADOW: WorldGravityMode.GM 0 > 2, (1,1).direction 0 > 2"},
        {Gramophone, "ChangeWorldMusic", "mI", 3, 0, "MEADOW: WorldMusicIndex.Count 0 > 3"}};
    for (const auto& [machine, id, key, wanted, tooMuch, changes] : cases) {
        SCOPED_TRACE(id);
        const Message set = Message(id).Add(place).Add(key, wanted);
        World().SetBlock(None, place);
        EXPECT_EQ(anna.Changes(set), "") << "the machine isn't there";
        World().SetBlock(machine, place);
        EXPECT_EQ(ben.Changes(set), "");
        if (tooMuch > 0) {
            EXPECT_EQ(anna.Changes(Message(id).Add(place).Add(key, tooMuch)), "");
        }
        EXPECT_EQ(anna.Changes(set), changes);
        EXPECT_EQ(ben.Await(id)[key].int32Value(), wanted);
    }
}
