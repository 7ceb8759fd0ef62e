// Which touches and keys reach the world, and what they do there.
#include "client/session/TutorialSteps.h"
#include "client/ui/framework/BrindleInputField.h"
#include "engine/device/Input.h"
#include "engine/draw/Camera.h"
#include "engine/text/TextLabel.h"
#include "engine/ui/Rectangle.h"
#include "features/tutorial/Tutorial.h"
#include "model/config/Economy.h"
#include "model/config/text/TextManager.h"
#include "model/transport/BrindleTime.h"
#include "model/world/SeedData.h"
#include "tests/client/AvatarScene.h"

namespace {
using Input::Phase;

class Fingers : public AvatarScene {
protected:
    ~Fingers() override {
        for (const int finger : {0, 1}) Input::PutTouch(finger, Phase::Ended, {});
        Run(0.05f);
    }
    static Vector2 Tile(int x, int y) {
        return Camera::Main()->SceneToScreen(WorldController::ConvertMapPointToWorldPoint(here + Vector2i{x, y}));
    }
    static Vector2 RunButton() { return Scenes::FindByName("RightMoveButtonX")->rectangle->OnScreen().Center(); }
};
}  // namespace

TEST_F(Fingers, AThumbSlippingOffAButtonDoesNotDigButASecondFingerDoes) {
    Put(BlockType::SoilBlock, here + Vector2i{1, 0});  // stops the avatar from running away
    Input::PutTouch(0, Phase::Began, RunButton());
    Run(0.1f);
    EXPECT_TRUE(player->rightButton);
    Input::PutTouch(0, Phase::Moved, Tile(-1, -1));
    Run(0.5f);
    EXPECT_EQ(Sent("HB"), 0);
    EXPECT_TRUE(player->rightButton) << "the avatar goes on running";

    Input::PutTouch(1, Phase::Began, Tile(-1, -1));
    Run(0.1f);
    EXPECT_EQ(Sent("HB"), 0);
    Run(0.5f);
    EXPECT_GE(Sent("HB"), 1);
}

TEST_F(Fingers, OnlyTheNextTapOnACrossedTreeIsToldThatItIsCrossed) {
    using enum BlockType;
    record->AddItemToInventory({Granite, InventoryItemType::Seed}, 5);
    controller->SelectActiveBlock({Granite, InventoryItemType::Seed});
    Put(SoilBlock, here + Vector2i{1, 0});  // stops the avatar from running away
    const Vector2i tile = here - Vector2i{1, 0};
    const auto plant = [&](BlockType type, bool isMixed) {
        Put(Tree, tile);
        world->ForceSetPlantedSeed(tile, SeedData(type, tile, BrindleTime::Get(), 1000, 1, isMixed));
    };
    const auto isTold = [&] {
        return std::ranges::any_of(controller->node->GetScene()->Roots(), [](const auto& node) {
            const auto* notice = node->template GetComponent<TextLabel>();
            return notice && node->IsActive() && notice->text.Text() == Text("TREE_IS_CROSSED");
        });
    };
    const auto goOn = [&] {
        for (int i = 0; i < 30; i++) {
            record->timeWhenPlayerCanDoNextPlaceBlock = {};
            Run(0.02f);
        }
    };
    plant(SoilBlock, false);
    Input::PutTouch(0, Phase::Began, Tile(-1, 0));
    goOn();
    EXPECT_EQ(Sent("SS"), 1);
    world->SetIsWaitingForBlock(false, tile, -1);
    plant(GreyBrick, true);
    Input::PutTouch(1, Phase::Began, RunButton());
    goOn();
    EXPECT_FALSE(isTold()) << "the finger is still there";
    Input::PutTouch(0, Phase::Ended, Tile(-1, 0));
    Run(0.1f);
    Input::PutTouch(0, Phase::Began, Tile(-1, 0));
    goOn();
    EXPECT_TRUE(isTold());
}

TEST_F(Fingers, ARefusedBlockOnlyStartsTheCooldown) {
    const InventoryKey soil(BlockType::SoilBlock);
    record->AddItemToInventory(soil, 5);
    controller->SelectActiveBlock(soil);
    const DateTime before = DateTime::UtcNow();
    Input::PutTouch(0, Phase::Began, Tile(1, -1));  // this tile is taken
    Run(0.05f);
    EXPECT_GT(record->timeWhenPlayerCanDoNextPlaceBlock, before);
    EXPECT_EQ(record->GetCount(soil), 5);
    EXPECT_EQ(Sent("SB"), 0);
}

TEST_F(Fingers, APressOfTheUseKeyPutsUpOneThingOrARowWhileRunning) {
    const InventoryKey torch(BlockType::Torch);
    record->AddItemToInventory(torch, 50);
    controller->SelectActiveBlock(torch);
    const auto putUp = [&](std::vector<Key> keys, bool areTyped = false) {
        if (areTyped) BrindleInputField::Open();
        for (const Key key : keys) Input::PutKey(key, true);
        Run(0.05f);
        if (areTyped) BrindleInputField::Close();
        for (int i = 0; i < 30; i++) {
            record->timeWhenPlayerCanDoNextPlaceBlock = {};
            Run(0.02f);
        }
        for (const Key key : keys) Input::PutKey(key, false);
        Run(0.05f);
        return Sent("SB");
    };
    EXPECT_EQ(putUp({Key::E}), 1);
    EXPECT_GT(putUp({Key::E, Key::D}), 2);
    EXPECT_EQ(putUp({Key::Control}, true), 0) << "the player has pasted a text, and sent it";
}

TEST_F(Fingers, AKeyPressedWhileTheAvatarAppearsMakesItRun) {
    player->ActivatePortalInAnimation(BlockType::CheckPoint);
    Input::PutKey(Key::Right, true);
    Run(0.5f);
    EXPECT_EQ(player->velocity.x, 0);
    Run(0.7f);
    EXPECT_GT(player->velocity.x, 0);
    Input::PutKey(Key::Right, false);
    Run(0.05f);
}

TEST_F(Fingers, TheUseKeyPressedWhileTheAvatarAppearsBuildsAfterwards) {
    const InventoryKey torch(BlockType::Torch);
    record->AddItemToInventory(torch, 5);
    controller->SelectActiveBlock(torch);
    player->ActivatePortalInAnimation(BlockType::CheckPoint);
    Input::PutKey(Key::E, true);
    Run(0.5f);
    EXPECT_EQ(Sent("SB"), 0);
    Run(0.7f);
    EXPECT_EQ(Sent("SB"), 1) << "and doesn't dig";
    Input::PutKey(Key::E, false);
    Run(0.05f);
}

TEST_F(Fingers, BeginnersCanOnlyHitWhatTheLessonIsAbout) {
    record->tutorialState = TutorialState::TutorialPhase3;
    Tutorial::Begin();
    const struct {
        ForcedTutorialStep step;
        BlockType block;
        int hits;
    } cases[] = {{ForcedTutorialStep::BreakBlocksByButton, ConfigData::newPlayerInitBlock, 0},
                 {ForcedTutorialStep::BreakBlocksByTap, BlockType::SoilBlock, 0},
                 {ForcedTutorialStep::BreakBlocksByTap, ConfigData::newPlayerInitBlock, 1}};
    for (const auto& each : cases) {
        Tutorial::currentStep = each.step;
        Put(each.block, here + Vector2i{1, 1});
        Input::PutTouch(0, Phase::Began, Tile(1, 1));
        Run(0.01f);
        Input::PutTouch(0, Phase::Ended, Tile(1, 1));
        Run(0.5f);
        EXPECT_EQ(Sent("HB"), each.hits) << NameOf(each.block);
    }
}
