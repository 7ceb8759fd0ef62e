// Requests of clans.
#pragma once
#include <string>

enum class ClanFaction : std::int32_t;
enum class ClanMemberRank : std::int32_t;

namespace OutgoingMessages {
// --- Founding and ending one
void SendClanNameAvailabilityMessage(const std::string& clanName);
void SendClanTagAvailabilityMessage(const std::string& clanTag);
void SendCreateClanMessage(const std::string& clanName, const std::string& clanTag, ClanFaction clanFaction,
                           const std::string& clanInfo);
void SendTerminateClanMessage();

// --- Members. A change of rank contains the previous one.
void SendClanMemberInvite(const std::string& playerID);
void SendClanInviteAccepted(int clanID);
void SendClanInviteDeclined(int clanID);
void SendClanLeaveRequest();
void SendClanMemberKick(const std::string& playerID);
void SendClanMemberPromote(const std::string& playerID, ClanMemberRank oldRank);
void SendClanMemberDemote(const std::string& playerID, ClanMemberRank oldRank);

// --- What the clan's screens show
void SendRequestClanMemberInfo(int clanID, const std::string& memberID);
void SendRequestMyClanDataMessage(int clanID);
void SendRequestMyClanMemberListMessage(int clanID);
void SendRequestMyClanDataAndMemberListMessage(int clanID);

// --- What members do for it
void SendClanInfoEdit(int clanID, const std::string& clanInfo);
void SendClanGemDonation(int clanID, int amount);
void SendRequestClanLevelUp(int clanID);
void SendRequestClanMemberLevelUp(int clanID);  // of the local player
}  // namespace OutgoingMessages
