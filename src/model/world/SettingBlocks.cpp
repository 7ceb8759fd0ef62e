// Changes tiles, with everything that depends on them. Placed items are added and removed in PlacedItems.cpp.
#include "base/Log.h"
#include "model/config/Limits.h"
#include "model/config/blocks/BlockTable.h"
#include "model/config/rules/PlacedBlocks.h"
#include "model/config/rules/PlacedItemRights.h"
#include "model/config/rules/WorldBlocks.h"
#include "model/config/rules/WorldTypes.h"
#include "model/items/DataFactory.h"
#include "model/transport/BrindleTime.h"
#include "model/world/World.h"
#include "model/world/WorldPresenter.h"

using enum BlockType;

bool World::SetBlock(BlockType type, Vector2i p, LayerType layer, const Owner& owner) {
    if (!IsMapPointInWorld(p) || (type != None && !IsBlockType(int(type)))) {
        LogWarning("ignored an invalid block: {} at {}", int(type), p.ToString());
        return false;
    }
    if (layer == LayerType::Block) return SetBlockLayer(type, p, owner);
    if (layer == LayerType::Wiring && type == None) DetachWiringItem(p);
    WriteTile(p, layer, type);
    if (layer != LayerType::Background) HideWaiting(p, LayerType::Block);
    HideWaiting(p, layer);
    return true;
}

bool World::SetBlockLayer(BlockType type, Vector2i p, const Owner& owner) {
    const BlockType old = GetBlockType(p);
    if (type != None) {
        if (GetBlockWaterType(p) != None && !ConfigData::CanBlockBeBehindWater(type)) return false;
        if (GetBlockWiringType(p) != None && !WiringConfigData::CanBlockBeBehindWiring(type)) return false;
        if (!ConfigData::CanPlaceBlockByWorldType(worldType, type)) return false;
    }

    if (type == LockWorld && old == LockWorldNoob) presenter.InstantiateNoobLockUpgradeEffect(p);
    if ((type == DeathCounter || type == NetherDeathCounter) && !ContainsBlock(type))
        SetPlayerMaxDeathsCount(ConfigData::playerDefaultDeathCount);
    if (type == EntrancePortalMover) {
        MoveEntrancePortal(p);
        type = EntrancePortal;
    }

    WriteTile(p, LayerType::Block, type);
    presenter.ClearFakeAnimationOnAtMapPoint(p);
    if (type == None && ConfigData::ShouldBlockMakeDestroyEffect(old)) presenter.DoBlockDestroyEffect(p, old);
    HideWaiting(p, LayerType::Block);
    HideWaiting(p, LayerType::Water);

    if (DataFactory::DoesEnumNeedDataClass(type))
        PlaceItem(p, type, owner);
    else if (type == None || GetWorldItemData(p))  // the new block has no use for the record
        RemoveItem(p, old);
    if (old == ClanQuestBot || type == ClanQuestBot) CheckClanQuestBot(ContainsBlock(ClanQuestBot));
    return true;
}

void World::WriteTile(Vector2i p, LayerType layer, BlockType type) {
    SetType(p, layer, type);
    TileState& state = Layer(layer).states[p];
    state.hitsRequired = ConfigData::GetHitsRequired(type);
    state.hitBuffer = ConfigData::GetHitBuffer(type);
    state.lastHitTime = BrindleTime::Get();
    if (Layer(layer).healTimes.erase(p) > 0) presenter.MakeReviveDamage(p, layer);
}

void World::MoveEntrancePortal(Vector2i p) {
    const std::vector<Vector2i> portals = GetMapPointsOfBlockType(EntrancePortal);
    for (const Vector2i portal : portals) {
        presenter.RemoveEntrancePortal(portal);
        SetBlock(None, portal);
    }
    playerStartPosition = p;
    if (!ConfigData::IsBlockCheckPoint(GetBlockType(playerSpawnPoint))) ResetSpawnPositionToStartPoint();
}

// --- Placeholders for blocks that the server hasn't confirmed yet ---

bool World::IsWaitingForBlock(Vector2i p, LayerType layer) const { return GetTileState(p, layer).isWaitingForBlock; }

void World::SetIsWaitingForBlock(bool isWaiting, Vector2i p, int waitingBlockIndex, LayerType layer,
                                 bool isWaitingBlockTree) {
    if (!IsMapPointInWorld(p)) return;
    TileState& state = Layer(layer).states[p];
    state.isWaitingForBlock = isWaiting;
    state.waitingBlockIndex = waitingBlockIndex;
    state.isWaitingBlockTree = isWaitingBlockTree;
}

void World::ResetAllWaitingBlocks() {
    for (TileLayer& layer : layers)
        for (TileState& state : layer.states.Cells()) {
            state.isWaitingForBlock = state.isWaitingBlockTree = false;
            state.waitingBlockIndex = -1;
        }
}

void World::HideWaiting(Vector2i p, LayerType layer) {
    TileState& state = Layer(layer).states[p];
    state.isWaitingForBlock = false;
    const int placeholder = std::exchange(state.waitingBlockIndex, -1);  // soon used for another tile
    if (placeholder < 0) return;
    state.isWaitingBlockTree ? presenter.HideWaitingTree(placeholder) : presenter.HideWaitingBlock(placeholder);
}
