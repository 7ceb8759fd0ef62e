// A hit that doesn't break a block uses the item there: it lights lamps, pulls levers, rolls dice.
#include "base/Random.h"
#include "model/config/blocks/BlockTable.h"
#include "model/config/rules/PlacedBlocks.h"
#include "model/config/rules/PlacedItemRights.h"
#include "model/config/rules/WorldBlocks.h"
#include "model/items/Doors.h"
#include "model/items/Seats.h"
#include "model/items/SmallRecords.h"
#include "model/items/Wiring.h"
#include "model/requests/ItemRequests.h"
#include "model/requests/PlacedItemRequests.h"
#include "model/world/World.h"
#include "model/world/WorldPresenter.h"

using enum BlockType;

namespace {
constexpr BlockSet animals{Chicken, Cow, Sheep};
constexpr float shownWithoutWires = 3;  // seconds
}  // namespace

void World::UseItem(Vector2i p, BlockType topArmBlockType, const PlayerData& player, bool canDamage) {
    const WorldItem item = GetWorldItemData(p);
    if (!item) return;
    const BlockType type = item->blockType;
    const bool isTrigger = WiringConfigData::IsAnyWiringTrigger(type), isWired = GetWiringItemData(p);
    const bool isButton = isTrigger && WiringConfigData::IsTimer(type);
    if (isButton && !isWired) return presenter.DoFakeAnimationOnAtMapPoint(p, true, shownWithoutWires);
    // Wired items are only switched by their wires, and a pressed button comes up again on its own.
    if (isWired && (WiringConfigData::IsWiringWireableItem(type) || (isButton && item->isAnimationOn))) {
        presenter.NotifyCantEditWiringConnectedItem(p);
        if (canDamage) presenter.PlayBlockTakeHit(type, topArmBlockType);
        return;
    }
    if (!canDamage) {
        const bool isForAll = ConfigData::ShouldHitActivateLockedBlockAnimation(type) ||
                              (ConfigData::GetHitBuffer(type) > 0 && DoesPlayerHaveRightToModifyItemData(p, &player));
        if (!isForAll || (isTrigger && !WiringConfigData::CanAnyoneUseWiringTrigger(item))) return;
    }

    if (auto* puzzle = As<IWiringTriggerPuzzle>(item)) {
        const std::int64_t next = std::int64_t(puzzle->blockDirection) + 1;  // documents can contain any number
        puzzle->blockDirection = BlockDirection(puzzle->maxStates > 0 ? next % puzzle->maxStates : 0);
        presenter.ChangeBlock(p);
        presenter.PlayActivateBlock(p, type);
    } else {
        // Animations that play only once can always be started again.
        const bool isRunning = item->isAnimationOn && ConfigData::GetSpriteAnimationLoopCount(type) < 1 && type != Dice;
        if (canDamage && StaysAsItIs(p, *item, isRunning)) return;
        if (canDamage && !isRunning) {
            if (ConfigData::IsBlockTrap(type) && !CheckShouldTrapBeOn(p, true))
                return presenter.PlayBlockTakeHit(type, topArmBlockType);
            CheckShouldSetTrapActivatedTicks(p);
        }
        SwitchItem(p, !isRunning);
        isRunning ? presenter.PlayDeactivateBlock(p, type) : presenter.PlayActivateBlock(p, type);
    }

    if (isTrigger) {
        OutgoingMessages::SendWiringTriggerItemItemUpdateMessage(p, *item, true);
        EvaluateWiringItemEffect(p, WiringConfigData::StateOf(item), WiringConfigData::EvaluationType::Trigger);
    } else if (ConfigData::ShouldSetIsAnimationOnToFalseAfterServerMessage(type)) {
        OutgoingMessages::SendModifyBlockAnimationMessage(
            p, item->isAnimationOn, ConfigData::IsBlockTurningToy(type) ? item->blockDirection : BlockDirection::None);
    } else {
        OutgoingMessages::SendWorldItemUpdateMessage(p, *item, ConfigData::GetToolUsableForBlock(type));
    }
}

// Machines and animals that give something can't be switched on and off.
bool World::StaysAsItIs(Vector2i p, WorldItemBase& item, bool isRunning) {
    auto* giver = dynamic_cast<ICollectableState*>(&item);
    const bool isReady = isRunning && giver && giver->isCollectableStateOn;
    if (animals.Contains(item.blockType)) {
        if (isReady) {
            giver->isCollectableStateOn = false;
            presenter.DeactivateAnimalAnimationFullState(p);
        }
        return true;
    }
    return item.blockType == SellOMat || (item.blockType == ATM && !isReady);
}

void World::SwitchItem(Vector2i p, bool turnOn) {
    const WorldItem item = GetWorldItemData(p);
    if (!item) return;
    item->isAnimationOn = turnOn;
    if (turnOn && ConfigData::IsBlockTurningToy(item->blockType))
        item->blockDirection = presenter.DoesPlayerFaceRight() ? BlockDirection::Right : BlockDirection::Left;
    if (auto* place = As<IReservedPosition>(item); place && closableSeats.Contains(item->blockType)) {
        place->isClosed = !turnOn;
        place->useAnotherSprite = turnOn;
    }
    if (auto* dice = As<DiceData>(item); dice && turnOn) dice->randomDiceNumber = Random::Range(0, 6);
    if (auto* giver = As<ICollectableState>(item); giver && !turnOn) giver->isCollectableStateOn = false;
    if (auto* block = As<IDisappearingBlock>(item); block && block->controlByFist) block->isOpen = !turnOn;
    if (turnOn)
        presenter.ActivateSpriteAnimationWithUserInput(p);
    else
        presenter.DeactivateSpriteAnimationWithUserInput(p);
}

// --- One player at a time ---

// Baths splash and cushions give way while somebody is in them; coffins close.
void World::ReserveBlock(Vector2i p, const std::string& playerId) {
    const WorldItem item = GetWorldItemData(p);
    auto* place = As<IReservedPosition>(item);
    if (!place) return;
    const BlockType type = item->blockType;
    place->isPlayerIn = !playerId.empty();
    place->playerId = playerId;
    if (closableSeats.Contains(type)) {
        const WiringItem* wires = GetWiringItemData(p);
        const bool isSwitchedOff =
            wires && !wires->inputs.empty() && GetWiringOutputState(wires->inputs.front()) == SignalState::OFF;
        item->isAnimationOn = !place->isPlayerIn && !place->isClosed && !isSwitchedOff;
    } else if (ConfigData::IsBlockSimilarThanBathTube(type) || ConfigData::IsBlockSimilarThanBed(type) ||
               ConfigData::IsWhoopeeCushion(type)) {
        item->isAnimationOn = place->isPlayerIn;
    }
}
