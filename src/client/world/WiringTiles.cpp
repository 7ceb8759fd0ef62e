// The wiring layer's tiles: logic gates, and a mark on each placed item that takes wires. They are only visible to
// players who have equipped the wiring tool and have rights there.
#include "client/session/ControllerHelper.h"
#include "client/view/TileView.h"
#include "client/world/TileLooks.h"
#include "client/world/WorldController.h"
#include "model/items/Locks.h"
#include "model/player/PlayerData.h"
#include "model/player/StaticPlayer.h"
#include "model/world/World.h"

namespace {
BlockType MarkOf(BlockType block) {
    if (!WiringConfigData::IsWiringItemBase(block)) return BlockType::None;
    const bool takes = WiringConfigData::GetMaxWiringInputsByBlockType(block) > 0;
    const bool gives = WiringConfigData::GetMaxWiringOutputsByBlockType(block) > 0;
    if (takes) return gives ? BlockType::WiringInputAndOutput : BlockType::WiringInput;
    return gives ? BlockType::WiringOutput : BlockType::None;
}

bool MaySeeWiring(const World& world, Vector2i mapPoint) {
    const PlayerData* record = StaticPlayer::playerData;
    if (!record || !record->IsWiringToolEquipped() || record->currentWorldType != WorldType::Default) return false;
    const auto& lock = world.lockWorldDataHelper;  // its owner also sees what others wire on their land
    return record->IsPlayerCurrentlyAdmin() || record->IsPlayerCurrentlyMod() ||
           (lock && lock->playerWhoOwnsLockId == record->playerId) ||
           world.DoesPlayerHaveRightToModifyMapPoint(mapPoint, record);
}

template <class Visit>
void ForEachWiringTile(Visit visit) {
    if (!ControllerHelper::tileView) return;
    TileView& tiles = *ControllerHelper::tileView;
    for (Vector2i p; p.x < tiles.Width(); p.x++)
        for (p.y = 0; p.y < tiles.Height(); p.y++)
            if (TilePicture& picture = tiles.At(TilePart::Wiring, p); picture.sprite) visit(p, picture);
}
}  // namespace

void WorldController::ShowWiring(Vector2i mapPoint) {
    const BlockType gate = world->GetBlockWiringType(mapPoint);
    TilePicture picture = TileLooks::OfKind(gate != BlockType::None ? gate : MarkOf(world->GetBlockType(mapPoint)));
    picture.visible = picture.sprite && MaySeeWiring(*world, mapPoint);
    ControllerHelper::tileView->Set(TilePart::Wiring, mapPoint, picture);
}

bool WorldController::IsWiringBlockActive(Vector2i mapPoint) const {
    const TilePicture& picture = ControllerHelper::tileView->At(TilePart::Wiring, mapPoint);
    return picture.sprite && picture.visible;
}

void WorldController::ActivateWiringLayer() {
    ForEachWiringTile(
        [this](Vector2i mapPoint, TilePicture& picture) { picture.visible = MaySeeWiring(*world, mapPoint); });
}

void WorldController::DeactivateWiringLayer() {
    ForEachWiringTile([](Vector2i, TilePicture& picture) { picture.visible = false; });
}
