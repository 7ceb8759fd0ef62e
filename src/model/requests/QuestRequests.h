// Requests about rewards, quests, achievements and perks.
#pragma once
#include <string>

#include "base/Vectors.h"

class DailyQuest;
enum class Achievement : std::int32_t;
enum class InstructionEventsCompleted : std::int32_t;
enum class PerksType : std::int32_t;

namespace OutgoingMessages {
// --- Rewards
void ClaimDailyBonusGiveAway();
void ClaimDailyClanGemBonus();
void SendXmasCalendarPresentRequest();
void SendWelcomeGiftRequest();
void SendClaimXPLevel();
void RequestDailyBonusRoll(bool regularRoll, bool adSponsoredRoll, Vector2i prizeBoxMapPoint);

// --- Quest lines of NPCs
void SendQuestStarted(const std::string& questID);
void CompleteQuestPhase(const std::string& questID, std::int16_t phase);
void SendQuestPaymentMethodMessage(const std::string& payment);
void SendQuestDiscarded(const std::string& questID);
void CompleteTutorialQuest(const DailyQuest* quest);  // does nothing for null

// --- Daily quests, and the player's personal ones for the clan. The index is that of the slot.
void GetDailyQuest(int index);
void CompleteDailyQuest(const std::string& questId);
void EvaluateDailyQuest(const std::string& questId);
void DiscardDailyQuest(int index);
void GetClanQuestPersonal(int index);
void CompleteClanQuestPersonal(const std::string& questId);
void EvaluateClanQuestPersonal(const std::string& questId);
void DiscardClanQuestPersonal(int index);

// --- Achievements, first steps, perks
void SendEvaluateAchievementState(Achievement achievement);
void SendClaimAchievementReward(Achievement achievement, int level);
void SendClientTriggerAchievement(Achievement achievement, int level);  // for those that only the client notices
void SendInstructionStateCompleted(InstructionEventsCompleted event);
void SendActivatePerk(PerksType perk, int slot);
void SendDeactivatePerk(PerksType perk);
}  // namespace OutgoingMessages
