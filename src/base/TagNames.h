// The tags that texts may contain: "<b>loud</b>", "<color=red>", "<#FF0000>". Anything else in angle brackets is text.
#pragma once
#include <array>
#include <string_view>

#include "base/HexColor.h"
#include "base/Text.h"

enum class TagName {
    Color,
    Size,
    Bold,
    Italic,
    Together,
    Link,
    Font,
    Align,
    LineHeight,
    LineIndent,
    CharacterSpacing,
    Raised,
    Sprite,
    Break,
    COUNT
};
inline constexpr std::array<std::string_view, std::size_t(TagName::COUNT)> tagNames{
    "color", "size",        "b",           "i",      "nobr",    "link",   "font",
    "align", "line-height", "line-indent", "cspace", "voffset", "sprite", "br"};

// `tag` is the text between the brackets, without a slash; COUNT if it isn't a tag.
inline TagName FindTagName(std::string_view tag) {
    if (tag.starts_with('#')) return ReadHexColor(tag.substr(1)) ? TagName::Color : TagName::COUNT;
    const std::string_view name = tag.substr(0, tag.find_first_of("= "));  // a tab doesn't end the name
    for (std::size_t i = 0; i < tagNames.size(); i++)
        if (EqualsIgnoringCase(tagNames[i], name)) return TagName(i);
    return TagName::COUNT;
}
