#include <gtest/gtest.h>

#include "engine/scene/Clock.h"
#include "engine/scene/NodeLife.h"
#include "engine/scene/Scene.h"
#include "engine/tween/Tween.h"

namespace {
class TweenTest : public testing::Test {
protected:
    ~TweenTest() override {
        Tweens::DropAll();
        Scenes::EndAll();
    }
    void Frame(float seconds = 0.1f) {
        Clock::deltaTime = seconds;
        Clock::frameCount++;
        Tweens::Update();
        NodeLife::DestroyWaitingOnes();
    }
    float X() const { return node->LocalPosition().x; }
    Node* node = Node::Create("Node");
    int ends = 0;
    std::function<void()> count = [this] { ends++; };
};
}  // namespace

TEST_F(TweenTest, StartsFromTheCurrentValueAndReportsItsEnd) {
    const Tween tween = Tweens::LocalPosition(node, {10, 0}, 0.2f).With(Ease::Linear).Delay(0.1f).WhenDone(node, count);
    node->SetLocalPosition({2, 0});
    Frame();
    EXPECT_FLOAT_EQ(X(), 2);
    Frame();
    EXPECT_FLOAT_EQ(X(), 6);
    EXPECT_TRUE(tween.IsRunning());
    Frame();
    EXPECT_FLOAT_EQ(X(), 10);
    EXPECT_FALSE(tween.IsRunning());
    EXPECT_EQ(ends, 1);
}

TEST_F(TweenTest, PingPongPausesBetweenItsTurnsAndEndsAtTheStart) {
    Tweens::LocalPosition(node, {1, 0}, 0.1f).With(Ease::Linear).PingPong(2, 0.2f).WhenDone(node, count);
    std::string places;
    for (int frame = 0; frame < 12; frame++) {
        Frame(0.05f);
        places += X() < 0.25f ? '_' : X() < 0.75f ? '-' : '^';
    }
    EXPECT_EQ(places, "-^-_____-^-_");
    EXPECT_EQ(ends, 1);
}

TEST_F(TweenTest, CanBeDroppedOrFinished) {
    Tween tween = Tweens::LocalPosition(node, {1, 0}, 1).WhenDone(node, count);
    tween.Drop();
    Frame();
    EXPECT_FLOAT_EQ(X(), 0);
    EXPECT_EQ(ends, 0);

    tween = Tweens::LocalPosition(node, {2, 0}, 1).WhenDone(node, count);
    tween.FinishNow();
    EXPECT_FLOAT_EQ(X(), 2);
    EXPECT_EQ(ends, 1);
    tween.FinishNow();
    EXPECT_EQ(ends, 1);
}

TEST_F(TweenTest, EndsSilentlyWhenItsTargetIsDestroyed) {
    Node* other = Node::Create("Other");
    Tweens::LocalPosition(other, {1, 0}, 0.1f).WhenDone(node, count);
    Tweens::LocalPosition(node, {1, 0}, 0.1f).WhenDone(other, count);
    DestroyNow(other);
    Frame();
    EXPECT_FLOAT_EQ(X(), 1);
    EXPECT_EQ(ends, 0);
}

TEST_F(TweenTest, GroupsRunTogetherOrInTurn) {
    Node* other = Node::Create("Other");
    const auto moves = [&] {
        return std::vector{Tweens::LocalPosition(node, {1, 0}, 9).With(Ease::Linear),
                           Tweens::LocalPosition(other, {1, 0}, 0.2f).With(Ease::Linear)};
    };
    Tweens::Together(node, 0.2f, moves()).WhenDone(node, count);
    Frame();
    EXPECT_FLOAT_EQ(X(), 0.5f);
    EXPECT_FLOAT_EQ(other->LocalPosition().x, 0.5f);
    Frame();
    EXPECT_EQ(ends, 1);

    node->SetLocalPosition({});
    other->SetLocalPosition({});
    const Tween inTurn =
        Tweens::InTurn(node, {Tweens::LocalPosition(node, {1, 0}, 0.1f).WhenDone(node, count), moves()[1]});
    Frame();
    EXPECT_FLOAT_EQ(X(), 1);
    EXPECT_FLOAT_EQ(other->LocalPosition().x, 0);
    EXPECT_EQ(ends, 2);
    Frame();
    EXPECT_FLOAT_EQ(other->LocalPosition().x, 0.5f);
    inTurn.FinishNow();
    EXPECT_FLOAT_EQ(other->LocalPosition().x, 1);
}

TEST_F(TweenTest, AnActionMayDropItsOwnGroup) {
    Tween group;
    group = Tweens::Together(node, 0.1f, {Tweens::LocalPosition(node, {1, 0}, 1).WhenDone(node, [&] { group.Drop(); })})
                .WhenDone(node, count);
    Frame();
    Frame();
    EXPECT_EQ(ends, 0);
}

TEST(Ease, EveryCurveLeadsFromStartToEnd) {
    for (int ease = 0; ease <= int(Ease::BounceInOut); ease++) {
        EXPECT_NEAR(Eased(Ease(ease), 0), 0, 1e-3) << ease;
        EXPECT_NEAR(Eased(Ease(ease), 1), 1, 1e-3) << ease;
    }
}
