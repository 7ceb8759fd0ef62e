// Items that only seem to be switched, until the server's answer or a timeout shows their real state; and the ouija
// board's text.
#include "client/audio/SoundType.h"
#include "client/session/ControllerHelper.h"
#include "client/view/TileAnimations.h"
#include "client/world/WorldController.h"
#include "model/config/text/TextManager.h"
#include "model/world/World.h"

// One at a time on each tile: more hits change nothing until it is over.
void WorldController::DoFakeAnimationOnAtMapPoint(Vector2i mapPoint, bool isOn, float seconds) {
    const WorldItem item = world->GetWorldItemData(mapPoint);
    if (!item || fakeAnimationOnRoutines.contains(mapPoint)) return;
    isOn ? ActivateSpriteAnimation(mapPoint) : DeactivateSpriteAnimation(mapPoint);
    PlayAt(mapPoint, isOn ? SoundType::ActivateBlock : SoundType::DeactivateBlock, item->blockType, true);
    fakeAnimationOnRoutines[mapPoint] = CallLater(seconds, [this, mapPoint, isOn] {
        fakeAnimationOnRoutines.erase(mapPoint);
        if (world->GetWorldItemData(mapPoint))
            isOn ? DeactivateSpriteAnimation(mapPoint) : ActivateSpriteAnimation(mapPoint);
    });
}

void WorldController::ClearFakeAnimationOnAtMapPoint(Vector2i mapPoint) {
    const auto running = fakeAnimationOnRoutines.find(mapPoint);
    if (running == fakeAnimationOnRoutines.end()) return;
    StopRoutine(running->second);
    fakeAnimationOnRoutines.erase(running);
}

void WorldController::ClearFakeAnimationOnAtMapPoint(Vector2i mapPoint, bool trueState) {
    if (!fakeAnimationOnRoutines.contains(mapPoint)) return;
    ClearFakeAnimationOnAtMapPoint(mapPoint);
    const WorldItem item = world->GetWorldItemData(mapPoint);
    if (!item) return;
    trueState ? ActivateSpriteAnimation(mapPoint) : DeactivateSpriteAnimation(mapPoint);
    PlayAt(mapPoint, trueState ? SoundType::ActivateBlock : SoundType::DeactivateBlock, item->blockType, true);
}

void WorldController::SetOuijaBoardText(Vector2i mapPoint, int textIndex) {
    ControllerHelper::tileAnimations->SetOuijaBoardText(mapPoint,
                                                        Text("RANDOM_TEXT_OUIJA_" + std::to_string(textIndex)));
}
