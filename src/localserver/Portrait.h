// What others see of a player. Staff may be there under another name, or unseen.
#pragma once
#include <string>

#include "base/Entry.h"
#include "localserver/Session.h"

class Message;

namespace Portrait {
bool IsHiding(const PlayerData& player);          // under another name, or unseen
std::string NameOf(const Account& account);       // by which players who meet somebody know them
std::string NameInLists(const Account& account);  // of those who may be elsewhere
// Whether one may know that the other is in the game at all. Somebody disguised is there for those who meet him.
bool IsThereFor(const Session& session, const Session& other);
enum Arrival : bool { IsThere, Arrives };
BSONObject Of(const Session& session, Arrival arrival = IsThere);
void TellOthers(const Session& session, Arrival arrival = IsThere);  // nothing of who is unseen
void TellDeparture(const Session& session, DepartureNews::How how);
std::int32_t CountIn(const Room* room);  // those who are seen; nobody without a room
}  // namespace Portrait

// A feature adds what is its own:
//     const PortraitPart ENTRY{AddFishing};
struct PortraitPart {
    void (*add)(const Session& session, Message& portrait);
    Entered<PortraitPart> entered{this};
};
