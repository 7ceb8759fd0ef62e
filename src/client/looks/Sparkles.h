// What glitters around some necklaces, and the frost before eyes of ice.
#pragma once
#include "base/Ref.h"
#include "base/Vectors.h"
#include "model/config/AvatarTypes.h"
#include "model/world/BlockType.h"

class ParticleSystem;
struct ParticleLook;
struct AvatarBody;

// In what colours a kind's grains begin and end, and what they are: plain ones without a picture.
struct Sparkle {
    BlockType item;
    Color from, to;
    const char* picture = nullptr;

    void GiveTo(ParticleLook& look, const ParticleLook& usual) const;
};
const Sparkle* FindTrail(BlockType worn);  // of wings and flying mounts; null for others

struct AvatarSparkles {
    Ref<ParticleSystem> neckSparkles, eyeSparkles, backSparkles;
    // For what is worn in the slot now; `order` is added to their own.
    void Show(const AvatarBody& body, AnimationHotSpots slot, BlockType worn, int layer, int order);
    // Of wings at rest, on an avatar in a screen; in a world they leave traces as they beat.
    void ShowWings(const AvatarBody& body, BlockType worn, int layer);
};
