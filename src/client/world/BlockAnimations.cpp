// Which tiles are animated. A placed item's record stores whether it is, so that this is restored with the world.
#include "client/audio/AudioManager.h"
#include "client/avatar/Player.h"
#include "client/session/ControllerHelper.h"
#include "client/view/FreeSpaceController.h"
#include "client/view/SignWorldMessages.h"
#include "client/view/TileAnimations.h"
#include "client/world/Debris.h"
#include "client/world/TileLooks.h"
#include "client/world/WorldController.h"
#include "features/containers/Containers.h"
#include "model/config/CommonValues.h"
#include "model/config/blocks/BlockTable.h"
#include "model/config/rules/PlacedItemRights.h"
#include "model/config/rules/Traps.h"
#include "model/config/rules/WorldBlocks.h"
#include "model/items/Seats.h"
#include "model/items/Signs.h"
#include "model/items/SmallRecords.h"
#include "model/world/World.h"

namespace {
bool Moves(BlockType type) {
    return TileLooks::HasFrames(type) || ConfigData::ShouldBlockUseEffectSpriteAnimation(type) ||
           ConfigData::ShouldBlockUseLight(type) || TileBehaviours::Has(type);
}

// Animals are only animated if they have a record.
bool MovesFromTheStart(BlockType type, const WorldItem& item) {
    if (item) return item->isAnimationOn;
    return ConfigData::IsNewBlockAnimationOn(type) && !ConfigData::GetShouldBlockUseAnimalAnimation(type);
}

// Hits and wires can switch signs with two texts, even while the player is reading.
void ReadAgain(const WorldItem& item) {
    const Player* avatar = ControllerHelper::worldController->player;
    if (As<ISignSwitchableText>(item) && avatar)
        SignWorldMessages::QueryForUpdatedSignsAtPlayerMapPoint(avatar->GetPlayerMapPointForServer());
}
}  // namespace

void WorldController::ActivateSpriteAnimation(Vector2i mapPoint) {
    const BlockType type = world->GetBlockType(mapPoint);
    const WorldItem item = world->GetWorldItemData(mapPoint);
    if (ConfigData::IsBlockGiftBox(type)) Containers::DoGiftBoxPrize(mapPoint);
    if (!Moves(type)) return ReadAgain(item);
    const bool isOwn = item && item->blockType == type;  // not a record that an earlier block has left
    if (isOwn) {
        item->isAnimationOn = true;
        ReadAgain(item);
        const auto* exit = As<INetherExit>(item);
        if (exit && exit->isOpen)
            AudioManager::Play(type == BlockType::NetherExit ? SoundType::NetherExitOpen
                                                             : SoundType::DeepNetherExitOpen);
    }
    ControllerHelper::tileAnimations->Begin(mapPoint, type, isOwn ? item.get() : nullptr,
                                            TileLooks::ShowsItsTop(*world, mapPoint, LayerType::Block));
}

void WorldController::DeactivateSpriteAnimation(Vector2i mapPoint) {
    const BlockType type = world->GetBlockType(mapPoint);
    const WorldItem item = world->GetWorldItemData(mapPoint);
    if (ConfigData::IsBlockGiftBox(type)) Containers::DestroyGiftBoxPrize(mapPoint);
    if (item && ConfigData::IsBlockDamageBeamTrap(type)) world->RemoveDamageBeamByItemID(item->itemId);
    ControllerHelper::tileAnimations->End(mapPoint);
    if (item && item->blockType == type) item->isAnimationOn = false;
    ReadAgain(item);
    ShowBlockSprite(mapPoint);
    ShowShadows(mapPoint);
    if (type == BlockType::FantasyWell) FreeSpaceController::ForceUpdate();
}

// Starts the animation of a tile that appears.
void WorldController::BeginTileAnimation(Vector2i mapPoint) {
    const BlockType type = world->GetBlockType(mapPoint);
    const WorldItem item = world->GetWorldItemData(mapPoint);
    if (!Moves(type) || !MovesFromTheStart(type, item)) return;
    ActivateSpriteAnimation(mapPoint);
    if (const auto* animal = As<ICollectableState>(item); animal && animal->isCollectableStateOn)
        ControllerHelper::tileAnimations->ShowFull(mapPoint, true);
}

// Called after the player has switched the item; its record says so already.
void WorldController::ActivateSpriteAnimationWithUserInput(Vector2i mapPoint) {
    ActivateSpriteAnimation(mapPoint);
    if (closableSeats.Contains(world->GetBlockType(mapPoint))) ShowShadows(mapPoint);
}
void WorldController::DeactivateSpriteAnimationWithUserInput(Vector2i mapPoint) {
    DeactivateSpriteAnimation(mapPoint);
    if (closableSeats.Contains(world->GetBlockType(mapPoint))) ShowShadows(mapPoint);
}

void WorldController::DeactivateAnimalAnimationFullState(Vector2i mapPoint) {
    ControllerHelper::tileAnimations->ShowFull(mapPoint, false);
}

void WorldController::CloseDoor(Vector2i mapPoint) { ControllerHelper::tileAnimations->CloseDoor(mapPoint); }

void WorldController::ActivateEntrancePortalAnimation(Vector2i mapPoint) {
    const WorldItem item = world->GetWorldItemData(mapPoint);
    if (item && item->blockType == BlockType::EntrancePortal) ControllerHelper::tileAnimations->FlashPortal(mapPoint);
}

// Handles the events of tile animations.
void WorldController::FollowTileAnimations() {
    TileAnimations& animations = *ControllerHelper::tileAnimations;
    animations.ended = {this, [this](Vector2i tile) {
                            const bool isDice = world->GetBlockType(tile) == BlockType::Dice;
                            DeactivateSpriteAnimation(tile);
                            if (!isDice) return;
                            debris->Burst(ConvertMapPointToWorldPoint(tile), ConfigData::destroyParticlesCount,
                                          Color::white);
                            PlayAt(tile, SoundType::LotteryResult, BlockType::Dice);
                        }};
    animations.gaveWay = {this, [this](Vector2i tile) {
                              DeactivateCollider2D(tile);
                              PlayAt(tile, SoundType::ActivateBlock, world->GetBlockType(tile));
                          }};
    animations.gaveWayWhole = {this, [this](Vector2i tile) { CheckOpenAfterTouchDelayAnimationDeactivate(tile); }};
    animations.diceTurned = {this, [this](Vector2i tile) { PlayAt(tile, SoundType::LotteryChange, BlockType::Dice); }};
}
