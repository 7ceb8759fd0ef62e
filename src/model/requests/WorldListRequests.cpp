#include "model/requests/WorldListRequests.h"

#include "model/requests/Message.h"

namespace {
void QueuePage(const char* id, int pageNumber) { Message(id).Add(NetStrings::IndexKey, pageNumber).Queue(); }
}  // namespace

void OutgoingMessages::MenuRecentWorlds() { Message("GRW").Queue(); }
void OutgoingMessages::MenuFavoriteWorlds() { Message("GFW").Queue(); }
void OutgoingMessages::MenuActiveWorlds() { Message("GAW").Queue(); }
void OutgoingMessages::RequestTopList(TopListType topListType, WorldTag tagFilter) {
    Message("GTL").Add("GTLT", topListType).Add("TlTf", tagFilter).Queue();
}
void OutgoingMessages::SendGetWorldOfTheWeeks(WorldTag tagFilter) { Message("GWotW").Add("TlTf", tagFilter).Queue(); }
void OutgoingMessages::SendGetWorldLockedWorlds(int pageNumber) { QueuePage("GWLW", pageNumber); }
void OutgoingMessages::SendGetFavoriteHologramWorlds(int pageNumber) { QueuePage("GFHW", pageNumber); }
void OutgoingMessages::SendGetWotwHologramWorlds(int pageNumber) { QueuePage("GWoHW", pageNumber); }

void OutgoingMessages::SendWorldRating(int rating) { Message("GRtW").Add("WRt", rating).Queue(); }
void OutgoingMessages::SendUpdateWorldRatingStatus() { Message("UWRs").Queue(); }
void OutgoingMessages::SendNewWorldTagMessage(WorldTag newTag) {
    Message("SetWorldTag").Add("TagToSet", newTag).Queue();
}
