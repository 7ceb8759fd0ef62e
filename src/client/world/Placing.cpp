// Building. A thrown block starts as a placeholder, which collides at once but only shows when the throw has arrived;
// the block itself appears with the server's answer, like those of other players. Player takes blocks out of the
// inventory, SetSeedWithTool takes seeds; both come back if the server refuses.
#include "client/avatar/Player.h"
#include "client/avatar/remote/NetworkPlayers.h"
#include "client/session/ControllerHelper.h"
#include "client/session/MessageReading.h"
#include "client/ui/hud/NotificationController.h"
#include "client/ui/inventory/InventoryControl.h"
#include "client/view/FreeSpaceController.h"
#include "client/view/WaitingBlockController.h"
#include "client/world/ToolRules.h"
#include "client/world/WorldController.h"
#include "model/config/blocks/BlockTable.h"
#include "model/config/rules/Consumables.h"
#include "model/config/rules/ItemKinds.h"
#include "model/config/rules/Locks.h"
#include "model/config/rules/PlacedBlocks.h"
#include "model/config/rules/PlayerRules.h"
#include "model/config/rules/WorldTypes.h"
#include "model/config/text/TextManager.h"
#include "model/data/PetConfigData.h"
#include "model/player/PlayerData.h"
#include "model/player/StaticPlayer.h"
#include "model/requests/BlockRequests.h"
#include "model/world/World.h"

using MessageReading::Notify;

namespace {
// Tells a player without building rights whom to ask. On free ground and on one's own, another lock is the reason.
void SayWhoseGroundItIs(const World& world, Vector2i mapPoint) {
    const PlayerData& me = *StaticPlayer::playerData;
    const std::string ownerId = world.GetOwnerOfTheMapPointPlayerID(mapPoint);
    if (ownerId.empty() || ownerId == me.playerId)
        return Notify(NotificationType::Custom, mapPoint, {Text("ANOTHER_LOCK")});
    const bool isShown = ConfigData::IsOptionsMenuWorldInfoVisibleForWorldType(me.currentWorldType);
    const std::string owner = isShown ? world.GetOwnerOfTheMapPoint(mapPoint) : "";
    if (owner.empty()) return Notify(NotificationType::NoRights, mapPoint);
    Notify(NotificationType::LockedBy, mapPoint, {owner});
}
}  // namespace

bool WorldController::CanSetCheckByLocks(Vector2i mapPoint, BlockType type, bool checkLimit) const {
    const bool isBlock = ConfigData::GetBlockTypeInventoryItemType(type) == InventoryItemType::Block;
    return world->DoesPlayerHaveRightToModifyMapPoint(
        mapPoint, StaticPlayer::playerData.Get(), isBlock ? LayerType::Block : LayerType::Background, type, checkLimit);
}

bool WorldController::IsInBuildingReach(Vector2i mapPoint) const {
    return world->IsMapPointInWorld(mapPoint) &&
           World::IsMapPointNearEnough(mapPoint, player->GetPlayerMapPointForServer(),
                                       ConfigData::GetPlayerRange(StaticPlayer::playerData.Get()));
}

bool WorldController::HasRoomFor(BlockType type, Vector2i mapPoint) const {
    if (world->DoesWorldHaveSpaceForBlocks(type)) return true;
    Notify(NotificationType::Custom, mapPoint, {Text("WORLD_BLOCK_LIMIT")});
    return false;
}

bool WorldController::DoesTileTake(BlockType type, Vector2i mapPoint, LayerType layer) const {
    const PlayerData* record = StaticPlayer::playerData.Get();
    if (!world->Takes(type, mapPoint, layer)) return false;
    if (layer == LayerType::Wiring) return record && record->IsWiringToolEquipped();
    if (layer != LayerType::Block) return true;
    return NetworkPlayers::IfAnyPlayerIsInMapPointCanBlockBeThere(mapPoint, type) &&
           world->CanPlayerSetBlockByPlayerPointAndTargetPoint(player->GetPlayerMapPointForServer(), mapPoint, type,
                                                               record) &&
           world->CanSetBlockByClanRights(record ? record->clanId : 0, type);
}

bool WorldController::SetBlockWithTool(BlockType type, Vector2i mapPoint, float timeToWait, LayerType layer) {
    if (!IsInBuildingReach(mapPoint) || world->IsWaitingForBlock(mapPoint, layer)) return false;
    if (world->Takes(type, mapPoint, layer) && !CanSetCheckByLocks(mapPoint, type, false)) {
        SayWhoseGroundItIs(*world, mapPoint);
        return false;
    }
    if (!DoesTileTake(type, mapPoint, layer)) {
        const PlayerData& record = *StaticPlayer::playerData;
        if (layer != LayerType::Wiring || record.IsWiringToolEquipped()) return false;
        Notify(NotificationType::Custom, mapPoint, {Text("WIRING_TOOL_FIRST")});
        InventoryControl* drawer = MessageReading::Drawer();
        if (drawer && record.IsItemAvailable(InventoryKey(BlockType::WeaponWiringTool))) drawer->ShowItems();
        return false;
    }
    if (PetConfigData::IsBlockPet(type) && !world->DoesPlayerHaveRightToSetPet(StaticPlayer::playerData.Get())) {
        if (world->lockWorldDataHelper)
            Notify(NotificationType::LockedBy, mapPoint, {world->GetOwnerOfTheMapPoint(mapPoint)});
        else
            Notify(NotificationType::WorldLockRequired, mapPoint);
        return false;
    }
    if (!HasRoomFor(type, mapPoint)) return false;
    if (layer == LayerType::Block && !ToolRules::DoesTutorialAllowBlock(mapPoint - player->GetPlayerMapPoint()))
        return false;

    const int placeholder = ControllerHelper::waitingBlockController->ShowWaitingBlock(type, mapPoint, timeToWait);
    world->SetIsWaitingForBlock(true, mapPoint, placeholder, layer, type == BlockType::Tree);
    OutgoingMessages::SendSetBlockMessage(mapPoint, type, layer);
    return true;
}

// ------------------------------------------------------------------------------------------------------------- seeds

bool WorldController::DoesSeedTake(BlockType type, Vector2i mapPoint) const {
    return ToolRules::WhatGrows(*world, type, mapPoint) != BlockType::None;
}

namespace {
// The journal invites players to experiment, so they are told when two seeds don't cross: otherwise it would look like
// a missed tap.
void TellIfTheyDoNotCross(const World& world, BlockType seed, Vector2i mapPoint) {
    const SeedData* planted = world.GetSeedDataAt(mapPoint);
    if (planted && planted->blockType != seed && !ConfigData::IsBlockFertilizer(seed))
        Notify(NotificationType::Custom, mapPoint,
               {Text(planted->isAlreadyCrossBred ? "TREE_IS_CROSSED" : "SEEDS_DO_NOT_CROSS")});
}
}  // namespace

void WorldController::SetSeedWithTool(BlockType type, Vector2i mapPoint, float timeToWait) {
    const BlockType here = world->GetBlockType(mapPoint), ground = world->GetBlockType({mapPoint.x, mapPoint.y - 1});
    if (!IsInBuildingReach(mapPoint) || (here != BlockType::None && here != BlockType::Tree) ||
        world->IsWaitingForBlock(mapPoint) || (mapPoint.y > 0 && !ConfigData::CanPlaceSeedTopOf(ground)))
        return;
    if (!CanSetCheckByLocks(mapPoint, type, false)) return SayWhoseGroundItIs(*world, mapPoint);
    if (!HasRoomFor(type, mapPoint) || !ToolRules::DoesTutorialAllowSeed(mapPoint - player->GetPlayerMapPoint()))
        return;
    if (!DoesSeedTake(type, mapPoint)) {
        // The finger that has just crossed a tree is still on it, and asks for nothing.
        if (seededTile != mapPoint) TellIfTheyDoNotCross(*world, type, mapPoint);
        return;
    }
    seededTile = mapPoint;
    const int placeholder = world->GetSeedDataAt(mapPoint)
                                ? -1
                                : ControllerHelper::waitingBlockController->ShowWaitingTree(type, mapPoint, timeToWait);
    world->SetIsWaitingForBlock(true, mapPoint, placeholder, LayerType::Block, true);
    StaticPlayer::playerData->RemoveItemsFromInventory(InventoryKey(type, InventoryItemType::Seed));
    OutgoingMessages::SendSetSeedMessage(mapPoint, type);
    player->ThrowItem(type, SelectedTool::SetSeed, ConvertMapPointToWorldPoint(mapPoint));
    FreeSpaceController::ForceUpdate();
}

// ------------------------------------------------------------------------------------------------ the server's answer

void WorldController::RemoteSetBlock(BlockType type, Vector2i mapPoint, LayerType layer) {
    if (!world->IsMapPointInWorld(mapPoint) || !IsBlockType(int(type))) return;
    if (!world->SetBlock(type, mapPoint, layer)) {
        // The model refuses what the server has accepted: the placeholder goes, and the model's tile is shown.
        const TileState state = world->GetTileState(mapPoint, layer);
        WaitingBlockController& waiting = *ControllerHelper::waitingBlockController;
        if (state.isWaitingBlockTree)
            waiting.HideWaitingTree(state.waitingBlockIndex);
        else
            waiting.HideWaitingBlock(state.waitingBlockIndex);
        world->SetIsWaitingForBlock(false, mapPoint, -1, layer);
        return ChangeBlock(mapPoint, layer);
    }
    if (layer == LayerType::Block && ConfigData::ShouldBlockMakeInstantiateEffect(type))
        DoBlockAppearEffect(mapPoint, type);
    if (ConfigData::IsBlockLock(type)) CheckDoorsByLock(mapPoint);
    ChangePlacedBlock(mapPoint, layer, false);
    if (type == BlockType::EntrancePortalMover) DoEntrancePortalEffect(mapPoint);
}
