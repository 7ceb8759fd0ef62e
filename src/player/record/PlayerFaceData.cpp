/*
 * Unpacks a packed look: gender, skin colour and face animation in five bytes, then a four-byte
 * block number for each spot while whole numbers remain.
 */
#include "player/record/PlayerFaceData.h"

#include "base/Bytes.h"

PlayerFaceData::PlayerFaceData(std::span<const std::uint8_t> bytes) {
    ByteReader in(bytes);
    gender = Gender(in.Read<std::uint8_t>());
    skinColorIndex = in.Read<std::int16_t>();
    defaultFaceAnimationIndex = in.Read<std::int16_t>();
    for (int slot = 0; slot < HotSpots::count && in.Left() >= sizeof(std::int32_t); slot++) {
        const auto type = in.Read<std::int32_t>();
        // An unknown number leaves its spot alone but has used up its bytes, so later spots keep
        // their places.
        if (IsBlockType(type)) hotSpotsBlockTypes[slot] = BlockType(type);
    }
}
