#pragma once
#include <string>

class PlayerData;
class Server;
class Session;

// The player's world, or "#menu" and the like, as far as the one who asks may know.
std::string PlaceOf(const Server& server, const PlayerData& player, const PlayerData& asking);
bool AreFriends(Server& server, const std::string& playerId, const std::string& otherId);
// Whether somebody is in a world who would count as the player's new friend.
bool CanMakeNewFriends(const Session& session);
