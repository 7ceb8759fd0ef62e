// Emails to players. This server writes them to files, "mails/1.txt" in its folder, with links that really work.
#pragma once
#include <string>

class Server;

namespace Mails {
enum class Purpose { Verify, Change, Password };

bool IsAddress(const std::string& address);
// False if no player has the address or, for a new password, none has one yet; also after too many emails.
bool Send(Server& server, const std::string& address, Purpose purpose);
std::string NewSecret();  // that nobody can guess
}  // namespace Mails
