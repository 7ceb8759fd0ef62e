// What others see of a player. Staff may be there under another name, or unseen.
#pragma once
#include <string>

#include "base/Entry.h"
#include "localserver/Session.h"

class Message;

namespace Portrait {
std::string NameOf(const Account& account);  // by which players who meet somebody know them
enum Arrival : bool { IsThere, Arrives };
BSONObject Of(const Session& session, Arrival arrival = IsThere);
void TellOthers(const Session& session, Arrival arrival = IsThere);  // nothing of who is unseen
void TellDeparture(const Session& session, Session::Departure how);
std::int32_t CountIn(const Room* room);  // those who are seen; nobody without a room
}  // namespace Portrait

// A feature adds what is its own:
//     const PortraitPart ENTRY{AddFishing};
struct PortraitPart {
    void (*add)(const Session& session, Message& portrait);
    Entered<PortraitPart> entered{this};
};
