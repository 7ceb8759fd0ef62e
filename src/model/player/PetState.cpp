#include "model/player/PetState.h"

void PetState::PetFields(BSONFields& fields) {
    fields("ownerPlayerID", ownerPlayerID)("name", name)("dateOfBirthTicks", dateOfBirthTicks)("gender", gender);
    fields("baseColor", baseColor)("section1Color", section1Color)("section2Color", section2Color);
    fields("section3Color", section3Color)("section4Color", section4Color)("section5Color", section5Color);
    fields("offsetLastMapPointXFromHome", offsetLastMapPointXFromHome);
    fields("interactionTrainCounter", interactionTrainCounter);
    fields("adventureRandomizePrizeSeed", adventureRandomizePrizeSeed);
    fields("totalAdventurePrizesCount", totalAdventurePrizesCount);
    fields("happinessWhenAdventureStarted", happinessWhenAdventureStarted);
    fields("obedienceWhenAdventureStarted", obedienceWhenAdventureStarted)("experienceAmount", experienceAmount);
    fields("health", health)("hunger", hunger)("happiness", happiness)("hygiene", hygiene)("obedience", obedience);
    fields("lastInteractionPetDateTimeTicks", lastInteractionPetDateTimeTicks);
    fields("lastInteractionTrainDateTimeTicks", lastInteractionTrainDateTimeTicks);
    fields("lastStatsUpdatedDateTimeTicks", lastStatsUpdatedDateTimeTicks);
    fields("sicknessStartDateTimeTicks", sicknessStartDateTimeTicks);
    fields("freezeStartDateTimeTicks", freezeStartDateTimeTicks)("freezeEndDateTimeTicks", freezeEndDateTimeTicks);
    fields("adventureStartDateTimeTicks", adventureStartDateTimeTicks);
    fields("adventureCooldownStartDateTimeTicks", adventureCooldownStartDateTimeTicks);
    fields("totalAdventureDateTimeTicks", totalAdventureDateTimeTicks)("isAtAdventure", isAtAdventure);
}
