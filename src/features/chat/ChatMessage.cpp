#include "features/chat/ChatMessage.h"

#include <algorithm>
#include <sodium.h>
#include <span>

#include "base/Log.h"
#include "base/Text.h"
#include "model/bson/SimpleBSON.h"
#include "model/config/Limits.h"
#include "model/config/rules/Clans.h"
#include "model/config/text/ProfanityFilter.h"
#include "model/config/text/SymbolConverter.h"
#include "model/config/text/ValueNames.h"
#include "model/transport/BrindleTime.h"

ChatMessage ChatMessage::FromBSON(const BSONObject& document) {
    ChatMessage message;
    BSONFields fields = BSONFields::Reading(document);
    message.Fields(fields);
    if (message.time == DateTime::MinValue()) message.time = BrindleTime::Get();
    return message;
}
BSONObject ChatMessage::GetAsBSON() const {
    BSONObject document;
    ChatMessage written = *this;
    BSONFields fields = BSONFields::Writing(document);
    written.Fields(fields);
    return document;
}

// --- Tags

namespace {
constexpr std::string_view emojiPrefix = "<sprite=\"emj\" name=\"";

struct Tag {
    std::size_t from, length;
};
// "I <3 you >:)" has none: they begin with a letter, "/" or "#". Of two that begin before a ">", the first is text.
std::vector<Tag> TagsIn(std::string_view text) {
    std::vector<Tag> tags;
    std::optional<std::size_t> begun;
    for (std::size_t at = 0; at + 1 < text.size(); at++) {
        const char next = text[at + 1];
        if (text[at] == '<' && (next == '/' || next == '#' || std::isalpha(static_cast<unsigned char>(next))))
            begun = at;
        if (begun && next == '>') tags.push_back({*begun, at + 2 - *begun}), begun.reset();
    }
    return tags;
}
}  // namespace

// If there are too many emoji, the last ones are kept.
bool ChatMessage::StripTags(std::string& text) {
    // Nobody can type more, and searching a million tags would take minutes.
    constexpr std::size_t longest = std::size_t(ConfigData::chatCharacterLimit) * ConfigData::emojiTagLength;
    if (text.size() > longest) text.clear();
    for (bool isClean = false; !isClean;) {  // removing a tag may create another: "<<b>i>"
        isClean = true;
        int emoji = 0;
        const std::vector<Tag> tags = TagsIn(text);
        for (auto tag = tags.rbegin(); tag != tags.rend(); ++tag) {
            const std::string_view words = std::string_view(text).substr(tag->from, tag->length);
            const bool isEmoji = words.starts_with(emojiPrefix);
            if (isEmoji && Contains(ToLower(words), "anim")) {
                LogError("StripTags found anim, faulty input");
                text.clear();
                return false;
            }
            if (isEmoji && ++emoji <= ConfigData::maxEmojisPerMessage) continue;
            text.erase(tag->from, tag->length);
            isClean = false;
        }
    }
    text = std::string(Trim(text));
    return !text.empty();
}

std::string ChatMessage::ReadyToSend(std::string typed) {
    if (!StripTags(typed)) return "";
    return ProfanityFilter::Censor(SymbolConverter::ConvertSymbolsToSpriteTags(typed));
}

namespace {
struct Range {
    char32_t first, last;
};
constexpr Range blanks[] = {{0, U' '},        {0x7F, 0xA0},     {0x2000, 0x200A}, {0x2028, 0x2029},  {0x202F, 0x202F},
                            {0x205F, 0x205F}, {0x3000, 0x3000}, {0xFFA0, 0xFFA0}, {0x1D9FF, 0x1D9FF}};
// Joiners, accents and the like: they change the character before them, and show nothing after a blank.
constexpr Range joining[] = {{0xAD, 0xAD},       {0x300, 0x36F},    {0x61C, 0x61C},   {0x17B4, 0x17B5},
                             {0x180B, 0x180E},   {0x200B, 0x200F},  {0x202A, 0x202E}, {0x2060, 0x206F},
                             {0x20D0, 0x20FF},   {0xFE00, 0xFE0F},  {0xFEFF, 0xFEFF}, {0xFFF0, 0xFFF8},
                             {0x1D173, 0x1D17A}, {0xE0000, 0xE0FFF}};

bool IsIn(std::span<const Range> ranges, char32_t character) {
    return std::ranges::any_of(ranges, [&](Range each) { return each.first <= character && character <= each.last; });
}

// Line breaks and long rows of blanks could make the rest of a message pass for somebody else's.
std::string OnOneLine(std::string_view text) {
    std::u32string line;
    bool isAfterBlank = false;
    for (const char32_t each : ToCharacters(text)) {
        const bool isBlank = IsIn(blanks, each);
        if (!isBlank || !isAfterBlank) line += isBlank ? U' ' : each;
        isAfterBlank = isBlank || (isAfterBlank && IsIn(joining, each));
    }
    return FromCharacters(line);
}
}  // namespace

// An emoji's tag may stand for any character, even one that begins another tag.
std::string ChatMessage::ReadyToShow(std::string received) {
    if (!StripTags(received)) return "";
    received = SymbolConverter::ConvertSpriteTagsToSymbols(received);
    return StripTags(received) ? OnOneLine(received) : "";
}

// --- The clan

namespace {
DateTime SinceEpoch(const BSONValue& seconds) {
    return DateTime{DateTime::unixEpochTicks}.AddSeconds(seconds.int32Value());
}
ChatMessage ClanLine(const BSONObject& document, const std::string& clanId, std::string text) {
    return {ChannelTypes::CLAN, document["n"].stringValue(), document["d"].stringValue(), clanId,
            std::move(text),    SinceEpoch(document["e"])};
}
bool HasAll(const BSONObject& document, std::initializer_list<const char*> keys) {
    return std::all_of(keys.begin(), keys.end(), [&](const char* key) { return document.ContainsKey(key); });
}

std::optional<ChatMessage> FromHistoryEntry(const BSONValue& packed, const std::string& clanId) {
    const ByteArray& text = packed.binaryValue();
    ByteArray bytes(text.size());
    std::size_t length = 0;
    if (sodium_base642bin(bytes.data(), bytes.size(), reinterpret_cast<const char*>(text.data()), text.size(), nullptr,
                          &length, nullptr, sodium_base64_VARIANT_ORIGINAL) != 0)
        throw BSONError("not valid base64");
    const BSONObject entry = SimpleBSON::Load({bytes.data(), length});
    const BSONValue* what = entry.Find("m");
    if (what && what->valueType() == BSONValue::ValueType::Array) return ChatMessage::FromClanNews(entry, clanId);
    if (!what || what->valueType() != BSONValue::ValueType::String || !HasAll(entry, {"e", "d", "n"})) return {};
    return ClanLine(entry, clanId, what->stringValue());
}
}  // namespace

std::optional<ChatMessage> ChatMessage::FromClanNews(const BSONObject& document, const std::string& clanId) {
    if (!HasAll(document, {"i", "e", "evt", "m", "d", "n"})) return {};
    const BSONValue& what = document["m"];
    const bool isPlain = what.valueType() == BSONValue::ValueType::String;
    const auto words = isPlain ? std::vector{what.stringValue()} : what.stringListValue();
    if (words.empty()) return {};
    const auto event = isPlain ? ClanEvent::None : ClanEvent(document["evt"].int32Value());
    const std::string text = TextManager::GetClanServerMessageLocalization(event, words);
    ChatMessage news = ClanLine(document, clanId, text.empty() ? "" : "/// " + text);
    news.isClanNews = true;
    return news;
}

std::vector<ChatMessage> ChatMessage::FromClanHistory(const BSONObject& history) {
    std::vector<ChatMessage> messages;
    if (!HasAll(history, {"i", "c"})) return messages;
    const std::string clanId = std::to_string(history["i"].int32Value());
    for (int i = std::clamp(history["c"].int32Value(), 0, history.Count()) - 1; i >= 0; i--) {
        const BSONValue* packed = history.Find("m" + std::to_string(i));
        if (!packed) continue;
        try {
            if (auto message = FromHistoryEntry(*packed, clanId)) messages.push_back(std::move(*message));
        } catch (const BSONError& error) {
            LogWarning("a line of the clan's history can't be read: {}", error.what());
        }
    }
    return messages;
}
