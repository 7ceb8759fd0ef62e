// What the screens of quests share.
#pragma once
#include <string>

#include "base/Signal.h"
#include "features/characters/Characters.h"
#include "features/quests/Quests.h"

struct AchievementReward;
struct QuestGiverPhase;

inline Signal<> questsChanged;  // by the server, so that open screens refresh

// A reward, as shown in the piece QuestPrize: experience, and often something else.
struct ShownPrize {
    const Sprite* picture = nullptr;
    std::string amount;
    int experience = 0;
};
const Sprite* IconOf(const DailyQuest& quest);
ShownPrize PrizeOf(const DailyQuest& quest);
ShownPrize PrizeOf(const QuestGiverPhase& phase);
ShownPrize PrizeOf(const AchievementReward& reward);
void ShowPrize(Node* piece, const ShownPrize& prize);
void ShowProgress(Node* bar, int have, int need);  // "12 / 50", in the piece QuestProgress

void LetStarFly(Achievement achievement);  // in the journal, from its row to the sum

// Goes there from the journal, or tells the player that this world can't be left for it.
void WarpToWorld(const std::string& world);
