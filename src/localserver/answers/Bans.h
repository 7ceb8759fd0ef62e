// Who may not come back into a world for a while. It is kept beside the world.
#pragma once
#include <optional>
#include <string>
#include <vector>

#include "base/Time.h"
#include "base/Vectors.h"
#include "model/bson/BSONValue.h"

class Server;
class Session;

// Nothing for who may enter.
std::optional<DateTime> EndOfBan(Server& server, const std::string& playerId, const std::string& world);
BSONObject RefusalOfBanned(DateTime end);  // the answer to who tries

bool IsClosed(Server& server, const std::string& world);  // only staff enter

struct GameBan {
    DateTime end;
    std::string reason;
};
std::optional<GameBan> GameBanOf(Server& server, const std::string& playerId);
BSONObject RefusalOfBanned(const GameBan& ban);
// Bans and warnings that a player got, then those that he gave: texts for `Penalty::Read`.
std::vector<std::vector<std::string>> PenaltiesOf(Server& server, const std::string& playerId);

// To another tile of the same world, from one moment to the next.
void Warp(Session& session, Vector2i p, const std::string& calledBy);
