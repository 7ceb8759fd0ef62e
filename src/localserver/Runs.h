// Worlds that aren't saved: each is made for players who enter together, and ends with the last of them. Knowing its
// name isn't enough to enter one.
//     const RunKind ENTRY{WorldType::JetRace, FindRace};
// Players who lose their connection may come back in the same state. What a run remembers about each of them:
//     InRun<GatesTaken>(session).places.insert(p);
#pragma once
#include <functional>

#include "base/Entry.h"
#include "localserver/Deposits.h"
#include "localserver/Room.h"
#include "localserver/Session.h"

struct RunKind {
    WorldType type;
    // Charges the price, and looks for a run where friends are waiting. Null refuses. Without a portal the player has
    // typed the world's name, and may have a scroll for it.
    Room* (*find)(Session& session, const WorldItem& portal);
    Entered<RunKind> entered{this};

    static const RunKind* Of(WorldType type);
};

// `build` gets an empty world, as large as its type says.
Room& MakeRun(Server& server, WorldType type, const std::function<void(World&)>& build);
// The first one that `isOpen` accepts, or null.
Room* FindRun(Server& server, WorldType type, const std::function<bool(Room&)>& isOpen);

// One for each player of a run, kept while they are disconnected.
template <class Thing>
Thing& InRun(const Session& session) {
    return session.room->Of<std::map<std::string, Thing>>()[session.account->id];
}

// The price comes back if the server ends before the run does.
bool PayForRun(Session& session, BlockType type, int amount = 1);  // false when the player has fewer
void KeepPrice(const Session& session, const Deposit& price);      // if it was paid in another way
void EndRunOf(Server& server, const std::string& playerId);        // the price is no longer refunded

// The only way into a run.
void EnterRun(Session& session, Room& run);
void LeadIntoRun(Session& session, Room& run, bool isReturn = false);  // and tells the client

// How many tiles from the exit players may be: enemies push them away while the client asks whether they want to leave.
inline constexpr int reachOfExit = 6;

// Called as the player leaves: if only the connection broke, the run waits for them, and calls `stayedAway` if they
// don't come back. False if they leave on purpose, or have used up the time that all their absences may take together.
bool WaitForReturn(const Session& session, std::function<void()> stayedAway);
bool IsAwaitedInRun(const Session& session);
// Enters the run that waits for the player, if there is one.
void ReturnToRun(Session& session);
bool IsOver(const Room& run);  // nobody is there or expected back
