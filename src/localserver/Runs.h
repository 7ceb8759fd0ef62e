// Worlds that no file keeps: each is made for those who take the same way, and ends with its last player. A name alone
// is no way in.
//     const RunKind ENTRY{WorldType::JetRace, FindRace};
// Who loses his connection on the way may come back, as he was. What a run has to know of him then it keeps itself:
//     InRun<GatesTaken>(session).places.insert(p);
#pragma once
#include <functional>

#include "base/Entry.h"
#include "localserver/Deposits.h"
#include "localserver/Room.h"
#include "localserver/Session.h"

struct RunKind {
    WorldType type;
    // Asks for what the way costs, and looks for friends who wait. Null refuses. Without a portal the player has named
    // the world, and may have a scroll for it.
    Room* (*find)(Session& session, const WorldItem& portal);
    Entered<RunKind> entered{this};

    static const RunKind* Of(WorldType type);
};

// The world is empty, and as large as its type says.
Room& MakeRun(Server& server, WorldType type, const std::function<void(World&)>& build);
// One that lets others in; null when there is none.
Room* FindRun(Server& server, WorldType type, const std::function<bool(Room&)>& isOpen);

// One for each player of a run, whether he is there or not.
template <class Thing>
Thing& InRun(const Session& session) {
    return session.room->Of<std::map<std::string, Thing>>()[session.account->id];
}

// The price comes back when the server ends before the run does.
bool PayForRun(Session& session, BlockType type, int amount = 1);  // false when the player has fewer
void KeepPrice(const Session& session, const Deposit& price);      // when he has paid in another way
void EndRunOf(Server& server, const std::string& playerId);        // it was worth its price

// Nobody comes into a run by another way.
void EnterRun(Session& session, Room& run);
void LeadIntoRun(Session& session, Room& run, bool isReturn = false);  // and tells the client

// As he leaves: the run stays for him when only his connection has broken. False when he goes by himself, or has been
// away for too long already, all times together. It calls `stayedAway` when he doesn't come.
bool WaitForReturn(const Session& session, std::function<void()> stayedAway);
bool IsAwaitedInRun(const Session& session);
// Into the run that waits for the player, if there is one.
void ReturnToRun(Session& session);
bool IsOver(const Room& run);  // nobody is there, nor will be
