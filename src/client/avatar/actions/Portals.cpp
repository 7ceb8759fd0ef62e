// Travelling through portals, and warps by the server. Within a world the client moves the avatar itself. For another
// world it asks the server first; if that refuses, the avatar reappears where it was.
#include "model/items/Portals.h"

#include "base/Log.h"
#include "base/Text.h"
#include "client/audio/AudioManager.h"
#include "client/avatar/Player.h"
#include "client/services/analytics/NimbusAnalyticsHelper.h"
#include "client/session/ControllerHelper.h"
#include "client/session/LoadingScreenController.h"
#include "client/session/MessageReading.h"
#include "client/session/SceneLoader.h"
#include "client/ui/hud/GameplayUI.h"
#include "client/ui/hud/NotificationController.h"
#include "client/view/BrindleCamera.h"
#include "client/view/FreeSpaceController.h"
#include "client/world/WorldController.h"
#include "engine/sound/Mixer.h"
#include "features/characters/Characters.h"
#include "features/tutorial/Tutorial.h"
#include "model/config/Audio.h"
#include "model/config/Avatar.h"
#include "model/config/rules/PlacedItemRights.h"
#include "model/config/rules/WorldBlocks.h"
#include "model/config/rules/WorldTypes.h"
#include "model/player/PlayerData.h"
#include "model/player/StaticPlayer.h"
#include "model/requests/ItemRequests.h"
#include "model/requests/OutgoingMessages.h"
#include "model/requests/PlacedItemRequests.h"
#include "model/transport/SessionState.h"
#include "model/world/PositionConversions.h"
#include "model/world/World.h"

using enum BlockType;

namespace {
constexpr BlockSet leadingSomewhere{VortexPortal,       Portal,         AnniversaryPortal, PortalWOTW,
                                    LabExitPortal,      PortalPassword, PortalFactionDark, PortalFactionLight,
                                    PortalVantoraMines, PortalMineExit, PortalMiningEntry};
constexpr BlockSet entered{VortexPortal, AnniversaryPortal, RiftPortal, PortalCryptic};  // by walking into them
constexpr Vector2i nowhere{-666, -666};

// Why a portal refuses the avatar that stands in its middle, if it does.
std::optional<NotificationType> Refusal(BlockType block, const WorldItem& item, const PlayerData& player) {
    if (const auto* rift = As<RiftPortalData>(item))
        if (std::cmp_greater_equal(rift->users.size(), rift->maxUsers)) return NotificationType::TooManyPlayersInWorld;
    if (const auto* cryptic = As<PortalCrypticData>(item))
        if (cryptic->useCount >= (cryptic->timesActivated < 1 ? 24 : 3)) return NotificationType::TooManyPlayersInWorld;
    if (block != RiftPortal && block != PortalCryptic && player.IsAdminIgnoringPortals())
        return NotificationType::CanNotAccessNow;
    return std::nullopt;
}

// A new player's first portal ends a phase of the tutorial.
void ContinueIntroduction(PlayerData& player) {
    player.ChangeTutorialState(TutorialState::TutorialPhase3, false);
    Tutorial::GoTo(Tutorial::Step::Fall);
    if (ControllerHelper::gameplayUI)
        ControllerHelper::gameplayUI->ShowButtonsForTutorial(TutorialState::TutorialPhase3);
}
}  // namespace

void Player::CheckPortals() {
    const World& world = *SessionState::world;
    const BlockType block = currentPlayerPositionBlockType;
    const Vector2i here = currentPlayerMapPoint;
    if (lastMapPointInVortexPortal == here || !myPlayerData) return;
    if (!entered.Contains(block)) {
        lastMapPointInVortexPortal = nowhere;
        return;
    }
    // A refusal is shown once per visit.
    const auto refuse = [&](NotificationType why) {
        lastMapPointInVortexPortal = here;
        MessageReading::Notify(why, here);
    };
    const WorldItem item = world.GetWorldItemData(here);
    if (!world.DoesPlayerHaveRightToGoPortal(myPlayerData, here)) return refuse(NotificationType::NoRights);
    if (block != RiftPortal && block != PortalCryptic && !world.ValidatePortalEntry(here))
        return refuse(NotificationType::ValidateError);
    if (waitingRespawn) {
        lastMapPointInVortexPortal = here;
        return;
    }
    const Vector2 middle = node->Position().XY() + Vector2{0, tileSize / 2};
    if (Distance(middle, WorldController::ConvertMapPointToWorldPoint(here)) > ConfigData::vortexPortalActivateDistance)
        return;
    const auto* cryptic = As<PortalCrypticData>(item);
    if (cryptic && !cryptic->isActivated) return;
    if (const auto why = Refusal(block, item, *myPlayerData)) return refuse(*why);
    GoFromPortal(here);
}

void Player::GoFromPortal(Vector2i mapPoint) {
    if (isDead) return;  // the avatar may have died while a question was open
    const World& world = *SessionState::world;
    const BlockType block = world.GetBlockType(mapPoint);
    const WorldItem item = world.GetWorldItemData(mapPoint);
    const bool isRift = block == RiftPortal || block == PortalCryptic;
    if (!isRift && !leadingSomewhere.Contains(block) && !ConfigData::IsBlockGroupPortal(block)) return;
    StopAllBarRoutines();
    HideHealthBar();
    HideOxygenBar();
    if (isRift) {
        // The server decides where it leads. It is asked once, however long the avatar takes to vanish.
        lastMapPointInVortexPortal = mapPoint;
        StepInto(mapPoint);
        ActivatePortalOutAnimation(block);
        block == RiftPortal ? OutgoingMessages::SendRiftEnteredMessage(mapPoint)
                            : OutgoingMessages::SendPortalCrypticEnteredMessage(mapPoint);
        return;
    }
    const auto* portal = As<IPortal>(item);
    if (!portal) return;
    if (ConfigData::IsBlockGroupPortal(block)) return GoToAnotherWorld(mapPoint, "", "", item);
    if (block == PortalWOTW) RememberWorldOfTheWeek();
    if (!portal->targetWorldID.empty() && ToUpper(portal->targetWorldID) != ToUpper(world.worldName))
        return GoToAnotherWorld(mapPoint, portal->targetWorldID, portal->targetEntryPointID, nullptr);
    const WorldItem exit =
        portal->targetEntryPointID.empty() ? nullptr : world.GetPortalByEntryPointID(portal->targetEntryPointID);
    const auto target = exit ? world.GetWorldItemDataMapPoint(exit->itemId) : std::nullopt;
    GoInsideThisWorld(mapPoint, target.value_or(world.playerStartPosition));
}

void Player::RememberWorldOfTheWeek() {
    if (!StaticPlayer::IsWotwNotificationRequired()) return;
    myPlayerData->UpdateGenericVersion(GenericVersionType::WotW, myPlayerData->currentWotwVersion);
    Characters::RefreshNews();
}

void Player::StepInto(Vector2i mapPoint) {
    node->SetPosition(WorldController::ConvertMapPointToWorldPoint(mapPoint) - Vector2{0, tileSize / 2});
}

void Player::GoInsideThisWorld(Vector2i from, Vector2i target) {
    lastMapPointInVortexPortal = target;  // so that it doesn't take the avatar back at once
    StepInto(from);
    portalAnimationTargetMapPointScaleOutInToCurrentWorld = target;
    ActivatePortalOutAnimation(SessionState::world->GetBlockType(from), true);
    if (!myPlayerData->HasCompletedIntroTutorial()) ContinueIntroduction(*myPlayerData);
    OutgoingMessages::SendPlayerActivateOutPortal(from);
}

void Player::ArriveFromPortal(Vector2i target) {
    ResetFunctionalityLocal(target, true);
    OutgoingMessages::SendPlayerActivateInPortal(target);
    OutgoingMessages::SendPlayerPosition(GetMovementAsBSON(true));
    CheckMapPointChange();
}
void Player::RealGoFromPortal(Vector2i target) {
    LogInfo("RealGoFromPortal: {}", target.ToString());
    ArriveFromPortal(target);
}

void Player::GoToAnotherWorld(Vector2i from, const std::string& world, const std::string& entryPoint,
                              const WorldItem& customEndPoint) {
    StepInto(from);
    ActivatePortalOutAnimation(SessionState::world->GetBlockType(from));
    AudioManager::Tell(&AudioManager::FadeOutMusic);
    if (!myPlayerData->HasCompletedIntroTutorial()) {
        CallLater(0.2f, [] { SceneLoader::GoFromWorldToMainMenu(); });
        return;
    }
    if (myPlayerData->currentWorldType == WorldType::VantoraStation && world == "FISHING-101")
        NimbusAnalyticsHelper::TrackGoSomewhereFromVantoraStationFirstTimeHelper("EventWorld");
    StaticPlayer::GoingFromPortalToAnotherWorld();
    const SceneLoader::JoinAction onFail{this, [this](WorldJoinResult why) { GoFromPortalAnotherWorldFailed(why); }};
    if (customEndPoint)
        SceneLoader::CheckCustomEndPointItemWorldTransition(customEndPoint, entryPoint, onFail);
    else
        SceneLoader::CheckIfWeCanGoFromWorldToWorld(world, entryPoint, onFail);
}

void Player::GoFromPortalAnotherWorldFailed(WorldJoinResult result) {
    if (StaticPlayer::DidServerChangeOnPortalFail()) return ReturnFromOtherServer();
    LogInfo("GoFromPortalAnotherWorldFailed but still here!");
    SessionState::connectionStatus = PlayerConnectionStatus::InRoom;
    SceneLoader::ClearPotentialNewTargetValues();
    const Vector2i here = currentPlayerMapPoint;
    // The avatar reappears even if the portal is gone by now.
    if (!isDead) {
        ResetFunctionalityLocal(here, true);
        lastMapPointInVortexPortal = here;
        OutgoingMessages::SendPlayerActivateInPortal(here);
        OutgoingMessages::SendPlayerPosition(GetMovementAsBSON(true));
    } else {
        ResetPlayer();
    }
    LoadingScreenController::HideLoading();
    for (const SoundGroup group : {SoundGroup::Music, SoundGroup::Ambient})  // GoToAnotherWorld has faded them out
        Mixer::SetVolume(group, 0, ConfigData::audioMixerMusicFadeInTime);
    if (ControllerHelper::notificationController)
        ControllerHelper::notificationController->MakeNotification(result, here);
}

void Player::ReturnFromOtherServer() {
    LogInfo("GoFromPortalAnotherWorldFailed: Oh no! I'm stuck on a different server!");
    const auto* portal = As<IPortal>(SessionState::world->GetWorldItemData(currentPlayerMapPoint));
    SceneLoader::ReturnFromOtherServer(portal ? portal->entryPointID : "");
}

// --- Warps

void Player::WarpPlayer(int x, int y) {
    StepInto({x, y});
    node->SetPosition(node->Position() + Vector3{0, 0.01f});
    isWarping = true;
    PlayMainAnimation(ConfigData::resetAnimationBeforeIdle);
    ResetAnimationsToIdle();
    Rest();
    if (ControllerHelper::brindleCamera) ControllerHelper::brindleCamera->ForceUpdatePosition(false);
    if (FreeSpaceController* marks = ControllerHelper::freeSpaceController)
        marks->SetPlayerInitMapPoint(GetPlayerMapPointForServer(),
                                     FreeSpaceController::cooldownToStopIsPlayerMovedOutFromInitMapPointCheckShort);
    StopDust();
    ShowArrivalByWarp();
    PlaySound(SoundType::SummonAppear);
    CallLater(0, [this] { ResetIsWarping(); });
}

void Player::ResetIsWarping() {
    lastCheckedProximitySensorMapPointActivate = pressurePadMapPoint = lastCheckedPressurePadMapPoint = {};
    isWarping = false;
    CheckProximitySensor();
    if (IsGrounded()) CheckPressurePad();
}
