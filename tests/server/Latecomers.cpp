#include "tests/server/Latecomers.h"

#include <gtest/gtest.h>

#include "localserver/Portrait.h"
#include "model/requests/Message.h"
#include "model/requests/NetStrings.h"
#include "tests/server/Changes.h"
#include "tests/support/Describe.h"

// What waits for a client, which nobody else needs.
template <auto messages>
struct NewsLender {
    friend const std::vector<BSONObject>& NewsFor(const Session& session) { return session.*messages; }
};
template struct NewsLender<&Session::messages>;
const std::vector<BSONObject>& NewsFor(const Session& session);

namespace {
bool IsSeen(const Session& session) { return session.isInside && !Portrait::IsHiding(session.account->record); }
// Where the player stands, and how, is told on its own, and all the time; that he is a VIP only with his portrait.
BSONObject LookOf(const Session& session) {
    const BSONObject portrait = Portrait::Of(session);
    BSONObject look;
    for (const std::string& key : portrait.Keys())
        if (key != NetStrings::PosX && key != NetStrings::PosY && key != "a" && key != "d" && key != NetStrings::IsVIP)
            look.Set(key, portrait[key]);
    return look;
}
std::map<std::pair<int, int>, BSONObject> ItemsIn(const Room& room) {
    std::map<std::pair<int, int>, BSONObject> items;
    room.world.ForEachWorldItem(
        [&](Vector2i p, const WorldItem& item) { items[{p.x, p.y}] = Message("WIU").Add(*item).Document(); });
    return items;
}
}  // namespace

Latecomers::Latecomers(Server* server, const std::string& playerId) {
    const Session* found = server && !playerId.empty() ? server->FindSession(playerId) : nullptr;
    if (!found || !found->room || !IsSeen(*found)) return;
    for (const Session* each : found->room->players)
        if (each != found && each->isInside) heard[each] = NewsFor(*each).size();
    if (heard.empty()) return;
    session = found, room = found->room;
    portrait = LookOf(*session);
    items = ItemsIn(*room);
}

void Latecomers::Check(const BSONObject& request) const {
    if (!session || session->server.FindSession(portrait["U"].stringValue()) != session || session->room != room ||
        !IsSeen(*session))
        return;
    const BSONObject now = LookOf(*session);
    for (const Session* each : room->players) {
        const auto before = heard.find(each);
        const std::vector<BSONObject>& news = NewsFor(*each);
        if (before == heard.end() || !each->isInside || news.size() < before->second) continue;
        BSONObject told, seen;  // the last word counts
        for (std::size_t i = before->second; i < news.size(); i++) {
            const BSONObject& message = news[i];
            const BSONValue* who = message.Find("U");
            if (message["ID"].stringView() == "WIU") {
                const Vector2i p{message[NetStrings::PosX].int32Value(), message[NetStrings::PosY].int32Value()};
                const std::string place = fmt::format("{},{}", p.x, p.y);
                told.Set(place, message[NetStrings::WorldItemBase]);
                const WorldItem item = room->world.GetWorldItemData(p);
                seen.Set(place, item ? Message("WIU").Add(*item).Document()[NetStrings::WorldItemBase] : BSONValue());
            } else if (who && who->stringView() == portrait["U"].stringView()) {
                for (const std::string& key : message.Keys())
                    if (key != "ID" && now.ContainsKey(key)) told.Set(key, message[key]), seen.Set(key, now[key]);
            }
        }
        EXPECT_EQ(Difference(told, seen), "") << "who comes later sees something else after " << Describe(request);
        if (news.size() == before->second) {
            EXPECT_EQ(Difference(portrait, now), "") << "only who comes later sees it: " << Describe(request);
        }
        for (const auto& [place, item] : ItemsIn(*room)) {
            const auto then = items.find(place);
            const bool isTold = std::ranges::any_of(news.begin() + std::ptrdiff_t(before->second), news.end(), [&](const BSONObject& message) {
                const BSONValue *x = message.Find(NetStrings::PosX), *y = message.Find(NetStrings::PosY);
                return x && y && x->int32Value() == place.first && y->int32Value() == place.second;
            });
            if (isTold) continue;
            EXPECT_EQ(Difference(then == items.end() ? BSONObject() : then->second, item), "")
                << "nobody else hears what is changed at " << place.first << "," << place.second << " by " << Describe(request);
        }
    }
}
