#include "client/world/ToolRules.h"

#include "client/avatar/Player.h"
#include "client/session/ControllerHelper.h"
#include "client/view/FreeSpaceController.h"
#include "model/config/blocks/BlockTable.h"
#include "model/config/rules/Consumables.h"
#include "model/config/rules/ItemKinds.h"
#include "model/config/rules/PlacedBlocks.h"
#include "model/config/rules/PlayerRules.h"
#include "model/player/PlayerData.h"
#include "model/world/Seeds.h"
#include "model/world/World.h"

bool ToolRules::DoesTutorialAllowBlock(Vector2i offset) {
    const FreeSpaceController* marks = ControllerHelper::freeSpaceController;
    if (marks && marks->IsForcedTutorialStepPlaceBlocks())
        return (offset.x == 1 || offset.x == 2) && (offset.y == 0 || offset.y == 1);
    return !(marks && marks->IsForcedTutorialStepPlaceLock()) || offset == Vector2i{0, 1};
}

bool ToolRules::DoesTutorialAllowSeed(Vector2i offset) {
    const FreeSpaceController* marks = ControllerHelper::freeSpaceController;
    const bool isForced = marks && (marks->IsForcedTutorialStepPlantSeeds() || marks->IsForcedTutorialStepFertilize());
    return !isForced || offset == Vector2i{-1, 0};
}

BlockType ToolRules::WhatGrows(const World& world, BlockType seed, Vector2i mapPoint) {
    const bool isFertilizer = ConfigData::IsBlockFertilizer(seed);
    const SeedData* planted = world.GetSeedDataAt(mapPoint);
    if (!planted) return isFertilizer ? BlockType::None : seed;
    if (isFertilizer) return planted->blockType;
    return planted->isAlreadyCrossBred ? BlockType::None : Seeds::GetCrossBreedingResult({planted->blockType, seed});
}

std::optional<LayerType> ToolRules::FindForWrench(const World& world, const PlayerData& player, Vector2i mapPoint) {
    const BlockType wiring = world.GetBlockWiringType(mapPoint), block = world.GetBlockType(mapPoint);
    const auto takesWrench = [](BlockType type) {
        return type != BlockType::None && ConfigData::GetToolUsableForBlock(type) == PlayerTool::WrenchTool;
    };
    if (player.IsWiringToolEquipped() && takesWrench(wiring) &&
        world.DoesPlayerHaveRightToModifyItemData(mapPoint, &player))
        return LayerType::Wiring;
    const bool isAllowed = player.IsPlayerCurrentlyAdmin() || !ConfigData::IsOnlyAdminCanTouchByWrenchBlock(block);
    return takesWrench(block) && isAllowed ? std::optional(LayerType::Block) : std::nullopt;
}

std::optional<LayerType> ToolRules::TopLayer(const World& world, const PlayerData& player, Vector2i mapPoint) {
    for (const LayerType layer : {LayerType::Wiring, LayerType::Water, LayerType::Block, LayerType::Background})
        if (world.GetBlockType(mapPoint, layer) != BlockType::None &&
            (layer != LayerType::Wiring || player.IsWiringToolEquipped()))
            return layer;
    return std::nullopt;
}

// The uppermost layer decides, even if one below could be taken back.
std::optional<LayerType> ToolRules::FindForRecall(const World& world, const PlayerData& player, Vector2i mapPoint) {
    const std::optional<LayerType> layer = TopLayer(world, player, mapPoint);
    if (!layer) return std::nullopt;
    const BlockType type = world.GetBlockType(mapPoint, *layer);
    const LayerType rights = layer == LayerType::Block ? LayerType::Block : LayerType::Background;
    const bool isAllowed = ConfigData::IsBlockRecallingAllowed(type, &world, &player, mapPoint) &&
                           player.CanPlayerPick(InventoryKey(type), 1) == PickUpResult::All &&
                           world.DoesPlayerHaveRightToModifyMapPoint(mapPoint, &player, rights);
    return isAllowed ? layer : std::nullopt;
}

bool ToolRules::CanFish(const World& world, const Player& avatar, Vector2i mapPoint) {
    const Vector2i here = avatar.GetPlayerMapPointForServer();
    return avatar.IsGrounded() && world.IsPlayerBelowMapPointValidForFishingStart(here) &&
           world.AreMapPointsValidForFishing(here, mapPoint);
}
