#include "localserver/Places.h"

#include "localserver/Limits.h"
#include "model/bson/SimpleBSON.h"

namespace {
constexpr const char* jumpKey = "tp";
}

Places::Player* Places::Find(const Session& session) {
    const auto found = std::ranges::find(players, &session, &Player::session);
    return found == players.end() ? nullptr : &*found;
}

void Places::Enter(const Session& session) {
    Leave(session);
    players.push_back({.session = &session, .heard = count});
}
void Places::Leave(const Session& session) {
    std::erase_if(players, [&](const Player& each) { return each.session == &session; });
}

void Places::Tell(const Session& session, const BSONObject& place) {
    Player* player = Find(session);
    std::optional<ByteArray> written = SimpleBSON::Dump(place);
    if (!player || !written || written->size() > Limits::longestNews) return;
    player->last = ++count;
    player->written = std::move(*written);
    if (place.ContainsKey(jumpKey)) {
        player->lastJump = count;
        player->asJump = player->written;
    } else if (player->lastJump > 0) {
        BSONObject jump;
        for (int i = 0; i < place.Count(); i++) jump.Add(place.Key(i), place.At(i));
        jump.Add(jumpKey, true);
        player->asJump = SimpleBSON::Dump(jump).value();
    }
}

std::vector<std::span<const std::uint8_t>> Places::TakeNews(const Session& session) {
    std::vector<std::span<const std::uint8_t>> news;
    Player* reader = Find(session);
    if (!reader || reader->heard == count) return news;
    news.reserve(players.size());
    for (const Player& each : players)
        if (&each != reader && each.last > reader->heard)
            news.push_back(each.lastJump > reader->heard ? each.asJump : each.written);
    reader->heard = count;
    return news;
}
