#include <gtest/gtest.h>

#include "config/blocks/BlockTable.h"
#include "engine/draw/Renderer.h"
#include "features/chat/ChatHistory.h"
#include "net/transport/BrindleTime.h"
#include "tests/client/FullWorld.h"
#include "tests/engine/Allocations.h"
#include "ui/hud/GameplayUI.h"
#include "ui/inventory/InventoryControl.h"
#include "ui/sprites/UISpriteStorage.h"

TEST(FrameBudget, AFullWorldInASnowStormIsDrawnInFewCallsAndTakesNothingFromTheHeap) {
    const FullWorld world(50);
    ControllerHelper::worldController->ChangeWeather(WeatherType::SnowStorm);
    FullWorld::Frames(60);
    Renderer::TakeCounters();
    int frames = 0, noisyFrames = 0;
    for (; frames < 60; frames++) {
        const int before = AllocationsSoFar();
        FullWorld::Frames(1);
        noisyFrames += AllocationsSoFar() > before;
    }
    const Renderer::Counters counters = Renderer::TakeCounters();
    EXPECT_GT(counters.quads / frames, 1500);
    EXPECT_LE(counters.drawCalls / frames, 60);
    EXPECT_LE(noisyFrames, 3);  // where somebody blinks, or a message is due
}

TEST(FrameBudget, FiftyPlayersWhoAllTalkCostLittleMore) {
    FullWorld world(50);
    constexpr int frames = 100;
    Renderer::TakeCounters();
    for (int i = 0; i < frames; i++) {
        const std::string words = "What a lovely place this is " + std::to_string(i);
        ChatHistory::Take({ChannelTypes::LOCAL, "Ann", "ann", "#FULL", words, BrindleTime::Get()});
        world.others[std::size_t(i) % world.others.size()]->ShowSpeechBubble(words,
                                                                             SpeechBubbleVisualLookType::Default);
        FullWorld::Frames(1);
    }
    EXPECT_LE(Renderer::TakeCounters().drawCalls / frames, 90);
}

TEST(FrameBudget, AThousandLooseItemsAndAsManyInTheBagCostLittleMore) {
    const FullWorld scene(0);
    World& world = *ControllerHelper::worldController->world;
    constexpr int count = 1000;
    PlayerData& me = *StaticPlayer::playerData;
    me.inventorySlots = count;
    for (int number = 1; me.inventory.Count() < count; number++)
        if (const auto type = BlockType(number);
            ConfigData::GetBlockTypeInventoryItemType(type) == InventoryItemType::Block)
            me.inventory.Set(InventoryKey(type), 1);
    for (int i = 0; i < count; i++) {
        const Vector2i tile{20 + i % 40, 25 + i / 40};
        const CollectableData stack(BlockType::SoilBlock, 1, InventoryItemType::Block);
        ControllerHelper::worldController->DoCollectableBlock(world.AddCollectable(stack, tile));
    }
    InventoryControl& drawer = *ControllerHelper::gameplayUI->inventoryControl;
    drawer.ForceRefreshInventory();
    drawer.MoveToKeyboardShortcutPosition();
    FullWorld::Frames(60);
    Renderer::TakeCounters();
    int frames = 0, noisyFrames = 0;
    for (; frames < 60; frames++) {
        const int before = AllocationsSoFar();
        FullWorld::Frames(1);
        noisyFrames += AllocationsSoFar() > before;
    }
    const Renderer::Counters counters = Renderer::TakeCounters();
    EXPECT_LE(counters.drawCalls / frames, 60);
    EXPECT_LE(noisyFrames, 3);
}
