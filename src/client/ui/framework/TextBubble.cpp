#include "client/ui/framework/TextBubble.h"

#include <algorithm>
#include <cmath>

#include "client/ui/framework/BaseMenuUI.h"
#include "client/ui/framework/FloatingUIElementUtility.h"
#include "client/ui/sprites/UISpriteStorage.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"

TextBubble::TextBubble(Rectangle* parent, float animationSpeed, std::optional<Vector2> customScale)
    : SimpleBubble(parent, animationSpeed, customScale),
      label(BaseMenuUI::FindComponent<Label>(parent->node, "Bubble/BubbleText")) {
    TextStyle style = label->Style();
    style.left = style.right = 40;
    style.top = style.bottom = 24;
    label->SetStyle(style);
    Hide(true);
}

void TextBubble::SetLook(const BubbleLook& look) {
    BaseMenuUI::FindComponent<Image>(bubbleBase->node, "Bubble")->SetSprite(look.bubble);
    BaseMenuUI::FindComponent<Image>(bubbleBase->node, "Arrow")->SetSprite(look.arrow);
    TextStyle style = label->Style();
    style.color = look.text;
    style.bold = look.bold;
    style.italic = look.italic;
    label->SetStyle(style);
}

void TextBubble::ShowText(const std::string& text, std::function<void()> doAfterTween) {
    label->SetText(text);
    Fit();
    Show(false, std::move(doAfterTween));
}

// The panel is drawn about half as large as it is laid out, so that its letters come to whole multiples of their own
// size in screen pixels: then they are sharp.
void TextBubble::Fit() {
    constexpr float sharp = 16, wanted = 0.5f;
    const float scale = bubbleBase->node->Parent()->Scale().x * shownScale.x *
                        FloatingUIElementUtility::GetTextZoomScale(FloatTextTypes::SpeechBubbles);
    const float letters = label->FontSize() * scale;
    const float panel = sharp * std::max(1.0f, std::round(letters * wanted / sharp)) / letters;
    bubble->node->SetLocalScale({panel, panel});
    const float width = std::clamp(label->PreferredSize().x, minWidth, maxWidth);
    bubble->SetSize({width, label->PreferredSize(width).y});
}

void TextBubble::UpdateScaleOnZoom() {
    SimpleBubble::UpdateScaleOnZoom();
    if (tweenState == BubbleTweenState::Showing || tweenState == BubbleTweenState::Shown) Fit();
}

void TextBubble::HideCompleted() {
    SimpleBubble::HideCompleted();
    if (label) label->SetText("");
}
