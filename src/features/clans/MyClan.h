// What the clan's screens share.
#pragma once
#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "base/Signal.h"
#include "base/Time.h"
#include "model/player/PlayerEnums.h"
#include "model/player/PlayerFaceData.h"

class BSONObject;
class Node;

struct ClanInviteData {
    int id = 0, members = 0, level = 0;
    std::string name, tag;
    bool operator==(const ClanInviteData&) const = default;
};

struct ClanMemberData {
    ClanMemberRank rank{};
    int level = 1;
    bool isOnline = false;
    std::string playerID, playerName;
    std::optional<PlayerFaceData> face;

    bool IsMe() const;
    // From the highest rank and level down; among equals the local player comes first.
    static bool ComesBefore(const ClanMemberData& a, const ClanMemberData& b);
    // Nothing when the message is faulty. Members without a rank or an id are left out.
    static std::vector<ClanMemberData> ParseRawValueArrayFromBSON(const BSONObject& message);
};

// The progress to the next level. Beyond the last one nothing is needed.
struct ClanGoal {
    int gathered = 0, needed = 0;
    bool IsReached() const { return gathered >= needed; }
    float Share() const { return IsReached() ? 1 : float(gathered) / float(needed); }
    std::string InWords() const;  // "1 200 / 5 000"
    // Fills the layout ClanBar; a tap on it shows the numbers.
    void ShowIn(Node& bar) const;
};

struct MyClan {
    std::string name, world, info;
    int xp = 0, gemProgress = 0;          // since the clan's last level
    std::vector<ClanMemberData> members;  // as the list shows them
    std::vector<ClanInviteData> invites;  // while the player has no clan
    DateTime lastClanListAutoUpdateTime;
    int pricePaid = 0;  // for a level that the server hasn't confirmed yet
    int joining = 0;    // the clan whose invitation was accepted last
    Signal<> changed;   // for screens

    static MyClan& Get();
    ClanGoal XPGoal() const;
    ClanGoal GemGoal() const;
    int MemberCount() const;  // including the player
    bool HasRoomForMembers() const;
    ClanMemberData* Find(const std::string& playerId);

    void SetClanInvite(const ClanInviteData& invite);  // replaces an earlier one from the same clan
    void RemovePendingClanInvite(int clanId);
    void Refresh();  // the badge and all screens
    static void AskForAll();
};

namespace ClanMember {
ClanGoal GoalOf(int memberLevel, int memberXP);
// The badge for a level that the player can buy hops until the player has looked.
bool IsReputationLevelNotificationRequired();
void MarkReputationLevelNotificationChecked();
void OnOwnMemberLevelUp();

void ShowActions(const ClanMemberData& member);  // what the player can do with another member
void AskToLeave();
void ChooseWhomToInvite();
void ShowStatistics(const ClanMemberData& member);
void ShowRankInfo(ClanMemberRank rank);
}  // namespace ClanMember

namespace CreateClan {
void Press(Node& button);  // in the clan's tab, by a player without a clan
bool CanPlayerCreateClanHere();
void EditInfo();
}  // namespace CreateClan

void ShowClanWait(const char* key);  // covers the screens until the server has answered
