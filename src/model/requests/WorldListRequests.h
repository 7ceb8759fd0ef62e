// Requests about other worlds: lists of them, ratings and tags.
#pragma once
#include <cstdint>

#include "model/world/WorldEnums.h"

enum class TopListType : std::int32_t { SevenDays, Month, AllTime };

namespace OutgoingMessages {
// --- Lists
void MenuRecentWorlds();
void MenuFavoriteWorlds();
void MenuActiveWorlds();
void RequestTopList(TopListType topListType, WorldTag tagFilter);
void SendGetWorldOfTheWeeks(WorldTag tagFilter);
void SendGetWorldLockedWorlds(int pageNumber);
void SendGetFavoriteHologramWorlds(int pageNumber);
void SendGetWotwHologramWorlds(int pageNumber);

// --- The current world
void SendWorldRating(int rating);
void SendUpdateWorldRatingStatus();
void SendNewWorldTagMessage(WorldTag newTag);
}  // namespace OutgoingMessages
