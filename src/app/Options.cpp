#include "app/Options.h"

#include <cstdio>

#include "base/Numbers.h"
#include "base/Text.h"

namespace {
constexpr std::array<std::string_view, 6> languages{"en", "fi", "pl", "sv", "es", "debug"};

// "1280x720", "localhost:10001": returns the number after the last separator, and leaves the rest in `text`.
std::optional<int> NumberBehind(std::string& text, char separator, int most) {
    const std::size_t place = text.rfind(separator);
    if (place == std::string::npos) return std::nullopt;
    const auto number = ParseInt32(std::string_view(text).substr(place + 1));
    text.resize(place);
    return number && *number > 0 && *number <= most ? number : std::nullopt;
}

bool ReadNumber(const std::string& value, int least, int most, int& number) {
    const auto found = ParseInt32(value);
    if (found) number = *found;
    return found && *found >= least && *found <= most;
}

struct Option {
    const char *name, *help;                            // "size WxH"; one without a value is a switch
    bool (*take)(Options& options, std::string value);  // false if the value is invalid

    std::string_view Word() const { return std::string_view(name).substr(0, std::string_view(name).find(' ')); }
    bool IsSwitch() const { return Word() == name; }
};
const Option known[] = {
    {"server HOST:PORT", "the game server (127.0.0.1:10001)",
     [](Options& options, std::string value) {
         const auto port = NumberBehind(value, ':', 65535);
         options.serverHost = value;
         options.serverPort = port.value_or(0);
         return port && !value.empty();
     }},
    {"data DIR", "where settings and files are kept (play-data/client); - keeps nothing",
     [](Options& options, std::string value) { return options.data = value, !value.empty(); }},
    {"size WxH", "size of the window (1280x720)",
     [](Options& options, std::string value) {
         constexpr int most = 8192;
         const auto height = NumberBehind(value, 'x', most);
         options.height = height.value_or(0);
         return height && ReadNumber(value, 1, most, options.width);
     }},
    {"dpi DOTS", "dots per inch, for the layout of a phone (such as 400); the screen's own if not given",
     [](Options& options, std::string value) { return ReadNumber(value, 30, 2000, options.dotsPerInch); }},
    {"notch PIXELS", "width of a phone's notch at the screen's left edge (0)",
     [](Options& options, std::string value) { return ReadNumber(value, 0, 500, options.notch); }},
    {"headless", "run without a window, for machines without a display",
     [](Options& options, std::string) { return options.headless = true; }},
    {"lang LANGUAGE", "en, fi, pl, sv or es; remembered for the next start",
     [](Options& options, std::string value) {
         return (options.language = Options::LanguageNamed(value)).has_value();
     }},
    {"world NAME", "start in that world",
     [](Options& options, std::string value) { return options.world = ToUpper(value), !value.empty(); }},
    {"script FILE", "run a script that plays (docs/script.md); the exit code says whether it succeeded",
     [](Options& options, std::string value) { return options.script = value, !value.empty(); }},
    {"skeleton SCREEN", "print a layout of the pieces that the screen looks up but doesn't find",
     [](Options& options, std::string value) {
         options.skeleton = value, options.headless = true, options.data = "-";
         return !value.empty();
     }},
    {"blocks", "show only blocks and trees, to place their parts",
     [](Options& options, std::string) { return options.showsBlocks = true; }},
};
}  // namespace

std::optional<int> Options::LanguageNamed(std::string_view name) {
    const auto found = std::find(languages.begin(), languages.end(), name);
    return found == languages.end() ? std::nullopt : std::optional(int(found - languages.begin()));
}
std::string_view Options::NameOfLanguage(int language) { return languages.at(std::size_t(language)); }

std::string Options::Help() {
    std::string text = "brindle: the game\n\n";
    for (const Option& each : known) text += fmt::format("  --{:<18} {}\n", each.name, each.help);
    return text + "  --help               this text; --help script lists what a script can do\n";
}

std::optional<Options> Options::Read(int count, char** arguments) {
    Options options;
    for (int i = 1; i < count; i++) {
        const std::string word = arguments[i];
        const auto option =
            std::ranges::find_if(known, [&](const Option& each) { return word == "--" + std::string(each.Word()); });
        const bool isKnown = option != std::end(known), hasValue = !(isKnown && option->IsSwitch()) && i + 1 < count;
        const std::string value = hasValue ? arguments[++i] : "";
        if (isKnown && option->take(options, value)) continue;
        fmt::print(stderr, "brindle: unknown option \"{}{}{}\"; --help lists them\n", word, value.empty() ? "" : " ",
                   value);
        return std::nullopt;
    }
    return options;
}
