#include "engine/text/TextTags.h"

#include "base/HexColor.h"
#include "base/Numbers.h"
#include "base/TagNames.h"
#include "base/Text.h"
#include "engine/draw/OptionalSprite.h"

namespace {
constexpr std::size_t longestTag = 200;

struct NamedColor {
    std::string_view name;
    Color color;
};
constexpr NamedColor namedColors[] = {
    {"black", Color::FromBytes(0, 0, 0)},      {"blue", Color::FromBytes(0, 0, 255)},
    {"cyan", Color::FromBytes(0, 255, 255)},   {"green", Color::FromBytes(0, 255, 0)},
    {"grey", Color::FromBytes(128, 128, 128)}, {"magenta", Color::FromBytes(255, 0, 255)},
    {"orange", Color::FromBytes(255, 128, 0)}, {"purple", Color::FromBytes(160, 32, 240)},
    {"red", Color::FromBytes(255, 0, 0)},      {"white", Color::FromBytes(255, 255, 255)},
    {"yellow", Color::FromBytes(255, 235, 4)},
};

std::string_view Unquoted(std::string_view text) {
    text = Trim(text);
    if (text.size() >= 2 && text.front() == '"' && text.back() == '"') text = text.substr(1, text.size() - 2);
    return text;
}

// "26", "80%" or "0.1em": units, or relative to `percentOf` or `em`.
std::optional<float> ReadMeasure(std::string_view value, float percentOf, float em) {
    value = Unquoted(value);
    float factor = 1;
    if (value.ends_with('%')) {
        factor = percentOf / 100;
        value.remove_suffix(1);
    } else if (value.ends_with("em") || value.ends_with("px")) {
        factor = value.ends_with("em") ? em : 1;
        value.remove_suffix(2);
    }
    const auto number = ParseFloat(value.starts_with('+') ? value.substr(1) : value);
    if (!number || !std::isfinite(*number) || std::abs(*number) > 10000) return std::nullopt;
    return *number * factor;
}

class TagReader {
public:
    TagReader(std::string_view text, const TextStyle& style) : text(text), style(style) {
        format.size = style.size;
        format.color = style.color;
        format.bold = style.bold;
        format.italic = style.italic;
        format.align = style.align;
    }

    TaggedText Read() {
        for (std::size_t at = 0; at < text.size();) {
            if (style.tags && text[at] == '<') {
                const std::size_t end = text.find('>', at);
                if (end != std::string_view::npos && end - at <= longestTag &&
                    ReadTag(text.substr(at + 1, end - at - 1))) {
                    at = end + 1;
                    continue;
                }
            }
            const char32_t character = NextCharacter(text, at);
            if (character >= ' ' || character == '\n' || character == '\t') Append(character);
        }
        return std::move(result);
    }

private:
    struct Tag {
        TagName name;
        bool (TagReader::*open)(std::string_view value);
        void (*close)(TextFormat& format, const TextFormat& before);
    };
    static std::span<const Tag> Tags();

    // Emoji have only one colour here: a skin tone would be shown next to them as a letter of its own.
    void Append(char32_t character) {
        constexpr char32_t firstTone = 0x1F3FB, lastTone = 0x1F3FF, neverDrawn = 0xFE0F;
        if (character >= firstTone && character <= lastTone) character = neverDrawn;
        if (result.formats.empty() || changed) {
            result.formats.push_back(format);
            changed = false;
        }
        result.characters.push_back(character);
        result.formatOf.push_back(std::uint32_t(result.formats.size() - 1));
    }

    bool ReadTag(std::string_view tag) {
        if (tag.starts_with('/')) return Close(FindTagName(Trim(tag.substr(1))));
        const TagName name = FindTagName(tag);
        if (tag.starts_with('#')) return Open(name, tag);
        const std::size_t nameEnd = tag.find_first_of("= ");
        const bool hasValue = nameEnd != std::string_view::npos && tag[nameEnd] == '=';
        return Open(name, hasValue ? tag.substr(nameEnd + 1) : std::string_view());
    }

    bool Open(TagName name, std::string_view value) {
        for (const Tag& tag : Tags()) {
            if (tag.name != name) continue;
            const TextFormat before = format;
            if (!(this->*tag.open)(value)) return false;
            if (tag.close) opened.emplace_back(&tag, before);
            changed = true;
            return true;
        }
        return false;
    }

    // Tags may end in a different order than they began: each restores only what it has changed.
    bool Close(TagName name) {
        for (const Tag& tag : Tags()) {
            if (!tag.close || tag.name != name) continue;
            for (std::size_t i = opened.size(); i-- > 0;) {
                if (opened[i].first != &tag) continue;
                tag.close(format, opened[i].second);
                opened.erase(opened.begin() + std::ptrdiff_t(i));
                changed = true;
                break;
            }
            return true;
        }
        return false;
    }

    bool OpenColor(std::string_view value) {
        value = Unquoted(value);
        if (value.starts_with('#')) {
            const auto color = ReadHexColor(value.substr(1));
            if (color) format.color = value.size() == 9 ? *color : color->WithAlpha(format.color.a);
            return color.has_value();
        }
        for (const NamedColor& each : namedColors) {
            if (!EqualsIgnoringCase(each.name, value)) continue;
            format.color = each.color.WithAlpha(format.color.a);
            return true;
        }
        return false;
    }
    bool OpenSize(std::string_view value) {
        const auto size = ReadMeasure(value, style.size, style.size);
        if (!size) return false;
        const bool relative = Unquoted(value).starts_with('-') || Unquoted(value).starts_with('+');
        format.size = std::clamp(relative ? style.size + *size : *size, 1.0f, 500.0f);
        return true;
    }
    bool OpenBold(std::string_view) { return format.bold = true; }
    bool OpenItalic(std::string_view) { return format.italic = true; }
    bool OpenTogether(std::string_view) { return format.together = true; }
    bool OpenLink(std::string_view) { return true; }  // links lead nowhere
    bool OpenFont(std::string_view value) {
        value = Trim(value);
        const std::size_t end = value.starts_with('"') ? value.find('"', 1) : value.find(' ');
        format.pictureFont = Unquoted(value.substr(0, end == std::string_view::npos ? end : end + 1));
        return true;
    }
    bool OpenAlign(std::string_view value) {
        value = Unquoted(value);
        format.align = EqualsIgnoringCase(value, "center")  ? TextAlign::Center
                       : EqualsIgnoringCase(value, "right") ? TextAlign::Right
                                                            : TextAlign::Left;
        return true;
    }
    bool OpenLineHeight(std::string_view value) {
        return OpenMeasure(value, format.lineHeight, format.size * RichText::lineDistance, format.size);
    }
    bool OpenLineIndent(std::string_view value) {
        const bool share = Unquoted(value).ends_with('%');
        return OpenMeasure(value, share ? format.lineIndentShare : format.lineIndent, 1, format.size);
    }
    bool OpenCharacterSpacing(std::string_view value) {
        return OpenMeasure(value, format.characterSpacing, format.size, format.size);
    }
    bool OpenRaised(std::string_view value) { return OpenMeasure(value, format.raised, format.size, format.size); }
    bool OpenMeasure(std::string_view value, float& into, float percentOf, float em) {
        const auto measure = ReadMeasure(value, percentOf, em);
        if (measure) into = *measure;
        return measure.has_value();
    }
    bool OpenBreak(std::string_view) {
        Append('\n');
        return true;
    }

    // "SET" name="NAME", or "SET" anim="FIRST_1,FIRST_4,3": frames that differ in their last number.
    bool OpenSprite(std::string_view value) {
        const auto attribute = [&](std::string_view name) -> std::string_view {
            const std::size_t at = value.find(name);
            if (at == std::string_view::npos) return {};
            const std::size_t end = value.find('"', at + name.size());
            return end == std::string_view::npos ? std::string_view()
                                                 : value.substr(at + name.size(), end - at - name.size());
        };
        const std::size_t setEnd = value.find('"', 1);
        if (!value.starts_with('"') || setEnd == std::string_view::npos) return false;
        const std::string set = std::string(value.substr(1, setEnd - 1)) + "/";

        TextPicture picture;
        const auto cells = Split(attribute("anim=\""), ',');
        if (cells.size() == 3) {
            const std::size_t digits = cells[0].find_last_not_of("0123456789") + 1;
            const int first = ParseInt32(cells[0].substr(digits)).value_or(0);
            const int last = digits <= cells[1].size() ? ParseInt32(cells[1].substr(digits)).value_or(first) : first;
            for (int frame = first; frame <= std::min(last, first + 99); frame++)
                picture.frames.push_back(Sprites::Find(set + cells[0].substr(0, digits) + std::to_string(frame)));
            picture.framesPerSecond = ParseFloat(cells[2]).value_or(1);
        } else {
            const std::string name(attribute("name=\""));
            picture.frames.push_back(Sprites::FindOptional(set + name));
            // If there is no picture for an emoji, a font may have its character, whose number is the picture's name.
            if (!picture.frames[0] && AppendNumbered(name)) return true;
        }
        result.pictures.push_back(std::move(picture));
        Append(TaggedText::pictureCharacter);
        return true;
    }

    // "1f600", or "1f1eb-1f1ee" for a flag.
    bool AppendNumbered(const std::string& name) {
        std::u32string characters;
        for (const std::string& part : Split(name, '-')) {
            char* end = nullptr;
            const unsigned long number = std::strtoul(part.c_str(), &end, 16);
            if (part.size() < 4 || *end || number <= ' ' || number > 0x10FFFF) return false;
            characters += char32_t(number);
        }
        for (const char32_t character : characters) Append(character);
        return true;
    }

    std::string_view text;
    const TextStyle& style;
    TextFormat format;
    bool changed = true;
    std::vector<std::pair<const Tag*, TextFormat>> opened;
    TaggedText result;
};

std::span<const TagReader::Tag> TagReader::Tags() {
    static const Tag tags[] = {
        {TagName::Color, &TagReader::OpenColor, [](TextFormat& to, const TextFormat& from) { to.color = from.color; }},
        {TagName::Size, &TagReader::OpenSize, [](TextFormat& to, const TextFormat& from) { to.size = from.size; }},
        {TagName::Bold, &TagReader::OpenBold, [](TextFormat& to, const TextFormat& from) { to.bold = from.bold; }},
        {TagName::Italic, &TagReader::OpenItalic,
         [](TextFormat& to, const TextFormat& from) { to.italic = from.italic; }},
        {TagName::Together, &TagReader::OpenTogether,
         [](TextFormat& to, const TextFormat& from) { to.together = from.together; }},
        {TagName::Link, &TagReader::OpenLink, [](TextFormat&, const TextFormat&) {}},
        {TagName::Font, &TagReader::OpenFont,
         [](TextFormat& to, const TextFormat& from) { to.pictureFont = from.pictureFont; }},
        {TagName::Align, &TagReader::OpenAlign, [](TextFormat& to, const TextFormat& from) { to.align = from.align; }},
        {TagName::LineHeight, &TagReader::OpenLineHeight,
         [](TextFormat& to, const TextFormat& from) { to.lineHeight = from.lineHeight; }},
        {TagName::LineIndent, &TagReader::OpenLineIndent,
         [](TextFormat& to, const TextFormat& from) {
             to.lineIndent = from.lineIndent;
             to.lineIndentShare = from.lineIndentShare;
         }},
        {TagName::CharacterSpacing, &TagReader::OpenCharacterSpacing,
         [](TextFormat& to, const TextFormat& from) { to.characterSpacing = from.characterSpacing; }},
        {TagName::Raised, &TagReader::OpenRaised,
         [](TextFormat& to, const TextFormat& from) { to.raised = from.raised; }},
        {TagName::Sprite, &TagReader::OpenSprite, nullptr},
        {TagName::Break, &TagReader::OpenBreak, nullptr},
    };
    return tags;
}
}  // namespace

TaggedText ReadTags(std::string_view text, const TextStyle& style) { return TagReader(text, style).Read(); }
