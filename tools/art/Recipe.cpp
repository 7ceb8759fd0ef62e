#include "Recipe.h"

#include <algorithm>
#include <stdexcept>

#include "base/Files.h"
#include "base/Text.h"

namespace {
std::vector<std::string> Tokens(std::string_view text) {
    std::vector<std::string> tokens;
    for (const std::string& token : Split(text, ' '))
        if (!Trim(token).empty()) tokens.emplace_back(Trim(token));
    return tokens;
}

Recipe::Heading ReadHeading(std::string_view text) {
    Recipe::Heading heading;
    if (text.starts_with('~')) heading.isGeneral = true, text.remove_prefix(1);
    if (text.starts_with('^')) heading.isFamily = true, text.remove_prefix(1);
    for (const std::string& token : Tokens(text))
        for (std::string& word : WordsOf(token)) heading.words.push_back(std::move(word));
    return heading;
}

void ReadSteps(Recipe& recipe, const std::string& line, const std::string& place) {
    for (const std::string& part : Split(line, ';')) {
        std::vector<std::string> tokens = Tokens(part);
        if (tokens.empty()) continue;
        const std::string verb = tokens[0];
        if (verb.starts_with('=')) {
            const bool isAnew = verb.starts_with("==");
            recipe.looks.push_back({verb.substr(isAnew ? 2 : 1), isAnew, {}});
            continue;
        }
        tokens.erase(tokens.begin());
        (recipe.looks.empty() ? recipe.steps : recipe.looks.back().steps).push_back({verb, std::move(tokens), place});
    }
}
// What these words do to a picture, in percent.
const std::map<std::string, int> sizes = {{"Tiny", 40}, {"Small", 58}, {"Medium", 76}, {"Large", 92}, {"Huge", 106}};

// Of a picture over several tiles, each block of the series shows its own.
Picture CellOf(Drawing& drawing, int number) {
    Picture whole = drawing.Finish();
    const int cells = drawing.cellsAcross * drawing.cellsDown;
    if (cells == 1) return whole;
    const int cell = (std::max(number, 1) - 1) % cells;
    const int left = cell % drawing.cellsAcross * 32, top = cell / drawing.cellsAcross * 32;
    Picture part(32, 32);
    for (int y = 0; y < 32; y++) std::copy_n(whole.Pixel(left, top + y), 32 * 4, part.Pixel(0, y));
    return part;
}
}  // namespace

void RecipeBook::Load(const std::filesystem::path& folder) {
    std::vector<std::filesystem::path> files;
    for (const auto& entry : std::filesystem::directory_iterator(folder))
        if (entry.path().extension() == ".txt") files.push_back(entry.path());
    std::sort(files.begin(), files.end());
    for (const auto& file : files) {
        Recipe* recipe = nullptr;
        TextSprite* sprite = nullptr;
        int number = 0;
        for (const std::string& line : Split(ReadTextFile(file).value_or(""), '\n')) {
            const std::string place = file.filename().string() + ":" + std::to_string(++number);
            const std::string text = line.substr(0, line.find('#'));
            if (Trim(text).empty()) continue;
            if (text[0] == ' ') {
                if (sprite)
                    sprite->rows.emplace_back(Trim(text));
                else if (recipe)
                    ReadSteps(*recipe, text, place);
                else
                    throw std::runtime_error(place + ": a line without a heading");
                continue;
            }
            const std::size_t colon = text.find(':');
            const std::string heading(Trim(text.substr(0, colon)));
            recipe = nullptr, sprite = nullptr;
            if (heading.starts_with('*')) {
                sprite = &sprites[heading.substr(1)];
                continue;
            }
            recipe = heading.starts_with('+') ? &additions[heading.substr(1)] : &recipes.emplace_back();
            if (heading.starts_with('/'))
                recipe->path = heading.substr(1);
            else
                for (const std::string& name : Split(heading, '|')) recipe->headings.push_back(ReadHeading(Trim(name)));
            if (colon == std::string::npos) continue;
            for (const std::string& ink : Tokens(text.substr(colon + 1))) {
                const auto sides = Split(ink, '=');
                if (sides.size() != 2 || !FindRamp(sides[1])) throw std::runtime_error(place + ": no ink " + ink);
                recipe->inks[sides[0]] = sides[1];
            }
        }
    }
}

const TextSprite* RecipeBook::FindSprite(std::string_view name) const {
    const auto found = sprites.find(name);
    return found == sprites.end() ? nullptr : &found->second;
}

// The heading with most letters in common wins. One that names the family stands above all that don't, and one that
// holds the name's last word, which says what the thing is, above one that only tells its material.
RecipeBook::Found RecipeBook::Find(const BlockName& name) const {
    const std::vector<std::string>& words = name.all;
    Found found;
    int best = -1;
    for (const Recipe& recipe : recipes)
        for (const Recipe::Heading& heading : recipe.headings) {
            std::size_t at = 0;
            int score = heading.isFamily ? 1000 : heading.isGeneral ? 0 : 100;
            bool fits = true;
            for (std::size_t i = 0; i < heading.words.size() && fits; i++) {
                while (at < words.size() && words[at] != heading.words[i]) at++;
                fits = at < words.size() && !(heading.isFamily && i == 0 && at > 0);
                if (fits && words[at] == name.thing) score += 12;
                at++;
                score += int(heading.words[i].size()) * 2;
            }
            if (fits && score >= best)
                best = score, found = {&recipe, &heading, {heading.words.begin(), heading.words.end()}};
        }
    return found;
}

std::string RecipeBook::HeadingFor(const BlockName& name) const {
    const Found found = Find(name);
    if (!found.recipe) return "none";
    return (found.heading->isFamily ? "^" : found.heading->isGeneral ? "~" : "") + Join(found.heading->words, " ");
}

std::vector<FinishedPicture> RecipeBook::DrawBlock(const BlockName& name) const {
    const Found found = Find(name);
    if (!found.recipe) throw std::runtime_error("no recipe fits " + name.text);

    // What the heading doesn't explain: wear, a badge, and the rest as a variation.
    std::vector<const Recipe*> wear;
    const TextSprite* badge = nullptr;
    std::string rest;
    for (const std::string& word : name.words) {
        if (found.words.contains(word)) continue;
        if (sizes.contains(word)) continue;
        const auto addition = additions.find(word);
        const TextSprite* sprite = badge ? nullptr : FindSprite(word);
        if (addition != additions.end())
            wear.push_back(&addition->second);
        else if (sprite)
            badge = sprite;
        else
            rest += word;
    }
    int zoom = 100;
    for (const auto& [word, percent] : sizes)
        if (name.Has(word) && !found.words.contains(word)) zoom = percent;
    const auto draw = [&](const Recipe::Look* look) {
        Drawing drawing(*this);
        for (const auto& [letter, ramp] : found.recipe->inks) drawing.inks[letter] = *FindRamp(ramp);
        for (std::size_t i = 0; i < name.colors.size() && i < 3; i++)
            drawing.inks[std::string(1, char('a' + i))] = name.colors[i];
        for (const char* letter : {"a", "b", "c"}) drawing.inks.try_emplace(letter, *FindRamp("grey"));
        drawing.seed = std::uint32_t(HashOf(name.series));
        drawing.variation = rest.empty() ? 0 : HashOf(rest);
        drawing.zoom = zoom;
        drawing.own = Dice(HashOf(name.WithoutColors()));
        drawing.number = name.number ? std::to_string(name.number) : "";
        for (const std::string& word : name.all)
            if (word.size() == 1 && word[0] >= 'A' && word[0] <= 'Z') drawing.letter = word;
        if (name.Has("Sharp")) drawing.letter += '#';
        drawing.isDim = name.Has("Background") || name.Has("Wallpaper");
        if (!look || !look->isAnew) Run(drawing, found.recipe->steps);
        if (look) Run(drawing, look->steps);
        if (badge && drawing.badgeX >= 0)
            drawing.StampMiddle(*badge, drawing.badgeX, drawing.badgeY, drawing.ReadInk("b"));
        drawing.canvas.onlyOver = true;
        for (const Recipe* addition : wear) Run(drawing, addition->steps);
        drawing.canvas.onlyOver = false;
        return CellOf(drawing, name.number);
    };
    std::vector<FinishedPicture> pictures{{"blocks/" + name.text, draw(nullptr)}};
    for (const Recipe::Look& look : found.recipe->looks)
        pictures.push_back({"blocks/" + name.text + (look.suffix[0] == '@' ? "" : ".") + look.suffix, draw(&look)});
    return pictures;
}

std::vector<FinishedPicture> RecipeBook::DrawOthers() const {
    std::vector<FinishedPicture> pictures;
    for (const Recipe& recipe : recipes) {
        if (recipe.path.empty()) continue;
        Drawing drawing(*this);
        for (const auto& [letter, ramp] : recipe.inks) drawing.inks[letter] = *FindRamp(ramp);
        drawing.seed = std::uint32_t(HashOf(recipe.path));
        Run(drawing, recipe.steps);
        pictures.push_back({recipe.path, drawing.Finish(), drawing.pivotX, drawing.pivotY});
    }
    return pictures;
}

void RecipeBook::Run(Drawing& drawing, const std::vector<Recipe::Step>& steps) const {
    for (const Recipe::Step& step : steps) {
        try {
            drawing.Do(step.verb, step.arguments);
        } catch (const std::exception& error) {
            throw std::runtime_error(step.place + ": " + step.verb + ": " + error.what());
        }
    }
}

void RecipeBook::Run(Drawing& drawing, const std::string& heading) const {
    const std::vector<std::string> words = WordsOf(heading);
    for (const Recipe& recipe : recipes) {
        if (recipe.path == heading) return Run(drawing, recipe.steps);
        for (const Recipe::Heading& known : recipe.headings)
            if (known.words == words) return Run(drawing, recipe.steps);
    }
    throw std::runtime_error("no recipe \"" + heading + "\"");
}
