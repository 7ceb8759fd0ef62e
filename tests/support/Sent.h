#pragma once
#include "model/bson/SimpleBSON.h"
#include "model/requests/OutgoingMessages.h"
#include "tests/support/Describe.h"

// Returns the messages waiting to go to the server as text, and clears them.
inline std::string Sent() { return Describe(SimpleBSON::Load(OutgoingMessages::TurnMessagesToBytesAndConsumeThem())); }
