#include "client/looks/PlayerDustAnimation.h"

#include "engine/scene/Clock.h"
#include "model/config/ItemTypes.h"

void PlayerDustAnimation::Activate(Vector2 position, const Sequence& newSequence, Color color) {
    sequence = newSequence.sprites.empty() ? nullptr : &newSequence;
    wantedPosition = position;
    visibleColor = color;
    timer = 0;
    frameIndex = 0;
}

// Advances by one picture at most, however long the frame was. A single picture stays.
void PlayerDustAnimation::Update() {
    if (!sequence || sequence->sprites.size() == 1) return;
    timer += Clock::deltaTime * sequence->animationSpeed;
    if (timer < 1) return;
    timer = std::fmod(timer, 1.0f);
    if (++frameIndex >= sequence->sprites.size()) Deactivate();
}

void PlayerDustAnimation::Draw(DrawList& list, const Camera&) {
    if (!sequence) return;
    const float gone = sequence->useFade ? float(frameIndex) / float(sequence->sprites.size()) : 0;
    list.Add(*sequence->sprites[frameIndex], wantedPosition, {int(BlockSortingLayerType::Player), sortingOrder},
             {.tint = visibleColor.WithAlpha(visibleColor.a * (1 - gone))});
}
