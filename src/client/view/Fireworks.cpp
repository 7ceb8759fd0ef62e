#include "client/view/Fireworks.h"

#include <algorithm>

#include "base/Random.h"
#include "client/audio/AudioManager.h"
#include "client/avatar/LocalAvatar.h"
#include "client/avatar/Player.h"
#include "client/view/ParticleManager.h"
#include "engine/draw/ParticleLooks.h"
#include "engine/scene/Clock.h"
#include "model/config/Limits.h"

namespace {
using enum BlockType;

struct Kind {
    BlockType type;
    const char* start;       // burns where it was lit, or is a rocket's tail
    float height, rise;      // scene units, seconds; 0 for those that stay on the ground
    const char* burst;       // at the top
    bool crackles;           // after each burst
    int times;               // how often all this is repeated
    float pause;             // in between, give or take a third
    bool fromFeet, follows;  // otherwise from the avatar's middle; moves with the avatar
};
constexpr Kind fireworkKinds[] = {
    {FireworksSmall1, "Fountain", 0, 0, nullptr, false, 1, 0, true, false},
    {FireworksSmall2, "Pinwheel", 0, 0, nullptr, false, 1, 0, true, false},
    {FireworksSmall3, "Rocket", 0.6f, 0.5f, "SmallBurst", false, 5, 0.7f, false, true},
    {FireworksSmall4, "Crackle", 0, 0, nullptr, false, 3, 0.4f, true, false},
    {FireworksMedium1, "Rocket", 0.7f, 0.7f, "SmallBurst", false, 1, 0, false, false},
    {FireworksMedium2, "Rocket", 0.8f, 0.7f, "SmallBurst", false, 2, 0.5f, false, false},
    {FireworksMedium3, "Rocket", 0.8f, 0.8f, "SmallBurst", false, 3, 0.4f, false, false},
    {FireworksLarge1, "Rocket", 0.9f, 0.9f, "LargeBurst", false, 1, 0, false, false},
    {FireworksLarge2, "Rocket", 0.9f, 0.9f, "LargeBurst", false, 2, 0.6f, false, false},
    {FireworksHuge1, "Rocket", 1, 1, "LargeBurst", true, 3, 0.5f, true, false},
    {FireworksHuge2, "Rocket", 1, 1, "LargeBurst", true, 6, 0.3f, true, false},
};
constexpr Color colors[] = {Color::FromBytes(255, 88, 96),   Color::FromBytes(120, 220, 255),
                            Color::FromBytes(255, 214, 92),  Color::FromBytes(170, 255, 120),
                            Color::FromBytes(220, 130, 255), Color::FromBytes(255, 160, 70)};

class Firework : public Component {
public:
    const Kind* kind = nullptr;
    inline static int burning = 0;

    void Awake() override { burning++; }
    void Start() override { StartRoutine(Burn()); }
    void OnDisable() override { Destroy(node); }  // the avatar that it follows has left
    void OnDestroy() override { burning--; }

private:
    Routine Burn() {
        auto* fire = Node::Create("Fire", node)->AddComponent<ParticleSystem>();
        fire->sortingLayer = int(BlockSortingLayerType::FrontEffects);
        for (int time = 0; time < kind->times; time++) {
            if (time > 0) {
                const float pause = kind->pause * Random::Range(0.67f, 1.33f);
                co_await Wait::Seconds(pause);
            }
            color = colors[std::size_t(Random::Range(0, int(std::size(colors))))];
            Sound(SoundType::FireworksLaunch);
            Light(*fire);
            const float aside = Random::Range(-0.35f, 0.35f) * kind->height;
            for (float age = 0; age < kind->rise; age += Clock::deltaTime) {
                const float way = 1 - (1 - age / kind->rise) * (1 - age / kind->rise);  // slower and slower
                fire->node->SetLocalPosition(Vector2{aside * way, kind->height * way});
                co_await Wait::NextFrame();
            }
            if (kind->burst) Burst(*fire);
        }
        while (fire->IsAlive()) {
            co_await Wait::NextFrame();
        }
        Destroy(node);
    }

    void Light(ParticleSystem& fire) const {
        fire.look = ParticleLooks::Find(kind->start);
        if (kind->burst) {
            fire.look.duration = kind->rise;
        } else {
            fire.look.color = color;
            fire.look.endColor = color.WithAlpha(0);
        }
        fire.node->SetLocalPosition({});
        fire.Play();
    }
    void Burst(const ParticleSystem& fire) const {
        const Vector2 place = fire.node->Position().XY();
        ParticleManager::Play(kind->burst, place, color);
        Sound(SoundType::FireworksExplosion);
        if (!kind->crackles) return;
        ParticleManager::Play("Crackle", place);
        Sound(SoundType::FireworksCrackle);
    }
    void Sound(SoundType sound) const {
        AudioManager::Play(sound, kind->type, DistanceToAvatar(node->Position().XY()));
    }

    Color color;
};
}  // namespace

bool Fireworks::CanLaunch() { return Firework::burning <= ConfigData::maxFireworksAmountInWorld; }

void Fireworks::Launch(BlockType type, Player& avatar) {
    const auto kind = std::ranges::find(fireworkKinds, type, &Kind::type);
    if (kind == std::end(fireworkKinds)) return;
    Node* node = Node::Create("Firework");
    node->SetPosition(kind->fromFeet ? avatar.node->Position().XY() : avatar.GetPlayerCenterPoint());
    if (kind->follows) node->SetParent(avatar.node);
    node->AddComponent<Firework>()->kind = kind;
}
