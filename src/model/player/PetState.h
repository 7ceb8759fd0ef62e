// The state of a pet, either as an item in the inventory or placed in a world. Times and durations are in ticks; a time
// of 0 isn't set.
#pragma once
#include "model/bson/BSONFields.h"
#include "model/player/PlayerEnums.h"

struct PetState {
    std::string ownerPlayerID, name;
    std::int64_t dateOfBirthTicks = 0;
    Gender gender = Gender::Male;
    std::int32_t baseColor = 0, section1Color = 0, section2Color = 0, section3Color = 0, section4Color = 0;
    std::int32_t section5Color = 0;
    std::int32_t offsetLastMapPointXFromHome = 0;  // in tiles
    std::int32_t interactionTrainCounter = 0;
    std::int32_t adventureRandomizePrizeSeed = -1;  // below 0 there is nothing to claim
    std::int32_t totalAdventurePrizesCount = 0;
    double happinessWhenAdventureStarted = 0, obedienceWhenAdventureStarted = 0, experienceAmount = 0;
    double health = 80, hunger = 55, happiness = 55, hygiene = 55, obedience = 50;  // 0 to 100
    std::int64_t lastInteractionPetDateTimeTicks = 0, lastInteractionTrainDateTimeTicks = 0;
    std::int64_t lastStatsUpdatedDateTimeTicks = 0, sicknessStartDateTimeTicks = 0;
    std::int64_t freezeStartDateTimeTicks = 0, freezeEndDateTimeTicks = 0;
    std::int64_t adventureStartDateTimeTicks = 0, adventureCooldownStartDateTimeTicks = 0;
    std::int64_t totalAdventureDateTimeTicks = 0;
    bool isAtAdventure = false;

    void PetFields(BSONFields& fields);
};
