#include "model/player/PlayerFaceData.h"

#include "base/Bytes.h"
#include "model/config/Avatar.h"
#include "model/config/CommonValues.h"
#include "model/config/blocks/BlockTable.h"
#include "model/config/rules/AvatarLook.h"
#include "model/config/rules/Faces.h"

using namespace ConfigData;

std::int32_t FitFaceIndex(std::int32_t index) {
    return std::size_t(index) < faceAnimations.size() ? index : GetIndexOfFaceAnimation(defaultFaceAnimation);
}
std::int32_t FitSkinColorIndex(std::int32_t index, std::span<const BlockType> worn) {
    const bool isGiven = IsBlockSkinColorIndexOverriding(index) && std::ranges::any_of(worn, [&](BlockType item) {
                             return GetBlockSkinColorIndex(item) == index;
                         });
    return IsBlockSkinColorIndexNormal(index) || isGiven ? index : defaultSkinColorIndex;
}

PlayerFaceData::PlayerFaceData(std::span<const std::uint8_t> bytes) {
    ByteReader in(bytes);
    gender = Gender(in.Read<std::uint8_t>()) == Gender::Female ? Gender::Female : Gender::Male;
    const std::int32_t skin = in.Read<std::int16_t>();
    defaultFaceAnimationIndex = FitFaceIndex(in.Read<std::int16_t>());
    for (int slot = 0; slot < HotSpots::count && in.Left() >= sizeof(std::int32_t); slot++) {
        const auto type = in.Read<std::int32_t>();
        if (IsBlockType(type)) hotSpotsBlockTypes[slot] = BlockType(type);
    }
    skinColorIndex = FitSkinColorIndex(skin, hotSpotsBlockTypes);
}

std::vector<std::uint8_t> PlayerFaceData::Bytes() const {
    ByteArray bytes;
    Append(bytes, std::uint8_t(gender));
    Append(bytes, std::int16_t(skinColorIndex));
    Append(bytes, std::int16_t(defaultFaceAnimationIndex));
    for (const BlockType type : hotSpotsBlockTypes) Append(bytes, std::int32_t(type));
    return bytes;
}
