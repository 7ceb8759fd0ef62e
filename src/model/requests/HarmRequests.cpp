#include "model/requests/HarmRequests.h"

#include "model/requests/Message.h"
#include "model/requests/OutgoingMessages.h"
#include "model/transport/BrindleTime.h"

namespace {
Message Now(Message message) { return message.Add(NetStrings::Timestamp, BrindleTime::Get().ticks); }
Message ByBlock(const char* id, BlockType blockType, Vector2i mapPoint) {
    return Now(Message(id).Add("DBl", blockType).Add("Mp1X", mapPoint.x).Add("Mp1Y", mapPoint.y));
}
}  // namespace

void OutgoingMessages::HitDamageBlock(BlockType blockType, Vector2i mapPoint) {
    AddDamage(ByBlock("TDmg", blockType, mapPoint).Document());
}
void OutgoingMessages::HitFromAIEnemy(AIEnemyType enemyType, int enemyID) {
    const Message enemy = Message("TDmgAI").Add(NetStrings::AIEnemyType, enemyType).Add(NetStrings::AIEnemyID, enemyID);
    AddDamage(Now(enemy).Document());
}
void OutgoingMessages::HitDamagePlayerDyingExplosion(Vector2i mapPoint, const std::string& damageDealerID) {
    const Message place = Message("TDmgEP").Add("Mp1X", mapPoint.x).Add("Mp1Y", mapPoint.y);
    AddDamage(Now(place).Add(NetStrings::DmgDealerID, damageDealerID).Document());
}

void OutgoingMessages::ForceKillPlayerByBlockHit(BlockType blockType, Vector2i mapPoint) {
    AddKill(ByBlock("FKPBl", blockType, mapPoint).Document());
}
void OutgoingMessages::ForceKillPlayerByPlayerDyingExplosionHit() { AddKill(Now(Message("FKPpPlE")).Document()); }
void OutgoingMessages::SendDeathByColliderMessage(Vector2i mapPoint) {
    AddKill(Now(Message("PDC")).Add(mapPoint).Document());
}
void OutgoingMessages::SendResurrect(Vector2i mapPoint) { SetResurrect(Now(Message("Rez")).Add(mapPoint).Document()); }
void OutgoingMessages::SendRespawn(bool toWorldEntrance) {
    Message("RsP").Add("Recall", toWorldEntrance).Add(NetStrings::Timestamp, BrindleTime::Get().ticks).Queue();
}
