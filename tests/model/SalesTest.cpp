// What packs contain, whether there is room for it, and which packs a player hasn't seen yet.
#include <gmock/gmock.h>

#include "base/Settings.h"
#include "model/data/Sales.h"
#include "model/player/PlayerData.h"
#include "model/player/StaticPlayer.h"
#include "model/transport/BrindleTime.h"

using enum BlockType;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::UnorderedElementsAre;

namespace {
class Packs : public testing::Test {
protected:
    Packs() : tables(std::exchange(ItemPacks::itemPacks, {})) { StaticPlayer::SetPlayerData(player); }
    ~Packs() override {
        ItemPacks::itemPacks = std::move(tables);
        ItemPacks::newItemPacks.clear();
        StaticPlayer::SetPlayerData(nullptr);
    }
    static PackDrop Some(BlockType type, int amount, int weight = 1) {
        return {InventoryKey(type), std::int16_t(amount), weight, ItemRollValuation::Common};
    }
    static ItemPack& Sell(const std::string& id) {
        ItemPack pack{.id = id, .categoryId = "Shelf"};
        pack.sureDrops = {Some(Torch, 1)};
        ItemPacks::AddNewItemPack(pack);
        return ItemPacks::itemPacks["Shelf"].back();
    }
    std::shared_ptr<PlayerData> player = std::make_shared<PlayerData>();

private:
    decltype(ItemPacks::itemPacks) tables;
};
}  // namespace

TEST_F(Packs, NothingIsRolledTwiceWhileThereIsAnAlternative) {
    ItemPack& pack = Sell("Lucky");
    pack.randomDropsBucket1 = {Some(SoilBlock, 1, 1000), Some(Torch, 2), Some(RedBrick, 3)};
    pack.numberOfRandomDropsBucket1 = 4;
    for (int i = 0; i < 20; i++) {
        std::vector<std::int32_t> rolled = Sales::Roll(pack, *player).bucket1;
        ASSERT_EQ(rolled.size(), 4u);
        rolled.pop_back();
        EXPECT_THAT(rolled, UnorderedElementsAre(0, 1, 2));
    }
    std::vector<int> amounts;  // indices beyond the end of the bucket give nothing
    for (const PackDrop& drop : Sales::Unpack(pack, {{2, 0, 2, 7, -1}, {0}})) amounts.push_back(drop.amount);
    EXPECT_THAT(amounts, ElementsAre(1, 3, 1, 3));
}

TEST_F(Packs, ClothesForNewcomersIncludeTrousers) {
    player->tutorialState = TutorialState::TutorialPhase3;
    ItemPack& pack = Sell("Clothes");
    pack.randomDropsBucket1 = {Some(ShirtTBlack, 1, 1000), Some(ShirtTanktopBlue, 1, 1000), Some(PantsJeansBlue, 1)};
    pack.numberOfRandomDropsBucket1 = 2;
    for (int i = 0; i < 20; i++) EXPECT_THAT(Sales::Roll(pack, *player).bucket1, testing::Contains(2));
}

TEST_F(Packs, OnlyNewItemsNeedSlots) {
    ItemPack& pack = Sell("Large");
    pack.sureDrops = {Some(Torch, 900), Some(RedBrick, 1)};
    pack.randomDropsBucket1 = {Some(SoilBlock, 1), Some(Granite, 1), Some(WoodBlock, 1)};
    pack.numberOfRandomDropsBucket1 = 2;
    player->inventorySlots = 4;
    EXPECT_EQ(Sales::CheckRoom(pack, *player).refusal, Sales::Refusal::None);
    player->AddItemToInventory(InventoryKey(GlassBlock), 1);
    const Sales::Answer full = Sales::CheckRoom(pack, *player);
    EXPECT_EQ(full.refusal, Sales::Refusal::TooFewSlots);
    EXPECT_EQ(full.slots, 4);
    player->inventorySlots = 9;
    player->AddItemToInventory(InventoryKey(Torch), 500);
    const Sales::Answer stack = Sales::CheckRoom(pack, *player);
    EXPECT_EQ(stack.refusal, Sales::Refusal::StackIsFull);
    EXPECT_EQ(stack.item, InventoryKey(Torch));
}

// A player with nearly full stacks gets items that still fit, or can't buy the pack.
TEST_F(Packs, GiveOnlyItemsThatFit) {
    ItemPack& pack = Sell("Shards");
    pack.sureDrops.clear();
    pack.randomDropsBucket1 = {Some(SoilBlock, 4, 1000), Some(Granite, 4, 1000), Some(WoodBlock, 4), Some(RedBrick, 4)};
    pack.numberOfRandomDropsBucket1 = 3;
    for (const auto& [type, held] : {std::pair(SoilBlock, 998), {Granite, 999}, {WoodBlock, 989}, {RedBrick, 990}})
        player->AddItemToInventory(InventoryKey(type), held);
    for (int i = 0; i < 20; i++) {
        ASSERT_EQ(Sales::CheckRoom(pack, *player).refusal, Sales::Refusal::None);
        const auto rolled = Sales::Roll(pack, *player).bucket1;
        EXPECT_THAT(rolled, testing::SizeIs(3));
        EXPECT_THAT(rolled, testing::Each(testing::Ge(2)));
    }
    player->AddItemToInventory(InventoryKey(WoodBlock), 4);  // now there is room for only two rolls
    player->AddItemToInventory(InventoryKey(RedBrick), 4);
    EXPECT_EQ(Sales::CheckRoom(pack, *player).refusal, Sales::Refusal::StackIsFull);
    pack.randomDropsBucket1 = {Some(WoodBlock, 4)};  // it fits, but only once
    EXPECT_EQ(Sales::CheckRoom(pack, *player).item, InventoryKey(WoodBlock));
}

TEST_F(Packs, KitsAddOnlyWhatIsMissing) {
    ItemPack& kit = Sell("Wires");
    kit.sureDrops = {Some(WeaponWiringTool, 1), Some(WiringTriggerLever, 1)};
    player->AddItemToInventory(InventoryKey(WeaponWiringTool), 1);
    EXPECT_EQ(Sales::CheckRoom(kit, *player).refusal, Sales::Refusal::None);
    kit.sureDrops.pop_back();
    EXPECT_EQ(Sales::CheckRoom(kit, *player).refusal, Sales::Refusal::StackIsFull) << "the player has the only tool";
}

TEST_F(Packs, AreNewUntilSeenAndAgainWhenTheyReturn) {
    const auto unseen = [](bool isNextRun = false) {
        if (isNextRun) {
            ItemPacks::newItemPacks.clear();
            ItemPacks::InitItemPackInfoSeen();
        }
        ItemPacks::CheckNewItems();
        return ItemPacks::newItemPacks["Shelf"];
    };
    Settings::Device().DeleteKey("IsItemPackInfoSeenFirstTime");
    Sell("Old");
    EXPECT_THAT(unseen(true), IsEmpty()) << "for a new player nothing is marked as new";
    Sell("Fresh");
    Sell("Other");
    EXPECT_THAT(unseen(true), ElementsAre("Fresh", "Other"));
    ItemPacks::SaveItemPackInfoSeen("Fresh");
    EXPECT_THAT(unseen(true), ElementsAre("Other"));

    ItemPack& fresh = ItemPacks::itemPacks["Shelf"][1];
    fresh.limitedTimeEnd = BrindleTime::Get().AddDays(-1);
    EXPECT_THAT(unseen(true), ElementsAre("Other"));
    fresh.limitedTimeEnd = {};
    EXPECT_THAT(unseen(true), ElementsAre("Fresh", "Other"));
    fresh.limitedTimeEnd = BrindleTime::Get().AddDays(-1);
    EXPECT_THAT(unseen(), ElementsAre("Other")) << "its season has ended during the game";
}
