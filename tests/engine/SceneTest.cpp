#include <gtest/gtest.h>

#include "engine/Engine.h"
#include "engine/draw/Renderer.h"
#include "engine/scene/Clock.h"
#include "engine/scene/NodeLife.h"
#include "engine/scene/Scene.h"

namespace {
// Refers to another node, and records the calls it gets.
class Follower : public Component {
public:
    Ref<Node> target;
    std::string* diary = nullptr;
    void Awake() override { Note("awake "); }
    void Start() override { Note("start "); }
    void Update() override { Note("update "); }
    void OnDisable() override { Note("disable "); }
    void OnDestroy() override { Note("destroy "); }

private:
    void Note(const char* what) {
        if (diary) *diary += what;
    }
};

// Derived classes inherit Update although it is private.
class Tally : public Component {
public:
    int* count = nullptr;

private:
    void Update() override { ++*count; }
};
class InheritedTally : public Tally {};

class SceneTest : public testing::Test {
protected:
    ~SceneTest() override { Scenes::EndAll(); }
    void Frame(float seconds = 0.1f) {
        Clock::time += seconds;
        Clock::unscaledTime += seconds;
        NodeLife::StartNewOnes();
        NodeLife::Update();
        Routines::Resume(Wait::For::Frame);
        NodeLife::DestroyWaitingOnes();
    }
};
}  // namespace

TEST_F(SceneTest, ACopyRefersToItsOwnParts) {
    Node* pattern = Node::Create("Pattern");
    Node* inner = Node::Create("Inner", pattern);
    Node* outside = Node::Create("Outside");
    pattern->AddComponent<Follower>()->target = inner;
    inner->AddComponent<Follower>()->target = outside;

    Node* copy = pattern->Copy();
    EXPECT_EQ(copy->name, "Pattern(Clone)");
    EXPECT_EQ(copy->GetComponent<Follower>()->target.Get(), copy->Find("Inner"));
    EXPECT_EQ(copy->Find("Inner")->GetComponent<Follower>()->target.Get(), outside);
    EXPECT_EQ(pattern->GetComponent<Follower>()->target.Get(), inner);
}

TEST_F(SceneTest, InheritedCallsAreMadeInCopiesToo) {
    int count = 0;
    Node* node = Node::Create("Node");
    node->AddComponent<InheritedTally>()->count = &count;
    node->Copy();
    Frame();
    EXPECT_EQ(count, 2);
}

TEST_F(SceneTest, CallsAreMadeInOrderAndEndWithTheNode) {
    std::string diary;
    Node* node = Node::Create("Node");
    Ref<Follower> follower = node->AddComponent<Follower>();
    follower->diary = &diary;
    Frame();
    node->SetActive(false);
    Frame();
    node->SetActive(true);
    Destroy(node);
    EXPECT_TRUE(follower);  // still found until the end of the frame
    Frame();
    EXPECT_FALSE(follower);
    EXPECT_EQ(diary, "start update disable update disable destroy ");
}

TEST_F(SceneTest, DestroyNowTakesEffectAtOnce) {
    Node* parent = Node::Create("Parent");
    Node* child = Node::Create("Child", parent);
    child->tag = "Tagged";
    Ref<Node> ref = child;
    DestroyNow(parent);
    EXPECT_FALSE(ref);
    EXPECT_EQ(Scenes::FindByTag("Tagged"), nullptr);
    EXPECT_EQ(Scenes::FindByName("Parent"), nullptr);
}

TEST_F(SceneTest, PlacesFollowTheParent) {
    Node* parent = Node::Create("Parent");
    Node* child = Node::Create("Child", parent);
    child->SetLocalPosition({1, 0});
    parent->SetLocalPosition({10, 5});
    parent->SetLocalRotation(90);
    parent->SetLocalScale({-2, 2});
    EXPECT_NEAR(child->Position().x, 10, 1e-5);
    EXPECT_NEAR(child->Position().y, 3, 1e-5);
    child->SetParent(nullptr);
    EXPECT_NEAR(child->Position().y, 3, 1e-5);
    EXPECT_NEAR(child->Scale().x, -2, 1e-5);
}

namespace {
RoutineOf<int> Half(int number) {
    co_await Wait::NextFrame();
    co_return number / 2;
}

class Counter : public Component {
public:
    std::string diary;
    Routine Run() {
        diary += "now ";
        const int half = co_await Half(8);
        diary += std::to_string(half) + " ";
        co_await Wait::Seconds(0.25);
        diary += "late ";
        throw std::runtime_error("only this routine ends");
    }
};
}  // namespace

TEST_F(SceneTest, RoutinesStartAtOnceWaitAndEndWithTheirNode) {
    Counter* counter = Node::Create("Counter")->AddComponent<Counter>();
    counter->StartRoutine(counter->Run());
    EXPECT_EQ(counter->diary, "now ");
    Frame();
    EXPECT_EQ(counter->diary, "now 4 ");
    Frame();
    EXPECT_EQ(counter->diary, "now 4 ");
    Frame();
    Frame();
    EXPECT_EQ(counter->diary, "now 4 late ");
    EXPECT_EQ(Routines::Count(), 0);

    counter->StartRoutine(counter->Run());
    counter->node->SetActive(false);
    counter->node->SetActive(true);
    Frame();
    EXPECT_EQ(counter->diary, "now 4 late now ");
}

// Displays show a frame every 1/60 s, but the measured times differ by a millisecond or two.
TEST_F(SceneTest, UnevenFramesHaveOneFixedStepEach) {
    struct Counter : Component {
        void FixedStep() override { steps++; }
        int steps = 0;
    };
    Renderer::isSeen = false;
    Counter* counter = Node::Create("Counter")->AddComponent<Counter>();
    for (int i = 0; i < 600; i++) {
        counter->steps = 0;
        Engine::RunFrame(i % 3 == 0 ? 0.0153f : 0.01735f);
        ASSERT_EQ(counter->steps, 1) << "frame " << i;
    }
    int steps = 0;
    for (int i = 0; i < 240; i++) {  // at 120 frames a second, one step every other frame
        counter->steps = 0;
        Engine::RunFrame(i % 2 == 0 ? 0.0078f : 0.00886f);
        steps += counter->steps;
        ASSERT_LE(counter->steps, 1);
    }
    EXPECT_NEAR(steps, 120, 1);
    // Displays at 59.94 Hz fall behind by a few steps a minute, one at a time. So do phones that show every other
    // frame.
    for (const int pictures : {1, 2}) {
        int uneven = 0;
        for (int i = 0; i < 3600; i++) {
            counter->steps = 0;
            Engine::RunFrame(float(pictures) / 59.94f + (i % 2 == 0 ? 0.0004f : -0.0004f));
            uneven += counter->steps != pictures;
        }
        EXPECT_LE(uneven, 4 * pictures) << "every " << pictures;
    }
}

// After ten minutes in the background a player still has the fish on the hook, and the server had no time to answer.
TEST_F(SceneTest, ASleepingPhoneDoesNotMoveTheClock) {
    Renderer::isSeen = false;
    const double time = Clock::time, realTime = Clock::unscaledTime;
    Engine::RunFrame(600);
    EXPECT_LE(Clock::time, time + 1);
    EXPECT_LE(Clock::unscaledTime, realTime + 1);
}
