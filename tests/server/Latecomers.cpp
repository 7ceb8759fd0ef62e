#include "tests/server/Latecomers.h"

#include <regex>

#include "localserver/Portrait.h"
#include "model/bson/SimpleBSON.h"
#include "model/requests/Message.h"
#include "model/requests/NetStrings.h"
#include "tests/server/Changes.h"
#include "tests/support/Describe.h"

// The session's private list of waiting messages. GCC only lets the same source call the friend.
const std::vector<ByteArray>& BorrowedNews(const Session& session);
template <auto messages>
struct NewsLender {
    friend const std::vector<ByteArray>& BorrowedNews(const Session& session) { return session.*messages; }
};
template struct NewsLender<&Session::messages>;
std::vector<BSONObject> NewsFor(const Session& session) {
    std::vector<BSONObject> news;
    for (const ByteArray& message : BorrowedNews(session)) news.push_back(SimpleBSON::Load(message));
    return news;
}

namespace {
bool IsSeen(const Session& session) { return session.isInside && !Portrait::IsHiding(session.account->record); }
// Position and animation are sent separately all the time. Whether a player is a VIP is only sent with the portrait.
BSONObject LookOf(const Session& session) {
    const BSONObject portrait = Portrait::Of(session);
    BSONObject look;
    for (const std::string& key : portrait.Keys())
        if (key != NetStrings::PosX && key != NetStrings::PosY && key != "a" && key != "d" && key != NetStrings::IsVIP)
            look.Set(key, portrait[key]);
    return look;
}
// Placed items by their ids. Wired ones are left out, as each client works out the signals itself.
std::map<int, BSONObject> ItemsIn(const Room& room) {
    std::map<int, BSONObject> items;
    room.world.ForEachWorldItem([&](Vector2i p, const WorldItem& item) {
        if (!room.world.GetWiringItemData(p)) items[item->itemId] = Message("WIU").Add(p).Add(*item).Document();
    });
    return items;
}
// By its position or the pet's id.
bool IsAbout(const BSONObject& message, const BSONObject& item) {
    const auto isSame = [&](const char* key, const BSONValue& value) {
        const BSONValue* found = message.Find(key);
        return found && found->valueType() == BSONValue::ValueType::Int32 && found->int32Value() == value.int32Value();
    };
    return (isSame(NetStrings::PosX, item[NetStrings::PosX]) && isSame(NetStrings::PosY, item[NetStrings::PosY])) ||
           isSame(NetStrings::AIPetID, item[NetStrings::WorldItemBase]["itemId"]);
}
}  // namespace

std::string WhatHasToBeTold(const std::string& changes) {
    static const std::regex known(
        R"(\S+\.(experienceAmount|health|hunger|happiness|hygiene|obedience|offsetLastMapPointXFromHome|S|L) )"
        R"([^,]*(, |$))");
    return std::regex_replace(changes, known, "");
}

Latecomers::Latecomers(Server* server, const std::string& playerId) {
    const Session* found = server && !playerId.empty() ? server->FindSession(playerId) : nullptr;
    if (!found || !found->room || !IsSeen(*found)) return;
    for (const Session* each : found->room->players)
        if (each != found && each->isInside) heard[each] = BorrowedNews(*each).size();
    if (heard.empty()) return;
    session = found, room = found->room;
    portrait = LookOf(*session);
    items = ItemsIn(*room);
}

std::string Latecomers::Missed() const {
    if (!session || session->server.FindSession(portrait["U"].stringValue()) != session || session->room != room ||
        !IsSeen(*session))
        return {};
    const BSONObject now = LookOf(*session);
    for (const Session* each : room->players) {
        const auto before = heard.find(each);
        const std::vector<BSONObject> news = NewsFor(*each);
        if (before == heard.end() || !each->isInside || news.size() < before->second) continue;
        BSONObject told, seen;  // the last message counts
        bool isAboutPlayer = false;
        for (std::size_t i = before->second; i < news.size(); i++) {
            const BSONObject& message = news[i];
            const BSONValue* who = message.Find("U");
            isAboutPlayer |= Describe(message).find(portrait["U"].stringValue()) != std::string::npos;
            if (message["ID"].stringView() == "WIU") {
                const Vector2i p{message[NetStrings::PosX].int32Value(), message[NetStrings::PosY].int32Value()};
                const std::string place = fmt::format("{},{}", p.x, p.y);
                const WorldItem item = room->world.GetWorldItemData(p);  // it may already be gone
                told.Set(place, item ? message[NetStrings::WorldItemBase] : BSONValue());
                seen.Set(place, item ? Message("WIU").Add(*item).Document()[NetStrings::WorldItemBase] : BSONValue());
            } else if (who && who->stringView() == portrait["U"].stringView()) {
                for (const std::string& key : message.Keys())
                    if (key != "ID" && now.ContainsKey(key)) told.Set(key, message[key]), seen.Set(key, now[key]);
            }
        }
        if (const std::string difference = Difference(told, seen); !difference.empty())
            return "who comes later sees something else: " + difference;
        if (!isAboutPlayer)
            if (const std::string difference = Difference(portrait, now); !difference.empty())
                return "only who comes later sees it: " + difference;
        for (const auto& [number, item] : ItemsIn(*room)) {
            const auto then = items.find(number);
            bool isTold = then == items.end();
            for (std::size_t i = before->second; i < news.size(); i++) isTold |= IsAbout(news[i], item);
            if (isTold) continue;
            if (const std::string difference = WhatHasToBeTold(Difference(then->second, item)); !difference.empty())
                return "nobody else hears what is changed: " + difference;
        }
    }
    return {};
}
