// Something to press. It looks pressed under the finger, and pale while it cannot be used.
#pragma once
#include "engine/draw/Sprite.h"
#include "engine/ui/TouchArea.h"

class Button : public TouchArea {
public:
    Signal<> clicked;

    bool interactable = true;  // without, it still takes the touch, but nothing happens
    // Instead of the image's own picture; without one, the button's colours change.
    const Sprite *pressedSprite = nullptr, *disabledSprite = nullptr;
    std::vector<Ref<Widget>> tinted;  // others that change their colour with it

    bool IsPressed() const { return pressed; }

    void Awake() override;
    void LateUpdate() override;
    void OnDisable() override;

private:
    void ShowState();
    bool pressed = false;
    int shown = 0;
    const Sprite* ownSprite = nullptr;
};
