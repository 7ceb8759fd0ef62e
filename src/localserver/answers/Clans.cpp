#include "localserver/answers/Clans.h"

#include <algorithm>
#include <set>
#include <sodium.h>

#include "localserver/Portrait.h"
#include "localserver/RequestTable.h"
#include "localserver/answers/Speech.h"
#include "model/bson/BSONFields.h"
#include "model/bson/SimpleBSON.h"
#include "model/config/TimeStamps.h"
#include "model/config/rules/Clans.h"
#include "model/requests/ChatNews.h"
#include "model/requests/Message.h"
#include "model/transport/BrindleTime.h"

namespace {
constexpr const char *kind = "clans", *list = "all";  // the document that lists all clans

std::vector<std::int32_t> AllIds(Server& server) {
    const BSONValue* ids = server.Document(kind, list).content.Find("ids");
    return ids ? ids->int32ListValue() : std::vector<std::int32_t>();
}
void KeepIds(Server& server, const std::vector<std::int32_t>& ids) {
    KeptDocument& all = server.Document(kind, list);
    all.content.Set("ids", ids);
    all.isChanged = true;
}
Clan Read(Server& server, std::int32_t id) {
    Clan clan;
    BSONFields fields = BSONFields::Reading(server.Document(kind, std::to_string(id)).content);
    clan.Fields(fields);
    clan.id = id;
    return clan;
}
}  // namespace

void Clan::Fields(BSONFields& fields) {
    fields("name", name)("tag", tag)("info", info)("world", world)("faction", faction)("level", level)("xp", xp)(
        "gems", gems)("members", members)("invited", invited)("invitedAt", invitedAt);
}

std::vector<Clan> Clan::All(Server& server) {
    std::vector<Clan> all;
    for (const std::int32_t id : AllIds(server)) try {
            all.push_back(Read(server, id));
        } catch (const std::exception&) {  // already logged; others can still be founded
        }
    return all;
}
std::optional<Clan> Clan::Find(Server& server, std::int32_t id) {
    return std::ranges::count(AllIds(server), id) > 0 ? std::optional(Read(server, id)) : std::nullopt;
}
Clan Clan::Of(Server& server, const PlayerData& member) {
    if (!member.IsInClan()) throw BSONError("the player is in no clan");
    return Read(server, member.clanId);
}
Clan Clan::Of(const Session& session) { return Of(session.server, session.account->record); }

Clan Clan::Found(Server& server) {
    KeptDocument& all = server.Document(kind, list);
    const BSONValue* last = all.content.Find("last");  // the numbers of ended ones aren't used again
    Clan clan;
    clan.id = last ? last->int32Value() + 1 : 1;
    while (server.FindDocument(kind, std::to_string(clan.id))) clan.id++;  // the disk may bring back an older list
    all.content.Set("last", clan.id);
    all.isChanged = true;
    return clan;
}
void Clan::End(Server& server) const {
    std::vector<std::int32_t> ids = AllIds(server);
    std::erase(ids, id);
    KeepIds(server, ids);
}
void Clan::Keep(Server& server) const {
    std::vector<std::int32_t> ids = AllIds(server);
    if (std::ranges::count(ids, id) == 0) {
        ids.push_back(id);
        KeepIds(server, ids);
    }
    KeptDocument& document = server.Document(kind, std::to_string(id));
    Clan written = *this;
    BSONFields fields = BSONFields::Writing(document.content);
    written.Fields(fields);
    document.isChanged = true;
}

// --- Members

bool Clan::IsFull() const { return std::ssize(members) >= ConfigData::GetMaxClanMembers(level); }

void Clan::Enter(Account& account, ClanMemberRank rank) {
    PlayerData& record = account.record;
    record.SetClanID(id);
    record.ClanJoined();
    record.clanMemberRank = rank;
    record.clanFaction = faction;
    record.clanName = name;
    record.clanTag = tag;
    record.currentClanLevel = level;
    members.push_back(record.playerId);
    account.isChanged = true;
}
void Clan::Leave(Account& account) {
    account.record.SetClanID(0);
    std::erase(members, account.id);
    account.isChanged = true;
}

void Clan::SendToMembers(const Server& server, const BSONObject& message) const {
    for (const std::string& member : members)
        if (Session* session = server.FindSession(member)) session->Send(message);
}

void Clan::TellStanding(Server& server, const Account& account) const {
    const PlayerData& record = account.record;
    Session* own = server.FindSession(record.playerId);
    std::set<Session*> listeners{own};
    for (const std::string& member : members) listeners.insert(server.FindSession(member));
    if (own && own->room && !Portrait::IsHiding(record)) {
        for (Session* other : own->room->players)
            if (other->isInside) listeners.insert(other);
    }
    listeners.erase(nullptr);
    const BSONObject news = Message("CPIU")
                                .Add("TuID", record.playerId)
                                .Add(NetStrings::clanID, record.clanId)
                                .Add(NetStrings::clanMemberRank, record.clanMemberRank)
                                .Add(NetStrings::clanFaction, record.clanFaction)
                                .Add(NetStrings::clanName, record.clanName)
                                .Add(NetStrings::clanTag, record.clanTag);
    for (Session* listener : listeners) listener->Send(news);
}

// Neither the clan nor the member's share grows beyond what the next level asks for.
void Clan::TakeShare(Session& session, std::int32_t totalBefore) {
    PlayerData& record = session.account->record;
    if (!record.IsInClan() || record.totalClanMemberXP == totalBefore) return;
    Clan clan = Of(session);
    const std::int32_t gained = record.totalClanMemberXP - totalBefore,
                       needed = ConfigData::GetClanXPRequirementForLevel(clan.level + 1);
    if (clan.xp >= needed) {
        record.totalClanMemberXP = totalBefore;
        return;
    }
    clan.xp += gained;
    clan.Keep(session.server);
}

// --- Its chat

namespace {
constexpr std::size_t mostLines = 30;

KeptDocument& Chat(Server& server, std::int32_t clanId) { return server.Document("clanchats", std::to_string(clanId)); }

// Lines are kept as clients read them at their login: the latest first.
void Keep(Server& server, std::int32_t clanId, const BSONObject& line) {
    const ByteArray bytes = SimpleBSON::Dump(line).value();
    std::string text(sodium_base64_ENCODED_LEN(bytes.size(), sodium_base64_VARIANT_ORIGINAL), '\0');
    sodium_bin2base64(text.data(), text.size(), bytes.data(), bytes.size(), sodium_base64_VARIANT_ORIGINAL);
    text.pop_back();  // the terminating null

    KeptDocument& chat = Chat(server, clanId);
    BSONObject lines;
    lines.Set("m0", ByteArray(text.begin(), text.end()));
    std::size_t count = 1;
    for (; count < mostLines; count++) {
        const BSONValue* earlier = chat.content.Find("m" + std::to_string(count - 1));
        if (!earlier) break;
        lines.Set("m" + std::to_string(count), *earlier);
    }
    lines.Set("c", std::int32_t(count));
    lines.Set("i", clanId);
    chat.content = lines;
    chat.isChanged = true;
}

void AnswerChatLine(Session& session, const BSONObject& request) {
    const Clan clan = Clan::Of(session);
    const std::string text = Speech::Of(session, request, NetStrings::message), &id = session.account->id;
    if (text.empty()) return;
    const ChatLine said{ChannelTypes::CLAN, session.account->name, id, std::to_string(clan.id), text,
                        BrindleTime::Get()};
    clan.SendToMembers(session.server, Message("CcM").Add("CmB", Message(said)));
    BSONObject line;
    line.Set("e", ConfigData::GetCurrentTimeStampSinceEpoch());
    line.Set("d", id);
    line.Set("n", session.account->name);
    line.Set("m", text);
    Keep(session.server, clan.id, line);
}
const RequestTable ENTRY{{"CcM", AnswerChatLine}};
}  // namespace

void ClanChat::Tell(Session& by, const Clan& clan, const Account& about, ClanEvent event,
                    std::vector<std::string> words) {
    by.account->requests.Spend(Limits::requestsOfAnEntrance);  // it fills the chat just as much
    BSONObject news;
    news.Set("i", clan.id);
    news.Set("e", ConfigData::GetCurrentTimeStampSinceEpoch());
    news.Set("evt", event);
    news.Set("m", words);
    news.Set("d", about.id);
    news.Set("n", about.name);
    clan.SendToMembers(by.server, Message("CcSM").Add("CmB", news));
    Keep(by.server, clan.id, news);
}

BSONObject ClanChat::HistoryFor(Server& server, const PlayerData& player) {
    return player.IsInClan() ? Chat(server, player.clanId).content : BSONObject();
}
