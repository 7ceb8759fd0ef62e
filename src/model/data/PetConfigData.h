// Tables with the rules of pets: their kinds and food, their colours, how they grow, and what it costs.
#pragma once
#include <span>

#include "base/Time.h"
#include "base/Vectors.h"
#include "model/config/Economy.h"
#include "model/config/PetTypes.h"
#include "model/world/BlockSet.h"

namespace PetConfigData {
inline constexpr int petsMaxCountInWorld = 5;
inline constexpr BlockSet petBlocks{BlockType::PetDog, BlockType::PetCat, BlockType::PetSlime};

constexpr bool IsBlockPet(BlockType type) { return petBlocks.Contains(type); }
AIPetType GetPetTypeByBlockType(BlockType type);  // None for other blocks
AIPetType GetPetTypeByVirtualPetBlockType(BlockType type);
BlockType GetPetBlockTypeByPetType(AIPetType type);
bool PetUnderstandTrainingCommand(AIPetType type, AIPetTrainingType command);

// --- What they eat
std::span<const BlockType> GetPetFoods(AIPetType type);
inline constexpr std::array medicines{BlockType::PetMedicineBasic, BlockType::PetMedicinePremium};
inline bool IsPetMedicine(BlockType type) { return std::ranges::find(medicines, type) != medicines.end(); }

// --- Colours: the base, and one for each section
inline constexpr int colorCount = 12, menuColorCount = 11;  // random colours are always from the menu
int GetPetColorSectionsCount(AIPetType type);
Color GetPetColor(AIPetType type, int index);  // white if it doesn't exist
float GetPetColorMultiplier(AIPetType type, int index);

// --- Growing up
inline constexpr int mediumPetLevel = 5, largePetLevel = 10, topLevel = 10;
int GetExperienceLevel(double experience);  // 1 to 10; 0 for a negative amount
double GetTotalExperienceAmountToLevel(int level);

// --- Needs: 0 to 100, in bands
inline constexpr double statsAbove75 = 75, statsAbove50 = 50, statsAbove25 = 25;
inline constexpr TimeSpan statsUpdateCooldown{TimeSpan::ticksPerMinute};
inline constexpr TimeSpan interactionPetCooldown{TimeSpan::ticksPerHour}, trainCooldown{TimeSpan::ticksPerHour};
inline constexpr int trainingsThatAlwaysCount = 5;

// --- Adventures
inline constexpr double adventureHungerLimit = 25;
TimeSpan GetAdventureDuration(int level);  // an invalid level counts as the highest
inline constexpr TimeSpan adventureCooldown{8 * TimeSpan::ticksPerHour};

// --- Freezing
inline constexpr int minFreezeTimeInDays = 1, maxFreezeTimeInDays = 90;
constexpr int GetFreezePrice(int days) { return days * ConfigData::freezeGemPricePerDay; }
}  // namespace PetConfigData
