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
void CompleteTutorialQuest(const DailyQuest* quest);  // nothing without one

// --- Daily quests, and the player's own for the clan. A slot's quest is named by the slot.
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
void SendClientTriggerAchievement(Achievement achievement, int level);  // for what only the client sees
void SendInstructionStateCompleted(InstructionEventsCompleted event);
void SendActivatePerk(PerksType perk, int slot);
void SendDeactivatePerk(PerksType perk);
}  // namespace OutgoingMessages
