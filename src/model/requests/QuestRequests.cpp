#include "model/requests/QuestRequests.h"

#include "model/data/DailyQuest.h"
#include "model/requests/Message.h"

void OutgoingMessages::ClaimDailyBonusGiveAway() { Message("DailyBonusGiveAway").Queue(); }
void OutgoingMessages::ClaimDailyClanGemBonus() { Message("CGemB").Queue(); }
void OutgoingMessages::SendXmasCalendarPresentRequest() { Message("RqXMasC").Queue(); }
void OutgoingMessages::SendWelcomeGiftRequest() { Message("RqWG").Queue(); }
void OutgoingMessages::SendClaimXPLevel() { Message("XPCl").Queue(); }
void OutgoingMessages::RequestDailyBonusRoll(bool regularRoll, bool adSponsoredRoll, Vector2i prizeBoxMapPoint) {
    Message("RDB")
        .Add(NetStrings::RegularRoll, regularRoll)
        .Add(NetStrings::AdSponsoredRoll, adSponsoredRoll)
        .Add(prizeBoxMapPoint)
        .Queue();
}

// ---------------------------------------------------------------------------------------------------------- quests

namespace {
void QueueQuest(const char* id, BSONValue quest) { Message(id).Add(NetStrings::QuestIDKey, std::move(quest)).Queue(); }
}  // namespace

void OutgoingMessages::SendQuestStarted(const std::string& questID) { QueueQuest("QSt", questID); }
void OutgoingMessages::CompleteQuestPhase(const std::string& questID, std::int16_t phase) {
    Message("CQp").Add(NetStrings::QuestIDKey, questID).Add(NetStrings::QuestPhaseKey, phase).Queue();
}
void OutgoingMessages::SendQuestPaymentMethodMessage(const std::string& payment) {
    Message("QP").Add(NetStrings::QuestPhasePaymentMethod, payment).Queue();
}
void OutgoingMessages::SendQuestDiscarded(const std::string& questID) { QueueQuest("QDiscard", questID); }
void OutgoingMessages::CompleteTutorialQuest(const DailyQuest* quest) {
    if (quest) QueueQuest("CtQ", quest->ID);
}

void OutgoingMessages::GetDailyQuest(int index) { QueueQuest("SdQ", index); }
void OutgoingMessages::CompleteDailyQuest(const std::string& questId) { QueueQuest("CdQ", questId); }
void OutgoingMessages::EvaluateDailyQuest(const std::string& questId) { QueueQuest("EdQ", questId); }
void OutgoingMessages::DiscardDailyQuest(int index) { QueueQuest("DdQ", index); }
void OutgoingMessages::GetClanQuestPersonal(int index) { QueueQuest("ScQp", index); }
void OutgoingMessages::CompleteClanQuestPersonal(const std::string& questId) { QueueQuest("CcQp", questId); }
void OutgoingMessages::EvaluateClanQuestPersonal(const std::string& questId) { QueueQuest("EcQp", questId); }
void OutgoingMessages::DiscardClanQuestPersonal(int index) { QueueQuest("DcQp", index); }

// ---------------------------------------------------------------------------------------------- achievements, perks

void OutgoingMessages::SendEvaluateAchievementState(Achievement achievement) {
    Message("A").Add(NetStrings::AchievementEvaluateState, achievement).Queue();
}
void OutgoingMessages::SendClaimAchievementReward(Achievement achievement, int level) {
    Message("A").Add(NetStrings::AchievementRewardClaimed, std::vector<std::int32_t>{int(achievement), level}).Queue();
}
void OutgoingMessages::SendClientTriggerAchievement(Achievement achievement, int level) {
    Message("A").Add(NetStrings::AchievementClientTrigger, std::vector<std::int32_t>{int(achievement), level}).Queue();
}
void OutgoingMessages::SendInstructionStateCompleted(InstructionEventsCompleted event) {
    Message("iEC").Add(NetStrings::instructionEventsCompleted, event).Queue();
}
void OutgoingMessages::SendActivatePerk(PerksType perk, int slot) {
    Message("APerk").Add("PfeT", perk).Add(NetStrings::IndexKey, slot).Queue();
}
void OutgoingMessages::SendDeactivatePerk(PerksType perk) { Message("DPerk").Add("PfeT", perk).Queue(); }
