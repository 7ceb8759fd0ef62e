// Mails to players. Here they are files, "mails/1.txt" in the server's folder, with links that do what they promise.
#pragma once
#include <string>

class Server;

namespace Mails {
enum class Purpose { Verify, Change, Password };

bool IsAddress(const std::string& address);
// False for an address that nobody has, and for a new password in the place of none.
bool Send(Server& server, const std::string& address, Purpose purpose);
std::string NewSecret();  // that nobody can guess
}  // namespace Mails
