// How the parts of an avatar step through their animations.
#include <gtest/gtest.h>

#include "base/EnumNames.h"
#include "base/Files.h"
#include "base/Log.h"
#include "client/looks/AvatarBody.h"
#include "client/looks/AvatarParts.h"
#include "engine/draw/Sprite.h"
#include "engine/scene/Clock.h"
#include "engine/scene/Scene.h"

using enum AnimationNames;
using Part = AnimatorBrindleType;

namespace {
constexpr const char* small = R"(
part Torso 0 9 : Torso 30, Shirt 32
part Head 0 8 : Face 50
let low y-2 r10
Idle 10 loop
    Torso . | y1 *3 | low
Wave 8 loop times 2 then Cheer
    Torso . | x1
Cheer 8
    Torso x5 | x6 | x7 | x8
Hit 8 gesture
    Torso r0 *4 ~ | r40 *4
Dying 8 whole
    Torso . *4
Dance 8 then Dance
    Torso . *4
FaceHappy 8 pauses loop : .
FaceSad 8 loop : . | y3
nonsense here
    Torso y1
)";

class AvatarAnimation : public testing::Test {
protected:
    AvatarAnimation() {
        AvatarParts::Load(small, "small");
        body = AvatarBody::Make(Node::Create("Avatar"));
        for (AnimatorBrindle* part : body.All()) part->MyStart();
    }
    ~AvatarAnimation() override {
        Scenes::EndAll();
        AvatarParts::Load(ReadTextFile(AssetPath("looks/animations.txt")).value_or(""), "animations.txt");
    }
    // Steps through this many ticks at `rate` per second, each in its own frame.
    static void Step(AnimatorBrindle& part, int ticks, int rate = 8) {
        Clock::deltaTime = 1.0001f / float(rate);
        for (int i = 0; i < ticks; i++) part.Update();
    }
    float TorsoX() const { return std::round(body.torso->node->LocalPosition().x * 100); }

    AvatarBody body;
};
}  // namespace

TEST_F(AvatarAnimation, FramesLastTheirTicksAndAreInterpolated) {
    const AvatarPart& torso = AvatarParts::Get(Part::Torso);
    EXPECT_EQ(torso.Find(Idle)->realFramesArray, (std::vector<int>{0, 1, 1, 1, 2}));
    EXPECT_EQ(torso.Find(Idle)->framesArray[2].myEulerAngles, 10);
    std::vector<float> angles;
    for (const FramesArray& frame : torso.Find(Hit)->framesArray) angles.push_back(frame.myEulerAngles);
    EXPECT_EQ(angles, (std::vector<float>{0, 10, 20, 30, 40}));
}

TEST_F(AvatarAnimation, AFinishedLoopShowsTheNextAnimationAtOnce) {
    body.torso->Play(Wave);
    Step(*body.torso, 2);
    EXPECT_TRUE(body.torso->IsSameAnimation(Wave));
    Step(*body.torso, 1);
    EXPECT_TRUE(body.torso->IsSameAnimation(Cheer));
    EXPECT_EQ(TorsoX(), 5);
    Step(*body.torso, 1);
    EXPECT_EQ(TorsoX(), 6);
    Step(*body.torso, 8);
    EXPECT_EQ(TorsoX(), 8);
    EXPECT_FALSE(body.torso->GetIsPlaying());
}

TEST_F(AvatarAnimation, OnlySomeAnimationsCanInterruptOthers) {
    struct Case {
        AnimationNames shown, asked;
        bool overridesTime, restarts, expected;
    };
    const Case cases[] = {{Idle, Wave, true, false, true},  {Idle, Idle, true, false, false},
                          {Idle, Idle, true, true, true},   {Dying, Idle, true, false, false},
                          {Dying, Jump, true, false, true}, {Dying, Wave, true, false, false},
                          {Hit, Idle, true, false, false},  {Hit, Wave, true, false, true},
                          {Hit, Dying, true, false, true},  {Hit, MountFlying, true, false, false}};
    for (const Case& each : cases) {
        body.torso->Play(each.shown);
        EXPECT_EQ(body.torso->ShouldPlay(each.asked, each.overridesTime, each.restarts), each.expected)
            << NameOf(each.shown) << " then " << NameOf(each.asked);
    }
    body.torso->Play(Idle, {}, 1);  // for at least a second
    EXPECT_FALSE(body.torso->ShouldPlay(Wave, false, false));
    Step(*body.torso, 9);
    EXPECT_TRUE(body.torso->ShouldPlay(Wave, false, false));
    EXPECT_EQ(body.torso->GetKeepThisAnimationOnCooldownCounter(), 0);
}

TEST_F(AvatarAnimation, APauseInTalkingEndsWithTheAnimation) {
    AnimatorBrindle& head = *body.head;
    for (int i = 0; i < 200; i++) {  // random pauses occur at some time, and the next face must move nevertheless
        head.Play(FaceHappy);
        Step(head, 20 + i % 60);
        head.Play(FaceSad);
        const float before = head.node->LocalPosition().y;
        Step(head, 1);
        ASSERT_NE(head.node->LocalPosition().y, before) << "after " << 20 + i % 60 << " ticks";
    }
}

TEST_F(AvatarAnimation, LengthsIncludeFollowingAnimationsAndEndAtALoop) {
    EXPECT_FLOAT_EQ(body.torso->GetAnimationLength(Wave), 1);  // two loops of two ticks, then four
    EXPECT_FLOAT_EQ(body.torso->GetAnimationLength(Dance), 0.5f);
    EXPECT_EQ(body.torso->GetAnimationLength(Sit), 0);
}

// Every animation that the game can ask for is defined, and the file has no mistakes.
TEST(AvatarParts, HaveEveryAnimation) {
    const int errors = LoggedErrorCount();
    AvatarParts::Load(ReadTextFile(AssetPath("looks/animations.txt")).value_or(""), "animations.txt");
    EXPECT_EQ(LoggedErrorCount(), errors);
    for (int i = 1; i < int(END_OF_THE_ENUM); i++) {
        const auto animation = AnimationNames(i);
        const std::string_view name = NameOf(animation);
        const bool isOfTheArm = name.starts_with("Hold") || (FishStrikes <= animation && animation <= FishCaught);
        const Part part = name.starts_with("Face") ? Part::Head : isOfTheArm ? Part::TopArm : Part::Torso;
        const AnimationsArray* entry = AvatarParts::Get(part).Find(animation);
        EXPECT_TRUE(entry || animation == Invisible) << name;
        EXPECT_TRUE(!entry || entry->mood.empty() || Sprites::Find(entry->mood)) << name;
        // An arm must not return to its tool before the gesture is over.
        const bool isGesture = entry && entry->stopPlayingNewAnimationIsNotIdle, isEndless = animation == Sleep;
        for (const Part arm : {Part::TopArm, Part::BottomArm})
            EXPECT_TRUE(!isGesture || isEndless ||
                        AvatarParts::Get(arm).Find(animation)->TickCount() == entry->TickCount())
                << name;
    }
}
