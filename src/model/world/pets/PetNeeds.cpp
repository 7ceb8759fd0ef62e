#include "model/world/pets/PetNeeds.h"

#include "model/data/PetConfigData.h"

using namespace PetConfigData;

namespace {
using enum PetNeed;

// How much one need changes another per hour: from 75 up, from 50, from 25, above 0, and at 0.
struct Influence {
    PetNeed on, by;
    std::array<float, 5> perHour;
};
constexpr Influence influences[] = {
    {Health, Hunger, {0, 0, -1, -3, -5}},
    {Health, Hygiene, {0, 0, -1, -2, -5}},
    {Happiness, Health, {2, 1, -1, -2, -3}},
    {Happiness, Hunger, {2, 1, -1, -2, -3}},
    {Happiness, Hygiene, {2, 1, -1, -2, -3}},
    {Obedience, Happiness, {-0.5f, -0.5f, -1, -2, -5}},
    {Experience, Happiness, {100, 50, 0, -20, -50}},
};
constexpr std::array<float, 5> experienceWhileSick{50, 25, 0, -40, -100};

std::size_t BandOf(double value) {
    return value >= statsAbove75 ? 0 : value >= statsAbove50 ? 1 : value >= statsAbove25 ? 2 : value > 0 ? 3 : 4;
}
// How much a need changes on its own.
float OwnPerHour(const IPet& pet, PetNeed need) {
    switch (need) {
        case Health:
            return pet.IsSick() ? -10.f : pet.hunger >= statsAbove50 && pet.hygiene >= statsAbove50 ? 7.f : 0.f;
        case Hunger: return -7;
        case Hygiene: return -4;
        case Happiness: return pet.IsSick() ? -5.f : 0.f;
        default: return 0;
    }
}

double After(const IPet& pet, PetNeed need, double seconds) {
    double value = PetNeeds::ValueOf(pet, need);
    if (need == Experience && (PetNeeds::LevelOf(pet) >= topLevel || PetNeeds::CanLevelUp(pet))) return value;
    // Each part is rounded separately, on client and server alike.
    const auto add = [&](float perHour) { value += double(float(double(perHour) / 3600 * seconds)); };
    for (const Influence& each : influences) {
        if (each.on != need) continue;
        const auto& perHour = need == Experience && pet.IsSick() ? experienceWhileSick : each.perHour;
        add(perHour[BandOf(PetNeeds::ValueOf(pet, each.by))]);
    }
    add(OwnPerHour(pet, need));
    return value;
}

// Waiting never changes the level. The highest one has no upper limit.
double WithinLevel(double experience, int level) {
    constexpr double margin = 0.05;
    const double begin = GetTotalExperienceAmountToLevel(level), end = GetTotalExperienceAmountToLevel(level + 1);
    if (experience < begin) return begin + margin;
    return level < topLevel && experience > end ? end - margin : experience;
}

bool IsLongAgo(std::int64_t ticks, TimeSpan span, DateTime now) { return ticks < (now - span).ticks; }
}  // namespace

double PetNeeds::ValueOf(const IPet& pet, PetNeed need) {
    switch (need) {
        case Health: return pet.health;
        case Hunger: return pet.hunger;
        case Happiness: return pet.happiness;
        case Hygiene: return pet.hygiene;
        case Obedience: return pet.obedience;
        case Experience: return pet.experienceAmount;
    }
    return 0;
}

void PetNeeds::Live(IPet& pet, DateTime now) {
    if (pet.IsFrozen() || pet.isAtAdventure) return;
    std::int64_t& last = pet.lastStatsUpdatedDateTimeTicks;
    if (last <= 0) {
        last = now.ticks;
        return;
    }
    const std::int64_t minutes = (now.ticks - last) / statsUpdateCooldown.ticks;
    if (minutes < 1) return;
    // Everything is calculated from the state before, even after days without a player.
    const IPet before = pet;
    const double seconds = double(minutes) * statsUpdateCooldown.TotalSeconds();
    pet.health = After(before, Health, seconds);
    pet.hunger = After(before, Hunger, seconds);
    pet.happiness = After(before, Happiness, seconds);
    pet.hygiene = After(before, Hygiene, seconds);
    pet.obedience = After(before, Obedience, seconds);
    pet.ValidateNeeds();
    pet.experienceAmount = WithinLevel(After(before, Experience, seconds), LevelOf(before));
    last += minutes * statsUpdateCooldown.ticks;
}

double PetNeeds::PerHour(const IPet& pet, PetNeed need) {
    if (pet.IsFrozen() || pet.isAtAdventure) return 0;
    return After(pet, need, 3600) - ValueOf(pet, need);
}

AIPetType PetNeeds::KindOf(const IPet& pet) { return GetPetTypeByBlockType(pet.blockType); }
int PetNeeds::LevelOf(const IPet& pet) { return GetExperienceLevel(pet.experienceAmount); }
bool PetNeeds::CanLevelUp(const IPet& pet) {
    constexpr double margin = 0.1;
    const int level = LevelOf(pet);
    return level < topLevel && pet.experienceAmount > GetTotalExperienceAmountToLevel(level + 1) - margin;
}
bool PetNeeds::CanClaimPrize(const IPet& pet) { return !pet.isAtAdventure && pet.adventureRandomizePrizeSeed >= 0; }
bool PetNeeds::IsResting(const IPet& pet, DateTime now) {
    return now.ticks < pet.GetAdventureCooldownEndDateTimeTicks();
}
bool PetNeeds::DoesStrokingHelp(const IPet& pet, DateTime now) {
    return IsLongAgo(pet.lastInteractionPetDateTimeTicks, interactionPetCooldown, now);
}
bool PetNeeds::DoesTrainingHelp(const IPet& pet, DateTime now) {
    return pet.interactionTrainCounter < trainingsThatAlwaysCount ||
           IsLongAgo(pet.lastInteractionTrainDateTimeTicks, trainCooldown, now);
}
