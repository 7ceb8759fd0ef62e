// A bubble that takes the size of its text: what players say, what signs tell. Its layout has the label
// "Bubble/BubbleText".
#pragma once
#include <string>

#include "client/ui/framework/SimpleBubble.h"

class Label;
struct BubbleLook;

class TextBubble : public SimpleBubble {
public:
    static constexpr float minWidth = 180, maxWidth = 1300;  // of the panel, whose letters are 80 high

    explicit TextBubble(Rectangle* parent, float animationSpeed, std::optional<Vector2> customScale = {});
    void SetLook(const BubbleLook& look);  // of panel, arrow and letters
    void ShowText(const std::string& text, std::function<void()> doAfterTween = {});

protected:
    void UpdateScaleOnZoom() override;
    void HideCompleted() override;

private:
    void Fit();
    Ref<Label> label;
};
