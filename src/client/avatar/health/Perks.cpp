// What follows from new perks, a new level, and battles that begin or end around the avatar.
#include "base/Text.h"
#include "client/audio/SoundType.h"
#include "client/avatar/Effects.h"
#include "client/avatar/Player.h"
#include "client/session/ControllerHelper.h"
#include "client/ui/framework/BrindleInputField.h"
#include "client/ui/framework/RootUI.h"
#include "client/ui/hud/GameplayUI.h"
#include "client/ui/hud/NotificationController.h"
#include "client/view/FreeSpaceController.h"
#include "engine/scene/Clock.h"
#include "features/people/People.h"
#include "model/config/Avatar.h"
#include "model/config/Geometry.h"
#include "model/config/text/TextManager.h"
#include "model/player/Condition.h"
#include "model/player/PlayerData.h"
#include "model/transport/SessionState.h"
#include "model/world/World.h"

void Player::HandlePerks() {
    if (!myPlayerData) return;
    const auto has = [&](PerksType perk) { return myPlayerData->GetIsPerkActive(perk); };
    float health = 1;
    if (has(PerksType::Healthy)) health += PerkData::healthy;
    if (has(PerksType::HelpingHand) && myPlayerData->familiarBlockType != BlockType::None)
        health += PerkData::helpingHand;
    if (has(PerksType::Kamikaze)) health -= PerkData::kamikaze_Health;
    SetHealthBarWidth(health);
    cooldownToUseFistMultiplier = has(PerksType::HeavyHit) ? 1 + PerkData::heavyHit_HitFrequency : 1;

    isSubAquaticPerkActive = has(PerksType::SubAquatic);
    if (isSubAquaticPerkActive) {
        HideOxygenBar();
        oxygen = ConfigData::playerOxygen;
        oxygenTakeHitFromWaterCooldown = ConfigData::oxygenTakeHitFromWaterCooldownTime;
    }
    if (FreeSpaceController* marks = isLocalPlayer ? ControllerHelper::freeSpaceController.Get() : nullptr)
        has(PerksType::Builder) ? marks->CheckIsRangeBuilderPerk() : marks->CheckIsRangeDefault();
    if (isLocalPlayer) People::RefreshPerks();
}

// --- A new level is celebrated once nothing covers the world.

void Player::WaitToDoLevelUpEffects(int newLevel) {
    constexpr float pauseAfterScreens = 0.5f;
    shouldDoLevelUpEffectsNewLevel = newLevel;
    shouldDoLevelUpEffectsDelayCounter = 0;
    shouldDoLevelUpEffects = !CheckShouldDoLevelUpEffects();
    if (!shouldDoLevelUpEffects) return;
    shouldDoLevelUpEffectsDelayCounter = pauseAfterScreens;
    if (ControllerHelper::gameplayUI) ControllerHelper::gameplayUI->ForceSetXPProgressBarValue(0);
}

bool Player::CheckShouldDoLevelUpEffects() {
    if (IsTrading() || !RootUI::IsWorldOnTop() || BrindleInputField::IsOpen()) return false;
    if (shouldDoLevelUpEffectsDelayCounter > 0) {
        shouldDoLevelUpEffectsDelayCounter -= Clock::deltaTime;
        return false;
    }
    DoLevelUpEffects(shouldDoLevelUpEffectsNewLevel);
    if (ControllerHelper::gameplayUI) ControllerHelper::gameplayUI->DoXPProgressBarLevelUp();
    return true;
}

static Vector2 AboveHead(const Player& avatar) {
    return avatar.node->Position().XY() + Vector2{0, 1.5f * ConfigData::tileSizeY};
}

void Player::DoLevelUpEffects(int newLevel) {
    PlayEffect(AvatarEffect::Stars);
    if (!isLocalPlayer) return;
    PlaySound(SoundType::LevelUpPlayer);
    SayAbove(fmt::format("{}: {}", ToUpper(Text("LEVEL_UP")), newLevel));
}

void Player::DoCardGameWinEffects() {
    PlayEffect(AvatarEffect::Stars);
    if (isLocalPlayer) PlaySound(SoundType::LevelUpPlayer);
    constexpr float inTriumph = 0.3f;
    if (NotificationController* notes = ControllerHelper::notificationController)
        notes->MakeTextNotification(AboveHead(*this), ToUpper(Text("WINNER")), inTriumph);
}

void Player::SayAbove(const std::string& text) const {
    if (ControllerHelper::notificationController)
        ControllerHelper::notificationController->MakeTextNotification(AboveHead(*this), text);
}

// --- Battles. Health doesn't regenerate during one.

void Player::CheckShouldDoBattleOnNotification() {
    const BattleState now = SessionState::world->GetBattleState(currentServerPlayerMapPoint);
    if (now == BattleState::Off || now == battleStateInLastMapPoint) return;
    battleStateInLastMapPoint = now;
    if (isLocalPlayer) DoBattleOnNotification();
    if (myPlayerData) BeginBattleAround(*myPlayerData);
}

void Player::DoBattleOnNotification() {
    battleStateInLastMapPoint = SessionState::world->GetBattleState(currentServerPlayerMapPoint);
    if (ControllerHelper::gameplayUI) ControllerHelper::gameplayUI->ActivateBattleMode();
    StopRoutine(std::exchange(healthBar.showFullRoutine, {}));
}

void Player::CheckShouldDoBattleOffNotification() {
    if (battleStateInLastMapPoint == BattleState::Off || SessionState::world->IsBattleOn(currentServerPlayerMapPoint))
        return;
    battleStateInLastMapPoint = BattleState::Off;
    isLocalPlayer ? DoBattleOffNotification() : HideHealthBar();
}

void Player::DoBattleOffNotification() {
    battleStateInLastMapPoint = BattleState::Off;
    if (ControllerHelper::gameplayUI) ControllerHelper::gameplayUI->DeactivateBattleMode();
    if (node->IsActive()) healthBar.showFullRoutine = StartRoutine(RefillHealthBar());
}
