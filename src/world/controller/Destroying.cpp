// The server says that a block is gone.
#include "config/blocks/BlockTable.h"
#include "config/rules/Consumables.h"
#include "config/rules/ItemKinds.h"
#include "config/rules/PlacedItemRights.h"
#include "config/rules/Traps.h"
#include "config/rules/WorldBlocks.h"
#include "net/client/ControllerHelper.h"
#include "player/avatar/Player.h"
#include "ui/framework/RootUI.h"
#include "world/controller/WorldController.h"
#include "world/model/World.h"
#include "world/view/FreeSpaceController.h"

namespace {
// Whatever isn't a background, water or wiring counts as the block layer, trees included.
LayerType LayerOf(BlockType type) {
    switch (ConfigData::GetBlockTypeInventoryItemType(type)) {
        case InventoryItemType::BlockBackground: return LayerType::Background;
        case InventoryItemType::BlockWater: return LayerType::Water;
        case InventoryItemType::BlockWiring: return LayerType::Wiring;
        default: return LayerType::Block;
    }
}

// An avatar sits, bathes, lies or hides in it.
bool HoldsAvatars(BlockType type) {
    return ConfigData::CanSitDownToBlock(type) || ConfigData::IsBlockSimilarThanBathTube(type) ||
           ConfigData::IsBlockSimilarThanBed(type) || ConfigData::GetHidePlayerBlock(type);
}
}  // namespace

// Collects what the tile held, empties the model, redraws, and then runs the side effects of the
// lost kind. Places outside the world and unknown types are ignored.
void WorldController::DestroyBlock(Vector2i mapPoint, BlockType type, BlockType topArmBlockType, bool isLocalPlayer) {
    if (!world->IsMapPointInWorld(mapPoint) || !IsBlockType(int(type))) return;
    const LayerType layer = LayerOf(type);
    // The record and the seed are fetched before SetBlock empties the tile, as the steps further
    // down still need them.
    const WorldItem item = layer == LayerType::Block ? world->GetWorldItemData(mapPoint) : nullptr;
    const SeedData* seed = world->GetSeedDataAt(mapPoint);
    // A tree bursts into bits of the block that its seed belongs to, or of nothing if there is no
    // seed.
    const BlockType debris = type == BlockType::Tree ? (seed ? seed->blockType : BlockType::None) : type;

    // The model changes first, because ChangeBlock shows what the model says.
    world->SetBlock(BlockType::None, mapPoint, layer);
    ChangeBlock(mapPoint, layer);
    DestroyBlockEffect(mapPoint, type, debris, topArmBlockType, isLocalPlayer);

    // The music changes just when no other music player is left in the world.
    if (ConfigData::IsBlockMusicPlayer(type) && !world->DoesWorldContainsOtherMusicPlayers(mapPoint)) PlayMusic(0);
    if (HoldsAvatars(type) && player) player->InteractionBlockDestroyed(mapPoint);
    // The seed goes after its block type was read for the debris.
    if (type == BlockType::Tree) world->RemovePlantedSeed(mapPoint);
    if (item && aiPetSceneActors.contains(item->itemId)) DestroyPet(item->itemId);
    if (type == BlockType::NetherTreasure) DoGemBurstParticleSystemForAIEnemy(ConvertMapPointToWorldPoint(mapPoint));
    if (isLocalPlayer && ControllerHelper::rootUI && ConfigData::GetLightCrystalWorldLightingScaleValue(type) > 0)
        ControllerHelper::rootUI->UpdateWorldLightingByBreakBlock(world->worldLightingType, type);
    // This comes last, so that the marks are worked out for a tile that is already empty.
    if (ControllerHelper::freeSpaceController) ControllerHelper::freeSpaceController->ForceUpdate();
}
