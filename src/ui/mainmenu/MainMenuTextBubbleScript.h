// A hint beside a field of a form.
#pragma once
#include <string>

#include "base/Vectors.h"
#include "engine/scene/Component.h"

class MainMenuTextBubbleScript : public Component {
public:
    void Setup(const std::string& text, Vector2 position);
};
