// What has happened to a player while he was away, such as a dismissal from his clan: he reads it once he is back.
#pragma once
#include <string>

class Server;
class Session;

namespace Notices {
// The kind of the news, and what its text is about: "1;Stone Owls;Ann". Of kind 4 it is all that there is to read, a
// title and a sentence by their keys: "4;REPORTS;REPORTS_ENOUGH".
void Tell(Server& server, const std::string& playerId, const std::string& news);
void Deliver(Session& session);  // to who has just logged in, or come into a world
}  // namespace Notices
