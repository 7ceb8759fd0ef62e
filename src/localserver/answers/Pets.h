// The pets of one world: where they are, what they do, and what they decide next.
//     auto& pets = session.room->Of<Pets>();
#pragma once
#include <map>

#include "localserver/Room.h"
#include "model/items/Pets.h"
#include "model/world/pets/PetConduct.h"

class Pets {
public:
    struct Life {
        int id = 0;  // that of its record
        Vector2i home;
        PetConduct conduct;
        double untilDecision = 0, untilSync = 0;  // seconds
        std::string friendId;                     // who stroked it lately
        double friendFor = 0, sinceGreeting = 1000;
    };
    explicit Pets(Room& room) : room(room) {}

    void Run(double seconds);
    Life* Find(int id);  // null once it is gone
    IPet& RecordOf(const Life& life) const;
    void ShowTo(Session& newcomer) const;

    // Starts a behaviour; after that many seconds the pet decides again.
    void Do(Life& life, AIPetBehaviorType behavior, std::vector<float> parameters, double seconds);
    void Command(Life& life, std::vector<float> parameters);  // during its training
    void Attend(Life& life, const std::string& playerId);     // turns to that player
    void Rest(Life& life);                                    // idles where it is, or at home

private:
    void FindAll();
    void Live(Life& life, double seconds);
    void ComeBack(Life& life, IPet& pet, DateTime when);
    void Decide(Life& life);
    void Tell(const CreaturePacket& packet) const;
    const Session* NearestStranger(const Life& life) const;
    const Session* FindPlayer(const std::string& playerId) const;

    Room& room;
    std::map<int, Life> lives;
    double untilLook = 0;
};
