// The particles that fall out of the rift in the world behind it: every few seconds one sinks down its column, swaying
// and humming, and bursts.
#include <cmath>
#include <numbers>

#include "base/Random.h"
#include "client/audio/AudioManager.h"
#include "client/audio/LoopingSound.h"
#include "client/looks/Series.h"
#include "client/session/ControllerHelper.h"
#include "client/view/ParticleManager.h"
#include "client/world/WorldController.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/scene/Clock.h"
#include "features/events/Events.h"
#include "model/config/ItemTypes.h"

namespace {
constexpr Vector2 from{40 * tileSize, 60 * tileSize}, to{40 * tileSize, 4 * tileSize};
constexpr Color glow = Color::FromBytes(180, 120, 255);

class RiftParticle : public Component {
public:
    void Start() override {
        node->SetPosition(from);
        frames = FindSeries("effects/events/RiftParticle");
        picture = Node::Create("Picture", node)->AddComponent<SpriteRenderer>();
        picture->sortingLayer = int(BlockSortingLayerType::FrontEffects);
        auto* hum = node->AddComponent<LoopingSound>();
        hum->volume = 0.5f;
        hum->Play(Sounds::Find("SFX/particle_hum"));
        ParticleManager::Play("CreatureAppears", from, glow);
    }
    void Update() override {
        constexpr float speed = 0.35f, nearEnough = 0.15f, framesPerSecond = 8;
        const Vector2 place = node->Position().XY() - Vector2{0, speed * Clock::deltaTime};
        node->SetPosition(place);
        if (place.y <= to.y + nearEnough) {
            ParticleManager::Play("CreatureVanishes", place, glow);
            return Destroy(node);
        }
        age += Clock::deltaTime;
        if (!frames.empty()) picture->sprite = frames[std::size_t(age * framesPerSecond) % frames.size()];
        sway += Clock::deltaTime * 0.4f * Random::Range(0.5f, 1.0f);
        if (sway > 1) {  // a new width for each swing
            sway = 0;
            reach = Random::Range(0.1f, 0.2f);
        }
        const Vector2 half = picture->sprite ? picture->sprite->SizeInUnits() * 0.5f : Vector2();
        picture->node->SetLocalPosition({-reach * std::sin(2 * std::numbers::pi_v<float> * sway) - half.x, -half.y});
    }

private:
    std::vector<const Sprite*> frames;
    Ref<SpriteRenderer> picture;
    float age = 0, sway = Random::Value(), reach = 0.2f;
};

class RiftParticleSpawner : public Component {
public:
    void Update() override {
        constexpr float interval = 7.5f;
        if ((untilNext -= Clock::deltaTime) > 0) return;
        untilNext = interval;
        Node::Create("RiftParticle", node)->AddComponent<RiftParticle>();
    }

private:
    float untilNext = 0;
};
}  // namespace

void Events::InstantiateRiftWorldParticles() {
    Node::Create("RiftParticles", ControllerHelper::worldController->node)->AddComponent<RiftParticleSpawner>();
}
