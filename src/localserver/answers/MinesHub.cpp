// The hall from which players enter the mines: five entrances in the rock, vendors, and the wheel of fortune.
#include "localserver/Furniture.h"
#include "localserver/answers/Characters.h"
#include "localserver/answers/Vendors.h"
#include "model/config/Mining.h"
#include "model/config/NpcTypes.h"
#include "model/config/rules/WorldTypes.h"
#include "model/items/Portals.h"

using enum BlockType;

namespace {
constexpr int hallWidth = 66, hallHeight = 9;

void PutUpEntrance(World& world, Vector2i p, int level) {
    world.SetBlock(PortalVantoraMines, p);
    if (auto* entrance = As<IPortal>(world.GetWorldItemData(p))) {
        entrance->targetWorldID = ConfigData::GetWorldNameFromWorldType(WorldType::GeneratedMine);
        entrance->targetEntryPointID = std::to_string(level);
        entrance->name = std::to_string(level + 1);
    }
}

// The world's own entrance stays where it is; the hall is dug around it.
void DigHall(World& world, Vector2i start) {
    const int left = start.x - hallWidth / 2;
    for (Vector2i p; p.x < world.worldSizeX; p.x++)
        for (p.y = world.bedrockRows; p.y < world.worldSizeY; p.y++) {
            if (p == start) continue;
            const bool isHollow = p.x >= left && p.x < left + hallWidth && p.y >= start.y && p.y < start.y + hallHeight;
            for (const LayerType layer : {LayerType::Water, LayerType::Background}) world.SetBlock(None, p, layer);
            world.SetBlock(None, p);
            if (!isHollow)
                world.SetBlock(
                    p.y == start.y - 1 ? MiningRockHard1 : BlockType(int(MiningSoil1) + (p.x / 9 + p.y / 5) % 5), p);
            else
                world.SetBlock(BlockType(int(MiningBackground1) + p.x / 4 % 8), p, LayerType::Background);
        }
    for (int x = left; x < left + hallWidth; x++) {
        if ((x - left) % 8 == 3) world.SetBlock(MiningTorch, {x, start.y + 3});
        if ((x - left) % 8 == 7) world.SetBlock(MiningStalactitesTop, {x, start.y + hallHeight - 1});
    }
    world.worldBackground = LayerBackgroundType::NightBackground;
}

void Build(World& world, Vector2i start) {
    DigHall(world, start);
    const auto at = [start](int x) { return start + Vector2i{x, 0}; };
    for (int level = 0; level < ConfigData::mineLevels; level++) PutUpEntrance(world, at(7 + level * 5), level);
    PutUpInformant(world, at(4), InfoType::Mining, InfoNPCVisualType::Mining);
    PutUpInformant(world, at(-4), InfoType::MiningGearSeller, InfoNPCVisualType::MiningGearSeller);
    PutUpInformant(world, at(-8), InfoType::MiningGemStone, InfoNPCVisualType::MiningGemStone);
    PutUpInformant(world, at(-12), InfoType::MiningPickaxeUpgradeStation,
                   InfoNPCVisualType::MiningPickaxeUpgradeStation);
    world.SetBlock(MiningWheelOfFortune, at(-17));
    world.SetBlock(BonusGrandPrize, at(-20));
    PutUpVendor(world, at(-25), VendorNPCVisualLookType::MiningDarkVendor);
    world.SetBlock(MiningCartProp, at(-29));
}
const Furniture hall{WorldType::VantoraMines, "mines", 0, Build};

void FramePrize(World& world, Vector2i) {
    for (const Vector2i p : std::vector(world.GetMapPointsOfBlockType(BonusGrandPrize)))
        PutUpPrize(world, p, BonusGrandPrizeLowerLeft);
}
const Furniture frame{WorldType::VantoraMines, "the wheel's prize", 0, FramePrize};

// The portal to the hall, which stands in the hub.
void PutUpShaft(World& world, Vector2i left) {
    const Vector2i p = left + Vector2i{1, 0};
    world.SetBlock(PortalMiningEntry, p);
    if (auto* shaft = As<IPortal>(world.GetWorldItemData(p)))
        shaft->targetWorldID = ConfigData::GetWorldNameFromWorldType(WorldType::VantoraMines);
}
const Furniture shaft{WorldType::VantoraStation, "mines", 3, PutUpShaft};

void HangSign(World& world, Vector2i) {
    for (const Vector2i p : std::vector(world.GetMapPointsOfBlockType(PortalMiningEntry)))
        for (int i = 0; i < 3; i++) world.SetBlock(BlockType(int(HubSignMining1) + i), p + Vector2i{i - 1, 1});
}
const Furniture sign{WorldType::VantoraStation, "mines' sign", 0, HangSign};
}  // namespace
