// What happens to a hit before it counts, and how it looks, depending on who owns the land.
#include <gtest/gtest.h>

#include "base/EnumNames.h"
#include "client/ui/hud/NotificationController.h"
#include "model/config/blocks/BlockTable.h"
#include "model/config/rules/Inventory.h"
#include "model/items/Containers.h"
#include "model/items/Locks.h"
#include "model/player/PlayerData.h"
#include "model/world/HitRules.h"
#include "model/world/World.h"

using enum BlockType;

namespace {
class HitRules : public testing::Test {
protected:
    HitRules() {
        world.InitWorld("LOCAL", WorldLayoutType::EmptyWhenIniting, "a", BasicWorldBiome::Forest);
        owner.playerId = "owner", stranger.playerId = "stranger";
        world.SetBlock(SmallChest, chest);
        world.SetBlock(Granite, stone);
    }
    std::string Judge(Vector2i p, const PlayerData& player) {
        const HitVerdict verdict = JudgeHit(world, p, world.GetBlockType(p), player);
        return std::string(verdict.isRefused ? "refused" : "goes on") +
               (verdict.notice ? " " + std::to_string(int(*verdict.notice)) : "");
    }
    std::string Look(Vector2i p, const PlayerData& player) {
        const HitAppearance look = AppearanceOfHit(world, p, LayerType::Block, world.GetBlockType(p), &player,
                                                   world.GetTileState(p).hitsRequired);
        return std::string(NameOf(look.look)) + (look.isForeign ? " foreign" : "");
    }
    World world;
    PlayerData owner, stranger;
    const Vector2i chest{10, 10}, stone{11, 10}, lock{12, 10};
};
}  // namespace

TEST_F(HitRules, AFullChestCannotBeBroken) {
    EXPECT_EQ(Judge(chest, owner), "goes on");
    As<IStorage>(world.GetWorldItemData(chest))->slots.push_back({InventoryKey(SoilBlock), 1, nullptr, ""});
    const std::string refusal = "refused " + std::to_string(int(NotificationType::MustBeEmpty));
    EXPECT_EQ(Judge(chest, owner), refusal);
    world.SetBlock(LockWorld, lock, LayerType::Block, {"owner", "OWNER"});
    EXPECT_EQ(Judge(chest, owner), refusal);
    EXPECT_EQ(Judge(chest, stranger), "refused");  // strangers aren't told the reason
    // A different block than the one that was aimed at.
    EXPECT_FALSE(JudgeHit(world, chest, Granite, owner).isRefused);
}

TEST_F(HitRules, BlocksThatReturnToTheInventoryNeedRoom) {
    const bool wasInited = std::exchange(ConfigData::blocksAreInited, true);
    ConfigData::shouldGiveBlockBackIntoInventory.rows[std::size_t(Granite)] = true;
    EXPECT_EQ(Judge(stone, owner), "goes on");
    owner.inventorySlots = 0;
    EXPECT_EQ(Judge(stone, owner), "refused " + std::to_string(int(NotificationType::InventoryFull)));
    owner.inventorySlots = 20;
    owner.inventory.Set(InventoryKey(Granite), std::int16_t(ConfigData::GetMaxItemsPerSlot(InventoryKey(Granite))));
    EXPECT_EQ(Judge(stone, owner), "refused " + std::to_string(int(NotificationType::StackFull)));
    ConfigData::shouldGiveBlockBackIntoInventory.rows[std::size_t(Granite)] = false;
    ConfigData::blocksAreInited = wasInited;
}

TEST_F(HitRules, HitsOnOthersLandLookWithoutEffect) {
    EXPECT_EQ(Look(stone, stranger), "Nothing");  // the block absorbs the first hits
    world.HitBlock(stone, LayerType::Block, None, &stranger);
    EXPECT_EQ(Look(stone, stranger), "Full");

    world.SetBlock(LockWorld, lock, LayerType::Block, {"owner", "OWNER"});
    As<LockData>(world.GetWorldItemData(lock))->lastActivatedTime = DateTime::UtcNow();
    EXPECT_EQ(Look(stone, stranger), "Indestructible foreign");
    EXPECT_EQ(Look(stone, owner), "Full");
    EXPECT_EQ(Look(lock, owner), "Full");
    EXPECT_EQ(OwnerToName(world, stone, Granite, stranger), "OWNER");
    EXPECT_EQ(OwnerToName(world, stone, Granite, owner), "");
}
