// On which tiles a tool has an effect. Used by the tools and by the marks around the avatar, as a mark promises that a
// touch there will be accepted. For placing blocks see WorldController::DoesTileTake.
#pragma once
#include <optional>

#include "base/Vectors.h"
#include "model/world/BlockType.h"
#include "model/world/WorldEnums.h"

class Player;
class PlayerData;
class World;

namespace ToolRules {
// The forced steps of the tutorial only allow certain tiles; `offset` is from the avatar.
bool DoesTutorialAllowBlock(Vector2i offset);
bool DoesTutorialAllowSeed(Vector2i offset);

// What will grow there after this seed or fertilizer; None if it has no effect.
BlockType WhatGrows(const World& world, BlockType seed, Vector2i mapPoint);

// The layer whose item the wrench opens.
std::optional<LayerType> FindForWrench(const World& world, const PlayerData& player, Vector2i mapPoint);
// The uppermost layer in which the player sees something.
std::optional<LayerType> TopLayer(const World& world, const PlayerData& player, Vector2i mapPoint);
// The layer whose block the recall tool takes back.
std::optional<LayerType> FindForRecall(const World& world, const PlayerData& player, Vector2i mapPoint);
// Where a bait or a bottle can be thrown.
bool CanFish(const World& world, const Player& avatar, Vector2i mapPoint);
}  // namespace ToolRules
