// Where prizes fly to: the counter of that currency that the player sees now. In a layout: `tag GemCounter`.
// With `counts` it shows the number by itself, as those of `use Purse` do.
#pragma once
#include "client/ui/popups/PrizeFlight.h"
#include "model/config/ItemTypes.h"

namespace Purse {
PrizeFlight Flight(Currency currency, int count);  // without a counter it goes nowhere
PrizeFlight FlightToAccount(const Sprite* badge);  // of VIP time: to the player's name
}  // namespace Purse
