// Handles the server's message that a block is gone.
#include "client/avatar/Player.h"
#include "client/session/ControllerHelper.h"
#include "client/ui/framework/RootUI.h"
#include "client/view/FreeSpaceController.h"
#include "client/world/WorldController.h"
#include "engine/scene/Node.h"
#include "model/config/blocks/BlockTable.h"
#include "model/config/rules/Consumables.h"
#include "model/config/rules/ItemKinds.h"
#include "model/config/rules/PlacedItemRights.h"
#include "model/config/rules/Traps.h"
#include "model/config/rules/WorldBlocks.h"
#include "model/world/World.h"

namespace {
// Whether an avatar can sit, bathe, lie or hide in it.
bool HoldsAvatars(BlockType type) {
    return ConfigData::CanSitDownToBlock(type) || ConfigData::IsBlockSimilarThanBathTube(type) ||
           ConfigData::IsBlockSimilarThanBed(type) || ConfigData::GetHidePlayerBlock(type);
}
}  // namespace

void WorldController::DestroyBlock(Vector2i mapPoint, BlockType type, BlockType topArmBlockType, bool isLocalPlayer) {
    if (!world->IsMapPointInWorld(mapPoint) || !IsBlockType(int(type))) return;
    const LayerType layer = World::GetLayerOf(type).value_or(LayerType::Block);
    const WorldItem item = layer == LayerType::Block ? world->GetWorldItemData(mapPoint) : nullptr;
    const SeedData* seed = world->GetSeedDataAt(mapPoint);
    const BlockType debrisOf = type == BlockType::Tree ? (seed ? seed->blockType : BlockType::None) : type;

    world->SetBlock(BlockType::None, mapPoint, layer);
    ChangeBlock(mapPoint, layer);
    DestroyBlockEffect(mapPoint, type, debrisOf, topArmBlockType, isLocalPlayer);

    if (ConfigData::IsBlockMusicPlayer(type) && !world->DoesWorldContainsOtherMusicPlayers(mapPoint)) PlayMusic(0);
    if (HoldsAvatars(type) && player) player->InteractionBlockDestroyed(mapPoint);
    if (item && ConfigData::IsBlockDamageBeamTrap(type)) world->RemoveDamageBeamByItemID(item->itemId);
    if (type == BlockType::Tree) world->RemovePlantedSeed(mapPoint);
    if (type == BlockType::NetherTreasure) DoGemBurstParticleSystemForAIEnemy(ConvertMapPointToWorldPoint(mapPoint));
    if (isLocalPlayer && ControllerHelper::rootUI && ConfigData::GetLightCrystalWorldLightingScaleValue(type) > 0)
        ControllerHelper::rootUI->UpdateWorldLightingByCrystal(world->worldLightingType, type);
    FreeSpaceController::ForceUpdate();
}
