// What a hit on a tile does, apart from its force: whether the player is kept from it, and how it looks and sounds.
#pragma once
#include <optional>

#include "base/Vectors.h"
#include "model/world/BlockType.h"
#include "model/world/WorldEnums.h"

class PlayerData;
class World;
enum class NotificationType : std::int32_t;

// What the local player is told before the hit, and whether it stops there: nothing comes away that holds something.
// The server decides the same.
struct HitVerdict {
    bool isRefused = false;
    std::optional<NotificationType> notice;
};
HitVerdict JudgeHit(const World& world, Vector2i mapPoint, BlockType blockType, const PlayerData& player);

enum class HitLook {
    Nothing,         // it has not come through yet
    Full,            // debris and the material's sound
    Sound,           // the sound alone: somebody's own lock
    Indestructible,  // the dull sound of what belongs to others
};
struct HitAppearance {
    HitLook look = HitLook::Full;
    bool isForeign = false;  // another player's ground: its owner's name may be shown
};
// `hitsBefore` is what the block needed before this hit.
HitAppearance AppearanceOfHit(const World& world, Vector2i mapPoint, LayerType layer, BlockType blockType,
                              const PlayerData* hitter, int hitsBefore);
// Who keeps the local player from the tile; empty when nobody is to be named.
std::string OwnerToName(const World& world, Vector2i mapPoint, BlockType blockType, const PlayerData& player);
