// Founding and ending clans, their members and ranks. The server checks every right again.
#include <algorithm>

#include "localserver/Allowance.h"
#include "localserver/Happenings.h"
#include "localserver/Names.h"
#include "localserver/RequestTable.h"
#include "localserver/Sources.h"
#include "localserver/answers/Clans.h"
#include "localserver/answers/Notices.h"
#include "model/bson/SimpleBSON.h"
#include "model/config/Economy.h"
#include "model/config/Limits.h"
#include "model/config/rules/Clans.h"
#include "model/config/rules/PlayerRules.h"
#include "model/config/text/NameValidity.h"
#include "model/data/PetConfigData.h"
#include "model/items/Locks.h"
#include "model/items/Pets.h"
#include "model/requests/ChatNews.h"
#include "model/requests/ClanNews.h"
#include "model/requests/Message.h"
#include "model/transport/BrindleTime.h"
#include "model/world/ClanFounding.h"

using enum BlockType;

namespace {
struct Refused {
    std::string reason;  // the key of a text
};

bool MayLead(const PlayerData& player) {
    constexpr int least = ConfigData::clanLeaderXPLevelLimit;
    return ConfigData::HasReachedLevel(player, least);
}

// --- Names and tags: no two clans may have ones that look alike

template <auto Clan::*field>
bool IsFree(Server& server, const std::string& text) {
    return std::ranges::none_of(Clan::All(server),
                                [&](const Clan& each) { return Names::LookAlike(each.*field, text); });
}
bool IsNameFree(Server& server, const std::string& name) {
    return ClanValidator::ValidateClanName(name) == NameValidity::Ok && !Names::CouldPassForStaff(name) &&
           IsFree<&Clan::name>(server, name);
}
// Tags are shown next to names, so nobody can use one like "MOD!" to pass for staff.
bool IsTagFree(Server& server, const std::string& tag) {
    std::string letters = tag;
    std::erase_if(letters, [](unsigned char letter) { return letter < 128 && !std::isalnum(letter); });
    return ClanValidator::ValidateClanTag(tag) == NameValidity::Ok && !Names::CouldPassForStaff(letters) &&
           IsFree<&Clan::tag>(server, tag);
}
void AnswerName(Session& session, const BSONObject& request) {
    session.Send(Message("CnA").Add(NetStrings::Success,
                                    IsNameFree(session.server, request[NetStrings::clanName].stringValue())));
}
void AnswerTag(Session& session, const BSONObject& request) {
    session.Send(
        Message("CtA").Add(NetStrings::Success, IsTagFree(session.server, request[NetStrings::clanTag].stringValue())));
}

// --- Founding and ending. The world's lock becomes the clan's, and a plain one again.

bool OwnsClanWorld(const Session& session) {
    if (!session.isInside) return false;
    const auto& owned = session.room->world.lockWorldDataHelper;
    return owned && owned->blockType == LockClan && owned->playerWhoOwnsLockId == session.account->id;
}

void GiveWorldTo(Session& leader, std::int32_t clanId, BlockType lock) {
    Room& room = *leader.room;
    World& world = room.world;
    world.clanID = clanId;
    room.Tell(Message("SetWorldClanID").Add(NetStrings::clanID, clanId));
    world.currentWorldTag = clanId ? WorldTag::Clan : WorldTag::None;
    room.Tell(Message("SetWorldTag").Add("TagToSet", world.currentWorldTag));
    const auto old = world.lockWorldDataHelper;
    const Vector2i p = world.GetWorldItemDataMapPoint(old->itemId).value();
    world.SetBlock(None, p);
    world.SetBlock(lock, p, LayerType::Block, {leader.account->id, leader.account->name});
    world.lockWorldDataHelper->playersWhoHaveAccessToLock = old->playersWhoHaveAccessToLock;
    world.lockWorldDataHelper->playersWhoHaveMinorAccessToLock = old->playersWhoHaveMinorAccessToLock;
    room.Tell(Message("SB").Add(p).Add("BlockType", lock));
    room.TellItem(p);
}

Clan Found(Session& session, const BSONObject& request) {
    Account& founder = *session.account;
    const std::string name = request[NetStrings::clanName].stringValue(),
                      tag = request[NetStrings::clanTag].stringValue();
    const auto faction = ClanFaction(request[NetStrings::clanFaction].int32Value());
    std::string info = request[NetStrings::clanInfo].stringValue();
    if (!session.isInside) throw Refused{"REFUSED_NO_OWN_WORLD"};
    switch (ReasonAgainstFounding(session.room->world, founder.record)) {
        using enum FoundingObstacle;
        case None: break;
        case AlreadyInClan: throw Refused{"ALREADY_IN_CLAN"};
        case OthersWorld:
        case NoWorldLock: throw Refused{"REFUSED_NO_OWN_WORLD"};
        case LevelTooLow: throw Refused{"LEVEL_TOO_LOW"};
    }
    if (!IsNameFree(session.server, name) || !IsTagFree(session.server, tag)) throw Refused{"REFUSED_NAME"};
    if (faction != ClanFaction::Light && faction != ClanFaction::Dark) throw Refused{"ERROR_OCCURRED"};
    if (ClanValidator::ValidateClanInfo(info) != NameValidity::Ok) throw Refused{"INPUT_VALIDITY_INVALID"};
    if (founder.record.UseGemsIfPossible(ConfigData::clanFoundingPrice) != UseResult::Success)
        throw Refused{"NOT_ENOUGH_GEMS"};

    Clan clan = Clan::Found(session.server);
    clan.name = name;
    clan.tag = tag;
    clan.info = info;
    clan.faction = faction;
    clan.world = session.room->world.worldName;
    clan.xp = session.server.Newcomers().clanXP;
    clan.Enter(founder, ClanMemberRank::Leader);
    clan.Keep(session.server);
    return clan;
}

const Source ENTRY{[] { return Yields{{{LockWorld}, {LockClan, ClanTotem, ClanQuestBot}}}; }};

void Give(Session& session, BlockType type) {
    const InventoryKey key(type);
    session.account->Add(key, 1);
    const BSONObject gift = Message("").Add("ik", InventoryKey::InventoryKeyToInt(key)).Add("amount", 1);
    session.Send(Message("AG").Add(NetStrings::adminAddItem, SimpleBSON::Dump(gift).value()));
}

void AnswerFounding(Session& session, const BSONObject& request) {
    Message answer("CreateClan");
    try {
        const Clan clan = Found(session, request);
        session.Send(answer.Add(NetStrings::Success, true).Add(NetStrings::clanID, clan.id));
        GiveWorldTo(session, clan.id, LockClan);
        clan.TellStanding(session.server, *session.account);
        Give(session, ClanTotem);
        Give(session, ClanQuestBot);
        ClanChat::Tell(session, clan, *session.account, ClanEvent::ClanCreated,
                       {"CLAN_NEWS_CREATED", session.account->name, clan.name});
    } catch (const Refused& refused) {
        session.Send(answer.Add(NetStrings::Success, false).Add(NetStrings::ErrorReason, refused.reason));
    }
}

void AnswerEnding(Session& session, const BSONObject&) {
    Message answer("TerminateClan");
    try {
        Clan clan = Clan::Of(session);
        if (session.account->record.clanMemberRank != ClanMemberRank::Leader) throw Refused{"NO_RIGHTS"};
        if (!OwnsClanWorld(session)) throw Refused{"REFUSED_NOT_IN_CLAN_WORLD"};
        const World& world = session.room->world;
        if (clan.members.size() > 1 || world.DoesWorldHaveClanTotems() || world.DoesWorldHaveClanQuestBots())
            throw Refused{"REFUSED_CLAN_NOT_EMPTY"};
        clan.Leave(*session.account);
        clan.End(session.server);
        session.Send(answer.Add(NetStrings::Success, true));
        GiveWorldTo(session, 0, LockWorld);
        clan.TellStanding(session.server, *session.account);
    } catch (const Refused& refused) {
        session.Send(answer.Add(NetStrings::Success, false).Add(NetStrings::ErrorReason, refused.reason));
    }
}

// --- Invitations

struct Asked {
    Allowance again{5, 3600};  // invitations an hour from a clan to a player who keeps declining
};

// A player can be asked again after a minute: after a new login they know nothing of the first invitation.
bool Invite(Server& server, Clan& clan, const std::string& id) {
    constexpr std::int64_t pause = TimeSpan::ticksPerDay / 24 / 60;
    const std::int64_t now = BrindleTime::Get().ticks;
    const auto found = std::ranges::find(clan.invited, id) - clan.invited.begin();
    if (found == std::ssize(clan.invited)) {
        clan.invited.push_back(id);
        clan.invitedAt.push_back(0);
    }
    if (clan.invitedAt[std::size_t(found)] > now - pause) return false;
    if (!server.Of<Asked>().again.Use(std::to_string(clan.id) + " " + id)) return false;
    clan.invitedAt[std::size_t(found)] = now;
    clan.Keep(server);
    return true;
}
bool EndInvitation(Clan& clan, const std::string& id) {
    const auto found = std::ranges::find(clan.invited, id) - clan.invited.begin();
    if (found == std::ssize(clan.invited)) return false;
    clan.invited.erase(clan.invited.begin() + found);
    clan.invitedAt.erase(clan.invitedAt.begin() + found);
    return true;
}

void AnswerInvitation(Session& session, const BSONObject& request) {
    using enum ClanInviteAnswer::Result;
    const auto answer = [&](auto result) { session.Send(Message(ClanInviteAnswer{result})); };
    const std::string id = request["TuID"].stringValue();
    Clan clan = Clan::Of(session);
    Session* other = session.server.FindSession(id);
    if (!ConfigData::IsInviteAllowedForClanMemberRank(session.account->record.clanMemberRank)) return answer(NoRights);
    if (!other || !session.isInside || other->room != session.room) return answer(NotInTheSameWorld);
    if (other->account->record.IsInClan()) return answer(AlreadyInClan);
    if (clan.IsFull())
        return session.Send(Message(ClanInviteAnswer{Unknown}).Add(NetStrings::ErrorReason, "CLAN_FULL"));
    if (!Invite(session.server, clan, id)) return answer(AlreadyRequested);
    other->Send(Message("CMInv")
                    .Add(NetStrings::clanID, clan.id)
                    .Add(NetStrings::clanName, clan.name)
                    .Add(NetStrings::clanTag, clan.tag)
                    .Add(NetStrings::clanLevel, clan.level)
                    .Add(NetStrings::clanMemberCount, std::int32_t(clan.members.size())));
    answer(Success);
}

void AnswerJoining(Session& session, const BSONObject& request) {
    using enum ClanJoinAnswer::Result;
    const auto refuse = [&](auto result) { session.Send(Message(ClanJoinAnswer{result})); };
    Account& account = *session.account;
    std::optional<Clan> clan = Clan::Find(session.server, request[NetStrings::clanID].int32Value());
    if (account.record.IsInClan()) return refuse(AlreadyInClan);
    if (!clan || std::ranges::find(clan->invited, account.id) == clan->invited.end()) return refuse(NotInvited);
    if (clan->IsFull()) return refuse(ClanFull);
    EndInvitation(*clan, account.id);
    clan->Enter(account, ClanMemberRank::Rookie);
    clan->Keep(session.server);
    session.Send(Message(ClanJoinAnswer{Success})
                     .Add(NetStrings::clanID, clan->id)
                     .Add(NetStrings::clanTag, clan->tag)
                     .Add(NetStrings::clanName, clan->name)
                     .Add(NetStrings::clanMemberRank, ClanMemberRank::Rookie)
                     .Add(NetStrings::clanFaction, clan->faction)
                     .Add(NetStrings::clanLevel, clan->level));
    clan->TellStanding(session.server, account);
    ClanChat::Tell(session, *clan, account, ClanEvent::PlayerJoined, {"CLAN_NEWS_JOINED", account.name});
}

void AnswerDeclining(Session& session, const BSONObject& request) {
    std::optional<Clan> clan = Clan::Find(session.server, request[NetStrings::clanID].int32Value());
    if (clan && EndInvitation(*clan, session.account->id)) clan->Keep(session.server);
}

// Only its owner can take up a pet, so the pets of members who leave go to the owner of the clan's world.
void GoWithoutPets(Server& server, const Clan& clan, const std::string& playerId) {
    Room& home = server.OpenRoom(clan.world, BasicWorldBiome::Forest);
    for (const Vector2i p : home.world.GetMapPointsOfBlockTypes(PetConfigData::petBlocks)) {
        IPet* pet = As<IPet>(home.world.GetWorldItemData(p));
        if (!pet || pet->ownerPlayerID != playerId) continue;
        pet->ownerPlayerID = home.world.lockWorldDataHelper->playerWhoOwnsLockId;
        home.Tell(Message("PDeU").Add(p).Add(*pet));
    }
}

void AnswerLeaving(Session& session, const BSONObject&) {
    Clan clan = Clan::Of(session);
    const bool mayLeave = session.account->record.clanMemberRank != ClanMemberRank::Leader;
    if (mayLeave) {
        clan.Leave(*session.account);
        clan.Keep(session.server);
        GoWithoutPets(session.server, clan, session.account->id);
    }
    session.Send(Message("ClanLeave").Add(NetStrings::Success, mayLeave));
    if (!mayLeave) return;
    clan.TellStanding(session.server, *session.account);
    ClanChat::Tell(session, clan, *session.account, ClanEvent::PlayerLeft, {"CLAN_NEWS_LEFT", session.account->name});
}

// --- Ranks

// Another member of the same clan.
Account& Other(Session& session, const Clan& clan, const BSONObject& request) {
    const std::string id = request["TuID"].stringValue();
    const auto account = session.server.FindAccount(id);
    if (!account || account == session.account || account->record.clanId != clan.id)
        throw Refused{"NOT_IN_CLAN_ANY_MORE"};
    return *account;
}

void Dismiss(Session& session, Clan& clan, Account& other, const BSONObject&) {
    if (!ConfigData::IsKickAllowedForClanMemberRank(session.account->record.clanMemberRank,
                                                    other.record.clanMemberRank))
        throw Refused{"NO_RIGHTS"};
    clan.Leave(other);
    clan.Keep(session.server);
    GoWithoutPets(session.server, clan, other.id);
    ClanChat::Tell(session, clan, other, ClanEvent::PlayerKicked,
                   {"CLAN_NEWS_KICKED", session.account->name, other.name});
    Notices::Tell(session.server, other.id,
                  fmt::format("{};{};{}", int(OfflineMessageType::KickedFromClan), clan.name, session.account->name));
}

// The lock of the clan's world goes to the new leader.
void HandOver(Room& clansWorld, Account& leader, Account& heir) {
    if (ILockWorld* lock = clansWorld.world.lockWorldDataHelper.get(); lock && lock->blockType == LockClan) {
        lock->playerWhoOwnsLockId = heir.id;
        lock->playerWhoOwnsLockName = heir.name;
        clansWorld.TellItem(clansWorld.world.GetWorldItemDataMapPoint(lock->itemId).value());
    }
    leader.record.clanMemberRank = ClanMemberRank::CoLeader;
    heir.record.clanMemberRank = ClanMemberRank::Leader;
    leader.isChanged = heir.isChanged = true;
}
void HandOver(Session& session, Account& heir) {
    const Session* other = session.server.FindSession(heir.id);
    if (!OwnsClanWorld(session) || !other || other->room != session.room)
        throw Refused{"REFUSED_NOT_BOTH_IN_CLAN_WORLD"};
    HandOver(*session.room, *session.account, heir);
}

// If a clan's leader stays away, the highest in rank of the active members who may lead takes over.
void ReplaceAbsentLeader(Session& session) {
    constexpr int longestAbsence = 90;  // days
    if (!session.account->record.IsInClan()) return;
    Server& server = session.server;
    const Clan clan = Clan::Of(session);
    struct LastLook {
        std::map<std::int32_t, DateTime> days;  // of the last check, by clan: there may be many members
    };
    const DateTime now = BrindleTime::Get();
    if (std::exchange(server.Of<LastLook>().days[clan.id], now.Date()) == now.Date()) return;

    const auto isHere = [&](const Account& member) {
        return member.lastDay > now.AddDays(-longestAbsence) || server.FindSession(member.id);
    };
    std::shared_ptr<Account> leader, heir;
    for (const std::string& id : clan.members) {
        const auto member = server.FindReadableAccount(id);
        if (!member) continue;
        const ClanMemberRank rank = member->record.clanMemberRank;
        if (rank == ClanMemberRank::Leader)
            leader = member;
        else if (isHere(*member) && MayLead(member->record) && (!heir || rank > heir->record.clanMemberRank))
            heir = member;
    }
    if (!leader || !heir || isHere(*leader)) return;
    HandOver(server.OpenRoom(clan.world, BasicWorldBiome::Forest), *leader, *heir);
    const auto notify = [&](const Account& whom, OfflineMessageType news, const Account& other) {
        clan.TellStanding(server, whom);
        Notices::Tell(server, whom.id, fmt::format("{};{};{}", int(news), clan.name, other.name));
    };
    notify(*leader, OfflineMessageType::InactiveLeaderDemote, *heir);
    notify(*heir, OfflineMessageType::InactiveLeaderPromote, *leader);
    ClanChat::Tell(session, clan, *heir, ClanEvent::LeaderAutoChange, {"CLAN_NEWS_LEADER", leader->name, heir->name});
}
const Happenings ENTRY{.arrived = ReplaceAbsentLeader};

template <int step>
void ChangeRank(Session& session, Clan& clan, Account& other, const BSONObject& request) {
    using enum ClanMemberRank;
    const ClanMemberRank mine = session.account->record.clanMemberRank, before = other.record.clanMemberRank,
                         after = ClanMemberRank(int(before) + step);
    if (before != ClanMemberRank(request[NetStrings::clanMemberRank].int32Value()))
        throw Refused{"REFUSED_RANK_CHANGED"};
    const bool isAllowed = step > 0 ? ConfigData::IsPromoteAllowedForClanMemberRank(mine, before)
                                    : ConfigData::IsDemoteAllowedForClanMemberRank(mine, before);
    if (!isAllowed || (mine != Leader && after >= Leader)) throw Refused{"NO_RIGHTS"};
    if (step > 0 && after >= CoLeader && !MayLead(other.record)) throw Refused{"REFUSED_THEIR_LEVEL"};
    if (after == Leader) HandOver(session, other);
    other.record.clanMemberRank = after;
    other.isChanged = true;
    if (after == Leader) clan.TellStanding(session.server, *session.account);
    ClanChat::Tell(session, clan, other, step > 0 ? ClanEvent::PlayerPromoted : ClanEvent::PlayerDemoted,
                   {step > 0 ? "CLAN_NEWS_PROMOTED" : "CLAN_NEWS_DEMOTED", session.account->name, other.name,
                    std::to_string(int(after))});
}

template <auto change>
void AnswerChange(Session& session, const BSONObject& request) {
    Message answer(request["ID"].stringValue());
    try {
        Clan clan = Clan::Of(session);
        Account& other = Other(session, clan, request);
        change(session, clan, other, request);
        session.Send(answer.Add(NetStrings::Success, true).Add("TuID", other.id));
        clan.TellStanding(session.server, other);
    } catch (const Refused& refused) {
        session.Send(answer.Add(NetStrings::Success, false).Add(NetStrings::ErrorReason, refused.reason));
    }
}

const RequestTable ENTRY{{"CnA", AnswerName},
                         {"CtA", AnswerTag},
                         {"CreateClan", AnswerFounding},
                         {"TerminateClan", AnswerEnding},
                         {"CMInv", AnswerInvitation},
                         {"ClanJoin", AnswerJoining},
                         {"CDec", AnswerDeclining},
                         {"ClanLeave", AnswerLeaving},
                         {"CMKick", AnswerChange<Dismiss>},
                         {"CPmt", AnswerChange<ChangeRank<1>>},
                         {"CDmt", AnswerChange<ChangeRank<-1>>}};
}  // namespace
