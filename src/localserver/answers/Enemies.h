// The enemies of a world. Placed spawners make them (Spawners.cpp); mines and special worlds put up their own:
//     auto& enemies = room.Of<Enemies>();
//     enemies.SetState(AIEnemyActionState::Waiting);  // until the gates open
//     enemies.Spawn(AIEnemyType::Bat, {12, 7});
// To hear of their deaths, a feature registers Happenings.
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

    // `place` is in tiles. Null if the type isn't an enemy. A shot is lost if its `maker` dies before it flies off.
    Enemy* Spawn(AIEnemyType type, Vector2 place, AIEnemyDirection direction = AIEnemyDirection::None,
                 const Enemy* maker = nullptr, std::vector<float> parameters = {}, const Session* target = nullptr);
    // While Waiting they see nobody, and many stand still. In most worlds they are active from the start.
    void SetState(AIEnemyActionState state);
    void Remove(int id);  // without a reward
    void Clear();

    // The reward for the last blow. If unset: gems on the ground, and experience.
    std::function<void(Session& striker, const AIBase& fallen)> reward;

    const std::map<int, Enemy>& All() const { return all; }  // parents come before their shots
    Enemy* Find(int id);
    // Also finds one that ended a moment ago: a shot may have hit a wall by the time that its victim reports it.
    const AIBase* FindToucher(int id) const;

    // --- For those who let them act
    Room& room;
    void Step(DateTime time);                       // moves them on to that time
    void Tell(const CreaturePacket& packet) const;  // to all players who know of the others
    void TellAll(Session& newcomer) const;
    void Strike(Enemy& enemy, Session* striker, int damage);
    EnemySurroundings Around(const AIBase& enemy, double ahead = 0);             // `ahead` seconds from now
    static Vector2 FeetOf(const Session& player);                                // in tiles
    void Begin(Enemy& enemy, int behavior, std::vector<float> parameters = {});  // and tells the players
    void End(Enemy& enemy);                                                      // begins what follows
    void SetTarget(Enemy& enemy, const Session* player);

private:
    std::map<int, Enemy> all;
    std::map<int, std::pair<DateTime, AIBase>> ended;  // recently
    int lastId = 0;
    DateTime now = DateTime::UtcNow();  // of the last step, to which all their messages refer

    void TellBehavior(Enemy& enemy);
    void StepOne(Enemy& enemy, double seconds);
    void Fall(Enemy& enemy, Session* striker);
};

// What the server decides for them: whom they see, when they attack, and where they come out (EnemyMinds.cpp).
void Think(Enemies& enemies, Enemy& enemy, double seconds);
