// Data that isn't in a player's document, as it ends with the session or is sent separately. Both sides have it.
#pragma once
#include "model/player/PlayerData.h"

inline BSONObject SessionRecordOf(const PlayerData& player) {
    BSONObject all;
    all.Set("favorites", player.favoriteWorldList);
    all.Set("giftBoxes", player.giftBoxesAccessed);
    all.Set("deaths", player.deathCounter);
    all.Set("health", player.health);
    all.Set("editsWorlds", player.adminWantsToEditWorld);
    all.Set("opensDoors", player.adminWantsToGoThroughDoors || player.modWantsToGoThroughDoors);
    return all;
}
