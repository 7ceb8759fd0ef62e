// A placed pet, which is stored on the tile that is its home.
#pragma once
#include "model/items/WorldItemBase.h"
#include "model/player/PetState.h"

struct IPet : WorldItemBase, PetState {
    void ValidateNeeds();  // 0 to 100
    bool IsFrozen() const { return freezeStartDateTimeTicks != 0; }
    bool IsSick() const { return sicknessStartDateTimeTicks != 0; }
    std::int64_t GetAdventureEndDateTimeTicks() const;
    std::int64_t GetAdventureCooldownEndDateTimeTicks() const;

protected:
    void Fields(BSONFields& fields) override { PetFields(fields); }
};
