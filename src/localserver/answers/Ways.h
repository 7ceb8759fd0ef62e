// How players get from place to place: on their own way, which no wall crosses, or at once, where something brings
// them.
#pragma once
#include <string>

#include "base/Vectors.h"

class Session;

namespace Ways {
bool IsOpenTo(Session& session, Vector2i p);     // a place nearby, which no wall parts from the player
void Open(Session& session, Vector2i portal);    // the player has said its password
void Expect(Session& session, Vector2i target);  // something brings the player there
// From one world into another: which entrances the portals in reach open, before the player leaves.
void NoteExits(Session& session);
bool MayEnterAt(Session& session, Vector2i entrance);       // of the new world
void LeadInto(Session& session, const std::string& world);  // from the menu, though he hasn't asked
}  // namespace Ways
