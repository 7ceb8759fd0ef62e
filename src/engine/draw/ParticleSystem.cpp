#include "engine/draw/ParticleSystem.h"

#include "base/Random.h"
#include "base/Turn.h"
#include "engine/scene/Clock.h"
#include "engine/scene/Node.h"

namespace {
float Draw(Between range) { return Random::Range(range.least, range.most); }
}  // namespace

void ParticleCloud::Play() {
    isPlaying = true;
    playedFor = owed = 0;
    Emit(look.burst);
}
void ParticleCloud::Stop() { isPlaying = false; }
void ParticleCloud::Clear() { particles.clear(); }

void ParticleCloud::Emit(int count) {
    const std::size_t most = std::size_t(std::max(0, look.most));
    if (particles.capacity() < most) particles.reserve(most);
    const Affine place = Place();
    for (; count > 0 && particles.size() < most; count--) {
        Particle made;
        made.place = look.area * Vector2{Random::Value() - 0.5f, Random::Value() - 0.5f};
        made.velocity = Toward(look.direction + (Random::Value() - 0.5f) * look.spread) * ::Draw(look.speed);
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

void ParticleCloud::Advance(float seconds) {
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
        if (field.width > 0) each.place.x -= std::floor((each.place.x - field.x) / field.width) * field.width;
        if (field.height > 0) each.place.y -= std::floor((each.place.y - field.y) / field.height) * field.height;
    }
    std::erase_if(particles, [](const Particle& each) { return each.age >= each.lifetime; });
}

void ParticleCloud::Ripen() {
    constexpr float step = 0.1f;
    for (float age = 0; age < look.lifetime.most; age += step) Advance(step);
}

void ParticleCloud::DrawAll(DrawList& list, SortKey key, int clip, Color tint) const {
    const Affine origin = Place();
    for (const Particle& each : particles) {
        const float share = each.age / each.lifetime;
        const Sprite* sprite = each.sprite ? each.sprite : Sprites::White();
        const float size = each.size * Lerp(1, look.endSize, share),
                    speed = look.streak > 0 ? each.velocity.Length() : 0;
        const Vector2 ahead = speed > 0 ? each.velocity / speed : Toward(each.angle);
        const Vector2 right = ahead * (size + speed * look.streak),
                      up = Vector2{-ahead.y, ahead.x} * (size * sprite->size.y / sprite->size.x);
        Quad quad{.corner = each.place - right / 2 - up / 2,
                  .right = right,
                  .up = up,
                  .part = sprite->place,
                  .page = sprite->page,
                  .tint = Lerp(look.color, look.endColor, share) * tint,
                  .blend = look.light ? Blend::Additive : Blend::Alpha,
                  .clip = clip};
        if (!look.staysBehind) {
            quad.corner = origin.Point(quad.corner);
            quad.right = origin.Direction(quad.right);
            quad.up = origin.Direction(quad.up);
        }
        list.Add(quad, key);
    }
}

Affine ParticleSystem::Place() const { return node->ToScene(); }
void ParticleSystem::Update() { Advance(Clock::deltaTime); }
void ParticleSystem::Draw(DrawList& list, const Camera&) {
    DrawAll(list, {sortingLayer, sortingOrder, node->ToScene().z});
}
