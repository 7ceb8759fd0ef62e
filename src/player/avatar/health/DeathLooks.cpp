// What one sees and hears of a death: sparks, ice or embers by its cause, an explosion for those who chose it, a sound.
#include "audio/AudioManager.h"
#include "config/Layers.h"
#include "config/blocks/BlockTable.h"
#include "config/rules/AvatarLook.h"
#include "config/rules/Consumables.h"
#include "engine/scene/Node.h"
#include "net/client/ControllerHelper.h"
#include "net/transport/SessionState.h"
#include "player/avatar/Effects.h"
#include "player/avatar/Player.h"
#include "player/looks/AnimatorBrindle.h"
#include "player/record/PlayerData.h"
#include "ui/hud/GameplayUI.h"
#include "ui/hud/NotificationController.h"
#include "ui/hud/PlayerNamesManager.h"
#include "world/controller/WorldController.h"
#include "world/model/World.h"

void Player::ShowDeath(bool explodes) {
    const bool isMounted = IsFlyingMountActive();
    if (explodes || isMounted) {
        ShowLabels(false);
        SetBodyLayer(Layers::Invisible);
        PlayEffect(AvatarEffect::Explosion);
        PlaySound(explodes ? SoundType::PlayerDyingExplosion : SoundType::PlayerDyingFlyingMountExplosion);
    } else if (shouldDoSpecialDying) {
        PlayEffect(specialDyingType == SpecialDyingType::Electrocuted ? AvatarEffect::Sparks
                   : specialDyingType == SpecialDyingType::Frozen     ? AvatarEffect::Ice
                                                                      : AvatarEffect::Embers);
    }
    PlayFamiliarAnimation(FamiliarAnimationNames::Dying);
}

// Some hats and masks have a sound of their own.
void Player::PlayDyingSound() {
    using enum AnimationHotSpots;
    BlockType loud = BlockType::None;
    if (ConfigData::ShouldDoSpecialDieCloudByHatType(Worn(Hat)))
        loud = Worn(Hat);
    else if (ConfigData::ShouldDoSpecialDieCloudByEyebrowsType(Worn(Eyebrows)))
        loud = Worn(Eyebrows);
    else if (ConfigData::ShouldDoSpecialDieCloudByBeardType(Worn(Beard)))
        loud = Worn(Beard);
    PlaySound(isLocalPlayer ? SoundType::PlayerDying : SoundType::OtherPlayerDying, loud);
    const PlayerCostumeType costume = myPlayerData ? myPlayerData->playerCostumeType : PlayerCostumeType::None;
    if (costume != PlayerCostumeType::None)
        PlaySound(SoundType::CostumeDying, ConfigData::GetBlockTypeByPlayerCostumeType(costume));
}

void Player::BurstIntoCloud(BlockType look) {
    if (look == BlockType::None)
        PlayEffect(AvatarEffect::Cloud);
    else
        PlayEffect(AvatarEffect::Cloud, ConfigData::GetBlockParticleColor(look));
    PlaySound(isLocalPlayer ? SoundType::PlayerDyingDieCloud : SoundType::OtherPlayerDyingDieCloud, look);
}

void Player::EndSpecialDying() {
    shouldDoSpecialDying = false;
    for (const AvatarEffect each : {AvatarEffect::Sparks, AvatarEffect::Ice, AvatarEffect::Embers}) StopEffect(each);
    SetBodyLayer(node->Layer());
}

void Player::SetBodyLayer(int layer) {
    for (const AnimatorBrindle* part : {playerLegsAnimator.Get(), playerTorsoAnimator.Get()})
        if (part && part->node->Layer() != layer) part->node->SetLayer(layer, true);
}

// Of mines and spiked balls, which end with whom they kill.
void Player::ShowExplosion(BlockType block, Vector2i mapPoint) {
    static constexpr BlockSet exploding{BlockType::SpikeBall, BlockType::AlienMine, BlockType::JetRaceMine};
    if (exploding.Contains(block))
        PlayEffectAt(AvatarEffect::Explosion, WorldController::ConvertMapPointToWorldPoint(mapPoint));
}

void Player::ShowEndOfTower() {
    if (AudioManager* audio = ControllerHelper::audioManager) {
        audio->StopEventMusic();
        audio->PlaySFX(SoundType::HalloweenTowerDying);
    }
    if (GameplayUI* hud = ControllerHelper::gameplayUI) hud->StartRoutine(hud->ShowResultsUI(false, ""));
}

// --- Lives, where a world counts them

void Player::ShowDeathCounter(int deathCounter) {
    const World* world = SessionState::world;
    if (!world || !myPlayerData || !ControllerHelper::notificationController) return;
    ControllerHelper::notificationController->MakeLargeNotification(
        NotificationType::LivesLeft, currentPlayerMapPoint,
        {std::to_string(world->GetPlayerMaxDeathsCount(myPlayerData) - deathCounter)});
}
void Player::ShowResetDeathCounter() {
    if (ControllerHelper::notificationController)
        ControllerHelper::notificationController->MakeLargeNotification(NotificationType::OutOfLives,
                                                                        currentPlayerMapPoint);
}

// --- The marks over those that the wrench can act on vanish with the player who holds it.

void Player::HideAllWrenches() const {
    if (ControllerHelper::playerNamesManager) ControllerHelper::playerNamesManager->HideAllWrenches();
    if (ControllerHelper::worldController) ControllerHelper::worldController->HideAllPetWrenches();
}
void Player::ShowWrenchesAgain() {
    const WorldController* controller = ControllerHelper::worldController;
    if (!controller || controller->selectedTool != SelectedTool::ToolWrench) return;
    if (ControllerHelper::playerNamesManager) ControllerHelper::playerNamesManager->ShowAllWrenches();
    ControllerHelper::worldController->ShowAllPetWrenches();
}
