// Loose items: the server announces each one, and says who took it.
#include "client/audio/AudioManager.h"
#include "client/session/ControllerHelper.h"
#include "client/view/TileView.h"
#include "client/world/LooseItems.h"
#include "client/world/WorldController.h"
#include "model/config/Limits.h"
#include "model/config/rules/PlacedBlocks.h"
#include "model/config/rules/PlacedItemRights.h"
#include "model/config/rules/WorldBlocks.h"
#include "model/world/World.h"

void WorldController::DoCollectableBlock(const CollectableData& collectable) {
    if (!looseItems->Shows(collectable.id)) looseItems->Show(collectable);
}

// Items that arrived while the world was loading are already shown, but they are in its list, too.
void WorldController::DoCollectableBlocks(const std::vector<CollectableData>& collectables) {
    looseItems->Clear();
    const auto most = std::min(collectables.size(), std::size_t(ConfigData::maxCollectableInstantiateAmount));
    for (std::size_t i = 0; i < most; i++) looseItems->Show(collectables[i]);
}

void WorldController::RemoveCollectable(int id, bool isCalledByLocalPlayer) {
    const auto removed = looseItems->Remove(id, isCalledByLocalPlayer);
    if (!removed || isCalledByLocalPlayer) return;  // Player::PickUp has played the sound
    const float distance = DistanceFromPlayer(removed->mapPoint);
    if (removed->isGem)
        AudioManager::Play(SoundType::CollectGem, distance);
    else if (ConfigData::ShouldDoCollectItemSpecialAudio(removed->blockType))
        AudioManager::Play(SoundType::CollectItemWithSpecialAudio, removed->blockType, distance);
    else
        AudioManager::Play(SoundType::CollectItem, distance);
}
