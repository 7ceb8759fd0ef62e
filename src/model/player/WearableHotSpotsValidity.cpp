#include "model/player/WearableHotSpotsValidity.h"

#include "model/player/PlayerEnums.h"

namespace {
using SlotSet = std::uint64_t;  // one bit a slot
constexpr SlotSet SetOf(std::initializer_list<AnimationHotSpots> slots) {
    SlotSet set = 0;
    for (const AnimationHotSpots slot : slots) set |= SlotSet(1) << int(slot);
    return set;
}

std::array<SlotSet, blockTypeCount> MakeTable();

SlotSet SlotsOf(BlockType type) {
    static const auto table = MakeTable();
    return type != BlockType::None && IsBlockType(int(type)) ? table[std::size_t(type)] : 0;
}
bool Has(SlotSet set, int slot) { return slot >= 0 && slot < 64 && (set >> slot & 1); }
}  // namespace

bool WearableHotSpotsValidity::CanBlockTypeBeNoneInHotSpot(BlockType type, AnimationHotSpots slot, Gender gender) {
    using enum AnimationHotSpots;
    constexpr SlotSet body = SetOf({Face, Eyebrows, Eyeballs, Mouth, Torso, TopArm, BottomArm, Legs, Tights});
    return type != BlockType::None || !(Has(body, int(slot)) || (slot == Shirt && gender == Gender::Female));
}

bool WearableHotSpotsValidity::DoesWearableContainHotSpot(BlockType type, AnimationHotSpots slot, Gender gender) {
    return type == BlockType::None ? CanBlockTypeBeNoneInHotSpot(type, slot, gender) : Has(SlotsOf(type), int(slot));
}

bool WearableHotSpotsValidity::IsWearableInAllWantedHotSpots(BlockType type, const HotSpots& worn) {
    if (type == BlockType::None) return true;
    const SlotSet slots = SlotsOf(type);
    for (int i = 0; i < HotSpots::count; i++)
        if (Has(slots, i) && worn[i] != type) return false;
    return slots != 0;
}

std::vector<AnimationHotSpots> WearableHotSpotsValidity::GetWearableHotSpots(BlockType type) {
    std::vector<AnimationHotSpots> slots;
    for (int i = 0; i < int(AnimationHotSpots::END_OF_THE_ENUM); i++)
        if (Has(SlotsOf(type), i)) slots.push_back(AnimationHotSpots(i));
    return slots;
}

namespace {
using enum BlockType;

std::array<SlotSet, blockTypeCount> MakeTable() {
    std::array<SlotSet, blockTypeCount> table{};
    using enum AnimationHotSpots;
    const auto wear = [&](SlotSet slots, std::initializer_list<BlockType> items) {
        for (const BlockType item : items) table[std::size_t(item)] = slots;
    };
#define SLOTS(...) \
    { __VA_ARGS__ }
#define WORN(slots, ...) wear(SetOf(SLOTS slots), {__VA_ARGS__});
#include "model/player/WearableSlots.def"
    return table;
}
}  // namespace
