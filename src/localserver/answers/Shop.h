// What the shop gives, also in return for a video.
#pragma once
#include "localserver/Session.h"
#include "model/data/Sales.h"
#include "model/requests/Message.h"

namespace LocalShop {
Message Deliver(Session& session, const char* id, const ItemPack& pack);  // returns the answer, which names the rolls
void Refuse(Session& session, const char* id, const Sales::Answer& answer);
}  // namespace LocalShop
