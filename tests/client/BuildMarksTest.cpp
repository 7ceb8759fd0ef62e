// The marks around the avatar, which promise that a tap there will be accepted.
#include "client/view/FreeSpaceController.h"
#include "engine/draw/Camera.h"
#include "model/player/PlayerData.h"
#include "model/player/StaticPlayer.h"
#include "model/transport/BrindleTime.h"
#include "tests/client/AvatarStage.h"

namespace {
class BuildMarks : public AvatarStage {
protected:
    BuildMarks() {
        const auto record = std::make_shared<PlayerData>();
        record->playerId = "me";
        record->tutorialState = TutorialState::TutorialCompleted;
        StaticPlayer::SetPlayerData(record);
        for (const char* name : {"marks/front", "marks/wrench", "marks/back", "marks/fertilizer"})
            if (!Sprites::Find(name)) Sprites::Add(name, Picture(32, 32));
        marks = Node::Create("FreeSpaceController")->AddComponent<FreeSpaceController>();
        ControllerHelper::freeSpaceController = marks;
        eye = Node::Create("Eye")->AddComponent<Camera>();
    }
    ~BuildMarks() override { StaticPlayer::ClearStaticPlayer(); }

    // The marked tiles, relative to the avatar's.
    std::set<std::pair<int, int>> With(SelectedTool tool, BlockType item) {
        const std::map<SelectedTool, InventoryItemType> kinds{
            {SelectedTool::SetSeed, InventoryItemType::Seed},
            {SelectedTool::SetBlockWaterLayer, InventoryItemType::BlockWater}};
        const auto kind = kinds.find(tool);
        const InventoryKey key{item, kind == kinds.end() ? InventoryItemType::Block : kind->second};
        if (item != BlockType::None && !StaticPlayer::playerData->IsItemAvailable(key))
            StaticPlayer::playerData->AddItemToInventory(key, 1, nullptr);
        controller->selectedTool = tool;
        controller->currentSelectedBlockType = key.blockType;
        controller->currentInventoryItemType = key.itemType;
        return Shown();
    }
    std::set<std::pair<int, int>> Shown() {
        marks->Update();
        DrawList list;
        marks->Draw(list, *eye);
        std::set<std::pair<int, int>> found;
        for (int i = 0; i < list.Count(); i++) {
            const Vector2 middle = list[i].corner + (list[i].right + list[i].up) / 2;
            const Vector2i tile =
                PositionConversions::ConvertWorldPointToMapPoint(middle) - player->GetPlayerMapPointForServer();
            found.emplace(tile.x, tile.y);
        }
        return found;
    }

    Ref<FreeSpaceController> marks;
    Ref<Camera> eye;
};
using Tiles = std::set<std::pair<int, int>>;
}  // namespace

TEST_F(BuildMarks, ShowWhereABlockCanBePlaced) {
    Build({"        ", "        ", "  ##    ", "   @    ", "########"});
    marks->Init();
    marks->SetPlayerInitMapPoint(player->GetPlayerMapPoint(), 0.5f);
    Clock::deltaTime = 0.3f;
    EXPECT_EQ(With(SelectedTool::SetBlockLayer, BlockType::SoilBlock), Tiles());  // the avatar has just arrived
    const Tiles free = With(SelectedTool::SetBlockLayer, BlockType::SoilBlock);
    EXPECT_TRUE(free.contains({1, 0}) && free.contains({-2, 0}) && free.contains({2, 1}));
    EXPECT_FALSE(free.contains({0, 1}) || free.contains({0, -1}));  // taken
    EXPECT_FALSE(free.contains({0, 0}));                            // the avatar is there
    EXPECT_FALSE(free.contains({3, 0}));                            // too far away

    // The tutorial only allows certain tiles.
    marks->ActivateForcedTutorialStep(ForcedTutorialStep(6));
    EXPECT_EQ(With(SelectedTool::SetBlockLayer, BlockType::SoilBlock), (Tiles{{1, 0}, {2, 0}, {1, 1}, {2, 1}}));
    EXPECT_EQ(With(SelectedTool::Fist, BlockType::SoilBlock), Tiles());
}

TEST_F(BuildMarks, EachToolHasItsOwnTiles) {
    using enum BlockType;
    Build({"        ", "        ", "        ", "   @    ", "## #####"});
    marks->Init();
    marks->ForcePlayerIsMovedOutFromInitMapPoint();
    Put(Sign, {1, 1});
    Put(Water, {4, 2});
    const auto plant = [&](Vector2i tile, double secondsLeft) {
        SeedData seed;
        seed.blockType = SoilBlock;
        seed.growthDurationInSeconds = 1000;
        seed.growthEndTime = BrindleTime::Get().AddSeconds(secondsLeft);
        Put(Tree, tile);
        controller->world->ForceSetPlantedSeed(tile, seed);
    };
    plant({4, 1}, 990);
    plant({5, 1}, -1);

    EXPECT_EQ(With(SelectedTool::SetSeed, SoilBlock), (Tiles{{0, 0}, {-1, -1}}));  // on the ground or in the lowest row
    EXPECT_EQ(With(SelectedTool::SetSeed, Fertilizer), (Tiles{{1, 0}}));           // growing plants only
    EXPECT_EQ(With(SelectedTool::ToolWrench, None), (Tiles{{-2, 0}}));
    const Tiles dry = With(SelectedTool::SetBlockWaterLayer, Water);
    EXPECT_TRUE(dry.contains({0, 0}));
    EXPECT_FALSE(dry.contains({1, 1}));

    // Beginners see no marks for blocks and seeds, but those for water.
    StaticPlayer::playerData->tutorialState = TutorialState{};
    EXPECT_EQ(With(SelectedTool::SetBlockLayer, SoilBlock), Tiles());
    EXPECT_EQ(With(SelectedTool::SetSeed, SoilBlock), Tiles());
    EXPECT_EQ(With(SelectedTool::SetBlockWaterLayer, Water), dry);
}

// The block stays selected with an empty slot, in case there will be more. Until then the buttons of nearby blocks are
// shown.
TEST_F(BuildMarks, TheyDisappearWithTheLastBlock) {
    Build({"        ", "        ", "   @    ", "########"});
    Put(BlockType::Mannequin, {4, 1});
    marks->Init();
    marks->ForcePlayerIsMovedOutFromInitMapPoint();
    EXPECT_FALSE(With(SelectedTool::SetBlockLayer, BlockType::SoilBlock).empty());
    StaticPlayer::playerData->RemoveItemsFromInventory(InventoryKey(BlockType::SoilBlock));
    EXPECT_EQ(Shown(), Tiles());
    EXPECT_FALSE(marks->ButtonTiles().empty());

    // Selecting a tool that isn't worn doesn't take it in hand.
    controller->SelectActiveBlock(InventoryKey(BlockType::WeaponWiringTool, InventoryItemType::Weapon));
    EXPECT_EQ(controller->selectedTool, SelectedTool::Fist);
}
