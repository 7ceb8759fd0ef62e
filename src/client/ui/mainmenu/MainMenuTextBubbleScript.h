// A hint beside a field of a form; its arrow points left at the place that it is given.
#pragma once
#include <string>

#include "engine/ui/Label.h"

class MainMenuTextBubbleScript : public Component {
public:
    void Setup(const std::string& text, Vector2 position);  // in the scene
    void Awake() override;

private:
    Ref<Label> labelText;
};
