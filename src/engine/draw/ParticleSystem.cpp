#include "engine/draw/ParticleSystem.h"

#include <numbers>

#include "base/Random.h"
#include "engine/scene/Clock.h"
#include "engine/scene/Node.h"

namespace {
float Draw(Between range) { return Random::Range(range.least, range.most); }
Vector2 Way(float degrees, float length) {
    const float angle = degrees * std::numbers::pi_v<float> / 180;
    return {std::cos(angle) * length, std::sin(angle) * length};
}
}  // namespace

void ParticleSystem::Start() {
    if (playsAtOnce) Play();
}

void ParticleSystem::Play() {
    isPlaying = true;
    playedFor = owed = 0;
    Emit(look.burst);
}
void ParticleSystem::Stop() { isPlaying = false; }
void ParticleSystem::Clear() { particles.clear(); }

void ParticleSystem::Emit(int count) {
    const std::size_t most = std::size_t(std::max(0, look.most));
    if (particles.capacity() < most) particles.reserve(most);
    const Affine& place = node->ToScene();
    for (; count > 0 && particles.size() < most; count--) {
        Particle made;
        made.place = look.area * Vector2{Random::Value() - 0.5f, Random::Value() - 0.5f};
        made.velocity = Way(look.direction + (Random::Value() - 0.5f) * look.spread, ::Draw(look.speed));
        if (look.staysBehind) {
            made.place = place.Point(made.place);
            made.velocity = place.Direction(made.velocity);
        }
        made.lifetime = std::max(0.01f, ::Draw(look.lifetime));
        made.size = ::Draw(look.size);
        made.spin = ::Draw(look.spin);
        if (!look.sprites.empty()) made.sprite = look.sprites[std::size_t(Random::Range(0, int(look.sprites.size())))];
        particles.push_back(made);
    }
}

void ParticleSystem::Update() {
    const float seconds = Clock::deltaTime;
    if (isPlaying) {
        playedFor += seconds;
        owed += look.rate * seconds;
        Emit(int(owed));
        owed -= std::floor(owed);
        if (look.duration > 0 && playedFor >= look.duration) isPlaying = false;
    }
    const float kept = std::max(0.0f, 1 - look.drag * seconds);
    for (Particle& each : particles) {
        each.age += seconds;
        each.velocity = (each.velocity + look.gravity * seconds) * kept;
        each.place += each.velocity * seconds;
        each.angle += each.spin * seconds;
    }
    std::erase_if(particles, [](const Particle& each) { return each.age >= each.lifetime; });
}

void ParticleSystem::Draw(DrawList& list, const Camera&) {
    const Affine& node = this->node->ToScene();
    for (const Particle& each : particles) {
        const float share = each.age / each.lifetime;
        const Sprite* sprite = each.sprite ? each.sprite : Sprites::White();
        if (look.playsSprites && !look.sprites.empty())
            sprite = look.sprites[std::min(std::size_t(share * float(look.sprites.size())), look.sprites.size() - 1)];
        const float width = each.size * Lerp(1, look.endSize, share), height = width * sprite->size.y / sprite->size.x;
        const Vector2 right = Way(each.angle, width), up = Way(each.angle + 90, height);
        Quad quad{.corner = each.place - right / 2 - up / 2,
                  .right = right,
                  .up = up,
                  .part = sprite->place,
                  .page = sprite->page,
                  .tint = Lerp(look.color, look.endColor, share),
                  .blend = look.light ? Blend::Additive : Blend::Alpha};
        if (!look.staysBehind) {
            quad.corner = node.Point(quad.corner);
            quad.right = node.Direction(quad.right);
            quad.up = node.Direction(quad.up);
        }
        list.Add(quad, {sortingLayer, sortingOrder, node.z});
    }
}
