// A world or a changed rule orders worn items off: the defaults come on.
#pragma once
#include "net/bson/BSONValue.h"

void ResetPlayerHotSpots(const BSONObject& message, bool sendMessageToServer);
