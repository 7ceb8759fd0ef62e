#include "client/session/Here.h"

#include "client/avatar/Player.h"
#include "client/session/ControllerHelper.h"
#include "client/world/WorldController.h"
#include "model/player/PlayerData.h"
#include "model/player/StaticPlayer.h"
#include "model/transport/SessionState.h"

PlayerData& Here::Me() { return *StaticPlayer::playerData; }
Player& Here::Avatar() { return *Controller().player; }
World& Here::CurrentWorld() { return *SessionState::world; }
WorldController& Here::Controller() { return *ControllerHelper::worldController; }
