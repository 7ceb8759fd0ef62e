// Something to press. It darkens under the finger, and even more while it can't be used.
#pragma once
#include "engine/draw/Sprite.h"
#include "engine/ui/TouchArea.h"

class Button : public TouchArea {
public:
    Signal<> clicked;

    bool interactable = true;  // if false it still takes touches, but nothing happens
    const Sprite *pressedSprite = nullptr, *disabledSprite = nullptr;  // shown instead in these states
    std::vector<Ref<Rectangle>> shadedToo;                             // pieces elsewhere that darken with it

    bool IsPressed() const { return pressed; }

    void Awake() override;
    void LateUpdate() override;
    void OnDisable() override;

private:
    void ShowState();
    bool pressed = false;
};
