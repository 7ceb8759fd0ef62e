// Loose items: the server announces each one, and says who took it.
#include "audio/AudioManager.h"
#include "config/Limits.h"
#include "config/rules/PlacedItemRights.h"
#include "net/client/ControllerHelper.h"
#include "world/controller/LooseItems.h"
#include "world/controller/WorldController.h"

void WorldController::DoCollectableBlock(const CollectableData& collectable) {
    // One that came while the world was loading is also in the world's list.
    if (!looseItems->Shows(collectable.id)) looseItems->Show(collectable);
}

void WorldController::DoCollectableBlocks(const std::vector<CollectableData>& collectables) {
    looseItems->Clear();
    const auto most = std::min(collectables.size(), std::size_t(ConfigData::maxCollectableInstantiateAmount));
    for (std::size_t i = 0; i < most; i++) looseItems->Show(collectables[i]);
}

void WorldController::RemoveCollectable(int id, bool isCalledByLocalPlayer) {
    const auto removed = looseItems->Remove(id, isCalledByLocalPlayer);
    if (!removed || isCalledByLocalPlayer || !ControllerHelper::audioManager)
        return;  // the avatar's taking has sounded
    const float distance = DistanceFromPlayer(removed->mapPoint);
    AudioManager& audio = *ControllerHelper::audioManager;
    if (removed->isGem)
        audio.PlaySFX(SoundType::CollectGem, distance);
    else if (ConfigData::ShouldDoCollectItemSpecialAudio(removed->blockType))
        audio.PlaySFX(SoundType::CollectItemWithSpecialAudio, removed->blockType, distance);
    else
        audio.PlaySFX(SoundType::CollectItem, distance);
}
