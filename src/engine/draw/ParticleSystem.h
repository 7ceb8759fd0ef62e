// Many small pictures that fly, fade and end: sparks, rain, smoke.
//
//     sparks->look = {.rate = 30, .lifetime = {0.3f, 0.6f}, .speed = {1, 2}, .spread = 360};
//     sparks->Play();
#pragma once
#include <vector>

#include "engine/draw/Drawable.h"

struct Affine;

struct Between {  // random for each particle
    float least = 0, most = 0;
    constexpr Between(float both = 0) : least(both), most(both) {}
    constexpr Between(float least, float most) : least(least), most(most) {}
};

struct ParticleLook {
    std::vector<const Sprite*> sprites;  // each particle shows one of them; without any, plain squares

    float rate = 10;     // a second
    int burst = 0;       // at once, when it starts to play
    float duration = 0;  // seconds until it stops by itself; 0: never
    int most = 200;      // at one time

    Between lifetime{1, 1};  // seconds
    Between speed{1, 1};     // scene units a second
    float direction = 90;    // degrees, counter-clockwise from the right
    float spread = 0;        // degrees around it
    Vector2 gravity;         // added to the speed each second
    float drag = 0;          // the share of its speed that it loses a second
    Vector2 area;            // around the node, in which particles start

    Between size{0.04f, 0.04f};  // scene units
    float endSize = 1;           // times its size, at its end
    Between spin;                // degrees a second
    float streak = 0;            // stretches it by the distance covered in so many seconds: rain
    Color color, endColor = Color::white.WithAlpha(0);
    bool light = false;       // additive: brightens what is behind it
    bool staysBehind = true;  // in the scene when the node moves on
};

// The particles themselves, wherever they are drawn.
class ParticleCloud {
public:
    ParticleLook look;
    Rect field;  // if it has a size, particles that leave it on one side come back on the other

    void Play();  // starts from the beginning
    void Stop();  // no new ones; those that fly live out their time
    void Clear();
    void Emit(int count);
    void Advance(float seconds);
    void Ripen();  // as if it had played long enough to have all its particles
    bool IsPlaying() const { return isPlaying; }
    bool IsAlive() const { return isPlaying || !particles.empty(); }
    int Count() const { return int(particles.size()); }

protected:
    ~ParticleCloud() = default;
    virtual Affine Place() const = 0;  // their source
    void DrawAll(DrawList& list, SortKey key, int clip = 0, Color tint = Color::white) const;

private:
    struct Particle {
        Vector2 place, velocity;
        float age = 0, lifetime = 1, size = 0, angle = 0, spin = 0;
        const Sprite* sprite = nullptr;
    };
    bool isPlaying = false;
    float playedFor = 0, owed = 0;  // seconds; particles due, with a fraction
    std::vector<Particle> particles;
};

class ParticleSystem : public Drawable, public ParticleCloud {
public:
    int sortingLayer = 0, sortingOrder = 0;

    void Update() override;
    void Draw(DrawList& list, const Camera& camera) override;

private:
    Affine Place() const override;
};
