// Passwords are kept as hashes, which are slow on purpose: so they are compared and made beside the server's loop. Who
// guesses has a few attempts a minute, and keeps nobody else from knowing the right word.
#pragma once
#include <functional>
#include <string>

class Server;

namespace Passwords {
struct Attempt {
    std::string who, what;    // who types, as an address, a device or a player; for which name or portal
    std::string from;         // who answers for it, as an address or a known device: players are quickly invented
    std::string hash, typed;  // without a hash there is nothing to compare
    std::string next;         // if that is right, this gets a hash of its own; may be empty
};
enum class Result { Right, Wrong, TooMany };
// `then` hears, in the server's loop, the result and the next word's hash.
void Try(Server& server, Attempt attempt, std::function<void(Result result, const std::string& nextHash)> then);
}  // namespace Passwords
