#include "client/ui/widgets/Progressbar.h"

#include <algorithm>
#include <cmath>

#include "engine/scene/Clock.h"
#include "engine/ui/LayoutFile.h"

namespace {
const LayoutWord bar{"progressbar", [](Node& piece, const Words&) { piece.GetOrAddComponent<Progressbar>(); }};
const LayoutWord cut{"progressbar-cut", [](Node& piece, const Words&) { piece.GetOrAddComponent<ProgressbarCut>(); }};

template <class T>
T* FirstBelow(const Node& node) {
    for (const auto& child : node.Children())
        if (T* found = child->GetComponentInChildren<T>(true)) return found;
    return nullptr;
}
}  // namespace

void Progressbar::SetProgress(float value) {
    currentValue = value;
    if (!barImage) barImage = FirstBelow<Image>(*node);
    if (!barImage) return;
    Rectangle* rectangle = barImage->GetRectangle();
    if (maxWidth < 0) maxWidth = rectangle->Width();
    const float part = std::clamp(value, 0.0f, 1.0f);
    rectangle->SetWidth(maxWidth * part);
    barImage->SetEnabled(part > 0);
}

void Progressbar::Update() {
    SetProgress(currentValue);
    Node* light = barImage ? barImage->node->Find("Light") : nullptr;
    if (!light) return;
    constexpr double speed = 500;
    const float own = light->rectangle->Width();
    light->SetActive(currentValue > 0 && currentValue < 1);
    light->rectangle->SetAnchoredPosition({float(std::fmod(Clock::unscaledTime * speed, maxWidth + own)) - own, 0});
}

void ProgressbarCut::SetProgress(float value) {
    currentValue = value;
    if (!mask) mask = FirstBelow<Rectangle>(*node);
    if (!mask) return;
    if (maxWidth < 0) maxWidth = mask->Width();
    mask->clips = true;
    mask->SetWidth(maxWidth * std::max(0.0f, value));
}
