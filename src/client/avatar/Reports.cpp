// What the server and the other players are told about the avatar's position: its exact place with every batch of
// messages, and each tile that it enters.
#include "client/avatar/Player.h"
#include "client/session/ControllerHelper.h"
#include "client/world/WorldController.h"
#include "features/traps/Traps.h"
#include "model/requests/Message.h"
#include "model/requests/OutgoingMessages.h"
#include "model/transport/BrindleTime.h"
#include "model/transport/SessionState.h"
#include "model/world/World.h"

void Player::SendMovementOrPingToServerIfNeeded() {
    if (SessionState::connectionStatus != PlayerConnectionStatus::InRoom) return;
    const bool warped = std::exchange(justWarped, false);
    const bool isStill = std::abs(velocity.x) <= 0.0005f && std::abs(velocity.y) <= 0.0005f && !rightButton &&
                         !leftButton && !jumpButton && !useButton;
    if (!warped && isStill && !isDead && int(GetCurrentAnimation()) == lastAnimation &&
        int(lastPlayerDirection) == lastDirection)
        return OutgoingMessages::SendPlayerPosition();  // an empty message, unless a position is already waiting
    lastAnimation = int(GetCurrentAnimation());
    lastDirection = int(lastPlayerDirection);
    OutgoingMessages::SendPlayerPosition(GetMovementAsBSON(warped));
}

BSONObject Player::GetMovementAsBSON(bool teleport) {
    const Vector3 place = node->Position();
    Message message("mP");
    message.Add("t", BrindleTime::Get().ticks).Add(NetStrings::PosX, place.x).Add(NetStrings::PosY, place.y);
    message.Add("a", GetCurrentAnimation()).Add("d", lastPlayerDirection);
    if (teleport) message.Add("tp", true);
    return message.Document();
}

void Player::CheckMapPointChange() {
    WorldController& controller = *ControllerHelper::worldController;
    const Vector2i here = currentServerPlayerMapPoint = GetPlayerMapPointForServer();
    if (here != previousServerPlayerMapPoint) {
        OutgoingMessages::AddMapPointIfNotLastAlready(here);
        previousServerPlayerMapPoint = here;
        controller.ResetOpenAfterTouchDelayTime(here - Vector2i{0, 1});
        const BattleState battle = SessionState::world->GetBattleState(here);
        if (std::exchange(battleStateInLastMapPoint, battle) != battle)
            battle != BattleState::Off ? DoBattleOnNotification() : DoBattleOffNotification();
        DoWalkByAnimationToBlock(here);
        DoWalkByAnimationToPlayer(here);
        CheckJetRaceFinishLine(here);
        Traps::UpdateFogOfWarByPlayerMapPoint(here);
    }
    CheckJetRaceAwardGate(here);
    previousLocalPlayerMapPoint = currentPlayerMapPoint;
}

void Player::CheckMapPointChangeRemotePlayer() {
    const World* world = SessionState::world;
    currentServerPlayerMapPoint = GetPlayerMapPointForServer();
    previousLocalPlayerMapPoint = currentPlayerMapPoint;
    if (!world || currentServerPlayerMapPoint == previousServerPlayerMapPoint) return;
    previousServerPlayerMapPoint = currentServerPlayerMapPoint;
    const BattleState battle = world->IsBattleOn(currentServerPlayerMapPoint)
                                   ? world->GetBattleState(currentServerPlayerMapPoint)
                                   : BattleState::Off;
    if (std::exchange(battleStateInLastMapPoint, battle) != BattleState::Off && battle == BattleState::Off)
        HideHealthBarLater();
}
