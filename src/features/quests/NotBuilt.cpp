#include "base/NotBuilt.h"

#include "features/quests/Quests.h"

#pragma GCC diagnostic ignored "-Wunused-parameter"

// clang-format off
void DailyQuest::EvaluateQuests(ExtraArgsType) { NotBuilt("DailyQuest::EvaluateQuests"); }
void AchievementUtility::InventoryItemAddedOrRemoved(InventoryKey) { NotBuilt("AchievementUtility::InventoryItemAddedOrRemoved"); }
void AchievementUtility::InventorySlotsRefreshed() { NotBuilt("AchievementUtility::InventorySlotsRefreshed"); }
void DailyQuestNPCUI::SetTargetQuest(std::shared_ptr<DailyQuest>, RepeatingQuestsType) { NotBuilt("DailyQuestNPCUI::SetTargetQuest"); }
