// An onlooker who sees each request of a test, and then stays for a month. They must be told of everything that the
// request changes in the world and in its player's looks, and again when such changes end by themselves. Changes over
// time must also be marked, or they wouldn't be saved. This happens in a copy of the server, which doesn't affect the
// test.
#pragma once
#include "localserver/Server.h"

namespace Onlooker {
void Check(Server* server, const std::string& playerId, const BSONObject& request);
}
