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
    if (text == "...") return heading;  // fits every name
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
        tokens.erase(tokens.begin());
        recipe.steps.push_back({verb, std::move(tokens), place});
    }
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

// The heading with most letters in common wins; one that names the family stands above all that don't.
RecipeBook::Found RecipeBook::Find(const BlockName& name) const {
    const std::vector<std::string> words = WordsOf(name.text);
    Found found;
    std::size_t best = 0;
    for (const Recipe& recipe : recipes)
        for (const Recipe::Heading& heading : recipe.headings) {
            std::size_t at = 0, score = heading.isFamily ? 1001 : 1;
            bool fits = true;
            for (std::size_t i = 0; i < heading.words.size() && fits; i++) {
                while (at < words.size() && words[at] != heading.words[i]) at++;
                fits = at < words.size() && !(heading.isFamily && i == 0 && at > 0);
                at++;
                score += heading.words[i].size() * 2;
            }
            if (fits && at == words.size()) score++;  // what a thing is stands last
            if (fits && score > best) best = score, found = {&recipe, {heading.words.begin(), heading.words.end()}};
        }
    return found;
}

Picture RecipeBook::Draw(const BlockName& name) const {
    const Found found = Find(name);
    if (!found.recipe) throw std::runtime_error("no recipe fits " + name.text);
    Drawing drawing(*this);
    for (const auto& [letter, ramp] : found.recipe->inks) drawing.inks[letter] = *FindRamp(ramp);
    for (std::size_t i = 0; i < name.colors.size() && i < 3; i++)
        drawing.inks[std::string(1, char('a' + i))] = name.colors[i];
    for (const char* letter : {"a", "b", "c"}) drawing.inks.try_emplace(letter, *FindRamp("grey"));

    // What the heading doesn't explain: wear, badges, and the rest as a variation.
    std::vector<const Recipe*> wear;
    const TextSprite* badge = nullptr;
    std::string rest;
    for (const std::string& word : name.words) {
        if (found.words.contains(word)) continue;
        const auto addition = additions.find(word);
        const TextSprite* sprite = badge ? nullptr : FindSprite(word);
        if (addition != additions.end())
            wear.push_back(&addition->second);
        else if (sprite)
            badge = sprite;
        else
            rest += word;
    }
    drawing.seed = std::uint32_t(HashOf(name.series));
    drawing.variation = rest.empty() ? 0 : HashOf(rest);
    Run(drawing, *found.recipe);
    if (badge && drawing.badgeX >= 0) drawing.StampMiddle(*badge, drawing.badgeX, drawing.badgeY, drawing.ReadInk("b"));
    drawing.canvas.onlyOver = true;
    for (const Recipe* addition : wear) Run(drawing, *addition);
    drawing.canvas.onlyOver = false;

    Picture whole = drawing.Finish();
    if (drawing.cellsAcross * drawing.cellsDown == 1) return whole;
    const int cell = (std::max(name.number, 1) - 1) % (drawing.cellsAcross * drawing.cellsDown);
    Picture part(32, 32);
    for (int y = 0; y < 32; y++)
        std::copy_n(whole.Pixel(cell % drawing.cellsAcross * 32, cell / drawing.cellsAcross * 32 + y), 32 * 4,
                    part.Pixel(0, y));
    return part;
}

void RecipeBook::Run(Drawing& drawing, const Recipe& recipe) const {
    for (const Recipe::Step& step : recipe.steps) {
        try {
            drawing.Do(step.verb, step.arguments);
        } catch (const std::exception& error) {
            throw std::runtime_error(step.place + ": " + step.verb + ": " + error.what());
        }
    }
}

void RecipeBook::Run(Drawing& drawing, const std::string& heading) const {
    const std::vector<std::string> words = WordsOf(heading);
    for (const Recipe& recipe : recipes)
        for (const Recipe::Heading& known : recipe.headings)
            if (known.words == words) return Run(drawing, recipe);
    throw std::runtime_error("no recipe \"" + heading + "\"");
}
