// The house's rules, read from the sources themselves.
#include <filesystem>
#include <gmock/gmock.h>
#include <regex>
#include <set>

#include "base/Text.h"
#include "tests/support/Sources.h"

namespace {
// A storey includes only itself and what stands below it.
struct Storey {
    const char* name;
    std::vector<std::string> folders, below;
};
const std::vector<Storey> house = {
    {"base", {"base"}, {}},
    {"engine", {"engine"}, {"base"}},
    {"model", {"model"}, {"base"}},
    {"client", {"client", "features"}, {"base", "engine", "model"}},
    {"localserver", {"localserver"}, {"base", "model"}},
    {"app", {"app"}, {"base", "engine", "model", "client"}},
};

const Storey* StoreyOf(const std::string& file) {
    for (const Storey& storey : house)
        for (const std::string& folder : storey.folders)
            if (file.starts_with(folder + "/")) return &storey;
    return nullptr;
}
}  // namespace

TEST(House, EachStoreyIncludesOnlyWhatStandsBelow) {
    std::vector<std::string> breaches;
    const std::regex include("#include \"([^\"]+)\"");
    ForEachSource([&](const std::string& file, const std::string& text) {
        const Storey* from = StoreyOf(file);
        if (!from) return breaches.push_back(file + " stands outside the house");
        for (std::sregex_iterator found(text.begin(), text.end(), include), end; found != end; ++found) {
            const Storey* to = StoreyOf((*found)[1]);
            if (!to || (to != from && std::find(from->below.begin(), from->below.end(), to->name) == from->below.end()))
                breaches.push_back(file + " includes " + (*found)[1].str());
        }
    });
    EXPECT_THAT(breaches, testing::IsEmpty());
}

// A feature is a room with one door, features/shop/Shop.h: others include nothing else of it, and only in sources. What
// it does stands in its own classes, not in those of the core.
TEST(House, FeaturesAreRoomsWithOneDoor) {
    std::vector<std::string> breaches;
    const std::regex include("#include \"features/(\\w+)/([^\"]+)\"");
    const std::regex foreign(
        "\n[^\n "
        "].*\\b(WorldController|Player|NetworkPlayers|SimpleRemoteInterpolation|GameplayUI|InventoryControl|RootUI|"
        "NetworkClient|World|PlayerData)::\\w+\\([^;\n]*\\{");
    ForEachSource([&](const std::string& file, const std::string& text) {
        const bool isFeature = file.starts_with("features/");
        for (std::sregex_iterator found(text.begin(), text.end(), include), end; found != end; ++found) {
            const std::string room = (*found)[1], header = (*found)[2];
            if (file.starts_with("features/" + room + "/")) continue;
            if (!EqualsIgnoringCase(header, room + ".h") || (file.ends_with(".h") && !isFeature))
                breaches.push_back(file + " includes " + header);
        }
        if (std::smatch found; isFeature && std::regex_search(text, found, foreign))
            breaches.push_back(file + " adds to " + found[1].str());
    });
    EXPECT_THAT(breaches, testing::IsEmpty());
}

// Handlers and requests call a message's fields by the names in NetStrings.h. Ids of messages stand as text in tables.
TEST(House, FieldsOfMessagesHaveNames) {
    std::set<std::string> named;
    const std::string names = *ReadTextFile(std::filesystem::path(SOURCE_DIR) / "src/model/requests/NetStrings.h");
    const std::regex name("= \"(\\w+)\";");
    for (std::sregex_iterator found(names.begin(), names.end(), name), end; found != end; ++found)
        named.insert((*found)[1]);
    ASSERT_GT(named.size(), 250u);

    named.erase("d");  // a dump's content, but a direction where players move

    std::vector<std::string> breaches;
    const std::regex field(R"r((?:\w\[|(?:\.|->)(?:ContainsKey|Find|Add|AddIf|Set)\((?:\w+, )?|)r"
                           R"r(\w\((?:message|reply|request|answer), |\)\()"(\w+)")r");
    const std::regex documents("(base|engine|model/(?!requests|transport)).*");
    ForEachSource([&](const std::string& file, const std::string& text) {
        if (std::regex_match(file, documents)) return;
        for (std::sregex_iterator found(text.begin(), text.end(), field), end; found != end; ++found)
            if (named.contains((*found)[1])) breaches.push_back(file + " spells out " + (*found)[1].str());
    });
    EXPECT_THAT(breaches, testing::IsEmpty());
}

// The compiler silently makes wrong code of a co_await inside a condition, an argument or braces, or beside a braced
// object or an owning lambda. Such statements are written in two lines.
TEST(House, RoutinesAwaitOnlyInFormsThatTheCompilerGetsRight) {
    std::vector<std::string> breaches;
    const std::regex wait(R"(\bco_await\b)");
    const std::regex plain(
        R"(^\s*(?:[\w:<>&*.\[\]\->\s]+[-+]?=\s*|co_return\s+)?co_await\s+[\w:.>-]+(?:<[\w:, ]+>)?\(.*)");
    const std::regex besides(R"([\w>]\s*\{\s*[^}\s]|[(,]\s*\{\s*[^}\s]|\[(?!&\]|this\]|\])[^\]]*\]\s*[({])");
    ForEachSource([&](const std::string& file, const std::string& text) {
        for (const std::string& line : Split(text, '\n')) {
            const std::string code = line.substr(0, line.find("//"));
            if (std::regex_search(code, wait) && (!std::regex_match(code, plain) || std::regex_search(code, besides)))
                breaches.push_back(file + ": " + line);
        }
    });
    EXPECT_THAT(breaches, testing::IsEmpty());
}

// What happens in the game is reported by whoever lets it happen.
TEST(House, EveryReportHasSomebodyWhoMakesIt) {
    const std::regex declared("\\bvoid (Track\\w+)\\("), called("\\b(Track\\w+)\\b");
    std::set<std::string> reports, made;
    ForEachSource([&](const std::string& file, const std::string& text) {
        const bool isHeader = file.ends_with(".h") && file.starts_with("client/services/analytics/");
        std::string others = std::regex_replace(text, std::regex("\n[a-zA-Z][^\n;]*\\bTrack\\w+\\("), "\n");  // bodies
        if (file.ends_with(".h")) others.clear();
        for (std::sregex_iterator found(text.begin(), text.end(), declared), end; isHeader && found != end; ++found)
            reports.insert((*found)[1]);
        for (std::sregex_iterator found(others.begin(), others.end(), called), end; found != end; ++found)
            made.insert((*found)[1]);
    });
    std::vector<std::string> silent;
    for (const std::string& report : reports)
        if (!made.contains(report)) silent.push_back(report);
    EXPECT_THAT(silent, testing::IsEmpty());
    EXPECT_GT(reports.size(), 100u);
}
