#include "engine/ui/Label.h"

#include <algorithm>

void Label::SetText(std::string newText) {
    if (newText != text.Text()) text.SetText(std::move(newText));
}
void Label::SetStyle(const TextStyle& newStyle) {
    if (newStyle != text.Style()) text.SetStyle(newStyle);
}
void Label::SetFontSize(float size) {
    TextStyle changed = text.Style();
    changed.size = size;
    SetStyle(changed);
}

void Label::FitBox() const {
    const Vector2 size = GetRectangle()->Size();
    if (size != text.Box()) text.SetBox(size);
}

int Label::LineCount() const {
    FitBox();
    return text.LineCount();
}

// The text's coordinates start at its box's lower left corner, the node's at the pivot.
int Label::CharacterAt(Vector2 screenPoint) const {
    FitBox();
    const Rect box = GetRectangle()->Box();
    return text.CharacterAt(GetRectangle()->FromScreen(screenPoint) - Vector2{box.x, box.y});
}
Rect Label::Caret(int character) const {
    FitBox();
    const Rect box = GetRectangle()->Box(), caret = text.Caret(character);
    return {caret.x + box.x, caret.y + box.y, caret.width, caret.height};
}
Rect Label::Letters() const {
    FitBox();
    const Rect box = GetRectangle()->Box(), letters = text.Bounds();
    return {letters.x + box.x, letters.y + box.y, letters.width, letters.height};
}

void Label::Draw(DrawList& list, const Paint& paint) {
    FitBox();
    const Rect box = GetRectangle()->Box();
    Affine place = node->ToScene();
    const Vector2 corner = place.Point({box.x, box.y});
    place.x = corner.x;
    place.y = corner.y;
    text.Draw(list, place, paint.key, color * paint.tint, paint.clip);
}

Vector2 Label::PreferredSize(float width) const { return text.PreferredSize(width); }
