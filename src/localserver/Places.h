// Where the players of a room are, as they tell each other. Only the newest place of each counts; it waits for the next
// reply to whoever hears of it, and is written once for all of them.
#pragma once
#include <span>
#include <vector>

#include "model/bson/BSONValue.h"

class Session;

class Places {
public:
    void Enter(const Session& session);  // it hears of all places that are told from now on
    void Leave(const Session& session);
    void Tell(const Session& session, const BSONObject& place);

    // Written messages: what others have told since the last call. A jump stays one until it is taken. They are good
    // until somebody enters, leaves or tells a place.
    std::vector<std::span<const std::uint8_t>> TakeNews(const Session& session);

private:
    struct Player {
        const Session* session;
        std::uint64_t heard;  // up to which place
        std::uint64_t last = 0, lastJump = 0;
        ByteArray written, asJump;
    };
    Player* Find(const Session& session);
    std::vector<Player> players;
    std::uint64_t count = 0;  // of places
};
