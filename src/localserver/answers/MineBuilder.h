#pragma once
#include <vector>

#include "base/Vectors.h"
#include "model/config/EnemyTypes.h"
#include "model/world/BlockType.h"

class World;

// A new random mine, with the entrance at the top and the exit at the bottom. Everything between them can be dug except
// bedrock, and there is always a way through.
struct BuiltMine {
    Vector2i entrance, exit;
    BlockType gemstone{};  // all are of one kind
    int gemstones = 0, nuggets = 0;
    std::vector<std::pair<AIEnemyType, Vector2i>> enemies;
};
BuiltMine BuildMine(World& world, int level);  // from 0; the world is empty

namespace MineGoods {
// One for each level, then another one for each but the last.
constexpr BlockType gemstoneBlocks[] = {
    BlockType::MiningGemStoneTopaz, BlockType::MiningGemStoneEmerald,   BlockType::MiningGemStoneSapphire,
    BlockType::MiningGemStoneRuby,  BlockType::MiningGemStoneDiamond,   BlockType::MiningGemStoneZircon,
    BlockType::MiningGemStoneOpal,  BlockType::MiningGemStoneMoonStone, BlockType::MiningGemStoneSunStone};
constexpr BlockType smallestGemstones[] = {BlockType::MiningGemTopazTiny,    BlockType::MiningGemEmeraldTiny,
                                           BlockType::MiningGemSapphireTiny, BlockType::MiningGemRubyTiny,
                                           BlockType::MiningGemDiamondTiny,  BlockType::MiningGemZirconTiny,
                                           BlockType::MiningGemOpalTiny,     BlockType::MiningGemMoonStoneTiny,
                                           BlockType::MiningGemSunStoneTiny};  // four larger ones follow each
constexpr BlockType nuggets[] = {BlockType::MiningNuggetBronze, BlockType::MiningNuggetSilver,
                                 BlockType::MiningNuggetGold, BlockType::MiningNuggetPlatinum,
                                 BlockType::MiningNuggetDark};
}  // namespace MineGoods
