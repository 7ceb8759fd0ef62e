// How the world speaks to whoever shows it. The client overrides what it draws or plays; a server nothing. Each call
// comes at the step of a change that needs it, so the world may be half changed: read it, but don't change it.
#pragma once
#include <optional>
#include <vector>

#include "base/Vectors.h"
#include "world/model/BlockType.h"
#include "world/model/WiringConfigData.h"
#include "world/model/WorldEnums.h"

class WorldPresenter {
public:
    virtual ~WorldPresenter() = default;

    // Tiles
    virtual void ChangeBlock(Vector2i) {}  // draws the block layer's tile anew
    virtual void MakeDamage(Vector2i, LayerType, bool /*isTouchingBlock*/) {}
    virtual void ShakeWithoutDamage(Vector2i, LayerType, bool /*isTouchingBlock*/) {}
    virtual void MakeReviveDamage(Vector2i, LayerType) {}  // the tile has healed
    virtual void DoBlockDestroyEffect(Vector2i, BlockType /*destroyed*/) {}
    virtual void InstantiateNoobLockUpgradeEffect(Vector2i) {}
    virtual void RemoveEntrancePortal(Vector2i) {}

    // Placeholders of blocks that the server has not confirmed
    virtual void HideWaitingBlock(int /*index*/) {}
    virtual void HideWaitingTree(int /*index*/) {}

    // Animations of placed items
    virtual void ActivateSpriteAnimation(Vector2i) {}
    virtual void DeactivateSpriteAnimation(Vector2i) {}
    virtual void ActivateSpriteAnimationWithUserInput(Vector2i) {}
    virtual void DeactivateSpriteAnimationWithUserInput(Vector2i) {}
    virtual void DeactivateAnimalAnimationFullState(Vector2i) {}
    virtual void DoFakeAnimationOnAtMapPoint(Vector2i, bool /*isOn*/, float /*seconds*/) {}
    virtual void ClearFakeAnimationOnAtMapPoint(Vector2i, std::optional<bool> /*trueState*/ = std::nullopt) {}

    // Sounds of placed items
    virtual void PlayActivateBlock(Vector2i, BlockType) {}
    virtual void PlayDeactivateBlock(Vector2i, BlockType) {}
    virtual void PlayBlockTakeHit(BlockType /*hit*/, BlockType /*topArm*/) {}

    // Doors, barriers, seats of power: everything that follows records and rights
    virtual void CheckDoorCollider(Vector2i) {}
    virtual void CheckDoorAnimationDeactivateByWiring(Vector2i) {}
    virtual void CheckBattleBarrierCollider(Vector2i, bool /*playAudio*/) {}
    virtual void CheckDisappearingBlockCollider(Vector2i, bool /*playAudio*/) {}
    virtual void CheckDoorsWhenSomethingIsChanged() {}
    virtual void CheckDoorsByLockSmallDestroy(const std::vector<Vector2i>& /*freed*/) {}
    virtual void DeactivateLockEffectiveArea(Vector2i, BlockType /*lock*/) {}
    virtual void UpdateRightsIconsOnWorldLockUpdate() {}
    virtual void UpdateGuestBooksAnimations() {}

    // The clan's quest bot
    virtual void UpdateClanQuestBotShowNewIconFlag(bool /*show*/) {}
    virtual void ShowQuestNotification() {}  // or hides it, as the player's record says

    // Wires. The world keeps them; these draw those that leave the tile.
    virtual void ActivateWiringLayer() {}
    virtual void InitLineRenderers(Vector2i) {}
    virtual void RemoveLineRenderers(Vector2i) {}
    virtual void SetLineRendererState(Vector2i, SignalState) {}
    virtual void NotifyCantEditWiringConnectedItem(Vector2i) {}
};
