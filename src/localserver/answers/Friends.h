#pragma once
#include <string>

class PlayerData;
class Server;

// The world of a player, or "#menu" and the like; as far as the other may know.
std::string PlaceOf(const Server& server, const PlayerData& player, const PlayerData& asking);
bool AreFriends(Server& server, const std::string& playerId, const std::string& otherId);
