#include <gtest/gtest.h>

#include "model/config/Device.h"
#include "model/config/Functions.h"
#include "model/config/text/TextFormats.h"
#include "model/config/text/TextManager.h"

using namespace TextManager;

namespace {
constexpr TimeSpan Span(int days, int hours, int minutes, int seconds) {
    return {days * TimeSpan::ticksPerDay + hours * TimeSpan::ticksPerHour + minutes * TimeSpan::ticksPerMinute +
            seconds * TimeSpan::ticksPerSecond};
}
constexpr auto dirt = BlockType::SoilBlock, brick = BlockType::RedBrick;

struct Texts : testing::Test {
    ~Texts() override { ConfigData::languageSelection = 0; }
    static void Load(int language, const std::vector<std::string>& cells) {
        ConfigData::languageSelection = language;
        InitItemEntries({"1", "Soil", "A", "1", "20", "Red Brick", "EMPTY_LOCALIZATION_KEY", "2"});
        InitLocalizedEntries(cells);
        InitItemDescriptions();
    }
};
}  // namespace

TEST_F(Texts, AreInTheChosenLanguageOrInEnglish) {
    Load(1, {"A", "Hello", "Moi", "", "", "", "", "B", "World", "", "", "", "", "", "C", "Cut off"});
    EXPECT_EQ(Text("A"), "Moi");
    EXPECT_EQ(Text("B"), "World");
    EXPECT_EQ(Text("C"), "Cut off");
    EXPECT_EQ(Text("D"), "D");
    EXPECT_EQ(GetBlockTypeDescription(dirt), "Moi");
    EXPECT_EQ(GetBlockTypeDescription(brick), "");
    EXPECT_EQ(GetBlockTypeName(BlockType::Sand), "TODO");
}

TEST_F(Texts, NumbersOfItemsAreReplacedByTheirNames) {
    Load(0, {"X_SEED", "{0} Seed", "", "", "", "", ""});
    const std::pair<const char*, const char*> cases[] = {
        {"one\\ntwo\\Nthree", "one\ntwo\nthree"},
        {"§1 or §20", "Soil or Red Brick"},                          // "§1" is not taken for the start of "§20"
        {"§33554433", "Soil Seed"},                                  // the item type is in the top byte
        {"§ a §9999999 b §99999999999 c §1§1", " a  b  c SoilSoil"}  // numbers without an item are removed
    };
    for (const auto& [raw, expected] : cases) {
        AddLocalizedEntry("T", raw);
        EXPECT_EQ(Text("T"), expected) << raw;
    }
}

TEST_F(Texts, AreJoinedFromKeys) {
    Load(0, {"A", "Hello", "", "", "", "", "", "DOT", ".", "", "", "", "", "", "B", "World", "", "", "", "", ""});
    EXPECT_EQ(GetLocalizedTextFromMultipleKeys(std::string("A DOT B")), "Hello. World");
    EXPECT_EQ(GetLocalizedTextFromMultipleKeys(std::string("A 5 B")), "Hello 5 World");
    EXPECT_EQ(GetLocalizedTextFromMultipleKeys(std::string("NO DOT B")), ". World");
}

TEST_F(Texts, LoungeNamesFollowTheLanguage) {
    std::string world = "lounge_XX";
    ConfigData::languageSelection = int(LanguageSelection::Polish);
    GetWorldNameByLanguageSelection(world);
    EXPECT_EQ(world, "LOUNGE_PL");
    world = "LOUNGES";
    GetWorldNameByLanguageSelection(world);
    EXPECT_EQ(world, "LOUNGES");
}

TEST(Languages, OfTheDeviceAreRecognisedByTheirWholeCode) {
    using enum LanguageSelection;
    const std::pair<const char*, LanguageSelection> cases[] = {
        {"fi", Finnish}, {"fi_FI", Finnish}, {"fil", English}, {"pl-PL", Polish}, {"", English}};
    for (const auto& [code, language] : cases) EXPECT_EQ(GetLanguageFromSystemLanguage(code), language) << code;
    EXPECT_TRUE(IsSystemLanguageSupported("en_GB"));
    EXPECT_FALSE(IsSystemLanguageSupported("fil_PH"));
}

TEST(TextFormats, FormatTimesNumbersAndOrdinals) {
    EXPECT_EQ(GetTimerStringFromMilliseconds(3'725'000), "62:05.0");
    EXPECT_EQ(GetTimerStringFromMilliseconds(999), "00:00.9");
    EXPECT_EQ(SeparateThousandsWithSpaces(-1'234'567), "-1\u00A0234\u00A0567");
    EXPECT_EQ(SeparateThousandsWithSpaces(1234.5f, true), "1\u00A0234.50");
    EXPECT_EQ(StringHelper::GetRatingsAverageString(4.25f), "4.3");
    EXPECT_EQ(GetNumberAsRomanNumeral(1994), "MCMXCIV");
    EXPECT_EQ(GetNumberAsRomanNumeral(0), "");
    std::string suffixes;
    for (const int number : {0, 1, 2, 3, 4, 11, 12, 13, 21, 111}) suffixes += GetOrderSuffix(number) + " ";
    EXPECT_EQ(suffixes, "th st nd rd th th th th st th ");
}

TEST(TextFormats, TimeSpansShowTheirLargestUnits) {
    InitLocalizedEntries({});  // texts are just their keys
    const std::pair<std::string, std::string> cases[] = {
        {ParseTimespan(Span(1, 0, 0, 0), 2, true, true, true, true), "1d 0h"},
        {ParseTimespan(Span(1, 5, 0, 0), 1, true, true, true, true), "1 DAY"},
        {ParseTimespan(Span(0, 2, 9, 0), 3, true, true, false, true), "2 HOURS"},
        {ParseTimespan(Span(0, 0, 4, 9), 2, false, false, false, true), "4min 9s"},
        {ParseTimespan(Span(0, 0, 0, 45), 1, false, false, true, false), "0 MINUTES"},
        {ParseTimespan(Span(0, 0, 0, 45), 1, false, true, false, false), "0 HOURS"},
        {ParseTimespan(Span(0, 0, 0, 45), 1, false, false, false, false), ""},
        {Functions::GetStringFromTimeSpan(Span(1, 0, 5, 30), 2), "1d 5m"},
        {Functions::GetStringFromTimeSpan(Span(1, 0, 5, 30), 3), "1d 5m 30s"},
        {Functions::GetStringFromTimeSpan({}, 1), "0s"},
        {Functions::GetStringFromTimeSpan({}, 0), ""},
    };
    for (const auto& [seen, expected] : cases) EXPECT_EQ(seen, expected);
}
