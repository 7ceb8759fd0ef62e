// Many rules are nothing but a fixed list of block types. Each topic keeps its lists in a .def file, from which its
// header declares one question a list and Sets.cpp makes the answers:
//     BLOCK_SET(IsBlockFog, Fog, FogDark)
//     if (ConfigData::IsBlockFog(type)) ...
#pragma once
#include "model/world/BlockType.h"

#define BLOCK_SET(Name, ...) bool Name(BlockType type);
#define ALL_BLOCKS_BUT(Name, ...) bool Name(BlockType type);
