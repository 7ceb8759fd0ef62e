/*
 * Plays particle effects on a player's avatar. A table shared by all players gives each effect its
 * grains, place and drawing order. EffectOf makes a particle system for an effect when it is first
 * wanted and keeps it in the player's effects for reuse; the play methods then place it, tint it
 * if a colour is given, and start it. Stopping touches only systems that already exist.
 */
#include "player/avatar/Effects.h"

#include "config/Geometry.h"
#include "engine/draw/ParticleSystem.h"
#include "engine/scene/Node.h"
#include "player/avatar/Player.h"

namespace {
struct AvatarEffectLook {
    ParticleLook particles;
    Vector2 place;  // from the feet
    int order;      // in front of the body from 100 on, behind it below
};

// Grains of a pixel or a few, as the pictures have them. Those without a colour get it from a block.
std::vector<AvatarEffectLook> MakeLooks() {
    using enum AvatarEffect;
    constexpr Vector2 middle{0, 0.17f}, head{0, 0.36f}, back{-0.07f, 0.12f};
    constexpr auto Rgb = [](int red, int green, int blue) { return Color::FromBytes(red, green, blue); };
    constexpr Color green = Rgb(124, 200, 66), gold = Rgb(255, 214, 92), ice = Rgb(178, 226, 255),
                    ember = Rgb(255, 140, 40), spark = Rgb(255, 250, 170), smoke = Rgb(206, 206, 214);
    // One entry for each effect, found by its number. An effect without an add call below would
    // keep an entry with default values.
    auto looks = std::vector<AvatarEffectLook>(std::size_t(AvatarEffect::Count));
    const auto add = [&](AvatarEffect effect, ParticleLook particles, Vector2 place, int order) {
        // A burst replaces the steady stream, so entries with a burst need not set a rate.
        if (particles.burst > 0) particles.rate = 0;
        // An end colour left at its default becomes the start colour at alpha 0, so Poison fades
        // out in its own green. Giving exactly the default value has the same effect as leaving it
        // out.
        if (particles.endColor == ParticleLook().endColor) particles.endColor = particles.color.WithAlpha(0);
        looks[std::size_t(effect)] = {std::move(particles), place, order};
    };
    // clang-format off
    add(Poison, {.rate = 9, .lifetime = {0.5f, 0.9f}, .speed = {0.12f, 0.25f}, .spread = 50, .area = {0.2f, 0.14f},
        .size = {0.02f, 0.05f}, .endSize = 0.5f, .color = green}, middle, 119);
    // An order of 1 draws this behind the body, and the end size above 1 lets the grains grow
    // while they fade.
    add(BadBowels, {.burst = 14, .duration = 0.1f, .lifetime = {0.6f, 1.2f}, .speed = {0.15f, 0.5f},
        .direction = 170, .spread = 70, .drag = 2, .size = {0.03f, 0.06f}, .endSize = 1.6f,
        .color = Rgb(150, 148, 60), .endColor = Rgb(110, 130, 50).WithAlpha(0)}, {-0.06f, 0.1f}, 1);
    add(Dizziness, {.rate = 7, .lifetime = {0.6f, 1}, .speed = {0.03f, 0.08f}, .spread = 120,
        .area = {0.24f, 0.05f}, .size = {0.02f, 0.04f}, .spin = {90, 180}, .color = gold, .staysBehind = false}, head, 119);
    add(PotionAura, {.rate = 8, .lifetime = {0.6f, 1.1f}, .speed = {0.15f, 0.3f}, .spread = 30,
        .area = {0.26f, 0.1f}, .size = {0.02f, 0.03f}, .light = true, .staysBehind = false}, {0, 0.1f}, 1);
    add(PotionDrunk, {.burst = 20, .lifetime = {0.4f, 0.8f}, .speed = {0.3f, 0.8f}, .spread = 360, .drag = 2,
        .size = {0.02f, 0.05f}}, middle, 119);
    add(Feathers, {.rate = 5, .lifetime = {0.5f, 0.9f}, .speed = {0.05f, 0.2f}, .direction = 200, .spread = 90,
        .gravity = {0, -0.3f}, .area = {0.1f, 0.12f}, .size = {0.02f, 0.03f},
        .spin = {-120, 120}}, {-0.1f, 0.18f}, 2);
    add(Puff, {.rate = 60, .duration = 0.25f, .lifetime = {0.2f, 0.45f}, .speed = {0.6f, 1}, .direction = 265,
        .spread = 25, .drag = 2, .size = {0.02f, 0.05f}, .endSize = 1.5f, .color = smoke}, back, 2);
    // The same grains as Puff, but at half the rate and without Puff's short duration of 0.25.
    add(Exhaust, {.rate = 30, .lifetime = {0.2f, 0.45f}, .speed = {0.6f, 1}, .direction = 265, .spread = 25,
        .drag = 2, .size = {0.02f, 0.05f}, .endSize = 1.5f, .color = smoke}, back, 2);
    add(Flames, {.rate = 60, .lifetime = {0.12f, 0.3f}, .speed = {0.9f, 1.5f}, .direction = 268, .spread = 18,
        .size = {0.03f, 0.05f}, .endSize = 0.4f, .color = Rgb(255, 226, 120),
        .endColor = Rgb(255, 90, 20).WithAlpha(0), .light = true}, back, 2);
    add(Wind, {.rate = 12, .lifetime = {0.3f, 0.5f}, .speed = {0.4f, 0.7f}, .spread = 8, .area = {0.36f, 0.1f},
        .size = {0.01f, 0.02f}, .color = Color::white.WithAlpha(0.7f)}, {0, 0.25f}, 2);
    add(Sparks, {.rate = 50, .duration = 0.8f, .lifetime = {0.08f, 0.2f}, .speed = {0.5f, 1.4f}, .spread = 360,
        .area = {0.2f, 0.3f}, .size = {0.01f, 0.03f}, .color = spark, .endColor = ice.WithAlpha(0),
        .light = true}, middle, 119);
    add(Ice, {.rate = 24, .duration = 0.8f, .lifetime = {0.5f, 0.9f}, .speed = {0.05f, 0.2f}, .direction = 270,
        .spread = 60, .gravity = {0, -0.6f}, .area = {0.2f, 0.3f}, .size = {0.02f, 0.04f}, .color = ice}, middle, 119);
    add(Embers, {.rate = 40, .duration = 0.8f, .lifetime = {0.4f, 0.8f}, .speed = {0.3f, 0.7f}, .spread = 40,
        .area = {0.2f, 0.2f}, .size = {0.02f, 0.04f}, .color = ember, .endColor = Rgb(60, 40, 40).WithAlpha(0)}, middle, 119);
    add(Explosion, {.burst = 60, .lifetime = {0.3f, 0.9f}, .speed = {0.5f, 2.4f}, .spread = 360, .gravity = {0, -2},
        .drag = 1.5f, .area = {0.12f, 0.12f}, .size = {0.03f, 0.07f}, .endSize = 0.4f, .color = gold,
        .endColor = Rgb(230, 60, 40).WithAlpha(0)}, middle, 119);
    add(Cloud, {.burst = 36, .lifetime = {0.4f, 0.9f}, .speed = {0.3f, 0.8f}, .spread = 360, .gravity = {0, 0.5f},
        .drag = 3, .area = {0.16f, 0.22f}, .size = {0.03f, 0.06f}, .endSize = 0.5f, .color = Rgb(244, 244, 250),
        .endColor = smoke.WithAlpha(0)}, middle, 119);
    // Starts at 1.4 above the feet, far over the head at 0.36. No colour is set here, so the
    // caller's tint decides it.
    add(Fireworks, {.burst = 90, .lifetime = {0.7f, 1.5f}, .speed = {0.4f, 2}, .spread = 360, .gravity = {0, -0.9f},
        .drag = 1.4f, .size = {0.02f, 0.05f}, .endSize = 0.3f, .light = true}, {0, 1.4f}, 119);
    add(Stars, {.burst = 26, .lifetime = {0.7f, 1.3f}, .speed = {0.6f, 1.6f}, .spread = 110, .gravity = {0, -1.8f},
        .area = {0.2f, 0.1f}, .size = {0.03f, 0.06f}, .spin = {-300, 300}, .color = gold,
        .endColor = Rgb(255, 250, 210).WithAlpha(0)}, middle, 119);
    add(Arrival, {.burst = 34, .lifetime = {0.3f, 0.7f}, .speed = {0.4f, 1}, .spread = 360, .drag = 2.5f,
        .area = {0.1f, 0.26f}, .size = {0.02f, 0.05f}, .color = ice, .endColor = Rgb(110, 120, 255).WithAlpha(0),
        .light = true}, middle, 119);
    // The empty place means the feet; PlayEffectAt uses its own place instead.
    add(Pickup, {.burst = 8, .lifetime = {0.25f, 0.5f}, .speed = {0.2f, 0.6f}, .spread = 360, .drag = 2,
        .size = {0.01f, 0.03f}, .color = Rgb(255, 250, 200), .endColor = gold.WithAlpha(0), .light = true}, {}, 119);
    // clang-format on
    return looks;
}

// The table is built at the first call and never changed afterwards, so the returned reference
// stays valid. A number outside the table throws.
const AvatarEffectLook& LookOf(AvatarEffect effect) {
    static const std::vector<AvatarEffectLook> looks = MakeLooks();
    return looks.at(std::size_t(effect));
}

// A tint replaces the end colour too, or the grains would still shift toward the one from the
// table. It is written to this system's own look and stays there for later plays without a colour.
void Begin(ParticleSystem& particles, std::optional<Color> color) {
    if (color) {
        particles.look.color = *color;
        particles.look.endColor = color->WithAlpha(0);
    }
    particles.Play();
}
}  // namespace

// Only looks: the result is null for an effect that this player hasn't used yet. The index isn't
// checked, so effect must be below Count.
ParticleSystem* Player::FindEffect(AvatarEffect effect) const { return effects[std::size_t(effect)]; }

// The look is copied only when the system is made, but the sorting values are set at every call,
// so a player who has changed layer or level gets them right at the next play.
ParticleSystem& Player::EffectOf(AvatarEffect effect) {
    Ref<ParticleSystem>& made = effects[std::size_t(effect)];
    const AvatarEffectLook& look = LookOf(effect);
    if (!made) {
        // What hangs on the body turns with it.
        Node* carrier = wrapperDirectionScale ? wrapperDirectionScale.Get() : node;
        made = Node::Create("Effect", carrier)->AddComponent<ParticleSystem>();
        // A copy, so that tinting one player's effect leaves the shared table and other players
        // alone.
        made->look = look.particles;
        made->node->SetLayer(node->Layer());
    }
    made->sortingLayer = int(currentPlayerSortingLayerType);
    // Each level shifts the effect by playerSortingOrderLevelAdd, while effects of the same player
    // keep their order among themselves.
    made->sortingOrder = look.order + playerRenderOrderLevel * ConfigData::playerSortingOrderLevelAdd;
    return *made;
}

void Player::PlayEffect(AvatarEffect effect, std::optional<Color> color) {
    ParticleSystem& particles = EffectOf(effect);
    // Set at every play, because PlayEffectAt may have moved the same system elsewhere.
    particles.node->SetLocalPosition(LookOf(effect).place);
    Begin(particles, color);
}
void Player::PlayEffectAt(AvatarEffect effect, Vector2 place, std::optional<Color> color) {
    ParticleSystem& particles = EffectOf(effect);
    // Here place is a position in the scene, not an offset from the feet. The node still hangs on
    // the avatar.
    particles.node->SetPosition(place);
    Begin(particles, color);
}

// New grains end; those in the air stay until their time is over.
void Player::StopEffect(AvatarEffect effect) {
    // FindEffect rather than EffectOf, so that stopping an unused effect doesn't create it.
    if (ParticleSystem* particles = FindEffect(effect)) particles->Stop();
}
void Player::StopAllEffects() {
    for (const Ref<ParticleSystem>& each : effects) {
        if (!each) continue;
        each->Stop();
        // Removes the grains in the air as well, which Stop alone would leave to fade.
        each->Clear();
    }
}
