#include "client/view/SmallAnimations.h"

#include <algorithm>
#include <cmath>

#include "engine/device/Input.h"
#include "engine/draw/ParticleSystem.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/scene/Clock.h"
#include "engine/scene/Scene.h"

// --- Effects of a pool

namespace {
constexpr Vector3 storagePosition{847, 847, 847};
}

void DeactivateParticleAfterPlay::Awake() {
    if (doNotDestroyOnLoad) Scenes::Keep(node);
}
void DeactivateParticleAfterPlay::Activate(Vector2 place) {
    node->SetPosition(place);
    Activate();
}
void DeactivateParticleAfterPlay::Activate() {
    node->SetActive(true);
    auto* particles = GetComponent<ParticleSystem>();
    if (!particles) return;
    particles->Clear();
    particles->Play();
    timeLeft = particles->look.duration;
}
void DeactivateParticleAfterPlay::Deactivate() {
    timeLeft = 0;
    node->SetActive(false);
    if (useStoragePosition) node->SetPosition(storagePosition);
}
void DeactivateParticleAfterPlay::Update() {
    if (timeLeft <= 0) return;
    timeLeft -= Clock::deltaTime;
    if (timeLeft <= 0) Deactivate();
}

void DestroyParticleAfterPlay::Start() {
    if (const auto* particles = GetComponent<ParticleSystem>())
        CallLater(particles->look.duration, [this] { Destroy(node); });
}

// --- Pictures that come and go

void DestroySpriteAnimation::StartAnimation() {
    if (sprites.empty()) return;
    GetComponent<SpriteRenderer>()->sprite = sprites.front();
    isPlaying = sprites.size() > 1;
    timer = 0;
    frameIndex = 0;
    startPosition = node->LocalPosition().XY();
}

void DestroySpriteAnimation::Update() {
    if (!isPlaying) return;
    auto* renderer = GetComponent<SpriteRenderer>();
    timer += Clock::deltaTime * animationSpeed;
    offsetTimer += Clock::deltaTime * animationSpeed;
    if (useColorTween && colorLerpValue < 1) {
        colorLerpValue = std::min(1.0f, colorLerpValue + Clock::deltaTime * changeColorSpeed);
        renderer->color = Lerp(hiddenColor, visibleColor, colorLerpValue);
    }
    const float way = std::min(1.0f, offsetTimer / (animationSpeed * float(sprites.size())));
    node->SetLocalPosition(startPosition + moveToOffset * way);
    if (timer < 1) return;
    timer -= std::floor(timer);
    if (++frameIndex < sprites.size())
        renderer->sprite = sprites[frameIndex];
    else
        Destroy(node);
}

void MoveSpriteAnimation::StartAnimation() {
    isPlaying = true;
    risen = bobbed = 0;
    startPosition = node->LocalPosition().XY();
}

void MoveSpriteAnimation::Update() {
    constexpr float bobHeight = 0.02f, fadesFrom = 0.75f, fadesPerSecond = 2;
    if (!isPlaying) return;
    if (risen < 1) {
        risen = std::min(1.0f, risen + Clock::deltaTime * animationSpeed);
        return node->SetLocalPosition(startPosition + moveToOffset * risen);
    }
    bobbed += Clock::deltaTime * sinSpeed;
    const float height = bobHeight * std::sin(bobbed * 2 * float(M_PI));
    node->SetLocalPosition(startPosition + moveToOffset + Vector2{0, height});
    const float fading = (bobbed - float(sinAnimationLoopCount - 1) - fadesFrom) / sinSpeed;  // for so many seconds
    if (auto* renderer = GetComponent<SpriteRenderer>(); renderer && useColorTween)
        renderer->color.a = std::clamp(1 - fading * fadesPerSecond * animationSpeed, 0.0f, 1.0f);
    if (bobbed < float(sinAnimationLoopCount)) return;
    isPlaying = false;
    node->SetActive(false);
}

void BackgroundAnimation::Update() {
    Vector3 place = node->LocalPosition();
    place.x -= speed * Clock::deltaTime;
    if (place.x <= minPositionX) place.x = maxPositionX;
    node->SetLocalPosition(place);
}

void StarAnimation::Update() {
    // Smooth between random heights, one for each whole number.
    const auto height = [](float place) {
        const float wild = std::sin(place * 12.9898f) * 43758.547f;
        return wild - std::floor(wild);
    };
    noiseXValue += Clock::deltaTime * noiseSpeed;
    const float before = std::floor(noiseXValue), part = noiseXValue - before;
    const float noise = std::lerp(height(before), height(before + 1), part * part * (3 - 2 * part));
    GetComponent<SpriteRenderer>()->color.a = std::lerp(originalSpriteMinAlpha, originalSpriteMaxAlpha, noise);
}

// --- Ways to move

void Orbit::Start() { startPosition = node->Position().XY(); }
void Orbit::Update() {
    const float angle = float(Clock::time * double(speed));
    node->SetPosition(startPosition + Vector2{std::cos(angle), std::sin(angle)} * radius);
}

void RotateZ::Update() { node->SetLocalRotation(node->LocalRotation() + rotateSpeed * Clock::deltaTime); }

void PanningTarget::Update() {
    constexpr float speed = 5;
    const auto axis = [](Key less, Key more) { return float(Input::IsHeld(more)) - float(Input::IsHeld(less)); };
    const Vector2 keys{axis(Key::Left, Key::Right), axis(Key::Down, Key::Up)};
    const Vector2 direction = constantDirection == Vector2{} ? keys : constantDirection;
    node->SetPosition(node->Position().XY() + direction * (speed * Clock::deltaTime));
}
