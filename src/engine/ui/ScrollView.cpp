#include "engine/ui/ScrollView.h"

#include <algorithm>
#include <cmath>

#include "engine/device/Input.h"
#include "engine/scene/Clock.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/Layouts.h"

namespace {
constexpr float slowdown = 0.135f;     // what is left of the speed after a second
constexpr float springSeconds = 0.1f;  // that it takes to return from beyond an end
constexpr double restSeconds = 0.1;    // a finger that has rested this long doesn't set the list rolling
constexpr float wheelStep = 0.15f;     // of the window's height, for one notch

// The farther a finger pulls beyond an end, the less it follows.
float Resisted(float beyond, float room) {
    return room > 0 ? (1 - 1 / (std::abs(beyond) * 0.55f / room + 1)) * room * (beyond < 0 ? -1.0f : 1.0f) : 0;
}
}  // namespace

void ScrollView::Awake() {
    beginDrag.Add(this, [this](const PointerEvent&) {
        dragged = interactable;
        velocity = {};
        pulled = Beyond();
    });
    drag.Add(this, [this](const PointerEvent& event) { Follow(event); });
    endDrag.Add(this, [this](const PointerEvent&) {
        dragged = false;
        if (Clock::unscaledTime - followedAt > restSeconds) velocity = {};
    });
    wheel.Add(this, [this](float notches) {
        if (!interactable || !content) return;
        const float step = -notches * wheelStep * node->rectangle->Height();
        Move(vertical ? Vector2{0, step} : Vector2{-step, 0});
        Move(-Beyond());
    });
}

void ScrollView::MakeContent() {
    ownContent = true;
    Node* window = CreatePiece("Window", node);
    window->rectangle->Fill();
    window->rectangle->clips = true;
    window->AddComponent<Image>()->SetAlpha(0);  // so that touches between the rows find it, too
    Rectangle* made = CreatePiece("Content", window)->rectangle;
    made->SetAnchors({0, vertical ? 1.0f : 0.0f}, {vertical ? 1.0f : 0.0f, 1});
    made->SetPivot(vertical ? Vector2{0.5f, 1} : Vector2{0, 0.5f});
    made->SetOffsets({}, {});
    auto* fitter = made->node->AddComponent<SizeFitter>();
    fitter->horizontal = horizontal;
    fitter->vertical = vertical;
    content = made;
}

void ScrollView::OnDisable() {
    dragged = false;
    velocity = {};
}

Rect ScrollView::ContentBox() const {
    const Rect box = content->Box();
    const Vector2 place = content->node->LocalPosition().XY(), scale = content->node->LocalScale();
    return {place.x + box.x * scale.x, place.y + box.y * scale.y, box.width * scale.x, box.height * scale.y};
}
Rect ScrollView::Window() const {
    const Node* parent = content->node->Parent();
    return parent && parent->rectangle ? parent->rectangle->Box() : Rect{};
}

// Content that is smaller than its window belongs at the upper left corner.
Vector2 ScrollView::Beyond(Vector2 moved) const {
    if (!content) return {};
    Rect box = ContentBox();
    const Rect window = Window();
    box.x += moved.x;
    box.y += moved.y;
    Vector2 beyond;
    if (horizontal) {
        if (box.width <= window.width || box.x > window.x)
            beyond.x = box.x - window.x;
        else if (box.Right() < window.Right())
            beyond.x = box.Right() - window.Right();
    }
    if (vertical) {
        if (box.height <= window.height || box.Top() < window.Top())
            beyond.y = box.Top() - window.Top();
        else if (box.y > window.y)
            beyond.y = box.y - window.y;
    }
    return beyond;
}

void ScrollView::Move(Vector2 by) {
    if (by == Vector2{} || !content) return;
    content->node->SetLocalPosition(content->node->LocalPosition() + Vector3(by));
    scrolled.Call(NormalizedPosition());
}

void ScrollView::Follow(const PointerEvent& event) {
    if (!dragged || !content) return;
    followedAt = Clock::unscaledTime;
    const Node& parent = *content->node->Parent();
    const Vector2 moved =
        parent.ToScene().PointBack(event.position) - parent.ToScene().PointBack(event.position - event.moved);
    const Vector2 by{horizontal ? moved.x : 0, vertical ? moved.y : 0};
    if (Clock::unscaledDeltaTime > 0) velocity = Lerp(velocity, by / Clock::unscaledDeltaTime, 0.5f);
    // Where it would be if it followed the finger without resistance, and where it is with it.
    const Vector2 free = by + pulled - Beyond();
    pulled = Beyond(free);
    const Rect window = Window();
    const Vector2 held{Resisted(pulled.x, window.width), Resisted(pulled.y, window.height)};
    Move(free - pulled + held);
}

void ScrollView::LateUpdate() {
    if (!content) return;
    for (const Input::Touch& touch : Input::Touches())  // a finger stops a rolling list
        if (touch.phase == Input::Phase::Began && node->rectangle->Contains(touch.position)) velocity = {};
    if (dragged) return;
    const float seconds = Clock::unscaledDeltaTime;
    if (seconds <= 0) return;
    const Vector2 beyond = Beyond();
    const auto roll = [&](float& speed, float out) {
        if (out != 0) {  // back to its end
            speed = 0;
            return std::abs(out) < 0.5f ? -out : -out * std::min(1.0f, seconds / springSeconds);
        }
        speed *= std::pow(slowdown, seconds);
        if (std::abs(speed) < 2) speed = 0;
        return speed * seconds;
    };
    Move({roll(velocity.x, beyond.x), roll(velocity.y, beyond.y)});
}

Vector2 ScrollView::NormalizedPosition() const {
    if (!content) return {0, 1};
    const Rect box = ContentBox(), window = Window();
    const auto part = [](float hidden, float room) { return room > 0 ? hidden / room : 0; };
    return {part(window.x - box.x, box.width - window.width),
            box.height > window.height ? part(window.y - box.y, box.height - window.height) : 1};
}

void ScrollView::SetNormalizedPosition(Vector2 position) {
    if (!content) return;
    velocity = {};
    const Rect box = ContentBox(), window = Window();
    const Vector2 room{std::max(0.0f, box.width - window.width), std::max(0.0f, box.height - window.height)};
    const float x = window.x - position.x * room.x;
    const float y = room.y > 0 ? window.y - position.y * room.y : window.Top() - box.height;
    Move({horizontal ? x - box.x : 0, vertical ? y - box.y : 0});
}

void ScrollView::ScrollTo(const Rectangle* piece) {
    if (!piece || !content) return;
    velocity = {};
    // The rows may be new, and the view's screen may still be hidden, so their places aren't known yet.
    Rectangle* unplaced = node->rectangle;
    for (const Node* each = node; each; each = each->Parent())
        if (!each->IsActiveSelf()) unplaced = each->rectangle;
    ForceLayout(unplaced);
    const Rect shown = piece->OnScreen(), window = content->node->Parent()->rectangle->OnScreen();
    const auto shift = [](float from, float to, float low, float high) {
        return from < low ? low - from : to > high ? high - to : 0;
    };
    const Vector2 by{horizontal ? shift(shown.x, shown.Right(), window.x, window.Right()) : 0,
                     vertical ? shift(shown.y, shown.Top(), window.y, window.Top()) : 0};
    const Affine& place = content->node->Parent()->ToScene();
    Move(place.PointBack(by) - place.PointBack({}));
    Move(-Beyond());
}
