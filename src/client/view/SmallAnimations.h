// One small job each, for whatever node carries it: turn, circle, twinkle, go with the last picture, stay where the
// camera shall look.
#pragma once
#include <vector>

#include "base/Vectors.h"
#include "engine/scene/Component.h"

class ParticleSystem;
class SpriteRenderer;
struct Sprite;

// An effect of a pool: it is shown while it plays, and parked far away until the next time.
class DeactivateParticleAfterPlay : public Component {
public:
    bool useStoragePosition = true;
    bool doNotDestroyOnLoad = false;

    void Activate(Vector2 place);
    void Activate();

    void Awake() override;
    void Update() override;

private:
    void Deactivate();
    float timeLeft = 0;  // nothing plays at 0
};

// The node ends with its effect.
class DestroyParticleAfterPlay : public Component {
public:
    void Start() override;
};

// Shows its pictures once while it fades in and drifts, and ends with the last. A single one stays.
class DestroySpriteAnimation : public Component {
public:
    std::vector<const Sprite*> sprites;
    float animationSpeed = 1, changeColorSpeed = 4;  // pictures and fades a second
    Color visibleColor = Color::white, hiddenColor = Color::white.WithAlpha(0);
    Vector2 moveToOffset{0, 0.2f};
    bool useColorTween = true;

    void StartAnimation();
    void Start() override { StartAnimation(); }
    void Update() override;

private:
    bool isPlaying = false;
    float timer = 0, offsetTimer = 0, colorLerpValue = 0;
    std::size_t frameIndex = 0;
    Vector2 startPosition;
};

// Plays once where the screen was touched.
class TouchIndicator : public DestroySpriteAnimation {
public:
    TouchIndicator() { useColorTween = false, moveToOffset = {}; }
};

// Rises, bobs a few times, and fades near the end of the last; then its node is switched off.
class MoveSpriteAnimation : public Component {
public:
    float animationSpeed = 1, sinSpeed = 0.4f;  // rises and bobs a second
    int sinAnimationLoopCount = 2;
    Vector2 moveToOffset{0, 0.2f};
    bool useColorTween = true;

    void StartAnimation();
    void Start() override { StartAnimation(); }
    void Update() override;

private:
    bool isPlaying = false;
    float risen = 0, bobbed = 0;  // whole bobs, and a part of the next
    Vector2 startPosition;
};

// Passes to the left, again and again.
class BackgroundAnimation : public Component {
public:
    float speed = 1, minPositionX = -7.5f, maxPositionX = 7.5f;
    void Update() override;
};

// Around the place where it began.
class Orbit : public Component {
public:
    float speed = 0.1f, radius = 0.1f;  // in a second, and scene units

    void Start() override;
    void Update() override;

private:
    Vector2 startPosition;
};

class StarAnimation : public Component {
public:
    float noiseSpeed = 15, originalSpriteMinAlpha = 0.5f, originalSpriteMaxAlpha = 1;
    void Update() override;

private:
    float noiseXValue = 0;
};

class RotateZ : public Component {
public:
    float rotateSpeed = -10;  // degrees a second
    void Update() override;
};
class BonusWorldRotateGlow : public RotateZ {
public:
    BonusWorldRotateGlow() { rotateSpeed = 75; }
};

// What the camera follows when staff look around: the arrow keys move it, or a direction that stays.
class PanningTarget : public Component {
public:
    Vector2 constantDirection;  // none: the keys
    void Update() override;
};
