#pragma once
#include "model/bson/SimpleBSON.h"
#include "model/requests/OutgoingMessages.h"
#include "tests/support/Describe.h"

// What would go to the server next, as text. Nothing is waiting afterwards.
inline std::string Sent() { return Describe(SimpleBSON::Load(OutgoingMessages::TurnMessagesToBytesAndConsumeThem())); }
