// Another player runs and jumps; this client learns of it over a slow network and moves that player's avatar.
#include <deque>

#include "client/avatar/remote/SimpleRemoteInterpolation.h"
#include "model/player/PlayerData.h"
#include "tests/client/AvatarStage.h"

namespace {
using enum UIActionButtonName;

struct Report {
    Vector2 place;
    AnimationNames animation = AnimationNames::Idle;
    PlayerDirection direction = PlayerDirection::Right;
};

class RemoteMovement : public AvatarStage {
protected:
    // Each side takes turns with the server: it sends, waits for the answer, sends again.
    struct Line {
        int delay;  // frames, one way
        int nextTurn = 0;
    };

    void Join() {
        onTheWay.clear();
        atServer = answer = std::nullopt;
        Node* avatar = MakeAvatar();
        avatar->SetPosition(Place());
        other = avatar->GetComponent<Player>();
        other->SetPlayerData(std::make_shared<PlayerData>());
        interpolation = avatar->AddComponent<SimpleRemoteInterpolation>();
        interpolation->SetValues(Place(), false, AnimationNames::Idle, PlayerDirection::Right);
        interpolation->SetTransform();
        other->MyStart();
        other->ResetForPlayerPool();
        interpolation->ResetForPlayerPool(player->GetPlayerMapPoint());
        interpolation->SetTransform();
    }

    // One frame of both clients and the server between them.
    void Frame(int frame) {
        Step();
        const Report now{Place(), player->GetCurrentAnimation(), player->lastPlayerDirection};
        if (frame >= theirs.nextTurn) {
            onTheWay.push_back({frame + theirs.delay, now});
            theirs.nextTurn = frame + 2 * theirs.delay + 1;
        }
        while (!onTheWay.empty() && onTheWay.front().first <= frame) {
            atServer = onTheWay.front().second;
            onTheWay.pop_front();
        }
        if (frame == mine.nextTurn - mine.delay) answer = std::exchange(atServer, std::nullopt);
        if (frame >= mine.nextTurn) {
            if (answer) interpolation->SetValues(answer->place, true, answer->animation, answer->direction);
            interpolation->SetTransform();
            mine.nextTurn = frame + 2 * mine.delay + 1;
        }
        Clock::time += Clock::deltaTime;
        interpolation->Update();
    }
    Vector2 OtherPlace() const { return other->node->Position().XY(); }

    Ref<Player> other;
    Ref<SimpleRemoteInterpolation> interpolation;
    Line mine{5}, theirs{4};
    std::deque<std::pair<int, Report>> onTheWay;
    std::optional<Report> atServer, answer;
};
}  // namespace

// Once the avatar is running, it neither stops nor leaps ahead, whichever of the two connections is slower.
TEST_F(RemoteMovement, RunsWithoutJerks) {
    const std::pair<int, int> delays[] = {{4, 4}, {5, 5}, {4, 6}, {6, 4}, {3, 5}, {9, 5}};  // in frames, one way
    const std::string sky(75, ' ');
    for (const auto& [here, there] : delays) {
        mine = {here};
        theirs = {there};
        Build({sky, sky, "@" + sky.substr(1), std::string(75, '#')});
        Join();
        int frame = 0;
        for (; frame < 60; frame++) Frame(frame);
        player->OnButtonDown(MoveRightButton);
        for (; frame < 120; frame++) Frame(frame);
        for (; frame < 540; frame++) {
            const float before = OtherPlace().x;
            Frame(frame);
            const float ofRunning = (OtherPlace().x - before) / (1.8f * Clock::deltaTime);
            ASSERT_GT(ofRunning, frame > 160 ? 0.3f : -0.01f) << here << " " << there << " frame " << frame;
            ASSERT_LT(ofRunning, 1.2f) << here << " " << there << " frame " << frame;
        }
        EXPECT_LT(Place().x - OtherPlace().x, 1.4f) << here << " " << there;
        player->OnButtonUp(MoveRightButton);
        for (; frame < 660; frame++) Frame(frame);
        EXPECT_NEAR(Distance(Place(), OtherPlace()), 0, 1e-4f);
        EXPECT_EQ(other->GetCurrentAnimation(), AnimationNames::Idle);
        DestroyNow(other->node);
    }
}

TEST_F(RemoteMovement, JumpsOntoALedge) {
    Build({"            ", "            ", "            ", "     #######", "@    #######", "############"});
    Join();
    float top = 0;
    for (int frame = 0; frame < 240; frame++) {
        if (frame == 30) player->OnButtonDown(MoveRightButton);
        if (frame == 50) player->OnButtonDown(JumpButton);
        if (frame == 80) player->OnButtonUp(JumpButton);
        if (frame == 100) player->OnButtonUp(MoveRightButton);
        Frame(frame);
        top = std::max(top, OtherPlace().y);
    }
    EXPECT_GT(Place().y, 2.4f * tileSize);  // on the ledge
    EXPECT_NEAR(Distance(Place(), OtherPlace()), 0, 1e-4f);
    EXPECT_LT(top, 5 * tileSize);
}

// The avatar neither overshoots the real height nor stays below it, and turns only once in the air.
TEST_F(RemoteMovement, JumpsLookAsHighAsTheyAre) {
    const std::string sky(40, ' ');
    for (const int delay : {1, 3, 4, 5})
        for (const bool runs : {false, true})
            for (int start = 60; start < 72; start += 3) {
                SCOPED_TRACE(fmt::format("delay {}, runs {}, from frame {}", delay, runs, start));
                mine = {delay};
                theirs = {4};
                Build({sky, sky, sky, sky, "@" + sky.substr(1), std::string(40, '#')});
                Join();
                const float ground = Place().y;
                float top = 0, seenTop = 0, lastStep = 0, largestRebound = 0;
                if (runs) player->OnButtonDown(MoveRightButton);
                for (int frame = 0; frame < 200; frame++) {
                    if (frame == start) player->OnButtonDown(JumpButton);
                    const float before = OtherPlace().y;
                    Frame(frame);
                    const float step = OtherPlace().y - before;
                    if (std::exchange(lastStep, step) < -0.02f) largestRebound = std::max(largestRebound, step);
                    top = std::max(top, Place().y - ground);
                    seenTop = std::max(seenTop, OtherPlace().y - ground);
                }
                EXPECT_NEAR(seenTop, top, tileSize / 2);
                EXPECT_LT(largestRebound, 0.001f);
                DestroyNow(other->node);
            }
}
