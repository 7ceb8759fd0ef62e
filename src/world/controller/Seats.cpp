#include "world/items/Seats.h"

#include "player/avatar/remote/NetworkPlayers.h"
#include "player/record/PlayerData.h"
#include "player/record/StaticPlayer.h"
#include "world/model/World.h"

// A seat stays taken for as long as its player is in the world and on it.
bool World::IsReservedBlockFree(Vector2i p) const {
    const auto* seat = As<IReservedPosition>(GetWorldItemData(p));
    if (!seat) return false;
    const bool isOwn = StaticPlayer::playerData && seat->playerId == StaticPlayer::playerData->playerId;
    return !seat->isPlayerIn || isOwn || !NetworkPlayers::IsPlayerInWorld(seat->playerId) ||
           NetworkPlayers::GetOtherPlayerMapPoint(seat->playerId) != p;
}
