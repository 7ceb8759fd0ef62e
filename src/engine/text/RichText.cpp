#include "engine/text/RichText.h"

#include "base/Text.h"
#include "engine/draw/OptionalSprite.h"
#include "engine/scene/Clock.h"
#include "engine/text/Glyphs.h"
#include "engine/text/TextTags.h"

// How a text is drawn: its tags are parsed and its letters shaped (once for each text and style), lines are broken and
// placed (once for each box), and the pictures of the letters are looked up (once for each size on the screen).
namespace {
constexpr float fontPixels = 16;        // of a letter's square in the fonts' own grid
constexpr float above = 14, below = 4;  // the line's top and bottom from its baseline, in font pixels
constexpr float middle = 5;             // of a capital letter
static_assert((above + below) / fontPixels == RichText::lineDistance && (above - below) / 2 == middle);

struct Letter {
    Glyphs::Shaped shape;
    std::uint32_t format = 0;
    int picture = -1;  // a picture in the text instead of a letter
    int level = 0;     // 0: left to right; 1: right to left; 2: numbers within that
    bool isSpace = false, isLineEnd = false;
    bool mayBreakAfter = false;
};

struct Line {
    int first = 0, end = 0;  // letters
    float width = 0;         // without trailing blanks
    float indent = 0;
    float ascent = 0, descent = 0, height = 0;
    float left = 0, foot = 0;  // the start of its baseline, from the box's upper left corner, downward
    int firstPlaced = 0, endPlaced = 0;
    bool isCut = false;  // ends in three dots
};

struct Placed {
    int letter = 0;
    float left = 0;  // where its own width begins
    Vector2 place;
    const Glyphs::Letter* picture = nullptr;
    const Glyphs::Letter* outline = nullptr;
};

bool IsWide(char32_t c) {  // Chinese, Japanese and Korean text may end a line after every character
    return (c >= 0x2E80 && c <= 0x9FFF) || (c >= 0xAC00 && c <= 0xD7AF) || (c >= 0xF900 && c <= 0xFAFF) ||
           (c >= 0xFF00 && c <= 0xFF60) || (c >= 0x20000 && c <= 0x3FFFF);
}
bool MayBeginLine(char32_t c) {
    return std::u32string_view(U"，。、！？：；）」』】》").find(c) == std::u32string_view::npos;
}
bool IsRightToLeft(char32_t c) {
    return (c >= 0x590 && c <= 0x8FF) || (c >= 0xFB1D && c <= 0xFDFF) || (c >= 0xFE70 && c <= 0xFEFC);
}
bool IsLetterOrDigit(char32_t c) { return (c | 32) - U'a' < 26 || c - U'0' < 10 || (c >= 0xC0 && c < 0x590); }

// A tint colours the letters. But a dark one, for paper, would hide words that have their own colour: these keep it,
// and are only darkened.
Color Inked(Color own, Color usual, Color tint) {
    constexpr float dark = 0.4f;
    const auto brightness = [](Color color) { return 0.21f * color.r + 0.72f * color.g + 0.07f * color.b; };
    if (own == usual || brightness(tint) > dark) return own * tint;
    const float share = dark / std::max(dark, brightness(own));
    return {own.r * share, own.g * share, own.b * share, own.a * tint.a};
}
}  // namespace

struct RichText::Layout {
    struct Brush;
    TaggedText tagged;
    std::vector<Letter> letters;  // in reading order, followed by the three dots if the text is cut
    int count = 0;                // without the dots
    float scale = 1;              // of all sizes, if the text has shrunk to fit its box

    bool isPlaced = false;
    std::vector<Line> lines;
    std::vector<Placed> placed;  // from left to right, line by line

    struct Measured {
        float width = -1;
        Vector2 size;
    };
    Measured measured[2];  // layouts ask for the same widths again and again
    int nextMeasured = 0;

    float density = 0;  // screen pixels per unit for which the pictures were looked up
    float lastDensity = 0;
    int generation = 0;

    const TextFormat& FormatOf(const Letter& letter) const { return tagged.formats[letter.format]; }
    float SizeOf(const Letter& letter) const { return FormatOf(letter).size * scale; }

    // --- Shaping
    void Shape() {
        const std::u32string& text = tagged.characters;
        const std::vector<int> levels = Levels(text);
        int picture = 0;
        std::vector<Glyphs::Shaped> shapes;
        for (std::size_t first = 0; first < text.size();) {
            const std::uint32_t format = tagged.formatOf[first];
            if (text[first] == TaggedText::pictureCharacter && picture < int(tagged.pictures.size())) {
                AddPicture(picture++, first++, format);
                continue;
            }
            if (const int letterPicture = PictureOfLetter(text[first], format); letterPicture >= 0) {
                AddPicture(letterPicture, first++, format);
                continue;
            }
            if (text[first] == '\n') {
                letters.push_back({.shape = {.character = first}, .format = format, .isLineEnd = true});
                first++;
                continue;
            }
            const int font = Glyphs::FontOf(text[first]);
            std::size_t end = first + 1;
            while (end < text.size() && tagged.formatOf[end] == format && levels[end] == levels[first] &&
                   text[end] != '\n' && text[end] != TaggedText::pictureCharacter &&
                   (Glyphs::IsJoining(text[end]) || Glyphs::FontOf(text[end]) == font))
                end++;
            shapes.clear();
            Glyphs::Shape(font, text, first, end - first, levels[first] == 1, shapes);
            if (levels[first] == 1) std::reverse(shapes.begin(), shapes.end());
            for (std::size_t i = 0; i < shapes.size(); i++) {
                const bool isMark = i > 0 && shapes[i].character == shapes[i - 1].character;
                if (isMark && shapes[i].glyph == 0) continue;  // the font lacks the mark: it would look like a zero
                letters.push_back({.shape = shapes[i], .format = format, .level = levels[first]});
            }
            first = end;
        }
        MarkBreaks(text);
        count = int(letters.size());
    }

    void AddPicture(int picture, std::size_t character, std::uint32_t format) {
        const auto& frames = tagged.pictures[std::size_t(picture)].frames;
        const Sprite* first = frames.empty() ? nullptr : frames.front();
        letters.push_back({.shape = {.character = character, .advance = first ? first->size.x + 1 : fontPixels},
                           .format = format,
                           .picture = picture,
                           .mayBreakAfter = true});
    }

    // A picture font has a picture for each letter. -1 if there is none.
    int PictureOfLetter(char32_t character, std::uint32_t format) {
        const std::string& font = tagged.formats[format].pictureFont;
        if (font.empty()) return -1;
        std::string name = font + "/";
        AppendCharacter(name, character);
        const Sprite* sprite = Sprites::FindOptional(name);
        if (!sprite) return -1;
        tagged.pictures.push_back({{sprite}, 0, true});
        return int(tagged.pictures.size()) - 1;
    }

    // The direction of each character, as in Letter::level. Characters without one follow their neighbours.
    static std::vector<int> Levels(const std::u32string& text) {
        std::vector<int> levels(text.size(), 0);
        if (std::none_of(text.begin(), text.end(), IsRightToLeft)) return levels;
        for (std::size_t i = 0, neutral = 0; i < text.size(); i++) {
            const bool isDigit = text[i] - U'0' < 10;
            if (!IsRightToLeft(text[i]) && !IsLetterOrDigit(text[i]) && !IsWide(text[i])) continue;
            const bool inside = neutral > 0 && levels[neutral - 1] > 0;  // after right-to-left text
            levels[i] = IsRightToLeft(text[i]) ? 1 : isDigit && inside ? 2 : 0;
            if (levels[i] > 0 && inside) std::fill(levels.begin() + long(neutral), levels.begin() + long(i), 1);
            neutral = i + 1;
        }
        return levels;
    }

    void MarkBreaks(const std::u32string& text) {
        for (std::size_t i = 0; i < letters.size(); i++) {
            Letter& letter = letters[i];
            if (letter.isLineEnd) continue;
            const char32_t character = text[letter.shape.character];
            letter.isSpace = character == ' ' || character == '\t' || character == 0x3000;
            const bool joined = i + 1 < letters.size() && letters[i + 1].shape.character == letter.shape.character;
            if (joined || FormatOf(letter).together) continue;
            if (i + 1 < letters.size() && !MayBeginLine(text[letters[i + 1].shape.character])) continue;
            letter.mayBreakAfter |= letter.isSpace || IsWide(character) || character == 0x200B ||
                                    (character == '-' && i > 0 && !letters[i - 1].isSpace);
        }
    }

    // --- Lines
    // Whole units keep the gaps between equal letters equal.
    float Advance(const Letter& letter) const {
        const float size = SizeOf(letter);
        const TextFormat& format = FormatOf(letter);
        const float advance = (letter.shape.advance + (format.bold && letter.picture < 0 ? 1 : 0)) * size / fontPixels;
        return (size >= 12 ? std::floor(advance + 0.5f) : advance) + format.characterSpacing * scale;
    }

    float RightOf(const Line& line) const {
        if (line.firstPlaced == line.endPlaced) return line.left + line.indent;
        const Placed& last = placed[std::size_t(line.endPlaced - 1)];
        return last.left + Advance(letters[std::size_t(last.letter)]);
    }

    std::vector<Line> BreakLines(float width, const TextStyle& style) const {
        std::vector<Line> found;
        int first = 0;
        for (bool goesOn = true; goesOn;) {
            Line line{.first = first, .end = first};
            if (first < count) {
                const TextFormat& format = FormatOf(letters[std::size_t(first)]);
                line.indent = format.lineIndent * scale + format.lineIndentShare * width;
            }
            float reached = line.indent;
            int lastBreak = first;
            for (; line.end < count; line.end++) {
                const Letter& letter = letters[std::size_t(line.end)];
                if (letter.isLineEnd) break;
                reached += Advance(letter);
                if (style.wrap && width > 0 && !letter.isSpace && reached > width + 0.01f && line.end > first) {
                    if (lastBreak > first) line.end = lastBreak;
                    break;
                }
                if (letter.mayBreakAfter) lastBreak = line.end + 1;
            }
            Measure(line, style);
            found.push_back(line);
            goesOn = line.end < count;  // after a line end there is another line, if only an empty one
            first = line.end + (goesOn && letters[std::size_t(line.end)].isLineEnd ? 1 : 0);
        }
        return found;
    }

    void Measure(Line& line, const TextStyle& style) const {
        int end = line.end;
        while (end > line.first && letters[std::size_t(end - 1)].isSpace) end--;
        line.width = line.indent;
        float lineHeight = 0;
        const auto takeSize = [&](const TextFormat& format, float size) {
            line.ascent = std::max(line.ascent, above * size / fontPixels);
            line.descent = std::max(line.descent, below * size / fontPixels);
            lineHeight = format.lineHeight * scale;
        };
        for (int i = line.first; i < line.end; i++) {
            const Letter& letter = letters[std::size_t(i)];
            if (i < end) line.width += Advance(letter);
            takeSize(FormatOf(letter), SizeOf(letter));
        }
        if (line.first == line.end) {  // an empty line is as high as its neighbours
            const int near = std::min(line.first, count - 1);
            if (near >= 0)
                takeSize(FormatOf(letters[std::size_t(near)]), SizeOf(letters[std::size_t(near)]));
            else
                takeSize({}, style.size * scale);
        }
        line.height = (lineHeight > 0 ? lineHeight : line.ascent + line.descent);
    }

    static Vector2 SizeOfLines(const std::vector<Line>& lines, const TextStyle& style) {
        Vector2 size;
        for (std::size_t i = 0; i < lines.size(); i++) {
            size.x = std::max(size.x, lines[i].width);
            size.y += i + 1 < lines.size() ? lines[i].height : lines[i].ascent + lines[i].descent;
        }
        return {size.x + style.left + style.right, size.y + style.top + style.bottom};
    }

    // Puts the lines into the box.
    void Place(const TextStyle& style, Vector2 box) {
        isPlaced = true;
        density = 0;
        const float width = std::max(0.0f, box.x - style.left - style.right);
        const float height = std::max(0.0f, box.y - style.top - style.bottom);
        scale = 1;
        letters.resize(std::size_t(count));
        lines = BreakLines(width, style);
        const auto fits = [&] {
            const Vector2 size = SizeOfLines(lines, style);
            return size.x <= box.x + 0.5f && size.y <= box.y + 0.5f;
        };
        if (style.smallestSize > 0 && box.x > 0)
            for (float size = style.size - 1; size >= style.smallestSize && !fits(); size--) {
                scale = size / style.size;
                lines = BreakLines(width, style);
            }
        if (style.overflow == TextOverflow::Ellipsis && box.x > 0) Shorten(width, height);

        const float total = SizeOfLines(lines, style).y - style.top - style.bottom;
        float top = style.rows == TextRows::Top      ? 0
                    : style.rows == TextRows::Middle ? std::floor((height - total) / 2 + 0.5f)
                                                     : height - total;
        placed.clear();
        for (Line& line : lines) {
            const TextAlign align =
                line.first < line.end ? FormatOf(letters[std::size_t(line.first)]).align : style.align;
            const float free = width - line.width;
            line.left = style.left + (align == TextAlign::Left     ? 0
                                      : align == TextAlign::Center ? std::floor(free / 2 + 0.5f)
                                                                   : free);
            line.foot = style.top + top + line.ascent;
            PlaceLine(line, box.y);
            top += line.height;
        }
    }

    // Drops the lines that don't fit, and ends the last one in three dots.
    void Shorten(float width, float height) {
        float reached = 0;
        std::size_t count = 0;
        for (const Line& line : lines) {
            reached += line.height;
            if (count > 0 && reached > height + 0.5f) break;
            count++;
        }
        const bool tooMany = count < lines.size();
        lines.resize(count);
        Line& last = lines.back();
        if (!tooMany && last.width <= width + 0.5f) return;
        const std::uint32_t format = count == 0 ? 0 : letters[std::size_t(std::max(last.first, last.end - 1))].format;
        std::vector<Glyphs::Shaped> dots;
        Glyphs::Shape(Glyphs::FontOf(U'.'), U"...", 0, 3, false, dots);
        float dotsWidth = 0;
        for (const Glyphs::Shaped& dot : dots) {
            letters.push_back({.shape = dot, .format = format});
            dotsWidth += Advance(letters.back());
        }
        while (last.end > last.first && (last.width + dotsWidth > width || letters[std::size_t(last.end - 1)].isSpace))
            last.width -= Advance(letters[std::size_t(--last.end)]);
        last.width += dotsWidth;
        last.isCut = true;
    }

    void PlaceLine(Line& line, float boxHeight) {
        const std::size_t begin = placed.size();
        for (int i = line.first; i < line.end; i++) placed.push_back({.letter = i});
        for (int i = count; line.isCut && i < int(letters.size()); i++) placed.push_back({.letter = i});
        const auto levelOf = [&](const Placed& each) { return letters[std::size_t(each.letter)].level; };
        for (int level = 2; level >= 1; level--)  // reverses the runs of each level, the innermost first
            for (std::size_t from = begin; from < placed.size();) {
                std::size_t to = from;
                while (to < placed.size() && levelOf(placed[to]) >= level) to++;
                std::reverse(placed.begin() + long(from), placed.begin() + long(to));
                from = to + 1;
            }
        float x = line.left + line.indent;
        for (std::size_t i = begin; i < placed.size(); i++) {
            const Letter& letter = letters[std::size_t(placed[i].letter)];
            const float size = SizeOf(letter);
            placed[i].left = x;
            placed[i].place = {
                x + letter.shape.x * size / fontPixels,
                boxHeight - line.foot + FormatOf(letter).raised * scale + letter.shape.y * size / fontPixels};
            x += Advance(letter);
        }
        line.firstPlaced = int(begin);
        line.endPlaced = int(placed.size());
    }

    // --- Drawing
    // While a text grows or shrinks, its letters are stretched; once its size has stayed the same for two frames, they
    // are drawn for that size. A text that has only begun to grow, as in a popup, gets letters of the usual size at
    // once: there its unit is one of the interface's, or a hundredth of one in the world.
    void FindPictures(float wanted, float pixelsPerUnit, const TextStyle& style) {
        const float usual = pixelsPerUnit > 10 ? pixelsPerUnit / 100 : pixelsPerUnit;
        const bool changed = generation != Glyphs::Generation() || density == 0;
        const bool isHidden = wanted * style.size < 1;  // nobody can read it yet
        if (!changed && (wanted == density || wanted != lastDensity || isHidden)) {
            lastDensity = wanted;
            return;
        }
        density = isHidden || (wanted != lastDensity && wanted < usual / 4) ? usual : wanted;
        lastDensity = wanted;
        generation = Glyphs::Generation();
        for (Placed& each : placed) {
            const Letter& letter = letters[std::size_t(each.letter)];
            if (letter.picture >= 0 || letter.isSpace) continue;
            const TextFormat& format = FormatOf(letter);
            Glyphs::Look look{.glyph = letter.shape.glyph,
                              .pixels = std::uint16_t(std::clamp(SizeOf(letter) * density + 0.5f, 1.0f, 400.0f)),
                              .font = std::uint8_t(letter.shape.font),
                              .bold = format.bold,
                              .italic = format.italic};
            each.picture = &Glyphs::Find(look);
            look.outline = true;
            each.outline = style.outline.a > 0 ? &Glyphs::Find(look) : nullptr;
        }
    }
};

RichText::RichText() = default;
RichText::RichText(const RichText& other) : text(other.text), style(other.style), box(other.box), shown(other.shown) {}
RichText::RichText(RichText&&) noexcept = default;
RichText& RichText::operator=(const RichText& other) { return *this = RichText(other); }
RichText& RichText::operator=(RichText&&) noexcept = default;
RichText::~RichText() = default;

void RichText::SetText(std::string newText) {
    if (newText == text) return;
    text = std::move(newText);
    layout.reset();
}
void RichText::SetStyle(const TextStyle& newStyle) {
    if (newStyle == style) return;
    style = newStyle;
    layout.reset();
}
void RichText::SetBox(Vector2 size) {
    if (size == box) return;
    box = size;
    if (layout) layout->isPlaced = false;
}

RichText::Layout& RichText::Shaped() const {
    if (!layout) {
        layout = std::make_unique<Layout>();
        layout->tagged = ReadTags(text, style);
        layout->Shape();
    }
    return *layout;
}
RichText::Layout& RichText::LaidOut() const {
    Layout& shaped = Shaped();
    if (!shaped.isPlaced) shaped.Place(style, box);
    return shaped;
}

Vector2 RichText::PreferredSize(float width) const {
    Layout& shaped = Shaped();
    for (const Layout::Measured& each : shaped.measured)
        if (each.width == width) return each.size;
    Layout::Measured& measured = shaped.measured[shaped.nextMeasured++ % 2];
    const float scale = std::exchange(shaped.scale, 1.0f);
    const float inside = width > 0 ? std::max(1.0f, width - style.left - style.right) : 0;
    measured = {width, Layout::SizeOfLines(shaped.BreakLines(inside, style), style)};
    shaped.scale = scale;
    return measured.size;
}

Rect RichText::Bounds() const {
    const Layout& laidOut = LaidOut();
    float left = INFINITY, right = -INFINITY, top = -INFINITY, bottom = INFINITY;
    for (const Line& line : laidOut.lines) {
        left = std::min(left, line.left);
        right = std::max(right, line.left + line.width);
        top = std::max(top, box.y - line.foot + line.ascent);
        bottom = std::min(bottom, box.y - line.foot - line.descent);
    }
    return {left, bottom, right - left, top - bottom};
}

int RichText::CharacterCount() const { return int(Shaped().tagged.characters.size()); }
int RichText::LineCount() const { return int(LaidOut().lines.size()); }

int RichText::CharacterAt(Vector2 point) const {
    const Layout& laidOut = LaidOut();
    for (const Line& line : laidOut.lines) {
        if (point.y < box.y - line.foot - line.descent && &line != &laidOut.lines.back()) continue;
        for (int i = line.firstPlaced; i < line.endPlaced; i++) {
            const Placed& each = laidOut.placed[std::size_t(i)];
            const Letter& letter = laidOut.letters[std::size_t(each.letter)];
            if (point.x < each.left + laidOut.Advance(letter) / 2) return int(letter.shape.character);
        }
        if (line.end < laidOut.count) {
            const Letter& next = laidOut.letters[std::size_t(line.end)];
            return int(next.shape.character) - (next.isLineEnd ? 0 : 1);  // before the blank at a broken line's end
        }
        break;
    }
    return CharacterCount();
}

Rect RichText::Caret(int character) const {
    const Layout& laidOut = LaidOut();
    for (const Line& line : laidOut.lines) {
        const float bottom = box.y - line.foot - line.descent, height = line.ascent + line.descent;
        const Placed* nearest = nullptr;  // the first letter from there on, in reading order
        for (int i = line.firstPlaced; i < line.endPlaced; i++) {
            const Placed& each = laidOut.placed[std::size_t(i)];
            const Letter& letter = laidOut.letters[std::size_t(each.letter)];
            if (int(letter.shape.character) >= character && (!nearest || each.letter < nearest->letter))
                nearest = &each;
        }
        if (nearest) {
            const Letter& letter = laidOut.letters[std::size_t(nearest->letter)];
            return {nearest->left + (letter.level == 1 ? laidOut.Advance(letter) : 0), bottom, 0, height};
        }
        const bool endsHere = line.end < laidOut.count && laidOut.letters[std::size_t(line.end)].isLineEnd &&
                              int(laidOut.letters[std::size_t(line.end)].shape.character) >= character;
        if (!endsHere && &line != &laidOut.lines.back()) continue;
        return {laidOut.RightOf(line), bottom, 0, height};
    }
    return {};
}

// --- Drawing

// Draws single letters of a text.
struct RichText::Layout::Brush {
    const Layout& text;
    const TextStyle& style;
    DrawList& list;
    const Affine& place;
    SortKey key;
    Color tint;
    int clip;
    bool isSharp;  // the pictures have the size that letters have on the screen

    void Outline(const Letter& letter, const Placed& at) const {
        if (at.outline)
            Draw(*at.outline, at.place,
                 style.outline.WithAlpha(style.outline.a * tint.a * text.FormatOf(letter).color.a));
    }
    void Ink(const Letter& letter, const Placed& at) const {
        const Color color = Inked(text.FormatOf(letter).color, style.color, tint);
        if (at.picture) Draw(*at.picture, at.place, color);
        if (letter.picture >= 0) Draw(text.tagged.pictures[std::size_t(letter.picture)], letter, at.place, color);
    }

private:
    void Draw(const Glyphs::Letter& picture, Vector2 at, Color color) const {
        if (picture.part.width == 0) return;
        Quad quad{.part = picture.part, .page = picture.page, .tint = color, .clip = clip};
        if (isSharp) {  // on whole pixels of the screen
            const Vector2 pixel = list.ToPixels(place.Point(at));
            quad.corner =
                list.FromPixels(Vector2{std::floor(pixel.x + 0.5f), std::floor(pixel.y + 0.5f)} + picture.corner);
            quad.right = {picture.part.width / list.pixelsPerUnit, 0};
            quad.up = {0, picture.part.height / list.pixelsPerUnit};
        } else {
            quad.corner = place.Point(at + picture.corner / text.density);
            quad.right = place.Direction({picture.part.width / text.density, 0});
            quad.up = place.Direction({0, picture.part.height / text.density});
        }
        list.Add(quad, key);
    }

    void Draw(const TextPicture& picture, const Letter& letter, Vector2 at, Color color) const {
        if (picture.frames.empty()) return;
        const auto frame = std::size_t(Clock::unscaledTime * picture.framesPerSecond) % picture.frames.size();
        const Sprite* sprite = picture.frames[frame];
        if (!sprite) return;
        const float pixel = text.SizeOf(letter) / fontPixels;  // the picture's pixels are as large as the font's
        const Vector2 corner = at + Vector2{0, middle * pixel - sprite->size.y * pixel / 2};
        list.Add({.corner = place.Point(corner),
                  .right = place.Direction({sprite->size.x * pixel, 0}),
                  .up = place.Direction({0, sprite->size.y * pixel}),
                  .part = sprite->place,
                  .page = sprite->page,
                  .tint = picture.isLetter ? color : Color::white.WithAlpha(color.a),
                  .clip = clip},
                 key);
    }
};

void RichText::Draw(DrawList& list, const Affine& place, SortKey key, Color tint, int clip) const {
    Layout& laidOut = LaidOut();
    const float scale = Vector2{place.xx, place.xy}.Length(), wanted = scale * list.pixelsPerUnit;
    if (scale <= 0 || tint.a <= 0) return;
    laidOut.FindPictures(wanted, list.pixelsPerUnit, style);
    const bool isUpright = place.xy == 0 && place.yx == 0 && place.xx > 0 && std::abs(place.xx - place.yy) < 1e-4f;
    const bool isSharp = isUpright && wanted == laidOut.density;
    const Layout::Brush brush{laidOut, style, list, place, key, tint, clip, isSharp};

    const auto drawEach = [&](void (Layout::Brush::*draw)(const Letter&, const Placed&) const) {
        for (const Placed& each : laidOut.placed)
            if (const Letter& letter = laidOut.letters[std::size_t(each.letter)];
                shown < 0 || int(letter.shape.character) < shown)
                (brush.*draw)(letter, each);
    };
    if (style.outline.a > 0) drawEach(&Layout::Brush::Outline);  // first, or each would cover the letter before it
    drawEach(&Layout::Brush::Ink);
}
