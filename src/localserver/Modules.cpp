#include "localserver/Modules.h"

#include "model/config/Process.h"
#include "model/items/Rules.h"

void PutModule(World& world, const Module& module, const ModulePlace& place, const std::vector<TileLetter>& letters,
               const std::function<void(Vector2i p, char letter)>& finish) {
    const int height = int(module.size());
    for (int row = 0; row < height; row++) {
        const std::string_view line = module[std::size_t(row)];
        const int width = int(line.size());
        for (int column = 0; column < width; column++) {
            const char letter = line[std::size_t(place.isMirrored ? width - 1 - column : column)];
            const auto found = std::ranges::find(letters, letter, &TileLetter::letter);
            if (found == letters.end()) continue;
            const Vector2i p = place.corner + Vector2i{column, place.isUpsideDown ? row : height - 1 - row};
            if (found->behind != BlockType::None) world.SetBlock(found->behind, p, LayerType::Background);
            if (found->block != BlockType::None) world.SetBlock(found->block, p);
            if (finish) finish(p, letter);
        }
    }
}

void LockForAll(World& world, Vector2i p) {
    world.SetBlock(BlockType::None, p);
    world.SetBlock(BlockType::LockWorld, p, LayerType::Block,
                   {ConfigData::lockMasterUserOwnerID, ConfigData::masterUserName});
}

void FillBackground(World& world, const std::function<BlockType(Vector2i p)>& blockAt) {
    for (Vector2i p; p.y < world.worldSizeY; p.y++)
        for (p.x = 0; p.x < world.worldSizeX; p.x++)
            if (const BlockType block = blockAt(p); block != BlockType::None)
                world.SetBlock(block, p, LayerType::Background);
}

void AllowMounts(World& world, Vector2i p) {
    world.SetBlock(BlockType::RuleBotMount, p);
    if (auto* rule = As<IRuleMount>(world.GetWorldItemData(p))) rule->isFlyingMountAllowed = true;
}
