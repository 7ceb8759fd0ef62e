#include "engine/ui/TouchArea.h"

#include <algorithm>

#include "base/Log.h"
#include "engine/device/Input.h"
#include "engine/device/Window.h"
#include "engine/scene/Clock.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/InputField.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Thumbs.h"
#include "engine/ui/Widget.h"

namespace {
struct Finger {
    bool down = false;
    Ref<Node> target;
    Ref<TouchArea> pressed, dragger;  // which get the press, and a drag
    Vector2 start, last;
    double since = 0, tappingSince = 0;
    bool onInterface = false, dragging = false;
};
// By number. They never move in memory, as a listener may release them all during a call.
std::array<Finger, 10> fingers;
int NumberOf(const Finger& finger) { return int(&finger - fingers.data()); }
Finger* Find(int number) {
    return number >= 0 && number < int(fingers.size()) && fingers[std::size_t(number)].down
               ? &fingers[std::size_t(number)]
               : nullptr;
}

using Listens = bool (*)(const TouchArea&);
bool ListensToPresses(const TouchArea& area) {
    return area.down.HasListeners() || area.up.HasListeners() || area.click.HasListeners();
}
bool ListensToDrags(const TouchArea& area) {
    return area.beginDrag.HasListeners() || area.drag.HasListeners() || area.endDrag.HasListeners();
}
bool ListensToWheel(const TouchArea& area) { return area.wheel.HasListeners(); }

TouchArea* OwnListener(const Node& node, Listens listens) {
    for (const auto& component : node.Components())
        if (auto* area = dynamic_cast<TouchArea*>(component.get()))
            if (area->IsActiveAndEnabled() && listens(*area)) return area;
    return nullptr;
}
// The first one from a node upward.
TouchArea* Listener(const Node* from, Listens listens) {
    for (const Node* node = from; node; node = node->Parent())
        if (TouchArea* area = OwnListener(*node, listens)) return area;
    return nullptr;
}

void FindTargets(const Node& node, Vector2 point, std::vector<Node*>& found, bool onlyFirst) {
    const Rectangle* rectangle = node.rectangle;
    if (!node.IsActiveSelf() || !rectangle || !rectangle->takesTouches) return;
    const bool inside = rectangle->Contains(point);
    if (rectangle->clips && !inside) return;
    const auto& children = node.Children();
    for (std::size_t i = children.size(); i-- > 0;) {
        FindTargets(*children[i], point, found, onlyFirst);
        if (onlyFirst && !found.empty()) return;
    }
    const Widget* widget = rectangle->widget;
    if (inside && widget && widget->isTouchTarget && widget->IsEnabled()) found.push_back(const_cast<Node*>(&node));
}
std::vector<Node*> Targets(Vector2 point, bool onlyFirst) {
    std::vector<Node*> found;
    const auto& canvases = Canvas::All();
    for (std::size_t i = canvases.size(); i-- > 0;) {
        if (canvases[i]->IsActiveAndEnabled()) FindTargets(*canvases[i]->node, point, found, onlyFirst);
        if (onlyFirst && !found.empty()) break;
    }
    return found;
}
Node* TopTarget(Vector2 point) {
    const auto found = Targets(point, true);
    return found.empty() ? nullptr : found.front();
}

// --- Thumbs (Thumbs.h)

float ThumbInPixels() {
    constexpr float inches = 7 / 25.4f;
    const Vector2 screen = Window::Size();
    return std::min(Window::DotsPerInch() * inches, std::min(screen.x, screen.y) / 8);  // whatever density it reports
}

struct Neighbour {
    TouchArea* area;
    Vector2 size, edge;  // `edge`: its nearest point
    float away;
};

// The visible part of a listener. One that has shrunk to almost nothing is hidden.
std::optional<Neighbour> SeenFrom(Vector2 point, TouchArea* area, float thumb) {
    const Rect place = area->node->rectangle->OnScreen();
    const Vector2 screen = Window::Size();
    const Vector2 low{std::max(place.x, 0.0f), std::max(place.y, 0.0f)};
    const Vector2 high{std::min(place.Right(), screen.x), std::min(place.Top(), screen.y)};
    if (std::min(high.x - low.x, high.y - low.y) < std::max(1.0f, thumb / 8)) return std::nullopt;
    // Half a pixel inside, as a point on the edge may count as outside.
    const Vector2 edge{std::clamp(point.x, low.x + 0.5f, high.x - 0.5f),
                       std::clamp(point.y, low.y + 0.5f, high.y - 0.5f)};
    return Neighbour{area, high - low, edge, Distance(edge, point)};
}

// Collects the neighbours above `ground`, from the top down. True once that is reached.
bool FindNeighbours(const Node& node, Vector2 point, const Node* ground, float thumb, std::vector<Neighbour>& found) {
    const Rectangle* rectangle = node.rectangle;
    if (!node.IsActiveSelf() || !rectangle || !rectangle->takesTouches) return false;
    const auto& children = node.Children();
    for (std::size_t i = children.size(); i-- > 0;)
        if (FindNeighbours(*children[i], point, ground, thumb, found)) return true;
    if (TouchArea* area = OwnListener(node, ListensToPresses))
        if (const auto seen = SeenFrom(point, area, thumb); seen && seen->away <= thumb) found.push_back(*seen);
    return &node == ground;
}

TouchArea* ButtonBeside(Vector2 point, const Node* ground) {
    const float thumb = ThumbInPixels();
    std::vector<Neighbour> found;
    const auto& canvases = Canvas::All();
    for (std::size_t i = canvases.size(); i-- > 0;)
        if (canvases[i]->IsActiveAndEnabled() && FindNeighbours(*canvases[i]->node, point, ground, thumb, found)) break;
    std::ranges::stable_sort(found, {}, &Neighbour::away);
    for (const auto& [area, size, edge, away] : found) {
        if (Listener(TopTarget(edge), ListensToPresses) != area) continue;  // covered or clipped
        const auto reaches = [&](float way, float length) {
            return std::abs(way) <= 0.5f + std::max(0.0f, thumb - length);
        };
        const bool isNear = reaches(point.x - edge.x, size.x) && reaches(point.y - edge.y, size.y);
        return isNear && area->click.HasListeners() ? area : nullptr;  // a slider would jump there
    }
    return nullptr;
}

bool DoesBackgroundNeed(Vector2 point) {
    return std::ranges::any_of(Entered<Background>::All(), [&](const Background* each) { return each->needs(point); });
}

// --- Quick taps on one spot. A tap elsewhere ends the series.

double seenTime = 0;
std::optional<double> answeredSince;  // while a tap is answered

double NoteTap(Vector2 place) {
    constexpr double quick = 0.5;
    static Vector2 lastPlace;
    static double lastTime, since;
    if (seenTime - lastTime > quick || Distance(place, lastPlace) > 1.5f * ThumbInPixels()) since = seenTime;
    lastPlace = place;
    lastTime = seenTime;
    return since;
}

// --- Fingers

// Which pieces get a finger that comes down at a point.
struct Touched {
    Node* target;
    TouchArea *pressed, *dragger;  // which get the press, and a drag
};
Touched TouchedAt(Vector2 point) {
    Node* ground = TopTarget(point);
    Touched touched{ground, Listener(ground, ListensToPresses), Listener(ground, ListensToDrags)};
    if (touched.pressed) return touched;
    if (!ground && (InputField::Current() || DoesBackgroundNeed(point))) return touched;
    if (TouchArea* beside = ButtonBeside(point, ground)) {
        touched.target = beside->node;
        touched.pressed = beside;
        if (!touched.dragger)
            touched.dragger = Listener(beside->node, ListensToDrags);  // a list can still be dragged there
    }
    return touched;
}

template <class... A>
void Tell(const Signal<A...>& signal, std::type_identity_t<A>... arguments) {
    try {
        signal.Call(arguments...);
    } catch (...) {
        LogException("handling a touch");
    }
}

PointerEvent EventOf(const Finger& finger, Vector2 position) {
    return {NumberOf(finger), position, position - finger.last, float(Clock::unscaledTime - finger.since)};
}

void Press(Finger& finger, Vector2 position) {
    finger = {};
    finger.down = true;
    finger.start = finger.last = position;
    finger.since = Clock::unscaledTime;
    finger.tappingSince = NoteTap(position);
    const Touched touched = TouchedAt(position);
    finger.target = touched.target;
    finger.onInterface = finger.target || InputField::Current();  // a tap that ends the typing does nothing else
    finger.pressed = touched.pressed;
    finger.dragger = touched.dragger;
    constexpr float rolling = 100;  // units per second
    const auto* list = dynamic_cast<const ScrollView*>(finger.dragger.Get());
    if (list && Distance(list->Velocity(), {}) > rolling) finger.pressed = nullptr;  // it only stops the list
    if (finger.pressed) Tell(finger.pressed->down, EventOf(finger, position));
}

// Fingers tremble, so a drag only begins a few hundredths of an inch from where one came down.
float DragDistance() { return std::max(6.0f, Window::DotsPerInch() * 0.07f); }

void Move(Finger& finger, Vector2 position) {
    if (!finger.dragging && finger.dragger && Distance(position, finger.start) >= DragDistance()) {
        finger.dragging = true;
        if (finger.pressed && finger.pressed != finger.dragger) {
            const Ref<TouchArea> pressed = std::exchange(finger.pressed, nullptr);
            Tell(pressed->up, EventOf(finger, position));
        }
        if (finger.dragger) Tell(finger.dragger->beginDrag, EventOf(finger, position));
    }
    if (finger.dragging && finger.dragger && position != finger.last)
        Tell(finger.dragger->drag, EventOf(finger, position));
    finger.last = position;
}

// The finger stays known for the rest of the frame, so that the world sees what it belonged to.
void Release(Finger& finger, Vector2 position, bool mayClick) {
    const PointerEvent event = EventOf(finger, position);
    const Ref<TouchArea> pressed = std::exchange(finger.pressed, nullptr);
    const Ref<TouchArea> dragger = std::exchange(finger.dragger, nullptr);
    const bool dragged = std::exchange(finger.dragging, false);
    const double tappingSince = finger.tappingSince;
    const bool clicks = mayClick && pressed && TouchedAt(position).pressed == pressed;
    if (pressed) Tell(pressed->up, event);
    if (pressed && clicks) {
        answeredSince = tappingSince;
        Tell(pressed->click, event);
        answeredSince.reset();
    }
    if (dragged && dragger) Tell(dragger->endDrag, event);
}
}  // namespace

std::vector<Node*> Pointers::WhatLiesUnder(Vector2 screenPoint) { return Targets(screenPoint, false); }

const TouchArea* Pointers::WhoHears(Vector2 screenPoint) { return TouchedAt(screenPoint).pressed; }

const Node* Pointers::TargetOf(int number) {
    const Finger* finger = Find(number);
    return finger ? finger->target.Get() : nullptr;
}

bool Pointers::IsOnInterface(int number) {
    const Finger* finger = Find(number);
    return finger ? finger->onInterface : TouchedAt(Input::PointerPosition()).target != nullptr;
}

double Pointers::SeenTime() { return seenTime; }
double Pointers::TappingSince() { return answeredSince.value_or(seenTime); }

void Pointers::Update() {
    constexpr float longestFrame = 0.1f;
    seenTime += std::min(Clock::unscaledDeltaTime, longestFrame);
    for (Finger& finger : fingers) finger.down = finger.down && Input::FindTouch(NumberOf(finger));
    for (const Input::Touch& touch : Input::Touches()) {
        if (touch.finger >= int(fingers.size())) continue;
        Finger& finger = fingers[std::size_t(touch.finger)];
        if (touch.phase == Input::Phase::Began) {
            Press(finger, touch.position);
        } else if (finger.down) {
            if (touch.phase != Input::Phase::Stationary) Move(finger, touch.position);
            if (touch.phase == Input::Phase::Ended) Release(finger, touch.position, true);
        }
    }
    if (Input::Wheel() == 0) return;
    if (TouchArea* area = Listener(TopTarget(Input::PointerPosition()), ListensToWheel))
        Tell(area->wheel, Input::Wheel());
}
