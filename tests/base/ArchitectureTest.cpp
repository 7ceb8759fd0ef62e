// Rules that every source file has to follow, checked by reading the sources.
#include <filesystem>
#include <gmock/gmock.h>
#include <regex>
#include <set>

#include "base/Text.h"
#include "tests/support/Sources.h"

namespace {
// A layer includes only its own headers and those of the layers below it.
struct Layer {
    const char* name;
    std::vector<std::string> folders, below;
};
const std::vector<Layer> layers = {
    {"base", {"base"}, {}},
    {"engine", {"engine"}, {"base"}},
    {"model", {"model"}, {"base"}},
    {"client", {"client", "features"}, {"base", "engine", "model"}},
    {"localserver", {"localserver"}, {"base", "model"}},
    {"app", {"app"}, {"base", "engine", "model", "client"}},
};

const Layer* LayerOf(const std::string& file) {
    for (const Layer& layer : layers)
        for (const std::string& folder : layer.folders)
            if (file.starts_with(folder + "/")) return &layer;
    return nullptr;
}
}  // namespace

TEST(Architecture, EachLayerIncludesOnlyTheLayersBelow) {
    std::vector<std::string> breaches;
    const std::regex include("#include \"([^\"]+)\"");
    ForEachSource([&](const std::string& file, const std::string& text) {
        const Layer* from = LayerOf(file);
        if (!from) return breaches.push_back(file + " belongs to no layer");
        for (std::sregex_iterator found(text.begin(), text.end(), include), end; found != end; ++found) {
            const Layer* to = LayerOf((*found)[1]);
            if (!to || (to != from && std::find(from->below.begin(), from->below.end(), to->name) == from->below.end()))
                breaches.push_back(file + " includes " + (*found)[1].str());
        }
    });
    EXPECT_THAT(breaches, testing::IsEmpty());
}

// Other code includes only a feature's public header, such as features/shop/Shop.h, and only in .cpp files. A feature
// defines no member functions of the core's classes.
TEST(Architecture, EachFeatureHasOnePublicHeader) {
    std::vector<std::string> breaches;
    const std::regex include("#include \"features/(\\w+)/([^\"]+)\"");
    const std::regex foreign(
        "\n[^\n "
        "].*\\b(WorldController|Player|NetworkPlayers|SimpleRemoteInterpolation|GameplayUI|InventoryControl|RootUI|"
        "NetworkClient|World|PlayerData)::\\w+\\([^;\n]*\\{");
    ForEachSource([&](const std::string& file, const std::string& text) {
        const bool isFeature = file.starts_with("features/");
        for (std::sregex_iterator found(text.begin(), text.end(), include), end; found != end; ++found) {
            const std::string feature = (*found)[1], header = (*found)[2];
            if (file.starts_with("features/" + feature + "/")) continue;
            if (!EqualsIgnoringCase(header, feature + ".h") || (file.ends_with(".h") && !isFeature))
                breaches.push_back(file + " includes " + header);
        }
        if (std::smatch found; isFeature && std::regex_search(text, found, foreign))
            breaches.push_back(file + " adds to " + found[1].str());
    });
    EXPECT_THAT(breaches, testing::IsEmpty());
}

// Handlers and requests use the constants in NetStrings.h for message fields. Only tables spell out message ids.
TEST(Architecture, MessageFieldsUseNamedConstants) {
    std::set<std::string> named;
    const std::string names = *ReadTextFile(std::filesystem::path(SOURCE_DIR) / "src/model/requests/NetStrings.h");
    const std::regex name("= \"(\\w+)\";");
    for (std::sregex_iterator found(names.begin(), names.end(), name), end; found != end; ++found)
        named.insert((*found)[1]);
    ASSERT_GT(named.size(), 250u);

    named.erase("d");  // the content of a dump, but the direction in movement messages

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

// GCC 12 silently miscompiles a co_await inside a condition, an argument or braces, or next to a braced object or a
// lambda that captures by value. Split such statements in two.
TEST(Architecture, RoutinesAwaitOnlyInFormsThatTheCompilerGetsRight) {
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

// Every analytics event that is declared is also reported somewhere.
TEST(Architecture, EveryAnalyticsEventIsReported) {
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
