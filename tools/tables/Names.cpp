#include "Names.h"

#include <algorithm>
#include <cctype>
#include <set>
#include <vector>

#include "base/Text.h"

namespace {
using Words = std::vector<std::string>;
using WordSet = std::set<std::string, std::less<>>;

// Families that are named in their own way; "{}" is the name of the rest.
struct Family {
    std::string_view prefix;
    const char* form;
};
constexpr Family families[] = {
    {"Blueprint", "{} Blueprint"},
    {"FishingRod", "{} Fishing Rod"},
    {"FishingIngredient", "Sunken {}"},
    {"Fish", "{}"},
    {"TrophyFish", "{} Trophy"},
    {"TrophyMiningGemstone", "{} Trophy"},
    {"JetRaceIngredient", "{} Jet Part"},
    {"MiningGemStone", "{} Vein"},
    {"MiningGem", "{}"},
    {"MiningIngredient", "Buried {}"},
    {"ButterflyDay", "{} Butterfly"},
    {"ButterflyNight", "{} Moth"},
    {"FAMFoodJello", "{} Jello Cup"},
    {"FAMFood", "{}"},
    {"PetFood", "{} Food"},
    {"MountFlying", "Flying {}"},
    {"JetPack", "{} Jetpack"},
    {"ContactLenses", "{} Contact Lenses"},
    {"NeckFloater", "{} Floater"},
    {"EarRing", "{} Earring"},
    {"OrbWeather", "{} Weather Orb"},
    {"OrbLighting", "{} Light Orb"},
    {"PotionSpeechBubble", "{} Speech Potion"},
    {"MagicSpeechBubble", "{} Speech Bubble"},
    {"CountryBlock", "{} Flag Block"},
    {"MiningNugget", "{} Nugget"},
    {"PixelBlock", "{} Pixel Block"},
    {"PixelBackground", "{} Pixel Background"},
    {"PixelPlatform", "{} Pixel Platform"},
    {"WiringLogicGate", "{} Gate"},
    {"WiringTrigger", "Wired {}"},
};

// These words come first in a name, wherever they are in the type.
const WordSet colors = {"Black", "White", "Grey",   "Red",  "Orange", "Yellow", "Green", "Blue",   "Purple",   "Pink",
                        "Brown", "Beige", "Golden", "Gold", "Silver", "Bronze", "Cyan",  "Violet", "Turquoise"};
const WordSet leading = {"Tiny",  "Small", "Medium",   "Large",    "Huge",       "Mini",    "Wooden",
                         "Basic", "Fine",  "Superior", "Flawless", "Reinforced", "Premium", "Snowy"};
// Words that say where an item belongs and not what it is.
const WordSet unspoken = {"Weapon", "Consumable", "Backhand", "Back", "Item", "Neck"};
// "HatElf" is an Elf Hat.
const WordSet movedBehind = {"Hat",      "Mask",   "Hair",     "Shirt",    "Pants",  "Shoes",    "Glasses", "Beard",
                             "Cape",     "Coat",   "Dress",    "Gloves",   "Glove",  "Suit",     "Wings",   "Tail",
                             "Skirt",    "Jacket", "Gun",      "Sword",    "Scarf",  "Orb",      "Tights",  "Potion",
                             "Shard",    "Lure",   "Lock",     "Tile",     "Trophy", "Overalls", "Pennant", "Wallpaper",
                             "Necklace", "Hoodie", "Eyebrows", "Door",     "Hatch",  "Torch",    "Sign",    "Nose",
                             "Robes",    "Tunic",  "Costume",  "Onepiece", "Glowes", "Portal"};
// Items that need no word for their family: a cap is a hat anyway.
const WordSet complete = {"Cap",     "Boots",   "Sneakers", "Jeans",  "Shorts",   "Helmet",    "Crown",  "Fedora",
                          "Hoodie",  "Sandals", "Slippers", "Beret",  "Sombrero", "Stetson",   "Hood",   "Headband",
                          "Woolcap", "Skimask", "Blouse",   "Skates", "Goggles",  "Moustache", "Katana", "Axe",
                          "Hammer",  "Staff",   "Spear",    "Dagger", "Mittens",  "Ring",      "Tophat", "Floater",
                          "Ears",    "Tiera",   "Scarf",    "Beanie", "Eyepatch", "Halo"};

Words SplitWords(std::string_view type) {
    Words words;
    const auto is = [&](std::size_t at, int (*test)(int)) { return at < type.size() && test(type[at]); };
    for (std::size_t i = 0; i < type.size(); i++) {
        const bool begins = i == 0 || (is(i, std::isupper) && (!is(i - 1, std::isupper) || is(i + 1, std::islower))) ||
                            (is(i, std::isdigit) && !is(i - 1, std::isdigit) && !is(i - 1, std::isupper));
        if (begins) words.emplace_back();
        words.back() += type[i];
    }
    // "LightBlue" is one colour.
    for (std::size_t i = 0; i + 1 < words.size(); i++)
        if ((words[i] == "Light" || words[i] == "Dark") && colors.contains(words[i + 1])) {
            words[i] += " " + words[i + 1];
            words.erase(words.begin() + std::ptrdiff_t(i) + 1);
        }
    return words;
}
bool IsLeading(const std::string& word) {
    return colors.contains(word) || leading.contains(word) || Contains(word, " ");
}

// Correct spellings of words in the types. Characters from films get names of our own.
constexpr std::pair<const char*, const char*> spelled[] = {
    {"X Mas", "Xmas"},
    {"T Rex", "T-Rex"},
    {"3 D ", "3D "},
    {"J Pop", "J-Pop"},
    {"Boi", "Boy"},
    {"Tracktor", "Tractor"},
    {"Sargophagus", "Sarcophagus"},
    {"Liquorish", "Liquorice"},
    {"Boquette", "Bouquet"},
    {"Carneval", "Carnival"},
    {"Highheels", "High Heels"},
    {"Braded", "Braided"},
    {"Tiera", "Tiara"},
    {"Glowes", "Gloves"},
    {"Gansta", "Gangsta"},
    {"Ear Earring", "Earring"},
    {"Blin ", "Bling "},
    {"Baseballbat", "Baseball Bat"},
    {" Of ", " of "},
    {"Batman", "Bat Hero"},
    {"Superhero Hulk", "Muscle Hero"},
    {"Flash Shirt", "Lightning Shirt"},
    {"Kruger", "Nightmare"},
    {"Jason", "Camper"},
    {"Pinhead", "Needle Head"},
    {"Chucky", "Evil Doll"},
    {"Hannibal", "Muzzle"},
    {"Saw Billy Puppet", "Evil Puppet"},
    {"Khaleesi", "Dragon Queen"},
    {"De Vil", "Two Faced"},
    {"Mc Fly", "Time Traveller"},
    {"Witcher", "Monster Hunter"},
    {"Skyrim", "Highland"},
};
std::string Joined(Words words) {
    std::string name = Join(words, " ");
    for (const auto& [type, word] : spelled) name = ReplaceAll(name, type, word);
    return name;
}

// "Gremlin4B" is the fourth stage of a gremlin, in the second of two variants.
std::string FamiliarName(std::string_view kind) {
    static constexpr const char* stages[] = {"Little", "Young", "Brave", "Mighty", "Ancient", "Fabled", "Divine"};
    static constexpr const char* variants[] = {"", "Wild ", "Royal "};
    const std::size_t digit = kind.find_first_of("1234567");
    if (digit == std::string_view::npos || digit + 2 != kind.size()) return Joined(SplitWords(kind));
    const std::string name = Joined(SplitWords(kind.substr(0, digit)));
    const int variant = std::clamp(kind[digit + 1] - 'A', 0, 2);
    return std::string(stages[kind[digit] - '1']) + " " + variants[variant] + name;
}
}  // namespace

std::string NameFromWords(std::string_view type) {
    if (type.starts_with("Familiar")) return FamiliarName(type.substr(8));
    for (const Family& family : families) {
        const std::string_view rest = type.substr(std::min(family.prefix.size(), type.size()));
        if (!type.starts_with(family.prefix) || rest.empty() || std::islower(rest[0])) continue;
        const std::string name = NameFromWords(rest);
        const bool saysItself = name.ends_with("moth") || name.ends_with("Moth");
        return saysItself ? name : ReplaceAll(family.form, "{}", name);
    }

    Words words = SplitWords(type);
    while (words.size() > 1 && unspoken.contains(words[0])) words.erase(words.begin());
    if (words.size() > 1 && movedBehind.contains(words[0])) {
        const auto rest = words.begin() + 1;
        const bool isComplete = std::any_of(
            rest, words.end(), [&](const std::string& word) { return complete.contains(word) || word == words[0]; });
        if (isComplete)
            words.erase(words.begin());
        else
            std::rotate(words.begin(), rest, words.end());
    }
    // "HatCapNavy": what remains may begin with the thing itself.
    if (words.size() > 1 && complete.contains(words[0])) std::rotate(words.begin(), words.begin() + 1, words.end());
    std::stable_partition(words.begin(), words.end(), IsLeading);
    return Joined(words);
}
