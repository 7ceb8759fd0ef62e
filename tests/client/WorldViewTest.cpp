#include <gmock/gmock.h>

#include "client/session/ControllerHelper.h"
#include "client/view/BackgroundController.h"
#include "client/view/BrindleCamera.h"
#include "client/view/DamageController.h"
#include "client/view/GenericStorage.h"
#include "client/view/PixelPerfectCamera.h"
#include "client/view/TileView.h"
#include "client/view/WorldLighting.h"
#include "engine/Engine.h"
#include "engine/device/Window.h"
#include "engine/draw/Camera.h"
#include "engine/scene/Scene.h"
#include "model/bson/SimpleBSON.h"
#include "model/player/PlayerData.h"
#include "model/player/StaticPlayer.h"
#include "model/requests/OutgoingMessages.h"

namespace {
const Sprite* Plain(const std::string& name, int alpha = 255, int size = 32) {
    if (const Sprite* there = Sprites::Find(name)) return there;
    Picture picture(size, size);
    std::fill(picture.rgba.begin(), picture.rgba.end(), std::uint8_t(alpha));
    return Sprites::Add(name, picture);
}

class WorldView : public testing::Test {
protected:
    ~WorldView() override { Scenes::EndAll(); }
};
}  // namespace

TEST_F(WorldView, PicturesOfBlocksAreFoundByTheirNames) {
    for (const char* name : {"blocks/Door", "blocks/Door@1", "blocks/Door@2", "blocks/Door.other", "blocks/Door.left@1",
                             "blocks/Door.left", "blocks/Door.top", "icons/Door", "blocks/Safe"})
        Plain(name, name == std::string("blocks/Door") ? 255 : 100);
    Node* node = Node::Create("Storage");
    node->AddComponent<SpriteStorage>()->FillFromPictures();
    GenericStorage& storage = *node->AddComponent<GenericStorage>();
    using enum BlockDirection;
    constexpr BlockType door = BlockType::Door, safe = BlockType::Safe, beyond = BlockType(5000),
                        before = BlockType(-1);

    const std::pair<const Sprite*, const char*> cases[] = {
        {storage.GetBlockSprite(door), "blocks/Door"},
        {storage.GetBlockSprite(door, None, 2), "blocks/Door@2"},
        {storage.GetBlockSprite(door, Left, 1), "blocks/Door.left@1"},
        {storage.GetBlockSprite(door, Left, 2), "blocks/Door@2"},  // beyond its own frames the plain ones are used
        {storage.GetBlockSprite(door, Up), "blocks/Door"},
        {storage.GetBlockSprite(door, None, 3), nullptr},
        {storage.GetBlockSprite(door, None, -1), nullptr},
        {storage.GetBlockAnotherStateSprite(door, Left), "blocks/Door.other"},
        {storage.GetBlockAlternativeSprite(door), "blocks/Door.top"},
        {storage.GetBlockUISprite(door), "icons/Door"},
        {storage.GetBlockUISprite(door, Left), "blocks/Door.left"},
        {storage.GetBlockUISprite(safe), "blocks/Safe"},
        {storage.GetBlockSprite(beyond), nullptr},
        {storage.GetBlockSprite(before, Left), nullptr},
        {storage.GetBlockShadow(ShadowPiece::Center, beyond, None, false).sprite, nullptr},
    };
    for (const auto& [sprite, name] : cases)
        EXPECT_EQ(sprite ? sprite->name : "nothing", name ? name : std::string("nothing"));

    // A block that fills its tile casts the common shadow; any other casts one of its own shape, cut at the tile's
    // edges.
    EXPECT_EQ(storage.GetBlockShadow(ShadowPiece::Right, door, None, false).offset, (Vector2{0.32f, 0}));
    const PlacedSprite corner = storage.GetBlockShadow(ShadowPiece::Corner, safe, None, false);
    ASSERT_TRUE(corner.sprite);
    EXPECT_EQ(corner.sprite->size, (Vector2{8, 8}));
    EXPECT_EQ(corner.offset, (Vector2{0.32f, -0.08f}));
}

TEST_F(WorldView, DirectionsAndStatesChooseAmongARecordsPictures) {
    using enum BlockDirection;
    const auto shadow = [](const char* name) {
        SpriteStorage::ShadowsArray frame;
        frame.pieces[0].sprite = Plain(name);
        frame.anotherState[0].sprite = Plain(std::string(name) + "-other");
        return frame;
    };
    Node* node = Node::Create("Storage");
    node->AddComponent<SpriteStorage>()->blockSprites = {{.blockType = BlockType::Safe, .sprites = {Plain("old")}}};
    node->AddComponent<SpriteStorage>()->blockSprites = {
        {.blockType = BlockType::Safe,
         .sprites = {Plain("plain")},
         .effectSprites = {Plain("effect")},
         .shadows = {shadow("s0"), shadow("s1"), shadow("s2")},
         .directionSprites = {{.direction = Left}, {.direction = Right, .shadows = {shadow("r0"), shadow("r1")}}}}};
    GenericStorage& storage = *node->AddComponent<GenericStorage>();
    constexpr BlockType safe = BlockType::Safe;

    EXPECT_EQ(storage.GetBlockSprite(safe)->name, "plain");  // the later record
    EXPECT_TRUE(storage.GetBlockSprites(safe, Left).empty());
    EXPECT_EQ(storage.GetBlockEffectSprites(safe, Left).size(), 1u);
    EXPECT_EQ(storage.GetBlockLightScaleFactor(BlockType::Door), 0);
    EXPECT_EQ(storage.GetBlockLightScaleFactor(BlockType(-1)), 1);

    const std::tuple<BlockDirection, bool, int, std::string> cases[] = {
        {None, false, 2, "s2"},  {None, false, 3, "nothing"}, {None, false, -1, "nothing"},
        {Right, false, 1, "r1"}, {Right, false, 2, "s0"},     {Right, true, 1, "s1-other"}};
    for (const auto& [direction, isOther, frame, name] : cases) {
        const Sprite* sprite = storage.GetBlockShadow(ShadowPiece::Center, safe, direction, isOther, frame).sprite;
        EXPECT_EQ(sprite ? sprite->name : "nothing", name);
    }
}

TEST_F(WorldView, TilesAreDrawnWhereTheCameraLooks) {
    Camera* camera = Node::Create("Camera")->AddComponent<Camera>();
    camera->orthographicSize = 0.8f;  // five tiles
    camera->node->SetPosition({3.2f, 3.2f});
    TileView* tiles = Node::Create("Tiles")->AddComponent<TileView>();
    tiles->Resize(100, 100);
    const TilePicture wall{.sprite = Plain("wall"), .offset = {-0.16f, -0.16f}},
        glass{Plain("glass", 90), {-0.16f, -0.16f}};
    const auto drawn = [&] {
        DrawList list;
        tiles->Draw(list, *camera);
        return list.Count();
    };
    for (int x = 0; x < 100; x++)
        for (int y = 0; y < 100; y++) tiles->Set(TilePart::Background, {x, y}, wall);
    const int all = drawn();
    EXPECT_GT(all, 5 * 5);
    EXPECT_LT(all, 20 * 12);

    // Only an opaque block hides the wall behind it.
    tiles->Set(TilePart::Block, {10, 10}, glass);
    EXPECT_EQ(drawn(), all + 1);
    tiles->Set(TilePart::Block, {10, 10}, wall);
    EXPECT_EQ(drawn(), all);

    // Nothing happens beyond the edges.
    tiles->Set(TilePart::Block, {-1, 100}, wall);
    EXPECT_FALSE(tiles->Has(TilePart::Block, {-1, 100}));

    Ref<Node> figure = Node::Create("Figure", tiles->Attachment({10, 10}));
    EXPECT_FLOAT_EQ(figure->Position().x, 3.2f);
    tiles->ClearBlock({10, 10});
    EXPECT_FALSE(figure);
}

TEST_F(WorldView, ADamagedTileCracksAndSwellsForAMoment) {
    Camera* camera = Node::Create("Camera")->AddComponent<Camera>();
    TileView* tiles = Node::Create("Tiles")->AddComponent<TileView>();
    ControllerHelper::tileView = tiles;
    tiles->Resize(2, 2);
    for (int stage = 0; stage < 4; stage++) Plain("effects/crack" + std::to_string(stage));
    const TilePicture picture{Plain("stone"), {-0.16f, -0.16f}};
    tiles->Set(TilePart::Block, {0, 0}, picture);
    DamageController* damage = Node::Create("Damage")->AddComponent<DamageController>();
    const auto draw = [&] {
        DrawList list;
        tiles->Draw(list, *camera);
        return list[0];
    };
    const Quad whole = draw();
    std::vector<Rect> looks{whole.part};
    for (const float fraction : {0.2f, 0.25f, 0.5f, 1.0f}) {
        damage->ShowDamage(LayerType::Block, {0, 0}, BlockType::SoilBlock, fraction);
        looks.push_back(draw().part);
        EXPECT_FLOAT_EQ(draw().right.x, 0.352f);
    }
    for (std::size_t i = 0; i < looks.size(); i++)
        for (std::size_t k = 0; k < i; k++) EXPECT_NE(looks[i], looks[k]);
    Engine::RunFrame(0.1f);
    EXPECT_FLOAT_EQ(draw().right.x, 0.32f);
    damage->HideDamage(LayerType::Block, {0, 0});
    EXPECT_EQ(draw().part, whole.part);

    // Its light is out while it is cracked.
    tiles->Set(TilePart::Light, {0, 0}, picture);
    const auto count = [&] {
        DrawList list;
        tiles->Draw(list, *camera);
        return list.Count();
    };
    EXPECT_EQ(count(), 2);
    damage->ShowDamage(LayerType::Block, {0, 0}, BlockType::Torch, 0.5f);
    EXPECT_EQ(count(), 1);
    damage->ShowDamage(LayerType::Block, {0, 0}, BlockType::Torch, 0);
    EXPECT_EQ(count(), 2);
}

TEST_F(WorldView, TheCameraZoomsInWholePixelsAndFollows) {
    ASSERT_TRUE(Window::Resize(1920, 1080));
    Node* rig = Node::Create("Rig");
    Node* eye = Node::Create("Eye", rig);
    Camera* camera = eye->AddComponent<Camera>();
    eye->AddComponent<PixelPerfectCamera>();
    BrindleCamera* brindle = rig->AddComponent<BrindleCamera>();
    Node* avatar = Node::Create("Avatar");
    brindle->targetTransform = avatar;
    Engine::RunFrame(1 / 60.0f);
    EXPECT_EQ(brindle->GetMinZoom(), 2);
    EXPECT_EQ(brindle->GetMaxZoom(), 7);
    EXPECT_EQ(brindle->GetPixelPerfectZoomLevel(), 4);
    EXPECT_FLOAT_EQ(camera->orthographicSize, 1080 / 4 / 200.0f);

    OutgoingMessages::Open();
    brindle->SetZoomValueTo(0);  // a remembered zoom, which the server knows
    EXPECT_EQ(brindle->GetPixelPerfectZoomLevel(), 2);
    const auto sent = [] {
        return SimpleBSON::Load(OutgoingMessages::TurnMessagesToBytesAndConsumeThem())["mc"].int32Value();
    };
    EXPECT_EQ(sent(), 0);
    brindle->ChangeZoomLevel();  // from the farthest to the nearest
    EXPECT_EQ(brindle->GetPixelPerfectZoomLevel(), 7);
    EXPECT_EQ(brindle->zoomValue, 1);
    EXPECT_EQ(sent(), 2);
    brindle->ChangeZoomLevel(5);
    for (const Vector2i size : {Vector2i{1280, 720}, {1920, 1080}}) {
        ASSERT_TRUE(Window::Resize(size.x, size.y));
        Engine::RunFrame(0.1f);
    }
    EXPECT_EQ(brindle->GetPixelPerfectZoomLevel(), 5) << "the chosen zoom returns with the window's size";
    brindle->ChangeZoomLevel(7);
    OutgoingMessages::Open(false);

    // The camera lags behind a running avatar, catches up with a standing one, and every picture is aligned with the
    // screen's pixels.
    for (int frame = 0; frame < 30; frame++) {
        avatar->SetPosition({float(frame) * 0.033f, 0});
        Engine::RunFrame(1 / 60.0f);
    }
    const float behind = avatar->Position().x - rig->Position().x;
    EXPECT_GT(behind, 0.001f);
    EXPECT_LT(behind, 0.2f);
    Vector2 shown;
    camera->beforePicture.Add(avatar, [&] { shown = eye->Position().XY(); });
    for (int frame = 0; frame < 60; frame++) Engine::RunFrame(1 / 60.0f);
    EXPECT_NEAR(rig->Position().x, avatar->Position().x, 1e-3);
    const float left = shown.x * 700 - 1920 / 2;
    EXPECT_NEAR(left, std::round(left), 1e-2);
}

TEST_F(WorldView, AScreenNarrowerThanATileHasOneZoom) {
    ASSERT_TRUE(Window::Resize(20, 20));
    BrindleCamera* camera = Node::Create("Rig")->AddComponent<BrindleCamera>();
    EXPECT_EQ(camera->GetWantedZoomLevel(8), 1);
    EXPECT_EQ(camera->GetWantedBackgroundZoomLevel(12), 1);
}

TEST_F(WorldView, AViewThatTremblesBetweenTwoRowsComesToRest) {
    Node* eye = Node::Create("Eye");
    PixelPerfectCamera* grid = eye->AddComponent<PixelPerfectCamera>();
    const float toOrigin = Window::Size().y / 2;
    const auto shownAt = [&](int row) {
        eye->SetPosition({0, (float(row) - toOrigin) / 100});
        grid->CalculatePixelPerfectPosition();
        return int(std::lround(grid->PixelPerfectPosition().y * 100 + toOrigin));
    };
    shownAt(99);  // its first zoom is a change
    std::vector<int> shown;
    for (const int row : {100, 101, 100, 101, 100, 101, 100, 101, 102}) shown.push_back(shownAt(row));
    EXPECT_THAT(shown, testing::ElementsAre(100, 101, 100, 101, 100, 100, 100, 100, 102));
}

TEST_F(WorldView, TheBackdropSlidesWithTheCameraAndKeepsItsPlaceWhenItChanges) {
    BackgroundController* background = Node::Create("Background")->AddComponent<BackgroundController>();
    background->ActivateBackground(LayerBackgroundType::ForestBackground);
    background->MoveParallax({1, 1});
    background->ActivateBackground(LayerBackgroundType::NightBackground);
    Engine::RunFrame(0.01f);
    ASSERT_EQ(background->node->ChildCount(), 1);
    const Node* night = background->node->Child(0);
    EXPECT_EQ(night->Find("NoParallax")->LocalPosition().XY(), (Vector2{0, 0}));
    EXPECT_EQ(night->Find("Parallax0")->LocalPosition().XY(), (Vector2{0.7f, 0.95f}));
}

TEST_F(WorldView, AMinesLightRunsOutAndCrystalsBringItBack) {
    using enum BlockType;
    const auto miner = std::make_shared<PlayerData>();
    miner->hotSpotsBlockTypes[AnimationHotSpots::Hat] = miner->hotSpotsBlockTypes[AnimationHotSpots::Mask] =
        HatHelmetExcavator;
    StaticPlayer::SetPlayerData(miner);
    WorldLighting& light = *WorldLighting::Create(LightingType::Mining);
    EXPECT_FLOAT_EQ(light.GetExtraScaleValueForInverseMaskAndPlayerGlow(), 2.75f);  // the start's, and one helmet
    EXPECT_FLOAT_EQ(light.PoolSize(), 5.12f * 0.7f * 2.75f);

    const auto pass = [](int seconds) {
        for (int i = 0; i < seconds * 10; i++) Engine::RunFrame(0.1f);
    };
    pass(3);
    EXPECT_FLOAT_EQ(light.GetLightCrystalTimeLeft(), 45);  // nothing runs before the mine is ready
    light.InitLightCrystalTimeStartCooldown();
    pass(11);
    EXPECT_NEAR(light.GetLightCrystalTimeLeft(), 35, 0.3f);
    light.UpdateByCrystal(LightingType::Mining, MiningLightCrystalLarge);
    light.UpdateByCrystal(LightingType::Mining, MiningLightCrystalLarge);
    EXPECT_FLOAT_EQ(light.GetLightCrystalTimeLeft(), 60);
    EXPECT_LT(light.Darkness(), 1);
    pass(61);
    EXPECT_EQ(light.GetLightCrystalTimeLeft(), 0);
    EXPECT_EQ(light.Darkness(), 1);
    EXPECT_LT(light.PoolSize(), 5);
    light.UpdateByCrystal(LightingType::Mining, MiningLightCrystalSmall);
    EXPECT_GT(light.PoolSize(), 5);
    EXPECT_LT(light.Darkness(), 1);
    StaticPlayer::ClearStaticPlayer();
}

TEST(PixelPerfect, HalvesGoToTheEvenPixel) {
    EXPECT_EQ(PixelPerfect::FitToGrid({0.375f, 0.625f}, 0.25f), (Vector2{0.5f, 0.5f}));
    EXPECT_EQ(PixelPerfect::FitToGrid({0.014f, -0.016f}), (Vector2{0.01f, -0.02f}));
}
