// A remark of the guide, beside the screen that it is about.
#pragma once
#include "engine/scene/Node.h"

class BotPopupUI : public Component {
public:
    void Show(Vector2 localScale, Vector2 localPos, const std::string& textToShow);
    void Hide() { node->SetActive(false); }
};
