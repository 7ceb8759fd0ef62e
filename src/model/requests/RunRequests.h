// Requests for entering and leaving runs, and for what the avatar has reached in a race.
#pragma once
#include "base/Vectors.h"

namespace OutgoingMessages {
// --- Portals of groups, and exits
void SendRequestActivateJetRaceGroupPortalMessage(Vector2i mapPoint);
void SendRequestActivateNetherGroupPortalMessage(Vector2i mapPoint);
void SendRequestNetherWorldExitMessage(Vector2i mapPoint);
void SendRequestDeepNetherExitMessage(Vector2i mapPoint);
void SendRequestGeneratedMineExitMessage(Vector2i mapPoint);

// --- Jet races
void SendJetRaceAwardGateHit(Vector2i mapPoint);
void SendRequestJetRaceFinishedMessage(Vector2i mapPoint);

// --- Courses that players have built
void SendCheckpoint(Vector2i checkPointPosition);
void SendStartPoint(Vector2i startPointPosition);
void SendFinishLine(Vector2i finishLinePosition);
}  // namespace OutgoingMessages
