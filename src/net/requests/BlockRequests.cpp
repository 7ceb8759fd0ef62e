/*
 * Builds and queues the requests that set or hit the block at a map point; DnDe is present only
 * when true.
 */
#include "net/requests/BlockRequests.h"

#include "net/requests/Message.h"

void OutgoingMessages::SendSetBlockMessage(Vector2i mapPoint, BlockType blockType) {
    Message("SB").Add(mapPoint).Add("BlockType", blockType).Queue();
}

void OutgoingMessages::SendHitBlockMessage(Vector2i mapPoint, bool doNotDestroy) {
    Message message("HB");
    message.Add(mapPoint);
    if (doNotDestroy) message.Add("DnDe", true);
    message.Queue();
}
