// A clan as the server keeps it. What concerns only one member, such as the rank, is in that player's own record.
#pragma once
#include <optional>
#include <string>
#include <vector>

#include "localserver/Server.h"

class BSONFields;
enum class ClanEvent : std::int32_t;

struct Clan {
    std::int32_t id = 0;
    std::string name, tag, info, world;
    ClanFaction faction{};
    std::int32_t level = 1, xp = 0, gems = 0;  // the last two since reaching that level
    std::vector<std::string> members;          // their ids
    std::vector<std::string> invited;
    std::vector<std::int64_t> invitedAt;  // in ticks

    static std::vector<Clan> All(Server& server);
    static std::optional<Clan> Find(Server& server, std::int32_t id);  // nothing if it has ended
    static Clan Of(Server& server, const PlayerData& member);          // throws if the player is in none
    static Clan Of(const Session& session);
    static Clan Found(Server& server);  // a new one, with a number of its own
    void Keep(Server& server) const;
    void End(Server& server) const;

    bool IsFull() const;
    void Enter(Account& account, ClanMemberRank rank);
    void Leave(Account& account);

    void SendToMembers(const Server& server, const BSONObject& message) const;
    // Tells the clan, and everybody in the player's world, about a new rank or clan.
    void TellStanding(Server& server, const Account& account) const;

    // Called after the player has earned experience. `totalBefore` is what the clan had got from them until then.
    static void TakeShare(Session& session, std::int32_t totalBefore);

    void Fields(BSONFields& fields);
};

namespace ClanChat {
// Posts an event in the clan's chat, in each reader's language: the keys of the texts begin with "CLAN_NEWS_".
void Tell(Session& by, const Clan& clan, const Account& about, ClanEvent event, std::vector<std::string> words);
BSONObject HistoryFor(Server& server, const PlayerData& player);  // empty if the player is in no clan
}  // namespace ClanChat
