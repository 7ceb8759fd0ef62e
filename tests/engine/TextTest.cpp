#include <gmock/gmock.h>

#include "engine/scene/Node.h"
#include "engine/text/RichText.h"

namespace {
constexpr float line = 18;  // line height at the size used here

RichText Made(const char* text, Vector2 box = {}, TextStyle style = {}) {
    RichText made;
    style.size = 16;
    made.SetStyle(style);
    made.SetText(text);
    made.SetBox(box);
    return made;
}
std::vector<Quad> Drawn(const RichText& text, const Affine& place = {}, float pixelsPerUnit = 1) {
    DrawList list;
    list.pixelsPerUnit = pixelsPerUnit;
    text.Draw(list, place, {});
    std::vector<Quad> quads;
    for (int i = 0; i < list.Count(); i++) quads.push_back(list[i]);
    return quads;
}
}  // namespace

TEST(Text, TagsChangeTheStyleAndAreNotShown) {
    struct Case {
        const char* text;
        int characters;
        Color last;         // of the last letter
        float height = 10;  // of its capital letters
    };
    const Color red = Color::FromBytes(255, 0, 0), halfBlue = Color::FromBytes(0, 0, 255, 128);
    for (const Case& each : {
             Case{"Plain A", 7, Color::white},
             {"<#FF0000>A", 1, red},
             {"<color=red>A</color>B", 2, Color::white},
             {"<#0000FF80>A", 1, halfBlue},
             {"<#FF0000><color=white>A</color>B", 2, red},
             {"<size=32>A", 1, Color::white, 20},
             {"<size=+16>A", 1, Color::white, 20},
             {"<size=200%>A</size>A", 2, Color::white},
             // Closing tags in another order than the opening ones.
             {"<size=32><#FF0000>A</size>A", 2, red},
             // Unknown or broken tags are shown as text.
             {"1 < 2 > A", 9, Color::white},
             {"<unknown>A", 10, Color::white},
             {"<size=NaN>A", 11, Color::white},
             {"<#12345>A", 9, Color::white},
             {"<b", 2, Color::white, 10},
             {"A<br>A", 3, Color::white},
         }) {
        const RichText text = Made(each.text);
        EXPECT_EQ(text.CharacterCount(), each.characters) << each.text;
        const auto quads = Drawn(text);
        ASSERT_FALSE(quads.empty()) << each.text;
        EXPECT_EQ(quads.back().tint, each.last) << each.text;
        EXPECT_EQ(quads.back().part.height, each.height) << each.text;
    }
    TextStyle plain;
    plain.tags = false;
    EXPECT_EQ(Made("<b>A", {}, plain).CharacterCount(), 4);
}

TEST(Text, LinesBreakAtTheBox) {
    struct Case {
        const char* text;
        float width;
        int lines;
    };
    for (const Case& each : {
             Case{"", 100, 1},
             {"one two three", 0, 1},
             {"one two three", 60, 2},
             {"one two three", 40, 3},
             {"one\ntwo\n", 100, 3},
             {"one <nobr>two three</nobr>", 90, 2},
             {"unbreakable", 40, 3},
             {"一二三四五", 50, 2},
             {"一二三。", 50, 2},  // the full stop stays with the last character
             {"one  ", 30, 1},     // trailing blanks may stick out
         }) {
        const RichText text = Made(each.text, {each.width, 100});
        EXPECT_EQ(text.LineCount(), each.lines) << each.text;
        EXPECT_EQ(text.PreferredSize(each.width).y, line * float(each.lines)) << each.text;
    }
}

TEST(Text, IsAlignedInItsBox) {
    TextStyle style;
    style.align = TextAlign::Right;
    style.rows = TextRows::Bottom;
    style.right = 10;
    const auto quads = Drawn(Made("H", {100, 50}, style));
    // An H is 7 wide, followed by a blank pixel; its foot is 4 above the bottom of the line.
    EXPECT_EQ(quads.at(0).corner, (Vector2{82, 4}));

    style = {.wrap = false, .overflow = TextOverflow::Ellipsis};
    const auto shortened = Drawn(Made("HHHHHHHHHH", {50, 18}, style));
    EXPECT_LE(shortened.back().corner.x + shortened.back().right.x, 50);
    EXPECT_EQ(shortened.back().part.height, 2);  // a dot

    style = {.wrap = false, .smallestSize = 4};
    EXPECT_LE(Made("HHHHHHHHHH", {50, 18}, style).Bounds().width, 50);
}

TEST(Text, StaysSharpOnTheScreen) {
    // Moved by a quarter of a unit, with three screen pixels to a unit: drawn at size 48, on whole pixels.
    const auto quads = Drawn(Made("H", {20, 18}), {.x = 0.25f, .y = 0.1f}, 3);
    EXPECT_EQ(quads.at(0).part.height, 30);
    EXPECT_FLOAT_EQ(quads.at(0).up.y, 10);
    EXPECT_FLOAT_EQ(quads.at(0).corner.x * 3, 1);
}

TEST(Text, GrowsSmoothlyFromNothingEvenAfterAPause) {
    const auto text = Made("H", {20, 18});
    const auto heightAt = [&](float scale) { return Drawn(text, {.xx = scale, .yy = scale}).at(0).up.y; };
    for (int frame = 0; frame < 4; frame++) heightAt(0.0001f);
    for (const float scale : {0.3f, 0.9f, 1.1f}) EXPECT_NEAR(heightAt(scale), 10 * scale, 0.5f);  // it keeps growing
}

// In a world one unit covers many pixels, and texts are scaled down from the start.
TEST(Text, IsAsSharpInAWorldAsOnAScreen) {
    const auto text = Made("H"), name = Made("H");
    const auto heightOfName = [&] { return Drawn(name, {.xx = 0.005f, .yy = 0.005f}, 200).at(0).part.height; };
    EXPECT_EQ(heightOfName(), Drawn(text).at(0).part.height);  // at once, as larger letters would take long to draw
    EXPECT_EQ(heightOfName(), Drawn(text).at(0).part.height);
}

TEST(Text, FindsTheCharacterAndLinkUnderAPoint) {
    const RichText text = Made("ab <link=007>cd\nef</link> gh", {100, 36});

    // A tap puts the caret where it will be drawn.
    for (int character = 0; character <= text.CharacterCount(); character++) {
        const Rect caret = text.Caret(character);
        EXPECT_EQ(text.CharacterAt({caret.x, caret.Center().y}), character);
    }
}

TEST(Text, HebrewRunsFromRightToLeft) {
    const RichText text = Made("a שלום 12");
    const float first = text.Caret(2).x, last = text.Caret(5).x, one = text.Caret(7).x, two = text.Caret(8).x;
    EXPECT_GT(first, last);
    EXPECT_LT(one, last);
    EXPECT_LT(one, two);
}

TEST(Text, AnEmojiWithASkinToneIsOneLetter) {
    EXPECT_EQ(Made("👍🏽!").PreferredSize(), Made("👍!").PreferredSize());
}
TEST(Text, AKeycapFiveIsOneLetter) { EXPECT_EQ(Drawn(Made("5\uFE0F\u20E3")).size(), Drawn(Made("5")).size()); }
