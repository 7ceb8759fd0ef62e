#include <gtest/gtest.h>

#include "base/Text.h"

TEST(Text, MalformedBytesBecomeReplacementCharacters) {
    EXPECT_EQ(ToValidUtf8("a\xFFz"), "a\uFFFDz");
    EXPECT_EQ(ToValidUtf8("\xE2\x82"), "\uFFFD\uFFFD");            // cut off in the middle
    EXPECT_EQ(ToValidUtf8("\xC0\xAF"), "\uFFFD\uFFFD");            // written longer than necessary
    EXPECT_EQ(ToValidUtf8("\xED\xA0\x80"), "\uFFFD\uFFFD\uFFFD");  // half of a surrogate pair
    EXPECT_EQ(ToValidUtf8("żółw 🐢"), "żółw 🐢");
}

TEST(Text, CaseAndLengthFollowTheLanguages) {
    EXPECT_EQ(ToUpper("źdźbło, åäö, ñandú"), "ŹDŹBŁO, ÅÄÖ, ÑANDÚ");
    EXPECT_EQ(ToLower("ŹDŹBŁO, ÅÄÖ, ÑANDÚ"), "źdźbło, åäö, ñandú");
    EXPECT_EQ(Utf16Length("a🐢"), 3);
}

TEST(Text, PlaceholdersAreFilledOnceAndSurplusOnesLeftEmpty) {
    EXPECT_EQ(FillIn("{0} gave {1} to {0}", {"{1}", "{0}{2}"}), "{1} gave {0}{2} to {1}");
    EXPECT_EQ(FillIn("{0}, {1}{99999999999}.", {"Ann"}), "Ann, .");
    EXPECT_EQ(FillIn("{} {a} {0 {", {"Ann"}), "{} {a} {0 {");
}
