// Reads the tags out of a text: what remains is plain characters, each with its format.
#pragma once
#include <string>
#include <vector>

#include "engine/draw/Sprite.h"
#include "engine/text/RichText.h"

struct TextFormat {
    float size = 0;
    Color color;
    bool bold = false, italic = false;
    bool together = false;  // no line ends inside
    TextAlign align = TextAlign::Left;
    float lineHeight = 0;                       // 0: as the letters ask for
    float lineIndent = 0, lineIndentShare = 0;  // units, and a part of the box's width
    float characterSpacing = 0;                 // added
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
    static constexpr char32_t pictureCharacter = 0xFFFC;  // stands for the next of `pictures`

    std::u32string characters;
    std::vector<std::uint32_t> formatOf;  // each character's
    std::vector<TextFormat> formats;
    std::vector<TextPicture> pictures;
};

TaggedText ReadTags(std::string_view text, const TextStyle& style);
