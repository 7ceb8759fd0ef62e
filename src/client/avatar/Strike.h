// A strike of the local avatar at an event's creature, an enemy or another player. Each feature registers its targets,
// which are tried in the order of `Rank`:
//     const StrikeTarget ENTRY{StrikeTarget::Rank::Enemy, StrikeEnemy};
#pragma once
#include <optional>

#include "base/Entry.h"
#include "base/Vectors.h"
#include "model/world/BlockType.h"

class Player;
enum class PlayerDirection : std::int32_t;

struct Strike {
    Vector2i aimed;
    BlockType weapon = BlockType::None;  // None for the bare hand
    std::optional<Vector2> touch;        // where the finger is; without one the use button strikes ahead
    // --- The avatar
    Vector2 from;  // its middle
    Vector2i fromTile;
    PlayerDirection facing{};

    float WayAheadTo(Vector2 place) const;  // below 0: behind its back
};

struct StrikeTarget {
    enum class Rank { Creature, Enemy, Player } rank;
    enum class Answer { Passes, Missed, Struck };  // unless it passes, a target shields those after it
    Answer (*take)(const Strike& strike);
    Entered<StrikeTarget> entered{this};
};

bool StrikeSomebody(const Strike& strike);                         // false when it hits nobody
bool IsInReachToStrike(Vector2i mapPoint, BlockType weapon);       // for the local avatar, with this weapon
bool MayStrikePlayerAt(Vector2i mapPoint, BlockType weapon = {});  // in reach, and the world's owner allows it
bool MayFight(const Player& striker, const Player& victim);        // where factions battle, only enemies may
