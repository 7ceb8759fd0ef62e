// The world's scene with the game's own pictures and tables: what stands in it, flies through it and frames it.
#include <gmock/gmock.h>

#include "client/view/BrindleCamera.h"
#include "client/view/FlyingBlocks.h"
#include "client/view/OpenSky.h"
#include "client/view/SeededTreeView.h"
#include "client/view/TileAnimations.h"
#include "client/view/TileView.h"
#include "client/view/WaitingBlockController.h"
#include "engine/device/Window.h"
#include "engine/draw/Camera.h"
#include "engine/draw/ParticleSystem.h"
#include "engine/physics/Physics.h"
#include "engine/scene/Clock.h"
#include "engine/ui/Label.h"
#include "model/config/Layers.h"
#include "model/items/Locks.h"
#include "model/transport/BrindleTime.h"
#include "tests/client/FullWorld.h"

namespace {
using enum BlockType;
using Shape = TileCollider::Shape;

class WorldPicture : public testing::Test {
protected:
    void Put(BlockType type, Vector2i tile) {
        for (const LayerType layer : {LayerType::Water, LayerType::Block}) world.SetBlock(None, tile, layer);
        world.SetBlock(type, tile);
        controller.ChangeBlock(tile, LayerType::Block);
    }
    static int Drawn(Drawable& drawable) {
        DrawList list;
        drawable.Draw(list, *ControllerHelper::mainCamera);
        return list.Count();
    }

    FullWorld scene{0};
    WorldController& controller = *ControllerHelper::worldController;
    World& world = *controller.world;
    const Vector2i beside = world.playerStartPosition + Vector2i{1, 1};
};
}  // namespace

TEST_F(WorldPicture, ATorchBurnsAndGlowsAndThePortalTurns) {
    TileView& view = *ControllerHelper::tileView;
    Put(Torch, beside);
    std::set<const Sprite*> flames, vortices;
    for (int i = 0; i < 12; i++) {
        FullWorld::Frames(5);
        flames.insert(view.At(TilePart::Effect, beside).sprite);
        vortices.insert(view.At(TilePart::Block, world.playerStartPosition).sprite);
    }
    EXPECT_GT(flames.size(), 3u);
    EXPECT_GT(vortices.size(), 3u);
    EXPECT_TRUE(view.Has(TilePart::Light, beside));
}

TEST_F(WorldPicture, TheLandscapeIsDrawnWhereNoGroundHidesIt) {
    const Vector2i deep = beside + Vector2i{3, 3};
    for (int i = 0; i < 25; i++) Put(SoilBlock, deep + Vector2i{i % 5 - 2, i / 5 - 2});
    const auto isDrawn = [&] {
        FullWorld::Frames(1);
        const Rect seen = ControllerHelper::mainCamera->Visible(), sky = ControllerHelper::backgroundCamera->Visible();
        const Vector2 share = (Vector2{0.32f * float(deep.x), 0.32f * float(deep.y)} - Vector2{seen.x, seen.y}) *
                              Vector2{1 / seen.width, 1 / seen.height};
        const Vector2 place = Vector2{sky.x, sky.y} + share * sky.Size();
        return std::ranges::count_if(OpenSky::PartsOf(*ControllerHelper::backgroundCamera),
                                     [&](const Rect& part) { return part.Contains(place); });
    };
    EXPECT_EQ(isDrawn(), 0);
    Put(None, deep + Vector2i{0, 1});
    EXPECT_EQ(isDrawn(), 1) << "a hole next to it, and the camera may still move a little";
    Put(SoilBlock, deep + Vector2i{0, 1});
    EXPECT_EQ(isDrawn(), 0);
    Put(Torch, deep);
    EXPECT_EQ(isDrawn(), 1);
}

TEST_F(WorldPicture, NeitherAvatarNorCameraLeavesTheWorld) {
    const Vector2i corners[] = {{0, world.worldSizeY - 1}, {world.worldSizeX - 1, world.worldSizeY - 1}};
    for (const Vector2i corner : corners) {
        Put(None, corner);
        const Vector2 middle = WorldController::ConvertMapPointToWorldPoint(corner);
        for (const Vector2 out : {Vector2{corner.x == 0 ? -1.0f : 1.0f, 0}, Vector2{0, 1}}) {
            const auto wall = Physics::RayCast(middle, out, 1, 1u << Layers::Block);
            EXPECT_NEAR(wall.value_or(1), 0.16f, 1e-4);
        }
        controller.player->node->SetPosition(middle);
        ControllerHelper::brindleCamera->ForceUpdatePosition(true);
        const Rect seen = ControllerHelper::mainCamera->Visible();
        EXPECT_NEAR(corner.x == 0 ? middle.x - seen.x : seen.Right() - middle.x, 0.15f, 1e-3);
        EXPECT_NEAR(seen.Top(), middle.y, 0.011);
    }
}

TEST_F(WorldPicture, TilesBeginWhereScreenPixelsDoAtEveryZoom) {
    BrindleCamera& camera = *ControllerHelper::brindleCamera;
    Vector2 corner;
    ControllerHelper::mainCamera->beforePicture.Add(&camera, [&] {
        corner = ControllerHelper::mainCamera->SceneToScreen(WorldController::ConvertMapPointToWorldPoint(beside));
    });
    for (int zoom = camera.GetMinZoom(); zoom <= camera.GetMaxZoom(); zoom++) {
        camera.wantedOffset.x += 0.0137f;
        camera.ChangeZoomLevel(zoom);
        FullWorld::Frames(1);
        EXPECT_NE(corner, Vector2());
        EXPECT_NEAR(corner.x, std::round(corner.x), 0.01) << zoom;
        EXPECT_NEAR(corner.y, std::round(corner.y), 0.01) << zoom;
    }
}

TEST_F(WorldPicture, AnOuijaBoardSpeaksWhenItComesToRest) {
    const auto isSaid = [] {
        bool isFound = false;
        Scenes::ForEachRoot([&](Node& root) {
            for (const Label* label : root.GetComponentsInChildren<Label>(false)) isFound |= label->Text() == "Soon";
        });
        return isFound;
    };
    Put(OuijaBoard, beside);
    ControllerHelper::tileAnimations->SetOuijaBoardText(beside, "Soon");
    controller.ActivateSpriteAnimation(beside);
    FullWorld::Frames(60);
    EXPECT_FALSE(isSaid());
    FullWorld::Frames(80);
    EXPECT_TRUE(isSaid());
    EXPECT_FALSE(ControllerHelper::tileAnimations->IsPlaying(beside));
}

TEST_F(WorldPicture, AStartPointFloats) {
    Put(StartPoint, beside);
    TileView& view = *ControllerHelper::tileView;
    const Sprite& flag = *view.At(TilePart::Block, beside).sprite;
    std::set<float> heights;
    for (int i = 0; i < 30; i++) {
        FullWorld::Frames(5);
        DrawList list;
        view.Draw(list, *ControllerHelper::mainCamera);
        for (int quad = 0; quad < list.Count(); quad++)
            if (list[quad].page == flag.page && list[quad].part == flag.place) heights.insert(list[quad].corner.y);
    }
    ASSERT_FALSE(heights.empty());
    EXPECT_NEAR(*heights.rbegin() - *heights.begin(), 0.04f, 1e-3);
}

TEST_F(WorldPicture, APlaceholderCollidesAtOnceAndShowsWhenItsBlockHasFlown) {
    WaitingBlockController& waiting = *ControllerHelper::waitingBlockController;
    Put(None, beside);
    const std::pair<BlockType, Shape> cases[] = {{SoilBlock, Shape::Box}, {WoodenPlatform, Shape::Line},
                                                 {Door, Shape::None},     {CaveWall, Shape::None},
                                                 {Water, Shape::None},    {WoodenChair, Shape::None}};
    for (const auto& [type, shape] : cases) {
        const int index = waiting.ShowWaitingBlock(type, beside, 0.1f);
        EXPECT_EQ(Physics::Tile(beside).shape, shape) << NameOf(type);
        FullWorld::Frames(3);
        EXPECT_EQ(Drawn(waiting), 0);
        FullWorld::Frames(4);
        EXPECT_EQ(Drawn(waiting), 1);
        waiting.HideWaitingBlock(-1);
        waiting.HideWaitingBlock(index);
        EXPECT_EQ(Drawn(waiting), 1);  // until the next frame
        FullWorld::Frames(1);
        EXPECT_EQ(Drawn(waiting), 0);
        EXPECT_EQ(Physics::Tile(beside).shape, Shape::None);
    }

    // The twenty-first takes the place of the first.
    const int first = waiting.ShowWaitingBlock(SoilBlock, beside, 0);
    for (int i = 1; i < 20; i++) waiting.ShowWaitingBlock(CaveWall, {i, 9}, 0);
    EXPECT_EQ(waiting.ShowWaitingBlock(CaveWall, {20, 9}, 0), first);
    EXPECT_EQ(Physics::Tile(beside).shape, Shape::None);
    waiting.ResetWaitingBlocks();
    EXPECT_EQ(Drawn(waiting), 0);
}

TEST_F(WorldPicture, BlocksFlyToTheirTileAndBackToTheAvatar) {
    ThrowBlock* thrown = Node::Create("Thrown")->AddComponent<ThrowBlock>();
    EXPECT_FLOAT_EQ(ThrowBlock::GetTimeToWait({}, {0.32f, 0}), 3 * Clock::fixedDeltaTime);
    thrown->ThrowBlockToTarget(Torch, {}, {0.32f, 0}, false);
    for (int step = 0; step < 3; step++) {
        EXPECT_EQ(Drawn(*thrown), 2);  // with its flame
        thrown->FixedStep();
    }
    EXPECT_EQ(Drawn(*thrown), 0);

    Node* avatar = Node::Create("Somebody");
    RecallBlock::Fly(SoilBlock, {1, 0.16f}, avatar);
    FullWorld::Frames(30);
    EXPECT_TRUE(Scenes::FindByName("RecalledBlock"));
    FullWorld::Frames(8);
    EXPECT_FALSE(Scenes::FindByName("RecalledBlock"));
    for (const bool isDestroyed : {false, true}) {
        RecallBlock::Fly(SoilBlock, {1, 0.16f}, avatar);
        isDestroyed ? DestroyNow(avatar) : avatar->SetActive(false);  // it waits for the next player
        FullWorld::Frames(1);
        EXPECT_FALSE(Scenes::FindByName("RecalledBlock"));
    }
}

TEST_F(WorldPicture, ATreeDropsLeavesOnceForEachStepAndBearsFruitWhenRipe) {
    Node* place = Node::Create("Tree");
    place->SetPosition(WorldController::ConvertMapPointToWorldPoint(beside));
    SeededTreeView* tree = place->AddComponent<SeededTreeView>();
    SeedData seed;
    seed.blockType = SoilBlock;
    seed.growthDurationInSeconds = 4002;
    const auto grownFor = [&](double seconds) {
        seed.growthEndTime = BrindleTime::Get().AddSeconds(4002 - seconds);
        return seed;
    };
    tree->StartOrContinueGrowth(grownFor(0), false);
    tree->SetSeedData(grownFor(1000));  // half a second before its next step
    tree->Update();
    EXPECT_FALSE(place->GetComponent<ParticleSystem>());

    tree->SetSeedData(grownFor(3500));
    FullWorld::Frames(1);
    ASSERT_TRUE(place->GetComponent<ParticleSystem>());
    FullWorld::Frames(100);
    EXPECT_FALSE(place->GetComponent<ParticleSystem>()->IsAlive());
    const int growing = Drawn(*tree);
    tree->SetSeedData(grownFor(4003));
    FullWorld::Frames(1);
    EXPECT_EQ(Drawn(*tree), growing + 2);  // the fruit and its badge

    GenericStorage& storage = *ControllerHelper::genericStorage;
    EXPECT_EQ(storage.GetTreeTop(FamiliarCrow1A, 4).sprite, Sprites::Find("trees/3.top@4")) << "an egg";
    EXPECT_FALSE(storage.GetTreeBot(FamiliarCrow1A, 4).sprite) << "without a trunk";
}

TEST_F(WorldPicture, ALocksBorderFollowsItsLand) {
    auto& borders = *Scenes::FindByName("LockBorders")->GetComponent<Drawable>();
    const int before = Drawn(borders);
    Put(LockSmall, beside);
    const WorldItem lock = world.GetWorldItemData(beside);
    const auto piecesAround = [&](std::vector<Vector2i> offsets) {
        for (Vector2i& each : offsets) each = each + beside;
        As<ILockSmall>(lock)->lockMapPoints = offsets;
        return Drawn(borders) - before;
    };
    EXPECT_EQ(piecesAround({{0, 0}}), 8);                   // a side and a corner each
    EXPECT_EQ(piecesAround({{0, 0}, {1, 0}, {0, 1}}), 14);  // eight sides, five corners and the bend
    EXPECT_EQ(piecesAround({{0, 0}}), 8);
    Put(None, beside);
    EXPECT_EQ(Drawn(borders), before);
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

TEST_F(WorldPicture, TheAvatarGlowsOnlyInTheDark) {
    controller.ChangeLighting(LightingType::Dark);
    const Node* glow = controller.player->node->Find("WorldLight");
    EXPECT_TRUE(glow->IsActive());
    controller.ChangeLighting(LightingType::None);
    EXPECT_FALSE(glow->IsActive());
}
