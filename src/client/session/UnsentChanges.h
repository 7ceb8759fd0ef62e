// What the player has done to his bag since the last packet went out. The server counts without it: whole inventories
// that it sends are older than that, and would undo what it is about to hear of.
#pragma once

namespace UnsentChanges {
void PacketWentOut();
void AnswerCame();  // before it is read: what it changes isn't the player's doing
void Repeat();      // on the server's inventory
}  // namespace UnsentChanges
