// A guest book moves while entries wait for somebody who may approve them.
#include "features/signs/Signs.h"
#include "net/client/ControllerHelper.h"
#include "player/record/PlayerData.h"
#include "player/record/StaticPlayer.h"
#include "world/controller/WorldController.h"
#include "world/items/Containers.h"
#include "world/model/World.h"

void Signs::UpdateGuestBookAnimation(Vector2i mapPoint) {
    WorldController* controller = ControllerHelper::worldController;
    const WorldItem item = controller->world->GetWorldItemData(mapPoint);
    const auto* book = As<IGuestBook>(item);
    if (!book) return;
    const bool isWaiting =
        book->HasPendingEntries() && controller->world->CanPlayerEditGuestBookEntry(StaticPlayer::playerData, mapPoint);
    isWaiting ? controller->ActivateSpriteAnimation(mapPoint) : controller->DeactivateSpriteAnimation(mapPoint);
}

void Signs::UpdateGuestBooksAnimations() {
    const World& world = *ControllerHelper::worldController->world;
    for (const BlockType book : {BlockType::GuestBook, BlockType::GuestBookAnniversary})
        for (const Vector2i mapPoint : world.GetMapPointsOfBlockType(book)) UpdateGuestBookAnimation(mapPoint);
}
