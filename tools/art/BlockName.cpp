#include "BlockName.h"

#include <algorithm>
#include <map>
#include <set>

namespace {
// Colour words that name a ramp.
const std::map<std::string, const char*, std::less<>> colorWords = {
    {"Black", "black"},   {"White", "white"},    {"Grey", "grey"},      {"Gray", "grey"},      {"Red", "red"},
    {"Green", "green"},   {"Blue", "blue"},      {"Yellow", "yellow"},  {"Orange", "orange"},  {"Purple", "purple"},
    {"Pink", "pink"},     {"Brown", "wood"},     {"Beige", "sand"},     {"Cyan", "cyan"},      {"Turquoise", "teal"},
    {"Violet", "purple"}, {"Golden", "gold"},    {"Gold", "gold"},      {"Silver", "white"},   {"Bronze", "orange"},
    {"Blonde", "yellow"}, {"Brunette", "wood"},  {"Reddish", "orange"}, {"Auburn", "red"},     {"Gunmetal", "grey"},
    {"Platinum", "cyan"}, {"Dark", "black"},     {"Light", "white"},    {"LightBlue", "cyan"}, {"LightGreen", "leaf"},
    {"DarkRed", "red"},   {"GreyBlue", "steel"}, {"Albino", "white"},
};
// Paints with a colour of their own.
const std::map<std::string, std::uint32_t, std::less<>> paints = {
    {"Toledo", 0x3a0020},
    {"CabSav", 0x4d0a18},
    {"TawnyPort", 0x692545},
    {"CopperRust", 0x944747},
    {"ChestnutRose", 0xcd5c5c},
    {"Rajah", 0xf7b668},
    {"AlbescentWhite", 0xf5e9d3},
    {"Starship", 0xecf245},
    {"Apple", 0x4fa83d},
    {"Salem", 0x097f4b},
    {"Eden", 0x105852},
    {"Black", 0x000000},
    {"ShipGray", 0x3e3a44},
    {"SaltBox", 0x685e6e},
    {"AmethystSmoke", 0xa397b4},
    {"MoonRaker", 0xd6cef6},
    {"White", 0xffffff},
    {"Anakiwa", 0x9de5ff},
    {"Cyan", 0x00ffff},
    {"ScienceBlue", 0x0066cc},
    {"ResolutionBlue", 0x002387},
    {"BlackRock", 0x0d0332},
    {"Valhalla", 0x2b194f},
    {"Seance", 0x731e8f},
    {"BrilliantRose", 0xf653a6},
    {"ClassicRose", 0xfbcce7},
    {"Saffron", 0xf4c430},
    {"Tango", 0xed7a1c},
    {"Red", 0xff0000},
    {"Tamarillo", 0x991613},
    {"Deluge", 0x7563a8},
    {"Astronaut", 0x283a77},
    {"BalticSea", 0x2a2630},
    {"Bittersweet", 0xfe6f5e},
    {"Bracken", 0x4a2a04},
    {"CafeRoyale", 0x6f440c},
    {"DarkTan", 0x661010},
    {"DodgerBlue", 0x1e90ff},
    {"Endeavour", 0x0056a7},
    {"ForestGreen", 0x228b22},
    {"JapaneseLaurel", 0x0a6906},
    {"Korma", 0x8f4b0e},
    {"Tuscany", 0xc09999},
};
bool IsUpper(char c) { return c >= 'A' && c <= 'Z'; }
bool IsLower(char c) { return c >= 'a' && c <= 'z'; }
bool IsDigit(char c) { return c >= '0' && c <= '9'; }

// After these words a Light is a lamp, not a colour.
bool IsLamp(std::string_view before) {
    static const std::set<std::string_view> lamps = {"Lab",     "Bonus", "Mining", "Traffic", "Warning", "Alien", "Off",
                                                     "Contact", "Blue",  "Red",    "Green",   "Hanging", "Street"};
    return lamps.contains(before);
}
}  // namespace

std::vector<std::string> WordsOf(std::string_view name) {
    std::vector<std::string> words;
    for (std::size_t i = 0; i < name.size(); i++) {
        const char c = name[i], before = i ? name[i - 1] : ' ', after = i + 1 < name.size() ? name[i + 1] : ' ';
        const bool begins = i == 0 || IsDigit(c) != IsDigit(before) ||
                            (IsUpper(c) && (IsLower(before) || (IsUpper(before) && IsLower(after))));
        if (begins) words.emplace_back();
        words.back() += c;
    }
    return words;
}

BlockName::BlockName(std::string_view name) : text(name) {
    if (name.starts_with("Pixel")) {
        for (const std::string_view kind : {"PixelBlock", "PixelBackground", "PixelPlatform"}) {
            if (!name.starts_with(kind)) continue;
            const auto paint = paints.find(name.substr(kind.size()));
            if (paint == paints.end()) break;
            const std::uint32_t rgb = paint->second;
            colors.push_back(MakeRamp({std::uint8_t(rgb >> 16), std::uint8_t(rgb >> 8), std::uint8_t(rgb), 255}));
            all = words = WordsOf(kind);
            series = kind;
            thing = words.back();
            return;
        }
    }
    all = WordsOf(name);
    for (std::size_t i = 0; i < all.size(); i++) {
        auto color = i + 1 < all.size() ? colorWords.find(all[i] + all[i + 1]) : colorWords.end();
        if (color != colorWords.end())
            i++;
        else
            color = colorWords.find(all[i]);
        const bool isThing = i + 1 == all.size() && words.empty();  // "Gold" alone isn't a colour
        if (color == colorWords.end() || isThing || (all[i] == "Light" && i > 0 && IsLamp(all[i - 1])))
            words.push_back(all[i]);
        else
            colors.push_back(FindRamp(color->second));
    }
    // A quarter of a large picture, in reading order.
    const std::vector<std::string> quarters[] = {
        {"Upper", "Left"}, {"Upper", "Right"}, {"Lower", "Left"}, {"Lower", "Right"}};
    for (int i = 0; i < 4; i++)
        if (Has(quarters[i][0]) && Has(quarters[i][1])) {
            std::erase(words, quarters[i][0]), std::erase(words, quarters[i][1]);
            words.push_back(std::to_string(i + 1));
        }
    std::size_t last = words.size();
    if (last > 1 && words[last - 1].size() == 1 && IsLower(words[last - 1][0]))
        number = words[--last][0] - 'a' + 1;
    else if (last > 1 && words[last - 1].size() == 1 && IsDigit(words[last - 2][0]))
        number = words[--last][0] - 'A' + 1;
    else if (last > 1 && IsDigit(words[last - 1][0]))
        number = std::stoi(words[--last]);
    thing = words[last - 1];
    for (std::size_t i = 0; i < last; i++) series += words[i];
}

bool BlockName::Has(std::string_view word) const { return std::find(words.begin(), words.end(), word) != words.end(); }

std::string BlockName::WithoutColors() const {
    std::string rest;
    for (const std::string& word : words)
        if (word != "Basic" && word != "Generic") rest += word;
    return rest;
}
