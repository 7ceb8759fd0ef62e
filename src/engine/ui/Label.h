// A text in the interface. For its tags see engine/text/RichText.h.
#pragma once
#include "engine/text/RichText.h"
#include "engine/ui/Widget.h"

class Label : public Widget {
public:
    const std::string& Text() const { return text.Text(); }
    void SetText(std::string newText);
    const TextStyle& Style() const { return text.Style(); }
    void SetStyle(const TextStyle& newStyle);
    float FontSize() const { return text.Style().size; }
    void SetFontSize(float size);

    void ShowFirst(int characters) { text.ShowFirst(characters); }
    void ShowAll() { text.ShowAll(); }

    int CharacterCount() const { return text.CharacterCount(); }
    int LineCount() const;
    int CharacterAt(Vector2 screenPoint) const;
    Rect Caret(int character) const;  // in the node's own units
    Rect Letters() const;             // the area that they cover, in the node's units; may exceed the box

    void Draw(DrawList& list, const Paint& paint) override;
    Vector2 PreferredSize(float width = 0) const override;

private:
    void FitBox() const;
    mutable RichText text;
};
