#include "Outfit.h"

#include <algorithm>
#include <array>
#include <map>
#include <string>

namespace {
constexpr OutfitSlot Legs(std::string_view name, std::string_view recipe) {
    return {name, recipe, 16, 20, 8, 18, 0, 9, legPoses};  // with room below the soles for wheels and stilts
}
constexpr OutfitSlot Torso(std::string_view name, std::string_view recipe) {
    return {name, recipe, 16, 16, 8, 3, 0, 9};
}
constexpr OutfitSlot Head(std::string_view name, std::string_view recipe, int poses = 1) {
    return {name, recipe, 32, 32, 16, 6, 0, 17, poses};
}
constexpr OutfitSlot FarArm(std::string_view name, std::string_view recipe) {
    return {name, recipe, 8, 16, 4, 13, 4, 16, 1, true};
}
constexpr OutfitSlot NearArm(std::string_view name, std::string_view recipe) {
    return {name, recipe, 8, 16, 4, 13, -4, 16};
}
constexpr OutfitSlot Back(std::string_view name, std::string_view recipe) {
    return {name, recipe, 48, 48, 32, 24, -3, 13};
}

constexpr std::array slots = {
    Back("Back", "Back"),
    Back("Tail", "Tail"),
    FarArm("BottomArm", "Arm"),
    FarArm("BottomArmSleeve", "Sleeve"),
    FarArm("BottomArmGlove", "Glove"),
    OutfitSlot{"BottomArmItem", "Hand", 32, 32, 7, 13, 4, 9, 1, true},
    Legs("Legs", "Legs"),
    Legs("Tights", "Pants"),
    Legs("Pants", "Pants"),
    Legs("Shoes", "Shoes"),
    Torso("Torso", "Torso"),
    Torso("Shirt", "Shirt"),
    Torso("Neck", "Neck"),
    Head("Face", "Face"),
    Head("Eyeballs", "Eyeballs", 11),
    Head("PupilLeft", "PupilLeft", 2),
    Head("PupilRight", "PupilRight", 2),
    Head("Eyelashes", "Eyelashes", 2),
    Head("Mouth", "Mouth", 15),
    Head("Eyebrows", "Eyebrows", 6),
    Head("Beard", "Beard"),
    Head("Hair", "Hair"),
    Head("Glasses", "Glasses"),
    Head("TopEarRing", "Ear"),
    Head("Mask", "Mask"),
    Head("Hat", "Hat"),
    NearArm("TopArm", "Arm"),
    NearArm("TopArmSleeve", "Sleeve"),
    OutfitSlot{"TopArmItem", "Hand", 32, 32, 7, 13, -4, 9},
    NearArm("TopArmGlove", "Glove"),
    OutfitSlot{"Mount", "Mount", 48, 48, 24, 24, 0, 13},
};

constexpr int capePoses = 5;

using Names = std::vector<std::string_view>;
const Names top = {"Shirt", "TopArmSleeve", "BottomArmSleeve"};
const Names whole = {"Shirt", "TopArmSleeve", "BottomArmSleeve", "Pants"};
const Names gloves = {"TopArmGlove", "BottomArmGlove"};

// By the first word of a wearable's name.
const std::map<std::string_view, Names> families = {
    {"Hat", {"Hat"}},
    {"Hair", {"Hair"}},
    {"Mask", {"Mask"}},
    {"Glasses", {"Glasses"}},
    {"Beard", {"Beard"}},
    {"Moustache", {"Beard"}},
    {"Facial", {"Beard"}},
    {"Nose", {"Mask"}},
    {"Ear", {"TopEarRing"}},
    {"Ears", {"TopEarRing"}},
    {"Earrings", {"TopEarRing"}},
    {"Earring", {"TopEarRing"}},
    {"Headphones", {"Hat"}},
    {"Hood", {"Hat"}},
    {"Influencer", {"Hat"}},
    {"Shirt", top},
    {"Coat", top},
    {"Jacket", top},
    {"Tunic", top},
    {"Hoodie", top},
    {"Dress", whole},
    {"Suit", whole},
    {"Overalls", whole},
    {"Jumpsuit", whole},
    {"Robes", whole},
    {"Robe", whole},
    {"Toga", whole},
    {"Onepiece", whole},
    {"Costume", {"Hat", "Shirt", "TopArmSleeve", "BottomArmSleeve", "Pants", "Tail"}},
    {"Underwear", {"Shirt", "Tights"}},
    {"Top", {"Shirt"}},
    {"Pants", {"Pants"}},
    {"Skirt", {"Pants"}},
    {"Tights", {"Tights"}},
    {"Shoes", {"Shoes"}},
    {"Gloves", gloves},
    {"Glove", gloves},
    {"Glowes", gloves},
    {"Wrist", gloves},
    {"Weapon", {"TopArmItem"}},
    {"Backhand", {"BottomArmItem"}},
    {"Wings", {"Back"}},
    {"Cape", {"Back"}},
    {"Back", {"Back"}},
    {"Tail", {"Tail"}},
    {"Neck", {"Neck"}},
    {"Necklace", {"Neck"}},
    {"Scarf", {"Neck"}},
    {"Contact", {"PupilLeft", "PupilRight"}},
    {"Eyebrows", {"Eyebrows"}},
    {"Mouth", {"Mouth"}},
    {"Teeth", {"Mouth"}},
    {"Vampire", {"Mouth"}},
    {"Mount", {"Mount"}},
};
// The body itself, and names whose first word says something else.
const std::map<std::string_view, Names> exact = {
    {"BasicFace", {"Face"}},
    {"BasicEyebrows", {"Eyebrows"}},
    {"BasicEyeballs", {"Eyeballs"}},
    {"BasicPupil", {"PupilLeft", "PupilRight"}},
    {"BasicMouth", {"Mouth"}},
    {"BasicLegs", {"Legs"}},
    {"BasicTorso", {"Torso"}},
    {"BasicTopArm", {"TopArm"}},
    {"BasicBottomArm", {"BottomArm"}},
    {"BasicEyelashes", {"Eyelashes"}},
    {"MagicSpeechBubbleDark", {"Mask"}},
};

// In pixels of the canvas, from its top left corner. One leg through a whole stride: it lands ahead, carries the body,
// pushes off, folds up and swings forward. The other one is half a stride behind.
constexpr Leg Running(int step, float hip) {
    constexpr float stride[][4] = {{2.8f, 5.6f, 4.4f, 10}, {2, 6.4f, 1.6f, 10},     {0, 6, -1.4f, 10},
                                   {-2, 5.6f, -4.2f, 9},   {-1.6f, 5.6f, -4.4f, 7}, {0.6f, 6, -3, 7},
                                   {3.2f, 5, 0.6f, 7},     {4, 4, 4.4f, 8}};
    const auto& [kneeX, kneeY, footX, footY] = stride[step % 8];
    return {hip, 2, hip + kneeX, kneeY, hip + footX, footY};
}
constexpr LegPose Running(int step) { return {Running(step + 4, 8), Running(step, 7)}; }

// Far legs first.
constexpr std::array<LegPose, legPoses> poses = {{
    {{10, 2, 10.4f, 6, 10.6f, 10}, {5.4f, 2, 5.2f, 6, 5.2f, 10}},
    Running(0),
    Running(2),
    Running(4),
    Running(6),
    {{9, 2, 12.4f, 3.4f, 11.6f, 7}, {6, 2, 5.2f, 6, 3, 10}},
    {{9, 2, 11.4f, 5.4f, 12.2f, 9}, {6, 2, 4.4f, 5.4f, 3.2f, 8}},
    {{9, 2, 13, 3.6f, 13, 9}, {6, 2, 11, 4.2f, 11, 10}},
    {{9, 3, 12.6f, 5.6f, 10.6f, 10}, {6, 3, 8.6f, 6.4f, 5.2f, 10}},
    {{9.5f, 2, 11.4f, 6, 12.4f, 10}, {5.5f, 2, 3.8f, 6, 2.6f, 10}},
    {{9, 2, 8.6f, 6, 8, 10}, {6, 2, 10.6f, 4.6f, 9.4f, 8}},
    Running(1),
    Running(3),
    Running(5),
    Running(7),
}};
}  // namespace

std::span<const OutfitSlot> OutfitSlots() { return slots; }

void FitToWoman(Canvas& torso) {
    constexpr int left = 3, right = 12;  // of a man's chest
    const auto drawIn = [&](int edge, int inward, int y) {
        if (!torso.IsFilled(edge, y) || torso.IsFilled(edge - inward, y)) return;  // narrower or wider than the body
        const Pixel pixel = torso.Get(edge, y);
        torso.Clear(edge, y);
        torso.Put(edge + inward, y, {pixel.ramp, pixel.shade, pixel.alpha});
    };
    for (const int y : {5, 6, 7, 8, 9, 10, 11}) drawIn(left, 1, y);
    for (const int y : {5, 6, 10, 11}) drawIn(right, -1, y);
}

const LegPose& PoseOfLegs(int pose) { return poses[std::size_t(pose) % poses.size()]; }

namespace {
// The slots that each item takes up in the game.
const std::map<std::string, Names, std::less<>>& Table() {
    static const auto table = [] {
        constexpr std::pair<std::string_view, std::string_view> rows[] = {
#define WORN(slots, ...) {#slots, #__VA_ARGS__},
#include "model/player/WearableSlots.def"
#undef WORN
        };
        const auto words = [](std::string_view text) {
            Names list;
            while (!text.empty()) {
                const std::size_t begin = text.find_first_not_of(" (,)\n"), end = text.find_first_of(" ,)\n", begin);
                if (begin == std::string_view::npos) break;
                list.push_back(text.substr(begin, end - begin));
                text = end == std::string_view::npos ? std::string_view() : text.substr(end);
            }
            return list;
        };
        std::map<std::string, Names, std::less<>> made;
        for (const auto& [slots, items] : rows)
            for (const std::string_view item : words(items)) made[std::string(item)] = words(slots);
        return made;
    }();
    return table;
}

Names FamilyOf(const BlockName& name) {
    if (const auto found = exact.find(name.text); found != exact.end()) return found->second;
    if (name.text.starts_with("JetPack")) return {"Back"};
    if (name.text.starts_with("FishingRod")) return {"TopArmItem"};
    const auto family = families.find(name.all[0]);
    if (family == families.end()) return {};
    Names names = family->second;
    if (name.Has("Dual") && names == Names{"TopArmItem"}) names.push_back("BottomArmItem");
    return names;
}

const OutfitSlot* Find(std::string_view name) {
    const auto found =
        std::find_if(slots.begin(), slots.end(), [&](const OutfitSlot& slot) { return slot.name == name; });
    return found == slots.end() ? nullptr : &*found;
}
bool IsOnHead(const OutfitSlot& slot) { return slot.width == 32 && slot.pivotX == 16; }
bool Has(const Names& names, std::string_view name) {
    return std::find(names.begin(), names.end(), name) != names.end();
}
}  // namespace

std::vector<OutfitSlot> SlotsOf(const BlockName& name) {
    if (name.text == "SuitInvisibility") return {};
    const Names family = FamilyOf(name);
    const auto known = Table().find(name.text);
    const Names& taken = known == Table().end() ? family : known->second;
    std::vector<OutfitSlot> found;
    const auto add = [&](std::string_view where, std::string_view recipe = {}) {
        const OutfitSlot* slot = Find(where);
        if (!slot ||
            std::any_of(found.begin(), found.end(), [&](const OutfitSlot& each) { return each.name == where; }))
            return;
        found.push_back(*slot);
        if (where == "Back" && name.Has("Cape")) found.back().poses = capePoses;
        if (!recipe.empty()) found.back().recipe = recipe;
    };
    const auto isOnHead = [](std::string_view each) {
        const OutfitSlot* slot = Find(each);
        return slot && IsOnHead(*slot);
    };
    // One picture covers the whole head: in the slot of the item's family, or in the foremost that the item takes up.
    const auto head = std::find_if(family.begin(), family.end(), isOnHead);
    if (head != family.end() && (name.text.starts_with("Basic") || name.all[0] == "Contact")) {
        for (const std::string_view each : family) add(each);
        return found;
    }
    if (head != family.end()) {
        std::string_view where = *head;
        for (const std::string_view each :
             {"Face", "Mouth", "Eyebrows", "TopEarRing", "Beard", "Glasses", "Hair", "Mask", "Hat"})
            if (!Has(taken, *head) && Has(taken, each)) where = each;
        add(where, Find(*head)->recipe);
    }
    for (const std::string_view each : family)
        if (Has(taken, each)) add(each);
    if (head == family.end() && Has(taken, "Hat")) add("Hat");  // a hood
    if (name.all[0] == "Wings" && Has(taken, "Hair")) add("Hair");
    // Some items include other clothes, as a suit goes down to the shoes; but no cape comes with a sword.
    for (const std::string_view each : taken)
        if (Has({"Shirt", "TopArmSleeve", "BottomArmSleeve", "TopArmGlove", "BottomArmGlove", "Pants", "Tights",
                 "Shoes"},
                each))
            add(each);
    if (name.all[0] == "Suit")  // some are a whole new body
        for (const std::string_view each : {"Face", "Torso", "TopArm", "BottomArm", "Legs"})
            if (Has(taken, each)) add(each);
    if (found.empty())  // its name is misleading
        for (const std::string_view each : taken) add(each);
    return found;
}

std::vector<std::string_view> SlotsTakenBy(const BlockName& name) {
    const auto known = Table().find(name.text);
    return known == Table().end() ? FamilyOf(name) : known->second;
}
