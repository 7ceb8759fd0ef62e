#include "client/view/AnimationStorage.h"

#include <map>

#include "base/EnumNames.h"
#include "base/Numbers.h"
#include "client/looks/AvatarParts.h"
#include "model/player/WearableHotSpotsValidity.h"

using enum AnimationHotSpots;

namespace {
using Slot = AnimationStorage::AnimationHotSpotArray;
using Wearable = AnimationStorage::WearableArray;

void Enter(SpriteList& list, std::string_view number, const Sprite& sprite) {
    const auto index = std::size_t(std::clamp(ParseInt32(number).value_or(0), 0, 99));
    if (list.size() <= index) list.resize(index + 1);
    list[index] = &sprite;
}

// The parts of the body that show under most items, and the blocks with their pictures.
constexpr std::pair<AnimationHotSpots, BlockType> body[] = {
    {Face, BlockType::BasicFace},           {Eyeballs, BlockType::BasicEyeballs}, {Mouth, BlockType::BasicMouth},
    {Eyebrows, BlockType::BasicEyebrows},   {Torso, BlockType::BasicTorso},       {TopArm, BlockType::BasicTopArm},
    {BottomArm, BlockType::BasicBottomArm}, {Legs, BlockType::BasicLegs},         {PupilLeft, BlockType::BasicPupil},
    {PupilRight, BlockType::BasicPupil}};
// Items worn on the head can be drawn in any of its slots, as all share one canvas. Slots that cover the others come
// first.
constexpr AnimationHotSpots onTheHead[] = {Hat, Mask, Glasses, Hair, Beard, TopEarRing, Eyebrows, Face};

using Looks = std::map<AnimationHotSpots, Slot>;

std::map<BlockType, Looks> DrawnLooks() {
    std::map<BlockType, Looks> drawn;
    constexpr std::string_view folder = "avatar/";
    Sprites::ForEach(folder, [&](const Sprite& sprite) {
        const std::string_view name = std::string_view(sprite.name).substr(folder.size());
        const std::size_t dot = name.find('.'), at = std::min(name.find('@'), name.size());
        if (dot >= at) return;
        const std::size_t look = std::min(name.find('.', dot + 1), at);
        const auto type = BlockTypeNamed(name.substr(0, dot));
        const auto hotSpot = Named<AnimationHotSpots>(name.substr(dot + 1, look - dot - 1));
        if (!type || !hotSpot) return;
        Slot& slot = drawn[*type][*hotSpot];
        const std::string_view variant = name.substr(look, at - look),
                               number = name.substr(std::min(at + 1, name.size()));
        if (variant == ".flat")
            slot.alternativeSprite = &sprite;
        else
            Enter(variant == ".women" ? slot.femaleSprites : slot.sprites, number, sprite);
    });
    return drawn;
}

// A picture for a slot of the head that the item doesn't occupy moves to one that it does. Where the item has no
// picture, the body shows.
void FillGaps(Looks& looks, const Wearable& wearable, const std::map<BlockType, Looks>& drawn) {
    const auto covers = [&](AnimationHotSpots slot) { return std::ranges::count(wearable.slots, slot) > 0; };
    for (const AnimationHotSpots from : onTheHead) {
        const auto picture = looks.find(from);
        if (picture == looks.end() || covers(from)) continue;
        const auto* to = std::ranges::find_if(onTheHead, covers);
        if (to != std::end(onTheHead)) looks.try_emplace(*to, picture->second);
    }
    if (wearable.blockType == BlockType::SuitInvisibility) return;
    for (const auto& [slot, basic] : body)
        if (const auto bare = drawn.find(basic); covers(slot) && bare != drawn.end())
            looks.try_emplace(slot, bare->second.at(slot));
}
}  // namespace

const Slot* Wearable::Find(AnimationHotSpots slot) const {
    for (const Slot& each : animationHotSpots)
        if (each.animationHotSpot == slot) return &each;
    return nullptr;
}

void AnimationStorage::FillFromPictures() {
    const std::map<BlockType, Looks> drawn = DrawnLooks();
    for (int i = 1; i < blockTypeCount; i++) {
        const auto type = BlockType(i);
        Wearable wearable{.blockType = type, .slots = WearableHotSpotsValidity::GetWearableHotSpots(type)};
        if (type == BlockType::BasicPupil) wearable.slots = {PupilLeft, PupilRight};
        if (wearable.slots.empty()) continue;
        const auto found = drawn.find(type);
        Looks looks = found == drawn.end() ? Looks() : found->second;
        FillGaps(looks, wearable, drawn);
        for (const AnimationHotSpots slot : wearable.slots) {
            const auto look = looks.find(slot);
            if (look == looks.end()) continue;
            look->second.animationHotSpot = slot;
            look->second.rules = &AvatarParts::PicturesOf(slot);
            wearable.animationHotSpots.push_back(look->second);
        }
        wearables.push_back(std::move(wearable));
    }
}
