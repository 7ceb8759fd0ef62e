#include "model/requests/ClanRequests.h"

#include "model/requests/Message.h"

namespace {
void QueueClan(const char* id, int clanID) { Message(id).Add(NetStrings::clanID, clanID).Queue(); }
void QueueMember(const char* id, const std::string& playerID) { Message(id).Add("TuID", playerID).Queue(); }
}  // namespace

void OutgoingMessages::SendClanNameAvailabilityMessage(const std::string& clanName) {
    Message("CnA").Add(NetStrings::clanName, clanName).Queue();
}
void OutgoingMessages::SendClanTagAvailabilityMessage(const std::string& clanTag) {
    Message("CtA").Add(NetStrings::clanTag, clanTag).Queue();
}
void OutgoingMessages::SendCreateClanMessage(const std::string& clanName, const std::string& clanTag,
                                             ClanFaction clanFaction, const std::string& clanInfo) {
    Message("CreateClan")
        .Add(NetStrings::clanName, clanName)
        .Add(NetStrings::clanTag, clanTag)
        .Add(NetStrings::clanFaction, clanFaction)
        .Add(NetStrings::clanInfo, clanInfo)
        .Queue();
}
void OutgoingMessages::SendTerminateClanMessage() { Message("TerminateClan").Queue(); }

// --------------------------------------------------------------------------------------------------------- members

void OutgoingMessages::SendClanMemberInvite(const std::string& playerID) { QueueMember("CMInv", playerID); }
void OutgoingMessages::SendClanInviteAccepted(int clanID) { QueueClan("ClanJoin", clanID); }
void OutgoingMessages::SendClanInviteDeclined(int clanID) { QueueClan("CDec", clanID); }
void OutgoingMessages::SendClanLeaveRequest() { Message("ClanLeave").Queue(); }
void OutgoingMessages::SendClanMemberKick(const std::string& playerID) { QueueMember("CMKick", playerID); }
void OutgoingMessages::SendClanMemberPromote(const std::string& playerID, ClanMemberRank oldRank) {
    Message("CPmt").Add("TuID", playerID).Add(NetStrings::clanMemberRank, oldRank).Queue();
}
void OutgoingMessages::SendClanMemberDemote(const std::string& playerID, ClanMemberRank oldRank) {
    Message("CDmt").Add("TuID", playerID).Add(NetStrings::clanMemberRank, oldRank).Queue();
}

// --------------------------------------------------------------------------------------------------------- its data

void OutgoingMessages::SendRequestClanMemberInfo(int clanID, const std::string& memberID) {
    Message("CmIR").Add(NetStrings::clanID, clanID).Add("TuID", memberID).Queue();
}
void OutgoingMessages::SendRequestMyClanDataMessage(int clanID) { QueueClan("CMDR", clanID); }
void OutgoingMessages::SendRequestMyClanMemberListMessage(int clanID) { QueueClan("CML", clanID); }
void OutgoingMessages::SendRequestMyClanDataAndMemberListMessage(int clanID) { QueueClan("CMDM", clanID); }
void OutgoingMessages::SendClanInfoEdit(int clanID, const std::string& clanInfo) {
    Message("CIEdit").Add(NetStrings::clanID, clanID).Add(NetStrings::clanInfo, clanInfo).Queue();
}
void OutgoingMessages::SendClanGemDonation(int clanID, int amount) {
    Message("ClanGemDonate").Add(NetStrings::clanID, clanID).Add(NetStrings::GemAmount, amount).Queue();
}
void OutgoingMessages::SendRequestClanLevelUp(int clanID) { QueueClan("ClanLevelUp", clanID); }
void OutgoingMessages::SendRequestClanMemberLevelUp(int clanID) { QueueClan("ClanMLevelUp", clanID); }
