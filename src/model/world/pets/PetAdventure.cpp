#include "model/world/pets/PetAdventure.h"

#include "model/data/EventDates.h"
#include "model/data/PetConfigData.h"
#include "model/world/pets/SubtractiveRandom.h"

namespace {
using enum BlockType;

struct Prize {
    BlockType type;
    float perHour;
    bool growsWithLevel = false;
    std::optional<WorldRandomEventType> event = std::nullopt;  // that must run when the adventure begins
};
constexpr Prize prizes[] = {
    {ConsumableGemPouchBronze, 1},
    {ConsumableGemPouchSilver, 0.1f},
    {ConsumableGemPouchGolden, 0.001f},
    {ConsumableTreasureChestBronze, 0.125f},
    {ConsumableTreasureChestSilver, 0.025f},
    {ConsumableTreasureChestGolden, 0.0025f},
    {ConsumableTreasureKeyBronze, 0.0625f},
    {ConsumableTreasureKeySilver, 0.0125f},
    {ConsumableTreasureKeyGolden, 0.00125f},
    {ConsumableBubblegumTokenBronze, 10, true},
    {ConsumableBubblegumTokenSilver, 1, true},
    {ConsumableBubblegumTokenGold, 0.02f, true},
    {LureCrabBait, 0.02f, true},
    {IngredientZombieHand, 0.5f, false, WorldRandomEventType::HalloweenSpirits},
};
constexpr double levelMultipliers[PetConfigData::topLevel] = {0.413, 0.442, 0.471, 0.512, 0.566,
                                                              0.634, 0.72,  0.828, 0.992, 1.216};

double MultiplierOf(double need) {
    return double(need >= PetConfigData::statsAbove75   ? 1.0f
                  : need >= PetConfigData::statsAbove50 ? 0.7f
                  : need >= PetConfigData::statsAbove25 ? 0.5f
                                                        : 0.3f);
}
}  // namespace

// The order of the multiplications matters: a chance that differs in its last digit leads to other finds.
std::vector<BlockType> PetAdventure::Finds(const Way& way) {
    constexpr double perMinute = double(1.0f / 60);
    const bool isLevel = way.level >= 1 && way.level <= PetConfigData::topLevel;
    const double grown = levelMultipliers[isLevel ? way.level - 1 : PetConfigData::topLevel - 1];
    const double happiness = MultiplierOf(way.happiness), obedience = MultiplierOf(way.obedience);
    const std::int64_t minutes = std::max<std::int64_t>(0, way.end - way.begin) / TimeSpan::ticksPerMinute;
    std::vector<BlockType> finds;
    SubtractiveRandom master(way.seed);
    for (const Prize& prize : prizes) {
        SubtractiveRandom own(master.Next(0, INT32_MAX));
        if (minutes < 1) continue;
        if (prize.event && !EventDates::IsEventActive(*prize.event, DateTime::FromTicks(way.begin))) continue;
        const double usual = double(prize.perHour) * perMinute;
        const double chance = prize.event ? obedience * (happiness * usual)
                                          : usual * (prize.growsWithLevel ? grown : 1.0) * happiness * obedience;
        for (std::int64_t minute = 0; minute < minutes; minute++)
            if (chance > own.NextDouble()) finds.push_back(prize.type);
    }
    return finds;
}

std::vector<BlockType> PetAdventure::FindsSoFar(const IPet& pet, DateTime now) {
    return Finds({.level = PetConfigData::GetExperienceLevel(pet.experienceAmount),
                  .begin = pet.adventureStartDateTimeTicks,
                  .end = std::min(now.ticks, pet.GetAdventureEndDateTimeTicks()),
                  .happiness = pet.happinessWhenAdventureStarted,
                  .obedience = pet.obedienceWhenAdventureStarted,
                  .seed = pet.adventureRandomizePrizeSeed});
}
