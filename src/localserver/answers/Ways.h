// How players get from place to place: on their own way, which no wall crosses, or at once, where something brings
// them.
#pragma once
#include "base/Vectors.h"

class Session;

namespace Ways {
void Open(Session& session, Vector2i portal);    // the player has said its password
void Expect(Session& session, Vector2i target);  // something brings the player there
}  // namespace Ways
