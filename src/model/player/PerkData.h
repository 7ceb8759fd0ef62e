// Passive bonuses that a player chooses: from which level, and how strong they are.
#pragma once
#include <cstdint>

enum class PerksType : std::int32_t {
    NONE,
    Healthy,
    HereComesThePain,
    FireWalker,
    CarefulWreck,
    MeleeMadness,
    FishOn,
    ScentOfGold,
    Armorer,
    BeneficialSavagery,
    ButterflyHunter,
    Builder,
    SubAquatic,
    GemResque,
    NiceCatch,
    HelpingHand,
    HeavyHit,
    OneMoreTry,
    Bullseye,
    ElementalArmor,
    BadBowels,
    HealthyHit,
    QuestHoarder,
    CriticalStrike,
    BoosterBooster,
    Kamikaze,
    ExplodingGuts,
    Immovable,
    FierceCompanion,
    ConfusingBlow,
    Stockbroker,
    PuzzleSolver,
    Antidote,
    PetTrainer,
    JetMagnet,
    Vampire,
    END_OF_THE_ENUM
};

namespace PerkData {
// Byte coins for removing a perk.
constexpr int GetPerkUnlockRediDorePrice() { return 100; }
int GetLevelRequirementForSlot(int slot);  // slots 1 to 5; the top level for any other
int GetMaxPerkSlotsForLevel(int xpLevel);
int GetPerkXPLevelRequirement(PerksType perk);  // above the highest level for invalid perks

inline constexpr float healthy = 0.1f, hereComesThePain = 0.1f, fireWalker = 0.1f, carefulWreck = 1.0f;
inline constexpr float meleeMadness = 0.05f, fishOn = 0.05f, scentOfGold = 0.1f, beneficialSavagery = 0.05f;
inline constexpr float butterflyHunter = 0.25f, gemResque = 0.25f, niceCatch = 0.05f, helpingHand = 0.1f;
inline constexpr float heavyHit_Damage = 0.5f, heavyHit_HitFrequency = 0.55f, bullseye = 0.05f, badBowels = 0.1f;
inline constexpr float healthyHit_Full = 0.05f, healthyHit_Less = 0.1f, boosterBooster = 0.1f;
inline constexpr float kamikaze_Health = 0.1f, kamikaze_Damage = 0.05f, explodingGuts_Distance = 0.75f;
inline constexpr float fierceCompanion = 0.03f, confusingBlow = 0.01f, stockbroker = 0.01f, antidote = 0.25f;
inline constexpr float petTrainer = 0.5f, jetMagnet = 0.16f, vampire = 0.01f;
inline constexpr int armorer = 10, builder = 1, oneMoreTry = 1, elementalArmor = 3, questHoarder = 2;  // hours
inline constexpr int criticalStrike = 5, explodingGuts_Damage = 100, puzzleSolver = 30;
}  // namespace PerkData
