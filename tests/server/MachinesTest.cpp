// What machines make is paid for once; what they refuse stays with the player.
#include "model/config/rules/Inventory.h"
#include "model/config/rules/Prices.h"
#include "model/data/Recipes.h"
#include "model/items/Machines.h"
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

TEST_F(Machines, GearCostsAllThatItsRecipeSaysOrNothing) {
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
}

TEST_F(Machines, MixedColoursGoOnWhileTheServerIsDown) {
    const BlockType color = ConfigData::GetColorOMatBlocks().front();
    Open<IColorOMat>(ColorOMat);
    Player().gems = 100;
    const Message mix = Message("ColorOCraft").Add(place).Add("BT", color).Add("Amt", 5);
    ASSERT_TRUE(Succeeds(anna, mix, "ColorOCraft"));
    EXPECT_EQ(Player().gems, 50);
    EXPECT_FALSE(Succeeds(anna, mix, "ColorOCraft")) << "it is at work";
    EXPECT_FALSE(Succeeds(anna, Message("ColorOCollect").Add(place), "ColorOCollect")) << "it takes 50 minutes";

    As<IColorOMat>(World().GetWorldItemData(place))->startTimeInTicks -= TimeSpan::FromHours(1).ticks;
    server.Restart();
    TestClient again(server, "anna");
    Come(again);
    again.Ask(Message("TTSWi").Add(place), "TTSWi");
    EXPECT_TRUE(Succeeds(again, Message("ColorOCollect").Add(place), "ColorOCollect"));
    EXPECT_EQ(Player().GetCount(InventoryKey(color)), 5);
    EXPECT_FALSE(Succeeds(again, Message("ColorOCollect").Add(place), "ColorOCollect")) << "only once";
}

TEST_F(Machines, AFullRecyclerTakesNothing) {
    auto& recycler = Open<IRecycler>(RecyclerBasic);
    const InventoryKey brick(GreyBrick);
    const int before = Player().GetCount(brick);
    const Message recycle = Message("RecycleBlock").Add(brick).Add("Amt", 10).Add(place);
    EXPECT_TRUE(Succeeds(anna, recycle, "RecycleBlock"));
    EXPECT_EQ(Player().GetCount(brick), before - 10);
    recycler.recycledPoints = 200;
    EXPECT_FALSE(Succeeds(anna, recycle, "RecycleBlock"));
    EXPECT_EQ(Player().GetCount(brick), before - 10);
    EXPECT_TRUE(Succeeds(anna, Message("ClaimRecyclePrize").Add(place), "ClaimRecyclePrize"));
    EXPECT_EQ(recycler.recycledPoints, 0);
}
