// What players do counts: for their quests (Quests.cpp) and for their achievements (Achievements.cpp). Whoever answers
// to a deed tells it here:
//     CountDeed(session, {ExtraArgsType::Break, 1, InventoryKey(type)});
#pragma once
#include "model/data/DailyQuest.h"
#include "model/player/AchievementState.h"

class Session;

void CountDeed(Session& session, const QuestDeed& deed);
void CountForAchievements(Session& session, const QuestDeed& deed);
// For those that no deed stands for.
void CountAchievement(Session& session, Achievement achievement, int amount = 1);
// For those that the player's record or world shows: when it has changed.
void LookAtAchievement(Session& session, Achievement achievement);
