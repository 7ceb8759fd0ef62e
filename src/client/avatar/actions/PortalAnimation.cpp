// How an avatar comes out of a portal and goes into one: it fades, or it turns twice while it grows or shrinks.
#include "base/Turn.h"
#include "client/audio/SoundType.h"
#include "client/avatar/Companions.h"
#include "client/avatar/Player.h"
#include "client/session/ControllerHelper.h"
#include "client/ui/hud/WorldButtonsUI.h"
#include "engine/scene/Clock.h"
#include "model/config/Audio.h"
#include "model/config/Avatar.h"
#include "model/config/CommonValues.h"
#include "model/config/rules/PlacedItemRights.h"
#include "model/transport/BrindleTime.h"
#include "model/world/BlockSet.h"

using enum BlockType;

namespace {
constexpr BlockSet fading{EntrancePortal,        CheckPoint,          StartPoint,
                          CheckpointBonfire,     TutorialCablePortal, CheckPointFactionDark,
                          CheckPointFactionLight};
constexpr BlockSet turning{VortexPortal,      Portal,
                           AnniversaryPortal, PortalWOTW,
                           NetherGroupPortal, LabEnterPortal,
                           LabExitPortal,     BluePortal,
                           RiftPortal,        PortalPassword,
                           PortalFactionDark, PortalFactionLight,
                           PortalCryptic,     PortalVantoraMines,
                           PortalMineExit,    PortalMiningEntry,
                           JetRaceGroupPortal};
constexpr float fadesASecond = 1, turnsASecond = 2.5f;
constexpr float twoTurns = 720;

bool IsLeaving(PortalAnimationType type) {
    return type == PortalAnimationType::ParticlesOut || type == PortalAnimationType::ScaleOut ||
           type == PortalAnimationType::ScaleOutInToCurrentWorld;
}
bool IsFading(PortalAnimationType type) {
    return type == PortalAnimationType::ParticlesIn || type == PortalAnimationType::ParticlesOut ||
           type == PortalAnimationType::CheckPoint;
}
}  // namespace

void Player::ActivatePortalInAnimation(BlockType block) {
    Familiars::ResetFamiliarPosition(*this);
    if (!fading.Contains(block) && !turning.Contains(block)) return ShowLabels(true);
    const bool isCheckPoint = block == TutorialCablePortal || ConfigData::IsBlockCheckPoint(block);
    StartPortalAnimation(turning.Contains(block) ? PortalAnimationType::ScaleIn
                         : isCheckPoint          ? PortalAnimationType::CheckPoint
                                                 : PortalAnimationType::ParticlesIn);
    PlayMainAnimation(AnimationNames::Idle);
    SetPupilsDirection(Direction::Center);
    skipFirstFallPlayerDust = true;
    isFirstStartFallDone = false;

    const DateTime now = BrindleTime::Get();
    if (now.ticks < nextAllowedGoInPortalAudioTicks) return;
    nextAllowedGoInPortalAudioTicks = now.AddSeconds(ConfigData::canPlayOtherPlayerDyingAudioTimeSeconds).ticks;
    PlaySound(SoundType::GoInPortal, block);
}

void Player::ActivatePortalOutAnimation(BlockType block, bool isToCurrentWorld) {
    StartPortalAnimation(!turning.Contains(block) ? PortalAnimationType::ParticlesOut
                         : isToCurrentWorld       ? PortalAnimationType::ScaleOutInToCurrentWorld
                                                  : PortalAnimationType::ScaleOut);
    PlaySound(SoundType::GoOutPortal, block);
}

void Player::StartPortalAnimation(PortalAnimationType type) {
    portalAnimationType = type;
    portalAnimationProgress = 0;
    isPortalAnimationActive = true;
    ShowLabels(false);
    if (IsFading(type)) PauseWearableAnimations();
    ShowPortalProgress();
}

void Player::UpdatePortalAnimation() {
    portalAnimationProgress += Clock::deltaTime * (IsFading(portalAnimationType) ? fadesASecond : turnsASecond);
    ShowPortalProgress();
    if (portalAnimationProgress < 1) return;
    isPortalAnimationActive = false;
    if (!IsLeaving(portalAnimationType)) return EndPortalLooks();
    PlayMainAnimation(AnimationNames::Idle);
    if (isLocalPlayer && portalAnimationType == PortalAnimationType::ScaleOutInToCurrentWorld)
        ArriveFromPortal(portalAnimationTargetMapPointScaleOutInToCurrentWorld);
}

void Player::ShowPortalProgress() {
    const float progress = std::min(portalAnimationProgress, 1.0f);
    const float share = IsLeaving(portalAnimationType) ? 1 - progress : progress;  // how much of the avatar is there
    if (IsFading(portalAnimationType)) {
        SetPortalScale(1, 0);
        SetPlayerAlphaForPortalAnimation(share);
    } else {
        SetPlayerAlphaForPortalAnimation(share > 0 ? 1 : 0);
        SetPortalScale(share, (IsLeaving(portalAnimationType) ? -twoTurns : twoTurns) * progress);
    }
}

// The avatar is completely there again.
void Player::EndPortalLooks() {
    SetPortalScale(1, 0);
    SetPlayerAlphaForPortalAnimation(1);
    UnPauseWearableAnimations();
    ShowLabels(true);
    if (isLocalPlayer && ControllerHelper::worldButtonsUI) ControllerHelper::worldButtonsUI->ForceUpdate();
    ActivatePoisonedParticleSystem();
    ShowHealthBarIfDamaged();
    Familiars::ShowFamiliar(*this);
}

// Around the middle of the body, not around the feet.
void Player::SetPortalScale(float scale, float degrees) {
    if (!wrapperDirectionScale) return;
    constexpr float middle = 0.16f;
    wrapperDirectionScale->SetLocalScale({lastPlayerDirection == Direction::Left ? -scale : scale, scale});
    wrapperDirectionScale->SetLocalRotation(degrees);
    Familiars::TurnFamiliar(*this, scale, degrees);
    wrapperDirectionScale->SetLocalPosition(directionWrapperLocalPosition + Vector2{0, middle} -
                                            Turned({0, middle * scale}, Toward(degrees)));
}
