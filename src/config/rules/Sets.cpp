#include "config/rules/AvatarAnimations.h"
#include "config/rules/AvatarColors.h"
#include "config/rules/AvatarLook.h"
#include "config/rules/AvatarMovement.h"
#include "config/rules/Consumables.h"
#include "config/rules/Faces.h"
#include "config/rules/Inventory.h"
#include "config/rules/ItemKinds.h"
#include "config/rules/Locks.h"
#include "config/rules/Minigames.h"
#include "config/rules/PlacedBlocks.h"
#include "config/rules/PlacedItemRights.h"
#include "config/rules/Puzzles.h"
#include "config/rules/Rarity.h"
#include "config/rules/Traps.h"
#include "config/rules/WorldBlocks.h"
#include "config/rules/WornItems.h"
#include "world/model/BlockSet.h"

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

#include "config/rules/AvatarAnimations.def"
#include "config/rules/AvatarColors.def"
#include "config/rules/AvatarLook.def"
#include "config/rules/AvatarMovement.def"
#include "config/rules/Consumables.def"
#include "config/rules/Faces.def"
#include "config/rules/Inventory.def"
#include "config/rules/ItemKinds.def"
#include "config/rules/Locks.def"
#include "config/rules/Minigames.def"
#include "config/rules/PlacedBlocks.def"
#include "config/rules/PlacedItemRights.def"
#include "config/rules/Prizes.def"
#include "config/rules/Puzzles.def"
#include "config/rules/Traps.def"
#include "config/rules/WorldBlocks.def"
#include "config/rules/WornItems.def"
