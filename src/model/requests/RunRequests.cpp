#include "model/requests/RunRequests.h"

#include "model/requests/Message.h"
#include "model/transport/BrindleTime.h"

namespace {
void QueueAt(const char* id, Vector2i mapPoint) { Message(id).Add(mapPoint).Queue(); }
}  // namespace

void OutgoingMessages::SendRequestActivateJetRaceGroupPortalMessage(Vector2i mapPoint) { QueueAt("JANGP", mapPoint); }
void OutgoingMessages::SendRequestActivateNetherGroupPortalMessage(Vector2i mapPoint) { QueueAt("ANGP", mapPoint); }
void OutgoingMessages::SendRequestNetherWorldExitMessage(Vector2i mapPoint) { QueueAt("NWE", mapPoint); }
void OutgoingMessages::SendRequestDeepNetherExitMessage(Vector2i mapPoint) { QueueAt("DNE", mapPoint); }
void OutgoingMessages::SendRequestGeneratedMineExitMessage(Vector2i mapPoint) { QueueAt("GMExit", mapPoint); }
void OutgoingMessages::SendJetRaceAwardGateHit(Vector2i mapPoint) { QueueAt("JRA", mapPoint); }
void OutgoingMessages::SendRequestJetRaceFinishedMessage(Vector2i mapPoint) { QueueAt("JRF", mapPoint); }

void OutgoingMessages::SendCheckpoint(Vector2i position) { QueueAt("CPu", position); }
void OutgoingMessages::SendStartPoint(Vector2i position) {
    Message("PCSP").Add(position).Add(NetStrings::Timestamp, BrindleTime::Get().ticks).Queue();
}
void OutgoingMessages::SendFinishLine(Vector2i position) { QueueAt("PCFL", position); }
