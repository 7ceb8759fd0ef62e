// Generates tables from names, rules and pictures:  tables TABLES TEXTS PICTURES OUTPUT
//   blocks               from TABLES/blocks.txt, the files of TABLES/blocks and the pictures of the kinds
//   defaultsforblocks    the columns' own defaults
//   commonvalues         from TABLES/commonvalues.txt
//   localizationitems    the names of the kinds, from the same file or from their words
//   localizationmaster   all files of TEXTS, joined
// The other tables are in TABLES as the client reads them, except for three things: "@SoilBlock" becomes the kind's
// number, a line with "@Rose | @Lily" becomes one line for each, and lines that begin with // are comments.
#include <cstdio>

#include "Kinds.h"
#include "Names.h"
#include "base/Files.h"
#include "base/Text.h"
#include "engine/draw/Picture.h"

namespace {
struct Tone {
    int hue;                       // degrees
    double saturation, lightness;  // 0 to 1
};
Tone ToneOf(const std::array<std::uint64_t, 3>& color) {
    const double r = double(color[0]), g = double(color[1]), b = double(color[2]);
    const double most = std::max({r, g, b}), least = std::min({r, g, b}), chroma = most - least;
    if (chroma == 0) return {0, 0, most / 255};
    const double hue = most == r ? (g - b) / chroma : most == g ? 2 + (b - r) / chroma : 4 + (r - g) / chroma;
    return {int(hue * 60), chroma / most, (most + least) / 2 / 255};
}

// Trees and seeds share a few pictures; each kind has them in its own colour.
std::string Shift(int hue, int saturation, int lightness) {
    return std::to_string(std::uint32_t((hue + 540) % 360) << 20 | std::uint32_t(saturation + 100) << 10 |
                          std::uint32_t(lightness + 100));
}
std::string SeedShift(Tone tone) {
    constexpr int drawnHue = 30;
    return Shift(tone.hue - drawnHue, int(tone.saturation * 80) - 60, int(tone.lightness * 40) - 20);
}
// A grey tree looks dead, so that of a colourless kind has a green between blue and yellow, by its lightness.
std::string TreeShift(Tone tone) {
    constexpr int drawnHue = 100;
    if (tone.saturation < 0.3) return Shift(80 - int(tone.lightness * 130), 10, 4);
    return Shift(tone.hue - drawnHue, 60, 10);
}

// Blocks with frames play them, and those with a light or an effect show it: from the moment when they are placed,
// unless they have a second state to wait for.
void AddAnimations(std::map<std::string, std::string>& values, const std::filesystem::path& block) {
    const auto has = [&](const char* look) { return std::filesystem::exists(block.string() + look + ".png"); };
    const bool isAnimal = has(".play1"), plays = has("@1"), hasStates = has(".other");
    const std::pair<const char*, bool> columns[] = {
        {"shouldBlockUseAnimalAnimation", isAnimal},
        {"shouldBlockUseSpriteAnimation", !isAnimal && (plays || hasStates)},
        {"shouldBlockUseEffectSpriteAnimation", has(".effect")},
        {"shouldBlockUseLight", has(".light")},
        {"isNewBlockAnimationOn", !hasStates && (plays || has(".effect") || has(".light"))}};
    for (const auto& [column, holds] : columns)
        if (holds) values[column] = "1";
}

// Values from the kind's picture: whether it has transparent pixels, and colours for particles, tree and seeds.
std::map<std::string, std::string> ValuesOfPicture(const std::filesystem::path& file) {
    const auto picture = std::filesystem::exists(file) ? LoadPng(file) : std::nullopt;
    if (!picture) return {};
    std::array<std::uint64_t, 3> sum{};
    std::uint64_t counted = 0;
    const auto isSeen = [&](int least) {
        for (std::size_t i = 3; i < picture->rgba.size(); i += 4)
            if (picture->rgba[i] >= least) return true;
        return false;
    };
    const int least = isSeen(128) ? 128 : 1;  // water is translucent everywhere
    bool hasAlpha = picture->width != 32 || picture->height != 32;
    for (int y = 0; y < picture->height; y++)
        for (int x = 0; x < picture->width; x++) {
            const std::uint8_t* pixel = picture->Pixel(x, y);
            hasAlpha = hasAlpha || pixel[3] < 255;
            if (pixel[3] < least) continue;
            counted++;
            for (std::size_t i = 0; i < 3; i++) sum[i] += pixel[i];
        }
    std::uint32_t color = 0;
    for (std::uint64_t& channel : sum) color = color << 8 | std::uint32_t(channel = counted ? channel / counted : 0);
    return {{"spriteContainsAlpha", hasAlpha ? "1" : "0"},
            {"blockParticleColor", std::to_string(color << 8 | 255)},
            {"treeHSL", TreeShift(ToneOf(sum))},
            {"seedHSL", SeedShift(ToneOf(sum))}};
}

std::string JoinedTexts(const std::filesystem::path& folder) {
    std::vector<std::filesystem::path> files;
    for (const auto& entry : std::filesystem::directory_iterator(folder)) files.push_back(entry.path());
    std::sort(files.begin(), files.end());
    std::string joined;
    std::map<std::string, std::pair<std::string, std::vector<std::string>>>
        known;  // the place and the texts of each key
    for (const auto& file : files) {
        int number = 0;
        for (const std::string& line : Split(*ReadTextFile(file), '\n')) {
            number++;
            if (line.empty() || line.starts_with('#')) continue;
            const std::string place = fmt::format("{}:{}", file.string(), number);
            std::vector<std::string> cells = Split(line, '\t');
            if (cells.size() < 2 || cells.size() > 7)
                throw std::runtime_error(place + ": expected a key and 1 to 6 texts");
            cells.resize(7);
            if (const auto [first, isNew] = known.try_emplace(cells[0], place, cells); !isNew) {
                const auto& [otherPlace, other] = first->second;
                if (other != cells)
                    throw std::runtime_error(place + ": " + cells[0] + " has another text in " + otherPlace);
                fmt::print(stderr, "warning: {} appears both in {} and in {}\n", cells[0], otherPlace, place);
                continue;
            }
            joined += Join(cells, "\t") + "\n";
        }
    }
    return joined;
}
std::string WithNumbers(const std::string& line, const std::string& place) {
    std::string numbered;
    std::size_t from = 0;
    for (std::size_t at; (at = line.find('@', from)) != std::string::npos;) {
        numbered.append(line, from, at - from);
        from = at + 1;
        while (from < line.size() && std::isalnum(static_cast<unsigned char>(line[from]))) from++;
        const std::string name = line.substr(at + 1, from - at - 1);
        const auto type = BlockTypeNamed(name);
        if (!type) throw std::runtime_error(place + ": there is no " + name);
        numbered += std::to_string(int(*type));
    }
    return numbered.append(line, from);
}

// Turns a line with several items in one cell, "@Rose | @Lily", into one line for each.
std::string WithOneItemEach(const std::string& line) {
    const std::size_t bar = line.find(" | @");
    if (bar == std::string::npos) return line + "\n";
    const std::size_t begin = line.rfind(',', bar) + 1, end = std::min(line.find(',', bar), line.size());
    std::string lines;
    for (const std::string& item : Split(line.substr(begin, end - begin), '|'))
        lines += line.substr(0, begin) + std::string(Trim(item)) + line.substr(end) + "\n";
    return lines;
}

std::string WrittenTable(const std::filesystem::path& file) {
    std::string table;
    int number = 0;
    for (const std::string& line : Split(*ReadTextFile(file), '\n')) {
        number++;
        if (!line.empty() && !line.starts_with("//"))
            table += WithNumbers(WithOneItemEach(line), fmt::format("{}:{}", file.string(), number));
    }
    return table;
}
}  // namespace

int main(int count, char** arguments) try {
    if (count != 5) return std::fprintf(stderr, "usage: tables TABLES TEXTS PICTURES OUTPUT\n"), 2;
    const std::filesystem::path pictures = arguments[3], output = arguments[4];
    const KindsFile kinds(std::filesystem::path(arguments[1]) / "blocks.txt",
                          std::filesystem::path(arguments[1]) / "blocks");
    std::string blocks, items;
    for (int number = 0; number < int(BlockType::END_OF_THE_ENUM); number++) {
        const auto type = BlockType(number);
        const std::string name(NameOf(type));
        const auto& values = kinds[type].values;
        const auto valueOr = [&](const char* key, const std::string& otherwise) {
            const auto found = values.find(key);
            return found == values.end() ? otherwise : found->second;
        };
        auto drawn = ValuesOfPicture(pictures / "blocks" / (name + ".png"));
        AddAnimations(drawn, pictures / "blocks" / name);
        drawn["blockTreeSpriteIndex"] = std::to_string(number % 3 + 1);  // neighbours in the list differ in shape, too
        drawn["blockSeedSpriteIndex"] = std::to_string(number % 4 + 1);  // the table counts both from 1
        blocks += BlocksRow(type, kinds[type], drawn);
        items += fmt::format("{}\t{}\t{}\t{}\n", number, valueOr("name", NameFromWords(name)),
                             valueOr("info", "EMPTY_LOCALIZATION_KEY"), valueOr("tier", ""));
    }
    std::map<std::string, std::string> tables = {
        {"blocks", blocks},
        {"defaultsforblocks", DefaultsRow()},
        {"commonvalues", CommonValuesRow(std::filesystem::path(arguments[1]) / "commonvalues.txt")},
        {"localizationitems", items},
        {"localizationmaster", JoinedTexts(arguments[2])},
    };
    for (const auto& entry : std::filesystem::directory_iterator(arguments[1]))
        if (entry.is_regular_file() && entry.path().extension() != ".txt")
            tables[entry.path().stem().string()] = WrittenTable(entry.path());
    for (const auto& [name, text] : tables)
        if (!WriteFile(output / ("ocsvcache_" + name), text)) return 1;
    return 0;
} catch (const std::exception& error) {
    return std::fprintf(stderr, "%s\n", error.what()), 1;
}
