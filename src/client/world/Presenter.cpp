#include "client/world/Presenter.h"

#include "client/audio/AudioManager.h"
#include "client/avatar/Player.h"
#include "client/session/ControllerHelper.h"
#include "client/session/MessageReading.h"
#include "client/ui/hud/GameplayUI.h"
#include "client/view/WaitingBlockController.h"
#include "client/world/WorldController.h"
#include "features/characters/Characters.h"
#include "features/signs/Signs.h"
#include "model/config/NotificationType.h"
#include "model/config/blocks/BlockTable.h"
#include "model/player/PlayerData.h"
#include "model/player/StaticPlayer.h"

namespace {
// A hit without effect: plays the sounds of the weapon and of what it strikes.
void PlayHit(BlockType hit, BlockType topArm) {
    AudioManager::Play(SoundType::BlockTakeHitExtraAudio, topArm);
    AudioManager::Play(SoundType::BlockTakeHit, ConfigData::GetBlockMaterialClass(hit));
}

class Presenter : public WorldPresenter {
    static WorldController& World() { return *ControllerHelper::worldController; }

    void ChangeBlock(Vector2i p) override { World().ChangeBlock(p); }
    void MakeDamage(Vector2i p, LayerType layer, bool) override { World().MakeDamage(p, layer); }
    void ShakeWithoutDamage(Vector2i p, LayerType layer, bool) override { World().ShakeWithoutDamage(p, layer); }
    void MakeReviveDamage(Vector2i p, LayerType layer) override { World().MakeReviveDamage(p, layer); }
    void DoBlockDestroyEffect(Vector2i p, BlockType destroyed) override { World().DoBlockDestroyEffect(p, destroyed); }
    void InstantiateNoobLockUpgradeEffect(Vector2i p) override { World().DoNoobLockUpgradeEffect(p); }
    void RemoveEntrancePortal(Vector2i p) override { World().RemoveEntrancePortal(p); }

    void HideWaitingBlock(int index) override { ControllerHelper::waitingBlockController->HideWaitingBlock(index); }
    void HideWaitingTree(int index) override { ControllerHelper::waitingBlockController->HideWaitingTree(index); }

    void ActivateSpriteAnimation(Vector2i p) override { World().ActivateSpriteAnimation(p); }
    void DeactivateSpriteAnimation(Vector2i p) override { World().DeactivateSpriteAnimation(p); }
    void ActivateSpriteAnimationWithUserInput(Vector2i p) override { World().ActivateSpriteAnimationWithUserInput(p); }
    void DeactivateSpriteAnimationWithUserInput(Vector2i p) override {
        World().DeactivateSpriteAnimationWithUserInput(p);
    }
    void DeactivateAnimalAnimationFullState(Vector2i p) override { World().DeactivateAnimalAnimationFullState(p); }
    bool DoesPlayerFaceRight() override {
        const Player* avatar = World().player;
        return !avatar || avatar->lastPlayerDirection == PlayerDirection::Right;
    }
    void DoFakeAnimationOnAtMapPoint(Vector2i p, bool isOn, float seconds) override {
        World().DoFakeAnimationOnAtMapPoint(p, isOn, seconds);
    }
    void ClearFakeAnimationOnAtMapPoint(Vector2i p, std::optional<bool> trueState) override {
        trueState ? World().ClearFakeAnimationOnAtMapPoint(p, *trueState) : World().ClearFakeAnimationOnAtMapPoint(p);
    }

    void PlayActivateBlock(Vector2i p, BlockType type) override { World().PlayAt(p, SoundType::ActivateBlock, type); }
    void PlayDeactivateBlock(Vector2i p, BlockType type) override {
        World().PlayAt(p, SoundType::DeactivateBlock, type);
    }
    void PlayBlockTakeHit(BlockType hit, BlockType topArm) override { PlayHit(hit, topArm); }

    void CheckDoorCollider(Vector2i p) override { World().CheckDoorCollider(p); }
    void CheckDoorAnimationDeactivateByWiring(Vector2i p) override { World().CheckDoorAnimationDeactivateByWiring(p); }
    void CheckBattleBarrierCollider(Vector2i p, bool playAudio) override {
        World().CheckBattleBarrierCollider(p, playAudio);
    }
    void CheckDisappearingBlockCollider(Vector2i p, bool playAudio) override {
        World().CheckDisappearingBlockCollider(p, playAudio);
    }
    void CheckDoorsWhenSomethingIsChanged() override { World().CheckDoorsWhenSomethingIsChanged(); }
    void CheckDoorsByLockSmallDestroy(const std::vector<Vector2i>& freed) override {
        World().CheckDoorsByLockSmallDestroy(freed);
    }
    void UpdateRightsIconsOnWorldLockUpdate() override { World().UpdateRightsIcons(); }
    void UpdateGuestBooksAnimations() override { Signs::UpdateGuestBooksAnimations(); }

    void UpdateClanQuestBotShowNewIconFlag(bool) override { Characters::RefreshNews(); }
    void ShowQuestNotification() override {
        if (const PlayerData* me = StaticPlayer::playerData; me && ControllerHelper::gameplayUI)
            ControllerHelper::gameplayUI->ShowQuestNotification(me->IsQuestNotificationNeeded());
    }

    void ActivateWiringLayer() override { World().ActivateWiringLayer(); }
    void NotifyCantEditWiringConnectedItem(Vector2i p) override {
        MessageReading::Notify(NotificationType::CantEditWiringConnectedItem, p);
    }
};
}  // namespace

WorldPresenter& ScenePresenter() {
    static Presenter presenter;
    return presenter;
}
