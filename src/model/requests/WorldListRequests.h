// Requests about other worlds: lists of them, ratings and tags, the ways into and out of special ones; and the outfit
// contest.
#pragma once
#include <string>

#include "base/Vectors.h"
#include "model/config/AvatarTypes.h"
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

// --- Portals and exits of special worlds
void SendRequestActivateJetRaceGroupPortalMessage(Vector2i mapPoint);
void SendRequestActivateNetherGroupPortalMessage(Vector2i mapPoint);
void SendRequestNetherWorldExitMessage(Vector2i mapPoint);
void SendRequestDeepNetherExitMessage(Vector2i mapPoint);
void SendRequestGeneratedMineExitMessage(Vector2i mapPoint);
void SendJetRaceAwardGateHit(Vector2i mapPoint);
void SendRequestJetRaceFinishedMessage(Vector2i mapPoint);

// --- The outfit contest. What the player wears is the entry.
void SendBestSetEntryUpdateMessage(AnimationNames bodyExpression, AnimationNames faceExpression);
void SendBestSetGetEntryPairMessage();  // to choose between
void SendBestSetCastVoteMessage(const std::string& playerId);
void SendGetBestSpecificWinnerMessage(std::int64_t entryTicks);  // of a past contest
void SendGetLatestBestSetWinnerMessage();
void SendGetPersonalBestSetEndResultMessage();
void SendBestSetGetHallOfFamePageContentsMessage(int pageNumber);
}  // namespace OutgoingMessages
