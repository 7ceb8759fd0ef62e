#include <gmock/gmock.h>

#include "client/session/ControllerHelper.h"
#include "client/view/GenericStorage.h"
#include "client/view/TileAnimations.h"
#include "engine/Engine.h"
#include "engine/scene/Clock.h"
#include "engine/scene/Scene.h"
#include "model/config/blocks/BlockTable.h"

namespace {
using enum BlockType;

// Frames that are named by a letter and their number: "a0", "a1".
SpriteList FramesNamed(char letter, int count) {
    SpriteList frames;
    for (int i = 0; i < count; i++) {
        const std::string name = fmt::format("frames/{}{}", letter, i);
        frames.push_back(Sprites::Find(name) ? Sprites::Find(name) : Sprites::Add(name, Picture(8, 8)));
    }
    return frames;
}

// Every kind has three plain frames and seven for its other state, and plays ten a second.
class TileAnimationsTest : public testing::Test {
protected:
    TileAnimationsTest() {
        Node* storage = Node::Create("Storage");
        auto& records = storage->AddComponent<SpriteStorage>()->blockSprites;
        for (const BlockType type : {CastleDoor, CloudPlatform, Buzzsaw, Mushroom, WhoopeeCushion, Dice, Bat, Ghost,
                                     HubSignHelp1, HubSignHelp2, EntrancePortal}) {
            records.push_back({.blockType = type,
                               .sprites = FramesNamed('a', 3),
                               .anotherStateSprites = FramesNamed('b', type == CastleDoor ? 3 : 7),
                               .lightSprite = FramesNamed('l', 1)[0]});
            Set(ConfigData::shouldBlockUseSpriteAnimation, type, true);
            Set(ConfigData::blockSpriteAnimationSpeed, type, 10);
        }
        storage->AddComponent<GenericStorage>();
        ControllerHelper::tileView = view = Node::Create("Tiles")->AddComponent<TileView>();
        view->Resize(9, 9);
        animations = Node::Create("Animations")->AddComponent<TileAnimations>();
        ControllerHelper::tileAnimations = animations;
        const auto note = [this](const char* word) {
            return Callback<Vector2i>{animations, [this, word](Vector2i) { seen += word; }};
        };
        animations->gaveWay = note("[gave way] ");
        animations->gaveWayWhole = note("[whole] ");
        animations->ended = {animations, [this](Vector2i p) {
                                 seen += "[ended] ";
                                 animations->End(p);
                             }};
    }
    ~TileAnimationsTest() override {
        Scenes::EndAll();
        while (!undo.empty()) undo.back()(), undo.pop_back();
    }
    template <class Column, class Value>
    void Set(Column& column, BlockType type, Value value) {
        auto& row = column.rows[std::size_t(type)];
        undo.push_back([&row, before = row] { row = before; });
        row = value;
    }
    std::string Shown(Vector2i p = tile) { return view->At(TilePart::Block, p).sprite->name.substr(7); }
    // The events and pictures of that many frames.
    std::string Watch(int frames) {
        for (int i = 0; i < frames; i++) {
            Engine::RunFrame(0.1001f);
            seen += Shown() + " ";
        }
        return std::exchange(seen, {});
    }

    static constexpr Vector2i tile{1, 1};
    TileView* view;
    TileAnimations* animations;
    std::string seen;
    std::vector<std::function<void()>> undo;
};
}  // namespace

TEST_F(TileAnimationsTest, ADoorOpensRestsAndCloses) {
    animations->Begin(tile, CastleDoor, nullptr);
    EXPECT_EQ(Watch(4), "b1 b2 b2 b2 ");
    animations->CloseDoor(tile);
    EXPECT_EQ(Shown(), "a1");
    EXPECT_EQ(Watch(2), "a2 [ended] a0 ");
}

TEST_F(TileAnimationsTest, ACloudGivesWayWhenItLeavesItsSixthFrame) {
    animations->Begin(tile, CloudPlatform, nullptr);
    EXPECT_EQ(Watch(8), "b1 b2 b3 b4 b5 [gave way] b6 [whole] b6 b6 ");
}

TEST_F(TileAnimationsTest, CountedLoopsEndInDifferentWays) {
    Set(ConfigData::spriteAnimationLoopCount, Mushroom, 2);
    Set(ConfigData::spriteAnimationLoopCount, WhoopeeCushion, 1);
    Set(ConfigData::blockFadeInOutEffect, Bat, Vector3(0.25f, 1, 1));
    const std::pair<BlockType, const char*> cases[] = {{Mushroom, "a1 a2 a0 a1 a2 [ended] a0 a0 "},
                                                       {WhoopeeCushion, "a1 a2 a2 a2 a2 a2 a2 "},
                                                       {Bat, "a1 a2 a0 a0 a0 a0 a1 "}};
    for (const auto& [type, frames] : cases) {
        animations->Begin(tile, type, nullptr);
        EXPECT_EQ(Watch(7), frames) << NameOf(type);
    }
}

TEST_F(TileAnimationsTest, AnimationsBeginAtAnyFrameButSignsKeepStep) {
    std::set<std::string> first;
    for (int i = 0; i < 60; i++) {
        animations->Begin(tile, Buzzsaw, nullptr);
        first.insert(Shown());
    }
    EXPECT_EQ(first.size(), 3u);

    animations->Begin(tile, HubSignHelp2, nullptr);
    std::set<std::string> shown;
    for (int frame = 0; frame < 40; frame++) {
        Engine::RunFrame(0.023f);
        if (frame == 6) animations->Begin({0, 1}, HubSignHelp1, nullptr);
        if (frame < 6) continue;
        EXPECT_EQ(Shown({0, 1}), Shown());
        shown.insert(Shown());
    }
    EXPECT_EQ(shown.size(), 3u);
}

TEST_F(TileAnimationsTest, ADiceSlowsDownAfterTwentyTurnsUntilItLiesStill) {
    int turns = 0;
    animations->diceTurned = {animations, [&](Vector2i) { turns++; }};
    animations->Begin(tile, Dice, nullptr);
    EXPECT_THAT(Watch(80), testing::HasSubstr("[ended]"));
    EXPECT_EQ(turns, 19 + 15);  // at full speed, then from 9.5 down to 2.5 a second
}

TEST_F(TileAnimationsTest, ACrackedBlockKeepsItsFrame) {
    animations->Begin(tile, Buzzsaw, nullptr);
    view->SetCracks(TilePart::Block, tile, 1);
    const std::string hit = Shown() + " ";
    EXPECT_EQ(Watch(2), hit + hit);
    view->SetCracks(TilePart::Block, tile, -1);
    EXPECT_NE(Watch(2), hit + hit);
}

TEST_F(TileAnimationsTest, AGhostBobsAndFadesAndComesBackToItsPlace) {
    Set(ConfigData::blockFadeInOutEffect, Ghost, Vector3(0.5f, 0.2f, 0.8f));
    animations->Begin(tile, Ghost, nullptr);
    const TilePicture& picture = view->At(TilePart::Block, tile);
    std::set<float> heights, alphas;
    for (int frame = 0; frame < 120; frame++) {
        Engine::RunFrame(1 / 60.0f);
        heights.insert(picture.offset.y);
        alphas.insert(picture.color.a);
    }
    EXPECT_NEAR(*heights.rbegin() - *heights.begin(), 0.02f, 1e-3);
    EXPECT_NEAR(*alphas.begin(), 0.2f, 0.01);
    EXPECT_NEAR(*alphas.rbegin(), 0.8f, 0.01);
    animations->End(tile);
    EXPECT_EQ(picture.offset, Vector2());
    EXPECT_EQ(picture.color.a, 1);
}

TEST_F(TileAnimationsTest, ThePortalsLightFlashesWhenSomebodyArrives) {
    animations->Begin(tile, EntrancePortal, nullptr);
    const auto alphaAfter = [&](int tenths) {
        Watch(tenths);
        return view->At(TilePart::Light, tile).color.a;
    };
    EXPECT_NEAR(alphaAfter(1), 0.425f, 0.076f);
    animations->FlashPortal(tile);
    EXPECT_NEAR(alphaAfter(7), 0.925f, 0.076f);
    EXPECT_NEAR(alphaAfter(7), 0.425f, 0.076f);
}

TEST_F(TileAnimationsTest, OfTrapLightsOnlyATeslaSpheresFlickers) {
    for (const BlockType trap : {TeslaSphereConstant, FlameConstantTrap}) {
        animations->Begin(tile, trap, nullptr);
        animations->SetLight(tile, 0.4f);
        std::set<float> alphas;
        for (int i = 0; i < 9; i++) {
            Engine::RunFrame(0.05f);
            alphas.insert(view->At(TilePart::Light, tile).color.a);
        }
        EXPECT_EQ(alphas.size() > 1, trap == TeslaSphereConstant) << NameOf(trap);
    }
}

// Records its events, and ends itself after three steps.
struct Beacon : RunningTile {
    static inline std::string heard;
    int steps = 0;
    void Begin(const WorldItemBase*) override { heard += "begin "; }
    void FixedStep() override {
        steps++;
        heard += "step ";
        ShowFrame(2);
        ShowLight(0.25f);
        if (steps == 3) ControllerHelper::tileAnimations->End(mapPoint);
    }
    void End() override { heard += "end "; }
};
static const TileBehaviour<Beacon> beacons{[](BlockType type) { return type == Buzzsaw && !Beacon::heard.empty(); }};

TEST_F(TileAnimationsTest, ABehaviourIsToldOfItsTileAndSetsItsPictures) {
    Beacon::heard = "- ";
    animations->Begin(tile, Buzzsaw, nullptr);
    animations->Begin(tile, Buzzsaw, nullptr);
    for (int i = 0; i < 2; i++) animations->FixedStep();
    EXPECT_EQ(Shown(), "a2");
    EXPECT_FLOAT_EQ(view->At(TilePart::Light, tile).color.a, 0.25f);
    for (int i = 0; i < 3; i++) animations->FixedStep();
    EXPECT_EQ(std::exchange(Beacon::heard, {}), "- begin end begin step step step end ");
    EXPECT_FALSE(animations->IsPlaying(tile));
    EXPECT_FALSE(view->At(TilePart::Light, tile).sprite);
}

TEST(AnimalAnimation, IdlesPlaysAndStaysFullUntilEmptied) {
    const SpriteStorage::AnimalAnimationArray play{.sprites = FramesNamed('p', 2), .animationSpeed = 1, .loopCount = 2};
    const SpriteStorage::AnimalAnimations set{
        .animalAnimationIdle = {.sprites = FramesNamed('i', 1), .cooldownToChange = 2, .cooldownMinMax = 0},
        .animalAnimationFull = {.sprites = FramesNamed('f', 2), .animationSpeed = 1},
        .animalAnimationsArray = {play, play}};
    AnimalAnimation animal(set);
    const auto watch = [&](int seconds) {
        std::string seen;
        for (int i = 0; i < seconds; i++) {
            animal.Update(1);
            seen += animal.Picture()->name.substr(7) + " ";
        }
        return seen;
    };
    EXPECT_EQ(watch(7), "i0 p1 p0 p1 i0 i0 p1 ");
    animal.ActivateToFullState();
    EXPECT_EQ(watch(7), "f1 f0 f1 f0 f1 f0 f1 ");
    animal.DeactivateToFullState();
    EXPECT_EQ(watch(4), "i0 i0 i0 p1 ");
}
