// The particle effects of avatars: clouds, auras, exhaust. Each is created when it is first needed, and then kept.
#pragma once
#include <cstdint>

enum class AvatarEffect : std::uint8_t {
    Poison,       // bubbles while it lasts
    BadBowels,    // a cloud behind the avatar
    Dizziness,    // over the head, while left and right are swapped
    PotionAura,   // while a potion works
    PotionDrunk,  // once, when it is drunk
    Feathers,     // of wings in flight
    Puff,         // of jet packs that help to jump
    Exhaust,      // of flying mounts
    Flames,       // of rockets
    Wind,         // of capes used as a parachute
    Sparks,       // death by electricity
    Ice,          // death by frost
    Embers,       // death by fire
    Explosion,    // of a whole avatar, or of a mine
    Cloud,        // in which a dead avatar vanishes
    Stars,        // for a new level or a game won
    Arrival,      // after a warp or a change of costume
    Pickup,       // where an item was picked up
    AwardGate,    // small pictures of the gate's reward
    Count
};
