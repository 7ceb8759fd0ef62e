// Text with tags, laid out once and drawn as often as needed:
//
//     label.SetText("<#FFEC70>Gems</color> <sprite=\"emj\" name=\"gem\">");
//     label.SetBox({300, 40});
//     label.Draw(list, node->ToScene(), key, Color{}.WithAlpha(0.5f));
//
// Tags: <#RRGGBB> <#RRGGBBAA> <color=NAME or #..> <size=26> <size=-8> <size=80%> <b> <i> <link=ID>
// <sprite="SET" name="NAME"> <sprite="SET" anim="FIRST,LAST,SPEED"> <font="NAME"> <align=left> <line-height=40>
// <line-indent=5%> <cspace=2> <voffset=0.1em> <nobr> <br>. Each lasts until its </tag>, or the end of the text.
// Anything that isn't a tag is shown as it is. A sprite shows the picture "SET/NAME"; a picture font has its letters
// under "NAME/x".
#pragma once
#include <memory>
#include <string>
#include <string_view>

#include "engine/draw/DrawList.h"
#include "engine/scene/Node.h"

enum class TextAlign : std::uint8_t { Left, Center, Right };
enum class TextRows : std::uint8_t { Top, Middle, Bottom };
enum class TextOverflow : std::uint8_t { Show, Ellipsis };  // what happens to text outside the box

struct TextStyle {
    // The height of a letter's square in the text's own units, one pixel on the interface. Letters are sharpest at
    // multiples of 16 screen pixels. Capitals are 5/8 as high, and lines 9/8 apart.
    float size = 24;
    Color color;
    Color outline = Color::clear;  // a border one font pixel wide, unless it is clear
    bool bold = false, italic = false;
    bool tags = true;  // false shows every character as it is, for text that players type
    bool wrap = true;
    TextAlign align = TextAlign::Left;
    TextRows rows = TextRows::Top;
    TextOverflow overflow = TextOverflow::Show;
    float left = 0, top = 0, right = 0, bottom = 0;  // margins inside the box
    float smallestSize = 0;                          // if above 0, a text too large for its box shrinks down to it
    constexpr bool operator==(const TextStyle&) const = default;
};

class RichText {
public:
    static constexpr float lineDistance = 1.125f;  // times the letters' size

    RichText();
    RichText(const RichText& other);
    RichText(RichText&&) noexcept;
    RichText& operator=(const RichText& other);
    RichText& operator=(RichText&&) noexcept;
    ~RichText();

    void SetText(std::string text);
    const std::string& Text() const { return text; }
    void SetStyle(const TextStyle& newStyle);
    const TextStyle& Style() const { return style; }
    // Lines break at the box's width, and are aligned in it by the style. Its lower left corner is the text's origin.
    void SetBox(Vector2 size);
    Vector2 Box() const { return box; }

    // Draws only so many characters; the others keep their places.
    void ShowFirst(int characters) { shown = characters; }
    void ShowAll() { shown = -1; }

    // The size that holds the whole text and its margins, at most `width` wide; 0 sets no limit.
    Vector2 PreferredSize(float width = 0) const;
    Rect Bounds() const;         // of the letters, inside the box or beyond it
    int CharacterCount() const;  // without tags
    int LineCount() const;

    // Points here are in the text's own units, from the box's lower left corner.
    int CharacterAt(Vector2 point) const;  // the one before which a tap puts the caret: 0 to CharacterCount()
    Rect Caret(int character) const;       // a rectangle without width before that character

    void Draw(DrawList& list, const Affine& place, SortKey key, Color tint = {}, int clip = 0) const;

private:
    struct Layout;
    Layout& Shaped() const;   // with the letters in reading order
    Layout& LaidOut() const;  // with their places in the box, too

    std::string text;
    TextStyle style;
    Vector2 box;
    int shown = -1;
    mutable std::unique_ptr<Layout> layout;  // null after a change
};
