// Pets that live in a world: their kinds, and what they do.
#pragma once
#include <cstdint>

enum class AIPetType : std::int32_t { None, Dog, Cat, Slime, END_OF_ENUM };

enum class AIPetBehaviorType : std::int32_t {
    None,
    Idle,
    Walk,
    TravelGround,
    Sleep,
    Greet,
    Aggressive,
    Follow,
    Train,
    Feed,
    Heal,
    Clean,
    Pet,
    Freeze,
    LevelUp,
    Adventure,
    END_OF_ENUM
};

enum class AIPetDirection : std::int32_t { None, Up, Right, Down, Left, END_OF_THE_ENUM };
enum class IdleAnimationState : std::int32_t { Stand, Sit, LieDown };  // how a pet rests
enum class AIPetTrainingType : std::int32_t { None, Sit, Stand, Come, Jump, Down, Talk, END_OF_ENUM };

enum class AIPetAnimationNames : std::int32_t {
#define POSE(name) name,
#include "model/config/PetPoses.def"
#undef POSE
    END_OF_THE_ENUM
};
