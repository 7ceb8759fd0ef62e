// Requests of the outfit contest. What the player wears is the entry.
#pragma once
#include <cstdint>
#include <string>

#include "model/config/AvatarTypes.h"

namespace OutgoingMessages {
void SendBestSetEntryUpdateMessage(AnimationNames bodyExpression, AnimationNames faceExpression);
void SendBestSetGetEntryPairMessage();  // to choose between
void SendBestSetCastVoteMessage(const std::string& playerId);
void SendGetBestSpecificWinnerMessage(std::int64_t entryTicks);  // of a past contest
void SendGetLatestBestSetWinnerMessage();
void SendGetPersonalBestSetEndResultMessage();
void SendBestSetGetHallOfFamePageContentsMessage(int pageNumber);
}  // namespace OutgoingMessages
