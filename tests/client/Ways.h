// Ways into other worlds that a test asks for, and doesn't take in the end.
#pragma once
#include "client/session/ControllerHelper.h"
#include "client/session/LoadingScreenController.h"
#include "client/session/NetworkClient.h"
#include "client/session/SceneLoader.h"
#include "model/player/StaticPlayer.h"
#include "model/transport/SessionState.h"

inline void ForgetWay() {
    LoadingScreenController::HideLoading();
    SceneLoader::WorldJoinSuccess();
    StaticPlayer::GetAndResetLastWorldBeforeTeleport();
    if (ControllerHelper::networkClient) ControllerHelper::networkClient->ClearTryToJoinActions();
    SessionState::connectionStatus = PlayerConnectionStatus::InRoom;
}
