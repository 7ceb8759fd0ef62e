// Every text key in code and tables must exist, otherwise players would see the key.
#include <gmock/gmock.h>
#include <regex>
#include <set>

#include "Folders.h"
#include "base/Files.h"
#include "base/Text.h"
#include "model/config/Economy.h"
#include "model/config/Limits.h"
#include "model/config/Times.h"
#include "model/config/csv/Tables.h"
#include "model/config/text/ProfanityFilter.h"
#include "model/config/text/TextManager.h"
#include "model/data/DailyQuest.h"

namespace {
const std::filesystem::path source = SOURCE_DIR;
const std::set<std::string> otherNames = {"EMPTY_LOCALIZATION_KEY", "XDG_PICTURES_DIR"};

constexpr std::string_view capitals = "ABCDEFGHIJKLMNOPQRSTUVWXYZ0123456789_",
                           wordCharacters = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789_";

bool IsKey(std::string_view word) {
    return word.size() > 2 && word.find_first_not_of(capitals) == std::string_view::npos && word[0] >= 'A' &&
           word[0] <= 'Z' && word.find('_') != std::string_view::npos && word.back() != '_';
}
// The keys in calls such as Text("OK"), and in rows of forms: anything "SOMETHING_LIKE_THIS".
std::vector<std::string> KeysInCode(std::string_view text) {
    constexpr std::string_view askers[] = {"Text(", ".Switch(", ".Number(", ".Line(", ".Choice(", ".Pick("};
    std::vector<std::string> keys;
    for (std::size_t at = 0; (at = text.find('"', at)) != std::string_view::npos;) {
        const bool isAsked = std::any_of(std::begin(askers), std::end(askers),
                                         [&](std::string_view asker) { return text.substr(0, at).ends_with(asker); });
        const std::size_t end = std::min(text.find_first_not_of(capitals, ++at), text.size());
        const std::string_view word = text.substr(at, end - at);
        if (end < text.size() && text[end] == '"' && (IsKey(word) || (isAsked && !word.empty() && word.back() != '_')))
            keys.emplace_back(word);
        at = std::max(at, end);
    }
    return keys;
}
std::vector<std::string> KeysInTable(std::string_view text) {
    std::vector<std::string> keys;
    for (std::size_t at = 0; (at = text.find_first_of(wordCharacters, at)) != std::string_view::npos;) {
        const std::size_t end = std::min(text.find_first_not_of(wordCharacters, at), text.size());
        if (IsKey(text.substr(at, end - at))) keys.emplace_back(text.substr(at, end - at));
        at = end;
    }
    return keys;
}
// "| key SIGN"
std::vector<std::string> KeysInLayout(std::string_view text) {
    constexpr std::string_view word = "| key ";
    std::vector<std::string> keys;
    for (std::size_t at = 0; (at = text.find(word, at)) != std::string_view::npos;) {
        at += word.size();
        keys.emplace_back(text.substr(at, std::min(text.find_first_not_of(capitals, at), text.size()) - at));
    }
    return keys;
}
// Its placeholders for values: "{0}{1}".
std::string PlacesIn(std::string_view text) {
    std::set<std::string_view> places;
    for (std::size_t at = 0; (at = text.find('{', at)) != std::string_view::npos; at++)
        if (text.substr(at + 2, 1) == "}") places.insert(text.substr(at, 3));
    std::string joined;
    for (const std::string_view place : places) joined += place;
    return joined;
}
}  // namespace

TEST(TextKeys, AllExist) {
    ConfigData::InitConfigData();
    std::set<std::string> missing;
    int found = 0;
    for (const char* folder : {"src/model/config", "src/model/data", "src/client/ui", "src/client/world",
                               "src/client/view", "src/model/player", "src/client/avatar", "src/client/looks",
                               "src/features", "src/client/audio", "src/client/account", "assets/tables", "assets/ui"})
        for (const auto& entry : std::filesystem::recursive_directory_iterator(source / folder)) {
            const auto type = entry.path().extension();
            if (!entry.is_regular_file() || type == ".def") continue;
            const std::string text = ReadTextFile(entry.path()).value_or("");
            const auto read = type == ".cpp" || type == ".h" ? KeysInCode : type == ".ui" ? KeysInLayout : KeysInTable;
            for (const std::string& key : read(text)) {
                found++;
                // Some are the first part of several keys: "ENABLE_PICKAXE" + "_TITLE".
                if (!TextManager::LocalizationKeyExists(key) && !TextManager::LocalizationKeyExists(key + "_TITLE") &&
                    !otherNames.contains(key))
                    missing.insert(key);
            }
        }
    EXPECT_GT(found, 1000);
    EXPECT_THAT(missing, testing::IsEmpty());
}

TEST(TextKeys, AreTranslatedIntoAllLanguagesWithTheirValues) {
    std::vector<std::string> incomplete;
    for (const auto& entry : std::filesystem::directory_iterator(source / "assets/texts"))
        for (const std::string& line : Split(ReadTextFile(entry.path()).value_or(""), '\n')) {
            if (line.empty() || line[0] == '#') continue;
            const std::vector<std::string> cells = Split(line, '\t');
            bool isWhole =
                cells.size() == 1 + std::size_t(TextManager::LanguageSelection::Debug);  // the key, then one for each
            for (std::size_t i = 1; i < cells.size(); i++)
                isWhole = isWhole && !cells[i].empty() && PlacesIn(cells[i]) == PlacesIn(cells[1]);
            if (!isWhole) incomplete.push_back(entry.path().filename().string() + ": " + cells[0]);
        }
    EXPECT_THAT(incomplete, testing::IsEmpty());
}

// If you change a price, a limit or a quest's amount, this test lists the texts that mention it.
TEST(TextKeys, MentionTheNumbersOfTheRules) {
    using namespace ConfigData;
    std::map<std::string, std::vector<int>> rules{
        {"CREATE_CLAN_INFO", {clanLeaderXPLevelLimit, clanFoundingPrice}},
        {"FAVORITE_WORLDS_FULL", {favoriteWorldListMaxCount}},
        {"HELPMENU_CardGame_DESCRIPTION", {basicDeck.cards, basicDeck.power, advancedDeck.cards, advancedDeck.power}},
        {"NOOB_LOCK_UPGRADE_1", {lockWorldNoobDecayTime.Days()}},
        {"THE_BEST_SET_FULL_INFO", {contestVotesADay, contestVotesForOne}}};
    for (const auto& quest : DailyQuestGiver::questList.quests)
        for (const DailyQuestStep& step : quest->steps)
            if (step.requirementAmount > 1) rules[step.description] = {step.requirementAmount};
    rules.erase("QUEST_UNKNOWN_DESC");  // filled in from the table

    const std::regex separators("[ ,.]|\u00A0");  // "200 000"
    std::set<std::string> missing;
    for (const auto& entry : std::filesystem::directory_iterator(source / "assets/texts"))
        for (const std::string& line : Split(ReadTextFile(entry.path()).value_or(""), '\n')) {
            const std::vector<std::string> cells = Split(line, '\t');
            for (std::size_t i = 1; i < cells.size() && rules.contains(cells[0]); i++)
                for (const int number : rules[cells[0]])
                    if (!Contains(std::regex_replace(cells[i], separators, ""), std::to_string(number)))
                        missing.insert(fmt::format("{} in {}", number, cells[0]));
        }
    EXPECT_THAT(missing, testing::IsEmpty());
}

TEST(TextKeys, TheGamesOwnWordsPassTheWordFilter) {
    ConfigData::ParseOCSV(CSVType::ProfanityFilter);
    for (const auto& entry : std::filesystem::directory_iterator(source / "assets/texts"))
        for (const std::string& line : Split(ReadTextFile(entry.path()).value_or(""), '\n'))
            EXPECT_TRUE(ProfanityFilter::Validate(line)) << line;
}
