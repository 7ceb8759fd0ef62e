// The bot that talks a new player through the tutorial, in a strip along the upper edge.
#pragma once
#include <string>

#include "engine/scene/Component.h"
#include "engine/tween/Tween.h"

class TutorialBotInfoUI : public Component {
public:
    static TutorialBotInfoUI* Init();  // a new one above the scene's screens; null without its layout
    // Text in {braces} is coloured, green or red; each "|" is a pause. `progress`: how many marks are lit.
    void Activate(const std::string& text, int progress, bool useNormalHighlightTextColor);
    void Deactivate();
    bool IsTypeWriterOn() const;
    void FullRevealText();

    void Update() override;

private:
    Tween strip;
    float mouth = 0;
};
