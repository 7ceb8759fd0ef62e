#include "model/items/Seats.h"

#include "client/avatar/remote/NetworkPlayers.h"
#include "model/player/PlayerData.h"
#include "model/player/StaticPlayer.h"
#include "model/world/World.h"

// A seat is taken as long as its player is in the world and on it.
bool World::IsReservedBlockFree(Vector2i p) const {
    const auto* seat = As<IReservedPosition>(GetWorldItemData(p));
    if (!seat) return false;
    const bool isOwn = StaticPlayer::playerData && seat->playerId == StaticPlayer::playerData->playerId;
    return !seat->isPlayerIn || isOwn || !NetworkPlayers::IsPlayerInWorld(seat->playerId) ||
           NetworkPlayers::GetOtherPlayerMapPoint(seat->playerId) != p;
}
