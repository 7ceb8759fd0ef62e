// Changes that run over time by themselves:
//
//     scaleTween = Tweens::Scale(node, {1, 1}, 0.15f).WhenDone(this, [this] { tweenState = MenuTweenState::Visible; });
//
// Each starts in the next frame from the value that it then finds, and goes on after the frame's updates. When its
// target is destroyed it ends without a word.
#pragma once
#include <functional>
#include <vector>

#include "base/Ref.h"
#include "base/Vectors.h"
#include "engine/tween/Ease.h"

class Node;
class Rectangle;
class Widget;
struct TweenRun;

// Keeps hold of a running tween; every call on one that has ended does nothing.
class Tween {
public:
    Tween() = default;

    // --- Settings, made right after the tween
    Tween Delay(float seconds) const;
    Tween With(Ease ease) const;  // without, it starts slowly: Ease::QuartIn
    // There and back so many times, each way in the tween's whole duration, with a pause before every new time.
    Tween PingPong(int times = 1, float gap = 0) const;
    // At its end, also when it is brought there. A second call adds an action behind the first.
    Tween WhenDone(Object* owner, std::function<void()> action) const;

    // --- Control
    bool IsRunning() const;
    void Drop() const;       // stays where it is; no action runs
    void FinishNow() const;  // has reached its end when this returns, its action has run

private:
    friend struct TweenRun;
    explicit Tween(TweenRun* run);
    Ref<TweenRun> run;
};

namespace Tweens {
Tween Position(Node* node, Vector3 to, float seconds);  // in the scene
Tween LocalPosition(Node* node, Vector3 to, float seconds);
Tween Scale(Node* node, Vector2 to, float seconds);
Tween Rotation(Node* node, float toDegrees, float seconds);  // relative to its parent
Tween AnchoredPosition(Rectangle* rectangle, Vector2 to, float seconds);
Tween Size(Rectangle* rectangle, Vector2 to, float seconds);
Tween Alpha(Rectangle* rectangle, float to, float seconds);  // with all that stands below it
Tween Alpha(Widget* widget, float to, float seconds);
// Any number: `set` gets it each frame, as long as the owner lives.
Tween Number(Object* owner, float from, float to, float seconds, std::function<void(float)> set);
Tween Pause(Object* owner, float seconds);  // nothing but its end

// Several as one. Members keep their own actions; those whose targets are gone are skipped.
Tween Together(Object* owner, float seconds, const std::vector<Tween>& members);  // all last as long as the group
Tween InTurn(Object* owner, const std::vector<Tween>& members);                   // one after the other

void Update();  // the frame's own call
void DropAll();
}  // namespace Tweens
