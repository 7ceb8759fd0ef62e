#include <gtest/gtest.h>

#include "base/Text.h"
#include "model/config/text/SymbolConverter.h"

using namespace SymbolConverter;

static std::string Tag(const std::string& name) { return "<sprite=\"emj\" name=\"" + name + "\">"; }

TEST(SymbolConverter, SymbolsBecomeTagsAndBackAgain) {
    const std::pair<const char*, std::string> cases[] = {
        {"Hi😀 there", "Hi" + Tag("1f600") + " there"},
        {"⭐⭐", Tag("2b50") + Tag("2b50")},
        {"🇫🇮!", Tag("1f1eb-1f1ee") + "!"},
        {"👍🏽", Tag("1f44d-1f3fd")},
        {"😀🏽", Tag("1f600") + Tag("1f3fd")},  // this face has no skin colours
        {"🇫😀", Tag("1f1eb") + Tag("1f600")},
        {"♡ ● ☆ ä ł 漢", "♡ ● ☆ ä ł 漢"},  // ordinary writing
    };
    for (const auto& [typed, sent] : cases) {
        EXPECT_EQ(ConvertSymbolsToSpriteTags(typed), sent);
        EXPECT_EQ(ConvertSpriteTagsToSymbols(sent), typed);
    }
    EXPECT_EQ(ConvertSymbolsToSpriteTags("❤\uFE0Fx"), Tag("2764") + "x");  // without the invisible variation selector
}

TEST(SymbolConverter, BrokenTagsAreRemoved) {
    const std::pair<std::string, const char*> cases[] = {
        {"a" + Tag("null") + "b", "ab"},
        {"a" + Tag("1F600") + "\u200Bb", "a😀b"},
        {"cut <SPRITE=\"emj\" name=\"", "cut "},
        {"cut <sprite=\"emj\" name=\"1f600", ""},
        {"a" + Tag("d800"), ""},
        {"a" + Tag("110000"), ""},
        {"a" + Tag("fffffffff"), ""},
        {"<b>bold</b> 1 < 2", "<b>bold</b> 1 < 2"},
    };
    for (const auto& [stored, shown] : cases) EXPECT_EQ(ConvertSpriteTagsToSymbols(stored), shown) << stored;
}
