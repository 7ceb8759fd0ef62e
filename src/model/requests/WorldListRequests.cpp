#include "model/requests/WorldListRequests.h"

#include "model/requests/Message.h"

namespace {
void QueuePage(const char* id, int pageNumber) { Message(id).Add(NetStrings::IndexKey, pageNumber).Queue(); }
void QueueAt(const char* id, Vector2i mapPoint) { Message(id).Add(mapPoint).Queue(); }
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

// ------------------------------------------------------------------------------------------------- special worlds

void OutgoingMessages::SendRequestActivateJetRaceGroupPortalMessage(Vector2i mapPoint) { QueueAt("JANGP", mapPoint); }
void OutgoingMessages::SendRequestActivateNetherGroupPortalMessage(Vector2i mapPoint) { QueueAt("ANGP", mapPoint); }
void OutgoingMessages::SendRequestNetherWorldExitMessage(Vector2i mapPoint) { QueueAt("NWE", mapPoint); }
void OutgoingMessages::SendRequestDeepNetherExitMessage(Vector2i mapPoint) { QueueAt("DNE", mapPoint); }
void OutgoingMessages::SendRequestGeneratedMineExitMessage(Vector2i mapPoint) { QueueAt("GMExit", mapPoint); }
void OutgoingMessages::SendJetRaceAwardGateHit(Vector2i mapPoint) { QueueAt("JRA", mapPoint); }
void OutgoingMessages::SendRequestJetRaceFinishedMessage(Vector2i mapPoint) { QueueAt("JRF", mapPoint); }

// ------------------------------------------------------------------------------------------------- outfit contest

void OutgoingMessages::SendBestSetEntryUpdateMessage(AnimationNames bodyExpression, AnimationNames faceExpression) {
    const std::vector<std::int32_t> both{int(bodyExpression), int(faceExpression)};
    Message("BSuE").Add(NetStrings::animationNames, both).Queue();
}
void OutgoingMessages::SendBestSetGetEntryPairMessage() { Message("BSe").Queue(); }
void OutgoingMessages::SendBestSetCastVoteMessage(const std::string& playerId) {
    Message("BCV").Add("TuID", playerId).Queue();
}
void OutgoingMessages::SendGetBestSpecificWinnerMessage(std::int64_t entryTicks) {
    Message("BSs").Add(NetStrings::Timestamp, entryTicks).Queue();
}
void OutgoingMessages::SendGetLatestBestSetWinnerMessage() { Message("BSW").Queue(); }
void OutgoingMessages::SendGetPersonalBestSetEndResultMessage() { Message("BSPe").Queue(); }
void OutgoingMessages::SendBestSetGetHallOfFamePageContentsMessage(int pageNumber) {
    Message("BSHoFC").Add("PageN", pageNumber).Queue();
}
