// Who has which name. No two players may have names that look alike: in the game's font a small l looks like a large I.
#pragma once
#include <memory>
#include <string>

class Account;
class Server;

namespace Names {
bool LookAlike(const std::string& one, const std::string& other);
bool CouldPassForStaff(const std::string& text);    // as "The Moderators" would
void Note(Server& server, const Account& account);  // nobody else can have it from now on, nor one that looks alike
bool IsFree(Server& server, const std::string& name, const Account& forWhom);
std::shared_ptr<Account> Find(Server& server, const std::string& name);  // null for a name that nobody has
}  // namespace Names
