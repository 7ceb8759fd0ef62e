// The messages that wait to be sent. The transport takes all of them at once as one batch; the requests in the files
// next to this one add to it. Can be used from any thread.
#pragma once
#include <optional>

#include "model/bson/BSONValue.h"

namespace OutgoingMessages {
// Until a session opens the queue, all messages are dropped: a server has nobody to send requests to.
void Open(bool open = true);

void AddOneMessageToList(const BSONObject& message);
void AddIfDoesNotContain(const BSONObject& message);  // compares ids
void ClearMessages();                                 // of the slots below, clears only the wiring updates

// Slots that are only sent inside a world, before all other messages.
void SendPlayerPosition(const BSONObject& message);  // replaces the waiting one
void SendPlayerPosition();                           // an empty one, unless one is waiting
void SetResurrect(const BSONObject& message);
void AddKill(const BSONObject& message);  // the first has priority, more queue up
void AddDamage(const BSONObject& message);
void AddWiringUpdate(const BSONObject& message, bool highPriority);
void AddMapPointIfNotLastAlready(Vector2i point);  // one that the avatar passes
void ClearPriorityMessagesIfThereAreAny();
void QueueWorldMessages();  // so that they are sent even if the player leaves the world first

void SendPing();
void RequestServerTime();
void SendBuyInventorySlots();

bool AreThereAnyMessages();  // whether to send now; an empty batch keeps the server's answers coming
ByteArray TurnMessagesToBytesAndConsumeThem();
}  // namespace OutgoingMessages
