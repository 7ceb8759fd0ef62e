// For worlds that nobody sees: on a server, or in a test.
#pragma once
#include "model/world/WorldPresenter.h"

class SilentWorldPresenter : public WorldPresenter {
public:
    void ChangeBlock(Vector2i) override {}
    void MakeDamage(Vector2i, LayerType, bool) override {}
    void ShakeWithoutDamage(Vector2i, LayerType, bool) override {}
    void MakeReviveDamage(Vector2i, LayerType) override {}
    void DoBlockDestroyEffect(Vector2i, BlockType) override {}
    void InstantiateNoobLockUpgradeEffect(Vector2i) override {}
    void RemoveEntrancePortal(Vector2i) override {}
    void HideWaitingBlock(int) override {}
    void HideWaitingTree(int) override {}
    void ActivateSpriteAnimation(Vector2i) override {}
    void DeactivateSpriteAnimation(Vector2i) override {}
    void ActivateSpriteAnimationWithUserInput(Vector2i) override {}
    void DeactivateSpriteAnimationWithUserInput(Vector2i) override {}
    void DeactivateAnimalAnimationFullState(Vector2i) override {}
    bool DoesPlayerFaceRight() override { return true; }
    void DoFakeAnimationOnAtMapPoint(Vector2i, bool, float) override {}
    void ClearFakeAnimationOnAtMapPoint(Vector2i, std::optional<bool>) override {}
    void PlayActivateBlock(Vector2i, BlockType) override {}
    void PlayDeactivateBlock(Vector2i, BlockType) override {}
    void PlayBlockTakeHit(BlockType, BlockType) override {}
    void CheckDoorCollider(Vector2i) override {}
    void CheckDoorAnimationDeactivateByWiring(Vector2i) override {}
    void CheckBattleBarrierCollider(Vector2i, bool) override {}
    void CheckDisappearingBlockCollider(Vector2i, bool) override {}
    void CheckDoorsWhenSomethingIsChanged() override {}
    void CheckDoorsByLockSmallDestroy(const std::vector<Vector2i>&) override {}
    void UpdateRightsIconsOnWorldLockUpdate() override {}
    void UpdateGuestBooksAnimations() override {}
    void UpdateClanQuestBotShowNewIconFlag(bool) override {}
    void ShowQuestNotification() override {}
    void ActivateWiringLayer() override {}
    void NotifyCantEditWiringConnectedItem(Vector2i) override {}
};
