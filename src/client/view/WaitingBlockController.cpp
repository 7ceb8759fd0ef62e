#include "client/view/WaitingBlockController.h"

#include "client/session/ControllerFinder.h"
#include "client/view/Coloring.h"
#include "client/view/GenericStorage.h"
#include "client/world/TileLooks.h"
#include "client/world/WorldController.h"
#include "engine/physics/Physics.h"
#include "engine/scene/Clock.h"
#include "model/config/Layers.h"
#include "model/config/blocks/BlockTable.h"
#include "model/config/rules/WorldBlocks.h"
#include "model/player/InventoryKey.h"
#include "model/world/PositionConversions.h"
#include "model/world/World.h"

namespace {
const ControllerFinder ENTRY{"WaitingBlockController", ControllerHelper::waitingBlockController};

// A block that the server hasn't confirmed after a second turns pale and pulses: it may be lost.
float Opacity(float secondsSeen) { return secondsSeen < 1 ? 0.8f : 0.55f + 0.25f * std::cos(4 * (secondsSeen - 1)); }

// A waiting door is no obstacle, and neither are pieces of other layers.
TileCollider ColliderOf(BlockType type, const TilePicture& picture) {
    TileCollider collider;
    const InventoryItemType kind = InventoryKey(type).itemType;
    if (kind == InventoryItemType::BlockBackground || kind == InventoryItemType::BlockWater ||
        kind == InventoryItemType::BlockWiring || !ConfigData::DoesBlockHaveCollider(type) ||
        ConfigData::IsAnyDoor(type))
        return collider;
    if (ConfigData::IsBlockColliderOneWay(type)) {
        collider.shape = TileCollider::Shape::Line;
        collider.layer = Layers::BlockOneWay;
        collider.offset.y = picture.offset.y + (picture.sprite ? picture.sprite->SizeInUnits().y : 0);
    } else {
        collider.shape = TileCollider::Shape::Box;
        collider.layer = Layers::Block;
    }
    return collider;
}
}  // namespace

WaitingBlockController::Placeholder& WaitingBlockController::Next(Ring& ring, int& index, Vector2i mapPoint,
                                                                  float timeToWait) {
    index = (index + 1) % int(ring.size());
    Placeholder& next = ring[std::size_t(index)];
    Free(next);
    next = {.isWaiting = true, .mapPoint = mapPoint, .secondsUntilSeen = timeToWait};
    return next;
}

int WaitingBlockController::ShowWaitingBlock(BlockType type, Vector2i mapPoint, float timeToWait) {
    GenericStorage* storage = ControllerHelper::genericStorage;
    Placeholder& placeholder = Next(blocks, blockIndex, mapPoint, timeToWait);
    if (!storage) return blockIndex;

    const BlockDirection direction = ConfigData::GetBlockDirection(type);
    TilePicture& picture = placeholder.picture;
    picture.sprite = storage->GetNewBlockSprite(type);
    picture.offset = storage->GetBlockSpriteOffset(type, direction);
    picture.layer = TileLooks::SortingLayer(type);
    const bool isBackground = InventoryKey(type).itemType == InventoryItemType::BlockBackground;
    picture.order = std::int16_t(ConfigData::GetBlockSortingOrderInLayer(type) + (isBackground ? 10 : 0));
    if (ConfigData::IsNewBlockAnimationOn(type)) {
        placeholder.upper = picture;
        placeholder.upper.sprite = storage->GetBlockEffectSprite(type, direction);
        placeholder.upper.offset += storage->GetBlockEffectOffset(type, direction);
    }

    const TileCollider collider = ColliderOf(type, picture);
    TileCollider& there = Physics::Tile(mapPoint);
    if (collider.shape != TileCollider::Shape::None && there.shape == TileCollider::Shape::None) {
        there = collider;
        placeholder.collides = true;
    }
    return blockIndex;
}

int WaitingBlockController::ShowWaitingTree(BlockType seed, Vector2i mapPoint, float timeToWait) {
    GenericStorage* storage = ControllerHelper::genericStorage;
    Placeholder& placeholder = Next(trees, treeIndex, mapPoint, timeToWait);
    if (!storage) return treeIndex;
    const PlacedSprite top = storage->GetTreeTop(seed, 0), bottom = storage->GetTreeBot(seed, 0);
    constexpr BlockSortingLayerType layer = BlockSortingLayerType::BlockWithAlphaBeforeBlock;
    placeholder.picture = {.sprite = bottom.sprite, .offset = bottom.offset, .layer = layer};
    placeholder.upper = {.sprite = top.sprite, .offset = top.offset, .layer = layer};
    placeholder.shift = TreeColoring::Of(seed);
    return treeIndex;
}

void WaitingBlockController::HideWaitingBlock(int index) {
    if (index >= 0 && index < int(blocks.size())) blocks[std::size_t(index)].isHiding = true;
}
void WaitingBlockController::HideWaitingTree(int index) {
    if (index >= 0 && index < int(trees.size())) trees[std::size_t(index)].isHiding = true;
}

void WaitingBlockController::ResetWaitingBlocks() {
    for (Ring* ring : {&blocks, &trees})
        for (Placeholder& each : *ring) Free(each);
    const WorldController* controller = ControllerHelper::worldController;
    if (controller && controller->world) controller->world->ResetAllWaitingBlocks();
}

// If the real block has arrived, the collider is now its own.
void WaitingBlockController::Free(Placeholder& placeholder) {
    const WorldController* controller = ControllerHelper::worldController;
    const World* world = controller ? controller->world.get() : nullptr;
    if (placeholder.collides && (!world || world->GetBlockType(placeholder.mapPoint) == BlockType::None))
        Physics::Tile(placeholder.mapPoint) = {};
    placeholder = {};
}

void WaitingBlockController::Update() {
    for (Ring* ring : {&blocks, &trees})
        for (Placeholder& each : *ring) {
            if (each.isHiding) Free(each);
            each.secondsUntilSeen -= Clock::deltaTime;
        }
}

void WaitingBlockController::Draw(DrawList& list, const Camera&) {
    for (const Ring* ring : {&blocks, &trees})
        for (const Placeholder& each : *ring) {
            if (!each.isWaiting || each.secondsUntilSeen > 0) continue;
            const Color tint{1, 1, 1, Opacity(-each.secondsUntilSeen)};
            const Vector2 centre{tileSize * float(each.mapPoint.x), tileSize * float(each.mapPoint.y)};
            for (const TilePicture* picture : {&each.picture, &each.upper}) {
                if (!picture->sprite) continue;
                list.Add(*picture->sprite, centre + picture->offset, {int(picture->layer), picture->order},
                         {.tint = tint, .shift = picture == &each.upper ? each.shift : ColorShift()});
            }
        }
}
