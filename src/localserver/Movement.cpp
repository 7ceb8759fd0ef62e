#include "base/Numbers.h"
#include "localserver/RequestTable.h"
#include "localserver/Room.h"
#include "localserver/Session.h"
#include "net/requests/Message.h"

namespace {
void AnswerPosition(Session& session, const BSONObject& request) {
    if (!session.isInside || !request.ContainsKey(NetStrings::PosX)) return;  // it hasn't moved
    const Vector2 position{float(request[NetStrings::PosX].doubleValue()),
                           float(request[NetStrings::PosY].doubleValue())};
    if (!std::isfinite(position.x) || !std::isfinite(position.y)) throw BSONError("there is no such place");
    session.position = position;
    session.animation = request["a"].int32Value();
    session.direction = request["d"].int32Value();

    BSONObject news = request;
    news.Set("U", session.account->record.playerId);
    for (Session* other : session.room->players)
        if (other != &session && other->isInside) other->SendPosition(session.account->record.playerId, news);
}

void AnswerMapPoints(Session&, const BSONObject&) {}  // positions tell enough

const RequestTable table{{"mP", AnswerPosition}, {"mp", AnswerMapPoints}};
}  // namespace
