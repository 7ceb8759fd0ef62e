// Tries out a request without affecting the test.
#pragma once
#include <functional>
#include <string>

#include "localserver/Server.h"

// Some requests depend on time, such as movements or a biting fish, and must not be delayed.
bool IsUrgent(const std::string& id);

// Returns what `happening` returns in a copy of this process, which then ends. Crashes and failed checks are reported,
// too.
std::string Imagine(const std::function<std::string()>& happening);
void Answer(Session& session, const BSONObject& request);  // in the copy; exceptions count as refusals
