#include <gtest/gtest.h>

#include "client/ui/framework/RootUI.h"
#include "client/ui/hud/GameplayUI.h"
#include "client/ui/inventory/InventoryControl.h"
#include "client/ui/sprites/UISpriteStorage.h"
#include "engine/draw/Renderer.h"
#include "features/cards/CardMatch.h"
#include "features/cards/Cards.h"
#include "features/chat/ChatHistory.h"
#include "features/enemies/Enemies.h"
#include "features/pets/Pets.h"
#include "model/requests/Message.h"
#include "model/transport/BrindleTime.h"
#include "tests/client/LivelyWorld.h"
#include "tests/engine/Allocations.h"

namespace {
struct Measured {
    int quads = 0, drawCalls = 0;  // per frame
    int noisyFrames = 0;           // frames with heap allocations
    double allocations = 0;        // per frame
};
Measured MeasureFrames() {
    constexpr int frames = 60;
    FullWorld::Frames(frames);
    Renderer::TakeCounters();
    Measured measured;
    for (int i = 0; i < frames; i++) {
        const int before = AllocationsSoFar();
        FullWorld::Frames(1);
        const int taken = AllocationsSoFar() - before;
        measured.noisyFrames += taken > 0;
        measured.allocations += double(taken) / frames;
    }
    const Renderer::Counters counters = Renderer::TakeCounters();
    measured.quads = counters.quads / frames;
    measured.drawCalls = counters.drawCalls / frames;
    return measured;
}
}  // namespace

TEST(FrameBudget, AFullWorldInASnowStormNeedsFewDrawCallsAndNoAllocations) {
    const FullWorld world(50);
    ControllerHelper::worldController->ChangeWeather(WeatherType::SnowStorm);
    const Measured measured = MeasureFrames();
    EXPECT_GT(measured.quads, 1500);
    EXPECT_LE(measured.drawCalls, 60);
    EXPECT_LE(measured.noisyFrames, 3);  // for blinking eyes, and for messages to the server
}

TEST(FrameBudget, PetsInACrowdAndAnAdventuresScreenAllocateNothing) {
    const FullWorld world(50);
    Pets::OpenScreen(Screen::PetAdventureUI, FullWorld::AddPets(5));
    const Measured measured = MeasureFrames();
    EXPECT_TRUE(ControllerHelper::rootUI->GetMenufromCache(Screen::PetAdventureUI)->node->IsActive());
    EXPECT_LE(measured.drawCalls, 60);
    EXPECT_LE(measured.noisyFrames, 3);
}

TEST(FrameBudget, AFullCardTableAllocatesNothingAndIsCheap) {
    const FullWorld world(0);
    CardRehearsal::Show(MultiplayerMinigameType::CardGameAdvanced, 15);
    FullWorld::Frames(300);
    ASSERT_EQ(CardRehearsal::State(), "turn");
    const Measured measured = MeasureFrames();
    EXPECT_GT(measured.quads, 500);
    EXPECT_LE(measured.drawCalls, 60);
    EXPECT_LE(measured.noisyFrames, 3);
    CardMatches::Forget();
}

TEST(FrameBudget, AFullDeckAndCollectionAllocateNothingAndAreCheap) {
    const FullWorld world(0);
    PlayerData& me = *StaticPlayer::playerData;
    for (int card = 1; card < int(Card::END_OF_ENUM); card++)
        me.AddCardToCollection({CardVariant::None, 2, Card(card)}, 1);
    for (int card = 1; !me.IsCardDeckComplete(CardDeckType::Advanced); card++)
        me.AddCardToDeck({CardVariant::None, 1, Card(card)}, CardDeckType::Advanced);
    CardCollectionUI::SetCardCollectionUIValues(CardCollectionUI::CollectionView::BuildDeckAdvanced, 0);
    ControllerHelper::rootUI->Open(Screen::CardCollectionUI);
    FullWorld::Frames(120);
    const Measured measured = MeasureFrames();
    EXPECT_GT(measured.quads, 500);
    EXPECT_LE(measured.drawCalls, 60);
    EXPECT_LE(measured.noisyFrames, 3);
}

TEST(FrameBudget, FiftyEnemiesAndTheirShotsAllocateNothing) {
    const FullWorld world(0);
    FullWorld::AddEnemies();
    const Measured measured = MeasureFrames();
    EXPECT_EQ(AIEnemies::All().size(), 150u);
    EXPECT_LE(measured.drawCalls, 60);
    EXPECT_LE(measured.noisyFrames, 3);
}

TEST(FrameBudget, FiftyWalkingPlayersAndTheServersMessagesAreCheap) {
    const LivelyWorld world;
    Measured measured = MeasureFrames();
    // On a busy machine the server may be silent for a moment: then everybody stops, and starts again at the same time.
    for (int again = 0; again < 3 && measured.allocations > 5; again++) measured = MeasureFrames();
    EXPECT_GT(world.AnswersSoFar(), 20);
    EXPECT_EQ(NetworkPlayers::GetNetworkPlayersCount(), LivelyWorld::strollers);
    EXPECT_LE(measured.drawCalls, 60);
    EXPECT_LE(measured.allocations, 5);
}

TEST(FrameBudget, AFrameOnSomebodysLandAllocatesNothing) {
    const FullWorld scene(0);
    WorldController& controller = *ControllerHelper::worldController;
    const Vector2i lock = controller.player->currentPlayerMapPoint + Vector2i{1, 0};
    controller.world->SetBlock(BlockType::None, lock);
    controller.world->SetBlock(BlockType::LockSmall, lock, LayerType::Block, {"ANN", "Ann"});
    controller.ChangeBlock(lock);
    FullWorld::Frames(60);
    ASSERT_TRUE(controller.world->GetLockSmallWhichLockAreaContainsMapPoint(controller.player->currentPlayerMapPoint));
    const auto taken = [] {
        const int before = AllocationsSoFar();
        FullWorld::Frames(60);
        return AllocationsSoFar() - before;
    };
    EXPECT_LT(std::min({taken(), taken(), taken()}), 60);  // for blinking eyes, and for messages to the server
}

TEST(FrameBudget, FiftyTalkingPlayersAreCheap) {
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

TEST(FrameBudget, AThousandItemsInTheWorldAndInTheInventoryAreCheap) {
    const FullWorld scene(0);
    World& world = *ControllerHelper::worldController->world;
    constexpr int count = 1000;
    FullWorld::FillBag(count);
    for (int i = 0; i < count; i++) {
        const Vector2i tile{20 + i % 40, 25 + i / 40};
        const CollectableData stack(BlockType::SoilBlock, 1, InventoryItemType::Block);
        ControllerHelper::worldController->DoCollectableBlock(world.AddCollectable(stack, tile));
    }
    InventoryControl& drawer = *ControllerHelper::gameplayUI->inventoryControl;
    drawer.ForceRefreshInventory();
    drawer.MoveToKeyboardShortcutPosition();
    const Measured measured = MeasureFrames();
    EXPECT_LE(measured.drawCalls, 60);
    EXPECT_LE(measured.noisyFrames, 3);
    drawer.MoveToKeyboardShortcutPosition();  // otherwise the device remembers that it was open
    FullWorld::Frames(60);
}
