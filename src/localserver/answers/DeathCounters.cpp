#include "localserver/answers/DeathCounters.h"

#include "localserver/Happenings.h"
#include "localserver/RequestTable.h"
#include "localserver/Runs.h"
#include "localserver/Server.h"
#include "model/config/rules/WorldTypes.h"
#include "model/requests/Message.h"

namespace {
int LivesLeft(const Session& session) {
    const PlayerData& player = session.account->record;
    return player.GetLivesLeft(session.room->world.GetPlayerMaxDeathsCount(&player));
}

struct Deaths {
    int count = 0;
};

void Tell(const Session& session, const char* id) {
    session.room->SendToAll(Message(id).Add("U", session.account->id));
}
void BeginAnew(Session& session) { session.account->record.deathCounter = 0; }
void Arrive(Session& session) {
    BeginAnew(session);
    if (!session.room->IsRun()) return;
    int& deaths = session.account->record.deathCounter;  // those from before the connection broke
    for (const int before = InRun<Deaths>(session).count; deaths < before; deaths++) Tell(session, "IDc");
}
const Happenings ENTRY{.arrived = Arrive};

void AnswerLimit(Session& session, const BSONObject& request) {
    const Vector2i p = session.TileIn(request);
    World& world = session.room->world;
    const BlockType block = world.GetBlockType(p);
    const bool isCounter = block == BlockType::DeathCounter || block == BlockType::NetherDeathCounter;
    if (!isCounter || !world.DoesPlayerHaveRightToModifyItemData(p, &session.account->record)) return;
    world.SetPlayerMaxDeathsCount(request["WDc"].int32Value());
    session.room->Tell(Message("UDc").Add("WDc", world.playerMaxDeathsCount));
}
const RequestTable requests{{"UDc", AnswerLimit}};
}  // namespace

// In players' own worlds, a player without lives left starts again from the entrance.
void CountDeath(Session& session) {
    if (!session.room->world.IsDeathCounterActive()) return;
    if (session.room->IsRun() && LivesLeft(session) <= 0) return;  // or Arrive() would tell everybody of each one
    session.account->record.deathCounter++;
    if (session.room->IsRun()) InRun<Deaths>(session).count++;
    if (LivesLeft(session) > 0 || ConfigData::IsWorldSpecialWorld(session.room->world.worldType))
        return Tell(session, "IDc");
    BeginAnew(session);
    session.checkPoint.reset();
    Tell(session, "RDc");  // without "IDc": the client would show both notices in the same place
}

bool HasLivesLeft(const Session& session) {
    return !session.room->world.IsDeathCounterActive() || LivesLeft(session) > 0;
}
