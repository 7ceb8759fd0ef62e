// What has happened to a player while he was away, such as a dismissal from his clan: he reads it once he is back.
#pragma once
#include <string>

class Server;
class Session;

namespace Notices {
// The kind of the news, and what its text is about: "1;Stone Owls;Ann".
void Tell(Server& server, const std::string& playerId, const std::string& news);
void Deliver(Session& session);  // to who has just logged in
}  // namespace Notices
