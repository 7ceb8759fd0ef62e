#include "model/requests/ContestRequests.h"

#include "model/requests/Message.h"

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
