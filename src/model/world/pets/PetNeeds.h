// The needs of pets. Client and server update a pet's record by the same rules, so that only players' actions are sent.
#pragma once
#include <vector>

#include "model/config/PetTypes.h"
#include "model/items/Pets.h"

enum class PetNeed { Health, Hunger, Happiness, Hygiene, Obedience, Experience };

namespace PetNeeds {
// Updates the needs in whole minutes, however often it is called. Nothing changes while the pet is frozen or away.
void Live(IPet& pet, DateTime now);
double PerHour(const IPet& pet, PetNeed need);
double ValueOf(const IPet& pet, PetNeed need);

AIPetType KindOf(const IPet& pet);
int LevelOf(const IPet& pet);
bool CanLevelUp(const IPet& pet);  // it gains no experience until it does
bool CanClaimPrize(const IPet& pet);
bool IsResting(const IPet& pet, DateTime now);  // from its last adventure
bool DoesStrokingHelp(const IPet& pet, DateTime now);
bool DoesTrainingHelp(const IPet& pet, DateTime now);
}  // namespace PetNeeds
