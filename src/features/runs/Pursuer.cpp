#include "features/runs/Pursuer.h"

#include <algorithm>
#include <cmath>

#include "client/audio/LoopingSound.h"
#include "client/avatar/LocalAvatar.h"
#include "client/avatar/Player.h"
#include "client/looks/Series.h"
#include "engine/draw/Camera.h"
#include "engine/scene/Clock.h"
#include "model/config/ItemTypes.h"
#include "model/transport/BrindleTime.h"
#include "model/transport/SessionState.h"
#include "model/world/PositionConversions.h"
#include "model/world/World.h"

// --- Its way

void Pursuer::Place(float newFrom, float newTo) {
    from = position = newFrom;
    to = newTo;
    isPlaced = true;
    isPlaying = isMoving = false;
}

void Pursuer::Begin(const Chase& newChase) {
    chase = newChase;
    isPlaying = isMoving = true;
    audible = 0;
}

void Pursuer::ForceStop() {
    position = to;
    if (isPlaying) Arrive();
}

void Pursuer::Arrive() {
    isMoving = isPlaying = false;
    if (auto* sound = GetComponent<LoopingSound>(); sound && !kind->burns) sound->Stop();
    if (kind->arrived) kind->arrived();
}

void Pursuer::Update() {
    Player* player = LocalAvatar();
    if (!kind || !player || !SessionState::world) return;
    const Vector2 place = player->node->Position().XY();
    node->SetPosition(place);  // the sound's place; `volume` already includes the distance
    const auto lead = [&] { return (kind->rises ? place.y : place.x) - position; };
    if (isMoving) position = std::min(to, from + tileSize * chase.WayAt(BrindleTime::Get()));
    const bool kills = isMoving ? BrindleTime::Get() > chase.start : isPlaced && kind->burns;
    if (kills && !player->IsPlayerDead())
        lead() < kind->lead ? kind->caught() : kind->follow ? kind->follow(lead()) : void();
    if (isMoving && position >= to) Arrive();
    if (IsAtWork()) Sound(lead());
}

// Fades in within a second, and then depends on the distance. Fire stays loud behind its front; a saw passes by.
void Pursuer::Sound(float lead) {
    auto* sound = GetComponent<LoopingSound>();
    if (!sound) sound = node->AddComponent<LoopingSound>();
    audible = std::min(1.0f, audible + Clock::deltaTime);
    sound->volume = audible * kind->volume(kind->burns ? std::max(0.0f, lead) : std::abs(lead));
    if (!sound->IsPlaying()) sound->Play(Sounds::Find(kind->clip));
}

// --- Its picture: a row of blades or flames across the world, and what lies behind them

void Pursuer::Draw(DrawList& list, const Camera& camera) {
    const World* world = SessionState::world;
    if (!isPlaced || !kind || !world) return;
    const std::vector<const Sprite*>& frames = pictures.empty() ? pictures = FindSeries(kind->picture) : pictures;
    if (frames.empty()) return;
    constexpr float framesPerSecond = 12;
    const std::size_t frame =
        !IsAtWork() || frames.size() < 2 ? 0 : 1 + std::size_t(Clock::time * framesPerSecond) % (frames.size() - 1);
    const Sprite& sprite = *frames[frame];
    const Vector2 size = sprite.SizeInUnits(), pivot = sprite.pivot / sprite.pixelsPerUnit;
    constexpr SortKey front{int(BlockSortingLayerType::FrontEffects), 1},
        behind{int(BlockSortingLayerType::FrontEffects)};
    const Rect view = camera.Visible();
    const float step = kind->rises ? size.x : size.y * 0.9f;
    const float end = tileSize * float(kind->rises ? world->worldSizeX : world->worldSizeY);
    for (float at = -tileSize / 2; at < end; at += step) {
        const Vector2 corner = kind->rises ? Vector2{at, position - size.y / 2} : Vector2{position - size.x * 0.8f, at};
        list.Add(sprite, corner + pivot, front);
    }
    const float edge = position - (kind->rises ? size.y / 2 : size.x / 2) + 0.02f;
    if (kind->rises)
        list.Fill({view.x, view.y, view.width, edge - view.y}, behind, kind->color);
    else
        list.Fill({view.x, view.y, edge - view.x, view.height}, behind, kind->color);
}
