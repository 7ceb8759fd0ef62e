// The particles of avatars: clouds, auras, exhaust. An avatar makes each when it first needs it, and keeps
// it.
#pragma once
#include <cstdint>

enum class AvatarEffect : std::uint8_t {
    Poison,       // bubbles while it lasts
    BadBowels,    // a cloud behind
    Dizziness,    // over a head that confuses left and right
    PotionAura,   // while a potion works
    PotionDrunk,  // once, when it is drunk
    Feathers,     // wings in the air
    Puff,         // a jet pack that helps to jump
    Exhaust,      // flying mounts
    Flames,       // rockets
    Wind,         // capes that carry
    Sparks,       // of those that die by electricity
    Ice,          // by frost
    Embers,       // by fire
    Explosion,    // of a whole avatar, or of a mine
    Cloud,        // into which the dead vanish
    Stars,        // a level more, a game won
    Arrival,      // out of thin air
    Pickup,       // where something lay
    AwardGate,    // out of it, in pictures of the reward
    Count
};
