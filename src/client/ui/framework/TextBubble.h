// A bubble that takes the size of its text: what players say, what signs tell. Its layout has the label
// "Bubble/BubbleText".
#pragma once
#include <string>

#include "client/ui/framework/OverHeads.h"
#include "client/ui/framework/SimpleBubble.h"

class Label;
struct BubbleLook;

class TextBubble : public SimpleBubble {
public:
    static constexpr float minWidth = 180, maxWidth = 1300;  // of the panel, whose letters are 80 high

    explicit TextBubble(Rectangle* parent, float animationSpeed, std::optional<Vector2> customScale = {});
    void SetLook(const BubbleLook& look);  // of panel, arrow and letters
    void ShowText(const std::string& text, std::function<void()> doAfterTween = {});
    void SetLocalPos(Vector2 position) override;  // in every frame; the panel finds room nearby
    float overFeet = 0;  // how far the speaker's feet are below that, on the screen: the panel may go there instead

protected:
    void UpdateScaleOnZoom() override;
    void HideCompleted() override;

private:
    float FullScale() const;  // on the screen, once it has popped up
    void Fit();
    Ref<Label> label;
    Ref<Rectangle> arrow;
    Hanging hanging{Hanging::Kind::Words};
};
