#pragma once
#include <string>

class Server;

bool AreFriends(Server& server, const std::string& playerId, const std::string& otherId);
