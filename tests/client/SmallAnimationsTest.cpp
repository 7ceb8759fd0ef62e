// Components that do one thing each, and the viewer of blocks.
#include "client/view/BlockViewerShadow.h"
#include "client/view/SmallAnimations.h"
#include "engine/draw/ParticleSystem.h"
#include "engine/draw/SpriteRenderer.h"
#include "tests/client/FullWorld.h"
#include "tests/client/SceneFixture.h"

namespace {
class SmallAnimations : public SceneFixture {
protected:
    Node* node = Node::Create("It");
};
using BlockViewer = SceneFixture;
}  // namespace

TEST_F(SmallAnimations, PicturesPlayOnceAndEndWithTheirNode) {
    const Sprite pictures[4];
    auto* renderer = node->AddComponent<SpriteRenderer>();
    auto* animation = node->AddComponent<DestroySpriteAnimation>();
    for (const Sprite& each : pictures) animation->sprites.push_back(&each);
    const Ref<Node> kept = node;
    Run(2.5f);
    EXPECT_EQ(renderer->sprite, &pictures[2]);
    EXPECT_EQ(renderer->color.a, 1);
    EXPECT_NEAR(node->LocalPosition().y, 0.125f, 0.01f);
    Run(1.6f);
    EXPECT_FALSE(kept);
}

TEST_F(SmallAnimations, ARisingPictureBobsTwiceAndFades) {
    auto* renderer = node->AddComponent<SpriteRenderer>();
    node->AddComponent<MoveSpriteAnimation>();
    Run(1);
    EXPECT_NEAR(node->LocalPosition().y, 0.2f, 0.005f);
    Run(0.625f);
    EXPECT_NEAR(node->LocalPosition().y, 0.22f, 0.001f);
    Run(3.7f);
    EXPECT_EQ(renderer->color.a, 1);
    Run(0.6f);
    EXPECT_EQ(renderer->color.a, 0);
    EXPECT_TRUE(node->IsActive());
    Run(0.2f);
    EXPECT_FALSE(node->IsActive());
}

TEST_F(SmallAnimations, AnEffectOfAPoolIsParkedAndPlaysAgain) {
    node->AddComponent<ParticleSystem>()->look.duration = 1;
    auto* effect = node->AddComponent<DeactivateParticleAfterPlay>();
    for (int time = 0; time < 2; time++) {
        effect->Activate({1, 2});
        Run(0.6f);
        effect->Activate();  // begins anew
        Run(0.6f);
        EXPECT_TRUE(node->IsActive());
        EXPECT_EQ(node->Position().x, 1);
        Run(0.6f);
        EXPECT_FALSE(node->IsActive());
        EXPECT_EQ(node->Position().x, 847);
    }
}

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
    EXPECT_EQ(chosen.number, int(BlockType::Torch)) << "a tree is no block of the list";

    auto& block = viewer->pieces[BlockViewerShadow::Block];
    block.x = 32, block.y = -8;
    viewer->TakeChanges();
    EXPECT_NEAR(block.renderer->node->LocalPosition().x, 0.48f, 1e-5);
    EXPECT_NEAR(block.renderer->node->LocalPosition().y, 0.08f, 1e-5);
    const std::pair<float, int> offsets[] = {{0.16f, 16}, {-0.04f, -4}, {0.004f, 0}, {0.005f, 1}, {-0.165f, -17}};
    for (const auto& [offset, pixels] : offsets) EXPECT_EQ(BlockViewerShadow::GetPixelInt(offset), pixels) << offset;
}
