// The enemies of a world. Placed spawners bring them (Spawners.cpp); mines and special worlds put up their own:
//     auto& enemies = room.Of<Enemies>();
//     enemies.SetState(AIEnemyActionState::Waiting);  // until the gates open
//     enemies.Spawn(AIEnemyType::Bat, {12, 7});
// Whoever wants to hear of their deaths enters a row of Happenings.
#pragma once
#include <functional>
#include <map>

#include "localserver/Room.h"
#include "model/world/enemies/AIBase.h"

// An enemy with what only the server knows of it.
struct Enemy {
    AIBase body;
    double untilSync = 0;            // seconds
    double rest = 0;                 // until it attacks again
    double inBehavior = 0;           // since the last change
    std::vector<double> untilShots;  // of each volley of its behaviour
    std::size_t round = 0;           // of a boss's fight
    int makerDoes = -1;              // a shield or a flame ends when its maker begins something else
};

class Enemies {
public:
    explicit Enemies(Room& room);

    // In tiles. Null for what is no enemy. Who is given as its maker must live while it waits to fly.
    Enemy* Spawn(AIEnemyType type, Vector2 place, AIEnemyDirection direction = AIEnemyDirection::None,
                 const Enemy* maker = nullptr, std::vector<float> parameters = {}, const Session* target = nullptr);
    // While it is Waiting they see nobody, and many stand still. In most worlds they act from the beginning.
    void SetState(AIEnemyActionState state);
    void Remove(int id);  // it brings nothing
    void Clear();

    // What the last blow brings. Unless somebody else decides: gems on the ground, and experience.
    std::function<void(Session& striker, const AIBase& fallen)> reward;

    const std::map<int, Enemy>& All() const { return all; }  // parents come before their shots
    Enemy* Find(int id);
    // What a player has felt may have met a wall by the time that he says so.
    const AIBase* FindToucher(int id) const;

    // --- For those who let them act
    Room& room;
    void Step(DateTime time);                       // brings them up to then
    void Tell(const CreaturePacket& packet) const;  // to whom has the others
    void TellAll(Session& newcomer) const;
    void Strike(Enemy& enemy, Session* striker, int damage);
    EnemySurroundings Around(const AIBase& enemy, double ahead = 0);             // in so many seconds
    static Vector2 FeetOf(const Session& player);                                // in tiles
    void Begin(Enemy& enemy, int behavior, std::vector<float> parameters = {});  // and tells it
    void End(Enemy& enemy);                                                      // what follows begins
    void SetTarget(Enemy& enemy, const Session* player);

private:
    std::map<int, Enemy> all;
    std::map<int, std::pair<DateTime, AIBase>> ended;  // a moment ago
    int lastId = 0;
    DateTime now = DateTime::UtcNow();  // of the last step: so old is all that they tell

    void TellBehavior(Enemy& enemy);
    void StepOne(Enemy& enemy, double seconds);
    void Fall(Enemy& enemy, Session* striker);
};

// What the server decides for them: whom they see, when they attack, and where they come out (EnemyMinds.cpp).
void Think(Enemies& enemies, Enemy& enemy, double seconds);
