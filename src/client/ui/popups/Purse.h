// Where prizes fly to: the visible counter of their currency. In a layout: `tag GemCounter`. With `counts` a counter
// updates its number itself, as those of `use Purse` do.
#pragma once
#include "client/ui/popups/PrizeFlight.h"
#include "model/config/ItemTypes.h"

namespace Purse {
PrizeFlight Flight(Currency currency, int count);  // has no target if there is no counter
PrizeFlight FlightToAccount(const Sprite* badge);  // of VIP time: to the player's name
}  // namespace Purse
