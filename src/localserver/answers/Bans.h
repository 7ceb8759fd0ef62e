// Players who can't return to a world for a while. The bans are saved next to the world.
#pragma once
#include <optional>
#include <string>
#include <vector>

#include "base/Time.h"
#include "base/Vectors.h"
#include "model/bson/BSONValue.h"

class Server;
class Session;

// Nothing if the player may enter.
std::optional<DateTime> EndOfBan(Server& server, const std::string& playerId, const std::string& world);
BSONObject RefusalOfBanned(DateTime end);  // the answer if a banned player tries

bool IsClosed(Server& server, const std::string& world);  // only staff may enter

struct GameBan {
    DateTime end;
    std::string reason;
};
std::optional<GameBan> GameBanOf(Server& server, const std::string& playerId);
BSONObject RefusalOfBanned(const GameBan& ban);
// Bans and warnings that the player has received, then those they have given: texts for `Penalty::Read`.
std::vector<std::vector<std::string>> PenaltiesOf(Server& server, const std::string& playerId);

// Teleports the player to another tile of the same world.
void Warp(Session& session, Vector2i p, const std::string& calledBy);
