#include "model/config/rules/AvatarAnimations.h"
#include "model/config/rules/AvatarColors.h"
#include "model/config/rules/AvatarLook.h"
#include "model/config/rules/AvatarMovement.h"
#include "model/config/rules/Consumables.h"
#include "model/config/rules/Faces.h"
#include "model/config/rules/Inventory.h"
#include "model/config/rules/ItemKinds.h"
#include "model/config/rules/Locks.h"
#include "model/config/rules/Minigames.h"
#include "model/config/rules/PlacedBlocks.h"
#include "model/config/rules/PlacedItemRights.h"
#include "model/config/rules/Puzzles.h"
#include "model/config/rules/Rarity.h"
#include "model/config/rules/Traps.h"
#include "model/config/rules/WorldBlocks.h"
#include "model/config/rules/WornItems.h"
#include "model/world/BlockSet.h"

using enum BlockType;

#undef BLOCK_SET
#define BLOCK_SET(Name, ...)                        \
    bool ConfigData::Name(BlockType type) {         \
        static constexpr BlockSet set{__VA_ARGS__}; \
        return set.Contains(type);                  \
    }
#undef ALL_BLOCKS_BUT
#define ALL_BLOCKS_BUT(Name, ...)                   \
    bool ConfigData::Name(BlockType type) {         \
        static constexpr BlockSet set{__VA_ARGS__}; \
        return !set.Contains(type);                 \
    }

#include "model/config/rules/AvatarAnimations.def"
#include "model/config/rules/AvatarColors.def"
#include "model/config/rules/AvatarLook.def"
#include "model/config/rules/AvatarMovement.def"
#include "model/config/rules/Consumables.def"
#include "model/config/rules/Faces.def"
#include "model/config/rules/Inventory.def"
#include "model/config/rules/ItemKinds.def"
#include "model/config/rules/Locks.def"
#include "model/config/rules/Minigames.def"
#include "model/config/rules/PlacedBlocks.def"
#include "model/config/rules/PlacedItemRights.def"
#include "model/config/rules/Prizes.def"
#include "model/config/rules/Puzzles.def"
#include "model/config/rules/Traps.def"
#include "model/config/rules/WorldBlocks.def"
#include "model/config/rules/WornItems.def"
