#pragma once
#include <functional>

#include "base/Vectors.h"

// The list of players who may build on a lock's land, or only use its doors and signs. `saved` is called after a
// change.
void EditLockRights(Vector2i lock, bool fullRights, std::function<void()> saved);
void ExplainLockRights(bool fullRights);
