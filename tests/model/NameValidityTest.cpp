#include <gtest/gtest.h>

#include "model/config/text/NameValidity.h"
#include "model/config/text/ProfanityFilter.h"

using enum NameValidity;

namespace {
struct Words : testing::Test {
    Words() {
        ProfanityFilter::LoadWordLists(
            {{"darn", "gosh", false}, {"DARNED", "goshed", false}, {"heck", "hey"}, {"darn", "never", true}});
    }
    ~Words() override { ProfanityFilter::LoadWordLists({}); }
};
}  // namespace

TEST_F(Words, AreReplacedWithinATextWithoutTouchingTheRest) {
    const std::pair<const char*, const char*> cases[] = {
        {"Good morning", "Good morning"},
        {"Darn, a goldarned thing", "gosh, a golgoshed thing"},  // the longest match counts
        {"what the HECK", "what the hey"},
        {"Heckler, heckö, heck!", "heckler, heckö, hey!"},  // a whole-word entry leaves longer words alone
        {"“heck” heck… §heck heck\u00A0heck", "“hey” hey… §hey hey\u00A0hey"},
    };
    for (const auto& [text, clean] : cases) EXPECT_EQ(ProfanityFilter::Censor(text), clean);
    EXPECT_TRUE(ProfanityFilter::Validate("heckler"));
    EXPECT_FALSE(ProfanityFilter::Validate("GOLDARN"));
    ProfanityFilter::LoadWordLists(
        {{"darn", "never", true}, {"darn", "gosh", false}});  // as a whole word and as a part
    EXPECT_EQ(ProfanityFilter::Censor("goldarn"), "golgosh");
    ProfanityFilter::LoadWordLists({});
    EXPECT_TRUE(ProfanityFilter::Validate("darn"));
    EXPECT_EQ(ProfanityFilter::Censor("Darn"), "Darn");
}

TEST_F(Words, NamesOfWorldsAreChecked) {
    const std::pair<const char*, NameValidity> cases[] = {
        {"", TooShort},
        {"a", TooShort},
        {"myworld", Ok},
        {"SIXTEENLETTERSXY", TooLong},
        {"1WORLD", ContainsIllegalChars},
        {"MY WORLD", ContainsIllegalChars},
        {"MY-WORLD_2", Ok},
        {"DARNWORLD", Banned},
        {"A_DYNAMIC_ONE", NotValid},
        {"SAECULUM", NotValid},
        {"tutorial", NotValid},
        {"LOUNGE_FI2", Ok},
        {"LOUNGE_DE", NotValid},
    };
    for (const auto& [name, validity] : cases) EXPECT_EQ(WorldNameChecker::Validate(name), validity) << name;
}

TEST_F(Words, ClansHaveNamesTagsAndTexts) {
    EXPECT_EQ(ClanValidator::ValidateClanName("The £ Club!"), Ok);
    EXPECT_EQ(ClanValidator::ValidateClanName("Ünique"), ContainsIllegalChars);
    EXPECT_EQ(ClanValidator::ValidateClanTag("adm|n"), NotValid);
    EXPECT_EQ(ClanValidator::ValidateClanTag("ab|"), ContainsIllegalChars);
    EXPECT_EQ(ClanValidator::ValidateClanTag("MODX"), Ok);
    std::string info = "1 > 0 <b>Join <i>us</i></b> now";
    EXPECT_EQ(ClanValidator::ValidateClanInfo(info), Ok);
    EXPECT_EQ(info, "1 > 0 Join us now");
    info = "<b>" + std::string(118, 'a');
    EXPECT_EQ(ClanValidator::ValidateClanInfo(info), TooLong);
}

TEST_F(Words, NamesOfPlayersAreChecked) {
    const std::pair<const char*, NameValidity> cases[] = {
        {"", IsNull},
        {"a", TooShort},
        {"player_1", Ok},
        {"SIXTEENLETTERS12", Ok},
        {"SEVENTEENLETTERS1", TooLong},
        {"1PLAYER", ContainsIllegalChars},
        {"[AB]", Ok},
        {"A|B", ContainsIllegalChars},
        {"PLÄYER", ContainsIllegalChars},
        {"darned_one", Banned},
    };
    for (const auto& [name, validity] : cases) EXPECT_EQ(PlayerNameChecker::Validate(name), validity) << name;
    EXPECT_EQ(PlayerNameChecker::Validate("|AB|", true), Ok);
}
