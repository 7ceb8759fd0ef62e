// Worlds that no file keeps: each is made for those who take the same way, and ends with its last player. A name alone
// is no way in.
//     const RunKind ENTRY{WorldType::JetRace, FindRace};
#pragma once
#include <functional>

#include "base/Entry.h"
#include "localserver/Room.h"

class Server;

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
