#include "app/Options.h"

#include <cstdio>

#include "base/Numbers.h"
#include "base/Text.h"

namespace {
constexpr std::array<std::string_view, 6> languages{"en", "fi", "pl", "sv", "es", "debug"};

// "1280x720", "localhost:10001": the number behind the last separator, and what stands before it.
std::optional<int> NumberBehind(std::string& text, char separator, int most) {
    const std::size_t place = text.rfind(separator);
    if (place == std::string::npos) return std::nullopt;
    const auto number = ParseInt32(std::string_view(text).substr(place + 1));
    text.resize(place);
    return number && *number > 0 && *number <= most ? number : std::nullopt;
}

bool Take(Options& options, const std::string& option, std::string value) {
    if (option == "--server") {
        const auto port = NumberBehind(value, ':', 65535);
        options.serverHost = value;
        options.serverPort = port.value_or(0);
        return port && !value.empty();
    }
    if (option == "--size") {
        const auto height = NumberBehind(value, 'x', 8192), width = ParseInt32(value);
        if (!height || !width || *width < 1 || *width > 8192) return false;
        options.width = *width, options.height = *height;
        return true;
    }
    if (option == "--dpi") {
        const auto dots = ParseInt32(value);
        options.dotsPerInch = dots.value_or(0);
        return options.dotsPerInch >= 30 && options.dotsPerInch <= 2000;
    }
    if (option == "--notch") {
        options.notch = ParseInt32(value).value_or(-1);
        return options.notch >= 0 && options.notch <= 500;
    }
    if (option == "--lang") return (options.language = Options::LanguageNamed(value)).has_value();
    if (option == "--data") options.data = value;
    if (option == "--world") options.world = ToUpper(value);
    if (option == "--script") options.script = value;
    if (option == "--skeleton") options.skeleton = value, options.headless = true, options.data = "-";
    return !value.empty() &&
           (option == "--data" || option == "--world" || option == "--script" || option == "--skeleton");
}
}  // namespace

std::optional<int> Options::LanguageNamed(std::string_view name) {
    const auto found = std::find(languages.begin(), languages.end(), name);
    return found == languages.end() ? std::nullopt : std::optional(int(found - languages.begin()));
}
std::string_view Options::NameOfLanguage(int language) { return languages.at(std::size_t(language)); }

const char* Options::Help() {
    return "brindle: the game\n"
           "\n"
           "  --server HOST:PORT   the game server (127.0.0.1:10001)\n"
           "  --data DIR           where settings and files are kept (play-data/client); - keeps nothing\n"
           "  --size WxH           of the window (1280x720)\n"
           "  --dpi DOTS           an inch of the screen, for the layout of a phone (400); the screen's own\n"
           "  --notch PIXELS       that one takes from the screen's left edge, as on a phone (0)\n"
           "  --headless           without a window, for machines without a display\n"
           "  --lang LANGUAGE      en, fi, pl, sv or es; kept for the next start\n"
           "  --world NAME         go there at once\n"
           "  --script FILE        let a script play (docs/script.md); its exit code says whether all went well\n"
           "  --skeleton SCREEN    print as a layout what that screen looks up and doesn't find\n"
           "  --blocks             show blocks and trees by themselves, to place their parts\n"
           "  --help               this text; --help script lists what a script can do\n";
}

std::optional<Options> Options::Read(int count, char** arguments) {
    Options options;
    for (int i = 1; i < count; i++) {
        const std::string option = arguments[i];
        if (option == "--headless" || option == "--blocks") {
            (option == "--headless" ? options.headless : options.showsBlocks) = true;
            continue;
        }
        const std::string value = i + 1 < count ? arguments[++i] : "";
        if (!Take(options, option, value)) {
            fmt::print(stderr, "brindle: \"{}{}{}\" is no option; --help lists them\n", option,
                       value.empty() ? "" : " ", value);
            return std::nullopt;
        }
    }
    return options;
}
