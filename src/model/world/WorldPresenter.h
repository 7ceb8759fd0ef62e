// How the world reports changes to the part of the client that shows it. Calls can come in the middle of a change: read
// the world, but don't change it. Worlds that aren't shown use a SilentWorldPresenter.
#pragma once
#include <optional>
#include <vector>

#include "base/Vectors.h"
#include "model/world/BlockType.h"
#include "model/world/WorldEnums.h"

class WorldPresenter {
public:
    virtual ~WorldPresenter() = default;

    // Tiles
    virtual void ChangeBlock(Vector2i) = 0;  // redraws the tile's block layer
    virtual void MakeDamage(Vector2i, LayerType, bool isTouchingBlock) = 0;
    virtual void ShakeWithoutDamage(Vector2i, LayerType, bool isTouchingBlock) = 0;
    virtual void MakeReviveDamage(Vector2i, LayerType) = 0;  // the tile has healed
    virtual void DoBlockDestroyEffect(Vector2i, BlockType destroyed) = 0;
    virtual void InstantiateNoobLockUpgradeEffect(Vector2i) = 0;
    virtual void RemoveEntrancePortal(Vector2i) = 0;

    // Placeholders of blocks that the server has not confirmed
    virtual void HideWaitingBlock(int index) = 0;
    virtual void HideWaitingTree(int index) = 0;

    // Animations of placed items
    virtual void ActivateSpriteAnimation(Vector2i) = 0;
    virtual void DeactivateSpriteAnimation(Vector2i) = 0;
    virtual void ActivateSpriteAnimationWithUserInput(Vector2i) = 0;
    virtual void DeactivateSpriteAnimationWithUserInput(Vector2i) = 0;
    virtual void DeactivateAnimalAnimationFullState(Vector2i) = 0;
    virtual bool DoesPlayerFaceRight() = 0;  // toys turn towards the player
    virtual void DoFakeAnimationOnAtMapPoint(Vector2i, bool isOn, float seconds) = 0;
    virtual void ClearFakeAnimationOnAtMapPoint(Vector2i, std::optional<bool> trueState = std::nullopt) = 0;

    // Sounds of placed items
    virtual void PlayActivateBlock(Vector2i, BlockType) = 0;
    virtual void PlayDeactivateBlock(Vector2i, BlockType) = 0;
    virtual void PlayBlockTakeHit(BlockType hit, BlockType topArm) = 0;

    // Doors, barriers and everything else that depends on records and rights
    virtual void CheckDoorCollider(Vector2i) = 0;
    virtual void CheckDoorAnimationDeactivateByWiring(Vector2i) = 0;
    virtual void CheckBattleBarrierCollider(Vector2i, bool playAudio) = 0;
    virtual void CheckDisappearingBlockCollider(Vector2i, bool playAudio) = 0;
    virtual void CheckDoorsWhenSomethingIsChanged() = 0;
    virtual void CheckDoorsByLockSmallDestroy(const std::vector<Vector2i>& freed) = 0;
    virtual void UpdateRightsIconsOnWorldLockUpdate() = 0;
    virtual void UpdateGuestBooksAnimations() = 0;

    // The clan's quest bot
    virtual void UpdateClanQuestBotShowNewIconFlag(bool show) = 0;
    virtual void ShowQuestNotification() = 0;  // or hides it, depending on the player's record

    // Wires
    virtual void ActivateWiringLayer() = 0;
    virtual void NotifyCantEditWiringConnectedItem(Vector2i) = 0;
};
