// A guest book moves while entries wait for somebody who may approve them.
#include "client/session/ControllerHelper.h"
#include "client/world/WorldController.h"
#include "features/signs/Signs.h"
#include "model/items/Containers.h"
#include "model/player/StaticPlayer.h"
#include "model/world/World.h"

namespace {
void UpdateGuestBookAnimation(Vector2i mapPoint) {
    WorldController* controller = ControllerHelper::worldController;
    const WorldItem item = controller->world->GetWorldItemData(mapPoint);
    const auto* book = As<IGuestBook>(item);
    if (!book) return;
    const bool isWaiting =
        book->HasPendingEntries() && controller->world->CanPlayerEditGuestBookEntry(StaticPlayer::playerData, mapPoint);
    isWaiting ? controller->ActivateSpriteAnimation(mapPoint) : controller->DeactivateSpriteAnimation(mapPoint);
}
}  // namespace

void Signs::UpdateGuestBooksAnimations() {
    const World& world = *ControllerHelper::worldController->world;
    for (const BlockType book : {BlockType::GuestBook, BlockType::GuestBookAnniversary})
        for (const Vector2i mapPoint : world.GetMapPointsOfBlockType(book)) UpdateGuestBookAnimation(mapPoint);
}
