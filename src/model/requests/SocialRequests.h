// Requests between players: friends, chat, reports, and what players can find out about each other.
#pragma once
#include <string>

#include "base/Time.h"
#include "base/Vectors.h"
#include "model/bson/BSONValue.h"
#include "model/world/BlockType.h"

enum class StatusIconType : std::int32_t { None, InMenus, Typing, Trading, CardGame };  // what a player is busy with

namespace OutgoingMessages {
// --- Friends
inline DateTime lastFriendListAutoUpdateTime;  // by the server's clock; the friends screen sets it
bool GetFriendsList();                         // does nothing and returns false within 25 seconds of that time
void AddFriend(const std::string& playerId);
void ConfirmFriendRequest(const std::string& playerId);
void CancelFriendRequest(const std::string& playerId);
void RemoveFriend(const std::string& playerId);

// --- Chat, by channel
void SubmitGlobalChatMessage(const BSONObject& chatMessage);  // the whole record
void SubmitWorldChatMessage(const std::string& message);
void SubmitPetCommandChatMessage(int petID, const std::string& message);
void SubmitPrivateChatMessage(const std::string& playerId, const std::string& message);
void SubmitMessageAtFrequency(Vector2i radio, int frequency, const std::string& message);
void SubmitClanChatMessage(const std::string& message);

// --- Reports
struct ChatComplaint {
    std::string userId, targetId;  // who complains about whom
    std::string message, place, reason, additionalInfo;
};
void ChatReport(const ChatComplaint& complaint);
void MessageItemReport(const std::string& userId, BlockType messageItem);
void KickReport(const std::string& targetWorld, const std::string& additionalInfo);
void WorldReport(const std::string& targetWorld, const std::string& additionalInfo);

// --- Names and facts
void RenamePlayer(const std::string& newName);
void SendUpdatePlayerName();  // its colour has changed
void SetStatusIcon(StatusIconType statusIcon);
void QueryPlayerInfo(const std::string& userId);
void QueryPlayerLevel(const std::string& userId);
void GetBattleScoreBoardData();
void GetFactionBattleScoreBoardData();
}  // namespace OutgoingMessages
