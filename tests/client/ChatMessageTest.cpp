// What remains of a player's text when it is sent and shown.
#include "base/Text.h"
#include "engine/draw/DrawList.h"
#include "engine/text/RichText.h"
#include "features/chat/ChatMessage.h"
#include "tests/support/Alone.h"

static std::string Emoji(const std::string& name) { return "<sprite=\"emj\" name=\"" + name + "\">"; }

TEST(ChatMessageTest, LeavesTextAndEmoji) {
    std::string eleven, ten;
    for (int i = 0; i < 11; i++) eleven += Emoji(std::to_string(i)), ten += i > 0 ? Emoji(std::to_string(i)) : "";
    const std::pair<std::string, std::string> cases[] = {
        {" <b>two</b> words ", "two words"},
        {"<3 " + Emoji("1f600"), "<3 " + Emoji("1f600")},
        {"<3 <color=#FF0000FF><size=400>big", "<3 big"},
        {"I <3 you >:)", "I <3 you >:)"},
        {"me<br <3 ><b <3 >Ann", "meAnn"},
        {"<<b>i>slanted", "slanted"},
        {"me<br\n><b\n>Ann</b\n>: me, too", "meAnn: me, too"},
        {"<i></i> ", ""},
        {eleven, ten},
        {"hidden " + Emoji("ANIM"), ""},
    };
    for (const auto& [typed, shown] : cases) {
        std::string text = typed;
        EXPECT_EQ(ChatMessage::StripTags(text), !shown.empty()) << typed;
        EXPECT_EQ(text, shown);
    }
}

// Behind a wide gap, the rest of a message could pass for another player's line. Some characters show nothing, alone or
// after a blank. Drawing them all fills the pages for letters, so other tests would lack some.
TEST(ChatMessageTest, DISABLED_NoCharacterMakesAWideGap) {
    constexpr float fontSize = 16;
    const auto widestGap = [](const std::string& message) {
        RichText text;
        text.SetStyle({.size = fontSize, .tags = false});
        text.SetText(ChatMessage::ReadyToShow(message));
        DrawList list;
        text.Draw(list, {}, {});
        float widest = 0;
        for (int i = 1; i < list.Count(); i++)
            widest = std::max(widest, list[i].corner.x - list[i - 1].corner.x - list[i - 1].right.x);
        return widest;
    };
    const auto check = [&](char32_t from, char32_t to) {
        for (char32_t c = from; c <= to; c++) {
            const std::string character = FromCharacters({&c, 1});
            std::string alone, alternating;
            for (int i = 0; i < 12; i++) alone += character, alternating += " " + character;
            EXPECT_LT(std::max(widestGap("I" + alone + "I"), widestGap("I" + alternating + " I")), 2 * fontSize)
                << int(c);
        }
    };
    check(1, 0x33FF), check(0xA000, 0xABFF), check(0xF900, 0xFFFF), check(0x1D100, 0x1DAFF), check(0xE0000, 0xE01FF);
}

TEST(ChatCharacters, MakeNoWideGap) { RunAlone("ChatMessageTest.DISABLED_*"); }

TEST(ChatMessageTest, KeepsTheJoinersOfLettersAndEmoji) {
    for (const char* words :
         {"\u0645\u06CC\u200C\u062E\u0648\u0627\u0647\u0645 \u0628\u0631\u0648\u0645", "e\u0301te\u0301",
          "\U0001F468\u200D\U0001F469\u200D\U0001F467 \u2764\uFE0F", "\u0915\u094D\u200D\u0937"})
        EXPECT_EQ(ChatMessage::ReadyToShow(words), words);
}
