#include "Outfit.h"

#include <algorithm>
#include <array>
#include <map>

namespace {
constexpr OutfitSlot Legs(std::string_view name, std::string_view recipe) {
    return {name, recipe, 16, 12, 8, 10, 0, 9, legPoses};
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
    return {name, recipe, 8, 16, 4, 13, -3, 16};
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
    OutfitSlot{"BottomArmItem", "Hand", 32, 32, 8, 16, 4, 9, 1, true},
    Legs("Legs", "Legs"),
    Legs("Tights", "Pants"),
    Legs("Shoes", "Shoes"),
    Legs("Pants", "Pants"),
    Torso("Torso", "Torso"),
    Torso("Shirt", "Shirt"),
    Torso("Neck", "Neck"),
    Head("Face", "Face"),
    Head("Eyeballs", "Eyeballs"),
    Head("PupilLeft", "PupilLeft"),
    Head("PupilRight", "PupilRight"),
    Head("Eyelashes", "Eyelashes", 3),
    Head("Mouth", "Mouth", 7),
    Head("Eyebrows", "Eyebrows", 4),
    Head("Beard", "Beard"),
    Head("Hair", "Hair"),
    Head("Glasses", "Glasses"),
    Head("TopEarRing", "Ear"),
    Head("Mask", "Mask"),
    Head("Hat", "Hat"),
    NearArm("TopArm", "Arm"),
    NearArm("TopArmSleeve", "Sleeve"),
    OutfitSlot{"TopArmItem", "Hand", 32, 32, 8, 16, -3, 9},
    NearArm("TopArmGlove", "Glove"),
    Back("Mount", "Mount"),
};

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
    {"Costume", whole},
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

// In pixels of the canvas, from its top left corner. Far legs first.
constexpr std::array<LegPose, legPoses> poses = {{
    {{9.5f, 2, 9.7f, 6, 9.7f, 10}, {5.5f, 2, 5.7f, 6, 5.7f, 10}},
    {{9, 2, 6, 6, 2.6f, 8.6f}, {6, 2, 9.6f, 5.6f, 12, 10}},
    {{9, 2, 8.4f, 6, 5.2f, 8}, {6, 2, 8, 6, 7.4f, 10}},
    {{9, 2, 11, 5.6f, 12.6f, 10}, {6, 2, 5, 6, 2, 8.6f}},
    {{9, 2, 9.6f, 6, 9, 10}, {6, 2, 7.6f, 6, 4.4f, 8}},
    {{9, 2, 11.4f, 5, 10.4f, 8.4f}, {6, 2, 5.6f, 6, 3, 8.8f}},
    {{9, 2, 10.6f, 6, 12, 9.4f}, {6, 2, 5, 6, 3.6f, 9.6f}},
}};
}  // namespace

std::span<const OutfitSlot> OutfitSlots() { return slots; }

const LegPose& PoseOfLegs(int pose) { return poses[std::size_t(pose) % poses.size()]; }

std::vector<const OutfitSlot*> SlotsOf(const BlockName& name) {
    Names names;
    if (const auto found = exact.find(name.text); found != exact.end())
        names = found->second;
    else if (name.text.starts_with("JetPack"))
        names = {"Back"};
    else if (name.text.starts_with("FishingRod"))
        names = {"TopArmItem"};
    else if (const auto family = families.find(name.all[0]); family != families.end())
        names = family->second;
    if (name.Has("Dual") && names == Names{"TopArmItem"}) names.push_back("BottomArmItem");
    std::vector<const OutfitSlot*> found;
    for (const OutfitSlot& slot : slots)
        if (std::find(names.begin(), names.end(), slot.name) != names.end()) found.push_back(&slot);
    return found;
}
