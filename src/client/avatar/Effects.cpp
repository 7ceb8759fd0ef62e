#include "client/avatar/Effects.h"

#include <algorithm>

#include "base/EnumNames.h"
#include "client/audio/LoopingSound.h"
#include "client/avatar/Player.h"
#include "engine/draw/ParticleLooks.h"
#include "engine/scene/Node.h"
#include "model/config/Geometry.h"

namespace {
// Where each effect starts. Its look is in assets/looks/particles/, under its name.
struct Attachment {
    Vector2 place;    // from the feet
    int order = 119;  // from 100 on in front of the body, below that behind it
};
Attachment AttachmentOf(AvatarEffect effect) {
    constexpr Vector2 middle{0, 0.17f}, head{0, 0.36f}, back{-0.07f, 0.12f};
    switch (effect) {
        using enum AvatarEffect;
        case BadBowels: return {{-0.06f, 0.1f}, 1};
        case Dizziness: return {head};
        case PotionAura: return {{0, 0.1f}, 1};
        case Feathers: return {{-0.1f, 0.18f}, 2};
        case Puff:
        case Exhaust:
        case Flames: return {back, 2};
        case Wind: return {{0, 0.25f}, 2};
        case Pickup:
        case AwardGate: return {};
        default: return {middle};
    }
}

// The colour of a potion's or an orb's content, without the grey of the glass around it.
Color WithoutGlass(Color color) {
    const auto [least, most] = std::minmax({color.r, color.g, color.b});
    const float grey = least * 0.8f, rest = most - grey;
    return rest > 0 ? Color{(color.r - grey) / rest, (color.g - grey) / rest, (color.b - grey) / rest, color.a} : color;
}
bool ComesFromGlass(AvatarEffect effect) {
    return effect == AvatarEffect::PotionAura || effect == AvatarEffect::PotionDrunk;
}

void Begin(ParticleSystem& particles, AvatarEffect effect, std::optional<Color> color) {
    const ParticleLook& usual = ParticleLooks::Find(NameOf(effect));
    particles.look.color = color.value_or(usual.color);
    particles.look.endColor = color ? color->WithAlpha(0) : usual.endColor;
    particles.Play();
}
}  // namespace

ParticleSystem* Player::FindEffect(AvatarEffect effect) const { return effects[std::size_t(effect)]; }

ParticleSystem& Player::EffectOf(AvatarEffect effect) {
    Ref<ParticleSystem>& made = effects[std::size_t(effect)];
    if (!made) {
        // A child of the body turns with it.
        Node* carrier = wrapperDirectionScale ? wrapperDirectionScale.Get() : node;
        made = Node::Create("Effect", carrier)->AddComponent<ParticleSystem>();
        made->look = ParticleLooks::Find(NameOf(effect));
        made->node->SetLayer(node->Layer());
    }
    made->sortingLayer = int(currentPlayerSortingLayerType);
    made->sortingOrder = AttachmentOf(effect).order + playerRenderOrderLevel * ConfigData::playerSortingOrderLevelAdd;
    return *made;
}

void Player::PlayEffect(AvatarEffect effect, std::optional<Color> color) {
    ParticleSystem& particles = EffectOf(effect);
    particles.node->SetLocalPosition(AttachmentOf(effect).place);
    Begin(particles, effect, color && ComesFromGlass(effect) ? WithoutGlass(*color) : color);
}
void Player::PlayEffectAt(AvatarEffect effect, Vector2 place, std::optional<Color> color) {
    ParticleSystem& particles = EffectOf(effect);
    particles.node->SetPosition(place);
    Begin(particles, effect, color);
}

// No new particles appear, and the sound of a jet ends; particles in the air live out their time.
void Player::StopEffect(AvatarEffect effect) {
    ParticleSystem* particles = FindEffect(effect);
    if (!particles) return;
    particles->Stop();
    if (auto* roar = particles->GetComponent<LoopingSound>()) roar->Stop();
}
void Player::StopAllEffects() {
    for (std::size_t i = 0; i < effects.size(); i++) {
        StopEffect(AvatarEffect(i));
        if (effects[i]) effects[i]->Clear();
    }
}
