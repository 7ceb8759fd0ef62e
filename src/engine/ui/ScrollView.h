// A window that shows a part of something larger. It follows the finger, rolls on, and springs back from its ends.
#pragma once
#include "engine/ui/TouchArea.h"

class ScrollView : public TouchArea {
public:
    Signal<Vector2> scrolled;

    Ref<Rectangle> content;  // a child of the clipping rectangle, or of this one
    bool horizontal = false, vertical = true;
    bool interactable = true;

    // Creates a content that is as wide as the view and as high as its children need; or the other way round.
    void MakeContent();
    bool HasOwnContent() const { return ownContent; }

    // 0 is the left and the lower end, 1 the right and the upper one.
    Vector2 NormalizedPosition() const;
    void SetNormalizedPosition(Vector2 position);
    void ShowTop() { SetNormalizedPosition({0, 1}); }
    void ScrollTo(const Rectangle* piece);  // moves it into view, as little as needed
    void Stop() { velocity = {}; }
    Vector2 Velocity() const { return velocity; }
    bool IsDragged() const { return dragged; }

    void Awake() override;
    void LateUpdate() override;
    void OnDisable() override;

private:
    Rect ContentBox() const;  // both in the units of the content's parent
    Rect Window() const;
    Vector2 Beyond(Vector2 moved = {}) const;  // how far the content would be beyond its ends after this move
    void Move(Vector2 by);
    void Follow(const PointerEvent& event);
    bool dragged = false, ownContent = false;
    Vector2 velocity, pulled;  // `pulled`: how far it would be beyond an end without resistance
    double followedAt = 0;
};
