#include "engine/ui/Button.h"

#include "engine/ui/Image.h"

void Button::Awake() {
    down.Add(this, [this](const PointerEvent&) { pressed = interactable; });
    up.Add(this, [this](const PointerEvent&) { pressed = false; });
    click.Add(this, [this](const PointerEvent&) {
        if (interactable) clicked.Call();
    });
}

void Button::OnDisable() {
    pressed = false;
    ShowState();
}

void Button::LateUpdate() { ShowState(); }

void Button::ShowState() {
    const Sprite* special = !interactable ? disabledSprite : pressed ? pressedSprite : nullptr;
    const float shade = special ? 1.0f : !interactable ? 0.5f : pressed ? 0.75f : 1.0f;
    if (!node->rectangle) return;
    node->rectangle->shade = shade;
    for (const Ref<Rectangle>& each : shadedToo)
        if (each) each->shade = shade;
    if (auto* image = dynamic_cast<Image*>(node->rectangle->widget)) image->spriteForNow = special;
}
