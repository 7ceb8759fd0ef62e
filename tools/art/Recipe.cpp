#include "Recipe.h"

#include <algorithm>
#include <cstdio>
#include <stdexcept>
#include <tuple>

#include "Motion.h"
#include "Outfit.h"
#include "Slot.h"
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

// "/effects/crack1", or names between bars, after the avatar's slot if they are worn: "@Hat Cap | Hat Beret".
void ReadHeadings(Recipe& recipe, std::string_view text) {
    if (text.starts_with('/')) {
        recipe.path = text.substr(1);
        return;
    }
    if (text.starts_with('>')) {
        for (const std::string& name : Split(text.substr(1), '|')) recipe.turned.emplace(Trim(name));
        return;
    }
    if (text.starts_with('@')) {
        recipe.slot = text.substr(1, text.find(' ') - 1);
        text.remove_prefix(recipe.slot.size() + 1);
    }
    for (const std::string& name : Split(text, '|')) {
        Recipe::Heading heading = ReadHeading(Trim(name));
        if (!recipe.slot.empty() && !heading.words.empty() && heading.words[0] == recipe.slot)
            heading.words.erase(heading.words.begin());
        recipe.headings.push_back(std::move(heading));
    }
}

void ReadSteps(Recipe& recipe, const std::string& line, const std::string& place) {
    for (const std::string& part : Split(line, ';')) {
        std::vector<std::string> tokens = Tokens(part);
        if (tokens.empty()) continue;
        const std::string verb = tokens[0];
        if (verb.starts_with('=')) {
            const bool isAnew = verb.starts_with("==");
            recipe.looks.push_back({verb.substr(isAnew ? 2 : 1), isAnew, {}, {}});
            continue;
        }
        tokens.erase(tokens.begin());
        const bool isOfLook = !recipe.looks.empty();
        auto& steps = !isOfLook ? recipe.steps : verb == "let" ? recipe.looks.back().lets : recipe.looks.back().steps;
        steps.push_back({verb, std::move(tokens), place});
    }
}
// The size that these words give a picture, in percent.
const std::map<std::string, int> sizes = {{"Tiny", 40}, {"Small", 58}, {"Medium", 76}, {"Large", 92}, {"Huge", 106}};

// Whether the inventory shows it as on the avatar.
bool ShowsItself(const Recipe& recipe) { return !recipe.steps.empty() && recipe.steps[0].verb == "worn"; }

// Any of these ramps, but the same one for all parts of an outfit.
const Ramp* AnyRamp(const BlockName& name) {
    constexpr std::array ramps = {"red",    "orange", "gold", "leaf",  "green", "teal",  "cyan", "blue",
                                  "purple", "pink",   "wood", "steel", "black", "white", "sand"};
    const std::string outfit = name.series.substr(name.words[0].size());  // without the slot's word
    return FindRamp(ramps[HashOf(outfit) / 11 % ramps.size()]);
}

// Which part of a picture over several tiles this block of the series shows.
int CellNumber(const Drawing& drawing, int number) {
    return std::max(number - drawing.firstCell, 0) % (drawing.cellsAcross * drawing.cellsDown);
}

Picture CellOf(Drawing& drawing, int number) {
    Picture whole = drawing.Finish();
    if (drawing.cellsAcross * drawing.cellsDown == 1) return whole;
    const int cell = CellNumber(drawing, number);
    const int left = cell % drawing.cellsAcross * 32, top = cell / drawing.cellsAcross * 32;
    Picture part(32, 32 + whole.height - 32 * drawing.cellsDown);  // anything below the tiles belongs to the lowest row
    for (int y = 0; y < part.height; y++) std::copy_n(whole.Pixel(left, top + y), 32 * 4, part.Pixel(0, y));
    return part;
}

// The picture for a menu's slot, if the block looks different there.
std::optional<Picture> IconOf(Drawing drawing, int number, const Picture& tile) {
    const int across = drawing.cellsAcross, down = drawing.cellsDown;
    constexpr int longest = 4;
    const bool isSign = down == 1 && (across > longest || drawing.frames > 1);  // it would be too small to read
    if (across * down > 1 && !isSign) return Slot::Piece(drawing.Finish(), across, down, CellNumber(drawing, number));
    if (!drawing.isDim) return Slot::Shown(tile, false);
    drawing.isDim = false;  // a slot has no foreground
    Picture bright = drawing.Finish();
    auto shown = Slot::Shown(bright, true);
    return shown ? std::move(shown) : std::move(bright);
}

// The pixels in which the second picture differs from the first.
Picture Added(const Picture& before, Picture after) {
    for (std::size_t i = 0; i < after.rgba.size(); i += 4)
        if (std::equal(&before.rgba[i], &before.rgba[i] + 4, &after.rgba[i])) std::fill_n(&after.rgba[i], 4, 0);
    return after;
}

Picture Locked(Picture picture, const Picture& lock) {
    for (std::size_t i = 0; i < picture.rgba.size(); i += 4) {
        const int grey = (picture.rgba[i] * 3 + picture.rgba[i + 1] * 6 + picture.rgba[i + 2]) / 16;
        std::fill_n(&picture.rgba[i], 3, std::uint8_t(grey));
    }
    for (int y = 0; y < lock.height; y++)
        for (int x = 0; x < lock.width; x++)
            if (const std::uint8_t* from = lock.Pixel(x, y); from[3])
                std::copy_n(from, 4, picture.Pixel(picture.width - lock.width + x, picture.height - lock.height + y));
    return picture;
}
}  // namespace

void RecipeBook::Load(const std::filesystem::path& folder) {
    faces = ReadFaces(folder / "../looks/animations.txt");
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
                    throw std::runtime_error(place + ": this line belongs to no heading");
                continue;
            }
            const std::size_t colon = text.find(':');
            const std::string heading(Trim(text.substr(0, colon)));
            recipe = nullptr, sprite = nullptr;
            if (heading.starts_with('*')) {
                sprite = &sprites[heading.substr(1)];
                continue;
            }
            if (heading.starts_with('%')) {
                const Ramp* ramp = FindRamp(heading.substr(1));
                if (!ramp) throw std::runtime_error(place + ": no ink " + heading.substr(1));
                for (std::string& word : Tokens(text.substr(colon + 1))) meanings[std::move(word)] = ramp;
                continue;
            }
            recipe = heading.starts_with('+') ? &additions[heading.substr(1)] : &recipes.emplace_back();
            ReadHeadings(*recipe, heading);
            if (colon == std::string::npos) continue;
            for (const std::string& ink : Tokens(text.substr(colon + 1))) {
                const auto sides = Split(ink, '=');
                if (sides.size() != 2 || (sides[1] != "any" && !FindRamp(sides[1])))
                    throw std::runtime_error(place + ": no ink " + ink);
                recipe->inks[sides[0]] = sides[1];
            }
        }
    }
    for (const Recipe& recipe : recipes)
        for (const Recipe::Heading& heading : recipe.headings)
            headings[recipe.slot + ' ' + (heading.words.empty() ? "" : heading.words[0])].emplace_back(&recipe,
                                                                                                       &heading);
}

const TextSprite* RecipeBook::FindSprite(std::string_view name) const {
    const auto found = sprites.find(name);
    return found == sprites.end() ? nullptr : &found->second;
}

const Face& RecipeBook::FaceNamed(std::string_view name) const {
    const auto found = faces.find(name);
    if (found == faces.end()) throw std::runtime_error("no face \"" + std::string(name) + "\"");
    return found->second;
}

// The heading with the most letters in common wins. One for the name's family beats all others, and one with the name's
// last word, which says what the item is, beats one that only names its material. Of equal ones the last wins.
RecipeBook::Found RecipeBook::Find(const BlockName& name, std::string_view slot) const {
    const std::vector<std::string>& words = name.all;
    std::tuple<int, const Recipe*, const Recipe::Heading*> best;
    const auto lookAt = [&](const std::string& first) {
        const auto known = headings.find(std::string(slot) + ' ' + first);
        if (known == headings.end()) return;
        for (const auto& [recipe, heading] : known->second) {
            std::size_t at = 0;
            int score = heading->isFamily ? 1000 : heading->isGeneral ? 0 : 100;
            bool fits = true;
            for (std::size_t i = 0; i < heading->words.size() && fits; i++) {
                while (at < words.size() && words[at] != heading->words[i]) at++;
                fits = at < words.size() && !(heading->isFamily && i == 0 && at > 0);
                if (fits && words[at] == name.thing) score += 12;
                at++;
                score += int(heading->words[i].size()) * 2;
            }
            if (fits) best = std::max(best, {score, recipe, heading});
        }
    };
    lookAt("");
    for (const std::string& word : words) lookAt(word);
    Found found{std::get<1>(best), std::get<2>(best), {}};
    if (found.heading) found.words = {found.heading->words.begin(), found.heading->words.end()};
    if (!slot.empty())
        found.words.insert(name.all[0]);  // the slot already tells the family
    else if (found.recipe && ShowsItself(*found.recipe))
        for (const OutfitSlot& worn : SlotsOf(name)) found.words.merge(Find(name, worn.recipe).words);
    return found;
}

std::string RecipeBook::HeadingFor(const BlockName& name) const {
    const Found found = Find(name);
    if (!found.recipe) return "none";
    return (found.heading->isFamily ? "^" : found.heading->isGeneral ? "~" : "") + Join(found.heading->words, " ");
}

struct RecipeBook::Plan {
    const Recipe* recipe = nullptr;
    std::vector<const Recipe*> wear;    // "+Broken"
    const TextSprite* badge = nullptr;  // the first word that has a picture
    std::string badgeWord;
    std::string rest;   // unexplained words, which choose a variation
    std::string thing;  // which of the recipe's items it is
    int zoom = 100;
};

RecipeBook::Plan RecipeBook::PlanOf(const BlockName& name, const Found& found) const {
    if (!found.recipe) throw std::runtime_error("no recipe fits " + name.text);
    Plan plan;
    plan.recipe = found.recipe;
    for (const std::string& word : name.words) {
        if (found.words.contains(word)) continue;
        const auto size = sizes.find(word);
        const auto addition = additions.find(word);
        const TextSprite* sprite = plan.badge ? nullptr : FindSprite(word);
        if (size != sizes.end())
            plan.zoom = size->second;
        else if (addition != additions.end())
            plan.wear.push_back(&addition->second);
        else if (sprite)
            plan.badge = sprite, plan.badgeWord = word;
        else if (word != "Basic" && word != "Generic" && word != "Block")
            plan.rest += word;
    }
    // If a recipe is for several items, all but the first look a little different.
    if (found.heading != &plan.recipe->headings[0])
        for (const std::string& word : found.heading->words) plan.thing += word;
    if (name.text.starts_with("Basic")) plan.rest.clear(), plan.thing.clear();  // the bare body
    return plan;
}

const Ramp* RecipeBook::MeantRamp(const BlockName& name) const {
    for (const std::string& word : name.words)
        if (const auto found = meanings.find(word); found != meanings.end()) return found->second;
    return AnyRamp(name);
}

Drawing RecipeBook::Begin(const BlockName& name, const Plan& plan) const {
    Drawing drawing(*this);
    for (const auto& [letter, ramp] : plan.recipe->inks)
        drawing.inks[letter] = ramp == "any" ? MeantRamp(name) : FindRamp(ramp);
    for (std::size_t i = 0; i < name.colors.size() && i < 3; i++)
        drawing.inks[std::string(1, char('a' + i))] = name.colors[i];
    for (const char* letter : {"a", "b", "c"}) drawing.inks.try_emplace(letter, FindRamp("grey"));
    drawing.name = &name;
    drawing.zoom = plan.zoom;
    drawing.seed = std::uint32_t(HashOf(name.series));
    const std::string special = plan.rest + plan.thing;
    drawing.variation = special.empty() ? 0 : HashOf(special + name.series);
    drawing.own = Dice(HashOf(name.WithoutColors()));
    drawing.number = name.number ? std::to_string(name.number) : "";
    for (const std::string& word : name.all)
        if (word.size() == 1 && word[0] >= 'A' && word[0] <= 'Z') drawing.letter = word;
    drawing.isDim = name.Has("Background") || name.Has("Wallpaper");
    return drawing;
}

void RecipeBook::End(Drawing& drawing, const Plan& plan) const {
    if (plan.badge && drawing.badgeX >= 0) drawing.StampBadge(*plan.badge, drawing.ReadInk("b"));
    drawing.canvas.onlyOver = true;
    for (const Recipe* addition : plan.wear) Run(drawing, addition->steps);
    drawing.canvas.onlyOver = false;
}

Drawing RecipeBook::Draw(const BlockName& name, const Plan& plan, const Moment& moment) const {
    Drawing drawing = Begin(name, plan);
    drawing.frame = drawing.pose = moment.frame;
    drawing.isLit = moment.isLit;
    if (moment.look) Run(drawing, moment.look->lets);
    if (!moment.look || !moment.look->isAnew) Run(drawing, plan.recipe->steps);
    if (moment.look) Run(drawing, moment.look->steps);
    End(drawing, plan);
    return drawing;
}

std::vector<FinishedPicture> RecipeBook::DrawBlock(const BlockName& name) const {
    const Plan plan = PlanOf(name, Find(name));
    std::vector<FinishedPicture> pictures;
    const Drawing first = DrawLook(name, plan, nullptr, pictures);
    for (const Recipe::Look& look : plan.recipe->looks) DrawLook(name, plan, &look, pictures);
    for (const Recipe& recipe : recipes)
        if (recipe.turned.contains(name.text))
            for (const Recipe::Look& look : recipe.looks) DrawLook(name, plan, &look, pictures);
    if (first.glowSize > 0)
        pictures.push_back({"blocks/" + name.text + ".light", Motion::Glow(first.glowSize, first.glow)});
    return pictures;
}

// Draws all frames of a look, or of the still picture. Returns the first drawing, which knows what is left to draw.
Drawing RecipeBook::DrawLook(const BlockName& name, const Plan& plan, const Recipe::Look* look,
                             std::vector<FinishedPicture>& pictures) const {
    constexpr std::array withEffects = {"", "center", "up", "right", "down", "left"};
    const std::string suffix = look ? look->suffix : "";
    const std::string ending = suffix.empty() || suffix[0] == '@' ? suffix : "." + suffix;
    const std::string block = "blocks/" + name.text + ending;
    const auto add = [&](const std::string& path, int frame, Drawing drawing) {
        pictures.push_back({frame ? fmt::format("{}@{}", path, frame) : path, CellOf(drawing, name.number),
                            drawing.pivotX, drawing.pivotY});
    };

    const Drawing first = Draw(name, plan, {.look = look});
    const bool hasEffect = first.hasLitParts && std::ranges::find(withEffects, suffix) != withEffects.end();
    Picture unlit;
    if (hasEffect) {  // its lit parts become an effect over the block that is switched off
        add("icons/" + name.text + ending, 0, first);
        add(block, 0, Draw(name, plan, {.look = look, .isLit = false}));
        unlit = pictures.back().picture;
    }
    for (int frame = 0; frame < first.frames; frame++) {
        add(hasEffect ? block + ".effect" : block, frame,
            frame ? Draw(name, plan, {.look = look, .frame = frame}) : first);
        if (hasEffect) pictures.back().picture = Added(unlit, pictures.back().picture);
        if (frame > 0 || look || hasEffect) continue;
        if (auto icon = IconOf(first, name.number, pictures.back().picture))
            pictures.push_back({"icons/" + name.text, std::move(*icon)});
    }
    return first;
}

Canvas RecipeBook::DrawIcon(const BlockName& name) const {
    return Draw(name, PlanOf(name, Find(name)), {}).FinishCanvas();
}

Canvas RecipeBook::DrawSlot(const BlockName& name, const OutfitSlot& slot, int pose, Wearer wearer) const {
    Plan plan = PlanOf(name, Find(name, slot.recipe));
    plan.zoom = 100;
    plan.rest += plan.badgeWord;  // few worn things have a place for a badge
    Drawing drawing = Begin(name, plan);
    drawing.canvas = Canvas(slot.width, slot.height);
    // It has the colours of its icon, unless that shows it as worn.
    if (const Plan icon = PlanOf(name, Find(name)); !ShowsItself(*icon.recipe))
        for (const auto& [letter, ramp] : Begin(name, icon).inks) drawing.inks[letter] = ramp;
    drawing.slot = slot.recipe;
    drawing.pose = pose;
    drawing.wearer = wearer;
    drawing.badgeX = -1;
    Run(drawing, plan.recipe->steps);
    End(drawing, plan);
    if (wearer == Wearer::Woman) FitToWoman(drawing.canvas);
    if (slot.isFar)
        for (int y = 0; y < slot.height; y++)
            for (int x = 0; x < slot.width; x++) drawing.canvas.Shift(x, y, -1);
    return drawing.FinishCanvas();
}

Canvas RecipeBook::DrawWornWhole(const BlockName& name) const {
    const std::vector<OutfitSlot> slots = SlotsOf(name);
    if (slots.empty()) throw std::runtime_error(name.text + " is not wearable");
    Canvas whole(slots[0].width, slots[0].height);
    for (const OutfitSlot& slot : slots)
        if (&slot == &slots[0] || (slot.width == whole.width && slot.pivotX == slots[0].pivotX && !slot.isFar))
            whole.Blit(DrawSlot(name, slot, 0, Wearer::Nobody), 0, 0);
    return whole;
}

std::vector<FinishedPicture> RecipeBook::DrawWorn(const BlockName& name) const {
    std::vector<FinishedPicture> pictures;
    for (const OutfitSlot& slot : SlotsOf(name))
        for (int pose = 0; pose < slot.poses; pose++)
            pictures.push_back(
                {fmt::format("avatar/{}.{}{}", name.text, slot.name, pose ? fmt::format("@{}", pose) : ""),
                 DrawSlot(name, slot, pose, Wearer::Man).ToPicture(), slot.pivotX, slot.pivotY});
    for (const OutfitSlot& slot : SlotsOf(name)) {
        if (slot.name == "Torso" || slot.name == "Shirt")
            pictures.push_back({fmt::format("avatar/{}.{}.women", name.text, slot.name),
                                DrawSlot(name, slot, 0, Wearer::Woman).ToPicture(), slot.pivotX, slot.pivotY});
        if (slot.name != "Hair") continue;
        constexpr int brim = 13;  // of a hat, above which no hair may be seen
        Canvas flat = DrawSlot(name, slot, 0, Wearer::Man);
        for (int y = 0; y < brim; y++)
            for (int x = 0; x < flat.width; x++) flat.Clear(x, y);
        pictures.push_back({fmt::format("avatar/{}.Hair.flat", name.text), flat.ToPicture(), slot.pivotX, slot.pivotY});
    }
    return pictures;
}

namespace {
// The parts that the game itself colours, "pets/DogHead1.a", and the rest under the plain name.
void DrawDyed(Drawing& drawing, const std::string& path, std::vector<FinishedPicture>& pictures) {
    Canvas whole = drawing.FinishCanvas();
    for (const char letter : drawing.dyed) {
        const Canvas part = whole.TakeOut(drawing.ReadInk(std::string(1, letter)).ramp, FindRamp("coat"));
        if (part.Bounds().width > 0) pictures.push_back({fmt::format("{}.{}", path, letter), part.ToPicture()});
    }
    if (whole.Bounds().width > 0) pictures.push_back({path, whole.ToPicture()});
}
}  // namespace

std::vector<FinishedPicture> RecipeBook::DrawOthers() const {
    std::vector<FinishedPicture> pictures;
    const auto drawLook = [&](const Recipe& recipe, const Recipe::Look* look, const std::string& path,
                              const std::string& number) {
        for (int frame = 0, frames = 1; frame < frames; frame++) {
            Drawing drawing(*this);
            for (const auto& [letter, ramp] : recipe.inks) drawing.inks[letter] = FindRamp(ramp);
            drawing.seed = std::uint32_t(HashOf(path));
            drawing.own = Dice(HashOf(path));
            drawing.number = number;
            drawing.frame = drawing.pose = frame;
            drawing.frames = frames;
            if (look) Run(drawing, look->lets);
            if (!look || !look->isAnew) Run(drawing, recipe.steps);
            if (look) Run(drawing, look->steps);
            frames = drawing.frames;
            const std::string name = look ? path + "." + look->suffix : path;
            if (!drawing.dyed.empty()) return DrawDyed(drawing, name, pictures);
            pictures.push_back(
                {frame ? fmt::format("{}@{}", name, frame) : name, drawing.Finish(), drawing.pivotX, drawing.pivotY});
        }
    };
    const auto draw = [&](const Recipe& recipe, const std::string& path, const std::string& number) {
        drawLook(recipe, nullptr, path, number);
        for (const Recipe::Look& look : recipe.looks) drawLook(recipe, &look, path, number);
    };
    for (const Recipe& recipe : recipes) {
        if (recipe.path.empty()) continue;
        // "numbers/{0-99}" is a hundred pictures.
        const std::size_t open = recipe.path.find('{');
        unsigned first = 0, last = 0;
        if (open == std::string::npos)
            draw(recipe, recipe.path, "");
        else if (std::sscanf(recipe.path.c_str() + open, "{%u-%u}", &first, &last) == 2)
            for (unsigned number = first; number <= last; number++)
                draw(recipe, recipe.path.substr(0, open) + std::to_string(number), std::to_string(number));
    }
    constexpr std::string_view expressions = "ui/expressions/";
    for (const auto& [name, face] : faces)
        // No wider than the head: on its button it is small enough.
        draw({.steps = {{"canvas", {"26", "26"}, name}, {"at", {"-3", "-4"}, name}, {"face", {name}, name}}},
             fmt::format("{}{}", expressions, name), "");
    // Expressions that a player hasn't unlocked yet are grey, with a lock in the corner.
    const Picture lock = std::ranges::find(pictures, "ui/misc/LockTiny", &FinishedPicture::path)->picture;
    for (std::size_t i = 0, count = pictures.size(); i < count; i++)
        if (pictures[i].path.starts_with(expressions))
            pictures.push_back({fmt::format("{}locked_{}", expressions, pictures[i].path.substr(expressions.size())),
                                Locked(pictures[i].picture, lock)});
    return pictures;
}

void RecipeBook::Run(Drawing& drawing, const std::vector<Recipe::Step>& steps) const {
    if (drawing.depth > 9) throw std::runtime_error("the recipe uses itself");
    drawing.depth++;
    for (const Recipe::Step& step : steps) {
        if (drawing.isWaiting && step.verb != "when") continue;
        try {
            drawing.Do(step.verb, step.arguments);
        } catch (const std::exception& error) {
            throw std::runtime_error(step.place + ": " + step.verb + ": " + error.what());
        }
    }
    drawing.depth--;
}

void RecipeBook::Run(Drawing& drawing, const std::string& heading) const {
    const std::vector<std::string> words = WordsOf(heading);
    const Recipe* family = nullptr;  // "use FishBowl" means the bowl itself before the family of that name
    for (const Recipe& recipe : recipes) {
        if (recipe.slot != drawing.slot) continue;
        if (!recipe.path.empty() && recipe.path == heading) return Run(drawing, recipe.steps);
        for (const Recipe::Heading& known : recipe.headings) {
            if (known.words != words) continue;
            if (!known.isFamily) return Run(drawing, recipe.steps);
            if (!family) family = &recipe;
        }
    }
    if (!family) throw std::runtime_error("no recipe \"" + heading + "\"");
    Run(drawing, family->steps);
}
