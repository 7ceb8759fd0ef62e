// What features want to hear of each other's doings. Each names what it needs:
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
    void (*arrived)(Session& session) = nullptr;  // once a visit: the player sees the world, and may act
    // Also by a lost connection, when the session is closed, and on the way in. It still has its room.
    void (*left)(Session& session) = nullptr;
    void (*fell)(Session& session) = nullptr;
    // Something brings him to another place of his world: a portal, a potion, a death.
    void (*leapt)(Session& session, Vector2i from, Vector2i target) = nullptr;
    void (*took)(Session& session, const CollectableData& stack) = nullptr;
    void (*placed)(Session& session, Vector2i p, BlockType type) = nullptr;
    void (*broke)(Session& session, Vector2i p, BlockType type) = nullptr;
    // The last blow was this player's; or the enemy burst by itself, and he was its aim.
    void (*killed)(Session& session, AIEnemyType kind, std::int32_t enemyId) = nullptr;
    Entered<Happenings> entered{this};

    // Happenings::Tell(&Happenings::fell, session): one listener's mistake must not keep the others from hearing it.
    template <class... Facts>
    static void Tell(void (*Happenings::*what)(Session&, Facts...), Session& session,
                     const std::type_identity_t<Facts>&... facts) {
        for (const Happenings* each : Entered<Happenings>::All()) try {
                if (each->*what) (each->*what)(session, facts...);
            } catch (const std::exception&) {
                LogException("somebody who heard what a player did");
            }
    }
};
