#include "client/view/BlockViewerShadow.h"
#include "engine/draw/SpriteRenderer.h"
#include "tests/client/FullWorld.h"
#include "tests/client/SceneFixture.h"

using BlockViewer = SceneFixture;

TEST_F(BlockViewer, StepsThroughBlocksAndMovesTheirParts) {
    if (!Sprites::Find("blocks/SoilBlock")) Sprites::LoadPack(AssetPath("pictures.pack"));
    Layouts::SetFolder(AssetPath("ui"));
    Scenes::Load(BlockViewerShadow::sceneName);
    Run(0.1f);
    auto* viewer = Scenes::FindComponent<BlockViewerShadow>();
    ASSERT_NE(viewer, nullptr);
    auto& chosen = viewer->selection;
    viewer->Step(-1);
    EXPECT_EQ(chosen.block, int(viewer->blockTypes.size()) - 1);
    viewer->Step(1);
    EXPECT_EQ(chosen.block, 0);

    chosen.frame = 1, chosen.useAnotherState = true, chosen.direction = 3;
    viewer->TakeChanges();
    chosen.number = int(BlockType::Torch);
    viewer->TakeChanges();
    EXPECT_EQ(viewer->blockTypes[std::size_t(chosen.block)], BlockType::Torch);
    EXPECT_EQ(std::tuple(chosen.frame, chosen.useAnotherState, chosen.direction), std::tuple(0, false, 0));
    chosen.number = int(BlockType::Tree);
    viewer->TakeChanges();
    EXPECT_EQ(chosen.number, int(BlockType::Torch)) << "trees aren't in the list";

    auto& block = viewer->pieces[BlockViewerShadow::Block];
    block.x = 32, block.y = -8;
    viewer->TakeChanges();
    EXPECT_NEAR(block.renderer->node->LocalPosition().x, 0.48f, 1e-5);
    EXPECT_NEAR(block.renderer->node->LocalPosition().y, 0.08f, 1e-5);
    const std::pair<float, int> offsets[] = {{0.16f, 16}, {-0.04f, -4}, {0.004f, 0}, {0.005f, 1}, {-0.165f, -17}};
    for (const auto& [offset, pixels] : offsets) EXPECT_EQ(BlockViewerShadow::GetPixelInt(offset), pixels) << offset;
}
