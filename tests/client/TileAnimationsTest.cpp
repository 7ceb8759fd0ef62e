#include <gmock/gmock.h>

#include "base/Random.h"
#include "config/blocks/BlockTable.h"
#include "engine/Engine.h"
#include "engine/scene/Scene.h"
#include "net/client/ControllerHelper.h"
#include "world/view/GenericStorage.h"
#include "world/view/SeededTreeView.h"
#include "world/view/TileAnimations.h"

namespace {
using enum BlockType;

class TileAnimationsTest : public testing::Test {
protected:
    TileAnimationsTest() {
        for (const char* name : {"Chest", "CastleDoor", "CastleDoor@1", "CastleDoor@2", "CastleDoor.other",
                                 "CastleDoor.other@1", "CastleDoor.other@2", "Buzzsaw", "Buzzsaw@1", "Buzzsaw@2",
                                 "Buzzsaw@3", "HubSignHelp1", "HubSignHelp1@1", "HubSignHelp2", "HubSignHelp2@1"})
            if (!Sprites::Find(std::string("blocks/") + name))
                Sprites::Add(std::string("blocks/") + name, Picture(8, 8));
        Node* storage = Node::Create("Storage");
        storage->AddComponent<SpriteStorage>()->FillFromPictures();
        storage->AddComponent<GenericStorage>();
        ControllerHelper::tileView = Node::Create("Tiles")->AddComponent<TileView>();
        ControllerHelper::tileView->Resize(9, 9);
        animations = Node::Create("Animations")->AddComponent<TileAnimations>();
        animations->ended = {animations, [this](Vector2i p) { ended.push_back(p); }};
        ConfigData::blocksAreInited = true;
        for (const BlockType type : {CastleDoor, Buzzsaw, HubSignHelp1, HubSignHelp2}) {
            ConfigData::shouldBlockUseSpriteAnimation.rows[std::size_t(type)] = true;
            ConfigData::blockSpriteAnimationSpeed.rows[std::size_t(type)] = 10;
        }
    }
    ~TileAnimationsTest() override {
        Scenes::EndAll();
        ConfigData::blocksAreInited = wereBlocksInited;
    }
    std::string Shown(Vector2i tile) {
        const Sprite* sprite = ControllerHelper::tileView->At(TilePart::Block, tile).sprite;
        return sprite ? sprite->name.substr(7) : "nothing";
    }
    std::string Watch(Vector2i tile, int frames) {
        std::string seen;
        for (int i = 0; i < frames; i++) {
            Engine::RunFrame(0.101f);
            seen += Shown(tile) + " ";
        }
        return seen;
    }

    const bool wereBlocksInited = ConfigData::blocksAreInited;
    TileAnimations* animations;
    std::vector<Vector2i> ended;
};
}  // namespace

TEST_F(TileAnimationsTest, ADoorOpensRestsAndCloses) {
    animations->Begin({1, 1}, CastleDoor, nullptr);
    EXPECT_EQ(Watch({1, 1}, 4), "CastleDoor.other@1 CastleDoor.other@2 CastleDoor.other@2 CastleDoor.other@2 ");
    EXPECT_TRUE(ended.empty());
    animations->CloseDoor({1, 1});
    EXPECT_EQ(Shown({1, 1}), "CastleDoor@1");
    EXPECT_EQ(Watch({1, 1}, 1), "CastleDoor@2 ");
    Watch({1, 1}, 1);
    EXPECT_THAT(ended, testing::ElementsAre(Vector2i{1, 1}));
}

TEST_F(TileAnimationsTest, CountedLoopsEndAndNeighboursKeepStep) {
    ConfigData::spriteAnimationLoopCount.rows[std::size_t(Buzzsaw)] = 2;
    animations->Begin({2, 2}, Buzzsaw, nullptr);
    Watch({2, 2}, 7);
    EXPECT_TRUE(ended.empty());
    Watch({2, 2}, 1);
    EXPECT_EQ(ended.size(), 1u);
    // Whoever is told may end the animation at once.
    animations->ended = {animations, [this](Vector2i p) { animations->End(p); }};
    Watch({2, 2}, 8);
    EXPECT_FALSE(animations->IsPlaying({2, 2}));

    animations->Begin({3, 3}, HubSignHelp1, nullptr);
    Watch({3, 3}, 1);
    animations->Begin({4, 3}, HubSignHelp2, nullptr);
    for (int i = 0; i < 5; i++) {
        Engine::RunFrame(0.07f);
        EXPECT_EQ(Shown({3, 3}).ends_with("@1"), Shown({4, 3}).ends_with("@1"));
    }
}

TEST(SeededTree, GrowsInFiveStepsByTheClock) {
    SeedData seed;
    seed.growthDurationInSeconds = 100;
    seed.growthEndTime = DateTime::FromDate(2021, 5, 1);
    using enum SeededTreeView::TreeGrowthSteps;
    const std::pair<double, SeededTreeView::TreeGrowthSteps> cases[] = {
        {-10, FirstStep}, {24, FirstStep},   {25, SecondStep},
        {75, FourthStep}, {100, FourthStep}, {100.01, ReadyForHarvesting}};
    for (const auto& [seconds, step] : cases)
        EXPECT_EQ(SeededTreeView::StepAt(seed, seed.growthEndTime.AddSeconds(seconds - 100)), step) << seconds;
}
