// The glitter around some necklaces, and the frost in front of icy eyes.
#pragma once
#include "base/Ref.h"
#include "base/Vectors.h"
#include "model/config/AvatarTypes.h"
#include "model/world/BlockType.h"

class ParticleSystem;
struct ParticleLook;
struct AvatarBody;

// The first and the last colour of an item's particles, and their picture; plain ones have none.
struct Sparkle {
    BlockType item;
    Color from, to;
    const char* picture = nullptr;

    void GiveTo(ParticleLook& look, const ParticleLook& usual) const;
};
const Sparkle* FindTrail(BlockType worn);  // of wings and flying mounts; null for others

struct AvatarSparkles {
    Ref<ParticleSystem> neckSparkles, eyeSparkles, backSparkles;
    // Shows the sparkles of what is now worn in the slot; `order` is added to their own.
    void Show(const AvatarBody& body, AnimationHotSpots slot, BlockType worn, int layer, int order);
    // For wings at rest, on an avatar in a screen. In a world, wings leave a trail when they beat.
    void ShowWings(const AvatarBody& body, BlockType worn, int layer);
};
