// The player's own changes to the inventory since the last packet was sent. When the server sends the whole inventory,
// it doesn't know them yet, so they have to be repeated.
#pragma once

namespace UnsentChanges {
void PacketWentOut();
void AnswerCame();  // called before the answer is read, whose changes aren't the player's own
void Repeat();      // on the server's inventory
}  // namespace UnsentChanges
