#include "model/items/Pets.h"

#include "model/data/PetConfigData.h"

void IPet::ValidateNeeds() {
    for (double* need : {&health, &hunger, &happiness, &hygiene, &obedience}) *need = std::clamp(*need, 0.0, 100.0);
}

std::int64_t IPet::GetAdventureEndDateTimeTicks() const {
    const int level = PetConfigData::GetExperienceLevel(experienceAmount);
    return (DateTime::FromTicks(adventureStartDateTimeTicks) + PetConfigData::GetAdventureDuration(level)).ticks;
}
std::int64_t IPet::GetAdventureCooldownEndDateTimeTicks() const {
    return (DateTime::FromTicks(adventureCooldownStartDateTimeTicks) + PetConfigData::adventureCooldown).ticks;
}
