// How players get from place to place: on foot, with no wall in their way, or at once, when something takes them there.
#pragma once
#include <string>

#include "base/Vectors.h"

class Session;

namespace Ways {
bool IsOpenTo(Session& session, Vector2i p);     // a place nearby, with no wall in between
void Open(Session& session, Vector2i portal);    // the player has entered its password
void Expect(Session& session, Vector2i target);  // something will take the player there
// Notes to which entrances of other worlds the portals in reach lead, before the player leaves.
void NoteExits(Session& session);
bool MayEnterAt(Session& session, Vector2i entrance);       // of the new world
void LeadInto(Session& session, const std::string& world);  // from the menu, without a request
}  // namespace Ways
