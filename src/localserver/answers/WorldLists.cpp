// The main menu's lists: where players are, where this one has been, and their favourite worlds.
#include "localserver/Portrait.h"
#include "localserver/RequestTable.h"
#include "localserver/Server.h"
#include "model/config/Limits.h"
#include "model/requests/Message.h"

namespace {
BSONObject ListOf(const Session& session, const char* id, const std::vector<std::string>& names) {
    std::vector<std::int32_t> counts;
    for (const std::string& name : names) counts.push_back(Portrait::CountIn(session.server.FindRoom(name)));
    return Message(id)
        .Add(NetStrings::WorldKey, names)
        .Add(NetStrings::WorldNameKey, names)
        .Add(NetStrings::Count, counts);
}

// There are no live streams of this game.
void AnswerLiveStream(Session& session, const BSONObject&) { session.Send(Message("gLSI")); }

void AnswerActiveWorlds(Session& session, const BSONObject&) {
    session.Send(ListOf(session, "GAW", session.server.WorldsWithPlayers()));
}
void AnswerRecentWorlds(Session& session, const BSONObject&) {
    session.Send(ListOf(session, "GRW", session.account->recentWorlds));
}
void AnswerFavorites(Session& session, const BSONObject&) {
    session.Send(ListOf(session, "GFW", session.account->record.favoriteWorldList));
}

// --- The current world's heart ---

template <bool likes>
void AnswerFavorite(Session& session, const BSONObject&) {
    if (!session.room) return;
    std::vector<std::string>& favorites = session.account->record.favoriteWorldList;
    if (likes && (session.room->IsRun() || int(favorites.size()) >= ConfigData::favoriteWorldListMaxCount))
        return session.Send(Message("SetFavoriteWorld").Add(NetStrings::Success, false));
    std::erase(favorites, session.room->world.worldName);
    if (likes) favorites.push_back(session.room->world.worldName);
    session.account->isChanged = true;
}

const RequestTable ENTRY{{"gLSI", AnswerLiveStream},
                         {"GAW", AnswerActiveWorlds},
                         {"GRW", AnswerRecentWorlds},
                         {"GFW", AnswerFavorites},
                         {"SetFavoriteWorld", AnswerFavorite<true>},
                         {"RemoveFavoriteWorld", AnswerFavorite<false>}};
}  // namespace
