// What others see of a player. Staff may be there under another name, or unseen.
#pragma once
#include <string>

#include "base/Entry.h"
#include "localserver/Session.h"

class Message;

namespace Portrait {
bool IsHiding(const PlayerData& player);          // under another name, or unseen
std::string NameOf(const Account& account);       // as players in the same world see it
std::string NameInLists(const Account& account);  // as lists show it, wherever the player is
// Whether `session` may know that `other` is in the game. Disguised staff are visible to players in the same world.
bool IsThereFor(const Session& session, const Session& other);
enum Arrival : bool { IsThere, Arrives };
BSONObject Of(const Session& session, Arrival arrival = IsThere);
void TellOthers(const Session& session, Arrival arrival = IsThere);  // unless the player is invisible
void TellDeparture(const Session& session, DepartureNews::How how);
std::int32_t CountIn(const Room* room);  // only visible players; 0 without a room
}  // namespace Portrait

// Features add their own fields:
//     const PortraitPart ENTRY{AddFishing};
struct PortraitPart {
    void (*add)(const Session& session, Message& portrait);
    Entered<PortraitPart> entered{this};
};
