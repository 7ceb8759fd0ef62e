// Animated changes:
//
//     scaleTween = Tweens::Scale(node, {1, 1}, 0.15f).WhenDone(this, [this] { tweenState = MenuTweenState::Visible; });
//
// Each starts in the next frame, from the value at that time, and advances after the frame's updates. If its target is
// destroyed it ends silently.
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

// A handle for a running tween; calls for one that has ended do nothing.
class Tween {
public:
    Tween() = default;

    // --- Settings, made right after the tween
    Tween Delay(float seconds) const;
    Tween With(Ease ease) const;  // the default is Ease::QuartIn, which starts slowly
    // Goes there and back so many times. Each way takes the whole duration; `gap` is the pause between two rounds.
    Tween PingPong(int times = 1, float gap = 0) const;
    // Runs `action` when it ends, even by FinishNow. Further calls add further actions.
    Tween WhenDone(Object* owner, std::function<void()> action) const;

    // --- Control
    bool IsRunning() const;
    void Drop() const;       // leaves the value as it is; no action runs
    void FinishNow() const;  // jumps to the end, and runs the actions before it returns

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
Tween Alpha(Rectangle* rectangle, float to, float seconds);  // with everything below it
Tween Alpha(Widget* widget, float to, float seconds);
// Any number: `set` gets it in each frame, as long as the owner exists.
Tween Number(Object* owner, float from, float to, float seconds, std::function<void(float)> set);
Tween Pause(Object* owner, float seconds);  // changes nothing; for its WhenDone

// Several tweens as one. Members keep their own actions; those whose targets are gone are skipped.
Tween Together(Object* owner, float seconds, const std::vector<Tween>& members);  // all last as long as the group
Tween InTurn(Object* owner, const std::vector<Tween>& members);                   // one after the other

void Update();  // called by the engine
void DropAll();
}  // namespace Tweens
