#include <gtest/gtest.h>
#include <random>

#include "base/Text.h"
#include "client/view/Ground.h"
#include "client/view/GroundPictures.h"
#include "client/view/TileAreas.h"
#include "engine/Engine.h"
#include "engine/draw/Camera.h"
#include "engine/draw/OptionalSprite.h"
#include "engine/draw/Pages.h"
#include "engine/scene/Node.h"
#include "engine/scene/Scene.h"

namespace {
// A hill of soil below three rows of air.
class GroundView : public testing::Test {
protected:
    static constexpr int width = 24, height = 20, surface = 16;

    GroundView() {
        tiles->node->AddComponent<Ground>();
        tiles->Resize(width, height);
        for (Vector2i p; p.x < width; p.x++)
            for (p.y = 0; p.y <= surface; p.y++) Put("blocks/SoilBlock", p);
        Engine::RunFrame(0);
    }
    ~GroundView() override { Scenes::EndAll(); }

    void Put(const std::string& name, Vector2i p) {
        tiles->Set(TilePart::Block, p, {.sprite = Sprites::Find(name), .offset = {-0.16f, -0.16f}});
    }
    const Sprite* Shown(Vector2i p) { return tiles->At(TilePart::Block, p).sprite; }

    // How dark the middle of the tile is, from 0 to 255.
    int Darkness(Vector2i p) {
        Camera* camera = Node::Create("Camera")->AddComponent<Camera>();
        const Vector2 middle{0.32f * float(p.x), 0.32f * float(p.y)};
        camera->node->SetPosition({middle.x, middle.y});
        camera->orthographicSize = 0.01f;
        DrawList list;
        tiles->node->GetComponent<Ground>()->Draw(list, *camera);
        int darkness = 0;
        for (int i = 0; i < list.Count(); i++) {
            const Quad& quad = list[i];
            const Vector2 share = (middle - quad.corner) * Vector2{1 / quad.right.x, 1 / quad.up.y};
            if (share.x < 0 || share.x >= 1 || share.y < 0 || share.y >= 1) continue;
            const int x = int(quad.part.x + share.x * quad.part.width);
            const int y = int(quad.part.Top() - share.y * quad.part.height);
            darkness = std::max<int>(darkness, Sprites::Pixels(quad.page)[(y * Sprites::Width(quad.page) + x) * 4 + 3]);
        }
        DestroyNow(camera->node);
        return darkness;
    }

    const Sprite* rock = Sprites::Find("blocks/Granite");
    TileView* tiles = Node::Create("Tiles")->AddComponent<TileView>();
};
}  // namespace

TEST(TileAreas, RectanglesCoverEachTileOnce) {
    std::mt19937 random(5);
    for (int share = 1; share < 10; share++) {
        const Vector2i from{-3, 2}, to{from.x + 9, from.y + 7};
        std::map<std::pair<int, int>, int> left;
        for (Vector2i p = from; p.y < to.y; p.y++)
            for (p.x = from.x; p.x < to.x; p.x++) left[{p.x, p.y}] = int(random() % 10) < share;
        ForEachRectangle(
            from, to,
            [&](int x, int y) {
                return left.at({x, y}) > 0;
            },
            [&](Vector2i first, Vector2i end) {
                for (int y = first.y; y < end.y; y++)
                    for (int x = first.x; x < end.x; x++) left.at({x, y})--;
            });
        for (const auto& [tile, count] : left) EXPECT_EQ(count, 0) << tile.first << " " << tile.second;
    }
}

TEST_F(GroundView, ATunnelBringsLightAtOnceAndTakesItAwayAgain) {
    const Vector2i deep{12, 6}, beside{13, 6}, far{2, 6};
    EXPECT_LE(Darkness({12, surface}), 2);
    const int before = Darkness(beside), deepBefore = Darkness(deep), farBefore = Darkness(far);
    EXPECT_GT(before, Darkness({12, surface - 2}));
    const Sprite* whole = Shown(beside);

    tiles->Clear(TilePart::Block, deep);
    Engine::RunFrame(0);
    EXPECT_LT(Darkness(beside), before / 4);
    EXPECT_EQ(Darkness(deep), 0);
    EXPECT_EQ(Darkness(far), farBefore);
    EXPECT_NE(Shown(beside), whole) << "it has an edge now";

    Put("blocks/SoilBlock", deep);
    Engine::RunFrame(0);
    EXPECT_EQ(Darkness(beside), before);
    EXPECT_EQ(Darkness(deep), deepBefore);
    EXPECT_EQ(Shown(beside), whole);
}

TEST_F(GroundView, SofterGroundOverlapsHarderGroundButNotBuildings) {
    const Vector2i p{12, 6}, beside{13, 6}, likeIt{14, 6};
    const Sprite* soil = Shown(beside);
    Put("blocks/Granite", p);
    Engine::RunFrame(0);
    const Sprite* shown = Shown(p);
    ASSERT_NE(shown, rock);
    const Picture picture = Sprites::PictureOf(*shown);
    const Picture around = Sprites::PictureOf(*Shown(likeIt));
    EXPECT_TRUE(std::equal(picture.Pixel(0, 16), picture.Pixel(1, 16), around.Pixel(0, 16)));
    EXPECT_FALSE(std::equal(picture.Pixel(8, 16), picture.Pixel(24, 16), around.Pixel(8, 16)));
    EXPECT_EQ(Shown(beside), soil);

    const Sprite* planks = Sprites::Find("blocks/WoodBlock");
    Put("blocks/WoodBlock", p);
    Engine::RunFrame(0);
    EXPECT_EQ(Shown(p), planks);
    EXPECT_EQ(Shown(beside), soil);
    EXPECT_EQ(Darkness(p), 0);
}

// Soil fills the corners of a hole until somebody puts something there.
TEST_F(GroundView, CornersAreRoundUntilSomethingIsPlacedInThem) {
    const Vector2i hole{12, 6}, floor{12, 5};
    tiles->Clear(TilePart::Block, hole);
    Engine::RunFrame(0);
    const Sprite* heaped = Shown(floor);
    Put("blocks/Torch", hole);
    Engine::RunFrame(0);
    const Sprite* plain = Shown(floor);
    EXPECT_NE(plain, heaped);
    tiles->Clear(TilePart::Block, hole);
    Engine::RunFrame(0);
    EXPECT_EQ(Shown(floor), heaped);
}

TEST_F(GroundView, AllItsTypesHavePictures) {
    const auto hasPicture = [](const std::string& name) { return Sprites::FindOptional(name) != nullptr; };
    for (const char* name : GroundPictures::fromHardToSoft)
        EXPECT_TRUE(hasPicture(std::string("blocks/") + name)) << name;
    for (const std::string& name : Split(GroundPictures::growths, ' '))
        EXPECT_TRUE(hasPicture("blocks/" + name)) << name;
    for (const char* name : GroundPictures::bright) EXPECT_TRUE(hasPicture(std::string("blocks/") + name)) << name;
    for (const auto& [name, like] : GroundPictures::withJewels) {
        EXPECT_TRUE(hasPicture(std::string("blocks/") + name)) << name;
        EXPECT_TRUE(hasPicture(std::string("ground/") + name)) << name;
        EXPECT_TRUE(std::ranges::count(GroundPictures::fromHardToSoft, std::string_view(like))) << like;
    }
}

TEST_F(GroundView, ATreesCrownIsLitAsAWhole) {
    const std::string leaves = "blocks/VegetationBlock1";
    for (const Vector2i p : {Vector2i{4, 18}, {5, 18}, {4, 17}, {5, 17}, {12, 18}}) Put(leaves, p);
    Engine::RunFrame(0);
    const Sprite* lightest = Shown({4, 18});
    EXPECT_EQ(Shown({12, 18}), lightest) << "it is a separate crown";
    EXPECT_EQ(Shown({5, 18}), Shown({4, 17}));
    EXPECT_NE(Shown({5, 17}), Shown({4, 17}));

    tiles->Clear(TilePart::Block, {4, 18});
    tiles->Clear(TilePart::Block, {4, 17});
    Engine::RunFrame(0);
    EXPECT_EQ(Shown({4, 18}), nullptr);
    EXPECT_EQ(Shown({5, 18}), lightest);
}

TEST_F(GroundView, AnotherWorldStartsAfresh) {
    tiles->Resize(10, 8);
    Engine::RunFrame(0);
    EXPECT_EQ(Darkness({4, 4}), 0);
    Put("blocks/SoilBlock", {9, 7});
    Engine::RunFrame(0);
    EXPECT_NE(Shown({9, 7}), nullptr);
    EXPECT_EQ(Darkness({4, 4}), 0);
}
