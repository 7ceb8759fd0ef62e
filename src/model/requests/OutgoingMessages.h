// What waits to be sent. The transport takes everything at once as one batch; the request builders beside this file
// fill it. Safe from any thread.
#pragma once
#include <optional>

#include "model/bson/BSONValue.h"

namespace OutgoingMessages {
// Until a session opens the queue, everything that is put in is dropped: a server has nobody to send requests to.
void Open(bool open = true);

void AddOneMessageToList(const BSONObject& message);
void AddIfDoesNotContain(const BSONObject& message);  // compares ids
void ClearMessages();                                 // of the slots below only the wires' updates

// Slots that only go out inside a world, before all others.
void SendPlayerPosition(const BSONObject& message);  // replaces the waiting one
void SendPlayerPosition();                           // an empty one, unless one is waiting
void SetResurrect(const BSONObject& message);
void AddKill(const BSONObject& message);  // the first has priority, more queue up
void AddDamage(const BSONObject& message);
void AddWiringUpdate(const BSONObject& message, bool highPriority);
void AddMapPointIfNotLastAlready(Vector2i point);  // that the avatar passes
void ClearPriorityMessagesIfThereAreAny();
void QueueWorldMessages();  // they go out, though the player leaves the world before

void SendPing();
void RequestServerTime();
void SendBuyInventorySlots();

bool AreThereAnyMessages();  // whether to send now; an empty batch keeps the server's answers coming
ByteArray TurnMessagesToBytesAndConsumeThem();
}  // namespace OutgoingMessages
