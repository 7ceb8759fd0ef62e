#include <cmath>
#include <numbers>

#include "base/Random.h"
#include "client/audio/LoopingSound.h"
#include "client/avatar/Player.h"
#include "client/looks/AnimatorBrindle.h"
#include "client/world/WorldController.h"
#include "engine/draw/LineRenderer.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/scene/Clock.h"
#include "engine/scene/Node.h"
#include "engine/sound/Sound.h"
#include "features/fishing/Fishing.h"
#include "model/requests/MinigameRequests.h"
#include "model/world/PositionConversions.h"

namespace {
constexpr float widestSwing = 0.07f, narrowest = 0.03f;  // of the float, and how much less it may be on each side
constexpr float reelVolume = 0.35f, dragVolume = 0.5f;
constexpr float untilWater = tileSize / 2 - 0.02f;  // from a tile's middle to its surface
}  // namespace

void FishingLine::Awake() {
    avatar = node->GetComponentInParent<Player>();
    line = node->AddComponent<LineRenderer>();
    line->width = 0.01f;
    line->color = Color::FromBytes(236, 236, 236, 200);
    floater = Node::Create("Float", node)->AddComponent<SpriteRenderer>();
    floater->sprite = Sprites::Find("effects/float");
    reel = node->AddComponent<LoopingSound>();
    drag = node->AddComponent<LoopingSound>();
    reel->volume = reelVolume;
    drag->volume = dragVolume;
    TakeIn();
}

// The float rests in front of the tile's middle, and swings away from the angler.
void FishingLine::Cast(Vector2i target) {
    constexpr float near = 0.4f * tileSize;
    water = target;
    stand = avatar->currentPlayerMapPoint;
    isStanding = avatar->isLocalPlayer;
    isOut = line->visible = floater->visible = true;
    const Vector2 tip = avatar->GetTopArmAnimator()->GetFishingLineStartPoint();
    rest = WorldController::ConvertMapPointToWorldPoint(target) + Vector2{0, untilWater};
    if (std::abs(rest.x - tip.x) > near) {
        const bool isRight = rest.x > tip.x;
        rest.x += isRight ? -near : near;
        swingFrom = isRight ? 0 : -widestSwing;
    } else {
        swingFrom = widestSwing *
                    (avatar->GetPlayerDirectionByWrapperDirectionScale() == PlayerDirection::Right ? -0.1f : -0.6f);
    }
    swingTo = swingFrom + widestSwing;
    from = swingFrom;
    to = swingTo;
    phase = 0;
    line->from = tip;
    line->to = rest;
    Bob(false);
    MoveFloat();
}

void FishingLine::TakeIn() {
    isOut = line->visible = floater->visible = false;
    Bob(false);
    Reel(false);
    Drag({});
}

void FishingLine::SetLineStartPoint(Vector2 point) { line->from = point; }

void FishingLine::Bob(bool newBobs) { bobs = newBobs; }

void FishingLine::LateUpdate() {
    if (!isOut) return;
    if (!isStanding) {  // another player's avatar may still be on its way to the shore
        const bool bobbed = bobs;
        Cast(water);
        Bob(bobbed);
        isStanding = avatar->velocity.x == 0 && std::abs(water.x - stand.x) == 1;
    }
    if (avatar->isDead || avatar->currentPlayerMapPoint != stand) {
        TakeIn();
        if (!avatar->isLocalPlayer) avatar->fishingState = FishingState::NoFishing;
        return;
    }
    line->sortingLayer = floater->sortingLayer = int(avatar->GetCurrentPlayerSortingLayerType());
    line->sortingOrder = floater->sortingOrder = avatar->GetTopArmAnimator()->SortingOrder(100);
    dragPause = std::max(0.0f, dragPause - Clock::deltaTime);
    if (bobs) MoveFloat();
}
void FishingLine::MoveFloat() {
    phase += bobs ? Clock::deltaTime : 0;
    if (phase >= 1) {  // each swing is different
        phase = 0;
        from = swingFrom + Random::Range(0.0f, narrowest);
        to = swingTo - Random::Range(0.0f, narrowest);
    }
    constexpr float turn = 2 * std::numbers::pi_v<float>;
    const float swing = bobs ? Lerp(from, to, (std::sin(turn * phase) + 1) / 2) : 0;
    line->to = rest + Vector2{swing, 0};
    const float half = floater->sprite ? floater->sprite->SizeInUnits().x / 2 : 0;
    floater->node->SetPosition(line->to - Vector2{half, 0});
}

// --- The reel

void FishingLine::Reel(bool isHeard) { isHeard ? reel->Play(Sounds::Find("SFX/fishing_reel")) : reel->Stop(); }

// Four sounds: the farther the fish gets away, the shriller. Other players are told of each change.
void FishingLine::Drag(std::optional<float> distance) {
    const int band = distance ? std::clamp(int(*distance * 4), 0, 3) : -1;
    const bool isNew = std::exchange(dragBand, band) != band;
    if (band < 0 || dragPause > 0) return drag->Stop();
    if (!isNew && drag->IsPlaying()) return;
    drag->Play(Sounds::Find("SFX/fishing_drag" + std::to_string(band + 1)));
    if (isNew && avatar->isLocalPlayer) OutgoingMessages::SendFishOffAreaMessage(*distance);
}
void FishingLine::PauseDrag(float seconds) {
    drag->Stop();
    dragBand = -1;
    dragPause = seconds;
}
