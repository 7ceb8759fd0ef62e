// Names and passwords, with which players can log in on any device. Passwords and login tokens are only kept as hashes.
#pragma once
#include <memory>
#include <string>
#include <vector>

#include "base/Time.h"

class Account;
class Server;
enum class NameValidity : std::uint8_t;

namespace Logins {
NameValidity Rename(Server& server, Account& account, const std::string& name);

// Players without a password only need the device's identity.
bool MayEnter(Server& server, const std::string& playerId, const std::string& token);

struct Address {
    std::string email;
    bool isVerified = false;
};
Address AddressOf(Server& server, const std::string& playerId);
void SetAddress(Server& server, const std::string& playerId, const Address& address);
// An address belongs to the first player who confirms it. Until then FindPlayers returns all who have entered it.
std::vector<std::string> FindPlayers(Server& server, const std::string& email);
bool IsAddressFree(Server& server, const std::string& email, const std::string& playerId);

bool HasPassword(Server& server, const std::string& playerId);
bool IsPassword(const std::string& text);  // long enough, and not too long
void SetPassword(Server& server, const std::string& playerId, const std::string& hash);  // and ends all logins
DateTime LastPasswordTime(Server& server, const std::string& playerId);
}  // namespace Logins
