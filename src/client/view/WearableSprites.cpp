// What an item shows in one slot of an avatar, frame by frame.
#include "client/view/GenericStorage.h"
#include "model/player/PlayerEnums.h"

using enum AnimationNames;

namespace {
using Slot = AnimationStorage::AnimationHotSpotArray;

// Some animations use the pictures of others.
AnimationNames RulesOf(AnimationNames animation) {
    switch (animation) {
        case FallParachute: return Fall;
        case UseRocket: return Jump;
        case IdleReset: return Idle;
        default: return animation;
    }
}

// -1 if the slot shows nothing.
int PictureIndex(const Slot& slot, AnimationNames animation, int frame) {
    const auto number = std::size_t(RulesOf(animation));
    if (slot.rules && number < slot.rules->size() && frame >= 0) {
        const std::vector<int>& rule = (*slot.rules)[number];
        if (std::size_t(frame) < rule.size()) {
            const int index = rule[std::size_t(frame)];
            if (index == -1 || (index >= 0 && std::size_t(index) < slot.sprites.size())) return index;
        }
    }
    const int index = slot.defaultSpriteIndex;
    return index >= 0 && std::size_t(index) < slot.sprites.size() ? index : -1;
}

const Slot* FindSlot(const AnimationStorage::WearableArray* wearable, AnimationHotSpots slot) {
    return wearable ? wearable->Find(slot) : nullptr;
}
}  // namespace

const Sprite* GenericStorage::GetAnimationSprite(Gender gender, BlockType type, AnimationHotSpots hotSpot,
                                                 AnimationNames animation, int frame, bool useAlternative) {
    const Slot* slot = FindSlot(FindWearable(type), hotSpot);
    if (!slot) return nullptr;
    if (useAlternative && slot->alternativeSprite) return slot->alternativeSprite;
    const int index = PictureIndex(*slot, animation, frame);
    if (index < 0) return nullptr;
    const auto place = std::size_t(index);
    const bool hasFemale = place < slot->femaleSprites.size() && slot->femaleSprites[place];
    return gender == Gender::Female && hasFemale ? slot->femaleSprites[place] : slot->sprites[place];
}

std::span<const AnimationHotSpots> GenericStorage::GetAnimationHotSpots(BlockType type) {
    const AnimationStorage::WearableArray* wearable = FindWearable(type);
    return wearable ? std::span(wearable->slots) : std::span<const AnimationHotSpots>();
}
bool GenericStorage::DoesAnimationHotSpotsContainHotSpot(BlockType type, AnimationHotSpots slot) {
    const auto slots = GetAnimationHotSpots(type);
    return std::find(slots.begin(), slots.end(), slot) != slots.end();
}
