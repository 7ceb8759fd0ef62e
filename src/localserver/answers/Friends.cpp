// Who is whose friend, who has asked to be, and where friends are.
#include "localserver/answers/Friends.h"

#include <algorithm>

#include "localserver/Allowance.h"
#include "localserver/Happenings.h"
#include "localserver/Portrait.h"
#include "localserver/RequestTable.h"
#include "localserver/Server.h"
#include "localserver/answers/Deeds.h"
#include "localserver/answers/Staff.h"
#include "model/bson/SimpleBSON.h"
#include "model/config/Limits.h"
#include "model/requests/FriendNews.h"
#include "model/requests/Message.h"
#include "model/requests/NetStrings.h"

namespace {
using Ids = std::vector<std::string>;
bool Has(const Ids& ids, const std::string& id) { return std::ranges::find(ids, id) != ids.end(); }

// The friends of one player, and those who wait for an answer.
class Circle {
public:
    Circle(Server& server, const std::string& playerId) : document(server.Document("friends", playerId)) {}

    Ids Friends() const { return Read("friends"); }
    Ids Requests() const { return Read("requests"); }
    bool IsFull() const { return Friends().size() >= std::size_t(ConfigData::maxFriends); }
    bool HasRoomForRequest() const { return Requests().size() < std::size_t(ConfigData::maxFriendRequests); }

    void AddRequest(const std::string& id) { Write("requests", Requests(), id, true); }
    void EndRequest(const std::string& id) { Write("requests", Requests(), id, false); }
    void AddFriend(const std::string& id) {
        EndRequest(id);
        Write("friends", Friends(), id, true);
    }
    // For quests and achievements: a friend who is removed and added again doesn't count twice.
    Ids Counted() const { return Read("counted"); }
    int CountNew() {
        Ids counted = Counted();
        const std::size_t before = counted.size();
        for (const std::string& id : Friends())
            if (!Has(counted, id)) counted.push_back(id);
        if (counted.size() > before) Set("counted", counted);
        return int(counted.size() - before);
    }
    void RemoveFriend(const std::string& id) { Write("friends", Friends(), id, false); }

private:
    Ids Read(const char* key) const {
        const BSONValue* ids = document.content.Find(key);
        return ids ? ids->stringListValue() : Ids();
    }
    void Write(const char* key, Ids ids, const std::string& id, bool isThere) {
        std::erase(ids, id);
        if (isThere) ids.push_back(id);
        Set(key, ids);
    }
    void Set(const char* key, const Ids& ids) {
        document.content.Set(key, ids);
        document.isChanged = true;
    }
    KeptDocument& document;
};

void CountNewFriends(Session& session) {
    const int count = Circle(session.server, session.account->id).CountNew();
    if (count > 0) CountDeed(session, {ExtraArgsType::Add_Friend, count});
}
// Others may have agreed while the player was away.
const Happenings ENTRY{.arrived = CountNewFriends};

// Both players of a request. The other one must exist, as the id comes from the client.
struct Pair {
    std::string myId, otherId;
    Circle mine, others;

    Pair(Session& session, const BSONObject& request)
        : myId(session.account->id),
          otherId(KnownIn(session, request)),
          mine(session.server, myId),
          others(session.server, otherId) {}

    void BecomeFriends(Session& session) {
        mine.AddFriend(otherId);
        others.AddFriend(myId);
        CountNewFriends(session);
        if (Session* other = session.server.FindSession(otherId)) CountNewFriends(*other);
    }

private:
    static std::string KnownIn(const Session& session, const BSONObject& request) {
        const std::string id = request["U"].stringValue();
        if (id == session.account->id || !session.server.FindAccount(id))
            throw BSONError("there is no such other player");
        return id;
    }
};

void Tell(const Server& server, const std::string& playerId, const char* news, const std::string& about) {
    if (Session* other = server.FindSession(playerId)) other->Send(Message(news).Add("U", about));
}

struct Asked {
    Allowance again{5, 3600};  // requests an hour to a player who keeps refusing
};

void AnswerRequest(Session& session, const BSONObject& request) {
    using enum FriendRequestAnswer::Result;
    Pair pair(session, request);
    const auto answer = [&](auto result) { session.Send(Message(FriendRequestAnswer{result})); };
    if (Has(pair.mine.Friends(), pair.otherId)) return answer(AlreadyFriends);
    if (Has(pair.others.Requests(), pair.myId)) return answer(AlreadyRequested);
    if (pair.mine.IsFull()) return answer(FullSelf);
    if (pair.others.IsFull()) return answer(FullOther);
    if (Has(pair.mine.Requests(), pair.otherId)) {
        pair.BecomeFriends(session);
        Tell(session.server, pair.otherId, "FriendConfirmed", pair.myId);
        return answer(CounterRequest);
    }
    if (!pair.others.HasRoomForRequest()) return answer(RequestsFullOther);
    if (!session.server.Of<Asked>().again.Use(pair.myId + pair.otherId)) return answer(AlreadyRequested);
    pair.others.AddRequest(pair.myId);
    Tell(session.server, pair.otherId, "FrRq", pair.myId);
    answer(Success);
}

void AnswerConfirmation(Session& session, const BSONObject& request) {
    using enum FriendConfirmAnswer::Result;
    Pair pair(session, request);
    const auto answer = [&](auto result) { session.Send(Message(FriendConfirmAnswer{result})); };
    if (!Has(pair.mine.Requests(), pair.otherId)) return answer(RequestNotFound);
    if (pair.mine.IsFull()) return answer(FullSelf);
    if (pair.others.IsFull()) return answer(FullOther);
    pair.BecomeFriends(session);
    Tell(session.server, pair.otherId, "FriendConfirmed", pair.myId);
    answer(Success);
}

void AnswerRefusal(Session& session, const BSONObject& request) {
    Pair pair(session, request);
    const bool hadAsked = Has(pair.mine.Requests(), pair.otherId);
    pair.mine.EndRequest(pair.otherId);
    session.Send(Message("CFR").Add(NetStrings::Success, hadAsked));
}

// --- The list

// What everybody may know about a player. The rest is as for a new one.
ByteArray LookOf(const PlayerData& player) {
    const PlayerData look(SimpleBSON::Dump(player.GetAsBSON()).value(), true);
    return SimpleBSON::Dump(look.GetAsBSON()).value();
}

void AnswerWhere(Session& session, const BSONObject& request) {
    const std::string id = request["TuID"].stringValue();
    const auto account = session.server.FindAccount(id);
    std::string place = account ? PlaceOf(session.server, account->record, session.account->record) : "";
    if (place == NetStrings::LocationWatchAd)
        place = NetStrings::LocationShop;  // both are menus; staff's clients know this one
    session.Send(Message("QueryPlayerLocationByAdmin").Add(NetStrings::QueryLocationResult, place));
}

void AnswerList(Session& session, const BSONObject&) {
    const PlayerData& me = session.account->record;
    const Circle circle(session.server, me.playerId);
    Message list("GFLi");
    const auto add = [&](const Ids& ids, const char* idsKey, const char* namesKey, const std::string& recordKey) {
        Ids names, places;
        for (std::size_t i = 0; i < ids.size(); i++) {
            const auto account = session.server.FindReadableAccount(ids[i]);
            names.push_back(account ? account->name : "?");
            places.push_back(account ? PlaceOf(session.server, account->record, me) : NetStrings::LocationNone);
            if (account) list.Add(recordKey + std::to_string(i), LookOf(account->record));
        }
        list.Add(idsKey, ids).Add(namesKey, names);
        return places;
    };
    const Ids places = add(circle.Friends(), "fIDs", "Fr", "FPDs");
    add(circle.Requests(), "FRs", "FRNs", "FRPDs");
    session.Send(list.Add(NetStrings::FriendLocations, places));
}

// The other player's list is updated at once: they can no longer write to this one.
void AnswerFriendRemoval(Session& session, const BSONObject& request) {
    Pair pair(session, request);
    const bool wereFriends = Has(pair.mine.Friends(), pair.otherId);
    pair.mine.RemoveFriend(pair.otherId);
    pair.others.RemoveFriend(pair.myId);
    session.Send(Message("RemoveFriend").Add(NetStrings::Success, wereFriends));
    if (Session* other = session.server.FindSession(pair.otherId); other && wereFriends) AnswerList(*other, {});
}

// --- What friends may know

void AnswerPlace(Session& session, const BSONObject& request) {
    const std::string place = request[NetStrings::LocationStatus].stringValue();
    constexpr std::string_view menus[] = {NetStrings::LocationMenu, NetStrings::LocationShop,
                                          NetStrings::LocationWatchAd};
    session.menu = std::ranges::count(menus, place) > 0 ? place : "";
}
template <auto field>
void Keep(Session& session, const BSONValue& value) {
    session.account->record.*field = value.boolValue();
    session.account->isChanged = true;
}

const RequestTable ENTRY{{"Af", AnswerRequest},
                         {"ConfirmFriendRequest", AnswerConfirmation},
                         {"CFR", AnswerRefusal},
                         {"RemoveFriend", AnswerFriendRemoval},
                         {"GFLi", AnswerList},
                         {"ULS", AnswerPlace},
                         {"SSO",
                          [](Session& session, const BSONObject& request) {
                              Keep<&PlayerData::showOnlineStatus>(session, request[NetStrings::ShowOnlineStatusState]);
                          }},
                         {"SSL", [](Session& session, const BSONObject& request) {
                              Keep<&PlayerData::showLocation>(session, request[NetStrings::ShowLocationState]);
                          }}};
const StaffRequest ENTRY{"QueryPlayerLocationByAdmin", AdminStatus::Moderator, AnswerWhere};
}  // namespace

std::string PlaceOf(const Server& server, const PlayerData& player, const PlayerData& asking) {
    const Session* session = server.FindSession(player.playerId);
    const bool isHidden = !player.showOnlineStatus || Portrait::IsHiding(player);
    if (!session || (isHidden && !asking.IsStaff())) return NetStrings::LocationNone;
    if (!session->menu.empty()) return session->menu;
    if (!session->room) return NetStrings::LocationMenu;
    return player.showLocation || asking.IsStaff() ? session->room->world.worldName : NetStrings::LocationUnknown;
}

bool AreFriends(Server& server, const std::string& playerId, const std::string& otherId) {
    return Has(Circle(server, playerId).Friends(), otherId);
}

bool CanMakeNewFriends(const Session& session) {
    const Ids counted = Circle(session.server, session.account->id).Counted();
    const auto isNew = [&](const Session* other) {
        return other->account != session.account && !Has(counted, other->account->id);
    };
    return std::ranges::any_of(session.server.WorldsWithPlayers(), [&](const std::string& world) {
        return std::ranges::any_of(session.server.FindRoom(world)->players, isNew);
    });
}
