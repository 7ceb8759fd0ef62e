#include "client/avatar/Player.h"

#include "client/audio/AudioManager.h"
#include "client/audio/MountAudioUpdater.h"
#include "client/avatar/Companions.h"
#include "client/avatar/LocalAvatar.h"
#include "client/avatar/NameTags.h"
#include "client/avatar/movement/CharacterController2D.h"
#include "client/avatar/movement/Steps.h"
#include "client/looks/AnimatorBrindle.h"
#include "client/session/ControllerHelper.h"
#include "client/view/BrindleCamera.h"
#include "client/view/FlyingBlocks.h"
#include "client/view/FreeSpaceController.h"
#include "client/view/HitEffectAnimation.h"
#include "client/view/WaitingBlockController.h"
#include "client/world/WorldController.h"
#include "engine/device/Focus.h"
#include "engine/physics/Physics.h"
#include "engine/sound/AudioSource.h"
#include "features/fishing/Fishing.h"
#include "model/config/Avatar.h"
#include "model/config/CommonValues.h"
#include "model/config/Layers.h"
#include "model/config/rules/AvatarMovement.h"
#include "model/config/rules/PlacedItemRights.h"
#include "model/player/PlayerData.h"
#include "model/player/StaticPlayer.h"
#include "model/requests/AvatarRequests.h"
#include "model/transport/SessionState.h"
#include "model/world/World.h"

void Player::Awake() { isAwakeDone = true; }
void Player::Start() {
    if (!isStartDone) MyStart();
}

void Player::MyStart() {
    wrapper = node->Find("Wrapper");
    wrapperDirectionScale = node->Find("Wrapper/WrapperDirectionScale");
    uiWrapper = node->Find("UIWrapper");
    playerCharacterController2D = node->GetComponent<CharacterController2D>();
    if (isLocalPlayer) {
        playerCharacterController2D->platformMask |= 1u << Layers::Doors;  // others' own clients check their doors
        auto* body = node->GetComponent<Body>();
        body->touched.Remove(this);
        body->touched.Add(this, [this](const Contact& contact) { OnContact(contact); });
        UseSessionRecord();
    }
    BuildBars();
    MakePools();
    BuildBody();
    isStartDone = true;
    BeginAnew();
}

// The blocks that it throws, and the effects of the hits that it takes.
void Player::MakePools() {
    if (!throwBlocks.empty()) return;
    for (int i = 0; i < 2; i++) {
        throwBlocks.push_back(Node::Create("ThrownBlock", node)->AddComponent<ThrowBlock>());
        hitEffectAnimations.push_back(Node::Create("HitEffect", node)->AddComponent<HitEffectAnimation>());
    }
}

// The player's record may not have arrived yet: until then the avatar uses a blank one, and is dressed again later.
void Player::UseSessionRecord() {
    if (!StaticPlayer::playerData) {
        auto blank = std::make_shared<PlayerData>();
        blank->FinalizeGenderSelectionBeforeTutorialStarts();
        StaticPlayer::SetPlayerData(blank);
    }
    Input::focusLost.Remove(this);
    Input::focusLost.Add(this, [this] { OnPause(true); });  // releases aren't reported any more
    StaticPlayer::dataChanged.Remove(this);
    StaticPlayer::dataChanged.Add(this, [this] { NewPlayerDataReceived(); });
    myPlayerData = StaticPlayer::playerData;
}

void Player::NewPlayerDataReceived() {
    myPlayerData = StaticPlayer::playerData;
    ResetPlayerClothesToDefault();
    SetAnimationHotSpots();
}

void Player::SetPlayerData(std::shared_ptr<PlayerData> data) {
    ownPlayerData = std::move(data);
    myPlayerData = ownPlayerData.get();
}

// Pressure pads and proximity sensors have released the avatar, and will notice it again.
static void ForgetTriggers(PlayerTileInteractionState& state) {
    state.isPressurePadActive = false;
    state.pressurePadMapPoint = state.lastCheckedPressurePadMapPoint = {};
    state.lastCheckedProximitySensorMapPointActivate = state.lastCheckedProximitySensorMapPointDeactivate = {};
    state.nearEnoughProximitySensors.clear();
}

void Player::ResetForPlayerPool() {
    if (!isStartDone) MyStart();
    node->SetActive(true);
    if (isLocalPlayer) UseSessionRecord();
    BeginAnew();
    if (myPlayerData) myPlayerData->ResetHealth();
    battleStateInLastMapPoint = BattleState::Off;
    ForgetTriggers(*this);
    HandlePerks();
}

BlockType Player::Worn(AnimationHotSpots slot) const {
    return myPlayerData ? myPlayerData->hotSpotsBlockTypes[slot] : BlockType::None;
}
const HotSpots& Player::WornItems() const {
    static const HotSpots nothing;
    return myPlayerData ? myPlayerData->hotSpotsBlockTypes : nothing;
}
BlockType Player::GetBackBlockType() const { return Worn(AnimationHotSpots::Back); }
BlockType Player::GetTopArmBlockType() const { return Worn(AnimationHotSpots::TopArmItem); }

// Everything that a new player, or a new world, must not inherit from the last one.
void Player::BeginAnew() {
    activeSpeechBubble = nullptr;
    DeactivatePlayerOverheadNotification();
    shouldDoLevelUpEffects = false;
    allowedToResurrect = false;
    if (std::exchange(fishingState, FishingState::NoFishing) != FishingState::NoFishing)
        Fishing::DeactivateFishingLine(*this);
    DeactivateInvertedControls();
    DeactivateSkinColorByWeapon();

    static_cast<PlayerMovementTuning&>(*this) = {
        .gravity = ConfigData::gravity,
        .runSpeed = ConfigData::runSpeed,
        .groundDamping = ConfigData::groundDamping,
        .inAirDamping = ConfigData::inAirDamping,
        .airResistance = ConfigData::airResistance,
        .maxFallVelocity = ConfigData::maxFallVelocity,
        .jumpNormalHeight = AtFrameRate(ConfigData::jumpNormalHeight, ConfigData::jumpNormalHeight60FPS),
        .jumpMinHeight = ConfigData::jumpMinHeight};
    jumpHeight = jumpNormalHeight;
    cooldownCounterToForceQuitJumpWhenHeaded = cooldownToForceQuitJumpWhenHeaded;
    bounceSphereFromBlock = bounceSphereFromAIEnemy = {};
    rocketFuel = 0;
    rocketFuelRegenerationCooldown = ConfigData::rocketFuelRegenerationCooldownTime;

    DressAnew();
    ComeToLife();
    RestoreHealthAndBreath();
    // An avatar that arrives in something harmful has a moment to get out.
    oxygenTakeHitFromWaterCooldown = 0;
    takeHitFromInstaDamageWaterCooldown = ConfigData::takeHitFromInstaDamageWaterCooldownTime;
    takeHitFromInstaDamageBlockCooldown = ConfigData::takeHitFromInstaDamageBlockCooldownTime;
    InitPotionEffects();
    DeactivateWorldLightingPlayerLight();
}

// Undoes what a death or a portal has done: the avatar stands still, in its own size and colours, with no button held.
void Player::ComeToLife() {
    isDead = isWaitingDeath = waitingRespawn = isWarping = isTakeHitNotStunned = false;
    StopRoutine(std::exchange(resurrectRoutine, {}));
    isPortalAnimationActive = false;
    UnPauseWearableAnimations();
    SetPlayerAlpha(ConfigData::playerNormalAlpha);
    SetPlayerAllHueSatBrightToNormal();
    if (playerHeadAnimator) playerHeadAnimator->ResetPulseAnimation();
    ResetAnimationsToIdle();
    ShowLabels(true);

    Rest();
    currentServerPlayerMapPoint = previousServerPlayerMapPoint = previousLocalPlayerMapPoint = noMapPoint;
    StopDust();
    StopSplashEffect();
    EndSpecialDying();
    SetDirectionWrapperPositionIfNeeded(AnimationHotSpots::Shoes, Worn(AnimationHotSpots::Shoes));
    SetPortalScale(1, 0);
}

void Player::Rest() {
    velocity = {};
    if (playerCharacterController2D) playerCharacterController2D->velocity = {};
    lastFrameVelocityY = 0;
    didTakeVelocityChangeFromHit = false;
    isJumpLanding = isStunnedBeforeTime = isStunnedBeforeGrounded = false;
    isDoubleJumpFirstJumpDone = isTripleJumpFirstJumpDone = isTripleJumpSecondJumpDone = false;
    isInFog = isSwimming = false;
    static_cast<PlayerButtonState&>(*this) = {};

    justWarped = true;
    deathByColliderInColliderTimeCounter = 0;
}

void Player::RestoreHealthAndBreath() {
    StopAllBarRoutines();
    HideHealthBar();
    HideOxygenBar();
    healthBar.share = 1;
    oxygen = ConfigData::playerOxygen;
    oxygenTakeHitFromWaterCooldown = ConfigData::oxygenTakeHitFromWaterCooldownTime;
    takeHitFromInstaDamageWaterCooldown = takeHitFromInstaDamageBlockCooldown = 0;
    playerPoisonedCooldown = 0;
    runSpeedPoisonedMultiplier = animationSpeedPoisonedMultiplier = 1;
    DeactivatePoisonedParticleSystem();
}

void Player::ResetFunctionalityLocal(Vector2i respawnPoint, bool fromPortal) {
    node->SetPosition(WorldController::ConvertPlayerMapPointToWorldPoint(respawnPoint));
    ComeToLife();
    if (ControllerHelper::brindleCamera) ControllerHelper::brindleCamera->ForceUpdatePosition(false);
    if (FreeSpaceController* marks = ControllerHelper::freeSpaceController)
        marks->SetPlayerInitMapPoint(GetPlayerMapPointForServer(),
                                     FreeSpaceController::cooldownToStopIsPlayerMovedOutFromInitMapPointCheckShort);
    ShowWrenchesAgain();
    if (!fromPortal) {
        if (myPlayerData) myPlayerData->ResetHealth();
        RestoreHealthAndBreath();
        ForgetTriggers(*this);
        if (ControllerHelper::waitingBlockController) ControllerHelper::waitingBlockController->ResetWaitingBlocks();
    }
    Familiars::HideFamiliar(*this);
    const BlockType here = SessionState::world ? SessionState::world->GetBlockType(respawnPoint) : BlockType::None;
    if (ConfigData::IsBlockPortal(here) || ConfigData::IsBlockCheckPoint(here)) {
        ActivatePortalInAnimation(here);
        if (ConfigData::IsBlockPortal(here))
            ControllerHelper::worldController->ActivateEntrancePortalAnimation(respawnPoint);
    } else {
        Familiars::ResetFamiliarPosition(*this);
    }
    HandlePerks();
}

// Another player's avatar has respawned, or left a portal.
void Player::ComeBack(float healthBarValue) {
    ComeToLife();
    EndPoisoned();
    StopAllBarRoutines();
    HideHealthBar();
    healthBar.share = healthBarValue > 0 ? std::min(healthBarValue, 1.0f) : 0;
    Familiars::HideFamiliar(*this);
    UpdateMountSound();
    if (ControllerHelper::playerNamesManager && ControllerHelper::playerNamesManager->areWrenchesVisible) ShowWrench();
}

void Player::UpdateMountSound() { MountAudioUpdater::Follow(*this, Worn(AnimationHotSpots::Mount)); }

void Player::DeactivatePlayerByPlayerPool() {
    UndressFlyingMountIfNeeded();
    DeactivateSkinColorByWeapon();  // on this record, not on the next player's
    ResetAnimationsToIdle();
    Familiars::RemoveFamiliar(*this);
    StopAllEffects();
    if (auto* engine = GetComponent<MountAudioUpdater>()) engine->Deactivate();
    for (AnimatorBrindle* part : node->GetComponentsInChildren<AnimatorBrindle>(true)) part->ResetByPlayerPool();
    HideWrench();
    lastPlayerDoorMapPoint = {};
    isPortalAnimationActive = false;  // otherwise the next player's avatar couldn't turn
    ForgetName();
    node->SetActive(false);
    SetPlayerRenderOrder(0);
}

void Player::OnDisable() {
    HideSpeechBubble();
    if (swimAudioSource) swimAudioSource->Stop();
}

void Player::OnDestroy() { Familiars::RemoveFamiliar(*this); }

void Player::ForgetName() {
    if (myPlayerData && ControllerHelper::playerNamesManager)
        ControllerHelper::playerNamesManager->RemovePlayerNameEntry(myPlayerData->playerId);
}

void Player::ShowLabels(bool show) {
    if (Node* name = uiWrapper ? uiWrapper->Find("PlayerName") : nullptr) name->SetActive(show);
    Familiars::ShowFamiliarName(*this, show);
}

// --- Sounds

float Player::DistanceFromLocalPlayer() const { return isLocalPlayer ? 0 : DistanceToAvatar(node->Position().XY()); }

void Player::PlaySound(SoundType type, BlockType blockType) const {
    AudioManager::Play(type, blockType, DistanceFromLocalPlayer());
}

void Player::TellAndPlaySound(SoundType type, BlockType blockType) const {
    if (isLocalPlayer) OutgoingMessages::SendPlayPlayerAudioMessage(int(type), blockType);
    PlaySound(type, blockType);
}
