// Something to press. It darkens under the finger, and more while it cannot be used.
#pragma once
#include "engine/draw/Sprite.h"
#include "engine/ui/TouchArea.h"

class Button : public TouchArea {
public:
    Signal<> clicked;

    bool interactable = true;  // without, it still takes the touch, but nothing happens
    const Sprite *pressedSprite = nullptr, *disabledSprite = nullptr;  // shown meanwhile instead of its image's own
    std::vector<Ref<Rectangle>> shadedToo;                             // pieces elsewhere that darken with it

    bool IsPressed() const { return pressed; }

    void Awake() override;
    void LateUpdate() override;
    void OnDisable() override;

private:
    void ShowState();
    bool pressed = false;
};
