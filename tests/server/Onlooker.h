// Somebody who looks on at each request of a test, and stays for a month. He hears of all that it changes in the world
// and of its player's looks, and hears again when that ends by itself; and what changes by itself is marked, or it
// would be lost when the server ends. All of it happens in a copy of the server, so the test sees none of it.
#pragma once
#include "localserver/Server.h"

namespace Onlooker {
void Check(Server* server, const std::string& playerId, const BSONObject& request);
}
