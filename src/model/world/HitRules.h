// What a hit on a tile does, apart from its force: whether it is refused, and how it looks and sounds.
#pragma once
#include <optional>

#include "base/Vectors.h"
#include "model/world/BlockType.h"
#include "model/world/WorldEnums.h"

class PlayerData;
class World;
enum class NotificationType : std::int32_t;

// What the local player is told before the hit, and whether it is refused: items that aren't empty can't be removed.
// The server uses the same rules.
struct HitVerdict {
    bool isRefused = false;
    std::optional<NotificationType> notice;
};
HitVerdict JudgeHit(const World& world, Vector2i mapPoint, BlockType blockType, const PlayerData& player);

enum class HitLook {
    Nothing,         // the block has absorbed the hit
    Full,            // debris and the material's sound
    Sound,           // only the material's sound
    Indestructible,  // the dull sound of blocks that belong to others
};
struct HitAppearance {
    HitLook look = HitLook::Full;
    bool isForeign = false;  // another player's ground: its owner's name may be shown
};
// `hitsBefore` is the number of hits that the block needed before this one.
HitAppearance AppearanceOfHit(const World& world, Vector2i mapPoint, LayerType layer, BlockType blockType,
                              const PlayerData* hitter, int hitsBefore);
// The owner who keeps the local player from changing the tile; empty if no name should be shown.
std::string OwnerToName(const World& world, Vector2i mapPoint, BlockType blockType, const PlayerData& player);
