// Passwords are kept as hashes that are slow on purpose, so they are made and compared outside the server's loop.
// Guessing is limited to a few attempts a minute, which doesn't lock out others who know the password.
#pragma once
#include <functional>
#include <string>

class Server;

namespace Passwords {
struct Attempt {
    std::string who, what;    // who types: an address, a device or a player; for which name or portal
    std::string from;         // the address or known device whose guesses are counted together: players are easily made
    std::string hash, typed;  // without a hash there is nothing to compare
    std::string next;         // a new password, which is hashed if that is right; may be empty
};
enum class Result { Right, Wrong, TooMany };
// `then` gets the result and the hash of `next`, in the server's loop.
void Try(Server& server, Attempt attempt, std::function<void(Result result, const std::string& nextHash)> then);
}  // namespace Passwords
