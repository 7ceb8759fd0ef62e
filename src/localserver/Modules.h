// Worlds assembled from pieces that are drawn as text, one letter per block. All pieces of a kind have the same size
// and the same openings, so that any two fit together.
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

// `finish` does what else a block needs, such as switching it on.
void PutModule(World& world, const Module& module, const ModulePlace& place, const std::vector<TileLetter>& letters,
               const std::function<void(Vector2i p, char letter)>& finish = {});
// Makes the world belong to the game: no player may dig or build there. The lock stands at `p`.
void LockForAll(World& world, Vector2i p);
// Lets players fly on mounts there; a robot at `p` says so.
void AllowMounts(World& world, Vector2i p);
void FillBackground(World& world, const std::function<BlockType(Vector2i p)>& blockAt);
