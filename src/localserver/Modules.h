// Worlds that are put together from drawn pieces, a letter a block. All pieces of a kind have one size and are open in
// the same places, so that any two fit beside each other.
#pragma once
#include <functional>
#include <string_view>
#include <vector>

#include "model/world/World.h"

using Module = std::vector<std::string_view>;  // the top row first

struct TileLetter {
    char letter;
    BlockType block;
    BlockType behind = BlockType::None;  // a background of its own
};

struct ModulePlace {
    Vector2i corner;  // the lower left one
    bool isMirrored = false, isUpsideDown = false;
};

// What a block needs besides, such as being switched on, does `finish`.
void PutModule(World& world, const Module& module, const ModulePlace& place, const std::vector<TileLetter>& letters,
               const std::function<void(Vector2i p, char letter)>& finish = {});
// Nobody but the house may dig or build there. The lock stands at the point given.
void LockForAll(World& world, Vector2i p);
// Players may fly there on what they ride, and a robot at that point says so.
void AllowMounts(World& world, Vector2i p);
void FillBackground(World& world, const std::function<BlockType(Vector2i p)>& blockAt);
