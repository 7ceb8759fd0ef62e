// The small companions kept in the inventory: what they eat and what they can become.
#pragma once
#include <array>
#include <vector>

#include "model/data/OrderedMap.h"
#include "model/player/InventoryKey.h"

struct FamiliarData {
    BlockType familiarBlockType = BlockType::None;
    std::array<BlockType, 2> evolvesInto{};  // None: nothing
    std::int32_t evolveTimeInHours = 0, evolvePrice = 0;
    BlockType eatsType = BlockType::None;
    std::array<std::int32_t, 4> eatsPerLevel{};

    std::int32_t GetEatsAmountAtLevel(std::int32_t level) const;  // levels 1 to 4; -1 for any other
    bool CanBeEvolved() const { return evolvesInto != std::array<BlockType, 2>{}; }
    // What it can evolve into; None for kinds that aren't released yet.
    std::vector<InventoryKey> GetEvolvesIntoAsInventoryKeys() const;
};

namespace Familiars {
inline OrderedMap<BlockType, FamiliarData> familiars;
inline const FamiliarData* GetFamiliarData(BlockType familiar) { return familiars.Find(familiar); }
std::int32_t GetPriceForTimeReduction(std::int64_t timeLeftInTicks);  // gems, to finish an evolution now
}  // namespace Familiars
