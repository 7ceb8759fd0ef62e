// The positions of a room's players, as they tell each other. Only the newest one of each counts: it is serialised
// once, and goes to each of the others with their next reply.
#pragma once
#include <span>
#include <vector>

#include "model/bson/BSONValue.h"

class Session;

class Places {
public:
    void Enter(const Session& session);  // it gets all positions told from now on
    void Leave(const Session& session);
    void Tell(const Session& session, const BSONObject& place);

    // Serialised messages: what others have told since the last call. If a player has jumped since then, their newest
    // position is marked as a jump. The spans are valid until somebody enters, leaves or tells a position.
    std::vector<std::span<const std::uint8_t>> TakeNews(const Session& session);

private:
    struct Player {
        const Session* session;
        std::uint64_t heard;  // up to which position
        std::uint64_t last = 0, lastJump = 0;
        ByteArray written, asJump;
    };
    Player* Find(const Session& session);
    std::vector<Player> players;
    std::uint64_t count = 0;  // of positions
};
