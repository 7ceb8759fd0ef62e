// Many rules are just a fixed list of block types. Each topic has its lists in a .def file, from which its header
// declares a function for each list and Sets.cpp defines them:
//     BLOCK_SET(IsBlockFog, Fog, FogDark)
//     if (ConfigData::IsBlockFog(type)) ...
#pragma once
#include "model/world/BlockType.h"

#define BLOCK_SET(Name, ...) bool Name(BlockType type);
#define ALL_BLOCKS_BUT(Name, ...) bool Name(BlockType type);
