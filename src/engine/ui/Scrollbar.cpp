#include "engine/ui/Scrollbar.h"

#include <algorithm>

#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"

namespace {
constexpr float width = 24, gap = 12, shortest = 0.1f;  // of the track
}

void Scrollbar::Awake() {
    for (Event* event : {&down, &drag}) event->Add(this, [this](const PointerEvent& finger) { Follow(finger); });
}

// The handle's middle goes where the finger is.
void Scrollbar::Follow(const PointerEvent& event) {
    if (!view || !handle) return;
    const Rect track = node->rectangle->OnScreen();
    const float part = handle->AnchorMax().y - handle->AnchorMin().y, room = 1 - part;
    if (room <= 0 || track.height <= 0) return;
    const float low = (event.position.y - track.y) / track.height - part / 2;
    view->SetNormalizedPosition({view->NormalizedPosition().x, std::clamp(low / room, 0.0f, 1.0f)});
}

void Scrollbar::LateUpdate() {
    if (!view || !view->content || !handle) return;
    const float all = view->content->Height(), seen = view->content->node->Parent()->rectangle->Height();
    const bool isNeeded = all > seen + 1;
    node->rectangle->alpha = isNeeded ? 1 : 0;
    node->rectangle->takesTouches = isNeeded;
    if (!isNeeded) return;
    const float part = std::max(shortest, seen / all);
    const float low = std::clamp(view->NormalizedPosition().y, 0.0f, 1.0f) * (1 - part);
    if (handle->AnchorMin().y != low || handle->AnchorMax().y != low + part)
        handle->SetAnchors({0, low}, {1, low + part});
}

void AddScrollbar(ScrollView* view) {
    if (!view->content) view->MakeContent();
    Node* track = CreatePiece("Scrollbar", view->node);
    track->rectangle->SetAnchors({1, 0}, {1, 1});
    track->rectangle->SetPivot({1, 0.5f});
    track->rectangle->SetSizeDelta({width, 0});
    track->rectangle->SetAnchoredPosition({});
    Image* back = track->AddComponent<Image>();
    back->SetSprite("ui/bar");
    back->mode = ImageMode::Sliced;
    Image* knob = CreatePiece("Handle", track)->AddComponent<Image>();
    knob->SetSprite("ui/bar-fill");
    knob->mode = ImageMode::Sliced;
    knob->GetRectangle()->Fill();
    auto* bar = track->AddComponent<Scrollbar>();
    bar->view = view;
    bar->handle = knob->GetRectangle();
    if (view->HasOwnContent()) view->content->node->Parent()->rectangle->SetOffsets({}, {-width - gap, 0});
}
