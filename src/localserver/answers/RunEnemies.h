// The enemies of a run: they rest until it begins, and fall for all of its players.
#pragma once
#include <map>
#include <optional>

#include "localserver/answers/Enemies.h"
#include "model/data/AIEnemyConfigData.h"
#include "model/requests/Message.h"

class Course;

class RunEnemies {
public:
    explicit RunEnemies(Room& room);

    void Put(AIEnemyType type, Vector2i place, int group = 0);
    void Wake() { enemies.SetState(AIEnemyActionState::Active); }
    static void WakeIn(Course& course);  // the beginning of most runs

    // Counts one that has fallen: its group. Nothing for shots, and for those that others have called up.
    std::optional<int> Count(AIEnemyType type, int id);
    int LeftOf(int group) const;
    // What all runs say of it. A perk heals who has beaten it.
    static Message Tell(Message news, Session& striker, AIEnemyType type, int id);

    int total = 0, killed = 0, experience = 0;  // the first as the run says

private:
    Enemies& enemies;
    std::map<int, int> groups;  // by the ids of those who live
};
