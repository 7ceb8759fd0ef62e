// Effects that stay on an avatar for a while: poison, a potion's aura, inverted controls, a skin colour from a weapon.
// Each client decides about its own player's poison and tells the others.
#include "base/Random.h"
#include "client/audio/SoundType.h"
#include "client/avatar/Effects.h"
#include "client/avatar/Player.h"
#include "client/avatar/PotionLogic.h"
#include "client/ui/framework/BrindleInputField.h"
#include "client/ui/framework/RootUI.h"
#include "engine/draw/ParticleSystem.h"
#include "engine/scene/Clock.h"
#include "model/config/Avatar.h"
#include "model/config/blocks/BlockTable.h"
#include "model/config/rules/AvatarColors.h"
#include "model/config/rules/AvatarLook.h"
#include "model/config/rules/PlayerRules.h"
#include "model/config/rules/Traps.h"
#include "model/player/Condition.h"
#include "model/player/PlayerData.h"
#include "model/requests/BlockRequests.h"

namespace {
float ShareCured(const PlayerData* data) {
    return ConfigData::HasPerk(data, PerksType::Antidote) ? PerkData::antidote : 0;
}
}  // namespace

// --- Poison: the avatar is slow and can't jump. All masks that help against it are worn in the beard slot.

void Player::CausePoisoned(BlockType cause) {
    CausePoisoned(ConfigData::GetPoisonedTime(cause, Worn(AnimationHotSpots::Beard), ShareCured(myPlayerData)));
}
void Player::CausePoisoned(AIEnemyType cause) {
    CausePoisoned(ConfigData::GetPoisonedTime(cause, Worn(AnimationHotSpots::Beard), ShareCured(myPlayerData)));
}
void Player::CausePoisoned(float seconds) {
    playerPoisonedCooldown = seconds;
    runSpeedPoisonedMultiplier = 0.3f;
    animationSpeedPoisonedMultiplier = 0.6f;
    ActivatePoisonedParticleSystem();
}

void Player::CheckPoisoned() {
    if (playerPoisonedCooldown <= 0) return;
    playerPoisonedCooldown -= Clock::deltaTime;
    if (playerPoisonedCooldown > 0) return;
    OutgoingMessages::SendPlayerPoisonEnd();
    EndPoisoned();
}

void Player::EndPoisoned() {
    playerPoisonedCooldown = 0;
    runSpeedPoisonedMultiplier = animationSpeedPoisonedMultiplier = 1;
    DeactivatePoisonedParticleSystem();
}

void Player::ActivatePoisonedParticleSystem() {
    const ParticleSystem* bubbles = FindEffect(AvatarEffect::Poison);
    if (playerPoisonedCooldown > 0 && !(bubbles && bubbles->IsPlaying())) PlayEffect(AvatarEffect::Poison);
}
void Player::DeactivatePoisonedParticleSystem() { StopEffect(AvatarEffect::Poison); }

// --- One jump in ten smells, for players with this perk.

void Player::CheckBadBowels() {
    if (!ConfigData::HasPerk(myPlayerData, PerksType::BadBowels) || Random::Value() > PerkData::badBowels) return;
    PlayEffect(AvatarEffect::BadBowels);
    TellAndPlaySound(SoundType::BadBowels, BlockType::None);
}

// --- Potions

void Player::InitPotionEffects() {
    if (myPlayerData)
        ActivatePotionEffect(PotionAtWork(*myPlayerData));
    else
        DeactivatePotionEffect();
}

void Player::ActivatePotionEffect(BlockType potion) {
    if (PotionLogic::HasAura(potion))
        PlayEffect(AvatarEffect::PotionAura, ConfigData::GetBlockParticleColor(potion));
    else
        DeactivatePotionEffect();
}
void Player::DeactivatePotionEffect() { StopEffect(AvatarEffect::PotionAura); }

void Player::DoUsePotionEffect(BlockType potion) {
    PlayEffect(AvatarEffect::PotionDrunk, ConfigData::GetBlockParticleColor(potion));
    PlaySound(SoundType::UsePotion, potion);
}
void Player::DoUsePotionExtraEffect() { PlayEffect(AvatarEffect::Stars); }

// --- Inverted controls. A second hit doesn't make them last longer.

void Player::ActivateInvertedControls() {
    if (std::exchange(isInvertedControls, true)) return;
    std::swap(leftButton, rightButton);  // so that releasing a held button still works
    invertedControlsEndTime = DateTime::UtcNow().AddSeconds(ConfigData::playerInvertedControlsTime);
    PlayEffect(AvatarEffect::Dizziness);
}

void Player::CheckInvertedControls() {
    if (isInvertedControls && invertedControlsEndTime <= DateTime::UtcNow()) DeactivateInvertedControls();
}

void Player::DeactivateInvertedControls() {
    if (!std::exchange(isInvertedControls, false)) return;
    StopEffect(AvatarEffect::Dizziness);
    if (GetCurrentAnimation() == AnimationNames::Idle) {
        PlayMainAnimation(ConfigData::resetAnimationBeforeIdle);
        PlayMainAnimation(AnimationNames::Idle);
    }
    // A button that is still held has its own meaning again.
    if (isLocalPlayer && !IsTrading() && RootUI::IsWorldOnTop() && !BrindleInputField::IsOpen())
        std::swap(leftButton, rightButton);
}

// --- A skin colour from a weapon

void Player::ActivateSkinColorByWeapon(int skinColorIndex) {
    if (isSkinColorByWeapon || skinColorIndex == ConfigData::defaultSkinColorIndex || !myPlayerData) return;
    ChangeSkinColor(skinColorIndex);
    skinColorByWeaponEndTime = DateTime::UtcNow().AddSeconds(ConfigData::playerSkinColorByWeaponTime);
    isSkinColorByWeapon = true;
}

void Player::CheckSkinColorByWeapon() {
    if (isSkinColorByWeapon && skinColorByWeaponEndTime <= DateTime::UtcNow()) DeactivateSkinColorByWeapon();
}
void Player::DeactivateSkinColorByWeapon() {
    if (!std::exchange(isSkinColorByWeapon, false) || !myPlayerData) return;
    myPlayerData->FitSkinToClothes();
    SetPlayerSkinAndOtherHueSatBrightToNormal();
}
void Player::ResetSkinColorByWeaponWithoutSkinColorChance() { isSkinColorByWeapon = false; }

// The player's own colour is remembered while an item or a weapon gives another one.
void Player::ChangeSkinColor(int index) {
    if (!myPlayerData) return;
    const int before = myPlayerData->skinColorIndex;
    if (!ConfigData::IsBlockSkinColorIndexOverriding(index))
        myPlayerData->skinColorIndexBeforeOverride = index;
    else if (!ConfigData::IsBlockSkinColorIndexOverriding(before))
        myPlayerData->skinColorIndexBeforeOverride = before;
    myPlayerData->skinColorIndex = index;
    SetPlayerSkinAndOtherHueSatBrightToNormal();
}
