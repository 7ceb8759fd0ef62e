#include <gtest/gtest.h>

#include "base/TagNames.h"
#include "model/config/text/CleanText.h"

TEST(CleanText, KeepsTextButOnlyHarmlessTags) {
    const std::string cat = "<sprite=\"emj\" name=\"1f431\">";
    const struct {
        TextUse use;
        std::string typed, shown;
    } cases[] = {
        {TextUse::Sign, "  Be nice \n", "Be nice"},
        {TextUse::Sign, "Mind the 🐱", "Mind the " + cat},
        {TextUse::Sign, "I <3 you :>", "I <3 you :>"},
        {TextUse::Sign, "Animals 🐱", "Animals " + cat},
        {TextUse::Sign, "Go to <Ben>", "Go to <Ben>"},
        {TextUse::Sign, "Shop <b> <#FF0000>", "Shop"},
        {TextUse::Sign, "<b>Shop</b>", "<b>Shop</b>"},
        {TextUse::Sign, "<sprite=\"emj\" ANIM=\"0,9,9\"> look", ""},
        {TextUse::Radio, "<sprite=\"emj\" anim=\"0,9,9\"> look", "<sprite=\"emj\" anim=\"0,9,9\"> look"},
        {TextUse::Sign, "a<FONT=\"x\">b</font>c", "ab</font>c"},
        {TextUse::Sign, "a<fo<font>nt=1>b", "ab"},
        {TextUse::Sign, "a <font b", "a <font b"},
        {TextUse::Sign, "a<sup>2</sup>", "a2</sup>"},
        {TextUse::Radio, "a<sup>2</sup>", "a<sup>2</sup>"},
        {TextUse::Sign, "<size=100>a<size=5>b<SIZE= 20 >c", "<size=36>a<size=9>b<size=20>c"},
        {TextUse::Sign, "<size=50%>a<size=+9>b<size=x>c", "abc"},
        {TextUse::Sign, "<si<size=x>ze=400>a", "<size=36>a"},
        {TextUse::Sign, "<line-<size=x>height=1>a", "a"},
        {TextUse::Sign, "<sprite=\"backdrops\" name=\"ForestBackground.4\">a", "a"},
        {TextUse::Sign, "a <size=20", "a <size=20>"},
        {TextUse::Sign, "a <size=", "a <size="},
    };
    for (const auto& [use, typed, shown] : cases) {
        EXPECT_EQ(CleanText(use, typed), shown) << typed;
        EXPECT_EQ(CleanText(use, shown), shown.ends_with("<size=20>") ? "a" : shown) << "cleaned again";
    }
}

TEST(CleanText, TextsThatNobodyCouldTypeAreCleanedBeforeTheyAreShown) {
    EXPECT_EQ(CleanToShow(TextUse::Sign, std::string(1300, 'a')), "");
    EXPECT_EQ(CleanToShow(TextUse::Sign, "<pos=900><size=500>Look"), "<size=36>Look");
    EXPECT_EQ(CleanToShow(TextUse::Radio, "<VOFFSET=900><SIZE=500>Look"), "<size=36>Look");
    EXPECT_EQ(FindTagName("\tsize=500"), TagName::COUNT) << "it would count as text";
    std::string emoji;
    for (int i = 0; i < 100; i++) emoji += "<sprite=\"emj\" name=\"1f600\">";
    EXPECT_EQ(CleanToShow(TextUse::Sign, emoji), emoji);
}
