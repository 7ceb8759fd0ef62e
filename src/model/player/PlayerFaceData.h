// How a clan member looks, packed into a few bytes: gender, skin colour, face, worn items.
#pragma once
#include <span>
#include <vector>

#include "model/player/HotSpots.h"
#include "model/player/PlayerEnums.h"

// The index itself if it is valid, otherwise that of the default face or colour. A colour is valid if players can
// choose it, or if a worn item brings it.
std::int32_t FitFaceIndex(std::int32_t index);
std::int32_t FitSkinColorIndex(std::int32_t index, std::span<const BlockType> worn);

struct PlayerFaceData {
    Gender gender = Gender::Male;
    std::int32_t skinColorIndex = 0, defaultFaceAnimationIndex = 0;
    HotSpots hotSpotsBlockTypes;

    PlayerFaceData() = default;
    bool operator==(const PlayerFaceData&) const = default;
    explicit PlayerFaceData(std::span<const std::uint8_t> bytes);  // throws std::out_of_range if there are too few
    std::vector<std::uint8_t> Bytes() const;
};
