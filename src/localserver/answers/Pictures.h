// Who finishes a picture of several blocks, a fossil or a monolith, is rewarded, once for each piece: one that has been
// paid for brings nothing any more when it is broken, nor when the next one stands beside it.
#pragma once
#include "base/Vectors.h"

class Room;
class Server;

bool IsPaidPiece(Server& server, const Room& room, Vector2i p);
