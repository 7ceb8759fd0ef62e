// News for players who were away, such as a dismissal from their clan. They read it once they are back.
#pragma once
#include <string>

class Server;
class Session;

namespace Notices {
// `news` begins with its kind, followed by what its text is about: "1;Stone Owls;Ann". Kind 4 has no text of its own,
// but the keys of a title and a sentence: "4;REPORTS;REPORTS_ENOUGH".
void Tell(Server& server, const std::string& playerId, const std::string& news);
void Deliver(Session& session);  // to a player who has just logged in or entered a world
}  // namespace Notices
