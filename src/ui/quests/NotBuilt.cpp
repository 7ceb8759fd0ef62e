// Operations that are declared and called, and not built yet. Whoever builds one takes its line away.
#include "base/NotBuilt.h"

#include "ui/quests/QuestScreens.h"

// clang-format off
void AchievementUnlockedNotification::Hide(bool) { NotBuilt("AchievementUnlockedNotification::Hide"); }
void AchievementUnlockedNotification::Setup() { NotBuilt("AchievementUnlockedNotification::Setup"); }
void AchievementUnlockedNotification::ShowBattleHour(bool) { NotBuilt("AchievementUnlockedNotification::ShowBattleHour"); }
void AchievementUtility::InventoryItemAddedOrRemoved(InventoryKey) { NotBuilt("AchievementUtility::InventoryItemAddedOrRemoved"); }
void AchievementUtility::InventorySlotsRefreshed() { NotBuilt("AchievementUtility::InventorySlotsRefreshed"); }
void DailyQuestNPCUI::SetTargetQuest(std::shared_ptr<DailyQuest>, RepeatingQuestsType) { NotBuilt("DailyQuestNPCUI::SetTargetQuest"); }
