// Parses the tags in a text. The result is plain characters, each with its format.
#pragma once
#include <string>
#include <vector>

#include "engine/draw/Sprite.h"
#include "engine/text/RichText.h"

struct TextFormat {
    float size = 0;
    Color color;
    bool bold = false, italic = false;
    bool together = false;  // no line breaks inside
    TextAlign align = TextAlign::Left;
    float lineHeight = 0;                       // 0: as high as the letters need it
    float lineIndent = 0, lineIndentShare = 0;  // in units, and as a share of the box's width
    float characterSpacing = 0;                 // added to each letter's width
    float raised = 0;
    std::string pictureFont;
    bool operator==(const TextFormat&) const = default;
};

struct TextPicture {
    std::vector<const Sprite*> frames;
    float framesPerSecond = 0;
    bool isLetter = false;  // takes the text's colour
};

struct TaggedText {
    static constexpr char32_t pictureCharacter = 0xFFFC;  // represents the next of `pictures`

    std::u32string characters;
    std::vector<std::uint32_t> formatOf;  // each character's
    std::vector<TextFormat> formats;
    std::vector<TextPicture> pictures;
};

TaggedText ReadTags(std::string_view text, const TextStyle& style);
