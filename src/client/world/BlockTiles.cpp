// The block layer: a block's picture by its state, its collider, and the kinds that are more than a picture.
#include "client/session/ControllerHelper.h"
#include "client/view/GenericStorage.h"
#include "client/view/TileAnimations.h"
#include "client/view/TileFigure.h"
#include "client/view/TileView.h"
#include "client/world/InfoTopics.h"
#include "client/world/TileLooks.h"
#include "client/world/WorldController.h"
#include "engine/physics/Physics.h"
#include "features/runs/Runs.h"
#include "model/config/Layers.h"
#include "model/config/blocks/BlockTable.h"
#include "model/config/rules/Locks.h"
#include "model/config/rules/PlacedBlocks.h"
#include "model/config/rules/PlacedItemRights.h"
#include "model/config/rules/WorldBlocks.h"
#include "model/items/Doors.h"
#include "model/items/SmallRecords.h"
#include "model/world/World.h"

namespace {
using enum BlockType;

// These show their second state at rest: machines that wait, barriers that are open.
// clang-format off
constexpr BlockSet secondStateWhenOff{FAMFoodMachine, FAMEvolverator, BattleBarrierBasic, BattleBarrierBones,
    BattleBarrierLab, DisappearingBlock, TrapdoorWired, ColorOMat, DisappearingBlockSecret01, DisappearingBlockSecret02,
    DisappearingBlockSecret03, JetRaceForcefieldStart};
// clang-format on

// Whether it is an open barrier, which avatars pass in front of.
bool IsOpenWall(const WorldItem& item) {
    const auto* barrier = As<IBattleBarrier>(item);
    const auto* vanishing = As<IDisappearingBlock>(item);
    return (barrier && barrier->isOpen) || (vanishing && vanishing->isOpen && item->blockType != TrapdoorWired);
}

// Whether a tile that isn't being animated shows its second state. For locks and machines without frames the server
// decides.
bool ShowsSecondState(BlockType type, const WorldItem& item) {
    const bool isLockOrMachine = ConfigData::IsBlockLock(type) || secondStateWhenOff.Contains(type);
    if (isLockOrMachine && !TileLooks::HasFrames(type)) return !item || item->useAnotherSprite;
    return secondStateWhenOff.Contains(type) && !(item && item->isAnimationOn);
}
}  // namespace

void WorldController::ShowBlock(Vector2i mapPoint) {
    const BlockType type = world->GetBlockType(mapPoint);
    ControllerHelper::tileAnimations->End(mapPoint);
    ControllerHelper::tileView->ClearBlock(mapPoint);
    Physics::Tile(mapPoint) = {};
    if (type == Tree) return;
    RemoveTreeVisualization(mapPoint);
    if (type == None || (type == BlockType::InfoNPC && !InfoTopics::HasSomethingToSay(*world, mapPoint))) return;
    if (TileFigures::IsFigure(type)) {
        TileFigures::Show(mapPoint, type);
        return SetTileCollider(mapPoint);
    }
    ShowBlockSprite(mapPoint);
    ShowShadows(mapPoint);
    SetTileCollider(mapPoint);
    ResetOpenAfterTouchDelayTime(mapPoint);
    if (type == RatingBoard) ShowRatingsAverage(mapPoint);
    if (type == EntrancePortal || type == EntrancePortalMover) ShowEntrancePortalBackground(mapPoint);
    if (ConfigData::IsDisplayBlock(type)) DoDisplayBlock(mapPoint);
    if (ConfigData::IsBlockGroupPortal(type) || type == LabExitPortal || type == PortalCryptic)
        Runs::ShowGroupPortal(mapPoint);
    BeginTileAnimation(mapPoint);
    if (world->IsBlockReviving(mapPoint)) MakeDamage(mapPoint, LayerType::Block);  // turning a block doesn't repair it
}

void WorldController::ShowBlockSprite(Vector2i mapPoint) {
    const BlockType type = world->GetBlockType(mapPoint);
    if (type == None || type == Tree || TileFigures::IsFigure(type)) return;
    const WorldItem item = world->GetWorldItemData(mapPoint);
    const BlockDirection direction = item ? item->blockDirection : BlockDirection::None;
    const BlockType drawn = type == EntrancePortalMover ? EntrancePortal : type;
    GenericStorage& storage = *ControllerHelper::genericStorage;

    TilePicture picture = TileLooks::Plain(*world, mapPoint, LayerType::Block);
    const Sprite* ofState = nullptr;
    if (const auto* dice = As<DiceData>(item))
        ofState = storage.GetBlockSprite(type, BlockDirection::None, dice->randomDiceNumber);
    else if (ShowsSecondState(type, item))
        ofState = storage.GetBlockAnotherStateSprite(type, direction);
    else if (!TileLooks::ShowsItsTop(*world, mapPoint, LayerType::Block))
        ofState = storage.GetBlockSprite(drawn, direction);
    if (ofState) picture.sprite = ofState;
    picture.offset = storage.GetBlockSpriteOffset(drawn, direction);
    if (IsOpenWall(item)) picture.layer = BlockSortingLayerType::Props;
    ControllerHelper::tileView->Set(TilePart::Block, mapPoint, picture);
}

void WorldController::SetTileCollider(Vector2i mapPoint) {
    const BlockType type = world->GetBlockType(mapPoint);
    TileCollider& collider = Physics::Tile(mapPoint);
    const bool comesAndGoes = ConfigData::IsBlockBattleBarrier(type) || ConfigData::IsBlockDisappearingBlock(type);
    if (!ConfigData::DoesBlockHaveCollider(type) && !comesAndGoes) return;
    constexpr BlockSet roundAndDeadly{Buzzsaw, SpikeBall, AlienMine, JellyfishElectric, PufferFishTrap, JetRaceMine};
    constexpr BlockSet stoodOnAtTheBottom{EntrancePortal, EntrancePortalMover, PortalMineExit, PortalMiningEntry};
    if (ConfigData::IsBlockColliderOneWay(type) || type == TrapdoorWired) {
        // Avatars stand on the picture's upper edge.
        const TilePicture& picture = ControllerHelper::tileView->At(TilePart::Block, mapPoint);
        const float height = picture.sprite && !stoodOnAtTheBottom.Contains(type) ? picture.sprite->SizeInUnits().y : 0;
        collider.shape = TileCollider::Shape::Line;
        collider.layer = Layers::BlockOneWay;
        collider.offset.y = picture.offset.y + height;
    } else if (roundAndDeadly.Contains(type)) {
        collider.shape = TileCollider::Shape::Circle;
        collider.layer = Layers::Collectables;
        collider.isTrigger = true;
        collider.size.x = 0.3f;
    } else {
        collider.shape = TileCollider::Shape::Box;
        collider.isTrigger = ConfigData::IsBlockInstakill(type);
        collider.layer = std::uint8_t(collider.isTrigger            ? Layers::Collectables
                                      : ConfigData::IsAnyDoor(type) ? Layers::Doors
                                                                    : Layers::Block);
        if (collider.isTrigger) collider.size = {0.24f, 0.28f};
        if (ConfigData::IsBlockHatch(type)) collider.size.y = 0.04f;
    }
    if (ConfigData::IsAnyDoor(type)) CheckDoorCollider(mapPoint);
    CheckBattleBarrierCollider(mapPoint, false);
    CheckDisappearingBlockCollider(mapPoint, false);
}
