// Many small pictures that fly, fade and end: sparks, rain, smoke.
//
//     sparks->look = {.rate = 30, .lifetime = {0.3f, 0.6f}, .speed = {1, 2}, .spread = 360};
//     sparks->Play();
#pragma once
#include <vector>

#include "engine/draw/Drawable.h"

struct Between {  // drawn anew for each particle
    float least = 0, most = 0;
    constexpr Between(float both = 0) : least(both), most(both) {}
    constexpr Between(float least, float most) : least(least), most(most) {}
};

struct ParticleLook {
    std::vector<const Sprite*> sprites;  // one of them each; without any, plain squares
    bool playsSprites = false;           // each particle shows all of them, one after the other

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
    Vector2 area;            // around the node, where particles begin

    Between size{0.04f, 0.04f};  // scene units
    float endSize = 1;           // times its size, at its end
    Between spin;                // degrees a second
    Color color, endColor = Color::white.WithAlpha(0);
    bool light = false;       // adds itself to what lies behind
    bool staysBehind = true;  // in the scene when the node moves on
};

class ParticleSystem : public Drawable {
public:
    ParticleLook look;
    int sortingLayer = 0, sortingOrder = 0;
    bool playsAtOnce = false;  // from its first frame

    void Play();  // begins anew
    void Stop();  // no new ones; those that fly end in their time
    void Clear();
    void Emit(int count);
    bool IsPlaying() const { return isPlaying; }
    bool IsAlive() const { return isPlaying || !particles.empty(); }

    void Start() override;
    void Update() override;
    void Draw(DrawList& list, const Camera& camera) override;

private:
    struct Particle {
        Vector2 place, velocity;
        float age = 0, lifetime = 1, size = 0, angle = 0, spin = 0;
        const Sprite* sprite = nullptr;
    };
    bool isPlaying = false;
    float playedFor = 0, owed = 0;  // seconds; particles due, with their fraction
    std::vector<Particle> particles;
};
