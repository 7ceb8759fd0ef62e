// What would come of a request, whatever a test asks for.
#pragma once
#include <functional>
#include <string>

#include "localserver/Server.h"

// Some requests are a matter of time: how far one gets between two of them, when a fish bites. Those aren't held up.
bool IsUrgent(const std::string& id);

// What `happening` says when it happens to a copy of this process, which is gone afterwards. A crash or a failed check
// is told, too.
std::string Imagine(const std::function<std::string()>& happening);
void Answer(Session& session, const BSONObject& request);  // there: a refusal is an answer, too
