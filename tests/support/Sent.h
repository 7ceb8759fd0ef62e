#pragma once
#include "net/bson/SimpleBSON.h"
#include "net/requests/OutgoingMessages.h"
#include "tests/support/Describe.h"

// What would go to the server next, as text. Nothing is waiting afterwards.
inline std::string Sent() { return Describe(SimpleBSON::Load(OutgoingMessages::TurnMessagesToBytesAndConsumeThem())); }
