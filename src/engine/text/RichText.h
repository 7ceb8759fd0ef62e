// Text with tags, laid out once and drawn as often as needed:
//
//     label.SetText("<#FFEC70>Gems</color> <sprite=\"emj\" name=\"gem\">");
//     label.SetBox({300, 40});
//     label.Draw(list, node->ToScene(), key, Color{}.WithAlpha(0.5f));
//
// Tags: <#RRGGBB> <#RRGGBBAA> <color=NAME or #..> <size=26> <size=-8> <size=80%> <b> <i> <link=ID>
// <sprite="SET" name="NAME"> <sprite="SET" anim="FIRST,LAST,SPEED"> <font="NAME"> <align=left> <line-height=40>
// <line-indent=5%> <cspace=2> <voffset=0.1em> <nobr> <br>. Each ends with its </tag>, or with the text. What is no tag
// is shown as it stands. The sprite's picture is "SET/NAME"; a font of pictures has its letters under "NAME/x".
#pragma once
#include <memory>
#include <string>
#include <string_view>

#include "engine/draw/DrawList.h"
#include "engine/scene/Node.h"

enum class TextAlign : std::uint8_t { Left, Center, Right };
enum class TextRows : std::uint8_t { Top, Middle, Bottom };
enum class TextOverflow : std::uint8_t { Show, Ellipsis };  // what becomes of lines and letters outside the box

struct TextStyle {
    // The height of the letters' square in the text's own measure, one pixel on a screen. Letters are sharpest at 16
    // screen pixels and its multiples. Capitals are 5/8 as high, lines stand 9/8 apart.
    float size = 24;
    Color color;
    Color outline = Color::clear;  // a border one font pixel wide, unless it is clear
    bool bold = false, italic = false;
    bool tags = true;  // without, every character is shown as it stands: for what players type
    bool wrap = true;
    TextAlign align = TextAlign::Left;
    TextRows rows = TextRows::Top;
    TextOverflow overflow = TextOverflow::Show;
    float left = 0, top = 0, right = 0, bottom = 0;  // margins inside the box
    float smallestSize = 0;                          // above 0, a text too large for its box shrinks down to it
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
    // Lines break at its width and stand in it as the style says; its lower left corner is the text's origin.
    void SetBox(Vector2 size);
    Vector2 Box() const { return box; }

    // Only the first so many characters are drawn; the others keep their places.
    void ShowFirst(int characters) { shown = characters; }
    void ShowAll() { shown = -1; }

    // The size that holds the whole text and the margins, when it may be as wide as `width`; 0 sets no limit.
    Vector2 PreferredSize(float width = 0) const;
    Rect Bounds() const;         // of the letters, inside the box or beyond it
    int CharacterCount() const;  // without tags
    int LineCount() const;

    // These take points in the text's own measure, from the box's lower left corner.
    int CharacterAt(Vector2 point) const;  // before which a tap puts the caret: 0 to CharacterCount()
    Rect Caret(int character) const;       // a place of no width before that character

    void Draw(DrawList& list, const Affine& place, SortKey key, Color tint = {}, int clip = 0) const;

private:
    struct Layout;
    Layout& Shaped() const;   // the letters, in the order of reading
    Layout& LaidOut() const;  // and their places in the box

    std::string text;
    TextStyle style;
    Vector2 box;
    int shown = -1;
    mutable std::unique_ptr<Layout> layout;  // none after a change
};
