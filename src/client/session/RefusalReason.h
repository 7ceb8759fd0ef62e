#pragma once
#include <string>

class BSONObject;

// Why the server refuses something, in the player's language: it sends the key of a text. Without a reason, `otherwise`
// is the key.
std::string RefusalReason(const BSONObject& message, const std::string& otherwise = "ERROR_OCCURRED");
