#include "config/rules/AvatarMovement.h"
#include "config/rules/ItemKinds.h"
#include "config/rules/PlacedItemRights.h"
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

#include "config/rules/AvatarMovement.def"
#include "config/rules/ItemKinds.def"
#include "config/rules/PlacedItemRights.def"
#include "config/rules/Traps.def"
#include "config/rules/WorldBlocks.def"
#include "config/rules/WornItems.def"
