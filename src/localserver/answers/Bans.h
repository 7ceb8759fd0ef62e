// Who may not come back into a world. It is kept beside the world.
#pragma once
#include <string>

#include "model/bson/BSONValue.h"

class Server;

bool IsBanned(Server& server, const std::string& playerId, const std::string& world);
BSONObject RefusalOfBanned();  // the answer to who tries
