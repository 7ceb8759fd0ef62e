// The bot that talks a new player through the tutorial.
#pragma once
#include <string>

#include "engine/scene/Component.h"

class TutorialBotInfoUI : public Component {
public:
    static TutorialBotInfoUI* Init();  // a new one on the scene's canvas; null without its layout
    void Activate(const std::string& text, int progress, bool useNormalHighlightTextColor);
};
