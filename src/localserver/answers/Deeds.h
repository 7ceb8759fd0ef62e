// Counts what players do, for their quests (Quests.cpp) and for their achievements (Achievements.cpp). The function
// that handles a deed reports it:
//     CountDeed(session, {ExtraArgsType::Break, 1, InventoryKey(type)});
#pragma once
#include "model/data/DailyQuest.h"
#include "model/player/AchievementState.h"

class Session;

void CountDeed(Session& session, const QuestDeed& deed);
void CountForAchievements(Session& session, const QuestDeed& deed);
// For achievements without a deed of their own.
void CountAchievement(Session& session, Achievement achievement, int amount = 1);
// For achievements that the player's record or world shows: to be called when it has changed.
void LookAtAchievement(Session& session, Achievement achievement);
