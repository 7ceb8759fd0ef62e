// Who may not come back into a world for a while. It is kept beside the world.
#pragma once
#include <optional>
#include <string>

#include "base/Time.h"
#include "model/bson/BSONValue.h"

class Server;

// Nothing for who may enter.
std::optional<DateTime> EndOfBan(Server& server, const std::string& playerId, const std::string& world);
BSONObject RefusalOfBanned(DateTime end);  // the answer to who tries

struct GameBan {
    DateTime end;
    std::string reason;
};
std::optional<GameBan> GameBanOf(Server& server, const std::string& playerId);
BSONObject RefusalOfBanned(const GameBan& ban);
