#include "client/view/HitEffectAnimation.h"

#include "engine/draw/OptionalSprite.h"
#include "engine/draw/ParticleLooks.h"
#include "engine/scene/Clock.h"
#include "engine/scene/Node.h"
#include "model/config/ItemTypes.h"

namespace {
constexpr float framesPerSecond = 16;
constexpr float drift = 0.2f;  // upward, in as many seconds as there are frames

// "hits/WeaponSword@2"; "hits/None" is for all other weapons.
std::vector<const Sprite*> FramesFor(BlockType weapon) {
    std::vector<const Sprite*> frames;
    for (const BlockType type : {weapon, BlockType::None}) {
        const std::string name = "hits/" + std::string(NameOf(type));
        for (const Sprite* next = Sprites::FindOptional(name); next;
             next = Sprites::FindOptional(name + "@" + std::to_string(frames.size())))
            frames.push_back(next);
        if (!frames.empty()) break;
    }
    return frames;
}

// Two legendary weapons strike sparks of their own.
void ThrowSparks(Node* node, BlockType weapon, int layer) {
    const bool isFrost = weapon == BlockType::WeaponMaceFrostGiants, isFire = weapon == BlockType::WeaponSwordInferno;
    if (!isFrost && !isFire) return;
    ParticleSystem* sparks = node->GetOrAddComponent<ParticleSystem>();
    sparks->sortingLayer = layer;
    sparks->sortingOrder = 32001;
    sparks->look = ParticleLooks::Find(isFrost ? "FrostHit" : "FireHit");
    sparks->Play();
}
}  // namespace

void HitEffectAnimation::Activate(Vector2 position, bool ontoPlayer, BlockType topArmBlockType) {
    if (frames.empty() || weapon != topArmBlockType) frames = FramesFor(topArmBlockType);
    weapon = topArmBlockType;
    node->SetPosition(position);
    layer = int(ontoPlayer ? BlockSortingLayerType::Player : BlockSortingLayerType::FreeSpace);
    age = 0;
    ThrowSparks(node, topArmBlockType, layer);
}

void HitEffectAnimation::Update() {
    if (age < 0) return;
    age += Clock::deltaTime;
    if (age * framesPerSecond < float(frames.size())) return;
    age = -1;
    // The sword's flames go out with the last frame; the mace's splinters fly on.
    if (weapon != BlockType::WeaponSwordInferno) return;
    ParticleSystem* flames = node->GetComponent<ParticleSystem>();
    flames->Stop();
    flames->Clear();
}

void HitEffectAnimation::Draw(DrawList& list, const Camera&) {
    if (age < 0 || frames.empty()) return;
    const float frame = std::min(age * framesPerSecond, float(frames.size()) - 0.01f);
    const Sprite& sprite = *frames[std::size_t(frame)];
    const Vector2 middle = node->Position().XY() + Vector2{0, drift * age / float(frames.size())};
    const float alpha = std::min(1.0f, age * 12);
    const Vector2 scale = node->LocalScale();
    list.Add(sprite, middle + (sprite.pivot / sprite.pixelsPerUnit - sprite.SizeInUnits() / 2) * scale, {layer, 32000},
             {.tint = Color::white.WithAlpha(alpha), .scale = scale});
}
