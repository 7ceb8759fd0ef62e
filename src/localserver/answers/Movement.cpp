#include "base/Numbers.h"
#include "base/Time.h"
#include "localserver/Places.h"
#include "localserver/RequestTable.h"
#include "localserver/Server.h"
#include "model/items/Portals.h"
#include "model/requests/Message.h"
#include "model/world/PositionConversions.h"

namespace {
// Portals, the entrance and check points put a player far away at once.
bool MayArriveAt(const Session& session, Vector2i p) {
    const World& world = session.room->world;
    if (session.server.AllowsJumps() || session.account->record.IsPlayerCurrentlyAdmin()) return true;
    for (const Vector2i around : {Vector2i{0, 0}, {-1, 0}, {1, 0}, {0, -1}, {0, 1}}) {
        const Vector2i place = p + around;  // the first step may be told with the arrival
        if (place == world.playerStartPosition || place == session.checkPoint ||
            (world.IsMapPointInWorld(place) && As<IPortal>(world.GetWorldItemData(place))))
            return true;
    }
    return false;
}

// Nobody is somewhere by saying so: from the last place it goes at most as fast as the fastest fall.
Vector2 Reached(const Session& session, Vector2 wanted, double now) {
    constexpr float fastest = 40 * tileSize, delayed = 8 * tileSize;  // what the network held up comes at once
    const Vector2 way = wanted - session.position;
    const float reach = delayed + fastest * float(now - session.positionTime);
    if (way.Length() <= reach ||
        MayArriveAt(session, PositionConversions::ConvertPlayersWorldPointToMapPointFromFeet(wanted.x, wanted.y)))
        return wanted;
    return session.position + way * (reach / way.Length());
}

void AnswerPosition(Session& session, const BSONObject& request) {
    if (!session.isInside || !request.ContainsKey(NetStrings::PosX)) return;  // it hasn't moved
    const Vector2 position{float(request[NetStrings::PosX].doubleValue()),
                           float(request[NetStrings::PosY].doubleValue())};
    if (!std::isfinite(position.x) || !std::isfinite(position.y)) throw BSONError("there is no such place");
    const double now = MonotonicSeconds();
    session.position = Reached(session, position, now);
    session.positionTime = now;
    session.animation = request["a"].int32Value();
    session.direction = request["d"].int32Value();

    if (session.account->record.IsAdminOnGhostMode()) return;
    BSONObject news = request;
    news.Set("U", session.account->record.playerId);
    news.Set(NetStrings::PosX, double(session.position.x));
    news.Set(NetStrings::PosY, double(session.position.y));
    session.room->Of<Places>().Tell(session, news);
}

void AnswerMapPoints(Session&, const BSONObject&) {}  // positions tell enough

const RequestTable ENTRY{{"mP", AnswerPosition}, {"mp", AnswerMapPoints}};
}  // namespace
