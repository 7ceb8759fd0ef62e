// The enemies of a run. They wait until it begins, and each kill counts for all players.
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
    static void WakeIn(Course& course);  // how most runs begin

    // Counts a killed enemy, and returns its group. Nothing for shots, or for enemies that others have summoned.
    std::optional<int> Count(AIEnemyType type, int id);
    int LeftOf(int group) const;
    // Adds what all runs tell about a kill. A perk heals the player who made it.
    static Message Tell(Message news, Session& striker, AIEnemyType type, int id);

    int total = 0, killed = 0, experience = 0;  // the run may change `total`

private:
    Enemies& enemies;
    std::map<int, int> groups;  // of living enemies, by id
};
