// Events that features can listen to. Each names the ones it needs:
//     const Happenings ENTRY{.arrived = Greet, .left = Forfeit};
#pragma once
#include "base/Entry.h"
#include "base/Log.h"
#include "base/Vectors.h"
#include "model/config/EnemyTypes.h"
#include "model/world/BlockType.h"

struct CollectableData;
class Session;

struct Happenings {
    void (*loggedIn)(Session& session) = nullptr;  // before the client gets its player's record
    void (*cameToMenu)(Session& session) = nullptr;
    void (*arrived)(Session& session) = nullptr;  // once per visit: the player sees the world, and may act
    // Also called after a lost connection, and for players who are still loading the world. session.room is still set.
    void (*left)(Session& session) = nullptr;
    void (*fell)(Session& session) = nullptr;
    // The player is moved within the world: by a portal, a potion or a death.
    void (*leapt)(Session& session, Vector2i from, Vector2i target) = nullptr;
    void (*took)(Session& session, const CollectableData& stack) = nullptr;
    void (*placed)(Session& session, Vector2i p, BlockType type) = nullptr;
    void (*broke)(Session& session, Vector2i p, BlockType type) = nullptr;
    // The player dealt the last blow, or was the target of an enemy that blew itself up.
    void (*killed)(Session& session, AIEnemyType kind, std::int32_t enemyId) = nullptr;
    Entered<Happenings> entered{this};

    // Happenings::Tell(&Happenings::fell, session): an exception in one listener doesn't keep it from the others.
    template <class... Facts>
    static void Tell(void (*Happenings::*what)(Session&, Facts...), Session& session,
                     const std::type_identity_t<Facts>&... facts) {
        for (const Happenings* each : Entered<Happenings>::All()) try {
                if (each->*what) (each->*what)(session, facts...);
            } catch (const std::exception&) {
                LogException("telling a listener what a player did");
            }
    }
};
