#include "client/ui/framework/TextBubble.h"

#include <algorithm>

#include "base/Numbers.h"
#include "base/Text.h"
#include "client/ui/framework/BaseMenuUI.h"
#include "client/ui/framework/FloatingUIElementUtility.h"
#include "client/ui/sprites/UISpriteStorage.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"

TextBubble::TextBubble(Rectangle* parent, float animationSpeed, std::optional<Vector2> customScale)
    : SimpleBubble(parent, animationSpeed, customScale),
      label(BaseMenuUI::FindComponent<Label>(parent->node, "Bubble/BubbleText")),
      arrow(BaseMenuUI::FindGameObject(parent->node, "Arrow")->rectangle) {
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

// Players choose sizes from 9 to 36, where 36 stands for 100%. The label's own letters are larger.
static std::string AsShares(std::string text) {
    constexpr std::string_view tag = "<size=";
    constexpr int whole = 36;
    for (std::size_t at = text.find(tag); at != std::string::npos; at = text.find(tag, at + 1)) {
        const std::size_t from = at + tag.size(), end = text.find('>', from);
        const auto size = end == std::string::npos ? std::nullopt : ParseInt32(Trim(text.substr(from, end - from)));
        if (!size) continue;
        const std::int64_t share =
            (*size < 0 ? whole + std::int64_t(*size) : *size) * 100 / whole;  // "-10" is 10 less than the whole
        text.replace(from, end - from, std::to_string(std::max<std::int64_t>(share, 1)) + "%");
    }
    return text;
}

void TextBubble::ShowText(const std::string& text, std::function<void()> doAfterTween) {
    label->SetText(AsShares(text));
    Fit();
    hanging.Renew();
    bubbleBase->node->SetSiblingIndex(bubbleBase->node->Parent()->ChildCount() - 1);  // in front of older tails
    Show(false, std::move(doAfterTween));
}

float TextBubble::FullScale() const {
    return bubbleBase->node->Parent()->Scale().x * shownScale.x *
           FloatingUIElementUtility::GetTextZoomScale(FloatTextTypes::SpeechBubbles);
}

// The panel is drawn at about half the size of its layout, such that its letters are a multiple of 16 screen pixels
// high where possible, which keeps them sharp.
void TextBubble::Fit() {
    constexpr float sharp = 16, wanted = 0.5f;
    const float letters = label->FontSize() * FullScale();
    const float panel = sharp * OverHeads::FontPixel(letters * wanted / sharp) / letters;
    bubble->node->SetLocalScale({panel, panel});
    const float width = std::clamp(label->PreferredSize().x, minWidth, maxWidth);
    bubble->SetSize({width, label->PreferredSize(width).y});
}

// The tail stays with the speaker, and grows as the panel moves up.
void TextBubble::SetLocalPos(Vector2 position) {
    constexpr float tail = 24, overlap = 4, corner = 30;
    SimpleBubble::SetLocalPos(position);
    const float scale = FullScale();
    const Vector2 mouth = bubbleBase->node->Position().XY(), size = bubble->Size() * bubble->node->LocalScale().x;
    const float overMouth = (tail - overlap) * scale;
    hanging.Place({mouth.x - size.x / 2 * scale, mouth.y + overMouth, size.x * scale, size.y * scale},
                  overFeet > 0 ? overMouth + overFeet + size.y * scale : 0);
    const Vector2 shift = hanging.Shift() / scale;
    bubble->SetAnchoredPosition({shift.x, tail - overlap + shift.y});
    const float reach = std::max(0.0f, size.x / 2 - corner);
    arrow->SetAnchoredPosition({std::clamp(0.0f, shift.x - reach, shift.x + reach), 0});
    arrow->SetHeight(std::max(0.0f, tail + shift.y));
    bubbleBase->alpha = hanging.IsInSight() ? 1 : 0;
}

void TextBubble::UpdateScaleOnZoom() {
    SimpleBubble::UpdateScaleOnZoom();
    if (IsShown()) Fit();
}

void TextBubble::HideCompleted() {
    SimpleBubble::HideCompleted();
    if (label) label->SetText("");
}
