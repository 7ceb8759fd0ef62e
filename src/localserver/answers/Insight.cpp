// Shows what the server knows of a player and the world around them, for scripts that compare it with what the client
// shows. Only whoever starts the server can allow it.
#include "localserver/Options.h"
#include "localserver/Portrait.h"
#include "localserver/Room.h"
#include "localserver/Server.h"
#include "localserver/WebServer.h"
#include "model/bson/SimpleBSON.h"
#include "model/player/SessionRecord.h"

namespace {
bool isAllowed = false;

WebReply Show(Server& server, const WebRequest& request) {
    const std::string id = request.path.substr(std::string_view("/insight/").size());
    const Session* session = isAllowed ? server.FindSession(id) : nullptr;
    if (!session) return {"not found", "text/plain", 404};
    BSONObject all;
    all.Set("player", session->account->record.GetAsBSON());
    all.Set("session", SessionRecordOf(session->account->record));
    if (session->isInside) {
        BSONObject others;
        for (const Session* each : session->room->players)
            if (each != session && each->isInside && !each->account->record.IsAdminOnGhostMode())
                others.Set(each->account->id, Portrait::Of(*each));
        all.Set("others", others);
        all.Set("world", session->room->world.GetEverythingAsBSON());
    }
    const auto bytes = SimpleBSON::Dump(all);
    if (!bytes) return {"the data can't be encoded", "text/plain", 500};
    return {std::string(bytes->begin(), bytes->end()), "application/octet-stream"};
}

const WebTable ENTRY{{"GET", "/insight/", Show}};
const ServerOption option{"insight yes", "scripts may read the data of players and worlds",
                          [](const std::string& value) { return ServerOption::ReadSwitch(value, isAllowed); }};
}  // namespace
